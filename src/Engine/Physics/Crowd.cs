using Microsoft.Xna.Framework;

namespace AshBastion.Engine;

/// <summary>
/// Walks hundreds of agents to one goal. Where there are walls, a field of directions leads around them: it is made
/// anew only when the goal enters another cell. Open ground has no edges. Everybody comes on a lane of his own and, close
/// by, drifts to where fewer stand: a crowd surrounds its goal instead of queueing up for it.
/// </summary>
public static class Crowd
{
    const int GridBits = 6, GridSize = 1 << GridBits; // cells of the neighbour search, wrapped around
    const float LargeRadius = 0.75f, MaxPush = 0.12f, WallRadius = 0.45f;

    const float LaneAngle = 35 * MathF.PI / 180; // how far the outermost lanes lead away from the straight way
    const float LaneFull = 6, LaneEnd = 1.5f;    // distances from the goal between which the lanes close in
    const float RingReach = 5;                   // who is nearer has a place in the ring around the goal
    const int RingParts = 16;
    const float MostAgainst = 3;                 // how far he keeps to a way round that has become the longer one
    const float JamsEvery = 0.5f;                // seconds
    const float Turns = 0.2f;                    // seconds until a body is seen to have turned
    const float Loose = 1.4f, Uneven = 0.28f;    // room behind the first row, so that gaps stay open; all alike they would stand like bricks

    static readonly List<NavAgent> agents = [];
    static readonly List<NavObstacle> obstacles = [];
    static readonly int[] cellStart = new int[GridSize * GridSize + 1];
    static float[] px = [], py = [], radius = [];
    static Vector2[] before = []; // where each stood when the step began
    static int[] cellOf = [], order = [];
    static readonly List<int> large = [];

    /// <summary>How many stand in each part of the ring, counter-clockwise.</summary>
    static readonly int[] ring = new int[RingParts];

    // The field: for every cell the way to the goal, and whether the goal is in sight.
    static int width, height, left, bottom;
    static bool[] blocked = [], sees = [];
    static int[] distance = [], queue = [];
    static readonly (int X, int Y)[] neighbours = [(-1, -1), (0, -1), (1, -1), (-1, 0), (1, 0), (-1, 1), (0, 1), (1, 1)];

    /// <summary>What a cell costs more because many are held up there: others try another way round.</summary>
    static int[] jam = [];
    static float sinceJams;
    static Vector2[] way = [];
    static Point goalCell;
    static bool stale = true;
    static TileMap? walls;

    /// <summary>Where everybody wants to go.</summary>
    public static Vector2 Goal { get; set; }

    /// <summary>The agents stop at this distance from the goal; 0 while nothing stands there.</summary>
    public static float GoalRadius { get; set; }

    /// <summary>The walls of the ground; none on open ground. Assign again after changing its tiles.</summary>
    public static TileMap? Walls
    {
        get => walls;
        set
        {
            walls = value;
            stale = true;
        }
    }

    internal static void Add(NavAgent agent)
    {
        agent.slot = agents.Count;
        agents.Add(agent);
    }

    internal static void Remove(NavAgent agent)
    {
        if (agent.slot >= 0)
        {
            agents[agent.slot] = agents[^1];
            agents[agent.slot].slot = agent.slot;
            agents.RemoveAt(agents.Count - 1);
            agent.slot = -1;
        }
    }

    internal static void AddObstacle(NavObstacle o)
    {
        obstacles.Add(o);
        stale = true;
    }

    internal static void RemoveObstacle(NavObstacle o)
    {
        obstacles.Remove(o);
        stale = true;
    }

    internal static void Changed() => stale = true;

    internal static void Reset()
    {
        (Walls, Goal, GoalRadius, sinceJams) = (null, Vector2.Zero, 0, 0);
        Array.Clear(ring);
    }

    // ---- finding the way ----

    /// <summary>The unit direction in which a body at this place should walk to reach the goal; zero where it stands on it.</summary>
    public static Vector2 DirectionFrom(Vector2 place)
    {
        if (walls is null)
        {
            return (Goal - place).Unit();
        }
        UpdateField();
        if (Sees(place))
        {
            return (Goal - place).Unit();
        }
        // Blended between the four cells around the place, so that nobody walks in zigzags.
        float fx = place.X - left - 0.5f, fy = place.Y - bottom - 0.5f;
        int x = (int)MathF.Floor(fx), y = (int)MathF.Floor(fy);
        fx -= x;
        fy -= y;
        var sum = Way(x, y) * ((1 - fx) * (1 - fy)) + Way(x + 1, y) * (fx * (1 - fy))
            + Way(x, y + 1) * ((1 - fx) * fy) + Way(x + 1, y + 1) * (fx * fy);
        return sum.LengthSquared() > 0.01f ? sum.Unit() : way[((int)MathF.Floor(place.Y) - bottom) * width + (int)MathF.Floor(place.X) - left];
    }

    /// <summary>Whether the straight way to the goal is free.</summary>
    static bool Sees(Vector2 place)
    {
        int x = (int)MathF.Floor(place.X) - left, y = (int)MathF.Floor(place.Y) - bottom;
        return (uint)x >= (uint)width || (uint)y >= (uint)height || sees[y * width + x];
    }

    /// <summary>Where one of the crowd goes: the way to the goal, on his own lane and to his own side of it.</summary>
    public static Vector2 WayOf(NavAgent agent)
    {
        var place = agent.Object.Position2;
        var ahead = KeepTo(agent, place, DirectionFrom(place));
        var toGoal = Goal - place;
        float distance = toGoal.Length();
        if (distance < LaneEnd / 2 || ahead == Vector2.Zero)
        {
            return ahead;
        }
        float aside = agent.Lane * LaneAngle * Math.Clamp((distance - LaneEnd) / (LaneFull - LaneEnd), 0, 1);
        if (distance < RingReach)
        {
            aside += RoomAside(toGoal);
        }
        if (aside == 0)
        {
            return ahead;
        }
        var (sin, cos) = MathF.SinCos(aside);
        var turned = new Vector2(ahead.X * cos - ahead.Y * sin, ahead.X * sin + ahead.Y * cos);
        var side = aside > 0 ? new Vector2(-ahead.Y, ahead.X) : new Vector2(ahead.Y, -ahead.X);
        // Beside a wall there is only one lane, and nobody may be led against one that the straight way passes.
        return walls is not null && (IsWallAt(place + side) || IsWallAt(place + turned) || IsWallAt(place + turned * 2)) ? ahead : turned;
    }

    /// <summary>
    /// Who has begun a way round keeps to it for a while when the other way gets shorter: before a goal that runs from side to
    /// side behind a wall he would turn for ever.
    /// </summary>
    static Vector2 KeepTo(NavAgent agent, Vector2 place, Vector2 ahead)
    {
        if (walls is not null && Vector2.Dot(ahead, agent.way) < 0 && (place - agent.parted).LengthSquared() < MostAgainst * MostAgainst
            && Vector2.Dot(agent.Velocity, agent.way) > agent.Speed / 2 && !IsWallAt(place + agent.way) && !Sees(place))
        {
            return agent.way;
        }
        (agent.way, agent.parted) = (ahead, place);
        return ahead;
    }

    /// <summary>An angle that leads around the goal to where fewer stand.</summary>
    static float RoomAside(Vector2 toGoal)
    {
        int part = RingPart(-toGoal);
        int before = 0, behind = 0; // clockwise around the goal, and counter-clockwise
        for (int i = 1; i <= RingParts / 4; i++)
        {
            before += ring[part - i & RingParts - 1];
            behind += ring[part + i & RingParts - 1];
        }
        int more = behind - before;
        return Math.Abs(more) < 2 ? 0 : Math.Clamp(more / (float)(before + behind + ring[part]), -1, 1) * (MathF.PI * 0.4f);
    }

    /// <summary>Parts of the ring by the quick measure of an angle: a walk around a square that stands on its corner.</summary>
    static int RingPart(Vector2 fromGoal)
    {
        float along = fromGoal.Y / (Math.Abs(fromGoal.X) + Math.Abs(fromGoal.Y) + 1e-6f);
        return (int)((fromGoal.X >= 0 ? 4 + along : 2 - along) * (RingParts / 4)) & RingParts - 1;
    }

    static bool IsWallAt(Vector2 place) => Blocked((int)MathF.Floor(place.X) - left, (int)MathF.Floor(place.Y) - bottom);

    static Vector2 Way(int x, int y) => (uint)x < (uint)width && (uint)y < (uint)height ? way[y * width + x] : Vector2.Zero;

    static void UpdateField()
    {
        var cell = new Point(
            Math.Clamp((int)MathF.Floor(Goal.X) - walls!.Left, 0, walls.Width - 1),
            Math.Clamp((int)MathF.Floor(Goal.Y) - walls.Bottom, 0, walls.Height - 1));
        if (!stale && cell == goalCell)
        {
            return;
        }
        if (stale)
        {
            ReadWalls();
        }
        goalCell = cell;
        stale = false;
        MeasureWays();
        PointToGoal();
    }

    /// <summary>Outward from the goal, in tenths of a step. A cell beside a wall costs more, so that ways keep off it.</summary>
    static void MeasureWays()
    {
        Array.Fill(distance, int.MaxValue, 0, width * height);
        int head = 0, tail = 0, start = goalCell.Y * width + goalCell.X;
        distance[start] = 0;
        queue[tail++] = start;
        while (head != tail)
        {
            int at = queue[head], x = at % width, y = at / width;
            head = (head + 1) % queue.Length;
            foreach (var (dx, dy) in neighbours)
            {
                if (!IsOpen(x, y, dx, dy))
                {
                    continue;
                }
                int to = at + dy * width + dx;
                int cost = distance[at] + (dx != 0 && dy != 0 ? 14 : 10) + (BesideWall(x + dx, y + dy) ? 4 : 0) + jam[to];
                if (cost < distance[to])
                {
                    distance[to] = cost;
                    queue[tail] = to;
                    tail = (tail + 1) % queue.Length;
                }
            }
        }
    }

    /// <summary>Each cell leads to the neighbour that is nearest to the goal.</summary>
    static void PointToGoal()
    {
        for (int at = 0; at < width * height; at++)
        {
            int x = at % width, y = at / width, best = distance[at];
            sees[at] = !blocked[at] && InSight(x, y);
            way[at] = Vector2.Zero;
            foreach (var (dx, dy) in neighbours)
            {
                // Who was pushed into a wall gets out past any corner.
                bool isOpen = blocked[at] ? !Blocked(x + dx, y + dy) : IsOpen(x, y, dx, dy);
                if (isOpen && distance[at + dy * width + dx] < best)
                {
                    best = distance[at + dy * width + dx];
                    way[at] = new Vector2(dx, dy).Unit();
                }
            }
        }
    }

    /// <summary>Whether one can walk from a cell to its neighbour. Nobody cuts a corner.</summary>
    static bool IsOpen(int x, int y, int dx, int dy) =>
        !Blocked(x + dx, y + dy) && (dx == 0 || dy == 0 || !Blocked(x + dx, y) && !Blocked(x, y + dy));

    /// <summary>Looks where the crowd is held up. The field follows when the goal moves on, or at once if it stands.</summary>
    static void FindJams()
    {
        const int Held = 8, Most = 60;
        for (int i = 0; i < jam.Length; i++)
        {
            jam[i] = jam[i] * 3 / 4;
        }
        foreach (var agent in agents)
        {
            var place = agent.Object.Position2;
            float slow = agent.Speed / 4, near = GoalRadius + agent.Radius + 1;
            if (!agent.Walks || agent.Held || agent.Velocity.LengthSquared() > slow * slow || (Goal - place).LengthSquared() < near * near)
            {
                continue;
            }
            int x = (int)MathF.Floor(place.X) - left, y = (int)MathF.Floor(place.Y) - bottom;
            if (!Blocked(x, y))
            {
                jam[y * width + x] = Math.Min(Most, jam[y * width + x] + Held);
            }
        }
        goalCell = new Point(-1);
    }

    static void ReadWalls()
    {
        (left, bottom, width, height) = (walls!.Left, walls.Bottom, walls.Width, walls.Height);
        int cells = width * height;
        if (blocked.Length < cells)
        {
            (blocked, sees, distance, way, jam) = (new bool[cells], new bool[cells], new int[cells], new Vector2[cells], new int[cells]);
            queue = new int[cells * 8 + 1];
        }
        Array.Clear(jam);
        for (int y = 0; y < height; y++)
        {
            for (int x = 0; x < width; x++)
            {
                bool taken = walls[x, y];
                var centre = walls.Centre(x, y);
                for (int i = 0; i < obstacles.Count && !taken; i++)
                {
                    var away = centre - obstacles[i].Object.Position2;
                    taken = !obstacles[i].Moves && Math.Abs(away.X) < obstacles[i].Size.X / 2 && Math.Abs(away.Y) < obstacles[i].Size.Y / 2;
                }
                blocked[y * width + x] = taken;
            }
        }
    }

    static bool Blocked(int x, int y) => (uint)x >= (uint)width || (uint)y >= (uint)height || blocked[y * width + x];

    static bool BesideWall(int x, int y) =>
        Solid(x - 1, y) || Solid(x + 1, y) || Solid(x, y - 1) || Solid(x, y + 1);

    static bool Solid(int x, int y) => (uint)x < (uint)width && (uint)y < (uint)height && blocked[y * width + x];

    /// <summary>True when a body of common width can walk straight from the cell to the goal.</summary>
    static bool InSight(int x, int y)
    {
        float dx = goalCell.X - x, dy = goalCell.Y - y;
        float length = MathF.Sqrt(dx * dx + dy * dy);
        if (length < 1.5f)
        {
            return true;
        }
        float sideX = -dy / length * WallRadius, sideY = dx / length * WallRadius;
        int steps = (int)(length * 2);
        for (int i = 0; i <= steps; i++)
        {
            float t = (float)i / steps, atX = x + 0.5f + dx * t, atY = y + 0.5f + dy * t;
            if (Solid((int)(atX + sideX), (int)(atY + sideY)) || Solid((int)(atX - sideX), (int)(atY - sideY)))
            {
                return false;
            }
        }
        return true;
    }

    // ---- walking ----

    /// <summary>One physics step: everybody walks, then makes room, then keeps out of the walls.</summary>
    public static void Step(float seconds)
    {
        int n = agents.Count;
        if (n == 0)
        {
            return;
        }
        if (px.Length < n)
        {
            int size = Math.Max(256, n * 2);
            (px, py, radius, before) = (new float[size], new float[size], new float[size], new Vector2[size]);
            (cellOf, order) = (new int[size], new int[size]);
        }
        sinceJams += seconds;
        if (sinceJams >= JamsEvery && walls is not null && !stale)
        {
            sinceJams = 0;
            FindJams();
        }
        large.Clear();
        Span<int> next = stackalloc int[RingParts];
        next.Clear();
        for (int i = 0; i < n; i++)
        {
            Walk(i, seconds, next);
        }
        next.CopyTo(ring);
        Sort(n);
        Separate(n);
        Separate(n); // once is not enough for a crowd that presses from behind
        for (int i = 0; i < n; i++)
        {
            Settle(i, seconds);
        }
    }

    /// <summary>Takes one a step ahead, as if nobody stood there, and notes how much room he wants.</summary>
    static void Walk(int i, float seconds, Span<int> nextRing)
    {
        var agent = agents[i];
        var place = before[i] = agent.Object.Position2;
        if (agent.Walks && !agent.Held)
        {
            var direction = WayOf(agent);
            agent.Heading = agent.Heading == Vector2.Zero ? direction : Vector2.Lerp(agent.Heading, direction, seconds / Turns);
            float pace = agent.Speed, went = Vector2.Dot(agent.Velocity, direction);
            if (went < pace)
            {
                // Who was pushed back by the crowd ahead slows down instead of pressing into it.
                pace = Math.Max(pace * 0.35f, pace - (pace - went) * 0.5f);
            }
            float reach = (Goal - place).Length() - (GoalRadius > 0 ? GoalRadius + agent.Radius : 0);
            place += direction * Math.Clamp(pace * seconds, 0, Math.Max(0, reach));
        }
        float far = (place - Goal).LengthSquared();
        if (far < RingReach * RingReach)
        {
            nextRing[RingPart(place - Goal)]++;
        }
        (px[i], py[i], radius[i]) = (place.X, place.Y, agent.Radius);
        if (agent.Radius > LargeRadius)
        {
            large.Add(i);
        }
        else if (far > 4)
        {
            radius[i] = Math.Min(LargeRadius, agent.Radius * (Loose + Uneven * agent.Lane));
        }
    }

    /// <summary>Puts one where the others have left him room, outside the goal and the walls.</summary>
    static void Settle(int i, float seconds)
    {
        var agent = agents[i];
        if (agent.Held)
        {
            agent.Velocity = Vector2.Zero;
            return;
        }
        var place = new Vector2(px[i], py[i]);
        if (GoalRadius > 0 && agent.Radius <= LargeRadius)
        {
            var away = place - Goal;
            float near = GoalRadius + agent.Radius, far = away.Length();
            if (far < near && far > 1e-4f)
            {
                place += away * (Math.Min(MaxPush, near - far) / far);
            }
        }
        place = OutOfWalls(place, Math.Min(agent.Radius, WallRadius));
        agent.Velocity = (place - before[i]) / seconds;
        if (place != before[i])
        {
            agent.Object.Position2 = place;
        }
    }

    static int CellOf(float x, float y) =>
        ((int)MathF.Floor(y / (2 * LargeRadius)) & GridSize - 1) << GridBits | (int)MathF.Floor(x / (2 * LargeRadius)) & GridSize - 1;

    /// <summary>Counting sort by cell.</summary>
    static void Sort(int n)
    {
        Array.Clear(cellStart);
        for (int i = 0; i < n; i++)
        {
            cellOf[i] = CellOf(px[i], py[i]);
            cellStart[cellOf[i] + 1]++;
        }
        for (int c = 1; c < cellStart.Length; c++)
        {
            cellStart[c] += cellStart[c - 1];
        }
        for (int i = n - 1; i >= 0; i--)
        {
            order[--cellStart[cellOf[i] + 1]] = i;
        }
        // Each start moved to where its cell begins, which is one place further on.
    }

    static int Begin(int cell) => cellStart[cell + 1];

    static int End(int cell, int n) => cell + 2 < cellStart.Length ? cellStart[cell + 2] : n;

    static void Separate(int n)
    {
        for (int i = 0; i < n; i++)
        {
            if (radius[i] > LargeRadius)
            {
                continue;
            }
            int cy = cellOf[i] >> GridBits, cx = cellOf[i] & GridSize - 1;
            // Half of the neighbours: the other half meets this one from its own side.
            Meet(i, cx, cy, n, true);
            Meet(i, cx + 1, cy, n, false);
            Meet(i, cx - 1, cy + 1, n, false);
            Meet(i, cx, cy + 1, n, false);
            Meet(i, cx + 1, cy + 1, n, false);
        }
        foreach (int i in large)
        {
            for (int j = 0; j < n; j++)
            {
                if (j != i && (radius[j] <= LargeRadius || j > i))
                {
                    Part(i, j);
                }
            }
        }
    }

    static void Meet(int i, int cx, int cy, int n, bool own)
    {
        int cell = (cy & GridSize - 1) << GridBits | cx & GridSize - 1;
        for (int k = Begin(cell), end = End(cell, n); k < end; k++)
        {
            int j = order[k];
            if (radius[j] <= LargeRadius && (!own || j > i))
            {
                Part(i, j);
            }
        }
    }

    static void Part(int i, int j)
    {
        float dx = px[j] - px[i], dy = py[j] - py[i], room = radius[i] + radius[j];
        float squared = dx * dx + dy * dy;
        if (squared >= room * room)
        {
            return;
        }
        float apart = MathF.Sqrt(squared);
        if (apart < 1e-4f)
        {
            (dx, dy, apart) = ((i & 1) == 0 ? 1e-3f : -1e-3f, (j & 1) == 0 ? 1e-3f : -1e-3f, 1.4e-3f);
        }
        float push = Math.Min(MaxPush, 0.4f * (room - apart)) / apart;
        var (a, b) = (agents[i], agents[j]);
        float mine = a.Held || a.Priority < b.Priority ? 0 : b.Held || a.Priority > b.Priority ? 1 : 0.5f;
        float others = b.Held || b.Priority < a.Priority ? 0 : 1 - mine;
        px[i] -= dx * push * mine;
        py[i] -= dy * push * mine;
        px[j] += dx * push * others;
        py[j] += dy * push * others;
    }

    /// <summary>The nearest place at which a round body stands in no wall or obstacle.</summary>
    public static Vector2 OutOfWalls(Vector2 place, float bodyRadius)
    {
        if (walls is not null)
        {
            place = OutOfWalls(place, bodyRadius, walls);
        }
        for (int i = 0; i < obstacles.Count; i++)
        {
            var (centre, size) = (obstacles[i].Object.Position2, obstacles[i].Size);
            place = obstacles[i].IsRound ? OutOfCircle(place, bodyRadius + size.X / 2, centre) : OutOfBox(place, bodyRadius, centre, size);
        }
        return place;
    }

    /// <summary>The same among tiles of one's own.</summary>
    public static Vector2 OutOfWalls(Vector2 place, float bodyRadius, TileMap tiles)
    {
        int x0 = (int)MathF.Floor(place.X - bodyRadius) - tiles.Left, x1 = (int)MathF.Floor(place.X + bodyRadius) - tiles.Left;
        int y0 = (int)MathF.Floor(place.Y - bodyRadius) - tiles.Bottom, y1 = (int)MathF.Floor(place.Y + bodyRadius) - tiles.Bottom;
        for (int y = y0; y <= y1; y++)
        {
            for (int x = x0; x <= x1; x++)
            {
                if (tiles[x, y])
                {
                    place = OutOfBox(place, bodyRadius, tiles.Centre(x, y), Vector2.One);
                }
            }
        }
        return place;
    }

    static Vector2 OutOfCircle(Vector2 place, float near, Vector2 centre)
    {
        var from = place - centre;
        float squared = from.LengthSquared();
        return squared >= near * near || squared < 1e-8f ? place : centre + from * (near / MathF.Sqrt(squared));
    }

    static Vector2 OutOfBox(Vector2 place, float bodyRadius, Vector2 centre, Vector2 size)
    {
        var from = place - centre;
        var near = new Vector2(Math.Clamp(from.X, -size.X / 2, size.X / 2), Math.Clamp(from.Y, -size.Y / 2, size.Y / 2));
        var gap = from - near;
        float squared = gap.LengthSquared();
        if (squared >= bodyRadius * bodyRadius)
        {
            return place;
        }
        if (squared > 1e-8f)
        {
            float length = MathF.Sqrt(squared);
            return centre + near + gap * (bodyRadius / length);
        }
        // The middle stands inside: out through the nearest side.
        float x = size.X / 2 + bodyRadius - Math.Abs(from.X), y = size.Y / 2 + bodyRadius - Math.Abs(from.Y);
        return x < y
            ? place + new Vector2(from.X < 0 ? -x : x, 0)
            : place + new Vector2(0, from.Y < 0 ? -y : y);
    }
}
