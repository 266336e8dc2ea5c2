/*
 * Opens the publisher library's settings, stored session, log and request state to the game, in
 * large part by passing calls on. The session part decides for itself whether the access token has
 * run out and whether a session is active, and it changes the stored data on logout and deletion.
 */
namespace AshBastion.Game;

/// <summary>What the publisher's library tells and nobody wants to know.</summary>
public static class TesselExtras
{
    static string? locale;

    extension(Tessel)
    {
        public static TesselEnv CurrentEnv => Tessel.Settings.Env;
        public static string AppIdentifier => Tessel.Settings.AppIdentifier;
        public static string AppSecret => Tessel.Settings.AppSecretKey;
        // Device.Locale is read at the first call and then kept. Setting the Locale of
        // TesselBehaviour replaces it, and setting null has it read again.
        public static string Locale => TesselBehaviour.Instance.Locale ??= Device.Locale;
        public static string RefreshToken => TesselDataStorage.RefreshToken;
        public static bool IsExpiredAccessToken => TesselDataStorage.IsAccessTokenExpired;
        public static bool IsSessionActive => TesselDataStorage.IsSessionActive;
        public static bool IsFirstRun => TesselBehaviour.Instance.IsFirstRun;
        public static void ResetTesselData() => TesselDataStorage.DeleteData();
    }

    extension(TesselBehaviour _)
    {
        // Looks like a property of the instance but lies in a static field, so its value outlives
        // a TesselBehaviour.
        public string? Locale { get => locale; set => locale = value; }
    }

    extension(TesselLog)
    {
        public static void LogWarning(string message) => Log.Warning(TesselLog.TesselAnnotatedMessage(message));
        public static void LogException(Exception exception) => Log.Error(exception.ToString());
    }

    extension(Settings settings)
    {
        public string NotificationURL => Settings.Secure(settings.NotificationHost);
        public string PurchaseURL => Settings.Secure(settings.PurchaseHost);
    }

    extension(TesselWebRequest service)
    {
        public bool IsExistedPendingRequest(string url) => service._pendingRequest.ContainsKey(url);
        public bool IsSending() => service._sending;
    }
}

public static class TesselSessionExtras
{
    extension(TesselDataStorage)
    {
        // No stored token counts as expired. The last second is still good: with an end at 1000,
        // second 1000 gives false and 1001 gives true. The renewal margin plays no part here.
        public static bool IsAccessTokenExpired => TesselDataStorage.AuthInfo is not { } info || info.expiresAtSec < Clock.UnixSeconds;
        public static bool IsSessionActive => !TesselDataStorage.TesselData.logoutState && !TesselDataStorage.IsAccessTokenExpired;

        public static void SetLogout()
        {
            // Only the flag is set, and the tokens are not touched here; the flag alone makes
            // IsSessionActive false.
            TesselDataStorage.TesselData.logoutState = true;
            TesselDataStorage.SaveData();
        }

        public static void DeleteData()
        {
            SharedPreferences.DeleteKey(TesselDataStorage.Key);
            // The copy in memory has to go along with the key, or the deleted data could still be
            // read from it.
            TesselDataStorage.cached = null;
        }

        public static void ResetAll() => TesselDataStorage.DeleteData();
    }

    extension(SharedPreferences)
    {
        public static void DeleteKey(string key) => Preferences.DeleteKey(key);
    }
}
