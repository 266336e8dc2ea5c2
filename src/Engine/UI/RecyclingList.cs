using Microsoft.Xna.Framework;

namespace AshBastion.Engine;

/// <summary>Fills the cells of a <see cref="RecyclingList"/>.</summary>
public interface IListSource
{
    int CellCount(RecyclingList list);

    /// <summary>Length of a cell along the list.</summary>
    float CellSize(RecyclingList list, int index);

    /// <summary>Takes a cell from <see cref="RecyclingList.Take"/> and fills it.</summary>
    ListCell Cell(RecyclingList list, int index);
}

public class ListCell : Component
{
    public int DataIndex { get; internal set; } = -1;

    internal object? kind;
}

public enum JumpKind { Immediate, Linear }

/// <summary>
/// A long list that has objects only for the cells in view and uses them again. It stands on the object of its
/// <see cref="ScrollView"/>. The first and the last child of the content are spacers for what is out of view.
/// </summary>
public sealed class RecyclingList : Component
{
    readonly List<ListCell> shown = [], free = [];
    readonly List<float> starts = [];
    ScrollView? view;
    Element? first, last;
    Tween? jump;
    float length;

    public IListSource? Source { get; set; }
    public float Spacing { get; set; }

    /// <summary>Free room before the first and after the last cell.</summary>
    public float Padding { get; set; }

    public ScrollView View => view ??= Get<ScrollView>()!;

    bool IsRow => View.Horizontal;
    float ViewLength => IsRow ? View.Element.Width : View.Element.Height;

    /// <summary>Canvas units a second along the list.</summary>
    public float Velocity
    {
        get => IsRow ? View.Velocity.X : View.Velocity.Y;
        set => View.Velocity = IsRow ? new Vector2(value, 0) : new Vector2(0, value);
    }

    public float Offset
    {
        get => IsRow ? View.Offset.X : View.Offset.Y;
        set => View.Offset = IsRow ? new Vector2(value, 0) : new Vector2(0, value);
    }

    public IReadOnlyList<ListCell> ShownCells => shown;

    /// <summary>Asks the source for everything anew and keeps the place in the list. Each place keeps its cell, and with it the focus.</summary>
    public void ReloadData()
    {
        shown.Sort(static (a, b) => a.DataIndex.CompareTo(b.DataIndex));
        for (int i = shown.Count - 1; i >= 0; i--)
        {
            Release(i);
        }
        starts.Clear();
        int count = Source?.CellCount(this) ?? 0;
        float at = Padding;
        for (int i = 0; i < count; i++)
        {
            starts.Add(at);
            at += Source!.CellSize(this, i) + Spacing;
        }
        length = at - (count > 0 ? Spacing : 0) + Padding;
        View.ContentElement.Size = IsRow ? new Vector2(length, View.Element.Height) : new Vector2(View.Element.Width, length);
        first ??= View.Content.Group(0, 0, 0, 0, "First spacer");
        last ??= View.Content.Group(0, 0, 0, 0, "Last spacer");
        Refresh();
    }

    /// <summary>A cell that went out of view, or a new one made by <paramref name="make"/>. Cells of one maker are exchanged.</summary>
    public T Take<T>(Func<SceneObject, T> make) where T : ListCell
    {
        for (int i = free.Count - 1; i >= 0; i--)
        {
            if (free[i] is T cell && Equals(cell.kind, make))
            {
                free.RemoveAt(i);
                return cell;
            }
        }
        var made = make(View.Content);
        made.kind = make;
        return made;
    }

    /// <param name="viewShare">The place in the view, 0 = its beginning, 1 = its end ...</param>
    /// <param name="cellShare">... at which this place of the cell comes to stand.</param>
    /// <param name="useSpacing">Counts the gap after the cell to the cell.</param>
    public void JumpToDataIndex(int index, float viewShare = 0, float cellShare = 0, bool useSpacing = true, JumpKind kind = JumpKind.Immediate, float seconds = 0, Action? done = null)
    {
        if (starts.Count == 0)
        {
            return;
        }
        index = Math.Clamp(index, 0, starts.Count - 1);
        float size = Source!.CellSize(this, index) + (useSpacing ? Spacing : 0);
        float to = Math.Clamp(starts[index] + size * cellShare - ViewLength * viewShare, 0, Math.Max(0, length - ViewLength));
        jump?.Cancel();
        Velocity = 0;
        if (kind == JumpKind.Immediate || seconds <= 0)
        {
            Offset = to;
            Refresh();
            done?.Invoke();
            return;
        }
        var way = Tweens.To(Object, () => Offset, to, seconds, v => Offset = v).SetEase(Ease.Linear).SetUnscaled();
        if (done is not null)
        {
            way.OnComplete(done);
        }
        jump = way;
    }

    public override void OnStarted()
    {
        if (first is null)
        {
            ReloadData();
        }
    }

    public override void LateFrameTick()
    {
        if (View.IsDragged)
        {
            jump?.Cancel();
        }
        Refresh();
    }

    void Refresh()
    {
        if (Source is null || starts.Count == 0)
        {
            return;
        }
        // The next cell is there before it is seen, so that the focus can go on to it.
        float beyond = Spacing + 1;
        int from = IndexAt(Offset - beyond), to = IndexAt(Offset + ViewLength + beyond);
        for (int i = shown.Count - 1; i >= 0; i--)
        {
            if (shown[i].DataIndex < from || shown[i].DataIndex > to)
            {
                Release(i);
            }
        }
        for (int index = from; index <= to; index++)
        {
            if (!IsShown(index))
            {
                Show(index);
            }
        }
    }

    bool IsShown(int index)
    {
        for (int i = 0; i < shown.Count; i++)
        {
            if (shown[i].DataIndex == index)
            {
                return true;
            }
        }
        return false;
    }

    int IndexAt(float place)
    {
        int found = starts.BinarySearch(place);
        return Math.Clamp(found >= 0 ? found : ~found - 1, 0, starts.Count - 1);
    }

    void Show(int index)
    {
        var cell = Source!.Cell(this, index);
        cell.DataIndex = index;
        float size = Source.CellSize(this, index), middle = starts[index] + size / 2;
        var element = cell.Object.GetOrAdd<Element>();
        if (IsRow)
        {
            element.Place(middle, View.Element.Height / 2);
        }
        else
        {
            element.Place(View.Element.Width / 2, middle);
        }
        cell.Object.SetActive(true);
        shown.Add(cell);
        last!.Object.MoveToLastSibling();
    }

    void Release(int at)
    {
        var cell = shown[at];
        shown.RemoveAt(at);
        cell.DataIndex = -1;
        cell.Object.SetActive(false);
        free.Add(cell);
    }
}
