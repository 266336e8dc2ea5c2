namespace AshBastion.Game;

public sealed class AccessTokenExpiredException(string? message = null) : Exception(message);

public static class TesselUtility
{
    public static long GetCurrentTimeStampSeconds() => Clock.UtcNow().ToUnixTimeSeconds();
}
