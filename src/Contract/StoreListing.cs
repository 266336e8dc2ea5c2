/*
 * Translates between pack ids and the store's product names in both directions, from one table
 * that List builds when the class is initialized. ProductOf looks an id up and composes an
 * "offer." name if it finds none. PackOf reads the id from the digits of such a name and searches
 * the table by value for any other. A name is the link to a product in the store, so editing one
 * here cuts that link.
 */
namespace AshBastion.Contract;

/// <summary>Which product of the store each pack is.</summary>
public static class StoreListing
{
    public const string Prefix = "com.drx.ashbastion.";

    /// <summary>
    /// Pack 3000205 is not in the table, so it is sold as this and "3000205", and PackOf gets
    /// 3000205 back from the digits. Listed names must not begin like this, or PackOf could take
    /// their tail for an id.
    /// </summary>
    const string Unnamed = Prefix + "offer.";

    /// <summary>Packs by their ids, and the store's name for each.</summary>
    public static IReadOnlyDictionary<int, string> Products { get; } = List();

    /// <summary>Packs without a name of their own are sold as "offer" and their id.</summary>
    public static string ProductOf(int item) => Products.GetValueOrDefault(item) ?? Unnamed + item;

    /// <summary>0 for what is not one of our packs.</summary>
    public static int PackOf(string product) =>
        product.StartsWith(Unnamed, StringComparison.Ordinal) && int.TryParse(product.AsSpan(Unnamed.Length), out int item) ? item
            : Products.FirstOrDefault(pack => pack.Value == product).Key;

    static Dictionary<int, string> List()
    {
        var packs = new Dictionary<int, string>();
        // Add throws on an id that is already there, which would make the whole class fail at
        // first use. A repeated name goes unnoticed, and PackOf would find just one of its packs.
        void One(int item, string name) => packs.Add(item, Prefix + name);
        void Family(int first, int last, Func<int, int, string> name, int step = 1)
        {
            // The last id is included, and number counts packs from 1 whatever the step is.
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
        // There are four sizes for four packs; a fifth in the family would run past the array.
        Family(30001501, 30001504, (k, _) => $"piggy.bank.{sizes[k - 1]}");
        Family(30001602, 30001604, (k, _) => $"daily.pack.{k}");
        Family(30001606, 30001609, (k, _) => $"weekly.pack.{k}");
        Family(30001611, 30001613, (k, _) => $"monthly.pack.{k}");
        One(3000170, "value.combat.pack");
        One(3000180, "value.equipment.pack");
        One(3000190, "value.adventure.pack");
        One(3000200, "mega.reward.event.3000200");
        Family(3000201, 3000204, (k, id) => $"event.shop.pack.{k}.{id}");
        // The numbering goes on over the gap in the ids: 3000206 is pack 5, and 3000211 below is
        // pack 9.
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
        // The tail is the id of another listed pack, so PackOf has to compare whole names.
        One(3000183, "excellent.quality.small.3000180");
        One(3000181, "excellent.quality.medium.3000181");
        One(3000182, "epic.quality.3000182");
        // Every sixth id is a pack: 300000403 is number 1, 300000409 number 2 and 300000511 number
        // 19.
        Family(300000403, 300000511, (k, id) => $"endless.goodies.{k}.{id}", 6);
        Family(300000521, 300000526, (k, id) => $"event.autumn.extra.{k}.{id}");
        Family(30001531, 30001534, (k, id) => $"piggy.bank.{sizes[k - 1]}.{id}");
        Family(30001622, 30001626, (k, id) => $"daily.pack.{k}.{id}");
        Family(30001628, 30001631, (k, id) => $"weekly.pack.{k}.{id}");
        Family(30001633, 30001636, (_, id) => $"monthly.pack.1.{id}");
        Family(300000603, 300000651, (k, id) => $"endless.goodies.{k}.{id}", 3);
        // Numbers start at 2 here and in the next family: 300000652 becomes
        // "pack.needmoreupgrade.2.300000652".
        Family(300000652, 300000653, (k, id) => $"pack.needmoreupgrade.{k + 1}.{id}");
        Family(300000654, 300000655, (k, id) => $"pack.outofgold.{k + 1}.{id}");
        One(300000656, "pack.embral.300000656");
        One(300000657, "pack.undoubtedly.300000657");
        return packs;
    }
}
