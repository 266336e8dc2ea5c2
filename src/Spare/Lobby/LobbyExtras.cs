namespace AshBastion.Game;

/// <summary>What the lobby's screens can do besides, and nobody asks of them.</summary>
public static class LobbyExtras
{
    /// <summary>Takes the event and its shop out of the lobby. By itself the lobby leaves an ended event open until it is built anew.</summary>
    public static void FinishLiveOps(this LiveOpsGeneralPanel panel)
    {
        var lobby = TitleScreenController.instance!;
        lobby.mainGameUI.OrNone()?.liveOpsShopUI.OrNone()?.Hidden();
        panel.Object.SetActive(false);
        lobby.LiveOpsShop.OrNone()?.Object.SetActive(false);
        lobby.eventsPanel.OrNone()?.liveOpsBtn.Hidden();
    }

    /// <summary>The badge of a tab, whatever its packs cost.</summary>
    public static void SetNoti(this DailyDiscountPanel panel, TypeDailyDiscount tab, bool isOn) => panel.tabs[(int)tab].IsClaimable = isOn;

    public static void OnLoadDailyDiscount(this PackDiscountUIController _, DailyDiscountRespone reply)
    {
        Log.Trace("show daily discount panel");
        GameDataManager.dailyDiscountData = reply;
    }

    /// <summary>The bank as it stands now, with a new countdown.</summary>
    public static void LoadDataPiggyBank(this PiggyBankPopup popup) => Protocol_Set.Protocol_PiggyBank_Request(popup.LoadPiggyBank);

    /// <summary>The last merge once more.</summary>
    public static void TestMergeAll(this MergeAllShow show) => show.Replay();

    public static void CallEffect(this MergeAllShow show, List<BaseRewardData> rewards) =>
        show.Object.GetInChildren<MergeEffectControl>(includeInactive: true)!.CallEffect(rewards.Select(static reward => reward.currentRarity).Append((Rarity)1).Max());
}
