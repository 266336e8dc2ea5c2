/*
 * Builds menus from entries that can be clicked, selected or cancelled. Menu subscribes to its
 * entries when it starts and passes clicks and selections on as events that carry the entry's
 * index, so entries have to be in the list by then. SetProperties hands data to the Widget on an
 * entry; a Widget also forwards Show and Hide to its panel.
 */
namespace AshBastion.Game;

/// <summary>Forwards to the panel on its object and takes the properties of what it shows.</summary>
public abstract class Widget<T> : Component
{
    /// <summary>
    /// Found at the start; without a panel, Show and Hide do nothing.
    /// </summary>
    public Panel? panel;

    public override void OnStarted() => panel = Get<Panel>();

    public virtual void Show() => panel.OrNone()?.Show();

    public virtual void Hide() => panel.OrNone()?.Hide();

    public abstract void SetProperties(T properties);
}

/// <summary>A row of buttons that report their index.</summary>
public class Menu : Component
{
    public List<MenuEntry> entries = [];

    public event EventHandler<InfoEventArgs<int>>? ClickEvent;
    public event EventHandler<InfoEventArgs<int>>? SelectEvent;

    /// <summary>
    /// Holds the very delegates that were added, since Remove needs the same ones, and their
    /// entries, in case the list has changed by then.
    /// </summary>
    readonly List<(MenuEntry Entry, Action Click, Action Select)> bound = [];

    public override void OnStarted()
    {
        for (int i = 0; i < entries.Count; i++)
        {
            // A copy for each round: the handlers would otherwise share i and report
            // entries.Count.
            int index = i;
            Action click = () => Extension.PlayClick(() => OnEntryClicked(index)), select = () => OnEntrySelected(index);
            entries[i].onClick.Add(click);
            entries[i].onSelect.Add(select);
            bound.Add((entries[i], click, select));
        }
    }

    public override void OnDestroyed()
    {
        foreach (var (entry, click, select) in bound)
        {
            entry.onClick.Remove(click);
            entry.onSelect.Remove(select);
        }
        bound.Clear();
    }

    public virtual void OnEntryClicked(int index) => ClickEvent?.Invoke(this, new InfoEventArgs<int>(index));

    public virtual void OnEntrySelected(int index) => SelectEvent?.Invoke(this, new InfoEventArgs<int>(index));

    public void SetProperties<T>(int index, T properties)
    {
        if (index < 0 || index >= entries.Count)
        {
            Log.Error("Cannot set property of entry " + index + ". Index out of bounds.");
            return;
        }
        // The entry's widget has to be made for this T; without one nothing happens.
        entries[index].Get<Widget<T>>()?.SetProperties(properties);
    }

    public void Select(int index)
    {
        if (index < 0 || index >= entries.Count)
        {
            Log.Error("Cannot select menu entry " + index + ". Index out of bounds.");
            return;
        }
        entries[index].Select();
    }

    /// <summary>-1 when every entry is locked.</summary>
    public int SelectFirstAvailable()
    {
        int index = entries.FindIndex(e => e.Interactable);
        if (index >= 0)
        {
            entries[index].Select();
        }
        return index;
    }

    /// <summary>
    /// Throws for an index out of range, unlike Select and SetProperties, which log an error and
    /// return.
    /// </summary>
    public virtual void Lock(int index) => entries[index].Interactable = false;

    public void UnLock(int index) => entries[index].Interactable = true;

    public void UnlockAll() => entries.ForEach(e => e.Interactable = true);

    public void SetEntryActive(int index, bool active) => entries[index].Object.SetActive(active);

    public Vector2 GetEntryPosition(int index) => entries[index].Position2;

    public MenuEntry GetEntry(int index) => entries[index];
}

/// <summary>A button that is selected by pointing at it.</summary>
public class MenuEntry : Button, ICancel
{
    public EventList onSelect { get; } = new();
    public EventList onCancel { get; } = new();

    public override void OnPointerEnter(PointerEvent e)
    {
        base.OnPointerEnter(e);
        Select();
    }

    public override void OnSelect()
    {
        base.OnSelect();
        onSelect.Invoke();
    }

    public virtual bool OnCancel()
    {
        onCancel.Invoke();
        // True only if a listener is left after the call, so an entry that nobody listens to
        // reports false.
        return onCancel.Count > 0;
    }
}
