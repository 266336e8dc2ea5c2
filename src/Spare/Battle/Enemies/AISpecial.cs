using System.Collections;

namespace AshBastion.Game;

/// <summary>One special move of an enemy, bound to its template. What waits runs on the enemy and ends with it.</summary>
public abstract class AISpecial
{
    public abstract void Use(AIComponent ai, SceneObject target);

    protected static void Trigger(AIComponent ai, string state) => ai.animator?.Play(state);

    protected static Vector2 Towards(AIComponent ai, SceneObject target) => (target.Position2 - ai.Position2).Unit();
}

public sealed class AIChangeAnimationSpecial : AISpecial
{
    public override void Use(AIComponent ai, SceneObject target) => Trigger(ai, "Special");
}

/// <summary>Shows a warning, then a beam.</summary>
public sealed class AILasersSpecial : AISpecial
{
    public float windupTime = 1;
    public string windupTag = "Windup", laserTag = "Laser";

    public override void Use(AIComponent ai, SceneObject target)
    {
        SceneObject? windup = null, laser = null;
        foreach (var child in ai.Object.Children)
        {
            windup = child.Tag == windupTag ? child : windup;
            laser = child.Tag == laserTag ? child : laser;
        }
        ai.StartRoutine(Fire(ai, windup, laser));
    }

    IEnumerator Fire(AIComponent ai, SceneObject? windup, SceneObject? laser)
    {
        windup?.SetActive(true);
        Trigger(ai, "Windup");
        yield return Wait.Seconds(windupTime);
        laser?.SetActive(true);
        Trigger(ai, "Special");
    }
}

/// <summary>Charges along the way that it saw at the beginning.</summary>
public sealed class AIRunAtSpecial : AISpecial
{
    public float runSpeed = 8, windupTime = 0.6f;

    public override void Use(AIComponent ai, SceneObject target) => ai.StartRoutine(Run(ai, Towards(ai, target)));

    IEnumerator Run(AIComponent ai, Vector2 direction)
    {
        Trigger(ai, "Windup");
        yield return Wait.Seconds(windupTime);
        Trigger(ai, "Special");
        ai.moveComponent?.vector = direction * runSpeed;
    }
}

public sealed class AIShootSpecial : AISpecial
{
    public string projectileOPTag = "";
    public float projectileSpeed = 5;
    public bool rotateProjectile;

    public override void Use(AIComponent ai, SceneObject target)
    {
        var from = ai.specialPoint.Position2;
        if (Arena.Spawn(projectileOPTag, from)?.Get<Projectile>() is { } shot)
        {
            var direction = (target.Position2 - from).Unit();
            shot.vector = direction * projectileSpeed;
            if (rotateProjectile)
            {
                shot.angle = direction.Angle();
            }
        }
    }
}

public sealed class AISpawnSpecial : AISpecial
{
    public float spawnWinduptime = 0.5f;
    public int numSpawns = 1;

    public override void Use(AIComponent ai, SceneObject target)
    {
        ai.StartRoutine(Spawn(ai.GetInChildren<Spawner>()));
        Trigger(ai, "Special");
    }

    IEnumerator Spawn(Spawner? spawner)
    {
        for (int i = 0; i < numSpawns; i++)
        {
            yield return Wait.Seconds(spawnWinduptime);
            spawner?.Spawn();
        }
    }
}

/// <summary>Blinks, then blows itself up.</summary>
public sealed class AISuicideSpecial : AISpecial
{
    const float Blink = 0.2f;

    public float timeToActivate = 2;

    public override void Use(AIComponent ai, SceneObject target)
    {
        if (ai.Get<Health>() is not { } health)
        {
            Log.Warning($"AI is missing health component: {ai.Object.Name}");
            return;
        }
        ai.StartRoutine(Die(health));
        if (ai.GetInChildren<FlashSprite>() is { } flash)
        {
            ai.StartRoutine(Warn(flash));
        }
    }

    IEnumerator Die(Health health)
    {
        yield return Wait.Seconds(timeToActivate);
        health.AutoKill(true);
    }

    /// <summary>Counts half the time that passes, so that only the death ends it.</summary>
    IEnumerator Warn(FlashSprite flash)
    {
        for (float time = 0; time < timeToActivate - Blink; time += Blink / 2)
        {
            flash.Flash();
            yield return Wait.Seconds(Blink);
        }
    }
}
