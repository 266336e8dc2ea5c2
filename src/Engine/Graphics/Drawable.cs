using Microsoft.Xna.Framework;

namespace AshBastion.Engine;

/// <summary>What lies above what in the world. Any number between them is free.</summary>
public static class DrawLayer
{
    public const int Ground = 0, Decal = 10, Pickup = 20, Shadow = 25, Figure = 30, Effect = 40, Text = 50;
}

/// <summary>
/// A component that shows something in the world. Within a layer what has the greater depth is drawn first, then what
/// stands further up. Below a <see cref="Canvas"/> it is a part of the screen and is drawn in the order of the hierarchy.
/// Without a window nothing is drawn and all else runs.
/// </summary>
public abstract class Drawable : Component
{
    internal static readonly List<Drawable> All = [];

    int slot = -1;

    /// <summary>One of <see cref="DrawLayer"/>, 0 to 63.</summary>
    public int Order { get; set; } = DrawLayer.Figure;

    public Color Color { get; set; } = Color.White;

    /// <summary>0 = as drawn, 1 = white but for the outlines: a hit.</summary>
    public float Flash { get; set; }

    public override void OnActivated() => Join();

    public override void OnDeactivated() => Leave();

    private protected void Join()
    {
        if (slot < 0 && Object.GetInParents<Canvas>() is null)
        {
            slot = All.Count;
            All.Add(this);
        }
    }

    private protected void Leave()
    {
        if (slot >= 0)
        {
            All[^1].slot = slot;
            All[slot] = All[^1];
            All.RemoveAt(All.Count - 1);
            slot = -1;
        }
    }

    /// <summary>Layer, depth, base line and the object's number: equal ones never change places.</summary>
    internal ulong Key
    {
        get
        {
            Vector3 p = Object.Position;
            ulong depth = (ulong)Math.Clamp(2048 - p.Z * 100, 0, 4095);
            ulong line = (ulong)Math.Clamp(524288 - (p.Y + BaseLine) * 100, 0, 1048575);
            return (ulong)Math.Clamp(Order, 0, 63) << 58 | depth << 46 | line << 26 | (ulong)(Id & 0x3fff) << 12;
        }
    }

    /// <summary>Where it stands, above the object's place.</summary>
    private protected virtual float BaseLine => 0;

    /// <param name="view">What is visible of the world: left, bottom, right, top.</param>
    internal abstract void Draw(Painter painter, Vector4 view);

    /// <summary>Has its pictures rasterised before it is shown for the first time.</summary>
    /// <param name="scale">Pixels of the window for one canvas unit in the world.</param>
    internal virtual void Prepare(float scale)
    {
    }

    private protected Placement Place(Vector4 view, float radius, out bool visible)
    {
        Placement at = Placement.Of(Object);
        Vector2 offset = Object.DrawOffset;
        at = at with { X = at.X + offset.X, Y = at.Y + offset.Y };
        radius *= Math.Max(Math.Abs(at.A) + Math.Abs(at.C), Math.Abs(at.B) + Math.Abs(at.D));
        visible = at.X + radius >= view.X && at.X - radius <= view.Z && at.Y + radius >= view.Y && at.Y - radius <= view.W;
        return at;
    }
}
