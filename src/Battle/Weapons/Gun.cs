/*
 * Turns the weapon record, its level and the player's stats into shots. LoadGun comes first: it
 * sets gunData and Kind, builds the model with its shooters and fills the shot pools. After
 * StartShooting, FrameTick runs a timer down and, given ammunition and an aim, hands each shooter
 * a new recipe. Shooters with fireOnStop raise OnShoot from StopShooting instead. Cooldown, damage
 * and magazine size are worked out on each read, so an upgrade counts from the next shot without a
 * reload of the gun.
 */
namespace AshBastion.Game;

/// <summary>The player's gun: fires on its own on a timer, aimed by the rule of its kind. It lies in his hand: where he stands, only <see cref="player"/> knows.</summary>
[RunOrder(Started = -15)]
public sealed class Gun : Component
{
    const int PooledShots = 100;

    public PlayerController player = null!;

    /// <summary>Raised once a shooter for every shot. The player's template spends ammunition by it.</summary>
    public readonly EventList OnShoot = new();

    /// <summary>Index into the record's lists, from 1.</summary>
    public int weaponLevel = 1;

    public Vector2 pointDirection;
    /// <summary>
    /// Direction of the last swing for GunAim.ToAndFro; zero means that none was made since
    /// StartShooting.
    /// </summary>
    public Vector2 vectorKatana;

    /// <summary>Arrows that kill come back.</summary>
    public bool checkRestoreBows;

    /// <summary>One was shot since the last came back.</summary>
    public bool checkShootBows;

    /// <summary>The blade has healed in this firing cycle.</summary>
    public bool checkHealth;

    bool _isShooting;
    /// <summary>
    /// Seconds to the next shot. It can end a little below zero, and FrameTick carries that
    /// remainder over.
    /// </summary>
    float _shotTimer;

    public StatsHolder? stats { get; set; }
    public Weapon gunData { get; set; } = null!;
    public Shooter[] shooters { get; set; } = [];
    public SceneObject? gunObj { get; set; }

    /// <summary>How the gun in hand behaves.</summary>
    public GunKind Kind { get; private set; } = GunKind.All[0];

    /// <summary>
    /// Falls back to the player's stats, so derived values can be read before OnStarted has set
    /// stats.
    /// </summary>
    StatsHolder Stats => stats ?? player.stats;

    int GunNumber => gunData?.id ?? 0;

    // ---- derived values ----

    public float shotCooldown => Stats[StatType.FireRate].ModifyInverse(GetDataFireRate());
    public float reloadDuration => Stats[StatType.ReloadRate].ModifyMultiplier(At(gunData.cooldown));
    /// <summary>
    /// Not the figure a shot carries: GetProjectileRecipe uses ModifyMultiplier and the
    /// RevolverBonus as well.
    /// </summary>
    public float damage => Stats[StatType.BulletDamage].Modify(At(gunData.damageMultiplier));
    public int numOfProjectiles => GetNumOfProjectile();
    public float spread => At(gunData.spread);
    public bool shotReady => _shotTimer <= 0;

    /// <summary>Seconds until it fires again, as long as there is ammunition.</summary>
    public float nextShot => Math.Max(0, _shotTimer);

    public int maxAmmo
    {
        get
        {
            // The record's numberOfProjectiles doubles as the base size of the magazine; a gun
            // without a cooldown starts from 1.
            float size = Stats[StatType.MaxAmmo].ModifyMultiplier(shotCooldown <= 0 ? 1 : At(gunData.numberOfProjectiles));
            // Cuts off the fraction, so 7.9 gives 7. Whatever is below 2 or not finite gives 1, so
            // a magazine is never without room.
            return float.IsFinite(size) && size >= 2 ? (int)size : 1;
        }
    }

    public float GetDataFireRate() => At(gunData.fire_rate);

    /// <summary>
    /// A record with 6 fires six projectiles a shot, unless the kind is OneAtATime: then the 6 only
    /// sizes the magazine.
    /// </summary>
    public int GetNumOfProjectile() => Kind.OneAtATime ? 1 : At(gunData.numberOfProjectiles);

    /// <summary>The value of the gun's level; beyond the list its last.</summary>
    T At<T>(List<T>? list) where T : struct =>
        list is { Count: > 0 } ? list[Math.Clamp(weaponLevel - 1, 0, list.Count - 1)] : default;

    /// <summary>Where it points is its own choice, not the player's.</summary>
    public bool AimsAtEnemies => Kind.Aim == GunAim.Nearest;

    // ---- life ----

    public override void OnStarted()
    {
        stats ??= player.stats;
        _isShooting = false;
    }

    /// <summary>Takes another gun in hand: at battle start and when the gun evolves.</summary>
    public void LoadGun(Weapon? gunToLoad)
    {
        // Leaves the gun in hand untouched when there is no record.
        if (gunToLoad is null)
        {
            Log.Error("There is no gun to load.");
            return;
        }
        gunData = gunToLoad;
        Kind = GunKind.Of(gunToLoad.id);
        if (Kind.Streams)
        {
            HideReloadBar();
            if (Kind.Impatient)
            {
                this.StartDelayMethod(0.2f, StartShooting);
            }
        }
        else if (Kind is { Quiver: true, Pattern: GunPattern.Pair })
        {
            ShowPairs();
            StartShooting();
        }
        // The first shot waits one full interval, taken straight from the record without the
        // FireRate stat.
        _shotTimer = GetDataFireRate();
        // Needs gunData and Kind set above: the model is looked up by gun number, and the reload
        // inside reads the new magazine size.
        TakeInHand();
        PoolShots();
    }

    void TakeInHand()
    {
        // Only a change of guns gets here. The old shooters go with their model, and the magazine
        // is refilled to the new size; the first fill is left to Ammo.OnStarted.
        if (gunObj.Alive())
        {
            gunObj.Destroy();
            shooters = [];
            player.ammo.Reload();
        }
        var library = LoadResourcesController.Instance;
        // A sparking kind with a weapon rarer than Better asks for its special model first; if
        // there is none, the next line takes the ordinary one.
        var model = Kind.Sparks && SkillPictures.EquippedWeapon() is { currentRarity: > Rarity.Better } ? library.LoadGunModelById(GunNumber, true) : null;
        model ??= library.LoadGunModelById(GunNumber);
        if (model is not null)
        {
            gunObj = model.Make(Object);
            gunObj.LocalPosition = Vector3.Zero;
            gunObj.LocalScale = Vector3.One;
            // Hidden in the hand of a dead player, but shown while maxHP is 0, even if isDead is
            // already true.
            gunObj.SetActive(!player.playerHealth.isDead || player.playerHealth.maxHP == 0);
            // Inactive shooters count too, since the model may just have been switched off.
            shooters = [.. gunObj.GetAllInChildren<Shooter>(true)];
        }
        if (shooters.Length == 0)
        {
            Log.Error($"{gunObj?.Name ?? $"Weapon_{GunNumber}"} is missing an shooter.");
        }
    }

    void PoolShots()
    {
        // Must be the same name that ShotTag builds, or the recipe will ask for a tag that was
        // never pooled.
        Pool($"WeaponProjectile_{GunNumber}");
        if (Kind.Strands)
        {
            Pool(LashStrand.Template);
        }
        if (Kind.Hole.Length > 0)
        {
            Pool("BigBangBlackHole");
            Pool("BlackHoleFlash");
            Pool(Kind.Hole);
            Pool("ShieldBlackHole");
        }

        static void Pool(string name)
        {
            if (Templates.Has(ResourcesFolderPath.FOLDER_WEAPONS + name))
            {
                Arena.Pool?.AddObject(name, ResourcesFolderPath.FOLDER_WEAPONS + name, PooledShots, true);
            }
        }
    }

    // ---- firing ----

    public void StartShooting()
    {
        _isShooting = true;
        checkHealth = false;
        // Makes the first swing after each start go the way the player faces.
        vectorKatana = Vector2.Zero;
        if (Kind.Quiver)
        {
            checkShootBows = false;
            HideReloadBar();
        }
    }

    public void StopShooting()
    {
        if (Kind.Quiver)
        {
            HideReloadBar();
        }
        _isShooting = false;
        // If no shooter fires on stop, none is told. If one does, all get OnStopShoot, but only
        // those with the flag raise OnShoot.
        if (shooters.Length == 0 || !shooters[0].fireOnStop && !Array.Exists(shooters, s => s.fireOnStop))
        {
            return;
        }
        // The enemy is the one nearest to the player, but the direction is measured from the gun,
        // as in Aim.
        var aim = AIController.GetClosestAIPos(player.Position2) - Position2;
        foreach (var shooter in shooters)
        {
            shooter.OnStopShoot(GetProjectileRecipe(), aim, numOfProjectiles, spread, 0);
            if (shooter.fireOnStop)
            {
                OnShoot.Invoke();
            }
        }
        if (shooters[0].fireOnStop)
        {
            PlayShot();
        }
    }

    public override void FrameTick()
    {
        if (PauseController.isPaused || gunData is null)
        {
            return;
        }
        // The timer runs even when not shooting, but stops once it is at or below zero, so waiting
        // does not save up extra shots.
        if (_shotTimer > 0)
        {
            _shotTimer -= Time.Delta;
        }
        if (_shotTimer > 0 || !_isShooting || player.ammo.outOfAmmo)
        {
            return;
        }
        // Added, not assigned, so that the overshoot of a frame is not lost: at -0.01 with a
        // cooldown of 0.25 the next wait is 0.24.
        _shotTimer += shotCooldown;
        // The cooldown is already spent here, so without a target the gun looks again only after a
        // full interval.
        if (Aim() is not { } aim)
        {
            return;
        }
        var all = shooters; // an upgrade can change the gun in the middle of a shot
        foreach (var shooter in all)
        {
            // Each shooter gets a recipe of its own, because a shot may use it up:
            // GenerateLightning counts its piercing down.
            shooter.Shoot(GetProjectileRecipe(), aim, numOfProjectiles, spread, 0);
            if (!shooter.fireOnStop)
            {
                OnShoot.Invoke();
            }
        }
        if (all.Length > 0 && !all[0].fireOnStop)
        {
            PlayShot();
        }
    }

    /// <summary>Where the next shot goes; none when there is nobody to shoot at.</summary>
    Vector2? Aim()
    {
        var facing = player.lastDirection.XY().Unit();
        // Notes that an arrow is out, for RestoreBows. Infinite ammunition spends none, so there
        // is none to give back.
        checkShootBows |= Kind.Quiver && !player.ammo.infiniteAmmo.value;
        switch (Kind.Aim)
        {
            case GunAim.Ahead:
                return Kind.Stray == 0 ? facing : facing.Rotated(Rng.Range(-Kind.Stray, Kind.Stray)).Unit();
            case GunAim.ToAndFro:
                // Stores what it returns, so swings alternate: facing (1, 0) gives (1, 0), then
                // (-1, 0), and so on, even if the player turns meanwhile.
                return vectorKatana = vectorKatana == Vector2.Zero ? facing : -vectorKatana;
            case GunAim.Assisted:
                return AIController.GetClosesAIDirection(player.Position2, facing);
            default:
                var closest = AIController.GetClosestAIObject(player.Position2, 20);
                return closest is null ? null : closest.Position2 - Position2;
        }
    }

    void PlayShot() => Arena.Play(Kind.Sound);

    public void ReloadGun() => player.CurrentState.OrNone()?.Reload();

    /// <summary>A gun with moving parts is twirled in the last half second of a reload.</summary>
    public void SetAnimationTrigger(string trigger)
    {
        const float Twirl = 0.5f;
        if (Kind.ReloadSound == SoundName.None)
        {
            return;
        }
        if (trigger == "Reload")
        {
            // A reload of 1.8 s twirls after 1.3 s; one shorter than the twirl starts it at once.
            this.StartDelayMethod(Math.Max(0, reloadDuration - Twirl), Once.With(player, static player => player.playerAnimator.OrNone()?.TwirlGun(Twirl)));
        }
        else
        {
            player.playerAnimator.OrNone()?.TwirlGun(0);
        }
    }

    /// <summary>
    /// Every value is taken at the current level and stats. The two baseValue factors multiply, so
    /// they must be 1 to change nothing. areaSize stays 0 when the record has no list, and piercing
    /// loses its fraction and never goes below 0.
    /// </summary>
    public ProjectileRecipe GetProjectileRecipe() => new()
    {
        objectPoolTag = ShotTag(GunNumber),
        damage = Stats[StatType.BulletDamage].ModifyMultiplier(At(gunData.damageMultiplier)) * Stats[StatType.RevolverBonus].baseValue,
        projectileSpeed = Stats[StatType.ProjectileSpeed].Modify(At(gunData.projectilesFightSpeed)),
        size = Stats[StatType.ProjectileSize].ModifyMultiplier(At(gunData.bulletSize)),
        areaSize = gunData.areaSize is { Count: > 0 } ? Stats[StatType.ProjectileSize].ModifyMultiplier(At(gunData.areaSize)) : 0,
        knockback = At(gunData.knockback),
        piercing = Math.Max(0, (int)Stats[StatType.Piercing].ModifyMultiplier(At(gunData.piercing))),
        lifeTimeDuration = Stats[StatType.ProjectileDuration].ModifyMultiplier(At(gunData.duration)) * Stats[StatType.ShortGunProjectileDuration].baseValue,
        interval = At(gunData.interval),
        idSkill = GunNumber,
        thisIsBow = Kind.Quiver,
    };

    static int tagId = -1;
    static string tag = "";

    /// <summary>
    /// Keeps the last name, so that firing the same gun does not build a new string for every shot.
    /// The comparison comes before tagId is overwritten inside the string.
    /// </summary>
    static string ShotTag(int id) => tagId == id ? tag : tag = $"WeaponProjectile_{tagId = id}";

    // ---- bows ----

    IReadOnlyList<SceneObject> Bows => player.bows.OrNone()?.Children ?? [];

    /// <summary>An evolved bow has two arrows in each place.</summary>
    void ShowPairs()
    {
        // Each bow must have at least three children: the first carries the picture, which stays
        // as it is if no icon is found for the gun.
        foreach (var bow in Bows)
        {
            if (bow.Children[0].Get<SpriteRenderer>() is { } picture)
            {
                picture.Sprite = Resources.Load<Sprite>($"Icon/icon_projectile_{GunNumber}") ?? picture.Sprite;
            }
            bow.Children[1].SetActive(true);
            bow.Children[2].SetActive(true);
        }
        player.bows.OrNone()?.SetActive(true);
    }

    /// <summary>The arrows over the gunner are those in his magazine.</summary>
    public void ShowArrows(int ammo)
    {
        if (!Kind.Quiver)
        {
            return;
        }
        for (int i = 0; i < Bows.Count; i++)
        {
            // Fills the row from its end: with 5 bows, 3 rounds and 1 per shot, indexes 2 to 4 are
            // shown. The division is whole, so rounds too few for a shot show nothing.
            bool shown = i >= Bows.Count - ammo / Kind.AmmoPerShot;
            var parts = Bows[i].Children;
            parts[0].SetActive(shown);
            parts[2].SetActive(shown && Kind.Pattern == GunPattern.Pair);
        }
    }

    /// <summary>Gives back the arrow that is about to kill. The last of the row is gone for good.</summary>
    public void RestoreBows()
    {
        if (!checkRestoreBows || !checkShootBows)
        {
            return;
        }
        // Cleared before the magazine is checked, so one shot gives back at most one arrow,
        // however many it kills.
        checkShootBows = false;
        if (!player.ammo.outOfAmmo)
        {
            player.ammo.GainAmmo(Kind.AmmoPerShot);
        }
    }

    void HideReloadBar() => player.ammoReloadBar.OrNone()?.Object.SetActive(false);
}
