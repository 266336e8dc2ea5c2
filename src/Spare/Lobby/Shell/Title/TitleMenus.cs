/*
 * Holds the data of guns, characters and maps, the menus and entries that offer them, and the
 * panels that describe the one chosen. Each panel is bound to one piece of data and fills its
 * labels from it in Refresh, looking names and descriptions up by their string ids. Two
 * controllers stand apart from these bindings. The difficulty one keeps its number within what is
 * unlocked and passes it to the loadout; the options one stores the window's form in the
 * preferences, changes volumes and shaking, and redraws its labels after each step.
 */
using System.Globalization;

namespace AshBastion.Game.Title;

/// <summary>A gun, a character and a map as the pickers know them.</summary>
public sealed class GunData
{
    public string nameStringID = "", descriptionStringID = "";
    /// <summary>
    /// The cooldown starts at 1 because the gun's description divides by it.
    /// </summary>
    public float damage, shotCooldown = 1, reloadDuration;
    public int numOfProjectiles = 1, maxAmmo;
}

/// <inheritdoc cref="GunData"/>
public sealed class CharacterData
{
    public string nameStringID = "", descriptionStringID = "";
    public Sprite? portrait;
    public int startHP;
}

/// <inheritdoc cref="GunData"/>
public sealed class MapData
{
    public string nameStringID = "", descriptionStringID = "";
    public bool achievementsDisabled;
    public float timeLimit;     // seconds
    public List<SpawnSession> spawnSessions = [];
    public List<BossSpawn> bossSpawns = [];

    public string nameString => SpareTexts.Of(nameStringID);
    public string description => SpareTexts.Of(descriptionStringID);
}

/// <param name="timeToSpawn">Seconds since the start.</param>
public sealed record BossSpawn(string bossTemplate, float timeToSpawn, Vector3 spawnPosition);

public sealed class CharacterMenu : ToggleGroupMenu<CharacterData>;

public sealed class GunMenu : ToggleGroupMenu<GunData>;

public sealed class GameModeMenu : ToggleGroupMenu<MapData>;

/// <summary>Only carries what its toggle stands for.</summary>
public sealed class CharacterEntry : DataUIBinding<CharacterData>
{
    public override void Refresh() { }
}

/// <inheritdoc cref="CharacterEntry"/>
public sealed class GunEntry : DataUIBinding<GunData>
{
    public override void Refresh() { }
}

public sealed class MapEntry : DataUIBinding<MapData>
{
    public Label labelText = null!;

    public override void Refresh() => labelText.Text = data?.nameString ?? "";
}

public sealed class CharacterDescription : DataUIBinding<CharacterData>
{
    public Image portrait = null!;
    public Label nameText = null!, healthText = null!, descriptionText = null!;

    public override void Refresh()
    {
        // Without a character the panel keeps what it last showed.
        if (data is not null)
        {
            portrait.Sprite = data.portrait;
            nameText.Text = SpareTexts.Of(data.nameStringID);
            healthText.Text = data.startHP.ToString(CultureInfo.InvariantCulture);
            descriptionText.Text = SpareTexts.Of(data.descriptionStringID);
        }
    }
}

public sealed class GunDescription : DataUIBinding<GunData>
{
    public Label nameText = null!, descriptionText = null!, damageText = null!, fireRateText = null!, projectilesText = null!, ammoText = null!, reloadTimeText = null!;

    public override void Refresh()
    {
        if (data is not null)
        {
            nameText.Text = SpareTexts.Of(data.nameStringID);
            descriptionText.Text = SpareTexts.Of(data.descriptionStringID);
            damageText.Text = data.damage.ToString("00", CultureInfo.InvariantCulture);
            // Shots per second out of the seconds between shots: a cooldown of 0.25 gives 4.0.
            fireRateText.Text = (1 / data.shotCooldown).ToString("0.0", CultureInfo.InvariantCulture);
            projectilesText.Text = data.numOfProjectiles.ToString("00", CultureInfo.InvariantCulture);
            ammoText.Text = data.maxAmmo.ToString("00", CultureInfo.InvariantCulture);
            reloadTimeText.Text = data.reloadDuration.ToString("0.0", CultureInfo.InvariantCulture);
        }
    }
}

public sealed class MapDescription : DataUIBinding<MapData>
{
    public Label descriptionText = null!;

    /// <summary>
    /// Unlike the gun and character panels, this one is emptied when there is no map.
    /// </summary>
    public override void Refresh() => descriptionText.Text = data?.description ?? "";
}

/// <summary>Chooses among the difficulties that the player has unlocked.</summary>
public sealed class DifficultyController : Component, IFocusEvents
{
    static readonly InputAction move = Actions.Get("Move");

    public Label labelText = null!, descriptionText = null!, unlockText = null!;
    public string darknessLabel = "";

    /// <summary>One for each difficulty.</summary>
    public BattleRule[] modList = [];

    /// <summary>
    /// The highest difficulty that may be chosen. It is 0 until Init has run, and until then each
    /// choice ends at 0.
    /// </summary>
    int _maxDiffictuly;

    public int difficulty { get; private set; }

    public void Init(int maxDiff)
    {
        // Kept within the list of rules: with 16 rules a maximum of 20 becomes 15, and an empty
        // list gives 0. The inner Max keeps the upper bound from falling below the lower, on which
        // Clamp would throw.
        _maxDiffictuly = Math.Clamp(maxDiff, 0, Math.Max(0, modList.Length - 1));
        // Starts at the hardest difficulty unlocked. The maximum has to be set first, as this call
        // clamps to it.
        SetDifficulty(_maxDiffictuly);
        unlockText.Text = Texts.Say($"Unlocked {_maxDiffictuly}/{modList.Length - 1}");
    }

    public void SetDifficulty(int diff)
    {
        // The buttons and the stick all come through here, so they may ask for one step too many:
        // at either end the number just stays.
        difficulty = Math.Clamp(diff, 0, _maxDiffictuly);
        labelText.Text = string.Create(CultureInfo.InvariantCulture, $"{SpareTexts.Of(darknessLabel)} {difficulty}");
        // An index outside the list gives an empty description instead of an exception.
        descriptionText.Text = modList.ElementAtOrDefault(difficulty)?.description ?? "";
        Loadout.difficultyLevel = difficulty;
    }

    public void IncreaseDifficulty() => SetDifficulty(difficulty + 1);

    public void DecreaseDifficulty() => SetDifficulty(difficulty - 1);

    /// <summary>
    /// Choosing the same number again looks the texts up anew and leaves the difficulty as it is.
    /// </summary>
    public void RefreshText() => SetDifficulty(difficulty);

    /// <summary>
    /// Listens to the stick only while this control has the focus, so moves made elsewhere in the
    /// menu do not change the difficulty.
    /// </summary>
    public void OnSelect() => move.Started.Add(OnMove);

    public void OnDeselect() => move.Started.Remove(OnMove);

    /// <summary>
    /// Deactivation also ends the listening, in case no loss of focus was reported before it.
    /// </summary>
    public override void OnDeactivated() => OnDeselect();

    void OnMove()
    {
        // Only a clear sideways move counts: -0.8 lowers by one step, while 0.3 or a move up or
        // down does nothing.
        if (Math.Abs(move.Value.X) > 0.5f)
        {
            SetDifficulty(difficulty + Math.Sign(move.Value.X));
        }
    }
}

/// <summary>Window, sound and shaking, a step with each press.</summary>
public sealed class OptionsSetter : Component
{
    const float Step = 0.25f;
    const string FullscreenKey = "Fullscreen", ResolutionKey = "ResolutionIndex";

    /// <summary>
    /// The preferences store a place in this list and not a size, so reordering it changes what a
    /// stored choice means.
    /// </summary>
    public static readonly (int Width, int Height)[] SupportedResolutions = [(800, 450), (1200, 675), (1600, 900), (1920, 1080)];

    public string bgmLabel = "", sfxLabel = "", fullscreenLabel = "", resolutionLabel = "", cameraShakeLabel = "", onString = "", offString = "";
    public Label bgmText = null!, sfxText = null!, fullscreenText = null!, resolutionText = null!, cameraShakeText = null!;
    public Button resolutionButton = null!;

    /// <summary>The window takes the form that was chosen last.</summary>
    public override void OnStarted() => Resize();

    public void OnFullscreenClick()
    {
        // Stores the opposite of what the window is now, and Resize then reads it back and applies
        // it.
        Preferences.SetInt(FullscreenKey, App.IsFullScreen ? 0 : 1);
        Resize();
    }

    public void OnResolutionClick()
    {
        // After the last size comes the first again: with four sizes, 3 becomes (3 + 1) % 4 = 0.
        Preferences.SetInt(ResolutionKey, (Preferences.GetInt(ResolutionKey) + 1) % SupportedResolutions.Length);
        Resize();
    }

    /// <summary>
    /// The stored index is clamped, so a number that lies outside the list still yields a size.
    /// </summary>
    static (int Width, int Height) Chosen => SupportedResolutions[Math.Clamp(Preferences.GetInt(ResolutionKey), 0, SupportedResolutions.Length - 1)];

    void Resize()
    {
        // Full screen unless the player has chosen otherwise, as the missing key counts as 1. The
        // labels are drawn afterwards because they read the window's state.
        App.ResizeWindow(Preferences.GetInt(FullscreenKey, 1) == 1, Chosen.Width, Chosen.Height);
        Draw();
    }

    public void OnBGMClick()
    {
        AudioManager.Instance.MusicVolume = Next(AudioManager.Instance.MusicVolume);
        Draw();
    }

    public void OnSFXClick()
    {
        AudioManager.Instance.SFXVolume = Next(AudioManager.Instance.SFXVolume);
        Draw();
    }

    public void OnCameraShakeClick()
    {
        DeviceSettings.Vibration.Value = !DeviceSettings.Vibration.Value;
        Draw();
    }

    /// <summary>
    /// Steps up by a quarter and falls to silence after the top: 0.75 gives 1, and 1 gives 0 since
    /// 1.25 is above 1.
    /// </summary>
    static float Next(float volume) => volume + Step > 1 ? 0 : volume + Step;

    void Draw()
    {
        // Volumes run from 0 to 1 and are shown as whole per cent, so 0.75 reads 75%.
        bgmText.Text = string.Create(CultureInfo.InvariantCulture, $"{SpareTexts.Of(bgmLabel)} {100 * AudioManager.Instance.MusicVolume:0}%.");
        sfxText.Text = string.Create(CultureInfo.InvariantCulture, $"{SpareTexts.Of(sfxLabel)} {100 * AudioManager.Instance.SFXVolume:0}%.");
        fullscreenText.Text = $"{SpareTexts.Of(fullscreenLabel)} {SpareTexts.Of(App.IsFullScreen ? onString : offString)}";
        // In full screen the chosen size has no effect to show, so a dash stands there and the
        // button below is disabled.
        resolutionText.Text = $"{SpareTexts.Of(resolutionLabel)} {(App.IsFullScreen ? "-" : $"{Chosen.Width}x{Chosen.Height}")}";
        resolutionButton.Interactable = !App.IsFullScreen;
        cameraShakeText.Text = $"{SpareTexts.Of(cameraShakeLabel)} {SpareTexts.Of(CameraShaker.IsOn ? onString : offString)}";
    }
}
