namespace AshBastion.Engine;

/// <summary>The times of the running frame, in seconds.</summary>
public static class Time
{
    /// <summary>Length of a physics step.</summary>
    public const float Step = 0.02f;

    /// <summary>After a hitch at most this much is caught up; the rest is dropped.</summary>
    public const float MaxCatchUp = 0.1f;

    /// <summary>In a frame that takes longer the computer slept. It counts as no time: all that was under way goes on from there.</summary>
    public const float Asleep = 3;

    static float scale = 1;

    /// <summary>Scaled time of this frame; inside a physics tick the length of a step.</summary>
    public static float Delta { get; internal set; }

    public static float UnscaledDelta { get; internal set; }

    /// <summary>The same without what is dropped after a hitch: for what runs beside a battle, at another pace.</summary>
    public static float Played { get; internal set; }

    /// <summary>Scaled time since the scene began. Stands still while the scale is 0.</summary>
    public static double Now { get; internal set; }

    /// <summary>Time since the start that no scale touches.</summary>
    public static double Real { get; internal set; }

    public static long Frame { get; internal set; }

    /// <summary>Counts how often input was taken: once for each picture of the window, and more often while it shows that something loads. On a slow machine there are more frames.</summary>
    public static long Picture { get; internal set; }

    /// <summary>0 stops physics steps, scaled waits and scaled tweens. It outlives a scene.</summary>
    public static float Scale
    {
        get => scale;
        set => scale = Math.Max(0, value);
    }

    /// <summary>How far the picture stands between the last two physics steps, 0 to 1.</summary>
    public static float BetweenSteps { get; internal set; } = 1;
}
