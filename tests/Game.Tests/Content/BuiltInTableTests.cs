using AshBastion.Contract;
using AshBastion.Server;
using Xunit;

namespace AshBastion.Game.Tests;

/// <summary>What the game has built in must fit what its server sends.</summary>
public sealed class BuiltInTableTests
{
    [Theory]
    [InlineData("skillLevelUp")]
    [InlineData("ForceSkill1")]
    [InlineData("ForceSkill2")]
    public void ScriptedChoicesExistAndFit(string name)
    {
        var rows = Json.Read<SkillLevelUp>(Resources.Load<string>("JsonDemo/" + name)!)!.data;
        var actives = GameTables.Skill.activeSkills.Select(skill => skill.id).Append(0).ToHashSet();
        var passives = GameTables.Skill.passiveEffects.Select(skill => skill.id).ToHashSet();
        Assert.Equal(Enumerable.Range(1, rows.Count), rows.Select(row => row.skillSelectTime));
        Assert.All(rows, row =>
        {
            int[] choices = [row.skill_1, row.skill_2, row.skill_3];
            Assert.All(choices, id => Assert.True(actives.Contains(id) || passives.Contains(id), $"unknown skill {id}"));
            Assert.Distinct(choices);
        });
        // The script knows no limit of owned skills, so it must not offer more than fit.
        var offered = rows.SelectMany(row => new[] { row.skill_1, row.skill_2, row.skill_3 }).Distinct().ToList();
        Assert.InRange(offered.Count(actives.Contains), 1, 6);
        Assert.InRange(offered.Count(passives.Contains), 1, 6);
    }

    [Fact]
    public void EveryCardAndEveryEffectHasItsValues()
    {
        var modifiers = Resources.Load<string>("tables/daily_challenge.modifier")!;
        var cards = GameTables.DailyChallenge.buffDatas.Concat(GameTables.DailyChallenge.debuffDatas).Select(card => $"MapBuff/{card.id}");
        var trials = ServerTables.Trials.SelectMany(chapter => chapter.trialsStageDatas).SelectMany(trial => trial.difficultDatas).Select(type => $"Difficulty/{(int)type.difficultType}");
        Assert.All(cards.Concat(trials.Distinct()), asset => Assert.Contains($"\n{asset},", modifiers));

        var effects = Table.Cells(Resources.Load<string>("tables/equipment.effects")!).Skip(1).ToList();
        Assert.All(Items.AllKinds, kind => Assert.Equal(5, effects.Count(row => row[0] == kind.itemId.ToString())));
        // A copied item with the first one's powers does nothing.
        Assert.All(effects, row => Assert.Equal(row[3] == "" ? "" : $"PF_EquipmentSkill_{row[0]}_{row[1]}", row[3]));
    }

    [Fact]
    public void LiveEventsFitTheGameAndWaitForEachOther()
    {
        Assert.All(ServerTables.LiveOps, live => Assert.Equal(live.eventName, LiveOpsGeneralPanel.NameOf(live.eventId)));
        Assert.Equal(BuyManyItemPopup.Gems, ServerTables.Limits.eventTicketGems);
        var runs = ServerTables.LiveOps.SelectMany(live => Enumerable.Range(0, 20).Select(n => live.firstDay + n * live.repeatDays)
            .Select(day => (First: day, End: day + (live.eventExpiryValue + live.eventExchangeTime) / 24))).Order().ToList();
        Assert.All(runs.Zip(runs.Skip(1)), two => Assert.InRange(two.Second.First, two.First.End, int.MaxValue));
    }
}
