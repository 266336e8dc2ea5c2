/*
 * Fires the player's gun: Shoot scatters the aim, plays the gun's gesture and picks by GunPattern
 * what is spawned. The fan, the pair and the default shot leave at once; the other patterns wait
 * for SwingDelay or ThrowDelay, so that the gesture is seen first. Their delayed calls carry the
 * recipe and aim of the pull, though Strike looks for an enemy anew. ShowShot and onShoot do not
 * wait for them. ThrowNeons uses StateSprites to choose the picture of its cuts by name.
 */
namespace AshBastion.Game;

/// <summary>Turns one pull of the trigger into the pattern of the player's gun.</summary>
public sealed class WeaponShooter : Shooter
{
    /// <summary>Cuts of one swing of the twin blades.</summary>
    public const int Neons = 5;

    const float SwingDelay = 0.15f, ThrowDelay = 0.2f;     // seconds from the gesture to the shot

    public Sprite? firstFrameSprite;

    /// <summary>The gun model.</summary>
    public SpriteRenderer? sprite;

    /// <summary>Shown for a moment by the scattergun.</summary>
    public SceneObject? blast;

    /// <summary>What the gun throws out with each shot.</summary>
    public ParticleEmitter? shells;

    /// <summary>Follows a blade.</summary>
    public SwingTrail? trail;

    /// <summary>Called with the name of each gesture: "atk", "Normal", "Evo".</summary>
    public readonly EventList<string> onGesture = new();

    /// <summary>
    /// Puts the first picture back on the gun; if the picture or the renderer is missing, nothing
    /// changes.
    /// </summary>
    public override void SetDefault()
    {
        if (firstFrameSprite is not null && sprite is not null)
        {
            sprite.Sprite = firstFrameSprite;
        }
    }

    public void PlayAnim(string nameAnim) => onGesture.Invoke(nameAnim);

    public override void Shoot(ProjectileRecipe recipe, Vector2 pointDirection, int numProjectiles, float spread, float inaccuracy)
    {
        var aim = RandomizeDirection(pointDirection, inaccuracy);
        var kind = AIController.SharedInstance!.Player.gun.Kind;
        // An empty name means that this gun has no gesture, so the listeners are not called.
        if (kind.Gesture.Length > 0)
        {
            PlayAnim(kind.Gesture);
        }
        trail?.Swing(aim);
        switch (kind.Pattern)
        {
            case GunPattern.Fan:
                ShowBlast();
                for (int i = 0; i < numProjectiles; i++)
                {
                    // Written before the spawn, so it replaces whatever piercing the recipe came
                    // with.
                    recipe.piercing = 1;
                    Announce(Spawn(recipe, Fan(aim, spread, i, numProjectiles)));
                }
                break;
            case GunPattern.Lash:
                // The tuple carries all that the call needs, so the static lambda captures
                // nothing. Strike reads the positions only when the delay is over.
                this.StartDelayMethod(SwingDelay, Once.With((me: this, recipe, aim), static x => x.me.Strike(x.recipe, x.aim)));
                break;
            case GunPattern.Cuts:
                this.StartDelayMethod(ThrowDelay, Once.With((me: this, recipe, aim, numProjectiles, spread), static x => x.me.Cut(x.recipe, x.aim, x.numProjectiles, x.spread)));
                break;
            case GunPattern.Slash:
                this.StartDelayMethod(ThrowDelay, Once.With((me: this, recipe, aim), static x => x.me.Spawn(x.recipe, x.aim)));
                break;
            case GunPattern.TwinCuts:
                // numProjectiles is not passed on: a swing throws Neons cuts, whatever count was
                // asked for.
                this.StartDelayMethod(SwingDelay, Once.With((me: this, recipe, aim, spread), static x => x.me.ThrowNeons(x.recipe, x.aim, x.spread)));
                break;
            case GunPattern.Hole:
                // The aim is that of the pull, but Position is read when the delay ends, so the
                // shell leaves from where the shooter is by then.
                this.StartDelayMethod(ThrowDelay, Once.With((me: this, recipe, aim), static x => ThrowShell(x.recipe, x.aim, x.me.Position)));
                break;
            case GunPattern.Pair:
                // Straight ahead, whoever stands beside the way.
                foreach (float side in stackalloc[] { 90f, -90f })
                {
                    // The scattered aim only places the two starting points, 0.1 to either side;
                    // the flight itself follows the shooter's direction.
                    Announce(Spawn(recipe, direction.XY(), Position2 + aim.Unit().Rotated(side) * 0.1f));
                }
                break;
            default:
                Announce(Spawn(recipe, aim));
                break;
        }
        ShowShot(kind);
        onShoot.Invoke();
    }

    void ShowShot(GunKind kind)
    {
        ShowMuzzleFlash();
        if (kind.Rattles)
        {
            shells?.Emit(1);
            CameraShaker.Instance.OrNone()?.ShortShake2D(0.03f, 0, 25, 2);
        }
        if (!kind.Swings)
        {
            Arena.Player?.playerAnimator.OrNone()?.KickGun(kind.Kick);
        }
    }

    /// <summary>
    /// Spreads the shots evenly from one edge to the other: a spread of 30 with 4 shots turns the
    /// aim by 15, 5, -5 and -15 degrees. The Max keeps a count of 1 from dividing by zero.
    /// </summary>
    static Vector2 Fan(Vector2 aim, float spread, int i, int count) => aim.Rotated(spread / 2 - i * spread / Math.Max(count - 1, 1));

    void ShowBlast()
    {
        if (blast.OrNone() is { } flash)
        {
            // Switched off first, because switching on what is already on would not start the
            // flash again.
            flash.SetActive(false);
            flash.SetActive(true);
        }
    }

    /// <summary>A whip strikes where it is, at whoever is closest by then: one area that is used again for every swing.</summary>
    void Strike(ProjectileRecipe recipe, Vector2 aim)
    {
        var player = AIController.SharedInstance!.Player.Position2;
        // Vector2.Zero stands for no enemy found; the aim of the pull is kept then.
        if (AIController.GetClosestAIPos(player) is var enemy && enemy != Vector2.Zero)
        {
            aim = enemy - player;
        }
        if (rangeMeleeCombat.OrNone()?.Get<Projectile>() is not { } strike)
        {
            return;
        }
        // The one area may still be on from the last swing. It is off while its values change, and
        // the switch at the end starts it afresh with all of them in place.
        strike.Object.SetActive(false);
        strike.isSecondary = false;
        strike.scalingOnDisable = false;
        strike.size = recipe.size;
        strike.explosionSize = recipe.areaSize;
        // A strike deals at least 1, even when the recipe's damage comes out lower.
        strike.damage = Math.Max(recipe.damage, 1);
        strike.knockback = recipe.knockback;
        strike.bounce = recipe.bounce;
        strike.piercing = recipe.piercing;
        strike.SetLifeTime(recipe.lifeTimeDuration);
        strike.SetUpPrivateData(recipe, aim, Position);
        // The area's own forward is up: an aim straight up, at 90 degrees, leaves it unturned.
        strike.Object.Rotation = aim.Angle() - 90;
        (strike as LashProjectile)?.Hold(aim);
        strike.Object.SetActive(true);
    }

    void Cut(ProjectileRecipe recipe, Vector2 aim, int cuts, float spread)
    {
        // Doubled once, ahead of the loop; inside it each cut would be twice the size of the one
        // before.
        recipe.size *= 2;
        for (int i = 0; i < cuts; i++)
        {
            this.StartDelayMethod(0, Once.With((me: this, recipe, way: Fan(aim, spread, i, cuts)), static x => x.me.Announce(x.me.Spawn(x.recipe, x.way))));
        }
    }

    void ThrowNeons(ProjectileRecipe recipe, Vector2 aim, float spread)
    {
        recipe.size *= 2;
        for (int i = 0; i < Neons; i++)
        {
            var cut = Spawn(recipe, Fan(aim, spread, i, Neons));
            // Play ignores a name it does not know, so such a cut keeps the picture it has.
            cut.Get<StateSprites>()?.Play(animProjecttile);
            Announce(cut);
        }
        // The colour changes after the whole swing, so its cuts all match. Any name other than
        // "purple" leads to "purple".
        animProjecttile = animProjecttile == "purple" ? "yellow" : "purple";
    }

    /// <summary>The shell only carries the hole to its place.</summary>
    public static void ThrowShell(ProjectileRecipe recipe, Vector2 way, Vector3 from)
    {
        // Set before the spawn, since the shell is made from the recipe.
        recipe.projectileSpeed = 15;
        var shell = ProjectileFactory.SharedInstance.SpawnProjectile(recipe, way, from);
        // These go to the shell and not to the recipe, which keeps the damage and knockback it
        // came with.
        shell.damage = 0;
        shell.size = 0.5f;
        shell.knockback = 0;
        shell.piercing = 0;
        shell.SetLifeTime(2);
    }
}

/// <summary>Shows one of several pictures by the name of a state.</summary>
public sealed class StateSprites : Component
{
    public readonly Dictionary<string, Sprite?> states = [];
    public SpriteRenderer sprite = null!;

    /// <summary>
    /// An unknown state leaves the picture alone; a known one whose picture is null clears it.
    /// </summary>
    public void Play(string state)
    {
        if (states.TryGetValue(state, out var picture))
        {
            sprite.Sprite = picture;
        }
    }
}
