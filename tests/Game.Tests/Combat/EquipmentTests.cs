using Xunit;

namespace AshBastion.Game.Tests;

public sealed class EquipmentTests : ArenaTest
{
    static List<string> Live(PlayerController player) =>
        player.Object.GetAllInChildren<EquipmentEffect>().ConvertAll(e => e.runeName["PF_EquipmentSkill_".Length..]);

    [Theory]
    [InlineData(Rarity.Normal, "")]
    [InlineData(Rarity.Good, "")]
    [InlineData(Rarity.Better, "2110001_1")]
    [InlineData(Rarity.Excellent_2, "2110001_1 2110001_2")]
    [InlineData(Rarity.Legend, "2110001_1 2110001_3")] // the fourth power replaces the third
    public void RarityOpensThePowersOfAnItem(Rarity rarity, string powers)
    {
        Open();
        LoadoutInitializer.Instance.LoadEquipmentSkill(new EquipmentData { equipmentId = 2110001, currentRarity = rarity });
        Assert.Equal(powers, string.Join(' ', Live(Player)));
    }

    /// <summary>Twice "up to 30 %" is 60 %: the second may not take the place of the first.</summary>
    [Fact]
    public void TwoItemsWithOnePowerAddUp()
    {
        Open();
        Player.disableAction.Flip();
        foreach (int item in new[] { GunId.Scattergun, 2120004 })
        {
            LoadoutInitializer.Instance.LoadEquipmentSkill(new EquipmentData { equipmentId = item, currentRarity = Rarity.Legend });
        }
        var enemy = Place(5, 5);
        enemy.HPChange(-100);
        Assert.Equal(840, enemy.HP, 0.01f);
    }

    [Fact]
    public void TheEmbersOfAPendantBurnWhoIsNear()
    {
        Open();
        Player.disableAction.Flip();
        LoadoutInitializer.Instance.LoadEquipmentSkill(new EquipmentData { equipmentId = 2110000, currentRarity = Rarity.Excellent });
        var (near, far) = (Place(1.5f, 0), Place(4, 0));
        Run(1.2f);
        Assert.InRange(near.HP, 1, 999);
        Assert.Equal(1000, far.HP);
    }

    /// <summary>"A volley to all 4 sides", not the magazine four times.</summary>
    [Theory]
    [InlineData(GunId.Revolver, 4)]
    [InlineData(GunId.Scattergun, 12)]
    [InlineData(GunId.Whip, 4)]
    [InlineData(GunId.Gatling, 4)]
    [InlineData(GunId.TwinNeons, 40)] // twice
    public void AGunnersBeltFiresWhatOnePullOfTheTriggerFires(int gun, int shots)
    {
        Open(Gun(magazine: 3, fireRate: 0.5f, reload: 2, gun));
        Player.disableAction.Flip();
        LoadoutInitializer.Instance.LoadEquipmentSkill(new EquipmentData { equipmentId = 2140000, currentRarity = Rarity.Excellent });
        Run(0.02f);
        int fired = 0;
        NotificationHandler count = (_, _) => fired++;
        this.AddObserver(count, Shooter.BulletShotEvent);
        const int Shots = 6;    // enough for one volley of every gun, and not for two
        for (int i = 0; i < Shots; i++)
        {
            Player.gun.OnShoot.Invoke();
        }
        Run(1.5f);
        this.RemoveObserver(count, Shooter.BulletShotEvent);
        Assert.Equal(shots, fired);
    }

    /// <summary>An attack ten times in a second, and each hurts one more.</summary>
    [Fact]
    public void TheMittsFireHurtsAsMuchAsItSays()
    {
        Open();
        Player.disableAction.Flip();
        Player.stats[StatType.BulletDamage].UpdateBaseValue(20);
        LoadoutInitializer.Instance.LoadEquipmentSkill(new EquipmentData { equipmentId = 2120001, currentRarity = Rarity.Excellent });
        Player.stats[StatType.CritRate].UpdateBaseValue(101);
        var enemy = Place(5, 5);
        enemy.HPChange(-10);
        Player.stats[StatType.CritRate].UpdateBaseValue(-100);
        Run(2);
        Assert.Equal(1000 - 15 - 10 * 21, enemy.HP);
    }

    /// <summary>The dead burst as far in a chapter as on open ground; only a boss in his arena is larger than his place.</summary>
    [Theory]
    [InlineData(false)]
    [InlineData(true)]
    public void ABlastReachesAsFarAsItIsSeen(bool fenced)
    {
        Open();
        Player.disableAction.Flip();
        Player.isBossSpawning = fenced;
        Health[] all = [Place(5, 5), Place(7.2f, 5), Place(5, 7.2f)];
        all[2].Object.Tag = Tags.Boss;
        Run(0.04f);
        var blast = ObjectPooler.SharedInstance!.GetPooledObject("GrenadeExplosion")!;
        blast.GetInChildren<Harmful>(true)!.damageAmount = 10;
        blast.Position2 = new Vector2(5.5f, 5);
        blast.SetActive(true);
        Run(0.1f);
        Assert.Equal([990, 1000, fenced ? 990 : 1000], all.Select(h => h.HP));
    }

    /// <summary>"Halves reload and cooldowns for 5 s": a second hit within them took the other half.</summary>
    [Fact]
    public void TheChampionsBeltLeavesHalfOfEachPause()
    {
        Open();
        Player.disableAction.Flip();
        LoadoutInitializer.Instance.LoadEquipmentSkill(new EquipmentData { equipmentId = 2140002, currentRarity = Rarity.Epic });
        List<float> reload = [];
        for (int i = 0; i < 2; i++)
        {
            var elite = Place(5, 5, 1);
            elite.Get<AIComponent>()!.enemyType = EnemyType.Elite;
            elite.HPChange(-10);
            Player.playerHealth.HPChange(-1);
            reload.Add(Player.gun.reloadDuration);
            Run(4);
        }
        reload.Add(Player.gun.reloadDuration);
        Run(2);
        Assert.Equal([1, 1, 1, 2], [.. reload, Player.gun.reloadDuration]);
    }

    /// <summary>All powers of all items at once, with kills, hurts, meat, steps and a revival.</summary>
    [Fact]
    public void EveryPowerLivesThroughAFightAndLeavesTheLobbysStatsAlone()
    {
        Open();
        foreach (int item in AshBastion.Server.Items.AllKinds.Select(kind => kind.itemId))
        {
            LoadoutInitializer.Instance.LoadEquipmentSkill(new EquipmentData { equipmentId = item, currentRarity = Rarity.Legend });
        }
        var player = Player;
        int step = 0;
        player.pilot = () => Vec.FromAngle(step * 3);
        for (; step < 400; step++)
        {
            if (step % 5 == 0)
            {
                var enemy = Place(player.Position2.X + 3, player.Position2.Y, 30);
                enemy.Get<AIComponent>()!.enemyType = step % 50 == 0 ? EnemyType.Elite : EnemyType.Mob;
            }
            if (step % 40 == 0)
            {
                player.playerHealth.isFromProjectile = true;
                player.playerHealth.HPChange(-5);
                player.onPickup.Invoke();
            }
            Run(0.02f);
        }
        player.playerHealth.onRevive.Invoke();
        Run(1);
        Assert.True(player.stats[StatType.BulletDamage].Modify(0) > 1.5f);

        Scenes.Add("Empty", () => { });
        Scenes.Load("Empty");
        Run(0.04f);
        Assert.Equal(1, Loadout.stats[StatType.BulletDamage].Modify(0));
        Assert.Equal(100, Loadout.stats[StatType.MaxHP].Modify(0));
    }
}
