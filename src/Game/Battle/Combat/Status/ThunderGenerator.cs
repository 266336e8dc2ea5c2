namespace AshBastion.Game;

/// <summary>Thunder strikes and chain lightning.</summary>
public sealed class ThunderGenerator : Component
{
    public static ThunderGenerator SharedInstance = null!;
    public const string ThunderHitEvent = "ThunderGenerator.ThunderHitEvent";

    public StatMod damageMod = new();
    public float sizeMultiplier = 1;

    public void GenerateAt(SceneObject target, int damage, string? poolTag = null) { }
    public void GenerateLightning(SceneObject fromObject, SceneObject targetObject, ProjectileRecipe recipe, string poolTag, bool isChain) { }
}
