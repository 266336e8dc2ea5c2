using System.Security.Cryptography;

namespace AshBastion.Game;

/// <summary>Files, and the colours of rarities.</summary>
public static class GameUtilities
{
    /// <summary>With all its parents.</summary>
    public static void CreateDir(string dir) => Directory.CreateDirectory(dir);

    /// <summary>A new file in place of an old one. Its folder may be missing.</summary>
    public static FileStream CreateFile(string filePath)
    {
        CreateDir(Path.GetDirectoryName(Path.GetFullPath(filePath))!);
        return new FileStream(filePath, FileMode.Create, FileAccess.Write, FileShare.Write, 2048);
    }

    /// <summary>Tells whether a file arrived whole. It is no protection against somebody who forges one.</summary>
    public static string CalculateMD5(string filePath)
    {
        using var file = File.OpenRead(filePath);
#pragma warning disable CA5351
        return Convert.ToHexStringLower(MD5.HashData(file));
#pragma warning restore CA5351
    }

    public static Color GetColorByRarity(Rarity rarity) => GameHelper.GetColorFromString(RarityLooks.Of(rarity).Light);

    public static string GetColorHexFromRarity(Rarity r) => RarityLooks.Of(r).Word;
}
