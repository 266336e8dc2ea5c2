using AshBastion.Contract;

namespace AshBastion.Server;

/// <summary>The shop: packs for money, gold, gems, keys and videos, and the crates with their promises.</summary>
static class Shops
{
    const int PerBundle = 10;

    /// <summary>Seconds by which the game's own countdown may run ahead.</summary>
    const int Grace = 5;

    public static void Map(Routes routes)
    {
        routes.Get(Api.Shop, call => new ShopDataResponse
        {
            data = ServerTables.ShopGroups.ConvertAll(group => new GroupData
            {
                groupId = group.groupId,
                groupOrder = group.groupOrder,
                packItems = [.. ServerTables.ShopPacks.Where(pack => pack.itemGroupID == group.groupId && IsOffered(call.Player, pack)).Select(pack => View(call, pack))],
            }),
        });
        routes.Post(Api.ShopBuy, Buy);
    }

    static bool IsOffered(PlayerRecord player, ShopPack pack)
    {
        // A chapter's pack is sold once, and its card has no look for "bought".
        var gone = pack.itemGroupID == PackageType.ChapterPack && player.Used.ContainsKey(Bought(pack.item));
        return player.Stage >= pack.fromStage && player.Stage <= pack.untilStage && !gone;
    }

    static GroupItemData View(PlayerCall call, ShopPack pack)
    {
        var (player, item) = (call.Player, pack.item);
        return new GroupItemData
        {
            packId = item.packId,
            itemName = item.itemName,
            upOpen = item.upOpen - player.Used.GetValueOrDefault(Up(item)),
            downOpen = item.downOpen - player.Used.GetValueOrDefault(Down(item)),
            adsCoolDown = item.adsCoolDown,
            isX2Value = item.isX2Value && !player.Used.ContainsKey(Bought(item)),
            discount = item.discount,
            rewards = IsOfTheDay(pack) ? [Rewards.Show(GearOfTheDay(player, pack))] : item.rewards,
            timeRemaining = FreeIn(call, pack),
            price = item.price.ConvertAll(price => new PriceData
            {
                dataId = IdOf(player, pack, price),
                priceType = price.priceType,
                priceValue = price.priceValue,
                priceRarity = price.priceRarity,
                countLimitPerDay = Left(player, pack, price),
            }),
        };
    }

    /// <summary>The shop of the day shows which gear it sells, so that nobody buys it for its colour alone.</summary>
    static bool IsOfTheDay(ShopPack pack) =>
        pack.itemGroupID == PackageType.DailyPack && pack.item.rewards is [{ type: ResourceType.Equipment, itemType: EquipmentType.Random }];

    static OwnedItem GearOfTheDay(PlayerRecord player, ShopPack pack)
    {
        var rarity = pack.item.rewards[0].currentRarity;
        ItemRow[] kinds = [.. Items.AllKinds];
        var number = (player.Registered + player.Day * 7919L + pack.item.packId * 31L) % kinds.Length;
        return new OwnedItem { Id = "", Kind = kinds[number].itemId, Rarity = rarity };
    }

    /// <summary>A price that was seen yesterday does not buy what lies there today.</summary>
    static string IdOf(PlayerRecord player, ShopPack pack, PriceData price) => IsOfTheDay(pack) ? $"{price.dataId}.{player.Day}" : price.dataId;

    static int Left(PlayerRecord player, ShopPack pack, PriceData price) =>
        IsOffered(player, pack) ? player.LeftToday("shop " + price.dataId, price.countLimitPerDay) : 0;

    static string Up(GroupItemData item) => "up " + item.packId;

    static string Down(GroupItemData item) => "down " + item.packId;

    static string Bought(GroupItemData item) => "bought " + item.packId;

    static string Wait(GroupItemData item) => "free " + item.packId;

    /// <summary>Seconds until the pause after a free crate is over. A longer wait than any comes from a clock that was wrong.</summary>
    static int Waits(PlayerCall call, GroupItemData item)
    {
        var left = call.Player.Until.GetValueOrDefault(Wait(item)) - call.Seconds;
        return left > 0 && left <= item.adsCoolDown ? (int)left : 0;
    }

    /// <summary>Seconds until the crate is free again. After the day's last time that is not before midnight.</summary>
    static int FreeIn(PlayerCall call, ShopPack pack)
    {
        var wait = Waits(call, pack.item);
        var isOver = pack.item.adsCoolDown > 0 && Left(call.Player, pack, pack.item.price[0]) == 0;
        return isOver ? Math.Max(wait, (int)((call.Player.Day + 1) * PlayerRecord.SecondsOfDay - call.Seconds)) : wait;
    }

    static object Buy(PlayerCall call)
    {
        // Some packs are asked for under a neighbouring group, so the pack alone counts.
        var id = int.TryParse(call.Ids[^1], out var asked) ? StoreCatalogue.PackOf(asked) : 0;
        var pack = ServerTables.ShopPacks.Find(row => row.item.packId == id);
        // A purchase that was cut off may have lost the id of its price, and such packs have only one.
        var price = pack?.item.price.Find(row => IdOf(call.Player, pack, row) == call.Text("price_id") || row.priceType == CostType.IAP);
        if (pack == null || price == null)
        {
            throw new Refusal("The shop does not sell this any more.", 404, 404);
        }
        List<BaseRewardData> Take()
        {
            // What was paid with money is handed out, also when its answer was lost and the shop has changed since.
            if (price.priceType != CostType.IAP && Left(call.Player, pack, price) <= 0)
            {
                throw new Refusal("Sold out for today.", 409, 409);
            }
            Pay(call, pack, price);
            return Hand(call, pack, price);
        }
        var rewards = price.priceType == CostType.IAP ? Purchases.Grant(call, id, Take) : Take();
        return new BuyPackDataResponse { data = new RewardData { rewards = rewards, itemData = View(call, pack), userData = call.User() } };
    }

    public static void Pay(PlayerCall call, ShopPack pack, PriceData price)
    {
        var player = call.Player;
        var amount = (int)price.priceValue;
        if (price.priceType == CostType.Ads)
        {
            StoreService.UseFilm(call);
        }
        switch (price.priceType)
        {
            case CostType.Ads when pack.item.adsCoolDown > 0:
                if (Waits(call, pack.item) > Grace)
                {
                    throw new Refusal("This crate is not free again yet.", 409, 409);
                }
                player.Until[Wait(pack.item)] = call.Seconds + pack.item.adsCoolDown;
                break;
            case CostType.Gold:
                player.PayGold(amount);
                break;
            case CostType.Gem:
                player.PayGem(amount);
                break;
            case CostType.Key:
                PayKeys(player, price.priceRarity, amount);
                break;
        }
        player.UsedToday["shop " + price.dataId] = player.UsedToday.GetValueOrDefault("shop " + price.dataId) + 1;
    }

    static void PayKeys(PlayerRecord player, Rarity rarity, int amount)
    {
        ref var keys = ref player.SKey;
        if (rarity == Rarity.Better)
        {
            keys = ref player.SilverKey;
        }
        else if (rarity == Rarity.Excellent)
        {
            keys = ref player.GoldKey;
        }
        keys = keys >= amount ? keys - amount : throw Refusal.NotEnough("keys");
    }

    static List<BaseRewardData> Hand(PlayerCall call, ShopPack pack, PriceData price)
    {
        var (player, item) = (call.Player, pack.item);
        player.Count(TaskConditionType.TASK_CONDITION_6_BUY_X_ITEMS_AT_SHOP);
        if (pack.itemGroupID == PackageType.DailyPack)
        {
            player.Count(TaskConditionType.TASK_CONDITION_16_PURCHASE_DAILY_SHOP_X_TIMES);
        }
        if (ServerTables.Crates.ContainsKey(item.packId.ToString()))
        {
            var bundle = pack.itemGroupID is PackageType.EventSuppliesPack or PackageType.SGradeSuppliesPack && price == item.price[1];
            return [.. Enumerable.Range(0, bundle ? PerBundle : 1).Select(_ => Open(call, pack))];
        }
        if (IsOfTheDay(pack))
        {
            var gear = GearOfTheDay(player, pack);
            return [Rewards.NewItem(call, gear.Kind, gear.Rarity, false)];
        }
        var twice = item.isX2Value && !player.Used.ContainsKey(Bought(item));
        player.Used[Bought(item)] = player.Used.GetValueOrDefault(Bought(item)) + 1;
        var isGems = pack.itemGroupID == PackageType.GemPack;
        // The card says which.
        var times = !twice ? 1 : isGems && call.Context.Profile.Flags.gems_pack_bonus_up ? 3 : 2;
        return Rewards.Give(call, item.rewards.ConvertAll(reward =>
        {
            var copy = Json.Copy(reward);
            copy.value = times * reward.value + (isGems ? Coupons.Use(call, reward.value) : 0);
            return copy;
        }), price.priceType == CostType.IAP);
    }

    /// <summary>Luck has limits: after so many openings the promised item must come.</summary>
    static BaseRewardData Open(PlayerCall call, ShopPack pack)
    {
        var (player, item) = (call.Player, pack.item);
        player.Count(TaskConditionType.TASK_CONDITION_8_OPEN_X_CHEST);
        if (item.price[^1].priceRarity != Rarity.Better)
        {
            player.Count(TaskConditionType.TASK_CONDITION_38_OPEN_X_EXECUTIVE_CREATE_OR_S_GRADE);
        }
        var opening = player.Used[Bought(item)] = player.Used.GetValueOrDefault(Bought(item)) + 1;
        var odds = ServerTables.Crates.Of(item.packId);
        var lot = odds[Rewards.Draw(call, odds.ConvertAll(row => row.weight))];
        var (rarity, super) = (lot.itemCurrentRarity, lot.itemSuper);
        var first = ServerTables.FirstOpenings.Find(row => row.packId == item.packId && row.opening == opening);
        if (first != null)
        {
            (rarity, super) = (first.itemCurrentRarity, false);
        }
        // After "upOpen" crates an excellent item is due, after "downOpen" one that is super, too.
        var (sinceExcellent, sinceSuper) = (player.Used.GetValueOrDefault(Up(item)) + 1, player.Used.GetValueOrDefault(Down(item)) + 1);
        var isSuperDue = item.downOpen > 0 && sinceSuper >= item.downOpen;
        var isExcellentDue = isSuperDue || (item.upOpen > 0 && sinceExcellent >= item.upOpen);
        super |= isSuperDue;
        if (isExcellentDue && rarity < Rarity.Excellent)
        {
            rarity = Rarity.Excellent;
        }
        player.Used[Up(item)] = item.upOpen == 0 || rarity >= Rarity.Excellent ? 0 : sinceExcellent;
        player.Used[Down(item)] = item.downOpen == 0 || (rarity >= Rarity.Excellent && super) ? 0 : sinceSuper;
        return Rewards.NewItem(call, first?.itemId ?? Rewards.DrawKind(call, EquipmentType.Random), rarity, super);
    }
}
