using AshBastion.Contract;
using Xunit;

namespace AshBastion.Game.Tests;

public sealed class InventoryTests : WorldTest
{
    [Theory]
    [InlineData("1:Gold:100", TypeResources.Resources, 0, 100)]
    [InlineData("Resources:2:5", TypeResources.Resources, 2, 5)]
    [InlineData("2:7", TypeResources.Artifact, 7, 0)]
    public void An_item_is_read_from_its_text(string text, TypeResources type, int id, int value)
    {
        var item = UtilityGame.GetItemsFromString(text + "~1:Gem:1")[0];
        Assert.Equal((type, id, value), (item.type, item.id, item.value));
        Assert.Throws<FormatException>(() => new Item("1:Diamond:5"));
    }

    [Fact]
    public void What_a_player_owns_is_changed_in_his_record_and_saved()
    {
        SpareManagers.Add();
        var game = GameManager.Instance!;
        game.LoadPlayerCreated();
        var owned = ResourcesUtil.Instance!;
        int heard = 0;
        EventDispatcher.Instance!.RegisterListener(EventID.ChangeGold, (_, _) => heard++);
        Assert.Equal(150, owned.GetResource(TypeResourcesValue.Gold)); // a new player's first gold
        owned.SubResource(TypeResources.Resources, (int)TypeResourcesValue.Gold, 500, true);
        owned.AddResource(TypeResources.Artifact, 12, 5);
        owned.AddResource(TypeResources.Artifact, 12, 5);
        Assert.Equal((1, 0L), (heard, owned.GetResource(TypeResourcesValue.Gold)));

        game.LoadPlayerCreated();
        Assert.Equal((0L, 10L), (owned.GetResource(TypeResourcesValue.Gold), owned.GetResource(TypeResources.Artifact)!.GetValue(12)));
        Assert.False(owned.CheckResource(new Item("2:12:11")));
    }
}
