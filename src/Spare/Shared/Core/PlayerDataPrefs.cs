namespace AshBastion.Game;

/// <summary>Unix time until which the shop's free video pack cools down.</summary>
public static class DailyShopRewardVideo { public static readonly string KEY = "CURRENT_TIME"; }
