namespace AshBastion.Game;

/// <summary>Freezes enemies.</summary>
public sealed class FreezeSystem : Component
{
    public static FreezeSystem SharedInstance = null!;
    public const string InflictFreezeEvent = "FreezeSystem.InflictFreezeEvent";

    public StatMod durationMod = new();

    public void Freeze(SceneObject target, float duration) { }
    public bool IsFrozen(SceneObject target) => false;
}
