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
}

/// <summary>Fits rectangles to their texts.</summary>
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
}

public static partial class GameHelper
{
    public static void DeleteDestroyImmediateAllChilds(SceneObject t)
    {
        while (t.Children.Count > 0)
        {
            t.Children[0].DestroyNow();
        }
    }
}
