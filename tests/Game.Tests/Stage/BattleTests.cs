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
}
