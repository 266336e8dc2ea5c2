using Microsoft.Xna.Framework;

namespace AshBastion.Engine;

/// <summary>A control that can be pressed, and chosen by keyboard and gamepad.</summary>
public abstract class Selectable : Component, IPointerEnter, IPointerExit, IPointerDown, IPointerUp
{
    const double Patience = 0.3;        // seconds

    bool interactable = true;
    bool held;
    float depth;
    double greysAt;             // while it is busy
    Element? element;

    public Element Element => element ??= Object.GetOrAdd<Element>();

    /// <summary>The picture that shows the state of the control.</summary>
    public Image? Face { get; set; }

    /// <summary>What the focus ring goes round while it is there, where the control is seen larger than it is.</summary>
    public Element? Outline { get; set; }

    /// <summary>Shown by <see cref="Face"/> while the control is not interactable; without one it gets darker.</summary>
    public Sprite? DisabledSprite { get; set; }

    /// <summary>The outline of letters on <see cref="DisabledSprite"/>: theirs may belong to the colour of the face.</summary>
    public Color? DisabledOutline { get; set; }

    /// <summary>How far the face and all that it carries move down under a press, in canvas units.</summary>
    public float PressMove { get; set; } = 6;

    public bool Interactable
    {
        get => interactable;
        set
        {
            if (interactable != value)
            {
                interactable = value;
                greysAt = 0;
                ShowState();
            }
        }
    }

    /// <summary>Takes no press until it is made interactable again: what it has begun is under way. It looks so only where that takes long, or every press would flicker.</summary>
    public void SetBusy()
    {
        if (interactable)
        {
            interactable = false;
            greysAt = Time.Real + Patience;
        }
    }

    /// <summary>Whether it can be pressed now: its own flag and those of all groups above.</summary>
    public bool IsInteractable
    {
        get
        {
            if (!interactable || !Enabled || IsDestroyed || !Object.ActiveInHierarchy)
            {
                return false;
            }
            for (var o = Object; o is not null; o = o.Parent)
            {
                if (o.Get<CanvasGroup>() is { Enabled: true } g && (!g.Interactable || !g.BlocksInput))
                {
                    return false;
                }
            }
            return true;
        }
    }

    internal float PressDepth => depth;

    /// <summary>Only an arrow has led to it, and he has not pressed it since.</summary>
    internal bool IsPassed { get; set; }

    public void Select() => Focus.Select(this);

    Sprite? normalSprite;
    Color normalColor;
    bool shownDisabled;
    readonly List<(Label Label, Color Outline)> outlines = [];

    void ShowState()
    {
        if (Face is not { } face || shownDisabled == !interactable)
        {
            return;
        }
        shownDisabled = !interactable;
        if (shownDisabled)
        {
            Grey(face);
        }
        else
        {
            Restore(face);
        }
    }

    void Grey(Image face)
    {
        (normalSprite, normalColor) = (face.Sprite, face.Color);
        if (DisabledSprite is null)
        {
            face.Color = new Color(normalColor.R * 5 / 9, normalColor.G * 5 / 9, normalColor.B * 6 / 9, (int)normalColor.A);
            return;
        }
        face.Sprite = DisabledSprite;
        if (DisabledOutline is { } grey)
        {
            foreach (var label in Object.GetAllInChildren<Label>(includeInactive: true))
            {
                outlines.Add((label, label.OutlineColor));
                label.OutlineColor = grey;
            }
        }
    }

    /// <summary>What was changed meanwhile stays.</summary>
    void Restore(Image face)
    {
        if (DisabledSprite is null)
        {
            face.Color = normalColor;
            return;
        }
        if (ReferenceEquals(face.Sprite, DisabledSprite))
        {
            face.Sprite = normalSprite;
        }
        foreach (var (label, outline) in outlines)
        {
            if (label.OutlineColor == DisabledOutline)
            {
                label.OutlineColor = outline;
            }
        }
        outlines.Clear();
    }

    /// <summary>A press shows at once and comes up softly, whatever the time scale.</summary>
    public override void FrameTick()
    {
        if (greysAt > 0 && Time.Real >= greysAt)
        {
            greysAt = 0;
            ShowState();
        }
        float aim = held ? PressMove : 0;
        if (depth != aim)
        {
            depth = held ? aim : Math.Max(0, depth - Time.UnscaledDelta * PressMove / 0.08f);
            if (Face is { } face)
            {
                face.Pressed = depth;
            }
        }
    }

    public override void OnDeactivated()
    {
        held = false;
        depth = 0;
        if (Face is { } face)
        {
            face.Pressed = 0;
        }
    }

    public virtual void OnPointerEnter(PointerEvent e) { }

    public virtual void OnPointerExit(PointerEvent e) => held = false;

    public virtual void OnPointerDown(PointerEvent e)
    {
        held = IsInteractable;
        if (held)
        {
            Focus.Select(this);
        }
    }

    public virtual void OnPointerUp(PointerEvent e) => held = false;

    /// <summary>It became the choice of keyboard and gamepad.</summary>
    public virtual void OnSelect() { }

    /// <summary>Pressed by keyboard or gamepad.</summary>
    public virtual void OnSubmit() => depth = PressMove;

    /// <summary>Where arrows and gamepad lead from here, where that is not the nearest control in the direction pressed; none leaves it at that.</summary>
    public Func<Vector2, Selectable?>? Next { get; set; }

    /// <summary>Once it rests it keeps the focus until an arrow leads on, as all that lies in a list does. For what stands beside something that costs.</summary>
    public bool KeepsFocus { get; set; }

    /// <summary>A press may take something from the player. So it takes no click from a hand that only clicks on in the same place, where something has just closed or opened.</summary>
    public bool Costs { get; set; }

    /// <summary>Takes left and right for itself (sliders); false lets the focus move on.</summary>
    public virtual bool OnMove(Vector2 direction) => false;
}

public class Button : Selectable, IPointerClick
{
    /// <summary>Called in the order of adding.</summary>
    public EventList onClick { get; } = new();

    public virtual void OnPointerClick(PointerEvent e) => Press();

    public override void OnSubmit()
    {
        base.OnSubmit();
        Press();
    }

    /// <summary>Does what a click does, if the button can be pressed.</summary>
    public void Press()
    {
        if (IsInteractable)
        {
            onClick.Invoke();
        }
    }
}

/// <summary>A switch; in a group one of several.</summary>
public class Toggle : Selectable, IPointerClick
{
    bool isOn;
    ToggleGroup? group;

    public EventList<bool> onValueChanged { get; } = new();

    /// <summary>The player himself has pressed it: the value changes from code, too.</summary>
    public EventList onPressed { get; } = new();

    /// <summary>Shown while the toggle is on, and hidden while it is off.</summary>
    public SceneObject? OnMark { get; set; }
    public SceneObject? OffMark { get; set; }

    public ToggleGroup? Group
    {
        get => group.OrNone();
        set
        {
            group.OrNone()?.toggles.Remove(this);
            group = value;
            value?.toggles.Add(this);
        }
    }

    public bool IsOn
    {
        get => isOn;
        set
        {
            if (value != isOn)
            {
                Set(value);
            }
        }
    }

    public void SetWithoutNotify(bool value)
    {
        isOn = value;
        ShowMarks();
    }

    void Set(bool value)
    {
        if (!value && isOn && Group is { AllowsNone: false } && Object.ActiveInHierarchy)
        {
            // The chosen one of a group cannot be switched off; pressing it again reports the choice again.
            onValueChanged.Invoke(true);
            return;
        }
        isOn = value;
        ShowMarks();
        if (value)
        {
            Group?.SwitchOffOthers(this);
        }
        onValueChanged.Invoke(value);
    }

    internal void SwitchOff()
    {
        isOn = false;
        ShowMarks();
        onValueChanged.Invoke(false);
    }

    void ShowMarks()
    {
        OnMark.OrNone()?.SetActive(isOn);
        OffMark.OrNone()?.SetActive(!isOn);
    }

    public virtual void OnPointerClick(PointerEvent e)
    {
        if (IsInteractable)
        {
            onPressed.Invoke();
            Set(!isOn);
        }
    }

    public override void OnSubmit()
    {
        base.OnSubmit();
        if (IsInteractable)
        {
            onPressed.Invoke();
            Set(!isOn);
        }
    }

    public override void OnDestroyed() => Group = null;
}

/// <summary>Keeps one of its toggles on: the old one reports off before the new one reports on.</summary>
public sealed class ToggleGroup : Component
{
    internal readonly List<Toggle> toggles = [];

    /// <summary>The chosen toggle may be switched off, so that none is on.</summary>
    public bool AllowsNone { get; set; }

    public Toggle? Active
    {
        get
        {
            foreach (var toggle in toggles)
            {
                if (toggle.IsOn && toggle.Object.ActiveInHierarchy)
                {
                    return toggle;
                }
            }
            return null;
        }
    }

    internal void SwitchOffOthers(Toggle chosen)
    {
        for (int i = 0; i < toggles.Count; i++)
        {
            if (!ReferenceEquals(toggles[i], chosen) && toggles[i].IsOn)
            {
                toggles[i].SwitchOff();
            }
        }
    }
}

/// <summary>A value from 0 to 1, set by dragging, by a click on the track and by left and right.</summary>
public class Slider : Selectable, IPointerDrag
{
    float value;

    public EventList<float> onValueChanged { get; } = new();

    /// <summary>Its fill amount shows the value.</summary>
    public Image? Fill { get; set; }

    /// <summary>Moves along the track.</summary>
    public SceneObject? Knob { get; set; }

    /// <summary>Distance of the knob's middle from the ends of the rectangle.</summary>
    public float Inset { get; set; }

    /// <summary>Raises the event where the value differs, also when code sets it.</summary>
    public float Value
    {
        get => value;
        set
        {
            float v = Clean(value);
            bool changed = v != this.value;
            this.value = v;
            Show();
            if (changed)
            {
                onValueChanged.Invoke(v);
            }
        }
    }

    public void SetWithoutNotify(float v)
    {
        value = Clean(v);
        Show();
    }

    static float Clean(float v) => float.IsNaN(v) ? 0 : Math.Clamp(v, 0, 1);

    public void Show()
    {
        if (Fill is not null)
        {
            Fill.FillAmount = value;
        }
        if (Knob.OrNone() is { } knob)
        {
            float left = Element.TopLeft.X + Inset, length = Element.Size.X - 2 * Inset;
            knob.LocalPosition = knob.LocalPosition with { X = left + length * value };
        }
    }

    public override void OnStarted() => Show();

    void Follow(PointerEvent e)
    {
        float length = Element.Size.X - 2 * Inset;
        if (IsInteractable && length > 0)
        {
            float x = Object.InverseTransformPoint(e.World).X - Element.TopLeft.X - Inset;
            Value = x / length;
        }
    }

    public override void OnPointerDown(PointerEvent e)
    {
        PressMove = 0;
        base.OnPointerDown(e);
        Follow(e);
    }

    public bool WantsDrag(PointerEvent e) => IsInteractable && Math.Abs(e.Delta.X) >= Math.Abs(e.Delta.Y);

    public void OnDrag(PointerEvent e) => Follow(e);

    public override bool OnMove(Vector2 direction)
    {
        if (direction.X == 0 || !IsInteractable)
        {
            return false;
        }
        Value += Math.Sign(direction.X) / 20f;
        return true;
    }
}
