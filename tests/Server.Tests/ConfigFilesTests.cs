using System.Security.Cryptography;
using System.Text.Json;
using AshBastion.Contract;
using Xunit;

namespace AshBastion.Server.Tests;

public sealed class ConfigFilesTests
{
    static readonly Dictionary<string, Type> Replies = new()
    {
        ["character"] = typeof(CharacterDataResponse),
        ["character_9min"] = typeof(CharacterDataResponse),
        ["enemy"] = typeof(DataEnemyResponse),
        ["stage"] = typeof(StageDataResponse),
        ["stages_9min"] = typeof(StageDataResponse),
        ["stages_9min_2"] = typeof(StageDataResponse),
        ["player_account_level"] = typeof(PlayerAccountLevelDataResponse),
        ["energy"] = typeof(DataEnergyResponse),
        ["evolve"] = typeof(DataTalentResponse),
        ["iap"] = typeof(IAPDataResponse),
        ["equipment_mere_rule"] = typeof(EquipmentMergeRuleDataResponse),
        ["equipment_rarity"] = typeof(BaseEquipmentDataResponse),
        ["main_quest_boss_image"] = typeof(BossMainQuestRespone),
        ["tip_and_trick"] = typeof(TrickTipRespone),
        ["weapon"] = typeof(WeaponDataResponse),
        ["skill"] = typeof(SkillDataRespond),
        ["reward"] = typeof(InGameRewardDataRespond),
        ["cameras"] = typeof(CamerasDataRespond),
        ["gold_mine"] = typeof(StageGoldMineDataResponse),
        ["daily_challenge"] = typeof(DailyChallengeConfigResponse),
    };

    [Fact]
    public void TheGameReadsEveryFileAsItWasWritten()
    {
        Assert.Equal(Replies.Keys.Order(), ConfigFiles.All.Select(file => file.Name).Order());
        foreach (var file in ConfigFiles.All)
        {
            var reply = JsonSerializer.Deserialize(file.Bytes, Replies[file.Name], Json.Options);
            Assert.Equal(file.Bytes, JsonSerializer.SerializeToUtf8Bytes(reply, Replies[file.Name], Json.Options));
            Assert.Equal(Convert.ToHexStringLower(MD5.HashData(file.Bytes)), file.Md5);
        }
    }

    [Theory]
    [InlineData("""{"content": 1, "type": 0}""", ResourceType.Gold)]
    [InlineData("""{"type": 0, "content": 1}""", ResourceType.Gem)]
    public void ARewardNamesItsKindUnderEitherKey(string text, ResourceType type)
    {
        Assert.Equal(type, Json.Read<BaseRewardData>(text)!.type);
        Assert.DoesNotContain("\"type\"", Json.Write(Json.Read<BaseRewardData>(text)));
    }

    [Theory]
    [InlineData("\"weapon\"", "\"7\"", EquipmentType.Weapon, Rarity.Epic)]
    [InlineData("4", "7", EquipmentType.Gloves, Rarity.Epic)]
    [InlineData("\"hat\"", "\"11\"", EquipmentType.Weapon, Rarity.Legend)]
    public void GearTypesAndRaritiesTravelAsText(string type, string rarity, EquipmentType expectedType, Rarity expectedRarity)
    {
        var row = Json.Read<BaseData>($$"""{"type": {{type}}, "rarity": {{rarity}}, "new": [1]}""")!;
        Assert.Equal((expectedType, expectedRarity), (row.type, row.rarity));
        Assert.Contains($"\"type\":\"{expectedType}\",\"rarity\":\"{(int)expectedRarity}\"", Json.Write(row));
    }

    [Theory]
    [InlineData("id,colour\n1,red", "colour")]
    [InlineData("id,hp\n1,2,3", "3 cells")]
    [InlineData("id,hp\n1,2\n2,many", "row 2, hp")]
    public void ATableSaysWhereItIsWrong(string text, string place) =>
        Assert.Contains(place, Assert.Throws<FormatException>(() => Table.Parse("character", text).Read<BaseStats>()).Message);
}
