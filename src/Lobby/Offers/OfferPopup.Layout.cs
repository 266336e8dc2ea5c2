/*
 * Builds the widgets that offer popups share and moves them when a popup comes up. Build creates
 * the frame, the labels and the two matching rows of glows and reward cells, into which Draw later
 * writes. Subclasses choose drawings, light and extra height by properties that Build already
 * reads, so these must work before an offer is known. On Show, Enter lets the cells pop up, while
 * the hero breathes by its own component.
 */
namespace AshBastion.Game;

public abstract partial class OfferPopup : ILayout
{
    const float CellSize = 232;

    Countdown time = null!;
    Image rays = null!, scene = null!, hero = null!;

    /// <summary>Light behind the cells, in the colour of their rarity.</summary>
    Cells<Image> glows = null!;

    /// <summary>The drawings "ui/offers/scene-X" and "hero-X".</summary>
    protected abstract string Art { get; }

    protected virtual string Scene => Art;

    /// <summary>Colour of the rays.</summary>
    protected virtual int Light => 0xff7a3a;

    /// <summary>By how much the frame is taller than usual. All below the name lies lower then.</summary>
    protected virtual float Extra => 0;

    protected Image Box { get; private set; } = null!;

    /// <summary>For a popup that serves several offers.</summary>
    protected void Redraw()
    {
        // Art, Scene and Light are read afresh here, so ValuePackPopup calls this after its theme
        // has changed. The three images must exist by then, which is why Build makes them first.
        rays.Colour(Light, 0.5f);
        scene.Sprite = ArtLibrary.Find("ui/offers/scene-" + Scene);
        hero.Sprite = ArtLibrary.Find("ui/offers/hero-" + Art);
    }

    void ILayout.Build() => Build();

    protected virtual void Build()
    {
        this.Spans(212, 1632);
        defaultCloseBtn = this.Cover(0x150c26, 0.82f).Object.Add(new Button { PressMove = 0 });
        rays = this.Image("ui/common/glow-rays", 540, 760, 2300, 2300);
        rays.Object.Add(new Turning { speed = 4 });
        // Half of Extra goes to the centre and all of it to the height, so the top edge stays put:
        // 959 - 569 is 390, and with 160 more, 1039 - 649 is 390 too.
        Box = this.Frame(540, 959 + Extra / 2, 992, 1138 + Extra);
        Box.Object.Add(new GeneralPopupTweener { duration = 0.22f });
        scene = Box.Image(null, 496, 302, 948, 560);
        hero = Box.Image(null, 496, 202, 1080, 760);
        hero.Object.Add(new StandsAndBreathes { height = 760 });
        Redraw();
        packName = Box.Ribbon("", 496, 588, 800, 66);
        Box.Inset(496, 826 + Extra, 904, 280);
        var behind = Box.Group(496, 826 + Extra, 904, 280, "Glow");
        glows = new(() => behind.Image("ui/common/glow", 0, 0, 400, 400));
        var cells = Box.Group(496, 826 + Extra, 904, 280, "Rewards");
        items = new(() => cells.Item(size: CellSize));
        var until = Box.Group(496, 1009 + Extra, 904, 52, "End");
        var row = until.Row(12, fits: false);
        row.X = row.Y = Along.Middle;
        until.Image("ui/common/timer", 0, 0, 52, 52);
        endDateTxt = until.Caption("", 0, 0, 420, 34);
        time = Countdown.On(endDateTxt, TimeLeft);
        time.idle = null;
        buyBtn = Box.Button(ButtonKind.Gold, " ", 496, 1150 + Extra, 520, 184, textSize: 84);
        buyBtn.Object.Add(new Breathing());
        priceValue = Kit.TextOf(buyBtn)!;
        var tag = Box.Image("ui/common/tag-discount", 104, 70, 224, 224).Turned(10);
        discountValue = tag.Paragraph("", 112, 108, 180, 130, 50).Centred().Bold();
        closeButton = Box.CloseButton(958, 30);
        gamepadDefaultSelectable = closeButton;     // offers come by themselves
    }

    /// <summary>
    /// Needs ArrangeRewards to have run, since the final scale of a cell is taken from the glow at
    /// the same index. The cells start 0.07 s apart: the third waits 0.2 + 0.14 = 0.34 s.
    /// </summary>
    void Enter()
    {
        int i = 0;
        foreach (var cell in items.Shown)
        {
            var size = glows[i].Object.LocalScale;      // the cell itself may still grow
            Tweens.Cancel(cell.Object);
            cell.Object.LocalScale = Vector3.Zero;
            Tweens.Scale(cell.Object, size, 0.18f).SetEase(Ease.OutBack).SetDelay(0.2f + 0.07f * i++).SetUnscaled();
        }
    }
}

/// <summary>A figure that breathes with its feet on the ground. It comes up with a jump.</summary>
public sealed class StandsAndBreathes : Component
{
    const float Breath = 1.6f, Jump = 0.3f, Wait = 0.08f;

    /// <summary>Canvas units.</summary>
    public float height;

    /// <summary>
    /// Place of rest, taken at the first activation only: later ones may find the figure displaced
    /// by a breath or a jump.
    /// </summary>
    Vector3? home;
    double since;

    public override void OnActivated()
    {
        home ??= Object.LocalPosition;
        since = Time.Real;
        FrameTick();
    }

    public override void FrameTick()
    {
        // Negative during the wait, which the clamps below turn into no breath and the full 60
        // units under home.
        float age = (float)(Time.Real - since) - Wait;
        float grown = 0.02f * (0.5f - 0.5f * MathF.Cos(Math.Max(0, age) / Breath * MathF.Tau));
        float under = 60 * (1 - Ease.OutBack.At(Math.Clamp(age / Jump, 0, 1)));
        Object.LocalScale = new Vector3(1, 1 + grown, 1);
        // The height grows around the middle, so half the growth is added upwards to keep the feet
        // still: at full breath 760 * 0.02 / 2 = 7.6 units.
        Object.LocalPosition = home!.Value + new Vector3(0, height * grown / 2 - under, 0);
    }
}
