using System.Globalization;

namespace AshBastion.Game;

/// <summary>Counts down to a time of the server and tells when it is reached, also when its screen was closed meanwhile: then once it opens again.</summary>
public sealed class Countdown : Component
{
    public Label label = null!;

    /// <summary>Turns seconds into text.</summary>
    public Func<int, string> format = Units;

    /// <summary>Written where nothing runs. None: the last text stays.</summary>
    public string? idle = "";

    Action? ended;
    int shown = -1;

    /// <summary>Unix seconds of the server; 0 while nothing runs.</summary>
    public int End { get; private set; }

    public int Left => Math.Max(0, End - ServerTime.Now);

    /// <summary>The two largest units: "03d 04h", "01h 00m", "59m 59s".</summary>
    public static string Units(int seconds) => GameHelper.ConvertTimeToStringFormat(TimeSpan.FromSeconds(seconds));

    /// <summary>The same without seconds: "03d 04h", "00h 05m".</summary>
    public static string Minutes(int seconds) => seconds < 3600 ? Texts.Say($"{0:D2}h {seconds / 60:D2}m") : Units(seconds);

    /// <summary>Hours and minutes, however many days: "26h05m".</summary>
    public static string Hours(int seconds) => Texts.Say($"{seconds / 3600:D2}h{seconds / 60 % 60:D2}m");

    /// <summary>Such as 26:05:09.</summary>
    public static string Digits(int seconds) => string.Create(CultureInfo.InvariantCulture, $"{seconds / 3600:00}:{seconds / 60 % 60:00}:{seconds % 60:00}");

    /// <summary>Plain numbers, however many hours: "71h 59m", "4m 59s".</summary>
    public static string Plain(int seconds) => seconds >= 3600 ? Texts.Say($"{seconds / 3600}h {seconds / 60 % 60}m") : Texts.Say($"{seconds / 60}m {seconds % 60}s");

    public void Run(int end, Action? ended = null)
    {
        (End, this.ended, shown) = (end, ended, -1);
        FrameTick();
    }

    public void Stop()
    {
        (End, ended) = (0, null);
        label.Text = idle ?? label.Text;
    }

    public override void FrameTick()
    {
        if (End == 0)
        {
            return;
        }
        int left = Left;
        if (left != shown)
        {
            shown = left;
            label.Text = format(left);
        }
        if (left == 0)
        {
            var told = ended;
            Stop();
            told?.Invoke();
        }
    }

    /// <summary>Makes a label count.</summary>
    public static Countdown On(Label label, Func<int, string>? format = null) => label.Object.Add(new Countdown { label = label, format = format ?? Units });
}
