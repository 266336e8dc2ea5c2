using System.Diagnostics;
using System.Globalization;
using System.Net;
using System.Text.Json;
using AshBastion.Contract;
using Microsoft.AspNetCore.Builder;
using Microsoft.AspNetCore.Hosting;
using Microsoft.AspNetCore.Hosting.Server;
using Microsoft.AspNetCore.Hosting.Server.Features;
using Microsoft.AspNetCore.Http;
using Microsoft.Data.Sqlite;
using Microsoft.Extensions.DependencyInjection;
using Microsoft.Extensions.Hosting;
using Microsoft.Extensions.Logging;

namespace AshBastion.Server;

/// <summary>The game's server, with the publisher's services behind the same address. It listens on this machine only.</summary>
public sealed class GameServer : IAsyncDisposable
{
    /// <summary>The game uploads its whole player state, which grows with the player's things.</summary>
    const int MaximumBody = 8 << 20;

    /// <summary>The closed game waits no longer for an open request. What a request has begun to store is stored all the same.</summary>
    static readonly TimeSpan Patience = TimeSpan.FromMilliseconds(200);

    readonly WebApplication app;
    readonly FileStream folderLock;
    readonly string folder;
    readonly Store store;
    readonly RequestLog log;
    readonly ServerContext context;
    readonly Routes routes;
    readonly Func<string, Trouble?>? troubles;

    GameServer(ServerOptions options, FileStream folderLock)
    {
        this.folderLock = folderLock;
        folder = options.DataFolder;
        troubles = options.Trouble;
        store = new Store(Path.Combine(options.DataFolder, "server.db"));
        log = new RequestLog(options.DataFolder);
        Keys = KeyFile.LoadOrCreate(options.DataFolder);
        context = new ServerContext(store, Keys, options);
        routes = new Routes(context);
        Publisher.Map(routes);
        StoreService.Map(routes);
        Tracking.Map(routes);
        GameApi.Map(routes);

        // With nothing of its own: the usual ones watch for a settings file, and do not start where a Linux user's watches are all taken.
        var builder = WebApplication.CreateEmptyBuilder(new WebApplicationOptions { ContentRootPath = Path.GetFullPath(options.DataFolder) });
        builder.Services.AddSingleton<IHostLifetime, GuestLifetime>();
        builder.Services.Configure<HostOptions>(host => host.ShutdownTimeout = Patience);
        builder.WebHost.UseKestrelCore().ConfigureKestrel(kestrel =>
        {
            kestrel.AddServerHeader = false;
            kestrel.Limits.MaxRequestBodySize = MaximumBody;
            kestrel.Listen(IPAddress.Loopback, options.Port);
        });
        app = builder.Build();
        app.Run(Handle);
    }

    public Uri Address => context.Address;

    /// <summary>What the game has to show to the publisher's services.</summary>
    public ServiceKeys Keys { get; }

    /// <summary>The device of the only player, if there is just one: a game that goes by another identifier, or has lost its own, is his.</summary>
    public string? OnlyDevice => store.Look("SELECT device FROM player LIMIT 2", row => row.GetString(0)) is [var device] ? device : null;

    /// <exception cref="DataFolderInUseException">Another running server owns the folder.</exception>
    public static async Task<GameServer> StartAsync(ServerOptions options)
    {
        CreateFolder(options.DataFolder);
        var folderLock = LockFolder(options.DataFolder);
        ConfigFiles.Prepare();
        GameServer? server = null;
        try
        {
            server = new GameServer(options, folderLock);
            await Tracking.Forget(server.context);
            await MainStages.Forget(server.context);
            _ = Task.Run(() => Accounts.Rehearse(server.context));
            await server.app.StartAsync();
            server.context.Address = new Uri(server.app.Services.GetRequiredService<IServer>().Features.Get<IServerAddressesFeature>()!.Addresses.First());
            return server;
        }
        catch (Exception error)
        {
            server?.log.Dispose();
            server?.store.Dispose();
            folderLock.Dispose();
            if (error is SqliteException && StorageTrouble(error, options.DataFolder) is { } message)
            {
                throw new IOException(message, error);
            }
            throw;
        }
    }

    public async ValueTask DisposeAsync()
    {
        await app.StopAsync();
        await app.DisposeAsync();
        log.Dispose();
        store.Dispose();
        folderLock.Dispose();
    }

    async Task Handle(HttpContext http)
    {
        var start = Stopwatch.GetTimestamp();
        var path = http.Request.Path.Value ?? "";
        var trouble = troubles?.Invoke(path);
        if (trouble != null && trouble.Delay > TimeSpan.Zero)
        {
            await Task.Delay(trouble.Delay, http.RequestAborted);
        }
        var (status, reply) = trouble?.Status is { } refused
            ? (refused, new Refusal("The server is busy. Please try again.", refused, refused).Body)
            : await Answer(http, path);
        http.Response.StatusCode = status;
        http.Response.ContentType = "application/json; charset=utf-8";
        http.Response.ContentLength = reply.Length;
        http.Response.Headers["x-server-time"] = context.UtcNow().ToUnixTimeSeconds().ToString(CultureInfo.InvariantCulture);
        if (status != 200 || !path.StartsWith(Api.GameVersion, StringComparison.Ordinal))
        {
            // By that one the game sees every few seconds whether the server is there: the disk would never rest.
            log.Write(context.UtcNow(), http.Request.Method, path, status, Stopwatch.GetElapsedTime(start));
        }
        if (trouble is { CutOff: true })
        {
            await http.Response.Body.WriteAsync(reply.AsMemory(0, reply.Length / 2));
            await http.Response.Body.FlushAsync();
            http.Abort();
            return;
        }
        await http.Response.Body.WriteAsync(reply);
    }

    async Task<(int Status, byte[] Reply)> Answer(HttpContext http, string path)
    {
        try
        {
            CheckSender(http.Request);
            var answer = routes.Find(http.Request.Method, path, out var ids) ?? throw new Refusal("The server does not know this request.", 404, 404);
            var body = await ReadBody(http.Request);
            var reply = await answer(http, ids, body);
            return (200, reply as byte[] ?? Json.WriteBytes(reply));
        }
        catch (Refusal refusal)
        {
            return (refusal.Status, refusal.Body);
        }
        catch (Exception error) when (error is JsonException or InvalidDataException)
        {
            return (400, Refusal.Malformed().Body);
        }
        catch (BadHttpRequestException error)
        {
            return (error.StatusCode, Refusal.Malformed().Body);
        }
        catch (Exception error) when (StorageTrouble(error, folder) is { } message)
        {
            log.WriteError(context.UtcNow(), path, error);
            return (507, new Refusal(message, 507, 507).Body);
        }
        catch (Exception error) when (error is not OperationCanceledException)
        {
            log.WriteError(context.UtcNow(), path, error);
            return (500, new Refusal("Something went wrong on the server. Please try again.", 500, 500).Body);
        }
    }

    /// <summary>
    /// Web pages that the player looks at can reach this machine's ports too. They give themselves away by their origin or,
    /// when they lend their own name to this address, by the host that they ask for.
    /// </summary>
    void CheckSender(HttpRequest request)
    {
        if (request.Headers.ContainsKey("Origin") || request.Host.Host is not ("127.0.0.1" or "localhost") || request.Host.Port != request.HttpContext.Connection.LocalPort)
        {
            throw new Refusal("This server answers the game only.", 403, 403);
        }
    }

    /// <summary>What the player can do something about, in his words.</summary>
    static string? StorageTrouble(Exception error, string folder)
    {
        const int ReadOnly = 8, InputOutput = 10, Full = 13, CannotOpen = 14;
        return error switch
        {
            // A file that cannot even be opened for want of space gives the other number.
            SqliteException { SqliteErrorCode: Full } => "Your disk is full. Free some space, then try again.",
            SqliteException { SqliteErrorCode: InputOutput } or IOException when IsFull(folder) => "Your disk is full. Free some space, then try again.",
            // A disk that was pulled out looks like a damaged file at first, and no other can take its place.
            SqliteException { SqliteErrorCode: ReadOnly or InputOutput or CannotOpen } or IOException or UnauthorizedAccessException => "The game cannot write to its data folder.",
            _ => null,
        };
    }

    static bool IsFull(string folder)
    {
        const long Needed = 1 << 20;
        try
        {
            return new DriveInfo(Path.GetFullPath(folder)).AvailableFreeSpace < Needed;
        }
        catch (Exception error) when (error is IOException or UnauthorizedAccessException or ArgumentException)
        {
            return false;
        }
    }

    static async Task<byte[]> ReadBody(HttpRequest request)
    {
        if (request.ContentLength == 0 || (request.ContentLength == null && !request.Headers.ContainsKey("Transfer-Encoding")))
        {
            return [];
        }
        using var memory = new MemoryStream(); // grows with what has come, not with what is promised
        await request.Body.CopyToAsync(memory);
        return memory.ToArray();
    }

    static void CreateFolder(string folder)
    {
        if (OperatingSystem.IsWindows())
        {
            Directory.CreateDirectory(folder);
        }
        else
        {
            // Whoever reads a device's id could sign in as its player.
            Directory.CreateDirectory(folder, UnixFileMode.UserRead | UnixFileMode.UserWrite | UnixFileMode.UserExecute);
        }
    }

    static FileStream LockFolder(string folder)
    {
        var path = Path.Combine(folder, "server.lock");
        try
        {
            return new FileStream(path, FileMode.OpenOrCreate, FileAccess.ReadWrite, FileShare.None);
        }
        catch (IOException) when (Database.CanWriteBeside(path))
        {
            throw new DataFolderInUseException(folder);
        }
    }

    /// <summary>The usual host would catch Ctrl+C and SIGTERM, and the game around it could no longer be ended.</summary>
    sealed class GuestLifetime : IHostLifetime
    {
        public Task WaitForStartAsync(CancellationToken cancellationToken) => Task.CompletedTask;

        public Task StopAsync(CancellationToken cancellationToken) => Task.CompletedTask;
    }
}
