namespace AshBastion.Game;

/// <summary>What the next battle is played with, outside of the main stages. The lobby sets it, and a battle that goes on with a run finds it again.</summary>
public static class NextRun
{
    static LoadResourcesController Assets => LoadResourcesController.Instance;

    public static void SetTrial(int stage, int difficulty, IEnumerable<DifficultData> rules)
    {
        var context = GameDataManager.Instance!;
        context.trialsRequestData = new TrialsRequestData(stage, 1, difficulty);
        context.difficultyModifiers = [.. rules.Select(rule => Assets.LoadDifficultyModifier<BattleRule>((int)rule.difficultType))];
        SelectedMap.Stage = GameDataManager.stages?.listStages.Find(s => s.stageID == stage) ?? SelectedMap.Stage;
    }

    /// <summary>The map of a day as the server wants it. A copy: the next day finds the configuration as it was.</summary>
    public static Stage? MapOf(DailyChallengeData today)
    {
        if (GameDataManager.dailyChallengeConfigData?.dailyChallengeMapConfigs.Find(s => s.stageID == today.stage_id)?.Clone() is not { } map)
        {
            Log.Error($"Not found the Map:{today.stage_id}");
            return null;
        }
        map.stageStatsmultiplier = today.stage_statsmultiplier;
        map.stageAtkMultiplier = today.stage_atkmultiplier;
        map.stageDroprateMobs = today.stage_droprate_mobs;
        map.dropDesign = today.boss_drop_design;
        map.dropDesignBonus = today.boss_drop_design_bonus;
        map.dropEquipment1 = today.boss_drop_equipment_1;
        map.dropEquipment2 = today.boss_drop_equipment_2;
        return map;
    }

    public static void SetChallenge(DailyChallengeData today, Stage map)
    {
        GameDataManager.Instance!.difficultyModifiers = [.. (today.buff_debuff ?? []).Select(card => Assets.LoadMapBuffDefbuffModifier<BattleRule>(card.id)).Where(rule => rule is not null)];
        SelectedMap.Stage = map;
    }

    /// <summary>Mode, stage and modifiers of a run that was broken off.</summary>
    public static void Restore()
    {
        var context = GameDataManager.Instance!;
        context.playMode = SaveSystem.data.playerMode;
        switch (context.playMode)
        {
            case PlayMode.Normal:
                break;
            case PlayMode.Trials:
                var trial = SaveSystem.data.trialIndex;
                var chapter = context.trialsResponeData?.data.trialsChapterDatas.Find(c => c.stageId == trial.stage_ID);
                SetTrial(trial.stage_ID, trial.difficultyLevel, chapter?.trialsStageDatas.Find(s => s.difficultyLevel == trial.difficultyLevel)?.difficultDatas ?? []);
                break;
            case PlayMode.GoldMine:
                SelectedMap.Stage = GameDataManager.stageGoldMine;
                break;
            case PlayMode.DailyChallenge when GameDataManager.dailyChallengeData is { } today:
                if (MapOf(today) is { } map)
                {
                    SetChallenge(today, map);
                }
                break;
            default:
                Log.Warning($"The {context.playMode} is unregistered");
                break;
        }
    }
}
