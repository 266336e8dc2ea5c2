namespace AshBastion.Game;

/// <summary>Grows by sums, and shrinks by shares of what is left.</summary>
public sealed class Multiplier
{
    public float bonus { get; private set; }
    public float reduction { get; private set; } = 1;

    public float value => (1 + bonus) * reduction;

    public event EventHandler<float>? ChangedEvent;

    public void Increase(float amount)
    {
        if (amount < 0)
        {
            Decrease(amount);
        }
        else
        {
            ChangeBonus(amount);
        }
    }

    /// <param name="amount">The sign does not matter.</param>
    public void Decrease(float amount)
    {
        reduction *= 1 - Math.Abs(amount);
        ChangedEvent?.Invoke(this, value);
    }

    public void ChangeBonus(float amount)
    {
        bonus += amount;
        ChangedEvent?.Invoke(this, value);
    }
}

/// <summary>The plain form of a gunner's stats, for rules that need no more than factors. Battles count with <see cref="StatsHolder"/>.</summary>
public sealed class PlayerStats : Component
{
    public readonly Multiplier fireRate = new(), reloadRate = new(), damageMulti = new(), summonDamageMulti = new(), summonAtkSpdMulti = new(),
        projectileSpeedMulti = new(), projectileSizeMulti = new(), knockbackMulti = new(), movespeedMulti = new(), walkspeedMulti = new();

    public int numProjectilesMod, bounceMod, pierceMod;
    public float spreadMod;     // degrees

    int _ammoMod;

    public event Action? maxAmmoChanged;

    public int ammoMod
    {
        get => _ammoMod;
        set
        {
            _ammoMod = value;
            maxAmmoChanged?.Invoke();
        }
    }
}
