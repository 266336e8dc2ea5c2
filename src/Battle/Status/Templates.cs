namespace AshBastion.Game;

/// <summary>The full-screen picture of <see cref="ScreenFlash"/>. Clicks and the stick go through it.</summary>
public sealed class FlashPanel : Panel
{
    public override void Show()
    {
        base.Show();
        interactable = false;
    }
}

public static class EffectTemplates
{
    /// <summary>Pool tag and template of the damage numbers.</summary>
    public const string DamagePopup = "DamagePopup";

    public static void Add()
    {
        Templates.Add(DamagePopup, o =>
        {
            var label = new WorldText { Style = new TextStyle(30) { Weight = FontWeight.Black, Outline = 3, Shadow = 2 }, Order = DrawLayer.Effect + 4 }; // below the gunner and all that hurts him
            o.Add(label);
            o.Add(new DamagePopup { label = label, lifetime = 0.22f });
            var critical = new SceneObject("Critical", o, active: false);
            critical.Add(new SpriteRenderer("effects/hit", DrawLayer.Effect + 3) { Size = new Vector2(1.3f, 1.3f) });
        });
    }

    /// <summary>The battle's screen flash, on a canvas of its own between world and HUD.</summary>
    public static ScreenFlash MakeScreenFlash(int order = -10)
    {
        SceneObject canvas = Canvas.Make("Screen flash", order).Object;
        Element panel = canvas.Layer("Flash");
        Cover cover = panel.Cover(alpha: 0);
        cover.BlocksInput = false;
        var flashPanel = panel.Object.Add<FlashPanel>();
        panel.Object.SetActive(false);
        return canvas.Add(new ScreenFlash { flashPanel = flashPanel, image = cover });
    }
}
