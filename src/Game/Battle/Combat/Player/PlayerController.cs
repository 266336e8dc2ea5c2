namespace AshBastion.Game;

/// <summary>The battle's player: movement, the state machine of the automatic fire, and the way to all its parts.</summary>
public sealed class PlayerController : Component
{
    public Health playerHealth = null!;
    public PlayerXP playerXP = null!;
    public PlayerCollider playerCollider = null!;
    public StatsHolder stats = new();
    public Gun gun = null!;
    public Ammo ammo = null!;
    public BaseStats? loadedCharacter;
    public float movementSpeed = 8;
    public int armor;
    public float moveSpeedMultiplier;
    public Vector3 moveVec;
    public bool faceMouse;
    public BoolToggle disableMove = new(false), disableAction = new(false), disableAnimation = new(false);
    public Vector2 limitBottomLeftRange, limitTopRightRange;
    public bool isBossSpawning;
    public Vector2 centerCircle;
    public bool isImmortal;
    public Vector3 lastDirection = new(1, 0, 0);
    public SceneObject pickupRange = null!;
    public SceneObject shield = null!;
    public SceneObject arrowToGate = null!;
    public bool bleedOnCrit;
    public readonly float[] passiveUpRate = [1, 1, 1, 1, 1, 1];
    public bool item_tweakDamageOnEnemyMaxHP;
    public float item_damageUpEnemyOnMaxHP;
    public bool item_tweakDamageOnEnemyHP;
    public float item_maxDamageUpEnemyOnHP;
    public int numberBulletBlock;
    public bool immuneBulletDamage;
    public float radiationBuffDamage = 1, radiationBuffRange = 1;
    public readonly EventList onPickup = new();
    public bool stop;
    public MapType stageType;
    public float mushroomBonus = 1;

    public Vector2 PlayerDirection => default;
    public bool IsShowTutorialBox { set { } }
    public bool IsActiveNavMeshObstacle { set { } }

    public void DisableMove() { }
    public void EnableMove() { }
    public void ShowCheckpointReached() { }
    public bool CheckOverLimit(float x, float y) => false;
    public Vector2 ClampInsideAreaLimit(float x, float y) => new(x, y);
    public void OnRevival(float hpRevive) { }
    public void ShowVFXMagnet() { }
    public void PickUpAllXp(Action? onComplete) { }
    public void CollectAllPickup(Action? onComplete) { }
    public void StartReduceHealth(float interval, float dameValue) { }
    public void StopReduceHealth() { }
    public void ActiveMushroom() { }
    public void PlayWalkAnim() { }
}
