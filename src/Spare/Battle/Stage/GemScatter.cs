/*
 * Puts small experience gems on the map, in a ring at the start of a run and at random points
 * later. Both ways choose a position and hand it to Place, which takes a gem from the shared pool.
 * The kind of stage decides where the random points may lie.
 */
namespace AshBastion.Game;

/// <summary>Gems that nobody dropped.</summary>
public sealed class GemScatter : Component
{
    public const int MIN_SPAWN_START_ROUND = 3, MAX_SPAWN_START_ROUND = 5;

    public SceneObject playerTransform = null!;
    public HordeSpawner hordeSpawner = null!;
    public int numberAutoEXP = 3, numberStartEXP = 20;

    /// <summary>A ring of gems around the player at the start of a run.</summary>
    public void StartRoundSpawnEXP()
    {
        // A run that is being resumed gets no new ring; without a manager the comparison is false
        // and the ring is laid.
        if (GameDataManager.Instance.OrNone()?.isLoadStageProgress == true)
        {
            return;
        }
        for (int i = 0; i < numberStartEXP; i++)
        {
            // The upper end of a whole-number range is exclusive, hence the + 1: the radius is 3,
            // 4 or 5. With 20 gems the angle grows by 18 degrees a step.
            int radius = Rng.Range(MIN_SPAWN_START_ROUND, MAX_SPAWN_START_ROUND + 1);
            Place(playerTransform.Position2 + Vec.FromAngle(i * 360f / numberStartEXP) * radius);
        }
    }

    public void AutoSpawnEXP()
    {
        for (int i = 0; i < numberAutoEXP; i++)
        {
            Place(PointOnMap());
        }
        ExpAutoSpawner.MergeOldest();
    }

    Vector2 PointOnMap()
    {
        var player = hordeSpawner.playerController;
        switch (SelectedMap.Stage!.stageType)
        {
            case MapType.open:
                return playerTransform.Position2 + Rng.UnitDirection * Rng.Range(hordeSpawner.currentSpawnRadius, hordeSpawner.currentSpawnRadius + 2);
            case MapType.vertical:
                var (low, high) = (player.limitBottomLeftRange, player.limitTopRightRange);
                return new Vector2(Rng.Range(low.X + 1, high.X - 1), Rng.Range(low.Y + 1, high.Y - 1));
            case MapType.square:
                return ToEdge(Rng.Range(-16, 16), Rng.Range(-16f, 16f));
            // Without a floor the guard fails and the point falls to the default, the world's
            // origin.
            case MapType.kiln5 when MapBeginConfigure.Instance.OrNone() is { } floor:
                return ToEdge(Rng.Range(-floor.width / 2, floor.width / 2), Rng.Range(-floor.height / 2, floor.height / 2));
            default:
                return Vector2.Zero;
        }

        // Pushes a point out to the border on its dominant axis: (-12, 4) becomes (-16, 4) and (5,
        // -9) becomes (5, -17.5). A tie goes to the sides.
        static Vector2 ToEdge(float x, float y) => Math.Abs(x) >= Math.Abs(y) ? new Vector2(x < 0 ? -16 : 16, y) : new Vector2(x, y >= 0 ? 14 : -17.5f);
    }

    static void Place(Vector2 at)
    {
        // An empty answer from the pool just skips this gem.
        if (ObjectPooler.SharedInstance!.GetPooledObject("SmallXP") is { } gem)
        {
            gem.Position = new Vector3(at, 0);
            gem.SetActive(true);
            gem.Get<XPPickup>()?.setExp(XPType.XP_MINI);
        }
    }
}
