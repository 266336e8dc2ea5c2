using AshBastion.Contract;
using Microsoft.AspNetCore.WebUtilities;

namespace AshBastion.Server;

/// <summary>The publisher's accounts and its smaller services: push tokens, location, experiments.</summary>
static class Publisher
{
    const long AccessLifetime = 7 * 24 * 3600;
    const long RefreshLifetime = 90 * 24 * 3600;

    public static void Map(Routes routes)
    {
        routes.OpenChange("POST", ServiceApi.OauthToken, GrantToken);
        routes.OpenChange("GET", ServiceApi.OauthToken, WhoAmI);
        routes.OpenChange("POST", ServiceApi.PushTokens, RegisterPushToken);
        routes.Open(ServiceApi.Location, _ => new
        {
            status = "success",
            country = "Local",
            countryCode = "",
            regionName = "Local",
            city = "Local",
            query = "127.0.0.1",
        });
        routes.Open(ServiceApi.Experiments, call => new ExperimentSettings { default_ab_test_version = call.Context.Profile.Group, experiments = [] });
    }

    /// <summary>The device that the publisher's access token belongs to, or none. Only inside a transaction.</summary>
    public static string? DeviceOf(Call call, string accessToken) => call.Store.Value<string>(
        "SELECT device FROM publisher_token WHERE token = $1 AND refresh = 0 AND expires > $2",
        Secrets.Hash(accessToken),
        call.Seconds);

    /// <summary>The publisher's name for the account of a device, or none before its first sign-in.</summary>
    public static string? GuestOf(Call call, string device) => call.Store.Value<string>("SELECT id FROM guest WHERE device = $1", device);

    public static void CheckClient(Call call)
    {
        if (!Secrets.Same(call.Header("x-client-id"), call.Context.Keys.AppIdentifier) || !Secrets.Same(call.Header("x-client-secret"), call.Context.Keys.AppSecretKey))
        {
            throw new PublisherRefusal("Unknown application", 401);
        }
    }

    /// <summary>The device behind the "Authorization" header. Only inside a transaction.</summary>
    public static string CheckBearer(Call call)
    {
        var header = call.Header("Authorization") ?? "";
        return (header.StartsWith("Bearer ", StringComparison.Ordinal) ? DeviceOf(call, header[7..]) : null)
            ?? throw new PublisherRefusal("Not signed in", 401);
    }

    static object GrantToken(Call call)
    {
        CheckClient(call);
        var device = call.Text("deviceId", 128);
        if (device == "")
        {
            throw new PublisherRefusal("A device is needed", 400);
        }
        switch (call.Text("grantType"))
        {
            case "authorization_code" when call.Text("idType") == "GUEST":
                call.Store.Execute("INSERT OR IGNORE INTO guest (device, id, registered) VALUES ($1, $2, $3)", device, Guid.NewGuid().ToString("N"), call.Seconds);
                break;
            case "refresh_token":
                var used = call.Store.Execute(
                    "DELETE FROM publisher_token WHERE token = $1 AND device = $2 AND refresh = 1 AND expires > $3",
                    Secrets.Hash(call.Text("refreshToken", 200)),
                    device,
                    call.Seconds);
                if (used == 0)
                {
                    throw new PublisherRefusal("The refresh token is not valid", 401);
                }
                break;
            default:
                throw new PublisherRefusal("This kind of sign-in is not supported", 400);
        }
        call.Store.Execute("DELETE FROM publisher_token WHERE expires < $1", call.Seconds);
        var access = Secrets.NewToken();
        var refresh = Secrets.NewToken();
        Keep(call, access, device, 0, AccessLifetime);
        Keep(call, refresh, device, 1, RefreshLifetime);
        return new { tokenType = "Bearer", accessToken = access, expiresAtSec = call.Seconds + AccessLifetime, refreshToken = refresh };
    }

    static void Keep(Call call, string token, string device, int refresh, long lifetime)
    {
        call.Store.Execute(
            "INSERT INTO publisher_token (token, device, refresh, expires) VALUES ($1, $2, $3, $4)",
            Secrets.Hash(token),
            device,
            refresh,
            call.Seconds + lifetime);
    }

    static object WhoAmI(Call call)
    {
        CheckClient(call);
        var device = CheckBearer(call);
        var id = GuestOf(call, device);
        return new
        {
            id,
            state = "ACTIVE",
            restriction = "NONE",
            currentAuthentication = new { id, appId = call.Context.Keys.AppIdentifier, state = "ACTIVE", idType = "GUEST", deviceId = device, deviceType = ServiceApi.DeviceType },
        };
    }

    static object RegisterPushToken(Call call)
    {
        CheckClient(call);
        var device = CheckBearer(call);
        var form = new FormReader(new MemoryStream(call.Body)) { ValueCountLimit = 20, ValueLengthLimit = 4096 }.ReadForm();
        string Field(string name) => form.TryGetValue(name, out var value) ? value.ToString() : "";
        if (Field("deviceId") != device || Field("pushToken") == "")
        {
            throw new PublisherRefusal("The token does not belong to this device", 400);
        }
        call.Store.Execute(
            "INSERT OR REPLACE INTO push_token (device, token, type, locale, utc_offset) VALUES ($1, $2, $3, $4, $5)",
            device,
            Field("pushToken"),
            Field("deviceType"),
            Field("locale"),
            Field("utcOffset"));
        return new { registered = true };
    }
}

/// <summary>The publisher's services have their own form of refusal.</summary>
sealed class PublisherRefusal(string message, int status) : Refusal(message, status)
{
    public override byte[] Body => Json.WriteBytes(new { statusCode = Status, message = Message, error = Status == 401 ? "Unauthorized" : "Bad Request" });
}
