namespace AshBastion.Game;

/// <summary>Tagged lines for tracing a fault; they are switched off in the game that players get.</summary>
public static class LogUtils
{
    public static void Log(string tag, string message) { }
    public static void LogWarning(string tag, string message) { }
    public static void LogError(string tag, string message) { }
}
