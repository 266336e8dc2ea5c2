using System.Globalization;

namespace AshBastion.Game;

/// <summary>What the current event is about, short or in full.</summary>
public sealed partial class AnnouncementPanel : Panel
{
    // Not 0 once the news of any event were read to their end on this device.
    const string keyTriggerNoti = "Key_trigger_show_para";

    const string DateFormat = @"MMM d\t\h HH:mm UTC+0";

    public Button btnExtend = null!, btnCollapse = null!;
    public Label title = null!, textShort = null!, textFull = null!;
    public SceneObject noti = null!;

    /// <summary>Unix seconds of the server; 0 before the first event.</summary>
    int end;

    /// <summary>An event that has ended is none.</summary>
    public bool HasNews => ServerTime.Now < end;

    public bool IsRead => Preferences.GetInt(keyTriggerNoti) != 0;

    static TitleScreenController Lobby => TitleScreenController.instance!;

    public override void OnStarted()
    {
        base.OnStarted();
        btnExtend.AddListener(Extend);
        btnCollapse.AddListener(() => Unfold(false));
    }

    /// <summary>Tells whether the event has not yet ended.</summary>
    public bool SetUp(LiveOpsDataResponse res)
    {
        if (res is not { data: { } running, eventStart: { } from, eventEnd: { } until })
        {
            return false;
        }
        end = until;
        banner.Sprite = EventHead.Picture("banner", running.EventId);
        string start = Date(from), last = Date(until);
        string token = running.EventId switch
        {
            (int)EventLiveOpsType.Autumn => "Maple leaves",
            (int)EventLiveOpsType.Lottery => "Golden Heart",
            _ => "token",
        };
        title.Text = Texts.Say($"{LiveOpsGeneralPanel.NameOf(running.EventId)} event awaits");
        textShort.Text = Ordinals($"{Texts.Say(start)} – {Texts.Say(last)}");
        textFull.Text = Ordinals(Texts.Say($"Event Duration: {start} until {last}. Log in daily during the event and complete missions to earn {Texts.Say(token)} tokens. Use them to exchange for powerful equipment and items!"));
        return HasNews;

        // The 22th is the 22nd. Other languages have no such endings.
        static string Ordinals(string text) => text.Replace("1th", "1st").Replace("2th", "2nd").Replace("3th", "3rd").Replace("11st", "11th").Replace("12nd", "12th").Replace("13rd", "13th");

        static string Date(int seconds) => DateTimeOffset.FromUnixTimeSeconds(seconds).ToString(DateFormat, CultureInfo.InvariantCulture);
    }

    public override void Show()
    {
        if (!HasNews)
        {
            Lobby.OnShowNotifiDialog("There is no news yet.");
            return;
        }
        base.Show();
        AudioManager.Instance.PlaySound(SoundName.Popup_Show);
        Unfold(false, atOnce: true);
        noti.SetActive(!IsRead);
    }

    void Extend()
    {
        noti.SetActive(false);
        Lobby.menuPanel.OrNone()?.notiMenuController.SetNotiByIndex(NotiMenuController.Announcement, false);
        Preferences.SetInt(keyTriggerNoti, 1);
        Unfold(true);
    }
}
