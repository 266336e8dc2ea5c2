namespace AshBastion.Game;

/// <summary>Light runs over the one button that matters, now and then.</summary>
public sealed class Gloss : Component
{
    const float Period = 3, Run = 0.55f;        // seconds

    Button button = null!;
    Image light = null!;
    float width;

    public static void On(Button button)
    {
        float w = button.Element.Width - 56, h = button.Element.Height - 62;
        var window = button.Group(button.Element.Width / 2, button.Element.Height / 2 - 10, w, h, "Gloss");
        window.Object.Add<Mask>();
        window.Object.Add(new Gloss { button = button, width = w, light = window.Image("Talent/shine", 0, h / 2, h * 1.1f, h * 1.1f).Colour(0xffffff, 0.55f) });
    }

    public override void FrameTick()
    {
        float t = (float)(Time.Real % Period) / Run;
        light.Hidden(t > 1 || !button.IsInteractable);
        light.Object.LocalPosition = new Vector3((t - 0.5f) * (width + 2 * light.Element.Width), 0, 0);
    }
}
