using Xunit;

namespace AshBastion.Game.Tests;

public sealed class SpawnerTests : BattleTest
{
    const int Mob = 1210000, Elite = 1220000;

    static HordeSpawner Horde => Trial.Horde;
    static TimedSessions Sessions => TimedSessions.Of(Horde);

    /// <summary>A battle in which nobody comes by himself, and nobody shoots.</summary>
    static void StartEmpty()
    {
        Start(health: 1000);
        Find.First<Pilot>()!.Object.Destroy();
        Trial.Player.disableAction.Flip();
        Horde.currentWave = null;
        Horde.OP.AddObject($"{Elite}", $"Enemys/{Elite}", 1, true);
    }

    static AIComponent Put(Vector2 away, int id = Mob)
    {
        Horde.Spawn(id, 1000, 0, Trial.Player.Position2 + away, id == Elite, false);
        return AIController.aiComponents[^1];
    }

    static DataSpawn Row(float time, int elite = -1, int boss = -1) => new()
    {
        timeStart = time, mob = -1, elite = elite, boss = boss, hp = 1000, spawnRadius = 8, despawnRadius = 22 + time,
        intervalTime = elite == -1 && boss == -1 ? 1 : -1,
    };

    /// <summary>The boss is announced, and then stays away.</summary>
    static void NextSpawn(float time, bool killedBoss = false)
    {
        Horde.NextSpawn(time, killedBoss);
        Assert.True(Horde.isPauseSpawn);
        Horde.bossSpawner.StopAllRoutines();
        Horde.ResumeSpawn();
    }

    [Fact]
    public void The_rows_of_a_session_begin_at_their_times_counted_from_the_last_boss()
    {
        StartEmpty();
        var formation = Row(12);
        (formation.specialSpawn, formation.min_formation, formation.max_formation, formation.timer) = (true, 3, 3, 9);
        var crowd = Row(17);
        crowd.commingWarning = true;
        SelectedMap.Stage!.listDataSpawn = [Row(0), Row(5, boss: 1), Row(11, elite: Elite), formation, crowd, Row(30, boss: 2)];
        var warning = Trial.Map.warning!.Children[1];

        NextSpawn(10);
        Run(0.9f);
        Assert.Equal((1, 0), (Sessions.currentSS, Horde.CountActiveElites(Elite)));
        Run(0.9f);
        Assert.Equal((1, 33f, 11f), (Horde.CountActiveElites(Elite), Horde.MAX_DESPAWN_RADIUS_OUT, SaveSystem.data.stageTimeMilestone));
        Assert.Empty(Sessions.activeSpawners);
        Assert.False(warning.ActiveSelf);
        Run(0.4f);
        Assert.True(warning.ActiveSelf);
        Assert.Equal((3, 0f), (formation.count_formation, formation.timer));
        Run(5);
        Assert.Equal([formation, crowd], Sessions.activeSpawners);

        Horde.NextSpawn(31, true); // there is none after the last boss
        Assert.Empty(Sessions.activeSpawners);
        Assert.False(Horde.isPauseSpawn);
    }

    [Theory]
    [InlineData(false, 0, false, 1, 3)]
    [InlineData(true, 0, false, 11, 3)]
    [InlineData(false, 2, true, 11, 1)]
    public void A_row_saves_where_the_run_goes_on(bool killedBoss, float saved, bool resumed, float milestone, int continues)
    {
        StartEmpty();
        SelectedMap.Stage!.listDataSpawn = [Row(1), Row(30, boss: 1)];
        GameDataManager.Instance!.isLoadStageProgress = resumed;
        (SaveSystem.data.stageTimeMilestone, SaveSystem.data.countContinue, Trial.Map.enemyKilled) = (saved, 1, 7);
        NextSpawn(0, killedBoss);
        Run(1.1f);
        Assert.Equal((milestone, continues, 7), (SaveSystem.data.stageTimeMilestone, SaveSystem.data.countContinue, SaveSystem.data.enemyKilled));
    }

    [Fact]
    public void Who_is_left_behind_comes_back_from_the_other_side_and_a_formation_leaves()
    {
        StartEmpty();
        var (near, far, marching, elite) = (Put(new(21, 0)), Put(new(30, 5)), Put(new(0, 30)), Put(new(30, 0), Elite));
        marching.isFormationMove = true;
        Assert.Equal(3, Horde.CountAllActiveMob());
        Horde.CheckDespawn($"{Mob}");
        Assert.Equal(2, Horde.CountAllActiveMob());
        foreach (var (enemy, away) in new[] { (near, new Vector2(21, 0)), (far, new(-19.73f, 3.29f)), (elite, new(30, 0)) })
        {
            Assert.Equal(0, Vector2.Distance(Trial.Player.Position2 + away, enemy.Position2), 0.01f);
        }
    }

    [Fact]
    public void A_time_to_live_ends_that_life_and_not_the_next()
    {
        StartEmpty();
        var (doomed, reborn) = (Put(new(5, 0)), Put(new(-5, 0)));
        Horde.StartRoutine(Horde.AutoDespawnCR(doomed.Object, 1));
        Horde.StartRoutine(Horde.AutoDespawnCR(reborn.Object, 1));
        Run(0.9f);
        reborn.Object.SetActive(false);
        reborn.Object.SetActive(true);
        Assert.Equal(2, AIController.aiComponents.Count);
        Run(0.2f);
        Assert.Equal([reborn], AIController.aiComponents);
    }

    [Fact]
    public void Free_cells_are_named_by_their_place_in_the_world()
    {
        StartEmpty();
        var floor = MapBeginConfigure.Instance!.currentMap!;
        Horde.DetectNonBlockedPositions(floor);
        floor.obstacleTile = new TileMap(-1, -3, 2, 2) { [1, 0] = true };
        Horde.DetectNonBlockedPositions(floor);
        Assert.Equal([(-1, -3, 0), (-1, -2, 0), (0, -2, 0)], Horde.nonBlockedPositions.Values.Order());
    }

    [Fact]
    public void The_nearest_of_a_flock_is_another_body_and_may_be_the_player()
    {
        StartEmpty();
        var controller = AIController.SharedInstance!;
        var asker = Put(new(1.6f, 0)); // it touches the range in which he picks things up, and not him
        Assert.Null(controller.GetClosestAI(asker));
        Put(new(2.4f, 0));
        var next = Put(new(1.6f, 0.5f));
        Assert.Same(next.Object, controller.GetClosestAI(asker));
        Trial.Player.Position2 = asker.Position2 - new Vector2(0.3f, 0);
        Assert.Same(Trial.Player.Object, controller.GetClosestAI(asker));
    }
}
