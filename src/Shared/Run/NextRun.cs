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
}
