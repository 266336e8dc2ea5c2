using System.Collections;
using static AshBastion.Game.EnemyMoves;
using static AshBastion.Game.EnemyShots;

namespace AshBastion.Game;

/// <summary>Skills that are nothing but shots.</summary>
static class ShotSkills
{
    public static void Fan(EnemySkill r, AIComponent ai, Vector2 aim)
    {
        for (int i = 0; i < r.projectilesEachShoot; i++)
        {
            StartRoutine(ShotAfter(r, ai, aim.Rotated(15 - 15 * i), 0, false, false));
        }
    }

    public static void Shards(EnemySkill r, AIComponent ai, int amountBullet, bool isBoss, bool ignoreSkillMC)
    {
        if (!IsActive(ai) || amountBullet <= 0)
        {
            return;
        }
        int step = 360 / amountBullet;
        for (int i = 0; i < amountBullet; i++)
        {
            StartRoutine(ShotAheadAfter(r, ai, Vector2.UnitY.Rotated(step * i), 0, true, isBoss, ignoreSkillMC));
        }
    }

    public static IEnumerator Volleys(EnemySkill r, AIComponent ai, Vector2 aim)
    {
        Stop(ai);
        Play(ai, "Skill2");
        for (int i = 0; i < r.shootTime; i++)
        {
            Spread(r, ai, aim, -30, 30, r.fireRate * i);
        }
        yield return Wait.Seconds(2);
        ai.maxMoveSpeed = ai.baseMaxMoveSpeed;
        Play(ai, "Walk");
    }

    public static IEnumerator AimedRing(EnemySkill r, AIComponent ai, SceneObject target, float time)
    {
        yield return Wait.Seconds(time);
        Ring(r, ai, target.Position2 - ai.specialPoint.Position2, 0);
    }

    public static IEnumerator TurningRings(EnemySkill r, AIComponent ai, Vector2 aim)
    {
        Stop(ai);
        yield return Wait.Seconds(0.5f);
        for (int i = 0; i < r.shootTime; i++)
        {
            Spread(r, ai, aim, 10 * i, 30, r.fireRate * i);
        }
        yield return Wait.Seconds(r.fireRate * r.shootTime + 1);
        ai.maxMoveSpeed = ai.baseMaxMoveSpeed;
    }

    public static IEnumerable SwingAndRings(EnemySkill r, AIComponent ai)
    {
        Stop(ai);
        Play(ai, "Skill2");
        yield return Wait.Seconds(1.5f);
        for (int i = 0; i < r.shootTime; i++)
        {
            Spread(r, ai, Vector2.UnitY, 0, 20, r.fireRate * i);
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

    public static IEnumerable Cross(EnemySkill r, AIComponent ai)
    {
        Stop(ai);
        Spread(r, ai, Rng.UnitDirection, 0, 90, 0);
        yield return Wait.Seconds(2);
        Release(ai);
    }

    /// <summary>A fan whose middle shot leaves first.</summary>
    public static IEnumerator MiddleFirst(EnemySkill r, AIComponent ai, Vector2 aim)
    {
        Stop(ai);
        for (int i = 0; i < r.projectilesEachShoot; i++)
        {
            StartRoutine(ShotAfter(r, ai, aim.Rotated(-40 + 20 * i), Math.Abs(0.2f - 0.1f * i), false, false));
        }
        yield return Wait.Seconds(2);
        Release(ai);
    }

    public static IEnumerable OneBigShot(EnemySkill r, AIComponent ai)
    {
        Play(ai, "Skill_01");
        Stop(ai);
        var aim = Player.Position2 - ai.specialPoint.Position2;
        yield return Wait.Seconds(0.6f);
        StartRoutine(ShotAfter(r, ai, aim, 0, false, false));
        yield return Wait.Seconds(0.4f);
        ai.maxMoveSpeed = ai.baseMaxMoveSpeed;
    }

    public static IEnumerable SideFans(EnemySkill r, AIComponent ai, SceneObject target)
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
            Spread(r, ai, side, 63, -14, 0.1f, true, true);
            yield return Wait.Seconds(r.fireRate);
        }
        yield return Wait.Seconds(0.2f);
        Chase(ai, target, ai.baseMaxMoveSpeed);
    }
}
