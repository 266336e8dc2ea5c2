using AshBastion.Contract;
using Xunit;

namespace AshBastion.Server.Tests;

public sealed class EnemyTests
{
    /// <summary>Pools of the battle scenes that enemy skills take their shots from.</summary>
    static readonly HashSet<string?> Pools =
    [
        null, "bullet_011", "trail", "enemy_fire_pool", "enemy_mine", "enemy_turret",
        .. "fang needle orb ring saw skull spit star".Split(' ').Select(shot => "enemy_shot_" + shot),
    ];

    /// <summary>Fired by the death of their owner, so they never count down.</summary>
    static readonly HashSet<int> OnDeath = [1310001, 1310005, 1310008, 1310009, 1310015];

    /// <summary>Endless once started: a countdown would start a second one beside the first.</summary>
    static readonly HashSet<int> Endless =
        [1320007, 1320008, 1320029, 1320030, 1320031, 1320032, 1320033, 1320034, 1320047, 1320051, 1320052, 1320053];

    readonly Faults faults = new();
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
            faults.Need(own.Contains(1320005) == boss.asset.Contains("Boss_002"), where, "only Boss_002 can split");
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
            faults.Need(own.TrueForAll(id => !Endless.Contains(id)) || Endless.Contains(one.opening), $"boss {one.name}", "nothing starts its endless skill");
            faults.Need(one.opening == 0 || own.Contains(one.opening), $"boss {one.name}", "begins with a skill that it does not have");
            foreach (var other in enemy.listBoss.Where(b => b.id > one.id))
            {
                faults.Need(own.Intersect(SkillsOf(other)).Count() < 2, $"bosses {one.name} and {other.name}", "share two skills");
            }
        }
        foreach (var stage in GameTables.Stages)
        {
            faults.Unique(stage.listDataSpawn.Where(row => row.boss > 0).SelectMany(row => SkillsOf(bosses[row.boss])), $"skills of the bosses in {stage.name}");
        }
        faults.Unique(enemy.listElite.Select(elite => elite.skillID), "skills of elites");
        faults.AssertNone();
    }

    [Fact]
    public void SkillsEndBeforeTheyStartAgain()
    {
        foreach (var skill in skills.Values)
        {
            var where = $"skill {skill.id} {skill.name}";
            faults.Need(Pools.Contains(skill.bulletType), where, $"no pool {skill.bulletType}");
            faults.Need(skill.cooldown == -1 || !(Endless.Contains(skill.id) || OnDeath.Contains(skill.id)), where, "must not count down");
            faults.Need(skill.cooldown == -1 || skill.cooldown > Length(skill), where, $"cooldown {skill.cooldown} within its own length of {Length(skill)}");
        }
        faults.AssertNone();
    }

    void OwnSkill(int id, string where)
    {
        faults.Need(id == -1 || skills.ContainsKey(id), where, $"unknown skill {id}");
        if (skills.TryGetValue(id, out var skill))
        {
            faults.Need(OnDeath.Contains(id) ? skill.cooldown == -1 : skill.cooldown > 0, where, "its skill would never be cast");
        }
    }

    /// <summary>Seconds from the cast of a boss's skill until the boss is free again.</summary>
    static float Length(EnemySkill skill)
    {
        var volleys = skill.fireRate * skill.shootTime;
        return skill.id switch
        {
            1320002 or 1320004 or 1320011 or 1320026 or 1320035 => skill.duration,
            1320003 or 1320009 or 1320010 => 1.5f + volleys,
            1320005 => 0.8f + 0.88f * skill.duration,
            1320006 => 1.5f * skill.duration,
            1320013 or 1320027 or 1320028 or 1320042 or 1320046 => 2,
            1320019 => volleys - skill.fireRate + skill.duration + 1.6f,
            1320020 or 1320039 => volleys - skill.fireRate + skill.duration + 1,
            1320022 => volleys - skill.fireRate + 1,
            1320024 => volleys,
            1320036 => skill.duration + 1,
            1320037 => 1.2f * skill.duration,
            1320038 => 1,
            1320043 => 1.3f + skill.duration / 5 * MathF.Ceiling(skill.projectilesEachShoot / 2),
            1320044 or 1320045 => (skill.projectilesEachShoot + 1) * 0.2f + 0.3f,
            1320048 => volleys + 0.2f,
            1320054 => volleys + skill.duration,
            _ => 0,
        };
    }
}
