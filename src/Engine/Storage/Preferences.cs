using System.Text.Json;

namespace AshBastion.Engine;

/// <summary>
/// Small settings and flags of this device, by name: whole numbers, fractions and texts. Changes reach the disk by
/// themselves after a moment, and at once when the game is paused or quits.
/// </summary>
public static class Preferences
{
    const string FileName = "preferences.json";
    static readonly TimeSpan SaveDelay = TimeSpan.FromSeconds(1);       // gathers what one click changes
    static readonly JsonSerializerOptions Readable = new() { WriteIndented = true, Encoder = System.Text.Encodings.Web.JavaScriptEncoder.UnsafeRelaxedJsonEscaping };

    static readonly Lock gate = new(), writing = new();     // always the second one first, or two threads wait for each other
    static SortedDictionary<string, object>? values;                    // int, float or string
    static string folder = "", loadedFrom = "";
    static bool changed, saveIsDue;

    static Preferences()
    {
        App.Paused += paused =>
        {
            if (paused)
            {
                Save();
            }
        };
        App.Quitting += Save;
    }

    public static int GetInt(string key, int fallback = 0) => Get(key) is int value ? value : fallback;

    public static float GetFloat(string key, float fallback = 0) => Get(key) switch
    {
        float value => value,
        int whole => whole,         // 1.0 is written as 1
        _ => fallback,
    };

    public static string GetString(string key, string fallback = "") => Get(key) as string ?? fallback;

    public static void SetInt(string key, int value) => Set(key, value);
    public static void SetFloat(string key, float value) => Set(key, float.IsFinite(value) ? value : 0f);
    public static void SetString(string key, string value) => Set(key, value);

    public static bool HasKey(string key) => Get(key) is not null;

    public static void DeleteKey(string key)
    {
        lock (gate)
        {
            if (Values().Remove(key))
            {
                Touch();
            }
        }
    }

    /// <param name="but">What stays.</param>
    public static void DeleteAll(Func<string, bool>? but = null)
    {
        lock (gate)
        {
            foreach (string key in Values().Keys.Where(key => but?.Invoke(key) != true).ToList())
            {
                Values().Remove(key);
            }

            Touch();
        }
    }

    /// <summary>Writes to the disk now, if anything has changed.</summary>
    public static void Save() => Save(null);

    /// <summary>Frames go on reading meanwhile: a disk may take longer than several of them.</summary>
    /// <param name="path">Only where this is still the file; none: whichever it is.</param>
    static void Save(string? path)
    {
        lock (writing)
        {
            string text;
            lock (gate)
            {
                path ??= loadedFrom;
                if (path != loadedFrom)
                {
                    return;
                }

                saveIsDue = false;
                if (!changed)
                {
                    return;
                }

                text = JsonSerializer.Serialize(values, Readable);
                changed = false;
            }

            if (!SafeFile.Write(path, text))
            {
                lock (gate)
                {
                    changed |= path == loadedFrom;
                }
            }
        }
    }

    static object? Get(string key)
    {
        lock (gate)
        {
            return Values().GetValueOrDefault(key);
        }
    }

    static void Set(string key, object value)
    {
        lock (gate)
        {
            if (Values().TryGetValue(key, out object? old) && old.Equals(value))
            {
                return;
            }

            Values()[key] = value;
            Touch();
        }
    }

    static void Touch()
    {
        changed = true;
        if (saveIsDue)
        {
            return;
        }

        saveIsDue = true;
        string path = loadedFrom;
        Task.Delay(SaveDelay).ContinueWith(_ => Save(path));
    }

    static SortedDictionary<string, object> Values()
    {
        // Asked for in every frame: the path of the file is made only where the folder is another one.
        if (values is not null && DataFolder.Path == folder)
        {
            return values;
        }

        if (values is not null && changed)
        {
            SafeFile.Write(loadedFrom, JsonSerializer.Serialize(values, Readable));         // the data folder has changed
        }

        folder = DataFolder.Path;
        string path = loadedFrom = DataFolder.File(FileName);
        changed = saveIsDue = false;
        return values = SafeFile.Read(path, Parse) ?? new(StringComparer.Ordinal);
    }

    static SortedDictionary<string, object>? Parse(string text)
    {
        var read = new SortedDictionary<string, object>(StringComparer.Ordinal);
        using var json = JsonDocument.Parse(text);
        foreach (JsonProperty entry in json.RootElement.EnumerateObject())
        {
            read[entry.Name] = entry.Value.ValueKind switch
            {
                JsonValueKind.Number when entry.Value.TryGetInt32(out int whole) => whole,
                JsonValueKind.Number => entry.Value.GetSingle(),
                _ => entry.Value.GetString() ?? "",
            };
        }
        return read;
    }
}
