/*
 * Builds the tech part screen and moves it: six sockets round a reactor, a card of words for each
 * slot, the buttons below and the pop-ups that belong to the screen. Build must run first, as it
 * fills the lists that the rest of the class indexes by slot number. After that DrawDescription
 * renews one slot's card and glow whenever the parts are loaded, Enter and Land play the short
 * entrance movements, and FrameTick keeps the reactor turning and pulsing. Positions are given for
 * a tall window, with a second set in the Wide calls for a wide one.
 */
namespace AshBastion.Game;

public sealed partial class TechPartPanel : ILayout, IWide
{
    /// <summary>
    /// Indexed by slot: the first three run down the left side for attack, the last three down the
    /// right side for defence.
    /// </summary>
    static readonly Vector2[] sockets = [new(230, 278), new(146, 530), new(230, 782), new(850, 278), new(934, 530), new(850, 782)];

    CanvasGroup whole = null!;
    readonly List<Image> glows = [];
    readonly List<Description> descriptions = [];

    void ILayout.Build()
    {
        if (Canvas.IsWide)      // the city stands behind
        {
            this.Plate(Canvas.WideWidth / 2, Canvas.WideHeight / 2, 2 * Canvas.WideWidth, 2 * Canvas.WideHeight, 0, 0).Blocks();
        }
        else
        {
            this.Image("ui/gear/tech-background", 540, 960, Canvas.Width, Canvas.Height).Blocks();
            this.Group(540, 500, Canvas.Width, 900, "Embers").Object.Add(new Embers());
        }
        var page = this.Layer("Page");
        // Lets FrameTick blank the whole page through one alpha value. The pop-ups are made on the
        // panel itself and not on this page, so they stay visible.
        whole = page.Object.Add(new CanvasGroup());
        // In a wide window the reactor stands at the left, what its parts do at the right.
        var reactor = page.Group(540, 960, Canvas.Width, Canvas.Height, "Reactor").Wide(690, 1185, scale: 1.1f);
        foreach (var socket in sockets)
        {
            glows.Add(reactor.Image("ui/gear/glow", socket.X, socket.Y, 400, 400));
        }
        // The picture must have parts named "ring" and "flow-0" to "flow-5", which are looked up
        // by name when the parts are loaded and on each frame.
        circle = reactor.Puppet("ui/gear/tech-reactor", 540, 530, 1080, 760);
        reactor.Image("Equipments/IconTypeTechPart/5", 470, 476, 78, 78).KeepsProportions = true;
        atkTechPartText = reactor.Title("0", 590, 476, 150, 56);
        reactor.Image("Equipments/IconTypeTechPart/6", 462, 584, 74, 74).KeepsProportions = true;
        hpTechPartText = reactor.Title("0", 590, 584, 150, 56);
        for (int i = 0; i < Slots; i++)
        {
            var empty = reactor.Button(null, sockets[i].X, sockets[i].Y, 200, 200);
            empty.Image("ui/common/plus", 100, 100, 72, 72).Object.Add(new Breathing());
            // The plus button and the part's cell share one socket. LoadDataTechPart hides one or
            // the other, depending on whether the slot is filled.
            SlotEquip.Add(empty);
            var cell = ItemTechPart.Make(reactor, sockets[i].X, sockets[i].Y, 200);
            (cell.isEquip, cell.slot, cell.clicked) = (true, i, OpenCard);
            SlotTechPart.Add(cell);
            descriptions.Add(Description.Make(page, i));
        }
        page.Ribbon(Texts.Of("gear_tech_parts"), 540, 84, 600, 66).Object.Parent!.Get<Element>()!.Wide(1280, 140);
        closeButton = page.IconButton(ButtonKind.Blue, "ui/common/arrow-left", 102, 1812, 132).Wide(262, 1302);
        myPartBtn = page.Button(ButtonKind.Blue, Texts.Of("tech_my_parts"), 406, 1812, 400, 148, textSize: 54).Wide(1054, 1302);
        mergeBtn = page.Button(ButtonKind.Gold, Texts.Of("btn_merge"), 834, 1812, 420, 168, textSize: 70).Wide(1496, 1302);
        mergeBtn.Badge(402, 14);
        gamepadDefaultSelectable = myPartBtn;

        equipGadgetPopup = this.Panel<EquipGadgetPopup>();
        // The pop-ups call back through screen when their cells are built or pressed, so it has to
        // be set before they are first shown.
        equipGadgetPopup.screen = this;
        myPartPanel = this.Panel<MyPartPanel>();
        myPartPanel.screen = this;
        mergeGadgetPanel = this.Panel<MergeGadgetPanel>();
        mergeGadgetPanel.screen = this;
        techPartInfoPopup = this.Panel<TechPartInfoPopup>();
    }

    void DrawDescription(int slot, Gadget? part)
    {
        descriptions[slot].Draw(part);
        // An empty slot only hides its glow; the colour is set again as soon as a part comes in.
        glows[slot].Hidden(part is null);
        if (part is not null)
        {
            glows[slot].Color = TechPartInfoPopup.GetColorByRarity(part.current_rarity).WithAlpha(0.5f);
        }
    }

    public override void FrameTick()
    {
        whole.Alpha = mergeGadgetPanel.active ? 0 : 1;      // in a wide window one would be seen behind the other
        // One full turn takes 6.8 seconds. Unscaled time keeps it going at that pace even when the
        // game's time is slowed or stopped.
        circle["ring"].Turn -= 360 / 6.8f * Time.UnscaledDelta;
        // Runs from 0 to a full circle every two seconds. The remainder is taken before the cast
        // to float, so the angle stays precise however long the game has been running, and the
        // sine has no jump where it wraps.
        float now = (float)(Time.Real % 2) / 2 * MathF.Tau;
        for (int i = 0; i < Slots; i++)
        {
            // The list is empty until the parts are first loaded, and ElementAtOrDefault then
            // gives null where an index would throw. Empty slots keep the alpha of 0 that
            // LoadDataTechPart gave them.
            if (techPartEquipments.ElementAtOrDefault(i) is not null)
            {
                // Swings between 0.72 and 1. Adding the slot number shifts each flow by one
                // radian, so that they do not pulse in step.
                circle[$"flow-{i}"].Alpha = 0.86f + 0.14f * MathF.Sin(now + i);
            }
        }
    }

    /// <summary>The parts drop into their sockets, the words slide in from their side.</summary>
    void Enter()
    {
        circle.Object.LocalScale = new Vector3(0.9f);
        Tweens.Scale(circle.Object, 1, 0.25f).SetEase(Ease.OutBack).SetUnscaled();
        for (int i = 0; i < Slots; i++)
        {
            // Cells land one after another, the last starting after 0.3 seconds.
            Drop(SlotTechPart[i].Object, 0.06f * i);
            // The delay goes by row, so the attack and defence cards of a row come in together, at
            // 0, 0.04 and 0.08 seconds.
            descriptions[i].SlideIn(0.04f * (i % AttackSlots));
        }
    }

    void Land(int slot) => Drop(SlotTechPart[slot].Object, 0);

    static void Drop(SceneObject cell, float delay)
    {
        // A drop may still be running when the next begins; without this both would drive the
        // scale.
        Tweens.Cancel(cell);
        cell.LocalScale = new Vector3(1.25f);
        Tweens.Scale(cell, 1, 0.2f).SetDelay(delay).SetEase(Ease.OutBack).SetUnscaled();
    }

    /// <summary>What one slot does, in words.</summary>
    sealed class Description
    {
        Image disc = null!;
        Label name = null!, special = null!;
        SceneObject card = null!;
        /// <summary>
        /// The resting place, taken once when the card is made. SlideIn starts from it and ends at
        /// it, so a slide that is cut short cannot shift the card for good.
        /// </summary>
        Vector3 home;
        bool isAttack;

        /// <summary>As good as the one on the socket.</summary>
        public Button plus = null!;

        public void Draw(Gadget? part)
        {
            // The file is named by the number of the rarity; an empty slot borrows the disc of
            // Normal.
            disc.Sprite = ArtLibrary.Find($"Equipments/BackgroundTypeRarity/{(int)(part?.current_rarity ?? Rarity.Normal)}");
            name.Text = part is null ? Texts.Of("tech_empty_slot") : Texts.Say(part.itemName);
            name.Color = Colors.Rgb(part is null ? Kit.QuietText : 0xffffff);
            special.Text = part is null ? "" : SpecialText(part);
            plus.Hidden(part is not null);
        }

        public void SlideIn(float delay)
        {
            Tweens.Cancel(card);
            // In a wide window both columns stand at the right and come in from there. Otherwise
            // attack cards start 560 to the left of home and defence cards 560 to the right.
            card.LocalPosition = home + new Vector3(Canvas.IsWide ? 1240 : isAttack ? -560 : 560, 0, 0);
            Tweens.MoveLocal(card, home, 0.25f).SetDelay(delay).SetEase(Ease.OutCubic).SetUnscaled();
        }

        public static Description Make(EngineObject parent, int slot)
        {
            bool isAttack = slot < AttackSlots;
            // Slots 0 and 3 share row 0, and slots 2 and 5 share row 2.
            int row = slot % AttackSlots;
            var card = parent.Image(isAttack ? "ui/gear/tech-card-attack" : "ui/gear/tech-card-defense", isAttack ? 280 : 800, 930 + 118 + 246 * row, 504, 236)
                .Wide(isAttack ? 1614 : 2196, 392 + 320 * row, 560, 300);
            // Measured on the card after Wide, so that one set of formulas serves both layouts. A
            // card of 504 by 236 gives a middle of 252 and 140 for the words.
            float middle = card.Element.Width / 2, words = card.Element.Height - 96, wordsY = Canvas.IsWide ? 172 : 146;
            var made = new Description { card = card.Object, home = card.Object.LocalPosition, isAttack = isAttack };
            made.disc = card.Image(null, 44, 39, 52, 52);
            card.Image($"Equipments/IconTypeTechPart/{(isAttack ? 3 : 4)}", 44, 39, 34, 34);
            made.name = card.Title("", middle + 30, 39, middle + middle - 104, Canvas.IsWide ? 38 : 34).Left();
            made.special = card.Paragraph("", middle, wordsY, middle + middle - (Canvas.IsWide ? 80 : 56), words, Canvas.IsWide ? 34 : 28).Left().Colour(0xe6dcff);
            made.special.Row = TextRow.Middle;
            made.plus = card.Button(null, middle, wordsY, 2 * middle - 56, words);
            // Placed in the button's own coordinates: the button is 2 * middle - 56 wide, so
            // middle - 28 is its centre.
            made.plus.Image("ui/common/plus", middle - 28, words / 2, 62, 62);
            return made;
        }
    }
}
