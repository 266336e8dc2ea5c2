/*
 * Reports how a run ended and notes the facts that campaigns go by. The result popups call Defeat
 * or Victory after RunSnapshot.End; Surrender ends the snapshot itself. The play mode picks the
 * request, and its counts are read from the live map, controller and timer at that moment, so the
 * battle must still be loaded. What the server answers comes back through the callbacks.
 */
namespace AshBastion.Game;

/// <summary>Tells the server how a run has ended, and notes what offers wait for.</summary>
public static class RunReport
{
    const int Won = 1, Lost = 0;
    /// <summary>
    /// Trials count differently from the main stage and the daily challenge: 1 is a loss here and a
    /// win there.
    /// </summary>
    const int TrialLost = 1, TrialWon = 2;
    const float WonTime = 900;

    static MapInitializer Map => MapInitializer.instance!;
    static GameController Game => GameController.instance!;
    static int Gold => Game.playerGold.Gold;
    static string Run => GameDataManager.userEnergyData?.gameSessionID ?? "";

    public static int StageId => SelectedMap.Stage?.stageID ?? 0;

    /// <summary>The floors behind him. One whose gate is open is cleared, whether he has gone through it or not.</summary>
    public static int FloorReached => Math.Max(0, Game.stageProgress.OrNone()?.currentFloor ?? 0) + (Map.hordeSpawner.isClearedFloor ? 1 : 0);

    /// <summary>1 for the first stage, 0 for one that is not in the list.</summary>
    public static int NumericalOrder(int stage) => (GameDataManager.stages?.listStages.FindLastIndex(s => s.stageID == stage) ?? -1) + 1;

    /// <param name="rewards">What a main stage or the daily challenge gave.</param>
    public static void Defeat(PlayMode mode, Action<EndGamePlayDataResponse> rewards, Action goldMine)
    {
        switch (mode)
        {
            case PlayMode.Normal:
                MainStage(Lost, FloorReached, rewards);
                NoteLoss();
                break;
            case PlayMode.Trials:
                Trial(TrialLost, null);
                break;
            case PlayMode.GoldMine:
                // The content of the answer is dropped: it only tells when to call goldMine, which
                // shows the gold picked up.
                Protocol_Set.Protocol_EndGoldMine_Request(1, Gold, _ => goldMine());
                break;
            case PlayMode.DailyChallenge:
                Daily(Lost, GameTimer.SharedInstance!.dailyChallengeTimer, rewards);
                break;
        }
    }

    public static void Victory(PlayMode mode, Action<EndGamePlayDataResponse> rewards, Action goldMine)
    {
        // Read before the request goes out, so the answer is judged by the stage that was newest
        // at the win. With newest at 5, winning 5 tracks 6 as unlocked and 5 as complete; winning
        // 3 tracks neither.
        int newest = GameDataManager.LoginData.dataStage.idStageCurrent;
        switch (mode)
        {
            case PlayMode.Normal:
                GameDataManager.Instance!.isDefeat = StateStatus.Victory;
                // Goes by the place in the stage list, not by the ID; any other win in normal mode
                // sets it back to 0.
                PlayerDataPrefs.VictoryShowPurple = NumericalOrder(StageId) is 2 or 4 ? 1 : 0;
                MainStage(Won, WonTime, reply =>
                {
                    if (StageId >= newest)
                    {
                        PellowTracking.Track_Client_Unlock_Meta("Campaign", newest + 1, -1);
                        PellowTracking.Track_Client_Unlock_Meta("UnlockTrials", newest + 1, 1);
                        AnalyticsTracking.Track_Chapter_Complete(newest);
                    }
                    rewards(reply);
                });
                CampaignFacts.Note(CRMTriggerConditionEnum.STAGE_CLEAR_STAGE, StageId);
                CampaignFacts.Note(CRMTriggerConditionEnum.STAGE_CLEAR_TIMES, CampaignFacts.Count("STAGE_CLEAR_TIMES_" + StageId));
                break;
            case PlayMode.Trials:
                var trial = GameDataManager.Instance!.trialsRequestData;
                Trial(TrialWon, _ =>
                {
                    // Winning level 1 or 2 tracks the next one, 2 or 3, as unlocked; from level 3
                    // on nothing is tracked.
                    if (trial is { difficultyLevel: <= 2 })
                    {
                        PellowTracking.Track_Client_Unlock_Meta("UnlockTrials", trial.stageId, trial.difficultyLevel + 1);
                    }
                });
                break;
            case PlayMode.GoldMine:
                Protocol_Set.Protocol_EndGoldMine_Request(1, Gold, _ => goldMine());
                break;
            case PlayMode.DailyChallenge:
                Daily(Won, GameTimer.SharedInstance!.dailyChallengeTimer, rewards);
                break;
        }
    }

    /// <summary>Trials and the gold mine hear nothing of it.</summary>
    public static void Surrender()
    {
        var mode = GameDataManager.Instance!.playMode;
        if (mode == PlayMode.DailyChallenge && ServerTime.Now >= SaveSystem.data.dayEnds)
        {
            // Its report brings what its chests hold: the lobby sends that first of all, and shows them.
            RunSnapshot.Take();
            RunSnapshot.End();
            // Nothing is sent on this path: the run is only marked as owed, and the method returns
            // before the requests below.
            SaveSystem.data.run.isOwed = true;
            return;
        }
        RunSnapshot.End();
        switch (mode)
        {
            case PlayMode.Normal:
                MainStage(Lost, FloorReached, null);
                NoteLoss();
                break;
            case PlayMode.DailyChallenge:
                Daily(Lost, GameTimer.SharedInstance!.timer, null);
                break;
        }
    }

    /// <summary>
    /// On a loss, time carries the floor reached, not seconds; on a win it is WonTime. The three
    /// pick-up counts go by position: bomb, magnet, heart.
    /// </summary>
    static void MainStage(int status, float time, Action<EndGamePlayDataResponse>? reply) =>
        Protocol_Set.Protocol_EndMainStage_Request(status, time, Map.enemyKilled, Map.eliteKilled, [Map.numberBomb, Map.numberMagnet, Map.numberHeart], Gold, Run, reply);

    static void Daily(int status, float time, Action<EndGamePlayDataResponse>? reply) =>
        Protocol_Set.Protocol_EndDailyChallenge_Request(status, time, Map.enemyKilled, Gold, Run, reply);

    /// <summary>
    /// Without request data nothing is sent and reply is never called. The kills are written into
    /// the shared request object itself.
    /// </summary>
    static void Trial(int status, Action<TrialsDataResponse>? reply)
    {
        if (GameDataManager.Instance!.trialsRequestData is { } trial)
        {
            trial.enemyDeath = Map.enemyKilled;
            Protocol_Set.Protocol_EndTrials_Request(trial, status, reply);
        }
    }

    static void NoteLoss()
    {
        CampaignFacts.Note(CRMTriggerConditionEnum.STAGE_LOSE_STAGE, StageId);
        // MathF.Round takes halves to the even number: 90.5 becomes 90, and 91.5 becomes 92.
        CampaignFacts.Note(CRMTriggerConditionEnum.STAGE_LOSE_MILESTONE, (int)MathF.Round(GameTimer.SharedInstance!.timer));
        // The key holds the stage ID, so losses are counted for each stage apart.
        CampaignFacts.Note(CRMTriggerConditionEnum.STATE_LOSE_TIMES, CampaignFacts.Count("STATE_LOSE_TIMES_" + StageId));
    }
}
