namespace AshBastion.Game;

// Runes change the player for a whole battle. What ends in PerLevel counts times the rune's level.
// Multiplier terms act on cooldowns only (fire rate, summons' attack speed).

public abstract class LastingRune : EquipmentEffect
{
    protected static void Pool(string template, int amount = 100)
    {
        if (template.Length > 0)
        {
            Arena.Pool?.AddObject(Arena.TagOf(template), template, amount, true);
        }
    }

    protected void HearKills(Action<Health> killed) => Hear(Health.DeathEvent, (sender, _) =>
    {
        if (sender is Health dead && dead.Object.Tag == Tags.Enemy)
        {
            killed(dead);
        }
    });

    protected void After(float seconds, Action action) => this.StartDelayMethod(seconds, action);
}

/// <summary>Plain stat changes.</summary>
public sealed class StatRune : LastingRune
{
    public StatChange[] statChanges = [];
    public float newMoveSpeedRatio = 0.555f;

    public override void Init()
    {
        foreach (var change in statChanges)
        {
            Stats[change.type].AddEquipmentBonus(change.value);
            if (change.isFlatMod)
            {
                Stats[change.type].AddFlatBonus(change.flatValue * (change.type == StatType.MoveSpeed ? newMoveSpeedRatio : 1));
            }
        }
    }
}

/// <summary>Stronger while the hit points are above a threshold, or below it.</summary>
public sealed class HPThresholdStatRune : LastingRune
{
    public StatChange[] statChanges = [];
    public float hpThreadhold = 0.5f;
    public bool isGreater = true;
    bool statsActive;

    public override void Init()
    {
        Hear(Health.onHealthChange, _ => Look());
        Look(); // a battle may go on with few hit points
    }

    void Look()
    {
        float threshold = hpThreadhold * Health.maxHP;
        Switch(isGreater ? Health.HP > threshold : Health.HP < threshold);
    }

    void Switch(bool on)
    {
        if (on == statsActive)
        {
            return;
        }
        statsActive = on;
        foreach (var change in statChanges)
        {
            Stats[change.type].AddBuffBonus(change.value * (on ? level : -level));
        }
    }
}

/// <summary>A shield that comes back sooner.</summary>
public sealed class BlessingRune : LastingRune
{
    public string holyShieldTemplate = "";
    public float cdrPerLevel;

    public override void Init() => After(0.1f, () =>
    {
        if (Templates.Make(holyShieldTemplate, player.Object) is { } o)
        {
            o.LocalPosition = Vector3.Zero;
            o.SetActive(true);
            o.Get<PreventDamage>()?.cooldownTime -= cdrPerLevel * level; // a belt may have given him another shield
        }
    });
}

/// <summary>Raises a shield, and again some time after each break.</summary>
public sealed class HolyShield : LastingRune
{
    const float Break = 0.5f; // seconds until a broken shield is down

    public PreventDamage shield = null!;

    public override void Init()
    {
        shield.OnUpdatePlayer(player);
        Raise();
        Hear(shield.OnDamagePrevented, () => After(Break + shield.cooldownTime, Raise));
    }

    /// <summary>It waits while something else protects the player.</summary>
    void Raise()
    {
        shield.ApplyInvincibility();
        if (!shield.isActive)
        {
            After(1, Raise);
        }
    }
}

/// <summary>Every so many kills something to heal with.</summary>
public sealed class DropHPOnKillRune : LastingRune
{
    public string hpTemplate = "";
    public int baseKillThreshold = 60, thresholdReductionPerLevel = 10;
    int _counter;

    public int killThreshold => baseKillThreshold - thresholdReductionPerLevel * level;

    public override void Init()
    {
        Pool(hpTemplate);
        HearKills(dead =>
        {
            if (++_counter >= killThreshold)
            {
                _counter = 0;
                Arena.Spawn(Arena.TagOf(hpTemplate), dead.Position2);
            }
        });
    }
}

/// <summary>After a number of kills the magazine does not empty for a while.</summary>
public sealed class EtherealRune : LastingRune
{
    public float durationPerLevel = 4;
    public int killsToActivate = 50;
    int _counter;
    bool _isActive;

    public override void Init() => HearKills(_ =>
    {
        if (_isActive || ++_counter < killsToActivate)
        {
            return;
        }
        _counter = 0;
        _isActive = true;
        player.gun.ReloadGun(); // one that is on its way would take the time
        player.ammo.infiniteAmmo.Flip();
        After(durationPerLevel * level, () =>
        {
            _isActive = false;
            player.ammo.infiniteAmmo.UnFlip();
        });
    });
}
