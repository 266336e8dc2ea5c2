namespace AshBastion.Game;

/// <summary>The title picture's surroundings: the city that stands beside the home screen, where the window is wide.</summary>
public sealed class TitleSides : Component
{
    const float Width = 1728, Overlap = 8;      // canvas units; the overlap hides half pixels

    static readonly Color dusk = new(0x9c, 0x84, 0xa8);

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
            Canvas.Prepare(city);
        }
        // Half a city looks broken.
        city.SetActive(left.Sprite!.IsDrawn && right.Sprite!.IsDrawn);
    }
}
