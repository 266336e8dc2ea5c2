namespace AshBastion.Game;

public sealed partial class MenuPanel : ILayout, IWide
{
    const float Width = 680, RowPitch = 182, Top = 160, Bottom = 1700;

    /// <summary>Stands over the home screen's button, lit.</summary>
    Button opener = null!;

    /// <summary>The end of the tail, out of which the menu grows.</summary>
    Element tip = null!;

    Image frame = null!;
    readonly List<Button> rows = [];
    QuitPopup question = null!;

    void ILayout.Build()
    {
        defaultCloseBtn = this.Cover(0x150c26, 0.7f).Object.Add(new Button { PressMove = 0 });
        opener = this.Tile("ui/common/icon-menu", Texts.Of("home_menu"), 988, 356);
        tip = this.Group(920, 356, 0, 0, "Tail's end");
        frame = tip.Frame(0, 0, Width, 4 * RowPitch + 78);
        tip.Image("ui/home/menu-tail", -31, 0, 64, 104);
        btnSetting = Row("ui/home/settings", "settings_title");
        btnAnnouncement = Row("ui/home/announcement", "menu_news");
        btnInbox = Row("ui/common/icon-mail", "menu_inbox");
        btnQuit = Row("ui/home/quit", "menu_quit");
        notiAnnou = btnAnnouncement.Badge(596, 14, 58).Object;
        notiInbox = btnInbox.Badge(596, 14, 58).Object;
        notiMenuController = Object.Add(new NotiMenuController { listNoti = [notiAnnou, notiInbox] });
        gamepadDefaultSelectable = btnSetting;
        question = this.Panel<QuitPopup>();

        Button Row(string icon, string name)
        {
            var row = frame.Button("ui/home/menu-row", Width / 2, 130 + RowPitch * rows.Count, 604, 172);
            row.Image(icon, 98, 78, 128, 128).KeepsProportions = true;
            row.Title(Texts.Of(name), 192 + 165, 80, 330, 58).Left();
            row.Image("ui/common/arrow-right", 552, 80, 44, 50);
            rows.Add(row);
            return row;
        }
    }

    void Arrange(Button? button)
    {
        var at = button.Alive() ? Object.Get<Element>()!.FromWorld(button.Object.Position2) : new Vector2(988, 356);
        Kit.BadgeOf(opener)!.SetActive(button.Alive() && Kit.BadgeOf(button) is { ActiveSelf: true });
        opener.Face!.Element.Place(at.X, at.Y);
        tip.Place(at.X - 68, at.Y);
        float half = frame.Element.Height / 2;
        frame.Element.Place(-44 - Width / 2, Math.Clamp(at.Y, Top + half, Bottom - half) - at.Y);
    }

    void Open()
    {
        tip.Object.LocalScale = new Vector3(0.3f);
        Tweens.Scale(tip.Object, 1, 0.18f).SetEase(Ease.OutBack).SetUnscaled();
        for (int i = 0; i < rows.Count; i++)
        {
            var row = rows[i].Face!.Element;
            row.Place(Width / 2 + 50, 130 + RowPitch * i);
            Tweens.MoveLocalX(row.Object, 0, 0.12f).SetDelay(0.06f + 0.04f * i).SetEase(Ease.OutCubic).SetUnscaled();
        }
    }
}
