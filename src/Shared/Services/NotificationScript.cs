namespace AshBastion.Game;

public enum NotificationID
{
    FullEnergy = 2100,
    ServerLaunch = 2101,
    MaxPatrol = 2102,
    FullEnergy6H = 2103,
    ServerLaunchChallenge12AM = 2104,
    MaxPatrol6H = 2105,
    DailyChallenge = 2106,
    RandomNotification = 2107,
}

/// <summary>
/// Reminders to come back, one of each kind. A desktop has nobody who would show them while the game is closed, so they
/// are planned here and handed to <see cref="Deliver"/>, which a system with such a service sets.
/// </summary>
public sealed class NotificationScript : SceneSingleton<NotificationScript>
{
    const int TwoHours = 7200;      // seconds

    static readonly (string Title, string Body)[] random =
    [
        ("Hi! I miss you.", "Do you want to shoot some zombie today?"),
        ("Hello there.", "Some zombies break into our base, please take care of them."),
        ("Hi Embral!", "You look bored. Want to change the atmosphere by shooting some zombies?"),
        ("Hey, It’s Ze.Z.", "Our embral can’t keep up with the zombie. You’re the only one that can take the job."),
        ("Hi Embral!", "It’s been a while since your last action. Want to patrol together?"),
        ("Hello there.", "Hey! Zombie is crowded here and we need you. What are you doing? Planting tree?"),
    ];

    /// <summary>The reminder that opened the game, or 0.</summary>
    public static int lastPNID;

    public static string? Energy6HText, ServerLaunchChallenge12AMText, titleRndText, rndText;

    /// <summary>Takes over a reminder: its id, unix time, title and body. One of the same id before it is void.</summary>
    public static Action<int, long, string, string>? Deliver { get; set; }

    public static string? GetTitlePN(int id) => (NotificationID)id switch
    {
        NotificationID.FullEnergy => "Energy is full",
        NotificationID.ServerLaunch => "Powerful equipments are yours!",
        NotificationID.MaxPatrol => "Max Patrol reached!",
        NotificationID.FullEnergy6H or NotificationID.ServerLaunchChallenge12AM or NotificationID.MaxPatrol6H => "Hi Embral!",
        NotificationID.DailyChallenge => "Hey, It’s Ze.Z.",
        NotificationID.RandomNotification => titleRndText,
        _ => "",
    };

    public static string? GetContent(int id) => (NotificationID)id switch
    {
        NotificationID.FullEnergy => "Energy fully restored! Get your heroes back on the field!",
        NotificationID.ServerLaunch => "Play now to claim Immortal Suit and Light Blade!",
        NotificationID.MaxPatrol => "Come and claim your Patrol rewards now!",
        NotificationID.FullEnergy6H => Energy6HText,
        NotificationID.ServerLaunchChallenge12AM => ServerLaunchChallenge12AMText,
        NotificationID.MaxPatrol6H => "OMG! Our base now full of supplies. Claim them to get space for even more supplies!",
        NotificationID.DailyChallenge => "I heard from other Embral that you’re one of the best. Take a quick Daily Challenge, I’ll give you something good in return",
        NotificationID.RandomNotification => rndText,
        _ => "",
    };

    // All times are unix seconds.

    public void SetNotificationFullEnergy(long time) => Plan(NotificationID.FullEnergy, time);

    public void SetNotificationServerLaunchChallenge(long time) => Plan(NotificationID.ServerLaunch, time);

    public void SetNotificationMaxPatrol(long time) => Plan(NotificationID.MaxPatrol, time);

    public void SetNotificationMaxPatrol6H(long time) => Plan(NotificationID.MaxPatrol6H, time);

    public void SetNotificationDailyChallenge(long time) => Plan(NotificationID.DailyChallenge, time);

    public void SetNotificationFullEnergy6H(long time)
    {
        Energy6HText = PlayerDataPrefs.FullEnergy6H
            ? "I’m ready to shoot some zombie. How about you?"
            : "It looks like your stamina has been fully restored. Time to Shoot 'Em Up";
        PlayerDataPrefs.FullEnergy6H = !PlayerDataPrefs.FullEnergy6H;
        Plan(NotificationID.FullEnergy6H, time);
    }

    public void SetNotificationServerLaunchChallenge12AM(long time)
    {
        ServerLaunchChallenge12AMText = PlayerDataPrefs.ServerLaunchChallenge12AM
            ? "Challenge your self and get our best Equipment!"
            : "Your new challenge mission has arrived. You will be rewarded handsomely when you finish them!";
        PlayerDataPrefs.ServerLaunchChallenge12AM = !PlayerDataPrefs.ServerLaunchChallenge12AM;
        Plan(NotificationID.ServerLaunchChallenge12AM, time);
    }

    public void SetNotificationRandomNotification(long time)
    {
        (titleRndText, rndText) = random[Random.Shared.Next(random.Length)];
        Plan(NotificationID.RandomNotification, time);
    }

    public override void OnAppPause(bool paused)
    {
        if (paused)
        {
            SetNotificationRandomNotification(Clock.UnixSeconds + 3 * TwoHours);
        }
    }

    static void Plan(NotificationID id, long time) => Deliver?.Invoke((int)id, time, GetTitlePN((int)id) ?? "", GetContent((int)id) ?? "");
}
