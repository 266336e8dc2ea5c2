using System.Collections;
using System.Text.Json;

namespace AshBastion.Game;

public enum GrantType
{
    AuthorizationCode = 0,
    RefreshToken = 1,
}

public sealed class AuthToken
{
    public string tokenType = "", accessToken = "", refreshToken = "";
    public long expiresAtSec;
}

public sealed class AuthInfo
{
    public string? id, state, restriction, registeredDate;
    public AuthenticationInfo? currentAuthentication;
}

public sealed class AuthenticationInfo
{
    public string? id, appId, state, idType, deviceId, deviceType, identifier, restriction, registeredDate;
}

// The bodies, with their keys in this order.
public sealed record AuthenticationDTO(string? grantType, string idType, string deviceType, string deviceId, string? identifier, string? email);
public sealed record RefreshTokenDTO(string grantType, string deviceId, string refreshToken)
{
    /// <summary>Goes into logs, so the token stays out.</summary>
    public override string ToString() => $"[ GrantType: {grantType}, deviceId: {deviceId} ]";
}
public sealed record WithdrawLockDTO(string deviceId, string? email);
public sealed record WithdrawRevokeDTO(string deviceType, string deviceId, string idType, string? identifier);
public sealed record OTPInfoDTO(string? type, string deviceId, string? email, string? otp);

public sealed class AuthSettings
{
    public const int DefaultRefreshIntervalTime = 600;

    public int _production, _alpha;

    /// <summary>Seconds before its end at which a token is renewed.</summary>
    public int RefreshIntervalTime = DefaultRefreshIntervalTime;

    public void Initialize()
    {
        Log.Trace($"[[Authentication Settings init {Tessel.CurrentEnv}]]");
        int authored = Tessel.CurrentEnv switch
        {
            TesselEnv.Production => _production,
            TesselEnv.Alpha => _alpha,
            _ => 0,
        };
        RefreshIntervalTime = authored != 0 ? authored : DefaultRefreshIntervalTime;
    }
}

/// <summary>Signs in at the publisher.</summary>
public static class TesselAuthentication
{
    static AuthenticationBehaviour? Service => AuthenticationBehaviour.Instance;

    public static void Initialize()
    {
        Service?.LoadSettings();
        TokenScheduler.Instance?.Initialize();
        Log.Trace(TesselLog.TesselAnnotatedMessage("Authentication initialized"));
    }

    public static void GetOAuthToken(IdType idType, string? identifier, string? email, TesselCallback<AuthToken>? callback) => Service?.GetOauthToken(idType, identifier, email, callback);
    public static void RefreshAccessToken(TesselCallback<AuthToken>? callback) => Service?.RefreshToken(callback);
    public static void GetAuthInfo(TesselCallback<AuthInfo>? callback) => Service?.CheckOauthToken(callback);
    public static void Logout(TesselCallback<bool>? callback) => Service?.Logout(callback);
    public static void RequestWithdraw(string email, TesselCallback<bool>? callback) => Service?.Withdraw(email, callback);
    public static void RevokeWithdrawal(IdType idType, string? identifier, TesselCallback<bool>? callback) => Service?.WithdrawRevoke(idType, identifier, callback);
    public static void ConnectAuthentication(IdType idType, string? identifier, string? email, TesselCallback<bool>? callback) => Service?.ConnectAuthentication(idType, identifier, email, callback);
    public static void DisconnectAuthentication(IdType idType, string? identifier, string? email, TesselCallback<bool>? callback) => Service?.DisconnectAuthentication(idType, identifier, email, callback);
    public static void RequestOTP(string email, TesselCallback<bool>? callback) => Service?.SendOTP(email, callback);
    public static void VerifyOTP(string otpCode, string email, TesselCallback<bool>? callback) => Service?.VerificationOTP(otpCode, email, callback);
}

/// <summary>The requests of the publisher's authentication service.</summary>
public sealed class AuthenticationBehaviour : SdkSingleton<AuthenticationBehaviour>
{
    const string TokenPath = "/oauth/token";

    AuthSettings? _settings;

    static string DeviceId => Tessel.DeviceUniqueIdentifier;

    public void Initialize() => LoadSettings();

    public void LoadSettings()
    {
        _settings = new AuthSettings();
        _settings.Initialize();
    }

    public void GetOauthToken(IdType idType, string? identifier, string? email, TesselCallback<AuthToken>? callback) =>
        Ask(TesselWebRequest.Method.Post, TokenPath, false,
            new AuthenticationDTO(ToAPIString(GrantType.AuthorizationCode), APIStringConverterUtil.ToAPIString(idType), APIStringConverterUtil.ToAPIString(Tessel.DeviceType), DeviceId, identifier, email),
            callback, token => TesselDataStorage.UpdateAccessToken(idType, BuildAuthInfo(token)));

    public void RefreshToken(TesselCallback<AuthToken>? callback) =>
        Ask(TesselWebRequest.Method.Post, TokenPath, false, new RefreshTokenDTO(ToAPIString(GrantType.RefreshToken), DeviceId, TesselDataStorage.RefreshToken),
            callback, token => TesselDataStorage.UpdateAccessToken(BuildAuthInfo(token)));

    public void CheckOauthToken(TesselCallback<AuthInfo>? callback)
    {
        Guard();
        Ask(TesselWebRequest.Method.Get, TokenPath, true, null, callback);
    }

    public void Withdraw(string email, TesselCallback<bool>? callback)
    {
        Guard();
        Do(TesselWebRequest.Method.Post, "/user/withdraw", new WithdrawLockDTO(DeviceId, email), callback);
    }

    public void WithdrawRevoke(IdType idType, string? identifier, TesselCallback<bool>? callback) =>
        Do(TesselWebRequest.Method.Post, "/user/withdraw/revoke", new WithdrawRevokeDTO(Tessel.DeviceType.ToString(), DeviceId, idType.ToString(), identifier), callback);

    public void ConnectAuthentication(IdType idType, string? identifier, string? email, TesselCallback<bool>? callback)
    {
        Guard();
        Do(TesselWebRequest.Method.Post, "/user/authentication", Identity(idType, identifier, email), callback);
    }

    public void DisconnectAuthentication(IdType idType, string? identifier, string? email, TesselCallback<bool>? callback)
    {
        Guard();
        Do(TesselWebRequest.Method.Delete, "/user/authentication", Identity(idType, identifier, email), callback);
    }

    public void Logout(TesselCallback<bool>? callback)
    {
        Guard();
        Do(TesselWebRequest.Method.Post, "/user/logout", null, callback, TesselDataStorage.SetLogout);
    }

    public void SendOTP(string email, TesselCallback<bool>? callback)
    {
        Guard();
        Do(TesselWebRequest.Method.Post, "/email/otp/send", new OTPInfoDTO(null, DeviceId, email, null), callback);
    }

    public void VerificationOTP(string otpCode, string email, TesselCallback<bool>? callback)
    {
        Guard();
        Do(TesselWebRequest.Method.Post, "/email/otp/verification", new OTPInfoDTO(null, DeviceId, email, otpCode), callback);
    }

    // ---- renewal ----

    public bool ShouldRefreshToken() =>
        TesselDataStorage.AuthInfo is { } info
        && TesselUtility.GetCurrentTimeStampSeconds() >= info.expiresAtSec - (_settings?.RefreshIntervalTime ?? AuthSettings.DefaultRefreshIntervalTime);

    public bool RefreshTokenOnExpiration()
    {
        bool due = ShouldRefreshToken();
        if (due)
        {
            RefreshToken(null);
        }
        return due;
    }

    public void OnTimerElapsed()
    {
        if (ShouldRefreshToken())
        {
            RefreshToken(result => TesselLog.Log(result.IsSuccess ? "The token was refreshed." : $" Error: {result.Error?.statusCode}"));
        }
    }

    public TesselAuthInfo BuildAuthInfo(AuthToken authToken) =>
        new() { tokenType = authToken.tokenType, accessToken = authToken.accessToken, refreshToken = authToken.refreshToken, expiresAtSec = authToken.expiresAtSec };

    /// <summary>An old token is renewed first. The caller tries again then.</summary>
    void Guard()
    {
        if (RefreshTokenOnExpiration())
        {
            throw new AccessTokenExpiredException("Token already expired... ");
        }
    }

    // ---- one request ----

    public void AuthRequest(TesselWebRequest.Method method, string urlPath, string? bodyJsonString, Dictionary<string, string>? headers, Action<string> success, Action<string> failure) =>
        TesselWebRequest.Instance?.SendRequest(Tessel.Settings.AuthenticationURL + urlPath, method, headers, bodyJsonString, success, failure);

    void Ask<T>(TesselWebRequest.Method method, string path, bool bearer, object? body, TesselCallback<T>? callback, Action<T>? keep = null) where T : class =>
        AuthRequest(method, path, Body(body), Headers(bearer), text =>
        {
            if (Json.TryRead<T>(text) is not { } answer)
            {
                callback?.Invoke(TesselResult<T>.NewError(null));
                return;
            }
            keep?.Invoke(answer);
            callback?.Invoke(TesselResult<T>.NewSuccess(answer));
        }, text => callback?.Invoke(TesselResult<T>.NewError(Json.TryRead<TesselError>(text))));

    void Do(TesselWebRequest.Method method, string path, object? body, TesselCallback<bool>? callback, Action? done = null) =>
        AuthRequest(method, path, Body(body), Headers(bearer: true), _ =>
        {
            done?.Invoke();
            callback?.Invoke(TesselResult<bool>.NewSuccess(true));
        }, text => callback?.Invoke(TesselResult<bool>.NewError(Json.TryRead<TesselError>(text))));

    static AuthenticationDTO Identity(IdType idType, string? identifier, string? email) => new(null, idType.ToString(), Tessel.DeviceType.ToString(), DeviceId, identifier, email);

    /// <summary>The services want what is not set as null.</summary>
    static string? Body(object? body) => body is null ? null : JsonSerializer.Serialize(body, body.GetType());

    static Dictionary<string, string>? Headers(bool bearer) => bearer ? new() { ["Authorization"] = "Bearer " + TesselDataStorage.AccessToken } : null;

    static string ToAPIString(GrantType grantType) => grantType switch
    {
        GrantType.AuthorizationCode => "authorization_code",
        GrantType.RefreshToken => "refresh_token",
        _ => throw new ArgumentOutOfRangeException(nameof(grantType)),
    };
}

/// <summary>Looks once a minute whether the token has to be renewed.</summary>
public sealed class TokenScheduler : SdkSingleton<TokenScheduler>
{
    Routine? schedule;

    public void Initialize() => schedule ??= StartRoutine(Schedule());

    static IEnumerator Schedule()
    {
        while (!App.IsQuitting)
        {
            yield return Wait.RealSeconds(60);
            AuthenticationBehaviour.Instance?.OnTimerElapsed();
        }
    }

    public override void OnDeactivated()
    {
        schedule?.Stop();
        schedule = null;
    }
}
