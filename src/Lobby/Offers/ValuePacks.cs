using System.Globalization;

namespace AshBastion.Game;

public enum IAPValuePackType
{
    None = 0,
    CombatCare = 1,
    Eqpt = 2,
    Adventure = 3,
}

/// <summary>For whom the three value packs are. What battles and merges note for it lies in the preferences.</summary>
public static class ValuePackControl
{
    const int Day = 86400, HalfDay = 43199;
    const int ShortestRun = 301, LongestRun = 899;      // seconds

    public static string LOSE_5_15_MIN => "LOSE_5_15_MIN";
    public static string COMBAT_CARE_EXPIRY => "COMBAT_CARE_EXPIRY";
    public static string TIME_END_STAGE => "TIME_END_STAGE";
    public static string JUST_MERGE_FINISHED => "JUST_MERGE_FINISHED";

    static LoginData Login => GameDataManager.LoginData;

    public static bool CanShowEqptPack => Login.purchaseCount > 0;

    public static bool CanShowAdventurePack => Login.purchaseCount > 0 && Login.level == 20;

    /// <summary>After a lost battle that was neither hopeless nor nearly won.</summary>
    public static bool CanShowCombatCarePack
    {
        get
        {
            int expiry = Preferences.GetInt(COMBAT_CARE_EXPIRY, -1), left = expiry - Clock.UnixSeconds;
            int lasted = Preferences.GetInt(TIME_END_STAGE);
            if (left > Day)
            {
                Preferences.SetInt(TIME_END_STAGE, 0);
                return false;
            }
            return lasted is >= ShortestRun and <= LongestRun && Login.dataStage.idStageSelect > ChapterId.First && Login.purchaseCount >= 1
                && GameDataManager.Instance!.playMode == PlayMode.Normal && (expiry < 0 || left is >= 1 and <= HalfDay);
        }
    }
}

/// <summary>A theme of value packs.</summary>
/// <param name="Key">The preference that holds 1 while its pack was shown and not bought.</param>
public sealed record ValuePackTheme(IAPValuePackType Type, string Path, string Key, string Art, int Light, Func<IAPValuePackData, long> End, Func<bool> IsDue, Func<Features, Feature> Feature)
{
    public static readonly ValuePackTheme[] All =
    [
        new(IAPValuePackType.CombatCare, Api.CombatCare, "CombatCare", "value-care", 0x5fd66a, pack => pack.combatCareExpiry, () => ValuePackControl.CanShowCombatCarePack, home => home.CombatCare),
        new(IAPValuePackType.Eqpt, Api.EquipmentQualityUp, "Eqpt", "value-equipment", 0x5aa8ff, pack => pack.eqptQualityExpiry, () => ValuePackControl.CanShowEqptPack, home => home.EquipmentPack),
        new(IAPValuePackType.Adventure, Api.Adventure, "Adventure", "value-adventure", 0xff7ac0, pack => pack.adventureExpiry, () => ValuePackControl.CanShowAdventurePack, home => home.AdventurePack),
    ];

    public static ValuePackTheme? Of(IAPValuePackType type) => Array.Find(All, theme => theme.Type == type);

    /// <summary>The end of the offer that began last. It stands to its end, also when the player is no longer the one it began for.</summary>
    public int LastEnd { get => Preferences.GetInt(Key + "_END"); set => Preferences.SetInt(Key + "_END", value); }

    /// <summary>Asks the server, which begins an offer when one is due.</summary>
    /// <param name="none">There is none any more.</param>
    public void Fetch(Action<IAPValuePackData> live, Action? none = null) => Protocol_Set.Protocol_GetIAPValuePack_Request(reply =>
    {
        if (reply.data is [var pack, ..] && End(pack) > ServerTime.Now)
        {
            LastEnd = (int)End(pack);
            live(pack);
        }
        else
        {
            none?.Invoke();
        }
    }, Path, () =>
    {
        Log.Info($"Not found {Key} Pack");
        none?.Invoke();
    });
}

/// <summary>Gives the home screen the buttons of the value packs that this player can have now.</summary>
public static class ValuePackManager
{
    public static void LookForPack(MainGameUI home, IAPValuePackType type)
    {
        if (ValuePackTheme.Of(type) is { } theme && theme.Feature(home.features).Offer.OrNone() is { Object.ActiveSelf: false } button && (theme.IsDue() || theme.LastEnd > ServerTime.Now)
            && home.askedPacks.Add(type))
        {
            theme.Fetch(pack => button.OrNone()?.ShowUntil((int)theme.End(pack)));
        }
    }
}

/// <summary>One of the three value packs.</summary>
public sealed class ValuePackPopup : Panel, ILayout
{
    public Label namePopup = null!, priceTxt = null!, timeLeftTxt = null!;
    public Button buyBtn = null!;
    public Cells<BasicItem> items = null!;

    Image picture = null!, rays = null!;
    Countdown time = null!;
    IAPValuePackData? packData;
    ValuePackTheme? theme;

    static TitleScreenController Lobby => TitleScreenController.instance!;

    OfferButton? MainButton => theme?.Feature(Lobby.mainGameUI!.features).Offer.OrNone();

    public override void OnStarted()
    {
        base.OnStarted();
        buyBtn.AddListener(BuyPack);
    }

    public void Show(IAPValuePackType type)
    {
        theme = ValuePackTheme.Of(type);
        theme?.Fetch(pack =>
        {
            if (this != null && theme?.Type == type && !Object.ActiveInHierarchy)
            {
                Preferences.SetInt(theme.Key, 1);
                LoadUI(pack);
            }
        }, () => MainButton?.Hide());
    }

    public void LoadUI(IAPValuePackData data)
    {
        packData = data;
        Show();
        AudioManager.Instance.PlaySound(SoundName.Popup_Show);
        picture.Sprite = ArtLibrary.Find("ui/offers/" + theme!.Art);
        rays.Colour(theme.Light, 0.45f);
        namePopup.Text = Texts.Say(data.packName);
        priceTxt.Text = IAPManager.instance.OrNone()?.FindIapPack_Price(data.packID) ?? "";
        items.Fill(data.itemList.FindAll(reward => reward.value > 0), (cell, reward) =>
        {
            cell.SetDataUI(reward, true);
            cell.ActiveShowInforReward(reward);
        });
        time.Run((int)theme.End(data), () =>
        {
            MainButton?.Hide();
            Hide();
        });
        PellowTracking.Track_Client_Trigger_Iam(data.packID);
        PellowTracking.Track_Client_Click_Item("main_menu", data.packID.ToString(CultureInfo.InvariantCulture), "", 0, "cash", data.packPrice.value);
    }

    public void BuyPack()
    {
        if (packData is { } pack && theme is { } sold)
        {
            Transaction.ForMoney(buyBtn, pack.packID, () => Protocol_Set.Protocol_BuyIAPValuePack_Request<IAPValuePackBuyRespone>(pack.packID, sold.Path, OnBuyPack, null), pack.itemList);
        }
    }

    void OnBuyPack(IAPValuePackBuyRespone reply)
    {
        Preferences.DeleteKey(theme!.Key);
        theme.LastEnd = 0;
        MainButton?.Hide();
        Hide();
        if (reply.data is [var bought, ..])
        {
            Lobby.Receive(bought.loginData, bought.itemList, packData!.packName);
        }
    }

    void ILayout.Build()
    {
        rays = Popups.Ground(this, 700);
        var box = this.Frame(540, 950, 1040, 1000);
        box.Object.Add(new GeneralPopupTweener { duration = 0.22f });
        picture = box.Image("ui/offers/value-care", 520, 212, 980, 360);
        namePopup = box.Paragraph("", 270, 190, 400, 200, 62).Bold();
        box.Inset(520, 570, 940, 300);
        var cells = box.Group(520, 570, 920, 240, "Rewards");
        cells.Row(40, fits: false).X = Along.Middle;
        items = new(() => cells.Item(size: 232));
        box.Image("ui/common/timer", 330, 790, 52, 52);
        timeLeftTxt = box.Caption("", 590, 792, 440, 34).Left().Colour(0xffe27a);
        time = Countdown.On(timeLeftTxt, seconds => Texts.Say($"Time Left: {Countdown.Units(seconds)}"));
        buyBtn = box.Button(ButtonKind.Gold, " ", 520, 950, 520, 184, textSize: 84);
        buyBtn.Object.Add(new Breathing());
        priceTxt = Kit.TextOf(buyBtn)!;
        closeButton = box.CloseButton(1004, 30);
        gamepadDefaultSelectable = buyBtn;
    }
}
