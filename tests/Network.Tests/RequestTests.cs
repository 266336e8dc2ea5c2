using System.Collections.Concurrent;
using System.Reflection;
using Xunit;

namespace AshBastion.Game.Tests;

public sealed class RequestTests : OnlineTest
{
    /// <summary>No screen asks for these: there are no friends yet, and no accounts with a password.</summary>
    static readonly string[] unused = ["Friend", "BlockUser", "PendingRequests", "Register", "PublicProfile", "Avatar", "UpdateSegment", "GetGameConfigs"];

    /// <summary>Whatever a screen may ask, the server knows it, and game and server agree on the form of the answer.</summary>
    [Fact]
    public async Task TheServerUnderstandsEveryRequest()
    {
        await StartServer();
        await MakePlayer();
        StartGame();
        Play(1);
        var said = new ConcurrentQueue<string>();
        void Listen(string level, string line) => said.Enqueue(line);
        Log.Written += Listen;
        int sent = 0;
        foreach (var method in typeof(Protocol_Set).GetMethods(BindingFlags.Public | BindingFlags.Static))
        {
            if (!method.Name.StartsWith("Protocol_") || method.IsGenericMethodDefinition || unused.Any(method.Name.Contains))
            {
                continue;       // the generic ones need the caller's class of answer
            }
            object?[] arguments = [.. method.GetParameters().Select(Argument)];
            if (arguments.Any(a => a is Missing))
            {
                continue;
            }
            method.Invoke(null, arguments);
            sent++;
        }
        Wait("all answers", () => Http.Running == 0);
        Play(0.3f);
        Log.Written -= Listen;
        Assert.True(sent > 60, $"only {sent} were sent");
        string[] faults = ["does not know this request", "cannot be read", "refused with 5", "no answer"];
        Assert.Equal("", string.Join('\n', said.Where(line => faults.Any(line.Contains))));
    }

    static object? Argument(ParameterInfo parameter)
    {
        var type = parameter.ParameterType;
        return type == typeof(string) ? parameter.Name == "token" ? GameDataManager.LoginData.token : parameter.Name == "urlContext" ? Api.Adventure : "1"
            : type == typeof(string[]) ? Array.Empty<string>()
            : type == typeof(LoginData) ? GameDataManager.LoginData
            : type == typeof(List<int>) ? new List<int> { 0, 0, 0 }
            : type.IsGenericType && type.GetGenericTypeDefinition() == typeof(List<>) ? Missing.Value       // cells of screens
            : type == typeof(System.Text.Json.Nodes.JsonObject) ? Missing.Value                                 // a purchase by its record
            : typeof(Delegate).IsAssignableFrom(type) ? null
            : Activator.CreateInstance(type);
    }

    /// <summary>The device is registered for messages, and a reminder's text is known after a restart, when its click is reported.</summary>
    [Fact]
    public async Task RemindersArePlannedAndRemembered()
    {
        await StartServer();
        await MakePlayer();
        StartGame();
        Wait("the registration", () => Asked(ServiceApi.PushTokens) == 1);
        var planned = new List<(int Id, string Body)>();
        NotificationScript.Deliver = (id, _, _, body) => planned.Add((id, body));
        App.SendPause(true);
        App.SendPause(false);
        NotificationScript.Deliver = null;
        var (last, text) = planned[^1];
        Assert.Equal((int)NotificationID.RandomNotification, last);
        Restart();
        Assert.Equal(text, NotificationScript.GetContent(last));
    }

    [Fact]
    public async Task TrackingArrivesInSignedBatches()
    {
        await StartServer();
        await MakePlayer();
        StartGame();
        Wait("the first batch", () => Asked(ServiceApi.Tracking) >= 1);
        Play(1.5f);
        // A batch that is refused would come again.
        int batches = Asked(ServiceApi.Tracking), before = batches;
        for (int i = 0; i < 20; i++)
        {
            PellowTracking.Track_Client_Popup("test", "open");
        }
        Wait("two more", () => Asked(ServiceApi.Tracking) > before + 1);
        Play(1.5f);
        Assert.Equal(before + 2, Asked(ServiceApi.Tracking));
    }

    [Fact]
    public async Task TheAnalyticsHearWhatPlayersDo()
    {
        await StartServer();
        await MakePlayer();
        StartGame();
        Wait("the registration", () => Asked(ServiceApi.PushTokens) == 1);
        NotificationScript.OnClicked((int)NotificationID.MaxPatrol);
        PellowTracking.Track_Client_Enter_Meta("evolve", "lobby_button");
        PellowTracking.Instance!.StartToPutRecordList();
        string Told(string name, string member)
        {
            using var store = new Microsoft.Data.Sqlite.SqliteConnection($"Data Source={DataFolder.File("server/server.db")};Pooling=False");
            store.Open();
            using var read = store.CreateCommand();
            read.CommandText = "SELECT group_concat(record ->> $member) FROM tracking WHERE record ->> 'event_id' = $name AND record ->> 'service' = 'analytics'";
            read.Parameters.AddWithValue("$member", member);
            read.Parameters.AddWithValue("$name", name);
            return read.ExecuteScalar() as string ?? "";
        }
        Wait("the click", () => Told("client_click_notification", "message_title") == NotificationScript.GetTitlePN((int)NotificationID.MaxPatrol));
        Assert.Equal("evolve", Told("client_enter_meta", "meta_type"));
        Assert.NotEqual("", Told("user_properties", "level"));
    }
}
