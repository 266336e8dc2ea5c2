namespace AshBastion.Game;

/// <summary>What the battle's great moments look like in the world.</summary>
public static class FlowTemplates
{
    public const string LevelUp = "LevelUp", Evolution = "Evolution", Puff = "Puff";

    public static readonly ObjectPoolItem[] Pools = [new(LevelUp, LevelUp, 2, false), new(Evolution, Evolution, 2, false), new(Puff, Puff, 8, true)];

    public static void Add()
    {
        GoldChestPickup.AddTemplate();
        Templates.Add(Puff, o => Pop.Make(o, "effects/puff", new Pop { seconds = 0.4f, from = 0.5f, to = 1.1f, fadeAfter = 0.4f }, DrawLayer.Figure + 3));
        Templates.Add(LevelUp, o => Burst(o, new Color(0xff, 0xe2, 0x7a), 14, 4.5f));
        Templates.Add(Evolution, o => Burst(o, new Color(0xff, 0x8a, 0x2a), 34, 8));
    }

    /// <summary>A ring of light that opens under the gunner, and sparks that leave it.</summary>
    static void Burst(SceneObject o, Color color, int sparks, float reach)
    {
        var ring = Pop.Make(o, "ui/battle/roll-aura", new Pop { seconds = 0.7f, from = 0.4f, to = reach / 2.2f, fadeAfter = 0.3f, spin = 90 }, DrawLayer.Decal + 7);
        ring.Get<SpriteRenderer>()!.Color = color;
        if (reach > 6)
        {
            Pop.Make(o, "effects/shock-ring", new Pop { seconds = 0.4f, from = 0.4f, to = 1.76f, fadeAfter = 0.2f }, DrawLayer.Decal + 8);
        }
        o.Add(new ShowsGunner());
        o.Add(new ParticleEmitter
        {
            Sprites = [ArtLibrary.Find("effects/hit")],
            Burst = sparks,
            Radius = 1.4f,
            Lifetime = new Vector2(0.35f, 0.65f),
            Speed = new Vector2(reach, reach * 2),
            Direction = new Vector2(0, 360),
            StartSize = new Vector2(0.35f, 0.7f),
            EndSize = 0,
            Color = new Color(0xff, 0xf2, 0xb0),
        });
    }
}
