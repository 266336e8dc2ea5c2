using System.Collections;
using System.Globalization;
using System.Text.Json;
using System.Text.Json.Nodes;

namespace AshBastion.Game;

// Offers and events that the lobby looks for when it opens, and purchases that are delivered late.
public sealed partial class TitleScreenController
{
    /// <summary>
    /// Came without a screen that waited for it, and is shown all at once; each with its source for the statistics. Where this lobby
    /// ends before its turn has come, the next one shows it.
    /// </summary>
    static readonly Dictionary<BaseRewardData, string> delivered = [];

    /// <summary>The same for what brings nothing at once, such as a growth fund.</summary>
    static readonly List<string> deliveredNames = [];

    bool isLoadingEvents;

    /// <summary>No battle lies between the start of the program and this lobby.</summary>
    bool isFromStart;

    /// <summary>Something was granted: the player's new state, and what he got, for him to see.</summary>
    /// <param name="source">Its name in the statistics.</param>
    public void Receive(LoginData? player, List<BaseRewardData> rewards, string source)
    {
        GameDataManager.Instance!.ReloadLoginData(player);
        showRewardItemsPanel.OrNone()?.SetData(rewards, source);
    }

    /// <summary>A purchase that was cut off is granted now. Whatever it was, the player sees what it brought, and every screen learns of it.</summary>
    void OnDelivered(int item, JsonNode reply)
    {
        foreach (var feature in mainGameUI.OrNone()?.features.All ?? [])
        {
            (feature.Screen.OrNone() as ISells)?.Delivered(item);
        }
        if (item == ShopChapterPackItem.KickStart)
        {
            shopPanel.OrNone()?.ChapterPack.KickStartBought();
        }
        if (item == PiggyBank.Last)
        {
            PiggyBank.IsOver = true;
            mainGameUI.OrNone()?.UpdatePiggyBankIcon();
        }
        Header.Instance.RequestEnergy();        // a card may hold more of it
        var rewards = RewardsIn(reply["data"]);
        rewards.ForEach(reward => delivered.Add(reward, SourceOf(item)));
        if (rewards.Count == 0)
        {
            deliveredNames.Add(IAPManager.instance.OrNone()?.NameOf(item) ?? "");
        }
        Protocol_Set.Protocol_GetProfile_Request(GameDataManager.LoginData.token, player =>
        {
            GameDataManager.Instance!.ReloadLoginData(player);
            StartRoutine(ShowDelivered());
            shopPanel.OrNone()?.OnLoadShop();
            mainGameUI.OrNone()?.LookForMonthlyCards();
            OnCheckNotification();
        }, () => StartRoutine(ShowDelivered()));
    }

    /// <summary>This lobby makes way for a battle: the next one shows it.</summary>
    public static void ShowLater(List<BaseRewardData> rewards, string source) => rewards.ForEach(reward => delivered.Add(reward, source));

    IEnumerator ShowDelivered()
    {
        // Not over what has come by itself: between two of them. Nor in place of other rewards, nor over the show of many merges.
        while (AwaitsAnswer || ShapeWatch.IsOnWayBack || agenda.OrNone() is { IsShowing: true } || Panel.Opened.Exists(static panel => panel is ShowRewardItemsPanel or MergeAllShow))
        {
            yield return null;
        }
        if (delivered.Count > 0)
        {
            Input.Ignore(Panel.Surprise);
            showRewardItemsPanel.OrNone()?.SetData([.. delivered.Keys], reward => delivered[reward]);
        }
        delivered.Clear();
        foreach (string name in deliveredNames)
        {
            OnShowNotifiDialog(Texts.Say($"Your purchase is here: {name}"));
        }
        deliveredNames.Clear();
    }

    /// <summary>The pack's own, as if its screen had waited.</summary>
    string SourceOf(int item) => IAPManager.ClaimOf(item)?.Path switch
    {
        { } path when timedOffers.Find(offer => offer.Path == path) is { } offer => offer.Source,
        Api.MonthlyCard => "MonthlyCard",
        Api.StarterPack or Api.BlueRevolver or Api.UndoubtedlyNeed => "Starter Pack",
        Api.CombatCare or Api.EquipmentQualityUp or Api.Adventure => "",
        Api.KickStartShop => "KickStartShop",
        Api.ShopLiveOps => $"EndlessGoodies_pack_{item}",
        Api.DailyDiscount => "Daily discount",
        Api.PiggyBank => "Piggy Bank",
        { } path when path.StartsWith(Api.EventShop, StringComparison.Ordinal) || path.StartsWith(Api.SignInMega, StringComparison.Ordinal) => "ShopLiveOps_",
        { } path when path.StartsWith($"{Api.ShopBuy}{(int)PackageType.ChapterPack}/", StringComparison.Ordinal) => "ChapterPack",
        { } path when path.StartsWith(Api.ShopBuy, StringComparison.Ordinal) => "ResourceShop",
        _ => "Restored purchase",
    };

    /// <summary>The kinds of purchases answer in different forms, but all tell what was granted.</summary>
    static List<BaseRewardData> RewardsIn(JsonNode? data) => data switch
    {
        JsonObject fields => fields.Where(field => field.Key is "item_list" or "itemList").Select(field => field.Value?.Deserialize<List<BaseRewardData>>(Json.Options)).FirstOrDefault()
            ?? RewardsIn(fields["packDiscount"]),
        JsonArray { Count: > 0 } list => RewardsIn(list[0]),
        _ => [],
    };

    /// <summary>The gift for a first purchase, and the main quest.</summary>
    void OnCheckEvents()
    {
        mainGameUI.OrNone()?.rewardBtn.OrNone()?.Hide();
        shopPanel.OrNone()?.firstTimePurchasePack.OrNone()?.Hide();
        if (firstPurchaseGiftPanel.Alive())
        {
            Protocol_Set.Protocol_GetFirstPurchaseReward_Request(reply =>
            {
                if (reply.data is [{ packItems: [{ rewards: { Count: > 0 } rewards }, ..] }, ..])
                {
                    mainGameUI.OrNone()?.rewardBtn.OrNone()?.Show();
                    firstPurchaseGiftPanel.OrNone()?.SetData(rewards);
                    if (GameDataManager.GameSegmentSetting.first_time_reward_redesign)
                    {
                        shopPanel.OrNone()?.firstTimePurchasePack.SetDataReward(rewards);
                    }
                }
            });
        }
        mainQuestPopup.OrNone()?.TrySetCurrentQuest();
    }

    /// <summary>The player has done what a value pack may wait for.</summary>
    public void TryLoadIAPValuePack(IAPValuePackType type)
    {
        if (mainGameUI.OrNone() is { } home)
        {
            ValuePackManager.LookForPack(home, type);
        }
    }

    /// <summary>A player without a starter pack may get another offer, which begins with a merge.</summary>
    public void CallNewbieUpsalePack()
    {
        if (!GameDataManager.GameSegmentSetting.StarterNewbieUpSale || TutorialManager.Instance?.TutorialStep <= TutorialStep.TargetEquipmentEquip)
        {
            return;     // who has nothing to wear has merged nothing
        }
        Protocol_Set.Protocol_GetUndoubtedlyNeed_Request(true, reply =>
        {
            GameDataManager.reworkSttp = true;
            ResponseApiStarterPack(reply, false);
        }, () => { });
    }

    /// <summary>The starter pack, or what takes its place. Its button comes, never the popup.</summary>
    public void ResponseApiStarterPack(StarterPackDataResponse response, bool secondPack) => starterPackPanel.OrNone()?.Take(response);

    /// <summary>The live event. What the start of the program has brought is still new when the first lobby opens.</summary>
    public void InitLiveOps()
    {
        if (GameDataManager.LoginData.dataStage.idStageCurrent <= ChapterId.Second || !currentLiveOps.Alive())
        {
            return;
        }
        if (isFromStart && GameDataManager.Instance!.initDataLiveOps is { } record)
        {
            currentLiveOps.Init(record);
            return;
        }
        Protocol_Set.Protocol_GetLiveOpsData_Request(reply =>
        {
            GameDataManager.Instance!.initDataLiveOps = reply;
            currentLiveOps.Init(reply);
            mainGameUI.OrNone()?.CheckNotiAnnouncement();
        }, null);
    }

    public void LoadGoals()
    {
        if (isFromStart && GameDataManager.eventsDataResponse is { } events)
        {
            Goals.Show(events);
        }
        else
        {
            OnLoadEventsData();
        }
    }

    /// <summary>Reloads events and tasks.</summary>
    public void OnLoadEventsData()
    {
        if (!isLoadingEvents)
        {
            isLoadingEvents = true;
            Protocol_Set.Protocol_GetEvent_Request(reply =>
            {
                isLoadingEvents = false;
                Goals.Show(reply);
            }, () => isLoadingEvents = false);
        }
    }

    /// <summary>The server's day has changed before the player's eyes.</summary>
    public void OnNewDay()
    {
        isFromStart = false;
        agenda.OrNone()?.OnNewDay();
        OnLoadEventsData();
        InitLiveOps();
        mainGameUI.OrNone()?.UpdateNotification();
        mainGameUI.OrNone()?.OnLoadDailyChallenge();
        mainGameUI.OrNone()?.LookForMonthlyCards();
        shopPanel.OrNone()?.OnLoadShop();
        if (Header.Instance.energyPanel.OrNone() is EnergyPanel { Object.ActiveInHierarchy: true } energy)
        {
            energy.Reload();
        }
        else
        {
            Header.Instance.RequestEnergy();        // a card that held more of it may have run out
        }
        inboxPanel.OrNone()?.ReloadData();
        if (endlessGoodiesPopup.OrNone() is { } goodies && goodies.expiry > ServerTime.Now)
        {
            goodies.LookAgain();        // its next free pack
        }
        if (patrolPanel.OrNone() is { Object.ActiveInHierarchy: true } patrol)
        {
            patrol.popupQuickPatrol.Reload();
        }
    }

    /// <summary>The super monthly card is offered on the shop's and the equipment's screen until it is bought.</summary>
    public void CheckShowButtonSuperMonthlyCard()
    {
        // Beside the gunner; in the shop on the awning, where no price is.
        bool isShop = shopPanel.OrNone() is { Object.ActiveInHierarchy: true };
        var place = Canvas.IsWide ? (isShop ? new Vector2(2414, 214 - Canvas.BeyondWide) : new Vector2(280, 1074)) : isShop ? new Vector2(1008, 214) : new Vector2(104, 832);
        buySMCRework.OrNone()?.Element.Place(place.X, place.Y);
        buySMCRework.OrNone()?.Object.SetActive(
            GameDataManager.GameSegmentSetting.MonthlyCardRework
            && GameDataManager.LoginData.tutorialStep > TutorialStep.TargetEquipmentEquip
            && GameDataManager.MonthlyCard is [_, var super, ..]
            && (shopPanel.OrNone() is { Object.ActiveInHierarchy: true } || equipmentPanel.OrNone() is { Object.ActiveInHierarchy: true })
            && !GameDataManager.LoginData.subscriptions.Exists(s => s.packName == super.packName));
    }

    void ShowSuperMonthlyCard()
    {
        superMonthlyCardPopup.OrNone()?.Show();
        if (GameDataManager.MonthlyCard is [_, var super, ..])
        {
            PellowTracking.Track_Client_Click_Item("main_menu", super.packID.ToString(CultureInfo.InvariantCulture), "", 0, "cash", super.price?.value ?? 0);
        }
    }
}
