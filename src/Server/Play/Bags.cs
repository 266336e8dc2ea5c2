using AshBastion.Contract;

namespace AshBastion.Server;

/// <summary>The bag holds what the player sees nowhere else in the lobby: keys, revive tokens, and chests from which he picks.</summary>
static class Bags
{
    public static void Map(Routes routes)
    {
        routes.Get(Api.MyBag, call => new MyBagDataResponse
        {
            data = new MyBagData { datas = [.. Content(call.Player).Where(held => held.value > 0)] },
        });
        routes.Get(Api.ChoiceChest, call => new ChoiceChestDataResponse { data = new ChoiceChestData { Rewards = Options(call, call.Ids[0]), user = call.User() } });
        routes.Post(Api.ChoiceChest, Pick);
    }

    static IEnumerable<BaseRewardData> Content(PlayerRecord player)
    {
        return
        [
            Plain(ResourceType.Key, player.SilverKey, Rarity.Better),
            Plain(ResourceType.Key, player.GoldKey, Rarity.Excellent),
            Plain(ResourceType.Key, player.SKey, Rarity.Epic),
            Plain(ResourceType.ReviveToken, player.ReviveToken),
            .. player.Bag.Where(chest => chest.Value > 0).Select(chest => View(chest.Key, chest.Value)),
        ];
    }

    static BaseRewardData Plain(ResourceType type, int amount, Rarity rarity = default) =>
        Items.Describe(new BaseRewardData { type = type, currentRarity = rarity, displayInBag = true, value = amount, quantity = amount });

    static BaseRewardData View(int chest, int amount)
    {
        var first = ServerTables.ChoiceChests.Of(chest.ToString())[0];
        return Items.Describe(new BaseRewardData
        {
            type = first.type == ResourceType.Gadget ? ResourceType.Gadget : ResourceType.Equipment,
            itemId = chest,
            itemType = EquipmentType.Choice,
            currentRarity = first.currentRarity,
            displayInBag = true,
            value = amount,
            quantity = amount,
        });
    }

    /// <summary>Each option has an id of its own, by which a pick names it. Tech parts for skills that nobody offers him are left out.</summary>
    static List<BaseRewardData> Options(PlayerCall call, string chest)
    {
        var options = ServerTables.ChoiceChests.Of(chest);
        return options.Count == 0 ? throw new Refusal("There is no such chest.", 404, 404) : [.. options.Select((option, number) =>
        {
            var copy = option.type == ResourceType.Equipment && Items.Kind(option.itemId) is not null
                ? Rewards.Show(new OwnedItem { Kind = option.itemId, Rarity = option.currentRarity, Super = option.isSupper })
                : Json.Copy(option);
            copy.dataID = $"{chest}-{number}";
            return copy;
        }).Where(option => option.type != ResourceType.Gadget || Gadgets.IsOfUse(call, option.itemId))];
    }

    static object Pick(PlayerCall call)
    {
        var options = Options(call, call.Ids[0]);
        var picks = (call.Read<ChoiceItemPostData>().items ?? []).ConvertAll(item => options.Find(option => option.dataID == item?.dataID) ?? throw Refusal.Malformed());
        var chest = int.Parse(call.Ids[0]);
        var owned = call.Player.Bag.GetValueOrDefault(chest);
        if (picks.Count == 0 || picks.Count > owned)
        {
            throw new Refusal("You do not have that many of these chests.");
        }
        call.Player.Bag[chest] = owned - picks.Count;
        return new ChoiceChestDataResponse { data = new ChoiceChestData { Rewards = Rewards.Give(call, picks), user = call.User() } };
    }
}
