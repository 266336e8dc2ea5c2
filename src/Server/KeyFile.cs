using System.Security.Cryptography;
using System.Text.Json;
using AshBastion.Contract;

namespace AshBastion.Server;

/// <summary>The keys are drawn at the first start and kept in the data folder, readable by its owner only.</summary>
static class KeyFile
{
    public static ServiceKeys LoadOrCreate(string folder)
    {
        var path = Path.Combine(folder, "keys.json");
        if (File.Exists(path) && Read(path) is { } keys)
        {
            return keys;
        }
        keys = new ServiceKeys("ashbastion", RandomText(), Convert.ToHexString(RandomNumberGenerator.GetBytes(8)), RandomText());
        var options = new FileStreamOptions { Mode = FileMode.Create, Access = FileAccess.Write };
        if (!OperatingSystem.IsWindows())
        {
            options.UnixCreateMode = UnixFileMode.UserRead | UnixFileMode.UserWrite;
        }
        File.Delete(path);      // it may be a link, see Database.PutCopyInPlace
        using var file = new FileStream(path, options);
        JsonSerializer.Serialize(file, keys);
        return keys;
    }

    static ServiceKeys? Read(string path)
    {
        try
        {
            var keys = JsonSerializer.Deserialize<ServiceKeys>(File.ReadAllText(path));
            return keys is { AppIdentifier: not null, AppSecretKey: not null, TrackingAccessKey: not null, TrackingSecretKey: not null } ? keys : null;
        }
        catch (Exception error) when (error is JsonException or FileNotFoundException)      // the latter where a link leads to nothing
        {
            return null;
        }
    }

    static string RandomText() => Convert.ToBase64String(RandomNumberGenerator.GetBytes(32)).TrimEnd('=').Replace('+', '-').Replace('/', '_');
}
