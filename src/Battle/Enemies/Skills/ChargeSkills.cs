using System.Collections;
using static AshBastion.Game.EnemyMoves;
using static AshBastion.Game.EnemyShots;

namespace AshBastion.Game;

/// <summary>Skills that move the caster: it runs, charges, jumps, burrows or splits up.</summary>
static class ChargeSkills
{
    /// <summary>Runs for a while. Who died meanwhile is not slowed down in his next life.</summary>
    public static IEnumerator Sprint(EnemySkill r, AIComponent ai)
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

    public static IEnumerable Overtime(EnemySkill r, AIComponent ai)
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

    public static IEnumerator Sidestep(EnemySkill r, AIComponent ai, Vector2 aim)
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
    public static IEnumerable Headlong(EnemySkill r, AIComponent ai, SceneObject target)
    {
        int life = ai.lifeNumber;
        ai.maxMoveSpeed = 0;
        Play(ai, "Windup");
        ai.vfxSkill.OrNone()?.SetActive(true);
        var way = target.Position2 - ai.Position2;
        yield return Wait.Seconds(0.6f);
        ai.vfxSkill.OrNone()?.SetActive(false);
        if (!IsActive(ai, life))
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

    public static IEnumerable Dive(EnemySkill r, AIComponent ai, SceneObject target)
    {
        if (!IsActive(ai))
        {
            yield break;
        }
        int life = ai.lifeNumber;
        yield return Sprint(r, ai);
        yield return Wait.Seconds(1);
        if (IsActive(ai, life))
        {
            StartRoutine(ShotAfter(r, ai, target.Position2 - ai.Position2, 0, true, false));
        }
    }

    public static IEnumerable Spray(EnemySkill r, AIComponent ai, SceneObject target)
    {
        int life = ai.lifeNumber;
        ai.vfxSkill.OrNone()?.SetActive(true);
        yield return Sprint(r, ai);
        ai.vfxSkill.OrNone()?.SetActive(false);
        yield return Wait.Seconds(1);
        if (!IsActive(ai, life))
        {
            yield break;
        }
        var aim = target.Position2 - ai.Position2;
        for (int k = 0; k < r.projectilesEachShoot; k++)
        {
            StartRoutine(ShotAfter(r, ai, aim.Rotated(30 * k - 30), r.fireRate * k, true, false));
        }
    }

    public static IEnumerable Charge(EnemySkill r, AIComponent ai, SceneObject target)
    {
        float d = r.duration;
        Move(ai, target.Position2 - ai.Position2, 0);
        Play(ai, "Skill2");
        yield return Wait.Seconds(0.2f * d);
        ai.maxMoveSpeed = r.speed;
        Play(ai, "Run");
        Roar(ai);
        yield return Wait.Seconds(0.3f * d);
        Move(ai, Vector2.Zero, 0);
        Play(ai, "Skill2");
        yield return Wait.Seconds(0.5f * d);
        Release(ai);
    }

    public static IEnumerable MarkedCharge(EnemySkill r, AIComponent ai, SceneObject target)
    {
        float d = r.duration;
        Stop(ai);
        Play(ai, "Skill1Start");
        Announce(ai);
        yield return Wait.Seconds(0.6f * d);
        Off(ai.arrowAttack);
        Move(ai, target.Position2 - ai.Position2, r.speed);
        Play(ai, "Skill1");
        Roar(ai);
        yield return Wait.Seconds(0.4f * d - 0.3f);
        Play(ai, "Skill1Back");
        yield return Wait.Seconds(0.3f);
        Release(ai);
    }

    /// <summary>Three charges; with pauses the marker shows before each one.</summary>
    public static IEnumerator Charges(EnemySkill r, AIComponent ai, SceneObject target, float pause, bool pauses, string state)
    {
        Stop(ai);
        Play(ai, "Skill2");
        if (!pauses)
        {
            Announce(ai);
            yield return Wait.Seconds(pause * r.duration);
        }
        for (int i = 0; i < 3; i++)
        {
            if (pauses)
            {
                Stop(ai);
                Announce(ai);
                yield return Wait.Seconds(pause * r.duration);
            }
            Dash(r, ai, target, state);
            yield return Wait.Seconds(0.3f * r.duration);
        }
        Release(ai);
    }

    public static IEnumerable AnnouncedCharges(EnemySkill r, AIComponent ai, SceneObject target)
    {
        for (int i = 0; i < 3; i++)
        {
            Stop(ai);
            Announce(ai);
            yield return Wait.Seconds(r.duration / 6);
            Dash(r, ai, target, null);
            yield return Wait.Seconds(r.duration / 6);
        }
        Release(ai);
    }

    static void Dash(EnemySkill r, AIComponent ai, SceneObject target, string? state)
    {
        Off(ai.arrowAttack);
        Roar(ai);
        Move(ai, target.Position2 - ai.Position2, r.speed);
        if (state is not null)
        {
            Play(ai, state);
        }
    }

    public static IEnumerable ChargeAndFan(EnemySkill r, AIComponent ai, SceneObject target)
    {
        if (!IsActive(ai))
        {
            yield break;
        }
        Cry(ai, SoundName.Boss_Charge);
        Play(ai, "Walk");
        Move(ai, target.Position2 - ai.Position2, r.speed);
        yield return Wait.Seconds(1.5f);
        Release(ai);
        Stop(ai);
        Play(ai, "Rocket");
        Spread(r, ai, Sideways(ai, target), -30, 30, 0.1f, true, true);
        yield return Wait.Seconds(0.5f);
        Chase(ai, target, ai.baseMaxMoveSpeed);
    }

    public static IEnumerable DashAndShoot(EnemySkill r, AIComponent ai, SceneObject target)
    {
        var shots = HordeSpawner.FindSkill(r.shots);
        for (int dash = 0; dash < r.shootTime && IsActive(ai); dash++)
        {
            var way = target.Position2 - ai.Position2;
            Move(ai, way.Unit(), r.speed);
            for (int k = 0; k < (shots?.shootTime ?? 0); k++)
            {
                for (int i = 0; i < shots!.projectilesEachShoot; i++)
                {
                    StartRoutine(ShotAfter(shots, ai, way.Rotated(i == 0 ? 90 : -90), shots.fireRate * k, true, false));
                }
            }
            yield return Wait.Seconds(r.fireRate);
        }
        Release(ai);
    }

    public static IEnumerator Lunge(EnemySkill r, AIComponent ai, SceneObject target, float time)
    {
        int life = ai.lifeNumber;
        yield return Wait.Seconds(time);
        if (!IsActive(ai, life))
        {
            yield break;
        }
        Stop(ai);
        var from = ai.Position2 - Stature(ai);
        var to = from + (target.Position2 - from).Unit() * 5;
        to = Player.ClampInsideAreaLimit(to.X, to.Y);
        Play(ai, "Attack");
        // His blow reaches the wall; he himself would be thrown back from it.
        var stands = AIController.SharedInstance!.StandingPlace(ai, to + Stature(ai));
        Tweens.Move(ai.Object, new Vector3(stands, 0), 0.35f).SetEase(Ease.OutQuad);
        yield return Wait.Seconds(0.35f);
        if (IsActive(ai, life))
        {
            Explode(to, r.size);
            Blast(r, ai, to, r.size);
        }
        yield return Wait.Seconds(0.65f);
        if (ai.lifeNumber == life)
        {
            ai.maxMoveSpeed = ai.baseMaxMoveSpeed;
        }
    }

    public static IEnumerable Jump(EnemySkill r, AIComponent ai)
    {
        Stop(ai);
        var lands = ai.Position2 - Stature(ai);
        var circle = Warn(lands, r.size, r.duration * 0.5f);
        Play(ai, "Skill3Start");
        yield return Wait.Seconds(r.duration * 0.5f);
        if (!IsActive(ai))
        {
            Off(circle);
            yield break;
        }
        Play(ai, "Jump");
        float ground = ai.Position2.Y;
        var jump = Tweens.Sequence(ai.Object);
        jump.Append(Tweens.MoveLocalY(ai.Object, ground + 5, 0.3f).OnUpdate(Shade));
        jump.AppendInterval(0.5f);
        jump.Append(Tweens.MoveLocalY(ai.Object, ground, 0.3f).OnUpdate(Shade));
        yield return Wait.Seconds(1.1f);
        Off(circle);
        if (IsActive(ai))
        {
            Cry(ai, SoundName.Boss_Stomp);
            ai.explosion.OrNone()?.SetActive(true);
            CameraShake();
            Blast(r, ai, lands, 3 * r.size);
        }
        yield return Wait.Seconds(Math.Max(0, r.duration - 1.1f));
        Off(ai.explosion);
        if (IsActive(ai))
        {
            ai.maxMoveSpeed = ai.baseMaxMoveSpeed;
            Play(ai, "Walk");
        }

        void Shade(float _) => ai.animator?.figure.Above = ai.Position2.Y - ground;
    }

    public static IEnumerable Burrow(EnemySkill r, AIComponent ai)
    {
        Play(ai, "Down");
        Arena.Play(SoundName.Boss_Burrow, ai.Position2);
        Arena.Spawn("Burrow", Ground(ai));
        Stop(ai);
        if (ai.Get<Health>() is not { HP: > 0 } health)
        {
            yield break;
        }
        yield return Wait.Seconds(0.5f);
        if (!IsActive(ai) || health.HP <= 0)
        {
            yield break; // it died while it dug
        }
        health.checkLoadHp = true;
        ai.Object.SetActive(false);
        var at = Player.Position2;
        var circle = Warn(at, r.size, 0.5f);
        yield return Wait.Seconds(r.duration);
        Off(circle);
        if (health.isDead)
        {
            health.checkLoadHp = false;
            yield break; // an area still struck him in the step in which he went under
        }
        ai.Position = new Vector3(AIController.SharedInstance!.StandingPlace(ai, at + Stature(ai)), 0);
        ai.Object.SetActive(true);
        Play(ai, "Up");
        Cry(ai, SoundName.Boss_Stomp);
        Arena.Spawn("Burrow", Ground(ai));
        CameraShake();
        Blast(r, ai, at, 3 * r.size);
        yield return Wait.Seconds(0.5f);
        ai.maxMoveSpeed = ai.baseMaxMoveSpeed;
    }

    public static void SplitUp(EnemySkill r, AIComponent ai, Vector2 aim)
    {
        if (ai.Lacks("head"))
        {
            ai.thisSpecialTimer = 0; // his parts are still on their way to each other
            return;
        }
        if (Pool.GetPooledObject("MiniBoss") is not { } head || head.Get<AIComponent>() is not { } aiHead)
        {
            return;
        }
        aiHead.parentBoss = ai.Object;
        ai.bossMini = head;
        aiHead.enemyType = EnemyType.Boss;
        StartRoutine(Head(r, aiHead, ai, aim));
        StartRoutine(Body(r, ai));
    }

    static IEnumerator Head(EnemySkill r, AIComponent head, AIComponent ai, Vector2 aim)
    {
        float d = r.duration;
        yield return Wait.Seconds(0.8f);
        if (!IsActive(ai))
        {
            yield break;
        }
        head.Get<Health>()?.maxHP = 9999999;
        head.Object.LocalScale = ai.Object.LocalScale;
        head.Position = new Vector3(ai.Position2 + aim.Unit() * 3.5f, 0);
        head.damageToPlayer = ai.damageToPlayer;
        head.enemySkills.Clear();
        head.Object.SetActive(true);
        ai.Wear("head", false);
        Arena.Play(SoundName.Boss_Summon, head.Position2);
        Move(head, aim, r.speed * 1.5f);
        yield return Wait.Seconds(0.18f * d);
        Move(head, Vector2.Zero, r.speed);
        yield return Wait.Seconds(0.7f * d);
        if (IsActive(ai))
        {
            ai.connect = true;
        }
        else
        {
            Off(head.Object); // nothing is left to come back to
        }
    }

    static IEnumerator Body(EnemySkill r, AIComponent ai)
    {
        float d = r.duration;
        Stop(ai);
        Play(ai, "Skill2Start");
        yield return Wait.Seconds(0.16f * d);
        for (int i = 0; i < 3; i++)
        {
            Play(ai, "Walk2");
            Move(ai, i == 0 ? Player.Position2 - ai.Position2 : Rng.UnitDirection, r.speed * 1.7f);
            yield return Wait.Seconds(0.12f * d);
            Play(ai, "Idle2");
            Move(ai, Vector2.Zero, 0);
            yield return Wait.Seconds(0.12f * d);
        }
        Play(ai, "Walk2");
        ai.maxMoveSpeed = ai.baseMaxMoveSpeed;
    }
}
