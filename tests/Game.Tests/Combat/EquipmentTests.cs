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
