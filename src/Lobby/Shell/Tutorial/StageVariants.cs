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
        int chosen = GameDataManager.LoginData.dataStage?.idStageSelect ?? 0;
        SelectedMap.Stage = GameDataManager.stages?.listStages.FindLast(s => s.stageID == chosen) ?? SelectedMap.Stage;
    }

    /// <summary>Seconds that these groups need for a chest.</summary>
    public static int Shorten(int seconds) => !Active ? seconds : seconds switch { 300 => 180, 600 => 360, 360 => 240, _ => seconds };
}
