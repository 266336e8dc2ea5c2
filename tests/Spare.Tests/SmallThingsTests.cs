using AshBastion.Game.Toolkit;
using Xunit;

namespace AshBastion.Game.Tests;

public sealed class SmallThingsTests : WorldTest
{
    [Theory]
    [InlineData(TypeDailyDiscount.Daily, "2030-01-06 23:59", "00h 01m")]
    [InlineData(TypeDailyDiscount.Weekly, "2030-01-06 18:30", "05h 30m")]   // a Sunday
    [InlineData(TypeDailyDiscount.Weekly, "2030-01-07 18:30", "06d 05h")]
    [InlineData(TypeDailyDiscount.Monthly, "2030-12-30 12:00", "01d 12h")]
    public void Discounts_end_with_the_devices_day_week_or_month(TypeDailyDiscount tab, string now, string left)
    {
        var time = DateTime.Parse(now, System.Globalization.CultureInfo.InvariantCulture);
        Assert.Equal(left, RefreshCountdownDiscount.Left(RefreshCountdownDiscount.End(tab, time) - time));
    }

    [Fact]
    public void A_listener_that_fails_does_not_keep_others_from_hearing()
    {
        World.ThrowErrors = false;
        var channel = new IntEventChannel();
        int sum = 0;
        channel.Register(_ => throw new InvalidOperationException());
        channel.Register(value => channel.Register(later => sum += 100 * later));
        channel.Register(value => sum += value);
        channel.RaiseEvent(3);
        Assert.Equal(3, sum);
    }

    [Fact]
    public void The_starter_packs_minutes_run_and_take_their_button_along()
    {
        var button = Canvas.Make("c").Group(0, 0, 100, 100);
        var time = button.Text("", 0, 0, 100, 20).Object.Add(new StarterPackTimeCD { ParentObject = button.Object });
        time.SetupCD(Clock.UnixSeconds + 61 * 60 + 30);
        Assert.Equal("01h:01m", time.Get<Label>()!.Text);
        Run(61);
        Assert.Equal("01h:00m", time.Get<Label>()!.Text);
        time.SetupCD(Clock.UnixSeconds + 30);
        Assert.False(button.Object.ActiveSelf);
    }

    [Fact]
    public void Times_of_a_report_are_those_of_the_pacific_coast()
    {
        var summer = new DateTimeOffset(2030, 7, 1, 12, 0, 0, TimeSpan.Zero).LocalDateTime;
        Assert.Equal(new DateTime(2030, 7, 1, 5, 0, 0), PellowTracking.GetPacificStandardTime(summer));
    }

    [Fact]
    public void An_answer_is_logged_without_the_players_token()
    {
        var logged = new List<string>();
        void Listen(string level, string text) => logged.Add(text);
        Log.Written += Listen;
        Protocol_Set.Instance.Protocol_UploadAvatar_Response(new GameRequest("POST", "http://localhost/", null, (_, _) => { }),
            new HttpReply(200, """{"error_code":0,"data":{"jwt_token":"0123456789abcdef0123456789abcdef"}}""", "", false, new Dictionary<string, string>()));
        Log.Written -= Listen;
        Assert.Equal(["""{"error_code":0,"data":{"jwt_token":"***"}}"""], logged);
    }
}
