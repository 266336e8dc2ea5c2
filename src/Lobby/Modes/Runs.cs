namespace AshBastion.Game;

/// <summary>The ways from the lobby into a battle.</summary>
public static class Runs
{
    static TitleScreenController Lobby => TitleScreenController.instance!;

    /// <summary>Asks the server for a run. One at a time: each would cost.</summary>
    /// <param name="price">Energy.</param>
    public static void StartRun(Button? button, int price, Action request, Action? refused = null)
    {
        if (price > 0 && (GameDataManager.userEnergyData is not { } owned || owned.energy < price))
        {
            Header.Instance.OfferEnergy();
        }
        else if (UtilityGame.IsNoneConnectInternet)
        {
            Lobby.noInternetPopup.OrNone()?.Show(() => StartRun(button, price, request, refused));
        }
        else
        {
            Transaction.Run(button, request, refused, isOnlyChance: true);      // where the answer gets lost, the run is paid for
        }
    }

    /// <summary>The battle is paid for: should the program end before it has begun, the next start offers it.</summary>
    public static void KeepPaid(PlayMode mode)
    {
        PayBrokenOff();
        SaveSystem.data.BeginRun(mode, GameDataManager.userEnergyData?.gameSessionID ?? "", mode == PlayMode.DailyChallenge ? SelectedMap.Stage!.stageID : -1);
        SaveSystem.data.run.startedFrom = mode == PlayMode.Normal ? GameDataManager.Instance!.checkPoint : MilestoneCheckPoint.START;
        SaveSystem.Save();
    }

    /// <summary>One of the daily challenge is asked about with the day's record. Where that is late, another battle takes its place: it brings what it had earned.</summary>
    static void PayBrokenOff()
    {
        if (SaveSystem.data.countContinue > 0)
        {
            Lobby.loadStageProgressPopup.OrNone()?.GiveUpUnasked();
        }
    }

    /// <summary>Goes into the battle of a mode. Its stage and rules are set.</summary>
    public static void Enter(PlayMode mode)
    {
        if (mode != PlayMode.Trials)
        {
            KeepPaid(mode);
        }
        else
        {
            PayBrokenOff();
        }
        GameDataManager.Instance!.playMode = mode;
        Leave();
        Scenes.LoadAsync(SceneNames.For(mode));
    }

    /// <summary>What is seen and heard while the lobby makes way for a battle.</summary>
    public static void Leave()
    {
        Lobby.loadingScenePanel.OrNone()?.Show();
        AudioManager.Instance.PlaySound(SoundName.Battle_Start);
        AudioManager.Instance.FadeOutMusic(1);
        AudioManager.Instance.PrepareMusic(SoundName.Stage_1_BGM);
    }
}
