namespace AshBastion.Game;

/// <summary>Which clip belongs to which name, and how loud it is. The recipes are mixed already, so all volumes are 1.</summary>
public sealed class SoundData
{
    public List<SoundElement> soundElements = [.. Enum.GetValues<SoundName>().Where(name => name != SoundName.None).Select(name => new SoundElement(name))];
}

public sealed class SoundElement(SoundName soundName)
{
    AudioClip? _clip;

    public string name = soundName.ToString();
    public SoundName soundName = soundName;
    public float volume = 1;

    /// <summary>Read when it is first needed.</summary>
    public AudioClip? clip
    {
        get => _clip ??= AudioLibrary.Find(name);
        set => _clip = value;
    }
}
