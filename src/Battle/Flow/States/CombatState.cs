namespace AshBastion.Game;

/// <summary>The battle runs.</summary>
public sealed class CombatState : GameState
{
    const float DeathDelay = 0.5f;                              // seconds of real time until the next chance is offered
    const string CardOffered = "First_Open_Buy_Super_Monthly_Card";

    static readonly InputAction pause = Actions.Get("Pause");

    bool deathIsPending;

    static GameSegmentABTestSetting Flags => GameDataManager.GameSegmentSetting;

    public override void OnStarted() => owner.pauseButton.AddListener(OnPause);

    public override void Enter()
    {
        base.Enter();
        if (owner.IsLost)
        {
            OnDeath(); // a burst killed him in the picture in which the pause began
        }
    }

    protected override void AddListeners()
    {
        playerXP.OnLevelChanged.Add(OnLevelUP);
        playerHealth.onDeath.Add(OnDeath);
        pause.Started.Add(OnPauseAction);
        Focus.Select(null);
    }

    protected override void RemoveListeners()
    {
        if (owner.playerXP.Alive())
        {
            playerXP.OnLevelChanged.Remove(OnLevelUP);
            playerHealth.onDeath.Remove(OnDeath);
        }
        pause.Started.Remove(OnPauseAction);
    }

    public override void FrameTick()
    {
        if (PauseController.isPaused || !ReferenceEquals(owner.CurrentState, this))
        {
            return;
        }
        if (!App.IsFocused || App.IsPaused || Input.UsesPad && !Input.HasPad)
        {
            // Asked in every frame, because the player may have left, or his gamepad may have gone, while the battle loaded or a menu was open.
            if (owner.player.Get<PlayerController>()?.pilot is null)
            {
                OnPause();
            }
        }
        else if (owner.victoryIsDue && !owner.IsLost)
        {
            owner.ChangeState<PlayerSurvivedState>();
        }
        else if (owner.extraPicks > 0 && !playerHealth.isDead)
        {
            owner.extraPicks--;
            owner.ChangeState<PowerupMenuState>();
        }
    }

    void OnLevelUP(int level)
    {
        Sound.PlaySound(SoundName.Level_Up);
        Arena.Spawn(FlowTemplates.LevelUp, player.Position2);
        owner.ChangeState<PowerupMenuState>();
    }

    void OnPauseAction()
    {
        if (!PauseController.isPaused)
        {
            OnPause();
        }
    }

    public void OnPause()
    {
        // A pause during another screen would lead out of that one's state.
        if (!ReferenceEquals(owner.CurrentState, this) || owner.checkPanel || playerHealth.isDead)
        {
            return;
        }
        owner.ChangeState<PauseState>();
        owner.infoMC.OrNone()?.ShowInfoMC(AIController.SharedInstance!.Player);
    }

    public override void OnAppPause(bool paused)
    {
        if (paused && !PauseController.isPaused)
        {
            OnPause();
        }
    }

    // ---- death ----

    void OnDeath()
    {
        if (!deathIsPending)
        {
            deathIsPending = true;
            this.StartDelayMethodRealTime(DeathDelay, OnDeathDelayed);
        }
    }

    /// <summary>Looks for a way back to life: the player's own, his card's, a paid one, or a card to buy.</summary>
    void OnDeathDelayed()
    {
        deathIsPending = false;
        if (!owner.IsLost)
        {
            pauseController.SetSpeed(1); // he has won all the same: what comes now need not wait for his fall
            return;
        }
        if (!ReferenceEquals(owner.CurrentState, this))
        {
            return;
        }
        if (owner.ChestIsOpen || PauseController.isPaused)
        {
            OnDeath(); // opened in the picture in which he fell, or the rules of the day are read once more: what is offered would lie under it
            return;
        }
        if (playerHealth.numberRevive >= 1)
        {
            StopBattle();
            playerHealth.numberRevive--;
            playerHealth.onRevive.Invoke();
        }
        else if (owner.numberRevivalFree >= 1)
        {
            StopBattle();
            owner.revivalSuperMonthlyCardUI.Show();
        }
        else if (owner.numberRevival >= 1 && MayPayForRevival())
        {
            StopBattle();
            owner.numberRevival--;
            owner.revivalUI.Show();
        }
        else if (MayOfferCard())
        {
            Preferences.SetInt(CardOffered, 1);
            StopBattle();
            owner.revivalSuperMonthlyCardUI.Show();
        }
        else
        {
            owner.ChangeState<PlayerDeadState>();
        }
    }

    void StopBattle()
    {
        GameTimer.SharedInstance!.Stop();
        pauseController.Pause();
    }

    /// <summary>The first stage is lost without an offer, as long as the player knows nothing else.</summary>
    static bool MayPayForRevival()
    {
        int stage = SelectedMap.Stage?.stageID ?? 0, first = GameDataManager.stages?.listStages.FirstOrDefault()?.stageID ?? 0;
        if (stage != first)
        {
            return true;
        }
        var progress = GameDataManager.LoginData.dataStage;
        return Segment.IsGuided && stage == ChapterId.First
            && progress is not null && (progress.timeSurvived > 0 || progress.idStageCurrent != first);
    }

    /// <summary>Once a day.</summary>
    bool MayOfferCard()
    {
        var step = GameDataManager.LoginData.tutorialStep;
        bool known = step >= TutorialStep.UnlockMonthlyCard && GameDataManager.LoginData.dataStage.idStageCurrent > ChapterId.First
            || step >= TutorialStep.UnlockMonthlyCardSoon && Flags.MonthlyCardRework;
        return owner.numberRevivalFree <= 0 && Flags.ReviveMonthlyCard && known
            && GameDataManager.MonthlyCard is { Count: > 1 } cards && cards[1].expiryDate <= 0
            && Preferences.GetInt(CardOffered) == 0;
    }
}
