/*
 * Loads the configuration files and puts their contents where the game reads them, mostly in
 * GameDataManager. Loaders maps each step to the method that starts it. Each LoadData method here
 * calls Load with the file's name and a handler; the handler stores the reply and then calls
 * Finish for its step. Load tries the stored copy first, then the server, and turns to TryAgain
 * when both fail. Some handlers read GameDataManager.LoginData, so the login data must be there
 * before.
 */
using Step = AshBastion.Game.TitleScreenController.LOADING_STEP;

namespace AshBastion.Game;

// The configuration files: from this device where they are the server's current ones, otherwise from the server.
public sealed partial class LoadDataController
{
    /// <summary>
    /// Built at the first use of Loaders, as a field initializer could not refer to the instance's
    /// methods.
    /// </summary>
    Dictionary<Step, Action>? loaders;

    /// <summary>All that the lobby waits for, in the order in which it is asked for.</summary>
    Dictionary<Step, Action> Loaders => loaders ??= new()
    {
        [Step.CHARACTER] = LoadDataCharacter,
        [Step.CHARACTER_NINE_MIN] = LoadDataCharacterNineMin,
        [Step.ENEMY] = LoadDataEnemy,
        [Step.STAGE] = LoadDataStage,
        [Step.STAGE_NINE_MIN] = LoadDataStageNineMin,
        [Step.STAGE_NINE_MIN_2] = LoadDataStageNineMin2,
        [Step.PLAYER_ACCOUNT_LEVEL] = LoadDataPlayerAccountLevel,
        [Step.ENERGY] = LoadDataEnergy,
        [Step.EVOLVE] = LoadDataEvolve,
        [Step.IAP] = LoadDataIAP,
        [Step.EQUIPMENT_MERGE_RULE] = LoadDataEquipmentRule,
        [Step.EQUIPMENT_RARITY] = LoadDataEquipmentRarity,
        [Step.BOSS_TASK_IMAGE] = LoadDataBossMainQuest,
        [Step.TIP_TRICK] = LoadDataTipTrick,
        [Step.WEAPON] = LoadDataWeapon,
        [Step.SKILL] = LoadDataSkill,
        [Step.INGAME_REWARD] = LoadDataReward,
        [Step.CAMERAS] = LoadDataCamera,
        [Step.GOLD_MINE] = LoadDataGoldMine,
        [Step.DAILY_CHALLENGE] = LoadDataDailyChallenge,
        [Step.ENERGY_USER] = LoadDataEnergyUserData,
        [Step.EVENTS] = LoadDataEvent,
        [Step.GET_SEGMENT] = OnLoadABTest,
        [Step.CRM] = LoadDataCRM,
    };

    /// <summary>
    /// Gets one file for a step. A stored copy that is absent, unreadable or refused by the handler
    /// leads to a download; a download that fails or is refused leads to TryAgain with the same
    /// step.
    /// </summary>
    void Load<T>(Step step, string name, Action<T> handle) where T : class
    {
        // The name must match an entry in the server's list. A list that is null ends here too.
        if (gameVersionData.configDatas?.Find(file => file.name == name) is not { } entry)
        {
            Log.Error($"The server has no configuration \"{name}\"");
            TryAgain(step);
            return;
        }
        // The md5 is the server's, so a stored text counts only for the current version. The first
        // function yields null when there is none, the second takes the result, the third an
        // error.
        MainThread.Run(() => ConfigurationCache.Find(name, entry.md5) is { } text ? Json.Read<T>(text) : null, stored =>
        {
            // Handle runs only on a stored copy that exists, and its false starts the download.
            // When this counts as null, neither happens.
            if (this != null && (stored is null || !Handle(stored)))
            {
                Download();
            }
        }, error =>
        {
            Log.Error($"The stored configuration \"{name}\" cannot be read: {error.Message}");
            Download();
        });

        void Download()
        {
            // The controller may be gone by the time the stored copy has been tried; then nothing
            // is requested.
            if (this == null)
            {
                return;
            }
            Protocol_Set.Protocol_GetGameConfig_Request<T>(entry, reply =>
            {
                if (!Handle(reply))
                {
                    TryAgain(step);
                }
            }, () => TryAgain(step));
        }

        // Turns an exception in the handler into false, so that an incomplete file, for example
        // one whose data is null, leads to the next attempt and not to a crash. What the handler
        // assigned before the exception stays assigned. Finish therefore belongs at the end of a
        // handler: called earlier, it would report a step whose rest can still fail.
        bool Handle(T reply)
        {
            try
            {
                handle(reply);
                return true;
            }
            catch (Exception e)
            {
                Log.Error($"The configuration \"{name}\" is not complete", e);
                return false;
            }
        }
    }

    public void LoadDataCharacter() => Load<CharacterDataResponse>(Step.CHARACTER, "character", OnLoadCharacterData);

    void OnLoadCharacterData(CharacterDataResponse reply)
    {
        GameDataManager.character = reply.data.c;
        Loadout.CharacterSelection = reply.data.c.baseStats;
        // Reads GameDataManager.character, so it has to come after the assignment above.
        LoadEquipedData();
        Finish(Step.CHARACTER);
    }

    /// <summary>The first battle's values; the lobby counts them anew with everything that is worn.</summary>
    static void LoadEquipedData()
    {
        var own = GameDataManager.character!.baseStats;
        // The order of this list matters: entry 0 is added to health, entry 1 to bullet damage.
        // With fewer than two entries the access throws, and Handle takes the file as incomplete.
        var talents = GameDataManager.LoginData.evolve.bonusStatsData;
        var stats = new StatsHolder();
        stats[StatType.BulletDamage].UpdateBaseValue(own.attack);
        stats[StatType.BulletDamage].UpdateTalentTreeValue(talents[1].value);
        stats[StatType.MaxHP].UpdateBaseValue(own.hp);
        stats[StatType.MaxHP].UpdateTalentTreeValue(talents[0].value);
        Loadout.stats = stats;
    }

    public void LoadDataCharacterNineMin() => Load<CharacterDataResponse>(Step.CHARACTER_NINE_MIN, "character_9min", OnLoadCharacterNineMinData);

    void OnLoadCharacterNineMinData(CharacterDataResponse reply)
    {
        GameDataManager.characterNineMin = reply.data.c;
        Finish(Step.CHARACTER_NINE_MIN);
    }

    /// <summary>
    /// GameStart.WarmUp peeks at the cache under the same name, as it does for "stage" and "skill";
    /// a renamed file has to change in both places.
    /// </summary>
    public void LoadDataEnemy() => Load<DataEnemyResponse>(Step.ENEMY, "enemy", OnLoadDataEnemy);

    void OnLoadDataEnemy(DataEnemyResponse reply)
    {
        GameDataManager.enemy = reply.data.enemy;
        Finish(Step.ENEMY);
    }

    public void LoadDataStage() => Load<StageDataResponse>(Step.STAGE, "stage", OnLoadDataStage);

    void OnLoadDataStage(StageDataResponse reply)
    {
        GameDataManager.stages = reply.data.config;
        // Selects the stage that the login data names. If no stage has that id, the selection
        // stays as it was; if several have it, the last one wins.
        SelectedMap.Stage = reply.data.config.listStages.FindLast(stage => stage.stageID == GameDataManager.LoginData.dataStage.idStageSelect) ?? SelectedMap.Stage;
        Finish(Step.STAGE);
    }

    public void LoadDataStageNineMin() => Load<StageDataResponse>(Step.STAGE_NINE_MIN, "stages_9min", OnLoadDataStageNineMin);

    void OnLoadDataStageNineMin(StageDataResponse reply)
    {
        // Kept apart from the normal stages, and without touching SelectedMap.
        GameDataManager.stagesNineMin = reply.data.config;
        Finish(Step.STAGE_NINE_MIN);
    }

    public void LoadDataStageNineMin2() => Load<StageDataResponse>(Step.STAGE_NINE_MIN_2, "stages_9min_2", OnLoadDataStageNineMin2);

    void OnLoadDataStageNineMin2(StageDataResponse reply)
    {
        GameDataManager.stagesNineMin2 = reply.data.config;
        Finish(Step.STAGE_NINE_MIN_2);
    }

    public void LoadDataPlayerAccountLevel() => Load<PlayerAccountLevelDataResponse>(Step.PLAYER_ACCOUNT_LEVEL, "player_account_level", OnLoadPlayerAccountLevelData);

    void OnLoadPlayerAccountLevelData(PlayerAccountLevelDataResponse reply)
    {
        GameDataManager.playerAccountLevelData = reply.data;
        Finish(Step.PLAYER_ACCOUNT_LEVEL);
    }

    public void LoadDataEnergy() => Load<DataEnergyResponse>(Step.ENERGY, "energy", OnLoadEnergy);

    void OnLoadEnergy(DataEnergyResponse reply)
    {
        GameDataManager.energyConfig = reply.data;
        Finish(Step.ENERGY);
    }

    public void LoadDataEvolve() => Load<DataTalentResponse>(Step.EVOLVE, "evolve", OnLoadTalent);

    void OnLoadTalent(DataTalentResponse reply)
    {
        GameDataManager.evolveTalent = reply.data.config;
        Finish(Step.EVOLVE);
    }

    public void LoadDataIAP() => Load<IAPDataResponse>(Step.IAP, "iap", OnLoadGrowthFunds);

    void OnLoadGrowthFunds(IAPDataResponse reply)
    {
        // Of the whole file only the growth funds are kept.
        GameDataManager.growthFundsData = reply.data.config.growthFundsData;
        // The gold mine and the daily challenge also finish with tracked set to false; the other
        // handlers here leave it at its default.
        Finish(Step.IAP, tracked: false);
    }

    /// <summary>
    /// The name is compared letter for letter with the server's list, so this spelling has to equal
    /// the entry there.
    /// </summary>
    public void LoadDataEquipmentRule() => Load<EquipmentMergeRuleDataResponse>(Step.EQUIPMENT_MERGE_RULE, "equipment_mere_rule", OnLoadMergeRule);

    void OnLoadMergeRule(EquipmentMergeRuleDataResponse reply)
    {
        GameDataManager.equipmentMergeRuleData = reply.data;
        Finish(Step.EQUIPMENT_MERGE_RULE);
    }

    public void LoadDataEquipmentRarity() => Load<BaseEquipmentDataResponse>(Step.EQUIPMENT_RARITY, "equipment_rarity", OnLoadEquipmentRarity);

    void OnLoadEquipmentRarity(BaseEquipmentDataResponse reply)
    {
        GameDataManager.baseEquipmentData = reply.data;
        Finish(Step.EQUIPMENT_RARITY);
    }

    public void LoadDataBossMainQuest() => Load<BossMainQuestRespone>(Step.BOSS_TASK_IMAGE, "main_quest_boss_image", OnLoadBossTaskImageConfig);

    void OnLoadBossTaskImageConfig(BossMainQuestRespone reply)
    {
        GameDataManager.bossTaskConfigList = reply.data.config;
        Finish(Step.BOSS_TASK_IMAGE);
    }

    public void LoadDataTipTrick() => Load<TrickTipRespone>(Step.TIP_TRICK, "tip_and_trick", OnLoadTipTrick);

    void OnLoadTipTrick(TrickTipRespone reply)
    {
        // TrickTipData.instance itself stays the same; only its list is exchanged, so whoever
        // holds the instance sees the new tips.
        TrickTipData.instance.config = reply.data.config;
        Finish(Step.TIP_TRICK);
    }

    public void LoadDataWeapon() => Load<WeaponDataResponse>(Step.WEAPON, "weapon", OnLoadWeapon);

    void OnLoadWeapon(WeaponDataResponse reply)
    {
        GameDataManager.weaponDatas = reply.weaponDatas.datas;
        // This reply carries its content in weaponDatas.datas, not in data as the others do.
        var guns = reply.weaponDatas.datas.weapons;
        var gear = GameDataManager.LoginData.equipmentDataResponse;
        // Two ids are involved: equipedWeapon names an owned item by its dataId, and that item's
        // equipmentId names the gun. If item 7 is worn and its equipmentId is 3, gun 3 is
        // selected.
        var worn = gear.equipmentDatas.Find(item => item.dataId == gear.equipedData.equipedWeapon);
        // With no weapon worn, the first gun of the file is taken, so the order of the file
        // decides the default.
        Loadout.GunSelection = worn is null ? guns[0] : guns.Find(gun => gun.id == worn.equipmentId);
        Finish(Step.WEAPON);
    }

    public void LoadDataSkill() => Load<SkillDataRespond>(Step.SKILL, "skill", OnLoadSkill);

    void OnLoadSkill(SkillDataRespond reply)
    {
        // The lobby's data and the battle's loadout get the same value in one step, so neither
        // lags behind the other.
        GameDataManager.skill = Loadout.skill = reply.data.skill;
        Finish(Step.SKILL);
    }

    public void LoadDataReward() => Load<InGameRewardDataRespond>(Step.INGAME_REWARD, "reward", OnLoadRewardInGame);

    void OnLoadRewardInGame(InGameRewardDataRespond reply)
    {
        GameDataManager.rewardInGame = reply.data.reward;
        Finish(Step.INGAME_REWARD);
    }

    public void LoadDataCamera() => Load<CamerasDataRespond>(Step.CAMERAS, "cameras", OnLoadCamera);

    void OnLoadCamera(CamerasDataRespond reply)
    {
        GameDataManager.cameras = reply.data.cameras;
        Finish(Step.CAMERAS);
    }

    public void LoadDataGoldMine() => Load<StageGoldMineDataResponse>(Step.GOLD_MINE, "gold_mine", OnLoadStageGoldMine);

    void OnLoadStageGoldMine(StageGoldMineDataResponse reply)
    {
        // Only the first stage of the list is used. An empty list throws here, and Handle then
        // counts the file as incomplete.
        GameDataManager.stageGoldMine = reply.data.config.listStages[0];
        Finish(Step.GOLD_MINE, tracked: false);
    }

    public void LoadDataDailyChallenge() => Load<DailyChallengeConfigResponse>(Step.DAILY_CHALLENGE, "daily_challenge", OnLoadStageDailyChallenge);

    void OnLoadStageDailyChallenge(DailyChallengeConfigResponse reply)
    {
        GameDataManager.dailyChallengeConfigData = reply.data.config;
        Finish(Step.DAILY_CHALLENGE, tracked: false);
    }
}
