using Microsoft.Xna.Framework;

namespace AshBastion.Engine;

/// <summary>
/// Looks at the world. The view has the proportions of the portrait canvas whatever the window's shape; what lies
/// beside it is drawn behind the bars.
/// </summary>
public sealed class Camera : Component
{
    /// <summary>The active camera, none in a scene without one.</summary>
    public static Camera? Main { get; private set; }

    /// <summary>Half the height of the view in world units.</summary>
    public float Size { get; set; } = 15;

    /// <summary>Width by height of the view.</summary>
    public static float Aspect => Canvas.Width / Canvas.Height;

    public Vector2 ViewSize => new(Size * 2 * Aspect, Size * 2);

    /// <summary>What the window shows of the world, with what lies beside the canvas.</summary>
    public Vector2 VisibleSize => Vector2.Max(ViewSize, ViewSize * WindowSize);

    /// <summary>The window's size as parts of the canvas.</summary>
    public static Vector2 WindowSize { get; internal set; } = Vector2.One;

    /// <summary>Added to the place when drawing: shaking.</summary>
    public Vector2 Shake { get; set; }
    public float ShakeRotation { get; set; }

    public override void OnActivated() => Main = this;

    public override void OnDeactivated()
    {
        if (ReferenceEquals(Main, this))
        {
            Main = null;
        }
    }

    /// <summary>0 to 1 in the view, from its lower left corner; outside it beyond that.</summary>
    public Vector2 WorldToViewport(Vector2 world) => (world - Position2) / ViewSize + new Vector2(0.5f);

    public Vector2 ViewportToWorld(Vector2 view) => Position2 + (view - new Vector2(0.5f)) * ViewSize;

    /// <summary>Units of the 1080 x 1920 canvas, from its middle, y up.</summary>
    public Vector2 WorldToCanvas(Vector2 world) => (world - Position2) * (Canvas.Height / (Size * 2));

    public Vector2 CanvasToWorld(Vector2 canvas) => Position2 + canvas * (Size * 2 / Canvas.Height);
}
