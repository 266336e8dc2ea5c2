using System.Collections;
using static AshBastion.Game.EnemyMoves;
using static AshBastion.Game.EnemyShots;
using static AshBastion.Game.SummonSkills;

namespace AshBastion.Game;

/// <summary>Bosses whose every move starts the next one. A chain ends with its boss.</summary>
static class BossSkills
{
    public static void Wander(EnemySkill r, AIComponent ai, SceneObject target)
    {
        if (!IsActive(ai))
        {
            return;
        }
        var to = GoSomewhere(ai);
        StartRoutine(Rng.Range(0, 2) == 1 ? WanderAndShoot(r, ai, target, to) : WanderAndRing(r, ai, target));
    }

    static Vector2 GoSomewhere(AIComponent ai)
    {
        float reach = (MapBeginConfigure.Instance.OrNone()?.GetBiggerEdge ?? 20) * 0.5f;
        var to = ai.Position2 + Rng.InsideUnitCircle * reach;
        to = Player.ClampInsideAreaLimit(to.X, to.Y);
        if (ai.baseMaxMoveSpeed > 0)
        {
            ai.maxMoveSpeed = ai.baseMaxMoveSpeed;
        }
        ai.directionSkill = to - ai.Position2;
        return to;
    }

    public static IEnumerator WanderAndShoot(EnemySkill r, AIComponent ai, SceneObject target, Vector2 destination)
    {
        float left = (destination - ai.Position2).Length() / Math.Max(0.1f, ai.maxMoveSpeed);
        while (left > 0)
        {
            if (!IsActive(ai))
            {
                yield break;
            }
            ShootHoming(r, ai, target.Position2 - ai.specialPoint.Position2);
            yield return Wait.Seconds(r.fireRate);
            left -= Math.Max(0.05f, r.fireRate);
        }
        Wander(r, ai, target);
    }

    public static IEnumerator WanderAndRing(EnemySkill r, AIComponent ai, SceneObject target)
    {
        if (!IsActive(ai))
        {
            yield break;
        }
        var aim = target.Position2 - ai.Position2;
        for (int i = 0; i < 12; i++)
        {
            StartRoutine(ShotAheadAfter(r, ai, aim.Rotated(30 * i), 0, true, true, false));
        }
        yield return Wait.Seconds(1);
        Wander(r, ai, target);
    }

    public static IEnumerator Roam(EnemySkill r, AIComponent ai, SceneObject target)
    {
        if (!IsActive(ai))
        {
            yield break;
        }
        Play(ai, "Walk");
        Move(ai, RandomPositionInFence() - ai.Position2, ai.baseMaxMoveSpeed);
        yield return Wait.Seconds(2);
        AttackFromThere(r, ai, target);
    }

    static void AttackFromThere(EnemySkill r, AIComponent ai, SceneObject target)
    {
        if (!IsActive(ai))
        {
            return;
        }
        Stop(ai);
        if (Own(ai, EnemyWay.ThrowAxes) is not null)
        {
            StartRoutine(Rng.Range(0, 2) == 1 ? ThrowAxes(ai, target) : BringPets(r, ai, target));
        }
        else if (Own(ai, EnemyWay.Lash) is not null)
        {
            StartRoutine(Rng.Range(0f, 10f) <= 7 ? Lash(r, ai, target) : BringPets(r, ai, target));
        }
    }

    public static IEnumerator Lash(EnemySkill r, AIComponent ai, SceneObject target)
    {
        Play(ai, "Attack");
        var aim = target.Position2 - ai.specialPoint.Position2;
        for (int i = 0; i < r.shootTime; i++)
        {
            if (!IsActive(ai))
            {
                yield break;
            }
            ShootReturning(r, ai, aim.Rotated(Rng.Range(-30, 30)), true, 1);
            yield return Wait.Seconds(r.fireRate);
        }
        Play(ai, "Idle");
        StartRoutine(Roam(r, ai, target));
    }

    public static IEnumerator BringPets(EnemySkill r, AIComponent ai, SceneObject target)
    {
        if (!IsActive(ai))
        {
            yield break;
        }
        Play(ai, "Idle");
        Arena.Play(SoundName.Boss_Summon, ai.Position2);
        Vector2[] points = [RandomPositionInFence(), RandomPositionInFence()];
        yield return WarnOf(points);
        if (IsActive(ai) && Prepare(r, 50) is { } record)
        {
            foreach (var at in points)
            {
                Summon(record, at, MaxHp(ai) * r.share, ai.damageToPlayer / 20, true);
            }
        }
        StartRoutine(Roam(r, ai, target));
    }

    public static IEnumerator ThrowAxes(AIComponent ai, SceneObject target)
    {
        if (Own(ai, EnemyWay.ThrowAxes) is not { } r)
        {
            yield break;
        }
        ai.Wear(PartOf(r), true); // the next one
        yield return Wait.Seconds(0.5f);
        yield return Throw(r, ai, target, 2);
        if (IsActive(ai))
        {
            Play(ai, "Idle");
            StartRoutine(Roam(r, ai, target));
        }
    }

    /// <summary>Throws that come back.</summary>
    public static IEnumerator Throw(EnemySkill r, AIComponent ai, SceneObject target, int bounceAmount)
    {
        for (int i = 0; i < r.shootTime; i++)
        {
            if (!IsActive(ai))
            {
                yield break;
            }
            Play(ai, "Attack");
            if (ShootReturning(r, ai, target.Position2 - ai.specialPoint.Position2, true, bounceAmount) is { } shot)
            {
                StartRoutine(Fetch(ai, PartOf(r), shot));
            }
            yield return Wait.Seconds(r.fireRate);
        }
    }

    static string PartOf(EnemySkill r) => r.way == EnemyWay.ThrowAxes ? "axe" : "hat";

    /// <summary>What it has thrown it does not wear until the last of it is back.</summary>
    static IEnumerator Fetch(AIComponent ai, string part, Projectile shot)
    {
        int life = ai.lifeNumber;
        ai.thrown++;
        ai.Wear(part, false);
        while (shot.Alive() && shot.Object.ActiveInHierarchy)
        {
            yield return null;
        }
        if (ai.Alive() && ai.lifeNumber == life && --ai.thrown == 0)
        {
            ai.Wear(part, true);
        }
    }

    public static IEnumerator Rush(EnemySkill r, AIComponent ai, SceneObject target)
    {
        if (!IsActive(ai))
        {
            yield break;
        }
        Play(ai, "Walk");
        Move(ai, RandomPositionInFence() - ai.Position2, ai.baseMaxMoveSpeed);
        yield return Wait.Seconds(1.5f);
        yield return RushPlayer(r, ai, target);
    }

    static IEnumerator RushPlayer(EnemySkill r, AIComponent ai, SceneObject target)
    {
        if (!IsActive(ai))
        {
            yield break;
        }
        Cry(ai, SoundName.Boss_Charge);
        Play(ai, "Walk");
        var way = target.Position2 - ai.Position2;
        Move(ai, way, r.speed);
        yield return Wait.Seconds(way.Length() / Math.Max(0.1f, r.speed));
        Stop(ai);
        StartRoutine(Rng.Range(0, 2) == 1 && ai.enemySkills.Count > 1 ? FansAside(ai, target) : ShootAside(ai, target));
    }

    static IEnumerator ShootAside(AIComponent ai, SceneObject target)
    {
        if (!IsActive(ai))
        {
            yield break;
        }
        var r = ai.enemySkills[0];
        var side = Sideways(ai, target);
        Play(ai, "Attack");
        for (int i = 0; i < r.shootTime; i++)
        {
            StartRoutine(ShotAfter(r, ai, side.Rotated(Rng.Range(-30, 30)), r.fireRate * i, true, true));
        }
        yield return Wait.Seconds(r.fireRate * r.shootTime);
        StartRoutine(Rush(r, ai, target));
    }

    static IEnumerator FansAside(AIComponent ai, SceneObject target)
    {
        if (!IsActive(ai))
        {
            yield break;
        }
        var r = ai.enemySkills[1];
        var side = Sideways(ai, target);
        Play(ai, "Attack");
        for (int i = 0; i < r.shootTime; i++)
        {
            if (!IsActive(ai))
            {
                yield break;
            }
            Spread(r, ai, side, 63, -14, 0, true, true);
            yield return Wait.Seconds(r.fireRate * i);
        }
        StartRoutine(Rush(r, ai, target));
    }

    public static void NextOfThree(AIComponent ai, EnemyWay current)
    {
        if (!IsActive(ai))
        {
            return;
        }
        EnemyWay next;
        do
        {
            next = Rng.Range(0, 3) switch { 0 => EnemyWay.WanderAndRing, 1 => EnemyWay.ChaseAndRing, _ => EnemyWay.Stalk };
        }
        while (next == current && next != EnemyWay.Stalk);
        var target = Player.Object;
        StartRoutine(next switch
        {
            EnemyWay.Stalk => Stalk(ai, target),
            EnemyWay.ChaseAndRing => ChaseAndRing(ai, target),
            _ => RingOnTheWay(ai, target, true, 1),
        });
    }

    static IEnumerator RingOnTheWay(AIComponent ai, SceneObject target, bool callNewSkill, float time)
    {
        if (!IsActive(ai) || Own(ai, EnemyWay.WanderAndRing) is not { } r)
        {
            yield break;
        }
        Spread(r, ai, target.Position2 - ai.Position2, 0, 30, r.fireRate, false, true);
        yield return Wait.Seconds(time);
        if (callNewSkill)
        {
            NextOfThree(ai, EnemyWay.WanderAndRing);
        }
    }

    public static IEnumerator ChaseAndRing(AIComponent ai, SceneObject target)
    {
        if (!IsActive(ai) || Own(ai, EnemyWay.ChaseAndRing) is not { } r)
        {
            yield break;
        }
        Move(ai, target.Position2 - ai.Position2, r.speed);
        for (int i = 0; i < r.shootTime; i++)
        {
            if (!IsActive(ai))
            {
                yield break;
            }
            StartRoutine(RingOnTheWay(ai, target, false, 0));
            yield return Wait.Seconds(r.fireRate);
        }
        Move(ai, Vector2.Zero, ai.baseMaxMoveSpeed);
        yield return Wait.Seconds(1.5f);
        NextOfThree(ai, EnemyWay.ChaseAndRing);
    }

    public static IEnumerator Stalk(AIComponent ai, SceneObject target)
    {
        if (!IsActive(ai) || Own(ai, EnemyWay.Stalk) is not { } r)
        {
            yield break;
        }
        ai.directionSkill = RandomPositionInFence() - ai.Position2;
        var aim = target.Position2 - ai.specialPoint.Position2;
        float time = aim.Length() / Math.Max(0.1f, ai.maxMoveSpeed);
        double end = Time.Now + time;
        After(time, () =>
        {
            ai.directionSkill = Vector2.Zero;
            NextOfThree(ai, EnemyWay.Stalk);
        });
        for (int i = 0; i < (int)time * 10 && IsActive(ai) && Time.Now < end; i++)
        {
            ShootHoming(r, ai, aim, true);
            yield return Wait.Seconds(r.fireRate);
        }
    }

    public static void HatOrJump(AIComponent ai, SceneObject target)
    {
        if (!IsActive(ai))
        {
            return;
        }
        ai.directionSkill = RandomPositionInFence() - ai.Position2;
        Play(ai, "Walk");
        StartRoutine(Rng.Range(0, 2) == 1 ? ThrowHat(ai, target) : JumpAndRing(ai, target));
    }

    public static IEnumerator ThrowHat(AIComponent ai, SceneObject target)
    {
        if (!IsActive(ai) || Own(ai, EnemyWay.ThrowHat) is not { } r)
        {
            yield break;
        }
        Move(ai, RandomInFenceByRadius(ai, 4) - ai.Position2, r.speed);
        yield return Wait.Seconds(4 / r.speed);
        yield return ThrowAndGoOn(r, ai, target);
    }

    public static IEnumerator JumpAndRing(AIComponent ai, SceneObject target)
    {
        if (!IsActive(ai) || Own(ai, EnemyWay.JumpAndRing) is not { } r)
        {
            yield break;
        }
        var to = AIController.SharedInstance!.StandingPlace(ai, RandomInFenceByRadius(ai, 4));
        float before = ai.maxMoveSpeed;
        Move(ai, to - ai.Position2, 0);
        Play(ai, "Jump");
        Tweens.Move(ai.Object, new Vector3(to, 0), 1).SetEase(Ease.InOutQuad);
        yield return Wait.Seconds(1);
        if (!IsActive(ai))
        {
            yield break;
        }
        Play(ai, "Idle");
        Cry(ai, SoundName.Boss_Stomp);
        Ring(r, ai, target.Position2 - ai.Position2, 0);
        ai.maxMoveSpeed = before;
        yield return ThrowHatAgain(ai, target);
    }

    public static IEnumerator ThrowHatAgain(AIComponent ai, SceneObject target)
    {
        if (IsActive(ai) && Own(ai, EnemyWay.ThrowHatAgain) is { } r)
        {
            yield return ThrowAndGoOn(r, ai, target);
        }
    }

    static IEnumerator ThrowAndGoOn(EnemySkill r, AIComponent ai, SceneObject target)
    {
        Play(ai, "Idle");
        ai.Wear(PartOf(r), true); // the next one
        float before = ai.maxMoveSpeed;
        Stop(ai);
        yield return Wait.Seconds(0.5f);
        StartRoutine(Throw(r, ai, target, 2));
        yield return Wait.Seconds(1);
        ai.maxMoveSpeed = before;
        HatOrJump(ai, target);
    }
}
