namespace AshBastion.Game;

/// <summary>
/// Closes the player in with a boss on open ground: first a warning line, then the fence on it. A fence that falls
/// leaves small gems.
/// </summary>
public sealed class ArenaBoss : Component
{
    /// <summary>Sides that the rectangle fence walks.</summary>
    public int targets = 4;
    public List<AIComponent> fenceHarmfuls = [];
    public float defaultWidth = 30, defaultHeight = 20;
    public LineRenderer line = null!, line2 = null!;
    public PlayerController? _playerController;
    public readonly List<Vector3> cornerPositions = [], listPos = [];

    void Begin(Vector2 low, Vector2 high)
    {
        Lower(line.Points);
        Lower(line2.Points);
        var player = _playerController = AIController.SharedInstance!.Player;
        player.isBossSpawning = true;
        player.IsActiveNavMeshObstacle = false;
        player.limitBottomLeftRange = low;
        player.limitTopRightRange = high;
        ShowOutline(true);
    }

    /// <summary>The line lies where the feet of the fence will stand.</summary>
    static void Lower(List<Vector2> points)
    {
        for (int i = 0; i < points.Count; i++)
        {
            points[i] -= new Vector2(0, MapDesign.FeetBelow);
        }
    }

    void ShowOutline(bool outline)
    {
        Object.Children[0].SetActive(!outline);
        line.Object.SetActive(outline);
        line2.Object.SetActive(outline && line2.Points.Count > 0);
    }

    void SetCorners(float left, float right, float bottom, float top)
    {
        cornerPositions.Clear();
        cornerPositions.AddRange([new(right, bottom, 0), new(left, bottom, 0), new(left, top, 0), new(right, top, 0)]);
    }

    public void SpawnArenaByRange()
    {
        var half = new Vector2(defaultWidth, defaultHeight) / 2;
        Vector2 low = Position2 - half, high = Position2 + half;
        line.Points.Clear();
        line.Points.AddRange([high, new(high.X, low.Y), low, new(low.X, high.Y)]);
        line.Closed = true;
        line2.Points.Clear();
        SetCorners(low.X, high.X, low.Y, high.Y);
        Begin(low + new Vector2(0.5f), high - new Vector2(0.5f));
    }

    public void SpawnArenaVerticalByRange()
    {
        const float HalfWidth = 7.6f;
        var at = Position2;
        float left = at.X - HalfWidth, right = at.X + HalfWidth, top = at.Y + defaultHeight / 2, bottom = at.Y - defaultHeight / 2;
        line.Points.Clear();
        line.Points.AddRange([new(left, top), new(right, top)]);
        line.Closed = false;
        line2.Points.Clear();
        line2.Points.AddRange([new(left, bottom), new(right, bottom)]);
        SetCorners(left, right, bottom, top);
        Begin(new Vector2(left + 0.5f, bottom + 0.5f), new Vector2(right - 0.5f, top - 0.5f));
    }

    public void SpawnCircleRange(int num, float radius)
    {
        line.Points.Clear();
        line.Closed = true;
        line2.Points.Clear();
        listPos.Clear();
        for (int k = 0; k < num; k++)
        {
            var point = Position2 + Vec.FromAngle(360f * k / num) * radius;
            line.Points.Add(point);
            listPos.Add(new Vector3(point, 0));
        }
        Begin(Vector2.Zero, Vector2.Zero);
    }

    public void SpawnSquareFence()
    {
        int piece = 0;
        var cursor = cornerPositions[0];
        for (int i = 0; i < Math.Min(targets, 4); i++)
        {
            Wall(ref piece, ref cursor, cornerPositions[i], cornerPositions[(i + 1) % 4]);
        }
        Finish(piece);
    }

    public void SpawnVerticalFence()
    {
        int piece = 0;
        for (int i = 0; i < 4; i += 2)
        {
            var cursor = cornerPositions[i];
            Wall(ref piece, ref cursor, cornerPositions[i], cornerPositions[i + 1]);
        }
        Finish(piece);
    }

    public void SpawnCircleFence()
    {
        int count = Math.Min(listPos.Count, fenceHarmfuls.Count);
        for (int i = 0; i < count; i++)
        {
            fenceHarmfuls[i].Position = listPos[i];
            fenceHarmfuls[i].Object.SetActive(true);
        }
        Finish(count);
    }

    void Wall(ref int piece, ref Vector3 cursor, Vector3 from, Vector3 to)
    {
        var way = (to - from).XY();
        var step = new Vector3(way.Unit(), 0);
        for (float left = way.Length(); left > 0.001f && piece < fenceHarmfuls.Count; left--)
        {
            fenceHarmfuls[piece].Position = cursor;
            fenceHarmfuls[piece++].Object.SetActive(true);
            cursor += step;
        }
    }

    void Finish(int used)
    {
        for (int i = used; i < fenceHarmfuls.Count; i++)
        {
            fenceHarmfuls[i].Object.SetActive(false);
        }
        ShowOutline(false);
    }

    public void UpdateFenceDamage(float damage)
    {
        foreach (var piece in fenceHarmfuls)
        {
            piece.damageToPlayer = damage;
        }
    }

    public void hideFence()
    {
        foreach (var piece in fenceHarmfuls)
        {
            if (!piece.Object.ActiveInHierarchy)
            {
                continue;
            }
            piece.Object.SetActive(false);
            if (ObjectPooler.SharedInstance.OrNone()?.GetPooledObject("SmallXP") is { } gem)
            {
                gem.Position = piece.Position;
                gem.SetActive(true);
                gem.Get<XPPickup>()?.setExp(XPType.XP_MINI);
            }
        }
        Object.SetActive(false);
    }

    public override void OnDeactivated()
    {
        if (_playerController.OrNone() is { } player)
        {
            player.isBossSpawning = false;
            if (player.stageType == MapType.open)
            {
                player.limitBottomLeftRange = player.limitTopRightRange = Vector2.Zero; // or others would still be held where it stood
            }
            player.IsActiveNavMeshObstacle = true;
        }
    }
}
