using AshBastion.Contract;

namespace AshBastion.Server;

/// <summary>One coupon in a life: for a day, a pack of gems brings some more.</summary>
static class Coupons
{
    const string Key = "coupon";

    /// <summary>The game shows the pack's gems divided by this as the coupon's worth.</summary>
    const float Share = 7.5f;

    /// <summary>Comes with the first visit on its day or later.</summary>
    public static void Arrive(PlayerCall call)
    {
        var limits = ServerTables.Limits;
        if (call.Context.Profile.Flags.CouponShop && call.Player.DayCount >= limits.couponDay)
        {
            call.Player.Until.TryAdd(Key, call.Seconds + limits.couponHours * 3600);
        }
    }

    public static long Expiry(PlayerCall call) => call.Context.Profile.Flags.CouponShop ? call.Player.Until.GetValueOrDefault(Key) : 0;

    public static bool IsUsed(PlayerRecord player) => player.Used.ContainsKey(Key);

    /// <summary>What the coupon adds to a pack of so many gems. It must have run when the pack was paid, however late the purchase arrives.</summary>
    public static int Use(PlayerCall call, int gems)
    {
        if (IsUsed(call.Player) || StoreService.PaidAt(call) >= Expiry(call))
        {
            return 0;
        }
        call.Player.Used[Key] = 1;
        return (int)MathF.Ceiling(gems / Share);
    }
}
