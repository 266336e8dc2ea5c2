using System.Globalization;
using AshBastion.Contract;

namespace AshBastion.Server;

/// <summary>What the store sells: each pack of the game under the product id of its listing.</summary>
static class StoreCatalogue
{
    const string Prefix = "com.drx.ashbastion.";
    const int GenericPacks = 200;

    /// <summary>Every product has a twin at the same price, for games that show prices in another way.</summary>
    const string Twin = ".x2";

    static readonly Dictionary<int, string> productOfItem = Listing();

    public static readonly Dictionary<string, StoreProduct> Products = Price();

    /// <summary>The pack of the game by its product; twins are left out.</summary>
    static readonly Dictionary<string, int> itemOfProduct = productOfItem.ToDictionary(pair => pair.Value, pair => pair.Key);

    public static string ProductOf(int item)
    {
        return productOfItem.GetValueOrDefault(item) ?? throw new Refusal("The store does not sell this.", 404, 404);
    }

    /// <summary>Some packs are listed a second time, under another id. The server knows them by the first.</summary>
    public static int PackOf(int item)
    {
        return ServerTables.Store.TryGetValue(item, out var row) && row.sameAs != 0 ? row.sameAs : item;
    }

    /// <summary>Whether a purchase of one product pays for the pack that is listed under the other.</summary>
    public static bool IsSame(string bought, string listed)
    {
        return Plain(bought) == Plain(listed);
    }

    static string Plain(string product)
    {
        product = product.EndsWith(Twin, StringComparison.Ordinal) ? product[..^Twin.Length] : product;
        return itemOfProduct.TryGetValue(product, out var item) ? productOfItem[PackOf(item)] : product;
    }

    static Dictionary<int, string> Listing()
    {
        var products = new Dictionary<int, string>();
        void Family(int first, int last, Func<int, int, string> name, int step = 1)
        {
            for (var (item, number) = (first, 1); item <= last; item += step, number++)
            {
                products.Add(item, Prefix + name(number, item));
            }
        }
        void One(int item, string name) => products.Add(item, Prefix + name);

        Family(2310001, 2310010, (n, _) => $"stage.pack.{n}");
        Family(2360001, 2360006, (n, _) => $"gem.pack.{n}");
        One(30001021, "monthly.card");
        One(30001022, "monthly.card.2");
        One(30001032, "growth.fundpremium");
        One(30001033, "growth.fundsuper");
        One(30001041, "starter.pack");
        string[] sizes = ["s", "m", "l", "xl"];
        Family(30001501, 30001504, (n, _) => $"piggy.bank.{sizes[n - 1]}");
        Family(30001531, 30001534, (n, item) => $"piggy.bank.{sizes[n - 1]}.{item}");
        Family(30001602, 30001604, (n, _) => $"daily.pack.{n}");
        Family(30001606, 30001609, (n, _) => $"weekly.pack.{n}");
        Family(30001611, 30001613, (n, _) => $"monthly.pack.{n}");
        Family(30001622, 30001626, (n, item) => $"daily.pack.{n}.{item}");
        Family(30001628, 30001631, (n, item) => $"weekly.pack.{n}.{item}");
        Family(30001633, 30001636, (_, item) => $"monthly.pack.1.{item}");
        One(3000170, "value.combat.pack");
        One(3000180, "value.equipment.pack");
        One(3000190, "value.adventure.pack");
        // These ids end as they were listed once, not in the pack's own number.
        One(3000173, "value.combat.pack.small.3000170");
        One(3000171, "value.combat.pack.medium.3000171");
        One(3000172, "value.combat.pack.big.3000172");
        One(3000183, "excellent.quality.small.3000180");
        One(3000181, "excellent.quality.medium.3000181");
        One(3000182, "epic.quality.3000182");
        One(3000200, "mega.reward.event.3000200");
        Family(3000201, 3000204, (n, item) => $"event.shop.pack.{n}.{item}");
        Family(3000206, 3000209, (n, item) => $"event.shop.pack.{n + 4}.{item}");
        Family(3000211, 3000214, (n, item) => $"event.shop.pack.{n + 8}.{item}");
        Family(300000521, 300000526, (n, item) => $"event.autumn.extra.{n}.{item}");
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
        Family(300000403, 300000511, (n, item) => $"endless.goodies.{n}.{item}", 6);
        Family(300000603, 300000651, (n, item) => $"endless.goodies.{n}.{item}", 3);
        Family(300000652, 300000653, (n, item) => $"pack.needmoreupgrade.{n + 1}.{item}");
        Family(300000654, 300000655, (n, item) => $"pack.outofgold.{n + 1}.{item}");
        One(300000656, "pack.embral.300000656");
        One(300000657, "pack.undoubtedly.300000657");
        return products;
    }

    static Dictionary<string, StoreProduct> Price()
    {
        var products = new Dictionary<string, StoreProduct>();
        void Add(string id, string title, double price) => products.Add(id, new StoreProduct { id = id, title = title, price = price, currency = StoreService.Currency });
        foreach (var (item, product) in productOfItem)
        {
            var row = ServerTables.Store[item];
            Add(product, row.title, Math.Round((double)row.price, 2));
            Add(product + Twin, row.title, Math.Round((double)row.price, 2));
        }
        for (var n = 0; n < GenericPacks; n++)
        {
            Add(string.Create(CultureInfo.InvariantCulture, $"{Prefix}pack.{n}.99"), "Pack", n + 0.99);
        }
        return products;
    }
}
