using System.Text.Json;
using System.Text.Json.Serialization;

namespace AshBastion.Game;

/// <summary>The run save "gamedata.json". All share the one record, change it in place and call <see cref="Save"/>.</summary>
public static class SaveSystem
{
    public static SaveData data = new();

    static Task writing = Task.CompletedTask;
    static int newest;

    /// <summary>The file that did not take the last change: memory knows more than it.</summary>
    static string? outdated;

    static SaveSystem() => World.WasReset += () => (data, outdated) = (new(), null);

    public static string SavePath => DataFolder.File("gamedata.json");

    /// <summary>Replaces the record in memory by the file's; without a readable file, by a fresh one that is written at once.</summary>
    public static void Load()
    {
        writing.Wait();
        if (outdated == SavePath)
        {
            Save();     // read now, it would bring back a battle that is over
            return;
        }
        if (SaveLoadLocalDataSystem.Read<SaveData>(SavePath) is { } stored)
        {
            // Behind the server's address "@elsewhere" leads to another computer. Somebody else may have written it.
            stored.unsent.RemoveAll(request => request is not { path: ['/', ..] });
            stored.purchases.RemoveAll(purchase => purchase is not { path: "" or ['/', ..] });
            data = stored;
            return;
        }
        data = new SaveData();
        Save();
    }

    public static void Save()
    {
        writing.Wait();
        Write(SavePath, SaveLoadLocalDataSystem.Serialize(data), data.unsent.Count > 0);
    }

    /// <summary>Saves the record as it stands now, and no frame of a battle waits for the disk.</summary>
    public static void SaveSoon()
    {
        string path = SavePath, text = SaveLoadLocalDataSystem.Serialize(data);
        int mine = ++newest;
        bool holdsReport = data.unsent.Count > 0;
        writing = writing.ContinueWith(_ =>
        {
            if (mine == Volatile.Read(ref newest))
            {
                Write(path, text, holdsReport);
            }
        }, TaskScheduler.Default);
    }

    /// <summary>
    /// On a full disk a spare file makes room for a battle's report: what was earned must not be lost with the program. Other
    /// saves leave it alone, or something else would have taken its room by then.
    /// </summary>
    static void Write(string path, string text, bool holdsReport)
    {
        const int SpareSize = 128 << 10;
        var spare = new FileInfo(path + ".spare");
        bool isWritten = SafeFile.Write(path, text);
        try
        {
            if (isWritten)
            {
                if (!spare.Exists)
                {
                    byte[] filling = new byte[SpareSize];
                    Random.Shared.NextBytes(filling);       // some disks keep no room for zeros
                    File.WriteAllBytes(spare.FullName, filling);
                }
            }
            else if (holdsReport && spare.Exists)
            {
                spare.Delete();
                isWritten = SafeFile.Write(path, text);
            }
        }
        catch (Exception e) when (e is IOException or UnauthorizedAccessException)
        {
            Log.Warning($"No room is kept for the next report: {e.Message}");
            Drop(spare);
        }
        outdated = isWritten ? null : path;
    }

    /// <summary>A part of it would pass for the whole. Where nothing can be deleted it stays: that must not stop the game.</summary>
    static void Drop(FileInfo spare)
    {
        try
        {
            spare.Delete();
        }
        catch (Exception e) when (e is IOException or UnauthorizedAccessException)
        {
            Log.Warning($"{spare.Name} cannot be deleted: {e.Message}");
        }
    }
}

/// <summary>Any record as a file of JSON.</summary>
public static partial class SaveLoadLocalDataSystem
{
    static readonly JsonSerializerOptions Compact = new()
    {
        IncludeFields = true,
        IgnoreReadOnlyProperties = true,
        RespectNullableAnnotations = true,      // a list that is "null" is damage, not a record
        Converters = { new SavedSkillConverter() },
        NumberHandling = JsonNumberHandling.AllowNamedFloatingPointLiterals,
    };

    /// <summary>None when there is no such file, or none that can be read: then an empty one takes its place.</summary>
    public static T? Load<T>(string path) where T : class
    {
        // An empty file is what a record that was never saved leaves behind, not damage.
        T? data = File.Exists(path) && new FileInfo(path).Length == 0 ? null : Read<T>(path);
        if (data is null)
        {
            SafeFile.Write(path, "");
        }

        return data;
    }

    public static void Save<T>(T data, string path) where T : class => SafeFile.Write(path, Serialize(data));

    public static string Serialize<T>(T data) => JsonSerializer.Serialize(data, Compact);

    public static T? Read<T>(string path) where T : class => SafeFile.Read(path, text => JsonSerializer.Deserialize<T>(text, Compact));
}
