/*
 * Holds special shots and the things that spawn bullets or other objects. Some components alter a
 * projectile's course or facing, and others place pooled objects through Arena.Spawn. BulletGlyph
 * and ShootBulletsOnDeath both wait in a routine and then call Bursts.Fire, each passing its own
 * change to the gun's recipe.
 */
using System.Collections;

namespace AshBastion.Game;

/// <summary>Carries a charge of its own beside what its area deals.</summary>
public sealed class ElectroProjectile : Projectile
{
    int _damage;

    public override float damage { get => base.damage; set => _damage = (int)MathF.Floor(value); }
}

/// <summary>Bends a shot's way to an enemy.</summary>
public sealed class HomingProjectile : Component
{
    public MoveComponent2D? moveComponent;
    public float acceleration;
    SceneObject? _target;

    public override void OnActivated()
    {
        moveComponent ??= Get<MoveComponent2D>();
        _target = EnemyFinder.GetRandomEnemy(Vector2.Zero, Vector2.Zero);
    }

    public override void PhysicsTick()
    {
        // A target can be alive yet switched off, so both are checked. The tick that picks a new
        // one does not steer.
        if (!_target.Alive() || !_target.ActiveSelf)
        {
            _target = EnemyFinder.GetRandomEnemy(Vector2.Zero, Vector2.Zero);
        }
        else if (moveComponent is not null)
        {
            // Adds to the velocity instead of setting it, so the shot curves towards the target.
            moveComponent.vector += (_target.Position2 - Position2).Unit() * (acceleration * Time.Step);
        }
    }
}

/// <summary>Turns an enemy shot to the player when it begins.</summary>
public sealed class LookAtStartBullet : Component
{
    public bool isLookAtPlayer = true, rotating;
    public float angleOffset = -90;

    public override void OnActivated()
    {
        if (isLookAtPlayer && Arena.Player is not null)
        {
            // Look reads enemySkill and the positions only after the delay, so values set just
            // after activation still count.
            this.StartDelayMethod(0.05f, Look);
        }
    }

    void Look()
    {
        if (Get<Spinning>() is { } spinning)
        {
            // A shot with a skill spins at 180 if it bounces and otherwise keeps its spin; one
            // without a skill is stopped unless rotating is set.
            if (Get<Projectile>()?.enemySkill is { } skill)
            {
                if (skill.bounce)
                {
                    spinning.SetSpining(180);
                }
            }
            else if (!rotating)
            {
                spinning.SetSpining(0);
            }
        }
        if (Arena.Player is { } player)
        {
            Object.Rotation = (player.Position2 - Position2).Angle() + angleOffset;
        }
    }
}

/// <summary>Leaves something where it touches.</summary>
public sealed class SpawnOnCollision : Component
{
    public string hitTag = Tags.Enemy, objPoolTag = "";
    public SceneObject? lastImpactFX;

    public override void OnContact(Collider other)
    {
        if (other.Object.Is(hitTag))
        {
            lastImpactFX = Arena.Spawn(objPoolTag, (Position2 + other.Object.Position2) / 2);
        }
    }
}

/// <summary>Throws out a ring of objects.</summary>
public sealed class Spawner : Component
{
    const int Pooled = 100;

    public float initialSpeed;

    /// <summary>Path of their template; its name is the pool tag.</summary>
    public string spawnedObject = "";

    public SceneObject[] spawnPoints = [];

    /// <summary>
    /// OnStarted and Spawn both derive the tag from spawnedObject, so the path must be set before
    /// the start and not change later.
    /// </summary>
    string Tag => Arena.TagOf(spawnedObject);

    public override void OnStarted() => Arena.Pool?.AddObject(Tag, spawnedObject, Pooled, true);

    public void Spawn()
    {
        foreach (var point in spawnPoints)
        {
            if (Arena.Spawn(Tag, point.Position2)?.Get<MoveComponent2D>() is { } move)
            {
                // Flies from the spawner's centre outwards through the spawn point.
                move.vector = (point.Position2 - Position2).Unit() * initialSpeed;
            }
        }
    }
}

/// <summary>Something placed for the player by an effect.</summary>
public class Spawn : Component
{
    public PlayerController? player;
}

/// <summary>A sign on the ground that bursts into bullets.</summary>
public sealed class BulletGlyph : Spawn
{
    public float timeToActivate = 1;
    public int numOfBullets = 8;
    public float baseDamageMultiplier;
    public SceneObject? knockbackObject;

    /// <summary>
    /// Needs a player; ShootBullets reads it only after checking that there is one.
    /// </summary>
    public float damageMultiplier => player!.stats[StatType.SummonDamage].Modify(baseDamageMultiplier);

    public override void OnActivated() => StartRoutine(Burst());

    IEnumerator Burst()
    {
        // With timeToActivate at 1 the push comes on at 0.9 s and the bullets follow at 1 s.
        yield return Wait.Seconds(timeToActivate - 0.1f);
        knockbackObject.OrNone()?.SetActive(true);
        yield return Wait.Seconds(0.1f);
        ShootBullets();
        knockbackObject.OrNone()?.SetActive(false);
        // Comes last because this object runs the routine; the push is already off for the next
        // activation.
        Object.SetActive(false);
    }

    public void ShootBullets()
    {
        if (player.Alive())
        {
            Bursts.Fire(player.gun, Position, numOfBullets, damageMultiplier, static recipe => recipe with { size = recipe.size * 0.5f });
        }
    }
}

static class Bursts
{
    /// <summary>A ring of the gun's own bullets, weaker in the push.</summary>
    public static void Fire(Gun gun, Vector3 from, int bullets, float multiplier, Func<ProjectileRecipe, ProjectileRecipe> adapt)
    {
        var first = Rng.UnitDirection;
        for (int i = 0; i < bullets; i++)
        {
            var recipe = gun.GetProjectileRecipe();
            recipe.knockback *= 0.1f;
            // The ring starts at one random direction and is divided evenly: 8 bullets lie 45
            // degrees apart. With none the loop does not run, so the division by zero is not
            // reached.
            ProjectileFactory.SharedInstance.SpawnProjectile(adapt(recipe), first.Rotated(360f * i / bullets), from, multiplier, true);
        }
    }
}

/// <summary>Enemies that die burst into bullets, three at a time at most.</summary>
public sealed class ShootBulletsOnDeath : BattleListener
{
    const int maxBullets = 3;
    /// <summary>
    /// Shared by all instances, so the limit holds for them together.
    /// </summary>
    static int currentBullets;

    public int numOfBullets = 4;
    public float damageMultiplier = 0.5f;

    protected override string Notification => Health.DeathEvent;

    /// <summary>
    /// The count outlives a scene, and a routine cut short would not have lowered it again.
    /// </summary>
    public override void OnCreated() => currentBullets = 0;

    protected override void OnNotified(object? sender, object? argument)
    {
        if (currentBullets < maxBullets && sender is Health dead)
        {
            // Tag and place are read now, because the dead object may be gone or reused by the
            // time the burst fires.
            StartRoutine(Burst(dead.Object.Tag, dead.Position));
        }
    }

    IEnumerator Burst(string tag, Vector3 place)
    {
        currentBullets++;
        yield return null;
        if (tag == Tags.Enemy && GetInParents<PlayerController>() is { } player)
        {
            // Size is set to a fixed 0.5 whatever the gun has, while speed is scaled from the
            // gun's own.
            Bursts.Fire(player.gun, place, numOfBullets, damageMultiplier, static recipe => recipe with { size = 0.5f, projectileSpeed = recipe.projectileSpeed * 0.35f });
        }
        yield return null;
        yield return null;
        // The slot is released three frames after it was taken, which spreads out mass deaths.
        currentBullets--;
    }
}
