using System.Collections;

namespace AshBastion.Game;

/// <summary>Skills that bring more enemies. The wave spawner does not count them.</summary>
public sealed partial class SkillEnemySummon
{
    /// <summary>What a summoned mob does with the skill of its own record.</summary>
    enum OwnSkill { None, BlastOrPassOn, PoolOnDeath, Shoot, OnDeath }

    public static void SpawnMob(string nameAsset, int amount)
    {
        if (!Pool.pooledObjectsDictionary.ContainsKey(nameAsset))
        {
            Pool.AddObject(nameAsset, "Enemys/" + nameAsset, amount, true);
            Pool.AddObject(nameAsset + "_Death", "Enemys/" + nameAsset + "_Death", amount, true);
        }
    }

    /// <summary>Sets one mob up by its record and lets it go.</summary>
    AIComponent? Summon(string tag, int id, Vector2 at, float hp, float? damage, OwnSkill rule, EnemySkill? caster = null)
    {
        if (Pool.GetPooledObject(tag) is not { } o)
        {
            Log.Warning($"Not found {tag} to spawn");
            return null;
        }
        o.Position = new Vector3(at, 0);
        if (o.Get<AIComponent>() is not { } mob || HordeSpawner.FindById(GameDataManager.enemy!.listMob, id) is not { } record)
        {
            return null;
        }
        var health = o.Get<Health>()!;
        health.maxHP = Math.Max(1, (int)hp);
        if (damage is { } value)
        {
            mob.damageToPlayer = (int)value;
        }
        mob.enemyType = EnemyType.Mob;
        mob.maxMoveSpeed = mob.baseMaxMoveSpeed = record.speed;
        mob.SetSpeed(record.speed);
        mob.acceleration = mob.baseAcceleration;
        mob.moveComponent!.knockbackForce = record.knockback_multiplier;
        mob.enemySkills.Clear();
        mob.thisSpecialTimer = 0;
        if (rule != OwnSkill.None && HordeSpawner.FindSkill(record.skillID) is { } own)
        {
            Give(mob, health, own, rule, caster);
        }
        o.LocalScale = new Vector3(record.size);
        o.SetActive(true);
        return mob;
    }

    static void Give(AIComponent mob, Health health, EnemySkill own, OwnSkill rule, EnemySkill? caster)
    {
        bool atDeath = rule switch
        {
            OwnSkill.BlastOrPassOn => own.id == 1310015,
            OwnSkill.PoolOnDeath => own.id == 1310001,
            OwnSkill.OnDeath => true,
            _ => false,
        };
        if (atDeath)
        {
            health.AddSkillAction(() => SkillEnemySummon.Cast(own, mob, Player.Object));
        }
        else if (rule == OwnSkill.BlastOrPassOn)
        {
            mob.enemySkills.Add(caster!);
        }
        else if (rule == OwnSkill.PoolOnDeath)
        {
            mob.enemySkills.Add(own);
        }
        else if (rule == OwnSkill.Shoot && own.id == 1310003)
        {
            mob.enemySkills.Add(own);
            mob.thisSpecialTimer = own.cooldown;
        }
    }

    static int MaxHp(AIComponent ai) => ai.Get<Health>()?.maxHP ?? 1;

    void SummonLiveRounds(AIComponent ai)
    {
        SpawnMob("bullet_001", 4);
        for (int i = 0; i < 2; i++)
        {
            Summon("bullet_001", 1210005, ai.Position2 + Rng.InsideUnitCircle * 3, MathF.Floor(MaxHp(ai) * 0.05f), null, OwnSkill.None);
        }
    }

    /// <summary>Two of a kind come out of the caster: banks that break into coins, or the coins.</summary>
    void Skill1310008(AIComponent ai, int idEnemy)
    {
        if (HordeSpawner.FindById(GameDataManager.enemy!.listMob, idEnemy) is not { } record)
        {
            return;
        }
        SpawnMob(record.name, 12);
        bool bank = idEnemy == 1210024;
        float hp = MaxHp(ai) * 0.5f, damage = ai.damageToPlayer * (bank ? 0.5f : 1);
        for (int i = 0; i < 2; i++)
        {
            if (Summon(record.name, idEnemy, ai.Position2 + Rng.InsideUnitCircle, hp, damage, OwnSkill.None) is not { } mob)
            {
                continue;
            }
            mob.Get<Health>()!.AddDeadAction(() =>
            {
                if (!bank)
                {
                    HordeSpawner.ScatterGold(mob.Position, 5, 1, 1, 10);
                    return;
                }
                for (int k = 0; k < 3; k++)
                {
                    Skill1310008(mob, 1210023);
                }
            });
        }
    }

    IEnumerator EnemySkill_1310016(AIComponent ai)
    {
        var points = new Vector2[3];
        for (int i = 0; i < points.Length; i++)
        {
            points[i] = RandomPositionByRadius(ai, 3);
        }
        float hp = MathF.Floor(MaxHp(ai) * 0.05f);
        yield return WarnOf(points);
        SpawnMob("Mob_026", 50);
        foreach (var at in points)
        {
            Summon("Mob_026", 1210031, at, hp, null, OwnSkill.None);
        }
    }

    /// <summary>Shows a small circle at each point for a second.</summary>
    static IEnumerator WarnOf(Vector2[] points)
    {
        var circles = Array.ConvertAll(points, at => Warn(at, 0.2f));
        yield return Wait.Seconds(1);
        Array.ForEach(circles, Off);
    }

    IEnumerator SummonOnce(EnemySkill r, AIComponent ai, string tag, int id, float share)
    {
        SpawnMob(tag, 50);
        if (ai.remainLimitSkill <= 0)
        {
            yield break;
        }
        ai.remainLimitSkill--;
        var at = RandomPositionByRadius(ai, 3);
        float hp = MathF.Floor(MaxHp(ai) * share), damage = ai.damageToPlayer * 0.2f;
        yield return WarnOf([at]);
        Summon(tag, id, at, hp, damage, OwnSkill.BlastOrPassOn, r);
    }

    IEnumerator SummonOverArena(AIComponent ai, string tag, int id, bool stops)
    {
        if (stops)
        {
            Stop(ai);
            Play(ai, "Skill2");
        }
        var points = new Vector2[11];
        for (int i = 0; i < points.Length; i++)
        {
            points[i] = RandomPositionInFence();
        }
        yield return WarnOf(points);
        foreach (var at in points)
        {
            Summon(tag, id, at, MaxHp(ai) / 200, ai.damageToPlayer * 0.2f, stops ? OwnSkill.PoolOnDeath : OwnSkill.Shoot);
        }
        ai.maxMoveSpeed = ai.baseMaxMoveSpeed;
        if (stops)
        {
            Play(ai, "Walk");
        }
    }

    IEnumerator SkillSummon1320030(EnemySkill r, AIComponent ai, SceneObject target)
    {
        if (!IsActive(ai))
        {
            yield break;
        }
        Play(ai, "Idle");
        Vector2[] points = [RandomPositionInFence(), RandomPositionInFence()];
        yield return WarnOf(points);
        SpawnMob("Mob_011", 50);
        foreach (var at in points)
        {
            Summon("Mob_011", 1210015, at, MaxHp(ai) / 1000, ai.damageToPlayer / 20, OwnSkill.OnDeath);
        }
        StartRoutine(Boss_12Move(r, ai, target));
    }
}
