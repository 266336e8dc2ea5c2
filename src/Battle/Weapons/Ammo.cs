/*
 * Counts the ammunition left in the player's gun and tells listeners when the count or its limit
 * changes. The limit is not kept here but read from gun.maxAmmo each time, so it follows stats and
 * weapon level. Gun holds its fire while outOfAmmo is true.
 */
namespace AshBastion.Game;

/// <summary>The magazine.</summary>
[RunOrder(Started = -14)]
public sealed class Ammo : Component
{
    public Gun gun = null!;
    public readonly EventList OnReload = new();
    public readonly EventList<int> OnAmmoChanged = new();
    public readonly EventList<int> OnMaxAmmoChanged = new();
    public BoolToggle infiniteAmmo = new(false);
    StatMod? magazine;

    public int amount { get; set; }
    public bool outOfAmmo => amount == 0;
    public bool fullOnAmmo => amount == gun.maxAmmo;

    /// <summary>
    /// Runs after Gun, whose Started order is -15, because Gun fills in the stats that Reload
    /// needs.
    /// </summary>
    public override void OnStarted()
    {
        Reload();
        OnMaxAmmoChanged.Invoke(gun.maxAmmo);
        magazine = gun.stats?[StatType.MaxAmmo];
        if (magazine is not null)
        {
            magazine.ChangedEvent += AmmoModChanged;
        }
    }

    /// <summary>The stat block outlives the battle.</summary>
    public override void OnDestroyed()
    {
        if (magazine is not null)
        {
            magazine.ChangedEvent -= AmmoModChanged;
        }
    }

    public void Reload()
    {
        if (gun.stats is null || gun.gunData is null)
        {
            return;
        }
        amount = gun.maxAmmo;
        OnAmmoChanged.Invoke(amount);
        OnReload.Invoke();
    }

    public void UseAmmo(int a)
    {
        if (infiniteAmmo.value)
        {
            return;
        }
        // One shot can cost several rounds; with only 1 left and a cost of 2, the clamp in Change
        // stops at 0.
        Change(-a * gun.Kind.AmmoPerShot);
    }

    public void GainAmmo(int value) => Change(value);

    void Change(int by)
    {
        amount = Math.Clamp(amount + by, 0, gun.maxAmmo);
        OnAmmoChanged.Invoke(amount);
    }

    /// <summary>
    /// Announces the limit only; amount stays as it is until the next Change or Reload.
    /// </summary>
    void AmmoModChanged(object? sender, EventArgs e) => OnMaxAmmoChanged.Invoke(gun.maxAmmo);
}
