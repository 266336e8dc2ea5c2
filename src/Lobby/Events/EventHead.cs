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

    /// <summary>In a wide window the event is a picture on the wall, with its name and counters on the same frame.</summary>
    static EventHead BuildWindow(Panel panel)
    {
        var place = panel.Group(668, 860, 1116, 812, "Head");
        place.Frame(558, 406, 1116, 812);
        var window = place.Group(558, 352, 1052, 649, "Window");
        window.Object.Add<Mask>();
        var sky = window.Plate(526, 324, 1052, 649, 0x24154e);
        var scene = window.Puppet("ui/liveops/header-3000003", 526, 330, 1107);
        place.Image("ui/patrol/window", 558, 352, 1052, 649);
        return scene.Object.Add(new EventHead { sky = sky, scene = scene, Place = place });
    }

    /// <summary>All of the head in a wide window: what belongs to it is put in here, from its upper left corner.</summary>
    public Element? Place { get; private init; }

    /// <summary>Makes room below it for buttons, or comes back.</summary>
    public void Rise(bool isUp) => Tweens.MoveLocalY(Place!.Object, Canvas.WideHeight / 2 - (isUp ? 668 : 860), 0.2f).SetEase(Ease.OutCubic).SetUnscaled();

    public static EventHead Build(Panel panel)
    {
        panel.Backdrop();
        if (Canvas.IsWide)
        {
            return BuildWindow(panel);
        }
        var sky = panel.Plate(540, 30, 1080, 60, 0x24154e);
        var scene = panel.Puppet("ui/liveops/header-3000003", 540, 354, 1080, 620);
        panel.MeetsSky();
        return scene.Object.Add(new EventHead { sky = sky, scene = scene });
    }
}
