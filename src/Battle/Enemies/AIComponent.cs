using System.Collections;

namespace AshBastion.Game;

public enum EnemyType
{
    Mob,
    Elite,
    Boss,
}

/// <summary>What makes an object an enemy: it stands in the enemy controller's list while it is active.</summary>
public sealed class AIComponent : Component
{
    const float WidestBody = 0.6f;      // as the player meets it

    public int id;
    public MoveComponent2D? moveComponent;
    public bool isFormationMove;
    public Vector2 formationDirection;

    /// <summary>What it goes back to after a skill. Spawners set both it and the running speed, before the enemy wakes.</summary>
    public float baseMaxMoveSpeed, baseAcceleration;
    public bool rotateTowardsPlayer, dontLookAtPlayer;
    public EnemyAnimator? animator;
    public List<EnemySkill> enemySkills = [];

    /// <summary>Where shots leave.</summary>
    public SceneObject specialPoint = null!;

    /// <summary>A frozen enemy is neither steered nor found.</summary>
    public bool frozen;
    public float damageToPlayer = 1;
    public float maxMoveSpeed, acceleration;
    public float thisSpecialTimer;

    /// <summary>Set by a skill that moves the enemy along a line; zero hands it back to chasing.</summary>
    public Vector2 directionSkill;

    /// <summary>A skill moves it along a line.</summary>
    public bool IsLed => directionSkill.LengthSquared() > 1e-10f;

    public SceneObject? bossMini, parentBoss;
    public bool connect;
    public EnemyType enemyType;
    public SceneObject? arrowAttack, explosion, vfxSkill;
    public NavAgent? agent;
    public int selectSkill;
    public SkillOrder skillOrder;

    /// <summary>Walls of a square arena throw it back.</summary>
    public bool bounces;

    /// <summary>What a boss sounds like, and how high; no two have the same throat.</summary>
    public string voice = "";
    public float pitch = 1;

    /// <summary>Contact radius of a boss.</summary>
    public float radiusObject;
    public int maxLimitSkill, remainLimitSkill;

    /// <summary>The player pushes this mob aside; clear for those that push him.</summary>
    public bool playerPushedMob = true;

    /// <summary>Counts the spawns of this pooled enemy, so that what an earlier one began can tell.</summary>
    public int lifeNumber;

    /// <summary>The steps of its skills, kept for the next time.</summary>
    internal readonly Dictionary<EnemySkill, IEnumerable> casts = [];

    internal double nextBite, nextFlash;

    readonly List<string> missing = [];

    /// <summary>The arena wall off which it bounced last.</summary>
    internal ImpactEdgeLimit lastWall;

    /// <summary>Parts of it that are in the air.</summary>
    internal int thrown;

    /// <summary>Who jumps is over the player's head, however much his picture covers him: he neither touches nor shoves.</summary>
    public bool IsAloft => animator is { figure.Above: > 0.5f };

    /// <summary>At this distance a large one shoves the player. The crowd keeps further off him; did the player too, his touch would never hurt.</summary>
    public float distanceForcePlayer => agent is null || IsAloft ? 0 : (Math.Min(agent.Radius, WidestBody) + 0.25f) * 2 + 0.2f;

    public override void OnCreated()
    {
        agent = Get<NavAgent>();
        moveComponent ??= Get<MoveComponent2D>();
        specialPoint ??= Object;
    }

    /// <summary>Whether it has lost or thrown a part of its body.</summary>
    public bool Lacks(string part) => missing.Contains(part);

    /// <summary>Leaves a part out of its picture, until it is back or the next life begins.</summary>
    public void Wear(string part, bool worn)
    {
        missing.Remove(part);
        if (!worn)
        {
            missing.Add(part);
        }
        animator?.figure.Part(part).Visible = worn;
    }

    public override void OnActivated()
    {
        while (missing.Count > 0)
        {
            Wear(missing[^1], true);
        }
        lifeNumber++;
        thrown = 0;
        selectSkill = 0;
        lastWall = ImpactEdgeLimit.None;
        frozen = false;
        isFormationMove = false;
        directionSkill = formationDirection = Vector2.Zero;
        remainLimitSkill = maxLimitSkill;
        AIController.SharedInstance.OrNone()?.Register(this);
    }

    public override void OnDeactivated()
    {
        AIController.SharedInstance.OrNone()?.UnRegister(this);
    }

    public void SetSpeed(float speed)
    {
        if (agent is not null)
        {
            agent.Speed = speed;
        }
    }
}
