using System.Globalization;
using AshBastion.Contract;

namespace AshBastion.Server;

/// <summary>What the store sells: each pack of the game under the product id of its listing.</summary>
static class StoreCatalogue
{
    const string Prefix = "com.drx.ashbastion.";
    const int GenericPacks = 200;

    static readonly Dictionary<int, string> productOfItem = Listing();

    public static readonly Dictionary<string, StoreProduct> Products = Price();

    public static string ProductOf(int item)
    {
        return productOfItem.GetValueOrDefault(item) ?? throw new Refusal("The store does not sell this.", 404, 404);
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
        Family(30001501, 30001504, (n, _) => $"piggy.bank.{new string('x', n / 4)}{"smll"[n - 1]}");
        Family(30001602, 30001604, (n, _) => $"daily.pack.{n}");
        Family(30001606, 30001609, (n, _) => $"weekly.pack.{n}");
        Family(30001611, 30001613, (n, _) => $"monthly.pack.{n}");
        One(3000170, "value.combat.pack");
        One(3000180, "value.equipment.pack");
        One(3000190, "value.adventure.pack");
        One(3000200, "mega.reward.event.3000200");
        Family(3000201, 3000204, (n, item) => $"event.shop.pack.{n}.{item}");
        Family(3000206, 3000209, (n, item) => $"event.shop.pack.{n + 4}.{item}");
        Family(3000211, 3000214, (n, item) => $"event.shop.pack.{n + 8}.{item}");
        One(3000215, "pack.blue.revolver");
        One(3000216, "pack.purple.gauntlet");
        One(3000217, "pack.outofgold");
        One(3000218, "pack.needmoreupgrade");
        One(3000219, "kickstart.pack.299.3000219");
        One(3000220, "kickstart.pack.499.3000220");
        One(3000221, "kickstart.shop.3000221");
        One(3000222, "starter.pack.3000222");
        Family(300000403, 300000427, (n, item) => $"endless.goodies.{n}.{item}", 6);
        Family(300000652, 300000653, (n, item) => $"pack.needmoreupgrade.{n + 1}.{item}");
        Family(300000654, 300000655, (n, item) => $"pack.outofgold.{n + 1}.{item}");
        One(300000656, "pack.embral.300000656");
        One(300000657, "pack.undoubtedly.300000657");
        return products;
    }

    static Dictionary<string, StoreProduct> Price()
    {
        var products = new Dictionary<string, StoreProduct>();
        void Add(string id, string title, double price) => products.Add(id, new StoreProduct { id = id, title = title, price = price, currency = "USD" });
        foreach (var (item, product) in productOfItem)
        {
            var row = ServerTables.Store[item];
            Add(product, row.title, Math.Round((double)row.price, 2));
        }
        for (var n = 0; n < GenericPacks; n++)
        {
            Add(string.Create(CultureInfo.InvariantCulture, $"{Prefix}pack.{n}.99"), "Pack", n + 0.99);
        }
        return products;
    }
}
