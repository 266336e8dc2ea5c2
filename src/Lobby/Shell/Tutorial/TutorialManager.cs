namespace AshBastion.Game;

/// <summary>
/// Leads a new player through the game: one step after the other, never back. The lobby's progress rules say how far he
/// may be; every check moves him one step towards that and shows what the step has to show.
/// <para>Whoever thinks that he may have got further calls <see cref="TitleScreenController.CheckTutorialSoon"/>. The lobby then
/// applies <see cref="TutorialRules"/> (<see cref="TitleScreenController.OnCheckTutorial"/>) and hands the result to
/// <see cref="OnSetTutorialStep"/>. A screen on which a lesson goes on pushes the next step itself: <see cref="OnCheckTutorial"/>.</para>
/// </summary>
public sealed class TutorialManager : PersistentSingleton<TutorialManager>, ILessons
{
    internal const string StepKey = "tutorial_step", TargetKey = "tutorial_target_step";

    TutorialStep _tutorialStep;

    static TutorialManager() => World.WasReset += () => onReachStep.Clear();

    /// <summary>Raised with the current step after every check.</summary>
    public static EventList<TutorialStep> onReachStep { get; } = new();

    static TitleScreenController? Lobby => TitleScreenController.instance.OrNone();

    public TutorialStep TutorialStep
    {
        get => _tutorialStep;
        set
        {
            Keep(value);
            // Before the first battle is under way there is nothing to go back to: an early quitter starts over.
            if (value > TutorialStep.MoveTutorial)
            {
                Protocol_Set.Protocol_UpdateTutorialStep_Request(GameDataManager.LoginData, null);
            }
        }
    }

    void Keep(TutorialStep step)
    {
        _tutorialStep = step;
        PlayerDataPrefs.CurrentStepTutorial = step.ToString();
        Preferences.SetInt(StepKey, (int)step);
        GameDataManager.LoginData.tutorialStep = step;
    }

    /// <summary>How far the player's progress allows him to be.</summary>
    public TutorialStep TargetStep
    {
        get => (TutorialStep)Preferences.GetInt(TargetKey, 1);
        set => Preferences.SetInt(TargetKey, (int)value);
    }

    /// <param name="callback">Loads the lobby. A new player goes into his first battle instead.</param>
    public void SetTutorialStepOnLoadData(TutorialStep currentStep, Action callback)
    {
        _tutorialStep = currentStep == TutorialStep.None ? TutorialStep.FirstTimePlay : currentStep;
        if (_tutorialStep == TutorialStep.FirstTimePlay)
        {
            OnCheckTutorial(TutorialStep.FirstTimePlay);
            TargetStep = TutorialStep.MoveTutorial;
            return;
        }
        TargetStep = CheckVersionLoadCurrentStep(_tutorialStep);
        callback();
    }

    /// <summary>The lobby is built anew, and the hint that stands there with it. The one at the start of a battle belongs to no step.</summary>
    public void RepeatHint()
    {
        if (Lobby is { } lobby && lobby.uiTutorial.OrNone() is { Object.ActiveInHierarchy: true } hint && hint.gamepadDefaultSelectable != lobby.modeSelectStartButton)
        {
            // These two stand on a card that may not open again: what opens it is pointed at first.
            _tutorialStep -= _tutorialStep is TutorialStep.TargetEvolveItemUnlock or TutorialStep.TechPartEquip ? 2 : 1;
            Preferences.SetInt(EquipmentLevelUpPopup.PointerPreference, 1);
        }
    }

    /// <summary>After an update of the game the target starts again from what this device reached.</summary>
    public TutorialStep CheckVersionLoadCurrentStep(TutorialStep step)
    {
        string before = PlayerDataPrefs.CurrentVersion;
        if (before == Device.Version)
        {
            return step;
        }
        PlayerDataPrefs.CurrentVersion = Device.Version;
        return before.Length == 0 ? step
            : Enum.TryParse(PlayerDataPrefs.CurrentStepTutorial, out TutorialStep stored) ? stored : TutorialStep.None;
    }

    /// <summary>The monthly card is announced early or late, not twice.</summary>
    static TutorialStep Following(TutorialStep step)
    {
        bool card = GameDataManager.GameSegmentSetting.MonthlyCardRework;
        step++;
        return (step == TutorialStep.UnlockMonthlyCard && card) || (step == TutorialStep.UnlockMonthlyCardSoon && !card) ? step + 1 : step;
    }

    public void HideTutorial() => Lobby?.uiTutorial.OrNone()?.Hide();

    /// <param name="currentStep">How far the player may go by the lobby's rules.</param>
    public void OnSetTutorialStep(TutorialStep currentStep) => OnCheckTutorial(currentStep);

    /// <summary>Where the player is that far, the lobby only learns it. Else he goes one step towards <paramref name="stepCheck"/>, and sees it.</summary>
    /// <param name="callback">What some steps do, given by the screen that pushes them.</param>
    public void OnCheckTutorial(TutorialStep stepCheck, Action? callback = null)
    {
        if (_tutorialStep == TutorialStep.None)
        {
            return;     // no player has signed in: a single battle is being tried out
        }
        bool isThere = _tutorialStep >= stepCheck;
        // Who was quick to open a screen is told of it before its lesson goes on.
        if ((isThere || News.Step != TutorialStep.None) && stepCheck != TutorialStep.FirstTimePlay && Lobby?.mainGameUI.Alive() == true)
        {
            onReachStep.Invoke(_tutorialStep);
            return;
        }
        var step = isThere ? _tutorialStep : Following(_tutorialStep);      // outside the lobby the current one is repeated
        TutorialStep = step;
        AnalyticsTracking.Track_Tutorial_Start(step.ToString());
        if (!Act(step, callback))
        {
            return;
        }
        Keep(step);     // the first battle has emptied the store; the server knows the step
        if (step <= TutorialStep.TechPartEquip)
        {
            AnalyticsTracking.Track_Tutorial_End(step.ToString());
        }
        onReachStep.Invoke(step);
    }

    /// <summary>Shows a step. False ends the check: the step has no screen to stand on now, or hands over to another check.</summary>
    bool Act(TutorialStep step, Action? callback)
    {
        switch (step)
        {
            case TutorialStep.FirstTimePlay:
                StartFirstBattle();
                return true;
            case TutorialStep.MoveTutorial or TutorialStep.LootBioFuel when !RunFacts.Now.IsRunning:
                // The battle's hints make no sense outside of it.
                TutorialStep = TutorialStep.UnlockEvolve;
                OnCheckTutorial(TutorialStep.UnlockEvolve);
                return false;
            case TutorialStep.MoveTutorial:
                AudioManager.Instance.SetLowPassFilter(false);
                MoveTutorialPanel.Instance.OrNone()?.Show();
                return true;
            case TutorialStep.LootBioFuel or TutorialStep.CountStep or TutorialStep.UnlockStarterPack:
                return true;
            case TutorialStep.TargetPatrolClaim:
                callback?.Invoke();
                return true;
            case TutorialStep.UnlockEquipment or TutorialStep.TargetEquipmentTab when GameDataManager.LoginData.equipmentDataResponse.equipmentDatas is not { Count: > 0 }:
                return OnCheckTutorialWithSpecialCondition();
            default:
                return Lobby is { } lobby && ActInLobby(lobby, step, callback);
        }
    }

    bool ActInLobby(TitleScreenController lobby, TutorialStep step, Action? callback)
    {
        var home = lobby.mainGameUI.OrNone();
        switch (step)
        {
            case TutorialStep.TargetEvolveTab:
                return PointAtTab(BottomTabGroup.Evolve);
            case TutorialStep.TargetEvolveItem:
                return IsOpen(lobby.talentPanel) && Point(lobby.talentPanel!.demoBtn);
            case TutorialStep.TargetEvolveItemUnlock:
                return Stands(lobby.talentPanel) && (GameDataManager.LoginData.evolve.currentEvolveID > 0 || Point(lobby.talentPanel!.popupTalent?.upLevelBtn));
            case TutorialStep.TargetShopTab:
                return PointAtTab(BottomTabGroup.Shop);
            case TutorialStep.TargetShopCrate:
                if (!Stands(lobby.shopPanel))
                {
                    return false;
                }
                lobby.ShowpanelByType(ScreenType.SupplyCrateShop);
                return Point(lobby.shopPanel!.GetKeyButtonForTutorial());
            case TutorialStep.TargetEquipmentTab or TutorialStep.TechPartTab:
                return PointAtTab(BottomTabGroup.Equipment);
            case TutorialStep.TargetFirstEquipment:
                if (!Stands(lobby.equipmentPanel))
                {
                    return false;
                }
                Preferences.SetInt(EquipmentLevelUpPopup.PointerPreference, 1);
                return Point(lobby.equipmentPanel!.GetFirstEquipmentItem());
            case TutorialStep.TargetEquipmentEquip:
                if (!Stands(lobby.equipmentPanel))
                {
                    return false;
                }
                callback?.Invoke();
                return true;
            case TutorialStep.TargetPatrol when callback is not null:
                callback();     // it is open already, and points at what it has
                return true;
            case TutorialStep.TargetPatrol:
                return Stands(lobby.modeSelectPanel) && Point(home?.patrolBtn);
            case TutorialStep.UnlockDailyChallenge_Enter:
                return Point(home?.dailyChallengeBtn);
            case TutorialStep.UnlockDailyChallenge_Start:
                return Point(home?.startDailyChallenge);
            case TutorialStep.OpenTechPart:
                return Point(lobby.equipmentPanel?.techPartBtn);
            case TutorialStep.FirstTechPart or TutorialStep.TechPartEquip:
                return Point(lobby.techPartPanel.OrNone()?.TargetOf(step));
            case TutorialStep.UnlockQuickEarning:
            case TutorialStep.UnlockDailyDiscount when GameDataManager.LoginData.dataStage.idStageCurrent < ChapterId.Fourth:
                return true;
            default:
                News.Step = step;       // its popup comes as soon as nothing lies over the lobby
                return true;
        }

        bool PointAtTab(int index)
        {
            var tab = lobby.bottomTabGroup.GetBottomTabByIndex(index);
            if (IsOpen(tab._panel))
            {
                OnCheckTutorial(step + 1);      // he is there already
                return false;
            }
            return Point(tab.icon);
        }

        bool Point(Component? target)
        {
            if (target.OrNone()?.Object.Get<Image>() is { } image)
            {
                lobby.uiTutorial.OrNone()?.FitToTargetCanClose(image);
            }
            return true;
        }

        bool Stands(Panel? panel) => IsOpen(panel) || OnCheckTutorialWithSpecialCondition();

        static bool IsOpen(Panel? panel) => panel.OrNone() is { interactable: true };
    }

    /// <summary>A step whose screen is closed must not hold up what comes after it. Always false: the check ends here.</summary>
    bool OnCheckTutorialWithSpecialCondition()
    {
        var target = TargetStep;
        if (_tutorialStep >= target)
        {
            return false;
        }
        if (_tutorialStep <= TutorialStep.TargetEvolveItemUnlock && target > TutorialStep.TargetEvolveItemUnlock)
        {
            OnCheckTutorial(TutorialStep.UnlockShop);
        }
        else if (_tutorialStep <= TutorialStep.UnlockMonthlyCardSoon && target >= TutorialStep.UnlockStage2)
        {
            OnCheckTutorial(TutorialStep.UnlockStage2);
        }
        return false;
    }

    /// <summary>A new player fights before he sees the lobby. What an earlier player left on this device goes.</summary>
    static void StartFirstBattle()
    {
        StageVariants.Apply();
        GameDataManager.CRMTriggerData = [];
        SaveSystem.Load();
        DeviceSettings.ForgetPlayer();
        // Closed in its middle it goes on without a question. Another player's battle bears another name.
        GameDataManager.Instance!.isLoadStageProgress = SaveSystem.data is { countContinue: > 0, skills.Count: > 0 } save
            && save.run.session.Length > 0 && save.run.session == GameDataManager.userEnergyData?.gameSessionID;
        Scenes.LoadAsync(SceneNames.Floors);
    }
}
