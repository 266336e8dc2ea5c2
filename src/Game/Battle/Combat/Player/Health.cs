namespace AshBastion.Game;

/// <summary>The hit points of a fighter, and the one road on which every damage and every heal reaches it.</summary>
[RunOrder(Tick = -1000)]
public sealed class Health : Component
{
    public const string DeathEvent = "Health.DeathEvent";
    public const string TweakDamageEvent = "Health.TweakDamageEvent";

    public readonly EventList<float> onHealthChange = new();
    public readonly EventList<float> onMaxHealthChange = new();
    public readonly EventList<float> onHurt = new();
    public readonly EventList<float> onHeal = new();
    public readonly EventList onDeath = new();
    public readonly EventList onDamagePrevented = new();
    public readonly EventList onRevive = new();
    public readonly EventList<Color> onHurtColor = new();
    public readonly EventList<Color> onDeathColor = new();
    public readonly EventList onHurtFromProjectile = new();

    public BoolToggle isInvincible = new(false);
    public int numberRevive;
    public float timeBurnInterval;
    public bool checkLoadHp;
    public bool isBurning, isFromProjectile, isFromCollision;

    public int maxHP { get; set; }
    public float HP { get; set; }
    public bool isDead => HP <= 0;

    /// <summary>A negative change is damage, a positive one a heal. The default colour stands for the white flash.</summary>
    public void HPChange(float change, Color colour = default) { }
    public void HPChangeFromProjectile(float change, Color colour = default) { }
    public void HPBurnChange(float change, Color colour = default) { }
    public void HPChangeFromCollision(float change, Color colour = default) { }
    public void HpParentChange(float change, Color colour = default) { }
    public void AutoKill(bool notify) { }
    public void AddDeadAction(Action action) { }
    public void AddSkillAction(Action action) { }
    public void AddSpawnGold(Action action) { }
    public void RemoveDeadAction() { }
    public void AddHurtAction(Action<float> action) { }
    public void RemoveHurtAction() { }
}
