namespace AshBastion.Game;

/// <summary>Blasts that skills leave behind.</summary>
static class Blasts
{
    /// <summary>Shots that are switched off because the battle ends must not go off.</summary>
    public static bool MayGoOff => !Scenes.IsChanging && !App.IsQuitting && ObjectPooler.SharedInstance != null;

    public static void At(string poolTag, Vector2 place, Vector3 scale, float damage, int skill)
    {
        if (ObjectPooler.SharedInstance.OrNone()?.GetPooledObject(poolTag) is not { } blast)
        {
            return;
        }
        if (blast.GetInChildren<Harmful>(true) is { } harm)
        {
            harm.damageAmount = damage;
            harm.IDForCalculateTotalDamage = skill;
        }
        blast.Position2 = place;
        blast.LocalScale = scale;
        blast.SetActive(true);
    }
}

/// <summary>A shot whose damage lies in what it leaves behind.</summary>
public abstract class LoadedProjectile : Projectile
{
    protected int _damage;
    protected Vector3 _explosionSize = Vector3.One;
    protected ProjectileRecipe? _projectileRecipe;

    public override float damage { get => _damage; set => _damage = (int)MathF.Floor(value); }

    /// <summary>Whose damage it is.</summary>
    protected int Skill => _projectileRecipe?.originalData?.id ?? _projectileRecipe?.idSkill ?? 0;

    public override void SetExplosionSize(float size) => _explosionSize = new Vector3(size);

    public override void SetUpPrivateData(ProjectileRecipe recipe, Vector2 direction, Vector3 position)
    {
        base.SetUpPrivateData(recipe, direction, position);
        _projectileRecipe = recipe;
    }
}

/// <summary>Goes off wherever it ends, whatever ends it.</summary>
public abstract class BurstingProjectile : LoadedProjectile
{
    bool _initialized;      // a fresh copy in its pool has nothing to leave

    public override void OnStarted()
    {
        base.OnStarted();
        _initialized = true;
    }

    public override void OnDeactivated()
    {
        base.OnDeactivated();
        if (_initialized && Blasts.MayGoOff)
        {
            SpawnExplosive();
        }
    }

    public abstract void SpawnExplosive();
}

/// <summary>Hurts what it hits and leaves an explosion wherever it ends.</summary>
public class ExplosiveProjectile : BurstingProjectile
{
    public string explosionOPTag = "";

    /// <summary>Where the explosion begins: the head of the rocket.</summary>
    public SceneObject? posSpawnExplosive;

    public override void SetSize(float size)
    {
        _explosionSize = new Vector3(size, size, 1);
        base.SetSize(size);
    }

    public override void OnTriggerTarget(SceneObject target)
    {
        if (!target.Tag.Contains(hitTag, StringComparison.Ordinal) || target.Tag == Tags.Fence)
        {
            return;
        }
        this.PostNotification(ImpactEvent, target);
        var health = target.Get<Health>();
        float before = health?.HP ?? 0;
        DealContactDamage(health, target);
        if (piercing > 0)
        {
            piercing--;
            if (!FliesOn(before))
            {
                Object.SetActive(false);
            }
        }
        else if (bounce > 0)
        {
            bounce--;
            vector = Edges.OffEnemy(Object, vector);
        }
        else
        {
            Object.SetActive(false);
        }
    }

    public override void PhysicsTick()
    {
        base.PhysicsTick();
        // What misses goes off at the wall, not among the houses behind it.
        if (Object.ActiveSelf && EndsAtWall.Walls() is var (low, high) && Vector2.Clamp(Position2, low, high) != Position2)
        {
            Object.SetActive(false);
        }
    }

    /// <summary>Whether a hit that costs piercing lets it through.</summary>
    protected virtual bool FliesOn(float healthBefore) => true;

    public void DealContactDamage(Health? health, SceneObject other)
    {
        if (health is null)
        {
            return;
        }
        health.HPChange(-_damage);
        SkillGenerator.Instance.OrNone()?.AddSkillDamage(Skill, _damage);
        if (health.isDead)
        {
            this.PostNotification(KillEvent, other);
        }
    }

    public override void SpawnExplosive()
    {
        Arena.Play(SoundName.Rocket_Explode, Position2);
        Blasts.At(explosionOPTag, (posSpawnExplosive ?? Object).Position2, _explosionSize, _damage, Skill);
    }
}

/// <summary>Bites through what it kills and goes off on what it does not.</summary>
public sealed class SharkmawRocketProjectile : ExplosiveProjectile
{
    protected override bool FliesOn(float healthBefore) => healthBefore <= _damage;
}

/// <summary>Flies an arc to a marked place and goes off there.</summary>
public sealed class MissileProjectile : LoadedProjectile
{
    public string explosionOPTag = "";
    public string missileTargetTag = "";

    /// <summary>Where to fly; zero lets it choose a place ahead of the player.</summary>
    public Vector2 Target { get; set; }

    SceneObject? currentMissileTarget;
    Vector2 from, bend, to;         // of its arc
    Action<float>? fly;
    Action? land;

    public override void SetUpPrivateData(ProjectileRecipe recipe, Vector2 direction, Vector3 position)
    {
        base.SetUpPrivateData(recipe, direction, position);
        MoveToDirection(recipe, direction.Unit());
    }

    public void MoveToDirection(ProjectileRecipe recipe, Vector2 u)
    {
        from = Position2;
        var player = AIController.SharedInstance!.Player;
        to = Target != Vector2.Zero ? Target : Inside(player, player.Position2 + u * Rng.Range(4f, 6f));
        float side = Rng.Range(0, 2) == 0 ? -1 : 1;
        bend = from + u * Rng.Range(0f, 3f) + side * new Vector2(u.Y, -u.X);
        float time = 3 / Math.Max(recipe.projectileSpeed, 0.01f);
        vector = Vector2.Zero; // the arc alone moves it
        Tweens.Cancel(Object);
        SpawnMissileTarget(to, time);
        Tweens.Value(Object, 0, 1, time, fly ??= Fly).SetEase(Ease.Linear).OnComplete(land ??= SpawnExplosive);
    }

    static Vector2 Inside(PlayerController player, Vector2 place) => player.ClampInsideAreaLimit(place.X, place.Y);

    /// <summary>A cubic curve with both control points in one place.</summary>
    void Fly(float t)
    {
        float s = 1 - t;
        Position2 = s * s * s * from + 3 * s * t * bend + t * t * t * to;
        var ahead = 3 * (s * s * (bend - from) + t * t * (to - bend));
        if (ahead.LengthSquared() > 1e-6f)
        {
            Object.Rotation = ahead.Angle();
        }
    }

    public override void PhysicsTick() { } // it flies over their heads

    public void SpawnMissileTarget(Vector2 target, float fadeTime)
    {
        currentMissileTarget = ObjectPooler.SharedInstance.OrNone()?.GetPooledObject(missileTargetTag);
        if (currentMissileTarget is not { } marker)
        {
            return;
        }
        marker.Position2 = target;
        marker.LocalScale = new Vector3(1.5f);
        marker.SetActive(true);
        Tweens.Scale(marker, 0.75f, fadeTime).SetDelay(fadeTime / 2);
    }

    void SpawnExplosive()
    {
        Arena.Play(SoundName.Rocket_Explode, Position2);
        Blasts.At(explosionOPTag, Position2, _explosionSize, _damage, Skill);
        Object.SetActive(false);
    }

    public override void OnDeactivated()
    {
        base.OnDeactivated();
        currentMissileTarget.OrNone()?.SetActive(false);
        currentMissileTarget = null;
    }
}

/// <summary>A bottle that breaks after a second and leaves a pool on the ground.</summary>
public sealed class MolotovProjectile : BurstingProjectile
{
    const float Flight = 1, Fade = 0.5f;   // seconds

    public string explosionOPTag = "";
    public SoundName soundName;

    public override void SetSize(float size)
    {
        _explosionSize = new Vector3(size);
        base.SetSize(size);
    }

    public override void SetLifeTime(float value) => base.SetLifeTime(Flight);

    public override void SpawnExplosive()
    {
        if (_projectileRecipe is not { } recipe || Arena.Player is not { playerHealth.isDead: false })
        {
            return;
        }
        AudioManager.Instance.PlaySound(soundName);
        if (ObjectPooler.SharedInstance!.GetPooledObject(explosionOPTag) is not { } pool || pool.Get<MolotovBurn>() is not { } burn)
        {
            return;
        }
        burn.checkGadgetSkill = isGadgetSkill;
        burn.SetValue(_damage, recipe.interval, Skill);
        pool.Position2 = Position2;
        pool.LocalScale = _explosionSize;
        pool.Get<TimeToLive>()?.SetLifeTime(recipe.lifeTimeDuration + MolotovBurn.Afterglow);
        pool.SetActive(true);
        burn.timeOpacity = recipe.lifeTimeDuration - Fade;
        burn.ColorOpacity();
    }
}

/// <summary>Throws spikes to all sides but down, one step round with every throw.</summary>
public sealed class SkillCaltrops : Component
{
    const int Directions = 7;

    /// <summary>Record with the values of the spikes.</summary>
    public int record;

    public Shooter shooter = null!;
    public SoundName soundName;
    public string spikeTemplate = "Weapons/CaltropsSpike";

    EvoSkill? skillData;
    float _timer;
    int numberShot;

    public override void OnStarted()
    {
        skillData = SkillGenerator.Instance.OrNone()?.GetEvolution(record);
        numberShot = 0;
        ObjectPooler.SharedInstance.OrNone()?.AddObject("CaltropsSpike", spikeTemplate, 30, true);
    }

    public override void FrameTick()
    {
        if (skillData is null || Time.Scale == 0)
        {
            return;
        }
        float cooldown = Math.Max(0.05f, skillData.cooldown);
        _timer += Time.Delta;
        if (_timer < cooldown)
        {
            return;
        }
        _timer -= cooldown;
        numberShot = (numberShot + 1) % Directions;
        var recipe = Waves.Recipe(skillData, "CaltropsSpike");
        recipe.areaSize = 0;
        shooter.Shoot(recipe, new Vector2(-1, 0).Rotated(45 - 45 * numberShot), 1, 0, 0);
        AudioManager.Instance.PlaySound(soundName);
    }
}
