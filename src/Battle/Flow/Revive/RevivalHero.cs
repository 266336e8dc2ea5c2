namespace AshBastion.Game;

/// <summary>The hand that comes out of the ground and reaches for the hat.</summary>
public sealed class RevivalHero : Component
{
    public Puppet picture = null!;

    public static void Add(EngineObject box)
    {
        // A wide window gives it half a frame, and light behind it.
        box.Image("ui/common/glow", 450, 430, 900, 780).Wide(450, 430).Colour(0x3fb8c0, 0.55f).ForWide();
        var puppet = box.Puppet("ui/battle/revive", 450, 330).Wide(450, 440, scale: 1.25f);
        puppet.Object.Add(new RevivalHero { picture = puppet });
    }

    public override void FrameTick()
    {
        float t = (float)Time.Real;
        picture["hand"].Turn = 4 * MathF.Sin(t * 2.4f);
        picture["hand"].Move = new Vector2(0, 6 * MathF.Sin(t * 3.1f));
        picture["hat"].Turn = 3 * MathF.Sin(t * 1.7f);
        picture["embers"].Move = new Vector2(0, t * 30 % 40);
        picture["embers"].Alpha = 1 - t * 30 % 40 / 40;
    }
}
