/*
 * Collects helpers for event triggers, sizes, alpha and the tree of scene objects. They hold no
 * state and act on what they are given, or on the current scene and camera. Trigger listeners are
 * grouped in one entry per event type, which adding and removing both look up.
 * GetAllObjectsInScene gathers its list through the recursive FindAllChild.
 */
namespace AshBastion.Game;

public static partial class ToolHelperExtras
{
    extension(ToolHelper)
    {
        // Takes the callback out of the first entry of this type and leaves the entry in place;
        // without such an entry nothing happens.
        public static void RemoveEventTriggerListener(EventTrigger trigger, PointerEventType eventType, Action<PointerEvent> callback) =>
            trigger.Entries.Find(e => e.Type == eventType)?.Callback.Remove(callback);

        // Drops the entries with all their callbacks, also those that other callers added.
        public static void RemoveAllEventTriggerListener(EventTrigger trigger, PointerEventType eventType) =>
            trigger.Entries.RemoveAll(e => e.Type == eventType);

        public static void ChangeTextHeight(Label label, Element? target = null) => (target.OrNone() ?? label.Element).Height = label.PreferredHeight;

        public static void ChangeAlpha(Graphic image, float alpha) => image.Alpha = alpha;

        public static Tween TweenChangeAlphaCanvasGroup(CanvasGroup cvg, float to, float duration, bool isUsingUnscaleTime) =>
            Tweens.To(cvg.Object, () => cvg.Alpha, to, duration, a => cvg.Alpha = a).SetUnscaled(isUsingUnscaleTime);

        public static Tween TweenChangeAlphaCanvasGroup(CanvasGroup cvg, float start, float to, float duration, bool isUsingUnscaleTime)
        {
            // Set first, because the overload called next fades from the alpha it finds.
            cvg.Alpha = start;
            return TweenChangeAlphaCanvasGroup(cvg, to, duration, isUsingUnscaleTime);
        }

        public static void AddEventTriggerListener(EventTrigger trigger, PointerEventType eventType, Action<PointerEvent> callback)
        {
            // Reuses the entry of this type, so that RemoveEventTriggerListener, which looks only
            // at the first, finds the callback.
            var entry = trigger.Entries.Find(e => e.Type == eventType);
            if (entry is null)
            {
                trigger.Entries.Add(entry = new EventTrigger.Entry(eventType));
            }
            entry.Callback.Add(callback);
        }
    }
}

public static partial class GameHelperExtras
{
    extension(GameHelper)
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

        public static void HideAllChilds(SceneObject t)
        {
            foreach (var child in t.Children)
            {
                child.SetActive(false);
            }
        }

        /// <summary>Every object of the scene, each followed by those below it.</summary>
        public static List<SceneObject> GetAllObjectsInScene()
        {
            var list = new List<SceneObject>();
            foreach (var root in World.Roots)
            {
                // A persistent root is left out together with everything below it.
                if (!root.Persistent)
                {
                    FindAllChild(root, list);
                }
            }
            return list;
        }

        public static void FindAllChild(SceneObject t, List<SceneObject> list)
        {
            // Added before its children, so a parent precedes them. What the list already holds
            // stays.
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
                // Keeps the picture's proportions: a 200 by 100 sprite at maxWidth 50 becomes 50
                // by 25. Without a sprite the size stays as it is.
                img.Element.Size = new Vector2(maxWidth, maxWidth * sprite.Size.Y / sprite.Size.X);
            }
        }

        public static void SetSizeFollowHeight(Image img, float maxHeight)
        {
            if (img.Sprite is { } sprite)
            {
                // The same from the height: 200 by 100 at maxHeight 50 gives a width of 50 / 0.5 =
                // 100.
                img.Element.Size = new Vector2(maxHeight / (sprite.Size.Y / sprite.Size.X), maxHeight);
            }
        }

        /// <summary>The scale at which a sprite is as wide as the view, for a camera of size 1.</summary>
        public static Vector3 GetSizeScaleOfSprite(Sprite sprite) => new(2 * Camera.Aspect * Canvas.UnitsPerWorldUnit / sprite.Size.X);
    }
}

public static partial class ExtensionExtras
{
    /// <summary>
    /// Null when the component is not a T, instead of an exception.
    /// </summary>
    public static T? Cast<T>(this Component mono) where T : class => mono as T;
}
