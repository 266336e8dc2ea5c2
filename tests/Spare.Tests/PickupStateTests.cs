using Xunit;

namespace AshBastion.Game.Tests;

public sealed class PickupStateTests : BattleTest
{
    [Fact]
    public void A_chest_holds_the_battle_until_the_player_has_taken_it_once()
    {
        Start();
        var battle = GameController.instance!;
        battle.Object.Add<PickupWatcher>();
        Run(0.02f);
        var chest = battle.Object.Add<ChestPickup>();
        chest.PostNotification(ChestPickup.ChestPickupEvent);
        Assert.IsType<CombatState>(battle.CurrentState); // nothing is on offer, so nothing could end the pause

        var state = battle.GetState<ChestState>();
        var gift = new Counting();
        (state._currPowerup, state.panel) = (gift, ChestUIController.Make(Canvas.Make("Chest")));
        chest.PostNotification(ChestPickup.ChestPickupEvent);
        Assert.True(PauseController.isPaused);
        Run(2);
        state.panel.takeButton.Press();
        state.panel.takeButton.Press();
        Run(1);
        Assert.IsType<CombatState>(battle.CurrentState);
        Assert.Equal((1, false), (gift.applied, PauseController.isPaused));
    }

    [Fact]
    public void A_skill_chest_that_is_fetched_opens_one_roll()
    {
        Start();
        var battle = GameController.instance!;
        var chest = Arena.Spawn("SkillChest", AIController.SharedInstance!.Player.Position2 + new Vector2(6, 0))!.Get<SkillChest>()!;
        battle.StartRoutine(chest.Pickup(AIController.SharedInstance.Player.pickupRange));
        Run(1);
        Assert.Equal((true, 1), (battle.RollIsOpen, battle.OwedChests));
    }

    sealed class Counting : Powerup
    {
        public int applied;

        public override void Apply(SceneObject target) => applied++;
    }
}
