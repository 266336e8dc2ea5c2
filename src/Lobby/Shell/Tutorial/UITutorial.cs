namespace AshBastion.Game;

/// <summary>Darkens the lobby but for one control, and points at it.</summary>
public sealed partial class UITutorial : Panel
{
    public Cover tutObject = null!;
    public HandTutorial handImg = null!;
    public Button closeBtn = null!;

    const float LooksAgain = 0.5f;       // seconds

    Image? target;
    Button? control;
    double lookedAt;

    public override void OnStarted()
    {
        base.OnStarted();
        closeBtn.AddListener(Close);
    }

    public override bool OnCancel()
    {
        closeBtn.Press();
        return true;
    }

    /// <summary>A press beside the control ends it.</summary>
    public void FitToTargetCanClose(Image button)
    {
        closeBtn.Interactable = tutObject.Enabled = true;
        Point(button);
    }

    internal void Point(Image button)
    {
        Show();
        target = button;
        control = button.Object.GetInParents<Button>();
        gamepadDefaultSelectable = control;
        SelectDefault();
        if (control is { } pressed)
        {
            pressed.onClick.Add(Done);

            // What the press opened may already point at something else.
            void Done()
            {
                pressed.onClick.Remove(Done);
                if (ReferenceEquals(target, button))
                {
                    Hide();
                }
            }
        }
        handImg.SetPosition(button.Element);
        lookedAt = Engine.Time.Real;
        Follow();
    }

    public override void LateFrameTick() => Follow();

    /// <summary>Lists scroll and screens slide in under the overlay.</summary>
    void Follow()
    {
        if (!target.Alive() || !target.Object.ActiveInHierarchy)
        {
            Hide();
            return;
        }
        // Behind the dark nobody can scroll to it himself.
        if (Engine.Time.Real - lookedAt > LooksAgain)
        {
            lookedAt = Engine.Time.Real;
            target.GetInParents<ScrollView>()?.BringIntoView((control ?? (Component)target).Get<Element>()!);
        }
        var (low, high) = Bounds(target);
        tutObject.OpenOver(low, high);
        handImg.Follow(target.Element);
    }

    /// <summary>The whole control with the words on it, of which some stand over its edge.</summary>
    static (Vector2 Low, Vector2 High) Bounds(Image image)
    {
        var control = image.Object.GetInParents<Button>()?.Element ?? image.Element;
        Span<Vector2> corners = stackalloc Vector2[4];
        control.WorldCorners(corners);
        var (low, high) = (corners[0], corners[2]);
        foreach (var label in control.Object.GetAllInChildren<Label>())
        {
            if (label.Text.Length > 0)
            {
                var half = new Vector2(Math.Min(label.PreferredWidth, label.Element.Width), label.ShownSize) / 2;
                low = Vector2.Min(low, label.Object.TransformPoint(label.Element.Centre - half));
                high = Vector2.Max(high, label.Object.TransformPoint(label.Element.Centre + half));
            }
        }
        return (low, high);
    }

    public void Close()
    {
        Hide();
        if (TitleScreenController.instance.Alive())
        {
            AnalyticsTracking.Track_Tutorial_End("SKIP");
        }
    }
}

/// <summary>A hand that taps from above.</summary>
public sealed class HandTutorial : Component
{
    public Element vfx = null!, hand = null!;
    public float timeMove = 0.2f;
    public Ease ease = Ease.Linear;

    Tween? tween;
    float lift;

    public void SetPosition(Element target)
    {
        Object.SetActive(true);
        vfx.Object.SetActive(!IsWide(target));
        tween?.Cancel();
        tween = Tweens.Value(Object, 1.2f, 0.7f, timeMove, way => lift = way).SetEase(ease).SetUnscaled().SetLoops(-1, backAndForth: true);
        Follow(target);
    }

    public void Follow(Element target)
    {
        var p = target.WorldCentre;
        vfx.Object.Position2 = p;
        float aside = IsWide(target) ? 0.34f * target.Width * target.Object.WorldScale.X : 0;
        hand.Object.Position2 = p + new Vector2(0.38f + aside, lift - 0.18f);
    }

    /// <summary>Its words must be seen: the ring stays away, and the finger taps beside them.</summary>
    static bool IsWide(Element target) => target.Width >= 1.5f * target.Height;

    public static HandTutorial Build(EngineObject parent)
    {
        var place = parent.Group(540, 960, 0, 0, "Hand");
        var ring = place.Image("ui/common/tap-ring", 0, 0, 116, 116);
        ring.Object.Add(new Breathing());
        var picture = ArtLibrary.Find("ui/common/hand");
        var hand = place.Group(0, 0, 192, 192, "Finger");
        // The picture's finger points up; ours comes from above.
        hand.Object.LocalScale = new Vector3(1, -1, 1);
        hand.Object.Add(new Image { Sprite = picture?.Layer("hand")?.Sprite ?? picture });
        return place.Object.Add(new HandTutorial { vfx = ring.Element, hand = hand });
    }
}
