namespace AshBastion.Game;

/// <summary>Asks once more before the run is given up.</summary>
public sealed partial class ConfirmQuitGamePopup : Panel
{
    public Button _confirmButton = null!;

    public void SetUp() => _confirmButton.AddListener(ConfirmButtonListener);

    public override void Show()
    {
        base.Show();
        AudioManager.Instance.PrepareMusic(SoundName.Lobby_BGM);      // it is not ready in time if it is begun on the way
    }

    public void ConfirmButtonListener()
    {
        var game = GameController.instance!;
        Hide();
        if (game.endGame && !game.IsLost)
        {
            (game.CurrentState as PauseState)?.OnResume(); // the last boss has fallen: the victory comes at once, and leads home
            return;
        }
        RunReport.Surrender();
        SaveSystem.Save();
        game.loadingPanel.Show();
        PauseController.SharedInstance!.UnPause();
        AudioManager.Instance.FadeOutSounds(0.4f, isOver: true);
        AudioManager.Instance.SetLowPassFilter(false);      // muffled, if he died in the picture in which the pause began
        PellowTracking.Track_Client_Reachability_Funnel_FTUE(FUNNEL_DEFAULT_STEP.GAME_FINISH);
        AnalyticsTracking.Track_Stage_End(SelectedMap.Stage!, "surender", SkillGenerator.Instance!.skillSelecteds);      // it also unlocks skills
        Scenes.LoadAsync("TitleScreen");
        GamePerformanceManager.LoadScene(1, 0);
    }
}

public sealed partial class ConfirmQuitGamePopup : ILayout
{
    void ILayout.Build()
    {
        opens = SoundName.Popup_Show;
        var box = this.Popup(Texts.Of("surrender_title"), 860, 860, out closeButton);
        box.Puppet("ui/battle/surrender", 430, 270, 300, 300).Object.Add<WavingFlag>();
        box.Paragraph(Texts.Of(GameDataManager.Instance!.playMode == PlayMode.GoldMine ? "surrender_mine" : "surrender_text"), 430, 520, 700, 170, 38);
        defaultCloseBtn = box.Button(ButtonKind.Blue, Texts.Of("surrender_stay"), 240, 720, 340, 126);
        gamepadDefaultSelectable = defaultCloseBtn;
        _confirmButton = box.Button(ButtonKind.Red, Texts.Of("pause_surrender"), 620, 720, 340, 126);
    }

    sealed class WavingFlag : Component
    {
        public override void FrameTick()
        {
            var flag = Get<Puppet>()!["flag"];
            flag.Turn = 5 * MathF.Sin((float)Time.Real * 3);
            flag.Scale = new Vector2(1 + 0.05f * MathF.Sin((float)Time.Real * 5), 1);
        }
    }
}
