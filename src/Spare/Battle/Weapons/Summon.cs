/*
 * Defines the player's companions and how they attack. AttackingSummon runs a cooldown in
 * FrameTick and calls Attack, which ArmedSummon fills by choosing an enemy and firing its shooter
 * with a recipe from the subclass. ProjectileSummon and SeekerWeapon hurt by touch, and SeekEnemy
 * can steer them by adding to their velocity. Init supplies what a summon needs beforehand, such
 * as pooled shots or the seeker's player. SummonEgg keeps a summon switched off until it hatches.
 */
using System.Collections;

namespace AshBastion.Game;

/// <summary>A summon that attacks whenever its cooldown has passed.</summary>
public abstract class AttackingSummon : Summon
{
    public float attackCooldown;
    public FigureRenderer? animator;
    public ActiveSkill? skillData;
    protected float _timer;

    public float finalAttackCooldown => summonAtkSpdMod.ModifyInverse(attackCooldown);

    /// <summary>
    /// The cast throws for skill data that is not an ActiveSkill.
    /// </summary>
    public virtual void SetSkillData(SkillData skillData) => this.skillData = (ActiveSkill)skillData;

    /// <summary>False where there was nothing to attack; the cooldown is spent all the same.</summary>
    public abstract bool Attack();

    /// <summary>At most one attack a frame; surplus time carries over.</summary>
    public override void FrameTick()
    {
        _timer += Time.Delta;
        // Worked out each frame, so a change in attack speed also affects a cooldown already
        // running.
        float cooldown = finalAttackCooldown;
        if (_timer < cooldown)
        {
            return;
        }
        _timer -= cooldown;
        if (Attack())
        {
            animator.OrNone()?.Play("Attack");
        }
    }
}

/// <summary>A companion with shots of its own. It takes any enemy on the screen.</summary>
public abstract class ArmedSummon : AttackingSummon
{
    protected const int PooledShots = 50;

    /// <summary>Path of its shot's template; its name is the pool tag.</summary>
    public string projectileTemplate = "";

    public Shooter? shooter;
    public bool inheritPlayerDamage;
    public int numProjectiles = 1, bounce;

    protected string PoolTag => Arena.TagOf(projectileTemplate);

    /// <summary>Shots at once.</summary>
    protected virtual int Volley => numProjectiles;

    public override bool Attack()
    {
        // Only enemies near the summon itself are asked for, not those near the player.
        if (EnemyFinder.GetRandomEnemy(Position2, new Vector2(9, 6)) is not { } enemy)
        {
            return false;
        }
        Shoot(enemy.Position2 - Position2);
        return true;
    }

    public void Shoot(Vector2 direction)
    {
        // A shot straight up or down keeps the current facing, since a sign of 0 would squash the
        // figure flat.
        if (direction.X != 0)
        {
            Object.LocalScale = new Vector3(Math.Sign(direction.X), 1, 1);
        }
        // The spread grows by 15 for each shot after the first: one gives 0, three give 30.
        shooter.OrNone()?.Shoot(GetProjectileRecipe(), direction, Volley, 15 * numProjectiles - 15, 0);
    }

    public abstract ProjectileRecipe GetProjectileRecipe();
}

/// <summary>A companion that shoots.</summary>
public sealed class ShootingSummon : ArmedSummon
{
    public int baseDamage, pierce;
    public float shotSpeed, knockback;

    public override void Init()
    {
        // A summon with no template path has nothing to pool.
        if (projectileTemplate.Length > 0)
        {
            Arena.Pool?.AddObject(PoolTag, projectileTemplate, PooledShots, true);
        }
    }

    public override ProjectileRecipe GetProjectileRecipe() => new()
    {
        objectPoolTag = PoolTag,
        damage = summonDamageMod.Modify(inheritPlayerDamage ? player.gun.damage : baseDamage),
        projectileSpeed = shotSpeed,
        size = 1,
        lifeTimeDuration = 3,
        knockback = knockback,
        bounce = bounce,
        piercing = pierce,
    };
}

/// <summary>Attacks by switching an object on.</summary>
public sealed class SetObjectActiveSummon : AttackingSummon
{
    public SceneObject? attackObj;

    public override bool Attack()
    {
        attackObj.OrNone()?.SetActive(true);
        // True even without an attackObj, so the animation plays on each cooldown.
        return true;
    }
}

/// <summary>Flies at an enemy and spends itself on it.</summary>
public sealed class ProjectileSummon : Summon
{
    public int baseDamage = 1;

    public override void Init()
    {
        if (Get<SeekEnemy>() is { } seeker)
        {
            // Handed over early because Detach cuts the tie to the parents, where the seeker would
            // otherwise look for the player.
            seeker.player = player.Object;
        }
    }

    public override void OnActivated() => StartRoutine(Detach());

    IEnumerator Detach()
    {
        yield return null;
        Object.SetParent(null);
    }

    public override void OnContact(Collider other)
    {
        if (other.Tag != Tags.Enemy)
        {
            return;
        }
        // The floor is taken of a negative number, so fractions go in favour of damage: 2.5 costs
        // 3 HP.
        other.Object.Get<Health>()?.HPChange(MathF.Floor(-summonDamageMod.Modify(baseDamage)));
        // Spent on the first enemy touched, even one without Health.
        Object.SetActive(false);
    }
}

/// <summary>Hunts one enemy after another.</summary>
public sealed class SeekEnemy : Component
{
    public MoveComponent2D? moveComponent;
    public float acceleration;
    public float seekDistanceX, seekDistanceY;
    public SceneObject? player;
    SceneObject? _target;

    public override void OnStarted()
    {
        moveComponent ??= Get<MoveComponent2D>();
        player ??= GetInParents<PlayerController>()?.Object;
        GetNewTarget();
    }

    /// <summary>
    /// With no enemy in reach it heads back to the player; with no player there is no target and it
    /// just drifts on.
    /// </summary>
    public void GetNewTarget() => _target = player.Alive()
        ? EnemyFinder.GetRandomEnemy(player.Position2, new Vector2(seekDistanceX, seekDistanceY)) ?? player
        : null;

    public override void PhysicsTick()
    {
        if (!_target.Alive() || !_target.ActiveInHierarchy)
        {
            GetNewTarget();
            return;
        }
        var way = _target.Position2 - Position2;
        // Within one unit the target counts as reached. This tick still pushes along the old way,
        // and the new target steers from the next one.
        if (way.LengthSquared() < 1)
        {
            GetNewTarget();
        }
        if (moveComponent is not null)
        {
            moveComponent.vector += way.Unit() * (acceleration * Time.Step);
        }
    }
}

/// <summary>A touching weapon that hunts.</summary>
public sealed class SeekerWeapon : WeaponSummon
{
    public SeekEnemy seeker = null!;
    public float baseAcceleration;

    public override void Init()
    {
        seeker ??= Get<SeekEnemy>()!;
        summonAtkSpdMod.ChangedEvent += OnSummonAtkSpdChange;
        // The event tells only of changes, so the starting acceleration has to be set by hand.
        OnSummonAtkSpdChange(null, EventArgs.Empty);
    }

    void OnSummonAtkSpdChange(object? sender, EventArgs e) => seeker.acceleration = summonAtkSpdMod.Modify(baseAcceleration);

    public override void OnDestroyed()
    {
        if (stats is not null)
        {
            // Otherwise the modifier would keep calling into a destroyed weapon.
            summonAtkSpdMod.ChangedEvent -= OnSummonAtkSpdChange;
        }
    }
}

/// <summary>A summon that has yet to hatch.</summary>
public sealed class SummonEgg : Component
{
    public Summon? summon;
    public ParticleEmitter? hatchParticles;
    public FlashSprite? hatchFlasher;
    public float secondsToHatch;

    public override void OnStarted()
    {
        summon.OrNone()?.Object.SetActive(false);
        StartRoutine(Hatch());
    }

    IEnumerator Hatch()
    {
        // Three flashes of 0.2 s follow, so the summon appears 0.6 s after secondsToHatch.
        yield return Wait.Seconds(secondsToHatch);
        for (int i = 0; i < 3; i++)
        {
            hatchFlasher.OrNone()?.Flash();
            yield return Wait.Seconds(0.2f);
        }
        hatchParticles.OrNone()?.Play();
        summon.OrNone()?.Object.SetActive(true);
        // The egg runs this routine and so goes last; the summon must not sit beneath it, or it
        // would be switched off too.
        Object.SetActive(false);
    }
}
