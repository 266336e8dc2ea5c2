namespace AshBastion.Game;

public sealed partial class DailyChallengeControl
{
    const float BarLeft = 232, BarWidth = 616;

    SceneObject logo = null!, tile1 = null!, tile2 = null!, startBtn = null!, buyGemBtn = null!;
    CanvasGroup buffGroup = null!, chestGroup = null!;
    Image way = null!;

    public static DailyChallengeControl Build(EngineObject parent, MainGameUI home)
    {
        var layer = parent.Layer("Daily challenge");
        layer.Object.SetActive(false);
        var control = new DailyChallengeControl();
        layer.Plate(layer.Width / 2, layer.Height / 2, layer.Width, layer.Height, 0x2a1650, 0.3f);
        control._bodyButton = layer.Area(layer.Width / 2, layer.Height / 2, layer.Width, layer.Height);
        control._bodyButton.PressMove = 0;

        // In a wide window it takes the place of the chapter's card, as it is.
        var page = layer.Group(540, 960, Canvas.Width, Canvas.Height, "Page").Wide(1280, 908);
        var field = page.Frame(540, 620, 724, 672);
        field.BlocksInput = false;
        control.tile1 = field.Object;
        var inside = field.Group(362, 328, 672, 616, "Sides");
        inside.Object.Add<Mask>();
        Side(168, 0x2757a4);
        Side(504, 0x9c2a48);
        inside.Plate(336, 308, 22, 700, Kit.Ink).Turned(-2);
        inside.Plate(336, 308, 10, 700, 0xffd84a).Turned(-2);

        var cards = page.Layer("Cards");
        control.buffGroup = cards.Object.Add<CanvasGroup>();
        control._buffs =
        [
            DailyChallengeBuffBtn.Build(cards, BuffType.Player, 372, 655),
            DailyChallengeBuffBtn.Build(cards, BuffType.Monster, 708, 655),
        ];
        var emblem = page.Group(540, 296, 700, 276, "Logo");
        emblem.Image("ui/daily/logo", 350, 138, 700, 276);
        emblem.Ribbon(Texts.Of("home_daily_challenge"), 350, 232, 756, 58);
        control.logo = emblem.Object;

        var shelf = page.Frame(540, 1109, 724, 290);
        shelf.BlocksInput = false;
        control.tile2 = shelf.Object;
        var chests = page.Layer("Chests");
        control.chestGroup = chests.Object.Add<CanvasGroup>();
        control.way = chests.Bar("energy", BarLeft + BarWidth / 2, 1146, BarWidth, 46);
        for (int i = 0; i < 3; i++)
        {
            control._chestButtons.Add(DailyChallengeChestButton.Build(chests, i + 1, 332 + 228 * i, 1092, 124 + 10 * i));
        }

        home.startDailyChallenge = layer.PriceButton(ButtonKind.Gold, Texts.Of("btn_start"), "Currency/6", $"{Price}", 540, 1405, 540, 218, out control._energyText).Wide(1990, 937);
        control._noti = home.startDailyChallenge.Badge(530, 12, 64).Object;
        home.buyGemDailyChallenge = layer.Button(ButtonKind.Gold, Texts.Of("challenge_extra_run"), 540, 1405, 540, 218, textSize: 56).Wide(1990, 937);
        home.buyGemDailyChallenge.Costs = true;
        Kit.TextOf(home.buyGemDailyChallenge)!.Element.Place(270, 70);
        Cost("Currency/1", "100 +", 122);
        Cost("Currency/6", $"{Price}", 350);        // the run that the gems open costs energy like any other
        (control.startBtn, control.buyGemBtn) = (home.startDailyChallenge.Object, home.buyGemDailyChallenge.Object);
        home.dailyChallengeBackBtn = layer.Tile("ui/common/tab-home", Texts.Of("btn_back"), 940, 1600).Wide(770, 1084);

        var strip = layer.Inset(455, 1611, 760, 100).Wide(1990, 1116, 540, 104);     // there in two lines
        strip.Image("ui/home/daily-challenge", 58, 48, 84, 84).Wide(100, 50).KeepsProportions = true;
        control._chanceTextToday = strip.Title("", 108 + 153, 48, 306, 34).Wide(162 + 153, 32).Left();
        strip.Image("ui/common/timer", 456, 48, 46, 46).Wide(182, 74, 38, 38);
        control._resetCountdown = strip.Title("", 614, 48, 260, 30).Wide(214 + 145, 74, 290).Left().Colour(Kit.NumberText);
        control.reset = Countdown.On(control._resetCountdown, static left => Texts.Say($"Resets in {Countdown.Minutes(Math.Max(60, left))}"));
        control.reset.idle = null;

        control._blockRewards = DailyChallengeBlockInfo.Build(layer);
        control._buffInfo = DailyChallengeBuffPopup.Build(layer);
        return layer.Object.Add(control);

        void Cost(string icon, string amount, float x)
        {
            home.buyGemDailyChallenge!.Image(icon, x, 149, 68, 68).KeepsProportions = true;
            home.buyGemDailyChallenge!.Title(amount, x + 114, 149, 150, 52).Bold(0x7a2f1c).Left();
        }

        void Side(float x, int rgb)
        {
            inside.Plate(x, 308, 336, 616, rgb);
            var light = inside.Group(x, 308, 336, 616, "Light");
            light.Object.Add<Mask>();
            light.Image("ui/common/glow-rays", 168, 330, 900, 900).Colour(0xffffff, 0.22f);
        }
    }

    /// <summary>The golden line joins the chests that were reached.</summary>
    void DrawWay()
    {
        int last = _chestButtons.FindLastIndex(chest => chest.Status != ChestStatus.Locked);
        way.FillAmount = last < 0 ? 0 : last == _chestButtons.Count - 1 ? 1 : (332 + 228 * last - BarLeft) / BarWidth;
    }

    // ---- movement ----

    void DefaultTween()
    {
        foreach (var part in (SceneObject[])[tile1, tile2, startBtn, buyGemBtn])
        {
            Tweens.Cancel(part);
            part.LocalScale = new Vector3(0.5f);
        }
        buffGroup.Object.LocalScale = new Vector3(1.5f);
        buffGroup.Alpha = chestGroup.Alpha = 0;
    }

    void AnimShow()
    {
        DefaultTween();
        Grow(tile1, 0);
        Grow(tile2, 0.1f);
        Grow(startBtn, 0.1f);
        Grow(buyGemBtn, 0.1f);
        Grow(logo, 0.2f);
        Grow(buffGroup.Object, 0.3f);
        Grow(chestGroup.Object, 0.4f);
        Tweens.Value(Object, 0, 1, 0.2f, alpha => buffGroup.Alpha = alpha).SetDelay(0.3f).SetUnscaled();
        Tweens.Value(Object, 0, 1, 0.2f, alpha => chestGroup.Alpha = alpha).SetDelay(0.4f).SetUnscaled();

        static void Grow(SceneObject part, float after) => Tweens.Scale(part, 1, 0.2f).SetDelay(after).SetEase(Ease.InOutBack).SetUnscaled();
    }

    internal void Pulse()
    {
        foreach (var card in _buffs)
        {
            Tweens.Scale(card.Object, 1.3f, 0.2f).SetUnscaled().OnComplete(() => Tweens.Scale(card.Object, 1, 0.2f).SetUnscaled());
            if (CameraShaker.IsOn)
            {
                ToolHelper.TransformShake(card.Object).SetUnscaled();
            }
        }
    }
}

public sealed partial class DailyChallengeChestButton
{
    Image _hightlight = null!, _mainImg = null!, _claimed = null!;
    Sprite?[] _iconChest = [];
    Label time = null!;

    public static DailyChallengeChestButton Build(EngineObject parent, int number, float x, float y, float size)
    {
        var chest = new DailyChallengeChestButton { _button = parent.Area(x, y, 190, 230) };
        var button = chest._button;
        button.KeepsFocus = true;       // the next press would begin a run, or buy one
        chest._iconChest = [ArtLibrary.Find($"ui/daily/chest-{number}"), ArtLibrary.Find($"ui/daily/chest-{number}-open")];
        chest._hightlight = button.Image("ui/common/glow-rays", 95, 115, 260, 260).Colour(0xffd84a);
        chest._hightlight.Object.Add(new Spinning { spin = new Vector3(0, 0, 14) });
        chest._mainImg = button.Image(null, 95, 115, size, size);
        chest._claimed = button.Image("ui/common/check", 95, 122, 60, 60);
        chest.time = button.Title("", 95, 222, 160, 36);
        button.Badge(146, 58, 50);
        return button.Object.Add(chest);
    }

    void SetStatus(ChestStatus status)
    {
        bool isReady = status == ChestStatus.Unlocked, isTaken = status == ChestStatus.Collected;
        _hightlight.Hidden(!isReady);
        Kit.BadgeOf(_button)!.SetActive(isReady);
        _mainImg.Sprite = _iconChest[isTaken ? 1 : 0];
        _claimed.Hidden(!isTaken);
        _button.Interactable = !isTaken;
        time.Color = status == ChestStatus.Locked ? Color.White : Colors.Rgb(Kit.NumberText);
    }
}

public sealed partial class DailyChallengeBuffBtn
{
    Image picture = null!;
    Label title = null!, text = null!;

    public static DailyChallengeBuffBtn Build(EngineObject parent, BuffType type, float x, float y)
    {
        bool isGood = type == BuffType.Player;
        var card = new DailyChallengeBuffBtn { Type = type, _btn = parent.Button(isGood ? "ui/daily/card-buff" : "ui/daily/card-debuff", x, y, 322, 503) };
        var face = card._btn;
        face.Caption(Texts.Of(isGood ? "challenge_blessing" : "challenge_curse"), 161, 118, 240, 30).Colour(isGood ? 0xa8dcff : 0xffb0b0);
        card.picture = face.Image(null, 161, 212, 150, 150);
        card.picture.KeepsProportions = true;
        card.title = face.Title("", 161, 330, 246, 36);
        card.text = face.Paragraph("", 161, 412, 246, 92, 27).Colour(0xe8defc).Centred();
        return face.Object.Add(card);
    }
}

/// <summary>What is in a chest.</summary>
public sealed class DailyChallengeBlockInfo : Component
{
    const float Pitch = 142;

    Element box = null!;
    Cells<BasicItem> _items = null!;

    public static DailyChallengeBlockInfo Build(EngineObject parent)
    {
        var place = parent.Group(540, 960, 0, 0, "Chest's content");
        place.Object.SetActive(false);
        var box = place.Image("ui/common/tooltip", 0, -190, 164, 164).Blocks().Element;
        place.Image("ui/common/tooltip-tail", 0, -90, 72, 56);
        return place.Object.Add(new DailyChallengeBlockInfo { box = box, _items = new(() => box.SmallItem(0, 0, 128)) });
    }

    public void OnShow(List<BaseRewardData> rewards, Vector2 at)
    {
        Tooltip.Raise(Object);
        Object.Position = new Vector3(at, Object.Position.Z);
        box.Width = Pitch * rewards.Count + 22;
        _items.Fill(rewards, (cell, reward, i) =>
        {
            bool isAnyPart = reward is { type: ResourceType.Gadget, itemId: 0 };
            cell.SetData(reward, isRandomTechPart: isAnyPart);
            if (isAnyPart)
            {
                cell.reward.Element.Size = new Vector2(88);
            }
            cell.ActiveShowInforReward(reward);
            cell.Object.Get<Element>()!.Place(Pitch * i + 82, 80);
        });
        Tooltip.Open(Object, box);
    }

    public void Hide() => Object.SetActive(false);
}

/// <summary>A card's text, large.</summary>
public sealed class DailyChallengeBuffPopup : Component
{
    Element box = null!;
    internal Label _title = null!, _description = null!;

    public static DailyChallengeBuffPopup Build(EngineObject parent)
    {
        var place = parent.Group(540, 960, 0, 0, "Card's text");
        place.Object.SetActive(false);
        var box = place.Image("ui/common/tooltip", 0, 20, 520, 210).Blocks();
        return place.Object.Add(new DailyChallengeBuffPopup
        {
            box = box.Element,
            _title = box.Text("", 260, 50, 470, 36),
            _description = box.Paragraph("", 260, 128, 470, 110, 30).Colour(Kit.Ink).Centred(),
        });
    }

    public void OnShow(BuffType type, string title, string description, Element card)
    {
        const float Clear = 150;        // canvas units from the card's edge to the text's middle
        Tooltip.Raise(Object);
        (_title.Text, _description.Text) = (title, description);
        _title.Color = type == BuffType.Monster ? Colors.Rgb(0xc82030) : Colors.Rgb(0x1f8a2c);
        // A chosen card that it covered would lose the focus, and the next press would begin the day's only run.
        float lift = Focus.IsShown ? (card.Height / 2 + Clear) * card.Object.WorldScale.Y : 0;
        Object.Position = new Vector3(card.Object.Position2 + new Vector2(0, lift), Object.Position.Z);
        Tooltip.Open(Object, box);
    }

    public void Hide() => Object.SetActive(false);
}

static class Tooltip
{
    const float Edge = 18;

    /// <summary>Over the home screen's buttons, which stand before the challenge.</summary>
    public static void Raise(SceneObject place)
    {
        place.SetParent(TitleScreenController.instance!.mainGameUI!.Object);
        place.MoveToLastSibling();
    }

    /// <summary>Shows it where it stands. Its box keeps off the edges of the screen.</summary>
    public static void Open(SceneObject place, Element box)
    {
        box.KeepInWindow(Edge);
        place.SetActive(true);
        place.LocalScale = new Vector3(0.8f);
        Tweens.Scale(place, 1, 0.12f).SetEase(Ease.OutBack).SetUnscaled();
    }
}
