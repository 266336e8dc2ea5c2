using System.Collections;
using System.Globalization;

namespace AshBastion.Game.Toolkit;

/// <summary>The time that does not depend on this device's clock: the game server's, from the answers that the game gets anyway.</summary>
public sealed class TimeManager : SceneSingleton<TimeManager>
{
    const float Patience = 10; // seconds until nobody can be expected to answer any more

    public DateTime currentTime;

    /// <summary>Whether <see cref="currentTime"/> holds a time.</summary>
    public bool check;

    public override void OnCreated()
    {
        check = false;
        UpdateTime();
    }

    public void UpdateTime() => StartRoutine(GetTime(known =>
    {
        if (known)
        {
            Log.Info(string.Create(CultureInfo.InvariantCulture, $"Current time {currentTime}"));
        }
    }));

    public IEnumerator GetTime(Action<bool>? callBack)
    {
        double end = Time.Real + Patience;
        while (!ServerTime.IsKnown && Time.Real < end)
        {
            yield return null;
        }
        if (ServerTime.IsKnown)
        {
            currentTime = DateTimeOffset.FromUnixTimeSeconds(ServerTime.Now).LocalDateTime;
            check = true;
        }
        callBack?.Invoke(check);
    }
}

/// <summary>A calendar time, short enough to be stored often.</summary>
public sealed class ShortTimeInGame
{
    public int d, mo, y, mi, h, s;

    public ShortTimeInGame()
    {
    }

    public ShortTimeInGame(TimeInGame? time)
    {
        if (time is not null)
        {
            (d, mo, y, mi, h, s) = (time.Day, time.Month, time.Year, time.Minutes, time.Hours, time.Second);
        }
    }
}
