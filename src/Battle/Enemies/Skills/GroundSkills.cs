using System.Collections;
using static AshBastion.Game.EnemyMoves;
using static AshBastion.Game.EnemyShots;

namespace AshBastion.Game;

/// <summary>Skills that leave something on the ground: bursts, fire, acid, mines and turrets.</summary>
static class GroundSkills
{
    /// <summary>A burst that hurts whoever stands next to it, by the damage of its row alone.</summary>
    public static void DeathBurst(EnemySkill r, AIComponent ai)
    {
        var at = ai.Position2;
        Arena.Spawn("deathBurst", at, r.size);
        Arena.Play(SoundName.Enemy_Burst, at);
        if ((at - Player.Position2).Length() <= r.size + 0.35f)
        {
            Player.playerHealth.HPChange(-r.damage);
        }
    }

    /// <summary>Fire or acid that burns whoever stands in it, by the damage of its row alone.</summary>
    public static void LayFire(EnemySkill r, string tag, Vector2 at, bool isBoss)
    {
        if (Pool.GetPooledObject(tag) is not { } pool || pool.Get<MolotovBurn>() is not { } fire)
        {
            return;
        }
        fire.hitTag = Tags.Player;
        fire.isBoss = isBoss;
        fire.SetValue(r.damage, r.interval, r.id);
        fire.timeOpacity = r.duration - 0.5f;
        pool.Position = new Vector3(at, 0);
        pool.LocalScale = new Vector3(r.size);
        pool.Get<TimeToLive>()?.SetLifeTime(r.duration + MolotovBurn.Afterglow);
        pool.SetActive(true);
        fire.ColorOpacity();
    }

    /// <summary>Fires under the ground: the first where the player stands, the others where he might run to.</summary>
    public static void HotFloor(EnemySkill r, AIComponent ai, SceneObject target)
    {
        Stop(ai);
        Play(ai, "Windup");
        Cry(ai, SoundName.Boss_Windup);
        Heat(r, ai, target, 0, ai.lifeNumber);
    }

    /// <summary>One volley after the other.</summary>
    static void Heat(EnemySkill r, AIComponent ai, SceneObject target, int volley, int life)
    {
        const float Apart = 5.2f, Spread = 110;
        if (!IsActive(ai, life))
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
        After(r.fireRate, Once.With((r, ai, target, next: volley + 1, life), static x => Heat(x.r, x.ai, x.target, x.next, x.life)));
    }

    static void Erupt(EnemySkill r, AIComponent ai, Vector2 at, float size)
    {
        var circle = Warn(at, size, r.duration * 0.5f);
        After(r.duration, Once.With((r, ai, at, size, circle, life: ai.lifeNumber), static x =>
        {
            Off(x.circle);
            if (IsActive(x.ai, x.life))
            {
                Blast(x.r, x.ai, x.at, 3 * x.size);
                Explode(x.at, 3 * x.size);
            }
        }));
    }

    public static void Trail(EnemySkill r, AIComponent ai)
    {
        if (Templates.Make("Fx_Boss_Trail_Bullet_Slow", ai.Object) is { } trail)
        {
            trail.Position = ai.Position + new Vector3(0, -1, 0);
            trail.SetActive(true);
            Cry(ai, SoundName.Boss_Windup);
        }
        StartRoutine(LayTrail(r, ai));
    }

    static IEnumerator LayTrail(EnemySkill r, AIComponent ai)
    {
        while (IsActive(ai))
        {
            yield return Wait.Seconds(1);
            if (!ai.IsAloft)
            {
                LayFire(r, "trail", ai.Position2, true); // once more where it fell
            }
        }
    }

    public static void AcidPools(EnemySkill r, AIComponent ai, SceneObject target)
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
            LookAhead(shot, to - shot.Position2);
            Tweens.Move(shot.Object, new Vector3(to, 0), Flight);
            for (float time = 0; time < Flight; time += Time.Delta)
            {
                if (!shot.Object.ActiveInHierarchy)
                {
                    Off(circle);
                    yield break; // swept away
                }
                yield return null;
            }
            Off(shot.Object);
        }
        Off(circle);
        LayFire(r, "AcidEnemy", to, true);
        Arena.Play(SoundName.Enemy_Acid, to);
    }

    /// <summary>Mines go off also when he who laid them is dead, and so do turrets and eggs.</summary>
    public static void Mines(EnemySkill r, AIComponent ai)
    {
        ai.directionSkill = Rng.UnitDirection;
        for (int i = 0; i < r.shootTime; i++)
        {
            StartRoutine(Mine(r, ai, r.fireRate * i));
        }
        EndWandering(r, ai);
    }

    static IEnumerator Mine(EnemySkill r, AIComponent ai, float time)
    {
        yield return Wait.Seconds(time);
        if (!IsActive(ai))
        {
            yield break;
        }
        var at = Before(ai);
        var mine = Arena.Spawn(r.bulletType, at, r.size);
        Leaves(at);
        var circle = Warn(at, r.size, r.duration * 0.5f);
        yield return Wait.Seconds(r.duration);
        Off(mine);
        Off(circle);
        Blast(r, ai, at, 3);
        Explode(at);
        yield return Wait.Seconds(1.6f);
        if (time > 0 && IsActive(ai) && ai.directionSkill != Vector2.Zero)
        {
            ai.directionSkill = Rng.UnitDirection;
        }
    }

    public static void Turrets(EnemySkill r, AIComponent ai, Vector2 aim)
    {
        ai.directionSkill = WanderDirection(ai);
        var shots = HordeSpawner.FindSkill(r.shots);
        for (int i = 0; i < r.shootTime; i++)
        {
            StartRoutine(Turret(r, shots, ai, aim, r.fireRate * i, false));
        }
        EndWandering(r, ai);
    }

    public static void Eggs(EnemySkill r, AIComponent ai, Vector2 aim)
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
    static IEnumerator Turret(EnemySkill r, EnemySkill? shots, AIComponent ai, Vector2 aim, float time, bool boss)
    {
        yield return Wait.Seconds(time);
        if (!IsActive(ai))
        {
            yield break;
        }
        var turret = Arena.Spawn(r.bulletType, Before(ai), r.size);
        Leaves(ai.Position2);
        yield return Wait.Seconds(r.duration);
        Off(turret);
        if (turret is not null && shots is not null)
        {
            Arena.Play(SoundName.Monster_Bullet_Multi, turret.Position2);
            for (int k = 0; k < shots.projectilesEachShoot; k++)
            {
                StartRoutine(ShotFrom(shots, ai, turret, aim.Rotated(360 / shots.projectilesEachShoot * k), 0, false, boss, false));
            }
        }
        yield return Wait.Seconds(1);
        if ((time > 0 || boss) && IsActive(ai) && ai.directionSkill != Vector2.Zero)
        {
            ai.directionSkill = boss ? RandomPositionInFence() - ai.Position2 : WanderDirection(ai);
        }
    }

    /// <summary>Something heavy is put down.</summary>
    static void Leaves(Vector2 at) => AudioManager.Instance.PlaySound(SoundName.Boss_Bullet, Arena.PanOf(at), pitch: 0.7f);

    static Vector2 WanderDirection(AIComponent ai) =>
        SelectedMap.Stage!.stageType == MapType.vertical ? RandomPositionInFence() - ai.Position2 : Rng.UnitDirection;

    /// <summary>A boss that has left its things behind comes back to the player instead of leaning on a wall.</summary>
    static void EndWandering(EnemySkill r, AIComponent ai) => After(r.fireRate * r.shootTime + r.duration + 1, () =>
    {
        if (IsActive(ai))
        {
            ai.directionSkill = Vector2.Zero;
        }
    });

    public static IEnumerable ChargeAndMines(EnemySkill r, AIComponent ai, SceneObject target)
    {
        Stop(ai);
        Play(ai, "Idle");
        Announce(ai);
        yield return Wait.Seconds(1);
        Off(ai.arrowAttack);
        var way = target.Position2 - ai.Position2;
        Move(ai, way, r.speed);
        Play(ai, "Smash");
        Roar(ai);
        var side = new Vector2(-2 * way.Y, 2 * way.X);
        for (int n = 0; n < r.projectilesEachShoot * 0.5f && IsActive(ai); n++)
        {
            var at = ai.Position2;
            StartRoutine(ThrownMine(ai, at, at + side, r, true, 0));
            StartRoutine(ThrownMine(ai, at, at - side, r, true, 0));
            yield return Wait.Seconds(r.duration / 5);
        }
        Play(ai, "Walk");
        yield return Wait.Seconds(0.3f);
        Release(ai);
    }

    public static IEnumerator ThrowMines(EnemySkill r, AIComponent ai, List<Vector2> points, float apart)
    {
        Stop(ai);
        Play(ai, "Idle");
        for (int k = 0; k < points.Count; k++)
        {
            StartRoutine(ThrownMine(ai, ai.Position2, points[k], r, false, apart * k));
        }
        yield return Wait.Seconds((points.Count + 1) * 0.2f);
        Play(ai, "Walk");
        yield return Wait.Seconds(0.3f);
        Release(ai);
    }

    /// <summary>It flies over whatever stands there, lies for a while and goes off, unless it is swept away.</summary>
    static IEnumerator ThrownMine(AIComponent ai, Vector2 from, Vector2 to, EnemySkill r, bool thrown, float delayTime)
    {
        const float Throbbing = 2; // seconds before it goes off
        yield return Wait.Seconds(delayTime);
        if (Take("bullet_011", from) is not { } mine)
        {
            yield break;
        }
        Leaves(from);
        mine.SetLifeTime(60);
        mine.size = r.size;
        mine.damage = 0;
        var (flight, end) = thrown ? (0.5f, 10) : (1, 11);
        if (thrown)
        {
            to = from + (to - from).Unit() * (r.speed * flight);
            to = Player.ClampInsideAreaLimit(to.X, to.Y);
        }
        Tweens.Move(mine.Object, new Vector3(to, 0), flight);
        SceneObject? circle = null;
        for (float time = 0; time < end; time += Time.Delta)
        {
            if (!mine.Object.ActiveInHierarchy)
            {
                Off(circle);
                yield break;
            }
            if (thrown && circle is null && time >= flight)
            {
                circle = Warn(to, r.size, r.duration * 0.5f);
            }
            if (time >= end - Throbbing)
            {
                mine.size = r.size * (1 + 0.5f * MathF.Abs(MathF.Sin((end - time) * 4 * MathF.PI)));
            }
            yield return null;
        }
        Off(mine.Object);
        Off(circle);
        Blast(r, ai, to, 3);
        Explode(to);
    }
}
