using System.Text;

namespace AshBastion.Server;

/// <summary>One line a request: time, method, path, status, duration. Headers, bodies and query strings may hold tokens and stay out.</summary>
sealed class RequestLog : IDisposable
{
    const long MaximumLength = 4 << 20;

    readonly Lock gate = new();
    readonly string path;
    readonly Timer flush;
    readonly StringBuilder lines = new();

    public RequestLog(string folder)
    {
        path = Path.Combine(folder, "requests.log");
        flush = new Timer(_ => Flush(), null, 1000, 1000);
    }

    public void Write(DateTimeOffset time, string method, string requestPath, int status, TimeSpan duration)
    {
        lock (gate)
        {
            lines.Append($"{time:yyyy-MM-dd HH:mm:ss.fff} {method} {OneLine(requestPath)} {status} {duration.TotalMilliseconds:0.0} ms\n");
        }
    }

    public void WriteError(DateTimeOffset time, string requestPath, Exception error)
    {
        lock (gate)
        {
            lines.Append($"{time:yyyy-MM-dd HH:mm:ss.fff} failed at {OneLine(requestPath)}: {error}\n");
        }
        Flush();
    }

    public void Dispose()
    {
        flush.Dispose();
        Flush();
    }

    static string OneLine(string text) => (text.Length > 200 ? text[..200] : text).ReplaceLineEndings(" ");

    void Flush()
    {
        lock (gate)
        {
            if (lines.Length == 0)
            {
                return;
            }
            try
            {
                if (new FileInfo(path).LinkTarget != null)
                {
                    File.Delete(path);      // see Database.PutCopyInPlace
                }
                File.AppendAllText(path, lines.ToString());
                if (new FileInfo(path).Length > MaximumLength)
                {
                    File.Move(path, path + ".old", true);
                }
            }
            catch (Exception error) when (error is IOException or UnauthorizedAccessException)
            {
                // On a full disk the game goes on without a log.
            }
            lines.Clear();
        }
    }
}
