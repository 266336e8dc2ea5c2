/*
 * Defines the player record kept on this device and stores it as JSON under one preferences key.
 * LoadDataCreatePlayer parses that text or falls back to a new record, whose field initialisers
 * are then the defaults, among them a graphic quality graded from the machine. SaveUserData
 * replaces the stored text with the whole record. The same static class grades hardware and splits
 * item lists.
 */
using System.Text.Json.Serialization;

namespace AshBastion.Game;

public sealed class TimeInGame
{
    public int Day, Month, Year, Minutes, Hours, Second;
}

/// <summary>The record of a player that was made on this device.</summary>
public sealed class DataCreatePlayer
{
    public string userId = "";
    public long createdTimestamp;
    public TimeInGame lastTimeLogin = new();
    public int interstitialAds;
    public int numberAds;
    public int fakeWorldComplete = 1;
    public int fakeStageComplete = 1;
    public int testSegment = -1;
    public GraphicQuality graphicQuality = UtilityGame.GetDefaultGraphicQuality();
    public bool isJoineddrx;
    public string email = "";
    public bool isLogOut = true;
    public bool isPlayAsGuess;
    public Inventory inventoryNew = new();

    /// <summary>
    /// These properties share their storage with the fields above, so JsonIgnore keeps the
    /// serializer from handling the same value under a second name.
    /// </summary>
    [JsonIgnore] public Inventory Inventory { get => inventoryNew; set => inventoryNew = value; }
    [JsonIgnore] public long CreatedTimestamp { get => createdTimestamp; set => createdTimestamp = value; }
    [JsonIgnore] public int NumberAds { get => numberAds; set => numberAds = value; }
    [JsonIgnore] public int InterstititialAdsCount { get => interstitialAds; set => interstitialAds = value; }
    [JsonIgnore] public GraphicQuality GraphicQuality { get => graphicQuality; set => graphicQuality = value; }
}

public enum GraphicQuality
{
    Low = 0,
    Medium = 3,
    High = 5,
}

public static class CreatedPlayers
{
    const string CreatedPlayer = "dataCreatePlayerProtected";

    extension(UtilityGame)
    {
        // A null from TryRead turns into a fresh record, so the caller never gets null.
        public static DataCreatePlayer LoadDataCreatePlayer() => Json.TryRead<DataCreatePlayer>(Preferences.GetString(CreatedPlayer)) ?? new();

        /// <summary>The caller saves the preferences.</summary>
        public static void SaveUserData(DataCreatePlayer userData) => Preferences.SetString(CreatedPlayer, Json.Write(userData));

        /// <summary>What a machine can surely show.</summary>
        public static GraphicQuality GetDefaultGraphicQuality() => GetDefaultGraphicQuality(Environment.ProcessorCount, (int)(GC.GetGCMemoryInfo().TotalAvailableMemoryBytes >> 20), Device.GraphicsName);

        public static GraphicQuality GetDefaultGraphicQuality(int cores, int megabytes, string graphics)
        {
            bool Has(params string[] models) => models.Any(graphics.Contains);
            // This check outranks the graphics name: 6 cores with an Adreno 650 still give Low.
            if (cores < 8 || megabytes < 7000)
            {
                return GraphicQuality.Low;
            }

            // Names match by case-sensitive substring, best group first. With 8 cores and 8000
            // megabytes, "Adreno (TM) 619" misses the High list, hits "619" and gives Medium; a
            // model in neither list gives Low.
            if (Has("Adreno"))
            {
                return Has("660", "650", "640", "630") ? GraphicQuality.High
                    : Has("620", "618", "619", "612", "540") ? GraphicQuality.Medium : GraphicQuality.Low;
            }
            if (Has("Mali"))
            {
                return Has("G78", "G77", "G76") ? GraphicQuality.High : Has("G72", "G57", "G52") ? GraphicQuality.Medium : GraphicQuality.Low;
            }

            return GraphicQuality.Low;
        }

        /// <summary>Reads a list such as "Resources:Gold:100~Artifact:7:1".</summary>
        public static List<Item> GetItemsFromString(string data) => [.. data.Split('~').Select(piece => new Item(piece))];
    }
}
