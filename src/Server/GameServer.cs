using System.Net;
using Microsoft.AspNetCore.Builder;
using Microsoft.AspNetCore.Hosting;
using Microsoft.AspNetCore.Hosting.Server;
using Microsoft.AspNetCore.Hosting.Server.Features;
using Microsoft.Extensions.DependencyInjection;
using Microsoft.Extensions.Hosting;
using Microsoft.Extensions.Logging;

namespace AshBastion.Server;

/// <summary>The game's server, with the publisher's services behind the same address. It listens on this machine only.</summary>
public sealed class GameServer : IAsyncDisposable
{
    readonly WebApplication app;
    readonly FileStream folderLock;

    GameServer(WebApplication app, FileStream folderLock)
    {
        this.app = app;
        this.folderLock = folderLock;
        Address = new Uri(app.Services.GetRequiredService<IServer>().Features.Get<IServerAddressesFeature>()!.Addresses.First());
    }

    public Uri Address { get; }

    /// <exception cref="DataFolderInUseException">Another running server owns the folder.</exception>
    public static async Task<GameServer> StartAsync(ServerOptions options)
    {
        Directory.CreateDirectory(options.DataFolder);
        var folderLock = LockFolder(options.DataFolder);
        try
        {
            var builder = WebApplication.CreateSlimBuilder(new WebApplicationOptions { ContentRootPath = options.DataFolder });
            builder.Logging.ClearProviders();
            builder.Services.AddSingleton<IHostLifetime, GuestLifetime>();
            builder.WebHost.ConfigureKestrel(kestrel => kestrel.Listen(IPAddress.Loopback, options.Port));
            var app = builder.Build();
            await app.StartAsync();
            return new GameServer(app, folderLock);
        }
        catch
        {
            folderLock.Dispose();
            throw;
        }
    }

    public async ValueTask DisposeAsync()
    {
        await app.StopAsync();
        await app.DisposeAsync();
        folderLock.Dispose();
    }

    static FileStream LockFolder(string folder)
    {
        try
        {
            return new FileStream(Path.Combine(folder, "server.lock"), FileMode.OpenOrCreate, FileAccess.ReadWrite, FileShare.None);
        }
        catch (IOException)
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
