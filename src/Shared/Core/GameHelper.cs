using System.Globalization;
using System.Text.Json;

namespace AshBastion.Game;

public static partial class GameHelper
{
    // ---- dates ----

    public static DateTime UnixTimeToDateTime(long unixtime) => DateTimeOffset.FromUnixTimeSeconds(unixtime).UtcDateTime;

    public static DateTime StartOfDay(DateTime date) => date.Date;

    /// <summary>Reads dates such as "2030-01-31 23_59_50".</summary>
    public static DateTime ConvertStringToDateTime(string s) => DateTime.Parse(s.Replace('-', '/').Replace('_', ':'), CultureInfo.InvariantCulture);

    // ---- texts ----

    /// <summary>The two largest units of a duration: "03d 04h", "01h 00m", "59m 59s".</summary>
    public static string ConvertTimeToStringFormat(TimeSpan t) =>
        t.Days > 0 ? Texts.Say($"{t.Days:D2}d {t.Hours:D2}h")
        : t.Hours > 0 ? Texts.Say($"{t.Hours:D2}h {t.Minutes:D2}m")
        : Texts.Say($"{t.Minutes:D2}m {t.Seconds:D2}s");

    public static string Truncate(string value, int maxChars) => value.Length > maxChars ? value[..maxChars] + "..." : value;

    // ---- numbers and colours ----

    /// <summary>Halves go to the even neighbour.</summary>
    public static float Round(float value, int digits)
    {
        float factor = MathF.Pow(10, digits);
        return MathF.Round(value * factor) / factor;
    }

    /// <summary>"#RRGGBB", "#RRGGBBAA" or a colour's name; see-through black for anything else.</summary>
    public static Color GetColorFromString(string hex)
    {
        if (hex.StartsWith('#'))
        {
            string digits = hex.Length == 7 ? hex[1..] + "FF" : hex[1..];
            if (digits.Length != 8 || !uint.TryParse(digits, NumberStyles.AllowHexSpecifier, CultureInfo.InvariantCulture, out uint rgba))
            {
                return default;
            }

            return new Color((byte)(rgba >> 24), (byte)(rgba >> 16), (byte)(rgba >> 8), (byte)rgba);
        }
        var named = System.Drawing.Color.FromName(hex);
        return named.IsKnownColor && !named.IsSystemColor ? new Color(named.R, named.G, named.B, named.A) : default;
    }

    // ---- copies and enumerations ----

    /// <summary>A deep copy of what is written as JSON.</summary>
    public static T Clone<T>(T source) where T : notnull =>
        (T)JsonSerializer.Deserialize(JsonSerializer.Serialize(source, source.GetType(), Json.Options), source.GetType(), Json.Options)!;

    /// <summary>A new list of the same elements.</summary>
    public static List<T> Clone<T>(List<T> oldList)
    {
        var copy = new List<T>(oldList.Capacity);
        copy.AddRange(oldList);
        return copy;
    }

    public static int GetEnumIndex<T>(T e) where T : struct, Enum => Array.IndexOf(Enum.GetValues<T>(), e);

    /// <param name="e">Any value of the enumeration.</param>
    public static T GetEnumByIndex<T>(T e, int index) where T : struct, Enum => Enum.GetValues<T>()[index];

    public static T ParseEnum<T>(string value) where T : struct, Enum => Enum.Parse<T>(value, ignoreCase: true);

    /// <summary>Like <see cref="Extensions.StartDelayMethod"/>, but silent when there is nothing to call.</summary>
    public static void StartDelayMethod(Component mono, float time, Action? callback) => mono.StartRoutine(Extensions.Delay(time, callback ?? (() => { })));
}

public static partial class GameUtilities
{
    /// <summary>What a rarity looks like on plates, cards and in light.</summary>
    public static Color GetColorByRarity(Rarity rarity) => GameHelper.GetColorFromString(rarity switch
    {
        Rarity.Normal => "#7c8099",
        Rarity.Good => "#5de825",
        Rarity.Better => "#33a7fe",
        Rarity.Excellent or Rarity.Excellent_1 or Rarity.Excellent_2 => "#bf27e6",
        Rarity.Epic or Rarity.Epic_1 or Rarity.Epic_2 or Rarity.Epic_3 => "#ffcf1b",
        Rarity.Legend => "#fd3d5e",
        _ => "#674EA7",
    });

    /// <summary>Within texts, where the ranks between two rarities have no colour of their own.</summary>
    public static string GetColorHexFromRarity(Rarity r) => (int)r switch
    {
        1 => "#AAAEBA",
        2 => "#4EDD29",
        3 => "#329BFE",
        4 => "#A21EC8",
        7 => "#FFBC17",
        11 => "#F71B44",
        _ => "#FFFFFF",
    };
}
