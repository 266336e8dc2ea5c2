namespace AshBastion.Game;

/// <summary>Puts the lobby's choices on the player when a battle begins.</summary>
[RunOrder(Started = -80)]
public sealed class LoadoutInitializer : Component
{
    public static LoadoutInitializer Instance = null!;

    public PlayerController player = null!;
    public Health playerHealth = null!;
    public Gun gun = null!;

    public PlayerController Player => player;

    public void dataSkill() { }
    public void LoadEquipmentSkill(EquipmentData? item) { }
}
