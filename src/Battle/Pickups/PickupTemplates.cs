namespace AshBastion.Game;

/// <summary>Everything that can be picked up.</summary>
public static class PickupTemplates
{
    const float TouchRadius = 0.3f;

    public static void Add()
    {
        Templates.Add("SmallXP", o =>
        {
            var picture = Base(o, "pickups/xp_green");
            o.Add(new XPPickup
            {
                onVfx = true,
                xpSpriteRenderer = picture,
                xpSprites = [ArtLibrary.Find("pickups/xp_green"), ArtLibrary.Find("pickups/xp_blue"), ArtLibrary.Find("pickups/xp_yellow")],
            });
        });
        Templates.Add("PF_GoldXPPickup", o =>
        {
            var picture = Base(o, "pickups/coin_1");
            o.Add(new GoldPickup
            {
                typePickUp = CrateType.Coin,
                goldSpriteRenderer = picture,
                goldSprites = [ArtLibrary.Find("pickups/coin_1"), ArtLibrary.Find("pickups/coin_2"), ArtLibrary.Find("pickups/coin_3")],
            });
        });
        Add("PF_HPPickup", "pickups/meat", () => new HPPickup { typePickUp = CrateType.Meat });
        Add("PF_Magnet", "pickups/magnet", () => new MagnetPickup { typePickUp = CrateType.Magnet });
        Add("PF_MagnetGold", "pickups/magnet_gold", () => new MagnetGoldPickup { typePickUp = CrateType.Magnet });
        Add("PF_Bomb", "pickups/bomb", () => new BombPickup { typePickUp = CrateType.Bomb });
        Add("PF_Mushroom", "pickups/mushroom", () => new MushroomPickup { typePickUp = CrateType.PowerupShrom });
        Add("PF_Chili", "pickups/chili", () => new ChiliPickup { typePickUp = CrateType.ChiliPepper });
        Add("PF_Design", "pickups/design_scroll", () => new RewardPickup { typePickUp = CrateType.Design });
        Add("PF_GadGet", "pickups/gadget", () => new RewardPickup { typePickUp = CrateType.GadGet });
        Add("PF_ChestEquipment", "pickups/equipment_chest_closed", () => new RewardPickup { typePickUp = CrateType.ChestEquipment });
    }

    /// <summary>Special finds bob in a light of their own: one finds them among a hundred gems.</summary>
    static void Add(string path, string picture, Func<Pickup> make) => Templates.Add(path, o =>
    {
        var found = Base(o, picture);
        if (found.Sprite?.WorldSize is { X: < 1.5f } size)
        {
            found.Size = size * 1.25f;
        }
        Light(o, 3.4f);
        o.Add(make());
        o.Add(new ScaleBounce { scaleTo = new Vector3(1.12f), bouncePerSecond = 2 });
    });

    /// <summary>Rays on the ground around something worth a detour.</summary>
    public static void Light(SceneObject o, float size)
    {
        var light = new SceneObject("Light", o);
        light.Add(new SpriteRenderer("effects/boss-light", DrawLayer.Pickup - 1) { Size = new Vector2(size), Color = Color.White.WithAlpha(0.6f) });
        light.Add(new Spinning { spin = new Vector3(0, 0, 25) });
    }

    public static SpriteRenderer Base(SceneObject o, string picture)
    {
        o.Tag = Tags.Pickup;
        o.Layer = Layers.Pickup;
        o.Add(new Collider { Radius = TouchRadius });
        return o.Add(new SpriteRenderer(picture, DrawLayer.Pickup));
    }
}
