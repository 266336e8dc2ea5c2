namespace AshBastion.Game;

public enum SoundClipPlayOrder
{
    random = 0,
    in_order = 1,
    reverse = 2,
}

/// <summary>A sound with several clips, taken in turn, and a range of pitches.</summary>
public sealed class SoundEffectSO
{
    public const float SEMITONES_TO_PITCH_CONVERSION_UNIT = 1.05946f;

    /// <summary>How many of each are sounding.</summary>
    public static readonly Dictionary<string, int> SoundsPlaying = [];

    public AudioClip[] clips = [];
    public Vector2 volume = new(0.5f, 0.5f);        // from, to
    public bool useSemitones;
    public (int X, int Y) semitones;
    public Vector2 pitch = Vector2.One;
    public SoundClipPlayOrder playOrder;
    public int playIndex;

    public AudioClip GetAudioClip()
    {
        AudioClip clip = clips[playIndex >= clips.Length ? 0 : playIndex];
        playIndex = playOrder switch
        {
            SoundClipPlayOrder.in_order => (playIndex + 1) % clips.Length,
            SoundClipPlayOrder.reverse => (playIndex + clips.Length - 1) % clips.Length,
            _ => Rng.Range(0, clips.Length),
        };
        return clip;
    }

    /// <summary>Brings semitones and pitch into line; <see cref="useSemitones"/> says which one counts.</summary>
    public void SyncPitchAndSemitones()
    {
        static float ToPitch(int semitones) => MathF.Pow(SEMITONES_TO_PITCH_CONVERSION_UNIT, semitones);
        static int ToSemitones(float pitch) => (int)MathF.Round(MathF.Log(pitch, SEMITONES_TO_PITCH_CONVERSION_UNIT));

        if (useSemitones)
        {
            pitch = new Vector2(ToPitch(semitones.X), ToPitch(semitones.Y));
        }
        else
        {
            semitones = (ToSemitones(pitch.X), ToSemitones(pitch.Y));
        }
    }

    /// <param name="delay">Seconds until the sound has ended.</param>
    public void RemoveDictionaryEntry(float delay, string name) => Task.Delay((int)(delay * 1000)).ContinueWith(_ => MainThread.Post(() =>
    {
        if (SoundsPlaying.TryGetValue(name, out int count))
        {
            SoundsPlaying[name] = count - 1;
        }
    }));
}
