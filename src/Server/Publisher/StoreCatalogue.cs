using System.Globalization;
using AshBastion.Contract;

namespace AshBastion.Server;

/// <summary>What the store sells: each pack of the game under the product id of its listing.</summary>
static class StoreCatalogue
{
    const int GenericPacks = 200;

    /// <summary>Every product has a twin at the same price, for games that show prices in another way.</summary>
    const string Twin = ".x2";

    public static readonly Dictionary<string, StoreProduct> Products = Price();

    public static string ProductOf(int item) =>
        ServerTables.Store.ContainsKey(item) ? StoreListing.ProductOf(item) : throw new Refusal("The store does not sell this.", 404, 404);

    /// <summary>Some packs are listed a second time, under another id. The server knows them by the first.</summary>
    public static int PackOf(int item) => ServerTables.Store.TryGetValue(item, out var row) && row.sameAs != 0 ? row.sameAs : item;

    /// <summary>Whether a purchase of one product pays for the pack that is listed under the other.</summary>
    public static bool IsSame(string bought, string listed) => Plain(bought) == Plain(listed);

    static string Plain(string product)
    {
        product = product.EndsWith(Twin, StringComparison.Ordinal) ? product[..^Twin.Length] : product;
        return StoreListing.PackOf(product) is var item and not 0 ? StoreListing.ProductOf(PackOf(item)) : product;
    }

    static Dictionary<string, StoreProduct> Price()
    {
        var products = new Dictionary<string, StoreProduct>();
        void Add(string id, string title, double price, string? claim, string picture) =>
            products.Add(id, new StoreProduct { id = id, title = title, price = price, currency = StoreService.Currency, claim = claim!, picture = picture });
        foreach (var (item, row) in ServerTables.Store)
        {
            var product = StoreListing.ProductOf(item);
            Add(product, row.title, Math.Round((double)row.price, 2), "/api/v1/" + row.claim, row.picture);
            Add(product + Twin, row.title, Math.Round((double)row.price, 2), "/api/v1/" + row.claim, row.picture);
        }
        for (var n = 0; n < GenericPacks; n++)
        {
            Add(string.Create(CultureInfo.InvariantCulture, $"{StoreListing.Prefix}pack.{n}.99"), "Pack", n + 0.99, null, "Shop/value_pack");
        }
        return products;
    }
}
