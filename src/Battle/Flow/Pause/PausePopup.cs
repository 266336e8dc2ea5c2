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

    /// <summary>One switch for music and effects. On again is what was on before.</summary>
    public void BtnMusicClick()
    {
        const int Music = 1, Effects = 2;
        if (BtnMusicOn == 1)
        {
            DeviceSettings.Muted.Value = (Sound.MusicVolume > 0 ? Music : 0) | (Sound.SFXVolume > 0 ? Effects : 0);
            Sound.MusicVolume = Sound.SFXVolume = 0;
        }
        else
        {
            Sound.MusicVolume = (DeviceSettings.Muted.Value & Music) / Music;
            Sound.SFXVolume = (DeviceSettings.Muted.Value & Effects) / Effects;
        }
        CheckSound();
    }

    public void ShowLockSkill() => rows.ShowLocks();
}
