using Microsoft.Xna.Framework;

namespace AshBastion.Engine;

public enum LayoutKind { Row, Column, Grid }

public enum Along { Start, Middle, End }

/// <summary>
/// Places the active children of its object one after the other, and anew when they change. Switched off
/// (<see cref="Component.Enabled"/>) it leaves them where they are. Its own size follows the content where it
/// <see cref="Fits"/>.
/// </summary>
public sealed class LayoutGroup : Component
{
    Element? element;
    int signature;

    public Element Element => element ??= Object.GetOrAdd<Element>();

    public LayoutKind Kind { get; set; }

    /// <summary>Between columns and between rows.</summary>
    public Vector2 Spacing { get; set; }

    /// <summary>Left, right, top, bottom.</summary>
    public Vector4 Padding { get; set; }

    /// <summary>Where the content stands when there is room left.</summary>
    public Along X { get; set; } = Along.Start;
    public Along Y { get; set; } = Along.Start;

    /// <summary>Cells of a grid; 0 = the size of the first child.</summary>
    public Vector2 CellSize { get; set; }

    /// <summary>Cells in a row of a grid; 0 = as many as fit.</summary>
    public int Columns { get; set; }

    /// <summary>A grid's first cell stands at the right.</summary>
    public bool FromRight { get; set; }

    /// <summary>The group grows and shrinks with its content: a row in both directions, a column and a grid in height.</summary>
    public bool Fits { get; set; }

    public override void OnActivated() => signature = 0;

    public override void LateFrameTick()
    {
        if (Object.Parent?.Get<LayoutGroup>() is not { Enabled: true })
        {
            Refresh();
        }
    }

    bool Refresh()
    {
        bool changed = false;
        for (int i = 0; i < Object.Children.Count; i++)
        {
            if (Object.Children[i].ActiveSelf && Object.Children[i].Get<LayoutGroup>() is { Enabled: true } inner)
            {
                changed |= inner.Refresh();
            }
        }
        int now = Signature();
        if (now == signature && !changed)
        {
            return false;
        }
        Arrange();
        signature = Signature();
        return true;
    }

    int Signature()
    {
        var hash = new HashCode();
        hash.Add(Element.Size);
        hash.Add(Spacing);
        hash.Add(Padding);
        hash.Add(CellSize);
        hash.Add(Columns);
        for (int i = 0; i < Object.Children.Count; i++)
        {
            var child = Object.Children[i];
            if (child.ActiveSelf && child.Get<Element>() is { } e)
            {
                hash.Add(child.Id);
                hash.Add(e.Size);
            }
        }
        return hash.ToHashCode() | 1;
    }

    /// <summary>Places everything at once, the groups inside it first.</summary>
    public void Rebuild()
    {
        for (int i = 0; i < Object.Children.Count; i++)
        {
            if (Object.Children[i].ActiveSelf && Object.Children[i].Get<LayoutGroup>() is { Enabled: true } inner)
            {
                inner.Rebuild();
            }
        }
        Arrange();
        signature = Signature();
    }

    void Arrange()
    {
        int count = 0;
        Vector2 sum = Vector2.Zero, max = Vector2.Zero, first = Vector2.Zero;
        foreach (var child in Object.Children)
        {
            if (child.ActiveSelf && child.Get<Element>() is { } e)
            {
                first = count++ == 0 ? e.Size : first;
                sum += e.Size;
                max = Vector2.Max(max, e.Size);
            }
        }
        int gaps = Math.Max(0, count - 1), columns = 1;
        var cell = CellSize == Vector2.Zero ? first : CellSize;
        var edge = new Vector2(Padding.X + Padding.Y, Padding.Z + Padding.W);
        Vector2 content;
        switch (Kind)
        {
            case LayoutKind.Row:
                content = new Vector2(sum.X + gaps * Spacing.X, max.Y);
                break;
            case LayoutKind.Column:
                content = new Vector2(max.X, sum.Y + gaps * Spacing.Y);
                break;
            default:
                columns = Columns > 0 ? Columns
                    : Math.Max(1, (int)((Element.Size.X - edge.X + Spacing.X + 0.1f) / Math.Max(1, cell.X + Spacing.X)));
                int rows = (count + columns - 1) / columns, wide = Math.Min(count, columns);
                content = new Vector2(wide * cell.X + Math.Max(0, wide - 1) * Spacing.X, rows * cell.Y + Math.Max(0, rows - 1) * Spacing.Y);
                break;
        }
        if (Fits)
        {
            var size = content + edge;
            Element.Size = Kind == LayoutKind.Row ? size : new Vector2(Element.Size.X, size.Y);
        }
        var free = Element.Size - edge - content;
        float left = Padding.X + Share(X) * free.X, top = Padding.Z + Share(Y) * free.Y;
        float x = left, y = top;
        int index = 0;
        foreach (var child in Object.Children)
        {
            if (!child.ActiveSelf || child.Get<Element>() is not { } e)
            {
                continue;
            }
            switch (Kind)
            {
                case LayoutKind.Row:
                    e.Place(x + e.Size.X / 2, top + e.Size.Y / 2 + Share(Y) * (content.Y - e.Size.Y));
                    x += e.Size.X + Spacing.X;
                    break;
                case LayoutKind.Column:
                    e.Place(left + e.Size.X / 2 + Share(X) * (content.X - e.Size.X), y + e.Size.Y / 2);
                    y += e.Size.Y + Spacing.Y;
                    break;
                default:
                    float across = left + index % columns * (cell.X + Spacing.X) + cell.X / 2;
                    e.Place(FromRight ? Element.Size.X - across : across, top + index / columns * (cell.Y + Spacing.Y) + cell.Y / 2);
                    index++;
                    break;
            }
        }
    }

    static float Share(Along along) => along switch { Along.Start => 0, Along.Middle => 0.5f, _ => 1 };
}
