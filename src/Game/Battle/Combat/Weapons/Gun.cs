namespace AshBastion.Game;

/// <summary>The player's gun: fires on its own on a timer, aimed by the rule of its kind.</summary>
[RunOrder(Started = -60)]
public sealed class Gun : Component
{
    public PlayerController player = null!;
    public readonly EventList OnShoot = new();
    public int weaponLevel = 1;
    public Vector2 pointDirection;
    public Vector2 vectorKatana;
    public int numberBow;
    public bool checkRestoreBows, checkShootBows, checkHealth;

    public StatsHolder? stats { get; set; }
    public Weapon gunData { get; set; } = null!;
    public Shooter[] shooters { get; set; } = [];
    public SceneObject? gunObj { get; set; }

    public float shotCooldown => 0;
    public float reloadDuration => 0;
    public float damage => 0;
    public int numOfProjectiles => 1;
    public float spread => 0;
    public int maxAmmo => 1;
    public bool shotReady => true;

    public float GetDataFireRate() => 0;
    public int GetNumOfProjectile() => 1;
    public void LoadStats(StatsHolder newStats) { }
    public void LoadGun(Weapon? gunToLoad) { }
    public void StartShooting() { }
    public void StopShooting() { }
    public void ReloadGun() { }
    public void RestoreBows() { }
    public void SetAnimationTrigger(string trigger) { }
    public ProjectileRecipe GetProjectileRecipe() => new();
}

/// <summary>The magazine.</summary>
[RunOrder(Started = -50)]
public sealed class Ammo : Component
{
    public Gun gun = null!;
    public readonly EventList OnReload = new();
    public readonly EventList<int> OnAmmoChanged = new();
    public readonly EventList<int> OnMaxAmmoChanged = new();
    public BoolToggle infiniteAmmo = new(false);

    public int amount { get; set; }
    public bool outOfAmmo => amount == 0;
    public bool fullOnAmmo => amount == gun.maxAmmo;

    public void Reload() { }
    public void UseAmmo(int a) { }
    public void GainAmmo(int value) { }
}
