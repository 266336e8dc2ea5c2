namespace AshBastion.Game;

/// <summary>
/// What stands over the battle: level, experience or boss health, kills, gold, clock, pause, joystick, banners. All
/// screens of a battle are built here too, so that none of them has to be loaded while time runs.
/// </summary>
public static class BattleHud
{
    /// <param name="warning">The banners of the spawners: first a boss, second a crowd.</param>
    public static void Build(GameController game, out SceneObject warning)
    {
        // What belongs to places of the battle counts in the units of its camera, in every window.
        var field = Canvas.Make("Field", ScreenOrder.Hud).Object;
        game.evernightPanel = field.Panel<EvernightPanel>();
        var steering = field.Panel<HudPanel>();
        Steering(game, steering);
        var canvas = Canvas.Make("HUD", ScreenOrder.Hud, wide: true).Object;
        var hud = canvas.Panel<HudPanel>();
        game.hud = hud;
        hud.steering = steering;
        hud.Image("ui/battle/hud-shade", 540, 160, 1080, 320).Wide(1280, 40, keeps: Edge.Top).Object.Add(new AcrossWindow());
        var above = hud.Plate(540, -900, 1080, 1800, 0x1c1228, 0.72f).Wide(1280, -900, keeps: Edge.Top);      // seen where the window is taller than the canvas
        above.BlocksInput = false;
        above.Object.Add(new AcrossWindow());
        Counters(game, hud);
        Bars(game, hud);
        var pointer = steering.Image("ui/battle/pointer-gate", 540, 960, 128, 128);
        pointer.Object.Add(new GatePointer { picture = pointer });
        game.pauseButton = hud.Button("ui/common/tile-button", 1000, 72, 118, 118).Wide(2427, 74, keeps: Edge.Top);
        game.pauseButton.Image("ui/common/icon-pause", 59, 54, 66, 66);

        var notices = Canvas.Make("Notices", ScreenOrder.Hud + 1, wide: true).Object;
        LootHint(game, notices);
        FloorNotices(game, notices);
        warning = notices.WholeLayer("Warnings").Object;
        warning.Add(new ForTheBattle { group = warning.Add(new CanvasGroup { BlocksInput = false }) });
        WarningBanner.Make(warning, "ui/battle/boss-warning", 400, 296, boss: true);
        WarningBanner.Make(warning, "ui/battle/wave-warning", 300, 120, boss: false);
        game.flashScreen = Flash(notices);

        BattleScreens.Build(game);
    }

    static void Steering(GameController game, Panel hud)
    {
        // The whole window is the stick's: it comes to where the thumb is.
        var stick = hud.Joystick(540, 960, 1080, 1920, 540, 1752, 270);
        stick.Object.Add(new AcrossWindow { Tall = true });
        MakesWay.Add(stick.Plate!, new(135, 135)).stick = stick;
        game.joystick = stick.Object.Add<CanvasGroup>();
        if (game.player.Get<PlayerController>() is { } player)
        {
            player._joystick = stick;
        }
    }

    static void Counters(GameController game, Panel hud)
    {
        game.killedEnemyTxt = Pill(hud, 141, 196, "ui/common/kills");
        game.goldTxt = Pill(hud, 921, 446, "Currency/0", 248);
        var gold = game.goldTxt.Object.Add(new Counter { label = game.goldTxt });
        game.playerGold.OnGoldChanged.Add(_ => gold.Show(game.playerGold.Gold));
        game.playerGold.goldObject = game.goldTxt.Object.Parent;

        var clock = hud.Title("00:00", 540, 184, 520, 64);
        var bar = hud.Bar("energy", 540, 284, 460, 30);
        bar.Object.Parent!.Get<Element>()!.Wide(2100, 172, keeps: Edge.Top);
        var timer = clock.Object.Add(new TimerUI { timerText = clock, fillProgressBar = bar, progressBar = bar.Object.Parent });
        BossMark(timer.progressBar!).SetActive(false);
        var floor = hud.Caption("", 540, 240, 500, 30).Wide(2330 - 250, 122, keeps: Edge.Top).Colour(Kit.QuietText);
        timer.stage = floor.Element;
        floor.Object.Add(new EndsRight { label = floor }).Fit();
        MakesWay.Add(clock.Object, new(240, 50), titleIsHere: true);
        MakesWay.Add(floor.Object, new(240, 50), titleIsHere: true);
        game.stageProgress = floor.Object.Add(new StageProgress { tmp_progress = floor });
    }

    static Label Pill(Panel hud, float x, float wideX, string icon, float w = 212)
    {
        var pill = hud.Image("ui/common/pill", x, 182, w, 68).Wide(wideX, 178, keeps: Edge.Top);
        pill.Image(icon, 37, 33, 70, 70);
        MakesWay.Add(pill.Object, new(w / 2, 34));
        return pill.Title("0", w / 2 + 23, 33, w - 80, 37);
    }

    /// <summary>One more mark of a boss on the bar of the stage's time.</summary>
    public static SceneObject BossMark(SceneObject bar) => bar.Image("ui/battle/boss-marker", 0, 15, 40, 40).Object;

    static void Bars(GameController game, Panel hud)
    {
        const float WideBar = 558;
        var level = hud.Group(500, 66, 860, 130, "Experience").Wide(561, 71, keeps: Edge.Top);
        var fill = level.Bar("xp", 440, 66, 836, 56);
        fill.Object.Parent!.Get<Element>()!.Wide(282, 66, WideBar);
        fill.Wide(WideBar / 2, 56 * 0.49f, WideBar - 2 * 56 * 0.167f);
        var plate = level.Image("ui/common/level-hex-orange", 2, 68, 118, 126);
        level.Object.Add(new LevelBar { playerXP = game.playerXP, fill = fill, plate = plate, level = plate.Title("1", 59, 62, 84, 50) });
        game.XPbar = level.Object;

        var boss = hud.Group(500, 66, 860, 130, "Bosses").Wide(1304, 68, keeps: Edge.Top);
        var frame = boss.Image("ui/common/bar-frame", 443, 68, 843, 66).Object;
        var lost = frame.Image("ui/common/bar-fill-boss", 421, 32, 815, 42).Fills(FillKind.FromLeft).Colour(0xfff2b0, 0.8f);
        var left = frame.Image("ui/common/bar-fill-boss", 421, 32, 815, 42).Fills(FillKind.FromLeft);
        var face = boss.Image(null, 8, 70, 124, 124);
        boss.Object.Add(new UIBar { fill = left, fillEffect = lost, percent = boss.Title("100%", 443, 68, 200, 36), covered = 0.045f });
        boss.Object.Add(new BossFace { picture = face });
        boss.Object.SetActive(false);
        game.hpBoss = boss.Object;
        hud.Object.Add(new SharedPlace { boss = boss.Object, experience = level.Object });
    }

    static void FloorNotices(GameController game, SceneObject canvas)
    {
        var place = canvas.WholeLayer("Floor notices");
        place.Object.Add(new ForTheBattle { group = place.Object.Add(new CanvasGroup { BlocksInput = false }) });
        var notice = place.WholeLayer("Floor cleared");
        notice.Object.SetActive(false);
        // There the gate that has opened stays free.
        var band = notice.Image("ui/common/ribbon", 540, 560, 860, 152).Wide(1280, 1320, keeps: Edge.Bottom);
        band.Title(Texts.Of("battle_floor_cleared"), 430, 150, 640, 54).Colour(Kit.NumberText);
        game.clearFloorNotice = notice.Object.Add(new ClearFloorNotice
        {
            tmp_progress = band.Title("", 430, 70, 640, 64),
            canvasGroup = notice.Object.Add(new CanvasGroup { BlocksInput = false }),
        });

        var cover = canvas.WholeLayer("Floor change");
        cover.Object.SetActive(false);
        game.changeSceneFlash = cover.Object.Add(new ChangeSceneFlash { canvasGroup = cover.Object.Add(new CanvasGroup { BlocksInput = false }) });
        cover.Cover(0x150c22, 1);
    }

    /// <summary>Follows the hint of how to walk, and tells what for, until the first level-up or the first crowd.</summary>
    static void LootHint(GameController game, SceneObject canvas)
    {
        var place = canvas.WholeLayer("Loot hint");
        place.Object.Add(new ForTheBattle { group = place.Object.Add(new CanvasGroup { BlocksInput = false }) });
        var box = place.Frame(540, 410, 860, 170).Wide(1280, 120, keeps: Edge.Top);
        box.Image("pickups/xp_green", 90, 81, 84, 84).KeepsProportions = true;
        box.Paragraph(Texts.Say("Experience on the ground is a level waiting to happen. Pick it up."), 484, 81, 660, 126, 38).Row = TextRow.Middle;
        box.Object.SetActive(false);
        if (game.player.Get<PlayerController>() is { } player)
        {
            player.tutorialBox = box.Object;
        }
    }

    static FlashScreen Flash(SceneObject canvas)
    {
        var cover = canvas.WholeLayer("Flash").Cover(0xfff8e0, 0);
        cover.BlocksInput = false;
        cover.Object.SetActive(false);
        return cover.Object.Add(new FlashScreen { flashImg = cover });
    }
}

public sealed class HudPanel : Panel, IWide
{
    /// <summary>The stick and the pointer to the gate: they come and go with the rest.</summary>
    public HudPanel? steering;

    public override void Show()
    {
        steering?.Show();
        base.Show();
    }

    public override void Hide()
    {
        steering?.Hide();
        base.Hide();
    }
}

/// <summary>In a tall window a boss's health takes the place of the experience, also in one that is pulled there while he fights.</summary>
public sealed class SharedPlace : Component, IFits
{
    public SceneObject boss = null!, experience = null!;

    public void Fit() => experience.SetActive(Canvas.IsWide || !boss.ActiveSelf);
}

/// <summary>Centred on the portrait canvas; in a wide window it ends at the right.</summary>
public sealed class EndsRight : Component, IFits
{
    public Label label = null!;

    public void Fit() => label.Align = Canvas.IsWide ? TextAlign.Right : TextAlign.Centre;
}

/// <summary>A part of the display that fades while the gunner or a boss stands behind it.</summary>
public sealed class MakesWay : Component
{
    const float Faded = 0.3f, Fades = 4;                    // how much is left of it, and how fast it goes, a second
    static readonly Vector2 gunner = new(60, 90);           // half of him, in canvas units

    CanvasGroup group = null!;
    Vector2 half;                                           // in its own units
    Element element = null!;
    bool titleIsHere;
    float shown = 1;

    /// <summary>In a wide window a stick is seen only while the mouse steers with it.</summary>
    public Joystick? stick;

    /// <param name="titleIsHere">The title of a chest's roll stands in its place.</param>
    public static MakesWay Add(SceneObject o, Vector2 half, bool titleIsHere = false) => o.Add(new MakesWay
    {
        group = o.Add(new CanvasGroup { BlocksInput = false }),
        element = o.Get<Element>()!,
        half = half,
        titleIsHere = titleIsHere,
    });

    public override void FrameTick()
    {
        float step = Fades * Time.UnscaledDelta;
        shown += Math.Clamp((CoversSomebody() ? Faded : 1) - shown, -step, step);
        bool isAway = Canvas.IsWide ? stick is { IsHeld: false } : titleIsHere && GameController.instance.OrNone()?.ChestIsOpen == true;
        group.Alpha = isAway ? 0 : shown;
    }

    bool CoversSomebody() => Camera.Main is { } camera
        && (Arena.Player.OrNone() is { } player && Covers(element, half, camera.WorldToCanvas(player.Position2), gunner)
            || CameraMap.instance.OrNone()?.Boss is { } boss && Covers(element, half, camera.WorldToCanvas(boss.Middle), boss.Half * (960 / camera.Size)));

    /// <param name="half">Of the part of the display, in its own units.</param>
    /// <param name="place">In the camera's canvas units from the middle of the screen, y up.</param>
    /// <param name="size">Half of what stands there.</param>
    public static bool Covers(Element element, Vector2 half, Vector2 place, Vector2 size)
    {
        var away = place - element.WorldCentre * Canvas.UnitsPerWorldUnit;
        float unit = element.Object.WorldScale.X * Canvas.UnitsPerWorldUnit;
        return Math.Abs(away.X) < half.X * unit + size.X && Math.Abs(away.Y) < half.Y * unit + size.Y;
    }
}

/// <summary>Announcements that make room for a screen, and are there again after it.</summary>
public sealed class ForTheBattle : Component
{
    public CanvasGroup group = null!;

    public override void FrameTick() => group.Alpha = PauseController.isPaused ? 0 : 1;
}

/// <summary>Shows who the boss is whose health the bar counts.</summary>
public sealed class BossFace : Component
{
    public Image picture = null!;

    /// <summary>Wanted while he is still announced: drawn only with the bar, it came after it.</summary>
    public void Show(int boss)
    {
        picture.Sprite = ArtLibrary.Find($"figures/bosses/portrait-{boss}");
        Canvas.Prepare(Object);
    }
}

/// <summary>Announces a boss or a crowd while it is active: it opens like a shutter, and its parts move.</summary>
public sealed class WarningBanner : Component
{
    const float Repeat = 60; // canvas units after which the stripes look the same

    public Puppet picture = null!;
    public Label text = null!;
    public bool isBoss;

    float age;

    public static void Make(SceneObject parent, string picture, float height, float textY, bool boss)
    {
        // A crowd is announced in the middle of a fight, so its band keeps to the edge.
        var band = parent.Group(540, boss ? 620 : 410, 1080, height, boss ? "Boss" : "Crowd").Wide(1280, boss ? 440 : 160, keeps: Edge.Top);
        band.Object.SetActive(false);
        band.Object.Add<Mask>();        // the stripes are longer than it, or their ends would run into sight
        var puppet = band.Puppet(picture, 540, height / 2);
        band.Object.Add(new WarningBanner { picture = puppet, text = band.Title("", 540, textY, 980, boss ? 76 : 72), isBoss = boss });
    }

    public override void OnActivated()
    {
        age = 0;
        Object.LocalScale = new Vector3(1, 0, 1);
        Arena.Player?.IsShowTutorialBox = false;        // it stands where the banner comes
        int boss = MapInitializer.instance.OrNone()?.hordeSpawner.OrNone()?.currentWave?.boss ?? 0;
        text.Text = isBoss ? GameDataManager.enemy?.listBoss.Find(b => b.id == boss) is { } record ? Texts.Capitals(record.name) : "" : Texts.Of("battle_wave_warning");
    }

    public override void FrameTick()
    {
        age += Time.Delta;
        Object.LocalScale = new Vector3(1, Ease.OutBack.At(Math.Min(1, age / 0.25f)), 1);
        picture["stripes-top"].Move = new Vector2(age * 140 % Repeat, 0);
        picture["stripes-bottom"].Move = new Vector2(-age * 140 % Repeat, 0);
        picture["skull"].Scale = new Vector2(1 + 0.12f * MathF.Abs(MathF.Sin(age * 7)));
        picture["horde"].Move = new Vector2(200 - age * 70, 6 * MathF.Abs(MathF.Sin(age * 9)));
        text.Object.LocalScale = new Vector3(1 + 0.05f * MathF.Sin(age * 14));
    }
}
