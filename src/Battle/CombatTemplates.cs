namespace AshBastion.Game;

/// <summary>Everything that the player's side brings into a battle.</summary>
public static class CombatTemplates
{
    public static void Add()
    {
        PlayerTemplates.Add();
        GunTemplates.Add();
        PickupTemplates.Add();
        StatusTemplates.Add();
        EquipmentTemplates.Add();
        RuneTemplates.Add();
        SkillTemplates.Add();
    }

    /// <summary>The services that a battle scene needs for its fights.</summary>
    public static void AddServices(SceneObject services, PlayerController player)
    {
        services.Add(new ProjectileFactory());
        services.Add(new PickupFlights());
        services.Add(new GemShine());
        services.Add(new BurnSystem());
        services.Add(new ThunderGenerator());
        services.Add(new SkillGenerator());
        services.Add(new LoadoutInitializer { player = player, playerHealth = player.playerHealth, gun = player.gun });
    }
}
