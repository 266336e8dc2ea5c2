/*
 * Holds the tables that the server alone decides, loaded once into static fields. Flat tables go
 * straight through Tables.Read, Groups or Rewards. Nested ones have a Read method that loads the
 * parent rows, indexes the child tables by the text of the parent's key, and joins them with Of,
 * which gives an empty list where a key has no rows. Lists are joined by reference, so records
 * with the same key hold the same list. Initializers run in textual order, and Store needs Offers
 * before it. If one throws, the class stays unusable until the process restarts.
 */
using AshBastion.Contract;

namespace AshBastion.Server;

/// <summary>
/// What the server alone decides: prices, rewards, odds and limits, as the records that replies carry where such exist.
/// Nobody changes these records: take <see cref="Json.Copy"/> before writing a player's own state into one.
/// </summary>
public static class ServerTables
{
    public static readonly Limits Limits = ReadLimits();

    /// <summary>
    /// Takes the first row only; further rows are ignored, and an empty table throws here.
    /// </summary>
    public static readonly NewPlayerRow NewPlayer = Tables.Read<NewPlayerRow>("server/new_player")[0];
    public static readonly List<BonusStatsData> NewPlayerStats = Tables.Read<BonusStatsData>("server/new_player.bonus_stats");
    public static readonly List<DesignData> NewPlayerDesigns = Tables.Read<DesignData>("server/new_player.designs");

    // Battles

    public static readonly Dictionary<int, RunRewardRow> RunRewards =
        Tables.Read<RunRewardRow>("server/run_reward").ToDictionary(row => row.stageId);

    /// <summary>By stage and number of the chest: "1000000-0".</summary>
    public static readonly Dictionary<string, List<BaseRewardData>> StageChests =
        Tables.Rewards("server/stage_chest", "stage_id", "current_reward");

    public static readonly List<TrialsChapterData> Trials = ReadTrials();
    public static readonly List<MilestoneChest> DailyChallengeChests = ReadDailyChallengeChests();
    public static readonly List<PatrolRow> Patrol = Tables.Read<PatrolRow>("server/patrol");

    // Shop

    public static readonly List<GroupData> ShopGroups = Tables.Read<GroupData>("server/shop");
    public static readonly List<ShopPack> ShopPacks = ReadShopPacks();

    /// <summary>What a crate can hold, by pack.</summary>
    public static readonly Dictionary<string, List<CrateOddsRow>> Crates = Tables.Groups<CrateOddsRow>("server/crate", "pack_id");

    public static readonly List<FirstOpeningRow> FirstOpenings = Tables.Read<FirstOpeningRow>("server/crate.first_openings");
    /// <summary>
    /// Keyed by item, so a second row with the same itemId makes ToDictionary throw while the class
    /// loads.
    /// </summary>
    public static readonly Dictionary<int, EquipmentBoxRow> EquipmentBoxes =
        Tables.Read<EquipmentBoxRow>("server/equipment_box", "item_name", "item_description").ToDictionary(row => row.itemId);

    /// <summary>The options of a choice chest, by its item.</summary>
    public static readonly Dictionary<string, List<BaseRewardData>> ChoiceChests = Tables.Rewards("server/choice_chest.item_list", "chest_id");

    public static readonly List<WeightRow> GadgetDraw = Tables.Read<WeightRow>("server/gadget_draw");
    /// <summary>
    /// Reads the list of pack 1 by the indexer, not by Of: if the table has no rows for that pack,
    /// this throws instead of giving an empty list.
    /// </summary>
    public static readonly List<BaseRewardData> FirstPurchase = Tables.Rewards("server/first_iap.item_list", "pack_id")["1"];
    /// <summary>
    /// Must stay above Store, whose initializer reads it: below, it would still be null there and
    /// the class could not load. An offer's packId must also differ from each itemId in the store
    /// table and from other offers, because both end up as keys of one dictionary.
    /// </summary>
    public static readonly List<OfferRow> Offers = ReadOffers();

    /// <summary>Real-money prices by store item. Offers bring their own.</summary>
    public static readonly Dictionary<int, StoreRow> Store = Tables.Read<StoreRow>("server/store")
        .Concat(Offers.Select(offer => new StoreRow { itemId = offer.packId, title = offer.packName, price = offer.price.priceValue, claim = offer.path, picture = offer.picture }))
        .ToDictionary(row => row.itemId);

    /// <summary>Chains that take turns.</summary>
    public static readonly List<List<IapEndlessGoodies>> EndlessGoodies = ReadEndlessGoodies();
    public static readonly List<MonthlyCardRow> MonthlyCards = ReadMonthlyCards();
    public static readonly List<PiggyBankRow> PiggyBanks = Tables.Read<PiggyBankRow>("server/piggy_bank");
    public static readonly DailyDiscountData DailyDiscount = ReadDailyDiscount();
    public static readonly List<CRMCampaignData> Campaigns = ReadCampaigns();

    // Events and messages

    public static readonly List<EventRow> Events = ReadEvents();
    public static readonly List<InboxRow> Inbox = ReadInbox();
    public static readonly List<LiveOpsRow> LiveOps = ReadLiveOps();

    /// <summary>
    /// Matches rows to the fields of Limits by name, without underscores or regard to case: a row
    /// "daily_runs" would fill a field DailyRuns. A new limit therefore needs a field and a row,
    /// but no change here. A field without a row keeps the value that new Limits() gives it.
    /// </summary>
    static Limits ReadLimits()
    {
        var limits = new Limits();
        foreach (var row in Tables.Read<LimitRow>("server/limit", "meaning"))
        {
            // GetFields returns public fields and no properties, so a limit turned into a property
            // would no longer be found and its row would stop the load. An unknown name throws, so
            // that a misspelt row is noticed at once.
            var field = typeof(Limits).GetFields()
                .FirstOrDefault(f => f.Name.Equals(row.name.Replace("_", ""), StringComparison.OrdinalIgnoreCase))
                ?? throw new FormatException($"server/limit: nothing reads {row.name}");
            // SetValue does not parse or narrow: the field's type must be able to take row.value
            // as it is. If two rows name the same field, the later one wins.
            field.SetValue(limits, row.value);
        }
        return limits;
    }

    /// <summary>
    /// Turns flat rows into chapters: rows with the same stageId become one chapter, each row one
    /// stage in it. GroupBy keeps the order of the table, both for chapters and inside them. The
    /// chapter's name comes from its first row, so a different name further down has no effect.
    /// Rewards belong to the single row, by _id.
    /// </summary>
    static List<TrialsChapterData> ReadTrials()
    {
        var rewards = Tables.Rewards("server/trials.item_list", "_id");
        return [.. Tables.Read<TrialRow>("server/trials").GroupBy(row => row.stageId).Select(chapter => new TrialsChapterData
        {
            stageId = chapter.Key,
            chapterName = chapter.First().chapterName,
            trialsStageDatas = [.. chapter.Select(row => new TrialsStageData
            {
                dataId = row._id,
                difficultyLevel = row.difficultyLevel,
                difficultDatas = row.difficultType.ConvertAll(type => new DifficultData { difficultType = type }),
                rewardDatas = rewards.Of(row._id),
            })],
        })];
    }

    /// <summary>
    /// The milestone is the key of the group and so arrives as text; a key that is not a whole
    /// number throws here.
    /// </summary>
    static List<MilestoneChest> ReadDailyChallengeChests() => [.. Tables.Rewards("server/daily_challenge_chest", "milestone")
        .Select(chest => new MilestoneChest { milestone = int.Parse(chest.Key), item_list = chest.Value })];

    /// <summary>
    /// Each row describes both an item and where it is placed, so the same table is read twice,
    /// each time leaving out the columns meant for the other record.
    /// </summary>
    static List<ShopPack> ReadShopPacks()
    {
        string[] placing = ["item_group_ID", "from_stage", "until_stage"];
        string[] content = ["itemName", "value_up_open", "value_down_open", "free_ads_cooldown", "is_x2_value", "discount"];
        var items = Tables.Read<GroupItemData>("server/shop.items", placing);
        var packs = Tables.Read<ShopPack>("server/shop.items", [.. content, "pack_id"]);
        var prices = Tables.Groups<PriceData>("server/shop.cost", "pack_id");
        var rewards = Tables.Rewards("server/shop.item_list", "pack_id");
        // Joins the two reads by position: packs[i] and items[i] come from the same row. This
        // holds only while both reads return every row in the same order, so filter or sort after
        // this loop, not before.
        for (var i = 0; i < packs.Count; i++)
        {
            packs[i].item = items[i];
            items[i].price = prices.Of(items[i].packId);
            items[i].rewards = rewards.Of(items[i].packId);
        }
        return packs;
    }

    static List<OfferRow> ReadOffers()
    {
        var offers = Tables.Read<OfferRow>("server/offer", "trigger");
        var rewards = Tables.Rewards("server/offer.item_list", "pack_id");
        foreach (var offer in offers)
        {
            // Set here and not taken from the table, since each offer is sold for real money;
            // Store takes its price from the same record.
            offer.price.priceType = CostType.IAP;
            offer.itemList = rewards.Of(offer.packId);
        }
        return offers;
    }

    /// <summary>
    /// The chain column only groups the packs and is dropped from the result, so a chain is known
    /// by its position in the outer list alone. The loop runs over a flattened view, but it changes
    /// the same pack objects that the chains hold.
    /// </summary>
    static List<List<IapEndlessGoodies>> ReadEndlessGoodies()
    {
        var chains = Tables.Groups<IapEndlessGoodies>("server/endless_goodies", "chain");
        var rewards = Tables.Rewards("server/endless_goodies.item_list", "pack_id");
        foreach (var pack in chains.Values.SelectMany(chain => chain))
        {
            pack.ItemDatas = rewards.Of(pack.packId);
        }
        return [.. chains.Values];
    }

    static List<MonthlyCardRow> ReadMonthlyCards()
    {
        var cards = Tables.Read<MonthlyCardRow>("server/monthly_card");
        var rewards = Tables.Rewards("server/monthly_card.item_list", "pack_id");
        var daily = Tables.Rewards("server/monthly_card.daily_reward", "pack_id");
        foreach (var card in cards)
        {
            card.itemList = rewards.Of(card.packId);
            card.dailyReward = daily.Of(card.packId);
        }
        return cards;
    }

    static DailyDiscountData ReadDailyDiscount()
    {
        var packs = Tables.Read<PackDiscount>("server/daily_discount.packsDiscount");
        var rewards = Tables.Rewards("server/daily_discount.packsDiscount.itemList", "packID");
        foreach (var pack in packs)
        {
            pack.itemList = rewards.Of(pack.packID);
        }
        // For the purchase days one number serves twice: rows with taskName 7 become a single
        // MileStone with taskName 7 and conditionValue 7, and their rewards form its itemList.
        return new DailyDiscountData
        {
            packsDiscount = packs,
            totalDaysPurchase = [.. Tables.Rewards("server/daily_discount.totalDaysPurchase", "taskName").Select(days => new MileStone
            {
                taskName = int.Parse(days.Key),
                conditionValue = int.Parse(days.Key),
                itemList = days.Value,
            })],
        };
    }

    static List<CRMCampaignData> ReadCampaigns()
    {
        var campaigns = Tables.Read<CRMCampaignData>("server/campaign");
        var packs = Tables.Groups<CRMCampaignIAPPack>("server/campaign.iap_pack", "campaign_id");
        var rewards = Tables.Rewards("server/campaign.iap_pack.item_list", "pack_id");
        var triggers = Tables.Groups<CRMCapaignTriggerCondition>("server/campaign.trigger_condition", "campaign_id");
        var assets = Tables.Groups<CRMCampaignAsset>("server/campaign.asset", "campaign_id");
        var repeats = Tables.Groups<CRMCampaignRepeatCondition>("server/campaign.repeat_condition", "campaign_id");
        // Packs, triggers, repeats and assets hang on the campaign's id, while rewards hang one
        // level lower, on the pack's id. The packs must be joined first, because the inner loop
        // goes through the list just assigned.
        foreach (var campaign in campaigns)
        {
            campaign.IapPacks = packs.Of(campaign.campaignID);
            foreach (var pack in campaign.IapPacks)
            {
                pack.campaignRewardList = rewards.Of(pack.packId);
            }
            campaign.CampaignTriggerConditions = triggers.Of(campaign.campaignID);
            campaign.campaignRepeatCondition = repeats.Of(campaign.campaignID);
            // No table feeds these two, so they are set to empty lists here.
            campaign.campaignRestrictions = [];
            campaign.campaignRestrictionTags = [];
            campaign.campaignAssets = assets.Of(campaign.campaignID);
        }
        return campaigns;
    }

    /// <summary>
    /// Builds two branches: tabs belong to the event and tasks to a tab by its dataId, while
    /// milestones belong to the event directly. Task rewards and milestone rewards are separate
    /// dictionaries, both keyed by _id, so ToTask must get the one that goes with its table; the
    /// other could hold a different row's rewards under the same id.
    /// </summary>
    static List<EventRow> ReadEvents()
    {
        var tabs = Tables.Groups<TabData>("server/events.tabs", "event_id");
        var tasks = Tables.Groups<TaskRow>("server/events.tasks", "tab_id");
        var rewards = Tables.Rewards("server/events.tasks.item_list", "_id");
        var milestones = Tables.Groups<TaskRow>("server/events.milestone", "event_id");
        var chests = Tables.Rewards("server/events.milestone.item_list", "_id");
        var events = Tables.Read<EventRow>("server/events");
        foreach (var row in events)
        {
            row.tabs = tabs.Of(row.eventId);
            foreach (var tab in row.tabs)
            {
                tab.conditions = [];
                tab.tasks = tasks.Of(tab.dataId).ConvertAll(task => task.ToTask(rewards));
            }
            row.milestone = milestones.Of(row.eventId).ConvertAll(task => task.ToTask(chests));
        }
        return events;
    }

    static List<InboxRow> ReadInbox()
    {
        var messages = Tables.Read<InboxRow>("server/inbox");
        var rewards = Tables.Rewards("server/inbox.listReward", "id");
        foreach (var message in messages)
        {
            message.listReward = rewards.Of(message.id);
        }
        return messages;
    }

    /// <summary>
    /// Most child rows are found by keys joined with "-", in the order of the columns named when
    /// the table was loaded. Changing that order means changing the interpolated key that looks
    /// them up, or Of quietly returns empty lists.
    /// </summary>
    static List<LiveOpsRow> ReadLiveOps()
    {
        var signIns = Tables.Read<SignInRow>("server/live_ops.sign_in");
        var signed = Tables.Rewards("server/live_ops.sign_in.item_list", "event_id", "tab_name", "task_name");
        var missions = Tables.Groups<MissionRow>("server/live_ops.mission", "event_id");
        var missionRewards = Tables.Rewards("server/live_ops.mission.item_list", "event_id", "tab_name", "task_name");
        var exchange = Tables.Groups<LiveOpsExchangeItemData>("server/live_ops.exchange", "event_id");
        var exchanged = Tables.Rewards("server/live_ops.exchange.item_list", "event_id", "exchange_id");
        var shop = Tables.Groups<LiveOpsShopData>("server/live_ops.shop", "event_id");
        var bought = Tables.Rewards("server/live_ops.shop.item_list", "event_pack_id");
        var tiles = ReadLottery("server/live_ops.lottery_tile");
        var lines = ReadLottery("server/live_ops.lottery_reward");
        var events = Tables.Read<LiveOpsRow>("server/live_ops");
        foreach (var live in events)
        {
            var id = live.eventId;
            // Takes the first sign-in row of the event. An event without one keeps null here,
            // which the next check relies on.
            live.signIn = signIns.Find(row => row.eventId == id);
            if (live.signIn != null)
            {
                live.signIn.price.priceType = CostType.IAP;
                // Picks this event's days and cuts its id off the key: for event 12, "12-a-3"
                // becomes "a-3". The dash belongs to the prefix, as without it event 1 would also
                // collect the days of event 12.
                live.signIn.rewards = signed.Where(day => day.Key.StartsWith($"{id}-")).ToDictionary(day => day.Key[$"{id}-".Length..], day => day.Value);
            }
            // Makes one mission record per tab. The tab's name is also its condition type, and the
            // title comes from the tab's first row, so a different missionName on later rows is
            // ignored.
            live.missions = [.. missions.Of(id).GroupBy(row => row.tabName).Select(tab => new LiveOpsMissionData
            {
                TabName = tab.Key,
                TaskName = tab.First().missionName,
                Conditions = new LiveOpsCondition
                {
                    ConditionType = tab.Key,
                    ConditionMissions = [.. tab.Select(row => new LiveOpsConditionMission
                    {
                        TaskName = row.taskName,
                        ConditionValue = row.conditionValue,
                        Items = missionRewards.Of($"{id}-{row.tabName}-{row.taskName}"),
                    })],
                },
            })];
            live.exchange = exchange.Of(id);
            foreach (var row in live.exchange)
            {
                // The table gives only the maximum that counts here: the starting chance is
                // overwritten with it, whatever was read.
                row.ExchangeChance = row.MaxExchangeChance;
                row.Items = exchanged.Of($"{id}-{row.ExchangeId}");
            }
            live.shop = shop.Of(id);
            foreach (var row in live.shop)
            {
                // Looked up by PackId alone, without the event: if two events use the same id,
                // they share one reward list. An ExchangeId, by contrast, need only be unique
                // within its event.
                row.Items = bought.Of(row.PackId);
            }
            live.lotteryTiles = tiles.Of(id);
            live.lotteryLines = lines.Of(id);
        }
        return events;
    }

    /// <summary>
    /// Serves both lottery tables, which have the same shape, and expects the rewards under the
    /// same name with ".item_list" added. A card is identified by event and position: event 5 at x
    /// 2 and y 3 looks up "5-2-3". The cards are filled in place, so the returned boards carry the
    /// rewards.
    /// </summary>
    static Dictionary<string, List<LiveOpsLotteryItemData>> ReadLottery(string name)
    {
        var boards = Tables.Groups<LiveOpsLotteryItemData>(name, "event_id");
        var rewards = Tables.Rewards(name + ".item_list", "event_id", "x", "y");
        foreach (var (id, cards) in boards)
        {
            foreach (var card in cards)
            {
                card.ItemList = rewards.Of($"{id}-{card.x}-{card.y}");
            }
        }
        return boards;
    }
}
