/*
 * Hurts enemies and fences by touch and clears enemy shots near the weapon. Each physics step
 * searches a circle that grows with the object's scale, forgets the targets that left it and hands
 * newcomers to OnTriggerTarget, which deals the damage and credits it to the skill. A second,
 * wider search then switches off shots. The orbiting variant feeds this with damage and size: it
 * reads base values from its recipe and recomputes them when a stat reports a change or the
 * player's mushroom bonus moves.
 */
namespace AshBastion.Game;

/// <summary>A summon that hurts what it touches, once a touch, and stops enemy shots.</summary>
public class WeaponSummon : Summon
{
    const int ShotsAStep = 3;

    public float baseDamageMultiplier = 1;

    /// <summary>Damage of one touch.</summary>
    public float pureDamage;

    public bool isBlockEnemyProjectile = true;
    public int IDForCalculateTotalDamage;
    public float radiusTrigger = 0.5f;
    public float finalRadiusTrigger;

    /// <summary>Names of boss shots that fly on.</summary>
    public readonly List<string> _projectTileCanNotBlock = [];

    readonly List<SceneObject> _healths = new(16);   // touched and not yet left

    public void SetDamage(float dmg, int idSkill)
    {
        pureDamage = dmg;
        IDForCalculateTotalDamage = idSkill;
    }

    public bool IsCollisionFence(SceneObject o) => o.Tag == Tags.Fence;

    public override void PhysicsTick()
    {
        // The absolute value keeps the circle positive when the object is mirrored: 0.5 at a scale
        // of -2 gives 1.
        finalRadiusTrigger = radiusTrigger * Math.Abs(Object.WorldScale.X);
        using (var found = Arena.Around(Position2, finalRadiusTrigger))
        {
            // Before the search for newcomers, so that whoever was gone for a step and came back
            // counts as a new touch.
            _healths.KeepOnly(found.List);
            foreach (var target in found)
            {
                if (!_healths.Contains(target))
                {
                    OnTriggerTarget(target);
                }
            }
        }
        if (isBlockEnemyProjectile)
        {
            StopShots();
        }
    }

    void StopShots()
    {
        // Counts colliders of every kind, not only shots: the first three are looked at, the
        // fourth ends the step.
        int left = ShotsAStep;
        using var touching = Arena.Touching(Position2, finalRadiusTrigger * 1.5f);
        foreach (var collider in touching)
        {
            if (left-- == 0)
            {
                return;
            }
            var o = collider.Object;
            if (o.Tag == Tags.EnemyShot && o.Get<Projectile>() is { ignoreSkillMC: false } shot
                && !(shot.BossProjectile && _projectTileCanNotBlock.Contains(o.Name)))
            {
                o.SetActive(false);
            }
        }
    }

    public virtual void OnTriggerTarget(SceneObject other)
    {
        if (other.IsEnemy() || IsCollisionFence(other))
        {
            if (other.Get<Health>() is { } health)
            {
                // Entered only with a Health: a target without one stays a newcomer and is handed
                // in again at each step while in reach.
                _healths.Add(other);
                // A begun point hurts as a whole one; the skill's total counts whole ones alone.
                health.HPChange(-MathF.Ceiling(pureDamage));
                // A damage of 2.4 takes 3 from the target and credits 2; 0.4 takes 1 and credits
                // 0.
                Arena.Credit(IDForCalculateTotalDamage, MathF.Floor(pureDamage));
            }
        }
        else if (isBlockEnemyProjectile && other.Is(Tags.EnemyShot)
            && other.Get<Projectile>() is null or { isDestroyable: true })
        {
            other.SetActive(false);
        }
    }
}

/// <summary>A touching weapon on an orbit, fed by its skill's record.</summary>
public sealed class OrbitalWeapon : WeaponSummon
{
    public Orbital orbital = null!;
    public ProjectileRecipe? recipe;

    /// <summary>Its share of the skill's radius.</summary>
    public float reach = 1;

    float bonusMushroom = 1;

    /// <summary>Damage, speed, size and radius as configured for the current level.</summary>
    (float Damage, float Speed, float Size, float Radius, int Id) Base()
    {
        switch (recipe?.originalData)
        {
            case EvoSkill e: return (e.damageMultiplier, e.projectilesFlightSpeed, e.bulletSize, e.areaSize, e.id);
            case ActiveSkill a:
                // Levels count from 1 and are held inside the list: with five entries, level 1
                // reads index 0 and level 9 reads index 4. A missing or empty list gives 0.
                float At(List<float>? list) => list is { Count: > 0 } ? list[Math.Clamp(a.currentLevel - 1, 0, list.Count - 1)] : 0;
                return (At(a.listDamageMultiplier), At(a.listProjectilesFlightSpeed), At(a.listBulletSize), At(a.listAreaSize), a.id);
            default: return (pureDamage, 0, 1, 0, IDForCalculateTotalDamage);
        }
    }

    public override void Init()
    {
        orbital ??= Get<Orbital>()!;
        bulletDamageMod.ChangedEvent += OnDamageChanged;
        projectileSizeMod.ChangedEvent += OnSizeChanged;
        bonusMushroom = player.mushroomBonus;
    }

    void OnDamageChanged(object? sender, EventArgs e)
    {
        var values = Base();
        SetDamage(bulletDamageMod.ModifyMultiplier(values.Damage), values.Id);
    }

    void OnSizeChanged(object? sender, EventArgs e)
    {
        var values = Base();
        // Badges without a radius of their own keep the one that their shooter gave them.
        if (values.Radius > 0)
        {
            // With reach 0.5, radius 4 and a Pvalue of 0.2 this is 0.5 * 4 * 1.2 = 2.4.
            orbital.radius = reach * values.Radius * (1 + projectileSizeMod.Pvalue());
        }
        Object.LocalScale = new Vector3(projectileSizeMod.ModifyMultiplier(values.Size));
    }

    public override void LateFrameTick()
    {
        // The player is null until OnStarted has run.
        if (player is null || recipe is null || player.mushroomBonus == bonusMushroom)
        {
            return;
        }
        bonusMushroom = player.mushroomBonus;
        var values = Base();
        SetDamage(bulletDamageMod.ModifyMultiplier(values.Damage), values.Id);
        orbital.rotationSpeed = projectileSpeed.ModifyMultiplier(values.Speed) * 10;
        Tweens.Scale(Object, projectileSizeMod.ModifyMultiplier(values.Size), 0.3f); // the mushroom is a part of the stat
    }

    public override void OnDestroyed()
    {
        // Without stats nothing was subscribed, and the getters below would fail. With them, the
        // player's stats would keep calling a destroyed weapon if it stayed subscribed.
        if (stats is not null)
        {
            bulletDamageMod.ChangedEvent -= OnDamageChanged;
            projectileSizeMod.ChangedEvent -= OnSizeChanged;
        }
    }
}
