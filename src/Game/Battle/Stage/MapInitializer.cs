namespace AshBastion.Game;

/// <summary>Turns the chosen stage into a running battle, and counts what happens in it.</summary>
public sealed partial class MapInitializer : Component
{
    public static MapInitializer? instance;

    /// <summary>Set by the lobby: a gold chest may be placed.</summary>
    public static bool activeChest;

    public HordeSpawner hordeSpawner = null!;
    public BossSpawner bossSpawner = null!;
    public GameTimer gameTimer = null!;

    /// <summary>The banner: first child for a boss, second for a crowd.</summary>
    public SceneObject? warning;
    public string goldChestTemplates = "GoldChest";

    public int enemyKilled;
    public float stageStatsmultiplier = 1, stageAtkMultiplier = 1;
    public int eliteKilled, bossKilled, numberDesignDrop, numberEquipmentDrop, numberGadGetDrop;
    public int numberBomb, numberMagnet, numberHeart, numberEquipmentDropTalent;
    public float baseAtkGoldMine, baseHpGoldMine;
    public bool isShowNewSkill;
    int bioFuelCount;

    public int EnemyKilled { get => enemyKilled; set => enemyKilled = value; }

    /// <summary>Gems that lie on this floor.</summary>
    public int BioFuelCount { get => bioFuelCount; set => bioFuelCount = Math.Max(0, value); }

    public GameTimer GameTimer => gameTimer;

    public override void OnCreated()
    {
        if (instance == null)
        {
            instance = this;
        }
    }

    public void LoadGoldChest()
    {
    }

    public void DropEquipmentEvo(Vector3 position)
    {
    }
}
