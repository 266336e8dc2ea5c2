/*
 * Fills the game's static data with an invented player and shows the equipment and talent screens
 * from it. MakeLobby writes GameDataManager and makes a sleeping TitleScreenController; SampleItem
 * and SampleRow supply its items and talent rows. A page builder calls MakeLobby first, then hangs
 * its panels on the lobby that comes back, and shows the main panel last.
 */
namespace AshBastion.Game;

/// <summary>Screens of the lobby with a made-up player, without the lobby and its server.</summary>
public static partial class Gallery
{
    /// <summary>
    /// Runs parallel to kinds: the same index gives an item's id and its type, so both lists must
    /// keep the same length and order.
    /// </summary>
    static readonly int[] items = [1110000, 2110000, 2130000, 2120000, 2140000, 2150000, 1110002, 2130003, 2140002, 2110003, 2150001, 1110009, 2120002, 2110004, 1110001];
    static readonly EquipmentType[] kinds =
    [
        EquipmentType.Weapon, EquipmentType.Necklace, EquipmentType.Armor, EquipmentType.Gloves, EquipmentType.Belt, EquipmentType.Shoes, EquipmentType.Weapon,
        EquipmentType.Armor, EquipmentType.Belt, EquipmentType.Necklace, EquipmentType.Shoes, EquipmentType.Weapon, EquipmentType.Gloves, EquipmentType.Necklace, EquipmentType.Weapon,
    ];

    public static TitleScreenController MakeLobby()
    {
        // Each visit to a lobby page comes through here, so the template is added only while it is
        // missing.
        if (!Templates.Has("Managers/GameDataManager"))
        {
            Templates.Add("Managers/GameDataManager", o => o.Add(new GameDataManager()));
        }
        // Character and talents are kept if something has set them already, while LoginData below
        // is replaced at each call, so a page starts again from the same gold and items.
        GameDataManager.character ??= new Character { baseStats = new BaseStats { attack = 20, hp = 200 } };
        GameDataManager.evolveTalent ??= new EvolveTalentConfig { bonusStats = [.. Enumerable.Range(1, 12).Select(SampleRow)] };
        // The equipped ids are the dataId strings of SampleItem, and each has to point at an item
        // of its slot: "2" is the third entry of items and kinds, an armor. Shoes are left
        // unequipped.
        GameDataManager.LoginData = new LoginData
        {
            level = 9,
            gold = 86200,
            dna = 25,
            evolve = new Evolve { currentEvolveID = 8, currentLevelEvolve = 3, currentKeyEvolveID = 1, bonusStatsData = [new() { value = 120 }, new() { value = 30 }] },
            equipmentDataResponse = new EquipmentDataResponse
            {
                equipedData = new EquipedData { equipedWeapon = "0", equipedArmor = "2", equipedNecklace = "1", equipedBelt = "4", equipedGloves = "3" },
                equipmentDatas = [.. Enumerable.Range(0, 38).Select(SampleItem)],
                designs = [.. Enumerable.Range(0, 6).Select(i => new DesignData { type = (EquipmentType)i, quantity = 12 * i })],
                materials = [new() { id = 1, type = EquipmentType.Weapon, rarity = Rarity.Excellent, quantity = 2 }, new() { id = 2, type = EquipmentType.Belt, rarity = Rarity.Epic, quantity = 1 }],
                gadgets = [],
            },
        };
        // Asleep: it only holds the screens, and asks no server.
        return TitleScreenController.instance = new SceneObject("Lobby", active: false).Add<TitleScreenController>();
    }

    /// <summary>
    /// Items 0 to 5 get rarities 10 down to 5 and levels 24 down to 19. From 6 on, whole-number
    /// division spreads the rarities: item 6 gives 11 - 66 / 38 = 10, item 37 gives 11 - 407 / 38 =
    /// 1.
    /// </summary>
    static EquipmentData SampleItem(int i) => new()
    {
        dataId = i.ToString(),
        equipmentId = items[i % items.Length],
        equipmentType = kinds[i % items.Length],
        name = "Road Warden's Coat",
        description = "Worn by those who came back.",
        currentRarity = (Rarity)(i < 6 ? 10 - i : 11 - i * 11 / 38),
        currentLevel = i < 6 ? 24 - i : i % 9 + 1,
        maxLevel = 40,
        isSupper = i % 7 == 0,
        baseDatas = [new() { type = i % 2 == 0 ? StatType.BulletDamage : StatType.MaxHP, value = 120 }],
        levelBonus = [],
        effectBonus = [],
        levelUpPrice = [new() { type = ResourceType.Gold, value = 1500 }, new() { type = ResourceType.Design, value = 20 }],
        levelDownReward = [new() { type = ResourceType.Gold, value = 12000 }, new() { type = ResourceType.Design, value = 44 }],
        equipmentEffectDescriptions =
        [
            "Attack +10%", "A hit on an enemy below half of its hit points does 20% more damage", "Armor +5",
            "Once in a battle you stand up again with a third of your hit points", "Every tenth kill heals 2% of your hit points",
        ],
    };

    /// <summary>
    /// Numbers the talents without gaps, three to a row: row 1 has 1 to 3, row 3 has 7 to 9, so the
    /// player's currentEvolveID of 8 lies in row 3. Rows 3, 7 and 11 also carry a key talent,
    /// numbered 1 to 3; elsewhere keyEvolve is null.
    /// </summary>
    static BonusStats SampleRow(int row) => new()
    {
        level = row,
        bonusStat = [.. Enumerable.Range(0, 3).Select(i => new BonusStat { evolveID = row * 3 - 2 + i, statType = (StatTypeTalent)((row + i) % 4), bonusValue = 5, cost = new costTalent { value = 500 * row } })],
        keyEvolve = row % 4 != 3 ? null! : new KeyEvolve { keyEvoID = row / 4 + 1, name = row == 3 ? "Rooster" : row == 7 ? "Fox" : "Hare", cost = new costTalent { value = 10 * row }, mechanics = "Speed +25%", description = "The dead are slow. Keep it that way." },
    };

    static void BuildEquipment(Element page)
    {
        var lobby = MakeLobby();
        // The page begins 160 below the top of the canvas, so 800 here is 960 there, and the group
        // covers the whole 1080 x 1920.
        var screen = page.Group(540, 800, 1080, 1920);
        lobby.equipmentPanel = screen.Panel<EquipmentPanel>();
        lobby.equipmentLevelUpPopup = screen.Panel<EquipmentLevelUpPopup>();
        lobby.restoreEquipmentPopup = screen.Panel<RestoreEquipmentPopup>();
        lobby.equipmentPanel.Show();
    }

    static void BuildTalents(Element page)
    {
        var lobby = MakeLobby();
        lobby.talentPanel = page.Group(540, 800, 1080, 1920).Panel<TalentPanel>();
        lobby.talentPanel.Show();
    }
}
