namespace AshBastion.Game;

/// <summary>The hit points of a fighter, and the one road on which every damage and every heal reaches it.</summary>
/// <remarks>Ticks before everything else: the kind of a hit must be known until the next physics step.</remarks>
[RunOrder(Tick = -1000)]
public sealed class Health : Component
{
    public const string DeathEvent = "Health.DeathEvent";
    public const string TweakDamageEvent = "Health.TweakDamageEvent";

    const int SecondLifeTalent = 8;

    public DamagePopupSpawner? _damagePopupSpawner;

    int _maxHP;

    /// <summary>While held, damage is refused; heals pass.</summary>
    public BoolToggle isInvincible = new(false);

    public readonly EventList<float> onHealthChange = new();
    public readonly EventList<float> onMaxHealthChange = new();

    /// <summary>The change as applied, so a negative number.</summary>
    public readonly EventList<float> onHurt = new();

    public readonly EventList<float> onHeal = new();
    public readonly EventList onDeath = new();
    public readonly EventList onDamagePrevented = new();
    public readonly EventList onRevive = new();
    public readonly EventList<Color> onHurtColor = new();
    public readonly EventList<Color> onDeathColor = new();
    public readonly EventList onHurtFromProjectile = new();

    Action? spawnGoldAction;

    public int numberRevive;

    /// <summary>Tick time kept for the areas that burn this fighter.</summary>
    public float timeBurnInterval;

    public SoundName hurtSound, deadSound;

    /// <summary>Keeps the hit points at the next activation: the fighter only hid for a while.</summary>
    public bool checkLoadHp;

    public bool isBurning, isFromProjectile, isFromCollision;

    /// <summary>The player, until a revival: what heals him in the moment of his death would leave him lying there alive.</summary>
    public bool liesDead;

    bool dying;
    readonly List<Action> lastActions = [];
    AIComponent? ai;
    PlayerCollider? playerCollider;
    bool partsKnown;

    public float HP { get; set; }

    public bool isDead => HP <= 0;

    public int maxHP
    {
        get => _maxHP;
        set
        {
            int old = _maxHP;
            _maxHP = value;
            onMaxHealthChange.Invoke(value);
            if (value > old && !liesDead)
            {
                HP += value - old;
                onHealthChange.Invoke(HP);
                return;
            }
            HP = Math.Clamp(HP, 0, Math.Max(0, value));
            onHealthChange.Invoke(HP);
            if (value <= 0)
            {
                InvokeDeath();
                CountKill();
            }
        }
    }

    public override void OnActivated()
    {
        if (checkLoadHp)
        {
            checkLoadHp = false;
            return;
        }
        HP = maxHP;
        onMaxHealthChange.Invoke(maxHP);
        onHealthChange.Invoke(HP);
        isBurning = false;
        isFromProjectile = false;
    }

    /// <summary>A pooled enemy begins its next life without the callbacks of this one; one that only hides keeps them.</summary>
    public override void OnDeactivated()
    {
        if (!checkLoadHp)
        {
            RemoveDeadAction();
            counted = null;
        }
    }

    public override void PhysicsTick()
    {
        isBurning = false;
        isFromProjectile = false;
        isFromCollision = false;
    }

    /// <summary>A negative change is damage, a positive one a heal. The default colour stands for the white flash.</summary>
    public void HPChange(float change, Color colour = default)
    {
        if (change < 0 && isInvincible.value)
        {
            onDamagePrevented.Invoke();
            return;
        }
        if (change > 0 && liesDead)
        {
            return;
        }
        FindParts();
        if (ai is not null)
        {
            change = ChangeOnEnemy(change);
        }
        if (change < 0 && playerCollider is not null)
        {
            change = DamageOnPlayer(change);
        }
        float final = change.NotifyModifiers(TweakDamageEvent, this);
        float old = HP;
        HP = Math.Clamp(old + final, 0, maxHP);
        // Listeners of the hurt can hurt again; whoever takes the last point decides the death.
        bool killed = old != 0 && HP == 0;
        onHealthChange.Invoke(HP);
        colour = Visible(colour);
        if (change < 0)
        {
            Arena.Play(hurtSound, Position2);
            onHurt.Invoke(final);
            onHurtColor.Invoke(colour);
        }
        else if (change > 0)
        {
            onHeal.Invoke(final);
        }
        if (!killed || HP != 0)
        {
            return;
        }
        if (playerCollider is not null && UseSecondLife())
        {
            return;
        }
        HideSlowMark();
        Arena.Play(deadSound);
        onDeathColor.Invoke(colour);
        InvokeDeath();
        CountKill();
        this.PostNotification(DeathEvent);
    }

    /// <summary>Fire and pits: one of them hurts a fighter in a physics step, not all in which it stands.</summary>
    public void HPBurnChange(float change, Color colour = default)
    {
        isBurning = true;
        HPChange(change, colour);
    }

    public void HPChangeFromCollision(float change, Color colour = default)
    {
        isFromCollision = true;
        HPChange(change, colour);
    }

    /// <summary>For a boss that is hit through one of its parts.</summary>
    public void HpParentChange(float change, Color colour = default)
    {
        if (change < 0 && isInvincible.value)
        {
            onDamagePrevented.Invoke();
            return;
        }
        float old = HP;
        HP = Math.Clamp(old + change.NotifyModifiers(TweakDamageEvent, this), 0, maxHP);
        onHealthChange.Invoke(HP);
        if (old != 0 && HP == 0)
        {
            onDeathColor.Invoke(Visible(colour));
            InvokeDeath();
            CountKill();
            this.PostNotification(DeathEvent);
        }
    }

    public void AutoKill(bool notify)
    {
        if (HP == 0)
        {
            return;
        }
        HideSlowMark();
        HP = 0;
        InvokeDeath();
        onDeathColor.Invoke(Color.White);
        CountKill();
        if (notify)
        {
            this.PostNotification(DeathEvent);
        }
    }

    // What one life brings to its end. Kept apart from the listeners of the template, which stay for all lives.

    public void AddDeadAction(Action action) => lastActions.Add(action);

    public void AddSkillAction(Action action) => lastActions.Add(action);

    public void AddSpawnGold(Action action)
    {
        if (spawnGoldAction is null)
        {
            lastActions.Add(spawnGoldAction = action);
        }
    }

    /// <summary>Takes note that this life has ended, also when it may leave nothing.</summary>
    public Action? counted;

    /// <summary>While the fighter dies they still run to the end: the first listener of his death deactivates him.</summary>
    public void RemoveDeadAction()
    {
        spawnGoldAction = null;
        if (!dying)
        {
            lastActions.Clear();
        }
    }

    void InvokeDeath()
    {
        if (dying)
        {
            return;
        }
        dying = true;
        var count = counted;
        onDeath.Invoke();
        count?.Invoke();
        for (int i = 0; i < lastActions.Count; i++)
        {
            lastActions[i]();
        }
        lastActions.Clear();
        dying = false;
    }

    float ChangeOnEnemy(float change)
    {
        if (ai!.parentBoss.OrNone()?.Get<Health>() is { } parent)
        {
            parent.HpParentChange(change);
        }
        if (Arena.Player is not { } player)
        {
            return change;
        }
        var stats = player.stats;
        if (ai.enemyType == EnemyType.Boss)
        {
            change *= stats[StatType.DamageOnBoss].baseValue;
        }
        else if (ai.enemyType == EnemyType.Elite)
        {
            change *= stats[StatType.DamageOnElite].baseValue;
        }
        bool critical = stats[StatType.CritRate].Modify(0) > Rng.Range(0, 100);
        if (_damagePopupSpawner.Alive())
        {
            _damagePopupSpawner._isCritical = critical;
        }
        if (critical)
        {
            change *= stats[StatType.CritDamage].Modify(0) / 100;
            if (player.bleedOnCrit)
            {
                BurnSystem.SharedInstance.OrNone()?.WhipBurn(Object, (int)stats[StatType.BulletDamage].Modify(0));
            }
        }
        if (player.item_tweakDamageOnEnemyMaxHP && HP == maxHP)
        {
            change *= 1 + player.item_damageUpEnemyOnMaxHP;
        }
        if (player.item_tweakDamageOnEnemyHP && maxHP > 0)
        {
            change *= HP / maxHP * player.item_maxDamageUpEnemyOnHP + 1;
        }
        return change;
    }

    float DamageOnPlayer(float change)
    {
        var player = playerCollider!.playerController;
        var stats = player.stats;
        change = stats[StatType.ReduceDamage].ModifyMultiplier(change + stats[StatType.Armor].talentTree);
        if (isFromProjectile)
        {
            if (player.immuneBulletDamage)
            {
                change = 0;
            }
            else if (player.numberBulletBlock >= 1)
            {
                change *= (10 - player.numberBulletBlock) / 10f;
                player.numberBulletBlock--;
                onHurtFromProjectile.Invoke();
            }
        }
        else if (isFromCollision)
        {
            change = stats[StatType.ReduceCollisionDamage].ModifyMultiplier(change);
        }
        return change >= 0 ? -1 : change; // no hit is free
    }

    bool UseSecondLife()
    {
        var save = SaveSystem.data;
        if (Arena.Enemies is null || save.countSelectSkill_keyEvoLv20 <= 0
            || !GameDataManager.LoginData.evolve.keyEvolve.Contains(SecondLifeTalent))
        {
            return false;
        }
        HP = 1;
        save.countSelectSkill_keyEvoLv20--;
        playerCollider!.playerController.Protect(2, inRealTime: true);
        return true;
    }

    void FindParts()
    {
        if (!partsKnown)
        {
            partsKnown = true;
            ai = Get<AIComponent>();
            playerCollider = Get<PlayerCollider>();
        }
    }

    void HideSlowMark()
    {
        if (Object.Tag != Tags.Boss)
        {
            Get<MoveComponent2D>()?.HideVfxSlowdown();
        }
    }

    /// <summary>The player's own death is none.</summary>
    void CountKill()
    {
        FindParts();
        if (playerCollider is null && MapInitializer.instance.Alive())
        {
            MapInitializer.instance.enemyKilled++;
        }
    }

    static Color Visible(Color colour) => colour == default ? Color.White : colour;
}
