using AshBastion.Contract;

namespace AshBastion.Server;

/// <summary>Where a player stands in a live event. A new event starts it afresh.</summary>
sealed class CarnivalRecord
{
    /// <summary>Records from before there was a second event name none.</summary>
    public int EventId = 3000003;

    /// <summary>When this event began for the player; 0 before the first one.</summary>
    public long Start;

    /// <summary>The player's day on which this record began. Unlike the start, it never comes again. Older records have none.</summary>
    public int Begun;

    public int Tokens;
    public int Tickets;
    public int DaysSigned;
    public bool Paid;
    public HashSet<string> Claimed = [];
    public Dictionary<TaskConditionType, long> StartCounts = [];

    /// <summary>The counts when the missions ended. What was reached by then can still be claimed.</summary>
    public Dictionary<TaskConditionType, long>? EndCounts;

    /// <summary>Tasks, exchanges and packs: how often each was taken.</summary>
    public Dictionary<string, int> Taken = [];

    public HashSet<string> OpenTiles = [];
    public HashSet<string> Lines = [];
    public int TilesOpened;

    /// <summary>What a claim in it is known by.</summary>
    public string KeyOf(string claim) => $"{(Begun > 0 ? Begun : Start)} {claim}";

    public void Add(ResourceType what, int amount)
    {
        _ = what == ResourceType.EventToken ? Tokens += amount : Tickets += amount;
    }
}

/// <summary>The live events, one at a time: signing in, missions, the lottery, the exchange and its stalls.</summary>
static class Carnivals
{
    const int LinesForReset = 3;
    const int Size = 4;

    /// <summary>What each kind of mission counts.</summary>
    static readonly Dictionary<int, TaskConditionType> counted = new()
    {
        [2] = TaskConditionType.TASK_CONDITION_4_PLAY_MAIN_STAGE_X_TIMES,
        [3] = TaskConditionType.TASK_CONDITION_14_DEFEAT_X_MONSTER,
        [4] = TaskConditionType.TASK_CONDITION_10_QUICK_PATROL_X_TIMES,
        [5] = TaskConditionType.TASK_CONDITION_8_OPEN_X_CHEST,
    };

    public static void Map(Routes routes)
    {
        routes.Get(Api.LiveOps, call => new LiveOpsDataResponse
        {
            // The ended event keeps being sent: a panel that showed it expects it until the next one.
            data = call.Player.Carnival.Start == 0 ? null! : View(call.Player),
            eventStart = call.Player.Carnival.Start == 0 ? null : (int)call.Player.Carnival.Start,
            eventEnd = call.Player.Carnival.Start == 0 ? null : (int)MissionsEnd(call.Player.Carnival),     // its news ask for missions
            TotalRewardItem = call.Player.Carnival.Lines.Count,
            CurrentOpenItem = call.Player.Carnival.TilesOpened,
        });
        routes.Post(Api.SignIn, SignIn);
        routes.Post(Api.UnlockSignIn, UnlockDay);
        routes.Post(Api.SignInMega, BuyPaidRow);
        routes.Post(Api.Mission, ClaimMission);
        routes.Post(Api.Exchange, Exchange);
        routes.Post(Api.EventLottery, TurnCard);
        routes.Post(Api.BuyTicket, BuyTickets);
        routes.Post(Api.EventShop, BuyAtStall);
    }

    /// <summary>A new day may bring a new event, or one more day of the running one.</summary>
    public static void BeginDay(PlayerRecord player, long day)
    {
        if (!Find(player, day))
        {
            return;
        }
        var carnival = player.Carnival;
        if (day * PlayerRecord.SecondsOfDay >= MissionsEnd(carnival))
        {
            carnival.EndCounts ??= new(player.Counts);
            return;
        }
        carnival.DaysSigned = Math.Min(carnival.DaysSigned + 1, Days(EventOf(carnival)));
        carnival.Taken["days"] = carnival.Taken.GetValueOrDefault("days") + 1;
    }

    /// <summary>Leads the player to the event of a day. He finds it as he left it, also when a clock that was wrong had begun another one.</summary>
    public static bool Find(PlayerRecord player, long day)
    {
        var playersDay = day - player.Registered / PlayerRecord.SecondsOfDay + 1;
        var begun = ServerTables.LiveOps.FindAll(row => playersDay >= row.firstDay);
        if (begun.Count == 0)
        {
            return false;
        }
        long Age(LiveOpsRow row) => (playersDay - row.firstDay) % row.repeatDays;
        var live = begun.MinBy(Age)!;
        var start = (day - Age(live)) * PlayerRecord.SecondsOfDay;
        bool IsIt(CarnivalRecord carnival) => carnival.Start == start && carnival.EventId == live.eventId;
        if (!IsIt(player.Carnival))
        {
            (player.Carnival, player.EarlierCarnival) = (IsIt(player.EarlierCarnival) ? player.EarlierCarnival : new CarnivalRecord
            {
                EventId = live.eventId,
                Start = start,
                Begun = player.DayCount + 1,
                Tokens = live.eventToken,
                Tickets = live.eventTicket,
                StartCounts = new(player.Counts),
            }, player.Carnival);
        }
        return true;
    }

    static LiveOpsRow EventOf(CarnivalRecord carnival) => ServerTables.LiveOps.Find(row => row.eventId == carnival.EventId)!;

    static int Days(LiveOpsRow live) => (live.signIn?.rewards.Count ?? 0) / 2;

    static long MissionsEnd(CarnivalRecord carnival) => carnival.Start + EventOf(carnival).eventExpiryValue * 3600L;

    public static long End(CarnivalRecord carnival) => MissionsEnd(carnival) + EventOf(carnival).eventExchangeTime * 3600L;

    /// <summary>The ended event whose paid row the player owns, first the one with days that he reached and did not take. It is known until another event has run.</summary>
    public static CarnivalRecord? PaidAndOver(PlayerRecord player, long now) => new[] { player.Carnival, player.EarlierCarnival }
        .Where(carnival => carnival.Start > 0 && carnival.Paid && now >= End(carnival)).OrderBy(carnival => UnclaimedPaidDays(carnival).Any() ? 0 : 1).FirstOrDefault();

    static IEnumerable<int> UnclaimedPaidDays(CarnivalRecord carnival) => Enumerable.Range(1, carnival.DaysSigned).Where(day => !carnival.Claimed.Contains($"{day}-2"));

    /// <summary>What is alike in one sum: ten days have more rewards than fit beside each other.</summary>
    public static List<BaseRewardData> UnclaimedPaidRewards(CarnivalRecord carnival) =>
        Rewards.Sum(UnclaimedPaidDays(carnival).SelectMany(day => EventOf(carnival).signIn!.rewards[$"{day}-2"]));

    public static void TakePaidDays(CarnivalRecord carnival) => carnival.Claimed.UnionWith([.. UnclaimedPaidDays(carnival).Select(day => $"{day}-2")]);

    /// <summary>The running event that the path names.</summary>
    static (CarnivalRecord Carnival, LiveOpsRow Event) Enter(PlayerCall call)
    {
        var carnival = call.Player.Carnival;
        return carnival.Start > 0 && call.Ids[0] == carnival.EventId.ToString() && call.Seconds < End(carnival) ? (carnival, EventOf(carnival)) : throw Refusal.EventOver();
    }

    /// <summary>The same while its missions run. The days after them are for claiming and exchanging.</summary>
    static (CarnivalRecord Carnival, LiveOpsRow Event) EnterMissions(PlayerCall call)
    {
        var entered = Enter(call);
        return call.Seconds < MissionsEnd(entered.Carnival) ? entered : throw Refusal.EventOver();
    }

    static LiveOpsData View(PlayerRecord player)
    {
        var carnival = player.Carnival;
        var live = EventOf(carnival);
        return new LiveOpsData
        {
            EventId = live.eventId,
            EventStart = 1,
            EventStartValue = (int)carnival.Start,
            EventExpiryValue = live.eventExpiryValue,
            EventExchangeTime = live.eventExchangeTime,
            EventToken = carnival.Tokens,
            EventTicket = carnival.Tickets,
            LiveOpsSignIn = live.signIn == null ? null! : SignIn(live.signIn, carnival),
            LiveOpsMission = live.missions.ConvertAll(mission => Mission(player, mission)),
            LiveOpsExchange = live.exchange.ConvertAll(row => new LiveOpsExchangeItemData
            {
                ExchangeId = row.ExchangeId,
                MaxExchangeChance = row.MaxExchangeChance,
                ExchangeChance = row.MaxExchangeChance - carnival.Taken.GetValueOrDefault("exchange " + row.ExchangeId),
                TokenCost = row.TokenCost,
                Items = row.Items,
            }),
            LiveOpsShop = live.shop.ConvertAll(row => new LiveOpsShopData
            {
                TabName = row.TabName,
                TabType = row.TabType,
                PackId = row.PackId,
                PackPrice = row.PackPrice,
                PackDiscountValue = row.PackDiscountValue,
                PackPurchaseChance = row.PackPurchaseChance - carnival.Taken.GetValueOrDefault("stall " + row.PackId),
                Items = row.Items,
            }),
            LiveOpsLotteryData = new LiveOpsLotteryData
            {
                CardItem = live.lotteryTiles.ConvertAll(tile => Card(tile, carnival.OpenTiles)),
                RewardItem = live.lotteryLines.ConvertAll(line => Card(line, carnival.Lines)),
            },
        };
    }

    static LiveOpsSignInData SignIn(SignInRow row, CarnivalRecord carnival) => new()
    {
        PackId = row.packId,
        IapID = StoreCatalogue.ProductOf(row.packId),
        PackName = row.packName,
        Price = row.price,
        MegaReward = carnival.Paid,
        CurrentValue = carnival.DaysSigned,
        Tabs = [.. Enumerable.Range(1, row.rewards.Count / 2).Select(day => new LiveOpsTabData
        {
            TabName = day,
            Conditions = new LiveOpsCondition { ConditionMissions = [] },
            Task = [.. Enumerable.Range(1, 2).Select(task => new LiveOpsTaskData
            {
                TaskName = task,
                ConditionReward = task == 2,
                Status = (int)(carnival.Claimed.Contains($"{day}-{task}") ? TaskStatus.Claimed : day <= carnival.DaysSigned ? TaskStatus.Completed : TaskStatus.None),
                Items = row.rewards[$"{day}-{task}"],
            })],
        })],
    };

    static LiveOpsMissionData Mission(PlayerRecord player, LiveOpsMissionData mission)
    {
        var steps = mission.Conditions.ConditionMissions;
        var carnival = player.Carnival;
        var done = carnival.Taken.GetValueOrDefault("mission " + mission.TabName);
        var count = counted.TryGetValue(mission.TabName, out var type)
            ? (carnival.EndCounts ?? player.Counts).GetValueOrDefault(type) - carnival.StartCounts.GetValueOrDefault(type)
            : carnival.Taken.GetValueOrDefault("days");
        return new LiveOpsMissionData
        {
            TabName = mission.TabName,
            TaskName = mission.TaskName,
            Conditions = new LiveOpsCondition
            {
                ConditionType = mission.Conditions.ConditionType,
                CurrentValue = (int)count,
                // The first entry is the step that the player is at.
                ConditionMissions = [.. steps.Skip(Math.Min(done, steps.Count - 1)).Select(step => new LiveOpsConditionMission
                {
                    TaskName = step.TaskName,
                    ConditionValue = step.ConditionValue,
                    Status = (int)(done >= steps.Count ? TaskStatus.Claimed : count >= step.ConditionValue ? TaskStatus.Completed : TaskStatus.None),
                    Items = step.Items,
                })],
            },
        };
    }

    static string Place(LiveOpsLotteryItemData card) => $"{card.x}-{card.y}";

    static LiveOpsLotteryItemData Card(LiveOpsLotteryItemData card, HashSet<string> open) =>
        new LiveOpsLotteryItemData { x = card.x, y = card.y, Tier = card.Tier, ItemList = card.ItemList, Status = (int)(open.Contains(Place(card)) ? TaskStatus.Claimed : TaskStatus.None) };

    static object Reply(PlayerCall call, List<BaseRewardData> rewards) =>
        new RewardMissionLiveOps { data = new RewardDataMissionLiveOps { item_list = rewards, live_ops_event = View(call.Player), user = call.User() } };

    static object SignIn(PlayerCall call)
    {
        var (carnival, live) = Enter(call);
        var (day, task) = (call.Number("tab_name"), call.Number("task_name"));
        return Reply(call, call.Once("sign in", carnival.KeyOf($"{day}-{task}"), () =>
        {
            if (day < 1 || day > carnival.DaysSigned || task is not (1 or 2) || (task == 2 && !carnival.Paid))
            {
                throw new Refusal("This reward is still locked.");
            }
            carnival.Claimed.Add($"{day}-{task}");
            return Rewards.Give(call, live.signIn!.rewards[$"{day}-{task}"]);
        }));
    }

    static object UnlockDay(PlayerCall call)
    {
        var (carnival, live) = EnterMissions(call);
        if (carnival.DaysSigned >= Days(live))
        {
            throw new Refusal("All days are open.");
        }
        call.Player.PayGem(ServerTables.Limits.signInUnlockGems);
        carnival.DaysSigned++;
        return Reply(call, []);
    }

    /// <summary>Opens the paid row of its event, whenever the purchase arrives. After the event it hands out the days that were reached.</summary>
    static object BuyPaidRow(PlayerCall call)
    {
        var carnival = new[] { call.Player.Carnival, call.Player.EarlierCarnival }
            .FirstOrDefault(record => record.Start > 0 && EventOf(record).signIn is { } sold && StoreService.Knows(call, StoreCatalogue.ProductOf(sold.packId))) ?? throw Refusal.NoEvent();
        var row = EventOf(carnival).signIn!;
        return Reply(call, Purchases.GrantForGood(call, row.packId, carnival.Paid, () =>
        {
            carnival.Paid = true;
            var rewards = new List<BaseRewardData>();
            for (var day = 1; day <= carnival.DaysSigned && call.Seconds >= End(carnival); day++)
            {
                if (carnival.Claimed.Add($"{day}-2"))
                {
                    rewards.AddRange(row.rewards[$"{day}-2"]);
                }
            }
            return Rewards.Give(call, rewards, true);
        }));
    }

    static object ClaimMission(PlayerCall call)
    {
        var (carnival, live) = Enter(call);
        var (kind, task) = (call.Number("tab_name"), call.Number("task_name"));
        return Reply(call, call.Once("mission", carnival.KeyOf($"{kind}-{task}"), () =>
        {
            var mission = live.missions.Find(row => row.TabName == kind) ?? throw Refusal.Malformed();
            var step = Mission(call.Player, mission).Conditions.ConditionMissions[0];
            if (step.TaskName != task || step.Status != (int)TaskStatus.Completed)
            {
                throw new Refusal("This mission is not done yet.");
            }
            carnival.Taken["mission " + kind] = carnival.Taken.GetValueOrDefault("mission " + kind) + 1;
            return Rewards.Give(call, step.Items);
        }));
    }

    static object Exchange(PlayerCall call)
    {
        var (carnival, live) = Enter(call);
        var id = call.Number("exchange_id");
        var row = live.exchange.Find(row => row.ExchangeId == id) ?? throw Refusal.Malformed();
        Take(carnival, "exchange " + id, row.MaxExchangeChance);
        carnival.Tokens = carnival.Tokens >= row.TokenCost ? carnival.Tokens - row.TokenCost : throw Refusal.NotEnough("tokens");
        return Reply(call, Rewards.Give(call, row.Items));
    }

    static void Take(CarnivalRecord carnival, string what, int chances)
    {
        var taken = carnival.Taken.GetValueOrDefault(what);
        carnival.Taken[what] = taken < chances ? taken + 1 : throw new Refusal("There is none left.", 409, 409);
    }

    static object BuyAtStall(PlayerCall call)
    {
        var id = call.Number("pack_id");
        if (ServerTables.LiveOps.Exists(live => live.signIn?.packId == id))
        {
            // A purchase of the paid row that was cut off comes back this way.
            return BuyPaidRow(call);
        }
        var owner = ServerTables.LiveOps.Find(live => live.shop.Exists(row => row.PackId == id)) ?? throw new Refusal("There is no such pack.", 404, 404);
        var row = owner.shop.Find(row => row.PackId == id)!;
        if (row.PackPrice.priceType == CostType.IAP)
        {
            // Paid is paid, even when the event has ended before the purchase got here.
            var taken = call.Player.Carnival.Taken;
            return Reply(call, Purchases.Grant(call, id, () =>
            {
                taken["stall " + id] = Math.Min(taken.GetValueOrDefault("stall " + id) + 1, row.PackPurchaseChance);
                return Rewards.Give(call, row.Items, true);
            }));
        }
        var (carnival, running) = Enter(call);
        if (running != owner)
        {
            throw Refusal.EventOver();
        }
        Take(carnival, "stall " + id, row.PackPurchaseChance);
        if (row.PackPrice.priceType == CostType.Ads)
        {
            StoreService.UseFilm(call);
        }
        return Reply(call, Rewards.Give(call, row.Items));
    }

    static object BuyTickets(PlayerCall call)
    {
        var (carnival, live) = EnterMissions(call);
        var tickets = call.Number("quantity", 1000);
        if (tickets < 1)
        {
            throw Refusal.Malformed();
        }
        call.Player.PayGem(tickets * ServerTables.Limits.eventTicketGems);
        carnival.Tickets += tickets;
        var ticket = Items.Describe(new BaseRewardData { type = ResourceType.EventTicket, itemId = live.eventId, value = tickets, quantity = tickets });
        return new BuyTicketDataResponse { data = new BuyTicketData { RewardItem = [ticket], LiveOpsEventGeneral = View(call.Player), user = call.User() } };
    }

    /// <summary>Opens one closed card. After three lines the player may ask for a new board instead; a board without a closed card makes way by itself.</summary>
    static object TurnCard(PlayerCall call)
    {
        var (carnival, live) = EnterMissions(call);
        var rewards = new List<BaseRewardData>();
        var lines = new List<LiveOpsLotteryItemData>();
        LiveOpsLotteryItemData? opened = null;
        var reset = call.Value("reset").ValueKind == System.Text.Json.JsonValueKind.True;
        if (reset && carnival.Lines.Count < LinesForReset)
        {
            throw new Refusal("A new board comes after three lines.", 409, 409);
        }
        if (reset || carnival.OpenTiles.Count == live.lotteryTiles.Count)
        {
            carnival.OpenTiles.Clear();
            carnival.Lines.Clear();
        }
        else
        {
            carnival.Tickets = carnival.Tickets > 0 ? carnival.Tickets - 1 : throw Refusal.NotEnough("tickets");
            var closed = live.lotteryTiles.FindAll(tile => !carnival.OpenTiles.Contains(Place(tile)));
            var tile = closed[call.Context.Random.Next(closed.Count)];
            carnival.OpenTiles.Add(Place(tile));
            carnival.TilesOpened++;
            rewards.AddRange(Rewards.Give(call, tile.ItemList));
            foreach (var line in live.lotteryLines.Where(line => !carnival.Lines.Contains(Place(line)) && IsFull(line, carnival.OpenTiles)))
            {
                carnival.Lines.Add(Place(line));
                rewards.AddRange(Rewards.Give(call, line.ItemList));
                lines.Add(Card(line, carnival.Lines));
            }
            opened = Card(tile, carnival.OpenTiles);
        }
        return new LotteryFlipCardDataResponse
        {
            data = new LotteryFlipCardData
            {
                TotalRewardItem = carnival.Lines.Count,
                TotalOpenItem = carnival.TilesOpened,
                RewardItem = Rewards.Sum(rewards),
                OpenItem = opened!,
                RewardLine = lines,
                LiveOpsEventGeneral = View(call.Player),
                user = call.User(),
            },
        };
    }

    /// <summary>The reward of a row stands at its right end, that of a column below it, that of the diagonal in the corner.</summary>
    static bool IsFull(LiveOpsLotteryItemData line, HashSet<string> open) =>
        Enumerable.Range(0, Size).All(n => open.Contains($"{(line.x == Size ? n : line.x)}-{(line.y == Size ? n : line.y)}"));
}
