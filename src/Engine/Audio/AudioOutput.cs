using Microsoft.Xna.Framework.Audio;

namespace AshBastion.Engine;

/// <summary>The sound device. Until the window opens it, and on a machine without one, everything runs in silence.</summary>
public static class AudioOutput
{
    const float Headroom = 0.8f;        // many sounds at once must not clip

    static float level = 1;

    public static bool IsOpen { get; private set; }

    /// <summary>0 to 1: of everything that sounds. The game sets it in every frame, to fade while its window is put away.</summary>
    public static float Level
    {
        get => level;
        set
        {
            if (level != value)
            {
                bool turns = level == 0 || value == 0;
                level = value;
                if (IsOpen)
                {
                    SoundEffect.MasterVolume = Headroom * value;
                    if (turns)
                    {
                        AudioRoute.RestInSilence();
                    }
                }
            }
        }
    }

    public static void Open()
    {
        try
        {
            if (!AudioRoute.HasDevice)
            {
                // The framework tries once only: it waits for the first headset.
                Task.Delay(AudioRoute.Interval).ContinueWith(_ => MainThread.Post(Open));
                return;
            }
            SoundEffect.MasterVolume = Headroom * level;
            using var probe = new SoundEffect(new byte[64], 44100, AudioChannels.Mono);
            IsOpen = true;
            AudioRoute.Follow();
        }
        catch (Exception e)
        {
            // A missing device and a missing sound library look different on every system; none of them may stop the game.
            Log.Warning($"No sound: {e.Message}");
        }
    }
}
