namespace AshBastion.Game;

/// <summary>What the pause menu shows: the skills, the sound switch, and the ways on.</summary>
public sealed class PausePopup : UITweener
{
    public Button archivementBtn = null!, resumeBtn = null!, homeBtn = null!, musicBtn = null!;
    public Label enemyKilledTxt = null!, goldTxt = null!;
    public SkillRows rows = null!;
    public ConfirmQuitGamePopup _quitGamePopup = null!;

    int _btnMusicOn;

    static AudioManager Sound => AudioManager.Instance;

    public int BtnMusicOn
    {
        get => _btnMusicOn;
        set
        {
            _btnMusicOn = value;
            musicIcon.Sprite = LoadResourcesController.Instance.LoadIconSound(value == 1 ? "on" : "off");
        }
    }

    public Image musicIcon = null!;

    public bool IsOnSound { get => Preferences.GetInt("is_on_sound", 1) == 1; set => Preferences.SetInt("is_on_sound", value ? 1 : 0); }

    public bool IsOnMusic { get => Preferences.GetInt("is_on_music", 1) == 1; set => Preferences.SetInt("is_on_music", value ? 1 : 0); }

    public override void OnCreated()
    {
        archivementBtn.AddListener(() => GameController.instance!.totalDamagePopup.Show());
        musicBtn.AddListener(BtnMusicClick);
        homeBtn.AddListener(_quitGamePopup.Show);
        _quitGamePopup.SetUp();
        CheckSound();
    }

    public void CheckSound() => BtnMusicOn = Sound.MusicVolume > 0 || Sound.SFXVolume > 0 ? 1 : 0;

    public override void Show()
    {
        CheckSound();
        rows.ShowOwned();
        enemyKilledTxt.Text = Kit.Number(MapInitializer.instance!.enemyKilled);
        goldTxt.Text = Kit.Number(GameController.instance!.playerGold.Gold);
    }

    public override void Hide() { }

    public override void SetOff() { }

    /// <summary>One switch for music and effects.</summary>
    public void BtnMusicClick()
    {
        bool on = BtnMusicOn != 1;
        Sound.MusicVolume = Sound.SFXVolume = on ? 1 : 0;
        BtnMusicOn = on ? 1 : 0;
        IsOnSound = IsOnMusic = on;
    }

    public void ShowLockSkill() => rows.ShowLocks();
}
