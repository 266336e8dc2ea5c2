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

// The bodies, with their keys in this order.
public sealed record AuthenticationDTO(string? grantType, string idType, string deviceType, string deviceId, string? identifier, string? email)
{
    public override string ToString() => $"[ GrantType:{grantType}, IdType:{idType}, deviceType:{deviceType}, deviceId:{deviceId}, identifier:{identifier}, email:{email} ]";
}

public sealed record RefreshTokenDTO(string grantType, string deviceId, string refreshToken)
{
    /// <summary>Goes into logs, so the token stays out.</summary>
    public override string ToString() => $"[ GrantType: {grantType}, deviceId: {deviceId} ]";
}

/// <summary>Signs in at the publisher.</summary>
public static class TesselAuthentication
{
    static AuthenticationBehaviour? Service => AuthenticationBehaviour.Instance;

    public static void GetOAuthToken(IdType idType, string? identifier, string? email, TesselCallback<AuthToken>? callback) => Service?.GetOauthToken(idType, identifier, email, callback);
    public static void RefreshAccessToken(TesselCallback<AuthToken>? callback) => Service?.RefreshToken(callback);
}

/// <summary>The requests of the publisher's authentication service.</summary>
public sealed class AuthenticationBehaviour : SdkSingleton<AuthenticationBehaviour>
{
    internal const string TokenPath = ServiceApi.OauthToken;

    internal static string DeviceId => Tessel.DeviceUniqueIdentifier;

    public void GetOauthToken(IdType idType, string? identifier, string? email, TesselCallback<AuthToken>? callback) =>
        Ask(TesselWebRequest.Method.Post, TokenPath, false,
            new AuthenticationDTO(ToAPIString(GrantType.AuthorizationCode), APIStringConverterUtil.ToAPIString(idType), APIStringConverterUtil.ToAPIString(Tessel.DeviceType), DeviceId, identifier, email),
            callback, token => TesselDataStorage.UpdateAccessToken(idType, BuildAuthInfo(token)));

    public void RefreshToken(TesselCallback<AuthToken>? callback) =>
        Ask(TesselWebRequest.Method.Post, TokenPath, false, new RefreshTokenDTO(ToAPIString(GrantType.RefreshToken), DeviceId, TesselDataStorage.RefreshToken),
            callback, token => TesselDataStorage.UpdateAccessToken(BuildAuthInfo(token)));

    public TesselAuthInfo BuildAuthInfo(AuthToken authToken) =>
        new() { tokenType = authToken.tokenType, accessToken = authToken.accessToken, refreshToken = authToken.refreshToken, expiresAtSec = authToken.expiresAtSec };

    // ---- one request ----

    public void AuthRequest(TesselWebRequest.Method method, string urlPath, string? bodyJsonString, Dictionary<string, string>? headers, Action<string> success, Action<string> failure) =>
        TesselWebRequest.Instance?.SendRequest(Tessel.Settings.AuthenticationURL + urlPath, method, headers, bodyJsonString, success, failure);

    internal void Ask<T>(TesselWebRequest.Method method, string path, bool bearer, object? body, TesselCallback<T>? callback, Action<T>? keep = null) where T : class =>
        AuthRequest(method, path, Body(body), Headers(bearer), text =>
        {
            if (Json.TryRead<T>(text) is not { } answer)
            {
                callback?.Invoke(TesselResult<T>.NewError(null));
                return;
            }
            keep?.Invoke(answer);
            callback?.Invoke(TesselResult<T>.NewSuccess(answer));
        }, text => callback?.Invoke(TesselResult<T>.NewError(ErrorOf(text))));

    /// <summary>What stops the whole server, such as a full disk, is told in the game server's form.</summary>
    static TesselError? ErrorOf(string text) => Json.TryRead<ErrorDataResponse>(text) is { data.message: { } message } refusal
        ? new TesselError { statusCode = refusal.errorCode, message = message }
        : Json.TryRead<TesselError>(text);

    /// <summary>The services want what is not set as null.</summary>
    internal static string? Body(object? body) => body is null ? null : JsonSerializer.Serialize(body, body.GetType());

    internal static Dictionary<string, string>? Headers(bool bearer) => bearer ? new() { ["Authorization"] = "Bearer " + TesselDataStorage.AccessToken } : null;

    static string ToAPIString(GrantType grantType) => grantType switch
    {
        GrantType.AuthorizationCode => "authorization_code",
        GrantType.RefreshToken => "refresh_token",
        _ => throw new ArgumentOutOfRangeException(nameof(grantType)),
    };
}
