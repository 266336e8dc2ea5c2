namespace AshBastion.Game;

public sealed partial class InboxPanel : ILayout, IWide
{
    Puppet box = null!, emptyBox = null!;

    void ILayout.Build()
    {
        this.Backdrop();
        this.Image("ui/common/glow-rays", 226, 386, 1100, 1100).Wide(668, 470, 1900, 1900).Colour(0xffffff, 0.6f).Object.Add(new Spinning { spin = new Vector3(0, 0, 4) });
        box = this.Puppet("ui/inbox/mailbox", 226, 378, 390, 390).Wide(668, 470, 600, 600);
        box.Object.Add(new Waving { box = box });
        this.Ribbon(Texts.Of("menu_inbox"), Canvas.IsWide ? 668 : 700, Canvas.IsWide ? 826 : 330, Canvas.IsWide ? 760 : 660, 78);
        var body = this.Group(540, 960, 1080, 1920, "Body").WideBy(1310, -499);
        body.Object.Add(new Rising());
        var frame = body.Frame(540, 560 + 720, 1100, 1440).Wide(540, 1280, 1100, 1262);
        emptyBox = body.Puppet("ui/inbox/mailbox", 540, 1100, 520, 520).Hidden();
        emptyBox["flag"].Turn = 90;
        var list = body.ScrollColumn(540, Canvas.IsWide ? 1280 : 1250, 1060, Canvas.IsWide ? 1206 : 1316);
        list.Padding = new Vector4(0, 0, 18, 30);
        frame.Scrolls(list.GetInParents<ScrollView>()!);
        rows = new(() => MessageItem.Build(list));
        closeButton = this.CloseButton(1010, 214, 88).Wide(2442, 196);
    }

    /// <summary>Called by the lobby: the letter opens over everything that belongs to the tabs.</summary>
    public void AddReader(Canvas popups) => detailMessagePanel = popups.Panel<DetailMessagePanel>();

    void DrawBox(bool isEmpty, bool hasNew)
    {
        box["flag"].Turn = hasNew ? 0 : 90;
        emptyBox.Hidden(!isEmpty);
    }

    /// <summary>Whoever helps with the post greets.</summary>
    sealed class Waving : Component
    {
        public Puppet box = null!;

        public override void FrameTick() => box["hand"].Turn = 8 * MathF.Sin((float)(Time.Real % 2.4) / 2.4f * MathF.Tau);
    }
}

public sealed partial class MessageItem
{
    const float Size = 118, Pitch = 126;

    Image ground = null!;
    CanvasGroup content = null!;
    Label more = null!;
    Cells<BasicItem> rewards = null!;

    public static MessageItem Build(EngineObject parent)
    {
        var row = new MessageItem { _btnClick = parent.Button("ui/events/task-row", 0, 0, 1024, 170) };
        var button = row._btnClick;
        row.ground = button.Face!;
        var content = button.Layer("Content");
        row.content = content.Object.Add<CanvasGroup>();
        row._imgIcon = content.Image("ui/common/icon-mail", 90, 82, 128, 128);
        row._imgIcon.KeepsProportions = true;
        row._textTitle = content.Title("", 0, 60, 400, 42).Left();
        content.Image("ui/common/timer", 194, 120, 40, 40);
        row._textDate = content.Title("", 372, 120, 300, 30).Left().Colour(Kit.NumberText);
        row.more = content.Title("", 0, 82, 70, 34);
        // They are only shown: a press anywhere on the row opens the letter.
        var shown = content.Layer("Rewards");
        shown.Object.Add(new CanvasGroup { BlocksInput = false });
        row.rewards = new(() => shown.SmallItem(0, 0, Size));
        row._imgNoti = button.Badge(1006, 12, 54);
        return button.Object.Add(row);
    }

    void Draw(bool isNew, List<BaseRewardData> listReward)
    {
        ground.Sprite = ArtLibrary.Find(isNew ? "ui/events/task-row-ready" : "ui/events/task-row-done");
        _imgIcon.Sprite = ArtLibrary.Find(isNew ? "ui/common/icon-mail" : "ui/home/mail-open");
        _imgNoti.Hidden(!isNew);
        content.Alpha = isNew ? 1 : 0.55f;
        int hidden = Math.Max(0, listReward.Count - RewardsShown);
        float right = 998 - Size / 2 - (hidden > 0 ? 70 : 0);
        more.Hidden(hidden == 0);
        more.Text = $"+{hidden}";
        more.Element.Place(right + Size / 2 + 38, 82);
        int count = listReward.Count - hidden;
        rewards.Fill(listReward.Take(count).ToList(), (cell, reward, i) =>
        {
            cell.SetData(reward);
            cell.Object.Get<Element>()!.Place(right - Pitch * (count - 1 - i), 82);
        });
        _textTitle.Element.Width = right - Pitch * count + Size / 2 - 190;
        _textTitle.Element.Place(176 + _textTitle.Element.Width / 2, 64);
    }
}

public sealed partial class DetailMessagePanel : ILayout
{
    const float PaperY = 850;

    Element paper = null!;
    Cells<BasicItem> rewards = null!;

    void ILayout.Build()
    {
        this.Spans(346, 1650);
        this.Cover(0x150c26, 0.8f);
        this.Image("ui/common/glow-rays", 540, 960, 2000, 2000).Colour(0xffffff, 0.3f).Object.Add(new Spinning { spin = new Vector3(0, 0, 4) });
        var box = this.Group(540, 960, Canvas.Width, Canvas.Height, "Letter");
        box.Object.Add(new GeneralPopupTweener { duration = 0.18f });
        box.Image("ui/inbox/envelope-back", 540, 1090, 1000, 900);
        // Until it is out, the paper's foot lies in the envelope.
        var opening = box.Group(540, 750, Canvas.Width, 1500, "Opening");
        opening.Object.Add<Mask>();
        paper = opening.Image("ui/inbox/letter", 540, PaperY, 860, 960).Element;
        _textDescription = paper.Paragraph("", 438, 400, 716, 500, 48).Colour(0x3c2348).Left();
        signature = paper.Text("", 438, 640, 716, 46).Colour(0x8a3a52).Right();
        box.Image("ui/inbox/envelope-front", 540, 1300, 1000, 520);
        var gifts = box.Group(540, 1290, Canvas.Width, 240, "Rewards");
        rewards = new(() => gifts.SmallItem(0, 0, 232, 46));
        _btnClaim = box.Button(ButtonKind.Green, Texts.Of("btn_claim"), 540, 1560, 560, 180, textSize: 78);
        _btnClaim.Object.Add(new Breathing());
        var claimed = box.Group(540, 1560, 500, 180, "Claimed");
        claimed.Image("ui/common/check", 110, 90, 130, 130);
        claimed.Title(Texts.Of("label_claimed"), 340, 90, 300, 52).Left();
        _imgClaimed = claimed.Object;
        closeButton = box.CloseButton(974, 392);
        gamepadDefaultSelectable = _btnClaim;
    }

    void Open(List<BaseRewardData> listReward, bool isNew)
    {
        paper.Place(540, PaperY + 560);
        Tweens.MoveLocalY(paper.Object, 750 - PaperY, 0.28f).SetDelay(0.12f).SetEase(Ease.OutBack).SetUnscaled();
        var (size, pitch) = listReward.Count switch { <= 2 => (232f, 270f), 3 => (210f, 236f), <= 5 => (160f, 176f), var many => (870f / many, 950f / many) };
        rewards.Fill(listReward, (cell, reward, i) =>
        {
            cell.SetData(reward);
            cell.ActiveShowInforReward(reward);
            cell.canvasGroup.Alpha = isNew ? 1 : 0.5f;
            cell.Object.Get<Element>()!.Place(Canvas.Width / 2 + (i - (listReward.Count - 1) / 2f) * pitch, 120);
            cell.Object.LocalScale = Vector3.Zero;
            Tweens.Scale(cell.Object, size / 232, 0.18f).SetDelay(0.3f + 0.07f * i).SetEase(Ease.OutBack).SetUnscaled();
        });
        this.StartDelayMethodRealTime(0.3f, () => AudioManager.Instance.PlaySound(SoundName.Show_Reward));
    }
}
