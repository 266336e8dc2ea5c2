namespace AshBastion.Engine;

/// <summary>What the game tells its developers: on the error stream, and to whoever listens. Never write tokens or passwords here.</summary>
public static class Log
{
    static readonly Lock gate = new();
    static readonly HashSet<string> said = [];

    /// <summary>Level ("trace", "info", "warning", "error") and text of every line, on the thread that wrote it.</summary>
    public static event Action<string, string>? Written;

    /// <summary>Steps that only help to follow a fault: for listeners, such as the console in the game, and not on the error stream.</summary>
    public static void Trace(string text) => Written?.Invoke("trace", text);

    public static void Info(string text) => Write("info", text);
    public static void Warning(string text) => Write("warning", text);
    public static void Error(string text) => Write("error", text);
    public static void Error(string text, Exception e) => Write("error", $"{text}: {e}");

    /// <summary>For what would repeat every frame: each text is written once.</summary>
    public static void Once(string level, string text)
    {
        lock (gate)
        {
            if (!said.Add(text))
            {
                return;
            }
        }
        Write(level, text);
    }

    /// <summary>A line on the error stream. That may lie on a full disk, or have gone with its terminal: the game goes on without.</summary>
    public static void Print(string line)
    {
        lock (gate)
        {
            try
            {
                Console.Error.WriteLine(line);
            }
            catch (Exception e) when (e is IOException or UnauthorizedAccessException)
            {
            }
        }
    }

    static void Write(string level, string text)
    {
        Print($"{level}: {text}");
        Written?.Invoke(level, text);
    }
}
