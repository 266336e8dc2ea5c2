using System.Globalization;
using System.Text.Json;

namespace AshBastion.Game;

// Numbers, texts, lists and copies.

public static partial class UtilityGame
{
    public const int MaxStar = 15;
    public const int MaxEvolution = 3;
    public const int UpgradePerEvolution = 5;

    /// <summary>Short form of an amount: 9999, 12.3K, 1.2M. It is cut, not rounded, so that nobody sees more than he has.</summary>
    public static string ConvertKMT(double num) => num switch
    {
        >= 0 and < 1e4 when num == (int)num => counted[(int)num],
        < 1e4 => num.ToString(CultureInfo.InvariantCulture),
        < 1e6 => Short(num, 1e3, "K"),
        < 1e9 => Short(num, 1e6, "M"),
        < 1e12 => Short(num, 1e9, "B"),
        _ => Short(num, 1e12, "T"),
    };

    /// <summary>A battle counts its kills and coins through them again and again.</summary>
    static readonly string[] counted = [.. Enumerable.Range(0, 10000).Select(static n => n.ToString(CultureInfo.InvariantCulture))];
    static (double Cut, string Suffix, char Point, string Text) last;

    static string Short(double num, double unit, string suffix)
    {
        double cut = Math.Floor(num / (unit / 10));
        char point = LocalizationSystem.NumberSigns.Point;
        if (last.Cut != cut || last.Suffix != suffix || last.Point != point)
        {
            last = (cut, suffix, point, (cut / 10).ToString("0.#", CultureInfo.InvariantCulture).Replace('.', point) + suffix);
        }
        return last.Text;
    }
}

public static partial class GameHelper
{
    /// <summary>A deep copy of what is written as JSON.</summary>
    public static T Clone<T>(T source) where T : notnull =>
        (T)JsonSerializer.Deserialize(JsonSerializer.Serialize(source, source.GetType(), Json.Options), source.GetType(), Json.Options)!;
}

public static partial class Extensions
{
    /// <summary>Replaces the first element equal to <paramref name="oldValue"/>; gives its index, or -1.</summary>
    public static int Replace<T>(this IList<T> source, T oldValue, T newValue)
    {
        ArgumentNullException.ThrowIfNull(source);
        int index = source.IndexOf(oldValue);
        if (index >= 0)
        {
            source[index] = newValue;
        }

        return index;
    }
}
