using Microsoft.Xna.Framework;

namespace AshBastion.Engine;

/// <summary>
/// An area that touches others: a circle where <see cref="Radius"/> is set, else a box. Sizes grow with the object's
/// scale. Contacts are found after the physics ticks, also for objects that were moved by writing their place.
/// </summary>
public sealed class Collider : Component
{
    /// <summary>Centre, in the object's own units.</summary>
    public Vector2 Offset { get; set; }

    public float Radius { get; set; }

    /// <summary>Full width and height of a box.</summary>
    public Vector2 Size { get; set; }

    public string Tag => Object.Tag;
}
