namespace AshBastion.Game;

/// <summary>A passive skill: one of the player's values, raised for the battle.</summary>
public sealed class SkillPassiveSummon : Component
{
    /// <summary>What it raises; the numbers below 10000 are older than the skill ids.</summary>
    public int skillID;

    public string skillName = "";
    public bool dontParent;
    public PlayerController player = null!;
    public StatsHolder stats = null!;
    public PassiveEffects passiveData = null!;

    public override void OnStarted()
    {
        if (dontParent)
        {
            Object.SetParent(null);
        }
    }

    public void UpgradeSkill(PassiveEffects skillData)
    {
        passiveData = skillData;
        skillName = skillData.name;
        player = GetInParents<PlayerController>()!;
        stats = player.stats;

        var levels = skillData.listLevelUp;
        int raw = levels is { Count: > 0 } ? levels[Math.Clamp(skillData.currentLevel - 1, 0, levels.Count - 1)] : 0;
        int slot = Math.Max(0, SkillGenerator.Instance.OrNone()?.passiveSkills.IndexOf(skillData.id) ?? 0);
        Apply(MathF.Round(player.passiveUpRate[Math.Min(slot, player.passiveUpRate.Length - 1)] * raw) / 100);
    }

    /// <summary>Each level replaces the share of the one before.</summary>
    void Apply(float share)
    {
        switch (skillID)
        {
            case 3000: stats[StatType.ProjectileSpeed].UpdatePassiveBonus(share); break;
            case 3004:
                stats[StatType.MaxHP].UpdatePassiveBonus(share);
                player.playerHealth.maxHP = (int)MathF.Floor(stats[StatType.MaxHP].Modify(0));
                break;
            case 3005: stats[StatType.ProjectileSize].UpdatePassiveBonus(share); break;
            case 3006:
                if (Find.FirstWithTag(Tags.PickupRange) is { } reach)
                {
                    reach.LocalScale = new Vector3((GameController.instance.OrNone()?.multipleLootRange ?? 1) * (1 + share));
                }
                break;
            case 3008: player.playerXP.xpMultiplier.UpdatePassiveBonus(share); break;
            case 3009: player.Object.Root.GetInChildren<PlayerGold>()?.goldMultiplier.UpdatePassiveBonus(share); break;
            case 1130001: stats[StatType.ReloadRate].UpdatePassiveBonus(-share); break;
            case 1130002:
                if (Get<RegenHPOvertime>() is { } regeneration)
                {
                    regeneration.regenRate = share;
                }
                break;
            case 1130003: stats[StatType.ProjectileDuration].UpdatePassiveBonus(share); break;
            case 1130007:
                stats[StatType.BulletDamage].UpdatePassiveBonus(share);
                stats[StatType.SummonDamage].UpdatePassiveBonus(share);
                break;
            case 1130010: stats[StatType.ReduceDamage].UpdatePassiveBonus(-share); break;
            case 1130011: stats[StatType.MoveSpeed].UpdatePassiveBonus(share); break;
        }
    }
}
