using Microsoft.Xna.Framework;

namespace AshBastion.Engine;

/// <summary>
/// A picture on a screen of which the named groups move one by one: <c>chest["lid"].Turn = 40</c>. What each picture has
/// stands in the lists beside the art.
/// </summary>
public sealed class Puppet : Graphic
{
    /// <summary>How a group differs from the picture as it is drawn. All about the group's pivot.</summary>
    public sealed class Part
    {
        /// <summary>Degrees, counter-clockwise.</summary>
        public float Turn { get; set; }

        /// <summary>In units of the picture, y up.</summary>
        public Vector2 Move { get; set; }

        public Vector2 Scale { get; set; } = Vector2.One;
        public float Alpha { get; set; } = 1;
    }

    readonly Dictionary<string, Part> parts = [];

    public Sprite? Sprite { get; set; }

    public Part this[string group]
    {
        get
        {
            if (!parts.TryGetValue(group, out var part))
            {
                parts[group] = part = new Part();
            }
            return part;
        }
    }

    public override Vector2 DrawnSize(Vector2 size) => size * 1.5f; // groups may reach out

    public override void Paint(IPainter painter, in Placement at, Vector2 size, float alpha)
    {
        if (Sprite is not { } sprite)
        {
            return;
        }
        if (sprite.Layers.Count == 0)
        {
            painter.Draw(sprite, at, size, Tint(alpha));
            return;
        }
        var scale = size / sprite.Size;
        var unit = new Placement(at.A * scale.X, at.B * scale.X, at.C * scale.Y, at.D * scale.Y, at.X, at.Y);
        for (int i = 0; i < sprite.Layers.Count; i++)
        {
            var layer = sprite.Layers[i];
            if (layer.Sprite is not { } picture)
            {
                continue;
            }
            var part = parts.GetValueOrDefault(layer.Id);
            float seen = alpha * (part?.Alpha ?? 1);
            if (seen > 0.003f)
            {
                painter.Draw(picture, PlaceOf(layer, unit), sprite.Size, Tint(seen));
            }
        }
    }

    Placement PlaceOf(SpriteLayer layer, in Placement whole)
    {
        var at = layer.On.Length > 0 && Sprite!.Layer(layer.On) is { } carrier ? PlaceOf(carrier, whole) : whole;
        if (parts.GetValueOrDefault(layer.Id) is not { } part)
        {
            return at;
        }
        var pivot = new Vector2(layer.Pivot.X - Sprite!.Size.X / 2, Sprite.Size.Y / 2 - layer.Pivot.Y);
        at = at.Moved(pivot.X + part.Move.X, pivot.Y + part.Move.Y);
        var (sin, cos) = MathF.SinCos(part.Turn * (MathF.PI / 180));
        at = new Placement(
            (at.A * cos + at.C * sin) * part.Scale.X, (at.B * cos + at.D * sin) * part.Scale.X,
            (at.C * cos - at.A * sin) * part.Scale.Y, (at.D * cos - at.B * sin) * part.Scale.Y, at.X, at.Y);
        return at.Moved(-pivot.X, -pivot.Y);
    }
}
