namespace AshBastion.Game;

public enum IdType
{
    None = 0,
    Guest = 1,
    Email = 2,
    Facebook = 3,
    Google = 4,
    Apple = 5,
}

public enum DeviceType
{
    None = 0,
    IOS = 1,
    Android = 2,
    Facebook = 3,
    Windows = 4,
    Amazon = 5,
}

/// <summary>The publisher's services, as the game reaches them.</summary>
public static class Tessel
{
    public const string PackageVersion = "0.1.5";

    static TesselBehaviour Core => TesselBehaviour.Instance;

    public static void Initialize() => Core.Initialize();
    public static void ChangeEnv(TesselEnv targetEnv) => Core.ChangeEnv(targetEnv);
    public static string DeviceUniqueIdentifier => Device.UniqueIdentifier;
    public static DeviceType DeviceType => Core.GetDeviceType();
    public static Settings Settings => Core.Settings;
    public static string AccessToken => TesselDataStorage.AccessToken;
}

/// <summary>What the library knows while the program runs.</summary>
public sealed class TesselBehaviour
{
    const string Visited = "TesselFirstRunVisitedFlag";

    public static TesselBehaviour Instance { get; } = new();

    public Settings Settings { get; private set; } = new();
    public DeviceType DeviceType { get; private set; }
    public bool IsFirstRun { get; private set; }

    public void Initialize()
    {
        Settings = new Settings();
        Settings.Initialize();
        TesselLog.Log($"- Tessel Settings --------------\n {Settings.Env}\n {Settings.AppIdentifier}\n {Settings.AuthenticationHost}\n------------------------------");
        DeviceType = DeviceType.Android;
        TesselWebRequest.Instance?.Initialize(Settings);
        IsFirstRun = !(SharedPreferences.TryLoadData(Visited, out bool visited) && visited);
        if (IsFirstRun)
        {
            SharedPreferences.SaveData(Visited, true);
        }
        Log.Trace(TesselLog.TesselAnnotatedMessage(" ##### Tessel SDK Initialized #####"));
    }

    public void ChangeEnv(TesselEnv env)
    {
        Settings.Initialize(env);
        TesselWebRequest.Instance?.Initialize(Settings);
    }

    /// <summary>The services know this game as a game for hand-held devices.</summary>
    public DeviceType GetDeviceType() => DeviceType == DeviceType.None ? DeviceType = DeviceType.Android : DeviceType;
}

/// <summary>How the services refuse.</summary>
public sealed class TesselError
{
    public int statusCode;
    public string? message;
    public string? error;
}

/// <param name="Error">May be missing even after a failure: nobody answered.</param>
public readonly record struct TesselResult<T>(bool IsSuccess, T? Result, TesselError? Error)
{
    public static TesselResult<T> NewSuccess(T result) => new(true, result, null);

    public static TesselResult<T> NewError(TesselError? error) => new(false, default, error);

    public bool TryGetValue(out T? result) => TryGetValue(out result, out _);

    public bool TryGetValue(out T? result, out TesselError? error)
    {
        (result, error) = (Result, Error);
        return IsSuccess;
    }
}

public delegate void TesselCallback<T>(TesselResult<T> result);

public static class TesselLog
{
    static bool s_debug;

    public static void SetDebug(bool flag) => s_debug = flag;

    public static string TesselAnnotatedMessage(string message) => "[TESSEL] " + message;

    public static void Log(string message)
    {
        if (s_debug)
        {
            Engine.Log.Info(TesselAnnotatedMessage(message));
        }
    }

    public static void LogError(string message) => Engine.Log.Error(TesselAnnotatedMessage(message));
}

public static class APIStringConverterUtil
{
    public static string ToAPIString(IdType idType) => Enum.IsDefined(idType) ? idType.ToString().ToUpperInvariant() : throw new ArgumentOutOfRangeException(nameof(idType));

    public static string ToAPIString(DeviceType deviceType) =>
        Enum.IsDefined(deviceType) ? deviceType.ToString().ToUpperInvariant() : throw new ArgumentOutOfRangeException(nameof(deviceType));
}

/// <summary>The one object of its class for the whole run, made when somebody asks for it.</summary>
public abstract class SdkSingleton<T> : Component where T : SdkSingleton<T>, new()
{
    static T? instance;

    static SdkSingleton() => World.WasReset += () => instance = null;

    /// <summary>None once the program has begun to quit.</summary>
    public static T? Instance
    {
        get
        {
            if (App.IsQuitting)
            {
                TesselLog.Log($"{typeof(T).Name} was already destroyed at quit and will not be created again.");
                return null;
            }
            if (instance.Alive())
            {
                return instance;
            }
            var found = Find.All<T>();
            if (found.Count > 1)
            {
                TesselLog.LogError($"There must never be more than one {typeof(T).Name}.");
                return null;
            }
            return instance = found.Count == 1 ? found[0] : new SceneObject(typeof(T).Name).Add<T>();
        }
    }

    public override void OnCreated() => Object.KeepAcrossScenes();
}
