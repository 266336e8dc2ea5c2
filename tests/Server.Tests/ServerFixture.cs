/*
 * Runs a real game server inside a test and talks to it over HTTP as a client would.
 * TestServer.StartAsync starts the server on a folder and gives it a clock that stands at Start
 * plus Later, so a test moves time by setting Later. SignIn hands out a TestClient that has
 * already logged in and keeps its two tokens for the requests that follow. The client's calls go
 * through Send; on top of it, Read insists on success and Refused insists on a readable refusal.
 */
using System.Net;
using System.Text;
using AshBastion.Contract;

namespace AshBastion.Server.Tests;

/// <summary>A server on a folder of its own, with a clock that only the test moves.</summary>
public sealed class TestServer : IAsyncDisposable
{
    /// <summary>
    /// At 08:00 UTC the next midnight is 16 hours away; tests of daily limits count on that
    /// distance.
    /// </summary>
    public static readonly DateTimeOffset Start = new(2026, 3, 2, 8, 0, 0, TimeSpan.Zero);

    /// <summary>
    /// True only when StartAsync made the folder itself. A folder passed in by the caller outlives
    /// this server, so another one can be started on the same data.
    /// </summary>
    readonly bool ownsFolder;

    TestServer(GameServer server, string folder, bool ownsFolder)
    {
        Server = server;
        Folder = folder;
        this.ownsFolder = ownsFolder;
    }

    public GameServer Server { get; }

    public string Folder { get; }

    /// <summary>
    /// Offset from Start, read anew at each look at the clock. It may also be set back, which makes
    /// time run backwards for the server.
    /// </summary>
    public TimeSpan Later { get; set; }

    public static async Task<TestServer> StartAsync(string? folder = null, Func<string, Trouble?>? trouble = null, string profile = "standard")
    {
        // Declared before the server because the clock below captures it. While the server starts
        // it is still null, and the clock then shows Start.
        TestServer? test = null;
        var path = folder ?? Directory.CreateTempSubdirectory("ash-server-").FullName;
        var server = await GameServer.StartAsync(new ServerOptions
        {
            DataFolder = path,
            RandomSeed = 1,
            Profile = profile,
            Trouble = trouble,
            UtcNow = () => Start + (test?.Later ?? TimeSpan.Zero),
        });
        return test = new TestServer(server, path, folder == null);
    }

    public async Task<TestClient> SignIn(string device = "device")
    {
        // Clients of different devices can share one server; each holds its own tokens.
        var client = new TestClient(Server.Address, Server.Keys);
        await client.LogIn(device);
        return client;
    }

    /// <summary>Gives the only player another past.</summary>
    internal void Change(Action<PlayerRecord> past)
    {
        // Goes past the server straight to its database file. A player must have signed in before,
        // or there is no first row to read, and the update has no filter, so there must be just
        // one player.
        using var database = new Connection(Path.Combine(Folder, "server.db"));
        var player = PlayerStates.Read(database.Rows("SELECT state FROM player", row => (byte[])row.GetValue(0))[0]);
        past(player);
        database.Execute("UPDATE player SET state = $1", PlayerStates.Write(player));
    }

    public async ValueTask DisposeAsync()
    {
        // The server is shut down first, so that its files are no longer in use when the folder is
        // deleted.
        await Server.DisposeAsync();
        if (ownsFolder)
        {
            Directory.Delete(Folder, true);
        }
    }
}

/// <summary>Speaks to the server as the game does.</summary>
public sealed class TestClient(Uri address, ServiceKeys keys)
{
    /// <summary>
    /// Shared by the clients, so tokens are put on the single request and not on the default
    /// headers.
    /// </summary>
    static readonly HttpClient http = new() { Timeout = TimeSpan.FromSeconds(20) };

    public string Token = "";
    public string PublisherToken = "";

    public async Task<LoginData> LogIn(string device)
    {
        // Login takes two steps: the device id buys a publisher token, and that token then buys
        // the game's access token.
        var token = await Post<TokenReply>(ServiceApi.OauthToken, new { grantType = "authorization_code", idType = "GUEST", deviceType = "ANDROID", deviceId = device });
        PublisherToken = token.accessToken;
        return await LogInWith(device, PublisherToken);
    }

    public async Task<LoginData> LogInWith(string device, string publisherToken)
    {
        // Callable by itself with a chosen publisher token. PublisherToken stays as it was, so the
        // Authorization header may carry a different one than the body.
        var reply = await Post<LoginDataResponse>(Api.LoginTessel, new { tesselToken = publisherToken, version = "1.0.0", device_id = device });
        Token = reply.data.token;
        return reply.data;
    }

    public async Task<(HttpStatusCode Status, string Body)> Send(HttpMethod method, string path, object? body = null, params (string Name, string Value)[] headers)
    {
        // Returns status and text without judging them, for tests that check the raw answer.
        var request = new HttpRequestMessage(method, new Uri(address, path));
        request.Headers.Add("x-client-id", keys.AppIdentifier);
        request.Headers.Add("x-client-secret", keys.AppSecretKey);
        if (Token != "")
        {
            request.Headers.Add("x-access-token", Token);
        }
        // An Authorization header from the caller replaces the usual one. The name is compared
        // exactly, so it must be written with this capital letter.
        if (PublisherToken != "" && !headers.Any(header => header.Name == "Authorization"))
        {
            request.Headers.Add("Authorization", "Bearer " + PublisherToken);
        }
        foreach (var (name, value) in headers)
        {
            // Added without validation so that a test can also send malformed values.
            request.Headers.TryAddWithoutValidation(name, value);
        }
        if (body != null)
        {
            // A string goes out as it stands, which allows broken JSON; anything else is
            // serialized first.
            request.Content = new StringContent(body as string ?? Json.Write(body), Encoding.UTF8, "application/json");
        }
        using var response = await http.SendAsync(request, TestContext.Current.CancellationToken);
        return (response.StatusCode, await response.Content.ReadAsStringAsync(TestContext.Current.CancellationToken));
    }

    public Task<T> Get<T>(string path) => Read<T>(HttpMethod.Get, path, null);

    public Task<T> Post<T>(string path, object? body = null) => Read<T>(HttpMethod.Post, path, body);

    /// <summary>
    /// A fresh id per call makes each one a new film.
    /// </summary>
    public Task WatchFilm() => Post<object>(ServiceApi.Videos, new WatchedVideo { id = Guid.NewGuid().ToString("N"), placement = "test" });

    /// <summary>The message that the player would read.</summary>
    public async Task<string> Refused(string path, object? body = null, HttpMethod? method = null)
    {
        var (status, text) = await Send(method ?? HttpMethod.Post, path, body);
        // Any status from 200 to 299 counts as granted and fails the test.
        Assert.False((int)status is >= 200 and < 300, $"{path} was granted: {text}");
        var message = Json.Read<ErrorDataResponse>(text)?.data?.message;
        Assert.False(string.IsNullOrEmpty(message), $"{path} refused without a message: {text}");
        Assert.True(message.Length <= 100);
        return message;
    }

    /// <summary>Pays in the store, as its window does.</summary>
    /// <param name="product">Without the game's prefix.</param>
    public async Task<string> Pay(string product) =>
        (await Post<StorePurchase>(ServiceApi.StorePurchases, new StoreOrder { product = "com.drx.ashbastion." + product, order = Guid.NewGuid().ToString() })).transaction;

    public async Task<LoginData> Profile() => (await Get<LoginDataResponse>(Api.Profile)).data;

    async Task<T> Read<T>(HttpMethod method, string path, object? body)
    {
        var (status, text) = await Send(method, path, body);
        // Only 200 passes, not other success codes; the body is put into the failure text.
        Assert.True(status == HttpStatusCode.OK, $"{method} {path}: {(int)status} {text}");
        return Json.Read<T>(text)!;
    }

    sealed class TokenReply
    {
        public string accessToken = "";
    }
}
