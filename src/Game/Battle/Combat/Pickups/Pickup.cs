namespace AshBastion.Game;

/// <summary>Something that lies on the ground, hops and flies into the player, and then takes effect.</summary>
public class Pickup : Component
{
    public string contextID = "";
    public CrateType typePickUp;
    public bool onVfx;
    public Color colorStarGem = Color.White;

    public void OnPickup(SceneObject target, bool isMagnetPick, Action? onComplete) { }

    /// <summary>Runs when the pickup has reached the player.</summary>
    public virtual void UsePickup(SceneObject pickupper) { }
}

public enum XPType
{
    XP_GREEN = 0,
    XP_BLUE = 1,
    XP_YELLOW = 2,
    XP_MINI = 3,
}

public sealed class XPPickup : Pickup
{
    public const string XPPickupEvent = "XPPickup.XPPickupEvent";
    public float amount;
    public void setExp(XPType type) { }
}

public sealed class GoldPickup : Pickup
{
    public const string GoldPickupEvent = "GoldPickup.GoldPickupEvent";
    public float amount;
    public void setGold(int index, float amount) { }
}

public sealed class HPPickup : Pickup
{
    public float amountRate;
}

public sealed class BombPickup : Pickup
{
    public float multiDamage;
}

public sealed class MagnetPickup : Pickup;

public sealed class MagnetGoldPickup : Pickup;

public sealed class MushroomPickup : Pickup;

public sealed class ChiliPickup : Pickup;

public sealed class RewardPickup : Pickup
{
    public bool checkEquipmentDropE;
}
