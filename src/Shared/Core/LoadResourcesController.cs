/*
 * Turns ids, rarities and types into resource paths and hands out what lies there. The specific
 * loaders choose a folder and a file name and pass both to the generic Load, which asks Resources
 * for a path once and keeps the answer in resourceCache; LoadIconSkill alone goes to Resources
 * itself. Instance makes the controller when it is needed, and it outlives scene changes. After a
 * reset of the world the next use makes a new one with an empty cache. Callers must be ready for
 * null where a picture or template is missing.
 */
namespace AshBastion.Game;

/// <summary>
/// Each folder ends in a slash because Load joins it to the file name as it stands: "Weapons/" and
/// "Weapon_7" give "Weapons/Weapon_7". Capitals count in the cache key.
/// </summary>
public static class ResourcesFolderPath
{
    public const string FOLDER_WEAPONS = "Weapons/";
    public const string FOLDER_SKILLS = "Skills/";
    public const string FOLDER_EQUIPMENT_SKILLS = "EquipmentSkills/";
    public const string FOLDER_EQUIPMENT_BACKGROUND_RARITY = "Equipments/BackgroundRarity/";
    public const string FOLDER_TECHPART_BACKGROUND_RARITY = "Equipments/BackGroundTechPart/";
    public const string FOLDER_EQUIPMENT_BACKGROUNDLEVEL_RARITY = "Equipments/BackgroundLevelRarity/";
    public const string FOLDER_EQUIPMENT_BACKGROUNDTYPE_RARITY = "Equipments/BackgroundTypeRarity/";
    public const string FOLDER_DESIGN_ICON = "Equipments/DesignIcon/";
    public const string FOLDER_EQUIPMENT_ICON = "Equipments/Icon/";
    public const string FOLDER_CURRENCY_ICON = "Currency/";
    public const string FOLDER_KEY_ICON = "Key/";
    public const string FOLDER_TRIALS_ICON = "Trials/";
    public const string FOLDER_DIFFICULTY = "Difficulty/";
    public const string FOLDER_RESOURCES_PACK_ICON = "Shop/";
    public const string FOLDER_RESOURCES_MERGE = "IconMergeItem/";
    public const string FOLDER_RESOURCES_SOUND = "Sound/";
    public const string FOLDER_Excellent_Material_ICON = "Equipments/Material_Icon/Excellent/";
    public const string FOLDER_Epic_Material_ICON = "Equipments/Material_Icon/Epic/";
    public const string FOLDER_MAP_BUFF = "MapBuff/";
    public const string FOLDER_TECHPART_ICON = "Equipments/IconTechPart/";
    public const string FOLDER_TECHPART_RANDOM = "Equipments/RandomTechPart/";
    public const string FOLDER_EQUIPMENT_CHEST = "Equipments/Chest/";
}

/// <summary>Loads pictures, templates and data by id, rarity or type, and keeps what it has loaded, misses too.</summary>
public sealed class LoadResourcesController : Component
{
    /// <summary>The ids of single pieces of gear end below it.</summary>
    const int FirstBox = 2400000;

    static LoadResourcesController? _instance;

    /// <summary>
    /// Runs once, before the class is first used, so the handler is attached a single time however
    /// many controllers come and go.
    /// </summary>
    static LoadResourcesController() => World.WasReset += () => _instance = null;

    readonly Dictionary<string, object?> resourceCache = new(StringComparer.Ordinal);

    /// <summary>
    /// Alive() covers both no controller yet and one that was destroyed; either way a new one is
    /// made, with nothing cached.
    /// </summary>
    public static LoadResourcesController Instance =>
        _instance.Alive() ? _instance : _instance = new SceneObject("LoadResourcesController").Add<LoadResourcesController>();

    public override void OnCreated()
    {
        // The controller created last becomes the shared one, even if it did not come from
        // Instance.
        _instance = this;
        Object.KeepAcrossScenes();
    }

    /// <summary>
    /// The key leaves out T, so ask for a path with one type throughout: once it is held as a
    /// Sprite, a request for a Template at the same path gets null.
    /// </summary>
    public T? Load<T>(string path, string fileName) where T : class
    {
        string key = path + fileName;
        // A stored null counts as found too, so a missing file is asked for once only, and one
        // that turns up later stays unseen as long as this controller lives.
        if (!resourceCache.TryGetValue(key, out object? found))
        {
            resourceCache[key] = found = Resources.Load<T>(key);
        }

        return found as T;
    }

    // ---- battle ----

    public Template? LoadGunModelById(int id, bool isExcellent = false) =>
        Load<Template>(ResourcesFolderPath.FOLDER_WEAPONS, $"Weapon_{id}{(isExcellent ? "_excellent" : "")}");

    public Template? LoadPrefSkillByName(string name) => Load<Template>(ResourcesFolderPath.FOLDER_SKILLS, name);

    public Template? LoadPrefEquipmentSkillByName(string name) => Load<Template>(ResourcesFolderPath.FOLDER_EQUIPMENT_SKILLS, name);

    /// <summary>T is the difficulty modifier's class.</summary>
    public T? LoadDifficultyModifier<T>(int id) where T : class => Load<T>(ResourcesFolderPath.FOLDER_DIFFICULTY, $"{id}");

    public T? LoadMapBuffDefbuffModifier<T>(int id) where T : class => Load<T>(ResourcesFolderPath.FOLDER_MAP_BUFF, $"{id}");

    public SoundData? LoadSoundData() => Load<SoundData>("", "SoundData");

    // ---- icons ----

    public Sprite? LoadIconSkill(int id) => Resources.Load<Sprite>($"Icon/icon_skill_{id}");

    /// <summary>
    /// Named by the number behind the enum value: renumbering ResourceType would show other
    /// pictures.
    /// </summary>
    public Sprite? LoadIconCurrency(ResourceType type) => Load<Sprite>(ResourcesFolderPath.FOLDER_CURRENCY_ICON, $"{(int)type}");

    public Sprite? LoadIconResources(string fileName) => Load<Sprite>(ResourcesFolderPath.FOLDER_RESOURCES_PACK_ICON, fileName);

    public Sprite? LoadIconTrials(int stageId) => Load<Sprite>(ResourcesFolderPath.FOLDER_TRIALS_ICON, $"{stageId}");

    /// <summary>
    /// Takes the rank as it is, without GetIndexRarity: rank 5 needs a file Key/5 of its own.
    /// </summary>
    public Sprite? LoadIconKey(int rarity) => Load<Sprite>(ResourcesFolderPath.FOLDER_KEY_ICON, $"{rarity}");

    public Sprite? LoadIconMergeItem(string fileName) => Load<Sprite>(ResourcesFolderPath.FOLDER_RESOURCES_MERGE, fileName);

    public Sprite? LoadIconSound(string fileName) => Load<Sprite>(ResourcesFolderPath.FOLDER_RESOURCES_SOUND, "UI_icon_sound_" + fileName);

    public Sprite? LoadLiveOpsTokenIcon(int eventId) => Load<Sprite>("LiveOps/", $"IconLiveOps_{eventId}");

    public Sprite? LoadLiveOpsTicketIcon(int eventId) => Load<Sprite>("LiveOps/", $"TicketLiveOps_{eventId}");

    public Sprite? LoadLiveOpsEventIcon(int eventId) => Load<Sprite>("LiveOps/", $"icon_events_liveops_{eventId}");

    // ---- equipment ----

    /// <summary>Boxes of gear, and gear that is still to be drawn, have none.</summary>
    public Sprite? LoadIconEquipment(int id, int rarity) => id is <= 0 or >= FirstBox ? null : Load<Sprite>(ResourcesFolderPath.FOLDER_EQUIPMENT_ICON, $"Equipment_{id}_{(rarity > 3 ? 1 : 0)}");

    /// <summary>
    /// GetIndexRarity folds the ranks first: 5 and 6 load picture 4, 7 to 10 load picture 5, and 11
    /// loads 6.
    /// </summary>
    public Sprite? LoadIconBackgroundEquipment(int rarity) => Load<Sprite>(ResourcesFolderPath.FOLDER_EQUIPMENT_BACKGROUND_RARITY, $"{GetIndexRarity(rarity)}");

    public Sprite? LoadIconBackgroundTechPart(int rarity) => Load<Sprite>(ResourcesFolderPath.FOLDER_TECHPART_BACKGROUND_RARITY, $"{GetIndexRarity(rarity)}");

    public Sprite? LoadIconBackgroundTypeEquipment(int rarity) => Load<Sprite>(ResourcesFolderPath.FOLDER_EQUIPMENT_BACKGROUNDTYPE_RARITY, $"{GetIndexRarity(rarity)}");

    /// <summary>Only the ranks between two rarities have one.</summary>
    public Sprite? LoadIconBackgroundLevelEquipment(int rarity) => rarity switch
    {
        5 or 6 => Load<Sprite>(ResourcesFolderPath.FOLDER_EQUIPMENT_BACKGROUNDLEVEL_RARITY, "4"),
        8 or 9 or 10 => Load<Sprite>(ResourcesFolderPath.FOLDER_EQUIPMENT_BACKGROUNDLEVEL_RARITY, "5"),
        _ => null,
    };

    /// <summary>
    /// Goes with LoadIconBackgroundLevelEquipment, and both must list the same rarities: 9 puts "2"
    /// on picture 5, while 7 has neither picture nor text.
    /// </summary>
    public string LoadIconBackgroundLevelEquipmentText(int rarity) => rarity switch
    {
        5 or 8 => "1",
        6 or 9 => "2",
        10 => "3",
        _ => "",
    };

    public Sprite? LoadIconDesign(EquipmentType type) => LoadNewIconDesign(type);

    /// <summary>
    /// The subfolder comes in with the file name, so type 2 is read from
    /// Equipments/DesignIcon/NewDesignIcon/2.
    /// </summary>
    public Sprite? LoadNewIconDesign(EquipmentType type) => Load<Sprite>(ResourcesFolderPath.FOLDER_DESIGN_ICON, $"NewDesignIcon/{(int)type}");

    public Sprite? LoadIconMaterial_Excellent(EquipmentType type) => Load<Sprite>(ResourcesFolderPath.FOLDER_Excellent_Material_ICON, $"{(int)type}");

    public Sprite? LoadIconMaterial_Epic(EquipmentType type) => Load<Sprite>(ResourcesFolderPath.FOLDER_Epic_Material_ICON, $"{(int)type}");

    public Sprite? LoadIconMaterial_Background_Excellent() => Load<Sprite>(ResourcesFolderPath.FOLDER_Excellent_Material_ICON, "bg");

    public Sprite? LoadIconMaterial_Background_Epic() => Load<Sprite>(ResourcesFolderPath.FOLDER_Epic_Material_ICON, "bg");

    public Sprite? LoadIconTechPart(string fileName, int currentRarity)
    {
        // The file number runs one behind from rarity 2 on, since 1 and 2 share a picture: rarity
        // 4 asks for a name ending in _3. Values outside 1 to 4 get _0.
        int picture = currentRarity switch { 1 or 2 => 1, 3 => 2, 4 => 3, _ => 0 };
        return Load<Sprite>(ResourcesFolderPath.FOLDER_TECHPART_ICON, $"{fileName}_{picture}");
    }

    public Sprite? LoadRandomTechPart(string fileName) => Load<Sprite>(ResourcesFolderPath.FOLDER_TECHPART_RANDOM, fileName);

    public Sprite? LoadChest(string fileName) => Load<Sprite>(ResourcesFolderPath.FOLDER_EQUIPMENT_CHEST, fileName);

    /// <summary>The ranks of a rarity share its art.</summary>
    public static int GetIndexRarity(int rarity) => rarity switch
    {
        5 or 6 => 4,
        >= 7 and <= 10 => 5,
        11 => 6,
        _ => rarity,
    };
}
