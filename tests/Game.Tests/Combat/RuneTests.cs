using Xunit;

namespace AshBastion.Game.Tests;

public sealed class RuneTests : ArenaTest
{
    /// <summary>Every rule of the day that changes the player can be met, and its text keeps its word.</summary>
    [Theory]
    [InlineData(2510002, "reach")]
    [InlineData(2510007, "damage")]
    [InlineData(2510008, "fire")]
    [InlineData(2510009, "speed")]
    [InlineData(2510010, "damage")]
    [InlineData(2510011, "damage")]
    [InlineData(2510012, "shield")]
    [InlineData(2510013, "food")]
    [InlineData(2510014, "magazine")]
    [InlineData(2510015, "graves")]
    [InlineData(2510016, "passive")]
    [InlineData(2520012, "standing")]
    public void ARuleOfTheDayChangesThePlayer(int id, string what)
    {
        Open();
        DifficultyModifier.AddAll();
        var game = new SceneObject("Game", active: false).Add(new GameController());
        float lost = 0;
        float Value() => what switch
        {
            "reach" => Player.pickupRange.LocalScale.X,
            "damage" => Player.stats[StatType.BulletDamage].Modify(0),
            "speed" => Player.stats[StatType.MoveSpeed].Modify(0),
            "shield" => Player.playerHealth.isInvincible.value ? 1 : 0,
            "food" => Find.All<HPPickup>().Count,
            "graves" => Find.All<MolotovBurn>().Count,
            "passive" => Player.passiveUpRate[0],
            "standing" => lost,
            "magazine" => Player.ammo.infiniteAmmo.value ? 1 : 0,
            _ => ObjectPooler.SharedInstance!.GetAllPooledObjects("PF_TrailBurn")!.Count(o => o.ActiveSelf),
        };
        float before = Value();
        Resources.Load<DifficultyModifier>($"MapBuff/{id}")!.ModifyGame(game);
        Player.pilot = () => what == "standing" ? Vector2.Zero : Vector2.UnitX;
        for (int i = 0; i < 50; i++)
        {
            Place(30, 30, 10).HPChange(-10);
        }
        Player.playerHealth.HPChange(-60);
        Player.playerHealth.onHurt.Add(change => lost -= change);
        Run(2.5f);
        Assert.True(Value() > before, $"{what}: {before}, then {Value()}");
    }

    /// <summary>A belt with a shield of its own changes nothing about that.</summary>
    [Fact]
    public void ABlessingBringsAShieldThatComesBack()
    {
        Open();
        LoadoutInitializer.Instance.LoadEquipmentSkill(new EquipmentData { equipmentId = 2140003, currentRarity = Rarity.Excellent });
        var health = Player.playerHealth;
        health.isInvincible.Flip(); // his shoes protect him at the beginning
        var rune = Templates.Make("Runes/Blessing")!;
        rune.SetActive(true);
        rune.Get<Rune>()!.Attach(Player, 1);
        Run(1);
        health.isInvincible.UnFlip();
        Run(3);
        var shield = Player.Object.GetInChildren<HolyShield>(true)!.shield;
        Assert.Equal((true, 25), (health.isInvincible.value, shield.cooldownTime));
        health.HPChange(-10);
        Run(1);
        health.HPChange(-10);
        Assert.Equal((false, 90), (health.isInvincible.value, health.HP));
        Run(26);
        Assert.True(health.isInvincible.value);
    }
}
