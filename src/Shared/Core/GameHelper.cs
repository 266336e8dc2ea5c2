using System.Globalization;
using System.Text.Json;

namespace AshBastion.Game;

/// <summary>Durations as texts, colours from texts, copies of records.</summary>
public static class GameHelper
{
    /// <summary>The two largest units of a duration: "03d 04h", "01h 00m", "59m 59s".</summary>
    public static string ConvertTimeToStringFormat(TimeSpan t) =>
        t.Days > 0 ? Texts.Say($"{t.Days:D2}d {t.Hours:D2}h")
        : t.Hours > 0 ? Texts.Say($"{t.Hours:D2}h {t.Minutes:D2}m")
        : Texts.Say($"{t.Minutes:D2}m {t.Seconds:D2}s");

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

    /// <summary>A deep copy of what is written as JSON.</summary>
    public static T Clone<T>(T source) where T : notnull =>
        (T)JsonSerializer.Deserialize(JsonSerializer.Serialize(source, source.GetType(), Json.Options), source.GetType(), Json.Options)!;

    public static void DeleteDestroyImmediateAllChilds(SceneObject t)
    {
        while (t.Children.Count > 0)
        {
            t.Children[0].DestroyNow();
        }
    }
}
