using AshBastion.Contract;

namespace AshBastion.Server;

/// <summary>Each chapter again under harder rules. Beating one trial opens the next of its chapter.</summary>
static class Trials
{
    const int Won = 2;

    public static void Map(Routes routes)
    {
        routes.Get(Api.Trials, call => Reply(call, []));
        routes.Post(Api.EndTrials, End);
        routes.Post(Api.TrialsReward, Claim);
    }

    public static string Key(int stage, int difficulty) => $"{stage}-{difficulty}";

    static TaskStatus Status(PlayerRecord player, int stage, int difficulty)
    {
        if (player.Trials.TryGetValue(Key(stage, difficulty), out var status))
        {
            return status;
        }
        var open = stage <= player.Stage && (difficulty == 1 || player.Trials.ContainsKey(Key(stage, difficulty - 1)));
        return open ? TaskStatus.Inprogress : TaskStatus.None;
    }

    static object End(PlayerCall call)
    {
        var report = call.Read<TrialsRequestData>();
        var player = call.Player;
        var status = Status(player, report.stageId, report.difficultyLevel);
        if (Find(report) == null || status == TaskStatus.None)
        {
            throw new Refusal("This trial is not open yet.");
        }
        player.Count(TaskConditionType.TASK_CONDITION_14_DEFEAT_X_MONSTER, Math.Clamp(report.enemyDeath, 0, 20000));
        if (report.status == Won)
        {
            player.Count(TaskConditionType.TASK_CONDITION_17_CLEAR_CHALLENGE_STAGE_X_TIMES);
            player.Trials.TryAdd(Key(report.stageId, report.difficultyLevel), TaskStatus.Completed);
        }
        call.Store.CopySoon();
        return Reply(call, []);
    }

    static TrialsStageData? Find(TrialsRequestData request) =>
        ServerTables.Trials.Find(chapter => chapter.stageId == request.stageId)?.trialsStageDatas.Find(trial => trial.difficultyLevel == request.difficultyLevel);

    static object Claim(PlayerCall call)
    {
        var request = call.Read<TrialsRequestData>();
        var key = Key(request.stageId, request.difficultyLevel);
        return Reply(call, call.Once("trial", key, () =>
        {
            if (call.Player.Trials.GetValueOrDefault(key) != TaskStatus.Completed)
            {
                throw new Refusal("This trial is not won yet.");
            }
            call.Player.Trials[key] = TaskStatus.Claimed;
            return Rewards.Give(call, Find(request)!.rewardDatas);
        }));
    }

    static TrialsDataResponse Reply(PlayerCall call, List<BaseRewardData> rewards) => new()
    {
        data = new TrialsData
        {
            trialsChapterDatas = ServerTables.Trials.ConvertAll(chapter => new TrialsChapterData
            {
                stageId = chapter.stageId,
                chapterName = chapter.chapterName,
                trialsStageDatas = chapter.trialsStageDatas.ConvertAll(trial => new TrialsStageData
                {
                    dataId = trial.dataId,
                    difficultyLevel = trial.difficultyLevel,
                    difficultDatas = trial.difficultDatas,
                    rewardDatas = trial.rewardDatas,
                    status = Status(call.Player, chapter.stageId, trial.difficultyLevel),
                }),
            }),
            claimRewards = rewards,
            user = call.User(),
        },
    };
}
