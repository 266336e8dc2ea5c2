namespace AshBastion.Game;

/// <summary>A widget that draws itself anew when its data is set.</summary>
public abstract class DataUIBinding<T> : Component
{
    protected T? _data;

    public T? data
    {
        get => _data;
        set
        {
            _data = value;
            Refresh();
        }
    }

    public override void OnStarted() => Refresh();

    public abstract void Refresh();
}

/// <summary>Choices of which one is on; each toggle's object carries a <see cref="DataUIBinding{T}"/> and a pointer detector.</summary>
public class ToggleGroupMenu<T> : Component
{
    public const string gamepadScheme = "Gamepad";
    public const string mouseScheme = "Keyboard&Mouse";

    public Toggle[] toggles = [];
    public ToggleGroup toggleGroup = null!;
    public SceneObject? descriptionObj;
    public bool saveLastSelectionToPrefs;
    public string prefsKey = "";
    public PlayerInput? playerInput;
    public List<DataUIBinding<T>> entries = [];
    public List<PointerDetector> pointerDetectors = [];

    public event EventHandler<T?>? ConfirmEvent;

    public int _currIndex { get; set; }

    /// <summary>What the chosen toggle stands for; none when none is on.</summary>
    public T? toggledData => toggleGroup.Active is { } toggle && toggle.Get<DataUIBinding<T>>() is { } entry ? entry.data : default;

    public override void OnStarted()
    {
        entries = [];
        pointerDetectors = [];
        for (int i = 0; i < toggles.Length; i++)
        {
            int index = i;
            var detector = toggles[i].Object.GetOrAdd<PointerDetector>();
            detector.onEnter.Add(() => OnPointerEnter(index));
            detector.onExit.Add(OnPointerExit);
            pointerDetectors.Add(detector);
            entries.Add(toggles[i].Get<DataUIBinding<T>>()!);
        }
        if (toggles.Length == 0)
        {
            return;
        }
        // The stored index may be older than the number of choices.
        int start = saveLastSelectionToPrefs ? Math.Clamp(Preferences.GetInt(prefsKey), 0, toggles.Length - 1) : 0;
        toggles[start].IsOn = true;
        _currIndex = start;
        for (int i = 0; i < toggles.Length; i++)
        {
            int index = i;
            toggles[i].onValueChanged.Add(_ => OnToggleChanged(index));
        }
    }

    /// <summary>Runs for the toggle that goes off, then for the one that goes on.</summary>
    public void OnToggleChanged(int index)
    {
        if (saveLastSelectionToPrefs)
        {
            Preferences.SetInt(prefsKey, index);
        }
        if (playerInput.OrNone()?.currentControlScheme == gamepadScheme && toggles[index].IsOn && index == _currIndex)
        {
            OnConfirmClicked(); // with a gamepad, pressing the chosen one again confirms it
        }
        _currIndex = index;
    }

    public void OnConfirmClicked() => ConfirmEvent?.Invoke(this, toggledData);

    public void OnPointerEnter(int index) { }

    public void OnPointerExit() { }

    public void SetData(int index, T data) => entries[index].data = data;

    public void SetActive(int index, bool isActive) => entries[index].Object.SetActive(isActive);

    public void RefreshDescription() { }

    public void RefreshToggleData()
    {
        foreach (var entry in entries)
        {
            entry.Refresh();
        }
    }
}

/// <summary>Forwards to the panel on its object and takes the properties of what it shows.</summary>
public abstract class Widget<T> : Component
{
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

    readonly List<(MenuEntry Entry, Action Click, Action Select)> bound = [];

    public override void OnStarted()
    {
        for (int i = 0; i < entries.Count; i++)
        {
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
        return onCancel.Count > 0;
    }
}

/// <summary>Pointer enter, exit and click as lists for layouts to bind to.</summary>
public sealed class PointerDetector : Component, IPointerEnter, IPointerExit, IPointerClick
{
    public EventList onEnter { get; } = new();
    public EventList onExit { get; } = new();
    public EventList onClicked { get; } = new();

    public void OnPointerEnter(PointerEvent e) => onEnter.Invoke();

    public void OnPointerExit(PointerEvent e) => onExit.Invoke();

    public void OnPointerClick(PointerEvent e) => onClicked.Invoke();
}
