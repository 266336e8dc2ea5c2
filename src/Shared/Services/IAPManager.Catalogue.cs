/*
 * Maps a pack's number to the request that claims it and to its picture. BuyProduct asks ClaimOf
 * when its caller gives no claim, and callbackRestore does when no pending purchase with a stored
 * path matches. On null, Buy refuses the sale, while callbackRestore goes on to look among the
 * campaign packs. PictureOf is a separate lookup that needs no store data.
 */
using System.Text.Json.Nodes;

namespace AshBastion.Game;

// What claims a pack that the store sold.
public sealed partial class IAPManager
{
    /// <summary>The request that grants a pack: its path, and the ids in its body. The store tells those of timed offers. None for what is not ours.</summary>
    public static (string Path, JsonObject Ids)? ClaimOf(int item)
    {
        // Built anew on each call, because callbackRestore writes transaction_id and context_id
        // into the ids it receives.
        var pack = new JsonObject { ["pack_id"] = item };
        // The fixed ranges answer even before the store's list has arrived; only the last arm
        // needs it. So 2310004 gives a path ending in "/2310004" with empty ids, since the path
        // already names the pack, while 300000515 lies between two ranges and gets a claim only if
        // its listed product carries one.
        return item switch
        {
            >= 2310001 and <= 2310010 or 3000223 => ($"{Api.ShopBuy}{(int)PackageType.ChapterPack}/{item}", []),
            >= 2360001 and <= 2360006 => ($"{Api.ShopBuy}{(int)PackageType.GemPack}/{item}", []),
            30001021 or 30001022 or 3000224 or 3000225 => (Api.MonthlyCard, pack),
            30001032 or 30001033 => (Api.GrowthFunds, pack),
            3000200 => (Api.SignInMega + GameDataManager.runningEvent, []),
            (>= 3000201 and <= 3000214) or (>= 300000521 and <= 300000526) => (Api.EventShop + GameDataManager.runningEvent, pack),
            (>= 300000403 and <= 300000511) or (>= 300000603 and <= 300000651) => (Api.ShopLiveOps, pack),
            (>= 30001501 and <= 30001504) or (>= 30001531 and <= 30001534) => (Api.PiggyBank, pack),
            >= 30001602 and <= 30001636 => (Api.DailyDiscount, pack),
            _ => instance.OrNone()?.products.GetValueOrDefault(StoreListing.ProductOf(item)) is { claim: { } path } ? (path, pack) : null,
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
