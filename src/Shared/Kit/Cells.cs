namespace AshBastion.Game;

/// <summary>A list on a screen, drawn from data. Its cells are made once and used again; those too many are hidden.</summary>
/// <param name="make">Makes one more cell at the end of the list.</param>
public sealed class Cells<TCell>(Func<TCell> make) where TCell : Component
{
    readonly List<TCell> cells = [];

    public int Count { get; private set; }

    public TCell this[int index] => cells[index];

    public IEnumerable<TCell> Shown => cells.Take(Count);

    public void Fill<T>(IReadOnlyList<T>? data, Action<TCell, T> draw) => Fill(data, (cell, item, _) => draw(cell, item));

    public void Fill<T>(IReadOnlyList<T>? data, Action<TCell, T, int> draw)
    {
        Count = data?.Count ?? 0;
        for (int i = 0; i < Count; i++)
        {
            if (i == cells.Count)
            {
                cells.Add(make());
            }
            cells[i].Object.SetActive(true);
            draw(cells[i], data![i], i);
        }
        for (int i = Count; i < cells.Count; i++)
        {
            cells[i].Object.SetActive(false);
        }
    }
}
