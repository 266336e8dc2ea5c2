using System.Text;

namespace AshBastion.Server;

/// <summary>One line a request: time, method, path, status, duration. Headers, bodies and query strings may hold tokens and stay out.</summary>
sealed class RequestLog : IDisposable
{
    const long MaximumLength = 4 << 20;

    readonly Lock gate = new();
    readonly string path;
    readonly Timer flush;
    StreamWriter writer;

    public RequestLog(string folder)
    {
        path = Path.Combine(folder, "requests.log");
        writer = Open();
        flush = new Timer(_ => Flush(), null, 1000, 1000);
    }

    public void Write(DateTimeOffset time, string method, string requestPath, int status, TimeSpan duration)
    {
        lock (gate)
        {
            writer.Write($"{time:yyyy-MM-dd HH:mm:ss.fff} {method} {OneLine(requestPath)} {status} {duration.TotalMilliseconds:0.0} ms\n");
        }
    }

    public void WriteError(DateTimeOffset time, string requestPath, Exception error)
    {
        lock (gate)
        {
            writer.Write($"{time:yyyy-MM-dd HH:mm:ss.fff} failed at {OneLine(requestPath)}: {error}\n");
            writer.Flush();
        }
    }

    public void Dispose()
    {
        flush.Dispose();
        lock (gate)
        {
            writer.Dispose();
        }
    }

    static string OneLine(string text)
    {
        return text.Length > 200 ? OneLine(text[..200]) : text.ReplaceLineEndings(" ");
    }

    void Flush()
    {
        lock (gate)
        {
            if (!writer.BaseStream.CanWrite)
            {
                return;
            }
            writer.Flush();
            if (writer.BaseStream.Length < MaximumLength)
            {
                return;
            }
            writer.Dispose();
            File.Move(path, path + ".old", true);
            writer = Open();
        }
    }

    StreamWriter Open()
    {
        return new StreamWriter(new FileStream(path, FileMode.Append, FileAccess.Write, FileShare.ReadWrite | FileShare.Delete), new UTF8Encoding(false));
    }
}
