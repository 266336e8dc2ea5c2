using AshBastion.Contract;

namespace AshBastion.Server;

/// <summary>Purchases in the store: it must know them, and each is granted once.</summary>
static class Purchases
{
    public static T Grant<T>(PlayerCall call, int item, Func<T> grant)
    {
        return Grant(call, StoreCatalogue.ProductOf(item), grant);
    }

    public static T Grant<T>(PlayerCall call, string product, Func<T> grant)
    {
        if (!StoreService.Knows(call, product))
        {
            throw StoreService.Unknown();
        }
        return call.Once("purchase", call.Text("transaction_id"), () =>
        {
            call.Player.LifetimeSpend += (float)StoreService.Use(call);
            call.Player.PurchaseCount++;
            call.Player.Count(TaskConditionType.TASK_CONDITION_12_PURCHAGE_IAP_X_TIMES);
            return grant();
        });
    }

    public static List<BaseRewardData> Give(PlayerCall call, int item, IEnumerable<BaseRewardData> rewards)
    {
        return Grant(call, item, () => Rewards.Give(call, rewards, true));
    }
}
