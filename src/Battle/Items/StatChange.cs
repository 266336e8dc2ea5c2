namespace AshBastion.Game;

/// <summary>One change of one stat, as effects carry it.</summary>
public readonly record struct StatChange(StatType type, float value, bool isFlatMod = false, int flatValue = 0);
