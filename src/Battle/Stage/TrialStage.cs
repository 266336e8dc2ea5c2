namespace AshBastion.Game;

/// <summary>A trial plays a chapter's waves on open ground: no floors, no gates, and one boss at the end.</summary>
static class TrialStage
{
    /// <param name="stage">The record of this battle alone.</param>
    public static void Make(Stage stage)
    {
        if (stage.stageType == MapType.kiln5)
        {
            stage.stageType = MapType.open;
        }
        var rows = stage.listDataSpawn;
        int last = rows.FindLastIndex(row => row.boss > 0);
        for (int i = rows.Count - 1; i >= 0; i--)
        {
            if (rows[i].boss > 0 && i != last)
            {
                rows.RemoveAt(i);
                continue;
            }
            rows[i].isLastWave = false;
            rows[i].widthArea = rows[i].heightArea = 0;
        }
    }
}
