/*
 * Implements equipment powers as subclasses of EquipmentEffect or TimedEffect. Init hooks handlers
 * to events of the gun, the player or his Health through Hear, while powers that measure time
 * themselves count it in FrameTick or PhysicsTick. What a power shows or shoots through must be in
 * its public fields before Init runs. In ReduceProjectileDamageOnPlayer, StatUpOnPickup and
 * RevivePlayerOnDeath, Gathered holds the progress so far, and Init works out from it what is
 * already used up or earned. A bonus that is meant to end has to be taken back with the very value
 * that was added.
 */
using System.Collections;

namespace AshBastion.Game;

// Powers of equipment that answer to hits, shots, the player's health, his steps, meat and revivals.

/// <summary>A hit may kill an ordinary enemy at once.</summary>
public sealed class AutoKill : EquipmentEffect
{
    /// <summary>
    /// A share from 0 to 1 and not a percentage: 0.05 lets about one hit in twenty kill.
    /// </summary>
    public float autoKillPercent;

    public override void Init() => Hear(Projectile.ImpactEvent, (sender, argument) =>
    {
        // The whip is asked about only when the hit was no player's shot. After the roll, a target
        // passes only if it is a Mob with hit points left, so elites and bosses are spared and a
        // body already at 0 is not killed again.
        if ((BattleListener.HitBy(Tags.PlayerShot, sender, argument) ?? BattleListener.HitBy(Tags.Whip, sender, argument)) is not { } target || Rng.Value >= autoKillPercent
            || target.Get<AIComponent>() is not { enemyType: EnemyType.Mob } || target.Get<Health>() is not { HP: not 0 } health)
        {
            return;
        }
        // Read before the kill, so that the popup does not depend on what dying does to the body.
        var place = target.Position2;
        health.AutoKill(true);
        Arena.Spawn("CritPopup", place + new Vector2(Rng.Range(-0.5f, 0.5f), Rng.Range(-0.5f, 0.5f)));
    });
}

/// <summary>Each blow of the blade sends a wave.</summary>
public sealed class TriggerKatana : EquipmentEffect
{
    const int Pooled = 100;

    public Shooter _shooter = null!;

    public override void Init()
    {
        foreach (string name in new[] { "PulseBlast", "PulseBlastEvo" })
        {
            // A wave without a template is skipped, so the pool is never asked to make a hundred
            // copies of something that does not exist.
            if (Templates.Has(ResourcesFolderPath.FOLDER_WEAPONS + name))
            {
                Arena.Pool?.AddObject(name, ResourcesFolderPath.FOLDER_WEAPONS + name, Pooled, true);
            }
        }
        var gun = player.gun;
        Hear(gun.OnShoot, () =>
        {
            // The wave starts from the gun's own recipe at the moment of the shot, so it follows
            // the weapon's present values. It then takes half the damage and three times the
            // lifetime: 40 damage for 0.5 seconds becomes 20 for 1.5.
            var recipe = gun.GetProjectileRecipe();
            recipe.objectPoolTag = gun.Kind.Wave;
            recipe.damage *= 0.5f;
            recipe.lifeTimeDuration *= 3;
            _shooter.Shoot(recipe, gun.vectorKatana, 1, 0, 0);
        });
    }
}

/// <summary>Every so many shots a volley to all sides.</summary>
public sealed class TriggerOnAttacks : EquipmentEffect
{
    /// <summary>
    /// Seconds: Pause lies between the volleys of two neighbouring directions, Echo between a
    /// volley and its repetition.
    /// </summary>
    const float Pause = 0.2f, Echo = 0.3f;
    const string Wave = "PulseBlast";

    /// <summary>
    /// The volley goes off one shot before the cycle is full, so shotsPerBuff has to be at least 2;
    /// with 1 the counter would go back to 0 without ever meeting the firing case.
    /// </summary>
    public int numOfBullets = 4, shotsPerBuff = 8;
    public Shooter _shooter = null!;
    int _counter;

    public override void Init()
    {
        Arena.Pool?.AddObject(Wave, ResourcesFolderPath.FOLDER_WEAPONS + Wave, 8, true);
        Hear(player.gun.OnShoot, Count);
    }

    /// <summary>
    /// With a cycle of 8, the seventh shot starts the volleys and the eighth only sets the counter
    /// back to 0, so the volleys come at shots 7, 15, 23 and so on.
    /// </summary>
    void Count()
    {
        var gun = player.gun;
        bool neons = gun.Kind.Pattern == GunPattern.TwinCuts;
        if (neons)
        {
            // Set at each shot, since the gun is looked up anew each time. If the cycle shrinks
            // while the counter already stands at 7, the next count of 8 still meets the >= below
            // and resets.
            shotsPerBuff = 7;
        }
        _counter++;
        if (_counter == shotsPerBuff - 1)
        {
            var facing = player.lastDirection;
            // Turns the signs of the facing into a multiple of 90 degrees, so that the first
            // volley depends on the quarter the player looks to. A zero counts as negative: facing
            // (1, 0) gives 90, and (0, 1) gives 270.
            float quarter = facing.X > 0 ? facing.Y > 0 ? 0 : 90 : facing.Y > 0 ? 270 : 180;
            float first = neons || gun.weaponLevel > 1 ? -45 : -67.5f;
            for (int i = 0; i < numOfBullets; i++)
            {
                // With four bullets, first = -45 and quarter = 90, the angles are -135, -225, -315
                // and -405, a full circle in steps of 90. They start after 0, 0.2, 0.4 and 0.6
                // seconds.
                StartRoutine(Volley(Vector2.UnitY.Rotated(first - 90 * i - quarter), Pause * i, neons));
            }
        }
        else if (_counter >= shotsPerBuff)
        {
            _counter = 0;
        }
    }

    /// <summary>
    /// Only the direction is fixed when the routine starts. Fire reads the gun and its recipe when
    /// the wait is over, so a change of weapon in between already counts.
    /// </summary>
    IEnumerator Volley(Vector2 way, float delay, bool twice)
    {
        yield return Wait.Seconds(delay);
        Fire(way);
        yield return Wait.Seconds(Echo);
        if (twice)
        {
            Fire(way);
        }
    }

    /// <summary>
    /// Adapts the gun's recipe to its pattern, because the number of shots, and for some patterns
    /// the projectile itself, cannot be taken over as they are.
    /// </summary>
    void Fire(Vector2 way)
    {
        var gun = player.gun;
        var recipe = gun.GetProjectileRecipe();
        int shots = 1; // for most guns the record's count is the magazine
        switch (gun.Kind.Pattern)
        {
            case GunPattern.Fan or GunPattern.Cuts:
                shots = gun.numOfProjectiles;
                break;
            case GunPattern.TwinCuts:
                shots = WeaponShooter.Neons;
                break;
            case GunPattern.Lash: // a lash hangs on the hand; what flies is the air that it strikes
                (recipe.objectPoolTag, recipe.projectileSpeed, recipe.lifeTimeDuration) = (Wave, 10, 0.4f);
                break;
            case GunPattern.Hole:
                // A shell is thrown by its own method from this effect's position, so this case
                // returns and leaves out the shooter below.
                WeaponShooter.ThrowShell(recipe, way, Position);
                return;
        }
        _shooter.Shoot(recipe, way, shots, 45, 0);
    }
}

/// <summary>Who hurts the player gets a ring of radiation.</summary>
public sealed class GainRadiationRingOnDamage : EquipmentEffect
{
    public float radius = 3, cooldown = 3;
    public bool isKnockback;
    public SceneObject? radiatorRingObject;
    public float damageMultiple = 10, knockbackForce = 3.2f;
    /// <summary>
    /// True from a pulse until its cooldown is over; hurts in that time are ignored and not saved
    /// up.
    /// </summary>
    bool isActive;

    public override void Init()
    {
        radiatorRingObject.OrNone()?.SetActive(false);
        Replace<GainRadiationRingOnDamage>();
        Hear(Health.onHurt, _ => Pulse());
    }

    void Pulse()
    {
        // Without a living ring there is no damage either, and the lock stays open because it is
        // set only after this test.
        if (!radiatorRingObject.Alive() || isActive)
        {
            return;
        }
        isActive = true;
        // Worked out at each pulse, so stats gained during the battle count. The multiple goes
        // through the damage stat first, and the radiation bonus multiplies the result.
        float reach = Sized(radius), damage = Stats[StatType.BulletDamage].ModifyMultiplier(damageMultiple) * player.radiationBuffDamage;
        Flash(radiatorRingObject, reach);
        ForAround(Position2, reach, o =>
        {
            o.Get<Health>()?.HPChange(-damage);
            if (isKnockback)
            {
                Arena.PushAway(o, knockbackForce);
            }
        });
        // The reload stat changes this pause too, so what quickens the gun also quickens the ring.
        this.StartDelayMethod(Stats[StatType.ReloadRate].ModifyMultiplier(cooldown), () => isActive = false);
    }
}

/// <summary>What heals the player hurts those around him.</summary>
public sealed class GainRadiationRingOnHeal : EquipmentEffect
{
    public float radius = 3;
    public SceneObject? radiatorRingObject;
    public float damageMultiple = 16;

    public override void Init()
    {
        radiatorRingObject.OrNone()?.SetActive(false);
        Hear(Health.onHeal, heal =>
        {
            if (!radiatorRingObject.Alive())
            {
                return;
            }
            // The range bonus goes into the reach itself, so the ring that is shown and the circle
            // that hurts stay equally large.
            float reach = Sized(radius) * player.radiationBuffRange;
            Flash(radiatorRingObject, reach);
            // The damage grows with the amount healed: a heal of 5 at a multiple of 16 and a
            // radiation bonus of 1 costs each body around 80 hit points.
            ForAround(Position2, reach, o => o.Get<Health>()?.HPChange(-damageMultiple * heal * player.radiationBuffDamage));
        });
    }
}

/// <summary>A hurt makes the player invincible for a moment, now and then.</summary>
public sealed class InvicibleOnPlayer : EquipmentEffect
{
    public float duration = 1, timerCoolDown = 20;
    public SceneObject? vfxInvicible;
    /// <summary>
    /// Starts far above any usual cooldown, so the first change of health after the first frame can
    /// set the power off without a wait.
    /// </summary>
    float _timer = 9999;
    bool ready;         // the hit points that he begins with are no healing

    public override void Init()
    {
        vfxInvicible.OrNone()?.SetActive(false);
        // The handler does not look at the event's argument; only the ready flag and the cooldown
        // decide.
        Hear(Health.onHealthChange, _ =>
        {
            if (!ready || timerCoolDown >= _timer)
            {
                return;
            }
            // The cooldown runs from the start of the protection: with 1 and 20 seconds, about 19
            // unprotected seconds follow.
            _timer = 0;
            var health = Health;
            health.isInvincible.Flip();
            vfxInvicible.OrNone()?.SetActive(true);
            // The delay runs on the player and not on this effect, so that the end does not hang
            // on the effect. Each Flip needs its UnFlip, or he would stay invincible.
            player.StartDelayMethod(duration, () =>
            {
                health.isInvincible.UnFlip();
                vfxInvicible.OrNone()?.SetActive(false);
            });
        });
    }

    public override void FrameTick()
    {
        _timer += Time.Delta;
        ready = true;
    }
}

/// <summary>After a hurt the next ones hurt less.</summary>
public sealed class ReduceDamageOnPlayer : TimedEffect
{
    public float percenDamageReduce;

    public override void Init()
    {
        base.Init();
        Hear(Health.onHealthChange, _ => Renew());
    }

    /// <summary>
    /// Called with 1 to begin and -1 to end: a value of 0.2 adds -0.2 and later 0.2, which leaves
    /// the stat as it was. The field must therefore not change in between.
    /// </summary>
    protected override void Apply(int sign) => Stats[StatType.ReduceDamage].AddEquipmentBonus(-percenDamageReduce * sign);
}

/// <summary>Softens the first shots that hit, and answers each with a burst.</summary>
public sealed class ReduceProjectileDamageOnPlayer : EquipmentEffect
{
    const float Radius = 4;
    const int ShotsABurst = 3;

    public SceneObject? effect;
    public int numberBulletBlock = 10;
    public float knockbackForce = 3.2f;

    public override void Init()
    {
        effect.OrNone()?.SetActive(false);
        Replace<ReduceProjectileDamageOnPlayer>();
        // Gathered counts the shots already answered, so 10 blocks with 3 used leave 7. The
        // maximum keeps the number from going below 0 when more were counted than this item
        // allows.
        player.numberBulletBlock = Math.Max(0, numberBulletBlock - (int)Gathered);
        Hear(Health.onHurtFromProjectile, () =>
        {
            Gathered++;
            Burst();
        });
    }

    void Burst()
    {
        // While the last burst is still shown no new one starts, though the handler has already
        // counted the hit.
        if (!effect.Alive() || effect.ActiveSelf)
        {
            return;
        }
        float reach = Sized(Radius);
        // The picture is drawn for a reach of 4, so a reach of 6 scales it to 1.5 and it matches
        // the circle that pushes.
        effect.LocalScale = new Vector3(reach / Radius);
        effect.SetActive(true);
        ForAround(Position2, reach, o => Arena.PushAway(o, knockbackForce));
        using var shots = Arena.Touching(Position2, reach);
        int left = ShotsABurst;
        foreach (var shot in shots)
        {
            // The tag is tested first, so other bodies do not use up the allowance. At most three
            // enemy shots vanish, in the order of the list and not by distance.
            if (shot.Tag == Tags.EnemyShot && left-- > 0)
            {
                shot.Object.SetActive(false);
            }
        }
    }
}

/// <summary>Enemies near the player are slow.</summary>
public sealed class AuraSlow : EquipmentEffect
{
    public float radius = 3;
    public string hitTag = Tags.Enemy;
    public float slowPercentage = 0.3f;
    /// <summary>
    /// Whoever carries a slow from this aura. A body is entered once, with one AddSlow, and leaves
    /// through Release, so staying inside for many steps does not pile up slows.
    /// </summary>
    readonly List<SceneObject> _list = [];

    public override void Init()
    {
        Replace<AuraSlow>();
        OnEnd(() =>
        {
            for (int i = _list.Count - 1; i >= 0; i--)
            {
                Release(i);
            }
        });
    }

    public override void PhysicsTick()
    {
        // The absolute value keeps the radius positive when the object is mirrored by a negative X
        // scale.
        using var found = Arena.Around(Position2, radius * Math.Abs(Object.WorldScale.X));
        foreach (var o in found)
        {
            if (o.Tag != Tags.Boss && o.Is(hitTag) && !_list.Contains(o) && o.Get<MoveComponent2D>() is { } move)
            {
                move.AddSlow(slowPercentage);
                _list.Add(o);
            }
        }
        // Runs backwards because Release removes the entry at i; going forwards would skip the one
        // that moves into its place.
        for (int i = _list.Count - 1; i >= 0; i--)
        {
            if (!found.List.Contains(_list[i]))
            {
                Release(i);
            }
        }
    }

    void Release(int i)
    {
        // A body that was given back to its pool has shed its slows already.
        if (_list[i].Alive() && _list[i].ActiveInHierarchy && _list[i].Get<MoveComponent2D>() is { } move)
        {
            move.RemoveSlow(slowPercentage);
        }
        _list.RemoveAt(i);
    }
}

/// <summary>Walking heals.</summary>
public sealed class GainHPOnMove : EquipmentEffect
{
    public float percentageHPGain = 0.05f, duration = 3;
    float timer;

    public override void FrameTick()
    {
        if (player is null || player.moveVec == Vector3.Zero)
        {
            // Any pause in walking starts the count again, so only an unbroken walk longer than
            // the duration heals.
            timer = 0;
            return;
        }
        timer += Time.Delta;
        if (timer > duration)
        {
            timer = 0;
            // Rounded down to whole hit points: 5% of 110 is 5.5 and heals 5, while with 10 at
            // most the 0.5 heals nothing, each at a healing factor of 1.
            Arena.Heal(player, MathF.Floor(percentageHPGain * Health.maxHP * Stats[StatType.HealingEffect].Modify(0)), Position2);
        }
    }
}

/// <summary>Who keeps walking leaves a ring of radiation, or gets faster.</summary>
public sealed class GainRadiationRingOnMove : EquipmentEffect
{
    public string radiantionRingTemplate = "";
    public float timetoLive = 5, duration = 5;
    public bool isUpgrade;
    public float buffTime = 2, moveSpeedChange = 2;
    SceneObject? radiantionObject;
    Routine faster;
    float timer;

    public override void Init()
    {
        // Replacing an older one of the same kind makes this the upgraded form, with the speed
        // bonus cut to 0.5555 of its value, so 2 becomes about 1.11.
        if (Replace<GainRadiationRingOnMove>() is not null)
        {
            isUpgrade = true;
            moveSpeedChange *= 0.5555f;
        }
        if (radiantionRingTemplate.Length > 0)
        {
            radiantionObject = Templates.Make(radiantionRingTemplate);
        }
        OnEnd(() => radiantionObject.OrNone()?.SetActive(false));
    }

    public override void PhysicsTick()
    {
        if (player is null || player.moveVec == Vector3.Zero)
        {
            timer = 0;
            return;
        }
        timer += Time.Step;
        if (timer <= duration)
        {
            return;
        }
        timer = 0;
        if (radiantionObject.Alive())
        {
            // There is one ring, which is laid anew each time; if the last still burns, it moves
            // here.
            RadiationRing.Lay(radiantionObject, player.Position2, player, timetoLive);
        }
        if (isUpgrade)
        {
            // The bonus is added only when no countdown runs. Stopping the old countdown keeps it
            // from taking the bonus away early, and a second time, so one addition meets one
            // subtraction.
            if (!faster.IsRunning)
            {
                Stats[StatType.MoveSpeed].AddFlatBonus(moveSpeedChange);
            }
            faster.Stop(); // he stays as fast, and longer
            faster = StartRoutine(Extensions.Delay(buffTime, () => Stats[StatType.MoveSpeed].AddFlatBonus(-moveSpeedChange)));
        }
    }
}

/// <summary>Standing still hurts.</summary>
public sealed class GetDamageOnIdle : EquipmentEffect
{
    public float percentageHPDamge = 0.02f, duration = 1;
    float timer;

    public override void FrameTick()
    {
        if (player is null || player.moveVec != Vector3.Zero)
        {
            timer = 0;
            return;
        }
        timer += Time.Delta;
        if (timer > duration)
        {
            timer = 0;
            // Rounded down: 2% of 110 costs 2 hit points, and below 50 at most the loss is 0.
            Health.HPChange(-MathF.Floor(percentageHPDamge * Health.maxHP));
            player.playerCollider.SpawnHitBlood();
        }
    }
}

/// <summary>Leaves a trail of fire. Laid in the steps in which it burns: laid with the frames it hurt half as much on a slow machine.</summary>
public sealed class TrailOnMove : EquipmentEffect
{
    public string trailOPTag = "PF_TrailBurn";
    public float cooldown = 0.15f;
    float timer;

    public override void Init()
    {
        // A day's gift and shoes may both leave one. In the same steps, the second would pass over all whom the first has just burnt.
        if (player.Object.GetInChildren<TrailOnMove>(true) != this)
        {
            // Two trails with the same cooldown keep the distance they start with, so two steps of
            // delay hold them apart for the whole battle.
            timer = -2 * Time.Step;
        }
    }

    public override void PhysicsTick()
    {
        if (player is null)
        {
            return;
        }
        // The step that lays a piece adds nothing to the timer; counting goes on with the next
        // one. The player's movement is not asked about here.
        if (timer <= cooldown)
        {
            timer += Time.Step;
            return;
        }
        timer = 0;
        // The timer is already back at 0, so when the pool has nothing to give, this piece is left
        // out and the next try waits a full cooldown.
        if (Arena.Pool?.GetPooledObject(trailOPTag) is not { } piece)
        {
            return;
        }
        piece.Get<TrailBurn>()?.SetValue(BulletDamage, 0.1f);
        piece.LocalScale = new Vector3(0.5f);
        piece.Position2 = player.Position2 - new Vector2(0, 0.25f);
        // Switched on last, when damage, size and place are set, since a pooled piece may still
        // hold those of its last use.
        piece.SetActive(true);
    }
}

/// <summary>Meat makes strong.</summary>
public sealed class StatUpOnPickup : EquipmentEffect
{
    public StatType statType;
    public float percentage = 0.03f, maxPercentage = 0.3f;

    public override void Init()
    {
        // Gives back at once what was gathered before; the handler then adds to the stat and to
        // Gathered in equal steps, so both agree.
        Stats[statType].AddBuffBonus(Gathered);
        Hear(player.onPickup, () =>
        {
            // The 0.01 absorbs rounding: ten steps of 0.03 may add up to slightly less than 0.3
            // and would let an eleventh through. It must stay smaller than one step.
            if (Gathered < maxPercentage - 0.01f)
            {
                Gathered += percentage;
                Stats[statType].AddBuffBonus(percentage);
            }
        });
    }
}

/// <summary>Gives back a life that was lost.</summary>
public sealed class RevivePlayerOnDeath : EquipmentEffect
{
    public int numberRevive = 1;
    public float percentHPOnRevive = 0.3f;
    public StatChange[] statChanges = [];

    public override void Init()
    {
        Replace<RevivePlayerOnDeath>();
        // Gathered counts the revivals already used. They are taken off the number allowed, and
        // the loop below grants their bonuses once more.
        Health.numberRevive = Math.Max(0, numberRevive - (int)Gathered);
        for (int i = 0; i < (int)Gathered; i++)
        {
            Strengthen();
        }
        Hear(Health.onRevive, () =>
        {
            Gathered++;
            // The hit points come from the maximum before Strengthen, so a bonus to maximum health
            // from this revival does not enlarge them.
            player.OnRevival(percentHPOnRevive * Health.maxHP);
            Strengthen();
            RunSnapshot.KeepSoon(); // who leaves now must not find it unused
        });
    }

    void Strengthen()
    {
        foreach (var change in statChanges)
        {
            Stats[change.type].AddEquipmentBonus(change.value);
        }
    }
}

/// <summary>Every revival makes stronger.</summary>
public sealed class StatUpOnPlayerRevive : EquipmentEffect
{
    public StatChange[] statChanges = [];

    public override void Init() => Hear(Health.onRevive, () =>
    {
        // The same changes are added again at each revival, so they pile up.
        foreach (var change in statChanges)
        {
            Stats[change.type].AddEquipmentBonus(change.value);
        }
    });
}
