/*
 * Tests Http against a small server on this computer. Each test instance opens its own
 * HttpListener on a free loopback port and closes it in Dispose. The first test is client and
 * server in one thread: it sends, takes the call, answers, and then pumps the main thread until
 * the reply is there. The second asks a server that does not answer and a port where nobody
 * listens.
 */
using System.Net;
using System.Net.Sockets;
using System.Text;
using Xunit;

namespace AshBastion.Engine.Tests;

[Collection("Main thread")]
public sealed class HttpTests : IDisposable
{
    readonly HttpListener server = new();
    readonly string address = $"http://127.0.0.1:{FreePort()}/";

    public HttpTests()
    {
        server.Prefixes.Add(address);
        server.Start();
    }

    public void Dispose() => server.Close();

    [Fact]
    public void ReplyArrivesOnTheMainThread()
    {
        int caller = Environment.CurrentManagedThreadId, repliedOn = 0;
        HttpReply? reply = null;
#pragma warning disable xUnit1051 // the reply itself ends this test
        Http.Send(new HttpCall("PATCH", address + "user", "{\"name\":\"Wrén\"}") { Headers = { ["Authorization"] = "Bearer 1", ["Content-Type"] = "text/plain" } }, r =>
        {
            reply = r;
            repliedOn = Environment.CurrentManagedThreadId;
        });

        // Send has to return before the reply exists, because this same thread must now serve the
        // call.
        HttpListenerContext call = server.GetContext();
        using var reader = new StreamReader(call.Request.InputStream, Encoding.UTF8);
        string seen = $"{call.Request.HttpMethod} {call.Request.Headers["Authorization"]} {call.Request.ContentType} {reader.ReadToEnd()}";
        call.Response.StatusCode = 409;
        call.Response.Close(Encoding.UTF8.GetBytes("{\"error_code\":3}"), willBlock: true);

        while (reply is null)
        {
            // The callback runs inside Pump, which is why repliedOn equals caller. Without it the
            // loop would not end.
            MainThread.Pump();
            Thread.Sleep(1);
        }
        Assert.Equal("PATCH Bearer 1 text/plain {\"name\":\"Wrén\"}", seen);
        Assert.Equal((409, "{\"error_code\":3}", false), (reply.Status, reply.Text, reply.IsSuccess));
        Assert.Equal(caller, repliedOn);
    }

    [Fact]
    public async Task SilenceAndAbsenceAreTwoThings()
    {
        // The listener is open, but nobody takes the call from it, so the 100 ms run out. Status
        // is 0 here as for an absent server, and TimedOut tells the two apart.
        HttpReply silent = await Http.Ask(new HttpCall("GET", address) { Timeout = TimeSpan.FromMilliseconds(100) }, TestContext.Current.CancellationToken);
        Assert.Equal((0, true), (silent.Status, silent.TimedOut));

        HttpReply absent = await Http.Ask(new HttpCall("GET", $"http://127.0.0.1:{FreePort()}/"), TestContext.Current.CancellationToken);
        Assert.Equal((0, false), (absent.Status, absent.TimedOut));
        Assert.NotEmpty(absent.Error);
    }

    static int FreePort()
    {
        // Port 0 lets the system choose one. Leaving the method closes the socket, so the number
        // can be used again.
        using var socket = new TcpListener(IPAddress.Loopback, 0);
        socket.Start();
        return ((IPEndPoint)socket.LocalEndpoint).Port;
    }
}
