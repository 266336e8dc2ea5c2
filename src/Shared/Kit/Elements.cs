namespace AshBastion.Game;

// Clicks, and what screens do with their objects, rectangles and pictures.

public static class Extension
{
    /// <summary>Every click sounds first, then calls back.</summary>
    public static void AddListener(this Button b, Action? callback, string buttonName = "", string screenName = "") =>
        b.onClick.Add(() => PlayClick(callback, buttonName, screenName));

    public static void PlayClick(Action? callback, string buttonName = "", string screenName = "")
    {
        AudioManager.Instance.PlaySound(SoundName.Button_Click);
        callback?.Invoke();
    }

    public static void Show(this SceneObject obj) => obj.SetActive(true);
    public static void Hide(this SceneObject obj) => obj.SetActive(false);
    public static void Show(this Component obj) => obj.Object.SetActive(true);
    public static void Hide(this Component obj) => obj.Object.SetActive(false);

    public static T? Cast<T>(this Component mono) where T : class => mono as T;
}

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

public static partial class GameHelper
{
    /// <summary>Width by height of the view, compared with 9:16.</summary>
    public static float GetRatio() => Camera.Aspect / 0.5625f;

    public static void DeleteAllChilds(SceneObject t)
    {
        foreach (var child in t.Children)
        {
            child.Destroy();
        }
    }

    public static void DeleteDestroyImmediateAllChilds(SceneObject t)
    {
        while (t.Children.Count > 0)
        {
            t.Children[0].DestroyNow();
        }
    }

    /// <summary>Every object of the scene, each followed by those below it.</summary>
    public static List<SceneObject> GetAllObjectsInScene()
    {
        var list = new List<SceneObject>();
        foreach (var root in World.Roots)
        {
            if (!root.Persistent)
            {
                FindAllChild(root, list);
            }
        }
        return list;
    }

    public static void FindAllChild(SceneObject t, List<SceneObject> list)
    {
        list.Add(t);
        foreach (var child in t.Children)
        {
            FindAllChild(child, list);
        }
    }

    public static void SetSizeFollowWidth(Image img, float maxWidth)
    {
        if (img.Sprite is { } sprite)
        {
            img.Element.Size = new Vector2(maxWidth, maxWidth * sprite.Size.Y / sprite.Size.X);
        }
    }

    public static void SetSizeFollowHeight(Image img, float maxHeight)
    {
        if (img.Sprite is { } sprite)
        {
            img.Element.Size = new Vector2(maxHeight / (sprite.Size.Y / sprite.Size.X), maxHeight);
        }
    }

    /// <summary>The scale at which a sprite is as wide as the view, for a camera of size 1.</summary>
    public static Vector3 GetSizeScaleOfSprite(Sprite sprite) => new(2 * Camera.Aspect * Canvas.UnitsPerWorldUnit / sprite.Size.X);
}
