/*
 * Finds the text for a battle rule by the name of its class. The table turns that name into a
 * short key, and SpareTexts gives the text for the key.
 */
namespace AshBastion.Game;

public static class RuleTexts
{
    /// <summary>
    /// The keys must equal the class names letter for letter, with spellings such as
    /// "MilitaryExpertModifer". Renaming a class without its entry raises no error; the rule just
    /// falls back to "none".
    /// </summary>
    static readonly Dictionary<string, string> texts = new()
    {
        ["SmallEnemyHPModifier"] = "mob_health",
        ["SmallEnemySpeedModifier"] = "mob_speed",
        ["SmallEnemySpawnModifier"] = "mob_crowd",
        ["EliteHPModifier"] = "elite_health",
        ["EliteSpeedModifier"] = "elite_speed",
        ["EliteDamageModifier"] = "elite_damage",
        ["EnemyHPModifier"] = "enemy_health",
        ["EnemySpeedModifier"] = "enemy_speed",
        ["EnemyDamageModifierAfterTime"] = "late_damage",
        ["DurabilityModifier"] = "no_knockback",
        ["BossHPModifier"] = "boss_health",
        ["BossDamageModifier"] = "boss_damage",
        ["BossCDRModifier"] = "boss_cooldown",
        ["NumberBossModifier"] = "more_bosses",
        ["BerserkerModifier"] = "berserker",
        ["BurningFloorModifier"] = "burning_floor",
        ["FitnessRunModifier"] = "fitness_run",
        ["KillingStreakModifier"] = "killing_streak",
        ["MilitaryExpertModifer"] = "military_expert",
        ["DisableCrateSpawnModifier"] = "no_crates",
        ["FastEvovleModifier"] = "quick_learner",
        ["GravitationModifier"] = "long_arms",
        ["HeavenTalentModifier"] = "two_skills",
        ["LimitedTalentModifier"] = "tight_belt",
        ["ReduceCrateBioFuelModifier"] = "poor_loot",
        ["ReducePowerupChoicesModifier"] = "fewer_choices",
        ["ReduceVisionModifier"] = "less_sight",
        ["ReduceXPModifier"] = "less_experience",
    };

    /// <summary>
    /// A BossHPModifier asks for "modifier_boss_health", an unlisted class for "modifier_none". The
    /// name is that of the object's actual class, so a subclass needs its own entry.
    /// </summary>
    extension(BattleRule rule)
    {
        /// <summary>The daily challenge shows the server's texts; these are for a plain list of difficulties.</summary>
        public string description => SpareTexts.Of("modifier_" + texts.GetValueOrDefault(rule.GetType().Name, "none"));
    }
}
