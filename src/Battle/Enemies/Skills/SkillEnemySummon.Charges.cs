using System.Collections;

namespace AshBastion.Game;

/// <summary>Bosses that charge, jump, burrow, split, or change the ground.</summary>
public sealed partial class SkillEnemySummon
{
    IEnumerable skill1320002(EnemySkill r, AIComponent ai, SceneObject target)
    {
        float d = r.duration;
        var aim = target.Position2 - ai.Position2;
        Move(ai, aim, 0);
        Play(ai, "Skill2");
        Announce(ai, aim);
        yield return Wait.Seconds(0.2f * d);
        Off(ai.arrowAttack);
        ai.maxMoveSpeed = r.speed;
        Play(ai, "Run");
        Arena.Play(SoundName.Boss_Charge, ai.Position2);
        yield return Wait.Seconds(0.3f * d);
        Move(ai, Vector2.Zero, 0);
        Play(ai, "Skill2");
        yield return Wait.Seconds(0.5f * d);
        Release(ai);
    }

    IEnumerable skill1320004(EnemySkill r, AIComponent ai, SceneObject target)
    {
        float d = r.duration;
        Stop(ai);
        Play(ai, "Skill1Start");
        Announce(ai);
        yield return Wait.Seconds(0.6f * d);
        Off(ai.arrowAttack);
        Move(ai, target.Position2 - ai.Position2, r.speed);
        Play(ai, "Skill1");
        Arena.Play(SoundName.Boss_Charge, ai.Position2);
        yield return Wait.Seconds(0.4f * d - 0.3f);
        Play(ai, "Skill1Back");
        yield return Wait.Seconds(0.3f);
        Release(ai);
    }

    /// <summary>Three charges; with pauses the marker shows before each one.</summary>
    IEnumerator Charges(EnemySkill r, AIComponent ai, SceneObject target, float pause, bool pauses, string state)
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
            Charge(r, ai, target, state);
            yield return Wait.Seconds(0.3f * r.duration);
        }
        Release(ai);
    }

    static void Charge(EnemySkill r, AIComponent ai, SceneObject target, string? state)
    {
        Off(ai.arrowAttack);
        Arena.Play(SoundName.Boss_Charge, ai.Position2);
        Move(ai, target.Position2 - ai.Position2, r.speed);
        if (state is not null)
        {
            Play(ai, state);
        }
    }

    IEnumerable Skill1320026(EnemySkill r, AIComponent ai, SceneObject target)
    {
        for (int i = 0; i < 3; i++)
        {
            Stop(ai);
            Announce(ai);
            yield return Wait.Seconds(r.duration / 6);
            Charge(r, ai, target, null);
            yield return Wait.Seconds(r.duration / 6);
        }
        Release(ai);
    }

    // ---- the boss that loses its head ----

    void skill1320005(EnemySkill r, AIComponent ai, Vector2 aim)
    {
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

    // ---- jumps and blows ----

    IEnumerable skill1320006(EnemySkill r, AIComponent ai)
    {
        Stop(ai);
        var lands = ai.Position2 - Stature(ai);
        var circle = Warn(lands, r.size, r.duration * 0.5f + 1.1f);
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
        jump.Append(Tweens.MoveLocalY(ai.Object, ground + 5, 0.3f));
        jump.AppendInterval(0.5f);
        jump.Append(Tweens.MoveLocalY(ai.Object, ground, 0.3f));
        yield return Wait.Seconds(1.1f);
        Off(circle);
        if (IsActive(ai))
        {
            Arena.Play(SoundName.Boss_Stomp, ai.Position2);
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
    }

    IEnumerator skill1320022(EnemySkill r, AIComponent ai, SceneObject target, float time)
    {
        yield return Wait.Seconds(time);
        if (!IsActive(ai))
        {
            yield break;
        }
        Stop(ai);
        var from = ai.Position2 - Stature(ai);
        var to = from + (target.Position2 - from).Unit() * 5;
        to = Player.ClampInsideAreaLimit(to.X, to.Y);
        var circle = Warn(to, r.size / 3, 0.65f);
        yield return Wait.Seconds(0.3f);
        Play(ai, "Attack");
        Tweens.Move(ai.Object, new Vector3(to + Stature(ai), 0), 0.35f).SetEase(Ease.OutQuad);
        yield return Wait.Seconds(0.35f);
        Off(circle);
        SceneObject? explosion = null;
        if (IsActive(ai))
        {
            explosion = Arena.Spawn("explosion", to, r.size / 2.4f);
            Arena.Play(SoundName.Boss_Blast, to);
            CameraShake();
            Blast(r, ai, to, r.size);
        }
        yield return Wait.Seconds(0.35f);
        Off(explosion);
        ai.maxMoveSpeed = ai.baseMaxMoveSpeed;
    }

    /// <summary>Fires under the ground: the first where the player stands, the others where he might run to.</summary>
    void HotFloor(EnemySkill r, AIComponent ai, SceneObject target)
    {
        Stop(ai);
        Play(ai, "Windup");
        Heat(r, ai, target, 0);
    }

    /// <summary>One volley after the other.</summary>
    void Heat(EnemySkill r, AIComponent ai, SceneObject target, int volley)
    {
        const float Apart = 5.2f, Spread = 110;
        if (!IsActive(ai))
        {
            return;
        }
        if (volley >= r.shootTime)
        {
            Play(ai, "Attack");
            Release(ai);
            return;
        }
        var centre = target.Position2;
        float first = Rng.Range(0f, 360f);
        for (int k = 0; k < r.projectilesEachShoot; k++)
        {
            // Of different sizes, as far apart as leaves a way between them.
            var at = k == 0 ? centre : centre + Vec.FromAngle(first + Spread * k) * Apart;
            Erupt(r, ai, at, r.size * (1 - 0.2f * k));
        }
        this.StartDelayMethod(r.fireRate, Once.With((me: this, r, ai, target, next: volley + 1), static x => x.me.Heat(x.r, x.ai, x.target, x.next)));
    }

    void Erupt(EnemySkill r, AIComponent ai, Vector2 at, float size)
    {
        var circle = Warn(at, size, r.duration);
        this.StartDelayMethod(r.duration, Once.With((me: this, r, ai, at, size, circle), static x =>
        {
            Off(x.circle);
            if (IsActive(x.ai))
            {
                Blast(x.r, x.ai, x.at, 3 * x.size);
                x.me.StartRoutine(Explode(x.at, 3 * x.size));
            }
        }));
    }

    /// <summary>Where it stands with its feet.</summary>
    public static Vector2 Ground(AIComponent ai) => ai.explosion.OrNone()?.Position2 ?? ai.Position2;

    /// <summary>How much higher its middle is than that of a gunner who stands at its feet: what it lands on lies under them.</summary>
    internal static Vector2 Stature(AIComponent ai) => new(0, Math.Max(0, ai.Position2.Y - Ground(ai).Y - MapDesign.FeetBelow));

    IEnumerable Skill1320036(EnemySkill r, AIComponent ai)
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
        var circle = Warn(at, r.size, r.duration);
        yield return Wait.Seconds(r.duration);
        Off(circle);
        ai.Position = new Vector3(at + Stature(ai), 0);
        ai.Object.SetActive(true);
        Play(ai, "Up");
        Arena.Play(SoundName.Boss_Stomp, at);
        Arena.Spawn("Burrow", Ground(ai));
        CameraShake();
        Blast(r, ai, at, 3 * r.size);
        yield return Wait.Seconds(0.5f);
        ai.maxMoveSpeed = ai.baseMaxMoveSpeed;
    }

    // ---- trails, acid, mines ----

    void Skill1320017(EnemySkill r, AIComponent ai)
    {
        if (Templates.Make("Fx_Boss_Trail_Bullet_Slow", ai.Object) is { } trail)
        {
            trail.Position = ai.Position + new Vector3(0, -1, 0);
            trail.SetActive(true);
        }
        StartRoutine(SpawnTrail(r, ai));
    }

    static IEnumerator SpawnTrail(EnemySkill r, AIComponent ai)
    {
        while (IsActive(ai))
        {
            yield return Wait.Seconds(1);
            if (IsActive(ai))
            {
                LayFire(r, "trail", ai.Position2, true);
            }
        }
    }

    void Skill1320018(EnemySkill r, AIComponent ai, SceneObject target)
    {
        for (int i = 0; i < r.projectilesEachShoot; i++)
        {
            StartRoutine(Lob(r, ai, target.Position2 + Rng.InsideUnitCircle * 5));
        }
    }

    static IEnumerator Lob(EnemySkill r, AIComponent ai, Vector2 to)
    {
        const float Flight = 0.8f;
        var circle = Warn(to, 0.4f);
        if (Take(r.bulletType, ai.specialPoint.Position2) is { } shot)
        {
            shot.SetLifeTime(Flight + 1);
            shot.vector = Vector2.Zero;
            shot.damage = 0;
            shot.size = r.size;
            Tweens.Move(shot.Object, new Vector3(to, 0), Flight);
            yield return Wait.Seconds(Flight);
            Off(shot.Object);
        }
        Off(circle);
        LayFire(r, "AcidEnemy", to, true);
        Arena.Play(SoundName.Enemy_Acid, to);
    }

    IEnumerator SpawnBullet_011(AIComponent ai, Vector2 from, Vector2 to, EnemySkill r, bool thrown, float delayTime)
    {
        yield return Wait.Seconds(delayTime);
        if (Take("bullet_011", from) is not { } mine)
        {
            yield break;
        }
        mine.SetLifeTime(60);
        mine.size = r.size;
        mine.damage = 0;
        mine.piercing = 99;
        if (thrown)
        {
            mine.vector = (to - from).Unit() * r.speed;
            yield return Wait.Seconds(0.5f);
            mine.vector = Vector2.Zero;
            yield return Wait.Seconds(7.5f);
        }
        else
        {
            Tweens.Move(mine.Object, new Vector3(to, 0), 1);
            yield return Wait.Seconds(1);
            mine.vector = Vector2.Zero;
            yield return Wait.Seconds(8);
        }
        if (!IsActive(ai))
        {
            Off(mine.Object); // whose it was is dead
            yield break;
        }
        mine.animator?.Speed = 1.5f;
        // Not earlier: a dozen circles at once would say nothing.
        var circle = Warn(mine.Position2, 1, 2);
        yield return Wait.Seconds(2);
        mine.animator?.Speed = 1;
        var at = mine.Position2;
        Off(mine.Object);
        Off(circle);
        if (IsActive(ai))
        {
            Blast(r, ai, at, 3);
            yield return Explode(at);
        }
    }

    IEnumerable Skill1320043(EnemySkill r, AIComponent ai, SceneObject target)
    {
        Stop(ai);
        Play(ai, "Idle");
        Announce(ai);
        yield return Wait.Seconds(1);
        Off(ai.arrowAttack);
        var way = target.Position2 - ai.Position2;
        Move(ai, way, r.speed);
        Play(ai, "Smash");
        Arena.Play(SoundName.Boss_Charge, ai.Position2);
        var side = new Vector2(-2 * way.Y, 2 * way.X);
        for (int n = 0; n < r.projectilesEachShoot * 0.5f && IsActive(ai); n++)
        {
            var at = ai.Position2;
            StartRoutine(SpawnBullet_011(ai, at, at + side, r, true, 0));
            StartRoutine(SpawnBullet_011(ai, at, at - side, r, true, 0));
            yield return Wait.Seconds(r.duration / 5);
        }
        Play(ai, "Walk");
        yield return Wait.Seconds(0.3f);
        Release(ai);
    }

    IEnumerator ThrowMines(EnemySkill r, AIComponent ai, List<Vector2> points, float apart)
    {
        Stop(ai);
        Play(ai, "Idle");
        for (int k = 0; k < points.Count; k++)
        {
            StartRoutine(SpawnBullet_011(ai, ai.Position2, points[k], r, false, apart * k));
        }
        yield return Wait.Seconds((points.Count + 1) * 0.2f);
        Play(ai, "Walk");
        yield return Wait.Seconds(0.3f);
        Release(ai);
    }
}
