namespace AshBastion.Game;

/// <summary>A passive skill: one of the player's values, raised for the battle.</summary>
public sealed class SkillPassiveSummon : Component
{
    /// <summary>What it raises.</summary>
    public PassiveEffect skillID;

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
            case PassiveEffect.ProjectileSpeed: stats[StatType.ProjectileSpeed].UpdatePassiveBonus(share); break;
            case PassiveEffect.MaxHP:
                stats[StatType.MaxHP].UpdatePassiveBonus(share);
                player.playerHealth.maxHP = (int)MathF.Floor(stats[StatType.MaxHP].Modify(0));
                break;
            case PassiveEffect.Size: stats[StatType.ProjectileSize].UpdatePassiveBonus(share); break;
            case PassiveEffect.PickupRange:
                if (Find.FirstWithTag(Tags.PickupRange) is { } reach)
                {
                    reach.LocalScale = new Vector3((GameController.instance.OrNone()?.multipleLootRange ?? 1) * (1 + share));
                }
                break;
            case PassiveEffect.Experience: player.playerXP.xpMultiplier.UpdatePassiveBonus(share); break;
            case PassiveEffect.Gold: player.Object.Root.GetInChildren<PlayerGold>()?.goldMultiplier.UpdatePassiveBonus(share); break;
            case PassiveEffect.Reload: stats[StatType.ReloadRate].UpdatePassiveBonus(-share); break;
            case PassiveEffect.Regeneration:
                if (Get<RegenHPOvertime>() is { } regeneration)
                {
                    regeneration.regenRate = share;
                }
                break;
            case PassiveEffect.Duration: stats[StatType.ProjectileDuration].UpdatePassiveBonus(share); break;
            case PassiveEffect.Damage:
                stats[StatType.BulletDamage].UpdatePassiveBonus(share);
                stats[StatType.SummonDamage].UpdatePassiveBonus(share);
                break;
            case PassiveEffect.Protection: stats[StatType.ReduceDamage].UpdatePassiveBonus(-share); break;
            case PassiveEffect.MoveSpeed: stats[StatType.MoveSpeed].UpdatePassiveBonus(share); break;
        }
    }
}
