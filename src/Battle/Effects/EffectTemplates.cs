namespace AshBastion.Game;

/// <summary>The full-screen picture of <see cref="ScreenFlash"/>. Clicks and the stick go through it.</summary>
public sealed class FlashPanel : Panel
{
    public override void Show()
    {
        base.Show();
        interactable = false;
        Opened.Remove(this);    // it is no screen: the pause menu would take itself for covered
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
            var label = new WorldText { Style = Game.DamagePopup.Usual, Order = Game.DamagePopup.Layer };
            o.Add(label);
            var plate = new SceneObject("Critical", o, active: false).Add(new SpriteRenderer("effects/critical", Game.DamagePopup.Layer));
            o.Add(new DamagePopup { label = label, plate = plate, lifetime = 0.22f });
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
