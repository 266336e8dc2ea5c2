namespace AshBastion.Game;

/// <summary>Fits rectangles to their texts, and a few tweens and listeners that many screens use.</summary>
public static partial class ToolHelper
{
    static float FittingWidth(Label label) => label.AutoSize ? label.PreferredWidth / 2 : label.PreferredWidth;

    /// <summary>Gives the label's (or another) rectangle the width of the text.</summary>
    public static float ChangeTextWidth(Label label, Element? target = null)
    {
        float width = FittingWidth(label);
        (target.OrNone() ?? label.Element).Width = width;
        return width;
    }

    /// <summary>Widens the parent too, to 1.3 times the text; it never gets narrower.</summary>
    public static float ChangeTextWidthAndParent(Label label, Element parent, Element? target = null)
    {
        float width = ChangeTextWidth(label, target);
        parent.Width = Math.Max(parent.Width, width * 1.3f);
        return width;
    }

    public static void ChangeTextHeight(Label label, Element? target = null) => (target.OrNone() ?? label.Element).Height = label.PreferredHeight;

    /// <summary>Makes a row of a price, an icon and a label hug its content. The row is the parent's first child.</summary>
    public static void ValidateHorizontalText(float spacing, Element? parent)
    {
        if (parent.OrNone() is null)
        {
            return;
        }
        float sum = spacing;
        if (parent!.Object.Children.Count > 0)
        {
            foreach (var child in parent.Object.Children[0].Children)
            {
                if (child.Get<Label>() is { } label)
                {
                    ChangeTextWidth(label);
                }
                if (child.ActiveSelf && child.Get<Element>() is { } rectangle)
                {
                    sum += rectangle.Width;
                }
            }
        }
        parent.Width = sum;
    }

    public static void ChangeAlpha(Graphic image, float alpha) => image.Alpha = alpha;

    public static Tween TransformShake(SceneObject trans) => Tweens.Sequence(trans)
        .Append(Tweens.Rotate(trans, 15, 0.1f))
        .Append(Tweens.Rotate(trans, -15, 0.2f))
        .Append(Tweens.Rotate(trans, 0, 0.1f));

    public static Tween TweenChangeAlphaCanvasGroup(CanvasGroup cvg, float to, float duration, bool isUsingUnscaleTime) =>
        Tweens.To(cvg.Object, () => cvg.Alpha, to, duration, a => cvg.Alpha = a).SetUnscaled(isUsingUnscaleTime);

    public static Tween TweenChangeAlphaCanvasGroup(CanvasGroup cvg, float start, float to, float duration, bool isUsingUnscaleTime)
    {
        cvg.Alpha = start;
        return TweenChangeAlphaCanvasGroup(cvg, to, duration, isUsingUnscaleTime);
    }

    public static void AddEventTriggerListener(EventTrigger trigger, PointerEventType eventType, Action<PointerEvent> callback)
    {
        var entry = trigger.Entries.Find(e => e.Type == eventType);
        if (entry is null)
        {
            trigger.Entries.Add(entry = new EventTrigger.Entry(eventType));
        }
        entry.Callback.Add(callback);
    }

    public static void RemoveEventTriggerListener(EventTrigger trigger, PointerEventType eventType, Action<PointerEvent> callback) =>
        trigger.Entries.Find(e => e.Type == eventType)?.Callback.Remove(callback);

    public static void RemoveAllEventTriggerListener(EventTrigger trigger, PointerEventType eventType) =>
        trigger.Entries.RemoveAll(e => e.Type == eventType);
}
