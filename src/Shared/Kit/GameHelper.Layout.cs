namespace AshBastion.Game;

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
