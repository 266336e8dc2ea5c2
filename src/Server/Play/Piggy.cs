using AshBastion.Contract;

namespace AshBastion.Server;

/// <summary>Every run feeds the piggy bank. Once full, it can be bought for a while.</summary>
static class Piggy
{
    const string Tier = "piggy tier";
    const string Gems = "piggy gems";
    const string Sale = "piggy sale";

    public static void Map(Routes routes)
    {
        routes.Get(Api.PiggyBank, call => new PiggyBankUserResponse { PiggyBankUserDataConfig = [View(call)] });
        routes.Post(Api.PiggyBank, Buy);
    }

    public static void Feed(PlayerCall call)
    {
        var player = call.Player;
        var bank = Bank(player);
        var gems = Saved(call) + bank.gemPerRun;
        if (gems >= bank.maxGem && Saved(call) < bank.maxGem)
        {
            player.Until[Sale] = call.Seconds + bank.buyHours * 3600;
        }
        player.Used[Gems] = Math.Min(gems, bank.maxGem);
    }

    static PiggyBankRow Bank(PlayerRecord player) =>
        ServerTables.PiggyBanks[Math.Min(player.Used.GetValueOrDefault(Tier), ServerTables.PiggyBanks.Count - 1)];

    /// <summary>A full bank that nobody bought starts again from nothing. Only the last one stays as it is: the game ends with it.</summary>
    static int Saved(PlayerCall call)
    {
        var gems = call.Player.Used.GetValueOrDefault(Gems);
        var bank = Bank(call.Player);
        return gems >= bank.maxGem && call.Player.Until.GetValueOrDefault(Sale) <= call.Seconds && bank != ServerTables.PiggyBanks[^1] ? 0 : gems;
    }

    static PiggyBankUserData View(PlayerCall call)
    {
        var bank = Bank(call.Player);
        var gems = Saved(call);
        var part = (float)gems / bank.maxGem;
        return new PiggyBankUserData
        {
            Id = bank.packId.ToString(),
            IAPId = bank.iapId,
            PackId = bank.packId,
            PackName = bank.packName,
            Description = bank.description,
            Price = bank.price,
            CurrentGem = gems,
            CurrentProgress = part * 100,
            CurrentValue = bank.minValue + (bank.maxValue - bank.minValue) * part,
            MinGem = bank.minGem,
            MaxGem = bank.maxGem,
            MinValue = bank.minValue,
            MaxValue = bank.maxValue,
            ExpiryDate = gems >= bank.maxGem ? (int)call.Player.Until.GetValueOrDefault(Sale) : null,
        };
    }

    static object Buy(PlayerCall call)
    {
        var pack = StoreCatalogue.PackOf(call.Number("pack_id"));
        var bought = ServerTables.PiggyBanks.Find(bank => bank.packId == pack) ?? throw new Refusal("There is no such piggy bank.", 404, 404);
        var rewards = Purchases.Grant(call, pack, () =>
        {
            // A purchase that arrives late finds the bank emptied or another one in its place. Paid is paid.
            if (Bank(call.Player) == bought && call.Player.Used.GetValueOrDefault(Gems) >= bought.maxGem)
            {
                call.Player.Used[Gems] = 0;
                call.Player.Used[Tier] = call.Player.Used.GetValueOrDefault(Tier) + 1;
            }
            return Rewards.Give(call, [Rewards.Of(ResourceType.Gem, bought.maxGem)], true);
        });
        return new PiggyBankPurchaseData { PiggyBankItemLists = new PiggyBankItemList { BaseRewardDatas = rewards, PiggyBankUserData = View(call) } };
    }
}
