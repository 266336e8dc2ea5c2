namespace AshBastion.Game;

/// <summary>Where a feature's button stands on the home screen.</summary>
public enum Place
{
    /// <summary>No button there.</summary>
    None,
    Left,
    Right,
    LowLeft,
    LowRight,
    Bottom,
}

/// <summary>Something that the lobby offers: a row of <see cref="Features"/>.</summary>
/// <param name="Screen">None: not in this game. Then it has no button.</param>
public sealed record Feature(Component? Screen)
{
    // ---- its button ----

    public Place Place { get; init; }
    public string Icon { get; init; } = "";

    /// <summary>Key of the name under the button.</summary>
    public string Name { get; init; } = "";

    /// <summary>What stands there, where it is not a fixed text.</summary>
    public string? Title { get; init; }

    /// <summary>The button comes with this step of the tutorial. None: it is there at once, or its offer shows it.</summary>
    public TutorialStep From { get; init; }

    /// <summary>What else must hold then.</summary>
    public Func<bool> IsDue { get; init; } = () => true;

    /// <summary>It is there from the start, whatever the tutorial says.</summary>
    public bool IsAlwaysThere { get; init; }

    /// <summary>The button shows how long the offer stands.</summary>
    public bool RunsOut { get; init; }

    /// <summary>What the button does; without it, it shows the screen.</summary>
    public Action? Open { get; init; }

    // ---- its dot ----

    /// <summary>Finds out whether there is something to collect.</summary>
    public Action? LookForDot { get; init; }

    // ---- its introduction ----

    /// <summary>Steps that present it: the number of the picture, and the key of what is said.</summary>
    public (TutorialStep Step, string Picture, string Text)[] News { get; init; } = [];

    /// <summary>The tab that holds it, where it has no button on the home screen.</summary>
    public int? Tab { get; init; }

    // ---- how one gets there ----

    /// <summary>Buttons elsewhere lead here.</summary>
    public ScreenType? Link { get; init; }

    // ---- as long as the lobby stands ----

    public Button? Button { get; set; }

    public OfferButton? Offer { get; set; }

    public bool IsThere => Screen.Alive();

    public void Go()
    {
        if (Open is not null)
        {
            Open();
        }
        else
        {
            (Screen.OrNone() as Panel)?.Show();
        }
    }
}

/// <summary>
/// All that the lobby offers, a row each. Buttons, dots, "new feature" and the ways from other screens follow this table: a
/// further screen is a further row. What comes by itself stands in <see cref="Agenda"/>.
/// </summary>
public sealed class Features
{
    public Feature Missions { get; }
    public Feature Events { get; }
    public Feature PiggyBank { get; }
    public Feature MonthlyCard { get; }
    public Feature DailyRewards { get; }
    public Feature GrowthFund { get; }
    public Feature Menu { get; }
    public Feature Bag { get; }
    public Feature FirstGift { get; }
    public Feature DailyDiscount { get; }
    public Feature StarterPack { get; }
    public Feature CombatCare { get; }
    public Feature EquipmentPack { get; }
    public Feature AdventurePack { get; }
    public Feature Campaigns { get; }
    public Feature EventShop { get; }
    public Feature Coupon { get; }
    public Feature Patrol { get; }
    public Feature GoldMine { get; }
    public Feature DailyChallenge { get; }

    public List<Feature> All { get; } = [];

    public Features(TitleScreenController lobby, MainGameUI home)
    {
        var setting = GameDataManager.GameSegmentSetting;
        Feature Add(Feature feature)
        {
            All.Add(feature);
            return feature;
        }
        static Action Track(string meta, Panel? screen) => () =>
        {
            PellowTracking.Track_Client_Enter_Meta(meta, "lobby_button");
            screen.OrNone()?.Show();
        };

        // ---- the tabs ----

        Add(new(lobby.talentPanel)
        {
            Tab = BottomTabGroup.Evolve,
            News = [(TutorialStep.UnlockEvolve, "03-evolve", "evolve")],
        });
        Add(new(lobby.shopPanel)
        {
            Tab = BottomTabGroup.Shop,
            News = [(TutorialStep.UnlockShop, "00-shop", "shop"), (TutorialStep.UnlockDailyShop, "09-daily-shop", "daily_shop")],
        });
        Add(new(lobby.equipmentPanel)
        {
            Tab = BottomTabGroup.Equipment,
            News = [(TutorialStep.UnlockEquipment, "01-equipment", "equipment")],
        });
        Add(new(lobby.trialsPanel)
        {
            Tab = BottomTabGroup.Trials,
            News = [(TutorialStep.UnlockTrials, "12-trials", "trials")],
        });
        Add(new(lobby.techPartPanel)
        {
            Name = "gear_tech_parts",
            Tab = BottomTabGroup.Equipment,
            News = [(TutorialStep.UnlockTechPart, "18-tech-part", "tech_part")],
        });
        Add(new(lobby.mergePanel) { Link = ScreenType.Merge });

        // ---- left of the chapter ----

        Missions = Add(new(lobby.rewardPopup)
        {
            Place = Place.Left, Icon = "ui/common/icon-missions", Name = "home_missions", From = TutorialStep.UnlockDailyMissions,
            News = [(TutorialStep.UnlockDailyMissions, "11-daily-missions", "daily_missions")],
        });
        Events = Add(new(lobby.eventsPanel)
        {
            Place = Place.Left, Icon = "ui/common/icon-events", Name = "home_events", From = TutorialStep.UnlockServerLaunch,
            IsDue = () => lobby.eventsPanel.OrNone()?.CheckEventActive() == true,
            News = [(TutorialStep.UnlockServerLaunch, "05-server-launch", "server_launch")],
        });
        Add(new(lobby.rookieLoginGiftsPopup)
        {
            Name = "home_rookie_gifts",
            News = [(TutorialStep.UnlockRookieGift, "06-rookie-gift", "rookie_gift")],
        });
        PiggyBank = Add(new(lobby.PiggyBankPopup)
        {
            Place = Place.Left, Icon = "ui/common/icon-piggy", Name = "home_piggy_bank", From = TutorialStep.UnlockPiggyBank,
            IsDue = static () => !global::AshBastion.Game.PiggyBank.IsOver,
            News = [(TutorialStep.UnlockPiggyBank, "16-piggy-bank", "piggy_bank")],
            LookForDot = () => Protocol_Set.Protocol_PiggyBank_Request(home.OnCheckNotificationPiggyBank),
        });
        MonthlyCard = Add(new(lobby.monthlyCardPanel)
        {
            Place = Place.Left, Icon = "ui/common/icon-card", Name = "home_card",
            From = setting.MonthlyCardRework ? TutorialStep.UnlockMonthlyCardSoon : TutorialStep.UnlockMonthlyCard,
            News = [(TutorialStep.UnlockMonthlyCardSoon, "08-monthly-card", "monthly_card"), (TutorialStep.UnlockMonthlyCard, "08-monthly-card", "monthly_card")],
            Open = home.ShowMonthlyCardPanel,
        });
        DailyRewards = Add(new(lobby.dailyRewardsPopup)
        {
            Place = Place.Left, Icon = "ui/home/daily-rewards", Name = "label_rewards", From = TutorialStep.UnlockDailyRewards,
            News = [(TutorialStep.UnlockDailyRewards, "14-daily-rewards", "daily_rewards")],
        });
        GrowthFund = Add(new(lobby.growthFundsPanel)
        {
            Place = Place.Left, Icon = "ui/home/growth-fund", Name = "home_growth_fund", From = TutorialStep.UnlockGrowFund,
            News = [(TutorialStep.UnlockGrowFund, "10-growth-fund", "growth_fund")],
            Open = home.ShowGrowthFundsPanel, LookForDot = home.LookForGrowthFund,
        });

        // ---- right of it ----

        Menu = Add(new(lobby.menuPanel) { Place = Place.Right, Icon = "ui/common/icon-menu", Name = "home_menu", IsAlwaysThere = true });
        Bag = Add(new(lobby.myBagPopup) { Place = Place.Right, Icon = "ui/common/icon-bag", Name = "home_bag", IsAlwaysThere = true });
        FirstGift = Add(new(lobby.firstPurchaseGiftPanel) { Place = Place.Right, Icon = setting.first_time_reward_redesign ? "ui/home/first-gift" : "ui/common/icon-gift", Name = "home_first_gift", LookForDot = home.CheckFirstPurchaseNoti });
        DailyDiscount = Add(new(lobby.dailyDiscountPanel)
        {
            Place = Place.Right, Icon = "ui/home/daily-discount", Name = "home_discounts", From = TutorialStep.UnlockDailyDiscount,
            IsDue = () => GameDataManager.LoginData.dataStage.idStageCurrent > ChapterId.Third,
            News = [(TutorialStep.UnlockDailyDiscount, "15-daily-discount", "daily_discount")],
            Open = home.ShowDailyDiscountPanel, LookForDot = () => Protocol_Set.Protocol_DailyDiscount_Request(home.OnCheckNotificationDailyDiscount),
        });

        // ---- offers; each button waits for its offer ----

        Feature Offer(Panel? popup, string icon, string name, Action? open = null, string? title = null) =>
            Add(new(popup) { Place = Place.Right, Icon = icon.Contains('/') ? icon : "ui/home/" + icon, Name = name, Title = title, RunsOut = true, Open = open });
        var packs = lobby.valuePackPopup;
        Action Pack(IAPValuePackType type) => () => packs.OrNone()?.Show(type);

        StarterPack = Offer(lobby.starterPackPanel, "starter-pack", "home_starter_pack");
        CombatCare = Offer(packs, "care-pack", "home_combat_care", Pack(IAPValuePackType.CombatCare));
        EquipmentPack = Offer(packs, "gear-pack", "home_equipment_pack", Pack(IAPValuePackType.Eqpt));
        AdventurePack = Offer(packs, "adventure-pack", "home_adventure_pack", Pack(IAPValuePackType.Adventure));
        Add(new(lobby.endlessGoodiesPopup));
        foreach (var offer in lobby.timedOffers)
        {
            Offer(offer, offer.Icon, "home_offer", () => offer.SetUp(true, true), title: offer.Title);
        }
        Campaigns = Offer(lobby.crmButtonControl, "surprise-offer", "home_offer", home.ShowCampaigns);
        EventShop = Add(new(lobby.LiveOpsShop) { Place = Place.Right, Icon = "ui/home/event-shop", Name = "home_event_shop" });
        Coupon = Add(new(lobby.shopPanel.Alive() ? lobby.congratsPopup : null) { Place = Place.Right, Icon = "ui/home/coupon-shop", Name = "home_coupon" });

        // ---- beside the start button ----

        Patrol = Add(new(lobby.patrolPanel)
        {
            Place = Place.LowLeft, Icon = "ui/common/icon-patrol", Name = "home_patrol", From = TutorialStep.UnlockPatrol,
            News = [(TutorialStep.UnlockPatrol, "07-patrol", "patrol"), (TutorialStep.UnlockQuickEarning, "13-quick-earning", "quick_earning")],
            Open = home.ShowPatrolUI, LookForDot = home.LookForPatrol,
        });
        GoldMine = Add(new(lobby.dailyEventPanel)
        {
            Place = Place.LowRight, Icon = "ui/home/gold-mine", Name = "home_gold_mine", From = TutorialStep.UnlockDailyEvent,
            News = [(TutorialStep.UnlockDailyEvent, "17-daily-event", "daily_event")],
            Open = Track("daily_event", lobby.dailyEventPanel), LookForDot = home.LookForGoldMine, Link = ScreenType.DailyEvent,
        });
        DailyChallenge = Add(new(home.DailyChallengePanel)
        {
            Place = Place.Bottom, Icon = "ui/home/daily-challenge", Name = "home_daily", From = TutorialStep.UnlockDailyChallenge,
            IsDue = () => home.HasChallengeButton,
            News = [(TutorialStep.UnlockDailyChallenge, "19-daily-challenge", "daily_challenge")],
            Open = home.OnShowDailyChallenge, Link = ScreenType.DailyChallenge,
        });
    }
}
