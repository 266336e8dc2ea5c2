/*
 * Gives the publisher code the time in whole Unix seconds, this device's own address and the
 * exception for an expired token.
 */
using System.Net;
using System.Net.Sockets;

namespace AshBastion.Game;

public sealed class AccessTokenExpiredException(string? message = null) : Exception(message);

public static class TesselUtility
{
    public static long GetCurrentTimeStampSeconds() => Clock.UtcNow().ToUnixTimeSeconds();

    /// <summary>This device's own address, an old one before a new one.</summary>
    public static bool TryGetClientIPString(out string text)
    {
        try
        {
            var addresses = Dns.GetHostAddresses(Dns.GetHostName());
            // IPv4 wins even when an IPv6 address stands first in the list. With neither, the text
            // is empty and the method returns false, as it does after a SocketException.
            text = (Array.Find(addresses, a => a.AddressFamily == AddressFamily.InterNetwork) ?? Array.Find(addresses, a => a.AddressFamily == AddressFamily.InterNetworkV6))?.ToString() ?? "";
        }
        catch (SocketException)
        {
            text = "";
        }
        return text != "";
    }
}
