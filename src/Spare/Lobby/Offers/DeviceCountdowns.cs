/*
 * Two countdowns run on the device's clock and one small component reveals a button. The discount
 * one works out the end of the current day, week or month once, then a routine rewrites the label
 * each second and raises an event when that end is reached. The starter pack one has three ways
 * in, which turn a start minute, a date or a Unix time into minutes left; these meet in one method
 * that draws the label or hides the parent, and the frame tick calls it again with one minute
 * less.
 */
using System.Globalization;

namespace AshBastion.Game;

/// <summary>Until when a tab of discounts stands, by this device's calendar. The game's own screen counts with the server.</summary>
public sealed class RefreshCountdownDiscount : Component
{
    public Label titleText = null!, countdownText = null!;
    public event Action? onFinished;

    Routine? repeating;

    public void SwitchTabCountdown(TypeDailyDiscount tab)
    {
        // Without this stop, the routine of the former tab would go on writing to the same label.
        repeating?.Stop();
        titleText.Text = Texts.Say(tab switch { TypeDailyDiscount.Daily => "Daily Discount", TypeDailyDiscount.Weekly => "Weekly Discount", _ => "Monthly Discount" });
        repeating = StartRoutine(Count(tab));
    }

    System.Collections.IEnumerator Count(TypeDailyDiscount tab)
    {
        // Taken once, before the loop: worked out anew on each pass, the end would jump to the
        // next period at midnight and the loop would not finish.
        var end = End(tab, Now);
        while (Now < end)
        {
            countdownText.Text = Left(end - Now);
            yield return Wait.Seconds(1);
        }
        onFinished?.Invoke();
    }

    static DateTime Now => Clock.UtcNow().LocalDateTime;

    public static DateTime End(TypeDailyDiscount tab, DateTime now) => tab switch
    {
        TypeDailyDiscount.Daily => now.Date.AddDays(1),
        TypeDailyDiscount.Weekly => now.Date.AddDays(now.DayOfWeek == DayOfWeek.Sunday ? 1 : 8 - (int)now.DayOfWeek),
        _ => new DateTime(now.Year, now.Month, 1).AddMonths(1),
    };

    public static string Left(TimeSpan left) => left.Days > 0 ? Texts.Say($"{left.Days:D2}d {left.Hours:D2}h") : Texts.Say($"{left.Hours:D2}h {left.Minutes:D2}m");
}

/// <summary>Whole minutes of the starter pack, on its own label; at their end what holds it goes.</summary>
public sealed class StarterPackTimeCD : Component
{
    const int Window = 12 * 60;

    public SceneObject? ParentObject;
    public int deltaTime;

    Label timeCD = null!;
    float t;

    /// <summary>From the minute at which the offer began.</summary>
    public void SetupCD() => Begin(Preferences.GetInt("timeBeginStarterPack") - Clock.UnixSeconds / 60 + Window);

    public void SetupCD(DateTime expiry) => Begin((int)(expiry - Clock.UtcNow().LocalDateTime).TotalMinutes);

    public void SetupCD(int expiryUnix) => Begin((expiryUnix - Clock.UnixSeconds) / 60);

    public override void FrameTick()
    {
        if ((t += Time.Delta) > 60)
        {
            Begin(deltaTime - 1);
        }
    }

    public void HideParent()
    {
        if (ParentObject?.Get<StarterPackPanel>() is { } panel)
        {
            panel.Hide();
        }
        else
        {
            ParentObject.OrNone()?.SetActive(false);
        }
    }

    void Begin(int minutes)
    {
        timeCD = Get<Label>()!;
        (deltaTime, t) = (minutes, 0);
        if (minutes <= 0)
        {
            HideParent();
            return;
        }
        timeCD.Text = string.Create(CultureInfo.InvariantCulture, $"{minutes / 60:00}h:{minutes % 60:00}m");
    }
}

/// <summary>A way to the discounts before their time.</summary>
public sealed class DailyDiscountTest : Component
{
    public Button btnOpen = null!;

    public override void OnStarted() => btnOpen.Object.SetActive(true);
}
