using AshBastion.Contract;

namespace AshBastion.Server;

/// <summary>The platform's store and its rewarded videos. No money moves here.</summary>
static class StoreService
{
    public static void Map(Routes routes)
    {
        routes.Open("GET", ServiceApi.StoreProducts, _ => StoreCatalogue.Products.Values);
        routes.OpenChange("GET", ServiceApi.StorePurchases, Unused);
        routes.OpenChange("POST", ServiceApi.StorePurchases, Buy);
        routes.Open("GET", ServiceApi.NextVideo, _ => new VideoOffer { film = "furnace-king" });
        routes.OpenChange("POST", ServiceApi.Videos, Watched);
    }

    /// <summary>Takes a purchase for what it was made for, once.</summary>
    public static double Use(PlayerCall call, string product)
    {
        var transaction = call.Text("transaction_id");
        var price = call.Store.Rows(
            "SELECT price FROM purchase WHERE id = $1 AND device = $2 AND product = $3 AND used = 0",
            row => row.GetDouble(0),
            transaction,
            call.Player.Device,
            product);
        if (price.Count == 0)
        {
            throw new Refusal("The store does not know this purchase.", 402, 402);
        }
        call.Store.Execute("UPDATE purchase SET used = 1 WHERE id = $1", transaction);
        return price[0];
    }

    /// <summary>What the purchase was made for, or none when the store does not know it.</summary>
    public static string? ProductOf(PlayerCall call)
    {
        return call.Store.Value<string>("SELECT product FROM purchase WHERE id = $1 AND device = $2", call.Text("transaction_id"), call.Player.Device);
    }

    static object Unused(Call call)
    {
        var device = Publisher.CheckBearer(call);
        return call.Store.Rows(
            "SELECT id, product, price FROM purchase WHERE device = $1 AND used = 0 ORDER BY bought",
            row => Purchase(row.GetString(0), row.GetString(1), row.GetDouble(2)),
            device);
    }

    static object Buy(Call call)
    {
        var device = Publisher.CheckBearer(call);
        var order = call.Read<StoreOrder>();
        if (!StoreCatalogue.Products.TryGetValue(order.product ?? "", out var product) || string.IsNullOrEmpty(order.order))
        {
            throw new Refusal("The store does not sell this.", 404, 404);
        }
        // The same order of the same device is the same purchase, however often it arrives.
        var id = Convert.ToHexStringLower(Secrets.Hash(device + "\n" + order.order))[..32];
        call.Store.Execute(
            "INSERT OR IGNORE INTO purchase (id, device, product, price, bought) VALUES ($1, $2, $3, $4, $5)",
            id,
            device,
            product.id,
            product.price,
            call.Seconds);
        return Purchase(id, call.Store.Value<string>("SELECT product FROM purchase WHERE id = $1", id)!, product.price);
    }

    static StorePurchase Purchase(string id, string product, double price)
    {
        return new StorePurchase { transaction = id, product = product, price = price, currency = "USD" };
    }

    static object Watched(Call call)
    {
        var device = Publisher.CheckBearer(call);
        var video = call.Read<WatchedVideo>();
        if (string.IsNullOrEmpty(video.id))
        {
            throw Refusal.Malformed();
        }
        call.Store.Execute("INSERT OR IGNORE INTO video (id, device, placement, watched) VALUES ($1, $2, $3, $4)", video.id, device, video.placement ?? "", call.Seconds);
        return new { error_code = 0 };
    }
}
