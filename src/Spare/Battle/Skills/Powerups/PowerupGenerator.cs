/*
 * Keeps a battle's stock of power-ups and draws random offers from it, along with three small
 * components that change the odds or the effects of a run. OnStarted copies the profiles into
 * working pools, the GetRandom variants filter and draw from those, and the Remove methods take
 * out what was chosen. What lands in takenPowerups and selectedPowerUps feeds back into the
 * filter, so later draws depend on earlier choices.
 */
namespace AshBastion.Game;

public sealed class PowerupPoolProfile
{
    public List<Powerup> powerupPool = [];
}

/// <summary>The power-ups that a battle can still offer, and those that were taken.</summary>
public sealed class PowerupGenerator : Component
{
    const int HighestLevel = 4;

    public static PowerupGenerator? Instance { get; private set; }

    static PowerupGenerator() => World.SceneEnded += () => Instance = null;

    public static bool CanReroll;

    public PowerupPoolProfile profile = new(), devilDealProfile = new();
    public List<Powerup> powerupPool = [], devilPool = [], takenPowerups = [];
    public List<Powerup>? characterPool;

    /// <summary>Names of those that were chosen.</summary>
    public readonly Dictionary<PowerupType, List<string>> selectedPowerUps =
        new() { [PowerupType.Active] = [], [PowerupType.Passive] = [], [PowerupType.Evo] = [] };

    /// <summary>The first one stays.</summary>
    public override void OnCreated()
    {
        // RerollPassive switches this on in its OnStarted; being static, it would otherwise carry
        // over from the battle before.
        CanReroll = false;
        if (Instance.Alive())
        {
            Object.Destroy();
            return;
        }
        Instance = this;
    }

    /// <summary>The profiles stay as they are: the next battle begins with them.</summary>
    public override void OnStarted()
    {
        powerupPool = [.. profile.powerupPool];
        devilPool = [.. devilDealProfile.powerupPool];
    }

    public List<Powerup> GetRandom(int num) => GetRandom(num, powerupPool);

    public List<Powerup> GetRandomDevilProfile(int num) => GetRandom(num, devilPool);

    /// <summary>
    /// A missing character pool compares as false and falls back to powerupPool. The count is taken
    /// before the filter, so a pool of 3 is used for num 3 even if fewer pass.
    /// </summary>
    public List<Powerup> GetRandomCharacterProfile(int num) => GetRandom(num, characterPool?.Count >= num ? characterPool : powerupPool);

    /// <summary>Different ones that may be taken now; fewer where there are no more. Who is in the pool twice comes twice as often.</summary>
    public List<Powerup> GetRandom(int num, List<Powerup> pool)
    {
        // FindAll builds a new list, so drawing never shrinks the pool itself. CheckLevelChoice
        // lets only Active ones through until three names stand in selectedPowerUps.
        var left = pool.FindAll(p => p.level <= HighestLevel && PrereqsMet(p) && CheckLevelChoice(p));
        var drawn = new List<Powerup>();
        while (drawn.Count < num && left.Count > 0)
        {
            var next = left[Rng.Range(0, left.Count)];
            drawn.Add(next);
            // Drops all copies, so one offer never shows the same power-up twice. From A, A, B the
            // first draw gives A two times in three, and then only B is left.
            left.RemoveAll(p => p == next);
        }
        return drawn;
    }

    /// <summary>
    /// An empty prereqs list passes, because TrueForAll holds for no elements.
    /// </summary>
    public bool PrereqsMet(Powerup powerup) => powerup.anyPrereqFulfill && powerup.prereqs.Count > 0
        ? takenPowerups.Contains(powerup.prereqs[0])
        : powerup.prereqs.TrueForAll(takenPowerups.Contains);

    /// <summary>The first ones are active.</summary>
    public bool CheckLevelChoice(Powerup powerup) => selectedPowerUps.Values.Sum(names => names.Count) > 2 || powerup.powerupType == PowerupType.Active;

    public void SetCharacterPowerupPool(PowerupPoolProfile profile) => characterPool = [.. profile.powerupPool];

    public void AddToPool(List<Powerup> powerups) => powerupPool.AddRange(powerups);

    /// <summary>
    /// Takes out one copy only, so a duplicate can be offered again. The entry in takenPowerups is
    /// what opens power-ups that have this one as a prereq; the two removals below make no such
    /// entry.
    /// </summary>
    public void RemoveFromPool(Powerup powerup)
    {
        powerupPool.Remove(powerup);
        takenPowerups.Add(powerup);
    }

    public void RemoveFromCharacterPool(Powerup powerup) => characterPool?.Remove(powerup);

    public void RemoveFromDevilPool(Powerup powerup) => devilPool.Remove(powerup);
}

/// <summary>The next power-up counts three times.</summary>
public sealed class TripleNextPowerup : LastingRune
{
    bool used;

    public override void Init() => Hear(Powerup.AppliedNotifcation, (sender, _) =>
    {
        if (!used && sender is Powerup powerup)
        {
            // Set before the calls below, so that a notification raised by them finds it true and
            // does not start another round.
            used = true;
            // The notification stands for the first application; these two make it three.
            powerup.ApplyAndNotify(player.Object);
            powerup.ApplyAndNotify(player.Object);
            Object.Destroy();
        }
    });
}

/// <summary>Whoever the player sees burns.</summary>
public sealed class AttachVisionDamage : Component
{
    public string visionDamageTemplate = "";

    public PersistentHarm? visionDamage { get; private set; }

    public override void OnStarted()
    {
        if (Find.FirstWithTag(Tags.Vision) is { } vision && Templates.Make(visionDamageTemplate, vision) is { } area)
        {
            // Drops whatever offset and scale the template brought, so the area lines up with the
            // vision object.
            area.LocalPosition = Vector3.Zero;
            area.LocalScale = Vector3.One;
            area.SetActive(true);
            visionDamage = area.Get<PersistentHarm>();
        }
    }
}

/// <summary>A character who may draw again.</summary>
public sealed class RerollPassive : Component
{
    public override void OnStarted() => PowerupGenerator.CanReroll = true;
}
