using Microsoft.Xna.Framework;

namespace AshBastion.Engine;

/// <summary>Stands elsewhere, or is of another size, in a window of another shape. Told from the root downward.</summary>
public interface IFits
{
    void Fit();
}

public enum Edge { None, Top, Bottom, Both }

/// <summary>The two places of one block: on the portrait canvas and on the wide one. <see cref="Build.Wide"/> makes it.</summary>
public sealed class TwoPlaces : Component, IFits
{
    Vector2 tall, tallSize;
    float tallScale;

    /// <summary>What was in here already. It keeps its distance from the middle, such as a button's text; what came later, from the corner.</summary>
    SceneObject[] inside = [];

    public Vector2 Place { get; init; }

    /// <summary>0 = as on the portrait canvas.</summary>
    public Vector2 Size { get; init; }

    public float Scale { get; init; } = 1;

    /// <summary>Keeps its distance from this edge of the window, where that is higher than 1440 units.</summary>
    public Edge Edge { get; set; }

    /// <summary>Grows towards this edge as that window gets higher: a list between two bars.</summary>
    public Edge Reaches { get; init; }

    /// <summary>At once, and not only when the screen is first shown: what is built into this counts from its corner.</summary>
    internal void Begin()
    {
        var element = Object.Get<Element>()!;
        (tall, tallSize, tallScale) = (element.PlaceInParent, element.Size, Object.LocalScale.X);
        inside = [.. Object.Children];
        if (Object.Parent?.Get<TwoPlaces>() is { } around && around.inside.Contains(Object))
        {
            // It was placed before that had its wide size.
            tall -= (Object.Parent.Get<Element>()!.Size - around.tallSize) / 2;
        }
        Fit();
    }

    public void Fit()
    {
        var element = Object.Get<Element>()!;
        bool isWide = Canvas.IsWide;
        float more = isWide ? Canvas.BeyondWide : 0;
        float up = Reaches is Edge.Top or Edge.Both ? more : 0, down = Reaches is Edge.Bottom or Edge.Both ? more : 0;
        var corner = element.TopLeft;
        element.Size = !isWide ? tallSize : new Vector2(Size.X > 0 ? Size.X : tallSize.X, (Size.Y > 0 ? Size.Y : tallSize.Y) + up + down);
        if (element.TopLeft != corner)
        {
            foreach (var child in Object.Children)
            {
                if (!inside.Contains(child) && child.Get<TwoPlaces>() is null)
                {
                    child.LocalPosition += new Vector3(element.TopLeft - corner, 0);
                }
            }
        }
        Object.LocalScale = new Vector3(isWide ? Scale * tallScale : tallScale);
        var at = isWide ? Place : tall;
        element.Place(at.X, at.Y + (down - up) / 2 + (Edge == Edge.Top ? -more : Edge == Edge.Bottom ? more : 0));
    }
}
