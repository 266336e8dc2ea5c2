using AshBastion.Server;
using Xunit;

namespace AshBastion.Game.Tests;

/// <summary>The window is closed in the middle of a battle, and the next start goes on with it.</summary>
public sealed class BrokenOffTests : BattleTest
{
    const int Second = 1000001;

    static GameController Battle => GameController.instance!;

    /// <summary>Only the file is left of the first battle. Its gun and its numbers of strength come from the lobby.</summary>
    static void CloseAndGoOn()
    {
        App.SendQuit();
        App.Reset();
        PauseController.SharedInstance!.UnPause();
        SaveSystem.data = new SaveData();
        SaveSystem.Load();
        Assert.True(SaveSystem.data.countContinue > 0);
        SelectedMap.Stage = GameDataManager.stages!.listStages.Find(s => s.stageID == SelectedMap.Stage!.stageID);
        NextRun.Restore();
        GameDataManager.Instance!.isLoadStageProgress = true;
        Scenes.Load(SceneNames.For(GameDataManager.Instance!.playMode));
        World.Frame(1 / 60f);
        while (!Battle.isComplete)
        {
            World.Frame(1 / 60f);
        }
    }

    static void Until(Func<bool> condition, string what)
    {
        for (int i = 0; !condition(); i++)
        {
            Assert.True(i < 3600, "It never happened: " + what);
            World.Frame(1 / 60f);
        }
    }

    static string Standing()
    {
        var (player, map) = (Trial.Player, Trial.Map);
        using var lying = Arena.Tagged(Tags.Pickup);
        return $"level {player.playerXP.level}, {player.playerXP.xp} exp, {player.playerHealth.HP} hp, {Battle.playerGold.Gold} gold, clock {map.gameTimer.timer:0}, "
            + $"floor {MapBeginConfigure.Instance!.currentFloor}, wave {Trial.Horde.indexCurrentWave} with {Trial.Horde.currentWave!.totalMonster - Trial.Horde.Fallen} to come, "
            + $"{map.enemyKilled} killed, {map.eliteKilled} elites, {map.numberDesignDrop} designs, {map.numberEquipmentDrop} chests of gear, "
            + $"{lying.List.Sum(o => o.Get<GoldPickup>()?.amount ?? 0)} gold and {(int)ExpAutoSpawner.listExp.Sum(gem => gem.amount)} exp on the ground, refreshed {Battle.hasRefreshed}, "
            + string.Join(' ', SkillGenerator.Instance!.skillSelecteds.Select(s => $"{s.id}:{s.currentLevel}"));
    }

    [Fact]
    public void Nothing_is_lost_and_nothing_counted_twice()
    {
        Start(strength: 5, seed: 2);
        Assert.True(RunUntil(() => Trial.Horde.indexCurrentWave == 10 && Trial.Horde.monsterSpawnedInWave > 8 && Battle.CurrentState is CombatState));
        int gold = Battle.playerGold.Gold;
        Battle.playerGold.GainGold(100);
        Battle.playerGold.GainGold(74);
        Assert.Equal(gold + 174, Battle.playerGold.Gold);
        (Trial.Map.numberDesignDrop, Trial.Map.numberEquipmentDrop) = (2, 1);
        HordeSpawner.ScatterGold(Trial.Player.Position + new Vector3(5, 0, 0), 3, 0, 1, 10);
        SkillTrial.Give(1130002, 5); // heals at once, and not again when the battle goes on
        Trial.Player.playerHealth.HPChange(-7);
        Battle.hasRefreshed = true;
        string before = Standing();
        CloseAndGoOn();
        Assert.Equal(before, Standing());
        CloseAndGoOn(); // and at once again
        Assert.Equal(before, Standing());
    }

    /// <summary>What was earned and not handed over yet still comes, once.</summary>
    [Fact]
    public void A_choice_and_a_chest_wait_for_the_player()
    {
        Start(Second, strength: 5);
        Battle.playerXP.LevelUp();
        Until(() => Battle.powerupMenuPanel.Object.ActiveInHierarchy, "the choice");
        int level = Battle.playerXP.level;
        CloseAndGoOn();
        CloseAndGoOn(); // before the choice is back, as behind the rules of the day
        Until(() => Battle.powerupMenuPanel.Object.ActiveInHierarchy, "the choice again");
        Assert.Equal((level, 0), (Battle.playerXP.level, Battle.extraPicks));
        int Levels() => SkillGenerator.Instance!.skillSelecteds.Sum(s => s.currentLevel);
        int before = Levels();
        Battle.playerXP.LevelUp(); // the next choice comes after this one, also when the game was closed over it
        CloseAndGoOn();
        Until(() => Battle.powerupMenuPanel.Object.ActiveInHierarchy, "the same choice");
        Assert.Equal(level, Battle.playerXP.level);
        Run(0.5f);
        Battle.powerupMenu.Choose(0);
        Until(() => Battle.playerXP.level == level + 1 && Battle.powerupMenuPanel.Object.ActiveInHierarchy, "the next choice");
        Assert.Equal(before + 1, Levels());
        Run(0.5f);
        Battle.powerupMenu.Choose(0);
        Until(() => Levels() == before + 2, "the skill");
        before++;
        CloseAndGoOn();
        Run(1);
        Assert.Equal((before + 1, false), (Levels(), Battle.powerupMenuPanel.Object.ActiveInHierarchy));

        // The roll was open, then it was handing over.
        Battle.skillRollUI.Open();
        CloseAndGoOn();
        Assert.Single(ObjectPooler.SharedInstance!.GetAllPooledObjects("SkillChest")!, chest => chest.ActiveInHierarchy);
        before = Levels();
        Battle.skillRollUI.Open();
        Battle.skillRollUI.RollLuckyTrain();
        Battle.skillRollUI.TapToSkip();
        Until(() => Battle.OwedChests == 0, "the results");
        int rolled = Battle.skillRollUI.skillLuckyRoll.Count(s => s is not RewardSkill);
        CloseAndGoOn();
        Assert.Equal(before + rolled, Levels());
    }

    /// <summary>Closing the game is no free refresh, and what was refreshed stays so.</summary>
    [Fact]
    public void The_cards_of_a_choice_lie_there_again()
    {
        Start(Second, strength: 5);
        Find.First<Pilot>()!.Object.Destroy(); // it would choose
        GameDataManager.LoginData.evolve = new() { keyEvolve = [2] };
        Battle.numberSkillPickOnLevelUp = 2;
        Battle.playerXP.LevelUp();
        string Cards()
        {
            Until(() => Battle.powerupMenuPanel.Object.ActiveInHierarchy, "the choice");
            World.Frame(1 / 60f);
            return string.Join(' ', ((PowerupMenuState)Battle.CurrentState!).powerupChoices!.Select(s => s.id)) + (Battle.powerupMenu.refreshBtn.Object.ActiveSelf ? " or others" : "");
        }
        string dealt = Cards();
        Assert.EndsWith("or others", dealt);
        CloseAndGoOn();
        Assert.Equal(dealt, Cards());
        Battle.powerupMenu.refreshBtn.Press();
        string others = Cards();
        Assert.NotEqual(dealt, others);
        for (int i = 0; i < 2; i++)
        {
            CloseAndGoOn();
            Assert.Equal(others, Cards());
        }
    }

    /// <summary>The rules of the day come after what a belt gave and after what the file holds.</summary>
    [Fact]
    public void The_first_passive_works_better_from_the_start_and_after_going_on()
    {
        var today = DailyChallenges.BattleOf(0, ChapterId.Sixth);
        today.buff_debuff = GameTables.DailyChallenge.buffDatas.FindAll(card => card.name == "Head Start");
        GameDataManager.dailyChallengeData = today;
        var login = new LoginData
        {
            equipmentDataResponse = new EquipmentDataResponse
            {
                equipedData = new EquipedData { equipedBelt = "belt" },
                equipmentDatas = [new EquipmentData { dataId = "belt", equipmentId = 2140001, currentRarity = Rarity.Epic }],
            },
        };
        GameDataManager.skill!.passiveEffects.ForEach(passive => (passive.effect, passive.listLevelUp) = (PassiveEffect.MaxHP, [20]));
        Trial.Start(today.stage_id, mode: PlayMode.DailyChallenge, today: today, login: login);
        World.Frame(1 / 60f);
        Assert.Equal(260, Trial.Player.playerHealth.HP);
        Trial.Player.playerHealth.HPChange(-100);
        CloseAndGoOn();
        Assert.Equal((260, 160), (Trial.Player.playerHealth.maxHP, Trial.Player.playerHealth.HP));
    }

    /// <summary>The one before him has none left.</summary>
    [Fact]
    public void A_boss_who_was_still_on_his_way_has_all_his_hit_points()
    {
        static Health? Boss() => AIController.aiComponents.Find(ai => ai.enemyType == EnemyType.Boss)?.Get<Health>();
        Start(Second, strength: 20, row: GameDataManager.stages!.listStages.Find(s => s.stageID == Second)!.listDataSpawn.FindIndex(row => row.boss != -1));
        Until(() => Boss() is not null, "the first boss");
        Boss()!.AutoKill(true);
        Until(() => Boss() is null, "his death");
        Trial.Horde.indexCurrentWave = SelectedMap.Stage!.listDataSpawn.Count - 2;
        Trial.Horde.SpawnNextWave();
        CloseAndGoOn();
        Until(() => Boss() is not null, "the last boss");
        Assert.Equal(Boss()!.maxHP, Boss()!.HP);
    }

    [Fact]
    public void Of_two_bosses_the_dead_one_stays_dead()
    {
        static List<Health> Bosses() => [.. AIController.aiComponents.Where(ai => ai.enemyType == EnemyType.Boss).Select(ai => ai.Get<Health>()!)];
        static void BringTwo() => GameDataManager.Instance!.difficultyModifiers = [new NumberBossModifier { amountToModifier = 1 }];
        BringTwo();
        Start(Second, strength: 20, row: GameDataManager.stages!.listStages.Find(s => s.stageID == Second)!.listDataSpawn.Count - 1);
        Until(() => Bosses().Count == 2, "both bosses");
        Bosses()[0].AutoKill(true);
        Until(() => Bosses().Count == 1, "the death of one");
        Bosses()[0].HP = Bosses()[0].maxHP / 2f;
        for (int i = 0; i < 2; i++)
        {
            BringTwo();
            CloseAndGoOn();
            Until(() => Bosses().Count == 1, "the other one");
            Run(1);
            Assert.InRange(Assert.Single(Bosses()).HP / Bosses()[0].maxHP, 0.3f, 0.51f);
        }
        BringTwo();
        CloseAndGoOn();
        Until(() => Bosses().Count == 1, "the other one once more");
        Bosses()[0].AutoKill(true);     // before he has landed
        Assert.True(Battle.endGame);
    }

    [Fact]
    public void A_lost_fight_stays_lost_and_a_won_one_won()
    {
        Start(Second, strength: 5);
        Battle.numberRevival = 1;
        Trial.Player.playerHealth.AutoKill(true);
        Until(() => Battle.RevivalIsOffered, "the way back");
        CloseAndGoOn();
        Until(() => Battle.RevivalIsOffered, "the way back again");
        Battle.revivalUI.GetInChildren<RevivalUI>()!.Revival(false);

        int last = SelectedMap.Stage!.listDataSpawn.Count - 1;
        Start(Second, strength: 20, row: last);
        Health Boss() => AIController.aiComponents.Find(ai => ai.enemyType == EnemyType.Boss)!.Get<Health>()!;
        Until(() => AIController.aiComponents.Exists(ai => ai.enemyType == EnemyType.Boss), "the boss");
        Trial.Run(1);
        Boss().HP = Boss().maxHP / 2f;
        CloseAndGoOn();
        CloseAndGoOn(); // before he is back
        Until(() => AIController.aiComponents.Exists(ai => ai.enemyType == EnemyType.Boss), "the boss again");
        Assert.InRange(Boss().HP / Boss().maxHP, 0.3f, 0.51f);
        SaveSystem.data.countContinue = 0;      // it was continued as often as it can be
        Boss().AutoKill(true);
        CloseAndGoOn();
        Until(() => Battle.CurrentState is PlayerSurvivedState, "the victory");

        // Both fell, and he first: his way back leads to the victory.
        Start(Second, strength: 20, row: last);
        Until(() => AIController.aiComponents.Exists(ai => ai.enemyType == EnemyType.Boss), "the boss once more");
        Battle.numberRevival = 1;
        Trial.Player.playerHealth.AutoKill(true);
        Boss().AutoKill(true);
        CloseAndGoOn();
        CloseAndGoOn();
        Until(() => Battle.RevivalIsOffered, "the way back from a fight that is over");
        Battle.revivalUI.GetInChildren<RevivalUI>()!.Revival(false);
        Until(() => Battle.CurrentState is PlayerSurvivedState, "his victory");
    }
}
