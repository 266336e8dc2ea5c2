namespace AshBastion.Game;

/// <summary>What the player has chosen for this device. It outlives him: who begins anew keeps his language and his quiet.</summary>
public static class DeviceSettings
{
    public static readonly Setting<float> Music = new("MusicVolume", 1), Sounds = new("SFXVolume", 1);

    /// <summary>The view's shaking and the gamepad's.</summary>
    public static readonly Setting<bool> Vibration = new("is_on_vibration", true);

    public static readonly Setting<int> Language = new("Language", 0);
    public static readonly Setting<bool> FullScreen = new("Fullscreen", false), Maximised = new("WindowMaximised", false);

    /// <summary>In pixels, as the window was left; 0 before its first end.</summary>
    public static readonly Setting<int> WindowWidth = new("WindowWidth", 0), WindowHeight = new("WindowHeight", 0);

    /// <summary>What the pause menu's one switch has muted, to bring back just that: 1 music, 2 sounds.</summary>
    public static readonly Setting<int> Muted = new("muted", 3);

    /// <summary>Wipes all flags of a player. The configuration's checksums stay too, or the next start would load it all again.</summary>
    public static void ForgetPlayer()
    {
        string[] kept = [Music.Key, Sounds.Key, Vibration.Key, Language.Key, FullScreen.Key, Maximised.Key, WindowWidth.Key, WindowHeight.Key, Muted.Key];
        Preferences.DeleteAll(key => kept.Contains(key) || key.StartsWith(ConfigurationCache.Checksum, StringComparison.Ordinal));
    }
}
