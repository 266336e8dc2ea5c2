namespace AshBastion.Game;

/// <summary>What the player has chosen for this device. It outlives him: who begins anew keeps his language and his quiet.</summary>
public static class DeviceSettings
{
    static readonly HashSet<string> kept = [];

    public static readonly Setting<float> Music = Keep("MusicVolume", 1f), Sounds = Keep("SFXVolume", 1f);

    /// <summary>The view's shaking and the gamepad's.</summary>
    public static readonly Setting<bool> Vibration = Keep("is_on_vibration", true);

    public static readonly Setting<int> Language = Keep("Language", 0);
    public static readonly Setting<bool> FullScreen = Keep("Fullscreen", false), Maximised = Keep("WindowMaximised", false);

    /// <summary>In pixels, as the window was left; 0 before its first end.</summary>
    public static readonly Setting<int> WindowWidth = Keep("WindowWidth", 0), WindowHeight = Keep("WindowHeight", 0);

    /// <summary>What the pause menu's one switch has muted, to bring back just that: 1 music, 2 sounds.</summary>
    public static readonly Setting<int> Muted = Keep("muted", 3);

    static Setting<T> Keep<T>(string key, T fallback) where T : notnull
    {
        kept.Add(key);
        return new(key, fallback);
    }

    /// <summary>Wipes all flags of a player. The configuration's checksums stay too, or the next start would load it all again.</summary>
    public static void ForgetPlayer()
    {
        Preferences.DeleteAll(key => kept.Contains(key) || key.StartsWith(ConfigurationCache.Checksum, StringComparison.Ordinal));
    }
}
