using System.Globalization;

namespace AshBastion.Game;

/// <summary>Letters with presents. The server writes them and knows which were opened.</summary>
public sealed partial class InboxPanel : Panel
{
    public DetailMessagePanel detailMessagePanel = null!;

    Cells<MessageItem> rows = null!;

    static List<MessageData>? Letters => GameDataManager.Instance!.inAppMessageRespone?.data;

    public override void Show()
    {
        if (Letters is null)
        {
            Log.Warning("Not found in app messages");
            Transaction.Run(null, () => ReloadData(() =>
            {
                if (Letters is not null)
                {
                    Show();
                }
            }));
            return;
        }
        base.Show();
        AudioManager.Instance.PlaySound(SoundName.Popup_Show);
        detailMessagePanel.Hide();
        LoadUI();
        if (Focus.IsShown || Input.HasPad)
        {
            SelectDefault();
        }
    }

    void LoadUI()
    {
        rows.Fill(Letters, (row, letter, i) => row.Show(letter, detailMessagePanel));
        gamepadDefaultSelectable = rows.Shown.FirstOrDefault()?._btnClick ?? closeButton;
        DrawBox(isEmpty: rows.Count == 0, hasNew: Letters!.Exists(letter => letter.status == MessageStatus.CanClaim));
    }

    public void ReloadData() => ReloadData(null);

    void ReloadData(Action? loaded) => Protocol_Set.Protocol_Get_In_App_Message(reply =>
    {
        GameDataManager.Instance!.inAppMessageRespone = reply;
        if (reply?.data is null)
        {
            return;
        }
        if (Object.ActiveInHierarchy)
        {
            LoadUI();
        }
        TitleScreenController.instance.OrNone()?.menuPanel.OrNone()?.CheckNotiInbox();
        loaded?.Invoke();
    });
}

/// <summary>A letter in the list.</summary>
public sealed partial class MessageItem : Component
{
    const int RewardsShown = 3;

    public Image _imgIcon = null!, _imgNoti = null!;
    public Label _textTitle = null!, _textDate = null!;
    public Button _btnClick = null!;

    public MessageData? _data;
    DetailMessagePanel? reader;

    public override void OnStarted() => _btnClick.AddListener(() => reader.OrNone()?.Show(_data));

    public void Show(MessageData data, DetailMessagePanel reader)
    {
        (_data, this.reader) = (data, reader);
        _textTitle.Text = Texts.Say(data.title);
        _textDate.Text = DateTimeOffset.FromUnixTimeSeconds(data.expiryTime).ToString("yyyy-MM-dd", CultureInfo.InvariantCulture);
        Draw(isNew: data.status == MessageStatus.CanClaim, data.listReward ?? []);
    }
}

/// <summary>One letter, read.</summary>
public sealed partial class DetailMessagePanel : Panel
{
    public Label _textDescription = null!, signature = null!;
    public Button _btnClaim = null!;
    public SceneObject _imgClaimed = null!;

    MessageData? _currentData;

    public override void OnStarted()
    {
        base.OnStarted();
        _btnClaim.AddListener(Claim);
    }

    public void Show(MessageData? message)
    {
        if (message is null)
        {
            return;
        }
        _currentData = message;
        // Who wrote it stands in the last line.
        string text = Texts.Say(message.message).TrimEnd();
        int end = text.LastIndexOf('\n');
        _textDescription.Text = end < 0 ? text : text[..end].TrimEnd();
        signature.Text = end < 0 ? "" : text[(end + 1)..];
        bool isNew = message.status == MessageStatus.CanClaim;
        _btnClaim.Hidden(!isNew);
        _imgClaimed.SetActive(!isNew);
        base.Show();
        Open(message.listReward ?? [], isNew);
    }

    void Claim()
    {
        Log.Trace("Claim rewards");
        var lobby = TitleScreenController.instance!;
        Transaction.Run(_btnClaim, () => Protocol_Set.Protocol_Claim_Reward_Message(_currentData!.id, reply =>
        {
            Hide();
            lobby.Receive(reply.data.user, reply.data.itemList, "In-app Message");
            lobby.inboxPanel.OrNone()?.ReloadData();
        }, null), () => lobby.inboxPanel.OrNone()?.ReloadData());
    }
}
