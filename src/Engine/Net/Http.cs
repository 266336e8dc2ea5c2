using System.Net.Http.Headers;
using System.Text;

namespace AshBastion.Engine;

/// <summary>A request to a server.</summary>
/// <param name="Method">"GET", "POST", "PATCH"...</param>
/// <param name="Json">The body, if any.</param>
public sealed record HttpCall(string Method, string Url, string? Json = null)
{
    public Dictionary<string, string> Headers { get; init; } = [];
    public TimeSpan Timeout { get; init; } = TimeSpan.FromSeconds(20);

    /// <summary>Makes a body that is not JSON, such as a form.</summary>
    public Func<HttpContent>? Form { get; init; }
}

/// <param name="Status">The HTTP status, or 0 when no server answered.</param>
/// <param name="Error">Why no server answered, or empty.</param>
public sealed record HttpReply(int Status, string Text, string Error, bool TimedOut, IReadOnlyDictionary<string, string> Headers)
{
    public bool IsSuccess => Status is >= 200 and < 300;
}

/// <summary>Talks to servers in the background. Replies arrive on the main thread, between two frames.</summary>
public static class Http
{
    static readonly HttpClient client = new(new SocketsHttpHandler { UseProxy = false })
    {
        Timeout = System.Threading.Timeout.InfiniteTimeSpan,     // each call has its own
    };

    static int running;

    /// <summary>Calls on their way. The replies themselves arrive with the next frame.</summary>
    public static int Running => Volatile.Read(ref running);

    public static void Send(HttpCall call, Action<HttpReply> onReply)
    {
        Interlocked.Increment(ref running);
        Action<Action> post = MainThread.Promise();
        Task.Run(async () =>
        {
            HttpReply reply = await Ask(call);
            post(() => onReply(reply));
            Interlocked.Decrement(ref running);
        });
    }

    /// <summary>The same for code that is off the main thread already. It never throws.</summary>
    public static async Task<HttpReply> Ask(HttpCall call, CancellationToken cancel = default)
    {
        using var limit = CancellationTokenSource.CreateLinkedTokenSource(cancel);
        try
        {
            limit.CancelAfter(call.Timeout);
            using var request = new HttpRequestMessage(new HttpMethod(call.Method), call.Url);
            if (call.Json is not null)
            {
                request.Content = new StringContent(call.Json, Encoding.UTF8, new MediaTypeHeaderValue("application/json", "utf-8"));
            }
            else
            {
                request.Content = call.Form?.Invoke();
            }

            foreach ((string name, string value) in call.Headers)
            {
                if (!request.Headers.TryAddWithoutValidation(name, value) && request.Content is { } body)
                {
                    // One that describes the body, such as its type: it takes the place of the usual one.
                    body.Headers.Remove(name);
                    body.Headers.TryAddWithoutValidation(name, value);
                }
            }

            using HttpResponseMessage response = await client.SendAsync(request, limit.Token).ConfigureAwait(false);
            string text = await response.Content.ReadAsStringAsync(limit.Token).ConfigureAwait(false);
            var headers = response.Headers.Concat(response.Content.Headers)
                .ToDictionary(h => h.Key, h => string.Join(", ", h.Value), StringComparer.OrdinalIgnoreCase);
            return new HttpReply((int)response.StatusCode, text, "", false, headers);
        }
        catch (OperationCanceledException)
        {
            return Failure(cancel.IsCancellationRequested ? "Request cancelled" : "Request timeout", timedOut: !cancel.IsCancellationRequested);
        }
        catch (Exception e)
        {
            return Failure(e.Message, timedOut: false);
        }

        static HttpReply Failure(string error, bool timedOut) => new(0, "", error, timedOut, new Dictionary<string, string>());
    }
}
