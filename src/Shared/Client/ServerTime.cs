using System.Globalization;

namespace AshBastion.Game;

/// <summary>The server decides when a day, an offer or an event ends. Whoever shows that, asks this clock and not the player's.</summary>
public static class ServerTime
{
    public const string Header = "x-server-time";

    /// <summary>Seconds by which the server is ahead. One off is only the way of the answer.</summary>
    static int ahead;

    static ServerTime() => World.WasReset += () => (ahead, IsKnown) = (0, false);

    /// <summary>Whether the server has said it. Until then this device's clock has to do.</summary>
    public static bool IsKnown { get; private set; }

    /// <summary>Unix seconds.</summary>
    public static int Now => Clock.UnixSeconds + ahead;

    /// <summary>The next midnight of the server.</summary>
    public static int EndOfDay => (Now / 86400 + 1) * 86400;

    public static void Learn(HttpReply reply)
    {
        if (reply.Headers.TryGetValue(Header, out var text) && int.TryParse(text, NumberStyles.Integer, CultureInfo.InvariantCulture, out int now))
        {
            int difference = now - Clock.UnixSeconds;
            IsKnown = true;
            ahead = Math.Abs(difference - ahead) > 1 ? difference : ahead;
        }
    }
}
