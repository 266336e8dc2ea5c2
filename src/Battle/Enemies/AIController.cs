using System.Collections;

namespace AshBastion.Game;

/// <summary>The battle's register of live enemies: steers them, casts their skills and answers who is near.</summary>
[RunOrder(Created = -80, Tick = 50)]
public sealed class AIController : Component
{
    const float CircleArena = 17, CircleFence = 18;     // where bosses and the player end
    const float CaughtAt = 1.7f;
    const float Margin = 1;         // whoever is steered keeps so far off an arena's edges
    const float MobMargin = 0.8f;   // and small ones, who reach less far: they must touch who stands in a corner
    const float BossReach = 2.2f;   // at this distance he hurts by touch
    const float Repulsion = 5;      // times their acceleration, away from a protected player
    const float BiteReach = 1.5f, BiteEvery = 0.8f;
    const float Field = 5000;       // how far from the middle of the quadtree somebody is found

    public static AIController? SharedInstance { get; private set; }

    static AIController()
    {
        World.SceneEnded += () =>
        {
            // One enemy left in them would hold the whole battle.
            SharedInstance = null;
            around.Clear();
            touched.Clear();
        };
    }

    /// <summary>Every active enemy, in the order of activation.</summary>
    public static List<AIComponent> aiComponents { get; private set; } = [];

    static readonly List<int> ids = [];
    static readonly List<SceneObject> around = [];
    static readonly List<Collider> touched = [];

    /// <summary>Enemies in one cell of the quadtree.</summary>
    public int maxNumberOfNodes = 8;

    /// <summary>The enemies of this step by their number in the quadtree. Who has fallen since it began is found no more.</summary>
    public readonly List<AIComponent> points = [];
    public int totalTemplatesCount => points.Count;
    public QuadTree<Point> quadTree = null!;
    readonly List<Point> spots = [];
    readonly Rectangle search = new(0, 0, 1);

    public HordeSpawner? hordeSpawner;

    /// <summary>While set, enemies are driven away from the player.</summary>
    public bool playerRepel;

    /// <summary>The player's object.</summary>
    public SceneObject followTransform = null!;

    /// <summary>How near mobs and player push each other.</summary>
    public float flockDistance = 0.9f;

    /// <summary>Added to the reach of damage areas against bosses.</summary>
    public float bossRadius = 1.5f;

    PlayerController? player;
    int shownKills = -1;
    int registered;
    Vector2 stride;     // the player's, as far as nobody has held it up

    public PlayerController Player => player ??= followTransform.Get<PlayerController>()!;

    public override void OnCreated()
    {
        SharedInstance = this;
        aiComponents = [];
        quadTree = new QuadTree<Point>(new Rectangle(0, 0, Field), maxNumberOfNodes);
    }

    public void Register(AIComponent ai)
    {
        aiComponents.Add(ai);
        // The golden ratio spreads any number of followers evenly, and neighbours far apart.
        float share = ++registered * 0.618034f % 1;
        ai.agent?.Lane = ai.enemyType == EnemyType.Boss ? 0 : share * 2 - 1;
    }

    public void UnRegister(AIComponent ai) => aiComponents.Remove(ai);

    // ---- who is near ----

    public void InsertEnemy(AIComponent ai)
    {
        if (totalTemplatesCount == spots.Count)
        {
            spots.Add(new Point(0, 0, 0.5f, totalTemplatesCount));
        }
        var spot = spots[totalTemplatesCount];
        var at = ai.Object.Position2;
        (spot.rect.x, spot.rect.y) = (at.X, at.Y);
        points.Add(ai);
        quadTree.Insert(spot);
    }

    /// <summary>The objects of all fighters in the square, in a list that the caller keeps. False where it is empty.</summary>
    public bool GetArenaAI(Vector2 center, float radius, bool isOnlyTargetEnemy, List<SceneObject> into)
    {
        into.Clear();
        Query(center, radius);
        foreach (int id in ids)
        {
            var o = points[id].Object;
            if (o.ActiveInHierarchy && (!isOnlyTargetEnemy || o.Tag.Contains("Enemy")))
            {
                into.Add(o);
            }
        }
        return ids.Count > 0;
    }

    void Query(Vector2 center, float radius)
    {
        ids.Clear();
        (search.x, search.y, search.radius) = (center.X, center.Y, radius);
        quadTree.Query(search, ids);
    }

    /// <summary>The nearest fighter in the square, without the one that stands at its centre.</summary>
    public SceneObject? GetClosestAI(Vector2 center, float radius, bool isOnlyTargetEnemy)
    {
        Query(center, radius);
        SceneObject? best = null;
        float nearest = float.MaxValue;
        foreach (int id in ids)
        {
            var o = points[id].Object;
            float squared = (o.Position2 - center).LengthSquared();
            if (o.ActiveInHierarchy && squared >= 0.1f && squared < nearest && (!isOnlyTargetEnemy || o.Tag.Contains("Enemy")))
            {
                (best, nearest) = (o, squared);
            }
        }
        return best;
    }

    public static SceneObject? GetRandomAIObject(Vector2 center) =>
        SharedInstance.OrNone() is { } ai && ai.GetArenaAI(center, 15, true, around) && around.Count > 0
            ? around[Rng.Range(0, around.Count)]
            : null;

    public static SceneObject? GetClosestAIObject(Vector2 center, float range) =>
        SharedInstance.OrNone()?.GetClosestAI(center, range, true);

    /// <summary>Where the nearest enemy stands, or zero.</summary>
    public static Vector2 GetClosestAIPos(Vector2 center) => GetClosestAIObject(center, 20)?.Position2 ?? Vector2.Zero;

    /// <summary>Turns a direction to the nearest fighter within 45 degrees of it.</summary>
    public static Vector2 GetClosesAIDirection(Vector2 center, Vector2 direction)
    {
        if (SharedInstance.OrNone() is not { } ai || !ai.GetArenaAI(center, 10, false, around))
        {
            return direction;
        }
        float nearest = float.MaxValue;
        var best = direction;
        foreach (var o in around)
        {
            var offset = o.Position2 - center;
            if (offset.LengthSquared() < nearest && Vec.Between(offset, direction) <= 45)
            {
                (best, nearest) = (offset.Unit(), offset.LengthSquared());
            }
        }
        return best;
    }

    /// <summary>Kills every enemy; their drops and counts run.</summary>
    public void KillAll()
    {
        Kill("Enemy");
        Kill(Tags.Boss);

        static void Kill(string tag)
        {
            foreach (var o in Find.AllWithTag(tag))
            {
                o.Get<Health>()?.AutoKill(true);
            }
        }
    }

    /// <summary>They fall one ring after the other, from a place outward; whoever is left or comes late falls with the last.</summary>
    public IEnumerator KillOutward(Vector2 from, float seconds)
    {
        const float Farthest = 20; // units: the corners of what one sees
        for (float t = 0; t < seconds; t += Time.Delta)
        {
            float reach = Farthest * t / seconds;
            foreach (var o in Find.AllWithTag(Tags.Enemy))
            {
                if ((o.Position2 - from).LengthSquared() < reach * reach)
                {
                    o.Get<Health>()?.AutoKill(true);
                }
            }
            yield return null;
        }
        KillAll();
    }

    // ---- steering ----

    public override void PhysicsTick()
    {
        quadTree.ClearAllNodes();
        points.Clear();
        Crowd.Goal = followTransform.Position2;
        stride = Player.Velocity * Time.Step;
        // Open ground has no end: who runs straight on is so far away after seven minutes.
        (quadTree.boundry.x, quadTree.boundry.y) = (MathF.Round(Crowd.Goal.X / Field) * Field, MathF.Round(Crowd.Goal.Y / Field) * Field);
        for (int i = 0; i < aiComponents.Count; i++)
        {
            var ai = aiComponents[i];
            if (ai.moveComponent is not { } mover)
            {
                InsertEnemy(ai);
                continue;
            }
            if (!ai.Object.ActiveInHierarchy)
            {
                continue;
            }
            if (ai.frozen)
            {
                mover.vector = Vector2.Zero;
                mover.manualMove = true;
                HoldAgent(ai, true);
                continue;
            }
            if (hordeSpawner.OrNone() is { } spawner && spawner.DespawnObject(ai))
            {
                continue;
            }
            if (!Player.isBossSpawning)
            {
                ClampToLimits(ai, 0); // a lane has walls at its sides
            }
            InsertEnemy(ai);
            HoldAgent(ai, ai.IsAloft);
            var way = ai.isFormationMove ? ai.formationDirection : Crowd.Goal - ai.Position2;
            if (playerRepel && !ai.IsAloft) // who jumps comes down where he stood
            {
                Repel(ai, mover, ai.Position2 - Crowd.Goal);
            }
            else if (ai.enemySkills.Count > 0)
            {
                SteerSkilled(ai, mover, way);
            }
            else
            {
                Steer(ai, mover, way);
            }
        }
    }

    /// <summary>Shows the kills also while time stands still: the last one may have come in the picture in which the pause began.</summary>
    public override void FrameTick()
    {
        int kills = MapInitializer.instance.OrNone()?.enemyKilled ?? 0;
        if (kills != shownKills && GameController.instance.OrNone()?.killedEnemyTxt.OrNone() is { } label)
        {
            shownKills = kills;
            label.Text = UtilityGame.ConvertKMT(kills);
        }
    }

    /// <summary>Tells the crowd whether it may push this body, and that something else moves it.</summary>
    static void HoldAgent(AIComponent ai, bool held)
    {
        if (ai.agent is { } agent)
        {
            agent.Held = held;
            agent.Walks = false;
        }
    }

    /// <summary>Moves the body itself, so that the edge holds it.</summary>
    void Repel(AIComponent ai, MoveComponent2D mover, Vector2 away)
    {
        mover.manualMove = false;
        mover.vector = mover._vector + away.Unit() * (Repulsion * ai.acceleration * Time.Step);
        ai.Position2 = mover.NextStep;
        // Where he may stand before and afterwards, or he would leap.
        if (IsRectangle && ai.enemySkills.Count == 0)
        {
            ClampToLimits(ai, PlainMargin(ai));
        }
        else
        {
            KeepInArena(ai);
        }
    }

    /// <summary>Black holes move a body themselves.</summary>
    static bool IsHeld(AIComponent ai, MoveComponent2D mover)
    {
        if (ai.enemyType == EnemyType.Boss || mover.thisBlackhole == null && mover.shieldBlackHole == null)
        {
            return false;
        }
        mover.manualMove = true;
        mover.vector = Vector2.Zero;
        HoldAgent(ai, true);
        return true;
    }

    /// <summary>A push runs out before the enemy walks again.</summary>
    static bool IsPushed(MoveComponent2D mover)
    {
        if (mover is not { timeKnockback: > 0, knockbackForce: > 0 })
        {
            return false;
        }
        mover.manualMove = true;
        mover.timeKnockback -= Time.Step;
        mover.vector = mover._vector * (1 - 2 * Time.Step / mover.timeBefore); // as stored: a slow would eat the push in a few steps
        return true;
    }

    /// <summary>Gives the body to the crowd, which leads it to the player.</summary>
    static void WalkWithCrowd(AIComponent ai, MoveComponent2D mover, NavAgent agent)
    {
        mover.manualMove = false;
        agent.Speed = ai.maxMoveSpeed * mover.SpeedLeft;
        agent.Walks = true;
    }

    void Steer(AIComponent ai, MoveComponent2D mover, Vector2 way)
    {
        if (ai.IsLed)
        {
            mover.manualMove = true;
            mover.vector = ai.directionSkill.Unit() * ai.maxMoveSpeed;
            KeepInArena(ai);
            return;
        }
        if (IsHeld(ai, mover) || IsPushed(mover))
        {
            return;
        }
        mover.vector = way.Unit() * ai.maxMoveSpeed;
        if (!ai.playerPushedMob && way.Length() < flockDistance + 0.8f || ai.enemyType != EnemyType.Mob && way.LengthSquared() < 4)
        {
            ShovePlayer(ai, mover);
        }
        if (Player.isBossSpawning && IsRectangle)
        {
            ClampToLimits(ai, PlainMargin(ai));
        }
        if (ai.isFormationMove || ai.agent is not { } agent)
        {
            mover.manualMove = true;
            return;
        }
        WalkWithCrowd(ai, mover, agent);
        Face(ai, agent.Heading, least: 0.1f);
        Bite(ai, way);
    }

    /// <summary>Nobody flickers who looks almost straight up or down.</summary>
    void Face(AIComponent ai, Vector2 way, float least = 0.4f)
    {
        if (Math.Abs(way.X) > least || ai.rotateTowardsPlayer)
        {
            AILookTowards(ai, way);
        }
    }

    /// <summary>Who has come close to the player snaps at him.</summary>
    void Bite(AIComponent ai, Vector2 toPlayer)
    {
        if (ai.enemyType == EnemyType.Mob && toPlayer.LengthSquared() < BiteReach * BiteReach && Time.Now >= ai.nextBite)
        {
            ai.nextBite = Time.Now + BiteEvery;
            ai.animator?.Play("Bite");
            Face(ai, toPlayer);
        }
    }

    /// <summary>Steers bosses, and whoever else has a skill: he goes on casting while a black hole holds him.</summary>
    void SteerSkilled(AIComponent ai, MoveComponent2D mover, Vector2 way)
    {
        mover.manualMove = true;
        bool isHeld = IsHeld(ai, mover), isFree = !isHeld && !ai.IsLed;
        if (isFree && ai.enemyType == EnemyType.Elite && IsPushed(mover))
        {
            return; // mobs with skills and bosses stand firm
        }
        bool withCrowd = isFree && ai is { enemyType: EnemyType.Mob, isFormationMove: false, agent: not null };
        if (ai.IsLed)
        {
            way = ai.directionSkill;
        }
        else if (withCrowd)
        {
            WalkWithCrowd(ai, mover, ai.agent!);
        }
        else if (!ai.isFormationMove)
        {
            var around = ai.agent is { } walker ? Crowd.WayOf(walker) : Crowd.DirectionFrom(ai.Position2);
            way = around == Vector2.Zero ? way : around * way.Length();
        }
        var toPlayer = Player.Position2 - ai.Position2;
        // A large one that has caught him stands before him: he must be able to see himself.
        bool hasCaughtHim = ai.enemyType != EnemyType.Mob && !ai.IsLed && toPlayer.Length() < CaughtAt;
        mover.vector = isHeld || hasCaughtHim ? Vector2.Zero : way.Unit() * ai.maxMoveSpeed;
        if (Shoves(ai, mover.vector, toPlayer))
        {
            ShovePlayer(ai, mover);
        }
        else if (ai is { enemyType: EnemyType.Mob, playerPushedMob: true } && !isHeld && !withCrowd && toPlayer.Length() < flockDistance)
        {
            mover.vector = (-toPlayer).Unit() * PlayerSpeed;
        }
        if (Player.isBossSpawning)
        {
            if (IsRectangle && Bounce(ai, way.Unit()) is { } reflected)
            {
                ai.directionSkill = way = reflected;
            }
            KeepInArena(ai);
        }
        if (ai.connect)
        {
            way = PullTogether(ai);
        }
        if (!ai.IsLed && !ai.isFormationMove && ai.enemyType != EnemyType.Boss)
        {
            Face(ai, toPlayer);
            Bite(ai, toPlayer);
        }
        else if (!ai.dontLookAtPlayer)
        {
            AILookTowards(ai, way);
        }
        if (ai.thisSpecialTimer <= 0)
        {
            PickSkill(ai);
        }
        ai.thisSpecialTimer -= Time.Step;
    }

    /// <summary>Heavy mobs shove the player whenever they touch him, large ones only where they go.</summary>
    bool Shoves(AIComponent ai, Vector2 velocity, Vector2 toPlayer) => ai.enemyType == EnemyType.Mob
        ? !ai.playerPushedMob && toPlayer.Length() < flockDistance + 0.8f
        : toPlayer.Length() < ai.distanceForcePlayer && Vec.Between(velocity, toPlayer) < 30;

    bool IsRectangle => Player.centerCircle == Vector2.Zero;

    float PlayerSpeed => Player.Velocity.Length();

    void ShovePlayer(AIComponent ai, MoveComponent2D mover)
    {
        var at = Player.Position2;
        var away = (at - ai.Position2).Unit();
        var to = at + (away * (1.5f * PlayerSpeed) + mover.vector) * Time.Step;
        if (!Player.CanStandAt(to))
        {
            // A wall behind him: he cannot run through his enemy, but he must be able to slip out along the wall. Two of them hold him up no more than one.
            float against = Math.Max(0, -Vector2.Dot(stride, away));
            stride += away * against;
            to = at + away * against;
        }
        Player.Position = new Vector3(to, 0);
    }

    /// <summary>
    /// How far a boss keeps off the lower edge: he stands inside with his feet. Only who hides down there draws him out, or
    /// nobody could reach him.
    /// </summary>
    float LowerMargin(AIComponent ai, float playerAboveEdge)
    {
        float aside = IsRectangle ? Margin - Math.Min(Player.Position2.X - Player.limitBottomLeftRange.X, Player.limitTopRightRange.X - Player.Position2.X) : 0;
        float reach = MathF.Sqrt(BossReach * BossReach - MathF.Pow(Math.Clamp(aside, 0, Margin), 2));
        return Math.Max(Margin, Math.Min(EnemyMoves.Stature(ai).Y, playerAboveEdge + reach));
    }

    void ClampToLimits(AIComponent ai, float margin)
    {
        var (low, high) = Player.Area;
        if (low == high)
        {
            return; // no limits are set
        }
        var at = ai.Position2;
        float below = ai.enemyType == EnemyType.Boss && margin > 0 ? LowerMargin(ai, Player.Position2.Y - low.Y) : margin;
        var to = new Vector2(
            at.X < low.X + margin ? low.X + margin : Math.Min(at.X, high.X - margin),
            at.Y < low.Y + below ? low.Y + below : Math.Min(at.Y, high.Y - margin));
        if (to != at)
        {
            ai.Position2 = to;
        }
    }

    /// <summary>Of those without skills only the heavy ones leave a way along the walls.</summary>
    static float PlainMargin(AIComponent ai) => ai.playerPushedMob ? 0 : MobMargin;

    void KeepInArena(AIComponent ai)
    {
        if (!Player.isBossSpawning || ai.IsAloft)
        {
            return; // who jumps comes down where he stood
        }
        if (IsRectangle)
        {
            ClampToLimits(ai, ai.enemyType == EnemyType.Mob ? MobMargin : Margin);
            return;
        }
        var fromCentre = ai.Position2 - Player.centerCircle;
        if (fromCentre.Length() > CircleArena)
        {
            fromCentre = fromCentre.Unit() * CircleArena;
            ai.Position2 = Player.centerCircle + fromCentre;
        }
        if (ai.enemyType == EnemyType.Boss)
        {
            float edge = Player.centerCircle.Y - MathF.Sqrt(CircleFence * CircleFence - fromCentre.X * fromCentre.X);
            float lowest = edge + LowerMargin(ai, Player.Position2.Y - edge);
            if (ai.Position2.Y < lowest)
            {
                ai.Position2 = new Vector2(ai.Position2.X, lowest);
            }
        }
    }

    /// <summary>Where somebody may stand who wants to be at a place: from any other the next step throws him back.</summary>
    public Vector2 StandingPlace(AIComponent ai, Vector2 place)
    {
        var here = ai.Position2;
        ai.Position2 = place;
        KeepInArena(ai);
        (place, ai.Position2) = (ai.Position2, here);
        return place;
    }

    /// <summary>Some bosses bounce off the walls of their arena; each remembers its own last wall.</summary>
    Vector2? Bounce(AIComponent ai, Vector2 direction)
    {
        if (!ai.bounces)
        {
            return null;
        }
        var (low, high, at, last) = (Player.limitBottomLeftRange, Player.limitTopRightRange, ai.Position2, ai.lastWall);
        ai.lastWall = at.X >= high.X - Margin && last != ImpactEdgeLimit.Right ? ImpactEdgeLimit.Right
            : at.X <= low.X + Margin && last != ImpactEdgeLimit.Left ? ImpactEdgeLimit.Left
            : at.Y <= low.Y + LowerMargin(ai, Player.Position2.Y - low.Y) && last != ImpactEdgeLimit.Bottom ? ImpactEdgeLimit.Bottom
            : at.Y >= high.Y - Margin && last != ImpactEdgeLimit.Top ? ImpactEdgeLimit.Top
            : ImpactEdgeLimit.None;
        return ai.lastWall switch
        {
            ImpactEdgeLimit.None => null,
            ImpactEdgeLimit.Left or ImpactEdgeLimit.Right => new Vector2(-direction.X, direction.Y),
            _ => new Vector2(direction.X, -direction.Y),
        };
    }

    /// <summary>The two halves of a split boss run into each other and become one.</summary>
    static Vector2 PullTogether(AIComponent ai)
    {
        if (ai.bossMini.OrNone() is not { } mini)
        {
            ai.connect = false;
            ai.Wear("head", true);
            return ai.directionSkill = Vector2.Zero;
        }
        var offset = mini.Position2 - ai.Position2;
        ai.directionSkill = offset;
        if (mini.Get<AIComponent>() is { } other)
        {
            other.directionSkill = -offset;
        }
        if (offset.Length() < 3.6f)
        {
            ai.connect = false;
            ai.bossMini = null;
            mini.SetActive(false);
            ai.Wear("head", true);
            ai.animator?.Play("Walk");
            ai.directionSkill = Vector2.Zero;
        }
        return offset;
    }

    public void AILookTowards(AIComponent ai, Vector2 direction)
    {
        if (ai.rotateTowardsPlayer)
        {
            ai.Object.Rotation = direction.Angle();
            return;
        }
        float x = ai.maxMoveSpeed == 0 ? Player.Position2.X - ai.Position2.X : direction.X;
        var scale = ai.Object.LocalScale;
        if (x < 0 && scale.X > 0 || x > 0 && scale.X < 0)
        {
            ai.Object.LocalScale = new Vector3(-scale.X, scale.Y, 0);
        }
    }

    // ---- skills ----

    void PickSkill(AIComponent ai)
    {
        var skills = ai.enemySkills;
        for (int i = 0; i < skills.Count; i++)
        {
            if (skills[i].once)
            {
                var only = skills[i];
                skills.RemoveAt(i--);
                SkillEnemySummon.Cast(only, ai, followTransform);
            }
        }
        int index = RandomSkillEnemy(skills);
        switch (ai.skillOrder)
        {
            case SkillOrder.Turns when ai.selectSkill < skills.Count:
                index = ai.selectSkill;
                ai.selectSkill = 1 - ai.selectSkill;
                break;
            case SkillOrder.Once when ai.selectSkill < skills.Count:
                index = ai.selectSkill++;
                break;
        }
        for (int i = 0; i < skills.Count; i++)
        {
            if (skills[i].near > 0 && IsPlayerWithin(ai.Position2, skills[i].near))
            {
                index = i;
            }
        }
        if (index >= 0 && skills[index].cooldown != -1)
        {
            ai.thisSpecialTimer = skills[index].cooldown;
            SkillEnemySummon.Cast(skills[index], ai, followTransform);
        }
    }

    /// <summary>Any skill but those that wait until the player is near; -1 where there is none.</summary>
    public static int RandomSkillEnemy(List<EnemySkill> skills)
    {
        int count = 0, choice = -1;
        for (int i = 0; i < skills.Count; i++)
        {
            if (skills[i].near == 0 && Rng.Range(0, ++count) == 0)
            {
                choice = i;
            }
        }
        return choice;
    }

    static bool IsPlayerWithin(Vector2 centre, float radius)
    {
        Physics.OverlapCircle(centre, radius, 1 << Layers.Player, touched);
        foreach (var c in touched)
        {
            if (c.Tag == "Player")
            {
                return true;
            }
        }
        return false;
    }
}

/// <summary>Targets of the player's weapons and summons.</summary>
public static class EnemyFinder
{
    public static SceneObject? GetRandomEnemy(Vector2 center, Vector2 range) => AIController.GetRandomAIObject(center);

    public static SceneObject? GetClosestEnemy(Vector2 center, float range) => AIController.GetClosestAIObject(center, range);
}
