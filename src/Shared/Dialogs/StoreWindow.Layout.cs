using System.Collections;

namespace AshBastion.Game;

public sealed partial class StoreWindow : ILayout
{
    const int Print = 0x3c2348, Quiet = 0x6a5574, Good = 0x23803a, Bad = 0xd4293f;
    const float PaperHeight = 716, ButtonsY = 1668, CellGap = 10;

    Button cancelBtn = null!, closeBtn = null!;
    ButtonRow buttonRow = null!;
    Label display = null!, title = null!, contentsText = null!, ownedSum = null!, priceName = null!, priceSum = null!, leftName = null!, leftSum = null!;
    Label words = null!, quietWords = null!;
    Image picture = null!, rays = null!, purseImage = null!, stamp = null!;
    Puppet till = null!, emptyPurse = null!;
    SceneObject machine = null!, keeper = null!, paper = null!, contentsRow = null!, buttons = null!;
    Element contentCells = null!;

    void ILayout.Build()
    {
        this.Spans(65, 1756);
        this.Cover(0x150c26, 0.8f);
        rays = this.Image("ui/common/glow-rays", 540, 560, 2300, 2300).Colour(0xffb53e, 0.35f);
        rays.Object.Add(new Turning { speed = 4 });
        var all = this.Layer("Machine");
        machine = all.Object;
        var figure = all.Figure("figures/mobs/1210000", 560, 300, 470);
        figure.Unscaled = true;
        keeper = figure.Object.Parent!;
        till = all.Puppet("ui/store/till", 540, 586, 940);
        display = all.Text("", 540, 441, 420, 84).Colour(Kit.NumberText);
        display.Weight = FontWeight.Black;

        // The paper comes out of the slot.
        var slot = all.Group(540, 834 + PaperHeight / 2, 752, PaperHeight, "Slot");
        slot.Object.Add<Mask>();
        var sheet = slot.Image("ui/store/receipt", 376, PaperHeight / 2, 752, PaperHeight);
        paper = sheet.Object;
        picture = sheet.Image(null, 132, 140, 210, 210);
        picture.KeepsProportions = true;
        title = Printed(sheet, 483, 118, 456, 50, FontWeight.Black).Left();
        contentsRow = sheet.Group(490, 198, 470, 60, "Contents").Object;
        contentsText = Printed(contentsRow, 265, 30, 400, 40, FontWeight.ExtraBold).Left();
        contentCells = sheet.Group(490, 200, 470, 92, "Cells");
        contentCells.Row(CellGap, fits: false);
        stamp = sheet.Image("ui/store/stamp", 476, 148, 480).Turned(6).Hidden();
        var stampText = stamp.Text(Texts.Say("DECLINED"), 240, 74, 400, 70).Colour(Bad);
        stampText.Weight = FontWeight.Black;
        stamp.Text(Texts.Say("Not enough in the purse"), 240, 134, 400, 30).Colour(Bad).Weight = FontWeight.ExtraBold;

        foreach (int y in (int[])[282, 562])
        {
            for (int x = 44; x < 720; x += 30)
            {
                sheet.Plate(x, y, 18, 5, 0xb08a80);
            }
        }
        purseImage = sheet.Image("ui/store/purse", 98, 406, 176);
        emptyPurse = sheet.Puppet("ui/store/purse-empty", 98, 406, 176).Hidden();
        Row(sheet, 348, 36, 42, Texts.Say("In your purse"), out ownedSum);
        priceName = Row(sheet, 416, 36, 42, Texts.Say("This pack"), out priceSum);
        priceSum.Colour(Bad);
        sheet.Plate(456, 456, 500, 5, Print);
        leftName = Row(sheet, 506, 42, 58, Texts.Say("Left in it"), out leftSum);
        words = Printed(sheet, 376, 602, 660, 34, FontWeight.ExtraBold);
        words.Text = Texts.Say("This is play money.");
        quietWords = Printed(sheet, 376, 646, 660, 32, FontWeight.Bold).Colour(Quiet);
        quietWords.Text = Texts.Say("No real money ever moves.");

        var row = this.Layer("Buttons");
        buttons = row.Object;
        // In the middle lay the offer's price, and under that the Battle tab: one more click there must not pay.
        cancelBtn = row.Button(ButtonKind.Blue, Texts.Of("btn_cancel"), 540, ButtonsY, 460, 150, textSize: 54);
        buyBtn = row.Button(ButtonKind.Gold, Texts.Of("btn_buy"), 0, 0, 496, 176, textSize: 84);
        buttonRow = buyBtn.Object.Add(new ButtonRow { buy = buyBtn, cancel = cancelBtn });
        closeBtn = row.Button(ButtonKind.Blue, Texts.Of("btn_close"), 540, ButtonsY, 520, 164, textSize: 62).Hidden();
        gamepadDefaultSelectable = cancelBtn;       // who hurries on with Enter must not pay
    }

    /// <summary>Places Buy and Cancel: Buy clear of the offers' price buttons, which are wider in a wide window.</summary>
    sealed class ButtonRow : Component, IFits
    {
        const float TextMargin = 56;

        public Button buy = null!, cancel = null!;

        bool isLeft;

        /// <summary>Buy is at the right, unless the price that was clicked lay just there, as one of a list can.</summary>
        public void KeepFromPointer()
        {
            Fit();
            var at = Object.InverseTransformPoint(Input.WorldPosition);
            var reach = buy.Element.Size / 2 + new Vector2(40);      // a hand strays between two clicks
            isLeft = Math.Abs(at.X) < reach.X && Math.Abs(at.Y) < reach.Y;
            Fit();
        }

        public void Fit()
        {
            // In a tall window Cancel reaches to the other edge, so that the two fill the row.
            float side = isLeft ? -1 : 1;
            Put(buy, side * (Canvas.IsWide ? 540 : 400), Canvas.IsWide ? 420 : 252);
            Put(cancel, side * (Canvas.IsWide ? 0 : -134), Canvas.IsWide ? 460 : 784);
            Object.GetInChildren<Gloss>(includeInactive: true)?.Object.Destroy();
            Gloss.On(buy);
        }

        static void Put(Button which, float fromMiddle, float width)
        {
            which.Element.Width = width;
            which.Element.Place(Canvas.Width / 2 + fromMiddle, ButtonsY);
            Kit.TextOf(which)!.Element.Width = width - TextMargin;
        }
    }

    static Label Printed(EngineObject sheet, float x, float y, float w, float size, FontWeight weight)
    {
        var label = sheet.Text("", x, y, w, size).Colour(Print);
        label.Weight = weight;
        return label;
    }

    /// <summary>A line of the bill, with its coin. The name's label comes back.</summary>
    static Label Row(EngineObject sheet, float y, float size, float sumSize, string text, out Label sum)
    {
        var name = Printed(sheet, 340, y, 270, size, FontWeight.ExtraBold).Left();
        name.Text = text;
        sum = Printed(sheet, 624, y, 176, sumSize, FontWeight.Black).Right();
        name.Object.Add(new BesideSum { sum = sum, coin = sheet.Image("ui/store/play-money", 498, y, sumSize * 1.05f, sumSize * 1.05f).Element, name = name.Element, y = y });
        return name;
    }

    /// <summary>The coin stands at its sum, and the name before it has the rest of the line.</summary>
    sealed class BesideSum : Component
    {
        const float RightEnd = 712, LeftEnd = 205;

        public Label sum = null!;
        public Element coin = null!, name = null!;
        public float y;

        string? written;

        public override void FrameTick()
        {
            if (sum.Text != written)
            {
                written = sum.Text;
                float x = RightEnd - Math.Min(sum.PreferredWidth, sum.Element.Width) - 8 - coin.Width / 2;
                coin.Place(x, y);
                name.Width = x - coin.Width / 2 - 10 - LeftEnd;
                name.Place(LeftEnd + name.Width / 2, y);
            }
        }
    }

    void Fill(IReadOnlyList<BaseRewardData> contents)
    {
        display.Text = store.FindIapPack_Price(product.id);
        title.Text = Texts.Say(name);
        picture.Sprite = ArtLibrary.Find(product.picture);
        ownedSum.Text = leftSum.Text = "…";
        priceSum.Text = "-" + Sum(product.price);
        if (contents is [var only] && LoadResourcesController.Instance.LoadIconCurrency(only.type) is { } icon && only.type is ResourceType.Gem or ResourceType.Gold)
        {
            contentsRow.Image(null, 26, 30, 54, 54).Sprite = icon;
            contentsText.Text = $"{Texts.Number(only.value)} {(only.type == ResourceType.Gem ? Texts.Of("label_gems") : Texts.Say("Gold"))}";
            return;
        }
        float size = Math.Min(92, (contentCells.Width + CellGap) / contents.Count - CellGap);
        foreach (var reward in contents)
        {
            contentCells.SmallItem(0, 0, size, 26).SetData(reward);
        }
    }

    void DrawPurse(double balance)
    {
        double left = balance - product.price;
        ownedSum.Text = Sum(balance);
        leftName.Text = left < 0 ? Texts.Say("Missing") : Texts.Say("Left in it");
        leftSum.Text = Sum(Math.Abs(left));
        leftSum.Colour(left < 0 ? Bad : Good);
    }

    // ---- movement; in real time, for a battle may stand still below ----

    IEnumerator Enter()
    {
        machine.LocalPosition = new Vector3(0, 700, 0);
        Tweens.MoveLocalY(machine, 0, 0.28f).SetEase(Ease.OutBack).SetUnscaled();
        float up = keeper.LocalPosition.Y;
        keeper.LocalPosition -= new Vector3(0, 120, 0);
        Tweens.MoveLocalY(keeper, up, 0.2f).SetEase(Ease.OutBack).SetDelay(0.22f).SetUnscaled();
        paper.LocalPosition = new Vector3(0, PaperHeight, 0);
        buttons.SetActive(false);
        yield return Wait.RealSeconds(0.3f);
        for (int i = 1; i <= 9; i++)
        {
            paper.LocalPosition = new Vector3(0, PaperHeight * (1 - i / 9f), 0);
            yield return Wait.RealSeconds((Opening - 0.3f) / 9);
        }
        buttons.SetActive(true);
        Pop(buyBtn.Object);
        Pop(cancelBtn.Object);
        if (Focus.IsShown)
        {
            Focus.Show(cancelBtn);      // until now there was only the receipt to choose from
        }
    }

    static void Pop(SceneObject what)
    {
        what.LocalScale = new Vector3(0.6f);
        Tweens.Scale(what, 1, 0.16f).SetEase(Ease.OutBack).SetUnscaled();
    }

    /// <summary>The display counts dots while the store thinks about it.</summary>
    void ShowWaiting(double seconds) =>
        display.Text = seconds < 1 ? store.FindIapPack_Price(product.id) : new string('•', 1 + (int)(seconds * 2.5) % 3);

    void PullLever()
    {
        Tweens.Value(Object, 0, 1, 0.3f, t => till["lever"].Turn = -50 * (t < 0.33f ? t * 3 : (1 - t) * 1.5f)).SetUnscaled();
        Tweens.Value(Object, 0, 1, 0.15f, t => till["drawer"].Move = new Vector2(0, -24 * t)).SetUnscaled();
    }

    void PayOut()
    {
        if (purse is { } full)
        {
            Tweens.Value(Object, 0, 1, 0.4f, t => ownedSum.Text = Sum(full.balance - product.price * t)).SetUnscaled();
        }
        for (int i = 0; i < 3; i++)
        {
            var coin = machine.Image("ui/store/play-money", 262, 1230, 64).Object;
            var from = coin.LocalPosition;
            var to = from + new Vector3(210 + 60 * i, 420, 0);
            Tweens.Value(coin, 0, 1, 0.4f, t => coin.LocalPosition = Vector3.Lerp(from, to, t) + new Vector3(0, 320 * t * (1 - t), 0))
                .SetDelay(0.07f * i).SetUnscaled().OnComplete(coin.Destroy);
        }
    }

    void Refuse(Payment result)
    {
        bool isDeclined = result == Payment.Declined;
        Tweens.Value(machine, 0, 1, 0.25f, t => machine.LocalPosition = new Vector3(8 * (1 - t) * MathF.Sin(t * 50), 0, 0)).SetUnscaled();
        display.Text = isDeclined ? Texts.Say("NO SALE") : "?";
        display.Colour(0xff8a6a);
        rays.Colour(0xd4293f, 0.35f);
        cancelBtn.Hidden();
        buyBtn.Hidden();
        closeBtn.Hidden(false);
        gamepadDefaultSelectable = closeBtn;
        Pop(closeBtn.Object);
        if (!isDeclined)
        {
            words.Text = Texts.Say("The store does not answer.");
            quietWords.Text = Texts.Say("If this was paid, you will get it.");
            return;
        }
        title.Hidden();
        contentsRow.SetActive(false);
        contentCells.Hidden();
        purseImage.Hidden();
        emptyPurse.Hidden(false);
        emptyPurse.Object.Add(new Fluttering { purse = emptyPurse });
        priceName.Text = Texts.Say(name);
        priceSum.Text = Sum(product.price);
        words.Text = Texts.Say("Your purse fills up a little every day.");
        quietWords.Text = Texts.Say("It is play money. No real money moves.");
        stamp.Object.LocalScale = new Vector3(2);
        Tweens.Call(0.3f, () =>
        {
            stamp.Hidden(false);
            AudioManager.Instance.PlaySound(SoundName.Equip_Unwear);
            Tweens.Scale(stamp.Object, 1, 0.1f).SetEase(Ease.InQuad).SetUnscaled();
        }, Object).SetUnscaled();
    }

    void FallOut()
    {
        buttons.SetActive(false);
        Tweens.MoveLocalY(machine, -1900, Falling).SetEase(Ease.InBack).SetUnscaled();
    }

    /// <summary>What lives in an empty purse.</summary>
    sealed class Fluttering : Component
    {
        public Puppet purse = null!;

        public override void FrameTick()
        {
            float t = (float)(Time.Real % 1000);
            purse["moth"].Move = new Vector2(10 * MathF.Sin(t * 2.1f), 8 * MathF.Sin(t * 3.3f));
            purse["moth"].Scale = new Vector2(0.75f + 0.25f * MathF.Abs(MathF.Sin(t * 14)), 1);
        }
    }
}
