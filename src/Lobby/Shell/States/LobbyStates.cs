using System.Collections;

namespace AshBastion.Game;

/// <summary>A state of the lobby. A visit passes through three short ones and rests in <see cref="ModeSelectState"/>.</summary>
public abstract class TitleScreenState : State
{
    protected TitleScreenController owner = null!;

    public override void OnCreated() => owner = Object.GetInParents<TitleScreenController>()!;

    /// <summary>With the next frame. The loading picture waits for the last of them.</summary>
    protected void GoOn<T>() where T : State, new()
    {
        StartRoutine(Change());

        IEnumerator Change()
        {
            yield return null;
            owner.ChangeState<T>();
        }
    }
}

public sealed class TitleMainMenuState : TitleScreenState
{
    public override void Enter()
    {
        base.Enter();
        Input.ShowsPointer = true;
        GoOn<LoadoutSelectState>();
    }
}

public sealed class LoadoutSelectState : TitleScreenState
{
    public override void Enter()
    {
        base.Enter();
        GoOn<ModeSelectState>();
    }

    public override void Exit()
    {
        base.Exit();
        SaveSystem.Save();
    }
}

/// <summary>The lobby as the player knows it. It ends with the start of a main stage.</summary>
public sealed class ModeSelectState : TitleScreenState
{
    /// <summary>Energy that a main stage costs.</summary>
    public const int Price = 5;

    readonly List<(Button Button, Action Action)> bound = [];

    public override void Enter()
    {
        base.Enter();
        if (owner.modeSelectPanel.OrNone() is { } home && owner.bottomTabGroup.GetCunrrentIndexTab() == BottomTabGroup.Home)
        {
            home.Show();
            owner.popupOpenning.RemoveAll(panel => ReferenceEquals(panel, home));
        }
        owner.loadingPanel.OrNone()?.Hide();
    }

    protected override void AddListeners()
    {
        Bind(owner.modeSelectStartButton, OnPlayButton);
        Bind(owner.checkPointSelectPanel?.btn_start, OnPlayAtCheckPoint);
        Bind(owner.continueButton, OnClickContinue);
        Bind(owner.equipmentButton, () => owner.ShowpanelByType(ScreenType.Equipment));
        Bind(owner.talentButton, ShowTalentPanel);
    }

    protected override void RemoveListeners()
    {
        bound.ForEach(b => b.Button.onClick.Remove(b.Action));
        bound.Clear();
    }

    void Bind(Button? button, Action action)
    {
        if (button.Alive())
        {
            Action click = () => Extension.PlayClick(action);
            button.onClick.Add(click);
            bound.Add((button, click));
        }
    }

    void OnPlayButton()
    {
        if (GameDataManager.GameSegmentSetting.CheckPointChapter && owner.checkPointSelectPanel.Alive())
        {
            owner.checkPointSelectPanel.Show();
        }
        else
        {
            OnClickPlay();
        }
    }

    public void OnClickPlay()
    {
        SelectedMap.HasGoldChest = true;
        Play();
    }

    public void OnPlayAtCheckPoint()
    {
        Log.Trace("Play at check point " + GameDataManager.Instance!.checkPoint);
        Play();
    }

    void Play() => Runs.StartRun(owner.modeSelectStartButton, Price, () => Protocol_Set.Protocol_PlayMainStage_Request(reply =>
    {
        if (owner.CurrentState == this)
        {
            UpdateEnergy(reply);
            Runs.KeepPaid(PlayMode.Normal);
            owner.ChangeState<LoadingState>();
        }
    }));

    public void UpdateEnergy(UserEnergyDataResponse dataEnergy)
    {
        owner.loadingPanel.OrNone()?.OnLoad();
        if (PellowTracking.Instance.OrNone() is { } tracking)
        {
            tracking.game_session_id = dataEnergy.data.gameSessionID;
        }
        GameDataManager.userEnergyData = dataEnergy.data;
        if (dataEnergy.data.energy >= dataEnergy.data.maxEnergy)
        {
            NotificationScript.Instance.SetNotificationFullEnergy6H(Clock.UnixSeconds + Header.ReminderDelay);
        }
    }

    /// <summary>In the mode in which the run was broken off.</summary>
    public void OnClickContinue() => owner.loadStageProgressPopup.OrNone()?.OnContinue();

    public void ShowTalentPanel()
    {
        PellowTracking.Track_Client_Enter_Meta("evolve", "lobby_button");
        owner.talentPanel.OrNone()?.Show();
    }
}

/// <summary>A main stage is on its way.</summary>
public sealed class LoadingState : TitleScreenState
{
    const int LobbyIndex = 1;

    public override void Enter()
    {
        base.Enter();
        GameDataManager.Instance!.playMode = PlayMode.Normal;
        owner.loadingPanel.OrNone()?.Hide();        // its veil would darken what the picture comes over
        Runs.Leave();
        StartRoutine(Load());
    }

    static IEnumerator Load()
    {
        yield return null;
        var load = Scenes.LoadAsync(SceneNames.Floors);
        load.AllowActivation = false;
        while (!load.IsDone)
        {
            if (load.Progress >= 0.9f)
            {
                GamePerformanceManager.LoadScene(LobbyIndex, 0);
                load.AllowActivation = true;
            }
            yield return null;
        }
    }
}
