/*
 * Gives a fighting companion its link to the player: on start it looks up the PlayerController
 * above it, takes that player's stats, may leave the hierarchy, and then hands over to Init, where
 * subclasses set themselves up.
 */
namespace AshBastion.Game;

/// <summary>Something that fights for the player.</summary>
public class Summon : Component
{
    /// <summary>By which buffs know their kind.</summary>
    public string SummonTypeID = "";

    public bool dontParent;
    public PlayerController player = null!;
    public StatsHolder stats = null!;

    public StatMod summonDamageMod => stats[StatType.SummonDamage];
    public StatMod summonAtkSpdMod => stats[StatType.SummonAttackSpeed];
    public StatMod bulletDamageMod => stats[StatType.BulletDamage];
    public StatMod projectileSizeMod => stats[StatType.ProjectileSize];
    public StatMod projectileSpeed => stats[StatType.ProjectileSpeed];
    public StatMod lifeTimeDuration => stats[StatType.ProjectileDuration];
    public StatMod reloadRateMod => stats[StatType.ReloadRate];

    public override void OnStarted()
    {
        player = GetInParents<PlayerController>()!;
        stats = player.stats;
        // Only after the lookup: without a parent, GetInParents could no longer reach the player.
        if (dontParent)
        {
            Object.SetParent(null);
        }
        Init();
    }

    public virtual void Init() { }
}
