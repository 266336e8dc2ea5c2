/*
 * Registers the builders from which gun models, their shots, muzzle flashes, the lash strand and
 * the blade waves are made. Add walks GunKind.All, so a new row there gets its templates without a
 * change here, as long as its pictures exist under its id. Model assembles what hangs on the gun
 * and hands the parts to a WeaponShooter, while Shot picks the projectile class by pattern and
 * gives it a picture. MakeShot supplies the components common to these shots, for the lash and the
 * waves as well. GunInHand then links a finished model to the player who carries it.
 */
namespace AshBastion.Game;

/// <summary>Guns in hand and what they shoot.</summary>
public static class GunTemplates
{
    const string Folder = ResourcesFolderPath.FOLDER_WEAPONS;
    const string MuzzleFlash = "Effects/MuzzleFlash";

    public static void Add()
    {
        // Several guns share a flash, and Distinct keeps one name from being registered twice: the
        // six rows with Flash give three templates, the common fire at sizes 1 and 1.7 and the
        // void fire at size 1.
        foreach (var (fire, size) in GunKind.All.Where(kind => kind.Flash).Select(kind => (kind.Fire, kind.FireSize)).Distinct())
        {
            Templates.Add(FlashOf(fire, size), o =>
            {
                Fire(o, fire, size);
                o.Add(new TimeToLive { lifetime = 0.05f });
            });
        }
        foreach (var kind in GunKind.All)
        {
            Templates.Add($"{Folder}Weapon_{kind.Id}", o => Model(o, kind, false));
            if (kind.Sparks)
            {
                // Only rows with Sparks have this second model, so whoever asks for the
                // "_excellent" name must check Sparks first.
                Templates.Add($"{Folder}Weapon_{kind.Id}_excellent", o => Model(o, kind, true));
            }
            Templates.Add($"{Folder}WeaponProjectile_{kind.Id}", o =>
            {
                Shot(o, kind);
                o.Add(new EndsAtWall());
                o.Add(new LeavesFromBehind());
            });
        }
        Templates.Add(Folder + LashStrand.Template, LashStrand.Build);
        Templates.Add(Folder + "PulseBlast", o => Wave(o, "weapons/blade_wave"));
        Templates.Add(Folder + "PulseBlastEvo", o => Wave(o, "weapons/blade_wave_evo"));
    }

    /// <summary>
    /// Add and Model both take the name from here, so that they agree. The invariant format writes
    /// 1.7 with a point in every locale.
    /// </summary>
    static string FlashOf(string fire, float size) => FormattableString.Invariant($"{MuzzleFlash}{fire}_{size}");

    static void Model(SceneObject o, GunKind kind, bool excellent)
    {
        // A fan gun gets no flash template because its fire is the Blast child built below, which
        // stays on the gun and starts inactive.
        var shooter = new WeaponShooter { muzzleFlashTemplate = kind.Flash && kind.Pattern != GunPattern.Fan ? FlashOf(kind.Fire, kind.FireSize) : null };
        if (kind.Pattern == GunPattern.Lash)
        {
            shooter.rangeMeleeCombat = Lash(o, kind);
        }
        if (kind.Pattern == GunPattern.Fan)
        {
            // All its barrels at once.
            shooter.blast = new SceneObject("Blast", o, active: false);
            var fire = Fire(shooter.blast, kind.Fire, 1.6f);
            fire.Add(new Pop { seconds = 0.168f, from = 0.9f, to = 1.6f, fadeAfter = 0.45f, whole = shooter.blast });
        }
        // True for Slash, Cuts and TwinCuts. A lash also swings, but its own picture shows the
        // stroke. The trail starts inactive, and SwingTrail.Swing switches it on.
        if (kind.Swings && kind.Pattern != GunPattern.Lash)
        {
            var trail = new SceneObject("Trail", o, active: false);
            SpriteRenderer glow = new("effects/slash#glow", DrawLayer.Effect - 1), core = new("effects/slash#core", DrawLayer.Effect - 1);
            new SceneObject("Glow", trail).Add(glow);
            new SceneObject("Core", trail).Add(core);
            shooter.trail = trail.Add(new SwingTrail { glow = glow, core = core, color = kind.Trail });
        }
        if (kind.Rattles)
        {
            // Does not play by itself on activation; it waits until it is told to. Shells leave up
            // and backwards, between 105 and 150 degrees, and gravity pulls them down again.
            shooter.shells = new SceneObject("Shells", o).Add(new ParticleEmitter
            {
                Sprites = [ArtLibrary.Find("effects/shell")],
                PlayOnActivate = false,
                Lifetime = new Vector2(0.35f, 0.55f),
                Speed = new Vector2(4, 7),
                Direction = new Vector2(105, 150),
                StartSize = new Vector2(0.3f, 0.36f),
                Spin = new Vector2(-700, 700),
                Gravity = new Vector2(0, -22),
            });
        }
        shooter.IndicatorShot = Facing(o, kind);
        o.Add(new GunInHand { picture = $"weapons/gun_{kind.Id}", swings = kind.Swings });
        o.Add(shooter);
        if (excellent)
        {
            // Better guns shed sparks.
            new SceneObject("Sparks", o).Add(new ParticleEmitter
            {
                Sprites = [ArtLibrary.Find("effects/hit")],
                Rate = 5,
                Duration = 0,
                Radius = 0.25f,
                Lifetime = new Vector2(0.3f, 0.6f),
                Speed = new Vector2(0.3f, 1),
                StartSize = new Vector2(0.08f, 0.16f),
                EndSize = 0,
                Gravity = new Vector2(0, 1),
                Color = new Color(0xff, 0xc9, 0x4d),
            });
        }
    }

    /// <summary>
    /// The size goes on a child because MuzzleFire overwrites the scale, place and turn of o
    /// itself. The offset grows with the size, so the fire starts near the mouth however large it
    /// is: at 1.7 its middle lies 0.935 ahead, along the aim to which MuzzleFire turns o.
    /// </summary>
    static SceneObject Fire(SceneObject o, string path, float size)
    {
        var picture = new SceneObject("Fire", o) { LocalPosition = new Vector3(0.55f * size, 0, 0), LocalScale = new Vector3(size) };
        picture.Add(new SpriteRenderer(path, DrawLayer.Effect + 1));
        o.Add(new MuzzleFire());
        return picture;
    }

    /// <summary>Lies on the ground before the gunner: that way his gun shoots, or that way he looks.</summary>
    static SceneObject Facing(SceneObject gun, GunKind kind)
    {
        // A gun that picks the nearest enemy does not shoot where the player looks, so its arrow
        // starts hidden, and is smaller and fainter than that of an aimed gun.
        bool aims = kind.Aim != GunAim.Nearest;
        var o = new SceneObject("Facing", gun, active: aims);
        new SceneObject("Tip", o) { LocalPosition = new Vector3(0, 0.2f, 0), LocalScale = new Vector3(aims ? 0.9f : 0.6f) }
            .Add(new SpriteRenderer("ui/common/arrow-up", DrawLayer.Shadow - 1) { Color = new Color(255, 255, 255, aims ? 210 : 110) });
        return o;
    }

    /// <summary>What all shots of the player have. Complete it with a picture.</summary>
    public static T MakeShot<T>(SceneObject o, float reach, string hitTag = Tags.Enemy) where T : Projectile, new()
    {
        // Tag, layer and interpolation are defaults that a caller may override afterwards, as Lash
        // does.
        o.Tag = Tags.PlayerShot;
        o.Layer = Layers.PlayerShot;
        o.Interpolated = true;
        // The helpers are added while the initializer runs, and the shot itself last, so its
        // references are already filled when it joins the object. Knockback reaches a fifth
        // further than the hit: 0.6 for a reach of 0.5.
        var shot = new T
        {
            hitTag = hitTag,
            radiusTrigger = reach,
            harm = o.Add(new Harmful { hitTag = hitTag }),
            kb = o.Add(new Knockback { radiusTrigger = reach * 1.2f }),
            move = o.Add(new MoveComponent2D()),
            _timeToLive = o.Add(new TimeToLive()),
        };
        return o.Add(shot);
    }

    static void Shot(SceneObject o, GunKind kind)
    {
        switch (kind.Pattern)
        {
            case GunPattern.Fan:
                MakeShot<ShotgunProjectile>(o, kind.Reach);
                break;
            case GunPattern.Slash:
                MakeShot<KatanaProjectile>(o, kind.Reach);
                break;
            // Blade cuts also carry a Collider of the same radius, which makes them visible to
            // collider queries as well as to the distance search in Projectile.
            case GunPattern.Cuts or GunPattern.TwinCuts:
                MakeShot<LightBladeProjectile>(o, kind.Reach);
                o.Add(new Collider { Radius = kind.Reach });
                break;
            case GunPattern.Hole:
                MakeShot<BlackHoleProjectile>(o, kind.Reach);
                break;
            // Single, Pair and Lash end up here. A lash gun gets this flying shot too, besides the
            // strike that Lash builds into its model.
            default:
                MakeShot<Projectile>(o, kind.Reach);
                break;
        }
        Looks.Impact(o, StatusTemplates.HitSpark);
        // A row that sets no Wake has the default colour, which means no trail.
        if (kind.Wake != default)
        {
            Looks.Trail(o, kind.Wake, kind.Pattern == GunPattern.TwinCuts ? 1.3f : 0.4f, 0.16f);
        }
        // This blade has two pictures instead of one, so it returns before the single picture is
        // added. It starts yellow, and StateSprites holds both by name for switching.
        if (kind.Pattern == GunPattern.TwinCuts)
        {
            var picture = new SpriteRenderer($"weapons/shot_{kind.Id}_yellow", DrawLayer.Effect);
            o.Add(picture);
            var looks = o.Add(new StateSprites { sprite = picture });
            foreach (string look in new[] { "yellow", "purple" })
            {
                looks.states[look] = ArtLibrary.Find($"weapons/shot_{kind.Id}_{look}");
            }
            return;
        }
        if (kind.Pattern == GunPattern.Hole)
        {
            // The shell is small for whom it meets, not for the eye.
            Looks.Picture(o, $"weapons/shot_{kind.Id}", size: 2);
            Looks.Trail(o, Looks.Violet, 0.5f, 0.25f);
            return;
        }
        o.Add(new SpriteRenderer($"weapons/shot_{kind.Id}", DrawLayer.Effect));
    }

    /// <summary>The whip strikes along the up axis of its area.</summary>
    static SceneObject Lash(SceneObject gun, GunKind kind)
    {
        const float handToMiddle = 108f / Sprite.UnitsPerWorld;
        var o = new SceneObject("Lash", gun, active: false);
        // The reach serves as the radius of the strike and weaponAngle as half its cone, so the
        // whip hits within 120 degrees around the up axis.
        var strike = MakeShot<LashProjectile>(o, kind.Reach);
        strike.weaponAngle = 60;
        // Must follow MakeShot, which has just set the tag and the interpolation to other values.
        o.Tag = Tags.Whip;
        o.Interpolated = false;
        // The picture lies along the x axis, and a quarter turn brings it onto the up axis of the
        // strike. LashLook turns and stretches this child alone, so the hit area stays still
        // during the windup.
        var hand = new SceneObject("Hand", o) { LocalRotation = 90 };
        var picture = new SpriteRenderer($"weapons/shot_{kind.Id}", DrawLayer.Effect);
        new SceneObject("Picture", hand) { LocalPosition = new Vector3(handToMiddle, 0, 0) }.Add(picture);
        hand.Add(new LashLook { picture = picture });
        return o;
    }

    static void Wave(SceneObject o, string picture)
    {
        // Plain shot with a fixed reach, shared by both waves. GunKind.Wave names the template
        // that belongs to a gun.
        MakeShot<Projectile>(o, 0.5f);
        o.Add(new EndsAtWall());
        o.Add(new SpriteRenderer(picture, DrawLayer.Effect));
    }
}

/// <summary>Puts the gun's picture into the gunner's hand.</summary>
public sealed class GunInHand : Component
{
    /// <summary>
    /// SwingTrail.Gone is also 0.32 seconds after the gesture; change both together, or blade and
    /// trail part.
    /// </summary>
    const float SwingTime = 0.32f;      // a blade's shot leaves in the middle of it

    public string picture = "";
    public bool swings;

    public override void OnStarted()
    {
        if (swings)
        {
            // The player is looked up at each gesture, so the swing goes to whoever holds the gun
            // at that moment; without one nothing happens.
            Get<WeaponShooter>()?.onGesture.Add(_ => GetInParents<PlayerController>()?.playerAnimator.OrNone()?.SwingGun(SwingTime));
        }
    }

    public override void OnActivated()
    {
        if (GetInParents<PlayerController>()?.playerAnimator.OrNone() is { } gunner)
        {
            gunner.Gun = ArtLibrary.Find(picture);
        }
    }
}
