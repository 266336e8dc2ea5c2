using System.Security.Cryptography;
using System.Text;

namespace AshBastion.Game;

/// <summary>
/// Hides credentials from whoever reads or copies the preferences, with a key file of its own, which on Linux and macOS only
/// the user can read. On Windows his folder is closed to others anyway.
/// </summary>
static class Protection
{
    const string Mark = "protected:";
    const int NonceSize = 12, TagSize = 16;

    public static string Hide(string secret)
    {
        if (secret.Length == 0)
        {
            return "";
        }
        byte[] plain = Encoding.UTF8.GetBytes(secret);
        try
        {
            return Mark + Convert.ToBase64String(Encrypt(plain));
        }
        catch (Exception e) when (e is IOException or UnauthorizedAccessException or CryptographicException)
        {
            return "";      // no room for the key: better no stored credentials than open ones
        }
    }

    /// <summary>Empty when it was hidden by somebody else. What was never hidden comes back as it is.</summary>
    public static string Reveal(string stored)
    {
        if (!stored.StartsWith(Mark, StringComparison.Ordinal))
        {
            return stored;
        }
        try
        {
            byte[] hidden = Convert.FromBase64String(stored[Mark.Length..]);
            return Encoding.UTF8.GetString(Decrypt(hidden));
        }
        catch (Exception e) when (e is CryptographicException or FormatException or ArgumentException or IOException or UnauthorizedAccessException)
        {
            return "";
        }
    }

    static byte[] Encrypt(byte[] plain)
    {
        var result = new byte[NonceSize + TagSize + plain.Length];
        RandomNumberGenerator.Fill(result.AsSpan(0, NonceSize));
        using var cipher = new AesGcm(Key(), TagSize);
        cipher.Encrypt(result.AsSpan(0, NonceSize), plain, result.AsSpan(NonceSize + TagSize), result.AsSpan(NonceSize, TagSize));
        return result;
    }

    static byte[] Decrypt(byte[] hidden)
    {
        var plain = new byte[Math.Max(0, hidden.Length - NonceSize - TagSize)];
        using var cipher = new AesGcm(Key(), TagSize);
        cipher.Decrypt(hidden.AsSpan(0, NonceSize), hidden.AsSpan(NonceSize + TagSize), hidden.AsSpan(NonceSize, TagSize), plain);
        return plain;
    }

    static byte[] Key()
    {
        string path = DataFolder.File("credentials.key");
        if (File.Exists(path) && File.ReadAllBytes(path) is { Length: 32 } key)
        {
            return key;
        }
        key = RandomNumberGenerator.GetBytes(32);
        var options = new FileStreamOptions { Mode = FileMode.Create, Access = FileAccess.Write };
        if (!OperatingSystem.IsWindows())
        {
            options.UnixCreateMode = UnixFileMode.UserRead | UnixFileMode.UserWrite;
        }
        File.Delete(path);      // it may be a link, see SafeFile
        using var file = new FileStream(path, options);
        file.Write(key);
        return key;
    }
}
