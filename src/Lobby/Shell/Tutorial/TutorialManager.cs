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
            _tutorialStep--;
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

    /// <summary>The next step waits until the news before it have been told.</summary>
    public bool WaitsForNews { get; private set; }

    /// <summary>The lobby goes on. What only announces something is gathered, and told together before the next step that does more.</summary>
    /// <param name="currentStep">How far the player may go now.</param>
    public void OnSetTutorialStep(TutorialStep currentStep)
    {
        var next = Following(_tutorialStep);
        bool moves = _tutorialStep < currentStep, gathers = moves && OnlyAnnounces(next);
        if (Lobby?.newsPopup.OrNone() is { } news && !gathers && news.IsDue(isAtRest: !moves))
        {
            // The next lesson tells them, where it can; else they have their popup, and the lesson waits.
            WaitsForNews = moves;
            HideTutorial();
            if (!moves || LessonNews(next) is not { } step)
            {
                news.Tell(isAtRest: !moves);
            }
            else if (!Agenda.IsClear)
            {
                Lobby.CheckTutorialSoon();
            }
            else
            {
                WaitsForNews = false;
                OnCheckTutorial(currentStep);
                Lobby.uiTutorial.OrNone()?.Tell(step);
            }
            return;
        }
        // A lesson begins at a button of the lobby: nobody must have to close something first.
        WaitsForNews = moves && !gathers && OnlyAnnounces(_tutorialStep) && Lobby is not null && !Agenda.IsClear;
        if (WaitsForNews)
        {
            Lobby!.CheckTutorialSoon();
            return;
        }
        OnCheckTutorial(currentStep);
    }

    /// <summary>What a lesson can tell while it points there, as nothing else is due: that needs no popup of its own.</summary>
    static TutorialStep? LessonNews(TutorialStep lesson) =>
        !News.IsLevelDue && News.Chapter is null && News.Steps is [var step] && Following(step) == lesson ? step : null;

    static bool OnlyAnnounces(TutorialStep step) => step is TutorialStep.UnlockEvolve or TutorialStep.UnlockShop or TutorialStep.UnlockEquipment or TutorialStep.UnlockTechPart
        or (>= TutorialStep.UnlockMonthlyCardSoon and <= TutorialStep.UnlockMonthlyCard) or (>= TutorialStep.UnlockDailyShop and <= TutorialStep.UnlockDailyChallenge);

    /// <summary>The monthly card is announced early or late, not twice.</summary>
    static TutorialStep Following(TutorialStep step)
    {
        bool card = GameDataManager.GameSegmentSetting.MonthlyCardRework;
        step++;
        return (step == TutorialStep.UnlockMonthlyCard && card) || (step == TutorialStep.UnlockMonthlyCardSoon && !card) ? step + 1 : step;
    }

    public void HideTutorial() => Lobby?.uiTutorial.OrNone()?.Hide();

    /// <summary>Moves one step towards <paramref name="stepCheck"/>. Where the player is that far, the lobby only learns it.</summary>
    /// <param name="callback">What some steps do, given by the screen that pushes them.</param>
    public void OnCheckTutorial(TutorialStep stepCheck, Action? callback = null)
    {
        if (_tutorialStep == TutorialStep.None)
        {
            return;     // no player has signed in: a single battle is being tried out
        }
        // Outside the lobby the current step is repeated.
        if (_tutorialStep >= stepCheck && stepCheck != TutorialStep.FirstTimePlay && Lobby?.mainGameUI.Alive() == true)
        {
            onReachStep.Invoke(_tutorialStep);
        }
        else
        {
            Advance(stepCheck, callback);
        }
    }

    void Advance(TutorialStep stepCheck, Action? callback)
    {
        bool moves = _tutorialStep < stepCheck;
        var step = moves ? Following(_tutorialStep) : _tutorialStep;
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
        if (moves && OnlyAnnounces(step))
        {
            Lobby?.OnCheckTutorial();
        }
    }

    /// <summary>Shows a step. False ends the check: the step has no screen to stand on now, or hands over to another check.</summary>
    bool Act(TutorialStep step, Action? callback)
    {
        var lobby = Lobby;
        switch (step)
        {
            case TutorialStep.FirstTimePlay:
                StartFirstBattle();
                return true;
            case TutorialStep.MoveTutorial:
                if (!RunFacts.Now.IsRunning)
                {
                    return SkipBattleSteps();
                }
                AudioManager.Instance.SetLowPassFilter(false);
                MoveTutorialPanel.Instance.OrNone()?.Show();
                return true;
            case TutorialStep.LootBioFuel:
                return RunFacts.Now.IsRunning || SkipBattleSteps();
            case TutorialStep.None or TutorialStep.CountStep or TutorialStep.UnlockStarterPack:
                return true;
            case TutorialStep.UnlockMonthlyCardSoon when !GameDataManager.GameSegmentSetting.MonthlyCardRework:
            case TutorialStep.UnlockMonthlyCard when GameDataManager.GameSegmentSetting.MonthlyCardRework:
                return true;
        }
        if (step == TutorialStep.TargetPatrolClaim)
        {
            callback?.Invoke();
            return true;
        }
        if (step == TutorialStep.UnlockEquipment && GameDataManager.LoginData.equipmentDataResponse.equipmentDatas is not { Count: > 0 })
        {
            return OnCheckTutorialWithSpecialCondition(step);
        }
        return lobby is not null && ActInLobby(lobby, step, callback);
    }

    bool ActInLobby(TitleScreenController lobby, TutorialStep step, Action? callback)
    {
        var home = lobby.mainGameUI.OrNone();
        int tab = lobby.bottomTabGroup.GetCunrrentIndexTab();
        switch (step)
        {
            case TutorialStep.TargetShopTab when tab == BottomTabGroup.Shop:
            case TutorialStep.TargetEquipmentTab or TutorialStep.TechPartTab when tab == BottomTabGroup.Equipment:
            case TutorialStep.UnlockDailyChallenge_Enter when home?.DailyChallengePanel.OrNone() is { Object.ActiveSelf: true }:
            case >= TutorialStep.TechPartTab and <= TutorialStep.TechPartEquip when WearsAttackPart():
                lobby.CheckTutorialSoon();       // he is there already: on to the next step
                return true;
            case TutorialStep.TargetEvolveTab:
                return Point(lobby.bottomTabGroup.GetBottomTabByIndex(BottomTabGroup.Evolve).icon);
            case TutorialStep.TargetEvolveItem:
                return Open(lobby.talentPanel) && Point(lobby.talentPanel!.demoBtn);
            case TutorialStep.TargetEvolveItemUnlock:
                return Stands(lobby.talentPanel) && (GameDataManager.LoginData.evolve.currentEvolveID > 0 || Point(lobby.talentPanel!.popupTalent?.upLevelBtn));
            case TutorialStep.TargetShopTab:
                return Point(lobby.bottomTabGroup.GetBottomTabByIndex(BottomTabGroup.Shop).icon);
            case TutorialStep.TargetShopCrate:
                if (!Stands(lobby.shopPanel))
                {
                    return false;
                }
                lobby.ShowpanelByType(ScreenType.SupplyCrateShop);
                return Point(lobby.shopPanel!.GetKeyButtonForTutorial());
            case TutorialStep.TargetEquipmentTab or TutorialStep.TechPartTab:
                return Point(lobby.bottomTabGroup.GetBottomTabByIndex(BottomTabGroup.Equipment).icon);
            case TutorialStep.TargetFirstEquipment:
                if (!Stands(lobby.equipmentPanel))
                {
                    return false;
                }
                Preferences.SetInt("TutorialStep.TargetEquipmentEquip", 1);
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
            case TutorialStep.UnlockRateting:
                News.IsRatingDue = true;
                return true;
            case TutorialStep.UnlockQuickEarning:
            case TutorialStep.UnlockDailyDiscount when GameDataManager.LoginData.dataStage.idStageCurrent < ChapterId.Fourth:
                return true;
            case TutorialStep.UnlockDailyChallenge_Enter:
                return Point(home?.dailyChallengeBtn);
            case TutorialStep.UnlockDailyChallenge_Start:
                return Point(home?.startDailyChallenge);
            case TutorialStep.OpenTechPart:
                return Point(lobby.equipmentPanel?.techPartBtn);
            case TutorialStep.FirstTechPart or TutorialStep.TechPartEquip:
                return Point(lobby.techPartPanel.OrNone()?.TargetOf(step));
            default:
                News.Add(step);
                return true;
        }

        bool Point(Component? target)
        {
            if (target.OrNone()?.Object.Get<Image>() is { } image)
            {
                lobby.uiTutorial.OrNone()?.FitToTargetCanClose(image);
            }
            return true;
        }

        bool Stands(Panel? panel) => Open(panel) || OnCheckTutorialWithSpecialCondition(step);

        static bool Open(Panel? panel) => panel.OrNone() is { interactable: true };

        static bool WearsAttackPart() => GameDataManager.LoginData.equipmentDataResponse.gadgetSlots is { } slots && $"{slots.attack_1}{slots.attack_2}{slots.attack_3}".Length > 0;
    }

    /// <summary>The battle's hints make no sense outside of it.</summary>
    bool SkipBattleSteps()
    {
        TutorialStep = TutorialStep.UnlockEvolve;
        OnCheckTutorial(TutorialStep.UnlockEvolve);
        return false;
    }

    /// <summary>A step whose screen is closed must not hold up what comes after it. Always false: the check ends here.</summary>
    public bool OnCheckTutorialWithSpecialCondition(TutorialStep stepCheck)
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
