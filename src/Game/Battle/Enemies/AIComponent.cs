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
    public int id;
    public MoveComponent2D? moveComponent;
    public bool isFormationMove;
    public Vector2 formationDirection;
    public float baseMaxMoveSpeed, baseAcceleration;
    public bool rotateTowardsPlayer, dontLookAtPlayer;
    public EnemyAnimator? animator;
    public List<EnemySkill> enemySkills = [];

    /// <summary>Where shots leave.</summary>
    public SceneObject? specialPoint;

    /// <summary>A frozen enemy is neither steered nor found.</summary>
    public bool frozen;
    public float damageToPlayer = 1;
    public float maxMoveSpeed, acceleration;
    public float thisSpecialTimer;

    /// <summary>Set by a skill that moves the enemy along a line; zero hands it back to chasing.</summary>
    public Vector2 directionSkill;
    public SceneObject? bossMini, parentBoss;
    public bool connect;
    public EnemyType enemyType;
    public SceneObject? arrowAttack, explosion, vfxSkill;
    public NavAgent? agent;
    public int selectSkill;

    /// <summary>Contact radius of a boss.</summary>
    public float radiusObject;
    public int maxLimitSkill, remainLimitSkill;
    public bool playerPushedMob = true;
}
