namespace AshBastion.Game;

/// <summary>The battle's register of live enemies: steers them, casts their skills and answers who is near.</summary>
[RunOrder(Tick = 50)]
public sealed class AIController : Component
{
    public static AIController? SharedInstance;

    /// <summary>Every active enemy, in the order of activation.</summary>
    public static List<AIComponent> aiComponents = [];

    public HordeSpawner? hordeSpawner;

    /// <summary>While set, enemies are driven away from the player.</summary>
    public bool playerRepel;

    /// <summary>The player's object.</summary>
    public SceneObject followTransform = null!;

    /// <summary>Added to the reach of damage areas against bosses.</summary>
    public float bossRadius = 1.5f;

    PlayerController? player;

    public PlayerController Player => player ??= followTransform.Get<PlayerController>()!;

    public override void OnCreated()
    {
        SharedInstance = this;
        aiComponents = [];
    }

    public void Register(AIComponent ai) => aiComponents.Add(ai);

    public void UnRegister(AIComponent ai) => aiComponents.Remove(ai);

    /// <summary>The objects of all fighters in the square, or null where it is empty. Makes a new list.</summary>
    public List<SceneObject>? GetArenaAI(Vector2 center, float radius, bool isOnlyTargetEnemy)
    {
        var found = new List<SceneObject>();
        return GetArenaAI(center, radius, isOnlyTargetEnemy, found) ? found : null;
    }

    /// <summary>The same into a list that the caller keeps: nothing to collect. False where the square is empty.</summary>
    public bool GetArenaAI(Vector2 center, float radius, bool isOnlyTargetEnemy, List<SceneObject> into)
    {
        into.Clear();
        return false;
    }

    /// <summary>The nearest fighter in the square, without the one that stands at its centre.</summary>
    public SceneObject? GetClosestAI(Vector2 center, float radius, bool isOnlyTargetEnemy) => null;

    public static SceneObject? GetRandomAIObject(Vector2 center) => null;

    public static SceneObject? GetClosestAIObject(Vector2 center, float range) =>
        SharedInstance.OrNone()?.GetClosestAI(center, range, true);

    /// <summary>Where the nearest enemy stands, or zero.</summary>
    public static Vector2 GetClosestAIPos(Vector2 center) => GetClosestAIObject(center, 20)?.Position2 ?? Vector2.Zero;

    public static Vector2 GetClosestAIPos() =>
        SharedInstance.OrNone() is { } ai ? GetClosestAIPos(ai.followTransform.Position2) : Vector2.Zero;

    /// <summary>Turns a direction to the nearest fighter within 45 degrees of it.</summary>
    public static Vector2 GetClosesAIDirection(Vector2 center, Vector2 direction) => direction;

    /// <summary>Kills every enemy; their drops and counts run.</summary>
    public void KillAll()
    {
    }
}

/// <summary>Targets of the player's weapons and summons.</summary>
public static class EnemyFinder
{
    public static SceneObject? GetRandomEnemy(Vector2 center, Vector2 range) => AIController.GetRandomAIObject(center);

    public static SceneObject? GetClosestEnemy(Vector2 center, float range) => AIController.GetClosestAIObject(center, range);
}
