/*
 * Turns repeated Shoot calls into charge steps and fires only on release. Shoot raises _charge up
 * to maxCharge, and OnStopShoot takes the charge, resets it, strengthens the recipe and hands it
 * to the base class's Shoot.
 */
namespace AshBastion.Game;

/// <summary>Charges while the trigger is held, and fires one strong volley when it is let go.</summary>
public sealed class ChargedShooter : Shooter
{
    public SceneObject? chargeUpSprite, maxChargeAnimationObj;
    public int maxCharge = 1;
    /// <summary>
    /// Minus one means nothing is charged. The first Shoot call makes it 0, so a full charge takes
    /// maxCharge + 1 calls.
    /// </summary>
    int _charge = -1;

    public override bool fireOnStop => true;

    public override void Shoot(ProjectileRecipe recipe, Vector2 pointDirection, int numProjectiles, float spread, float inaccuracy)
    {
        if (_charge >= maxCharge)
        {
            return;
        }
        _charge++;
        // maxCharge must be above zero, as the share is divided by it.
        ShowCharge((float)_charge / maxCharge);
    }

    public override void OnStopShoot(ProjectileRecipe recipe, Vector2 pointDirection, int numProjectiles, float spread, float inaccuracy)
    {
        int charge = _charge;
        _charge = -1;
        ShowCharge(0);
        if (charge < 0)
        {
            return; // nothing was charged
        }
        recipe.damage *= 1 + 0.5f * charge;
        recipe.size *= 1 + 0.25f * charge;
        // At charge 2 of 3 the shot has double damage, 1.5 times the size and 2 more piercing; a
        // full charge adds 999 instead.
        recipe.piercing += charge == maxCharge ? 999 : charge;
        base.Shoot(recipe, pointDirection, numProjectiles, spread, inaccuracy);
    }

    void ShowCharge(float share)
    {
        if (chargeUpSprite.Alive())
        {
            chargeUpSprite.LocalScale = new Vector3(share);
        }
        maxChargeAnimationObj.OrNone()?.SetActive(share >= 1);
    }
}
