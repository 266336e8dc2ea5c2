using AshBastion.Contract;

namespace AshBastion.Server;

/// <summary>Purchases in the store: it must know them, and each is granted once.</summary>
static class Purchases
{
    const string Action = "purchase";

    public static T Grant<T>(PlayerCall call, int item, Func<T> grant) => Grant(call, StoreCatalogue.ProductOf(item), grant);

    /// <summary>For what can be owned only once: whoever has paid for it a second time gets his money back.</summary>
    public static List<BaseRewardData> GrantForGood(PlayerCall call, int item, bool owned, Func<List<BaseRewardData>> grant)
    {
        if (!owned || call.WasDone(Action, call.Text("transaction_id")))
        {
            return Grant(call, item, grant);
        }
        if (!StoreService.Knows(call, StoreCatalogue.ProductOf(item)))
        {
            throw StoreService.Unknown();
        }
        return call.Once(Action, call.Text("transaction_id"), () =>
        {
            StoreService.GiveBack(call, StoreService.Use(call));
            return new List<BaseRewardData>();
        });
    }

    public static T Grant<T>(PlayerCall call, string product, Func<T> grant)
    {
        if (!StoreService.Knows(call, product))
        {
            throw StoreService.Unknown();
        }
        return call.Once(Action, call.Text("transaction_id"), () =>
        {
            call.Player.LifetimeSpend += (float)StoreService.Use(call);
            call.Player.PurchaseCount++;
            call.Player.Count(TaskConditionType.TASK_CONDITION_12_PURCHAGE_IAP_X_TIMES);
            return grant();
        });
    }
}
