using AshBastion.Game.Toolkit;
using Xunit;

namespace AshBastion.Game.Tests;

public sealed class ToolkitTests
{
    sealed class HundredALevel : BaseLevel
    {
        public override int GetExpRequiredForLevel(int level) => 100;
    }

    [Fact]
    public void Modifiers_work_in_their_order()
    {
        (float Value, StatModifier[] Mods)[] cases =
        [
            (180, [new StatModTotalPercent(0.5f, false), new StatModBaseAdd(5), new StatModBasePercent(0.1f), new StatModTotalPercent(0.2f, false), new StatModBaseAdd(5)]),
            (107, [new StatModBaseAdd(3, false), new StatModBaseAdd(7, false)]),
            (100, [new StatModBaseAdd(-5, false)]),
            (95, [new StatModBaseAdd(-5)]),
            (0, [new StatModTotalAdd(-500)]),
        ];
        foreach (var (value, mods) in cases)
        {
            var stat = new StatModifiable { StatBaseValue = 100 };
            Array.ForEach(mods, stat.AddModifier);
            stat.UpdateModifiers();
            Assert.Equal(value, stat.StatValue, 3);
        }
    }

    [Fact]
    public void Experience_carries_over_both_ways()
    {
        var entity = new HundredALevel { Level = 1, LevelMin = 1, LevelMax = 5, ExpCurrent = 30 };
        var seen = new List<string>();
        entity.OnEntityLevelUp += (now, before) => seen.Add($"{before}>{now}");
        entity.OnEntityLevelChange += (now, before) => seen.Add($"{before}>>{now}");
        entity.OnCreated();
        entity.ModifyExp(250);
        Assert.Equal((3, 80), (entity.Level, entity.ExpCurrent));
        Assert.Equal(["1>2", "2>3", "1>>3"], seen);
        entity.ModifyExp(-1000);
        Assert.Equal((1, 0), (entity.Level, entity.ExpCurrent));
        entity.ModifyExp(5000);
        Assert.Equal((5, 100), (entity.Level, entity.ExpCurrent));
    }

    [Theory]
    [InlineData(0, 0, 3)]
    [InlineData(0, 1, 0)]
    [InlineData(1, 0, 0)]
    public void A_countdown_ends_one_step_after_its_last_second(int hours, int minutes, int seconds)
    {
        var time = new TimeCoolDown(hours, minutes, seconds);
        for (int left = time.GetSecondTime(); left >= 0; left--)
        {
            Assert.Equal((left, false), (time.GetSecondTime(), time.isFinishCount()));
            time.CoolDownSec();
        }
        Assert.True(time.isFinishCount());
    }

    [Fact]
    public void A_table_skips_empty_lines_and_gives_back_the_commas()
    {
        var rows = CSVReader.Read("a,b\r\n1,2\n\n,,\n\"x|y\",3\r4");
        Assert.Equal(["a=1 b=2", "a=x,y b=3", "a=4"], rows.Select(row => string.Join(' ', row.Select(field => $"{field.Key}={field.Value}"))));
    }

    [Fact]
    public void The_time_comes_from_the_servers_answer()
    {
        World.Reset();
        var time = new SceneObject("Time").Add<TimeManager>();
        World.Frame(0.1f);
        Assert.False(time.check);
        ServerTime.Learn(new HttpReply(200, "", "", false, new Dictionary<string, string> { [ServerTime.Header] = "1900000000" }));
        World.Frame(0.1f);
        Assert.True(time.check);
        Assert.InRange(new DateTimeOffset(time.currentTime).ToUnixTimeSeconds(), 1900000000, 1900000010);
        World.Reset();
    }
}
