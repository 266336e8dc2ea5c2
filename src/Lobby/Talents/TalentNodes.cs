/*
 * Holds the rows of the talent tree and the plates in them. SetStat and SetUIKeyEvo give a plate
 * its data and pictures; a click passes data, level and position to the panel, which shows the
 * popup. UpLevel redraws a plate as owned and flashes it, for a key talent after a delay and
 * together with the panel's line. It draws from what the setter stored, so the setter has to come
 * first.
 */
namespace AshBastion.Game;

/// <summary>A row of the talent tree.</summary>
public sealed class BonusLevelTalent : Component
{
    public Label levelText = null!;

    /// <summary>Shows that the account level ends here.</summary>
    public Image lineRed = null!;

    public List<StatTalent> bonusTalents = [];
    /// <summary>
    /// Null in a row whose level has no key talent.
    /// </summary>
    public StatTalentEvo? statTalentEvo;

    public override void OnStarted()
    {
        if (Segment.IsMoonlit && ArtLibrary.Find("Segment/1002/Block/UI_Talent_line_yellow") is { } yellow)
        {
            lineRed.Sprite = yellow;
        }
    }
}

/// <summary>A talent of the tree: a round plate with its icon.</summary>
public abstract class TalentNode : Component
{
    const float SweepTime = 0.1f, DipTime = 0.01f;

    public Button statBtn = null!;
    public Image background = null!, iconStat = null!;

    /// <summary>Light that runs over the plate and over the icon when it is bought.</summary>
    public SceneObject shine = null!, iconShine = null!;

    /// <summary>
    /// The light goes from -Sweep to +Sweep on both axes. It must exceed the mask's window, or the
    /// light shows at rest: a stat plate of 188 has a window of about 124 and sweeps 200.
    /// </summary>
    protected abstract float Sweep { get; }

    protected static TalentPanel? Screen => TitleScreenController.instance.OrNone()?.talentPanel.OrNone();

    public override void OnStarted() => statBtn.AddListener(ClickStat);

    public abstract void ClickStat();

    public void EffectFlash()
    {
        // The icon's light starts when the plate's has ended, 0.2 seconds for both, while the dip
        // below runs at the same time.
        Run(shine, () => Run(iconShine, () => { }));
        Tweens.Scale(Object, new Vector3(0.9f, 0.9f, 1), DipTime).OnComplete(() => Tweens.Scale(Object, Vector3.One, DipTime));

        void Run(SceneObject light, Action done)
        {
            // Drops a sweep still under way, which would pull the light to another place than the
            // new one.
            Tweens.Cancel(light);
            light.SetActive(true);
            light.LocalPosition = new Vector3(-Sweep, -Sweep, 0);
            Tweens.MoveLocal(light, new Vector3(Sweep, Sweep, 0), SweepTime).OnComplete(() =>
            {
                light.SetActive(false);
                done();
            });
        }
    }

    /// <summary>Larger for a moment, when it is lit.</summary>
    public void Spring(float delay) => Tweens.Value(Object, 1.28f, 1, 0.2f, size => Object.LocalScale = new Vector3(size, size, 1))
        .SetEase(Ease.OutBack).SetDelay(delay + 2 * DipTime).SetUnscaled();

    string icon = "";

    /// <summary>As it looks once it is bought.</summary>
    public Sprite? ActiveIcon => ArtLibrary.Find("Talent/" + icon + "Active");

    /// <summary>
    /// The ending picks the picture: "BG" and "Strength" give Talent/BGActive and
    /// Talent/StrengthActive when owned, Talent/BG and Talent/Strength when not.
    /// </summary>
    protected void Draw(string plate, string icon, bool isOwned)
    {
        this.icon = icon;
        string end = isOwned ? "Active" : "";
        background.Sprite = ArtLibrary.Find("Talent/" + plate + end);
        iconStat.Sprite = ArtLibrary.Find("Talent/" + icon + end);
    }
}

/// <summary>A talent that raises a stat.</summary>
public sealed class StatTalent : TalentNode
{
    public BonusStat? Stat;
    public int levelStat;

    string nameSprite = "";

    protected override float Sweep => 200;

    public void SetStat(BonusStat newStat, bool active, int level)
    {
        (Stat, levelStat) = (newStat, level);
        nameSprite = NameOf(newStat.statType);
        Draw("BG", nameSprite, active);
    }

    /// <summary>
    /// These are parts of picture paths, not words for the player, so they must match the art and
    /// are not translated.
    /// </summary>
    static string NameOf(StatTypeTalent kind) => kind switch
    {
        StatTypeTalent.Atk => "Strength",
        StatTypeTalent.Hp => "Stamina",
        StatTypeTalent.Armor => "Tenacity",
        StatTypeTalent.MeatHeal => "Restoration",
        _ => "",
    };

    /// <summary>What stands beside a total of its kind.</summary>
    public static Sprite? SignOf(StatTypeTalent kind) => ArtLibrary.Find(kind switch
    {
        StatTypeTalent.Atk => "Equipments/Icon/Equipment_1110000_0",
        StatTypeTalent.Hp => "ui/battle/heart",
        _ => "Talent/" + NameOf(kind) + "Active",
    });

    public override void ClickStat()
    {
        if (Stat is not null)
        {
            Screen?.ShowPopupTalent(Object.Position2, Stat, levelStat);
        }
    }

    public void UpLevel()
    {
        Draw("BG", nameSprite, true);
        EffectFlash();
    }
}

/// <summary>A talent that changes how battles go.</summary>
public sealed class StatTalentEvo : TalentNode
{
    public const float Delay = 0.3f;

    public KeyEvolve? Stat;
    public int levelEvo;

    protected override float Sweep => 225;

    public void SetUIKeyEvo(KeyEvolve keyEvolve, bool active, int levelStat)
    {
        (Stat, levelEvo) = (keyEvolve, levelStat);
        // The talent's name is also the name of its icon's picture; a renamed talent needs a
        // renamed picture.
        Draw("BGEvo", keyEvolve.name, active);
    }

    public override void ClickStat()
    {
        if (Stat is not null && Screen is { } screen)
        {
            // Set before the popup opens, because UpdateEvoTalent calls UpLevel on this field
            // after the purchase and would otherwise light another plate or none.
            screen.statTalentEvo = this;
            screen.ShowPopupTalent(Object.Position2, Stat, levelEvo);
        }
    }

    /// <summary>
    /// Line, plate and flash wait together, so the plate still looks unowned until the line starts
    /// to grow.
    /// </summary>
    public void UpLevel() => this.StartDelayMethod(Delay, () =>
    {
        Screen?.UpdateLineKeyEvo(grows: true);
        Draw("BGEvo", Stat?.name ?? "", true);
        EffectFlash();
    });
}
