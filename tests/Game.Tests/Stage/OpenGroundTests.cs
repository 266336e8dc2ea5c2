using Xunit;

namespace AshBastion.Game.Tests;

public sealed class OpenGroundTests : BattleTest
{
    public OpenGroundTests()
    {
        Start(mode: PlayMode.Trials);
        Trial.Run(3); // past the introduction
    }

    static AIComponent Enemy(Vector2 at)
    {
        var o = ObjectPooler.SharedInstance!.GetPooledObject("1210000")!;
        o.Position2 = at;
        o.Get<Health>()!.maxHP = 1000;
        o.SetActive(true);
        return o.Get<AIComponent>()!;
    }

    [Fact]
    public void Who_is_left_behind_comes_back_from_the_other_side()
    {
        var player = Trial.Player.Position2;
        var enemy = Enemy(player + new Vector2(30, 5));
        Assert.True(Trial.Horde.DespawnObject(enemy));
        var offset = enemy.Position2 - player;
        Assert.Equal((-19.73f, 3.29f), (MathF.Round(offset.X, 2), MathF.Round(offset.Y, 2)));
        Assert.False(Trial.Horde.DespawnObject(enemy));
        enemy.Position2 = player + new Vector2(30, 5);
        Trial.Player.isBossSpawning = true;
        Assert.False(Trial.Horde.DespawnObject(enemy));
    }

    [Fact]
    public void Enemies_can_be_struck_however_far_the_player_has_run()
    {
        var player = Trial.Player;
        player.Position2 = new Vector2(-300, 12_400);
        var enemy = Enemy(player.Position2 + new Vector2(2, 0));
        Trial.Run(0.1f);
        Assert.Same(enemy.Object, AIController.GetClosestAIObject(player.Position2, 5));
    }

    [Fact]
    public void The_next_wave_does_not_wait_for_gems_that_lie_far_behind()
    {
        var player = Trial.Player;
        Arena.Spawn("SmallXP", player.Position2)!.Get<XPPickup>()!.setExp(XPType.XP_GREEN);
        player.Position2 = new Vector2(-300, 2_400);
        bool isThere = false;
        player.CollectAllPickup(() => isThere = true);
        Trial.Run(3);
        Assert.True(isThere);
    }

    [Fact]
    public void In_a_wide_window_nobody_leaps_from_one_side_to_the_other()
    {
        Canvas.SetWindow(2560, 1440);
        var player = Trial.Player.Position2;
        var enemy = Enemy(player + new Vector2(25, 0));
        Assert.False(Trial.Horde.DespawnObject(enemy));
        enemy.Position2 = player + new Vector2(31, 0);
        Assert.True(Trial.Horde.DespawnObject(enemy));
        Assert.InRange(enemy.Position2.X, player.X - 30, player.X - Camera.Main!.VisibleSize.X / 2 - 1);
    }

    [Theory]
    [InlineData("square", 100, 15, -10)]
    [InlineData("vertical", 32, 7.6f, -10)]
    [InlineData("circle", 150, 18.5f, 0)]
    public void A_fence_stands_where_its_line_was_and_leaves_gems(string shape, int pieces, float x, float y)
    {
        var o = ObjectPooler.SharedInstance!.GetPooledObject("ArenaBoss")!;
        o.Position2 = Vector2.Zero;
        o.SetActive(true);
        var arena = o.Get<ArenaBoss>()!;
        switch (shape)
        {
            case "square":
                arena.SpawnArenaByRange();
                Assert.Equal((new Vector2(-14.5f, -9.5f), new Vector2(14.5f, 9.5f)), (Trial.Player.limitBottomLeftRange, Trial.Player.limitTopRightRange));
                arena.SpawnSquareFence();
                break;
            case "vertical":
                arena.SpawnArenaVerticalByRange();
                arena.SpawnVerticalFence();
                break;
            default:
                arena.SpawnCircleRange(150, 18.5f);
                arena.SpawnCircleFence();
                break;
        }
        Assert.True(Trial.Player.isBossSpawning);
        Assert.InRange(Trial.Player.ClampInsideAreaLimit(100, 0).X, 5, x); // whoever leaps at the player stays inside
        Assert.Equal(pieces, Find.CountWithTag(Tags.Fence));
        Assert.Equal(new Vector2(x, y), arena.fenceHarmfuls[0].Position2);
        int gems = Find.CountWithTag(Tags.Pickup);
        arena.hideFence();
        Assert.Equal((0, gems + pieces), (Find.CountWithTag(Tags.Fence), Find.CountWithTag(Tags.Pickup)));
        Assert.Equal((false, Vector2.Zero), (Trial.Player.isBossSpawning, Trial.Player.limitTopRightRange)); // nobody is held where it stood
    }

    /// <summary>Their time would end them on half the way.</summary>
    [Theory]
    [InlineData(false)]
    [InlineData(true)]
    public void Bursting_shots_fly_to_the_fence_and_end_there(bool isRound)
    {
        var player = Trial.Player;
        var middle = player.Position2 + new Vector2(0, 8);
        var arena = Arena.Spawn("ArenaBoss", middle)!.Get<ArenaBoss>()!;
        if (isRound)
        {
            player.centerCircle = middle;
            arena.SpawnCircleRange(150, 18.5f);
        }
        else
        {
            arena.SpawnArenaByRange();
        }
        var cross = GameDataManager.enemy!.listEnemySkill.Find(skill => skill.way == EnemyWay.Cross)!.Clone();
        cross.piercing = true; // the player stands in the way
        SkillEnemySummon.Cast(cross, Enemy(middle), player.Object);
        int Flying() => Find.AllWithTag(Tags.EnemyShot).Count(shot => shot.Get<Projectile>()!.enemySkill == cross);
        Trial.Run(cross.duration + 0.4f);
        Assert.Equal(4, Flying());
        Trial.Run(4);
        Assert.Equal(0, Flying());
    }

    [Theory]
    [InlineData("1210035", true)]
    [InlineData("1210000", false)]
    public void Some_shove_the_player_out_of_their_way(string name, bool shoves)
    {
        var player = Trial.Player;
        player.pilot = () => Vector2.Zero;
        var before = player.Position2;
        ObjectPooler.SharedInstance!.AddObject(name, "Enemys/" + name, 1, true);
        Trial.Horde.Spawn(int.Parse(name), 1000, 0, new Vector2(2, 0), false, false);
        for (int i = 0; i < 100; i++)
        {
            World.Frame(0.02f);
        }
        Assert.Equal(shoves, (player.Position2 - before).Length() > 1);
    }

    /// <summary>However wide he is drawn: he must not push the player along without reaching him.</summary>
    [Theory]
    [InlineData("1220000")]
    [InlineData("Boss_000")]
    public void Who_waits_for_a_large_one_is_hurt_by_his_touch(string name)
    {
        var player = Trial.Player;
        player.disableAction.Flip();
        player.pilot = () => Vector2.Zero;
        Trial.Horde.PauseSpawn();
        AIController.SharedInstance!.KillAll();
        ObjectPooler.SharedInstance!.AddObject(name, "Enemys/" + name, 1, true);
        var o = ObjectPooler.SharedInstance.GetPooledObject(name)!;
        o.Position2 = player.Position2 + new Vector2(4, 0);
        o.Get<Health>()!.maxHP = 1000;
        var enemy = o.Get<AIComponent>()!;
        enemy.damageToPlayer = 10;
        enemy.thisSpecialTimer = 60;
        enemy.enemySkills.Add(new EnemySkill()); // those with skills steer themselves
        o.SetActive(true);
        float before = player.playerHealth.HP;
        Trial.Run(3);
        Assert.True(player.playerHealth.HP < before, $"{(player.Position2 - enemy.Position2).Length()} apart");
    }

    /// <summary>The way out of the circle where he will land leads up, too: there his picture flies over the player.</summary>
    [Fact]
    public void Who_jumps_hurts_nobody_behind_him_and_touches_again_when_he_is_down()
    {
        var player = Trial.Player;
        player.disableAction.Flip();
        player.pilot = () => Vector2.Zero;
        Trial.Horde.PauseSpawn();
        AIController.SharedInstance!.KillAll();
        ObjectPooler.SharedInstance!.AddObject("Boss_008", "Enemys/Boss_008", 1, true);
        var boss = Arena.Spawn("Boss_008", player.Position2 - new Vector2(0, 4.5f))!.Get<AIComponent>()!;
        (boss.damageToPlayer, boss.thisSpecialTimer) = (10, 60);
        boss.enemySkills.Add(new EnemySkill());
        SkillEnemySummon.Cast(new EnemySkill { way = EnemyWay.Jump, damage = 1, size = 1.1f, duration = 1.6f }, boss, player.Object);
        float highest = boss.Position2.Y;
        for (int i = 0; i < 100; i++)
        {
            Trial.Run(0.02f);
            highest = Math.Max(highest, boss.Position2.Y);
        }
        Assert.True(highest > player.Position2.Y);
        Assert.Equal(player.playerHealth.maxHP, player.playerHealth.HP);
        Trial.Run(3);
        Assert.True(player.playerHealth.HP < player.playerHealth.maxHP);
    }

    /// <summary>He slides around what stands there, and so do the others.</summary>
    [Fact]
    public void Nobody_walks_through_a_prop()
    {
        var prop = Find.All<NavObstacle>().First(o => o.IsRound && o.Enabled && o.Object.ActiveInHierarchy);
        var enemy = Enemy(prop.Position2 + new Vector2(0.1f, 0));
        Trial.Player.Position2 = prop.Position2 + new Vector2(0, -0.2f);
        Trial.Run(0.1f);
        Assert.True((Trial.Player.Position2 - prop.Position2).Length() >= prop.Size.X / 2);
        Assert.True((enemy.Position2 - prop.Position2).Length() >= prop.Size.X / 2);
    }

    /// <summary>A third of those who come from above or below walked with their backs to him.</summary>
    [Fact]
    public void Who_comes_almost_straight_down_looks_where_he_walks()
    {
        var player = Trial.Player;
        player.disableAction.Flip();
        player.pilot = () => Vector2.Zero;
        foreach (int side in new[] { 1, -1 })
        {
            var enemy = Enemy(player.Position2 + new Vector2(2 * side, 9));
            (enemy.maxMoveSpeed, enemy.agent!.Lane, enemy.Object.LocalScale) = (1, 0, new Vector3(side, 1, 1));
            Trial.Run(0.5f);
            Assert.Equal(-side, Math.Sign(enemy.Object.LocalScale.X));
        }
    }

    [Theory]
    [InlineData(1.4f, 10)]
    [InlineData(1.5f, 0)]
    public void A_burst_at_death_hurts_at_once_who_stands_close_and_only_by_its_own_damage(float away, int hurt)
    {
        var player = Trial.Player;
        var enemy = Enemy(player.Position2 + new Vector2(away, 0));
        SkillEnemySummon.Cast(new EnemySkill { way = EnemyWay.DeathBurst, damage = 10, size = 1.1f }, enemy, player.Object);
        Assert.Equal(player.playerHealth.maxHP - hurt, player.playerHealth.HP);
    }

    /// <summary>Its last burn falls on its end, and who dies in the player's own fire lays his late in a step.</summary>
    [Fact]
    public void An_enemys_fire_burns_as_often_whenever_he_dies()
    {
        var player = Trial.Player;
        player.disableAction.Flip();
        player.pilot = () => Vector2.Zero;
        Trial.Horde.PauseSpawn();
        Trial.Run(1); // who was on his way
        AIController.SharedInstance!.KillAll();
        var dead = Enemy(player.Position2);
        dead.Object.SetActive(false);
        var fire = new EnemySkill { way = EnemyWay.Pool, bulletType = "enemy_fire_pool", damage = 7, size = 1, duration = 1, interval = 0.5f };
        for (int i = 0; i < 8; i++)
        {
            player.playerHealth.HP = player.playerHealth.maxHP;
            World.AfterPhysicsTicks += Lay;
            for (int frame = 0; frame < 100; frame++)
            {
                World.Frame(0.013f);
            }
            Assert.Equal(3 * fire.damage, player.playerHealth.maxHP - player.playerHealth.HP);
        }

        void Lay()
        {
            World.AfterPhysicsTicks -= Lay;
            SkillEnemySummon.Cast(fire, dead, player.Object);
        }
    }

    [Fact]
    public void A_slow_and_a_freeze_act_on_everybody_and_a_push_on_those_without_skills()
    {
        Trial.Player.disableAction.Flip(); // his bullets push, too
        foreach (bool skilled in new[] { false, true })
        {
            var enemy = Enemy(Trial.Player.Position2 + new Vector2(12, 0));
            (enemy.maxMoveSpeed, enemy.moveComponent!.knockbackForce) = (2, 1);
            if (skilled)
            {
                enemy.enemySkills.Add(new EnemySkill { way = EnemyWay.Sprint, cooldown = -1 });
            }
            Trial.Player.pilot = () => Vector2.Zero;
            float Way()
            {
                float before = (enemy.Position2 - Trial.Player.Position2).Length();
                for (int i = 0; i < 15; i++)
                {
                    Trial.Player.playerHealth.HP = Trial.Player.playerHealth.maxHP;
                    World.Frame(0.02f);
                }
                return before - (enemy.Position2 - Trial.Player.Position2).Length();
            }
            Way();
            float free = Way();
            Assert.InRange(free, 0.4f, 0.7f);
            enemy.moveComponent.percentSlowDown = 0.5f;
            Assert.InRange(Way(), free * 0.45f, free * 0.55f); // half as fast, not a quarter
            enemy.moveComponent.percentSlowDown = 0;
            Way();
            Knockback.Push(enemy.moveComponent, Vector2.UnitX, 3);
            float pushed = Way();
            Assert.True(skilled ? pushed > free * 0.8f : pushed < -0.2f);
            enemy.frozen = true;
            Assert.Equal(0, Way(), 3);
            enemy.Object.SetActive(false);
        }
    }
}

public sealed class SquareGroundTests : BattleTest
{
    const int HighNoon = 1500007;

    static bool IsInside(Vector2 at)
    {
        var jostled = new Vector2(0.5f);
        var (low, high) = (Trial.Player.limitBottomLeftRange - jostled, Trial.Player.limitTopRightRange + jostled);
        return at.X >= low.X && at.X <= high.X && at.Y >= low.Y && at.Y <= high.Y;
    }

    [Fact]
    public void Everybody_appears_inside_the_walls()
    {
        Start(HighNoon, mode: PlayMode.DailyChallenge, health: 50);
        Trial.Player.pilot = () => new Vector2(1, 1); // into the corner, where most of the ring lies outside
        int seen = 0;
        for (int i = 0; i < 60; i++)
        {
            Trial.Run(0.5f);
            Assert.All(AIController.aiComponents, enemy => Assert.True(IsInside(enemy.Position2)));
            seen = Math.Max(seen, AIController.aiComponents.Count);
        }
        Assert.InRange(seen, 5, 200);
    }
}

public sealed class LaneTests : BattleTest
{
    const int DragStrip = 1500001;

    [Fact]
    public void Who_is_driven_away_is_not_carried_back_to_where_the_battle_began()
    {
        Start(DragStrip, mode: PlayMode.DailyChallenge);
        Trial.Player.Position2 = new Vector2(0, 100);
        ObjectPooler.SharedInstance!.AddObject("1210000", "Enemys/1210000", 1, true);
        Trial.Horde.Spawn(1210000, 1000, 0, new Vector2(0, 3), false, false);
        var enemy = AIController.aiComponents[^1];
        Trial.Player.Protect(1);
        Trial.Run(0.5f);
        Assert.InRange((enemy.Position2 - Trial.Player.Position2).Length(), 3.5f, 10);
    }

    /// <summary>Who stood at the wall was surrounded from behind it, where his shots end.</summary>
    [Fact]
    public void Nobody_walks_through_its_walls()
    {
        Start(DragStrip, mode: PlayMode.DailyChallenge, health: 1000);
        var player = Trial.Player;
        player.disableAction.Flip();
        player.pilot = () => Vector2.UnitX;
        for (int i = 0; i < 50; i++)
        {
            Trial.Run(0.5f);
            Assert.All(AIController.aiComponents, ai => Assert.InRange(ai.Position2.X, player.limitBottomLeftRange.X - 0.5f, player.limitTopRightRange.X + 0.5f));
        }
        Assert.True(AIController.aiComponents.Count > 10);
    }

    [Fact]
    public void Large_ones_shove_the_player_also_far_from_where_the_battle_began()
    {
        Start(DragStrip, mode: PlayMode.DailyChallenge);
        var player = Trial.Player;
        player.pilot = () => Vector2.Zero;
        player.Position2 = new Vector2(0, 100);
        ObjectPooler.SharedInstance!.AddObject("1220000", "Enemys/1220000", 1, true);
        Trial.Horde.Spawn(1220000, 1000, 0, new Vector2(0, -2.5f), true, false);
        for (int i = 0; i < 150; i++)
        {
            World.Frame(0.02f);
        }
        Assert.True(player.Position2.Y > 101, $"{player.Position2}");
    }
}

public sealed class ReturningShotTests : BattleTest
{
    /// <summary>An axe flies to the fence, and from there back into the hand that threw it.</summary>
    [Theory]
    [InlineData(1230013)]
    [InlineData(1230023)]
    [InlineData(1230025)]
    public void What_a_boss_throws_on_open_ground_comes_back_to_him(int thrower)
    {
        const int OldWood = 1500005;
        var rows = GameDataManager.dailyChallengeConfigData!.dailyChallengeMapConfigs.Find(s => s.stageID == OldWood)!.listDataSpawn;
        rows[^1].boss = thrower;
        Start(OldWood, mode: PlayMode.DailyChallenge, row: rows.Count - 1, health: 500);
        Trial.Player.pilot = () => Vector2.Zero;
        Assert.True(RunUntil(() => Find.CountWithTag(Tags.Boss) > 0, 20));
        var boss = Find.AllWithTag(Tags.Boss)[0];
        var farthest = new Dictionary<SceneObject, float>();
        bool caught = false;
        for (int i = 0; i < 3000 && !caught; i++)
        {
            World.Frame(0.02f);
            foreach (var shot in Find.AllWithTag(Tags.EnemyShot))
            {
                float distance = (shot.Position2 - boss.Position2).Length();
                if (shot.Get<Projectile>() is { BackToBoss: true })
                {
                    farthest[shot] = Math.Max(farthest.GetValueOrDefault(shot), distance);
                    caught |= farthest[shot] > 6 && distance < 1;
                }
            }
        }
        Assert.True(caught);
    }
}

public sealed class RoundFenceTests : BattleTest
{
    /// <summary>A round fence has no corners between which a place could be drawn.</summary>
    [Fact]
    public void Helpers_appear_all_over_the_arena()
    {
        const int GarbageDay = 1500006;
        int last = GameDataManager.dailyChallengeConfigData!.dailyChallengeMapConfigs.Find(s => s.stageID == GarbageDay)!.listDataSpawn.Count - 1;
        Start(GarbageDay, mode: PlayMode.DailyChallenge, row: last, health: 500);
        Trial.Player.disableAction.Flip(); // they live
        Trial.Player.pilot = () => Vector2.Zero;
        List<Vector2> Helpers() => [.. AIController.aiComponents.Where(ai => ai.enemyType == EnemyType.Mob && ai.Object.Tag == Tags.Enemy).Select(ai => ai.Position2 - Trial.Player.centerCircle)];
        Assert.True(RunUntil(() => Trial.Player.centerCircle != Vector2.Zero && Find.CountWithTag(Tags.Boss) > 0 && Helpers().Count > 5, 60));
        Assert.All(Helpers(), at => Assert.InRange(at.Length(), 0, PlayerController.CircleRadius));
        Assert.True(Helpers().Max(at => at.X) - Helpers().Min(at => at.X) > PlayerController.CircleRadius / 2, string.Join(' ', Helpers()));
    }
}
