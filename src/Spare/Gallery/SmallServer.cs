using System.Globalization;
using System.Net;
using System.Net.Sockets;
using System.Text;

namespace AshBastion.Game;

/// <summary>For developers: a web server on this machine, for what the game downloads from others.</summary>
/// <param name="answer">Gets the path, on another thread.</param>
public sealed class SmallServer : IDisposable
{
    readonly TcpListener listener = new(IPAddress.Loopback, 0);
    readonly Func<string, (int Status, byte[] Body)> answer;

    public SmallServer(Func<string, (int Status, byte[] Body)> answer)
    {
        this.answer = answer;
        listener.Start();
        Task.Run(Listen);
    }

    public string Address => string.Create(CultureInfo.InvariantCulture, $"http://127.0.0.1:{((IPEndPoint)listener.LocalEndpoint).Port}");

    public void Dispose() => listener.Dispose();

    async Task Listen()
    {
        while (true)
        {
            try
            {
                using var client = await listener.AcceptTcpClientAsync();
                using var stream = client.GetStream();
                using var reader = new StreamReader(stream);
                string path = (await reader.ReadLineAsync() ?? "").Split(' ').ElementAtOrDefault(1) ?? "";
                while (!string.IsNullOrEmpty(await reader.ReadLineAsync()))
                {
                }
                var (status, body) = answer(path);
                await stream.WriteAsync(Encoding.ASCII.GetBytes(string.Create(CultureInfo.InvariantCulture, $"HTTP/1.1 {status} -\r\nContent-Length: {body.Length}\r\nConnection: close\r\n\r\n")));
                await stream.WriteAsync(body);
            }
            catch (IOException)
            {
                // The game has given it up.
            }
            catch (Exception e) when (e is ObjectDisposedException or SocketException or InvalidOperationException)
            {
                return;
            }
        }
    }
}
