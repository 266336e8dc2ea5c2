using System.Runtime.InteropServices;
using AshBastion.Server;

// The server as a program of its own: AshBastion.Server [data folder] [port]
var folder = args.Length > 0
    ? args[0]
    : Path.Combine(Environment.GetFolderPath(Environment.SpecialFolder.LocalApplicationData), "AshBastion", "server");
var port = 0;
if (args.Length > 1 && (!int.TryParse(args[1], out port) || port is < 0 or > 65535))
{
    Console.Error.WriteLine($"Not a port: {args[1]}");
    return 2;
}

try
{
    await using var server = await GameServer.StartAsync(new ServerOptions { DataFolder = folder, Port = port });
    Console.WriteLine($"Ash Bastion server on {server.Address}, data in {folder}");
    var end = new TaskCompletionSource();
    void Stop(PosixSignalContext signal)
    {
        signal.Cancel = true;
        end.TrySetResult();
    }

    using var interrupt = PosixSignalRegistration.Create(PosixSignal.SIGINT, Stop);
    using var terminate = PosixSignalRegistration.Create(PosixSignal.SIGTERM, Stop);
    await end.Task;
    return 0;
}
catch (Exception error) when (error is DataFolderInUseException or IOException or UnauthorizedAccessException)
{
    Console.Error.WriteLine(error.Message);
    return 1;
}
