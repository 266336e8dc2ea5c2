using System.Globalization;

namespace AshBastion.Game;

/// <summary>The home tab.</summary>
public sealed class HomePanel : Panel, ILayout, IWide
{
    public MainGameUI home = null!;

    void ILayout.Build() => home = Object.Add(new MainGameUI());
}

public sealed partial class MainGameUI : ICancel
{
    /// <summary>Built after the other screens: only what they offer gets a button.</summary>
    public void Build(TitleScreenController lobby)
    {
        Layer();
        var campaign = Object.Layer("Campaign");
        MainCampaignPanel = campaign.Object;
        BuildCard(campaign);
        BuildShortcuts(campaign);
        lobby.modeSelectStartButton = campaign.PriceButton(ButtonKind.Gold, Texts.Of("btn_start"), "Currency/6", ModeSelectState.Price.ToString(CultureInfo.InvariantCulture), 540, 1405, 540, 218, out var price).Wide(1990, 937);
        lobby.modeSelectStartButton.Object.Add(new Breathing());
        lobby.modeSelectStartButtonEnergyText = price;

        DailyChallengePanel = DailyChallengeControl.Build(Object, this);
        features = new Features(lobby, this);
        AddButtons();
        bool isAlone = !features.All.Exists(static feature => feature is { Place: Place.Bottom, IsThere: true });
        lobby.mainQuestPopup!.strip = MissionDescription.Build(campaign, isAlone ? 540 : 455, 1611, Canvas.IsWide ? 620 : isAlone ? 832 : 760).Wide(1990, 1119).Hidden();

        if (Canvas.IsWide)
        {
            // Both stand beside the card.
            var quest = lobby.mainQuestPopup.strip._btn;
            lobby.modeSelectStartButton.Next = way => way.X < 0 ? stageBtn : null;
            quest.Next = way => way.X < 0 ? chestBtn : way.X > 0 ? quest : null;
        }

        StageUI = SelectStageUI.Build(Object);

        void Layer()
        {
            if (!Canvas.IsWide)      // else the city stands behind all tabs
            {
                Object.Image("ui/home/background", 540, 960, 1080, 1920);
                Object.Image("ui/battle/hud-shade", 540, 75, 1080, 150);
                Object.Layer("Embers").Object.Add(new Embers());
            }
        }
    }

    /// <summary>Say that the card leads to the other chapters.</summary>
    Image[] arrows = [];

    void BuildCard(Element campaign)
    {
        var card = campaign.Group(540, 778, 708, 944, "Card").Wide(1280, 696);
        card.Frame(354, 472, 708, 944).BlocksInput = false;
        stageBtn = card.Area(354, 380, 680, 700);
        var window = stageBtn.Group(340, 330, 640, 640, "Window");
        window.Object.Add<Mask>();
        stageBtn.Outline = window;      // between the chapter's name and how far he came
        stageArt = window.Image(null, 320, 320, 640, 640);
        arrows = [card.Image("ui/common/arrow-left", 40, 384, 54, 60), card.Image("ui/common/arrow-right", 668, 384, 54, 60)];
        arrows[0].Object.Add(new Nudging { way = new Vector2(-10, 0) });
        arrows[1].Object.Add(new Nudging { way = new Vector2(10, 0) });
        nameStageTxt = card.Ribbon("", 354, 2, 776);

        timeSurviveTxt = card.Title("", 354, 716, 620, 36);
        chestBtn = card.Area(354, 830, 660, 170);
        chests = StageChests.Build(chestBtn, 330, 85);
        chests.badge = chestBtn.Badge(620, 20);
    }

    Image soundSign = null!, musicSign = null!;

    void BuildShortcuts(Element campaign)
    {
        var row = campaign.Group(540, 193, 400, 76, "Shortcuts").Wide(1280, 70).Row(24, fits: false);
        row.X = Along.Middle;
        (shopBtn, _) = Small("ui/common/tab-shop");
        (SBtn, soundSign) = Small("Sound/UI_icon_sound_on");
        (MBtn, musicSign) = Small("ui/common/music-on");

        (Button, Image) Small(string icon)
        {
            var button = row.Button("ui/common/tile-button", 0, 0, 76, 76);
            var sign = button.Image(icon, 38, 34, 50, 50);
            sign.KeepsProportions = true;
            return (button, sign);
        }
    }

    /// <summary>The settings change them, too.</summary>
    public override void FrameTick()
    {
        soundSign.Sprite = ArtLibrary.Find(AudioManager.Instance.SFXVolume > 0 ? "Sound/UI_icon_sound_on" : "Sound/UI_icon_sound_off");
        musicSign.Sprite = ArtLibrary.Find(AudioManager.Instance.MusicVolume > 0 ? "ui/common/music-on" : "ui/common/music-off");
    }

    const float LowRowX = 582;

    SideColumn left = null!, right = null!;

    /// <summary>Patrol, gold mine and daily challenge in a wide window.</summary>
    SideColumn? lowRow;

    /// <summary>The way back stands where the button of the daily challenge was; the others must not close ranks over it.</summary>
    void MakeRoomForBack(bool isThere) => lowRow?.Object.Get<Element>()!.Place(LowRowX - (isThere ? 188 : 0), 1084);

    /// <summary>The player looks for something among the buttons that found no room.</summary>
    public bool IsDrawerOpen => left.IsOpen || right.IsOpen;

    /// <summary>Keys have no place beside the open drawer to tap.</summary>
    public bool OnCancel()
    {
        bool wasOpen = IsDrawerOpen;
        left.Close();
        right.Close();
        return wasOpen;
    }

    void AddButtons()
    {
        SideColumn lowLeft, lowRight, bottom;
        if (Canvas.IsWide)
        {
            (left, right) = (SideColumn.BuildRail(Object, 144, 244, isRight: false), SideColumn.BuildRail(Object, 2416, 244, isRight: true));
            lowLeft = lowRight = bottom = lowRow = SideColumn.BuildRow(Object, LowRowX, 1084);
        }
        else
        {
            (left, right) = (SideColumn.Build(Object, 92, 286), SideColumn.Build(Object, 988, 286));
            (lowLeft, lowRight, bottom) = (SideColumn.Build(Object, 140, 1408), SideColumn.Build(Object, 940, 1408), SideColumn.Build(Object, 940, 1600));
        }
        foreach (var feature in features.All)
        {
            var column = feature.Place switch
            {
                Place.Left => left,
                Place.Right => right,
                Place.LowLeft => lowLeft,
                Place.LowRight => lowRight,
                Place.Bottom => bottom,
                _ => null,
            };
            if (column is null || !feature.IsThere)
            {
                continue;
            }
            var button = feature.Button = column.Add(feature.Icon, feature.Title ?? Texts.Of(feature.Name)).Hidden(!feature.IsAlwaysThere);
            button.AddListener(feature.Go);
            if (feature.RunsOut)
            {
                var time = Countdown.On(button.Caption("", 70, 112, 132, 24).Colour(Kit.NumberText), feature.Screen is OfferPopup offer ? offer.Left : Countdown.Hours);
                feature.Offer = button.Object.Add(new OfferButton { btn = button, time = time });
            }
        }
        if (piggyBankBtn.OrNone() is { } piggy)
        {
            piggyBankUI = PiggyBankUI.On(piggy);
        }
        left.BuildDrawer(Object, opensLeft: false);
        right.BuildDrawer(Object, opensLeft: true);
    }
}

/// <summary>The three chests of a chapter on the way through its floors.</summary>
public sealed class StageChests : Component
{
    Image bar = null!;
    readonly Image[] chests = new Image[3];
    readonly Image[] marks = new Image[3];
    readonly Label[] floors = new Label[3];

    /// <summary>Stands at the bar's beginning while one of another chapter waits.</summary>
    Image other = null!;
    Label otherName = null!;

    /// <summary>Says that there is something to claim, in whichever chapter.</summary>
    public Image badge = null!;

    public static StageChests Build(EngineObject parent, float x, float y)
    {
        var row = parent.Group(x, y, 620, 150, "Chests");
        var chests = new StageChests { bar = row.Bar("energy", 310, 64, 608, 48) };
        chests.other = row.Image("pickups/chest", 58, 56, 88, 88).Hidden();
        chests.otherName = chests.other.Caption("", 44, 106, 116, 26);
        for (int i = 0; i < 3; i++)
        {
            float at = 190 + 190 * i;
            chests.chests[i] = row.Image("pickups/chest", at, 56, 88, 88);
            chests.marks[i] = row.Image("ui/common/check", at, 62, 50, 50).Hidden();
            chests.floors[i] = row.Caption("", at, 118, 126, 26);
        }
        return row.Object.Add(chests);
    }

    public void Draw(Stage stage, float survived)
    {
        var progress = GameDataManager.LoginData.dataStage;
        int taken = stage.stageID < progress.idStageReward ? 3 : stage.stageID > progress.idStageReward ? 0 : progress.endReward ? 3 : progress.currentReward;
        int[] goals = [stage.FloorOfChest(0), stage.FloorOfChest(1), stage.GetTotalFloor()];
        bar.FillAmount = Share(survived, goals);
        bool isElsewhere = stage.stageID != progress.idStageReward && StageVariants.IsChestDue(progress), isHere = !isElsewhere && taken < 3 && survived >= goals[taken];
        other.Hidden(!isElsewhere);
        otherName.Text = Texts.Of("label_chapter") + " " + (progress.idStageReward - ChapterId.First + 1);
        badge.Element.Place(isHere ? 240 + 190 * taken : 102, 20);
        for (int i = 0; i < 3; i++)
        {
            chests[i].Sprite = ArtLibrary.Find(i < taken ? "pickups/chest-open" : "pickups/chest");
            marks[i].Object.SetActive(i < taken);
            floors[i].Text = i < 2 ? Texts.Of("label_stage") + " " + goals[i] : Texts.Of("label_clear");
        }
    }

    /// <summary>The bar reaches a chest exactly when its floor is reached, however far apart the floors are.</summary>
    static float Share(float survived, int[] goals)
    {
        float from = 0, place = 0;
        for (int i = 0; i < 3; i++)
        {
            float next = i == 2 ? 1 : (190 + 190 * i) / 608f;
            if (survived < goals[i])
            {
                return place + (next - place) * Math.Max(0, survived - from) / (goals[i] - from);
            }
            (from, place) = (goals[i], next);
        }
        return 1;
    }
}

/// <summary>Grows and shrinks a little, to be noticed.</summary>
public sealed class Breathing : Component
{
    Tween tween;

    public override void OnActivated()
    {
        Object.LocalScale = Vector3.One;
        tween = Tweens.Scale(Object, 1.03f, 0.9f).SetEase(Ease.InOutSine).SetUnscaled().SetLoops(-1, backAndForth: true);
    }

    public override void OnDeactivated() => tween.Cancel();
}

/// <summary>Moves to and fro, to show a way.</summary>
public sealed class Nudging : Component
{
    /// <summary>Canvas units.</summary>
    public Vector2 way;

    Vector3? home;
    Tween tween;

    /// <summary>From where it stands now.</summary>
    public void Restart()
    {
        home = null;
        OnActivated();
    }

    public override void OnActivated()
    {
        Object.LocalPosition = home ??= Object.LocalPosition;
        tween = Tweens.MoveLocal(Object, home.Value + new Vector3(way, 0), 0.6f).SetEase(Ease.InOutSine).SetUnscaled().SetLoops(-1, backAndForth: true);
    }

    public override void OnDeactivated() => tween.Cancel();
}

/// <summary>Sparks of the burning city that drift up over a screen.</summary>
public sealed class Embers : Graphic
{
    const int Count = 34;

    public override void Paint(IPainter painter, in Placement at, Vector2 size, float alpha)
    {
        for (int i = 0; i < Count; i++)
        {
            // Every spark has its own speed and way, found from its number: nothing is stored.
            float seed = i * 0.618034f % 1, speed = 40 + 70 * (i * 0.377f % 1);
            float height = ((float)(Engine.Time.Real * speed) + seed * 2000) % 2000;
            float x = (i * 0.7548f % 1 - 0.5f) * size.X + 40 * MathF.Sin(height * 0.006f + i);
            float glow = MathF.Sin(MathF.PI * height / 2000) * (0.55f + 0.45f * MathF.Sin((float)Engine.Time.Real * 3 + i * 2));
            float width = 4 + i % 4 * 1.6f;
            painter.Fill(at.Moved(x, height - 1000), new Vector2(width), Colors.Rgb(i % 3 == 0 ? 0xffe27a : 0xffb53e, glow * alpha));
        }
    }
}
