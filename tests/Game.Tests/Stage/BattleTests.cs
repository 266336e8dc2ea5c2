using Xunit;

namespace AshBastion.Game.Tests;

public sealed class BattleTests : WorldTest
{
    public BattleTests() => Headless.Configure();

    [Fact]
    public void A_cleared_floor_leads_through_its_gate_to_the_next()
    {
        Headless.Start(strength: 5);
        for (int i = 0; i < 200 && MapBeginConfigure.Instance!.currentFloor == 0; i++)
        {
            Headless.Run(1);
        }
        Assert.Equal(1, MapBeginConfigure.Instance!.currentFloor);
        Assert.Equal(MapBeginConfigure.Instance.currentMap!.obstacleTile, Crowd.Walls);
        Assert.Equal(Headless.Horde.currentWave, SelectedMap.Stage!.listDataSpawn[8]);
        Assert.Equal(174, Headless.Map.enemyKilled); // every enemy of the first floor's rows
    }
}
