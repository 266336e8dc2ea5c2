namespace AshBastion.Game;

/// <summary>A change to one battle, as the lobby hands it over. What it does is the battle's matter.</summary>
public abstract class BattleRule;
