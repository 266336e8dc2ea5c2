namespace AshBastion.Game;

/// <summary>What does not belong to the battles: settings, news, letters, and the way out.</summary>
public sealed partial class MenuPanel : Panel
{
    public NotiMenuController notiMenuController = null!;
    public Button btnSetting = null!, btnAnnouncement = null!, btnInbox = null!, btnQuit = null!;
    public SceneObject notiAnnou = null!, notiInbox = null!;

    static TitleScreenController Lobby => TitleScreenController.instance!;

    public override void OnStarted()
    {
        base.OnStarted();
        opener.AddListener(Hide);
        btnSetting.AddListener(() =>
        {
            Hide();
            Lobby.settingPopup.OrNone()?.Show();
        });
        btnAnnouncement.AddListener(() => Lobby.announcementPanel.OrNone()?.Show());
        btnInbox.AddListener(() =>
        {
            Hide();
            Lobby.inboxPanel.OrNone()?.Show();
        });
        btnQuit.AddListener(question.Show);
    }

    public override void Show()
    {
        Lobby.OnLoadEventsData();
        Arrange(Lobby.mainGameUI.OrNone()?.btnMenu);
        base.Show();
        AudioManager.Instance.PlaySound(SoundName.Popup_Show);
        Open();
    }

    public void CheckNotiInbox()
    {
        if (GameDataManager.Instance!.inAppMessageRespone?.data is { } letters)
        {
            notiMenuController.SetNotiByIndex(NotiMenuController.Inbox, letters.Exists(letter => letter.status == MessageStatus.CanClaim));
        }
    }
}

/// <summary>Asks before the program ends: its line stands right under the inbox.</summary>
public sealed class QuitPopup : Panel, ILayout
{
    void ILayout.Build()
    {
        var box = this.Popup(Texts.Of("menu_quit"), 860, 560, out closeButton);
        box.Paragraph(Texts.Say("Everything is saved. The monsters will wait."), 430, 240, 720, 150, 40).Centred();
        var stay = box.Button(ButtonKind.Blue, Texts.Of("btn_cancel"), 240, 430, 340, 126);
        defaultCloseBtn = stay;
        box.Button(ButtonKind.Red, Texts.Say("Quit"), 620, 430, 340, 126, App.Quit);
        gamepadDefaultSelectable = stay;
    }
}

/// <summary>The dots of the menu's lines. The menu's own button has one while any of them does.</summary>
public sealed class NotiMenuController : Component
{
    public const int Announcement = 0, Inbox = 1;

    public List<SceneObject> listNoti = [];

    public void SetNotiByIndex(int index, bool value)
    {
        listNoti[index].SetActive(value);
        if (TitleScreenController.instance.OrNone()?.mainGameUI.OrNone()?.btnMenu.OrNone() is { } button)
        {
            Kit.BadgeOf(button)?.SetActive(listNoti.Exists(dot => dot.ActiveSelf));
        }
    }
}
