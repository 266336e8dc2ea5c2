/*
 * Checks the enemy tables for content that would break a fight or make it dull: missing pictures,
 * unknown skill ids, bosses too much alike, and cooldowns shorter than their skill. Each test
 * walks through the rows, notes what is wrong in faults and calls AssertNone last, since a noted
 * fault fails nothing by itself. xUnit makes a new instance for each test, so none sees the faults
 * of another. A skill id of -1 is an empty slot, a cooldown of -1 means no countdown.
 */
using AshBastion.Contract;
using Xunit;

namespace AshBastion.Server.Tests;

public sealed class EnemyTests
{
    /// <summary>Endless once started: a countdown would start a second one beside the first.</summary>
    static bool IsEndless(EnemySkill? skill) => skill?.way >= EnemyWay.WanderAndShoot;

    readonly Faults faults = new();
    /// <summary>
    /// A second skill with the same id makes ToDictionary throw while the instance is made, so each
    /// test fails before its first line.
    /// </summary>
    readonly Dictionary<int, EnemySkill> skills = GameTables.Enemy.listEnemySkill.ToDictionary(skill => skill.id);

    [Fact]
    public void CreaturesAreCompleteAndDrawn()
    {
        var enemy = GameTables.Enemy;
        faults.Unique(enemy.listMob.Select(m => m.id).Concat(enemy.listElite.Select(e => e.id)).Concat(enemy.listBoss.Select(b => b.id)), "ids");
        faults.Unique(enemy.listMob.Select(m => m.name).Concat(enemy.listElite.Select(e => e.name)).Concat(enemy.listBoss.Select(b => b.asset)), "templates");
        foreach (var mob in enemy.listMob)
        {
            var where = $"mob {mob.id}";
            faults.Picture($"figures/mobs/{mob.id}", where);
            faults.Need(mob.speed > 0 && mob.size > 0, where, "speed and size");
            // weightNothing belongs to the sum: weights of 60, 25 and 5 need a 10 there.
            faults.Need(mob.weightGreen + mob.weightBlue + mob.weightYellow + mob.weightNothing == 100, where, "gem weights add up to 100");
            OwnSkill(mob.skillID, where);
        }
        foreach (var elite in enemy.listElite)
        {
            faults.Picture($"figures/elites/{elite.id}", $"elite {elite.id}");
            OwnSkill(elite.skillID, $"elite {elite.id}");
            OwnSkill(elite.skillTwo, $"elite {elite.id}");
        }
        foreach (var boss in enemy.listBoss)
        {
            var where = $"boss {boss.name}";
            var own = SkillsOf(boss);
            faults.Picture($"figures/bosses/{boss.id}", where);
            faults.Need(own.Count > 0 && own.All(skills.ContainsKey), where, "unknown skill");
            // Both sides must agree, so this catches a Boss_002 without the split as well as
            // another boss with it.
            faults.Need(own.Exists(id => skills[id].way == EnemyWay.SplitUp) == boss.asset.Contains("Boss_002"), where, "only Boss_002 can split");
        }
        faults.AssertNone();
    }

    static List<int> SkillsOf(Boss boss) => [.. new[] { boss.skillOne, boss.skillTwo, boss.skillThree }.Where(id => id != -1)];

    /// <summary>Meeting the same fight under another picture is what players call padding.</summary>
    [Fact]
    public void NoTwoBossesAndNoTwoElitesFightAlike()
    {
        var enemy = GameTables.Enemy;
        var bosses = enemy.listBoss.ToDictionary(boss => boss.id);
        foreach (var one in enemy.listBoss)
        {
            var own = SkillsOf(one);
            // An endless skill has no countdown that could cast it, so its owner needs an endless
            // skill in the opening. An unknown id there yields null, which counts as not endless,
            // and the next check reports it.
            faults.Need(own.TrueForAll(id => !IsEndless(skills[id])) || one.opening.Exists(id => IsEndless(skills.GetValueOrDefault(id))), $"boss {one.name}", "nothing starts its endless skill");
            faults.Need(one.opening.TrueForAll(own.Contains), $"boss {one.name}", "begins with a skill that it does not have");
            // Looking only at larger ids compares each pair once, and no boss with itself.
            foreach (var other in enemy.listBoss.Where(b => b.id > one.id))
            {
                faults.Need(own.Intersect(SkillsOf(other)).Count() < 2, $"bosses {one.name} and {other.name}", "share two skills");
            }
        }
        foreach (var stage in GameTables.Stages)
        {
            // Stricter than the check of pairs, which lets two bosses share one skill: within a
            // stage no skill may come back at all.
            faults.Unique(stage.listDataSpawn.Where(row => row.boss > 0).SelectMany(row => SkillsOf(bosses[row.boss])), $"skills of the bosses in {stage.name}");
        }
        // Only skillID has to differ; two elites may have the same skillTwo.
        faults.Unique(enemy.listElite.Select(elite => elite.skillID), "skills of elites");
        faults.AssertNone();
    }

    [Fact]
    public void SkillsEndBeforeTheyStartAgain()
    {
        var mobs = GameTables.Enemy.listMob.Select(mob => mob.id).ToHashSet();
        foreach (var skill in skills.Values)
        {
            var where = $"skill {skill.id} {skill.name}";
            faults.Need(skill.summons == 0 || mobs.Contains(skill.summons) && skill.share > 0, where, "summons an unknown mob, or one without health");
            faults.Need(skill.shots == 0 || skills.ContainsKey(skill.shots), where, "unknown shots");
            faults.Need(skill.way != EnemyWay.None || skills.Values.Any(other => other.shots == skill.id), where, "does nothing: no way");
            // Together with OwnSkill this keeps endless skills from mobs and elites, except those
            // cast at death: here they need -1, there a cooldown above 0.
            faults.Need(skill.cooldown == -1 || !(IsEndless(skill) || skill.atDeath), where, "must not count down");
            faults.Need(skill.fireRate > 0 || skill.way is not (EnemyWay.WanderAndShoot or EnemyWay.WanderAndRing or EnemyWay.Stalk), where, "would fire in every frame");
            // The cooldown must be longer, not equal: a Jump with duration 2 lasts 3 seconds, so a
            // cooldown of 3 is a fault and 3.5 passes.
            faults.Need(skill.cooldown == -1 || skill.cooldown > Length(skill), where, $"cooldown {skill.cooldown} within its own length of {Length(skill)}");
        }
        faults.AssertNone();
    }

    void OwnSkill(int id, string where)
    {
        faults.Need(id == -1 || skills.ContainsKey(id), where, $"unknown skill {id}");
        if (skills.TryGetValue(id, out var skill))
        {
            // Death sets off the one kind, a countdown the other, so each needs the opposite
            // cooldown.
            faults.Need(skill.atDeath ? skill.cooldown == -1 : skill.cooldown > 0, where, "its skill would never be cast");
        }
    }

    /// <summary>Seconds from the cast of a boss's skill until the boss is free again.</summary>
    static float Length(EnemySkill skill)
    {
        // fireRate is the pause and shootTime the number of volleys: 0.5 and 4 give 2 seconds.
        // Ways that take one fireRate off again measure from the first volley to the last, here
        // 1.5 seconds.
        var volleys = skill.fireRate * skill.shootTime;
        // A way that is not listed counts as 0 seconds and passes with any positive cooldown, so a
        // new way that keeps the boss busy needs its own entry. MineCircle with 9 projectiles
        // gives 10 * 0.2 + 0.3 = 2.3 seconds.
        return skill.way switch
        {
            EnemyWay.Charge or EnemyWay.MarkedCharge or EnemyWay.Charges or EnemyWay.AnnouncedCharges => skill.duration,
            EnemyWay.SwingAndRings or EnemyWay.TurningRings => 1.5f + volleys,
            EnemyWay.SplitUp => 0.8f + 0.88f * skill.duration,
            EnemyWay.Jump => 1.5f * skill.duration,
            EnemyWay.Volleys or EnemyWay.Cross or EnemyWay.MiddleFirst or EnemyWay.ChargeAndFan => 2,
            EnemyWay.Mines => volleys - skill.fireRate + skill.duration + 1.6f,
            EnemyWay.Turrets or EnemyWay.Eggs => volleys - skill.fireRate + skill.duration + 1,
            EnemyWay.Lunges => volleys - skill.fireRate + 1,
            EnemyWay.DashAndShoot => volleys,
            EnemyWay.Burrow => skill.duration + 1,
            EnemyWay.Jousts => 1.2f * skill.duration,
            EnemyWay.OneBigShot => 1,
            EnemyWay.ChargeAndMines => 1.3f + skill.duration / 5 * MathF.Ceiling(skill.projectilesEachShoot / 2),
            EnemyWay.MineCircle or EnemyWay.MineField => (skill.projectilesEachShoot + 1) * 0.2f + 0.3f,
            EnemyWay.SideFans => volleys + 0.2f,
            EnemyWay.HotFloor => volleys + skill.duration,
            _ => 0,
        };
    }
}
