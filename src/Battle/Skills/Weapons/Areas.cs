/*
 * Deals periodic damage in a circle and wraps such circles in player weapons. DamageBurn does the
 * work on each physics tick: it queries the arena, filters the result, advances a timer on each
 * target's Health and calls OnTick after a hit, where SupersonicSpeaker adds its slow. The
 * projectile classes do no damage themselves; they pass damage, interval and scale to a DamageBurn
 * fetched from their own object. AuraProjectile takes these from the recipe in SetUpPrivateData,
 * then recalculates them when the player's stats or mushroom bonus change.
 */
namespace AshBastion.Game;

/// <summary>Hurts everyone in a circle, each at once and then in an even rhythm.</summary>
public class DamageBurn : Component
{
    public string hitTag = Tags.Enemy;
    public float damage;
    public float interval = 1;      // seconds
    public Color _color = Color.White;
    public int IDForCalculateTotalDamage;
    /// <summary>
    /// Radius before scaling: at a world scale of 3, 0.5 reaches 1.5.
    /// </summary>
    public float radiusTrigger = 0.5f;

    readonly List<SceneObject> _healths = new(16);   // inside
    /// <summary>
    /// Holds the last query result, which subclasses may read after the base tick.
    /// </summary>
    protected readonly List<SceneObject> found = [];

    public void SetValue(float dmg, float i, int skillID)
    {
        damage = dmg;
        interval = i;
        IDForCalculateTotalDamage = skillID;
    }

    public override void PhysicsTick()
    {
        if (Arena.Enemies is not { } enemies || Arena.Player is not { } player)
        {
            return;
        }
        float bossR = player.isBossSpawning ? enemies.bossRadius : 0;
        float r = radiusTrigger * Math.Abs(Object.WorldScale.X);
        // The query uses the widest reach, so the loop must measure again for each target. With r
        // = 2 and bossR = 3 it asks for 5; an ordinary enemy at distance 4 is then skipped, while
        // a boss there is hit.
        if (!enemies.GetArenaAI(Position2, bossR + r, false, found))
        {
            return;
        }
        _healths.KeepOnly(found);
        for (int i = 0; i < found.Count; i++)
        {
            var o = found[i];
            float reach = o.Tag.Contains(Tags.Boss, StringComparison.Ordinal) ? bossR + r : r;
            // && binds tighter than ||: a target is skipped if it is too far, if neither its tag
            // nor Hurts accepts it, or if it has no Health.
            if (Vector2.DistanceSquared(o.Position2, Position2) > reach * reach
                || !o.Tag.Contains(hitTag, StringComparison.Ordinal) && !Hurts(o) || o.Get<Health>() is not { } health)
            {
                continue;
            }
            if (!_healths.Contains(o))
            {
                // A newcomer starts with a full timer, so the step added below makes it due at
                // once.
                health.timeBurnInterval = interval;
                _healths.Add(o);
            }
            health.timeBurnInterval += Time.Step;
            if (health.timeBurnInterval < interval)
            {
                continue;
            }
            // Subtracting instead of zeroing carries the overshoot into the next round. With
            // interval 1 and a step of 0.25, a newcomer reaches 1.25, is hit and keeps 0.25, so
            // the next hit comes three ticks later.
            health.timeBurnInterval -= interval;
            health.HPChange(-damage, _color);
            Arena.Credit(IDForCalculateTotalDamage, damage);
            OnTick(o);
        }
    }

    /// <summary>What it hurts beside those with the right tag: the fence of a boss fight.</summary>
    protected virtual bool Hurts(SceneObject o) => o.Tag == Tags.Fence;

    protected virtual void OnTick(SceneObject target) { }
}

/// <summary>Slows whom it hurts, as long as they stay.</summary>
public sealed class SupersonicSpeaker : DamageBurn
{
    const float Slow = 0.3f;

    /// <summary>
    /// Those slowed by this area, each listed once so that every AddSlow is matched by one Release.
    /// </summary>
    readonly List<SceneObject> _list = [];

    protected override bool Hurts(SceneObject o) => false;

    protected override void OnTick(SceneObject target)
    {
        if (!_list.Contains(target) && target.Tag != Tags.Boss && target.Get<MoveComponent2D>() is { } body)
        {
            body.AddSlow(Slow);
            _list.Add(target);
        }
    }

    public override void PhysicsTick()
    {
        // The base tick can return before it queries; without this, targets from an earlier tick
        // would still count as present and stay slowed.
        found.Clear();
        base.PhysicsTick();
        // Runs backwards because RemoveAt shifts the later entries.
        for (int i = _list.Count - 1; i >= 0; i--)
        {
            if (!found.Contains(_list[i]))
            {
                Release(_list[i]);
                _list.RemoveAt(i);
            }
        }
    }

    /// <summary>
    /// Once ticks stop, nothing else would lift the slows still held.
    /// </summary>
    public override void OnDeactivated()
    {
        foreach (var target in _list)
        {
            Release(target);
        }
        _list.Clear();
    }

    static void Release(SceneObject target)
    {
        // A body that was given back to its pool has shed its slows already.
        if (target.OrNone() is { ActiveInHierarchy: true } alive && alive.Get<MoveComponent2D>() is { } body)
        {
            body.RemoveSlow(Slow);
        }
    }
}

/// <summary>
/// An area that stays round the player and follows his strength: the aura of the guitar and of the speaker that it
/// grows into.
/// </summary>
public abstract class AuraProjectile : Projectile
{
    DamageBurn? area;
    PlayerController? player;
    float bonusMushroom;

    protected DamageBurn PersistentHarm => area ??= Get<DamageBurn>()!;
    protected SkillData? Skill { get; private set; }

    /// <summary>Damage, size and rhythm as configured.</summary>
    protected abstract (float Damage, float Size, float Interval) Values { get; }

    public override void SetUpPrivateData(ProjectileRecipe recipe, Vector2 direction, Vector3 position)
    {
        base.SetUpPrivateData(recipe, direction, position);
        Skill = recipe.originalData;
        // DamageBurn multiplies its radius by the world scale, so this also sets the reach of the
        // damage.
        Object.LocalScale = new Vector3(recipe.size);
        PersistentHarm.SetValue(recipe.damage, recipe.interval, recipe.idSkill);
    }

    public override void OnStarted()
    {
        player = Arena.Player!;
        player.stats[StatType.BulletDamage].ChangedEvent += OnDamageChanged;
        player.stats[StatType.ProjectileSize].ChangedEvent += OnSizeChanged;
        bonusMushroom = player.mushroomBonus;
    }

    public override void PhysicsTick() { } // the area hurts, the shot itself does not

    void OnDamageChanged(object? sender, EventArgs e)
    {
        // Until SetUpPrivateData has stored a skill, Values has nothing to read.
        if (Skill is not null)
        {
            var values = Values;
            PersistentHarm.SetValue(player!.stats[StatType.BulletDamage].ModifyMultiplier(values.Damage), values.Interval, Skill.id);
        }
    }

    /// <summary>
    /// Needs both player and Skill; callers check Skill, and player is set before the events are
    /// subscribed.
    /// </summary>
    float Size => player!.stats[StatType.ProjectileSize].ModifyMultiplier(Values.Size);

    void OnSizeChanged(object? sender, EventArgs e)
    {
        if (Skill is not null)
        {
            Object.LocalScale = new Vector3(Size);
        }
    }

    public override void LateFrameTick()
    {
        // The mushroom bonus is polled against the last value seen, and a change refreshes size
        // and damage together.
        if (player is null || Skill is null || player.mushroomBonus == bonusMushroom)
        {
            return;
        }
        bonusMushroom = player.mushroomBonus;
        Tweens.Scale(Object, Size, 0.3f);
        OnDamageChanged(null, EventArgs.Empty);
    }

    public override void OnDestroyed()
    {
        // The player's stats would otherwise keep calling this object after its end. player is
        // still null if OnStarted never ran.
        if (player is not null)
        {
            player.stats[StatType.BulletDamage].ChangedEvent -= OnDamageChanged;
            player.stats[StatType.ProjectileSize].ChangedEvent -= OnSizeChanged;
        }
    }
}

public sealed class ElectricGuitar : AuraProjectile
{
    protected override (float, float, float) Values
    {
        get
        {
            var skill = (ActiveSkill)Skill!;
            // Levels count from 1 and are clamped to the list: with five entries, level 1 reads
            // index 0 and level 7 reads index 4. The list must not be empty, since Clamp throws
            // when its maximum is below its minimum.
            float At(List<float> list) => list[Math.Clamp(skill.currentLevel - 1, 0, list.Count - 1)];
            return (At(skill.listDamageMultiplier), At(skill.listBulletSize), At(skill.listInterval));
        }
    }
}

public sealed class SupersonicSpeakerProjectile : AuraProjectile
{
    protected override (float, float, float) Values
    {
        get
        {
            // An EvoSkill has single values, so no level is looked up; any other skill type fails
            // at this cast.
            var skill = (EvoSkill)Skill!;
            return (skill.damageMultiplier, skill.bulletSize, skill.interval);
        }
    }
}

/// <summary>The burning ring of a necklace: it keeps the values with which it was set up.</summary>
public sealed class RadiatorNecklaceExcellentSkill : Projectile
{
    DamageBurn? _persistentHarm;

    public DamageBurn PersistentHarm => _persistentHarm ??= Get<DamageBurn>()!;

    public override void SetUpPrivateData(ProjectileRecipe recipe, Vector2 direction, Vector3 position)
    {
        base.SetUpPrivateData(recipe, direction, position);
        Object.LocalScale = new Vector3(recipe.size);
        // The only place where the values are passed on; no stat events are subscribed here.
        PersistentHarm.SetValue(recipe.damage, recipe.interval, recipe.idSkill);
    }

    public override void PhysicsTick() { }
}
