namespace AshBastion.Game;

/// <summary>The picture over the live event's screens. Its wheel turns, and the gunner juggles with what the event is about.</summary>
public sealed class EventHead : Component
{
    const float WheelSpeed = 6;                     // degrees a second
    const float Round = 5, InTheAir = 0.76f;        // seconds a toy takes for its way; the share of it above the hat

    static readonly Vector2 middle = new(546, 350);     // of the way, in the picture

    Puppet scene = null!;
    Cover sky = null!;

    /// <summary>The pictures of each event have its number in their names.</summary>
    public static Sprite? Picture(string name, int eventId) => ArtLibrary.Find($"ui/liveops/{name}-{eventId}");

    /// <param name="hasHero">Without him there is room for something else.</param>
    public void SetEvent(int eventId, bool hasHero = true)
    {
        sky.Colour(eventId == (int)EventLiveOpsType.Lottery ? 0x10204e : 0x24154e);
        scene.Sprite = Picture("header", eventId);
        foreach (var layer in scene.Sprite?.Layers ?? [])
        {
            if (layer.Id == "hero" || IsToy(layer))
            {
                scene[layer.Id].Alpha = hasHero ? 1 : 0;
            }
        }
    }

    static bool IsToy(SpriteLayer layer) => layer.Id.StartsWith("toy", StringComparison.Ordinal);

    public override void FrameTick()
    {
        float now = (float)(Engine.Time.Real % 3600);
        scene["wheel"].Turn = -WheelSpeed * now;
        foreach (var layer in scene.Sprite?.Layers ?? [])
        {
            if (IsToy(layer))
            {
                var at = WayOf(now / Round + (layer.Id[^1] - '1') / 5f);
                scene[layer.Id].Move = new Vector2(at.X - layer.Pivot.X, layer.Pivot.Y - at.Y);
            }
        }
    }

    /// <summary>High over the hat, then quickly back behind him.</summary>
    static Vector2 WayOf(float round)
    {
        round -= MathF.Floor(round);
        bool isUp = round < InTheAir;
        float angle = MathF.PI * (isUp ? round / InTheAir : 1 + (round - InTheAir) / (1 - InTheAir));
        return middle + new Vector2(142 * MathF.Cos(angle), (isUp ? -108 : -60) * MathF.Sin(angle));
    }

    public static EventHead Build(Panel panel)
    {
        panel.Backdrop();
        var sky = panel.Plate(540, 30, 1080, 60, 0x24154e);
        var scene = panel.Puppet("ui/liveops/header-3000003", 540, 354, 1080, 620);
        return scene.Object.Add(new EventHead { sky = sky, scene = scene });
    }
}
