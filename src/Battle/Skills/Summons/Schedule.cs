namespace AshBastion.Game;

/// <summary>
/// When a skill attacks: a volley of short waits and then one long one, over and over. Three shots 0.2 s apart
/// every 2 s are the waits 0.2, 0.2, 1.6.
/// </summary>
public sealed class Schedule
{
    /// <summary>No bonus makes a skill attack more often than this, in seconds.</summary>
    const float ShortestWait = 0.05f;

    readonly List<float> waits = [];
    int attacks;
    float timer;
    float rest;     // the long wait as computed last

    public IReadOnlyList<float> Waits => waits;

    /// <summary>Takes a new level. The next attack comes at once.</summary>
    /// <param name="count">Attacks of one volley.</param>
    /// <param name="cycle">Seconds from volley to volley.</param>
    /// <param name="single">One wait an attack, whatever the count.</param>
    public void Set(int count, float fireRate, float cycle, bool single)
    {
        count = Math.Max(1, count);
        bool grows = waits.Count < count;
        if (grows)
        {
            rest = Math.Max(ShortestWait, cycle - (count - 1) * fireRate);
            waits.Clear();
            for (int i = 1; i < count; i++)
            {
                waits.Add(Math.Max(ShortestWait, fireRate));
            }
            waits.Add(rest);
        }
        if (single)
        {
            waits.Clear();
            waits.Add(grows ? rest : cycle);
            count = 1;
        }
        attacks = count - 1;
        timer = waits[count - 1];
    }

    /// <summary>The next volley comes at once.</summary>
    public void Restart()
    {
        if (waits.Count > 0)
        {
            attacks = waits.Count - 1;
            timer = waits[attacks];
        }
    }

    /// <summary>The cycle changed its length: only the long wait follows.</summary>
    public void SetCycle(float fireRate, float cycle)
    {
        if (waits.Count > 0)
        {
            waits[^1] = Math.Max(ShortestWait, cycle - (waits.Count - 1) * fireRate);
        }
    }

    /// <summary>The running wait after the attack speed.</summary>
    public float Wait(StatMod attackSpeed) =>
        waits.Count == 0 ? float.MaxValue : Math.Max(ShortestWait, attackSpeed.ModifyInverse(waits[attacks % waits.Count]));

    /// <summary>True when an attack is due; at most one a frame, surplus time carries over.</summary>
    public bool Advance(float seconds, StatMod attackSpeed)
    {
        timer += seconds;
        float wait = Wait(attackSpeed);
        if (timer < wait)
        {
            return false;
        }
        timer -= wait;
        attacks++;
        return true;
    }
}
