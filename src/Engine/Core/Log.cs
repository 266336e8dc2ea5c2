namespace AshBastion.Engine;

public enum LogLevel { Info, Warning, Error }

/// <summary>The engine's log: to the console, and to whoever listens (the log file, a test).</summary>
public static class Log
{
    static readonly HashSet<string> said = [];

    public static event Action<LogLevel, string>? Written;

    public static void Info(string text) => Write(LogLevel.Info, text);
    public static void Warning(string text) => Write(LogLevel.Warning, text);
    public static void Error(string text) => Write(LogLevel.Error, text);

    /// <summary>For what would repeat every frame: each text is written once.</summary>
    public static void Once(LogLevel level, string text)
    {
        lock (said)
        {
            if (!said.Add(text))
            {
                return;
            }
        }
        Write(level, text);
    }

    static void Write(LogLevel level, string text)
    {
        Written?.Invoke(level, text);
        if (level != LogLevel.Info)
        {
            Console.Error.WriteLine($"{level}: {text}");
        }
    }
}

/// <summary>Brings work from other threads to the game's own. Runs at the start of the next frame.</summary>
public static class MainThread
{
    static readonly System.Collections.Concurrent.ConcurrentQueue<Action> waiting = new();

    public static void Post(Action action) => waiting.Enqueue(action);

    internal static void Run()
    {
        for (int n = waiting.Count; n > 0 && waiting.TryDequeue(out var action); n--)
        {
            World.Guard(action);
        }
    }

    internal static void Clear() => waiting.Clear();
}
