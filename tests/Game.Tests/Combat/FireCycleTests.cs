using Xunit;

namespace AshBastion.Game.Tests;

public sealed class FireCycleTests : ArenaTest
{
    [Fact]
    public void FiresAfterTwoSecondsEmptiesTheMagazineAndReloads()
    {
        Open(Gun(magazine: 6, fireRate: 0.5f, reload: 2));
        Place(5, 0, 100000);
        var shots = new List<double>();
        Player.gun.OnShoot.Add(() => shots.Add(Time.Real));

        Run(8);

        Assert.InRange(shots[0], 2, 2.1);
        for (int i = 1; i < 6; i++)
        {
            Assert.InRange(shots[i] - shots[0], i * 0.5 - 0.03, i * 0.5 + 0.03);
        }
        // The last shot's pause, then the reload.
        Assert.InRange(shots[6] - shots[0], 5, 5.15);
    }

    /// <summary>Also after a while in which the magazine did not empty, and after a revival.</summary>
    [Fact]
    public void ACrossbowShowsTheArrowsThatItHas()
    {
        Open(Gun(magazine: 6, fireRate: 0.1f, reload: 60, GunId.Crossbow));
        Place(5, 0, 100000);
        int shots = 0;
        Player.gun.OnShoot.Add(() => shots++);
        while (shots < 2)
        {
            Run(0.02f);
        }
        Player.ammo.infiniteAmmo.Flip();
        Run(1);
        Player.ammo.infiniteAmmo.UnFlip();
        Assert.Equal((4, 4), Arrows());
        Player.playerHealth.HPChange(-1000);
        Player.OnRevival(30);
        shots = 0;
        while (shots < 1)
        {
            Run(0.02f);
        }
        Assert.Equal((3, 3), Arrows());

        (int, int) Arrows() => (Player.ammo.amount, Player.bows!.Children.Count(bow => bow.Children[0].ActiveSelf));
    }

    [Fact]
    public void DeathTiesTheHandsAndRevivalGivesAllBack()
    {
        Open();
        var enemy = Place(5, 0, 100000);
        Run(3);
        Player.playerHealth.HPChange(-1000);
        Run(1); // what was in the air has landed
        float left = enemy.HP;
        Player.pilot = () => Vector2.UnitX;
        var place = Player.Position2;
        Run(3);
        Assert.Equal((left, place), (enemy.HP, Player.Position2));

        Player.OnRevival(50);
        Run(3);
        Assert.Equal(50, Player.playerHealth.HP);
        Assert.True(enemy.HP < left - 1);
        Assert.NotEqual(place, Player.Position2);
        Assert.Equal((0, 0), (Player.disableMove.flips, Player.disableAction.flips));
    }
}
