namespace AshBastion.Game;

public sealed class TesselAuthInfo
{
    public string tokenType = "", accessToken = "", refreshToken = "";

    /// <summary>Unix time.</summary>
    public long expiresAtSec;
}

/// <summary>The session with the publisher, as it outlives the program.</summary>
public sealed class TesselData
{
    public TesselAuthInfo? authInfo;
    public bool logoutState;
    public int lastAuthType;
    public bool isNotificationEnabled;
}

/// <summary>Keeps the session in the preferences. The tokens in it are readable on this device only.</summary>
public static class TesselDataStorage
{
    internal const string Key = "TesselData";

    internal static TesselData? cached;

    static TesselDataStorage() => World.WasReset += () => cached = null;

    public static TesselData TesselData
    {
        get
        {
            if (cached is not null)
            {
                return cached;
            }
            if (SharedPreferences.TryLoadData(Key, out TesselData? stored) && stored is not null)
            {
                if (stored.authInfo is { } info)
                {
                    (info.accessToken, info.refreshToken) = (Protection.Reveal(info.accessToken), Protection.Reveal(info.refreshToken));
                }
                return cached = stored;
            }
            cached = new TesselData();
            SaveData();
            return cached;
        }
    }

    public static TesselAuthInfo? AuthInfo => TesselData.authInfo;
    public static string AccessToken => AuthInfo?.accessToken ?? "";
    public static string RefreshToken => AuthInfo?.refreshToken ?? "";

    public static void UpdateAccessToken(IdType idType, TesselAuthInfo authInfo)
    {
        TesselData.lastAuthType = (int)idType;
        UpdateAccessToken(authInfo);
    }

    public static void UpdateAccessToken(TesselAuthInfo authInfo)
    {
        (TesselData.authInfo, TesselData.logoutState) = (authInfo, false);
        SaveData();
    }

    public static void SaveData()
    {
        var data = TesselData;
        SharedPreferences.SaveData(Key, new TesselData
        {
            authInfo = data.authInfo is not { } info ? null : new TesselAuthInfo
            {
                tokenType = info.tokenType,
                accessToken = Protection.Hide(info.accessToken),
                expiresAtSec = info.expiresAtSec,
                refreshToken = Protection.Hide(info.refreshToken),
            },
            logoutState = data.logoutState,
            lastAuthType = data.lastAuthType,
            isNotificationEnabled = data.isNotificationEnabled,
        });
    }
}

/// <summary>Any value as JSON in the preferences.</summary>
public static class SharedPreferences
{
    public static void SaveData<T>(string key, T value)
    {
        Preferences.SetString(key, Json.Write(value));
        Preferences.Save();
    }

    public static bool TryLoadData<T>(string key, out T? value)
    {
        bool there = Preferences.HasKey(key);
        value = there ? Json.TryRead<T>(Preferences.GetString(key)) : default;
        return there;
    }
}
