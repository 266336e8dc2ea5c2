using System.Globalization;
using System.Security.Cryptography;
using System.Text;
using System.Text.Json;
using AshBastion.Contract;

namespace AshBastion.Server;

/// <summary>Takes batches of tracking records whose signature is right, and keeps each record once.</summary>
static class Tracking
{
    public const string Region = "ash1";
    public const string Environment = "local";

    const string Algorithm = "PELLOW1-HMAC-SHA256";
    const string Terminator = "pellow1_request";
    const string SignedHeaders = "content-type;host;x-pellow-date";

    const int Kept = 5000;      // a dozen battles bring so many

    static readonly TimeSpan tolerance = TimeSpan.FromMinutes(15);

    public static void Map(Routes routes) => routes.OpenChange("POST", ServiceApi.Tracking, Receive, lasting: false);

    public static string Sign(string secret, string host, string path, string region, string environment, string date, ReadOnlySpan<byte> body)
    {
        var day = date[..8];
        var request = $"POST\n{path}\n\ncontent-type:application/json; charset=utf-8\nhost:{host}\nx-pellow-date:{date}\n\n{SignedHeaders}\n{Hex(SHA256.HashData(body))}";
        var text = $"{Algorithm}\n{date}\n{day}/{region}/{environment}/{Terminator}\n{Hex(SHA256.HashData(Encoding.UTF8.GetBytes(request)))}";
        var key = Encoding.UTF8.GetBytes("PELLOW1" + secret);
        foreach (var step in (ReadOnlySpan<string>)[day, region, environment, Terminator, text])
        {
            key = HMACSHA256.HashData(key, Encoding.UTF8.GetBytes(step));
        }
        return Hex(key);
    }

    /// <summary>Old records would fill the player's disk, and the whole file is copied after each battle.</summary>
    public static Task Forget(ServerContext context) => context.Store.Write(() =>
        context.Store.Execute("DELETE FROM tracking WHERE received < (SELECT received FROM tracking ORDER BY received DESC LIMIT 1 OFFSET $1)", Kept));

    static object Receive(Call call)
    {
        CheckSignature(call);
        using var batch = JsonDocument.Parse(call.Body);
        if (batch.RootElement.ValueKind != JsonValueKind.Array)
        {
            throw Refusal.Malformed();
        }
        foreach (var record in batch.RootElement.EnumerateArray())
        {
            var text = record.GetRawText();
            // Two kinds of records carry no id. Their text takes its place, so that a batch sent again counts once.
            var id = record.ValueKind == JsonValueKind.Object && record.TryGetProperty("id", out var value) && value.ValueKind == JsonValueKind.String
                ? value.GetString()!
                : Hex(SHA256.HashData(Encoding.UTF8.GetBytes(text)));
            call.Store.Execute("INSERT OR IGNORE INTO tracking (id, received, record) VALUES ($1, $2, $3)", id, call.Seconds, text);
        }
        return new { data = new { FailedRecordCount = 0 } };
    }

    static void CheckSignature(Call call)
    {
        var date = call.Header("X-Pellow-Date") ?? "";
        var keys = call.Context.Keys;
        var good = DateTimeOffset.TryParseExact(date, "yyyyMMdd'T'HHmmss'Z'", CultureInfo.InvariantCulture, DateTimeStyles.AssumeUniversal, out var time)
            && (time - call.Now).Duration() <= tolerance;
        if (good)
        {
            var start = $"{Algorithm} Credential={keys.TrackingAccessKey}/{date[..8]}/{Region}/{Environment}/{Terminator}, SignedHeaders={SignedHeaders}, Signature=";
            // The game signs host and path only for public addresses; for one on this machine both are empty.
            good = Secrets.Same(call.Header("Authorization"), start + Sign(keys.TrackingSecretKey, "", "", Region, Environment, date, call.Body))
                || Secrets.Same(call.Header("Authorization"), start + Sign(keys.TrackingSecretKey, call.Host, call.Path, Region, Environment, date, call.Body));
        }
        if (!good)
        {
            throw new Refusal("The signature is not right.", 403, 403);
        }
    }

    static string Hex(byte[] bytes) => Convert.ToHexStringLower(bytes);
}
