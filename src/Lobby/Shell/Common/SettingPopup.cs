namespace AshBastion.Game;

/// <summary>Sound, music, vibration and the window, and what support asks for.</summary>
public sealed partial class SettingPopup : Panel
{
    const string SoundKey = "is_on_sound", MusicKey = "is_on_music", VibrationKey = CameraShaker.Setting;

    public Button sound = null!, music = null!, vibration = null!, fullScreen = null!, language = null!;
    public LanguagePopup languages = null!;
    public Label seqIdText = null!, versionTxt = null!, testSegmentIDTxt = null!, crmId = null!, variationTxt = null!;

    bool isOnSound, isOnMusic, isOnVibration;
    bool? isDrawnFull;

    public bool IsOnSound { get => isOnSound = IsOn(SoundKey); set => Store(SoundKey, isOnSound = value); }
    public bool IsOnMusic { get => isOnMusic = IsOn(MusicKey); set => Store(MusicKey, isOnMusic = value); }
    public bool IsOnVibration { get => isOnVibration = IsOn(VibrationKey); set => Store(VibrationKey, isOnVibration = value); }

    static bool IsOn(string key) => Preferences.GetInt(key, 1) == 1;

    static void Store(string key, bool value) => Preferences.SetInt(key, value ? 1 : 0);

    public override void OnStarted()
    {
        base.OnStarted();
        sound.AddListener(OnChangeSound);
        music.AddListener(OnChangeMusic);
        vibration.AddListener(OnChangeVibration);
        fullScreen.AddListener(() => App.ResizeWindow(!App.IsFullScreen, 0, 0));
        language.AddListener(() => languages.Show());
        LoadSoundData();
        LoadMusicData();
        LoadVibrationData();
        testSegmentIDTxt.Hide();
        crmId.Hide();
    }

    public override void Show()
    {
        base.Show();
        AudioManager.Instance.PlaySound(SoundName.Popup_Show);
        LoadInfo();
    }

    /// <summary>The keyboard changes it too.</summary>
    public override void FrameTick()
    {
        if (isDrawnFull != App.IsFullScreen)
        {
            Draw(fullScreen, App.IsFullScreen);
            isDrawnFull = App.IsFullScreen;
        }
    }

    public void OnChangeSound()
    {
        IsOnSound = !isOnSound;
        LoadSoundData();
    }

    public void OnChangeMusic()
    {
        IsOnMusic = !isOnMusic;
        LoadMusicData();
    }

    public void OnChangeVibration()
    {
        IsOnVibration = !isOnVibration;
        LoadVibrationData();
    }

    public void LoadSoundData()
    {
        Draw(sound, IsOnSound);
        AudioManager.Instance.SFXVolume = isOnSound ? 1 : 0;
    }

    public void LoadMusicData()
    {
        Draw(music, IsOnMusic);
        AudioManager.Instance.MusicVolume = isOnMusic ? 1 : 0;
    }

    public void LoadVibrationData() => Draw(vibration, IsOnVibration);

    static void Draw(Button button, bool isOn)
    {
        button.Face!.Sprite = ArtLibrary.Find(isOn ? "ui/common/toggle-on" : "ui/common/toggle-off");
        Kit.TextOf(button)!.Text = isOn ? Texts.Of("option_on") : Texts.Of("option_off");
    }

    public void LoadInfo()
    {
        seqIdText.Text = $"Seq_ID: {GameDataManager.LoginData.seq_id}";
        versionTxt.Text = Texts.Say($"Version: {Device.Version}");
        testSegmentIDTxt.Text = $"Segment Id: {GameDataManager.segmentID}";
        variationTxt.Text = "Variation: " + GameDataManager.segmentTestVariationID;
        variationTxt.Object.SetActive(GameDataManager.segmentTestVariationID.Length > 0);
        string campaigns = "";
        foreach (var campaign in GameDataManager.crmCampaignData ?? [])
        {
            campaigns = $"{campaigns}, {campaign.campaignID}";
        }
        crmId.Text = campaigns;
    }
}
