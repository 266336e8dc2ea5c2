namespace AshBastion.Game;

/// <summary>Builds the screens that open over a battle, and tells the controller where they are.</summary>
static class BattleScreens
{
    public static void Build(GameController game)
    {
        LevelUp(game);
        Pause(game);
        Revival(game);
        Results(game);
        game.totalDamagePopup = TotalDamage(Canvas.Make("Details", ScreenOrder.Details, wide: true));
        game.superMonthlyCardPopup = Canvas.Make("Card", ScreenOrder.Questions, wide: true).Panel<SuperMonthlyCardPopup>();
        game.superMonthlyCardPopup.changed = _ =>
        {
            game.superMonthlyCardPopup.Hide();
            Find.All<ResultPopup>().ForEach(result => result.smcPopup.SetActive(false));
        };
        game.techPartInfoPopup = Canvas.Make("Tech part", ScreenOrder.Details, wide: true).Panel<TechPartInfoPopup>();
        game.goldRollUI = Canvas.Make("Gold roll", ScreenOrder.LevelUp + 1, wide: true).Panel<GoldRollUI>();

        var intro = Canvas.Make("Introductions", ScreenOrder.Tutorial).Object;
        game.dailyTutorial = Canvas.Make("Rules", ScreenOrder.Tutorial, wide: true).Panel<DailyTutorial>();
        game.dailyTutorial.gamePlay = true;
        game.dailyTutorial.lessonRead = () => MapInitializer.instance.OrNone()?.isShowNewSkill = false;
        game.moveTutorialPanel = intro.Panel<MoveTutorialPanel>();

        var last = Canvas.Make("Loading", ScreenOrder.Loading).Object;
        last.Add(new BattleMessages { dialog = NotifiDialog.Build(last) });
        game.noInternetPopup = last.Panel<NoInternetPopup>();
        game.loadingPanel = LoadingScenePanel.Instance;
    }

    // ---- level-up ----

    static void LevelUp(GameController game)
    {
        var panel = Canvas.Make("Level up", ScreenOrder.LevelUp, wide: true).Panel<PowerupMenuPanel>();
        game.powerupMenuPanel = panel;

        var plate = panel.WholeLayer("Plate");
        plate.Cover(0x1a1029, 0.78f);
        plate.Image("ui/battle/level-glow", 540, 400, 1240, 840).Wide(1280, 380, 1760, 1100);
        plate.Image("ui/battle/level-rays", 540, 400, 1680, 1680).Wide(1280, 330, 2000, 2000).Object.Add(new Turning { speed = 6 });

        // Apart from the choice, which comes after its jump. In a wide window it grows downward: the upper edge is near.
        var jump = panel.WholeLayer("Level").Group(540, 220, 0, 0, "Jump").Wide(1280, 50);
        var hex = jump.Image("ui/common/level-hex-orange", 0, 0, 224, 238).Wide(0, 90);
        var group = panel.WholeLayer("Choice");
        var menu = new PowerupMenu { toggleGroup = group.Object.Add(new ToggleGroup()) };
        var level = hex.Title("", 112, 116, 160, 104);
        menu.lvlTxt = level.Object.Add(new SetLabelToInt { label = level });
        menu.bgRibbon = group.Image("ui/common/ribbon", 540, 394, 740, 152).Wide(1280, 314);
        menu.bgRibbon.Title(Texts.Of("levelup_title"), 370, 62, 560, 74);
        menu.heading = group.Title("", 540, 506, 900, 40).Wide(1280, 414).Colour(0xffe2b0);

        var reveal = new EvolutionReveal
        {
            menu = menu,
            aura = group.Image("ui/battle/roll-aura", 540, 916, 1240, 1240).Wide(1280, 840).Hidden(),
            glow = group.Image("ui/battle/level-glow", 540, 916, 760, 1100).Wide(1280, 840).Hidden(),
        };
        menu.toggles = [.. Enumerable.Range(0, 3).Select(i => Card(group, 188 + 352 * i, 916, menu.toggleGroup).Wide(904 + 376 * i, 840))];
        menu.owned = SkillRows.Make(group, 540, 1465, parts: true);
        reveal.ownedRows = menu.owned.Object.GetOrAdd<CanvasGroup>();
        menu.refreshBtn = group.Button(ButtonKind.Blue, Texts.Of("levelup_refresh"), 540, 1734, 376, 122).Wide(1280, 1278);
        game.powerupRerollButton = group.Button(ButtonKind.Blue, Texts.Of("levelup_refresh"), 540, 1734, 376, 122).Wide(1280, 1278).Hidden();
        menu.refreshAdsBtn = group.Button(ButtonKind.Green, Texts.Of("levelup_refresh"), 540, 1734, 420, 122).Wide(1280, 1278).Hidden();
        menu.refreshAdsBtn.Film(56, 62);
        menu.oncePerBattle = menu.refreshAdsBtn.Caption(Texts.Of("levelup_refresh_once"), 210, 148, 420, 28);

        menu.tween = new PowerupMenuTween { levelTxt = jump.Object, choiceGroup = group.Object, plate = plate.Object.Add(new CanvasGroup()), menu = menu };
        game.powerupMenu = group.Object.Add(menu);
        menu.reveal = group.WholeLayer("Evolution").Object.Add(reveal);
        panel.Object.Add(menu.tween);
        panel.gamepadDefaultSelectable = menu.toggles[0];
    }

    static Toggle Card(Element parent, float x, float y, ToggleGroup group)
    {
        const float Width = 328, Height = 700, Middle = Width / 2;
        var slot = parent.Group(x, y, Width, Height, "Choice");
        var toggle = slot.Object.Add<Toggle>();
        toggle.Group = group;
        var face = slot.Group(Middle, Height / 2, Width, Height, "Card");
        var card = new PowerupDescription { face = face.Object };
        card.panelImg = face.Image("PopupSkill/Active", Middle, Height / 2, Width, Height);
        card.icon = face.Image(null, Middle, 190, 132, 132);
        card.icon.KeepsProportions = true;
        card.nameText = face.Title("", Middle, 57, 280, 36);

        var stars = face.Group(Middle, 347, 280, 60, "Stars");
        card.starlevelImage = [.. Enumerable.Range(0, 5).Select(i => stars.Image("BGStat/star", 140 + 48 * (i - 2), 30, 48, 48))];
        card.starPanel = stars.Object;
        card.redStar = face.Image("BGStat/star_red", Middle, 347, 58, 58).Hidden();
        card.descriptionText = face.Paragraph("", Middle, 492, 268, 168, 30).Colour(0xf4ecff);
        card.descriptionText.Row = TextRow.Top;

        var partners = face.Group(Middle, 620, 280, 74, "Evolves with");
        partners.Image("ui/battle/card-partners", 140, 37, 260, 76);
        partners.Caption(Texts.Of("levelup_evolves_with"), 94, 37, 164, 24).Colour(Kit.QuietText);
        card.iconEvoCoresponse = [.. Enumerable.Range(0, 2).Select(i => partners.Image(null, 205 + 50 * i, 36, 50, 50))];
        card.evoCoresponse = partners.Object;

        card.newSkillImage = face.Tag(Texts.Of("label_new"), 268, 116).Object;
        card.bestSkillImg = face.Image("ui/common/tag-best", 40, 110, 96, 96).Hidden().Object;
        card.starFx = face.Image("ui/battle/star-new", Middle, 347, 110, 110).Hidden();
        // In the shape of the card, so that its corners stay round.
        card.shade = face.Image("PopupSkill/Active", Middle, Height / 2, Width, Height).Colour(0x000000, 0).Hidden();
        card.blackPanel = card.shade.Object;
        card.back = face.Image("ui/battle/card-back-active", Middle, Height / 2, Width, Height).Hidden();
        face.Object.Add(card);

        // The part that works on this skill. A press tells what it does, and chooses nothing.
        var plate = face.Image(null, 268, 246, 92, 92);
        var part = plate.Image(null, 46, 46, 72, 72);
        part.KeepsProportions = true;
        card.back.Object.MoveToLastSibling();
        slot.Object.Add(new PowerupIcon { description = card, techPartBG = plate, techPartIcon = part, techPartBtn = plate.Object.Add(new Button { Face = plate, PressMove = 4 }) });
        return toggle;
    }

    // ---- pause ----

    static void Pause(GameController game)
    {
        var panel = Canvas.Make("Pause", ScreenOrder.Pause, wide: true).Panel<PauseMenuPanel>();
        game.pauseMenu = panel;
        var box = panel.Popup(Texts.Of("pause_title"), 1000, 1180, out var corner).WidePopup(corner, 1640, 824);
        corner.Hidden();
        var popup = new PausePopup();
        box.Image("ui/common/kills", 190, 190, 84, 84).Wide(610, 164);
        popup.enemyKilledTxt = box.Title("0", 330, 190, 180, 46).Wide(750, 164);
        box.Image("ui/common/coin", 590, 190, 84, 84).Wide(890, 164);
        popup.goldTxt = box.Title("0", 730, 190, 180, 46).Wide(1030, 164);
        popup.rows = SkillRows.Make(box, 500, 430);
        popup.rows.Object.LocalScale = new Vector3(0.94f);
        popup.rows.Wide(560, 400, scale: 1 / 0.94f);

        popup.archivementBtn = box.Button(ButtonKind.Blue, Texts.Of("pause_damage"), 330, 720, 420, 130).Wide(1320, 300, 480);
        popup.musicBtn = box.Button(ButtonKind.Blue, "", 640, 720, 150, 130).Wide(1195, 446, 230);
        popup.musicIcon = popup.musicBtn.Image("Sound/UI_icon_sound_on", 75, 58, 84, 84).Wide(115, 58);
        popup.homeBtn = box.Button(ButtonKind.Red, "", 830, 720, 150, 130).Wide(1445, 446, 230);
        popup.homeBtn.Image("ui/common/home", 75, 58, 84, 84).Wide(115, 58);
        popup.resumeBtn = game.pauseResumeButton = box.Button(ButtonKind.Gold, Texts.Of("btn_continue"), 500, 950, 620, 190).Wide(1320, 649, 480);
        popup.resumeBtn.Next = way => Canvas.IsWide && way.Y > 0 ? popup.musicBtn : null;      // not past them to the wide one
        popup.archivementBtn.Next = way => Canvas.IsWide && way.Y < 0 ? popup.musicBtn : null;
        panel.defaultCloseBtn = null;
        panel.gamepadDefaultSelectable = popup.resumeBtn;
        game.pausePopup = box.Object.Add(popup);
        popup._quitGamePopup = Canvas.Make("Questions", ScreenOrder.Questions, wide: true).Panel<ConfirmQuitGamePopup>();
        panel.resume = popup.resumeBtn;
        game.infoMC = Figures(panel);
    }

    /// <summary>What the gunner is worth now, for those who like numbers.</summary>
    static InfoMC Figures(Panel panel)
    {
        var box = panel.Inset(540, 1680, 960, 150).Wide(Canvas.WideWidth / 2 - 820 + 560, 740 - 412 + 669);
        Label Number(int i) => box.Text("", 140 + 226 * (i % 4), 48 + 52 * (i / 4), 216, 28).Colour(Kit.QuietText);
        return box.Object.Add(new InfoMC
        {
            Atk = Number(0),
            Hp = Number(1),
            Speed = Number(2),
            Armor = Number(3),
            SkillCooldownReduction = Number(4),
            ProjectileSpeedBonus = Number(5),
            Exp = Number(6),
            Gold = Number(7),
        });
    }

    static Panel TotalDamage(EngineObject canvas)
    {
        var panel = canvas.Panel<DamagePanel>();
        var box = panel.Popup(Texts.Of("pause_damage"), 1000, 1100, out var close);
        var popup = new TotalDamagePopup { closeBtn = close };
        panel.closeButton = close;
        for (int i = 0; i < 7; i++)
        {
            var row = box.Group(500, 170 + 128 * i, 900, 116, "Skill");
            row.Image("ui/battle/damage-row", 450, 58, 900, 116);
            var evolved = row.Image("ui/battle/damage-row-evo", 450, 58, 900, 116);
            row.Image("ui/battle/damage-trough", 431, 76, 618, 32);
            var fill = row.Image("ui/battle/damage-fill", 431, 75, 600, 20).Fills(FillKind.FromLeft, 0);
            popup._totalDamageItems.Add(row.Object.Add(new TotalDamageItem
            {
                evoPanel = evolved.Object,
                percentProcess = fill,
                spark = row.Image("ui/battle/damage-spark", 131, 70, 64, 64),
                icon = row.Image(null, 62, 58, 84, 84),
                skillNameTxt = row.Title("", 372, 34, 500, 32).Left(),
                percentTxt = row.Title("", 810, 70, 120, 40).Right(),
            }));
        }
        box.Object.Add(popup);
        return panel;
    }

    // ---- back to life ----

    static void Revival(GameController game)
    {
        var canvas = Canvas.Make("Revival", ScreenOrder.Revive, wide: true);
        var panel = canvas.Panel<RevivalPanel>();
        var box = panel.Popup(Texts.Of("revive_title"), 900, 1240, out var close).WidePopup(close, 1640, 824);
        RevivalHero.Glow(box);
        RevivalHero.Add(box, 450, 330).Wide(450, 440, scale: 1.25f);
        panel.giveUp = close;
        var popup = new RevivalUI { closeBtn = close, popupRevival = box.Object };
        popup.numberText = box.Title("10", 450, 640, 300, 130).Wide(1180, 214).Colour(Kit.NumberText);
        popup.livesAmount = box.Pill("Currency/5", "0/1", 450, 770, 240);
        popup.livesAmount.Object.Parent!.Get<Element>()!.Wide(1180, 346);
        popup.usedUp = box.Paragraph(Texts.Say("You had one try, and it did not work. The battle ends here."), 450, 700, 700, 200, 42).Wide(1180, 270).Centred();
        popup.usedUp.Row = TextRow.Middle;

        popup.coinRevivalBtn = Way(790 + 130, ButtonKind.Gold, "revive_full_health", "Currency/5", out popup.tokenText);
        popup.gemRevivalBtn = Way(790 + 130, ButtonKind.Gold, "revive_full_health", "Currency/1", out popup.gemText);
        popup.adsRevivalBtn = Way(1100, ButtonKind.Green, "revive_half_health", "ui/common/video", out popup.freeText);
        popup.freeText.Text = Texts.Of("btn_free");
        box.Object.Add(popup);
        game.revivalUI = panel;
        game.revivalSuperMonthlyCardUI = canvas.Panel<RevivalSuperMonthlyCardUI>();

        Button Way(float y, ButtonKind kind, string text, string icon, out Label price)
        {
            var button = box.Button(kind, "", 450, y, 640, 160).Wide(1180, y < 1000 ? 490 : 678);
            button.Title(Texts.Of(text), 320, 48, 560, 42);
            var both = button.Group(320, 104, 0, 62, "Price");
            both.Image(icon, 31, 31, 62, 62).KeepsProportions = true;
            price = both.Title("", 163, 31, 190, 46).Left();
            return button;
        }
    }

    // ---- the end ----

    static void Results(GameController game)
    {
        var canvas = Canvas.Make("Results", ScreenOrder.Results, wide: true);
        var cover = canvas.Panel<CoverPanel>();
        cover.Cover(0x150c22, 0.82f);
        game.endScreenUIC = canvas.Object.Add(new EndScreenUIC
        {
            screenCoverPanel = cover,
            youDiedPanel = ResultLayout.Defeat(canvas, game),
            youSurvivedPanel = ResultLayout.Victory(canvas, game),
        });
    }
}

public sealed class PowerupMenuPanel : Panel, IWide
{
    /// <summary>The menu can only be left by a choice.</summary>
    public override bool OnCancel() => true;
}

public sealed class PauseMenuPanel : Panel, IWide
{
    static readonly InputAction pause = Actions.Get("Pause"), cancel = Actions.Get("Cancel");

    public Button resume = null!;

    long opened;

    public override void Show()
    {
        opened = Time.Frame;
        base.Show();
    }

    /// <summary>What opens it closes it, too. Escape does so already, as on every screen.</summary>
    public override void FrameTick()
    {
        if (pause.WasPressed && !cancel.WasPressed && Time.Frame > opened && ReferenceEquals(Opened[^1], this))
        {
            resume.Press();
        }
    }

    public override bool OnCancel()
    {
        resume.Press();
        return true;
    }
}

public sealed class DamagePanel : Panel;

/// <summary>Offers the dead a way back.</summary>
public abstract class GravePanel : Panel
{
    const double Startled = 1;      // seconds

    /// <summary>Hides nothing by itself: a way back that is being paid for stays open.</summary>
    public Button giveUp = null!;

    double since;

    public override void Show()
    {
        since = Time.Real;
        base.Show();
    }

    /// <summary>Who wanted to pause when he died must not throw his life away.</summary>
    public override bool OnCancel()
    {
        if (!base.OnCancel() && Time.Real - since >= Startled)
        {
            giveUp.Press();
        }
        return true;
    }
}

public sealed class RevivalPanel : GravePanel, IWide;

public sealed class CoverPanel : Panel, IWide;

public sealed class ResultPanel : Panel, IWide;
