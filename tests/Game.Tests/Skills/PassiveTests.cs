using Xunit;

namespace AshBastion.Game.Tests;

public sealed class PassiveTests : SkillTest
{
    /// <summary>The texts say "in total": level after level must end where the last one alone would.</summary>
    [Fact]
    public void The_fifth_level_of_a_passive_gives_what_it_says_and_not_the_sum()
    {
        foreach (var row in Server.GameTables.Skill.passiveEffects)
        {
            Begin();
            float[] before = Values();
            Take(row.id, 5);
            float[] climbed = Values();
            Begin();
            Skills.GetSkillById(row.id)!.currentLevel = 4;
            Take(row.id, 5);
            Assert.True(!climbed.SequenceEqual(before), $"{row.name} changes nothing that this test looks at");
            Assert.True(climbed.SequenceEqual(Values()), $"{row.name}: its levels add up");
        }
    }

    void Begin()
    {
        OpenWithSkills();
        Player.Object.Add(new PlayerGold());
    }

    float[] Values() =>
    [
        .. Enumerable.Range(0, (int)StatType.Count).Select(type => Player.stats[(StatType)type].Modify(100)),
        Player.playerHealth.maxHP,
        Player.playerXP.xpMultiplier.Modify(100),
        Player.Get<PlayerGold>()!.goldMultiplier.Modify(100),
        Player.Object.GetInChildren<RegenHPOvertime>(true)?.regenRate ?? 0,
        Find.FirstWithTag(Tags.PickupRange)!.LocalScale.X,
    ];
}
