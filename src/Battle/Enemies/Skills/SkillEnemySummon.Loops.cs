using System.Collections;

namespace AshBastion.Game;

/// <summary>Bosses whose every move starts the next one. A chain ends with its boss.</summary>
public sealed partial class SkillEnemySummon
{
    // ---- the wandering gunner ----

    void Boss_03_RandomSkill(EnemySkill r, AIComponent ai, SceneObject target)
    {
        if (!IsActive(ai))
        {
            return;
        }
        var to = Boss_03_RandomMove(ai);
        StartRoutine(Rng.Range(0, 2) == 1 ? Skill1320007(r, ai, target, to) : Skill1320008(r, ai, target));
    }

    static Vector2 Boss_03_RandomMove(AIComponent ai)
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

    IEnumerator Skill1320007(EnemySkill r, AIComponent ai, SceneObject target, Vector2 destination)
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
        Boss_03_RandomSkill(r, ai, target);
    }

    IEnumerator Skill1320008(EnemySkill r, AIComponent ai, SceneObject target)
    {
        if (!IsActive(ai))
        {
            yield break;
        }
        var aim = target.Position2 - ai.Position2;
        for (int i = 0; i < 12; i++)
        {
            StartRoutine(ShootBullet(r, ai, aim.Rotated(30 * i), 0, true, true, false));
        }
        yield return Wait.Seconds(1);
        Boss_03_RandomSkill(r, ai, target);
    }

    // ---- bouncing shots and summons ----

    IEnumerator Boss_12Move(EnemySkill r, AIComponent ai, SceneObject target)
    {
        if (!IsActive(ai))
        {
            yield break;
        }
        Play(ai, "Walk");
        Move(ai, RandomPositionInFence() - ai.Position2, ai.baseMaxMoveSpeed);
        yield return Wait.Seconds(2);
        Boss_12Attack(r, ai, target);
    }

    void Boss_12Attack(EnemySkill r, AIComponent ai, SceneObject target)
    {
        if (!IsActive(ai))
        {
            return;
        }
        Stop(ai);
        if (Own(ai, EnemyWay.ThrowAxes) is not null)
        {
            StartRoutine(Rng.Range(0, 2) == 1 ? SkillShot1320047(ai, target) : SkillSummon1320030(r, ai, target));
        }
        else if (Own(ai, EnemyWay.Lash) is not null)
        {
            StartRoutine(Rng.Range(0f, 10f) <= 7 ? SkillShot1320029(r, ai, target) : SkillSummon1320030(r, ai, target));
        }
    }

    IEnumerator SkillShot1320029(EnemySkill r, AIComponent ai, SceneObject target)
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
        StartRoutine(Boss_12Move(r, ai, target));
    }

    IEnumerator SkillShot1320047(AIComponent ai, SceneObject target)
    {
        if (Own(ai, EnemyWay.ThrowAxes) is not { } r)
        {
            yield break;
        }
        ai.Wear(PartOf(r), true); // the next one
        yield return Wait.Seconds(0.5f);
        yield return ThrowThePhoneSkill(r, ai, target, 2);
        if (IsActive(ai))
        {
            Play(ai, "Idle");
            StartRoutine(Boss_12Move(r, ai, target));
        }
    }

    /// <summary>Throws that come back.</summary>
    IEnumerator ThrowThePhoneSkill(EnemySkill r, AIComponent ai, SceneObject target, int bounceAmount)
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

    // ---- the rusher ----

    IEnumerator Boss_13Move(EnemySkill r, AIComponent ai, SceneObject target)
    {
        if (!IsActive(ai))
        {
            yield break;
        }
        Play(ai, "Walk");
        Move(ai, RandomPositionInFence() - ai.Position2, ai.baseMaxMoveSpeed);
        yield return Wait.Seconds(1.5f);
        yield return Boss_13RushPlayer(r, ai, target);
    }

    IEnumerator Boss_13RushPlayer(EnemySkill r, AIComponent ai, SceneObject target)
    {
        if (!IsActive(ai))
        {
            yield break;
        }
        Stop(ai);
        Announce(ai);
        yield return Wait.Seconds(0.45f);
        Off(ai.arrowAttack);
        Arena.Play(SoundName.Boss_Charge, ai.Position2);
        Play(ai, "Walk");
        var way = target.Position2 - ai.Position2;
        Move(ai, way, r.speed);
        yield return Wait.Seconds(way.Length() / Math.Max(0.1f, r.speed));
        Stop(ai);
        StartRoutine(Rng.Range(0, 2) == 1 && ai.enemySkills.Count > 1 ? Skill1320032(ai, target) : Skill1320031(ai, target));
    }

    IEnumerator Skill1320031(AIComponent ai, SceneObject target)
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
            StartRoutine(SetData(r, ai, side.Rotated(Rng.Range(-30, 30)), r.fireRate * i, true, true));
        }
        yield return Wait.Seconds(r.fireRate * r.shootTime);
        StartRoutine(Boss_13Move(r, ai, target));
    }

    IEnumerator Skill1320032(AIComponent ai, SceneObject target)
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
            Fan(r, ai, side, 63, -14, 0, true, true);
            yield return Wait.Seconds(r.fireRate * i);
        }
        StartRoutine(Boss_13Move(r, ai, target));
    }

    // ---- three attacks in turns ----

    void RandomSkillBoss13(AIComponent ai, EnemyWay current)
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
            EnemyWay.Stalk => Boss13_skill1_1320034(ai, target),
            EnemyWay.ChaseAndRing => Boss13_skill1_1320033(ai, target),
            _ => Boss13_skill1_1320008(ai, target, true, 1),
        });
    }

    IEnumerator Boss13_skill1_1320008(AIComponent ai, SceneObject target, bool callNewSkill, float time)
    {
        if (!IsActive(ai) || Own(ai, EnemyWay.WanderAndRing) is not { } r)
        {
            yield break;
        }
        Fan(r, ai, target.Position2 - ai.Position2, 0, 30, r.fireRate, false, true);
        yield return Wait.Seconds(time);
        if (callNewSkill)
        {
            RandomSkillBoss13(ai, EnemyWay.WanderAndRing);
        }
    }

    IEnumerator Boss13_skill1_1320033(AIComponent ai, SceneObject target)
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
            StartRoutine(Boss13_skill1_1320008(ai, target, false, 0));
            yield return Wait.Seconds(r.fireRate);
        }
        Move(ai, Vector2.Zero, ai.baseMaxMoveSpeed);
        yield return Wait.Seconds(1.5f);
        RandomSkillBoss13(ai, EnemyWay.ChaseAndRing);
    }

    IEnumerator Boss13_skill1_1320034(AIComponent ai, SceneObject target)
    {
        if (!IsActive(ai) || Own(ai, EnemyWay.Stalk) is not { } r)
        {
            yield break;
        }
        ai.directionSkill = RandomPositionInFence() - ai.Position2;
        var aim = target.Position2 - ai.specialPoint.Position2;
        float time = aim.Length() / Math.Max(0.1f, ai.maxMoveSpeed);
        double end = Time.Now + time;
        this.StartDelayMethod(time, () =>
        {
            ai.directionSkill = Vector2.Zero;
            RandomSkillBoss13(ai, EnemyWay.Stalk);
        });
        for (int i = 0; i < (int)time * 10 && IsActive(ai) && Time.Now < end; i++)
        {
            ShootHoming(r, ai, aim, true);
            yield return Wait.Seconds(r.fireRate);
        }
    }

    // ---- the one that throws its hat ----

    void Boss_1230025_RandomSkill(AIComponent ai, SceneObject target)
    {
        if (!IsActive(ai))
        {
            return;
        }
        ai.directionSkill = RandomPositionInFence() - ai.Position2;
        Play(ai, "Walk");
        StartRoutine(Rng.Range(0, 2) == 1 ? Skill_1320051(ai, target) : Skill_1320052(ai, target));
    }

    IEnumerator Skill_1320051(AIComponent ai, SceneObject target)
    {
        if (!IsActive(ai) || Own(ai, EnemyWay.ThrowHat) is not { } r)
        {
            yield break;
        }
        Move(ai, RandomInFenceByRadius(ai, 4) - ai.Position2, r.speed);
        yield return Wait.Seconds(4 / r.speed);
        yield return ThrowAndGoOn(r, ai, target);
    }

    IEnumerator Skill_1320052(AIComponent ai, SceneObject target)
    {
        if (!IsActive(ai) || Own(ai, EnemyWay.JumpAndRing) is not { } r)
        {
            yield break;
        }
        var to = RandomInFenceByRadius(ai, 4);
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
        Arena.Play(SoundName.Boss_Stomp, ai.Position2);
        Ring(r, ai, target.Position2 - ai.Position2, 0);
        ai.maxMoveSpeed = before;
        yield return Skill_1320053(ai, target);
    }

    IEnumerator Skill_1320053(AIComponent ai, SceneObject target)
    {
        if (IsActive(ai) && Own(ai, EnemyWay.ThrowHatAgain) is { } r)
        {
            yield return ThrowAndGoOn(r, ai, target);
        }
    }

    IEnumerator ThrowAndGoOn(EnemySkill r, AIComponent ai, SceneObject target)
    {
        Play(ai, "Idle");
        ai.Wear(PartOf(r), true); // the next one
        float before = ai.maxMoveSpeed;
        Stop(ai);
        yield return Wait.Seconds(0.5f);
        StartRoutine(ThrowThePhoneSkill(r, ai, target, 2));
        yield return Wait.Seconds(1);
        ai.maxMoveSpeed = before;
        Boss_1230025_RandomSkill(ai, target);
    }
}
