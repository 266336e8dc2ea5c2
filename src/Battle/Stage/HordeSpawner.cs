using System.Collections;

namespace AshBastion.Game;

/// <summary>
/// Plays the wave rows of a stage one after another: groups come at their interval until the row's total is reached, and
/// the next row begins when few enough are left. Last rows end a floor.
/// </summary>
public sealed partial class HordeSpawner : Component
{
    public const float MAX_DESPAWN_RADIUS_IN = 20;

    /// <summary>Who is farther from the player is brought back. Each battle begins with this.</summary>
    public float MAX_DESPAWN_RADIUS_OUT = 22;

    public BossSpawner bossSpawner = null!;
    public SceneObject playerTransform = null!;
    public PlayerController playerController = null!;
    public ScreenFlash? screenFlash;

    /// <summary>Template of the coins that mobs drop in one test group.</summary>
    public string CoinTemplate = "PF_GoldXPPickup";

    public float healthMultiplier = 1, eliteHealthMultiplier = 1;
    public float enemyDamageMultiplier = 1, eliteDamageMultiplier = 1;
    public float speedMultiplier = 1, eliteSpeedMultiplier = 1;
    public float spawnRateMulitplier = 1;
    public bool forceEnemyknockbackImmune;

    public ObjectPooler OP = null!;
    public readonly List<int> listMobInSpawner = [];
    public DataSpawn? currentWave;
    public int indexCurrentWave = -1;
    public int monsterSpawnedInWave;
    public float countDownDelayWave, countDownIntervalWave;
    public int totalMobsActive, totalElitessActive;
    public bool isClearedFloor, isPauseSpawn;
    public float currentSpawnRadius = 20;

    readonly List<Coming> coming = [];
    readonly Dictionary<AIComponent, Life> lives = [];

    /// <summary>An enemy whose summon effect is showing.</summary>
    record struct Coming(int Id, float Hp, float Damage, Vector2 At, bool IsElite, SceneObject? Effect, double Due);

    /// <summary>What happens at the death of one pooled enemy. Made once, used for every spawn.</summary>
    sealed class Life
    {
        public int Id, Coins;
        public EnemySkill? LastSkill;
        public Action Mob = null!, Elite = null!, Skill = null!, Gold = null!, Count = null!;
    }

    public int currentNumberMonster => totalMobsActive + totalElitessActive;
    public int countVfxSummon => coming.Count;

    static MapInitializer Map => MapInitializer.instance!;

    public override void OnCreated() => playerController = playerTransform.Get<PlayerController>()!;

    /// <summary>Begins with the first row; a continued run, or one from a checkpoint, with the one that it had reached.</summary>
    public void LoadSpawners(List<DataSpawn> rows)
    {
        OP = ObjectPooler.SharedInstance!;
        listMobInSpawner.Clear();
        indexCurrentWave = RowAt(rows, GameTimer.StartTime) - 1;
        SpawnNextWave();
    }

    /// <summary>The last row that begins at a time or before it.</summary>
    public static int RowAt(List<DataSpawn> rows, float time) => Math.Max(0, rows.FindLastIndex(row => row.timeStart <= time));

    /// <summary>How many floors end before a row.</summary>
    public static int FloorOf(List<DataSpawn> rows, int row) => rows.Take(row).Count(r => r.isLastWave || r.boss > 0);

    public void SpawnNextWave()
    {
        isPauseSpawn = false;
        isClearedFloor = false;
        monsterSpawnedInWave = 0;
        var rows = SelectedMap.Stage!.listDataSpawn;
        if (indexCurrentWave + 1 >= rows.Count)
        {
            currentWave = null;
            Log.Trace("end");
            return;
        }
        var row = currentWave = rows[++indexCurrentWave];
        bool isRestoring = RunSnapshot.IsRestoring, isCleared = isRestoring && SaveSystem.data.run.isCleared;
        if (isRestoring)
        {
            monsterSpawnedInWave = SaveSystem.data.run.fallen;
            isPauseSpawn = isCleared;       // until its end is celebrated once more
        }
        else
        {
            bossSpawner.isOver = false;
            RunSnapshot.KeepSoon();
            PellowTracking.Track_Client_Save_Stage_Process(SaveSystem.data.skills);
        }
        if (row.boss != -1 && !isCleared)
        {
            bossSpawner.SpawnBoss(row, row.timeStart);
        }
        countDownIntervalWave = row.intervalSpawnInWave;
        countDownDelayWave = row.delayStartWave;
        if (row.commingWarning)
        {
            StartRoutine(ComingWarning());
        }
        AnalyticsTracking.Track_Wave_Start(SelectedMap.Stage.stageID, Map.BioFuelCount, indexCurrentWave);
        Protocol_Set.FinishWave(indexCurrentWave);
    }

    /// <summary>Enemies of the running wave that need not come again. Below zero where more are left of the waves before it.</summary>
    public int Fallen => currentWave is { boss: > 0 } ? 0 : monsterSpawnedInWave - currentNumberMonster - countVfxSummon;

    public override void FrameTick()
    {
        SpawnDue();
        if (!Map.gameTimer.IsPlaying || isPauseSpawn || currentWave is not { } row)
        {
            return;
        }
        if (countDownDelayWave > 0)
        {
            countDownDelayWave -= Time.Delta;
            if (countDownDelayWave > 0)
            {
                return;
            }
        }
        float interval = row.intervalSpawnInWave / spawnRateMulitplier;
        if (countDownIntervalWave < interval)
        {
            countDownIntervalWave += Time.Delta;
        }
        if (isClearedFloor)
        {
            return;
        }
        if (monsterSpawnedInWave < row.totalMonster)
        {
            if (countDownIntervalWave >= interval)
            {
                countDownIntervalWave = 0;
                if (row.mob != -1 || row.elite != -1)
                {
                    SpawnGroup(row, row.limitPerInterval);
                }
            }
        }
        else if (CanSpawnNextWave())
        {
            SpawnNextWave();
        }
    }

    public bool CanSpawnNextWave()
    {
        if (currentWave is not { } row || isClearedFloor || monsterSpawnedInWave < row.totalMonster || currentNumberMonster > row.nextWaveLimit)
        {
            return false;
        }
        if (!row.isLastWave)
        {
            AnalyticsTracking.Track_Wave_End("won", SelectedMap.Stage!.stageID, Map.BioFuelCount, indexCurrentWave);
            return true;
        }
        if (row.boss == -1 && currentNumberMonster <= 0 && countVfxSummon <= 0)
        {
            ClearFloor();
        }
        return false;
    }

    public void SpawnGroup(DataSpawn row, int count)
    {
        RebuildZones();
        bool elite = row.elite != -1;
        for (int i = 0; i < count; i++)
        {
            Spawn(elite ? row.elite : row.mob, row.hp, row.damage, GetSpawmPosition(row), elite, true);
        }
        currentSpawnRadius = row.spawnRadius;
    }

    public void Spawn(int id, float hp, float damage, Vector2 point, bool isElite, bool showEffect)
    {
        if (!listMobInSpawner.Contains(id))
        {
            listMobInSpawner.Add(id);
        }
        if (isPauseSpawn)
        {
            if (isElite)
            {
                Log.Trace("can not spawn elites");
            }
            return;
        }
        var player = playerTransform.Position2;
        var at = SelectedMap.Stage!.stageType switch
        {
            MapType.kiln5 => point,
            MapType.vertical => new Vector2(point.X, point.Y + player.Y),
            MapType.square => playerController.ClampInsideAreaLimit(point.X + player.X, point.Y + player.Y),
            _ => point + player,
        };
        monsterSpawnedInWave++;
        if (!showEffect)
        {
            SpawnFromPool(new Coming(id, hp, damage, at, isElite, null, 0));
            return;
        }
        var effect = OP.GetPooledObject("VfxSummon");
        if (effect is not null)
        {
            effect.Position = new Vector3(at, 0);
            effect.SetActive(true);
        }
        coming.Add(new Coming(id, hp, damage, at, isElite, effect, Time.Now + 1));
    }

    void SpawnDue()
    {
        int kept = 0;
        for (int i = 0; i < coming.Count; i++)
        {
            var next = coming[i];
            if (next.Due > Time.Now)
            {
                coming[kept++] = next;
                continue;
            }
            next.Effect.OrNone()?.SetActive(false);
            SpawnFromPool(next);
        }
        coming.RemoveRange(kept, coming.Count - kept);
    }

    void SpawnFromPool(in Coming spawn)
    {
        var records = GameDataManager.enemy!;
        var elite = spawn.IsElite ? FindById(records.listElite, spawn.Id) : null;
        var mob = spawn.IsElite ? null : FindById(records.listMob, spawn.Id);
        if ((elite?.name ?? mob?.name) is not { } name || OP.GetPooledObject(name) is not { } o)
        {
            Log.Once("error", $"No enemy {spawn.Id} to spawn");
            return;
        }
        var (speed, size, knockback, skill, coins) = elite is not null
            ? (elite.speed, elite.size, elite.knockback_multiplier, elite.skillID, elite.gold)
            : (mob!.speed, mob.size, mob.knockback_multiplier, mob.skillID, mob.gold);
        var (timesHealth, timesDamage, timesSpeed) = spawn.IsElite
            ? (eliteHealthMultiplier, eliteDamageMultiplier, eliteSpeedMultiplier)
            : (healthMultiplier, enemyDamageMultiplier, speedMultiplier);
        var mode = GameDataManager.Instance.OrNone()?.playMode;
        var (health, ai) = (o.Get<Health>()!, o.Get<AIComponent>()!);
        if (mode == PlayMode.GoldMine)
        {
            health.maxHP = Math.Max(1, (int)(spawn.Hp * Map.baseAtkGoldMine));
            ai.damageToPlayer = spawn.Damage * Map.baseHpGoldMine;
        }
        else
        {
            health.maxHP = Math.Max(1, (int)MathF.Floor(timesHealth * (spawn.Hp * Map.stageStatsmultiplier)));
            ai.damageToPlayer = (int)(timesDamage * (spawn.Damage * Map.stageAtkMultiplier));
        }
        ai.enemyType = spawn.IsElite ? EnemyType.Elite : EnemyType.Mob;
        ai.maxMoveSpeed = ai.baseMaxMoveSpeed = speed * timesSpeed;
        ai.SetSpeed(ai.maxMoveSpeed);
        ai.acceleration = timesSpeed * ai.baseAcceleration;
        ai.playerPushedMob = mob is not { shoves: true };
        ai.moveComponent!.knockbackForce = knockback;
        ai.moveComponent.knockbackImmune |= forceEnemyknockbackImmune;
        o.Position = new Vector3(spawn.At, 0);
        o.LocalScale = new Vector3(size);

        var life = LifeOf(ai, health);
        (life.Id, life.Coins, life.LastSkill) = (spawn.Id, coins, null);
        ai.enemySkills.Clear();
        ai.thisSpecialTimer = 0;
        ai.maxLimitSkill = 0;
        Give(skill, ai, health, life);
        if (elite is not null)
        {
            Give(elite.skillTwo, ai, health, life);
        }
        if (!spawn.IsElite && Segment.HasMoonlitRules && mode == PlayMode.Normal)
        {
            health.AddSpawnGold(life.Gold);
        }
        health.AddDeadAction(spawn.IsElite ? life.Elite : life.Mob);
        health.counted = life.Count;
        o.SetActive(true);
        if (spawn.IsElite)
        {
            totalElitessActive++;
        }
        else
        {
            totalMobsActive++;
        }
    }

    static void Give(int skillId, AIComponent ai, Health health, Life life)
    {
        if (FindSkill(skillId) is not { } skill)
        {
            return;
        }
        if (skill.atDeath)
        {
            life.LastSkill = skill;
            health.AddSkillAction(life.Skill);
            return;
        }
        ai.enemySkills.Add(skill);
        if (ai.enemyType == EnemyType.Mob)
        {
            ai.thisSpecialTimer = skill.cooldown;
            ai.maxLimitSkill = skill.once ? 1 : 0;
        }
    }

    internal static Mob? FindById(List<Mob> list, int id)
    {
        foreach (var mob in list)
        {
            if (mob.id == id)
            {
                return mob;
            }
        }
        return null;
    }

    internal static Elite? FindById(List<Elite> list, int id)
    {
        foreach (var elite in list)
        {
            if (elite.id == id)
            {
                return elite;
            }
        }
        return null;
    }

    internal static EnemySkill? FindSkill(int id)
    {
        foreach (var skill in GameDataManager.enemy!.listEnemySkill)
        {
            if (skill.id == id)
            {
                return skill;
            }
        }
        return null;
    }

    Life LifeOf(AIComponent ai, Health health) => lives.TryGetValue(ai, out var life) ? life : lives[ai] = NewLife(ai, health);

    Life NewLife(AIComponent ai, Health health)
    {
        var made = new Life();
        made.Skill = () => SkillEnemySummon.Cast(made.LastSkill, ai, playerTransform);
        made.Gold = () => DropGold(health);
        made.Count = () =>
        {
            if (ai.enemyType == EnemyType.Elite)
            {
                totalElitessActive--;
            }
            else
            {
                totalMobsActive--;
            }
        };
        made.Mob = () =>
        {
            Map.DropEquipmentEvo(ai.Position);
            if (made.Coins > 0)
            {
                ScatterGold(ai.Position, made.Coins, 2, 1, 10);
            }
            else
            {
                ai.Get<SpawnFromObjectPool>()?.SpawnExp(made.Id);
            }
        };
        made.Elite = () =>
        {
            Map.eliteKilled++;
            Map.DropEquipmentEvo(ai.Position);
            ai.Get<SpawnFromObjectPool>()?.SpawnSkillChest();
            PellowTracking.Track_Client_Kill_Enemies("elite");
            ScatterGold(ai.Position, made.Coins, 2, 2, 30);
        };
        return made;
    }

    /// <summary>Coins around a place, each worth the amount.</summary>
    public static void ScatterGold(Vector3 at, int count, float spread, int tier, float amount)
    {
        for (int i = 0; i < count; i++)
        {
            if (Templates.Make("PF_GoldXPPickup") is not { } coin)
            {
                return;
            }
            coin.Position = new Vector3(at.XY() + Rng.InsideUnitCircle * spread, 0);
            if (coin.Get<GoldPickup>() is { } pickup)
            {
                pickup.setGold(tier, amount);
                pickup.typePickUp = (CrateType)tier;
            }
            coin.SetActive(true);
        }
    }

    /// <summary>Rolls the coin that a mob leaves in one test group.</summary>
    public void DropGold(Health health)
    {
        if (GameDataManager.rewardInGame?.listMob_drop is not { Count: > 0 } list)
        {
            return;
        }
        int sum = 0;
        foreach (var entry in list)
        {
            sum += entry.weight;
        }
        int draw = Rng.Range(0, sum + 1);
        foreach (var entry in list)
        {
            if (draw >= entry.weight)
            {
                draw -= entry.weight;
                continue;
            }
            if (entry.crateType is CrateType.Coin or CrateType.PileCoin or CrateType.BagCoin && Templates.Make(CoinTemplate) is { } coin)
            {
                coin.Position = health.Position;
                if (coin.Get<GoldPickup>() is { } pickup)
                {
                    pickup.setGold((int)entry.crateType, entry.value);
                    pickup.typePickUp = entry.crateType;
                }
                coin.SetActive(true);
            }
            return;
        }
    }

    /// <summary>Brings an enemy that was left behind back to the other side of the player. True when it acted.</summary>
    public bool DespawnObject(AIComponent enemy)
    {
        if (playerController.isBossSpawning || SelectedMap.Stage!.stageType is MapType.square or MapType.kiln5)
        {
            return false;
        }
        var away = enemy.Position2 - playerTransform.Position2;
        if (away.LengthSquared() <= MAX_DESPAWN_RADIUS_OUT * MAX_DESPAWN_RADIUS_OUT
            || away.Length() <= MAX_DESPAWN_RADIUS_OUT + Unseen(away) - MAX_DESPAWN_RADIUS_IN)
        {
            return false;
        }
        DespawnEnemy(enemy);
        return true;
    }

    /// <summary>How far from the player somebody comes back. A wide window shows more at its sides: there it is farther.</summary>
    static float Unseen(Vector2 way)
    {
        const float Body = 1.5f;
        if (Camera.Main is not { } camera)
        {
            return MAX_DESPAWN_RADIUS_IN;
        }
        var (edge, unit) = (camera.VisibleSize / 2 + new Vector2(Body), way.Unit());
        return Math.Max(MAX_DESPAWN_RADIUS_IN, Math.Min(edge.X / Math.Abs(unit.X), edge.Y / Math.Abs(unit.Y)));
    }

    public void DespawnEnemy(AIComponent enemy)
    {
        if (enemy.isFormationMove)
        {
            enemy.Object.SetActive(false);
            return;
        }
        var player = playerTransform.Position2;
        var side = (enemy.Position2 - player).Unit();
        side = Math.Abs(side.X) > Math.Abs(side.Y) ? new Vector2(-side.X, side.Y) : new Vector2(side.X, -side.Y);
        enemy.Position = new Vector3(player + side * Unseen(side), 0);
    }

    /// <summary>Ends a floor: everything lying about flies to the player, then the gate opens. Without one the next row begins.</summary>
    public void ClearFloor()
    {
        isClearedFloor = true;
        Log.Trace("Cleared floor");
        if (monsterSpawnedInWave > 0)
        {
            GameController.instance.OrNone()?.clearFloorNotice.OrNone()?.Show();
        }
        playerController.CollectAllPickup(() =>
        {
            Log.Trace("Collect all xp");
            NoteCheckPoint();
            this.StartDelayMethod(0.1f, () =>
            {
                if (MapBeginConfigure.Instance.OrNone()?.gate.OrNone() is { } gate)
                {
                    gate.Open();
                }
                else
                {
                    SpawnNextWave();
                }
            });
        });
    }

    /// <summary>Some chapters can be started again where their chests stand.</summary>
    void NoteCheckPoint()
    {
        var stage = SelectedMap.Stage!;
        if (GameDataManager.GameSegmentSetting?.CheckPointChapter == true && GameDataManager.Instance.OrNone()?.playMode == PlayMode.Normal
            && SkillGenerator.Instance.OrNone() is { } skills
            && SaveLoadLocalDataSystem.CheckPointChapterData.Reach(stage, FloorOf(stage.listDataSpawn, indexCurrentWave + 1), playerController.playerXP.level, skills.weaponSelected?.id ?? 0, skills.skillSelecteds))
        {
            playerController.ShowCheckpointReached();
        }
    }

    /// <summary>True while no row follows the running one.</summary>
    public bool CheckIsLastFloor() => indexCurrentWave + 1 >= SelectedMap.Stage!.listDataSpawn.Count;

    public void PauseSpawn() => isPauseSpawn = true;

    /// <summary>For the developer panel: ends the running floor.</summary>
    public void CheatClearOpenDoor()
    {
        var rows = SelectedMap.Stage!.listDataSpawn;
        int row = rows.FindIndex(Math.Max(0, indexCurrentWave), r => r.isLastWave);
        if (row >= 0 && row < rows.Count - 1)
        {
            indexCurrentWave = row;
            currentWave = rows[row];
            AIController.SharedInstance!.KillAll();
            ClearFloor();
        }
    }

    internal IEnumerator ComingWarning()
    {
        AudioManager.Instance.PlaySound(SoundName.Warning_Sign);
        screenFlash.OrNone()?.FlashEffect(16);
        var banner = Map.warning.OrNone()?.Children[1];
        banner?.SetActive(true);
        yield return Wait.Seconds(4.65f);
        banner.OrNone()?.SetActive(false);
    }
}
