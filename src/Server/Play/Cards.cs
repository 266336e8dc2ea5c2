using AshBastion.Contract;

namespace AshBastion.Server;

/// <summary>Monthly cards and the growth fund.</summary>
static class Cards
{
    public const int Super = 30001022;

    public static void Map(Routes routes)
    {
        routes.Get(Api.MonthlyCard, call => new IAPMonthlyCardDataResponse { data = View(call.Player, call.Seconds) });
        routes.Post(Api.MonthlyCard, Buy);
        routes.Post(Api.ClaimMonthlyCard, Claim);
        routes.Get(Api.GrowthFunds, call => new GrowthFundsDataUserResponse { data = Funds(call.Player) });
        routes.Post(Api.GrowthFunds, BuyFund);
        routes.Post(Api.ClaimGrowthFunds, ClaimFund);
    }

    public static IEnumerable<MonthlyCardRow> Running(PlayerRecord player, long now) =>
        ServerTables.MonthlyCards.Where(card => player.Until.GetValueOrDefault(Key(card.packId)) > now);

    public static bool SkipsVideos(PlayerRecord player, long now) => Running(player, now).Any(card => card.skipAds);

    public static string Key(int card) => "card " + card;

    public static List<IAPMonthlyCardData> View(PlayerRecord player, long now)
    {
        return ServerTables.MonthlyCards.ConvertAll(card =>
        {
            var end = player.Until.GetValueOrDefault(Key(card.packId));
            List<Bonus> bonus = [Bonus(1, "patrol", card.bonusPatrolPercent), Bonus(2, "quick patrol", card.bonusQuickPatrols), Bonus(3, "energy", card.bonusMaxEnergy)];
            return new IAPMonthlyCardData
            {
                iapID = StoreCatalogue.ProductOf(card.packId),
                packID = card.packId,
                packName = card.packName,
                expiryDate = (int)end,
                price = card.price,
                itemList = card.itemList,
                dailyReward = card.dailyReward,
                bonus = bonus,
                // The game adds the day that has begun.
                timeLeftIAP = (int)(Math.Max(0, end - now) / PlayerRecord.SecondsOfDay),
                isClaim = player.UsedToday.ContainsKey(Key(card.packId)),
            };
        });
    }

    static Bonus Bonus(int id, string what, int value) => new Bonus { bonusID = id, bonusContent = what, bonusType = what, value = value };

    static MonthlyCardRow Find(int pack) =>
        ServerTables.MonthlyCards.Find(card => card.packId == StoreCatalogue.PackOf(pack)) ?? throw new Refusal("There is no such card.", 404, 404);

    static object Buy(PlayerCall call)
    {
        var card = Find(call.Number("pack_id"));
        return Reply(call, Purchases.Grant(call, card.packId, () =>
        {
            var from = Math.Max(call.Seconds, call.Player.Until.GetValueOrDefault(Key(card.packId)));
            call.Player.Until[Key(card.packId)] = from + card.days * PlayerRecord.SecondsOfDay;
            return Rewards.Give(call, card.itemList, true);
        }));
    }

    static object Claim(PlayerCall call)
    {
        var card = Find(call.Number("pack_id"));
        return Reply(call, call.Once("card", $"{card.packId} {call.Player.DayCount}", () =>
        {
            if (!Running(call.Player, call.Seconds).Contains(card))
            {
                throw new Refusal("This card has run out.");
            }
            call.Player.UsedToday[Key(card.packId)] = 1;
            return Rewards.Give(call, card.dailyReward);
        }));
    }

    static object Reply(PlayerCall call, List<BaseRewardData> rewards) => new MonthlyCardRewardResponse
    {
        data = new MonthlyCardReward
        {
            itemList = rewards,
            monthlyCardData = View(call.Player, call.Seconds),
            user = new userMonthlyCard { gem = call.Player.Gem, skipAds = SkipsVideos(call.Player, call.Seconds) },
        },
    };

    static List<PackageData> Columns => GameTables.GrowthFunds.groupPackages[0].packages;

    static List<GrowthFundsDataUser> Funds(PlayerRecord player) => [.. Columns.Select((column, number) => new GrowthFundsDataUser
    {
        id = number + 1,
        packID = column.packID,
        packName = (TypePack)(number + 1),
        status = number == 0 || player.Used.ContainsKey("fund " + column.packID),
        progress = [.. column.rewardDatas.Where(reward => player.Used.ContainsKey(FundKey(column.packID, reward.levelRequired))).Select(reward => reward.levelRequired)],
    })];

    static string FundKey(int pack, int level) => $"fund {pack} {level}";

    static object BuyFund(PlayerCall call)
    {
        var pack = call.Number("pack_id");
        if (!Columns.Skip(1).Any(column => column.packID == pack))
        {
            throw new Refusal("There is no such fund.", 404, 404);
        }
        Purchases.GrantForGood(call, pack, call.Player.Used.ContainsKey("fund " + pack), () =>
        {
            call.Player.Used["fund " + pack] = 1;
            return [];
        });
        return new GrowthFundsDataUserResponse { data = Funds(call.Player) };
    }

    static object ClaimFund(PlayerCall call)
    {
        var pack = call.Number("pack_id");
        var level = call.Number("level_required");
        var rewards = call.Once("fund", FundKey(pack, level), () =>
        {
            var owned = Funds(call.Player).Exists(column => column.packID == pack && column.status);
            var reward = Columns.Find(column => column.packID == pack)?.rewardDatas.Find(reward => reward.levelRequired == level);
            if (!owned || reward == null || call.Player.Level < level)
            {
                throw new Refusal("This reward is still locked.");
            }
            call.Player.Used[FundKey(pack, level)] = 1;
            return Rewards.Give(call, [reward]);
        });
        return new GrowthFundsRewardDataResponse { data = new GrowthFundsRewardData { rewardDatas = rewards, data = Funds(call.Player), userData = call.User() } };
    }
}
