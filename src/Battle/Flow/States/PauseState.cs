namespace AshBastion.Game;

/// <summary>The pause menu is open.</summary>
public sealed class PauseState : GameState
{
    public override void OnStarted() => owner.pauseResumeButton.AddListener(OnResume);

    public override void Enter()
    {
        base.Enter();
        pauseController.Pause();
        pauseMenu.Show();
        Sound.FadeOutSounds(0.3f);      // the button's click is heard
        Sound.PlaySound(SoundName.Popup_Show);
    }

    public override void Exit()
    {
        base.Exit();
        pauseMenu.Hide();
        Sound.SetLowPassFilter(false);
    }

    public void OnResume()
    {
        owner.ChangeState<CombatState>();
        pauseController.UnPause();
        owner.powerupListUI.OrNone()?.Hide();
    }
}
