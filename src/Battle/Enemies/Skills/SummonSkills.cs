using System.Collections;
using static AshBastion.Game.EnemyMoves;

namespace AshBastion.Game;

/// <summary>Skills that bring more enemies. The wave spawner does not count them.</summary>
static class SummonSkills
{
    public static void Bring(EnemySkill r, AIComponent ai)
    {
        if (Prepare(r, 4) is not { } record)
        {
            return;
        }
        for (int i = 0; i < r.projectilesEachShoot; i++)
        {
            Summon(record, ai.Position2 + Rng.InsideUnitCircle * 3, MathF.Floor(MaxHp(ai) * r.share), null, false);
        }
    }

    public static IEnumerable BringAnnounced(EnemySkill r, AIComponent ai)
    {
        var points = new Vector2[(int)r.projectilesEachShoot];
        for (int i = 0; i < points.Length; i++)
        {
            points[i] = RandomPositionByRadius(ai, 3);
        }
        float hp = MathF.Floor(MaxHp(ai) * r.share);
        yield return WarnOf(points);
        if (!IsActive(ai) || Prepare(r, 50) is not { } record)
        {
            yield break;
        }
        foreach (var at in points)
        {
            Summon(record, at, hp, null, false);
        }
    }

    public static IEnumerable LetOut(EnemySkill r, AIComponent ai)
    {
        if (Prepare(r, 50) is not { } record || ai.remainLimitSkill <= 0)
        {
            yield break;
        }
        ai.remainLimitSkill--;
        var at = RandomPositionByRadius(ai, 3);
        float hp = MathF.Floor(MaxHp(ai) * r.share), damage = ai.damageToPlayer * 0.2f;
        yield return WarnOf([at]);
        Summon(record, at, hp, damage, true);
    }

    /// <summary>Some of a kind come out of the caster. Who breaks up himself does so three times; the others leave coins.</summary>
    public static void BreakUp(EnemySkill r, AIComponent ai)
    {
        if (Prepare(r, 12) is not { } record)
        {
            return;
        }
        var next = HordeSpawner.FindSkill(record.skillID) is { way: EnemyWay.BreakUp } own ? own : null;
        float hp = MaxHp(ai) * r.share, damage = ai.damageToPlayer * (next is null ? 1 : 0.5f);
        for (int i = 0; i < r.projectilesEachShoot; i++)
        {
            if (Summon(record, ai.Position2 + Rng.InsideUnitCircle, hp, damage, false) is not { } mob)
            {
                continue;
            }
            mob.Get<Health>()!.AddDeadAction(() =>
            {
                if (next is null)
                {
                    HordeSpawner.ScatterGold(mob.Position, 5, 1, 1, 10);
                    return;
                }
                for (int k = 0; k < 3; k++)
                {
                    BreakUp(next, mob);
                }
            });
        }
    }

    public static IEnumerator FillArena(EnemySkill r, AIComponent ai, bool stops)
    {
        if (Prepare(r, 50) is not { } record)
        {
            yield break;
        }
        if (stops)
        {
            Stop(ai);
            Play(ai, "Skill2");
        }
        var points = new Vector2[(int)r.projectilesEachShoot];
        for (int i = 0; i < points.Length; i++)
        {
            points[i] = RandomPositionInFence();
        }
        Arena.Play(SoundName.Boss_Summon, ai.Position2);
        yield return WarnOf(points);
        if (!IsActive(ai))
        {
            yield break;
        }
        foreach (var at in points)
        {
            Summon(record, at, MaxHp(ai) * r.share, ai.damageToPlayer * 0.2f, true);
        }
        ai.maxMoveSpeed = ai.baseMaxMoveSpeed;
        if (stops)
        {
            Play(ai, "Walk");
        }
    }

    public static Mob? Prepare(EnemySkill r, int amount)
    {
        if (HordeSpawner.FindById(GameDataManager.enemy!.listMob, r.summons) is not { } record)
        {
            Log.Warning($"Enemy skill {r.id} summons an unknown mob");
            return null;
        }
        Pooled(record.name, amount);
        return record;
    }

    static void Pooled(string nameAsset, int amount)
    {
        if (!Pool.pooledObjectsDictionary.ContainsKey(nameAsset))
        {
            Pool.AddObject(nameAsset, "Enemys/" + nameAsset, amount, true);
            Pool.AddObject(nameAsset + "_Death", "Enemys/" + nameAsset + "_Death", amount, true);
        }
    }

    /// <summary>Sets one mob up by its record and lets it go.</summary>
    /// <param name="armed">It has the skill of its record too.</param>
    public static AIComponent? Summon(Mob record, Vector2 at, float hp, float? damage, bool armed)
    {
        if (Pool.GetPooledObject(record.name) is not { } o)
        {
            Log.Warning($"Not found {record.name} to spawn");
            return null;
        }
        o.Position = new Vector3(at, 0);
        if (o.Get<AIComponent>() is not { } mob)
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
        if (armed && HordeSpawner.FindSkill(record.skillID) is { } own)
        {
            if (own.atDeath)
            {
                health.AddSkillAction(() => SkillEnemySummon.Cast(own, mob, Player.Object));
            }
            else
            {
                mob.enemySkills.Add(own);
                mob.thisSpecialTimer = own.cooldown;
            }
        }
        o.LocalScale = new Vector3(record.size);
        o.SetActive(true);
        return mob;
    }

    public static int MaxHp(AIComponent ai) => ai.Get<Health>()?.maxHP ?? 1;
}
