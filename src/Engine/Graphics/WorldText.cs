using Microsoft.Xna.Framework;

namespace AshBastion.Engine;

/// <summary>A text in the world: damage numbers, names. Its style counts in pixels of a 1080 wide screen.</summary>
public sealed class WorldText : Drawable
{
    public WorldText() => Order = DrawLayer.Text;

    public string Text { get; set; } = "";

    public TextStyle Style { get; set; } = new(46) { Weight = FontWeight.Black, Outline = 4, Shadow = 3 };

    /// <summary>Drawn so many times as large, whatever the object's own scale is.</summary>
    public float Size { get; set; } = 1;

    internal override void Prepare(float scale)
    {
        for (int digit = '0'; digit <= '9'; digit++)
        {
            Atlas.Prepare(Glyphs.Get(digit, Style.Weight, 0), RegionKind.Trimmed, scale * Style.Size / Glyphs.Em);
            Atlas.Prepare(Glyphs.Get(digit, Style.Weight, (int)MathF.Round(Style.Outline / Style.Size * 100)), RegionKind.Trimmed, scale * Style.Size / Glyphs.Em);
        }
    }

    internal override void Draw(Painter painter, Vector4 view)
    {
        Placement at = Place(view, 3, out bool visible);
        if (visible)
        {
            float unit = Size / Sprite.UnitsPerWorld;
            TextStyle style = Style with { Color = new Color(Style.Color.ToVector4() * Color.ToVector4()) };
            painter.Text(Text, at with { A = at.A * unit, B = at.B * unit, C = at.C * unit, D = at.D * unit }, Vector2.Zero, style);
        }
    }
}
