namespace AshBastion.Game;

/// <summary>Sound, music, vibration and the window, and what support asks for.</summary>
public sealed partial class SettingPopup : Panel
{
    public Button sound = null!, music = null!, vibration = null!, fullScreen = null!, language = null!;
    public LanguagePopup languages = null!;
    public Label seqIdText = null!, versionTxt = null!, testSegmentIDTxt = null!, crmId = null!, variationTxt = null!;

    bool? isDrawnFull;

    static AudioManager Audio => AudioManager.Instance;

    public static bool IsOnSound { get => Audio.SFXVolume > 0; set => Audio.SFXVolume = value ? 1 : 0; }
    public static bool IsOnMusic { get => Audio.MusicVolume > 0; set => Audio.MusicVolume = value ? 1 : 0; }
    public static bool IsOnVibration { get => DeviceSettings.Vibration.Value; set => DeviceSettings.Vibration.Value = value; }

    public override void OnStarted()
    {
        base.OnStarted();
        sound.AddListener(OnChangeSound);
        music.AddListener(OnChangeMusic);
        vibration.AddListener(OnChangeVibration);
        fullScreen.AddListener(() => App.ResizeWindow(!App.IsFullScreen, 0, 0));
        language.AddListener(() => languages.Show());
        foreach (var figure in (Label[])[testSegmentIDTxt, crmId])
        {
            figure.Hidden(!DeveloperMode.IsOn);
        }
    }

    public override void Show()
    {
        base.Show();
        AudioManager.Instance.PlaySound(SoundName.Popup_Show);
        LoadSoundData();        // the home screen changes them, too
        LoadMusicData();
        LoadVibrationData();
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
        IsOnSound = !IsOnSound;
        LoadSoundData();
    }

    public void OnChangeMusic()
    {
        IsOnMusic = !IsOnMusic;
        LoadMusicData();
    }

    public void OnChangeVibration()
    {
        IsOnVibration = !IsOnVibration;
        LoadVibrationData();
        CameraShaker.Instance.ShortShake2D(0.2f, 0.3f, 25, 5);      // felt at once, where it is on
    }

    public void LoadSoundData() => Draw(sound, IsOnSound);

    public void LoadMusicData() => Draw(music, IsOnMusic);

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
        string campaigns = "";
        foreach (var campaign in GameDataManager.crmCampaignData ?? [])
        {
            campaigns = $"{campaigns}, {campaign.campaignID}";
        }
        crmId.Text = "Campaigns: " + campaigns.TrimStart(',', ' ');
    }
}
