/*
 * Adds thin helpers to widgets through extension members. They hold no state: each reads or writes
 * the widget it is given, or passes the work on to HelperUI, ToolHelper or OpenURL.
 */
using System.Collections;

namespace AshBastion.Game;

public sealed class LogConsoleButton : Component
{
    public Button? _btn;
}

/// <summary>What widgets and small screens can do besides, and nobody asks of them.</summary>
public static class WidgetExtras
{
    extension(Panel panel)
    {
        public Button? CloseButton => panel.closeButton;
    }

    extension(BasicItem item)
    {
        public SceneObject? Claimed => item.claimed;
        public Image Reward => item.reward;

        // Only swaps the two markers, either of which may be missing. It grants nothing.
        public void Claim()
        {
            item.claimed.OrNone()?.SetActive(true);
            item.canClaim.OrNone()?.SetActive(false);
        }
    }

    extension<T>(ToggleGroupMenu<T> menu)
    {
        // Stores the data without refreshing the entry; call RefreshToggleData afterwards. An
        // index outside the entries throws.
        public void SetData(int index, T data) => menu.entries[index].data = data;

        public void SetActive(int index, bool isActive) => menu.entries[index].Object.SetActive(isActive);

        public void RefreshDescription() { }

        public void RefreshToggleData() => menu.entries.ForEach(static entry => entry.Refresh());
    }

    extension(HelperUI)
    {
        public static void FocusAtPoint(ScrollView scrollView, Vector2 focusPoint) =>
            scrollView.NormalizedPosition = HelperUI.CalculateFocusedScrollPosition(scrollView, focusPoint);

        // The target is worked out at the call, but nothing scrolls until the returned routine is
        // run.
        public static IEnumerator FocusAtPointRoutine(ScrollView scrollView, Vector2 focusPoint, float speed) =>
            HelperUI.LerpToScrollPositionRoutine(scrollView, HelperUI.CalculateFocusedScrollPosition(scrollView, focusPoint), speed);

        // One visible corner is enough. An element so large that all its corners lie outside
        // counts as not visible.
        public static bool IsVisibleFrom(Element rectTransform) => HelperUI.CountCornersVisibleFrom(rectTransform) > 0;
    }

    public static void SetToInt(this SetLabelToInt widget, int value) => widget.label.Text = widget.Format(value);

    public static void SetPositionFollowFillX(this FillObjectItem marker, float fillImgValue)
    {
        // A distance, not a position: ends at 0 and 200 with a fill of 0.25 put the marker at
        // local X 50.
        float length = marker.endPos.LocalPosition.X - marker.startPos.LocalPosition.X;
        marker.fillObj.LocalPosition = new Vector3(length * fillImgValue, marker.fillObj.LocalPosition.Y, 0);
    }

    public static void SetTweenFollowFill(this FillObjectItem _) { }

    public static void GoToURL(this OpenURL link) => OpenURL.Open(link.url);

    public static void FitContent(this BlockInfo bubble, bool fitName, bool fitDescription)
    {
        if (fitName)
        {
            ToolHelper.ChangeTextWidth(bubble.itemName);
        }
        if (fitDescription)
        {
            ToolHelper.ChangeTextWidth(bubble.itemDescription);
        }
    }

    /// <summary>One more row of a list.</summary>
    public static T InitObject<T>(this GameDataManager _, Template template, SceneObject parent) where T : Component
    {
        // The template must carry a T, as the result of Get is returned unchecked.
        var row = template.Make(parent);
        row.SetActive(true);
        return row.Get<T>()!;
    }
}
