namespace AshBastion.Game;

/// <summary>Reminders to come back.</summary>
public sealed partial class NotificationScript : SceneSingleton<NotificationScript>
{
    /// <summary>The reminder that opened the game, or 0.</summary>
    public static int lastPNID;

    // All in unix seconds.
    public void SetNotificationFullEnergy(long time) { }
    public void SetNotificationServerLaunchChallenge(long time) { }
    public void SetNotificationMaxPatrol(long time) { }
    public void SetNotificationFullEnergy6H(long time) { }
    public void SetNotificationServerLaunchChallenge12AM(long time) { }
    public void SetNotificationMaxPatrol6H(long time) { }
    public void SetNotificationDailyChallenge(long time) { }
    public void SetNotificationRandomNotification(long time) { }
}
