/*
 * Offers static calls for user properties and events, so callers need no instance. The bodies are
 * empty: a call has no effect.
 */
namespace AshBastion.Game;

/// <summary>Test groups and remote settings.</summary>
public sealed partial class ABTestManager : Component
{
    public static bool isInited { get; private set; }

    public static void SetUserProperty(string key, object? value) { }
    public static void SendEvent(string name, Dictionary<string, object> properties) { }
    public static void SendUserProperty1st(LoginData player) { }
}
