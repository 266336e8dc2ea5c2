using AshBastion.Contract;

namespace AshBastion.Server;

/// <summary>The platform's store and its rewarded videos. No money moves here.</summary>
static class StoreService
{
    public const string Currency = "USD";

    public static void Map(Routes routes)
    {
        routes.OpenChange("GET", ServiceApi.StorePurse, ShowPurse);
        routes.Open(ServiceApi.StoreProducts, _ => StoreCatalogue.Products.Values);
        routes.OpenChange("GET", ServiceApi.StorePurchases, Unused);
        routes.OpenChange("POST", ServiceApi.StorePurchases, Buy);
        routes.Open(ServiceApi.NextVideo, _ => new VideoOffer { film = "furnace-king" });
        routes.Post(ServiceApi.Videos, Watched);
    }

    /// <summary>Whether this device bought the product, or one that pays for the same pack, with the transaction that the request names.</summary>
    public static bool Knows(PlayerCall call, string product) => ProductOf(call) is { } bought && StoreCatalogue.IsSame(bought, product);

    /// <summary>Marks the purchase as handed out and tells what was paid. It no longer waits in the store.</summary>
    public static double Use(PlayerCall call)
    {
        var transaction = call.Text("transaction_id");
        if (call.Store.Execute("UPDATE purchase SET used = 1 WHERE id = $1 AND device = $2 AND used = 0", transaction, call.Player.Device) == 0)
        {
            throw Unknown();
        }
        return call.Store.Value<double>("SELECT price FROM purchase WHERE id = $1", transaction);
    }

    /// <summary>For a purchase that brings nothing, such as a second one of what is owned for good.</summary>
    public static void GiveBack(PlayerCall call, double price) =>
        call.Store.Execute("UPDATE purse SET cents = cents + $2 WHERE device = $1", call.Player.Device, (long)Math.Round(price * 100));

    /// <summary>What the purchase was made for, or none when the store does not know it.</summary>
    public static string? ProductOf(PlayerCall call) =>
        call.Store.Value<string>("SELECT product FROM purchase WHERE id = $1 AND device = $2", call.Text("transaction_id"), call.Player.Device);

    public static long PaidAt(PlayerCall call) =>
        call.Store.Value<long>("SELECT bought FROM purchase WHERE id = $1 AND device = $2", call.Text("transaction_id"), call.Player.Device);

    public static Refusal Unknown() => new Refusal("The store does not know this purchase.", 402, 402);

    static object ShowPurse(Call call) => new StorePurse
    {
        balance = Purse(call, Publisher.CheckBearer(call)) / 100.0,
        daily = ServerTables.Limits.pursePerDay / 100.0,
        most = ServerTables.Limits.purseAtMost / 100.0,
        currency = Currency,
    };

    /// <summary>What the purse holds now, in cents. Every day brings some, and a full purse takes no more.</summary>
    static long Purse(Call call, string device)
    {
        var today = call.Seconds / PlayerRecord.SecondsOfDay;
        var limits = ServerTables.Limits;
        call.Store.Execute("INSERT OR IGNORE INTO purse (device, cents, day) VALUES ($1, $2, $3)", device, limits.purseAtFirst, today);
        // After a clock was put back, the days count from the new date.
        call.Store.Execute(
            "UPDATE purse SET cents = min($2, cents + $3 * max(0, $4 - day)), day = $4 WHERE device = $1",
            device,
            limits.purseAtMost,
            limits.pursePerDay,
            today);
        return call.Store.Value<long>("SELECT cents FROM purse WHERE device = $1", device);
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
        if (call.Store.Value<string>("SELECT product FROM purchase WHERE id = $1", id) is { } bought)
        {
            return Purchase(id, bought, StoreCatalogue.Products[bought].price);
        }
        var cents = (long)Math.Round(product.price * 100);
        if (Purse(call, device) < cents)
        {
            throw new Refusal("Payment declined: there is not enough play money in your purse.", 402, 402);
        }
        call.Store.Execute("UPDATE purse SET cents = cents - $2 WHERE device = $1", device, cents);
        call.Store.Execute("INSERT INTO purchase (id, device, product, price, bought) VALUES ($1, $2, $3, $4, $5)", id, device, product.id, product.price, call.Seconds);
        return Purchase(id, product.id, product.price);
    }

    static StorePurchase Purchase(string id, string product, double price) =>
        new StorePurchase { transaction = id, product = product, price = price, currency = Currency };

    /// <summary>A reward for watching takes one film that was watched and not rewarded yet. Some cards spare the player the films.</summary>
    public static void UseFilm(PlayerCall call)
    {
        if (Cards.SkipsVideos(call.Player, call.Seconds))
        {
            return;
        }
        if (call.Store.Execute("UPDATE film SET used = 1 WHERE id = (SELECT id FROM film WHERE device = $1 AND used = 0 ORDER BY watched LIMIT 1)", call.Player.Device) == 0)
        {
            throw new Refusal("Please watch the film to its end first.", 402, 402);
        }
    }

    static object Watched(PlayerCall call)
    {
        var video = call.Read<WatchedVideo>();
        if (string.IsNullOrEmpty(video.id))
        {
            throw Refusal.Malformed();
        }
        call.Store.Execute("INSERT OR IGNORE INTO film (id, device, placement, watched) VALUES ($1, $2, $3, $4)", video.id, call.Player.Device, video.placement ?? "", call.Seconds);
        return new { error_code = 0 };
    }
}
