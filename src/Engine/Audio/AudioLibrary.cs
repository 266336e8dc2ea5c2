using AshBastion.Engine.Synthesis;

namespace AshBastion.Engine;

/// <summary>All sounds and pieces of music by the names of their recipe files.</summary>
public static class AudioLibrary
{
    const int MusicKept = 3;        // pieces of one scene: the battle's, the boss's, the roll's; each takes some 16 MB a minute

    static readonly Dictionary<string, AudioClip?> clips = [];
    static readonly List<AudioClip> music = [];     // the one used last at the end
    static bool isNewScene;
    static Synth? synth;

    static AudioLibrary() => Scenes.Changing += () => isNewScene = true;       // a scene starts its music before it stands

    static string Folder => Path.Combine(AppContext.BaseDirectory, "Content", "audio");

    /// <summary>None, and one line in the log, when there is no such recipe or it has a fault.</summary>
    public static AudioClip? Find(string name)
    {
        if (!clips.TryGetValue(name, out AudioClip? clip))
        {
            clips[name] = clip = Load(name);
        }

        return clip;
    }

    /// <summary>The same sound in another voice, "NAME-VOICE"; none where it has no such recipe.</summary>
    public static AudioClip? Find(string name, string voice)
    {
        string path = $"{name}-{voice}";
        return Has(path) ? Find(path) : null;
    }

    public static bool Has(string name) => clips.ContainsKey(name) || PathOf(name) is not null;

    /// <summary>
    /// Makes sounds before they are needed, on half of the cores: what somebody wants to hear now is made at once beside it.
    /// </summary>
    public static void Prepare(IEnumerable<AudioClip> clips)
    {
        if (!AudioOutput.IsOpen)
        {
            return;
        }

        AudioClip[] all = [.. clips.Where(clip => !clip.IsReady)];
        var limit = new ParallelOptions { MaxDegreeOfParallelism = Math.Max(1, Environment.ProcessorCount / 2) };
        Task.Run(() => Parallel.ForEach(all, limit, clip => clip.Make()));
    }

    /// <summary>Keeps the pieces that this scene played last and gives the memory of older ones back.</summary>
    internal static void Used(AudioClip piece)
    {
        music.Remove(piece);
        music.Add(piece);
        int spare = music.Count - (isNewScene ? 1 : MusicKept);
        for (int i = 0; i < music.Count && spare > 0;)
        {
            if (music[i] == piece || music[i].IsSounding)
            {
                i++;        // one that rests unheard goes on later
                continue;
            }

            music[i].Release();
            music.RemoveAt(i);
            spare--;
        }

        isNewScene = false;
    }

    static string? PathOf(string name) =>
        new[] { "sounds", "music" }.Select(kind => Path.Combine(Folder, kind, name + ".txt")).FirstOrDefault(File.Exists);

    static AudioClip? Load(string name)
    {
        string? path = PathOf(name);
        try
        {
            if (path is null)
            {
                throw new FileNotFoundException("there is no such recipe");
            }

            synth ??= new Synth(File.ReadAllText(Path.Combine(Folder, "instruments.txt")));
            return new AudioClip(name, File.ReadAllText(path), synth);
        }
        catch (Exception e) when (e is IOException or FormatException)
        {
            Log.Warning($"Sound \"{name}\": {e.Message}");
            return null;
        }
    }
}
