namespace AshBastion.Game;

public static class Tessel
{
    public static string DeviceUniqueIdentifier => Device.UniqueIdentifier;
}

public sealed class AuthToken
{
    public string tokenType = "", accessToken = "", refreshToken = "";
    public long expiresAtSec;
}

public readonly record struct TesselResult<T>(bool IsSuccess, T? Result)
{
    public bool TryGetValue(out T? result)
    {
        result = Result;
        return IsSuccess;
    }
}

public static class TesselAuthentication
{
    public static void RefreshAccessToken(Action<TesselResult<AuthToken>> callback) { }
}
