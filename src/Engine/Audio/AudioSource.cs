namespace AshBastion.Engine;

/// <summary>Plays a clip, in real time whatever the time scale, until its object is deactivated.</summary>
public sealed class AudioSource : Component
{
    readonly AudioVoice voice = new();

    public AudioClip? Clip { get => voice.Clip; set => voice.Clip = value; }

    /// <summary>0 to 1.</summary>
    public float Volume { get => voice.Volume; set => voice.Volume = value; }

    /// <summary>1 is as recorded, 2 an octave higher and twice as fast.</summary>
    public float Pitch { get => voice.Pitch; set => voice.Pitch = value; }

    /// <summary>-1 left to 1 right; set before it plays.</summary>
    public float Pan { get => voice.Pan; set => voice.Pan = value; }

    public bool Loop { get => voice.Loop; set => voice.Loop = value; }

    /// <summary>Music can sound as if through a wall.</summary>
    public bool IsMuffled { get => voice.IsMuffled; set => voice.IsMuffled = value; }

    public bool IsPlaying => voice.IsPlaying;

    /// <summary>Stands still, and goes on from there.</summary>
    public bool IsHeld { get => voice.IsHeld; set => voice.IsHeld = value; }

    public void Play() => voice.Play();

    public void Stop() => voice.Stop();

    public override void FrameTick() => voice.Update(Time.UnscaledDelta);

    public override void OnDeactivated() => voice.Stop();
}
