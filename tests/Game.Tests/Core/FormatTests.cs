using Xunit;

namespace AshBastion.Game.Tests;

public sealed class FormatTests
{
    [Theory]
    [InlineData(-5, "-5")]
    [InlineData(9999, "9999")]
    [InlineData(10_000, "10K")]
    [InlineData(10_050, "10K")]
    [InlineData(10_150, "10.1K")]
    [InlineData(12_345, "12.3K")]
    [InlineData(999_999, "999.9K")]
    [InlineData(1_250_000, "1.2M")]
    [InlineData(2_000_000_000, "2B")]
    [InlineData(7_990_000_000_000, "7.9T")]
    public void AmountsAreShortAndNeverTooHigh(double amount, string text) => Assert.Equal(text, UtilityGame.ConvertKMT(amount));

    [Theory]
    [InlineData(12.5f, "12%")]
    [InlineData(37.5f, "38%")]
    [InlineData(33.4f, "33%")]
    public void SharesOfDamageAreRoundedEachForItself(float percent, string text) => Assert.Equal(text, TotalDamageItem.Percent(percent / 100));

    [Theory]
    [InlineData(0, 0, "0/4")]       // he was never there
    [InlineData(0, 1, "1/4")]
    [InlineData(2, 3, "3/4")]       // the battle calls the room in which he fell the same
    public void TheFirstRoomIsNumberOne(int cleared, int losses, string text)
    {
        var stage = new Stage { stageID = 7, listDataSpawn = [.. Enumerable.Range(0, 4).Select(_ => new DataSpawn { isLastWave = true })] };
        var progress = new DataStage { idStageCurrent = 7, timeSurvived = cleared, countWinLoseStages = [new() { stageId = 7, loseTime = losses }] };
        Assert.Equal(text, Rooms.Best(progress, stage));
        Assert.True(losses == 0 || text == Rooms.Of(cleared, 4));
    }

    [Theory]
    [InlineData(1, 0, 59, 0, "01d 00h")]
    [InlineData(0, 1, 0, 59, "01h 00m")]
    [InlineData(0, 0, 59, 59, "59m 59s")]
    [InlineData(0, 0, 0, 9, "00m 09s")]
    public void DurationsShowTwoUnits(int days, int hours, int minutes, int seconds, string text) =>
        Assert.Equal(text, GameHelper.ConvertTimeToStringFormat(new TimeSpan(days, hours, minutes, seconds)));

    [Theory]
    [InlineData("#FFBC17", 255, 188, 23, 255)]
    [InlineData("#FFBC1780", 255, 188, 23, 128)]
    [InlineData("red", 255, 0, 0, 255)]
    [InlineData("", 0, 0, 0, 0)]
    [InlineData("#12", 0, 0, 0, 0)]
    [InlineData("nonsense", 0, 0, 0, 0)]
    public void ColoursAreReadOrSeeThrough(string text, int r, int g, int b, int a) =>
        Assert.Equal(new Color(r, g, b, a), GameHelper.GetColorFromString(text));

    [Fact]
    public void TableIsReadWithItsCommas()
    {
        var loader = new CSVLoader("\"key\",\"en\",\"jp\"\n\"title\",\"Last, but first\",\"題\"\n\"title\",\"Second\",\"二\"\n\"short\",\"Only English\"");
        Assert.Equal("Last, but first", loader.GetDictionaryValues("en")["title"]);
        Assert.Equal("Only English", loader.GetDictionaryValues("en")["short"]);
        Assert.Equal("題", Assert.Single(loader.GetDictionaryValues("jp")).Value);
    }
}
