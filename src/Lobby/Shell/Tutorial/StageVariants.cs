namespace AshBastion.Game;

/// <summary>Some test groups play shorter stages with their own levels.</summary>
public static class StageVariants
{
    public static bool Active => GameDataManager.GameSegmentSetting is { nineMinutes: true } or { nineMinutes2: true };

    public static void Apply()
    {
        if (!Active || GameDataManager.character is not { } character)
        {
            return;
        }
        if (GameDataManager.characterNineMin is { } other)
        {
            character.baseStats.listExpLevelup = other.baseStats.listExpLevelup;
        }
        Loadout.CharacterSelection = character.baseStats;
        GameDataManager.stages = (GameDataManager.GameSegmentSetting.nineMinutes2 ? GameDataManager.stagesNineMin2 : GameDataManager.stagesNineMin) ?? GameDataManager.stages;
        int chosen = GameDataManager.LoginData.dataStage.idStageSelect;
        SelectedMap.Stage = GameDataManager.stages?.listStages.FindLast(s => s.stageID == chosen) ?? SelectedMap.Stage;
    }

    /// <summary>Whether the next chest of a chapter can be opened: two open on the way, the last with the victory.</summary>
    public static bool IsChestDue(DataStage progress)
    {
        bool isCleared = progress.idStageReward < progress.idStageCurrent || (progress.idStageReward == progress.idStageCurrent && progress.endStage);
        if (isCleared || progress.currentReward > 1 || GameDataManager.stages?.listStages.Find(s => s.stageID == progress.idStageReward) is not { } stage)
        {
            return isCleared && !progress.endReward;
        }
        int next = progress.currentReward + 1;
        return progress.timeSurvived >= Shorten(stage.stageType switch
        {
            MapType.kiln5 => stage.FloorOfChest(progress.currentReward),
            MapType.square => next * 240 - 120,
            _ => next * 300,
        });
    }

    /// <summary>Seconds that these groups need for a chest.</summary>
    public static int Shorten(int seconds) => !Active ? seconds : seconds switch { 300 => 180, 600 => 360, 360 => 240, _ => seconds };
}
