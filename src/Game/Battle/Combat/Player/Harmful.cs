namespace AshBastion.Game;

/// <summary>Deals a fixed damage; in area mode once to each fighter that comes into its reach.</summary>
public sealed class Harmful : Component
{
    public string hitTag = "Enemy";
    public float damageAmount;
    public Color colorFlash = Color.White;
    public int IDForCalculateTotalDamage;
    public bool isUseFixedUpdate;

    public void X(SceneObject other, bool thisIsBow) { }
}
