namespace AshBastion.Game;

public enum NetworkPanelType
{
    SHOW_INFO = 0,
    RETRY = 1,
    UPGRADE = 2,
}

/// <summary>Tells what went wrong with the server, and offers what can be done about it.</summary>
public sealed class NetworkErrorPanel : Panel, ILayout
{
    const int LongestMessage = 100;

    public Button closeBtn = null!, retryBtn = null!, goBtn = null!;
    public Label errorCodeTxt = null!, titleTxt = null!;
    public Image picture = null!;

    /// <summary>Says that the game is too old.</summary>
    public SceneObject upgradePanel = null!;

    /// <summary>Something waits for its retry button.</summary>
    public bool IsAsking => active && retryBtn.Object.ActiveSelf;

    /// <summary>Presses the one button there is. A game that is too old has none: nothing goes on from there.</summary>
    public override bool OnCancel()
    {
        Array.Find([closeBtn, retryBtn, goBtn], button => button.Object.ActiveSelf)?.Press();
        return true;
    }

    /// <param name="isOffline">Nobody answered, and the message says so in words of its own.</param>
    public void SetData(string message, NetworkPanelType dialogType, Action? buttonCallback, Action? retryCallback, Action? goNowCallback, bool isOffline = false)
    {
        // A server that says no is there.
        isOffline |= message == Protocol_Set.NoMessage;
        titleTxt.Text = isOffline ? Texts.Of("dialog_offline_title") : Texts.Say("Sorry!");
        picture.Sprite = ArtLibrary.Find(isOffline ? "ui/common/no-internet" : "ui/common/info");
        message = Texts.Say(message);      // refusals come in English
        errorCodeTxt.Text = Texts.Say("Message: ") + (message.Length > LongestMessage ? message[..(LongestMessage - 3)] + "..." : message);
        foreach (var button in (Button[])[closeBtn, retryBtn, goBtn])
        {
            button.onClick.Clear();
        }
        closeBtn.Object.SetActive(dialogType == NetworkPanelType.SHOW_INFO);
        retryBtn.Object.SetActive(dialogType == NetworkPanelType.RETRY);
        upgradePanel.SetActive(dialogType == NetworkPanelType.UPGRADE);
        goBtn.Object.SetActive(goNowCallback is not null);
        gamepadDefaultSelectable = dialogType switch { NetworkPanelType.SHOW_INFO => closeBtn, NetworkPanelType.RETRY => retryBtn, _ => goBtn };
        switch (dialogType)
        {
            case NetworkPanelType.SHOW_INFO:
                closeBtn.AddListener(buttonCallback ?? Hide);
                break;
            case NetworkPanelType.UPGRADE when goNowCallback is not null:
                goBtn.AddListener(goNowCallback);
                break;
            case NetworkPanelType.RETRY when retryCallback is not null:
                retryBtn.AddListener(() =>
                {
                    Hide();
                    retryCallback();
                });
                break;
        }
        Show();
        AudioManager.Instance.PlaySound(SoundName.Popup_Show);
    }

    void ILayout.Build()
    {
        var box = this.Popup("", 880, 620, out var corner);
        corner.Hidden();        // how it is left depends on what went wrong
        titleTxt = box.Ribbon("", 440, 26, 760);
        picture = box.Image("ui/common/no-internet", 440, 190, 170, 170);
        picture.KeepsProportions = true;
        errorCodeTxt = box.Paragraph("", 440, 350, 740, 140, 38);
        closeBtn = box.Button(ButtonKind.Blue, Texts.Of("btn_close"), 440, 500, 340, 120).Hidden();
        retryBtn = box.Button(ButtonKind.Green, Texts.Of("btn_retry"), 440, 500, 340, 120).Hidden();

        var upgrade = box.Frame(440, 310, 880, 620);
        upgrade.Ribbon(Texts.Of("dialog_update_button"), 440, 26, 760);
        upgrade.Image("title/app-icon", 440, 200, 180, 180).KeepsProportions = true;
        upgrade.Paragraph(Texts.Of("dialog_update_text"), 440, 355, 740, 120, 38);
        goBtn = upgrade.Button(ButtonKind.Gold, Texts.Of("dialog_update_button"), 440, 500, 340, 120);
        upgradePanel = upgrade.Hidden().Object;
    }
}
