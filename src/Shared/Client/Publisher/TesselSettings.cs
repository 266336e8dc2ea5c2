namespace AshBastion.Game;

public enum TesselEnv
{
    Develop = 0,
    Alpha = 1,
    Production = 2,
}

/// <summary>The game's name, secret and log switch in one environment.</summary>
public sealed record AppEnv(string AppIdentifier, string AppSecretKey, bool DebugLog = false);

/// <summary>Host names of the publisher's services.</summary>
public sealed record ServerEndpointSet(string Authentication, string Notification, string Purchase);

/// <summary>This game's publisher services all stand behind the game server's address.</summary>
public static class PredefinedSettings
{
    static ServerEndpointSet Local => new(Host, Host, Host);
    static string Host => new Uri(GameSettings.Current.ServerURL).Authority;

    public static ServerEndpointSet Production => Local;
    public static ServerEndpointSet Alpha => Local;
    public static ServerEndpointSet Develop => Local;
}

public sealed class Settings
{
    public TesselEnv _env = TesselEnv.Production;
    public AppEnv _production = Authored, _alpha = Authored, _develop = Authored;

    public string AuthenticationHost = "", NotificationHost = "", PurchaseHost = "";
    public string AppIdentifier = "", AppSecretKey = "";
    public bool ShowDebugLog;

    static AppEnv Authored => new(GameSettings.Current.AppIdentifier, GameSettings.Current.AppSecretKey);

    public TesselEnv Env => _env;
    public string AuthenticationURL => Secure(AuthenticationHost);

    /// <summary>Only what never leaves this machine may go unencrypted.</summary>
    internal static string Secure(string host) => (new Uri("http://" + host).IsLoopback ? "http://" : "https://") + host;

    public void Initialize()
    {
        Log.Trace($"[[Settings init {_env}]]");
        Initialize(_env);
        TesselLog.SetDebug(ShowDebugLog);
    }

    public void Initialize(TesselEnv targetEnv)
    {
        (AppEnv App, ServerEndpointSet Hosts)? chosen = targetEnv switch
        {
            TesselEnv.Production => (_production, PredefinedSettings.Production),
            TesselEnv.Alpha => (_alpha, PredefinedSettings.Alpha),
            TesselEnv.Develop => (_develop, PredefinedSettings.Develop),
            _ => null,
        };
        if (chosen is not { } found)
        {
            Log.Info($"[[ Tessel Settings :: abnormal environment : {targetEnv}]]");
            return;
        }
        var (app, hosts) = found;
        _env = targetEnv;
        (AuthenticationHost, NotificationHost, PurchaseHost) = (hosts.Authentication, hosts.Notification, hosts.Purchase);
        (AppIdentifier, AppSecretKey, ShowDebugLog) = (app.AppIdentifier, app.AppSecretKey, app.DebugLog);
    }
}
