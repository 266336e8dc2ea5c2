namespace AshBastion.Game;

/// <summary>
/// Base of what equipment can do in a battle. A higher power may take the place of a lower one of its item, as its row says.
/// </summary>
public abstract class EquipmentEffect : Rune
{
    /// <summary>The number of the same item's power that ends with this one; 0 for none.</summary>
    public int replaces;

    readonly List<Action> undo = [];
    bool released;

    protected Health Health => player.playerHealth;
    protected StatsHolder Stats => player.stats;
    protected float BulletDamage => Stats[StatType.BulletDamage].ModifyMultiplier(1);

    /// <summary>What the power has gathered in this run, or used up. It goes on with a run that is continued.</summary>
    protected float Gathered
    {
        get => SaveSystem.data.powers.GetValueOrDefault(runeName);
        set => SaveSystem.data.powers[runeName] = value;
    }

    protected float Sized(float size) => Stats[StatType.ProjectileSize].ModifyMultiplier(size);

    /// <summary>Nobody attaches what comes with a template under the player.</summary>
    public override void OnStarted()
    {
        if (player is null && GetInParents<PlayerController>() is { } owner)
        {
            player = owner;
            Init();
        }
    }

    /// <summary>Called when the effect is switched off or the battle ends, once.</summary>
    protected void OnEnd(Action action) => undo.Add(action);

    protected void Hear(string notification, Action<object?, object?> handler)
    {
        NotificationHandler bound = (sender, argument) => handler(sender, argument);
        this.AddObserver(bound, notification);
        OnEnd(() => this.RemoveObserver(bound, notification));
    }

    protected void Hear(EventList list, Action handler)
    {
        list.Add(handler);
        OnEnd(() => list.Remove(handler));
    }

    protected void Hear<T>(EventList<T> list, Action<T> handler)
    {
        list.Add(handler);
        OnEnd(() => list.Remove(handler));
    }

    /// <summary>Switches off the item's lower power that this one takes the place of; gives it, or none.</summary>
    protected T? Replace<T>() where T : Rune
    {
        if (replaces == 0)
        {
            return null;
        }
        string replaced = $"{runeName[..runeName.LastIndexOf('_')]}_{replaces}";
        foreach (var rune in player.Object.GetAllInChildren<T>())
        {
            if (rune.runeName == replaced)
            {
                rune.Object.SetActive(false);
                return rune;
            }
        }
        return null;
    }

    public override void OnDeactivated() => Release();

    public override void OnDestroyed() => Release();

    void Release()
    {
        if (released)
        {
            return;
        }
        released = true;
        foreach (var action in undo)
        {
            action();
        }
        undo.Clear();
    }

    /// <summary>Everybody who can be hurt within a square.</summary>
    protected static void ForAround(Vector2 centre, float radius, Action<SceneObject> action)
    {
        using var found = Arena.Around(centre, radius);
        foreach (var o in found)
        {
            if (o.IsEnemy() || o.Is(Tags.Fence))
            {
                action(o);
            }
        }
    }

    /// <summary>Shows a ring of a radius for a moment.</summary>
    protected void Flash(SceneObject? ring, float radius, float seconds = 1)
    {
        if (ring.Alive())
        {
            ring.SetActive(false);
            ring.LocalScale = new Vector3(radius);
            ring.SetActive(true);
            this.StartDelayMethod(seconds, () => ring.SetActive(false));
        }
    }
}

/// <summary>Counts kills of ordinary enemies and triggers at a number.</summary>
public abstract class KillCounterEffect : EquipmentEffect
{
    public int baseKillThreshold = 200;

    public override void Init()
    {
        string kills = runeName + " kills";     // they go on with a run that is continued, too
        var powers = SaveSystem.data.powers;
        Hear(Health.DeathEvent, (sender, _) =>
        {
            if (sender is Health dead && dead.Object.Tag == Tags.Enemy && (powers[kills] = powers.GetValueOrDefault(kills) + 1) >= baseKillThreshold)
            {
                powers[kills] = 0;
                Trigger();
            }
        });
    }

    protected abstract void Trigger();
}

/// <summary>Something begins with the death of an elite or a boss.</summary>
public abstract class BigKillEffect : EquipmentEffect
{
    public SceneObject? effect;
    public bool isActived;

    public override void Init()
    {
        effect.OrNone()?.SetActive(false);
        Hear(Health.DeathEvent, (sender, _) =>
        {
            if (!isActived && sender is Health dead && dead.Get<AIComponent>() is { enemyType: EnemyType.Elite or EnemyType.Boss })
            {
                Gathered = 1;
                Start();
            }
        });
        Hear(Health.onHurt, _ =>
        {
            Gathered = 0;
            Stop();
        });
        OnEnd(Stop);
        if (Gathered > 0)
        {
            Start();
        }
    }

    void Start()
    {
        isActived = true;
        effect.OrNone()?.SetActive(true);
        Begin();
    }

    protected void Stop()
    {
        if (isActived)
        {
            isActived = false;
            effect.OrNone()?.SetActive(false);
            End();
        }
    }

    protected abstract void Begin();

    protected abstract void End();
}

/// <summary>Holds for some seconds after the last time that something called for it.</summary>
public abstract class TimedEffect : EquipmentEffect
{
    public float duration;
    float left;
    bool isActived;

    public override void Init() => OnEnd(() => Switch(false));

    protected void Renew()
    {
        left = duration;
        Switch(true);
    }

    public override void FrameTick()
    {
        left -= Time.Delta;
        if (left <= 0)
        {
            Switch(false);
        }
    }

    void Switch(bool on)
    {
        if (on != isActived)
        {
            isActived = on;
            Apply(on ? 1 : -1);
        }
    }

    /// <param name="sign">1 to put the effect on, -1 to take it off.</param>
    protected abstract void Apply(int sign);
}
