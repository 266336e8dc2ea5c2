using System.Collections;

namespace AshBastion.Game;

/// <summary>What defeat and victory have in common: the clock stands, and every button leads home.</summary>
public abstract class RunEndState : GameState
{
    readonly List<(Button Button, Action Click)> bound = [];

    public override void Enter()
    {
        base.Enter();
        GameTimer.SharedInstance!.Stop();
        Sound.SetLowPassFilter(true);
    }

    public override void Exit()
    {
        base.Exit();
        owner.powerupListUI.OrNone()?.Hide();
        Sound.SetLowPassFilter(false);
        Sound.FadeOutMusic(0.4f);
        Sound.FadeOutSounds(0.4f, isOver: true);
    }

    /// <summary>A quiet piece for as long as he reads, once the fanfare has nearly ended.</summary>
    protected void PlayOn(float after)
    {
        Sound.PrepareMusic(SoundName.Result_BGM);
        this.StartDelayMethodRealTime(after, () =>
        {
            if (ReferenceEquals(owner.CurrentState, this))
            {
                Sound.SetLowPassFilter(false);
                Sound.musicSource.Pitch = 1;        // a mushroom may still work
                Sound.PlayMusic(SoundName.Result_BGM);
                Sound.FadeInMusic(3);
            }
        });
    }

    protected void Bind(Button button, Action action)
    {
        Action click = () => Extension.PlayClick(action);
        button.onClick.Add(click);
        bound.Add((button, click));
    }

    protected void BindPiggy(Button button, Action action) => Bind(button, () =>
    {
        PlayerDataPrefs.OpenPiggyBankEndGame = true;
        action();
    });

    protected override void RemoveListeners()
    {
        foreach (var (button, click) in bound)
        {
            button.onClick.Remove(click);
        }
        bound.Clear();
    }
}

/// <summary>The player is dead for good.</summary>
public sealed class PlayerDeadState : RunEndState
{
    public override void Enter()
    {
        base.Enter();
        if (owner.playerCameraRig.OrNone() is { } rig)
        {
            rig.Enabled = false;
        }
        StartRoutine(LoseVisionCR());
        Bind(owner.retryRunButton, OnClickQuit);
        Bind(owner.noThanksD, OnClickQuit);
        BindPiggy(owner.piggyDeBtn, OnClickQuit);
    }

    IEnumerator LoseVisionCR()
    {
        // A death under the level-up menu ends here with the time still stopped, and this wait needs it.
        pauseController.UnPause();
        Sound.FadeOutMusic(0.5f);
        Sound.FadeOutSounds(0.5f, isOver: true);      // a siren may have waited behind the offer of a revival
        yield return Wait.Seconds(0.5f);
        hud.Hide();
        Sound.PlaySound(SoundName.Stage_Lose);
        PlayOn(5);
        endScreenUIC.Show(false);
        pauseController.Pause();
        pauseController.timeScale = 1; // his fall had slowed it down
    }

    public void OnClickQuit() => owner.ChangeState<TransitionToTitleState>();
}

/// <summary>The stage is won.</summary>
public sealed class PlayerSurvivedState : RunEndState
{
    public override void Enter()
    {
        base.Enter();
        // Whoever has won cannot lose any more.
        playerHealth.isInvincible.Flip();
        StartRoutine(KillEnemiesCR());
        Bind(owner.retrySurvivalButton, OnClickRetry);
        Bind(owner.noThanksV, OnClickRetry);
        BindPiggy(owner.piggyVicBtn, OnClickRetry);
    }

    IEnumerator KillEnemiesCR()
    {
        yield return Wait.Seconds(0.3f);
        const float Falling = 0.4f;
        yield return AIController.SharedInstance!.KillOutward(BossDeath.Instance.OrNone()?.Place ?? Arena.Player!.Position2, Falling);
        yield return Wait.Seconds(1.5f - Falling);
        pauseController.Pause();
        Sound.FadeOutMusic(0.5f);
        yield return Wait.RealSeconds(0.5f);
        Sound.PlaySound(SoundName.Stage_Win);
        PlayOn(4.5f);
        hud.Hide();
        endScreenUIC.Show(true);
    }

    public void OnClickRetry() => owner.ChangeState<TransitionToTitleState>();
}

/// <summary>Leaves the battle: saves what it was worth, covers the screen, loads another scene.</summary>
public abstract class TransitionState : GameState
{
    const float CoveredTime = 1.5f; // seconds of real time

    public override void Enter()
    {
        base.Enter();
        endScreenUIC.Hide();
        StartRoutine(Leave());
        PointsTracker.pts += ScoreCalculator.SharedInstance.OrNone()?.GetScore().totalScore ?? 0;
        SaveSystem.data.points = PointsTracker.pts;
        SaveSystem.Save();
    }

    protected abstract string Target { get; }
    protected abstract int BuildIndex { get; }

    IEnumerator Leave()
    {
        yield return Wait.RealSeconds(CoveredTime);
        // The time scale outlives the scene.
        pauseController.UnPause();
        Scenes.Load(Target);
        GamePerformanceManager.LoadScene(BuildIndex, 0);
    }
}

public sealed class TransitionToTitleState : TransitionState
{
    protected override string Target => "TitleScreen";
    protected override int BuildIndex => 1;

    public override void Enter()
    {
        owner.loadingPanel.Show();
        Sound.PrepareMusic(SoundName.Lobby_BGM);
        base.Enter();
    }
}
