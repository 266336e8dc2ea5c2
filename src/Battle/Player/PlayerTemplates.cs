/*
 * Builds the player's scene object in code: Build makes the body, the gun, the pickup range and
 * the marks around him, and ties their components together by direct references. The components of
 * the root and of the gun are attached only once the references between them are set. The small
 * helpers each fill one child object and give back what the player or another component keeps;
 * HitPoints alone returns nothing. Objects made with active: false stay hidden until other code
 * switches them on.
 */
namespace AshBastion.Game;

/// <summary>The player and what is shown on him.</summary>
public static class PlayerTemplates
{
    public const string Player = "Player";

    /// <summary>Radius of the pickup range at scale 1.</summary>
    const float PickupRadius = 2.2f;

    public static void Add() => Templates.Add(Player, Build);

    static void Build(SceneObject o)
    {
        o.Tag = Tags.Player;
        o.Layer = Layers.Player;
        o.Interpolated = true;

        // Made here but attached further down: the player and his collider point at each other, so
        // neither could be complete if it were attached as soon as it was made.
        var health = new Health { deadSound = SoundName.Hit_Human };
        var player = new PlayerController { playerHealth = health };
        var collider = new PlayerCollider { playerController = player, health = health };
        player.playerCollider = collider;
        player.playerXP = new PlayerXP();
        player.playerGold = new PlayerGold();

        var body = new SceneObject("Body", o);
        var figure = new FigureRenderer("figures/player") { WalksByItself = false };
        body.Add(figure);
        var flash = body.Add(new FlashSprite { sprite = figure, duration = 0.08f });
        player.playerSprite = body;
        player.playerAnimator = figure;
        collider.flasher = flash;
        collider.deathParticles = Ash(new SceneObject("Death", o));

        var hand = new SceneObject("Gun", o);
        var gun = new Gun { player = player };
        var ammo = new Ammo { gun = gun };
        player.gun = gun;
        player.ammo = ammo;
        // Each shot takes 1 from the magazine, and a change of the magazine calls gun.ShowArrows.
        // The player states listen to the same OnAmmoChanged, so this line is also what leads to
        // the reload at 0.
        gun.OnShoot.Add(() => ammo.UseAmmo(1));
        ammo.OnAmmoChanged.Add(gun.ShowArrows);

        player.pickupRange = new SceneObject("Pickup range", o) { Tag = Tags.PickupRange, Layer = Layers.Player };
        player.pickupRange.Add(new Collider { Radius = PickupRadius });
        new SceneObject("Vision", o) { Tag = Tags.Vision };

        var marks = new SceneObject("Marks", o);
        // The same ring twice, under the shadows and over the figures. StandsOut gives the upper
        // one figure.Raised as its alpha, so it fades in only when he has to stand out, while the
        // lower one keeps its full colour.
        var ring = Ring(new SceneObject("Ring", marks), DrawLayer.Shadow - 1);
        var ringAbove = Ring(new SceneObject("Ring above", marks), DrawLayer.Figure + 1);
        figure.Outline = ArtLibrary.Find("figures/player-outline");
        player.ammoReloadBar = ReloadBar(new SceneObject("Reload bar", marks));
        player.shield = Dome(new SceneObject("Shield", o, active: false));
        player.vfxMushroom = Aura(new SceneObject("Mushroom", o, active: false));
        player.arrowToGate = Arrow(new SceneObject("Gate arrow", o, active: false));
        player.bows = Quiver(new SceneObject("Bows", marks, active: false));
        player.checkPointReached = new SceneObject("Checkpoint", marks, active: false) { LocalPosition = new Vector3(0, 3.2f, 0) };
        player.checkPointReached.Add(new WorldText { Text = Texts.Say("Checkpoint reached"), Style = new TextStyle(52) { Weight = FontWeight.Black, Outline = 4, Shadow = 3, Color = Looks.Gold } });
        player._navMeshObstacle = o.Add(new NavObstacle { Moves = true });

        // He is complete before any of his parts wakes.
        o.Add(health);
        o.Add(player.playerXP);
        o.Add(player.playerGold);
        o.Add(collider);
        o.Add(new Collider { Radius = 0.45f });
        hand.Add(gun);
        hand.Add(ammo);
        o.Add(player);
        o.Add(new GunnerLook { player = player, figure = figure, marks = marks });
        o.Add(new StandsOut { player = player, figure = figure, ring = ring, ringAbove = ringAbove });
        o.Add(new Fall { player = player, figure = figure });
        HitPoints(new SceneObject("Health bar", marks), health);
    }

    /// <summary>
    /// With Rate 0 the burst of 5 puffs is all that comes, and with PlayOnActivate off it waits
    /// until something plays it; the collider holds it as deathParticles.
    /// </summary>
    static ParticleEmitter Ash(SceneObject o) => o.Add(new ParticleEmitter
    {
        Sprites = [ArtLibrary.Find("effects/puff")],
        PlayOnActivate = false,
        Burst = 5,
        Rate = 0,
        Radius = 0.9f,
        Lifetime = new Vector2(0.2f, 0.3f),
        Speed = new Vector2(1, 3),
        StartSize = new Vector2(0.2f, 0.4f),
        Spin = new Vector2(-90, 90),
        Drag = 2,
    });

    /// <summary>Tells him apart in any crowd.</summary>
    static SpriteRenderer Ring(SceneObject o, int order)
    {
        // The same 1.35 as StandsOut.Feet, which places his feet when it checks what covers him;
        // change both together, or the ring leaves the point that is checked.
        o.LocalPosition = new Vector3(0, -1.35f, 0);
        return o.Add(new SpriteRenderer("effects/hero-ring", order));
    }

    static void HitPoints(SceneObject o, Health health)
    {
        o.LocalPosition = new Vector3(0, -1.72f, 0);
        o.Add(new HealthBar { health = health, bar = SmallBar.Make(o, 2.1f) });
    }

    /// <summary>Above his hat, from the first reload on: the bar at his feet is his health.</summary>
    static PlayerSlideBar ReloadBar(SceneObject o)
    {
        o.LocalPosition = new Vector3(0, 1.92f, 0);
        // ReloadState.Reloading switches the object on and Abandon switches it off; a reload that
        // runs to its end leaves it on, filled.
        o.SetActive(false);
        return o.Add(new PlayerSlideBar { bar = SmallBar.Make(o, 1.2f) });
    }

    static SceneObject Dome(SceneObject o)
    {
        o.Add(new SpriteRenderer("weapons/blackhole_shield", DrawLayer.Effect) { Color = new Color(255, 255, 255, 170) });
        o.Add(new Spinning { spin = new Vector3(0, 0, 60) });
        return o;
    }

    /// <summary>He stands in the light in which the mushroom lay.</summary>
    static SceneObject Aura(SceneObject o)
    {
        o.LocalPosition = new Vector3(0, -1, 0);
        PickupTemplates.Light(o, 8);
        o.Add(new ParticleEmitter
        {
            Sprites = [ArtLibrary.Find("effects/hit")],
            Attached = true,
            Rate = 14,
            Duration = 0,
            Radius = 0.9f,
            Lifetime = new Vector2(0.5f, 0.8f),
            Speed = new Vector2(1.5f, 2.5f),
            Direction = new Vector2(80, 100),
            StartSize = new Vector2(0.15f, 0.3f),
            EndSize = 0,
            Color = Looks.Gold,
        });
        return o;
    }

    static SceneObject Arrow(SceneObject o)
    {
        // Tip stands 2.9 from the player's middle, so turning the outer object swings it round
        // him. The quarter turn sits on Picture alone, which leaves Tip's own axes straight for
        // the bounce.
        var tip = new SceneObject("Tip", o) { LocalPosition = new Vector3(0, 2.9f, 0) };
        new SceneObject("Picture", tip) { LocalRotation = 90 }.Add(new SpriteRenderer("world/common/gate-arrow", DrawLayer.Text));
        tip.Add(new VerticleBounce { bounceHeight = 0.25f, bouncePerSecond = 3 });
        return o;
    }

    /// <summary>One picture an arrow above his head; the second child is the second arrow of the greater bow.</summary>
    static SceneObject Quiver(SceneObject o)
    {
        const int arrows = 6;
        o.LocalPosition = new Vector3(0, 2.35f, 0);
        for (int i = 0; i < arrows; i++)
        {
            // The row is centred: with 6 arrows x runs from -2.5 * 0.42 = -1.05 to 1.05. The 2f
            // matters, as whole-number division would make 5 / 2 into 2 and shift the row by 0.21.
            var bow = new SceneObject("Bow", o) { LocalPosition = new Vector3((i - (arrows - 1) / 2f) * 0.42f, 0, 0), LocalScale = new Vector3(0.7f) };
            new SceneObject("Arrow", bow).Add(new SpriteRenderer("weapons/quiver_1110009", DrawLayer.Text));
            // Frame has no picture, but it takes a place between the arrows: counted from 0, Arrow
            // is 0, Frame 1 and Second arrow 2. Code that picks them by place depends on this
            // order.
            new SceneObject("Frame", bow, active: false);
            new SceneObject("Second arrow", bow, active: false) { LocalPosition = new Vector3(0.18f, 0, 0) }
                .Add(new SpriteRenderer("weapons/quiver_1110012", DrawLayer.Text));
        }
        return o;
    }
}
