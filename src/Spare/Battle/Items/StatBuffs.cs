/*
 * Adds a list of stat changes to the player above the component, and takes them off by applying
 * the same list with the opposite sign. Change hands each entry to the static Apply, which alters
 * one stat and then calls Derive, so that health, sprite size and the pickup and vision zones
 * follow the new value. The subclasses differ in timing: once behind a flag, once with a timer
 * that restarts, or once per activation with a wait of its own. OnStarted must have found a player
 * first. The list must stay the same between adding and removing for the two to cancel out.
 */
using System.Collections;

namespace AshBastion.Game;

/// <summary>Puts stat changes on the player and takes them off again.</summary>
public class BuffPlayerStats : Component
{
    public List<StatChange> statChanges = [];
    protected PlayerController? player;
    int _stacks;

    public override void OnStarted() => player = GetInParents<PlayerController>();

    public void ApplyBuff() => Change(1);

    public void RemoveBuff() => Change(-1);

    public void AddStack()
    {
        if (player is not null)
        {
            // Counted only when there is a player, so the count matches the buffs that were really
            // put on.
            _stacks++;
            ApplyBuff();
        }
    }

    public void RemoveStacks()
    {
        // Counts down to zero: three stacks give three removals, and a second call finds nothing
        // left to take off.
        for (; _stacks > 0; _stacks--)
        {
            RemoveBuff();
        }
    }

    void Change(int sign)
    {
        if (player is null)
        {
            return;
        }
        foreach (var change in statChanges)
        {
            Apply(player, change, sign);
        }
    }

    /// <summary>A percentage never lowers a stat.</summary>
    public static void Apply(PlayerController player, StatChange change, int sign)
    {
        var stat = player.stats[change.type];
        if (change.isFlatMod)
        {
            stat.AddFlatBonus(change.flatValue * sign);
        }
        else if (change.value > 0)
        {
            // The condition looks at the value before the sign is applied, so 0.2 goes in as 0.2
            // and comes out as -0.2.
            stat.AddMultiplierBonus(change.value * sign);
        }
        Derive(player, change.type);
    }

    /// <summary>Brings what the player's objects hold of a stat up to it.</summary>
    public static void Derive(PlayerController player, StatType type)
    {
        // Reads the stat afresh, so this has to run after the stat was changed, not before.
        var stat = player.stats[type];
        switch (type)
        {
            case StatType.MaxHP:
                player.playerHealth.maxHP = (int)MathF.Floor(stat.Modify(0)); // the character's own are part of the stat
                break;
            case StatType.CharacterSize when player.playerSprite.Alive():
                player.playerSprite.LocalScale = new Vector3(stat.Modify(1));
                break;
            case StatType.PickupRange:
                // Without a game controller the loot factor is 1 and the stat alone decides the
                // size.
                Scale(Tags.PickupRange, stat.Modify(1) * (GameController.instance.OrNone()?.multipleLootRange ?? 1));
                break;
            case StatType.VisionRange:
                Scale(Tags.Vision, stat.Modify(1));
                break;
        }

        static void Scale(string tag, float size)
        {
            if (Find.FirstWithTag(tag) is { } o)
            {
                // The size is set and not multiplied, so repeated calls with an unchanged stat
                // give the same result.
                o.LocalScale = new Vector3(size);
            }
        }
    }
}

public sealed class NonStackingBuff : BuffPlayerStats
{
    bool _isActive;

    public void ApplyNonStackBuff()
    {
        if (!_isActive && player is not null)
        {
            _isActive = true;
            ApplyBuff();
        }
    }

    public void RemoveNonStackBuff()
    {
        if (_isActive)
        {
            _isActive = false;
            RemoveBuff();
        }
    }
}

/// <summary>One application that each activation makes last anew.</summary>
public sealed class TemporaryRefreshingBuff : BuffPlayerStats
{
    public int duration;
    bool running;
    float _timer;

    public void Activate()
    {
        // Reset even while the buff runs, which prolongs it: with a duration of 5, activations at
        // 0 and 3 seconds end it at 8.
        _timer = 0;
        if (!running && player is not null)
        {
            running = true;
            ApplyBuff();
        }
    }

    public override void FrameTick()
    {
        // The timer is advanced only while the buff runs, because && stops before the addition
        // otherwise.
        if (running && (_timer += Time.Delta) >= duration)
        {
            running = false;
            RemoveBuff();
        }
    }
}

/// <summary>Every activation adds one more for its own time.</summary>
public sealed class TemporaryStackingBuff : BuffPlayerStats
{
    public int duration;

    public void Activate()
    {
        if (player is not null)
        {
            StartRoutine(Run());
        }
    }

    IEnumerator Run()
    {
        // Each activation has its own wait: with a duration of 5, activations at 0 and 3 overlap
        // from 3 to 5, and the last one ends at 8.
        ApplyBuff();
        yield return Wait.Seconds(duration);
        RemoveBuff();
    }
}
