namespace AshBastion.Game;

/// <summary>The title picture's surroundings: the city that stands beside the home screen, where the window is wide.</summary>
public sealed class TitleSides : Component
{
    const float Width = 1728, Overlap = 8;      // canvas units; the overlap hides half pixels

    static readonly Color dusk = new(0xf0, 0xe4, 0xf4);

    SceneObject city = null!;
    Puppet? left, right;

    public static void Build(EngineObject parent)
    {
        var layer = parent.Layer("Sides");
        layer.Object.Add(new TitleSides { city = layer.Layer("City").Object });
        layer.Object.Children[0].SetActive(false);
    }

    public override void FrameTick()
    {
        if (city.ActiveSelf || Camera.WindowSize.X <= 1.01f)
        {
            return;
        }
        if (left is null || right is null)
        {
            left = city.Puppet("ui/home/wing-left", Overlap - Width / 2, Canvas.Height / 2, Width, Canvas.Height);
            right = city.Puppet("ui/home/wing-right", Canvas.Width - Overlap + Width / 2, Canvas.Height / 2, Width, Canvas.Height);
            left.Color = right.Color = dusk;
            // The title is a picture of its own: a thin frame stands where the city would not meet it.
            foreach (var (width, color) in new[] { (18f, 0x1c1228), (8f, 0x6b5f94) })
            {
                city.Plate(-6, Canvas.Height / 2, width, Canvas.Height + 8, color);
                city.Plate(Canvas.Width + 6, Canvas.Height / 2, width, Canvas.Height + 8, color);
            }
            Canvas.Prepare(city);
        }
        // Half a city looks broken.
        city.SetActive(left.Sprite!.IsDrawn && right.Sprite!.IsDrawn);
    }
}
