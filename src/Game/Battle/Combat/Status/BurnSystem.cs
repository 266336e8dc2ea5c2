namespace AshBastion.Game;

/// <summary>Puts damage over time on enemies.</summary>
public sealed class BurnSystem : Component
{
    public static BurnSystem SharedInstance = null!;
    public const string InflictBurnEvent = "BurnSystem.InflictBurnEvent";

    public StatMod burnDamageMultiplier = new();
    public StatMod burnDurationMultiplier = new();
    public float baseBurnDuration = 4;

    public void Burn(SceneObject target, int burnDamage) { }
    public void WhipBurn(SceneObject target, int burnDamage) { }
    public bool IsBurning(SceneObject target) => false;
}
