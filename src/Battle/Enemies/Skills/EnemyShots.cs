using System.Collections;
using static AshBastion.Game.EnemyMoves;

namespace AshBastion.Game;

/// <summary>How enemies shoot: single shots after a delay, rings, and the bursts into which some shots end.</summary>
static class EnemyShots
{
    const float GrowTime = 0.25f;

    /// <summary>Single shots and streams have one sound, fans and barrages another; the rest leaves silently.</summary>
    static SoundName SoundOf(EnemySkill r) => r.way switch
    {
        EnemyWay.Shot or EnemyWay.Stream or EnemyWay.OneBigShot => SoundName.Monster_Bullet,
        EnemyWay.Fan or EnemyWay.Volleys or EnemyWay.TurningRings or EnemyWay.SwingAndRings or EnemyWay.Cross or EnemyWay.MiddleFirst
            or EnemyWay.SideFans or EnemyWay.ChargeAndFan or EnemyWay.Rush or EnemyWay.WanderAndRing => SoundName.Monster_Bullet_Multi,
        _ => SoundName.None,
    };

    /// <summary>One sees who fires: a flash where the shots leave, and large ones are thrown back.</summary>
    public static void Fires(AIComponent ai, float size, SoundName sound)
    {
        if (Time.Now < ai.nextFlash && Time.Now > ai.nextFlash - 1)
        {
            return; // one for a whole volley
        }
        ai.nextFlash = Time.Now + 0.12;
        bool large = ai.enemyType != EnemyType.Mob;
        Arena.Play(sound, ai.Position2);
        Arena.Spawn("EnemyFlash", ai.specialPoint.Position2, (large ? 1.3f : 0.8f) * Math.Clamp(size, 0.8f, 2));
        if (large && ai.animator is { State: "Idle" or "Walk" or "Recoil" } animator)
        {
            animator.Play("Recoil");
        }
    }

    /// <summary>One shot from the caster's muzzle, as it stands when the time is over, also when he has fallen. Only a boss is watched while he dies: he shoots no more.</summary>
    public static IEnumerator ShotAfter(EnemySkill r, AIComponent ai, Vector2 direction, float time, bool rotateBullet, bool isBossProjectile) =>
        Extensions.Delay(time, Once.With((r, ai, direction, rotateBullet, isBossProjectile), static x => Shoot(x.r, x.ai, x.direction, x.rotateBullet, x.isBossProjectile)));

    static void Shoot(EnemySkill r, AIComponent ai, Vector2 direction, bool rotateBullet, bool isBossProjectile)
    {
        if (ai.enemyType == EnemyType.Boss && !IsActive(ai) || Take(r?.bulletType, ai.specialPoint.Position2) is not { } shot)
        {
            return;
        }
        Fires(ai, r!.size, SoundOf(r));
        shot.enemySkill = r;
        float life = r.duration;
        if (r.way is EnemyWay.Dive or EnemyWay.Spray)
        {
            life *= r.way == EnemyWay.Spray ? 0.5f : 0.25f;
            shot.speed = r.speed;
        }
        shot.BossProjectile = isBossProjectile;
        Launch(shot, r, direction, r.speed, r.size, r.damage * ai.damageToPlayer, life);
        if (rotateBullet)
        {
            shot.Object.Rotation = direction.Angle();
        }
    }

    /// <summary>One shot from a thing that the caster has left somewhere.</summary>
    public static IEnumerator ShotFrom(EnemySkill r, AIComponent ai, SceneObject skillPos, Vector2 direction, float time, bool rotateBullet, bool isBossProjectile, bool triggerFence)
    {
        yield return Wait.Seconds(time);
        if (Take(r?.bulletType, skillPos.Position2) is not { } shot)
        {
            yield break;
        }
        if (r!.bursts > 0)
        {
            shot.enemySkill = r;
        }
        shot.BossProjectile = isBossProjectile;
        Launch(shot, r, direction, r.speed, r.size, r.damage * ai.damageToPlayer, r.duration);
        if (rotateBullet)
        {
            shot.Object.Rotation = direction.Angle();
        }
        if (shot.Get<ReflectBullet>() is { } reflect)
        {
            reflect.triggerFence = triggerFence;
        }
    }

    public static IEnumerator ShotAheadAfter(EnemySkill r, AIComponent ai, Vector2 direction, float timeDelay, bool rotateBulletForward, bool isBoss, bool ignoreSkillMC) =>
        Extensions.Delay(timeDelay, Once.With((r, ai, direction, rotateBulletForward, isBoss, ignoreSkillMC), static x => ShootAhead(x.r, x.ai, x.direction, x.rotateBulletForward, x.isBoss, x.ignoreSkillMC)));

    static void ShootAhead(EnemySkill r, AIComponent ai, Vector2 direction, bool rotateBulletForward, bool isBoss, bool ignoreSkillMC)
    {
        if (!IsActive(ai) || Take(r?.bulletType, ai.specialPoint.Position2) is not { } shot)
        {
            return;
        }
        Fires(ai, r!.size, SoundName.None);
        shot.ignoreSkillMC = ignoreSkillMC;
        shot.BossProjectile = isBoss;
        if (rotateBulletForward)
        {
            shot.Object.Rotation = direction.Angle() - 90;
        }
        Launch(shot, r, direction, r.speed, r.size, r.damage * ai.damageToPlayer, r.duration);
    }

    public static void Spread(EnemySkill r, AIComponent ai, Vector2 aim, float first, float step, float delay, bool turned = false, bool boss = false)
    {
        for (int k = 0; k < r.projectilesEachShoot; k++)
        {
            StartRoutine(ShotAfter(r, ai, aim.Rotated(first + step * k), delay, turned, boss));
        }
    }

    /// <summary>Shots to all sides, the first along the aim.</summary>
    public static void Ring(EnemySkill r, AIComponent ai, Vector2 aim, float delay)
    {
        for (int i = 0; i < r.projectilesEachShoot; i++)
        {
            StartRoutine(ShotAfter(r, ai, aim.Rotated(360 * i / r.projectilesEachShoot), delay, false, false));
        }
    }

    /// <summary>Shots along one line, one after the other.</summary>
    public static void Stream(EnemySkill r, AIComponent ai, Vector2 aim, bool turned)
    {
        for (int i = 0; i < r.shootTime; i++)
        {
            StartRoutine(ShotAfter(r, ai, aim, r.fireRate * i, turned, false));
        }
    }

    /// <summary>A shot that turns after the player all its life.</summary>
    public static void ShootHoming(EnemySkill r, AIComponent ai, Vector2 aim, bool isBoss = false)
    {
        if (Take(r.bulletType, ai.specialPoint.Position2) is { } shot)
        {
            Fires(ai, r.size, SoundName.Monster_Bullet);
            var direction = aim.Rotated(Rng.Range(-30, 30));
            shot.speed = r.speed;
            shot.BossProjectile = isBoss;
            Launch(shot, r, direction, r.speed, r.size, r.damage * ai.damageToPlayer, r.duration);
            shot.followerPlayer = true;
        }
    }

    /// <summary>A shot that bounces off the walls and comes back to the boss.</summary>
    public static Projectile? ShootReturning(EnemySkill r, AIComponent ai, Vector2 aim, bool carries, int bounces)
    {
        if (Take(r.bulletType, ai.specialPoint.Position2) is not { } shot)
        {
            return null;
        }
        Fires(ai, r.size, SoundName.Monster_Bullet);
        float speed = r.speed * 1.5f;
        shot.BossProjectile = true;
        shot.BackToBoss = true;
        shot.speed = speed;
        shot.enemySkill = carries ? r : null;
        Launch(shot, r, aim, speed, r.size, r.damage * ai.damageToPlayer, 5);
        if (bounces > 0)
        {
            shot.SetMultiBounce(bounces);
        }
        if (shot.Get<ReflectBullet>() is { } reflect)
        {
            (reflect.eIsBounce, reflect.bounceBack, reflect.followBoss) = (true, true, false);
            (reflect.speed, reflect.boss) = (speed, ai.Object);
        }
        return shot;
    }

    /// <summary>What becomes of a shot that has come to its end.</summary>
    public static void EndShot(EnemySkill r, float damage, Vector3 at)
    {
        switch (r.bursts)
        {
            case 4: BurstInFour(r, damage, at); break;
            case 6: BurstInSix(r, damage, at, true); break;
            case 8: BurstInEight(r, damage, at); break;
        }
    }

    static void BurstInFour(EnemySkill r, float damageToPlayer, Vector3 posSpawn) =>
        Burst(r, "bullet_000", (int)MathF.Ceiling(r.projectilesEachShoot), 90, r.speed, r.size / 3, r.piercing, r.duration, damageToPlayer, posSpawn, false);

    static void BurstInEight(EnemySkill r, float damageToPlayer, Vector3 posSpawn) =>
        Burst(r, "bullet_010", 8, 45, 2 * r.speed, r.size * 0.5f, false, 4 * r.duration, damageToPlayer, posSpawn, false);

    static void BurstInSix(EnemySkill r, float damageToPlayer, Vector3 posSpawn, bool rotateBulletForward) =>
        Burst(r, "bullet_008", 6, 60, 2 * r.speed, r.size * 0.5f, false, 4 * r.duration, damageToPlayer, posSpawn, rotateBulletForward);

    static void Burst(EnemySkill r, string tag, int count, float step, float speed, float size, bool piercing, float life, float damage, Vector3 at, bool turned)
    {
        for (int k = 0; k < count; k++)
        {
            if (Take(tag, at.XY()) is not { } shot)
            {
                return;
            }
            var direction = Vector2.UnitY.Rotated(k * step);
            Launch(shot, r, direction, speed, size, damage, life);
            shot.piercing = piercing ? 99 : 0;
            if (turned)
            {
                shot.Object.Rotation = direction.Angle();
            }
        }
    }

    public static Projectile? Take(string? tag, Vector2 at)
    {
        if (string.IsNullOrEmpty(tag) || ObjectPooler.SharedInstance.OrNone()?.GetPooledObject(tag) is not { } o)
        {
            return null;
        }
        o.Position = new Vector3(at, 0);
        o.Rotation = 0;
        o.SetActive(true);
        return o.Get<Projectile>();
    }

    /// <summary>No needle flies with its side or its back ahead.</summary>
    public static void LookAhead(Projectile shot, Vector2 way)
    {
        if (shot.looksAhead)
        {
            shot.Object.Rotation = way.Angle();
        }
    }

    static void Launch(Projectile shot, EnemySkill r, Vector2 direction, float speed, float size, float damage, float life)
    {
        shot.SetLifeTime(life);
        shot.vector = direction.Unit() * speed;
        LookAhead(shot, direction);
        shot.Grow(size, GrowTime);
        shot.damage = damage;
        shot.bounce = 0;
        shot.piercing = r.piercing ? 99 : 0;
        if (shot.Get<ReflectBullet>() is { } reflect)
        {
            reflect.directionStart = new Vector3(direction, 0);
            reflect.speed = r.speed;
            (reflect.eIsBounce, reflect.bounceBack, reflect.boss) = (r.bounce, false, null);
        }
    }
}
