/*
 * Lists the tech parts, puts owned ones into six named slots and merges three of the same kind and
 * rarity into one of the next rarity. GadgetSlots maps a slot's name to the id of an owned part,
 * and other methods rely on that part still existing. Merge takes the player's choice and MergeAll
 * chooses by itself; both end in Raise, which uses up two parts, lifts the third and keeps the
 * slots in step.
 */
using AshBastion.Contract;

namespace AshBastion.Server;

/// <summary>Tech parts: three slots for attack, three for defence, one part of a kind at a time.</summary>
static class Gadgets
{
    /// <summary>
    /// Built once from the table. Nobody owns these entries, so each gets an id made of its item id
    /// and rarity, such as 12-1.
    /// </summary>
    static readonly List<Gadget> catalogue = Items.Gadgets.ConvertAll(row => View(new OwnedGadget { Id = $"{row.itemID}-{(int)row.current_rarity}", Kind = row.itemID, Rarity = row.current_rarity }));

    public static void Map(Routes routes)
    {
        routes.Get(Api.Gadgets, _ => new GadgetDataResponse { data = new GadgetsData { gadgetsData = catalogue } });
        routes.Post(Api.EquipGadget, Equip);
        routes.Post(Api.UnEquipGadget, TakeOff);
        routes.Post(Api.MergeGadget, Merge);
        routes.Post(Api.MergeAllGadget, MergeAll);
    }

    /// <summary>A part helps nobody whose battles do not offer its skill.</summary>
    public static bool IsOfUse(PlayerCall call, int kind)
    {
        var skills = Items.Gadgets.Find(gadget => gadget.itemID == kind)!.itemRelateSkill;
        // One skill has to meet all three conditions: related to the part, in the player's group
        // and opened by his stage.
        return GameTables.Skill.activeSkills.Exists(skill => skills.Contains(skill.id)
            && skill.IsIn(call.Context.Profile.Group) && skill.opens <= call.Player.Stage);
    }

    public static Gadget View(OwnedGadget owned)
    {
        // Bonuses and texts are looked up by kind and rarity together, so raising Rarity alone is
        // enough to change them. The table needs a row for each pair that a player can own.
        var row = Items.Gadgets.Find(gadget => gadget.itemID == owned.Kind && gadget.current_rarity == owned.Rarity)!;
        return new Gadget
        {
            content = ((int)ResourceType.Gadget).ToString(),
            itemID = row.itemID,
            itemName = row.itemName,
            itemType = row.itemType,
            itemRelateSkill = row.itemRelateSkill,
            current_rarity = row.current_rarity,
            bonusHP = row.bonusHP,
            bonusAtk = row.bonusAtk,
            techPartDescriptions = row.techPartDescriptions,
            techPartBonus = row.techPartBonus ?? [],
            _id = owned.Id,
        };
    }

    static object Equip(PlayerCall call)
    {
        var player = call.Player;
        var slot = call.Text("slot");
        var part = Part(player, call.Text("id"));
        // Turns the slot's name into the itemType it accepts, 1 for attack and 2 for defence.
        var kinds = slot switch
        {
            "attack_1" or "attack_2" or "attack_3" => 1,
            "defense_1" or "defense_2" or "defense_3" => 2,
            _ => throw Refusal.Malformed(),
        };
        if (View(part).itemType != kinds)
        {
            throw new Refusal("This part does not fit there.");
        }
        foreach (var (other, id) in player.GadgetSlots.ToList())
        {
            // Empties the slot this part was in and any that holds its kind: with kind 7 in
            // attack_1, putting another 7 into attack_2 clears attack_1. Part refuses when a slot
            // names a part that is gone, so used parts must leave their slots.
            if (id == part.Id || Part(player, id).Kind == part.Kind)
            {
                player.GadgetSlots.Remove(other);
            }
        }
        player.GadgetSlots[slot] = part.Id;
        return Accounts.Reply(call);
    }

    static object TakeOff(PlayerCall call)
    {
        Free(call.Player, call.Text("id"));
        return Accounts.Reply(call);
    }

    static void Free(PlayerRecord player, string id)
    {
        foreach (var slot in player.GadgetSlots.Where(slot => slot.Value == id).ToList())
        {
            player.GadgetSlots.Remove(slot.Key);
        }
    }

    static OwnedGadget Part(PlayerRecord player, string id) =>
        player.Gadgets.Find(gadget => gadget.Id == id) ?? throw new Refusal("You do not own this part any more.", 404, 404);

    static object Merge(PlayerCall call)
    {
        var request = call.Read<MergeEquipmentRequestData>();
        var sacrifice = request.sacrifice ?? [];
        // Nothing keeps the player from pressing the button twice, and the used parts make this merge unique.
        var merged = call.Once("merge gadget", $"{request.id} {string.Join(' ', sacrifice)}", () =>
        {
            var main = Part(call.Player, request.id ?? "");
            // An id sent twice counts once, so it fails the test for two used parts.
            var used = sacrifice.Distinct().Select(id => Part(call.Player, id)).ToList();
            // All is checked before Raise changes anything. A missing sacrifice list was made
            // empty above and is refused here by its count.
            if (main.Rarity >= Rarity.Excellent || used.Count != 2 || used.Exists(part => part == main || part.Kind != main.Kind || part.Rarity != main.Rarity))
            {
                throw new Refusal("These parts cannot be merged.");
            }
            return new List<Gadget> { Raise(call.Player, main, used) };
        });
        return Reply(call, merged);
    }

    static object MergeAll(PlayerCall call)
    {
        var player = call.Player;
        var results = new List<OwnedGadget>();
        // Goes from the lowest rarity up, so fresh results can merge again: nine Normal parts of a
        // kind become three, and those become one if their rarity is still below Excellent.
        for (var rarity = Rarity.Normal; rarity < Rarity.Excellent; rarity++)
        {
            foreach (var kind in player.Gadgets.Where(part => part.Rarity == rarity).GroupBy(part => part.Kind).ToList())
            {
                // Worn parts come first and so are the ones raised, not the ones used up.
                var parts = kind.OrderByDescending(part => player.GadgetSlots.ContainsValue(part.Id)).ToList();
                var groups = parts.Count / 3;
                for (var i = 0; i < groups; i++)
                {
                    // With 7 parts there are 2 groups: parts 0 and 1 are raised, using 2 and 3,
                    // then 4 and 5; part 6 is left over.
                    var used = parts.GetRange(groups + 2 * i, 2);
                    // A part made in a lower round may be used up or raised again here. Taking it
                    // out first keeps the answer to parts that still exist, each listed once.
                    results.RemoveAll(used.Contains);
                    results.Remove(parts[i]);
                    Raise(player, parts[i], used);
                    results.Add(parts[i]);
                }
            }
        }
        return results.Count > 0 ? Reply(call, results.ConvertAll(View)) : throw new Refusal("There is nothing to merge.");
    }

    static Gadget Raise(PlayerRecord player, OwnedGadget main, List<OwnedGadget> used)
    {
        // Looked up before the used parts are freed, since their slot would be forgotten after
        // that.
        var worn = used.Find(part => player.GadgetSlots.ContainsValue(part.Id));
        if (worn != null && !player.GadgetSlots.ContainsValue(main.Id))
        {
            player.GadgetSlots[player.GadgetSlots.First(slot => slot.Value == worn.Id).Key] = main.Id;      // as gear does that melts off the body
        }
        foreach (var part in used)
        {
            Free(player, part.Id);
            player.Gadgets.Remove(part);
        }
        main.Rarity++;
        player.CountBest(TaskConditionType.TASK_CONDITION_19_GET_A_TECH_PART_AT_RARE_X, (int)main.Rarity);
        return View(main);
    }

    static object Reply(PlayerCall call, List<Gadget> merged) =>
        new MergeGadgetsDataResponse { data = new MergeGadgetsData { gadgetsData = merged, loginData = call.User() } };
}
