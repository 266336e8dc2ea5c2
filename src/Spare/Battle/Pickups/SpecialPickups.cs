/*
 * Lets the player collect things by touch, and places what enemies leave behind. Each pickup
 * checks for the player's tag and posts its notification before it goes: the chest after a routine
 * that opens it and spills gems one by one, the devil deal by being deactivated, the halo by being
 * destroyed. Spawn stands apart from them: it chooses a pooled object by tag, moves it to the
 * enemy and activates it last.
 */
using System.Collections;

namespace AshBastion.Game;

/// <summary>A chest that spills gems when the player walks into it.</summary>
public sealed class ChestPickup : Component
{
    public const string ChestPickupEvent = "ChestPickup.ChestPickupEvent";

    public int amountOfXP = 10;
    public string xpOPTag = "SmallXP";
    public SpriteRenderer? spriteRenderer;
    public Sprite? chestOpen, chestClosed;
    Routine? _xpFountainRoutine;

    /// <summary>
    /// The chest ends its spill deactivated and not destroyed, so a reused one would otherwise come
    /// back showing the open picture.
    /// </summary>
    public override void OnActivated() => Show(chestClosed);

    public override void OnContact(Collider other)
    {
        // A spill under way bars further touches, so walking over the chest again neither posts
        // the event twice nor doubles the gems.
        if (other.Tag == Tags.Player && _xpFountainRoutine is not { IsRunning: true })
        {
            this.PostNotification(ChestPickupEvent);
            _xpFountainRoutine = StartRoutine(Spill());
        }
    }

    IEnumerator Spill()
    {
        yield return Wait.Seconds(0.1f);
        Show(chestOpen);
        for (int i = 0; i < amountOfXP; i++)
        {
            // When no gem can be had, the round still waits, so the length depends on amountOfXP
            // alone: 10 take about 0.1 + 10 * 0.1 = 1.1 seconds.
            if (Arena.Spawn(xpOPTag, Position2) is { } gem)
            {
                // Each gem slides for half a second to a random point of a square that reaches one
                // unit to each side of the chest.
                Tweens.Move(gem, new Vector3(Position2 + new Vector2(Rng.Range(-1f, 1f), Rng.Range(-1f, 1f)), 0), 0.5f);
            }
            yield return Wait.Seconds(0.1f);
        }
        Object.SetActive(false);
    }

    void Show(Sprite? picture)
    {
        if (spriteRenderer is not null)
        {
            spriteRenderer.Sprite = picture;
        }
    }
}

public sealed class DevilDealPickup : Component
{
    public const string DevilDealPickupEvent = "DevilDealPickup.DevilDealPickupEvent";

    public override void OnContact(Collider other)
    {
        if (other.Tag == Tags.Player)
        {
            this.PostNotification(DevilDealPickupEvent);
            Object.SetActive(false);
        }
    }
}

public sealed class HaloPickup : Component
{
    public const string HaloPickupEvent = "HaloPickup.HaloPickupEvent";

    public override void OnContact(Collider other)
    {
        if (other.Tag == Tags.Player)
        {
            this.PostNotification(HaloPickupEvent);
            Object.Destroy();
        }
    }
}

public static class DropExtras
{
    /// <summary>Leaves something from a pool where an enemy dies. In the last row nothing is left any more.</summary>
    public static void Spawn(this SpawnFromObjectPool drops, string objectPoolTag)
    {
        var enemy = drops.Object;
        // Both must hold: a boss can still leave other things, and other enemies can still leave a
        // skill chest.
        if (objectPoolTag.Contains("SkillChest") && enemy.Is(Tags.Boss))
        {
            return;
        }
        if (objectPoolTag.Contains("Boss_002_Death"))
        {
            var rider = drops.Get<AIComponent>()?.bossMini.OrNone();
            // The tag is rewritten here, before the lookup below uses it; whether a mini boss is
            // still there picks the variant.
            objectPoolTag = rider is null ? "Boss_002_Death 1" : "Boss_002_Death 2";
            rider?.SetActive(false);
            if (rider is not null && Arena.Pool?.GetPooledObject("MiniBoss_Death") is { } head)
            {
                head.LocalScale = enemy.LocalScale;
                // The head appears where the mini boss was, but in the size of the enemy that
                // carried it.
                head.Position2 = rider.Position2;
                head.SetActive(true);
            }
        }
        // The floor is asked first, so that in the last row no object is taken from the pool for
        // nothing.
        if (Arena.Enemies?.hordeSpawner.OrNone()?.CheckIsLastFloor() == true || Arena.Pool?.GetPooledObject(objectPoolTag) is not { } left)
        {
            return;
        }
        left.Position2 = enemy.Position2;
        if (left.Name.Contains("boss", StringComparison.OrdinalIgnoreCase))
        {
            // Drops the sign of X, so that an enemy mirrored with a scale of -2 leaves remains
            // with a scale of 2.
            left.LocalScale = new Vector3(Math.Abs(enemy.LocalScale.X), enemy.LocalScale.Y, 0);
        }
        left.SetActive(true);
    }
}
