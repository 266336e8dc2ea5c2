using System.Collections;

namespace AshBastion.Game;

/// <summary>What mobs and elites do beyond walking.</summary>
public sealed partial class SkillEnemySummon
{
    void Skill1320014(EnemySkill r, AIComponent ai, Vector2 aim)
    {
        for (int i = 0; i < r.projectilesEachShoot; i++)
        {
            StartRoutine(SetData(r, ai, aim.Rotated(15 - 15 * i), 0, false, false));
        }
    }

    /// <summary>Runs for a while. Who died meanwhile is not slowed down in his next life.</summary>
    static IEnumerator Sprint(EnemySkill r, AIComponent ai)
    {
        int life = ai.lifeNumber;
        float before = ai.maxMoveSpeed;
        ai.maxMoveSpeed = r.speed;
        return Extensions.Delay(r.duration, Once.With((ai, life, before), static x =>
        {
            if (x.ai.lifeNumber == x.life)
            {
                x.ai.maxMoveSpeed = x.before;
            }
        }));
    }

    void Mob14Attack_skill1310007(EnemySkill r, AIComponent ai)
    {
        if (IsActive(ai))
        {
            StartRoutine(Sprint(r, ai));
        }
    }

    static IEnumerator Sidestep(EnemySkill r, AIComponent ai, Vector2 aim)
    {
        int life = ai.lifeNumber;
        ai.directionSkill = aim.Rotated(Rng.Range(0, 2) == 0 ? 90 : -90);
        ai.maxMoveSpeed = r.speed;
        return Extensions.Delay(r.duration, Once.With((ai, life), static x =>
        {
            if (x.ai.lifeNumber == x.life)
            {
                (x.ai.directionSkill, x.ai.maxMoveSpeed) = (Vector2.Zero, x.ai.baseMaxMoveSpeed);
            }
        }));
    }

    /// <summary>Stands still with sparks around it for as long as anybody needs to step aside, then runs where it looked.</summary>
    static IEnumerable Headlong(EnemySkill r, AIComponent ai, SceneObject target)
    {
        int life = ai.lifeNumber;
        ai.maxMoveSpeed = 0;
        Play(ai, "Windup");
        ai.vfxSkill.OrNone()?.SetActive(true);
        var way = target.Position2 - ai.Position2;
        yield return Wait.Seconds(0.6f);
        ai.vfxSkill.OrNone()?.SetActive(false);
        if (!IsActive(ai) || ai.lifeNumber != life)
        {
            yield break;
        }
        Play(ai, "Run");
        Move(ai, way, r.speed);
        yield return Wait.Seconds(r.duration);
        if (ai.lifeNumber == life)
        {
            Release(ai);
        }
    }

    static IEnumerable Skill1310010_Elite_009(EnemySkill r, AIComponent ai)
    {
        if (!IsActive(ai))
        {
            yield break;
        }
        int life = ai.lifeNumber;
        ai.maxMoveSpeed = 5;
        ai.animator?.Speed = 1.5f;
        ai.explosion.OrNone()?.SetActive(true);
        yield return Wait.Seconds(r.duration);
        ai.explosion.OrNone()?.SetActive(false);
        ai.animator?.Speed = 1;
        if (ai.lifeNumber == life)
        {
            ai.maxMoveSpeed = ai.baseMaxMoveSpeed;
            ai.thisSpecialTimer = r.cooldown;
        }
    }

    IEnumerable Mob21Attack_skill1310011(EnemySkill r, AIComponent ai, SceneObject target)
    {
        if (!IsActive(ai))
        {
            yield break;
        }
        int life = ai.lifeNumber;
        yield return Sprint(r, ai);
        yield return Wait.Seconds(1);
        if (IsActive(ai) && ai.lifeNumber == life)
        {
            StartRoutine(SetData(r, ai, target.Position2 - ai.Position2, 0, true, false));
        }
    }

    IEnumerable Skill1310012(EnemySkill r, AIComponent ai, SceneObject target)
    {
        int life = ai.lifeNumber;
        ai.vfxSkill.OrNone()?.SetActive(true);
        yield return Sprint(r, ai);
        ai.vfxSkill.OrNone()?.SetActive(false);
        yield return Wait.Seconds(1);
        if (!IsActive(ai) || ai.lifeNumber != life)
        {
            yield break;
        }
        var aim = target.Position2 - ai.Position2;
        for (int k = 0; k < r.projectilesEachShoot; k++)
        {
            StartRoutine(SetData(r, ai, aim.Rotated(30 * k - 30), r.fireRate * k, true, false));
        }
    }

    /// <summary>
    /// A burst that hurts whoever still stands there once the circle on the ground is full. It grows with the stage.
    /// </summary>
    static IEnumerator SkillEnemy_1310015(EnemySkill r, AIComponent ai)
    {
        const float Fuse = 0.6f; // seconds: two steps aside
        var at = ai.Position2; // his body soon lives elsewhere
        float radius = r.size + 0.35f;
        var circle = Warn(at, radius / 3, Fuse);
        return Extensions.Delay(Fuse, Once.With((r, at, radius, circle), static x =>
        {
            Off(x.circle);
            Arena.Spawn("deathBurst", x.at, x.r.size);
            Arena.Play(SoundName.Enemy_Burst, x.at);
            if ((x.at - Player.Position2).Length() <= x.radius)
            {
                Player.playerHealth.HPChange(-x.r.damage * StageAttack);
            }
        }));
    }
}
