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

    public static string COMBAT_CARE_EXPIRY => "COMBAT_CARE_EXPIRY";
    public static string TIME_END_STAGE => "TIME_END_STAGE";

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
    }, Path, none is null ? null : () =>
    {
        // A server in trouble says nothing about the offer.
        if (Protocol_Set.LastTrouble == Protocol_Set.EventOver)
        {
            none();
        }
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
public sealed class ValuePackPopup : OfferPopup
{
    IAPValuePackData? packData;
    ValuePackTheme theme = ValuePackTheme.All[0];

    protected override string Art => theme.Art;

    /// <summary>A test group sees all of them in the same place.</summary>
    protected override string Scene => GameDataManager.GameSegmentSetting.packages_rework ? theme.Art : "newbie-pack";
    protected override int Light => theme.Light;

    /// <summary>Three of them share this screen.</summary>
    public Feature Feature => theme.Feature(Lobby.mainGameUI!.features);

    OfferButton? MainButton => Feature.Offer.OrNone();

    public override string Left(int seconds) => Countdown.Minutes(seconds);

    public void Show(IAPValuePackType type)
    {
        if (ValuePackTheme.Of(type) is not { } chosen)
        {
            return;
        }
        Transaction.Run(null, () =>
        {
            theme = chosen;
            theme.Fetch(pack =>
            {
                Preferences.SetInt(theme.Key, 1);
                LoadUI(pack);
            }, () => MainButton?.Hide());
        });
    }

    public void LoadUI(IAPValuePackData data)
    {
        packData = data;
        Redraw();
        Draw(data.packName, data.packID, data.itemList.FindAll(reward => reward.value > 0), (int)theme.End(data));
        Show();
        TrackShown(data.packID, data.packPrice.value);
    }

    /// <summary>Who reads it may still buy.</summary>
    protected override void OutDateEvent() => MainButton?.Hide();

    public override void Buy()
    {
        if (packData is { } pack)
        {
            Transaction.ForMoney(buyBtn, pack.packID, () => Protocol_Set.Protocol_BuyIAPValuePack_Request<IAPValuePackBuyRespone>(pack.packID, theme.Path, OnBuyPack, null), pack.itemList);
        }
    }

    void OnBuyPack(IAPValuePackBuyRespone reply)
    {
        Forget();
        if (reply.data is [var bought, ..])
        {
            Granted(bought.loginData, bought.itemList, packData!.packName);
        }
    }

    public override void Delivered(int item)
    {
        if (packData?.packID == item)
        {
            Forget();
            Hide();
        }
    }

    void Forget()
    {
        Preferences.DeleteKey(theme.Key);
        theme.LastEnd = 0;
        MainButton?.Hide();
    }
}
