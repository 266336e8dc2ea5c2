namespace AshBastion.Game;

/// <summary>
/// Where enemies appear: on a ring around the player, cut into eight zones. Each zone's slots are used up before they
/// come again, so that a group spreads without a test of who overlaps whom.
/// </summary>
public sealed partial class HordeSpawner
{
    const int ANGLE_STEP = 3, MAX_WAVE_PER_ZONE = 5, RingFactor = 1000;
    const float RADIUS_ZONE_OFFET = 1;

    /// <summary>Zone weights: mostly above and below, a little of the sides, even, straight up and down, none.</summary>
    static readonly float[][] zoneRate =
    [
        [0.25f, 0.25f, 0.05f, 0.05f, 0.15f, 0.15f, 0.05f, 0.05f],
        [0.2f, 0.2f, 0.07f, 0.07f, 0.16f, 0.16f, 0.07f, 0.07f],
        [0.125f, 0.125f, 0.125f, 0.125f, 0.125f, 0.125f, 0.125f, 0.125f],
        [0.5f, 0, 0, 0, 0.5f, 0, 0, 0],
        [0, 0, 0, 0, 0, 0, 0, 0],
    ];

    public int[] angleZone = [90, 45, 0, 315, 270, 225, 180, 135];
    readonly List<int>[] zoneListPosition = [[], [], [], [], [], [], [], []];

    void RebuildZones()
    {
        for (int zone = 0; zone < zoneListPosition.Length; zone++)
        {
            RebuildZone(zone);
        }
    }

    void RebuildZone(int zone)
    {
        var slots = zoneListPosition[zone];
        slots.Clear();
        bool vertical = SelectedMap.Stage!.stageType == MapType.vertical;
        int from = angleZone[zone] - (vertical ? 18 : 0), to = angleZone[zone] + (vertical ? 18 : 45);
        for (int angle = from; angle < to; angle += ANGLE_STEP)
        {
            for (int ring = 0; ring < MAX_WAVE_PER_ZONE; ring++)
            {
                slots.Add(angle + ring * RingFactor);
            }
        }
    }

    /// <summary>Offset from the player; on floors a place of the floor.</summary>
    public Vector2 GetSpawmPosition(DataSpawn row)
    {
        if (row.widthArea > 0 && row.heightArea > 0)
        {
            return new Vector2(
                row.posX - row.widthArea / 2 + Rng.Range(0, row.widthArea),
                row.posY - row.heightArea / 2 + Rng.Range(0, row.heightArea));
        }
        int zone = GetRandomIndexWithWeigh(zoneRate[TableFor(row)]);
        if (zone < 0)
        {
            return Vector2.Zero;
        }
        var slots = zoneListPosition[zone];
        if (slots.Count == 0)
        {
            RebuildZone(zone);
        }
        int pick = Rng.Range(0, slots.Count), slot = slots[pick];
        slots.RemoveAt(pick);
        return ValidatePosition(row.spawnRadius + RADIUS_ZONE_OFFET * (slot / RingFactor), slot % RingFactor).XY();
    }

    static int TableFor(DataSpawn row) => SelectedMap.Stage!.stageType switch
    {
        MapType.vertical => 3,
        MapType.square or MapType.kiln5 => 2,
        _ when row.specialSpawn => row.fomationID switch { 1240001 => 1, 1240000 => 0, _ => 2 },
        _ => row.mobDensity switch { > 50 => 2, > 20 => 1, _ => 0 },
    };

    public static int GetRandomIndexWithWeigh(float[]? weights)
    {
        if (weights is null)
        {
            return -1;
        }
        float sum = 0;
        foreach (float weight in weights)
        {
            sum += weight;
        }
        if (sum <= 0)
        {
            Log.Error("Wrong Weight");
            return -1;
        }
        float draw = Rng.Value * sum;
        for (int i = 0; i < weights.Length; i++)
        {
            draw -= weights[i];
            if (draw <= 0 && weights[i] > 0)
            {
                return i;
            }
        }
        return 0;
    }

    /// <summary>Pulls a place of the ring into the floor and off its obstacles. Open ground has no floor to be pulled into.</summary>
    public Vector3 ValidatePosition(float radius, float angle)
    {
        var at = Vec.FromAngle(angle) * radius;
        if (MapBeginConfigure.Instance.OrNone() is not { } floor)
        {
            return new Vector3(at, 0);
        }
        at = playerController.ClampInsideAreaLimit(at.X, at.Y);
        while (floor.obstacleTile is { } tiles && radius > 1.5f && tiles.HasTile(at))
        {
            radius -= 1.3f;
            at *= radius / (radius + 1.3f);
            at = playerController.ClampInsideAreaLimit(at.X, at.Y);
        }
        return new Vector3(at, 0);
    }
}
