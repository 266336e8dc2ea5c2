namespace AshBastion.Game;

/// <summary>Fits rectangles to their texts, shakes a thing, and keeps one callback.</summary>
public static class ToolHelper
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

    /// <summary>To the left, to the right, and upright again.</summary>
    public static Tween TransformShake(SceneObject trans) => Tweens.Sequence(trans)
        .Append(Tweens.Rotate(trans, 15, 0.1f))
        .Append(Tweens.Rotate(trans, -15, 0.2f))
        .Append(Tweens.Rotate(trans, 0, 0.1f));

    /// <summary>One callback that waits to be called once.</summary>
    public static Action? VoidEvent { get; private set; }

    public static void RegisterVoidEvent(Action callback) => VoidEvent = callback;

    public static void RaiseAndRemoveVoidEvent()
    {
        VoidEvent?.Invoke();
        VoidEvent = null;
    }
}
