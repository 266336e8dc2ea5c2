namespace AshBastion.Game;

/// <summary>
/// For developers, tests and measurements: single battles without lobby, account or server. A window can show them, and
/// without one they run as fast as the machine can.
/// </summary>
public static class Trial
{
    const float Frame = 1 / 60f;

    public static PlayerController Player => AIController.SharedInstance!.Player;
    public static MapInitializer Map => MapInitializer.instance!;
    public static HordeSpawner Horde => Map.hordeSpawner;

    static int loot;    // how much more a result shows
    static int evolved; // the gun that evolves as soon as the battle begins

    public static bool Won { get; private set; }
    public static bool Lost => GameController.instance.OrNone()?.CurrentState is PlayerDeadState or TransitionState;
    public static bool IsOver => Won || Lost;

    /// <summary>Puts the configuration where the game keeps it, as the start-up does.</summary>
    /// <param name="file">The server's configuration file of a name.</param>
    public static void Configure(Func<string, byte[]> file)
    {
        T Read<T>(string name) => Json.Read<T>(file(name))!;
        GameDataManager.enemy = Read<DataEnemyResponse>("enemy").data.enemy;
        GameDataManager.stages = Read<StageDataResponse>("stage").data.config;
        GameDataManager.stageGoldMine = Read<StageGoldMineDataResponse>("gold_mine").data.config.listStages[0];
        GameDataManager.dailyChallengeConfigData = Read<DailyChallengeConfigResponse>("daily_challenge").data.config;
        GameDataManager.character = Read<CharacterDataResponse>("character").data.c;
        GameDataManager.skill = Read<SkillDataRespond>("skill").data.skill;
        GameDataManager.weaponDatas = Read<WeaponDataResponse>("weapon").weaponDatas.datas;
        GameDataManager.rewardInGame = Read<InGameRewardDataRespond>("reward").data.reward;
        if (!Templates.Has("Managers/GameDataManager"))
        {
            Templates.Add("Managers/GameDataManager", o => o.Add(new GameDataManager()));
        }
        // A single battle belongs to no player's progress: a tutorial would lead elsewhere.
        Templates.Remove("Managers/" + nameof(TutorialManager));
        BattleScene.Add();
    }

    /// <param name="stage">Of a main stage or of a daily challenge; the gold mine has one of its own.</param>
    /// <param name="strength">Times the attack and the hit points of a new player.</param>
    /// <param name="row">The wave row with which it begins.</param>
    /// <param name="health">Times the hit points alone; none is the same as the strength.</param>
    /// <param name="login">Whose equipment and key talents have effects; their plain numbers are the strength's matter.</param>
    /// <param name="gun">In the player's hand, evolved ones too; 0 is the first of all.</param>
    /// <param name="today">A day's challenge, in place of a stage.</param>
    public static void Start(int stage = ChapterId.First, int seed = 1, PlayMode mode = PlayMode.Normal, float strength = 1, int row = 0, float? health = null, LoginData? login = null, int gun = 0, DailyChallengeData? today = null)
    {
        Rng.Seed(seed);
        SaveSystem.data = new SaveData();
        GameDataManager.LoginData = login ?? new LoginData();
        var chosen = Chosen(stage, mode);
        var hub = GameDataManager.Instance!;
        hub.playMode = mode;
        hub.isLoadStageProgress = row > 0;
        if (row > 0)
        {
            SaveSystem.data.stageTimeMilestone = chosen.listDataSpawn[row].timeStart;
            SaveSystem.data.playerMode = mode;
            SaveSystem.data.currentHP_inGame = -1;
            SaveSystem.data.playerLevel = 1;
            SaveSystem.data.countContinue = 2;
        }
        SelectedMap.Stage = chosen;
        if (today is not null)
        {
            NextRun.SetChallenge(today, NextRun.MapOf(today)!);
        }
        var character = GameDataManager.character!.baseStats;
        Loadout.CharacterSelection = character;
        var guns = GameDataManager.weaponDatas!.weapons;
        Loadout.GunSelection = gun == 0 ? guns[0] : guns.Find(w => w.id == gun || w.evoId == gun) ?? throw new ArgumentException($"There is no gun {gun}.");
        evolved = Loadout.GunSelection.evoId == gun ? gun : 0;
        Loadout.skill = GameDataManager.skill;
        Loadout.stats = new StatsHolder();
        Loadout.stats[StatType.BulletDamage].UpdateBaseValue(character.attack * strength);
        Loadout.stats[StatType.MaxHP].UpdateBaseValue(character.hp * (health ?? strength));
        Won = false;
        Scenes.Changed += Begin;
        Scenes.Load(SceneNames.For(mode));
    }

    static Stage Chosen(int stage, PlayMode mode) => mode switch
    {
        PlayMode.GoldMine => GameDataManager.stageGoldMine,
        PlayMode.DailyChallenge => GameDataManager.dailyChallengeConfigData!.dailyChallengeMapConfigs.Find(s => s.stageID == stage),
        _ => GameDataManager.stages!.listStages.Find(s => s.stageID == stage),
    } ?? throw new ArgumentException($"There is no stage {stage}.");

    /// <summary>
    /// Opens a battle in the window: <c>--trial stage=1000001 row=20 strength=3 mode=GoldMine seed=5 gun=1110004 language=German chest checkpoints pilot</c>, all of
    /// them optional. <c>boss=1230004</c> begins with a fight against that boss, <c>health=50</c> lets one look at it for longer.
    /// <c>rules=Difficulty/2500005,MapBuff/2520007</c> plays with the rules of a trial or of a day.
    /// <c>speed=0.2</c> plays it slowly, to look at.
    /// <c>worn=2110000</c> puts on an item with all its powers; <see cref="SkillTrial"/> gives skills.
    /// <c>loot=4</c> puts more things into a result.
    /// <c>show=defeat</c> opens a screen in it, after 1.5 seconds or those of <c>after=5</c>: pause, damage, quit, levelup,
    /// techparts, evolution, defeat, victory, revive, card, gold, roll, five, skills, warning, crowd,
    /// finds, gate, danger, death, back (from it), bossdeath, burst, loading, dark, floor, video (bus, oven, queue).
    /// </summary>
    public static void Open(string[] args)
    {
        string Value(string key, string otherwise) =>
            args.FirstOrDefault(a => a.StartsWith(key + "=", StringComparison.Ordinal))?[(key.Length + 1)..] ?? otherwise;
        LocalizationSystem.language = Enum.Parse<LocalizationSystem.Language>(Value("language", "English"));
        if (args.Contains("pilot"))
        {
            Scenes.Changed += _ => TakeOver();
        }
        loot = int.Parse(Value("loot", "0"));
        if (Value("show", "") is { Length: > 0 } screen)
        {
            Scenes.Changed += _ => Tweens.Call(float.Parse(Value("after", "1.5"), System.Globalization.CultureInfo.InvariantCulture), () => ShowSoon(screen)).SetUnscaled();
        }
        MapInitializer.activeChest = args.Contains("chest");
        GameDataManager.GameSegmentSetting.CheckPointChapter = args.Contains("checkpoints");
        int stage = int.Parse(Value("stage", "1000000")), row = int.Parse(Value("row", "0"));
        var mode = Enum.Parse<PlayMode>(Value("mode", "Normal"));
        if (int.TryParse(Value("boss", ""), out int boss))
        {
            var rows = Chosen(stage, mode).listDataSpawn;
            row = rows.FindLastIndex(r => r.boss > 0);
            rows[row].boss = boss;
        }
        float strength = Number("strength", 1), speed = Number("speed", 1);
        if (speed != 1)
        {
            Scenes.Changed += _ => Tweens.Call(3, () => PauseController.SharedInstance!.SetSpeed(speed)).SetUnscaled();
        }
        if (Value("rules", "") is { Length: > 0 } rules)
        {
            var mods = Array.ConvertAll(rules.Split(','), rule => Resources.Load<DifficultyModifier>(rule) ?? throw new ArgumentException($"There is no rule {rule}."));
            Scenes.Changed += _ =>
            {
                var initializer = Map.Get<DifficultyInitializer>()!;
                initializer.modList.mods = mods;
                initializer.ApplyDifficulty(mods.Length);
            };
        }
        Start(stage, int.Parse(Value("seed", "1")), mode, strength, row, Number("health", strength), Wearing(int.Parse(Value("worn", "0"))), gun: int.Parse(Value("gun", "0")));

        static LoginData Wearing(int item) => item == 0 ? new LoginData() : new LoginData
        {
            equipmentDataResponse = new EquipmentDataResponse
            {
                equipedData = new EquipedData { equipedNecklace = "worn" },
                equipmentDatas = [new EquipmentData { dataId = "worn", equipmentId = item, currentRarity = Rarity.Legend }],
            },
        };

        float Number(string key, float otherwise) =>
            float.TryParse(Value(key, ""), System.Globalization.CultureInfo.InvariantCulture, out float value) ? value : otherwise;
    }

    /// <summary>On a slow machine the battle still stands behind its loading picture.</summary>
    static void ShowSoon(string screen)
    {
        if (GameController.instance.OrNone() is { isComplete: false })
        {
            Tweens.Call(0.2f, () => ShowSoon(screen)).SetUnscaled();
        }
        else
        {
            Show(screen);
        }
    }

    static void Show(string screen)
    {
        var game = GameController.instance!;
        var skills = SkillGenerator.Instance!;
        void Own(int id, int levels, float damage)
        {
            for (int i = 0; i < levels; i++)
            {
                skills.OnConfirmUpdateSkill(skills.GetSkillById(id)!);
            }
            skills.AddSkillDamage(id, damage);
        }
        if (screen is not ("finds" or "gate" or "danger" or "death" or "back" or "bossdeath"))
        {
            Own(1110000, 2, 5200);
            Own(1120006, 4, 3100);
            Own(1120005, 5, 2400);
            Own(1120002, 2, 800);
            Own(1130001, 1, 0);
            Own(1130005, 3, 0);
        }
        if (screen is "defeat" or "victory")
        {
            // There is no server that would pay.
            Tweens.Call(5, () => (screen == "defeat" ? game.endScreenUIC.youDiedPanel.GetInChildren<DefeatPopup>() : (ResultPopup?)game.endScreenUIC.youSurvivedPanel.GetInChildren<VictoryPopup>())!
                .ShowRewardUI(new EndGamePlayDataResponse
                {
                    data = new EndGamePlayData
                    {
                        md5 = "trial",
                        listItemReward =
                        [
                            new BaseRewardData { type = ResourceType.Gold, value = 1250 },
                            new BaseRewardData { type = ResourceType.EXP, value = 60 },
                            new BaseRewardData { type = ResourceType.Design, itemType = EquipmentType.Armor, value = 3 },
                            .. Enumerable.Range(0, loot).Select(i => new BaseRewardData { type = ResourceType.Design, itemType = (EquipmentType)(i % 6), value = i + 1 }),
                        ],
                    },
                })).SetUnscaled();
        }
        switch (screen)
        {
            case "pause": ((CombatState)game.CurrentState!).OnPause(); break;
            case "damage": game.totalDamagePopup.Show(); break;
            case "quit": game.pausePopup._quitGamePopup.Show(); break;
            case "levelup": game.playerXP.LevelUp(); break;
            case "techparts":
                GameDataManager.GadgetEquip = [new Gadget
                {
                    itemID = 2161000, itemType = 1, itemName = "Return Spring", current_rarity = Rarity.Excellent, bonusAtk = 20,
                    itemRelateSkill = [.. GameDataManager.skill!.activeSkills.Select(skill => skill.id)], techPartDescriptions = ["Attack +20", "Catch the Horseshoe and it flies again at once"],
                }];
                game.playerXP.LevelUp();
                break;
            case "evolution":
                var full = skills.skillSelecteds.OfType<ActiveSkill>().First(s => s.currentLevel == 5);
                Own(full.prereqId, 1, 0);
                game.offered = [1110000, full.evoId, 1120002];
                game.playerXP.LevelUp();
                break;
            case "defeat": game.ChangeState<PlayerDeadState>(); break;
            case "victory": game.victoryIsDue = true; break;
            case "revive": game.pauseController.Pause(); game.revivalUI.Show(); break;
            case "card": game.numberRevivalFree = 2; game.pauseController.Pause(); game.revivalSuperMonthlyCardUI.Show(); break;
            case "gold": GameDataManager.GameSegmentSetting.X2GoldChest = true; game.goldRollUI.Open(); break;
            case "five":
                GameDataManager.rewardInGame!.listSkillChestReward.RemoveAll(row => row.rewardItem < 5);
                game.skillRollUI.Open();
                break;
            case "roll": game.skillRollUI.Open(); break;
            case "skills": game.dailyTutorial!.NewSkillStage5(0, 0); break;
            case "warning": Map.warning!.Children[0].SetActive(true); break;
            case "crowd": Map.warning!.Children[1].SetActive(true); break;
            case "danger": Player.playerHealth.HPChange(-0.75f * Player.playerHealth.maxHP); break;
            case "finds":
                string[] finds = ["PF_HPPickup", "PF_Magnet", "PF_MagnetGold", "PF_Bomb", "PF_Mushroom", "PF_Chili", "PF_Design", "PF_GadGet", "PF_ChestEquipment"];
                for (int i = 0; i < finds.Length; i++)
                {
                    var find = Templates.Make(finds[i])!;
                    find.Position2 = Player.Position2 + Vec.FromAngle(40 * i) * 5;
                    find.SetActive(true);
                }
                break;
            case "gate": Horde.CheatClearOpenDoor(); break;
            case "death": Player.playerHealth.AutoKill(true); break;
            case "back":
                game.numberRevival = 1;
                Player.playerHealth.AutoKill(true);
                Tweens.Call(2.5f, () => game.revivalUI.GetInChildren<RevivalUI>()!.Revival(false)).SetUnscaled();
                break;
            case "bossdeath": AIController.aiComponents.Find(ai => ai.enemyType == EnemyType.Boss)?.Get<Health>()?.AutoKill(true); break;
            case "burst":
                Time.Scale = 0.05f; // slowly, to look at
                Arena.Spawn(FlowTemplates.Evolution, Player.Position2);
                break;
            case "loading": game.loadingPanel.Show(); break;
            case "dark": game.evernightPanel!.SetRadius(6); break;
            case "floor": game.clearFloorNotice!.Show(); Player.ShowCheckpointReached(); break;
            case "video": RewardedFilm.Play(() => { }, () => { }); break;
            case "bus" or "oven" or "queue": RewardedFilm.Play(screen, () => { }, () => { }); break;
            default: throw new ArgumentException($"There is no screen \"{screen}\".");
        }
    }

    static void Begin(string scene)
    {
        Scenes.Changed -= Begin;
        NotificationCenter.instance.AddObserver(OnWon, GameTimer.TimeLimitNotification);
        if (SkillGenerator.Instance!.GetSkillById(evolved) is { } evolution)
        {
            SkillGenerator.Instance.OnConfirmUpdateSkill(evolution);
        }
    }

    static void OnWon(object? sender, object? args) => Won = true;

    /// <summary>Lets the pilot play from now on.</summary>
    public static void TakeOver() => Pilot.TakeOver();

    /// <summary>Runs frames until the time is over or the battle is.</summary>
    public static void Run(float seconds)
    {
        for (int i = (int)Math.Round(seconds / Frame); i > 0 && !IsOver; i--)
        {
            World.Frame(Frame);
        }
    }
}
