/*
 * Changes how the player's fight goes for as long as the component's object lives. Some types
 * listen for a notification (a projectile's impact or kill, a thunder hit) and act on the shot or
 * on the Health that was hit. Others raise player stats through signed multiplier bonuses, where
 * an effect is taken back by adding the same amount with the opposite sign. Such a bonus only
 * cancels out if its size fields stay unchanged between the two calls and the calls stay paired.
 */
namespace AshBastion.Game;

// Effects that come with templates placed under the player.

/// <summary>The player's bullets finish off who is nearly dead.</summary>
public sealed class AutoKillBelowHP : BattleListener
{
    /// <summary>
    /// A fraction of maxHP in spite of the name: 0.2 catches a target that has 20 of 100 HP left.
    /// </summary>
    public float autoKillPercent;

    protected override string Notification => Projectile.ImpactEvent;

    protected override void OnNotified(object? sender, object? argument)
    {
        // HP of 0 is left out so that a target already at zero isn't killed again, and maxHP above
        // 0 keeps the division valid.
        if (HitBy(Tags.PlayerShot, sender, argument)?.Get<Health>() is { HP: not 0, maxHP: > 0 } health
            && autoKillPercent >= health.HP / health.maxHP)
        {
            health.AutoKill(true);
        }
    }
}

/// <summary>Faster while the shield is up.</summary>
public sealed class BuffDuringHolyShield : Component
{
    /// <summary>
    /// Added when the shield comes up and subtracted when it blocks, so a change in between would
    /// leave a remainder in the stats.
    /// </summary>
    public float reloadRateMulti, movespeedMulti;
    PlayerController? player;
    PreventDamage? holyShield;

    public override void OnStarted()
    {
        player = GetInParents<PlayerController>();
        holyShield = Object.Root.GetInChildren<PreventDamage>(true);
        if (holyShield is null)
        {
            return;
        }
        holyShield.OnDamagePrevented.Add(Deactivate);
        holyShield.OnCooldownDone.Add(Activate);
        // A shield that is already up gives its bonus now, since its next event will be the block.
        // Without this, the first Deactivate would subtract a bonus that was never added.
        if (holyShield.isActive)
        {
            Activate();
        }
    }

    public override void OnDestroyed()
    {
        holyShield?.OnDamagePrevented.Remove(Deactivate);
        holyShield?.OnCooldownDone.Remove(Activate);
    }

    void Activate() => Change(1);

    void Deactivate() => Change(-1);

    /// <summary>
    /// Takes 1 to add and -1 to take back. A reloadRateMulti of 0.3 adds 0.3 and later -0.3, which
    /// leaves the stat as it was.
    /// </summary>
    void Change(int sign)
    {
        player?.stats[StatType.ReloadRate].AddMultiplierBonus(reloadRateMulti * sign);
        player?.stats[StatType.MoveSpeed].AddMultiplierBonus(movespeedMulti * sign);
    }
}

/// <summary>Bullets that pass through it come out stronger.</summary>
public sealed class BulletEnhanceSummon : Summon
{
    public float overallMultiplier = 1, damageMultiplier = 1, sizeMultiplier = 1;
    public int additionalBounces;
    public bool addBurn;

    public override void OnContact(Collider other)
    {
        if (other.Tag == Tags.PlayerShot && other.Object.Get<Projectile>() is { } shot)
        {
            ModifyProjectile(shot);
        }
    }

    /// <summary>
    /// Works on the shot in place, so the damage and bounce changes pile up if the same shot is
    /// passed in again.
    /// </summary>
    public void ModifyProjectile(Projectile shot)
    {
        shot.damage *= summonDamageMod.Modify(damageMultiplier) * overallMultiplier;
        // Starts from the object's current X scale, not from the former value of size.
        shot.size = shot.Object.LocalScale.X * sizeMultiplier * overallMultiplier;
        // Rounded down to whole bounces: an overallMultiplier of 1.5 with 3 additionalBounces is
        // 4.5 and adds 4.
        shot.bounce += (int)MathF.Floor(overallMultiplier * additionalBounces);
        if (addBurn)
        {
            // An existing burn component is reused and its damage overwritten, so burns don't add
            // up. The base is 3, and an overallMultiplier of 1.5 gives 4.
            shot.Object.GetOrAdd<BurnOnCollision>().burnDamage = (int)MathF.Floor(overallMultiplier * 3);
        }
    }
}

/// <summary>Whoever is near takes more damage.</summary>
public sealed class DamageBoostInRange : Component
{
    public float damageBoost;
    public string hitTag = Tags.Enemy;
    /// <summary>
    /// Holds exactly the targets whose TweakDamageEvent is observed, once per target. The list and
    /// the observers must change together.
    /// </summary>
    readonly List<Health> _targetsInRange = [];

    public override void OnContact(Collider other)
    {
        // The Contains test keeps a repeated contact with the same target from adding a second
        // observer and boosting its damage twice.
        if (other.Object.Is(hitTag) && other.Object.Get<Health>() is { } health && !_targetsInRange.Contains(health))
        {
            this.AddObserver(OnTweakDamge, Health.TweakDamageEvent, health);
            _targetsInRange.Add(health);
        }
    }

    public override void OnContactExit(Collider other)
    {
        // The tag needn't be tested again: Remove only succeeds for a target that OnContact
        // accepted.
        if (other.Object.Get<Health>() is { } health && _targetsInRange.Remove(health))
        {
            this.RemoveObserver(OnTweakDamge, Health.TweakDamageEvent, health);
        }
    }

    /// <summary>
    /// Targets still in range get no exit contact from this, so their observers are removed here.
    /// </summary>
    public override void OnDestroyed()
    {
        foreach (var health in _targetsInRange)
        {
            this.RemoveObserver(OnTweakDamge, Health.TweakDamageEvent, health);
        }
    }

    /// <summary>
    /// The event hands over a list of modifiers, and this appends one to it instead of changing the
    /// damage itself. A damageBoost of 0.25 becomes a factor of 1.25.
    /// </summary>
    void OnTweakDamge(object? sender, object? argument) =>
        ((List<ValueModifier>)argument!).Add(new MultValueModifier(0, 1 + damageBoost));
}

/// <summary>Stronger and faster the longer nothing hurts the player.</summary>
public sealed class DmgAndMSOnNotHurt : PlayerListener<float>
{
    public float damageBoostPerTick, movespeedBoostPerTick, secsPerTick = 1;
    public int maxTicks = 5;
    SpriteTrail? spriteTrail;
    /// <summary>
    /// The number of ticks whose bonus is in the stats now, which is what OnRaised has to take
    /// back.
    /// </summary>
    int _ticks;
    float _timer;

    protected override EventList<float> Source => player.playerHealth.onHurt;

    public override void OnStarted()
    {
        base.OnStarted();
        spriteTrail = player.playerSprite?.GetInChildren<SpriteTrail>(true);
    }

    public override void FrameTick()
    {
        // At maxTicks the condition ends before the addition, so the timer stands still until the
        // player is hurt.
        if (_ticks >= maxTicks || (_timer += Time.Delta) < secsPerTick)
        {
            return;
        }
        // Subtracting keeps the overshoot: at 1.02 with one second per tick, 0.02 counts toward
        // the next tick.
        _timer -= secsPerTick;
        _ticks++;
        Change(1);
        // Whole-number division: with 5 maxTicks the trail shows from the second tick.
        if (_ticks >= maxTicks / 2)
        {
            spriteTrail.OrNone()?.SetEnabled(true);
        }
    }

    protected override void OnRaised(float value)
    {
        // Must come before _ticks is zeroed. After 3 ticks of 0.1 this adds -0.3 in one go.
        Change(-_ticks);
        spriteTrail.OrNone()?.SetEnabled(false);
        (_ticks, _timer) = (0, 0);
    }

    void Change(int ticks)
    {
        player.stats[StatType.BulletDamage].AddMultiplierBonus(damageBoostPerTick * ticks);
        player.stats[StatType.MoveSpeed].AddMultiplierBonus(movespeedBoostPerTick * ticks);
    }
}

/// <summary>The dragon lends bullets a part of its strength.</summary>
public sealed class DragonBonusDamage : BattleListener
{
    public float percentOfDragonsDamage;
    ShootingSummon? _dragon;

    protected override string Notification => Projectile.ImpactEvent;

    /// <summary>
    /// Worked out on each read, so it follows the dragon's baseDamage. A quarter of 50 is 12.5 and
    /// gives 12; without a dragon it is 0.
    /// </summary>
    public int damage => (int)MathF.Floor(percentOfDragonsDamage * (_dragon?.baseDamage ?? 0));

    public override void OnStarted()
    {
        base.OnStarted();
        // Looked up once, so the dragon must already be among the player's children. If there are
        // several, the last one counts.
        _dragon = GetInParents<PlayerController>()?.Object.GetAllInChildren<ShootingSummon>(true).FindLast(s => s.SummonTypeID == "Dragon");
    }

    protected override void OnNotified(object? sender, object? argument)
    {
        if (_dragon is not null)
        {
            HitBy(Tags.PlayerShot, sender, argument)?.Get<Health>()?.HPChange(-damage);
        }
    }
}

/// <summary>Drops something to heal with, again and again.</summary>
public sealed class DropHPOverTime : Component
{
    public float timeToDrop = 30;
    public string hpTemplate = "";

    string Tag => Arena.TagOf(hpTemplate);

    public override void OnStarted()
    {
        // Registers the template under the same tag that Drop spawns by, so it has to come before
        // the routine.
        Arena.Pool?.AddObject(Tag, hpTemplate, 100, true);
        StartRoutine(Drop());
    }

    System.Collections.IEnumerator Drop()
    {
        while (true)
        {
            // Spawning comes before the wait, so the first drop doesn't take timeToDrop to appear.
            Arena.Spawn(Tag, Position2);
            yield return Wait.Seconds(timeToDrop);
        }
    }
}

/// <summary>Of so many strikes of thunder one is stronger, and the next gives a shot back.</summary>
public sealed class ExtraDamageEveryNthThunder : BattleListener
{
    public float damageBonus;
    public int activationThreshold = 3;
    int _counter;
    /// <summary>
    /// Whether the bonus is in damageMod now, so that it is only taken back after it was added.
    /// </summary>
    bool raised;

    protected override string Notification => ThunderGenerator.ThunderHitEvent;

    /// <summary>
    /// With a threshold of 3, the second hit adds the bonus and the third removes it, gives one
    /// round and starts the count again. With a threshold of 1 the first branch is never reached,
    /// so each hit gives a round and there is no bonus.
    /// </summary>
    protected override void OnNotified(object? sender, object? argument)
    {
        _counter++;
        if (_counter == activationThreshold - 1)
        {
            raised = true;
            ThunderGenerator.SharedInstance.damageMod.AddMultiplierBonus(damageBonus);
        }
        else if (_counter >= activationThreshold)
        {
            _counter = 0;
            if (raised)
            {
                raised = false;
                ThunderGenerator.SharedInstance.damageMod.AddMultiplierBonus(-damageBonus);
            }
            Object.Parent?.GetInChildren<Ammo>()?.GainAmmo(1);
        }
    }
}

/// <summary>
/// Takes a fixed amount of HP from whoever a player's shot hits, as a health change of its own.
/// HitBy gives null for other impacts, and then nothing happens.
/// </summary>
public sealed class FlatDamageUp : BattleListener
{
    public int damage;

    protected override string Notification => Projectile.ImpactEvent;

    protected override void OnNotified(object? sender, object? argument) =>
        HitBy(Tags.PlayerShot, sender, argument)?.Get<Health>()?.HPChange(-damage);
}

/// <summary>A shot that kills flies on.</summary>
public sealed class PierceOnKill : BattleListener
{
    protected override string Notification => Projectile.KillEvent;

    protected override void OnNotified(object? sender, object? argument)
    {
        // The notification may carry the killed object itself or one of its components, and both
        // lead to the same object.
        var killed = argument as SceneObject ?? (argument as Component)?.Object;
        if (killed?.Tag == Tags.Enemy && sender is Projectile shot)
        {
            shot.piercing++;
        }
    }
}

/// <summary>Collects pieces until there is a halo.</summary>
public sealed class GuardianHalo : Component
{
    public int piecesRequired = 3;
    public string haloTemplate = "";
    public SceneObject? haloSpriteObj;
    /// <summary>
    /// Starts at 1, so the component itself stands for the first piece: with 3 required, the second
    /// CollectPiece call makes the halo.
    /// </summary>
    int counter = 1;

    public void CollectPiece()
    {
        if (++counter >= piecesRequired && Templates.Make(haloTemplate) is { } halo)
        {
            // Placed before it is activated, 1.5 lower on Y than this object.
            halo.Position2 = Position2 - new Vector2(0, 1.5f);
            halo.SetActive(true);
        }
    }

    public void ActivateSprite() => haloSpriteObj.OrNone()?.SetActive(true);
}

public sealed class StartHalfHP : Component
{
    public override void OnStarted()
    {
        if (GetInParents<PlayerController>()?.playerHealth is { } health)
        {
            // Half of the maximum, not of the current HP: at 100 of 100 the player begins with 50.
            health.HPChange(-(health.maxHP / 2));
        }
    }
}
