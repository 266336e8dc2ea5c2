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
/// Reminders to come back, one of each kind, and this device's place in the publisher's messages. The program sets
/// <see cref="Deliver"/> where the system shows such things; elsewhere none is planned.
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
    public static int lastPNID { get; private set; }

    /// <summary>When the last reminder of full energy was to come, in unix seconds.</summary>
    public static long FullEnergyAt { get; private set; }

    // Kept, because a click may start the game anew and is reported with its text.

    public static string? Energy6HText
    {
        get => Kept(nameof(Energy6HText));
        private set => Preferences.SetString(nameof(Energy6HText), value ?? "");
    }

    public static string? ServerLaunchChallenge12AMText
    {
        get => Kept(nameof(ServerLaunchChallenge12AMText));
        private set => Preferences.SetString(nameof(ServerLaunchChallenge12AMText), value ?? "");
    }

    public static string? titleRndText
    {
        get => Kept(nameof(titleRndText));
        private set => Preferences.SetString(nameof(titleRndText), value ?? "");
    }

    public static string? rndText
    {
        get => Kept(nameof(rndText));
        private set => Preferences.SetString(nameof(rndText), value ?? "");
    }

    /// <summary>Names this device to whoever sends messages; empty until it is registered.</summary>
    public static string PushToken { get; private set; } = "";

    static NotificationScript()
    {
        World.WasReset += () => (PushToken, lastPNID, FullEnergyAt) = ("", 0, 0);
        // Every scene has one: it plans when the game goes to the background.
        Scenes.Changed += _ => GC.KeepAlive(Instance);
    }

    static string? Kept(string name) => Preferences.GetString(name) is { Length: > 0 } text ? text : null;

    /// <summary>Takes over a reminder: its id, unix time, title and body. One of the same id before it is void.</summary>
    public static Action<int, long, string, string>? Deliver { get; set; }

    /// <summary>Takes back the reminder of an id that waits for its time.</summary>
    public static Action<int>? Withdraw { get; set; }

    /// <summary>Takes the reminders of an id off the desktop.</summary>
    public static Action<int>? Dismiss { get; set; }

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

    public void SetNotificationMaxPatrol6H(long time) => Plan(NotificationID.MaxPatrol6H, time);

    public void SetNotificationDailyChallenge(long time) => Plan(NotificationID.DailyChallenge, time);

    public void SetNotificationFullEnergy6H(long time)
    {
        Energy6HText = PlayerDataPrefs.FullEnergy6H
            ? "I’m ready to shoot some zombie. How about you?"
            : "It looks like your stamina has been fully restored. Time to Shoot 'Em Up";
        PlayerDataPrefs.FullEnergy6H = !PlayerDataPrefs.FullEnergy6H;
        FullEnergyAt = time;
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

    public override void OnCreated() => GetPushTokenAsync();

    /// <summary>Registers the device once in a run, as soon as the player is signed in to the publisher.</summary>
    static void GetPushTokenAsync()
    {
        if (PushToken.Length > 0 || GameDataManager.TesselToken.Length == 0)
        {
            return;
        }
        const string Name = "push_token";
        if (!Preferences.HasKey(Name))
        {
            Preferences.SetString(Name, Guid.NewGuid().ToString("N"));
        }
        PushToken = Preferences.GetString(Name);
        var offset = Device.UtcOffset;
        var fields = new Dictionary<string, string>
        {
            ["pushToken"] = PushToken,
            ["deviceId"] = Tessel.DeviceUniqueIdentifier,
            ["deviceType"] = ServiceApi.DeviceType,
            ["locale"] = Device.Locale,
            ["utcOffset"] = $"{(offset < TimeSpan.Zero ? '-' : '+')}{offset:hh\\:mm}",
        };
        Http.Send(new HttpCall("POST", GameSettings.Current.ServerURL + ServiceApi.PushTokens)
        {
            Form = () => new FormUrlEncodedContent(fields),
            Headers =
            {
                ["x-client-id"] = GameSettings.Current.AppIdentifier,
                ["x-client-secret"] = GameSettings.Current.AppSecretKey,
                ["Authorization"] = "Bearer " + GameDataManager.TesselToken,
            },
        }, reply =>
        {
            Log.Info($"Push token: {reply.Status}");
            if (!reply.IsSuccess)
            {
                PushToken = "";     // the next scene tries again
            }
        });
    }

    /// <summary>The player has clicked a reminder while the game was in the background.</summary>
    public static void OnClicked(int id)
    {
        lastPNID = id;
        PellowTracking.Track_Client_Click_Notification();
    }

    public override void OnAppPause(bool paused)
    {
        if (paused)
        {
            SetNotificationRandomNotification(Clock.UnixSeconds + 3 * TwoHours);
        }
    }

    /// <summary>The one before it is void, also where it still stands on the desktop.</summary>
    internal static void Plan(NotificationID id, long time)
    {
        Dismiss?.Invoke((int)id);
        Deliver?.Invoke((int)id, time, Texts.Say(GetTitlePN((int)id)), Texts.Say(GetContent((int)id)));
    }
}
