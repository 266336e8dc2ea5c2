using System.Collections;

namespace AshBastion.Game;

/// <summary>
/// Brings in the bosses of a wave row: warning, fence, everything else dies, boss music. When the last of them is dead the
/// floor is cleared, or the stage is won.
/// </summary>
public sealed class BossSpawner : Component
{
    /// <summary>Where the bosses are brought in.</summary>
    public static Vector3 posSpawn { get; private set; }

    public HordeSpawner hordeSpawner = null!;
    public SceneObject playerTransform = null!;
    public string arenaMonsterTemplate = "ArenaBoss";
    public ScreenFlash? damageScreenFlash;
    public float healthMultiplier = 1, cooldownRate = 1;
    public int enemyDamage = 1;
    public int numberBoss = 1;
    public ObjectPooler OP = null!;

    /// <summary>Templates of what bosses leave.</summary>
    public string MeatTemplate = "PF_HPPickup", DesignTemplates = "PF_Design", ChestEquipmentTemplates = "PF_ChestEquipment", GadGetTemplates = "PF_GadGet";
    public int countBossDeath;
    public ArenaBoss? arenaBoss;

    /// <summary>The running wave's boss has fallen.</summary>
    public bool isOver;

    readonly List<Health> fighting = [];
    List<float> weakened = [];      // the shares of their hit points with which the next ones come; none: all

    /// <summary>The share that is left of each one's hit points. The dead stand last.</summary>
    public List<float> HealthLeft => [.. Enumerable.Range(0, numberBoss).Select(ShareOf).OrderDescending()];

    float ShareOf(int boss) => boss < fighting.Count ? fighting[boss].HP / Math.Max(1, fighting[boss].maxHP) : boss < weakened.Count ? weakened[boss] : 1;

    static MapInitializer Map => MapInitializer.instance!;
    PlayerController Player => hordeSpawner.playerController;
    static PlayMode Mode => GameDataManager.Instance.OrNone()?.playMode ?? PlayMode.Normal;

    public void LoadSpawners(List<DataSpawn> rows) => OP = ObjectPooler.SharedInstance!;

    public void SpawnBoss(DataSpawn row, float time) => StartRoutine(WaitToSpawnCR(row));

    IEnumerator WaitToSpawnCR(DataSpawn row)
    {
        weakened = RunSnapshot.IsRestoring ? SaveSystem.data.run.bossesLeft : [];
        yield return Warn();

        if (GameDataManager.enemy!.listBoss.FindLast(b => b.id == row.boss) is not { } record)
        {
            Log.Error($"There is no boss {row.boss}; the wave goes on without it");
            EndFight(null);
            yield break;
        }
        GameController.instance.OrNone()?.hpBoss.OrNone()?.Get<BossFace>()?.Show(record.id);
        var type = SelectedMap.Stage!.stageType;
        posSpawn = PlaceIn(type, playerTransform.Position2);
        CameraMap.instance.OrNone()?.Expected = posSpawn.XY();
        if (type == MapType.square)
        {
            Player.IsActiveNavMeshObstacle = false;
        }
        var frame = ShowAtPlace("FrameBoss");
        if (type is MapType.open or MapType.vertical)
        {
            AnnounceFence(row, record, type);
        }
        Map.gameTimer.Stop();
        TimerUI.nameBoss = record.name;
        AIController.SharedInstance!.KillAll();
        yield return Wait.Seconds(3);

        AudioManager.Instance.PlayMusic(SoundName.Boss_BGM);
        AudioManager.Instance.FadeInMusic(0.5f);
        RaiseFence(type);
        frame.OrNone()?.SetActive(false);
        CameraMap.instance.OrNone()?.Expected = null;
        ShowHpBoss();
        int health = HealthOf(row), coming = 0;
        Bar?.SetMax(0);
        for (int i = 0; i < numberBoss; i++)
        {
            // All of them at once: the bar must not rise again with each one who comes.
            Bar?.AddMaxValue(health);
            Bar?.SetValue(health * ShareOf(i), i);
            coming += i == 0 || ShareOf(i) > 0 ? 1 : 0;
        }
        countBossDeath = numberBoss - coming;       // they had fallen before the fight was broken off; he who comes may fall at once
        for (int i = 0; i < coming; i++)
        {
            if (Prepare(row, record, i, health) is { } boss)
            {
                yield return Enter(boss, record, i);
            }
        }
    }

    IEnumerator Warn()
    {
        var audio = AudioManager.Instance;
        audio.FadeOutMusic(1);
        audio.PrepareMusic(SoundName.Boss_BGM);
        audio.PlaySound(SoundName.Warning_Sign);
        hordeSpawner.PauseSpawn();
        var banner = Map.warning.OrNone()?.Children[0];
        banner?.SetActive(true);
        damageScreenFlash.OrNone()?.FlashEffect(16);
        yield return Wait.Seconds(1.5f);
        banner.OrNone()?.SetActive(false);
    }

    static Vector3 PlaceIn(MapType type, Vector2 player) => type switch
    {
        MapType.vertical => new Vector3(0, player.Y + 8, 0),
        MapType.open => new Vector3(player.X, player.Y + 8, 0),
        _ => Vector3.Zero,
    };

    SceneObject? ShowAtPlace(string template)
    {
        var shown = OP.GetPooledObject(template);
        if (shown is not null)
        {
            shown.Position = posSpawn;
            shown.SetActive(true);
        }
        return shown;
    }

    /// <summary>Where there are no walls, marks show first where the fence will stand.</summary>
    void AnnounceFence(DataSpawn row, Boss record, MapType type)
    {
        if (ShowAtPlace(arenaMonsterTemplate) is not { } fence)
        {
            return;
        }
        arenaBoss = fence.Get<ArenaBoss>()!;
        arenaBoss.UpdateFenceDamage(row.damage);
        if (type == MapType.vertical)
        {
            arenaBoss.SpawnArenaVerticalByRange();
        }
        else if (record.fence)
        {
            Player.centerCircle = posSpawn.XY();
            arenaBoss.SpawnCircleRange(150, 18.5f);
        }
        else
        {
            Player.centerCircle = Vector2.Zero;
            arenaBoss.SpawnArenaByRange();
        }
    }

    void RaiseFence(MapType type)
    {
        if (arenaBoss.OrNone() is not { } arena)
        {
            return;
        }
        if (type == MapType.vertical)
        {
            arena.SpawnVerticalFence();
        }
        else if (Player.centerCircle == Vector2.Zero)
        {
            arena.SpawnSquareFence();
        }
        else
        {
            arena.SpawnCircleFence();
        }
    }

    /// <summary>He drops from above, and the ground shakes.</summary>
    IEnumerator Enter(SceneObject boss, Boss record, int index)
    {
        boss.SetActive(true);
        TakeOff(boss.Get<Health>()!);
        var ai = boss.Get<AIComponent>()!;
        EnemyMoves.Cry(ai, SoundName.Boss_Rage);
        if (numberBoss > 1)
        {
            ai.agent?.Lane = 2f * index / (numberBoss - 1) - 1; // from both sides, not as one
        }
        var effect = Arena.Spawn("Appear", EnemyMoves.Ground(ai));
        ai.animator?.Play("Idle");
        ai.animator?.Play("Drop");
        yield return Wait.Seconds(FigureRenderer.DropTime);

        Arena.Spawn("Burrow", EnemyMoves.Ground(ai));
        CameraShaker.Instance.Explosion2D(0.22f, 0.3f, 0.4f);
        yield return Wait.Seconds(0.5f - FigureRenderer.DropTime);

        ai.animator?.Play("Walk");
        effect.OrNone()?.SetActive(false);
        ai.maxMoveSpeed = record.speed;
        ai.agent?.Enabled = true;
        Open(ai, record);
    }

    /// <summary>A fight that was broken off goes on with what was left of him.</summary>
    void TakeOff(Health health)
    {
        float share = ShareOf(fighting.Count);
        fighting.Add(health);
        if (share < 1)
        {
            health.HP = MathF.Max(1, health.maxHP * share);
            health.onHealthChange.Invoke(health.HP);
        }
    }

    int HealthOf(DataSpawn row) => Math.Max(1, Mode == PlayMode.GoldMine
        ? (int)(Map.baseAtkGoldMine * row.hp * healthMultiplier)
        : (int)MathF.Floor(row.hp * Map.stageStatsmultiplier * healthMultiplier));

    /// <summary>Places one boss and gives it the row's strength.</summary>
    SceneObject? Prepare(DataSpawn row, Boss record, int index, int hitPoints)
    {
        if (OP.GetPooledObject(record.asset) is not { } boss)
        {
            Log.Error($"No template for the boss {record.asset}");
            OnBossDeath(record, null);
            return null;
        }
        boss.LocalScale = new Vector3(record.size, record.size, 0);
        boss.Position = posSpawn + new Vector3(5 * index - 2.5f * (numberBoss - 1), 0, 0);
        bool goldMine = Mode == PlayMode.GoldMine;
        var health = boss.Get<Health>()!;
        health.maxHP = hitPoints;
        void Changed(float hp) => ChangeHealthBoss(hp, index);
        // Kept apart from the actions that a deactivation clears: a boss may burrow and come back.
        void Died()
        {
            health.onDeath.Remove(Died);
            health.onHealthChange.Remove(Changed);
            EnemyMoves.Cry(boss.Get<AIComponent>()!, SoundName.Boss_Death);
            Map.DropEquipmentEvo(boss.Position);
            if (numberBoss == 1)
            {
                RewardKillBoss(boss);
            }
            PellowTracking.Track_Client_Kill_Enemies("boss");
            OnBossDeath(record, boss);
        }
        health.onHealthChange.Add(Changed);
        health.onDeath.Add(Died);

        var ai = boss.Get<AIComponent>()!;
        ai.thisSpecialTimer = 2;
        ai.id = record.id;
        (ai.skillOrder, ai.bounces) = (record.order, record.bounces);
        (ai.voice, ai.pitch) = (record.voice ?? "", 0.8f + record.id * 7 % 11 * 0.04f);
        ai.damageToPlayer = goldMine
            ? Map.baseHpGoldMine * row.damage * enemyDamage
            : (int)(row.damage * Map.stageAtkMultiplier * enemyDamage);
        ai.bossMini = ai.parentBoss = null;
        ai.maxMoveSpeed = 0;
        ai.acceleration = ai.baseMaxMoveSpeed = record.speed;
        ai.connect = false;
        ai.enemyType = EnemyType.Boss;
        if (boss.Get<NavAgent>() is { } agent)
        {
            agent.Priority = 20;
            agent.Enabled = false; // nobody pushes him while he arrives
        }
        if (ai.moveComponent is { } mover)
        {
            mover.knockbackForce = record.knockbackResistance;
        }
        ai.enemySkills.Clear();
        foreach (var skill in GameDataManager.enemy!.listEnemySkill)
        {
            if (skill.id == record.skillOne || skill.id == record.skillTwo || skill.id == record.skillThree)
            {
                ai.enemySkills.Add(WithCooldown(skill));
            }
        }
        return boss;
    }

    EnemySkill WithCooldown(EnemySkill skill)
    {
        if (cooldownRate == 1 || skill.cooldown <= 0)
        {
            return skill;
        }
        var own = skill.Clone();
        own.cooldown /= Math.Max(0.1f, cooldownRate);
        return own;
    }

    /// <summary>Some begin with a skill; those whose every move starts the next one would never begin otherwise.</summary>
    void Open(AIComponent ai, Boss record)
    {
        foreach (int id in record.opening)
        {
            SkillEnemySummon.Cast(ai.enemySkills.Find(skill => skill.id == id), ai, playerTransform);
        }
    }

    void OnBossDeath(Boss record, SceneObject? boss)
    {
        if (boss is not null)
        {
            HordeSpawner.ScatterGold(boss.Position, record.gold, 2, 3, 100);
        }
        if (++countBossDeath >= numberBoss)
        {
            EndFight(boss);
        }
    }

    void EndFight(SceneObject? boss)
    {
        isOver = true;
        fighting.Clear();
        weakened = [];
        HideHpBoss();
        TimerUI.nameBoss = "";
        Map.gameTimer.IsPlaying = true;
        Player.IsActiveNavMeshObstacle = true;
        Player.centerCircle = Vector2.Zero;
        arenaBoss.OrNone()?.hideFence(); // it leaves gems, too
        arenaBoss = null;
        var game = GameController.instance.OrNone();
        if (hordeSpawner.CheckIsLastFloor())
        {
            float delay = 2;
            if (Mode == PlayMode.GoldMine)
            {
                delay = 5;
                foreach (var pickup in Find.AllWithTag("Pickup"))
                {
                    if (pickup.Get<Pickup>() is XPPickup or GoldPickup)
                    {
                        pickup.Get<Pickup>()!.OnPickup(Player.pickupRange, true, null);
                    }
                }
            }
            game?.endGame = true;
            StartRoutine(EndGame(delay));
        }
        else
        {
            if (boss is not null)
            {
                BossDropIngameReward(boss, false);
            }
            hordeSpawner.ClearFloor();
        }
        game?.clearFloorNotice.OrNone()?.Show();
        RunSnapshot.KeepSoon();
        AudioManager.Instance.PlayMusic(SoundName.Stage_1_BGM);
    }

    public IEnumerator EndGame(float delay)
    {
        yield return Wait.Seconds(delay);
        this.PostNotification(GameTimer.TimeLimitNotification);
    }

    static UIBar? Bar => GameController.instance.OrNone()?.hpBoss.OrNone()?.GetInChildren<UIBar>(true);

    public void ShowHpBoss() => SwitchBars(true);

    public void HideHpBoss() => SwitchBars(false);

    static void SwitchBars(bool boss)
    {
        var game = GameController.instance.OrNone();
        game?.hpBoss.OrNone()?.SetActive(boss);
        game?.hud.OrNone()?.Get<SharedPlace>()?.Fit();
    }

    public void ChangeHealthBoss(float hp, int index) => Bar?.SetValue(hp, index);

    /// <summary>What a boss leaves on a floor after which others follow.</summary>
    public void BossDropIngameReward(SceneObject boss, bool isEndgame)
    {
        if (isEndgame)
        {
            return;
        }
        if (Drop(MeatTemplate, boss) is { } meat)
        {
            if (meat.Get<HPPickup>() is { } heal)
            {
                heal.amountRate = 0.3f;
            }
            meat.SetActive(true);
        }
        boss.Get<SpawnFromObjectPool>()?.SpawnSkillChest();
    }

    /// <summary>The stage's rewards for a boss.</summary>
    public void RewardKillBoss(SceneObject boss)
    {
        if (Mode is PlayMode.GoldMine or PlayMode.Trials)
        {
            return;
        }
        var stage = SelectedMap.Stage!;
        int designs = stage.dropDesign + (Chance(stage.dropDesignBonus) ? 1 : 0);
        for (int i = 0; i < designs; i++)
        {
            Drop(DesignTemplates, boss)?.SetActive(true);
        }
        int chests = (Chance(stage.dropEquipment1) ? 1 : 0) + (Chance(stage.dropEquipment2) ? 1 : 0);
        for (int i = 0; i < chests; i++)
        {
            Drop(ChestEquipmentTemplates, boss)?.SetActive(true);
        }
        if (Mode == PlayMode.DailyChallenge)
        {
            Drop(GadGetTemplates, boss)?.SetActive(true);
            Map.numberGadGetDrop++;
        }
        Map.bossKilled++;
        Map.numberDesignDrop += designs;
        Map.numberEquipmentDrop += chests;

        static bool Chance(float share) => share != 0 && Rng.Range(0, 100) / 100f < share;
    }

    static SceneObject? Drop(string template, SceneObject boss)
    {
        var o = Templates.Make(template);
        if (o is not null)
        {
            o.Position = new Vector3(boss.Position2 + Rng.InsideUnitCircle * 2, 0);
        }
        return o;
    }
}
