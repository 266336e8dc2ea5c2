using System.Globalization;

namespace AshBastion.Game;

public enum GraphicQuality
{
    Low = 0,
    Medium = 3,
    High = 5,
}

public static class UtilityGame
{
    public const int MaxStar = 15;
    public const int MaxEvolution = 3;
    public const int UpgradePerEvolution = 5;

    public static bool IsGamePause;

    /// <summary>The game's server does not answer.</summary>
    public static bool IsNoneConnectInternet => !Reachability.IsReachable;

    /// <summary>Reads a list such as "Resources:Gold:100~Artifact:7:1".</summary>
    public static List<Item> GetItemsFromString(string data) => [.. data.Split('~').Select(piece => new Item(piece))];

    const string CreatedPlayer = "dataCreatePlayerProtected";

    public static DataCreatePlayer LoadDataCreatePlayer() => Json.TryRead<DataCreatePlayer>(Preferences.GetString(CreatedPlayer)) ?? new();

    /// <summary>The caller saves the preferences.</summary>
    public static void SaveUserData(DataCreatePlayer userData) => Preferences.SetString(CreatedPlayer, Json.Write(userData));

    public static void PauseGame() => (Time.Scale, IsGamePause) = (0, true);

    public static void UnPauseGame() => (Time.Scale, IsGamePause) = (1, false);

    public static int GetStageId(int mapId, int stageId) => stageId + mapId * 1000;

    public static int GetEnemyID(int id) => id + 1000;

    public static string Format(string format, params object?[] args)
    {
        try
        {
            return string.Format(CultureInfo.InvariantCulture, format, args);
        }
        catch (Exception)
        {
            return "Error Content!";
        }
    }

    /// <summary>Short form of an amount: 9999, 12.3K, 1.2M. It is cut, not rounded, so that nobody sees more than he has.</summary>
    public static string ConvertKMT(double num) => num switch
    {
        < 1e4 => num.ToString(CultureInfo.InvariantCulture),
        < 1e6 => Short(num, 1e3, "K"),
        < 1e9 => Short(num, 1e6, "M"),
        < 1e12 => Short(num, 1e9, "B"),
        _ => Short(num, 1e12, "T"),
    };

    static string Short(double num, double unit, string suffix) =>
        (Math.Floor(num / (unit / 10)) / 10).ToString("0.#", CultureInfo.InvariantCulture) + suffix;

    /// <summary>Reads a date written as yyyyMMddHHmmss.</summary>
    public static DateTime ConvertStringTime(string time)
    {
        int Part(int from, int length) => int.Parse(time.AsSpan(from, length), CultureInfo.InvariantCulture);
        return new DateTime(Part(0, 4), Part(4, 2), Part(6, 2), Part(8, 2), Part(10, 2), Part(12, 2));
    }

    /// <summary>What a machine can surely show.</summary>
    public static GraphicQuality GetDefaultGraphicQuality() => GetDefaultGraphicQuality(Device.Cores, Device.MemoryMegabytes, Device.GraphicsName);

    public static GraphicQuality GetDefaultGraphicQuality(int cores, int megabytes, string graphics)
    {
        bool Has(params string[] models) => models.Any(graphics.Contains);
        if (cores < 8 || megabytes < 7000)
        {
            return GraphicQuality.Low;
        }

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
}
