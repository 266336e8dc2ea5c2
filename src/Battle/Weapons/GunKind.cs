namespace AshBastion.Game;

/// <summary>Where a gun points.</summary>
public enum GunAim
{
    /// <summary>At the closest enemy, wherever the player looks.</summary>
    Nearest,

    /// <summary>Where the player looks.</summary>
    Ahead,

    /// <summary>Ahead, then behind, and so on. The first cut of a magazine leads all others.</summary>
    ToAndFro,

    /// <summary>Ahead, and at whoever stands about there.</summary>
    Assisted,
}

/// <summary>What one pull of the trigger makes.</summary>
public enum GunPattern
{
    Single,
    Fan,

    /// <summary>Strikes at arm's length; nothing flies.</summary>
    Lash,

    /// <summary>One blade after a swing.</summary>
    Slash,

    /// <summary>A fan of cuts after a swing.</summary>
    Cuts,

    /// <summary>Five cuts, whatever the record says.</summary>
    TwinCuts,

    /// <summary>Two bolts side by side.</summary>
    Pair,

    /// <summary>A shell that opens into a black hole.</summary>
    Hole,
}

/// <summary>How a gun behaves, one row each. Its numbers are the server's, its pictures bear its id.</summary>
public sealed record GunKind(int Id, GunAim Aim, GunPattern Pattern, SoundName Sound)
{
    /// <summary>Hit radius of its shot at size 1; for a lash its length.</summary>
    public float Reach { get; init; } = 0.5f;

    /// <summary>State that the model shows with each shot.</summary>
    public string Gesture { get; init; } = "";

    /// <summary>Degrees by which a stream strays to either side.</summary>
    public int Stray { get; init; }

    public int AmmoPerShot { get; init; } = 1;

    /// <summary>Fire leaves its mouth.</summary>
    public bool Flash { get; init; }

    /// <summary>Picture of that fire.</summary>
    public string Fire { get; init; } = "effects/muzzle";

    /// <summary>How hard the gun is thrown back by a shot, as seen.</summary>
    public float Kick { get; init; } = 1;

    /// <summary>Size of that fire.</summary>
    public float FireSize { get; init; } = 1;

    /// <summary>It throws out empty shells, and the view trembles.</summary>
    public bool Rattles { get; init; }

    /// <summary>A strand of its own strikes everybody whom it hits.</summary>
    public bool Strands { get; init; }

    /// <summary>Colour of the light that its shots leave in the air.</summary>
    public Color Wake { get; init; }

    /// <summary>Colour of what a swung blade leaves in the air.</summary>
    public Color Trail { get; init; }

    /// <summary>Sheds sparks from Excellent on.</summary>
    public bool Sparks { get; init; }

    /// <summary>The record's count is the magazine alone: one bullet leaves at a time.</summary>
    public bool OneAtATime { get; init; }

    /// <summary>So many shots that nobody needs to see the reload.</summary>
    public bool Streams { get; init; }

    /// <summary>Fires as soon as it is in hand, also in the middle of a reload.</summary>
    public bool Impatient { get; init; }

    /// <summary>Its shots hang above the gunner one by one.</summary>
    public bool Quiver { get; init; }

    /// <summary>An arrow on the ground shows where the gunner looks, as the gun does not.</summary>
    public bool ShowsFacing { get; init; }

    /// <summary>Heard in the middle of a reload; a gun with such a sound has moving parts.</summary>
    public SoundName ReloadSound { get; init; }

    /// <summary>Template of the wave that a power adds to each blow.</summary>
    public string Wave { get; init; } = "PulseBlast";

    /// <summary>Template of its black hole.</summary>
    public string Hole { get; init; } = "";

    /// <summary>Its black holes leave a shield.</summary>
    public bool Shields { get; init; }

    /// <summary>It is swung, not aimed.</summary>
    public bool Swings => IsBlade || Pattern is GunPattern.Lash or GunPattern.Slash;

    /// <summary>The gunner fights with his arms.</summary>
    public bool IsBlade => Pattern is GunPattern.Cuts or GunPattern.TwinCuts;

    public static readonly GunKind[] All =
    [
        new(GunId.Revolver, GunAim.Nearest, GunPattern.Single, SoundName.Revolver_Shoot) { Flash = true, Sparks = true, OneAtATime = true, ShowsFacing = true, ReloadSound = SoundName.Revolver_Reload },
        new(GunId.Scattergun, GunAim.Ahead, GunPattern.Fan, SoundName.Shotgun) { Flash = true, Kick = 3, Sparks = true },
        new(GunId.Whip, GunAim.Nearest, GunPattern.Lash, SoundName.Whip) { Reach = 3.4f, Gesture = "atk", Sparks = true },
        new(GunId.NeonBlade, GunAim.Ahead, GunPattern.Cuts, SoundName.Light_Blade) { Reach = 0.8f, Gesture = "atk", Trail = new(0xff, 0x6c, 0xc4) },
        new(GunId.Machete, GunAim.ToAndFro, GunPattern.Slash, SoundName.Machette) { Reach = 0.8f, Gesture = "Normal", Trail = new(0xb8, 0xcc, 0xf0), Sparks = true },
        new(GunId.Crossbow, GunAim.Assisted, GunPattern.Single, SoundName.Cross_Bow) { Gesture = "Normal", Kick = 2, Sparks = true, Quiver = true },
        new(GunId.HoleCannon, GunAim.Assisted, GunPattern.Hole, SoundName.Black_Hole_Cannon) { Gesture = "Normal", Flash = true, Fire = "effects/muzzle_void", Kick = 3.5f, Hole = "BlackHole" },

        new(GunId.Chatterguns, GunAim.Nearest, GunPattern.Single, SoundName.Double_Uzi) { Flash = true, Streams = true, Impatient = true, ShowsFacing = true },
        new(GunId.Gatling, GunAim.Ahead, GunPattern.Single, SoundName.Gatling_Gun) { Reach = 0.8f, Flash = true, FireSize = 1.7f, Rattles = true, Streams = true, Stray = 2 },
        new(GunId.OathWhip, GunAim.Nearest, GunPattern.Lash, SoundName.Whip_Of_Truth) { Reach = 3.8f, Gesture = "atk", Strands = true },
        new(GunId.TwinNeons, GunAim.Ahead, GunPattern.TwinCuts, SoundName.Ligh_Conqueror) { Reach = 0.85f, Gesture = "atk", Trail = new(0xb8, 0x7c, 0xff), Wake = new(0xc5, 0x8b, 0xff), AmmoPerShot = 5 },
        new(GunId.Redthirst, GunAim.ToAndFro, GunPattern.Slash, SoundName.Blood_Thirster) { Reach = 1, Gesture = "Evo", Trail = new(0xff, 0x5a, 0x32), Wave = "PulseBlastEvo" },
        new(GunId.Ultrabow, GunAim.Assisted, GunPattern.Pair, SoundName.Ultrabow) { Gesture = "Evo", Kick = 2, Wake = new(0x8f, 0xf0, 0xff), Quiver = true, AmmoPerShot = 2 },
        new(GunId.NightsVeil, GunAim.Assisted, GunPattern.Hole, SoundName.Nights_Veil) { Gesture = "Normal", Flash = true, Fire = "effects/muzzle_void", Kick = 3.5f, Hole = "BlackHoleEvo", Shields = true },
    ];

    static readonly Dictionary<int, GunKind> byId = All.ToDictionary(kind => kind.Id);

    public static bool Has(int id) => byId.ContainsKey(id);

    /// <summary>A gun without a row shoots as the first one does.</summary>
    public static GunKind Of(int id) => byId.GetValueOrDefault(id) ?? All[0];
}
