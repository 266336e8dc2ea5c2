/*
 * Changes the player's record for each reward and returns rows that tell what was given. The
 * public Give sends the rewards one by one through the private Give, which picks the purse, list
 * or counter by type and collects rows, and Sum then merges rows that are alike. Equipment and
 * gadgets become things with their own ids in NewItem and GiveGadget, which also count towards
 * tasks. Shops calls NewItem directly for crates and daily gear, so what must hold for every new
 * item belongs there and not in Give. All chance comes from the random source of the call's
 * context.
 */
using AshBastion.Contract;

namespace AshBastion.Server;

/// <summary>Puts rewards into a player's hands. What a table leaves to chance is drawn here.</summary>
static class Rewards
{
    /// <summary>Opens the last talents.</summary>
    public static readonly int LastLevel = GameTables.Evolve[^1].level;

    /// <summary>
    /// The real slots. A type outside this list, such as Random, means that the slot is open:
    /// SlotOf then draws one, and DrawKind admits all kinds. The player's view lists designs in
    /// this order.
    /// </summary>
    public static readonly EquipmentType[] Slots =
    [
        EquipmentType.Weapon,
        EquipmentType.Armor,
        EquipmentType.Necklace,
        EquipmentType.Belt,
        EquipmentType.Gloves,
        EquipmentType.Shoes,
    ];

    /// <returns>What the player really got, as rows to show: one for each thing.</returns>
    public static List<BaseRewardData> Give(PlayerCall call, IEnumerable<BaseRewardData> rewards, bool paid = false)
    {
        // Filled by the private Give, which may add several rows for one reward: a design reward
        // of 3 can end in three slots.
        var got = new List<BaseRewardData>();
        foreach (var reward in rewards)
        {
            Give(call, reward, paid, got);
        }
        // Only now: hours of patrol have become gold, and a design for any slot has got its slot.
        return Sum(got);
    }

    /// <summary>What is alike in one row. Gold and gems have the same id, so the kind counts too. An owned item or tech part has a card of its own.</summary>
    public static List<BaseRewardData> Sum(IEnumerable<BaseRewardData> rewards) => [.. rewards
        .GroupBy(reward => (reward.type, reward.itemId, reward.itemType, reward.currentRarity, reward.isSupper, IsPiece(reward) ? reward.dataID : null)).Select(alike =>
        {
            // A copy, because the first row of the group belongs to the caller and must keep its
            // own value.
            var sum = Json.Copy(alike.First());
            // Only value is added up, and quantity is overwritten with it: gold rows of 100 and 50
            // become one row with 150 in both.
            sum.value = sum.quantity = alike.Sum(reward => reward.value);
            return sum;
        })];

    /// <summary>
    /// Reads as (Equipment or Gadget) and not Choice. Pieces bring their dataID into the key of
    /// Sum, so "i7" and "i8" stay apart even when they are twins. Choice boxes are only a count in
    /// the bag and may merge.
    /// </summary>
    static bool IsPiece(BaseRewardData reward) => reward.type is ResourceType.Equipment or ResourceType.Gadget && reward.itemType != EquipmentType.Choice;

    public static BaseRewardData Of(ResourceType type, int value) => Items.Describe(new BaseRewardData { type = type, value = value, quantity = value });

    /// <summary>An hour of patrol pays more with every chapter and with a card, and the squirrel finds some of its own.</summary>
    public static int PatrolGold(PlayerCall call, float hours)
    {
        var player = call.Player;
        // StageNumber is 0 in the first chapter, which thus pays perHour alone. With perHour 100,
        // perHourPerStage 10 and the third chapter, an hour is worth 120 before the factors.
        var row = ServerTables.Patrol.First(patrol => patrol.content == ResourceType.Gold);
        var squirrel = player.KeyTalent >= Talents.Squirrel ? 1.1f : 1;
        // Percentages of several cards are added, not multiplied: 20 and 30 give a factor of 1.5,
        // not 1.56.
        var cards = 1 + Cards.Running(player, call.Seconds).Sum(card => card.bonusPatrolPercent) / 100f;
        // The factors lie a little below what they say: cut off, a whole day would lack a coin.
        return (int)MathF.Round(hours * squirrel * cards * (row.perHour + row.perHourPerStage * StageNumber(player)));
    }

    /// <summary>0 for the first chapter.</summary>
    public static int StageNumber(PlayerRecord player) => GameTables.Stages.FindIndex(stage => stage.stageID == player.Stage);

    /// <summary>
    /// Adds the item to the gear and counts it for the tasks at once, so call it only for something
    /// that is really handed out. Show builds a row without giving anything.
    /// </summary>
    public static BaseRewardData NewItem(PlayerCall call, int kind, Rarity rarity, bool super)
    {
        var player = call.Player;
        // LastThing is raised before use and shared with the gadgets: after 6 the next item is
        // "i7", and a gadget after that "g8".
        var item = new OwnedItem { Id = "i" + ++player.LastThing, Kind = kind, Rarity = rarity, Super = super };
        player.Gear.Add(item);
        player.Count(TaskConditionType.TASK_CONDITION_29_GET_TOTAL_OF_X_EQUIPMENT);
        CountRarity(player, rarity);
        return Show(item);
    }

    /// <summary>
    /// Two kinds of task: CountBest is given the rarity itself, while Count adds one for an item
    /// that is excellent or better.
    /// </summary>
    public static void CountRarity(PlayerRecord player, Rarity rarity)
    {
        player.CountBest(TaskConditionType.TASK_CONDITION_28_GET_A_EQUIPMENT_AT_X_RARE, (int)rarity);
        if (rarity >= Rarity.Excellent)
        {
            player.Count(TaskConditionType.TASK_CONDITION_18_GET_TOTAL_X_EXCELLENT_EQUIPMENT);
        }
    }

    /// <summary>An owned item as a reward row.</summary>
    public static BaseRewardData Show(OwnedItem owned)
    {
        // Reads only the item passed in, which need not be in anyone's gear: the shop shows its
        // gear of the day this way, with an empty id.
        var item = Items.Make(owned.Id, owned.Kind, owned.Rarity, owned.Super, owned.Level);
        return new BaseRewardData
        {
            type = ResourceType.Equipment,
            itemId = item.equipmentId,
            name = item.name,
            description = item.description,
            itemType = item.equipmentType,
            currentRarity = item.currentRarity,
            isSupper = item.isSupper,
            currentLevel = item.currentLevel,
            maxLevel = item.maxLevel,
            baseDatas = item.baseDatas,
            effectBonus = item.effectBonus,
            levelBonus = item.levelBonus,
            equipmentEffectDescriptions = item.equipmentEffectDescriptions,
            dataID = item.dataId,
            isItem = true,
            value = 1,
            quantity = 1,
        };
    }

    /// <summary>
    /// Each fitting kind is equally likely. For a real slot only its own kinds fit, for any other
    /// type all do. At least one kind must fit, as the draw indexes into the result.
    /// </summary>
    public static int DrawKind(PlayerCall call, EquipmentType type)
    {
        ItemRow[] kinds = [.. Items.AllKinds.Where(kind => kind.itemType == type || !Slots.Contains(type))];
        return kinds[call.Context.Random.Next(kinds.Length)].itemId;
    }

    /// <summary>The rarity of a find without one of its own: better in later chapters.</summary>
    public static Rarity DrawRarity(PlayerCall call, int stage)
    {
        var row = ServerTables.RunRewards[stage];
        // Draw counts from 0, but rarity 0 means "not given" in GiveItem, so the first weight
        // stands for rarity 1.
        return (Rarity)(1 + Draw(call, [row.dropNormal, row.dropGood, row.dropBetter]));
    }

    /// <summary>
    /// Returns an index with a chance in proportion to its weight. With 70, 25 and 5 the lot is 0
    /// to 99: 69 falls below zero at the first weight, 70 only at the second, and 95 at the third.
    /// An entry of weight 0 is not drawn.
    /// </summary>
    public static int Draw(PlayerCall call, IReadOnlyList<int> weights)
    {
        var lot = call.Context.Random.Next(weights.Sum());
        // Needs no upper bound as long as the weights add up to more than 0, since the lot is
        // smaller than their sum. With a sum of 0 it would run past the end of the list.
        for (var i = 0; ; i++)
        {
            lot -= weights[i];
            if (lot < 0)
            {
                return i;
            }
        }
    }

    public static EquipmentType SlotOf(PlayerCall call, EquipmentType type) => Slots.Contains(type) ? type : Slots[call.Context.Random.Next(Slots.Length)];

    /// <summary>Experience may bring levels, and each level brings what its row says.</summary>
    public static void Learn(PlayerCall call, int exp)
    {
        var player = call.Player;
        player.Exp += exp;
        // A loop, because one gain can pay for several levels. Exp holds only what was earned
        // since the last level, so the price of each level is taken off before the next is
        // checked.
        while (player.Level < LastLevel && player.Exp >= Required(player.Level))
        {
            player.Exp -= Required(player.Level);
            player.Level++;
            foreach (var reward in GameTables.AccountLevels[player.Level].reward)
            {
                if (reward.type == TypeRewardPlayerAccountLevel.Gem)
                {
                    // Gems for a level count as free, even when the experience came with a paid
                    // pack.
                    AddGem(player, reward.value, false);
                }
                else
                {
                    player.Energy += reward.value;
                }
            }
        }
        // At the last level nothing is taken off any more, so experience stops at that level's
        // requirement instead of growing on.
        if (player.Level == LastLevel)
        {
            player.Exp = Math.Min(player.Exp, Required(LastLevel));
        }
    }

    /// <summary>
    /// Gems go through here and not straight to the player's own AddGem, which would leave the task
    /// for obtained gems uncounted.
    /// </summary>
    public static void AddGem(PlayerRecord player, int amount, bool paid)
    {
        player.AddGem(amount, paid);
        player.Count(TaskConditionType.TASK_CONDITION_37_OBTAIN_TOTAL_OF_X_GEM, amount);
    }

    /// <summary>
    /// Levels start at 1 and rows at 0: level 1 reads row 0.
    /// </summary>
    static int Required(int level) => (int)GameTables.AccountLevels[level - 1].exp_required;

    /// <summary>
    /// A case that ends in break leaves its row to the common code at the bottom. One that ends in
    /// return has added its own rows already, and a break there would show the reward twice.
    /// </summary>
    static void Give(PlayerCall call, BaseRewardData reward, bool paid, List<BaseRewardData> got)
    {
        var player = call.Player;
        // A reward without a value still gives one: 0 becomes 1.
        var amount = Math.Max(1, reward.value);
        switch (reward.type)
        {
            case ResourceType.PatrolGold:
                // Here the amount is hours. They are turned into gold and given as such, so the
                // purse, the gold task and the row shown are those of the gold case.
                Give(call, Of(ResourceType.Gold, PatrolGold(call, amount)), paid, got);
                return;
            case ResourceType.Gold:
                player.AddGold(amount, paid);
                player.Count(TaskConditionType.TASK_CONDITION_36_OBTAIN_TOTAL_OF_X_GOLD, amount);
                break;
            case ResourceType.Gem:
                AddGem(player, amount, paid);
                break;
            case ResourceType.Key:
                // The rarity names the purse, and PayKeys in the shop uses the same mapping, so
                // change both together. The discard is there only because a switch expression must
                // yield a value.
                _ = reward.currentRarity switch
                {
                    Rarity.Better => player.SilverKey += amount,
                    Rarity.Excellent => player.GoldKey += amount,
                    _ => player.SKey += amount,
                };
                break;
            case ResourceType.ReviveToken:
                player.ReviveToken += amount;
                break;
            case ResourceType.Energy:
                player.Energy += amount;
                break;
            case ResourceType.EXP:
                Learn(call, amount);
                break;
            case ResourceType.Dna:
                player.Dna += amount;
                break;
            case ResourceType.EventToken:
            case ResourceType.EventTicket:
                player.Carnival.Add(reward.type, amount);
                break;
            // Changes nothing on the player and only lets the row be shown.
            case ResourceType.TaskPoint:
                break;
            case ResourceType.Design:
                // Each design draws a slot of its own: an open reward of 3 may give two for
                // weapons and one for belts, hence two rows. With a fixed slot there is one group.
                foreach (var slot in Enumerable.Range(0, amount).Select(_ => SlotOf(call, reward.itemType)).GroupBy(slot => slot))
                {
                    player.Designs[slot.Key] = player.Designs.GetValueOrDefault(slot.Key) + slot.Count();
                    got.Add(Items.Describe(new BaseRewardData { type = ResourceType.Design, itemType = slot.Key, value = slot.Count(), quantity = slot.Count(), isDesgin = true }));
                }
                return;
            case ResourceType.Material:
                foreach (var slot in Enumerable.Range(0, amount).Select(_ => SlotOf(call, reward.itemType)).GroupBy(slot => slot))
                {
                    GiveMaterial(player, slot.Key, reward.currentRarity, slot.Count(), got);
                }
                return;
            // Must stand before the next case, which takes the same types without a condition. The
            // box is put into the bag unopened, counted by its id.
            case ResourceType.Equipment or ResourceType.Gadget when reward.itemType == EquipmentType.Choice:
                player.Bag[reward.itemId] = player.Bag.GetValueOrDefault(reward.itemId) + amount;
                break;
            case ResourceType.Equipment or ResourceType.Gadget:
                for (var i = 0; i < amount; i++)
                {
                    got.Add(reward.type == ResourceType.Gadget ? GiveGadget(call, reward) : GiveItem(call, reward));
                }
                return;
        }
        // Works on a copy so that the caller's reward keeps its value, and shows the amount really
        // given, also where 0 was raised to 1.
        var shown = Json.Copy(reward);
        shown.value = shown.quantity = amount;
        got.Add(Items.Describe(shown));
    }

    public static void GiveMaterial(PlayerRecord player, EquipmentType type, Rarity rarity, int amount, List<BaseRewardData> got)
    {
        // The type must be a real slot, which is why the Material case resolves it with SlotOf
        // first. The table must have a row for this slot and rarity, as a missing one is not
        // handled.
        var material = Items.Materials.Find(row => row.itemType == type && row.itemCurrentRarity == rarity)!;
        player.Materials[material._id] = player.Materials.GetValueOrDefault(material._id) + amount;
        got.Add(Items.Describe(new BaseRewardData
        {
            type = ResourceType.Material,
            itemId = material._id,
            itemType = type,
            currentRarity = rarity,
            value = amount,
            quantity = amount,
            isMaterial = true,
        }));
    }

    static BaseRewardData GiveItem(PlayerCall call, BaseRewardData reward)
    {
        // An id that names a kind is taken as it stands, with no draw of kind or rarity. Other ids
        // are boxes or open finds.
        if (Items.Kind(reward.itemId) != null)
        {
            return NewItem(call, reward.itemId, reward.currentRarity, reward.isSupper);
        }
        // A known box decides slot and rarity itself, and the reward's own are used only when the
        // table does not know the id. Whether the item is super comes from the reward either way.
        var (type, rarity) = ServerTables.EquipmentBoxes.TryGetValue(reward.itemId, out var box)
            ? (box.itemType, box.itemCurrentRarity)
            : (reward.itemType, reward.currentRarity);
        if (rarity == 0)
        {
            rarity = DrawRarity(call, call.Player.Stage);
        }
        return NewItem(call, DrawKind(call, type), rarity, reward.isSupper);
    }

    static BaseRewardData GiveGadget(PlayerCall call, BaseRewardData reward)
    {
        var player = call.Player;
        // An id that is no known gadget means a draw. Parts that are not of use get weight 0 and
        // keep their place, so the index still fits the table: 10, 20, 30 with the second of no
        // use is drawn as 10, 0, 30. At least one part must be of use.
        var kind = Items.Gadgets.Exists(gadget => gadget.itemID == reward.itemId)
            ? reward.itemId
            : ServerTables.GadgetDraw[Draw(call, ServerTables.GadgetDraw.ConvertAll(row => Gadgets.IsOfUse(call, row.itemId) ? row.weight : 0))].itemId;
        var owned = new OwnedGadget { Id = "g" + ++player.LastThing, Kind = kind, Rarity = reward.currentRarity };
        player.Gadgets.Add(owned);
        player.Count(TaskConditionType.TASK_CONDITION_25_GET_TOTAL_OF_X_TECH_PARTS);
        player.Count(TaskConditionType.TASK_CONDITION_55_GET_X_TECHPART);
        player.CountBest(TaskConditionType.TASK_CONDITION_19_GET_A_TECH_PART_AT_RARE_X, (int)owned.Rarity);
        return Items.Describe(new BaseRewardData
        {
            type = ResourceType.Gadget,
            itemId = kind,
            currentRarity = owned.Rarity,
            dataID = owned.Id,
            value = 1,
            quantity = 1,
        });
    }
}
