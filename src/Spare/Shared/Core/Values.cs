/*
 * Offers small helpers for vectors, lists, ids, text and enumerations. They keep no state;
 * ReplaceAll changes the list it is given, while the others return a result.
 */
using System.Globalization;

namespace AshBastion.Game;

public static class Vector2Extension
{
    /// <summary>Counter-clockwise for positive degrees.</summary>
    public static Vector2 Rotate(this Vector2 v, float degrees) => v.Rotated(degrees);
}

public sealed class Grid
{
    public int row, column, distanceBetween;
}

public static partial class ExtensionsExtras
{
    public static void ReplaceAll<T>(this IList<T> source, T oldValue, T newValue)
    {
        ArgumentNullException.ThrowIfNull(source);
        for (int i = 0; i < source.Count; i++)
        {
            if (EqualityComparer<T>.Default.Equals(source[i], oldValue))
            {
                source[i] = newValue;
            }
        }
    }

    public static IEnumerable<T> Replace<T>(this IEnumerable<T> source, T oldValue, T newValue)
    {
        ArgumentNullException.ThrowIfNull(source);
        // Runs as the result is enumerated, and again on each enumeration, and leaves source as it
        // is. The null check above happens at the call itself.
        return source.Select(x => EqualityComparer<T>.Default.Equals(x, oldValue) ? newValue : x);
    }
}

public static partial class UtilityGameExtras
{
    extension(UtilityGame)
    {
        // Map 3 and stage 7 give 3007. Ids stay distinct only while stageId lies between 0 and
        // 999.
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
                // A bad placeholder or a null format ends here, so the caller gets this text
                // instead of an exception.
                return "Error Content!";
            }
        }
    }
}

public static partial class GameHelperExtras
{
    extension(GameHelper)
    {
        // The dots come on top of maxChars: "abcdef" cut at 3 gives "abc...", six characters.
        public static string Truncate(string value, int maxChars) => value.Length > maxChars ? value[..maxChars] + "..." : value;

        /// <summary>Halves go to the even neighbour.</summary>
        public static float Round(float value, int digits)
        {
            float factor = MathF.Pow(10, digits);
            // 0.125 at two digits: 12.5 rounds to 12, which gives 0.12.
            return MathF.Round(value * factor) / factor;
        }

        /// <summary>A new list of the same elements.</summary>
        public static List<T> Clone<T>(List<T> oldList)
        {
            var copy = new List<T>(oldList.Capacity);
            copy.AddRange(oldList);
            return copy;
        }

        // The position among the values, not the underlying number: in an enumeration of 10 and
        // 20, the value 20 has index 1. An undeclared value gives -1.
        public static int GetEnumIndex<T>(T e) where T : struct, Enum => Array.IndexOf(Enum.GetValues<T>(), e);

        /// <param name="e">Any value of the enumeration.</param>
        public static T GetEnumByIndex<T>(T e, int index) where T : struct, Enum => Enum.GetValues<T>()[index];

        public static T ParseEnum<T>(string value) where T : struct, Enum => Enum.Parse<T>(value, ignoreCase: true);
    }
}
