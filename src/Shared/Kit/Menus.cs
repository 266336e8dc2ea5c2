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
