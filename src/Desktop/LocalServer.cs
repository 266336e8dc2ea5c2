using AshBastion.Engine;
using AshBastion.Game;
using AshBastion.Server;

namespace AshBastion.Desktop;

/// <summary>The game server that runs beside the game, in the same process.</summary>
sealed class LocalServer : IAsyncDisposable
{
    Task<GameServer>? starting;

    /// <summary>Starts it in the background. Then the game knows where it is, and the keys for its services.</summary>
    public async Task Start()
    {
        starting = Task.Run(() => GameServer.StartAsync(new ServerOptions { DataFolder = DataFolder.File("server") }));
        GameServer server = await starting;
        Device.Restore(server.OnlyDevice);
        GameSettings.Use(server.Address, server.Keys);
        StartTimes.Mark("server");
    }

    public async ValueTask DisposeAsync()
    {
        if (starting is null)
        {
            return;
        }
        await starting.ContinueWith(_ => { });
        if (starting.IsCompletedSuccessfully)
        {
            await starting.Result.DisposeAsync();
        }
    }
}
