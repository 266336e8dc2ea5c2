using AshBastion.Server;
using Microsoft.Xna.Framework.Input;
using Xunit;

namespace AshBastion.Game.Tests;

public sealed class BattleTests : BattleTest
{
    [Fact]
    public void A_cleared_floor_leads_through_its_gate_to_the_next()
    {
        Start(strength: 5);
        Assert.True(RunUntil(() => MapBeginConfigure.Instance!.currentFloor == 1));
        Assert.Equal(MapBeginConfigure.Instance!.currentMap!.obstacleTile, Crowd.Walls);
        Assert.Equal(Trial.Horde.currentWave, SelectedMap.Stage!.listDataSpawn[8]);
        Assert.Equal(174, Trial.Map.enemyKilled); // every enemy of the first floor's rows
    }

    /// <summary>An enemy who cannot do what his row says only walks.</summary>
    [Fact]
    public void Enemies_can_do_what_their_rows_say()
    {
        Start();
        Trial.Player.playerHealth.isInvincible.Flip();
        Trial.Horde.PauseSpawn();       // who comes in between may shoot the same
        var pools = ObjectPooler.SharedInstance!;
        pools.AddObject("MiniBoss", "Enemys/MiniBoss", 2, true);
        var enemy = GameDataManager.enemy!;
        var middle = Trial.Player.Position;
        var faults = new List<string>();
        foreach (var skill in enemy.listEnemySkill.Where(skill => skill.way != EnemyWay.None))
        {
            AIController.aiComponents.ToList().ForEach(other => other.Object.SetActive(false));
            Trial.Player.Object.Position = middle;      // beside a wall a shot ends as it leaves
            var caster = Templates.Make("Enemys/Boss_002")!;
            caster.Position2 = Trial.Player.Position2 + new Vector2(5, 0);
            caster.Get<Health>()!.maxHP = 1000;
            caster.SetActive(true);
            var ai = caster.Get<AIComponent>()!;
            ai.enemySkills = [skill];
            if (skill.way >= EnemyWay.WanderAndShoot)       // it starts another one of the same boss
            {
                int[] own = enemy.listBoss.Select(boss => new[] { boss.skillOne, boss.skillTwo, boss.skillThree }).First(ids => ids.Contains(skill.id));
                ai.enemySkills = enemy.listEnemySkill.FindAll(other => own.Contains(other.id));
            }
            var shots = skill.bulletType is { } shot ? pools.GetAllPooledObjects(shot)! : [];
            shots.ForEach(static shot => shot.SetActive(false));
            Log.Written += Listen;
            SkillEnemySummon.Cast(skill, ai, Trial.Player.Object);
            bool hasFired = skill.bulletType is null;
            for (float seconds = 0; seconds < 1 || !hasFired && seconds < 30; seconds += 0.1f)
            {
                Trial.Run(0.1f);
                hasFired = hasFired || shots.Exists(static shot => shot.ActiveInHierarchy);
            }
            Log.Written -= Listen;
            if (!hasFired)
            {
                faults.Add($"{skill.id}, {skill.way}: no {skill.bulletType}");
            }
            if (shots.Exists(static o => o.ActiveInHierarchy && o.Get<Projectile>() is { looksAhead: true } shot && Vec.Between(o.Right, shot.vector) > 1))
            {
                faults.Add($"{skill.id}, {skill.way}: {skill.bulletType} does not look where it flies");
            }

            void Listen(string level, string text)
            {
                if (level is "warning" or "error")
                {
                    faults.Add($"{skill.way}: {text}");
                }
            }
        }
        Assert.Empty(faults);
    }

    /// <summary>A card makes its letters smaller until they fit.</summary>
    [Fact]
    public void Every_level_of_a_skill_can_be_read_on_its_card()
    {
        const float Smallest = 24;
        Start();
        var card = World.Roots.SelectMany(root => root.GetAllInChildren<PowerupDescription>(includeInactive: true)).First().descriptionText;
        var table = GameDataManager.skill!;
        var texts = table.activeSkills.SelectMany(s => s.listDescription).Concat(table.evoSkills.SelectMany(s => s.listDescription)).Concat(table.passiveEffects.SelectMany(s => s.listDescription)).Distinct().ToList();
        // "2 every 3.6 s." does not say what comes, and "Every 7 s 2 badges" reads as one number.
        Assert.DoesNotContain(texts, text => System.Text.RegularExpressions.Regex.IsMatch(text, @"\d (every|at a time|more\.|s \d)"));
        var faults = new List<string>();
        try
        {
            foreach (var language in Enum.GetValues<LocalizationSystem.Language>())
            {
                LocalizationSystem.language = language;
                foreach (string text in texts)
                {
                    card.Text = Texts.Say(text);
                    if (card.ShownSize < Smallest)
                    {
                        faults.Add($"{language}, size {card.ShownSize:0.0}: {card.Text}");
                    }
                }
            }
        }
        finally
        {
            LocalizationSystem.language = LocalizationSystem.Language.English;
        }
        Assert.True(faults.Count == 0, string.Join("\n", faults));
    }

    /// <summary>
    /// A film that would raise nothing is not offered. The answer that says so may be late. And Enter, which had chosen the last skills,
    /// pressed the piggy bank: it stood there alone before anything could be read, and led away.
    /// </summary>
    [Theory]
    [InlineData(false, 0.2f)]
    [InlineData(false, 2.1f)]
    [InlineData(true, 0.2f)]
    [InlineData(true, 2.5f)]
    [InlineData(true, 4.5f)]
    public void A_result_without_rewards_has_a_way_on(bool hasPiggyBank, float answered)
    {
        Start();
        GameDataManager.LoginData.tutorialStep = TutorialStep.TechPartEquip;
        GameDataManager.GameSegmentSetting.X2Reward = true;
        GameDataManager.PiggyBankUserResponse = hasPiggyBank ? new() : null;
        var battle = GameController.instance!;
        var result = battle.endScreenUIC.youDiedPanel.GetInChildren<DefeatPopup>(true)!;
        result.piggyBtn.Object.SetActive(hasPiggyBank);
        battle.ChangeState<PlayerDeadState>();
        WholeGame.Until(() => result.Object.ActiveInHierarchy, "the result");
        Input.Press(Keys.Enter);
        WholeGame.Run(answered);
        Assert.IsType<PlayerDeadState>(battle.CurrentState);
        Assert.Equal(answered > 2.4f, result.noThanksBtn.Object.LocalScale.X > 0.99f);      // it does not wait for the piggy bank
        result.ShowRewardUI(new EndGamePlayDataResponse { data = new EndGamePlayData { md5 = "none", listItemReward = [] } });
        WholeGame.Until(() => result.confirmBtn.Object is { ActiveInHierarchy: true, LocalScale.X: > 0.99f }, "Continue", 5);
        Assert.Equal(0, result._piggyBankEndMainStage.canvasGroup.Alpha);
    }

    [Fact]
    public void Who_cannot_see_a_film_is_told_and_may_press_again()
    {
        Start();
        var button = GameController.instance!.goldRollUI.AdsX2Btn;
        int gold = Trial.Player.playerGold.Gold;
        GameController.instance.goldRollUI.Show();
        Trial.Run(0.1f);
        Assert.Equal(0, Time.Scale);
        button.onClick.Invoke();
        Trial.Run(0.5f);
        Assert.Contains(Find.All<NotifiDialog>(), message => message.Object.ActiveInHierarchy && message.dialog.Alpha > 0.9f);
        Assert.Equal((true, gold), (button.Interactable, Trial.Player.playerGold.Gold));
    }

    [Theory]
    [InlineData(1, false)]
    [InlineData(-1, true)] // on its way in
    public void A_shot_ends_at_the_wall(int way, bool flies)
    {
        Start();
        var recipe = Trial.Player.gun.GetProjectileRecipe() with { lifeTimeDuration = 9, projectileSpeed = 1 };
        var shot = ProjectileFactory.SharedInstance.SpawnProjectile(recipe, new Vector2(way, 0), new Vector3(MapBeginConfigure.Instance!.LimitTopRight + Vector2.One, 0));
        Trial.Run(0.1f);
        Assert.Equal(flies, shot.Object.ActiveSelf);
    }

    /// <summary>Those who come here have skills, and kept so far off the walls that they never touched who stood in a corner.</summary>
    [Fact]
    public void A_corner_is_no_refuge()
    {
        Start(1000001, health: 100);
        var player = Trial.Player;
        player.disableAction.Flip();
        player.pilot = () => -Vector2.One;
        Trial.Run(25);
        Assert.Equal(player.limitBottomLeftRange, player.Position2);
        Assert.True(player.playerHealth.HP < player.playerHealth.maxHP);

        player.Protect(1);      // they walk off, and do not leap
        var before = AIController.aiComponents.ToDictionary(ai => ai, ai => ai.Position2);
        World.Frame(Time.Step);
        Assert.All(before, enemy => Assert.Equal(0, (enemy.Key.Position2 - enemy.Value).Length(), 0.3f));
    }

    /// <summary>Most creatures of a battle wake for the first time, and that is where a template's speed could win.</summary>
    [Fact]
    public void Every_creature_walks_as_fast_as_its_row_says()
    {
        Start();
        foreach (var (id, name, speed, isElite) in GameDataManager.enemy!.listMob.Select(m => (m.id, m.name, m.speed, false)).Concat(GameDataManager.enemy.listElite.Select(e => (e.id, e.name, e.speed, true))))
        {
            ObjectPooler.SharedInstance!.AddObject(name, "Enemys/" + name, 1, true);
            Trial.Horde.Spawn(id, 10, 0, new Vector2(5, 5), isElite, false);
            var ai = AIController.aiComponents[^1];
            Assert.Equal((name, speed, speed), (ai.Object.Name, ai.maxMoveSpeed, ai.baseMaxMoveSpeed));
            ai.Object.SetActive(false);
        }
    }

    [Fact]
    public void A_run_that_was_broken_off_goes_on_with_its_row_its_floor_and_its_skills()
    {
        Start(strength: 5);
        Assert.True(RunUntil(() => Trial.Horde.indexCurrentWave == 10));
        var (kills, level, skills) = (SaveSystem.data.enemyKilled, SaveSystem.data.playerLevel, SaveSystem.data.skills.Count);
        Assert.True(kills > 174 && level > 1 && skills > 1);

        SaveSystem.data = new SaveData(); // the program was killed: only the file is left
        SaveSystem.Load();
        SelectedMap.Stage = GameDataManager.stages!.listStages[0];
        GameDataManager.Instance!.isLoadStageProgress = true;
        Scenes.Load(SceneNames.Floors);
        do
        {
            World.Frame(1 / 60f);
        }
        while (!GameController.instance!.isComplete); // no longer: what lies around him may be enough for a level
        Assert.Equal((10, 1), (Trial.Horde.indexCurrentWave, MapBeginConfigure.Instance!.currentFloor));
        Assert.Equal((kills, level), (Trial.Map.enemyKilled, Trial.Player.playerXP.level));
        Assert.Equal(skills, SkillGenerator.Instance!.skillSelecteds.Count);
    }

    /// <summary>There it waits for the news of the chapter's skills, and who gets his one after another is told of none.</summary>
    [Theory]
    [InlineData(false)]
    [InlineData(true)]
    public void A_talents_gift_comes_in_the_fifth_chapter(bool isLimited)
    {
        PlayerDataPrefs.NewSkillSegmentSetting = 5;     // he has been here before
        (GameDataManager.GameSegmentSetting.rebalance1311, GameDataManager.GameSegmentSetting.LimitPoolSkill) = (true, isLimited);
        Trial.Start(ChapterId.Fifth, login: new LoginData { evolve = new Evolve { keyEvolve = [1], bonusStatsData = [] }, dataStage = new DataStage { idStageCurrent = ChapterId.Fifth } });
        WholeGame.Until(() => GameController.instance?.CurrentState is PowerupMenuState, "the choice", 5);
    }

    /// <summary>The rows of a short chapter begin between two seconds, and a run from its checkpoint began with the end of the floor before.</summary>
    [Fact]
    public void A_checkpoint_leads_to_the_floor_after_it()
    {
        var context = new SceneObject("Data").Add(new GameDataManager());
        var stored = SaveLoadLocalDataSystem.CheckPointChapterData;
        GameDataManager.GameSegmentSetting.CheckPointChapter = true;
        foreach (var stage in GameTables.Stages.Concat(GameTables.ShortStages.Values.SelectMany(list => list)))
        {
            GameDataManager.stages!.listStages = [stage];
            stored.idStage = stage.stageID;
            foreach (var point in CheckPointChapterData.MilestonesOf(stage))
            {
                context.checkPoint = point;
                int row = HordeSpawner.RowAt(stage.listDataSpawn, GameTimer.StartTime);
                Assert.Equal((stage.stageID, CheckPointChapterData.FloorOf(stage, point)), (stage.stageID, HordeSpawner.FloorOf(stage.listDataSpawn, row)));
            }
        }
    }

    /// <summary>Whatever a battle has drawn, counted or left in static fields must not reach the next one.</summary>
    [Theory]
    [InlineData(1000000, 7, 0, GunId.Revolver)]
    [InlineData(1000004, 3, 20, GunId.Scattergun)]
    public void The_same_seed_and_steps_end_the_same_way_twice(int stage, int seed, int row, int gun)
    {
        World.Reset();
        Trial.Configure(name => Server.ConfigFiles.Find(name)!.Bytes);
        var first = Play(stage, seed, row, gun, 240);
        Play(1000002, 5, 12, GunId.HoleCannon, 40); // another one in between, left in its middle and while the time stands still
        GameController.instance!.pauseController.Pause();
        World.Frame(1 / 90f);
        var second = Play(stage, seed, row, gun, 240);
        int same = first.Zip(second).TakeWhile(pair => pair.First == pair.Second).Count();
        Assert.True(same == first.Count && same == second.Count, $"They part after {same} seconds: {first.ElementAtOrDefault(same)}, then {second.ElementAtOrDefault(same)}");

        static List<string> Play(int stage, int seed, int row, int gun, int most)
        {
            DataFolder.Path = Directory.CreateTempSubdirectory("ash-game-").FullName; // what was shown once is not shown again
            Trial.Start(stage, seed, strength: 4, row: row, gun: gun);
            World.Frame(1 / 60f);
            Trial.TakeOver();
            var seconds = new List<string>();
            for (int second = 0; second < most && !Trial.IsOver; second++)
            {
                Trial.Run(1);
                var crowd = AIController.aiComponents;
                seconds.Add($"{Trial.Player.Position2} {Trial.Player.playerHealth.HP} hp, level {Trial.Player.playerXP.level}, {Trial.Map.enemyKilled} killed, "
                    + $"{crowd.Count} there with {crowd.Sum(ai => ai.Get<Health>()?.HP ?? 0)} hp at {crowd.Aggregate(Vector2.Zero, (sum, ai) => sum + ai.Position2)}, "
                    + $"{Find.All<MobBurst>().Count} bursting");
            }
            return seconds;
        }
    }

    [Fact]
    public void Nothing_is_left_of_a_battle()
    {
        var battles = new List<WeakReference>();
        long before = Fullest(), after = Fullest(); // the second time they meet nothing new
        Assert.InRange(after - before, long.MinValue, 1_000_000);

        long Fullest() => Enumerable.Range(0, 4).Max(seed =>
        {
            Start(seed: seed, strength: 5);
            Trial.Run(40);
            battles.Add(new WeakReference(GameController.instance));
            long held = GC.GetTotalMemory(true);
            Assert.Single(battles, battle => battle.IsAlive);
            return held;
        });

        Focus.SelectFirst();        // keys have chosen among its controls
        Scenes.Add("Nothing", static () => { });
        Scenes.Load("Nothing");
        World.Frame(1 / 60f);
        GC.Collect();
        Assert.DoesNotContain(battles, battle => battle.IsAlive);
    }
}

public sealed class BossTests : BattleTest
{
    [Fact]
    public void A_boss_stands_still_while_he_arrives()
    {
        Start(strength: 20, row: GameDataManager.stages!.listStages[0].listDataSpawn.FindIndex(r => r.boss > 0));
        while (!AIController.aiComponents.Exists(ai => ai.enemyType == EnemyType.Boss))
        {
            Trial.Run(1 / 60f);
        }
        var boss = AIController.aiComponents.Find(ai => ai.enemyType == EnemyType.Boss)!;
        var arrival = boss.Position2;
        Trial.Run(0.4f);
        Assert.Equal(arrival, boss.Position2);
    }

    public static IEnumerable<TheoryDataRow<int, int>> Rows() => AshBastion.Server.GameTables.Stages
        .SelectMany(stage => stage.listDataSpawn.Select((row, i) => (stage, row, i)).Where(r => r.row.boss > 0))
        .Select(r => new TheoryDataRow<int, int>(r.stage.stageID, r.i));

    [Theory]
    [MemberData(nameof(Rows))]
    public void A_boss_comes_attacks_and_ends_his_floor(int stage, int row)
    {
        Start(stage, strength: 20, row: row);
        Assert.True(RunUntil(() => AIController.aiComponents.Exists(ai => ai.enemyType == EnemyType.Boss), 30), // a chest on the way may roll first
            $"no boss: {Scenes.Active}, {GameController.instance.OrNone()?.CurrentState}, won {Trial.Won}, time scale {Time.Scale}, wave {Trial.Horde.indexCurrentWave}");
        var boss = AIController.aiComponents.Find(ai => ai.enemyType == EnemyType.Boss)!;
        var health = boss.Get<Health>()!;
        health.maxHP *= 100;
        int floor = MapBeginConfigure.Instance!.currentFloor;
        bool attacked = false;
        var player = Trial.Player.playerHealth;
        for (int i = 0; i < 400; i++)
        {
            player.HP = player.maxHP;
            float timer = boss.thisSpecialTimer;
            Trial.Run(0.1f);
            attacked |= boss.thisSpecialTimer > timer || Find.CountWithTag(Tags.EnemyShot) > 0;
            Assert.All(AIController.aiComponents, ai => Assert.True(ai.Position2.Length() < 60, $"{ai} at {ai.Position2}"));
        }
        Assert.True(attacked);
        while (health.HP > 0)
        {
            health.AutoKill(true);
            Trial.Run(0.1f);
        }
        Assert.True(RunUntil(() => Trial.Won || MapBeginConfigure.Instance!.currentFloor > floor, 30));
    }

    /// <summary>The step after threw him back.</summary>
    [Theory]
    [InlineData(1230004, EnemyWay.Lunges)]
    [InlineData(1230003, EnemyWay.Burrow)]
    public void A_boss_who_comes_to_the_upper_wall_stands_where_he_arrives(int id, EnemyWay way)
    {
        var boss = CastAtUpperWall(id, way, 4.5f);
        for (int i = 0; i < 180; i++)
        {
            float before = boss.Position2.Y;
            World.Frame(1 / 60f);
            Assert.True(boss.Position2.Y > before - 0.1f, $"from {before} to {boss.Position2.Y}");
        }
    }

    /// <summary>The wall held him: one saw him land, and his blow came most of a second later.</summary>
    [Fact]
    public void A_boss_who_jumps_at_the_upper_wall_stays_in_the_air_until_his_blow()
    {
        var boss = CastAtUpperWall(1230004, EnemyWay.Jump, 2);
        float ground = boss.Position2.Y;
        Trial.Run(1.2f);
        Assert.Equal(ground + 5, boss.Position2.Y, 0.1f);
        Trial.Player.Protect(0.3f);     // drives off only who stands on the ground
        Trial.Run(0.3f);
        Assert.Equal(ground + 5, boss.Position2.Y, 0.1f);
        Trial.Run(0.5f);
        Assert.Equal(ground, boss.Position2.Y, 0.1f);
    }

    /// <summary>The first head would belong to nobody, and hunt the player for good.</summary>
    [Fact]
    public void A_boss_whose_head_is_still_away_does_not_lose_another()
    {
        var boss = CastAtUpperWall(1230002, EnemyWay.SplitUp, 8);
        Trial.Run(2);
        SkillEnemySummon.Cast(boss.enemySkills.Find(skill => skill.way == EnemyWay.SplitUp), boss, Trial.Player.Object);
        Trial.Run(2);
        Assert.Equal(boss.bossMini, Assert.Single(AIController.aiComponents, ai => ai.enemyType == EnemyType.Boss && ai != boss).Object);
    }

    /// <summary>What lies around the gunner still strikes in the step in which he has dug in.</summary>
    [Fact]
    public void A_boss_who_is_killed_as_he_digs_in_stays_dead()
    {
        var boss = CastAtUpperWall(1230003, EnemyWay.Burrow, 4.5f);
        Assert.True(RunUntil(() => !boss.Object.ActiveSelf, 2));
        boss.Get<Health>()!.HPChange(-1e9f);
        Trial.Run(3);
        Assert.False(boss.Object.ActiveSelf);
    }

    static AIComponent CastAtUpperWall(int id, EnemyWay way, float below)
    {
        var stage = GameDataManager.stages!.listStages.Find(s => s.listDataSpawn.Exists(r => r.boss == id))!;
        Start(stage.stageID, health: 1e6f, row: stage.listDataSpawn.FindIndex(r => r.boss == id));
        AIComponent? boss = null;
        Assert.True(RunUntil(() => (boss = AIController.aiComponents.Find(ai => ai.enemyType == EnemyType.Boss)) is { maxMoveSpeed: > 0 }, 30));
        var player = Trial.Player;
        (boss!.thisSpecialTimer, player.pilot) = (100, () => Vector2.Zero);
        player.Position2 = new Vector2(0, player.limitTopRightRange.Y);
        boss.Position2 = player.Position2 - new Vector2(0, below);
        SkillEnemySummon.Cast(boss.enemySkills.Find(skill => skill.way == way), boss, player.Object);
        return boss;
    }
}

public sealed class ChestTests : BattleTest
{
    [Fact]
    public void An_arrow_points_to_a_chest_behind_the_pause_button()
    {
        Start();
        var button = GameController.instance!.pauseButton.Element.WorldCentre * Canvas.UnitsPerWorldUnit;
        var chest = Arena.Spawn("SkillChest", Camera.Main!.CanvasToWorld(button))!.Get<SkillChest>()!;
        chest.FrameTick();
        Assert.True(chest.indicator.ActiveSelf);
        chest.Position2 = Camera.Main.CanvasToWorld(button - new Vector2(0, 200));
        chest.FrameTick();
        Assert.False(chest.indicator.ActiveSelf);
    }

    /// <summary>He may fall while it waits for a boss to burst.</summary>
    [Fact]
    public void A_chest_opens_for_the_living_only()
    {
        Start(1000001);
        Find.First<Pilot>()!.Object.Destroy(); // it would open the chest
        var game = GameController.instance!;
        game.numberRevival = 1;
        game.playerHealth.AutoKill(true);
        game.skillRollUI.Open();
        Trial.Run(3);
        Assert.Equal((true, false), (game.RevivalIsOffered, game.RollIsOpen));
        game.revivalUI.GetInChildren<RevivalUI>()!.Revival(false);
        Trial.Run(4);
        Assert.True(game.RollIsOpen);
    }
}

public sealed class ReturnTests : BattleTest
{
    /// <summary>What bursts in the very picture in which the window loses the focus: nobody would offer him a way back.</summary>
    [Fact]
    public void Nobody_dies_unseen_in_a_pause()
    {
        Start(1000001);
        Find.First<Pilot>()!.Object.Destroy();
        Trial.Player.pilot = null;
        var game = GameController.instance!;
        App.SendFocus(false);
        World.Frame(1 / 60f);
        Assert.IsType<PauseState>(game.CurrentState);
        game.playerHealth.HPChange(-1e6f);
        App.SendFocus(true);
        Trial.Run(0.5f);        // the screen blinks
        Input.Press(Keys.P);
        Trial.Run(3);
        Assert.True(game.RevivalIsOffered);
    }

    /// <summary>What is asked then would lie under the roll, or the roll over the pause menu.</summary>
    [Fact]
    public void A_chest_that_opens_in_the_picture_of_a_death_or_a_pause_is_rolled_alone()
    {
        Start(1000001);
        Find.First<Pilot>()!.Object.Destroy();
        Trial.Player.pilot = null;
        var game = GameController.instance!;
        game.numberRevival = 1;
        App.SendFocus(false);
        World.Frame(1 / 60f);
        game.skillRollUI.Open();
        App.SendFocus(true);
        Trial.Run(1);
        Assert.IsType<PauseState>(game.CurrentState);
        Assert.False(game.RollIsOpen);
        game.pauseResumeButton.Press();
        Trial.Run(1);
        Assert.True(game.RollIsOpen);

        game.playerHealth.HPChange(-1e6f);
        Trial.Run(1);
        Assert.False(game.RevivalIsOffered);
        game.skillRollUI.RollLuckyTrain();
        game.skillRollUI.TapToSkip();
        for (int i = 0; i < 20 && game.RollIsOpen; i++)
        {
            Trial.Run(1);
            game.skillRollUI.remuseBtn.Press();
        }
        Trial.Run(2);
        Assert.Equal((false, true), (game.RollIsOpen, game.RevivalIsOffered));
    }

    /// <summary>A battle ran on, with nobody before the screen.</summary>
    [Theory]
    [InlineData(1, true)]
    [InlineData(9, false)]
    public void Between_two_floors_the_pause_lasts_after_a_sleep_but_not_after_a_look_elsewhere(int picturesAway, bool lasts)
    {
        Start(1000001);
        Find.First<Pilot>()!.Object.Destroy();
        Trial.Player.pilot = null;
        var game = GameController.instance!;
        game.changeSceneFlash!.PlayFlash();
        World.Frame(1 / 60f);
        App.SendFocus(false);
        for (int i = 0; i < picturesAway; i++)
        {
            World.Picture(0.04f);
        }
        App.SendFocus(true);
        Assert.Equal(lasts, game.CurrentState is PauseState);
    }

    /// <summary>The end of its last boss waits for a player who pauses, or is away.</summary>
    [Fact]
    public void A_run_that_is_won_cannot_be_given_up()
    {
        Start(1000001, strength: 20, row: GameDataManager.stages!.listStages.Find(s => s.stageID == 1000001)!.listDataSpawn.Count - 1);
        AIComponent? boss = null;
        Assert.True(RunUntil(() => (boss = AIController.aiComponents.Find(ai => ai.enemyType == EnemyType.Boss)) is not null, 30));
        Find.First<Pilot>()!.Object.Destroy();
        var game = GameController.instance!;
        boss!.Get<Health>()!.AutoKill(true);
        Run(0.5f);
        game.pauseButton.Press();
        Run(3);
        Assert.InRange(BossDeath.Instance!.Left, 2, 2.5f);
        game.pausePopup._quitGamePopup.ConfirmButtonListener();
        Run(3);
        Assert.IsType<PlayerSurvivedState>(game.CurrentState);
        Run(3);
        Assert.True(game.endScreenUIC.youSurvivedPanel.Object.ActiveInHierarchy && BossDeath.Instance.Place is null);
    }

    /// <summary>It strikes all around him, and some burst when they die.</summary>
    [Theory]
    [InlineData(true)]
    [InlineData(false)]
    public void Whoever_comes_back_to_life_survives_it(bool isPaid)
    {
        Start(1000007);
        Assert.True(RunUntil(() => AIController.aiComponents.Count > 0, 30));
        var (player, enemy) = (Trial.Player, AIController.aiComponents[0].Get<Health>()!);
        enemy.HP = 1;
        enemy.AddDeadAction(() => player.playerHealth.HPChange(-1e6f));
        player.playerHealth.AutoKill(true);
        if (isPaid)
        {
            BackToLife.Run(withHalfHealth: true);
        }
        else
        {
            player.OnRevival(50);
        }
        Assert.Equal((true, false), (enemy.isDead, player.playerHealth.isDead));
    }
}

public sealed class HeadlessBossTests : BattleTest
{
    [Theory]
    [InlineData(false)]
    [InlineData(true)]
    public void He_loses_his_head_and_finds_it_again(bool diesBefore)
    {
        var rows = GameDataManager.stages!.listStages.Find(s => s.stageID == 1000002)!.listDataSpawn;
        Start(1000002, strength: 20, health: 1e6f, row: rows.FindIndex(r => r.boss == 1230002));
        AIComponent? boss = null;
        Assert.True(RunUntil(() => (boss = AIController.aiComponents.Find(ai => ai.enemyType == EnemyType.Boss)) is { maxMoveSpeed: > 0 }, 30));
        boss!.Get<Health>()!.maxHP = 100_000_000;
        boss.thisSpecialTimer = 100;
        var head = boss.animator!.figure.Part("head");
        SkillEnemySummon.Cast(boss.enemySkills.Find(skill => skill.way == EnemyWay.SplitUp), boss, Trial.Player.Object);
        Assert.True(RunUntil(() => !head.Visible, 5));
        Assert.True(boss.bossMini!.ActiveInHierarchy);
        if (diesBefore)
        {
            boss.Get<Health>()!.HPChange(-1e9f);
            Trial.Run(0.1f);
            var remains = Find.All<EnemyRemains>();
            Assert.Equal(["Boss_002_Death 2", "MiniBoss_Death"], remains.Select(r => r.Object.Name).Where(name => name.Contains("Boss")).Order());
            Assert.False(remains.First(r => r.type == EnemyType.Boss).figure.Part("head").Visible);
            return;
        }
        Assert.True(RunUntil(() => head.Visible, 30));
        Assert.Null(boss.bossMini);
    }
}

public sealed class EnemyShotTests : BattleTest
{
    [Fact]
    public void Mines_outlive_the_last_boss_but_do_not_take_the_victory_away()
    {
        var rows = GameDataManager.stages!.listStages.Find(s => s.stageID == 1000009)!.listDataSpawn;
        Start(1000009, row: rows.Count - 1, health: 1e6f);
        AIComponent? boss = null;
        Assert.True(RunUntil(() => (boss = AIController.aiComponents.Find(ai => ai.enemyType == EnemyType.Boss)) is { maxMoveSpeed: > 0 }, 30));
        var player = Trial.Player;
        (boss!.thisSpecialTimer, player.pilot) = (100, () => Vector2.Zero);
        SkillEnemySummon.Cast(new EnemySkill { way = EnemyWay.Mines, bulletType = "enemy_mine", damage = 1e6f, shootTime = 1, duration = 2, size = 1 }, boss, player.Object);
        Trial.Run(1.5f);
        boss.Get<Health>()!.AutoKill(true);
        player.Position2 = ObjectPooler.SharedInstance!.GetAllPooledObjects("enemy_mine")!.Single(mine => mine.ActiveSelf).Position2;
        Assert.True(RunUntil(() => player.playerHealth.HP == 0, 5));
        Trial.Run(0.5f);
        Assert.Equal(1, Time.Scale);        // it comes no later for him
        RunUntil(() => Trial.IsOver, 20);
        Assert.True(Trial.Won);
    }

    /// <summary>They are thrown over whatever stands on the floor, and nothing goes off that one cannot see.</summary>
    [Fact]
    public void Thrown_mines_all_arrive_and_those_swept_away_do_not_go_off()
    {
        Start(health: 1000);
        var player = Trial.Player;
        player.pilot = () => Vector2.Zero;
        player.Position2 = new Vector2(-5, -10);
        ObjectPooler.SharedInstance!.AddObject("Boss_000", "Enemys/Boss_000", 1, true);
        var boss = Arena.Spawn("Boss_000", new Vector2(-0.6f, 7.8f))!.Get<AIComponent>()!;
        SkillEnemySummon.Cast(new EnemySkill { way = EnemyWay.MineCircle, damage = 1, projectilesEachShoot = 8, size = 1 }, boss, player.Object);
        boss.Object.SetActive(false);
        Trial.Run(3);
        int Lying(string tag) => ObjectPooler.SharedInstance!.GetAllPooledObjects(tag)!.Count(o => o.ActiveSelf);
        Assert.Equal(8, Lying("bullet_011"));
        PlayerController.ClearEnemyShots();
        Assert.False(RunUntil(() => Lying("explosion") > 0, 12));
    }

    /// <summary>An ordinary shot leaves the floor. One that bounces counts it: when none is left, it goes back to its boss.</summary>
    [Theory]
    [InlineData(false, 0, 1)]
    [InlineData(true, 0, 1)]
    [InlineData(true, 0, -1)]
    [InlineData(true, -1, 0)]
    public void Only_shots_that_bounce_turn_at_the_edge_of_a_floor(bool bounces, float x, float y)
    {
        Start();
        var way = new Vector2(x, y);
        var player = Trial.Player;
        var o = ObjectPooler.SharedInstance!.GetPooledObject("enemy_shot_orb")!;
        o.Position2 = (x == 0 ? new Vector2(0, y > 0 ? player.limitTopRightRange.Y : player.limitBottomLeftRange.Y) : new Vector2(player.limitBottomLeftRange.X, 0)) - way * 0.2f;
        o.SetActive(true);
        var (shot, reflect) = (o.Get<Projectile>()!, o.Get<ReflectBullet>()!);
        shot.SetLifeTime(9);
        shot.vector = way * 6;
        shot.SetMultiBounce(2);
        (reflect.eIsBounce, reflect.speed, reflect.directionStart) = (bounces, 6, new Vector3(way, 0));
        Trial.Run(0.4f);
        Assert.Equal(bounces, Vector2.Dot(shot.vector, way) < 0);
        Assert.Equal(bounces ? 1 : 2, shot.amountBounce);
    }

    /// <summary>As at a revival, or when the boss who shot them dies.</summary>
    [Fact]
    public void Shots_that_are_swept_away_do_not_burst()
    {
        Start();
        var shot = ObjectPooler.SharedInstance!.GetPooledObject("enemy_shot_star")!;
        shot.SetActive(true);
        shot.Get<Projectile>()!.enemySkill = new EnemySkill { bursts = 4, projectilesEachShoot = 4, duration = 1, size = 1, speed = 5 };
        PlayerController.ClearEnemyShots();
        Assert.Equal(0, Find.CountWithTag(Tags.EnemyShot));
    }

    /// <summary>However long they were on their way.</summary>
    [Fact]
    public void Thrown_hats_come_back()
    {
        const int HighNoon = 1500007;
        var rows = GameDataManager.dailyChallengeConfigData!.dailyChallengeMapConfigs.Find(s => s.stageID == HighNoon)!.listDataSpawn;
        Start(HighNoon, mode: PlayMode.DailyChallenge, row: rows.Count - 1, health: 1e6f);
        AIComponent? boss = null;
        Assert.True(RunUntil(() => (boss = AIController.aiComponents.Find(ai => ai.enemyType == EnemyType.Boss)) is { maxMoveSpeed: > 0 }, 30));
        boss!.Get<Health>()!.maxHP = 100_000_000;
        var flying = new Dictionary<SceneObject, Vector2>();
        int home = 0;
        for (int i = 0; i < 1200; i++)
        {
            Trial.Run(1 / 60f);
            foreach (var hat in ObjectPooler.SharedInstance!.GetAllPooledObjects("enemy_shot_hat")!)
            {
                if (hat.ActiveInHierarchy)
                {
                    flying[hat] = hat.Position2;
                }
                else if (flying.Remove(hat, out var last))
                {
                    Assert.True((last - boss.Position2).Length() < 1.5f, $"gone at {last}, the boss stands at {boss.Position2}");
                    home++;
                }
            }
        }
        Assert.NotEqual(0, home);
    }
}

public sealed class ModeTests : BattleTest
{
    [Theory]
    [InlineData(PlayMode.GoldMine, 0)]
    [InlineData(PlayMode.Trials, 1000001)]
    [InlineData(PlayMode.DailyChallenge, 0)]
    [InlineData(PlayMode.DailyChallenge, 4)]
    public void Other_modes_are_played_on_open_ground_to_their_end(PlayMode mode, int stage)
    {
        if (mode == PlayMode.DailyChallenge)
        {
            stage = GameDataManager.dailyChallengeConfigData!.dailyChallengeMapConfigs[stage].stageID;
        }
        Start(stage, mode: mode, strength: 30);
        for (int i = 0; i < 2000 && !Trial.IsOver; i++)
        {
            Trial.Player.playerHealth.HP = Trial.Player.playerHealth.maxHP;
            Trial.Run(1); // a boss of the gold mine takes a third of it at a blow
        }
        Assert.True(Trial.Won);
        Assert.True(mode != PlayMode.GoldMine || Find.CountWithTag("Pickup") < 20); // what the fence leaves is his, too
    }

    /// <summary>The pause menu tells the same number beside it.</summary>
    [Fact]
    public void A_kill_is_counted_also_in_the_picture_in_which_a_pause_begins()
    {
        Start();
        Assert.True(RunUntil(() => AIController.aiComponents.Count > 0));
        var game = GameController.instance!;
        AIController.aiComponents[0].Get<Health>()!.AutoKill(true);
        ((CombatState)game.CurrentState!).OnPause();
        World.Frame(1 / 60f);
        Assert.Equal(game.pausePopup.enemyKilledTxt.Text, game.killedEnemyTxt!.Text);
    }

    /// <summary>The first key talent gives a skill as the battle begins.</summary>
    [Fact]
    public void A_choice_without_a_new_level_shows_the_level_that_he_has()
    {
        Trial.Start(login: new LoginData { evolve = new Evolve { keyEvolve = [1], bonusStatsData = [] } });
        var shown = new HashSet<string>();
        for (int i = 0; i < 150; i++)
        {
            World.Frame(1 / 60f);
            if (GameController.instance!.powerupMenuPanel.Object.ActiveInHierarchy)
            {
                shown.Add(GameController.instance.powerupMenu.lvlTxt.label.Text);
            }
        }
        Assert.Equal(["1"], shown);
    }

    [Fact]
    public void His_own_death_is_no_kill()
    {
        Start();
        int killed = Trial.Map.enemyKilled;
        Trial.Player.playerHealth.AutoKill(true);
        Assert.Equal(killed, Trial.Map.enemyKilled);
    }

    /// <summary>They come one after the other, and the first can be hurt before the second is there.</summary>
    [Fact]
    public void Nothing_that_two_bosses_have_lost_comes_back_to_their_bar()
    {
        Start(mode: PlayMode.Trials, row: GameDataManager.stages!.listStages[0].listDataSpawn.FindLastIndex(row => row.boss > 0), health: 1000);
        Trial.Map.bossSpawner.numberBoss = 2;
        List<Health> Bosses() => [.. AIController.aiComponents.Where(ai => ai.enemyType == EnemyType.Boss).Select(ai => ai.Get<Health>()!)];
        while (Bosses().Count == 0)
        {
            World.Frame(1 / 60f);
        }
        Bosses()[0].HpParentChange(-Bosses()[0].maxHP / 2f);
        var percent = GameController.instance!.hpBoss!.GetInChildren<UIBar>()!.percent!;
        Assert.Equal("75%", percent.Text);
        while (Bosses().Count < 2)
        {
            World.Frame(1 / 60f);
        }
        Assert.Equal("75%", percent.Text);
    }

    [Fact]
    public void Who_has_learned_to_walk_is_told_what_for_until_his_first_level()
    {
        Start();
        var (game, hint) = (GameController.instance!, Trial.Player.tutorialBox!);
        game.moveTutorialPanel!.Show();
        Trial.Run(0.1f);
        Assert.False(hint.ActiveInHierarchy);
        game.moveTutorialPanel.closeBtn.Press();
        Assert.True(hint.ActiveInHierarchy);
        game.playerXP.LevelUp();
        Trial.Run(0.1f);
        Assert.False(hint.ActiveInHierarchy);
    }

    [Fact]
    public void The_pause_tells_what_the_last_gem_counted_and_that_he_lives()
    {
        GameDataManager.Instance!.difficultyModifiers = [Resources.Load<DifficultyModifier>("MapBuff/2510001")];
        Start();
        var game = GameController.instance!;
        game.playerHealth.HP = 0.3f;
        game.playerXP.GainXP(1);
        ((CombatState)game.CurrentState!).OnPause();
        Assert.Equal(("Exp: 2", "Hp: 0.3/200", "Shot size: 0%"), (game.infoMC!.Exp!.Text, game.infoMC.Hp!.Text, game.infoMC.ProjectileSizeBonus!.Text));
    }

    [Theory]
    [InlineData(DifficultType.Fury, 2, 1, 1.3f, 1.3f)]
    [InlineData(DifficultType.Doomsday, 2, 1, 1, 1)]
    [InlineData(DifficultType.Doomsday, 300, 1, 2, 2)] // near the end
    [InlineData(DifficultType.Evolve, 2, 1.25f, 1, 1)]
    public void A_trial_does_what_its_card_says(DifficultType rule, int second, float health, float damage, float elites)
    {
        GameDataManager.Instance!.difficultyModifiers = [Resources.Load<DifficultyModifier>($"Difficulty/{(int)rule}")];
        Start(mode: PlayMode.Trials, strength: 3, health: 1000);
        Trial.Run(second);
        Assert.Equal((health, damage, elites), (Trial.Horde.healthMultiplier, Trial.Horde.enemyDamageMultiplier, Trial.Horde.eliteDamageMultiplier));
    }
}
