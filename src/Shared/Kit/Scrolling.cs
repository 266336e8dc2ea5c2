using System.Collections;

namespace AshBastion.Game;

/// <summary>Scrolls lists so that an item comes into view, and tells what the camera sees.</summary>
public static class HelperUI
{
    /// <param name="focusPoint">From the lower left corner of the content.</param>
    public static Vector2 CalculateFocusedScrollPosition(ScrollView scrollView, Vector2 focusPoint)
    {
        var position = scrollView.NormalizedPosition;
        var scale = scrollView.Content.LocalScale.XY();
        Vector2 content = scrollView.ContentElement.Size * scale, view = scrollView.Element.Size, point = focusPoint * scale;
        if (scrollView.Horizontal && content.X > view.X)
        {
            position.X = Math.Clamp((point.X - view.X / 2) / (content.X - view.X), 0, 1);
        }
        if (scrollView.Vertical && content.Y > view.Y)
        {
            position.Y = Math.Clamp((point.Y - view.Y / 2) / (content.Y - view.Y), 0, 1);
        }
        return position;
    }

    public static Vector2 CalculateFocusedScrollPosition(ScrollView scrollView, Element item)
    {
        var content = scrollView.ContentElement;
        return CalculateFocusedScrollPosition(scrollView, scrollView.Content.InverseTransformPoint(item.WorldCentre) + content.Size * content.Pivot);
    }

    public static void FocusOnItem(ScrollView scrollView, Element item) =>
        scrollView.NormalizedPosition = CalculateFocusedScrollPosition(scrollView, item);

    /// <summary>Goes there in 1 / speed seconds of real time, fast at first.</summary>
    public static IEnumerator LerpToScrollPositionRoutine(ScrollView scrollView, Vector2 targetNormalizedPos, float speed)
    {
        var start = scrollView.NormalizedPosition;
        for (float t = 0; t < 1; t += speed * Time.UnscaledDelta)
        {
            scrollView.NormalizedPosition = start + (targetNormalizedPos - start) * (1 - (1 - t) * (1 - t));
            yield return null;
        }
        scrollView.NormalizedPosition = targetNormalizedPos;
    }

    public static IEnumerator FocusOnItemRoutine(ScrollView scrollView, Element item, float speed) =>
        LerpToScrollPositionRoutine(scrollView, CalculateFocusedScrollPosition(scrollView, item), speed);

    /// <summary>How many of the four corners lie on the canvas.</summary>
    public static int CountCornersVisibleFrom(Element rectTransform)
    {
        Span<Vector2> corners = stackalloc Vector2[4];
        rectTransform.WorldCorners(corners);
        int count = 0;
        foreach (var corner in corners)
        {
            var p = Canvas.FromWorld(corner);
            if (p.X >= 0 && p.Y >= 0 && p.X <= Canvas.Width && p.Y <= Canvas.Height)
            {
                count++;
            }
        }
        return count;
    }

    public static bool IsFullyVisibleFrom(Element rectTransform) => CountCornersVisibleFrom(rectTransform) == 4;
}
