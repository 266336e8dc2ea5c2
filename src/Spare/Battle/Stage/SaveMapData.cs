/*
 * Loads, edits and saves hand-drawn floors as JSON, grouped by stage and then by floor index. The
 * edits change the data in memory and then write all of it, so LoadData has to run first or the
 * file's earlier floors are lost. TestMapConfigure looks up one floor in that same data for a
 * test.
 */
using System.Text.Json;

namespace AshBastion.Game;

public sealed class MapConfig
{
    public List<StageMapData> allStageMap = [];
}

public sealed class StageMapData
{
    public int stageId;
    public List<FloorMapData> listFloor = [];
}

public sealed class FloorMapData
{
    public int indexFloor, width, height;

    /// <summary>Rows of the floor; 1 is an obstacle.</summary>
    public int[][] positionObstacle = [];
}

/// <summary>Floors drawn by hand, kept in one file for whoever designs them. Battles read the built-in ones.</summary>
public static class SaveMapData
{
    /// <summary>
    /// The map classes hold public fields, which System.Text.Json skips by default; without this
    /// the floors would be neither written nor read.
    /// </summary>
    static readonly JsonSerializerOptions fields = new() { IncludeFields = true };

    public static MapConfig data { get; private set; } = new();

    public static string path => DataFolder.File("MapKiln5.json");

    public static void LoadData()
    {
        if (!File.Exists(path))
        {
            // Leaves an empty file, which is not valid JSON; the length check below turns it into
            // an empty config on the next load.
            SafeFile.Write(path, "");
            Log.Trace($"Create new file successful: '{path}'");
            return;
        }
        data = SafeFile.Read(path, text => text.Length == 0 ? new MapConfig() : JsonSerializer.Deserialize<MapConfig>(text, fields)) ?? new MapConfig();
        Log.Trace($"Read data from file: {path}");
    }

    public static void SaveData()
    {
        // Asked before writing, since afterwards the file exists either way.
        bool isNew = !File.Exists(path);
        SafeFile.Write(path, JsonSerializer.Serialize(data, fields));
        if (isNew)
        {
            Log.Trace($"Create new file successful: '{path}'");
        }
    }

    /// <summary>
    /// Replaces the floor if it is there and creates the stage if it is not. newData.indexFloor
    /// should equal floor, because later searches go by that field and not by this argument.
    /// </summary>
    public static void SaveNewMap(int idStage, int floor, FloorMapData newData)
    {
        var stage = data.allStageMap.Find(s => s.stageId == idStage);
        if (stage is null)
        {
            data.allStageMap.Add(new StageMapData { stageId = idStage, listFloor = [newData] });
        }
        else
        {
            stage.listFloor.RemoveAll(f => f.indexFloor == floor);
            stage.listFloor.Add(newData);
        }
        SaveData();
    }

    /// <summary>
    /// An unknown stage is logged and nothing is written. An unknown floor removes nothing, but the
    /// file is still saved; a stage that loses its last floor stays with an empty list.
    /// </summary>
    public static void DeleteMap(int idStage, int floor)
    {
        if (data.allStageMap.Find(s => s.stageId == idStage) is not { } stage)
        {
            Log.Error("id stage incorrect");
            return;
        }
        stage.listFloor.RemoveAll(f => f.indexFloor == floor);
        SaveData();
    }
}

/// <summary>Which of those floors somebody who designs them wants to see. It stays across scenes.</summary>
public sealed class TestMapConfigure : Component
{
    public bool loadStageTest, enableTestMap;
    public int idStage = 1000000, floor;

    public static TestMapConfigure? Instance { get; private set; }

    static TestMapConfigure() => World.WasReset += () => Instance = null;

    /// <summary>
    /// Null when testing is off or when the stage or floor is not in the loaded data.
    /// </summary>
    public FloorMapData? Chosen => enableTestMap ? SaveMapData.data.allStageMap.Find(stage => stage.stageId == idStage)?.listFloor.Find(map => map.indexFloor == floor) : null;

    public override void OnCreated()
    {
        Instance = this;
        Object.KeepAcrossScenes();
        // Switches both off at creation, so testing has to be turned on afterwards.
        loadStageTest = enableTestMap = false;
    }
}
