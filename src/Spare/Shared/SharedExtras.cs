/*
 * Adds helpers to the file, art, reminder, report, store and language classes. Most pass straight
 * on to the class they extend, and the only data kept here is the fixed list of languages.
 * Reminders go through two delegates of NotificationScript: Withdraw for those still planned,
 * Dismiss for those on display. Where a delegate is not set, the call does nothing.
 */
using System.Security.Cryptography;

namespace AshBastion.Game;

/// <summary>One that a system may speak.</summary>
public sealed record Language(string prefix, string name, string systemLanguage);

/// <summary>What files, settings, sound and statistics can do besides, and nobody asks of them.</summary>
public static class SharedExtras
{
    extension(GameUtilities)
    {
        /// <summary>With all its parents.</summary>
        public static void CreateDir(string dir) => Directory.CreateDirectory(dir);

        /// <summary>A new file in place of an old one. Its folder may be missing.</summary>
        public static FileStream CreateFile(string filePath)
        {
            // The full path is needed for a bare name such as "a.txt", whose folder part is empty
            // and would be refused by CreateDirectory.
            GameUtilities.CreateDir(Path.GetDirectoryName(Path.GetFullPath(filePath))!);
            // An existing file is emptied at once. Others may open it for writing meanwhile, but
            // not for reading. The caller owns the stream and must dispose of it.
            return new FileStream(filePath, FileMode.Create, FileAccess.Write, FileShare.Write, 2048);
        }

        /// <summary>Tells whether a file arrived whole. It is no protection against somebody who forges one.</summary>
        public static string CalculateMD5(string filePath)
        {
            using var file = File.OpenRead(filePath);
#pragma warning disable CA5351
            // Gives 32 hex digits in small letters; comparing with a sum in capitals must ignore
            // case.
            return Convert.ToHexStringLower(MD5.HashData(file));
#pragma warning restore CA5351
        }

        public static string GetColorHexFromRarity(Rarity r) => RarityLooks.Of(r).Word;
    }

    /// <summary>
    /// Each builds an asset name and loads it from a fixed folder. The result may be null, so
    /// callers have to check it.
    /// </summary>
    extension(LoadResourcesController art)
    {
        public Template? LoadGunProjectileById(int id) => art.Load<Template>(ResourcesFolderPath.FOLDER_WEAPONS, $"WeaponProjectile_{id}");

        public Sprite? LoadGunInGameExcellent(int id) => art.Load<Sprite>(ResourcesFolderPath.FOLDER_WEAPON_EXCELLENT_SPRITE, $"{id}");

        // At least two digits: 7 asks for "skinCard_07", 123 for "skinCard_123".
        public Sprite? LoadSpriteSkin(int id) => art.Load<Sprite>(ResourcesFolderPath.FOLDER_SKIN, $"skinCard_{id:D2}");

        public Sprite? LoadIconCRM(string fileName) => art.Load<Sprite>(ResourcesFolderPath.CRM_ASSET, fileName);
    }

    extension(ResourcesFolderPath)
    {
        public static string FOLDER_SKIN => "Textures/Skins/";
        public static string FOLDER_WEAPON_EXCELLENT_SPRITE => "Weapons/SpriteWeaponExcellent/";
        public static string CRM_ASSET => "CRMAsset/";
    }

    /// <summary>
    /// The receiver only makes the call short and is not passed on. Keep the handler, because
    /// RemoveObserver needs it.
    /// </summary>
    public static void AddObserver(this object _, NotificationHandler handler, string notificationName, object? sender) =>
        NotificationCenter.instance.AddObserver(handler, notificationName, sender);

    public static void RemoveObserver(this object _, NotificationHandler handler, string notificationName, object? sender) =>
        NotificationCenter.instance.RemoveObserver(handler, notificationName, sender);

    public static string GetClassName<T>(this PersistentSingleton<T> manager) where T : PersistentSingleton<T>, new() => manager.className;

    public static float Bvalue(this StatMod stat) => stat.baseValue;

    public static float Tvalue(this StatMod stat) => stat.talentTree;

    // ---- reminders, statistics ----

    public static void SetNotificationFullEnergy(this NotificationScript _, long time) => NotificationScript.Plan(NotificationID.FullEnergy, time);

    public static void SetNotificationServerLaunchChallenge(this NotificationScript _, long time) => NotificationScript.Plan(NotificationID.ServerLaunch, time);

    public static void SetNotificationMaxPatrol(this NotificationScript _, long time) => NotificationScript.Plan(NotificationID.MaxPatrol, time);

    /// <summary>
    /// Goes through all the values of the enum, planned or not, so a new NotificationID is covered
    /// without a change here.
    /// </summary>
    public static void CancelAllScheduledNotifications(this NotificationScript _) =>
        Array.ForEach(Enum.GetValues<NotificationID>(), static id => NotificationScript.Withdraw?.Invoke((int)id));

    public static void CancelAllDisplayedNotifications(this NotificationScript _) =>
        Array.ForEach(Enum.GetValues<NotificationID>(), static id => NotificationScript.Dismiss?.Invoke((int)id));

    /// <summary>In spite of its name only the three that are set above.</summary>
    public static void CancelAllNotifications(this NotificationScript _)
    {
        Cancel(NotificationID.FullEnergy);
        Cancel(NotificationID.MaxPatrol);
        Cancel(NotificationID.ServerLaunch);
    }

    /// <summary>The one by which the player came back.</summary>
    public static void CancelLastNotifications(this NotificationScript _)
    {
        // Zero stands for no reminder. The id is not cleared afterwards, so a second call cancels
        // the same one again.
        if (NotificationScript.lastPNID != 0)
        {
            Cancel((NotificationID)NotificationScript.lastPNID);
            Log.Info($"ash: Cancel Last: {NotificationScript.lastPNID}");
        }
    }

    /// <summary>Whether it waits or is shown.</summary>
    static void Cancel(NotificationID id)
    {
        // Calls both because the state of the reminder is not known here.
        NotificationScript.Withdraw?.Invoke((int)id);
        NotificationScript.Dismiss?.Invoke((int)id);
    }

    /// <summary>
    /// LogEvent removes blanks inside words too: "gold pack" becomes "goldpack". The keys "a b" and
    /// "ab" therefore end up as the same name.
    /// </summary>
    extension(AnalyticsTracking)
    {
        public static void Track_Spend_Resource(string itemId, ResourceType type, int value, string package) =>
            AnalyticsTracking.TrackResource("spend_resource", itemId, type, value, package);

        /// <summary>All as text, and without blanks.</summary>
        public static void LogEvent(string name, Dictionary<string, string> parameters) =>
            AnalyticsTracking.LogEvent(name, [.. parameters.Select(static p => (p.Key.Replace(" ", ""), (object?)p.Value.Replace(" ", "")))]);
    }

    extension(PellowTracking)
    {
        public static void Track_Client_My_Bag(List<BaseRewardData> inventory)
        {
            // The same bag goes to two services: here as one field holding the whole list, below
            // as one parameter per entry, named by its item id.
            PellowTracking.Begin("client_my_bag").AddRecord("inventory", inventory).SendAlone();
            AnalyticsTracking.LogEvent("client_my_bag", [.. inventory.Select(entry => (entry.itemId.ToString(), (object?)entry.value))]);
        }
    }

    extension(PellowTracking tracking)
    {
        // Worked out anew at each reading: true once all seven texts are filled. It says nothing
        // about whether the service can be reached or accepts the keys.
        public bool IsInit => ((string[])
        [
            tracking.AccessKey, tracking.SecretKey, tracking.AddressFull, tracking.AppName, tracking.Environment, tracking.AddressHost, tracking.AddressEnd,
        ]).All(text => text.Length > 0);
    }

    // ---- the store ----

    /// <summary>Only writes to the log: every pack is used up when it is granted. <see cref="IAPManager.RestorePurchase"/> delivers what was cut off.</summary>
    public static void RestorePurchases(this IAPManager store)
    {
        // Tested first, so a store that is not ready gives this message on macOS as well.
        if (!store.IsInitialized)
        {
            Log.Info("RestorePurchases FAIL. Not initialized.");
        }
        else if (OperatingSystem.IsMacOS())
        {
            Log.Info("RestorePurchases started ...");
        }
        else
        {
            Log.Info("RestorePurchases FAIL. Not supported on this platform. Current = " + Environment.OSVersion.Platform);
        }
    }

    // ---- sound, languages ----

    public static void ReloadData(this SoundData _) { }

    /// <summary>
    /// Each entry has a short code, the name to show and the system's English name. Codes such as
    /// "sp" and "zhcn" are not the standard ones, so do not hand them to CultureInfo.
    /// </summary>
    static readonly Language[] systemLanguages =
    [
        new("en", "English", "English"),
        new("fr", "Français", "French"),
        new("ja", "日本語", "Japanese"),
        new("ko", "한국어", "Korean"),
        new("zhcn", "简体中文", "ChineseSimplified"),
        new("zhtw", "繁體中文", "ChineseTraditional"),
        new("ru", "Русский", "Russian"),
        new("pt", "Português", "Portuguese"),
        new("id", "Indonesia", "Indonesian"),
        new("sp", "Español", "Spanish"),
        new("vi", "Tiếng Việt", "Vietnamese"),
        new("th", "ไทย", "Thai"),
    ];

    extension(LocalizationSystem)
    {
        // Hands out the array itself; a caller that writes to it changes the list for everyone.
        public static Language[] SystemLanguages => systemLanguages;

        /// <summary>The English texts by their keys.</summary>
        public static Dictionary<string, string> GetDictionaryForEditor()
        {
            // The texts are read only after Init, so the first caller may have to wait for it.
            if (!LocalizationSystem.isInit)
            {
                LocalizationSystem.Init();
            }
            // Relies on English standing first in localized; another order there would return
            // another language without an error.
            return LocalizationSystem.localized[0];
        }
    }
}
