/*
 * Sells the piggy bank through a popup, and shows its state in small on a lobby button. Show only
 * asks the server; LoadPiggyBank opens the popup when the reply comes, or hides it when there is
 * no bank or PiggyBank.IsOver is set. Popup and button both count down to ExpiryDate and then ask
 * the server again. After a purchase ReloadData puts the next bank into the response held by
 * GameDataManager, from which the popup reads.
 */
using System.Globalization;

namespace AshBastion.Game;

/// <summary>Battles feed it gems; when it is full, it can be bought for a while.</summary>
public sealed partial class PiggyBankPopup : Panel, ISells
{
    public Button buyBtn = null!;
    public Label headerTxt = null!, valueTxt = null!;
    public Image piggyBankIcon = null!;
    public PiggyBankPopupContent piggyBankPopupContent = null!;

    static TitleScreenController Lobby => TitleScreenController.instance!;
    /// <summary>
    /// Null while there is no response, or when its list is missing or empty; otherwise entry 0,
    /// the one that ReloadData replaces.
    /// </summary>
    static PiggyBankUserData? Bank => GameDataManager.PiggyBankUserResponse?.PiggyBankUserDataConfig?.FirstOrDefault();

    public override void OnStarted()
    {
        base.OnStarted();
        buyBtn.AddListener(BuyPiggyBank);
    }

    /// <summary>Opens when the bank is known.</summary>
    public override void Show()
    {
        PellowTracking.Track_Client_Enter_Shop("PiggyBank", true);
        Transaction.Run(null, () => Protocol_Set.Protocol_PiggyBank_Request(LoadPiggyBank));
    }

    /// <summary>
    /// The bank is read from GameDataManager and not from the reply, so the response has to be
    /// stored there before this runs.
    /// </summary>
    internal void LoadPiggyBank(PiggyBankUserResponse reply)
    {
        Lobby.mainGameUI.OrNone()?.OnCheckNotificationPiggyBank(reply);
        if (Bank is not { } bank || PiggyBank.IsOver)
        {
            Hide();
            return;
        }
        // Refreshes of an open popup come this way too; they must not open it again or repeat the
        // sound.
        if (!Object.ActiveInHierarchy)
        {
            base.Show();
            AudioManager.Instance.PlaySound(SoundName.Popup_Show);
        }
        UpdatePiggyBank(bank);
    }

    /// <summary>
    /// Compares with the same id that sets IsOver in ReloadData. After the last bank the popup
    /// closes; after any other item an open popup asks for the bank's new state, and a closed one
    /// asks for nothing.
    /// </summary>
    public void Delivered(int item)
    {
        if (item == PiggyBank.Last)
        {
            Hide();
        }
        else if (Object.ActiveInHierarchy)
        {
            Protocol_Set.Protocol_PiggyBank_Request(Renew);
        }
    }

    /// <summary>Who has closed it meanwhile does not get it back.</summary>
    void Renew(PiggyBankUserResponse reply)
    {
        // A reply can arrive after the popup was closed, and LoadPiggyBank would open a hidden
        // one.
        if (Object.ActiveInHierarchy)
        {
            LoadPiggyBank(reply);
        }
    }

    public void UpdatePiggyBank(PiggyBankUserData bank)
    {
        Lobby.mainGameUI.OrNone()?.OnCheckNotificationPiggyBank(bank);
        piggyBankIcon.Sprite = ArtLibrary.Find($"PiggyBank/piggy_bank_{bank.PackId}");
        headerTxt.Text = Texts.Say(bank.PackName);
        valueTxt.Text = "x " + Texts.Number(bank.CurrentValue, "0.0");
        bool isFull = PiggyBank.IsFull(bank);
        buyBtn.Interactable = isFull;
        // Without a store manager or a price from it the text is emptied, so the price of an
        // earlier bank does not stay on the button.
        Kit.TextOf(buyBtn)!.Text = IAPManager.instance.OrNone()?.FindIapPack_Price(bank.PackId) ?? "";
        piggyBankPopupContent.SetUp(bank, true);
        // The parent is switched and not the label, so that the timer picture beside it goes too.
        timeTxt.Object.Parent!.SetActive(isFull && bank.ExpiryDate is not null);
        // Stopped on each redraw, or a bank without an end to come would go on counting for the
        // one before it.
        time.Stop();
        // An end that has passed starts no countdown, so a reply with the same old date cannot
        // lead to one request after another.
        if (bank.ExpiryDate is { } end && end > ServerTime.Now)
        {
            time.Run(end, () => Protocol_Set.Protocol_PiggyBank_Request(Renew));
        }
    }

    public void BuyPiggyBank()
    {
        // Looked up again at the press, since the bank may have been replaced after the button was
        // last drawn.
        if (Bank is not { } bank || !PiggyBank.IsFull(bank))
        {
            Log.Trace("can not buy");
            return;
        }
        // The bank is captured here, so that ReloadData still knows which pack was paid for when
        // entry 0 already holds another.
        Transaction.ForMoney(buyBtn, bank.PackId, () => Protocol_Set.Protocol_BuyPiggyBank_Request(bank.PackId, reply => ReloadData(bank, reply), null),
            [new BaseRewardData { type = ResourceType.Gem, value = bank.CurrentGem }], () => UpdatePiggyBank(bank));
    }

    void ReloadData(PiggyBankUserData bought, PiggyBankPurchaseData reply)
    {
        // Goes by the bank that was bought, not by the new one in the reply. With |= a flag once
        // set stays set.
        PiggyBank.IsOver |= bought.PackId == PiggyBank.Last;
        GameDataManager.PiggyBankUserResponse!.PiggyBankUserDataConfig[0] = reply.PiggyBankItemLists.PiggyBankUserData;
        Protocol_Set.Protocol_GetProfile_Request(GameDataManager.LoginData.token, player => GameDataManager.Instance!.ReloadLoginData(player), () => { });
        if (PiggyBank.IsOver)
        {
            Hide();
            Lobby.mainGameUI.OrNone()?.UpdatePiggyBankIcon();
        }
        else
        {
            var next = reply.PiggyBankItemLists.PiggyBankUserData;
            // Has to come before the next line, because it writes the store's price into the same
            // label.
            UpdatePiggyBank(next);
            Kit.TextOf(buyBtn)!.Text = Texts.Number(next.Price.priceValue) + "$";      // the server's; the store is asked when the popup opens
        }
        Lobby.showRewardItemsPanel.OrNone()?.SetData(reply.PiggyBankItemLists.BaseRewardDatas, "Piggy Bank");
    }
}

public sealed partial class PiggyBankPopup : ILayout
{
    Label timeTxt = null!;
    Countdown time = null!;

    void ILayout.Build()
    {
        this.Spans(334, 1570);
        Popups.Ground(this, 700).Colour(0xff7ac0, 0.4f);
        var box = Popups.Frame(this, 980, 900, 1180, out headerTxt);
        piggyBankIcon = box.Image("PiggyBank/piggy_bank_30001501", 450, 300, 420, 420);
        piggyBankIcon.KeepsProportions = true;
        piggyBankIcon.Object.Add(new Floating());
        var tag = box.Image("ui/common/tag-discount", 740, 190, 180, 180).Turned(8);
        valueTxt = tag.Title("", 90, 86, 140, 46);
        piggyBankPopupContent = PiggyBankPopupContent.Make(box, 450, 610, 720);
        piggyBankPopupContent.description = box.Paragraph("", 450, 748, 760, 90, 34).Centred().Outlined();
        var clock = box.Group(450, 856, 600, 60, "Time");
        clock.Image("ui/common/timer", 120, 30, 56, 56);
        timeTxt = clock.Caption("", 350, 30, 380, 34).Left().Colour(Kit.NumberText);
        time = Countdown.On(timeTxt, seconds => Texts.Say($"Time left: {Countdown.Plain(seconds)}"));
        buyBtn = box.Button(ButtonKind.Gold, " ", 450, 1010, 520, 176, textSize: 76);
        gamepadDefaultSelectable = closeButton = box.CloseButton(866, 110);
    }
}

/// <summary>The piggy bank's button at home: how much is in it, and how long a full one waits.</summary>
public sealed class PiggyBankUI : Component
{
    const float Gem = 28, Gap = 4, Middle = 70, Line = 108;

    public Label piggyBankGemText = null!;
    public SceneObject noti = null!;

    /// <summary>Says what the number counts.</summary>
    public Image icon = null!;

    Countdown time = null!;
    Label complete = null!;

    /// <summary>
    /// The countdown writes into the same label as the gem count, and the button must already have
    /// a badge to serve as noti.
    /// </summary>
    public static PiggyBankUI On(Button button)
    {
        var text = button.Caption("", Middle, Line, 132, 24).Colour(Kit.NumberText);
        return button.Object.Add(new PiggyBankUI
        {
            piggyBankGemText = text,
            icon = button.Image("Currency/1", Middle, Line, Gem, Gem).Hidden(),
            time = Countdown.On(text, Countdown.Plain),
            complete = button.Caption(Texts.Say("Complete"), 70, 82, 132, 24).Colour(Kit.GoodText),
            noti = Kit.BadgeOf(button)!,
        });
    }

    public void OnChange(PiggyBankUserData bank)
    {
        bool isFull = PiggyBank.IsFull(bank);
        noti.SetActive(isFull);
        // Must stop before the text is set below, or the countdown could write over the gem count.
        time.Stop();
        complete.Hidden(!isFull);
        piggyBankGemText.Text = isFull ? "" : bank.CurrentGem.ToString(CultureInfo.InvariantCulture);
        icon.Hidden(isFull);
        // Both stand in the middle together; the time of a full one has it for itself.
        float right = isFull ? Middle : Middle + (Gem + Gap) / 2;
        piggyBankGemText.Element.Place(right, Line);
        // Number and gem are centred as one. With a number 40 wide, right is 70 + 16 = 86 and the
        // gem stands at 86 - 34 - 4 = 48: the gem covers 34 to 62, the number 66 to 106, and the
        // middle of both is 70.
        icon.Element.Place(right - (piggyBankGemText.PreferredWidth + Gem) / 2 - Gap, Line);
        // A full bank without an end to come keeps the empty text and shows just "Complete" and
        // the badge.
        if (isFull && bank.ExpiryDate is { } end && end > ServerTime.Now)
        {
            // It counts by the server's clock, and goes on when another tab was open meanwhile.
            time.Run(end, () => Protocol_Set.Protocol_PiggyBank_Request(reply => TitleScreenController.instance?.mainGameUI.OrNone()?.OnCheckNotificationPiggyBank(reply)));
        }
    }
}
