using Xunit;

namespace AshBastion.Game.Tests;

/// <summary>What the lobby computes from a player's things, and a battle that is fought with them.</summary>
public sealed class WornItemTests : BattleTest
{
    static StatData Stat(StatType type, float value) => new() { type = type, value = value };

    static LoginData Player(params EquipmentData[] worn) => new()
    {
        evolve = new Evolve { bonusStatsData = [new() { value = 30 }, new() { value = 5 }] },
        equipmentDataResponse = new EquipmentDataResponse
        {
            equipedData = new EquipedData { equipedWeapon = "gun", equipedArmor = "coat", equipedShoes = "sold" },
            equipmentDatas = [.. worn],
            gadgetSlots = new GadgetSlots { attack_1 = "part", attack_3 = "better part", defense_2 = "lost" },
            gadgets =
            [
                new() { _id = "spare part", bonusAtk = 50, current_rarity = Rarity.Excellent },
                new() { _id = "part", bonusAtk = 1, current_rarity = Rarity.Better },
                new() { _id = "better part", bonusAtk = 2, current_rarity = Rarity.Excellent },
            ],
        },
    };

    [Fact]
    public void Talents_items_and_gadgets_add_up()
    {
        GameDataManager.character = new Character { baseStats = new BaseStats { attack = 40, hp = 200 } };
        var gun = new EquipmentData
        {
            dataId = "gun",
            baseDatas = [Stat(StatType.BulletDamage, 12)],
            effectBonus = [Stat(StatType.MaxHP, 20), Stat(StatType.MaxHP, 50)],   // one too many: it belongs to nothing
        };
        (float, float) Totals(LoginData player) => BattleStats.Build(player) is { } s ? (s[StatType.BulletDamage].Modify(0), s[StatType.MaxHP].Modify(0)) : default;
        Assert.Equal((72, 230), Totals(Player(gun)));
        Assert.Equal((48, 230), Totals(Player()));
        var coat = new EquipmentData { dataId = "coat", baseDatas = [Stat(StatType.MaxHP, 10), Stat(StatType.MaxHP, 10)], levelBonus = [Stat(StatType.MaxHP, 5)], effectBonus = [Stat(StatType.MaxHP, 10)] };
        Assert.Equal((72, (200 + 25 + 30) * 1.1f), Totals(Player(gun, coat)));
        Assert.Equal(default, Totals(Player(new EquipmentData { dataId = "gun" })));
    }

    /// <summary>A coat that stands its wearer up once: he has its hit points, and its power.</summary>
    [Fact]
    public void A_worn_item_acts_in_the_battle()
    {
        Trial.Start();
        GameDataManager.LoginData = Player(new EquipmentData
        {
            dataId = "coat",
            equipmentId = 2130000,
            equipmentType = EquipmentType.Armor,
            currentRarity = Rarity.Excellent,
            baseDatas = [Stat(StatType.MaxHP, 500)],
        });
        Loadout.stats = BattleStats.Build(GameDataManager.LoginData)!;
        World.Frame(1 / 60f);
        var player = Trial.Player;
        Assert.Equal(GameDataManager.character!.baseStats.hp + 30 + 500, player.playerHealth.maxHP);
        Assert.Contains(player.Object.GetAllInChildren<EquipmentEffect>(), power => power.runeName.Contains("2130000"));
        Assert.Equal(["better part"], GameDataManager.GadgetEquip.Select(part => part._id));      // the other one is too plain to change its skill
    }

    /// <summary>Its monsters are as tough as he is strong, without the three seconds for which his blade makes him stronger.</summary>
    [Fact]
    public void The_gold_mine_measures_what_he_brings_along()
    {
        var login = Player(new EquipmentData { dataId = "gun", equipmentId = GunId.NeonBlade, currentRarity = Rarity.Epic, baseDatas = [Stat(StatType.BulletDamage, 15)] });
        Trial.Start(mode: PlayMode.GoldMine, login: login);
        Loadout.stats = BattleStats.Build(login)!;
        World.Frame(1 / 60f);
        float own = GameDataManager.character!.baseStats.attack + 5 + 15;
        Assert.Equal((own, (own + 3) * 1.3f), (Trial.Map.baseAtkGoldMine, Trial.Player.stats[StatType.BulletDamage].Modify(0)));
    }

    /// <summary>Leaving the program and going on gives nothing back; a new battle does.</summary>
    [Theory]
    [InlineData(0, 1, 1)]
    [InlineData(9, 0, 1.2f)]
    public void A_used_revival_stays_used_when_the_run_is_continued(int row, int revivesLeft, float attack)
    {
        Trial.Start(row: row, login: Player(new EquipmentData { dataId = "coat", equipmentId = 2130000, currentRarity = Rarity.Legend }));
        SaveSystem.data.powers["PF_EquipmentSkill_2130000_3"] = 1;
        World.Frame(1 / 60f);
        Assert.Equal((revivesLeft, attack), (Trial.Player.playerHealth.numberRevive, Trial.Player.stats[StatType.BulletDamage].GetEquipmentBonusValue()));
    }

    [Fact]
    public void Slippers_protect_after_the_first_hit_and_not_before()
    {
        Trial.Start(login: new LoginData
        {
            equipmentDataResponse = new EquipmentDataResponse
            {
                equipedData = new EquipedData { equipedShoes = "slippers" },
                equipmentDatas = [new EquipmentData { dataId = "slippers", equipmentId = 2150001, currentRarity = Rarity.Excellent }],
            },
        });
        Trial.Run(0.5f);
        var health = Trial.Player.playerHealth;
        bool before = health.isInvincible.value;
        health.HPChange(-1);
        Assert.Equal((false, true), (before, health.isInvincible.value));
    }

    static LoginData BurningPendant => new()
    {
        equipmentDataResponse = new EquipmentDataResponse
        {
            equipedData = new EquipedData { equipedNecklace = "pendant" },
            equipmentDatas = [new EquipmentData { dataId = "pendant", equipmentId = 2110000, currentRarity = Rarity.Excellent }],
        },
    };

    [Fact]
    public void A_float_that_was_earned_is_there_when_the_run_is_continued()
    {
        Trial.Start(row: 9, login: Player(new EquipmentData { dataId = "coat", equipmentId = 2140003, currentRarity = Rarity.Excellent }));
        SaveSystem.data.powers["PF_EquipmentSkill_2140003_2"] = 1;
        Trial.Run(3);
        Trial.Player.playerHealth.HPChange(-10);
        Trial.Run(1);
        Assert.Equal((0, 230), (SaveSystem.data.powers["PF_EquipmentSkill_2140003_2"], Trial.Player.playerHealth.HP));
    }

    [Fact]
    public void A_burning_pendant_does_not_go_out()
    {
        Trial.Start(login: BurningPendant);
        Trial.Run(3);
        SkillGenerator.Instance!.StopPlayActiveSkills(); // on the way to the next floor
        Assert.True(Assert.Single(Trial.Player.Object.GetAllInChildren<EquipActiveSkill>())._projectile.Object.ActiveInHierarchy);
    }

    /// <summary>Both count the time on whom they burn: the faster one would take all blows.</summary>
    [Theory]
    [InlineData(1120005)]
    [InlineData(1120015)]
    public void A_burning_pendant_goes_on_burning_beside_a_ring_of_sound(int ring)
    {
        Trial.Start(login: BurningPendant);
        Trial.Run(1);
        Trial.Player.disableAction.Flip(); // the gun is silent
        Trial.Player.stats[StatType.CritRate].UpdateBaseValue(0);
        SkillTrial.Give(ring, 5);
        Trial.Horde.Spawn(1210000, 1_000_000, 0, Trial.Player.Position2 + Vector2.UnitX, false, false);
        var blows = new List<float>();
        AIController.aiComponents[^1].Get<Health>()!.onHurt.Add(blows.Add);
        Trial.Run(5);
        Assert.Equal(2, blows.Distinct().Count());
        Assert.All(blows.CountBy(damage => damage), blow => Assert.InRange(blow.Value, 9, 11));
    }
}
