using System.Collections;

namespace AshBastion.Game;

/// <summary>Bosses' patterns of shots.</summary>
public sealed partial class SkillEnemySummon
{
    IEnumerable skill1320003(EnemySkill r, AIComponent ai)
    {
        Stop(ai);
        Play(ai, "Skill2");
        yield return Wait.Seconds(1.5f);
        for (int i = 0; i < r.shootTime; i++)
        {
            Fan(r, ai, Vector2.UnitY, 0, 20, r.fireRate * i);
        }
        for (int i = 0; i <= r.shootTime - 2; i++)
        {
            Play(ai, "Skill1");
            yield return Wait.Seconds(r.fireRate);
        }
        Play(ai, "Idle");
        yield return Wait.Seconds(r.fireRate);
        ai.maxMoveSpeed = ai.baseMaxMoveSpeed;
        Play(ai, "Walk");
    }

    void Fan(EnemySkill r, AIComponent ai, Vector2 aim, float first, float step, float delay, bool turned = false, bool boss = false)
    {
        for (int k = 0; k < r.projectilesEachShoot; k++)
        {
            StartRoutine(SetData(r, ai, aim.Rotated(first + step * k), delay, turned, boss));
        }
    }

    IEnumerator Skill1320009(EnemySkill r, AIComponent ai, Vector2 aim)
    {
        Stop(ai);
        yield return Wait.Seconds(0.5f);
        for (int i = 0; i < r.shootTime; i++)
        {
            Fan(r, ai, aim, 10 * i, 30, r.fireRate * i);
        }
        yield return Wait.Seconds(r.fireRate * r.shootTime + 1);
        ai.maxMoveSpeed = ai.baseMaxMoveSpeed;
    }

    IEnumerator Skill1320013(EnemySkill r, AIComponent ai, Vector2 aim)
    {
        Stop(ai);
        Play(ai, "Skill2");
        for (int i = 0; i < r.shootTime; i++)
        {
            Fan(r, ai, aim, -30, 30, r.fireRate * i);
        }
        yield return Wait.Seconds(2);
        ai.maxMoveSpeed = ai.baseMaxMoveSpeed;
        Play(ai, "Walk");
    }

    /// <summary>A fan whose middle shot leaves first.</summary>
    IEnumerator VTimedFan(EnemySkill r, AIComponent ai, Vector2 aim)
    {
        Stop(ai);
        for (int i = 0; i < r.projectilesEachShoot; i++)
        {
            StartRoutine(SetData(r, ai, aim.Rotated(-40 + 20 * i), Math.Abs(0.2f - 0.1f * i), false, false));
        }
        yield return Wait.Seconds(2);
        Release(ai);
    }

    IEnumerable Skill1320027(EnemySkill r, AIComponent ai)
    {
        Stop(ai);
        Fan(r, ai, Rng.UnitDirection, 0, 90, 0);
        yield return Wait.Seconds(2);
        Release(ai);
    }

    IEnumerable Skill1320038(EnemySkill r, AIComponent ai)
    {
        Play(ai, "Skill_01");
        Stop(ai);
        var aim = Player.Position2 - ai.specialPoint.Position2;
        yield return Wait.Seconds(0.6f);
        StartRoutine(SetData(r, ai, aim, 0, false, false));
        yield return Wait.Seconds(0.4f);
        ai.maxMoveSpeed = ai.baseMaxMoveSpeed;
    }

    IEnumerable SkillShot1320046(EnemySkill r, AIComponent ai, SceneObject target)
    {
        if (!IsActive(ai))
        {
            yield break;
        }
        Stop(ai);
        Announce(ai);
        yield return Wait.Seconds(0.5f);
        Off(ai.arrowAttack);
        Arena.Play(SoundName.Boss_Charge, ai.Position2);
        Play(ai, "Walk");
        Move(ai, target.Position2 - ai.Position2, r.speed);
        yield return Wait.Seconds(1.5f);
        Release(ai);
        Stop(ai);
        Play(ai, "Rocket");
        Fan(r, ai, Sideways(ai, target), -30, 30, 0.1f, true, true);
        yield return Wait.Seconds(0.5f);
        GoToTarget(ai, target, ai.baseMaxMoveSpeed);
    }

    /// <summary>To the side on which the target stands; straight above or below it, to the right.</summary>
    static Vector2 Sideways(AIComponent ai, SceneObject target) => new(target.Position2.X < ai.Position2.X ? -1 : 1, 0);

    IEnumerable Skill1320048(EnemySkill r, AIComponent ai, SceneObject target)
    {
        if (!IsActive(ai))
        {
            yield break;
        }
        var side = Sideways(ai, target);
        Play(ai, "Attack");
        Stop(ai);
        for (int i = 0; i < r.shootTime; i++)
        {
            if (!IsActive(ai))
            {
                yield break;
            }
            Fan(r, ai, side, 63, -14, 0.1f, true, true);
            yield return Wait.Seconds(r.fireRate);
        }
        yield return Wait.Seconds(0.2f);
        GoToTarget(ai, target, ai.baseMaxMoveSpeed);
    }

    IEnumerator skill1320023(EnemySkill r, AIComponent ai, SceneObject target, float time)
    {
        yield return Wait.Seconds(time);
        Ring(r, ai, target.Position2 - ai.specialPoint.Position2, 0);
    }

    // ---- things left behind while wandering ----

    /// <summary>On the ground before its feet: behind its back nobody would see what it leaves.</summary>
    static Vector2 Before(AIComponent ai) => new(ai.specialPoint.Position2.X, ai.Position2.Y - Stature(ai).Y - 1.3f);

    void Skill1320019(EnemySkill r, AIComponent ai)
    {
        ai.directionSkill = Rng.UnitDirection;
        for (int i = 0; i < r.shootTime; i++)
        {
            StartRoutine(SpawnSkill1320019(r, ai, r.fireRate * i));
        }
        EndWandering(r, ai);
    }

    /// <summary>A boss that has left its things behind comes back to the player instead of leaning on a wall.</summary>
    void EndWandering(EnemySkill r, AIComponent ai) => this.StartDelayMethod(r.fireRate * r.shootTime + r.duration + 1, () =>
    {
        if (IsActive(ai))
        {
            ai.directionSkill = Vector2.Zero;
        }
    });

    IEnumerator SpawnSkill1320019(EnemySkill r, AIComponent ai, float time)
    {
        yield return Wait.Seconds(time);
        if (!IsActive(ai))
        {
            yield break;
        }
        var at = Before(ai);
        var mine = Arena.Spawn(r.bulletType, at, r.size);
        var circle = Warn(at, r.size, r.duration);
        yield return Wait.Seconds(r.duration);
        Off(mine);
        Off(circle);
        if (!IsActive(ai))
        {
            yield break;
        }
        Blast(r, ai, at, 3);
        yield return Explode(at);
        yield return Wait.Seconds(1);
        if (time > 0 && IsActive(ai) && ai.directionSkill != Vector2.Zero)
        {
            ai.directionSkill = Rng.UnitDirection;
        }
    }

    void Skill1320020(EnemySkill r, AIComponent ai, Vector2 aim)
    {
        ai.directionSkill = WanderDirection(ai);
        var shots = HordeSpawner.FindSkill(r.shots);
        for (int i = 0; i < r.shootTime; i++)
        {
            StartRoutine(Turret(r, shots, ai, aim, r.fireRate * i, false));
        }
        EndWandering(r, ai);
    }

    static Vector2 WanderDirection(AIComponent ai) =>
        SelectedMap.Stage!.stageType == MapType.vertical ? RandomPositionInFence() - ai.Position2 : Rng.UnitDirection;

    void Skill1310039_Boss_018(EnemySkill r, AIComponent ai, Vector2 aim)
    {
        ai.directionSkill = RandomPositionInFence() - ai.Position2;
        var shots = HordeSpawner.FindSkill(r.shots);
        for (int i = 0; i < r.shootTime; i++)
        {
            StartRoutine(Turret(r, shots, ai, aim, r.fireRate * i, true));
        }
        EndWandering(r, ai);
    }

    /// <summary>Stands for a while, then goes off in a ring of shots.</summary>
    IEnumerator Turret(EnemySkill r, EnemySkill? shots, AIComponent ai, Vector2 aim, float time, bool boss)
    {
        yield return Wait.Seconds(time);
        if (!IsActive(ai))
        {
            yield break;
        }
        var turret = Arena.Spawn(r.bulletType, Before(ai), r.size);
        yield return Wait.Seconds(r.duration);
        Off(turret);
        if (!IsActive(ai))
        {
            yield break;
        }
        if (turret is not null && shots is not null)
        {
            for (int k = 0; k < shots.projectilesEachShoot; k++)
            {
                StartRoutine(SetData(shots, ai, turret, aim.Rotated(360 / shots.projectilesEachShoot * k), 0, false, boss, false));
            }
        }
        yield return Wait.Seconds(1);
        if ((time > 0 || boss) && IsActive(ai) && ai.directionSkill != Vector2.Zero)
        {
            ai.directionSkill = boss ? RandomPositionInFence() - ai.Position2 : WanderDirection(ai);
        }
    }

    // ---- dashes that fire to both sides ----

    void Skill1320024(EnemySkill r, AIComponent ai, SceneObject target)
    {
        var shots = HordeSpawner.FindSkill(r.shots);
        for (int i = 0; i < r.shootTime; i++)
        {
            StartRoutine(skill1320024(r, shots, ai, target, r.fireRate * i));
        }
    }

    IEnumerator skill1320024(EnemySkill r, EnemySkill? shots, AIComponent ai, SceneObject target, float time)
    {
        yield return Wait.Seconds(time);
        if (!IsActive(ai))
        {
            yield break;
        }
        const float Notice = 0.35f;
        var way = target.Position2 - ai.Position2;
        Stop(ai);
        Announce(ai, way);
        yield return Wait.Seconds(Notice);
        Off(ai.arrowAttack);
        Move(ai, way.Unit(), r.speed);
        for (int k = 0; k < (shots?.shootTime ?? 0); k++)
        {
            for (int i = 0; i < shots!.projectilesEachShoot; i++)
            {
                StartRoutine(SetData(shots, ai, way.Rotated(i == 0 ? 90 : -90), shots.fireRate * k, true, false));
            }
        }
        yield return Wait.Seconds(r.fireRate - Notice);
        Release(ai);
    }
}
