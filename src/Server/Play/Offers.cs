using AshBastion.Contract;

namespace AshBastion.Server;

/// <summary>Packs for a short while or for one occasion, outside the shop.</summary>
static class Offers
{
    /// <summary>An offer comes back a day after it began, but not on the day on which it was bought.</summary>
    const int Pause = PlayerRecord.SecondsOfDay;

    const int GoodiesShown = 3;
    const int GoodiesDays = 7;
    const int LastTemplate = 10;
    const string FirstGift = "first purchase gift";
    const string Goodies = "goodies";
    const string DiscountDays = "discount days";

    /// <summary>Else the free part of the chain could be walked through in one go.</summary>
    static readonly Dictionary<CostType, (string What, int Packs)> goodiesADay = new() { [CostType.Free] = ("free goodies", 1), [CostType.Ads] = ("video goodies", 3) };

    static readonly string[] starters = ["starter_pack", "blue_revolver", "undoubtedly_need"];
    static readonly string[] values = ["combat_care", "equipment_quality_up", "adventure"];

    public static void Map(Routes routes)
    {
        foreach (var offers in ServerTables.Offers.GroupBy(offer => offer.path))
        {
            List<OfferRow> packs = [.. offers];
            routes.Change("GET", PathOf(packs[0]), call => Ask(call, packs));
            routes.Post(PathOf(packs[0]), call => Buy(call, packs));
        }
        routes.Get(Api.FirstIap, AskFirstGift);
        routes.Post(Api.FirstIap, TakeFirstGift);
        routes.Get(Api.ShopLiveOps, call => new EndlessGoodiesDataResponse { data = new EndlessGoodiesData { packs = NextGoodies(call), Expiry = GoodiesEnd(call) } });
        routes.Post(Api.ShopLiveOps, TakeGoodies);
        routes.Get(Api.DailyDiscount, call => new DailyDiscountRespone
        {
            data =
            [
                new DailyDiscountData
                {
                    total_day = DaysBought(call),
                    totalDaysPurchase = Milestones(call),
                    packsDiscount = ServerTables.DailyDiscount.packsDiscount.ConvertAll(pack => Discount(call, pack, pack.itemList)),
                },
            ],
        });
        routes.Post(Api.DailyDiscount, BuyDiscount);
        routes.Post(Api.ClaimTotalDays, ClaimDays);
        routes.Post(Api.BuyCampaign, BuyCampaign);
        routes.Post(Api.SetTemplateExpire, call =>
        {
            call.Player.Until["template " + call.Number("template", LastTemplate)] = call.Number("expire");
            return 0;
        });
    }

    public static string PathOf(OfferRow offer) => "/api/v1/" + offer.path;

    static OfferRow Choose(PlayerRecord player, List<OfferRow> packs)
    {
        // Where three packs stand under one path, they are for beginners, for the middle and for the top.
        return packs.Count < 3 ? packs[0] : packs[player.Level < 20 ? 0 : player.Level < 35 ? 1 : 2];
    }

    static string Key(OfferRow offer) => "offer " + offer.path;

    static object Ask(PlayerCall call, List<OfferRow> packs)
    {
        var offer = Choose(call.Player, packs);
        var end = GoOnOrBegin(call, offer);
        if (starters.Contains(offer.path))
        {
            return end == 0 ? throw Refusal.NoEvent() : new StarterPackDataResponse
            {
                data =
                [
                    new StarterPackData
                    {
                        OfferId = offer.packId,
                        Expiry = (int)end,
                        Pack = [new StarterIapPack { PackId = offer.packId, IapID = StoreCatalogue.ProductOf(offer.packId), Price = offer.price, Items = offer.itemList }],
                    },
                ],
            };
        }
        return values.Contains(offer.path) ? ValuePack(offer, end) : Popup(offer, end);
    }

    /// <returns>When it ends; 0 for one without an end.</returns>
    static long GoOnOrBegin(PlayerCall call, OfferRow offer)
    {
        var (player, key, length) = (call.Player, Key(offer), offer.hours * 3600);
        var end = player.Until.GetValueOrDefault(key);
        if (end > call.Seconds + length)
        {
            end = 0;        // no offer has that long left: this one began while the clock was wrong
        }
        var isOver = end <= call.Seconds;
        var mayBegin = offer.path != "embral_pack" || player.PurchaseCount == 1;
        if ((offer.once && player.Used.ContainsKey(key)) || (isOver && !mayBegin))
        {
            throw Refusal.NoEvent();
        }
        if (!isOver || call.Seconds < end - length + Pause || player.UsedToday.ContainsKey(key))
        {
            return end;
        }
        // The game asks for a new one only where none has an end. A test must not start it.
        var isTest = call.Value("check").ValueKind == System.Text.Json.JsonValueKind.True;
        return player.Until[key] = isTest || length == 0 ? 0 : call.Seconds + length;
    }

    static IAPValuePackRespone ValuePack(OfferRow offer, long end) => new()
    {
        data =
        [
            new IAPValuePackData
            {
                packID = offer.packId,
                iapID = StoreCatalogue.ProductOf(offer.packId),
                packName = offer.packName,
                packPrice = new PackPrice { priceID = offer.packId.ToString(), priceType = CostType.IAP, value = offer.price.priceValue, buyLimit = 1 },
                value = offer.discountValue.ToString(),
                itemList = offer.itemList,
                combatCareExpiry = end,
                eqptQualityExpiry = end,
                adventureExpiry = end,
            },
        ],
    };

    /// <summary>These replies differ in nothing but the name of the expiry.</summary>
    static object Popup(OfferRow offer, long end)
    {
        var pack = new Dictionary<string, object>
        {
            ["pack_id"] = offer.packId,
            ["iap_id"] = StoreCatalogue.ProductOf(offer.packId),
            ["pack_name"] = offer.packName,
            ["price"] = offer.price,
            ["item_list"] = offer.itemList,
            ["discount_value"] = offer.discountValue,
        };
        if (end > 0)
        {
            pack[offer.path + "_expiry"] = end;
        }
        return new { error_code = 0, data = new[] { pack } };
    }

    static object Buy(PlayerCall call, List<OfferRow> packs)
    {
        // The player may have outgrown the pack since he paid for it.
        var paid = StoreService.ProductOf(call);
        var offer = packs.Find(pack => paid != null && StoreCatalogue.IsSame(paid, StoreCatalogue.ProductOf(pack.packId))) ?? Choose(call.Player, packs);
        var rewards = Purchases.Grant(call, offer.packId, () =>
        {
            call.Player.Used[Key(offer)] = call.Player.Used.GetValueOrDefault(Key(offer)) + 1;
            call.Player.UsedToday[Key(offer)] = 1;
            call.Player.Until[Key(offer)] = call.Seconds;
            return Rewards.Give(call, offer.itemList, true);
        });
        return values.Contains(offer.path)
            ? new IAPValuePackBuyRespone { data = [new IAPValuePackBuyData { itemList = rewards, loginData = call.User() }] }
            : new { error_code = 0, errorCode = 0, data = new { item_list = rewards, user = call.User() } };
    }

    static object AskFirstGift(PlayerCall call) => call.Player.Used.ContainsKey(FirstGift) ? throw Refusal.NoEvent() : new ShopDataResponse
    {
        data = [new GroupData { packItems = [new GroupItemData { packId = 1, itemName = "", rewards = ServerTables.FirstPurchase, price = [] }] }],
    };

    static object TakeFirstGift(PlayerCall call)
    {
        var rewards = call.Once(FirstGift, "", () =>
        {
            if (call.Player.PurchaseCount == 0)
            {
                throw new Refusal("This gift comes with your first purchase.");
            }
            call.Player.Used[FirstGift] = 1;
            return Rewards.Give(call, ServerTables.FirstPurchase);
        });
        return new BuyPackDataResponse { data = new RewardData { rewards = rewards, userData = call.User() } };
    }

    /// <summary>The chain goes round until its week is over. Then another begins with its first pack.</summary>
    static List<IapEndlessGoodies> NextGoodies(PlayerCall call)
    {
        var chain = ServerTables.EndlessGoodies[(int)(call.Player.Day / GoodiesDays % ServerTables.EndlessGoodies.Count)];
        List<IapEndlessGoodies> next = [.. Enumerable.Range(GoodiesTaken(call), GoodiesShown).Select(place => chain[place % chain.Count])];
        if (goodiesADay.TryGetValue(next[0].price.priceType, out var most) && call.Player.LeftToday(most.What, most.Packs) == 0)
        {
            next[0] = new IapEndlessGoodies
            {
                packId = next[0].packId,
                iapId = next[0].iapId,
                price = next[0].price,
                ItemDatas = next[0].ItemDatas,
                opensAt = (int)((call.Player.Day + 1) * PlayerRecord.SecondsOfDay),
            };
        }
        return next;
    }

    static int GoodiesTaken(PlayerCall call) =>
        call.Player.Until.GetValueOrDefault(Goodies) == GoodiesEnd(call) ? call.Player.Used.GetValueOrDefault(Goodies) : 0;

    static int GoodiesEnd(PlayerCall call) => (int)((call.Player.Day / GoodiesDays + 1) * GoodiesDays * PlayerRecord.SecondsOfDay);

    static object TakeGoodies(PlayerCall call)
    {
        var id = call.Number("pack_id");
        var pack = ServerTables.EndlessGoodies.SelectMany(chain => chain).FirstOrDefault(pack => pack.packId == id) ?? throw new Refusal("There is no such pack.", 404, 404);
        List<BaseRewardData> Take()
        {
            var isNext = NextGoodies(call)[0].packId == id;
            if (pack.price.priceType != CostType.IAP && !isNext)
            {
                throw new Refusal("This pack is not open yet.", 409, 409);
            }
            if (goodiesADay.TryGetValue(pack.price.priceType, out var most))
            {
                call.Player.UseToday(most.What, most.Packs);
            }
            if (pack.price.priceType == CostType.Ads)
            {
                StoreService.UseFilm(call);
            }
            // What was paid is handed out, also when another chain has begun since.
            if (isNext)
            {
                call.Player.Used[Goodies] = GoodiesTaken(call) + 1;
                call.Player.Until[Goodies] = GoodiesEnd(call);
            }
            return Rewards.Give(call, pack.ItemDatas, pack.price.priceType == CostType.IAP);
        }
        var rewards = pack.price.priceType == CostType.IAP ? Purchases.Grant(call, id, Take) : Take();
        return new BuyEndlessDataResponse { data = new BuyEndlessData { rewardData = rewards, packs = NextGoodies(call), Expiry = GoodiesEnd(call), user = call.User() } };
    }

    static string DiscountKey(int pack) => "discount " + pack;

    static PackDiscount Discount(PlayerCall call, PackDiscount pack, List<BaseRewardData> items) => new()
    {
        packID = pack.packID,
        iapID = pack.packPrice.priceType == CostType.IAP ? StoreCatalogue.ProductOf(pack.packID) : "",
        packType = pack.packType,
        refreshTime = PeriodEnd(call, pack.packType) - call.Seconds,
        value = pack.value,
        itemList = items,
        packPrice = new PackPrice
        {
            priceID = pack.packID.ToString(),
            priceType = pack.packPrice.priceType,
            value = pack.packPrice.value,
            buyLimit = call.Player.Until.GetValueOrDefault(DiscountKey(pack.packID)) == PeriodEnd(call, pack.packType) ? 0 : pack.packPrice.buyLimit,
        },
    };

    static long PeriodEnd(PlayerCall call, TypeDailyDiscount period)
    {
        var today = new DateTimeOffset(call.Now.UtcDateTime.Date, TimeSpan.Zero);
        return (period switch
        {
            TypeDailyDiscount.Daily => today.AddDays(1),
            TypeDailyDiscount.Weekly => today.AddDays(7 - ((int)today.DayOfWeek + 6) % 7),
            _ => today.AddDays(1 - today.Day).AddMonths(1),
        }).ToUnixTimeSeconds();
    }

    /// <summary>Days with a purchase count until the end of the month, and their rewards can be had once in each.</summary>
    static string ThisMonth(PlayerCall call, string what) => $"{what} until {PeriodEnd(call, TypeDailyDiscount.Monthly)}";

    static int DaysBought(PlayerCall call) => call.Player.Used.GetValueOrDefault(ThisMonth(call, DiscountDays));

    static List<MileStone> Milestones(PlayerCall call)
    {
        var days = DaysBought(call);
        return ServerTables.DailyDiscount.totalDaysPurchase.ConvertAll(row => new MileStone
        {
            taskName = row.taskName,
            conditionValue = row.conditionValue,
            itemList = row.itemList,
            status = call.Player.Used.ContainsKey(ThisMonth(call, $"{DiscountDays} {row.taskName}")) ? TaskStatus.Claimed : days >= row.taskName ? TaskStatus.Completed : TaskStatus.Inprogress,
        });
    }

    static object BuyDiscount(PlayerCall call)
    {
        var id = call.Number("pack_id");
        var pack = ServerTables.DailyDiscount.packsDiscount.Find(row => row.packID == id) ?? throw new Refusal("There is no such pack.", 404, 404);
        List<BaseRewardData> Take()
        {
            if (pack.packPrice.priceType != CostType.IAP && Discount(call, pack, []).packPrice.buyLimit == 0)
            {
                throw new Refusal("You have this one already.", 409, 409);
            }
            if (pack.packPrice.priceType == CostType.Ads)
            {
                StoreService.UseFilm(call);
            }
            call.Player.Until[DiscountKey(id)] = PeriodEnd(call, pack.packType);
            if (!call.Player.UsedToday.ContainsKey(DiscountDays))
            {
                call.Player.UsedToday[DiscountDays] = 1;
                call.Player.Used[ThisMonth(call, DiscountDays)] = DaysBought(call) + 1;
            }
            return Rewards.Give(call, pack.itemList, pack.packPrice.priceType == CostType.IAP);
        }
        var rewards = pack.packPrice.priceType == CostType.IAP ? Purchases.Grant(call, id, Take) : Take();
        return new DailyDiscountReturn
        {
            data = new DailyRewardReturn
            {
                packDiscount = Discount(call, pack, rewards),
                itemList = rewards,
                user = call.User(),
                totalDay = DaysBought(call),
                milestone = Milestones(call),
            },
        };
    }

    static object ClaimDays(PlayerCall call)
    {
        var days = call.Number("task_name");
        var claim = ThisMonth(call, $"{DiscountDays} {days}");
        var rewards = call.Once(DiscountDays, claim, () =>
        {
            var row = Milestones(call).Find(row => row.taskName == days && row.status == TaskStatus.Completed) ?? throw new Refusal("This reward is still locked.");
            call.Player.Used[claim] = 1;
            return Rewards.Give(call, row.itemList);
        });
        return new GetMilestoneRewardRespone { data = Milestones(call), item_list = rewards, user = call.User() };
    }

    static object BuyCampaign(PlayerCall call)
    {
        var (campaign, id) = (call.Number("campaign_id"), call.Number("iap_pack_id"));
        var row = ServerTables.Campaigns.Find(row => row.campaignID == campaign);
        var pack = row?.IapPacks.Find(pack => pack.packId == id) ?? throw Refusal.NoEvent();
        var rewards = Purchases.Grant(call, pack.campaignSku, () =>
        {
            call.Player.Used[Accounts.CampaignKey(campaign)] = 1;
            return Rewards.Give(call, pack.campaignRewardList, true);
        });
        return new CRMPopupDataClaimResponse { data = new CRMPopupDataClaim { Items = rewards, user = call.User() } };
    }
}
