using Xunit;

namespace AshBastion.Game.Tests;

public sealed class PickupTests : ArenaTest
{
    static Pickup Drop(float x, XPType type)
    {
        var gem = Arena.Spawn("SmallXP", new Vector2(x, 0))!.Get<XPPickup>()!;
        gem.setExp(type);
        return gem;
    }

    [Fact]
    public void GemsInReachFlyInAndBringLevelsOneByOne()
    {
        Open();
        var levels = new List<float>();
        Player.playerXP.OnLevelChanged.Add(level => levels.Add(level));
        Drop(1, XPType.XP_BLUE);
        Drop(1.5f, XPType.XP_BLUE);
        Drop(-1, XPType.XP_BLUE);
        Drop(-1.5f, XPType.XP_BLUE);
        Drop(12, XPType.XP_YELLOW);
        Run(2);
        Assert.Equal([2, 30], [.. levels, Player.playerXP.xp]); // 40 collected, the first level took 10
        Player.playerXP.CheckLevelUp();
        Run(0.1f);
        Assert.Equal([2, 3, 10], [.. levels, Player.playerXP.xp]);
        Assert.Single(Find.AllWithTag(Tags.Pickup));
    }

    /// <summary>It leaps out of the dead only for the eyes.</summary>
    [Fact]
    public void GemCanBeTakenWhileItLeaps()
    {
        Open();
        var gem = (XPPickup)Drop(0.8f, XPType.XP_GREEN);
        GemShine.Instance!.Leap(gem);
        Assert.Equal(0, gem.xpSpriteRenderer!.Color.A);
        Run(0.05f);
        Assert.Equal((true, 255), (gem.IsFlying, gem.xpSpriteRenderer.Color.A));
        Run(1);
        Assert.Equal(4, Player.playerXP.xp);

        var far = (XPPickup)Drop(12, XPType.XP_GREEN);
        GemShine.Instance.Leap(far);
        Run(0.3f);
        Assert.Equal(0, far.xpSpriteRenderer!.Color.A);
        Run(0.4f);
        Assert.Equal(255, far.xpSpriteRenderer.Color.A);
    }

    [Fact]
    public void CollectingAllEndsWhenTheLastHasArrivedAndLeavesBombs()
    {
        Open();
        int done = 0;
        Player.CollectAllPickup(() => done++);
        Assert.Equal(1, done);

        Drop(8, XPType.XP_GREEN);
        var bomb = Templates.Make("PF_Bomb")!;
        bomb.Position2 = new Vector2(9, 0);
        bomb.SetActive(true);
        var meat = Templates.Make("PF_HPPickup")!;
        meat.Position2 = new Vector2(7, 0);
        meat.SetActive(true);
        Player.CollectAllPickup(() => done++);
        Run(1);
        Player.CollectAllPickup(() => done++); // a second call must not strand the first
        Assert.Equal(1, done);
        Run(3);
        Assert.Equal(3, done);
        Assert.True(bomb.ActiveSelf);
        Assert.False(meat.ActiveSelf);
    }

    [Fact]
    public void TooManyGemsMeltTogetherAndNoExperienceIsLost()
    {
        Open();
        const int count = ExpAutoSpawner.MAX_NUM_EXP_IN_SCREEN + 2;
        ExpAutoSpawner.listExp.Clear();
        new SceneObject("Gems").Add(new ExpAutoSpawner());
        Run(0.02f);
        for (int i = 0; i < count; i++)
        {
            Drop(100, XPType.XP_GREEN);
        }
        var oldest = ExpAutoSpawner.listExp[0].Object;
        ExpAutoSpawner.listExp[0].OnPickup(Player.pickupRange, true, null);
        Run(0.04f);
        var left = Find.AllWithTag(Tags.Pickup);
        Assert.Equal(count - ExpAutoSpawner.NUM_EXP_DESPAWN, left.Count);
        Assert.Equal(left.Count, ExpAutoSpawner.listExp.Count);
        Assert.Equal(4 * count, left.Sum(gem => gem.Get<XPPickup>()!.amount));
        Assert.False(oldest.ActiveSelf || oldest.Root == Player.Object.Root);       // else it would go about with the player at its next use
    }

    [Fact]
    public void ABombPutsOutTheFiresOfEnemies()
    {
        Open();
        EnemyTemplates.Add(AshBastion.Server.GameTables.Enemy);
        var fire = Templates.Make("enemy_fire_pool")!;
        fire.Get<MolotovBurn>()!.isBoss = true;
        fire.SetActive(true);
        new BombPickup().UsePickup(Player.pickupRange);
        Assert.False(fire.ActiveSelf);
    }

    [Theory]
    [InlineData(EnemyType.Mob, false)]
    [InlineData(EnemyType.Elite, true)]
    public void WhoSurvivesABombStillCountsWhenHeDiesButOnlyElitesLeaveSomething(EnemyType type, bool leaves)
    {
        Open();
        bool counted = false, left = false;
        var enemy = Place(5, 0, 1000);
        enemy.Get<AIComponent>()!.enemyType = type;
        enemy.counted = () => counted = true;
        enemy.AddDeadAction(() => left = true);
        new BombPickup { multiDamage = 5 }.UsePickup(Player.pickupRange);
        Assert.InRange(enemy.HP, 1, 999);
        enemy.HPChange(-1000);
        Assert.Equal((true, leaves), (counted, left));
    }
}
