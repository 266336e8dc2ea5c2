using System.Globalization;
using System.Security.Cryptography;
using System.Text;

namespace AshBastion.Game;

// The event service takes only what is signed with the secret that both sides know.
public sealed partial class PellowTracking
{
    const string Algorithm = "PELLOW1-HMAC-SHA256", Terminator = "pellow1_request";
    const string SignedHeaders = "content-type;host;x-pellow-date";

    public HttpCall GetSignedRequest(string body)
    {
        var now = Clock.UtcNow();
        string requestDate = now.UtcDateTime.ToString("yyyyMMdd'T'HHmmss'Z'", CultureInfo.InvariantCulture), dateStamp = requestDate[..8];
        string canonicalHeaders = $"content-type:application/json; charset=utf-8\nhost:{AddressHost}\nx-pellow-date:{requestDate}";
        string canonicalRequest = $"POST\n{AddressEnd}\n\n{canonicalHeaders}\n\n{SignedHeaders}\n{Hash(body)}";
        string credentialScope = $"{dateStamp}/{AppName}/{Environment}/{Terminator}";
        string stringToSign = $"{Algorithm}\n{requestDate}\n{credentialScope}\n{Hash(canonicalRequest)}";
        string signature = Convert.ToHexStringLower(HmacSHA256(stringToSign, GetSignatureKey(SecretKey, dateStamp, AppName, Environment)));
        return new HttpCall("POST", AddressFull, body)
        {
            Headers = new()
            {
                ["X-Pellow-Date"] = requestDate,
                ["Authorization"] = $"{Algorithm} Credential={AccessKey}/{credentialScope}, SignedHeaders={SignedHeaders}, Signature={signature}",
            },
        };
    }

    public static byte[] GetSignatureKey(string key, string dateStamp, string appName, string env) =>
        HmacSHA256(Terminator, HmacSHA256(env, HmacSHA256(appName, HmacSHA256(dateStamp, Encoding.UTF8.GetBytes("PELLOW1" + key)))));

    static byte[] HmacSHA256(string data, byte[] key) => HMACSHA256.HashData(key, Encoding.UTF8.GetBytes(data));

    static string Hash(string text) => Convert.ToHexStringLower(SHA256.HashData(Encoding.UTF8.GetBytes(text)));
}
