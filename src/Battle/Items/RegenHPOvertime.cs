using System.Collections;

namespace AshBastion.Game;

/// <summary>Heals the player by a share of his hit points, again and again.</summary>
public sealed class RegenHPOvertime : Component
{
    public float timeToRegen = 10;      // seconds between two heals
    public float regenRate;

    public override void OnStarted() => StartRoutine(Regenerate());

    IEnumerator Regenerate()
    {
        if (RunSnapshot.IsRestoring)
        {
            yield return Wait.Seconds(timeToRegen); // the first heal was given when the skill came
        }
        while (true)
        {
            RegenHP();
            yield return Wait.Seconds(timeToRegen);
        }
    }

    void RegenHP()
    {
        if (AIController.SharedInstance.OrNone()?.Player.OrNone() is not { playerHealth: { isDead: false } health } player)
        {
            return;
        }
        float heal = MathF.Truncate(regenRate * health.maxHP * player.stats[StatType.HealingEffect].Modify(0));
        if (heal > 0)
        {
            Arena.Heal(player, heal, Position2);
        }
    }
}
