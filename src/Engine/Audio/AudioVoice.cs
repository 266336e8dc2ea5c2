using Microsoft.Xna.Framework.Audio;

namespace AshBastion.Engine;

/// <summary>Plays one clip at a time. It keeps its own time, so that it behaves the same where nothing is heard.</summary>
public sealed class AudioVoice
{
    const float Latest = 0.15f;         // seconds; an effect that is ready only then would be out of place
    const float MuffleTime = 0.25f;     // seconds from clear to muffled

    const float Side = 0.2f;            // on the device's scale, where 1 would empty the other ear: 5 dB between the ears

    SoundEffectInstance? clear, muffled;
    int clearTake, muffledTake;
    AudioClip? sounding;
    float muffling;                     // 0 clear, 1 muffled
    bool isWaiting;                     // for its samples
    float volume = 1, pitch = 1;

    public AudioClip? Clip { get; set; }
    public bool Loop { get; set; }
    public bool IsPlaying { get; private set; }

    /// <summary>Seconds since the start, or since the last loop.</summary>
    public float Position { get; private set; }

    /// <summary>-1 left to 1 right; set before it plays. Music has its own width.</summary>
    public float Pan { get; set; }

    /// <summary>Heard as if through a wall; only music can.</summary>
    public bool IsMuffled { get; set; }

    /// <summary>Stands still, and goes on from there. It ends with the sound.</summary>
    public bool IsHeld
    {
        get;
        set
        {
            if (field == value)
            {
                return;
            }

            field = value;
            if (value)
            {
                clear?.Pause();
                muffled?.Pause();
            }
            else
            {
                GoOn(clear);
                GoOn(muffled);
            }
        }
    }

    public float Volume
    {
        get => volume;
        set
        {
            if (volume == value)
            {
                return;
            }

            volume = value;
            Mix();
        }
    }

    /// <summary>1 is as recorded, 2 an octave higher and twice as fast.</summary>
    public float Pitch
    {
        get => pitch;
        set
        {
            if (pitch == value)
            {
                return;
            }

            pitch = value;
            Mix();
        }
    }

    public void Play()
    {
        Stop();
        if (Clip is null)
        {
            return;
        }

        IsPlaying = isWaiting = true;
        Position = 0;
        muffling = IsMuffled ? 1 : 0;
        if (Clip.IsMusic)
        {
            AudioLibrary.Used(Clip);
        }

        Update(0);      // at once, if its samples are there
    }

    public void Stop()
    {
        IsPlaying = isWaiting = false;
        if (clear is not null)
        {
            sounding!.Return(clear, clearTake);
        }

        if (muffled is not null)
        {
            sounding!.Return(muffled, muffledTake);
        }

        clear = muffled = null;
        sounding = null;
        IsHeld = false;
    }

    /// <param name="seconds">Of real time since the last call.</param>
    public void Update(float seconds)
    {
        if (!IsPlaying || IsHeld)
        {
            return;
        }

        Position += seconds * pitch;
        if (isWaiting)
        {
            Clip!.Prepare();        // the sound device may have come since it began
            if (Clip.IsReady)
            {
                Start();
            }
        }

        float goal = IsMuffled ? 1 : 0;
        if (muffling != goal)
        {
            muffling = Math.Clamp(muffling + MathF.Sign(goal - muffling) * seconds / MuffleTime, 0, 1);
            Mix();
        }

        float length = (sounding ?? Clip)!.Length;
        if (Position < length)
        {
            return;
        }

        if (Loop)
        {
            Position %= length;
        }
        else
        {
            Stop();
        }
    }

    /// <summary>Its length counts the silence at its end, too. What had sounded to its end before it was held would begin anew.</summary>
    static void GoOn(SoundEffectInstance? instance)
    {
        if (instance?.State == SoundState.Paused)
        {
            instance.Resume();
        }
    }

    void Start()
    {
        isWaiting = false;
        if (!Loop && (Position > Latest || !Clip!.Begin()))
        {
            return;
        }

        sounding = Clip!;
        (clear, clearTake) = sounding.Borrow(muffled: false);
        if (sounding.HasMuffled)
        {
            (muffled, muffledTake) = sounding.Borrow(muffled: true);
        }

        clear.IsLooped = Loop;
        if (muffled is not null)
        {
            muffled.IsLooped = Loop;
        }

        Mix();
        try
        {
            // One right after the other: that keeps the two versions in step to the sample.
            clear.Play();
            muffled?.Play();
        }
        catch (InstancePlayLimitException)
        {
            // Some 250 sounds at once. Nobody will miss this one.
        }
    }

    void Mix()
    {
        if (clear is null)
        {
            return;
        }

        float octaves = Math.Clamp(MathF.Log2(MathF.Max(pitch, 0.01f)), -1, 1);
        float level = Math.Clamp(volume, 0, 1);
        clear.Pitch = octaves;
        clear.Pan = Pan * Side;
        clear.Volume = muffled is null ? level : level * (1 - muffling);
        if (muffled is null)
        {
            return;
        }

        muffled.Pitch = octaves;
        muffled.Volume = level * muffling;
    }
}
