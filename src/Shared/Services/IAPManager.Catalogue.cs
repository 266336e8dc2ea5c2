using System.Text.Json.Nodes;

namespace AshBastion.Game;

// Which product of the store each pack is, and what claims it.
public sealed partial class IAPManager
{
    const string Prefix = "com.drx.ashbastion.";

    /// <summary>Packs by their ids, and the store's name for each.</summary>
    public static IReadOnlyDictionary<int, string> Listing { get; } = SetupIAPPack();

    static Dictionary<int, string> SetupIAPPack()
    {
        var packs = new Dictionary<int, string>();
        void One(int item, string name) => packs.Add(item, Prefix + name);
        void Family(int first, int last, Func<int, int, string> name, int step = 1)
        {
            for (int item = first, number = 1; item <= last; item += step, number++)
            {
                One(item, name(number, item));
            }
        }

        string[] sizes = ["s", "m", "l", "xl"];
        Family(2310001, 2310010, (k, _) => $"stage.pack.{k}");
        Family(2360001, 2360006, (k, _) => $"gem.pack.{k}");
        One(30001021, "monthly.card");
        One(30001022, "monthly.card.2");
        One(30001032, "growth.fundpremium");
        One(30001033, "growth.fundsuper");
        One(30001041, "starter.pack");
        Family(30001501, 30001504, (k, _) => $"piggy.bank.{sizes[k - 1]}");
        Family(30001602, 30001604, (k, _) => $"daily.pack.{k}");
        Family(30001606, 30001609, (k, _) => $"weekly.pack.{k}");
        Family(30001611, 30001613, (k, _) => $"monthly.pack.{k}");
        One(3000170, "value.combat.pack");
        One(3000180, "value.equipment.pack");
        One(3000190, "value.adventure.pack");
        One(3000200, "mega.reward.event.3000200");
        Family(3000201, 3000204, (k, id) => $"event.shop.pack.{k}.{id}");
        Family(3000206, 3000209, (k, id) => $"event.shop.pack.{k + 4}.{id}");
        Family(3000211, 3000214, (k, id) => $"event.shop.pack.{k + 8}.{id}");
        One(3000215, "pack.blue.revolver");
        One(3000216, "pack.purple.gauntlet");
        One(3000217, "pack.outofgold");
        One(3000218, "pack.needmoreupgrade");
        One(3000219, "kickstart.pack.299.3000219");
        One(3000220, "kickstart.pack.499.3000220");
        One(3000221, "kickstart.shop.3000221");
        One(3000222, "starter.pack.3000222");
        One(3000223, "stage.pack.1.3000223");
        One(3000224, "monthly.card.3000224");
        One(3000225, "monthly.card.2.3000225");
        // These two are listed under the number of another pack.
        One(3000173, "value.combat.pack.small.3000170");
        One(3000171, "value.combat.pack.medium.3000171");
        One(3000172, "value.combat.pack.big.3000172");
        One(3000183, "excellent.quality.small.3000180");
        One(3000181, "excellent.quality.medium.3000181");
        One(3000182, "epic.quality.3000182");
        Family(300000403, 300000511, (k, id) => $"endless.goodies.{k}.{id}", 6);
        Family(300000521, 300000526, (k, id) => $"event.autumn.extra.{k}.{id}");
        Family(30001531, 30001534, (k, id) => $"piggy.bank.{sizes[k - 1]}.{id}");
        Family(30001622, 30001626, (k, id) => $"daily.pack.{k}.{id}");
        Family(30001628, 30001631, (k, id) => $"weekly.pack.{k}.{id}");
        Family(30001633, 30001636, (_, id) => $"monthly.pack.1.{id}");
        Family(300000603, 300000651, (k, id) => $"endless.goodies.{k}.{id}", 3);
        Family(300000652, 300000653, (k, id) => $"pack.needmoreupgrade.{k + 1}.{id}");
        Family(300000654, 300000655, (k, id) => $"pack.outofgold.{k + 1}.{id}");
        One(300000656, "pack.embral.300000656");
        One(300000657, "pack.undoubtedly.300000657");
        return packs;
    }

    /// <summary>The request that grants a pack: its path, and the ids in its body. None for what is not ours.</summary>
    public static (string Path, JsonObject Ids)? ClaimOf(int item)
    {
        var pack = new JsonObject { ["pack_id"] = item };
        return item switch
        {
            >= 2310001 and <= 2310010 or 3000223 => ($"{Api.ShopBuy}{(int)PackageType.ChapterPack}/{item}", []),
            >= 2360001 and <= 2360006 => ($"{Api.ShopBuy}{(int)PackageType.GemPack}/{item}", []),
            30001021 or 30001022 or 3000224 or 3000225 => (Api.MonthlyCard, pack),
            30001032 or 30001033 => (Api.GrowthFunds, pack),
            30001041 or 3000222 => (Api.StarterPack, []),
            3000215 => (Api.BlueRevolver, []),
            300000657 => (Api.UndoubtedlyNeed, []),
            300000656 => (Api.EmbralPack, []),
            >= 3000170 and <= 3000173 => (Api.CombatCare, pack),
            >= 3000180 and <= 3000183 => (Api.EquipmentQualityUp, pack),
            3000190 => (Api.Adventure, pack),
            3000200 => (Api.SignInMega + GameDataManager.runningEvent, []),
            (>= 3000201 and <= 3000214) or (>= 300000521 and <= 300000526) => (Api.EventShop + GameDataManager.runningEvent, pack),
            3000216 => (Api.PurpleGauntlet, []),
            3000217 or 300000654 or 300000655 => (Api.OutOfGold, []),
            3000218 or 300000652 or 300000653 => (Api.NeedMoreUpgrade, []),
            3000219 => (Api.KickStart299, []),
            3000220 => (Api.KickStart499, []),
            3000221 => (Api.KickStartShop, []),
            (>= 300000403 and <= 300000511) or (>= 300000603 and <= 300000651) => (Api.ShopLiveOps, pack),
            (>= 30001501 and <= 30001504) or (>= 30001531 and <= 30001534) => (Api.PiggyBank, pack),
            >= 30001602 and <= 30001636 => (Api.DailyDiscount, pack),
            _ => null,
        };
    }

    /// <summary>What the store's window shows of a pack.</summary>
    public static string PictureOf(int item) => item switch
    {
        >= 2360001 and <= 2360006 => $"Shop/pack_gem_{item % 10 - 1}",
        30001021 or 3000224 => "Shop/monthly_card",
        30001022 or 3000225 => "Shop/super_monthly_card",
        30001032 or 30001033 => "Shop/growth_fund",
        30001041 or 3000222 or 3000215 or 300000657 => "Shop/starter_pack",
        >= 30001501 and <= 30001504 => $"PiggyBank/piggy_bank_{item}",
        >= 30001531 and <= 30001534 => $"PiggyBank/piggy_bank_{item - 30}",
        >= 30001602 and <= 30001636 => "Shop/discount",
        >= 300000403 and <= 300000651 => "Shop/endless_goodies",
        3000219 or 3000220 or 3000221 => "Shop/kick_start_pack",
        3000200 => "ui/liveops/mega-emblem",
        3000216 => "ui/home/violet-fist",
        3000217 or 300000654 or 300000655 => "ui/home/out-of-gold",
        3000218 or 300000652 or 300000653 => "ui/home/need-upgrade",
        _ => "Shop/value_pack",
    };
}
