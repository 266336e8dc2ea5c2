namespace AshBastion.Game;

/// <summary>Experience and level of a run.</summary>
public sealed class PlayerXP : Component
{
    public readonly EventList<float> OnXPChanged = new();
    public readonly EventList<float> OnXPToLevelChanged = new();
    public readonly EventList<int> OnLevelChanged = new();
    public readonly EventList<float> EffectXPChanged = new();
    public StatMod xpMultiplier = new();
    public float xp;
    public float xpUp;

    public int level { get; set; } = 1;
    public float xpToLevel => 10;

    public void GainXP(float amount) { }
    public void CheckLevelUp() { }
    public void LevelUp() { }
}

/// <summary>Gold found in a run.</summary>
public sealed class PlayerGold : Component
{
    public readonly EventList<float> OnGoldChanged = new();
    public StatMod goldMultiplier = new();
    public SceneObject? goldObject;

    /// <summary>Rounded, halves to the even neighbour.</summary>
    public int Gold => 0;

    public void GainGold(float amount) { }
}
