namespace AshBastion.Game;

/// <summary>The pause: what was reached, what he owns, and the way on or out.</summary>
static class PausePopupLayout
{
    public static void Build(GameController game)
    {
        var panel = Canvas.Make("Pause", ScreenOrder.Pause, wide: true).Panel<PauseMenuPanel>();
        game.pauseMenu = panel;
        var box = panel.Popup(Texts.Of("pause_title"), 1000, 1180, out var corner).WidePopup(corner);
        corner.Hidden();
        var popup = new PausePopup();
        box.Image("ui/common/kills", 190, 190, 84, 84).Wide(610, 164);
        popup.enemyKilledTxt = box.Title("0", 330, 190, 180, 46).Wide(750, 164);
        box.Image("Currency/0", 590, 190, 84, 84).Wide(890, 164);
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
        Label Number(int i) => box.Text("", 160 + 320 * (i % 3), 37 + 38 * (i / 3), 300, 28).Colour(Kit.QuietText);
        return box.Object.Add(new InfoMC
        {
            Atk = Number(0),
            Hp = Number(1),
            Speed = Number(2),
            Armor = Number(3),
            SkillCooldownReduction = Number(4),
            Exp = Number(5),
            ProjectileSpeedBonus = Number(6),
            ProjectileSizeBonus = Number(7),
            Gold = Number(8),
        });
    }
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
