namespace AshBastion.Game;

public interface IHasRect
{
    Rectangle rect { get; }
}

public interface IHasID
{
    int ID { get; }
}

/// <summary>
/// Finds things by the squares around them. Cells split when they are full; clearing keeps their parts for others that
/// split, so that a tree that is filled anew every step makes nothing new.
/// </summary>
public sealed class QuadTree<T> where T : IHasRect, IHasID
{
    const float SmallestCell = 0.25f; // below it things stand in one place, and more splitting parts nothing

    readonly List<T> nodes;
    readonly Stack<QuadTree<T>> spare;
    internal QuadTree<T>? northEast, northWest, southEast, southWest;

    public readonly Rectangle boundry;
    public readonly int maxSize;
    public bool root, divided;

    public QuadTree(Rectangle boundry, int size) : this(boundry, size, []) { }

    QuadTree(Rectangle boundry, int size, Stack<QuadTree<T>> spare)
    {
        this.spare = spare;
        if (boundry.radius == 0)
        {
            Log.Error("Radius of the boundry cannot be zero.");
            boundry.radius = 0.1f;
        }
        this.boundry = boundry;
        maxSize = size;
        nodes = new List<T>(size);
    }

    /// <summary>False where the node's centre lies outside.</summary>
    public bool Insert(T node)
    {
        var at = node.rect;
        if (at.radius == 0)
        {
            Log.Once("error", "Radius of the inserted boundry cannot be zero.");
        }
        if (!boundry.Contains(at.x, at.y))
        {
            return false;
        }
        if (root)
        {
            return InsertBelow(node);
        }
        if (nodes.Count < maxSize || boundry.radius < SmallestCell)
        {
            nodes.Add(node);
            return true;
        }
        root = true;
        SubDivide();
        foreach (var stored in nodes)
        {
            InsertBelow(stored);
        }
        nodes.Clear();
        return InsertBelow(node);
    }

    bool InsertBelow(T node) =>
        northEast!.Insert(node) || northWest!.Insert(node) || southEast!.Insert(node) || southWest!.Insert(node);

    public void SubDivide()
    {
        divided = true;
        float x = boundry.x, y = boundry.y, half = boundry.radius / 2;
        northEast = Cell(x + half, y + half, half);
        northWest = Cell(x - half, y + half, half);
        southEast = Cell(x + half, y - half, half);
        southWest = Cell(x - half, y - half, half);
    }

    QuadTree<T> Cell(float x, float y, float radius)
    {
        if (!spare.TryPop(out var cell))
        {
            return new(new Rectangle(x, y, radius), maxSize, spare);
        }
        (cell.boundry.x, cell.boundry.y, cell.boundry.radius) = (x, y, radius);
        return cell;
    }

    public void Query(Rectangle searchingArea, List<int> found)
    {
        if (!root && nodes.Count == 0 || !boundry.Overlaps(searchingArea))
        {
            return;
        }
        if (root)
        {
            northEast!.Query(searchingArea, found);
            northWest!.Query(searchingArea, found);
            southEast!.Query(searchingArea, found);
            southWest!.Query(searchingArea, found);
            return;
        }
        foreach (var node in nodes)
        {
            if (node.rect.Overlaps(searchingArea))
            {
                found.Add(node.ID);
            }
        }
    }

    public void ClearAllNodes()
    {
        nodes.Clear();
        root = false;
        if (divided)
        {
            GiveBack(ref northEast);
            GiveBack(ref northWest);
            GiveBack(ref southEast);
            GiveBack(ref southWest);
        }
        divided = false;
    }

    void GiveBack(ref QuadTree<T>? cell)
    {
        cell!.ClearAllNodes();
        spare.Push(cell);
        cell = null;
    }
}
