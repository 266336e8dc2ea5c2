/*
 * Turns the stored player record into the reply objects that the game reads. Of builds the whole
 * login answer and takes its parts from Stage, Gear and helpers such as Cards, Talents and
 * Coupons. Gear sends each owned item through Item, which takes the description from a cache
 * shared by all players and adds only the player's own item id. The methods here change nothing on
 * the player directly, so a value must be on the record before its view is built.
 */
using System.Collections.Concurrent;
using System.Globalization;
using AshBastion.Contract;

namespace AshBastion.Server;

/// <summary>The player as the game sees him: always whole, because the game replaces its copy with every reply.</summary>
static class PlayerView
{
    /// <summary>
    /// Shared by all requests, hence the concurrent dictionary. The key holds all that Items.Make
    /// is given here besides the id, so anything else that comes to shape an item must join the
    /// key, or one player's item would show another's values. No entry is removed, so it grows to
    /// the number of different combinations seen.
    /// </summary>
    static readonly ConcurrentDictionary<(int Kind, Rarity Rarity, bool Super, int Level), EquipmentData> known = [];

    /// <summary>
    /// Needs the call and not just the record, because cards are judged by the time of the call,
    /// and the daily challenge, the coupon shop and the app identifier come from it as well.
    /// </summary>
    public static LoginData Of(PlayerCall call)
    {
        var player = call.Player;
        // The moment is in UTC, so the quoted Z is true as a literal. The invariant culture keeps
        // the server's own calendar and separators out: 0 seconds gives 1970-01-01T00:00:00Z
        // everywhere.
        var registered = DateTimeOffset.FromUnixTimeSeconds(player.Registered).ToString("yyyy-MM-dd'T'HH:mm:ss'Z'", CultureInfo.InvariantCulture);
        // The registration goes out twice, as text in created_date and as seconds in registerTS,
        // both from the same field. A login count of 0 or 1 counts as the first login. Cards are
        // cut by a strict comparison: one that expires at second 1000 is already missing from a
        // reply made at second 1000.
        return new LoginData
        {
            playerID = player.Id,
            seq_id = (int)call.PlayerId,
            email = "",
            energy = player.Energy,
            gem = player.Gem,
            gold = player.Gold,
            silverKey = player.SilverKey,
            goldKey = player.GoldKey,
            sKey = player.SKey,
            dna = player.Dna,
            avatars = [new Avatar()],
            frames = [new Frame()],
            level = player.Level,
            exp = player.Exp,
            first_name = "",
            last_name = "",
            location = "",
            dob = "",
            accountType = "GUEST",
            title = "",
            comment = "",
            rank = "",
            friend_ids = [],
            blocked_user_ids = [],
            isFirstTimeLogin = player.LoginCount <= 1,
            skipADS = Cards.SkipsVideos(player, call.Seconds),
            items = [],
            evolve = Talents.View(player),
            created_date = registered,
            equipmentDataResponse = Gear(player),
            dataStage = Stage(player),
            dailyChallenge = DailyChallenges.Summary(call),
            tutorialStep = player.Tutorial,
            subscriptions = Cards.View(player, call.Seconds).FindAll(card => card.expiryDate > call.Seconds),
            tessel = new Tessel
            {
                id = player.Guest,
                state = "ACTIVE",
                nickname = "",
                profileImage = "",
                restriction = "NONE",
                registeredDate = registered,
                currentAuthentication = new CurrentAuthentication
                {
                    id = player.Guest,
                    appId = call.Context.Keys.AppIdentifier,
                    state = "ACTIVE",
                    idType = "GUEST",
                    deviceType = ServiceApi.DeviceType,
                    identifier = "",
                    restriction = "NONE",
                    registeredDate = registered,
                },
            },
            registerTS = player.Registered,
            dayCount = player.DayCount,
            loginCount = player.LoginCount,
            total_spt = player.PlayedMilliseconds,
            lifetimeSpend = player.LifetimeSpend,
            purchaseCount = player.PurchaseCount,
            paidGold = player.PaidGold,
            freeGold = player.FreeGold,
            paidGem = player.PaidGem,
            freeGem = player.FreeGem,
            reviveToken = player.ReviveToken,
            couponShopExpiry = Coupons.Expiry(call),
            isUseCoupon = Coupons.IsUsed(player),
            created_client_version = player.CreatedVersion,
        };
    }

    /// <summary>
    /// Beware of the names when changing this: timeSurvived is filled from BestFloor, and
    /// currentReward from ChestsTaken.
    /// </summary>
    public static DataStage Stage(PlayerRecord player) => new()
    {
        idStageCurrent = player.Stage,
        timeSurvived = player.BestFloor,
        idStageSelect = player.StageSelected,
        idStageReward = player.StageRewarded,
        currentReward = player.ChestsTaken,
        endStage = player.AllCleared,
        endReward = player.AllRewarded,
        countWinLoseStages = player.StageResults,
    };

    /// <summary>Replies carry every item that the player owns, and most of them never change.</summary>
    static EquipmentData Item(OwnedItem owned)
    {
        // Made with an empty id, since the entry serves every owner of such an item. Two requests
        // may run the factory at the same moment, but both get the one entry that was stored.
        var made = known.GetOrAdd((owned.Kind, owned.Rarity, owned.Super, owned.Level), key => Items.Make("", key.Kind, key.Rarity, key.Super, key.Level));
        // A new object for each owned item, because dataId differs while the cached entry must
        // stay as it is. Members such as baseDatas and effectBonus are handed over from the cache,
        // so nobody may change them through a reply.
        return new EquipmentData
        {
            dataId = owned.Id,
            equipmentId = made.equipmentId,
            name = made.name,
            description = made.description,
            equipmentType = made.equipmentType,
            equipmentEffectDescriptions = made.equipmentEffectDescriptions,
            currentRarity = made.currentRarity,
            isSupper = made.isSupper,
            currentLevel = made.currentLevel,
            maxLevel = made.maxLevel,
            baseDatas = made.baseDatas,
            effectBonus = made.effectBonus,
            levelBonus = made.levelBonus,
            levelUpPrice = made.levelUpPrice,
            levelDownReward = made.levelDownReward,
        };
    }

    /// <summary>
    /// Designs get a row for each slot, also at quantity 0, while materials appear only above 0.
    /// That filter also makes the plain lookup of the quantity safe from a missing key. Materials
    /// come in the order of the table, and an id that the table lacks is not sent.
    /// </summary>
    static EquipmentDataResponse Gear(PlayerRecord player)
    {
        // A slot with nothing in it has no entry, and the game gets an empty string for it instead
        // of null.
        string Worn(EquipmentType slot) => player.Worn.GetValueOrDefault(slot, "");
        // The keys are the same words as the fields of the reply, so a part stored under any other
        // spelling would show as an empty slot.
        string Part(string slot) => player.GadgetSlots.GetValueOrDefault(slot, "");
        return new EquipmentDataResponse
        {
            equipedData = new EquipedData
            {
                equipedWeapon = Worn(EquipmentType.Weapon),
                equipedArmor = Worn(EquipmentType.Armor),
                equipedNecklace = Worn(EquipmentType.Necklace),
                equipedBelt = Worn(EquipmentType.Belt),
                equipedGloves = Worn(EquipmentType.Gloves),
                equipedShoes = Worn(EquipmentType.Shoes),
            },
            equipmentDatas = player.Gear.ConvertAll(Item),
            designs = [.. Rewards.Slots.Select(slot => new DesignData { type = slot, quantity = player.Designs.GetValueOrDefault(slot) })],
            gadgetSlots = new GadgetSlots
            {
                attack_1 = Part("attack_1"),
                attack_2 = Part("attack_2"),
                attack_3 = Part("attack_3"),
                defense_1 = Part("defense_1"),
                defense_2 = Part("defense_2"),
                defense_3 = Part("defense_3"),
            },
            materials = [.. Items.Materials.Where(row => player.Materials.GetValueOrDefault(row._id) > 0).Select(row => new MaterialData
            {
                id = row._id,
                type = row.itemType,
                rarity = row.itemCurrentRarity,
                quantity = player.Materials[row._id],
            })],
            gadgets = player.Gadgets.ConvertAll(Gadgets.View),
        };
    }
}
