namespace AshBastion.Engine;

/// <summary>A text in the world: damage numbers, names. Its style counts in pixels of a 1080 wide screen.</summary>
public sealed partial class WorldText : Drawable
{
    public WorldText() => Order = DrawLayer.Text;

    public string Text { get; set; } = "";

    public TextStyle Style { get; set; } = new(46) { Weight = FontWeight.Black, Outline = 4, Shadow = 3 };
}
