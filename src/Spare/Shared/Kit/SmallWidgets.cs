/*
 * Runs small, mostly independent components that answer lifecycle, pointer, focus or toggle events
 * by changing a picture, label, scale or colour. The ones that restore a look read it in
 * OnCreated, so they give back what the object had at that moment. Timed ones run as routines; the
 * two picture players keep the routine's handle so that they can stop it. CustomSlider is the
 * largest: its owner calls SetUp and SetUpValue, after which dragging and the two buttons move
 * count, handle and fill.
 */
using System.Collections;

namespace AshBastion.Game;

// Small things that layouts put on their objects. Waits are real time, so that they go on in a paused battle, where
// nothing else is said.

/// <summary>Shows the panel on its object for a while.</summary>
public sealed class AutoShowPanel : Component
{
    /// <summary>
    /// In seconds: startTime is the wait before the panel appears, duration the time it then stays.
    /// With 2 and 3 it shows after two seconds and hides after five.
    /// </summary>
    public float startTime, duration;
    public Panel? panel;

    public override void OnStarted()
    {
        panel = Get<Panel>();
        if (panel is not null)
        {
            StartRoutine(Run(panel));
        }
    }

    IEnumerator Run(Panel shown)
    {
        yield return Wait.RealSeconds(startTime);
        shown.Show();
        yield return Wait.RealSeconds(duration);
        shown.Hide();
    }
}

public sealed class ColorTintOnToggle : Component
{
    public Toggle toggle = null!;
    public Graphic targetGraphic = null!;
    public Color toggleOnColor = Color.White;
    public Color _originalColor;

    public override void OnCreated()
    {
        _originalColor = targetGraphic.Color;
        // Both colours are read when the toggle changes, not here, so toggleOnColor may still be
        // set after creation.
        toggle.onValueChanged.Add(isOn => targetGraphic.Color = isOn ? toggleOnColor : _originalColor);
    }
}

public sealed class DoubleClickDetector : Component, IPointerClick
{
    public EventList onDoubleClick { get; } = new();

    public void OnPointerClick(PointerEvent e)
    {
        // Tests for exactly two, so a third quick click that arrives with a count of 3 does not
        // raise the event again.
        if (e.ClickCount == 2)
        {
            onDoubleClick.Invoke();
        }
    }
}

/// <summary>Plays pictures one after the other while its object is active.</summary>
public sealed class ImageSpriteAnimation : Component
{
    public Image image = null!;
    public float secPerFrame;
    public Sprite[] sprites = [];
    public bool isLooping;
    public float delayBetweenLoops;

    Routine? playing;

    public override void OnActivated() => playing = StartRoutine(Play());

    /// <summary>
    /// Stopping here makes the next activation begin again with the first picture.
    /// </summary>
    public override void OnDeactivated() => StopRoutine(playing);

    IEnumerator Play()
    {
        while (true)
        {
            for (int i = 0; i < sprites.Length; i++)
            {
                image.Sprite = sprites[i];
                yield return Wait.RealSeconds(secPerFrame);
            }
            if (!isLooping)
            {
                yield break;
            }
            // Waits only between rounds, on top of the secPerFrame that the last picture has
            // already had.
            yield return Wait.RealSeconds(delayBetweenLoops);
        }
    }
}

/// <summary>Plays pictures when told to, in the game's time.</summary>
public sealed class AnimationImage : Component
{
    public Image image = null!;
    public bool setNativeSize;
    public bool playOnAwake;
    public bool loop;
    public float delay;
    public List<Sprite> allSprites = [];

    Routine? playing;

    public void Play(float delayTime)
    {
        // Ends the earlier run first; otherwise two routines would take turns writing to the same
        // image. On the first call the handle is still null.
        StopRoutine(playing);
        playing = StartRoutine(Run(delayTime));
    }

    IEnumerator Run(float delayTime)
    {
        // Without pictures the loop below would reach no wait, and with loop set it would spin for
        // ever inside one frame.
        if (allSprites.Count == 0)
        {
            yield break;
        }
        // The size is taken from the first picture alone; later ones of other sizes are drawn in
        // it.
        if (setNativeSize)
        {
            image.Sprite = allSprites[0];
            image.SetNativeSize();
        }
        // The loop reads this field before each wait, so changing delay during play changes the
        // pace from the next picture on.
        delay = delayTime;
        // Shows the list once even when loop is off. The flag is read after each round, so
        // clearing it lets the current round finish.
        do
        {
            for (int i = 0; i < allSprites.Count; i++)
            {
                image.Sprite = allSprites[i];
                yield return Wait.Seconds(delay);
            }
        }
        while (loop);
    }
}

public sealed class ScaleOnPointerEnter : Component, IPointerEnter, IPointerExit
{
    public Vector3 scaleTo = Vector3.One;
    public Vector3 _originalScale;

    public override void OnCreated() => _originalScale = Object.LocalScale;

    public void OnPointerEnter(PointerEvent e) => Object.LocalScale = scaleTo;

    public void OnPointerExit(PointerEvent e) => Object.LocalScale = _originalScale;
}

public sealed class SelectOnHover : Component, IPointerEnter
{
    public Selectable? selectable;

    /// <summary>
    /// Replaces whatever was assigned before. If the object has no Selectable the field becomes
    /// null, and hovering does nothing.
    /// </summary>
    public override void OnStarted() => selectable = Get<Selectable>();

    public void OnPointerEnter(PointerEvent e) => selectable.OrNone()?.Select();
}

/// <summary>Shows a picture while its control is selected.</summary>
public sealed class SelectorImage : Component, IFocusEvents
{
    public Image img = null!;

    public void OnSelect() => img.Enabled = true;

    public void OnDeselect() => img.Enabled = false;
}

public sealed class SetLabelAtRuntime : Component
{
    public Label? label;
    public string text = "";

    public override void OnStarted()
    {
        // An assigned label comes before the one on this object; with neither, nothing is written.
        if ((label ?? Get<Label>()) is { } target)
        {
            target.Text = text;
        }
    }
}

public sealed class SpriteSwapOnPointerEnter : Component, IPointerEnter, IPointerExit
{
    public Image targetImage = null!;
    public Sprite? mouseOverSprite;
    public Sprite? _originalSprite;

    /// <summary>
    /// An empty picture is remembered as well, so leaving brings back null where null was.
    /// </summary>
    public override void OnCreated() => _originalSprite = targetImage.Sprite;

    public void OnPointerEnter(PointerEvent e) => targetImage.Sprite = mouseOverSprite;

    public void OnPointerExit(PointerEvent e) => targetImage.Sprite = _originalSprite;
}

public sealed class ToggleOnSelect : Component, IFocusEvents
{
    public Toggle? toggle;

    public override void OnStarted() => toggle = Get<Toggle>();

    public void OnSelect()
    {
        if (toggle.OrNone() is { } t)
        {
            t.IsOn = true;
        }
    }

    /// <summary>
    /// The interface asks for it. Losing the focus leaves the toggle as it is.
    /// </summary>
    public void OnDeselect() { }
}

public sealed class TriggerAnimationOnToggle : Component
{
    public Toggle toggle = null!;
    public FigureRenderer animator = null!;
    public string toggleOnTrigger = "", toggleOffTrigger = "";

    public override void OnStarted() => toggle.onValueChanged.Add(isOn =>
    {
        // Takes back the opposite trigger before setting the new one, so that a quick change to
        // and fro does not leave both waiting.
        animator.ResetTrigger(isOn ? toggleOffTrigger : toggleOnTrigger);
        animator.SetTrigger(isOn ? toggleOnTrigger : toggleOffTrigger);
    });
}

public sealed class SliderComponent : Component
{
    public Slider _slider = null!;
    public FloatEvent action = new();

    public override void OnCreated()
    {
        _slider ??= Get<Slider>()!;
        // Listeners get the value read back from the slider, not the argument of its event.
        _slider.onValueChanged.Add(_ => action.Invoke(_slider.Value));
    }

    public void SetSliderValue(float value) => _slider.Value = value;

    public float GetSliderValue() => _slider.Value;
}

/// <summary>Chooses a number of things: a handle on a track, minus and plus.</summary>
public sealed class CustomSlider : Component
{
    public EventTrigger itemDrag = null!;
    public Image fill = null!;
    public bool isDrag, dragX, dragY;
    public Button sub = null!, add = null!;
    public SceneObject maxFill = null!, minFill = null!;
    public Action<float>? onChangeFill;
    public Action? subItem, addItem;
    public int countItem, maxBuy;

    /// <summary>
    /// The object that receives the drag is also the knob that moves.
    /// </summary>
    SceneObject Handle => itemDrag.Object;

    /// <summary>
    /// Replaces all three callbacks, so passing null silences one. The count and its maximum stay
    /// as they are; SetUpValue sets those.
    /// </summary>
    public void SetUp(Action<float>? callback, Action? subItem, Action? addItem)
    {
        (onChangeFill, this.subItem, this.addItem) = (callback, subItem, addItem);
        Reset();
    }

    public void SetUpValue(int count, int max)
    {
        (countItem, maxBuy) = (count, max);
        Reset();
    }

    void Reset()
    {
        Handle.LocalPosition = minFill.LocalPosition;
        fill.FillAmount = 0;
    }

    public override void OnStarted()
    {
        // Read once, so isDrag has to be set before the start. dragX is tested at each drag and
        // may change later.
        if (isDrag)
        {
            ToolHelper.AddEventTriggerListener(itemDrag, PointerEventType.Drag, _ => DragItem());
        }
        sub.onClick.Add(() =>
        {
            // The callback comes before the count changes, so it sees the old countItem. It is
            // called even at 0, where Sub changes nothing; the plus button does the same at
            // maxBuy.
            subItem?.Invoke();
            Sub();
        });
        add.onClick.Add(() =>
        {
            addItem?.Invoke();
            Add();
        });
    }

    public void DragItem()
    {
        if (!dragX)
        {
            return;
        }
        // The pointer is compared with the ends in world space, while the share below is taken
        // from local positions.
        float pointer = Input.WorldPosition.X;
        if (pointer < minFill.Position.X)
        {
            Stand(minFill, 0, 0);
        }
        else if (pointer > maxFill.Position.X)
        {
            Stand(maxFill, 1, maxBuy);
        }
        else
        {
            Handle.Position = new Vector3(pointer, Handle.Position.Y, 0);
            // Counted from local zero: with the far end at 200 and the handle at 50 the share is
            // 0.25.
            float share = Handle.LocalPosition.X / maxFill.LocalPosition.X;
            fill.FillAmount = share;
            onChangeFill?.Invoke(share);
            // The cast cuts off: 0.25 of 10 gives 2, and 0.99 gives 9. The listener above has
            // already run and would still read the old count.
            countItem = (int)(share * maxBuy);
        }
    }

    /// <summary>
    /// Takes the exact share and count of an end, so that rounding cannot miss 0 or maxBuy when the
    /// pointer goes past it.
    /// </summary>
    void Stand(SceneObject end, float share, int count)
    {
        Handle.LocalPosition = Handle.LocalPosition with { X = end.LocalPosition.X };
        fill.FillAmount = share;
        onChangeFill?.Invoke(share);
        countItem = count;
    }

    public void Add() => Step(countItem < maxBuy ? 1 : 0);

    public void Sub() => Step(countItem > 0 ? -1 : 0);

    /// <summary>
    /// Moves handle and fill after the count, also for a step of 0. It does not call onChangeFill;
    /// the buttons report through subItem and addItem.
    /// </summary>
    void Step(int by)
    {
        countItem += by;
        // With a maximum of 0 the division would give no usable number, so handle and fill stay
        // where they are.
        if (maxBuy > 0)
        {
            // Without the cast whole-number division would give 0 for 3 of 4. With it the share is
            // 0.75, and ends at 0 and 200 put the handle at 150.
            float share = countItem / (float)maxBuy;
            Handle.LocalPosition = new Vector3(share * (maxFill.LocalPosition.X - minFill.LocalPosition.X), Handle.LocalPosition.Y, 0);
            fill.FillAmount = share;
        }
    }
}

public sealed class CustomLabel : Label;

public sealed class ShowVersionText : Component
{
    public Label? label;

    public override void OnStarted()
    {
        if ((label ?? Get<Label>()) is { } target)
        {
            target.Text = Texts.Say($"Version: {Device.Version}");
        }
        // Hides the object once the text is set; it is seen only after something activates it
        // again.
        Object.SetActive(false);
    }
}

public sealed class ExitGame : Component
{
    public void Exit() => App.Quit();
}
