/*
 * Turns the rows of a table into modifiers and applies them to the horde spawner, the boss spawner
 * and the game controller of a battle. AddAll builds one instance per row and files it under a
 * path; a queue in GameDataManager holds those meant for the next battle. DifficultyInitializer
 * passes each queued modifier through its three hooks, then empties the queue. A subclass
 * overrides the hook it needs and takes its numbers from public fields that the table sets by
 * name. Some add to a value, so that several sum up; others overwrite it, and the last one applied
 * counts.
 */
using System.Collections;
using System.Globalization;
using System.Reflection;

namespace AshBastion.Game;

/// <summary>Changes one battle: its waves, its bosses or its rules. The lobby queues them.</summary>
public class DifficultyModifier : BattleRule
{
    public virtual void ModifyHordeSpawner(HordeSpawner spawner) { }
    public virtual void ModifyBossSpawner(BossSpawner spawner) { }
    public virtual void ModifyGame(GameController game) { }

    /// <summary>Makes the modifiers of the table, by their paths "MapBuff/..." and "Difficulty/...".</summary>
    public static void AddAll()
    {
        if (Resources.Load<string>("tables/daily_challenge.modifier") is not { } table)
        {
            Log.Error("The table of the modifiers is missing.");
            return;
        }
        foreach (string[] cells in Table.Cells(table).Skip(1))
        {
            // Classes are found by name, so renaming one here without changing the table, odd
            // spellings included, stops the loading with an exception.
            var type = typeof(DifficultyModifier).Assembly.GetType("AshBastion.Game." + cells[1]) ?? throw new InvalidDataException($"There is no {cells[1]}.");
            var modifier = (DifficultyModifier)Activator.CreateInstance(type)!;
            foreach (string pair in cells[2].Split('|', StringSplitOptions.RemoveEmptyEntries))
            {
                // A cell such as "mobAdditionalHPPercent=0.2|eliteAdditionalHPPercent=0.5" sets
                // two fields; those it leaves out keep their defaults.
                string[] parts = pair.Split('=');
                // GetField finds inherited public fields too, so a row can set the runePowerUp
                // that RuneModifier declares.
                var field = type.GetField(parts[0], BindingFlags.Public | BindingFlags.Instance) ?? throw new InvalidDataException($"{cells[1]} has no {parts[0]}.");
                field.SetValue(modifier, Convert.ChangeType(parts[1], field.FieldType, CultureInfo.InvariantCulture));
            }
            Resources.Add(cells[0], modifier);
        }
    }
}

public sealed class DifficultyModList
{
    public DifficultyModifier[] mods = [];
}

/// <summary>Applies the queued modifiers once, before the first wave.</summary>
[RunOrder(Started = -60)]
public sealed class DifficultyInitializer : Component
{
    public HordeSpawner hordeSpawner = null!;
    public BossSpawner bossSpawner = null!;
    public GameController gameController = null!;
    public DifficultyModList modList = new();

    public override void OnStarted()
    {
        if (GameDataManager.Instance.OrNone() is not { } context)
        {
            return;
        }
        foreach (var modifier in context.difficultyModifiers)
        {
            Apply(modifier);
        }
        // Modifiers left in the queue would be applied again by the next battle that reads it.
        context.difficultyModifiers.Clear();
    }

    /// <summary>
    /// Levels build on each other: level 2 applies the entries 0, 1 and 2. A level past the end
    /// applies the whole list, a negative one nothing.
    /// </summary>
    public void ApplyDifficulty(int level)
    {
        for (int i = 0; i <= level && i < modList.mods.Length; i++)
        {
            Apply(modList.mods[i]);
        }
    }

    /// <summary>
    /// Null and rules of other kinds pass without effect. Hooks that a modifier doesn't override
    /// are empty, so calling all three is harmless.
    /// </summary>
    void Apply(BattleRule? rule)
    {
        if (rule is DifficultyModifier modifier)
        {
            modifier.ModifyHordeSpawner(hordeSpawner);
            modifier.ModifyBossSpawner(bossSpawner);
            modifier.ModifyGame(gameController);
        }
    }
}

// ---- the waves ----

public sealed class SmallEnemyHPModifier : DifficultyModifier
{
    public float additionalHPPercent;
    /// <summary>
    /// Shares add up instead of multiplying: two modifiers of 0.2 turn a factor of 1 into 1.4, not
    /// 1.44. The other multipliers of the spawners are raised the same way.
    /// </summary>
    public override void ModifyHordeSpawner(HordeSpawner spawner) => spawner.healthMultiplier += additionalHPPercent;
}

public sealed class SmallEnemySpeedModifier : DifficultyModifier
{
    public float additionalSpeedPercent;
    public override void ModifyHordeSpawner(HordeSpawner spawner) => spawner.speedMultiplier += additionalSpeedPercent;
}

public sealed class SmallEnemySpawnModifier : DifficultyModifier
{
    public float additionalSpawnRatePercent;
    public override void ModifyHordeSpawner(HordeSpawner spawner) => spawner.spawnRateMulitplier += additionalSpawnRatePercent;
}

public sealed class EliteHPModifier : DifficultyModifier
{
    public float additionalHPPercent;
    public override void ModifyHordeSpawner(HordeSpawner spawner) => spawner.eliteHealthMultiplier += additionalHPPercent;
}

public sealed class EliteSpeedModifier : DifficultyModifier
{
    public float additionalSpeedPercent;
    public override void ModifyHordeSpawner(HordeSpawner spawner) => spawner.eliteSpeedMultiplier += additionalSpeedPercent;
}

public sealed class EliteDamageModifier : DifficultyModifier
{
    public int additionalDamage;
    public override void ModifyHordeSpawner(HordeSpawner spawner) => spawner.eliteDamageMultiplier += additionalDamage;
}

public sealed class EnemyHPModifier : DifficultyModifier
{
    public float mobAdditionalHPPercent, eliteAdditionalHPPercent, mobAdditionalATKPercent, eliteAdditionalATKPercent;

    public override void ModifyHordeSpawner(HordeSpawner spawner)
    {
        spawner.healthMultiplier += mobAdditionalHPPercent;
        spawner.eliteHealthMultiplier += eliteAdditionalHPPercent;
        spawner.enemyDamageMultiplier += mobAdditionalATKPercent;
        spawner.eliteDamageMultiplier += eliteAdditionalATKPercent;
    }
}

public sealed class EnemySpeedModifier : DifficultyModifier
{
    public float mobAdditionalSpeedPercent, eliteAdditionalSpeedPercent;

    public override void ModifyHordeSpawner(HordeSpawner spawner)
    {
        spawner.speedMultiplier += mobAdditionalSpeedPercent;
        spawner.eliteSpeedMultiplier += eliteAdditionalSpeedPercent;
    }
}

/// <summary>Enemies that appear near the end of the run hit harder.</summary>
public sealed class EnemyDamageModifierAfterTime : DifficultyModifier
{
    public int additionalDamage;
    public float timeRemainingToActivate;

    /// <summary>
    /// The hook returns at once; the wait goes on as a routine of the spawner.
    /// </summary>
    public override void ModifyHordeSpawner(HordeSpawner spawner) => spawner.StartRoutine(Delay(spawner));

    /// <summary>
    /// With the last wave at 840 and timeRemainingToActivate = 120, the damage rises once, when a
    /// wave that starts at 720 or later is current.
    /// </summary>
    IEnumerator Delay(HordeSpawner spawner)
    {
        // By the waves: on the clock the quick would be through before, and a battle that goes on would begin to wait anew.
        float due = SelectedMap.Stage!.listDataSpawn[^1].timeStart - timeRemainingToActivate;
        // The negation matters: while currentWave is null, the comparison is false and the wait
        // goes on. Written as "< due", the loop would end at once.
        while (!(spawner.currentWave?.timeStart >= due))
        {
            yield return null;
        }
        spawner.enemyDamageMultiplier += additionalDamage;
        spawner.eliteDamageMultiplier += additionalDamage;
    }
}

public sealed class DurabilityModifier : DifficultyModifier
{
    public override void ModifyHordeSpawner(HordeSpawner spawner) => spawner.forceEnemyknockbackImmune = true;
}

// ---- the bosses ----

public sealed class BossHPModifier : DifficultyModifier
{
    public float additionalHPPercent;
    public override void ModifyBossSpawner(BossSpawner spawner) => spawner.healthMultiplier += additionalHPPercent;
}

public sealed class BossDamageModifier : DifficultyModifier
{
    public int additionalDamage;
    public override void ModifyBossSpawner(BossSpawner spawner) => spawner.enemyDamage += additionalDamage;
}

public sealed class BossCDRModifier : DifficultyModifier
{
    public float cooldownReduction;
    /// <summary>
    /// Added despite the name, so it takes a negative number in the table to lower cooldownRate.
    /// </summary>
    public override void ModifyBossSpawner(BossSpawner spawner) => spawner.cooldownRate += cooldownReduction;
}

public sealed class NumberBossModifier : DifficultyModifier
{
    public int amountToModifier;
    public override void ModifyBossSpawner(BossSpawner spawner) => spawner.numberBoss += amountToModifier;
}

// ---- the rules ----

/// <summary>Gives the player a rune for the run.</summary>
public abstract class RuneModifier : DifficultyModifier
{
    /// <summary>Template of the object that carries the rune.</summary>
    public string runePowerUp = "";

    /// <summary>
    /// Builds the carrier from its template, switches it on and attaches its rune to the player.
    /// Without the template, or a Rune on it, the player gets nothing. AIController must have its
    /// player by now.
    /// </summary>
    public override void ModifyGame(GameController game)
    {
        if (Templates.Make(runePowerUp) is { } o && o.Get<Rune>() is { } rune)
        {
            o.SetActive(true);
            rune.Attach(AIController.SharedInstance!.Player, 1);
        }
    }
}

/// <summary>
/// These add no code: the table picks one by its type name, and runePowerUp decides which rune it
/// brings.
/// </summary>
public sealed class BerserkerModifier : RuneModifier;
public sealed class BurningFloorModifier : RuneModifier;
public sealed class FitnessRunModifier : RuneModifier;
public sealed class KillingStreakModifier : RuneModifier;
public sealed class MilitaryExpertModifer : RuneModifier;
public sealed class DailyRuneModifier : RuneModifier;

public sealed class DisableCrateSpawnModifier : DifficultyModifier
{
    public bool disableCrateSpawn;
    /// <summary>
    /// CrateSpawner.CheckSpawnCrate reads this flag before each crate. The field starts as false,
    /// so the table has to set it for the modifier to act.
    /// </summary>
    public override void ModifyGame(GameController game) => game.disableCrateSpawn = disableCrateSpawn;
}

public sealed class FastEvovleModifier : DifficultyModifier
{
    public float multipleBioFuel = 2;
    public override void ModifyGame(GameController game) => game.multipleBioFuelValue = multipleBioFuel;
}

public sealed class GravitationModifier : DifficultyModifier
{
    public float multipleLootRange = 5;

    public override void ModifyGame(GameController game)
    {
        // The player's reach has been set up already.
        if (Find.FirstWithTag(Tags.PickupRange) is { } reach)
        {
            // Only the ratio is applied, because the reach already contains the old factor: going
            // from 2 to 5 scales it by 2.5. The division needs that old factor, so the assignment
            // has to come after it.
            reach.LocalScale *= multipleLootRange / game.multipleLootRange;
        }
        game.multipleLootRange = multipleLootRange;
    }
}

public sealed class HeavenTalentModifier : DifficultyModifier
{
    public override void ModifyGame(GameController game) => game.numberSkillPickOnLevelUp = 2;
}

public sealed class LimitedTalentModifier : DifficultyModifier
{
    public override void ModifyGame(GameController game)
    {
        game.maxActiveSkill = game.maxPassiveSkill = 5;
        game.ShowLockedSkills();
    }
}

public sealed class ReduceCrateBioFuelModifier : DifficultyModifier
{
    public float percentToReduce;

    public override void ModifyGame(GameController game)
    {
        // Crate.GetRandomCrateItem divides by this rate: where the list has a None row, lowering
        // it from 1 to 0.75 cuts the chance of an item to about three quarters.
        game.crateItepDropRate -= percentToReduce;
        game.bioFuelDropRate -= percentToReduce;
    }
}

public sealed class ReducePowerupChoicesModifier : DifficultyModifier
{
    public int amountToReduce;
    public override void ModifyGame(GameController game) => game.numPowerupChoices -= amountToReduce;
}

public sealed class ReduceVisionModifier : DifficultyModifier
{
    public int amountToReduce;
    /// <summary>
    /// The amount is handed over as the radius itself, not taken off a former one. Without a panel
    /// nothing happens.
    /// </summary>
    public override void ModifyGame(GameController game) => game.evernightPanel.OrNone()?.SetRadius(amountToReduce);
}

public sealed class ReduceXPModifier : DifficultyModifier
{
    public float xpReduction;
    /// <summary>
    /// A reduction of 0.3 is passed on as the factor 0.7.
    /// </summary>
    public override void ModifyGame(GameController game) => game.playerXP.xpMultiplier.AddMultiplierReduction(1 - xpReduction);
}
