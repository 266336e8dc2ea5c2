namespace AshBastion.Game;

/// <summary>The shell that opens into a black hole wherever it ends.</summary>
public sealed class BlackHoleProjectile : BurstingProjectile
{
    public override void SpawnExplosive()
    {
        if (_projectileRecipe is not { } recipe || Arena.Player is not { playerHealth.isDead: false } player)
        {
            return;
        }
        var gun = player.gun.Kind;
        // All holes strike in tenths of a second. A burst in the same moment would pass over whom another has just struck.
        float seconds = MathF.Floor(recipe.lifeTimeDuration * 10) / 10 + 0.05f;
        if (BlackHole.Place(gun.Hole, Position2, recipe.areaSize, seconds)?.Get<BlackHole>() is { } hole)
        {
            hole.offsetDistance = recipe.areaSize;
            hole.SetValue(recipe, gun.Id, gun.Shields);
        }
    }
}

/// <summary>Draws ordinary enemies into a spiral, and hurts all in its square.</summary>
[RunOrder(Tick = 60)]
public sealed class BlackHole : Component
{
    const float Pull = 5;           // units a second
    const float Chase = 100;        // units a second towards a boss
    const float BurstFactor = 7, BurstTime = 0.1f;

    public float interval;
    public float offsetDistance;    // half the side of its square
    public float damage;
    public int IDForCalculateTotalDamage;

    /// <summary>The bodies that it holds; none while the square is empty.</summary>
    public List<SceneObject>? listGOMove;

    readonly List<SceneObject> around = new(64);
    ProjectileRecipe? _projectileRecipe;
    bool checkReadyPool;            // a shield follows
    float time;

    internal static SceneObject? Place(string tag, Vector2 at, float size, float seconds)
    {
        var o = Arena.Pool?.GetPooledObject(tag);
        if (o is not null)
        {
            o.Position2 = at;
            o.LocalScale = new Vector3(size);
            o.Get<TimeToLive>()?.SetLifeTime(seconds);
            o.SetActive(true);
        }
        return o;
    }

    public void SetValue(ProjectileRecipe projectileRecipe, int idSkill, bool spawnShield)
    {
        _projectileRecipe = projectileRecipe;
        damage = Math.Max(projectileRecipe.damage * projectileRecipe.damageMultiplier, 1);
        IDForCalculateTotalDamage = idSkill;
        checkReadyPool = spawnShield;
        time = interval = projectileRecipe.interval;
    }

    public override void FrameTick()
    {
        if (Time.Delta == 0 || Arena.Enemies is not { } enemies)
        {
            return;
        }
        listGOMove = enemies.GetArenaAI(Position2, offsetDistance, false, around) ? around : null;
        for (int i = 0; i < (listGOMove?.Count ?? 0); i++)
        {
            Draw(listGOMove![i]);
        }
        time += Time.Delta;
        if (time < interval)
        {
            return;
        }
        time -= interval;
        Hurt(Position2, offsetDistance, damage, IDForCalculateTotalDamage);
    }

    void Draw(SceneObject o)
    {
        if (!o.IsEnemy() || o.Get<AIComponent>() is not { } ai)
        {
            return;
        }
        if (ai.enemyType == EnemyType.Boss)
        {
            Position2 = Vec.MoveTowards(Position2, o.Position2, Chase * Time.Delta);
            return;
        }
        if (o.Get<MoveComponent2D>() is not { } body)
        {
            return;
        }
        body.SetBlackHole(this);
        if (ReferenceEquals(body.thisBlackhole, this))
        {
            var place = Vec.MoveTowards(o.Position2, Position2, Pull * Time.Delta);
            o.Position2 = Position2 + (place - Position2).Rotated(-Time.Delta * ai.maxMoveSpeed * 100);
        }
    }

    /// <summary>Once to everybody who has not burnt in this step.</summary>
    internal static void Hurt(Vector2 centre, float reach, float damage, int skill)
    {
        using var found = Arena.Around(centre, reach);
        foreach (var o in found)
        {
            if ((o.IsEnemy() || o.Tag == Tags.Fence) && o.Get<Health>() is { isBurning: false } health)
            {
                health.HPBurnChange(-damage);
                Arena.Credit(skill, damage);
            }
        }
    }

    public override void OnDeactivated()
    {
        if (listGOMove is not null)
        {
            foreach (var o in listGOMove)
            {
                if (o.Alive() && o.IsEnemy() && o.Get<MoveComponent2D>() is { } body)
                {
                    body.thisBlackhole = null;
                }
            }
            listGOMove = null;
        }
        if (_projectileRecipe is not { } recipe || !Blasts.MayGoOff)
        {
            return;
        }
        if (Place("BigBangBlackHole", Position2, recipe.areaSize, BurstTime)?.Get<ExplodesBlackHole>() is { } burst)
        {
            burst.offsetDistance = recipe.areaSize;
            burst.damage = damage * BurstFactor;
            burst.IDForCalculateTotalDamage = IDForCalculateTotalDamage;
        }
        if (checkReadyPool
            && Place("ShieldBlackHole", Position2, recipe.areaSize, recipe.lifeTimeDuration)?.Get<ShieldBlackHole>() is { } shield)
        {
            shield.offsetDistance = recipe.areaSize;
        }
    }
}

/// <summary>The end of a black hole: one blow to all in its square.</summary>
public sealed class ExplodesBlackHole : Component
{
    public float damage, offsetDistance;
    public int IDForCalculateTotalDamage;

    public override void OnDeactivated()
    {
        if (damage > 0 && Blasts.MayGoOff)
        {
            BlackHole.Hurt(Position2, offsetDistance, damage, IDForCalculateTotalDamage);
        }
    }
}

/// <summary>Drives enemies out and stops their shots. It acts after the enemies were steered and before they move.</summary>
[RunOrder(Tick = 60)]
public sealed class ShieldBlackHole : Component
{
    public float offsetDistance;

    public override void PhysicsTick()
    {
        using var shots = Arena.Tagged(Tags.EnemyShot);
        foreach (var shot in shots)
        {
            var away = shot.Position2 - Position2;
            if (Math.Abs(away.X) <= offsetDistance && Math.Abs(away.Y) <= offsetDistance && shot.Get<Projectile>() is { hitTag: Tags.Player })
            {
                shot.SetActive(false);
            }
        }
        using var found = Arena.Around(Position2, offsetDistance);
        foreach (var o in found)
        {
            if (!o.IsEnemy() || o.Get<AIComponent>() is not { } ai)
            {
                continue;
            }
            if (ai.enemyType == EnemyType.Boss)
            {
                Object.SetActive(false);
            }
            else if (o.Get<MoveComponent2D>() is { } body)
            {
                body.shieldBlackHole ??= this;
                if (ReferenceEquals(body.shieldBlackHole, this))
                {
                    body.vector = o.Position2 - Position2;
                }
            }
        }
    }
}
