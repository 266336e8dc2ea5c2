using System.Globalization;

namespace AshBastion.Game;

/// <summary>Amounts as players read them, and whether the server is there.</summary>
public static class UtilityGame
{
    public const int MaxStar = 15;
    public const int MaxEvolution = 3;
    public const int UpgradePerEvolution = 5;

    /// <summary>Short form of an amount: 9999, 12.3K, 1.2M. It is cut, not rounded, so that nobody sees more than he has.</summary>
    public static string ConvertKMT(double num) => num switch
    {
        >= 0 and < 1e4 when num == (int)num => Whole((int)num),
        < 1e4 => num.ToString(CultureInfo.InvariantCulture),
        < 1e6 => Short(num, 1e3, "K"),
        < 1e9 => Short(num, 1e6, "M"),
        < 1e12 => Short(num, 1e9, "B"),
        _ => Short(num, 1e12, "T"),
    };

    /// <summary>Small ones are made once: a battle counts its kills, coins and damage through them again and again.</summary>
    public static string Whole(int number) => (uint)number < (uint)counted.Length ? counted[number] : number.ToString(CultureInfo.InvariantCulture);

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

    /// <summary>The game's server does not answer.</summary>
    public static bool IsNoneConnectInternet => !Reachability.IsReachable;
}
