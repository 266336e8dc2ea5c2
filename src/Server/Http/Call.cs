using System.Text.Json;
using AshBastion.Contract;
using Microsoft.AspNetCore.Http;

namespace AshBastion.Server;

/// <summary>One request on its way through the server.</summary>
class Call(ServerContext context, HttpContext http, string[] ids, byte[] body)
{
    protected Call(Call other) : this(other.Context, other.Http, other.Ids, other.Body)
    {
    }

    public ServerContext Context { get; } = context;

    public Store Store => Context.Store;

    public DateTimeOffset Now { get; } = context.UtcNow();

    /// <summary>Unix time in seconds, the unit of all times on the wire.</summary>
    public long Seconds => Now.ToUnixTimeSeconds();

    /// <summary>What the path says behind its fixed part.</summary>
    public string[] Ids { get; } = ids;

    public byte[] Body { get; } = body;

    public string Path => Http.Request.Path.Value ?? "";

    public string Host => Http.Request.Host.Value ?? "";

    public string? Header(string name) => Http.Request.Headers[name].FirstOrDefault();

    public T Read<T>() where T : class
    {
        return Json.Read<T>(Body) ?? throw Refusal.Malformed();
    }

    public string Text(string key, int maximumLength = 100)
    {
        var text = Value(key) switch
        {
            { ValueKind: JsonValueKind.String } value => String(value),
            { ValueKind: JsonValueKind.Number } value => value.GetRawText(),
            { ValueKind: JsonValueKind.Null or JsonValueKind.Undefined } => "",
            _ => throw Refusal.Malformed(),
        };
        return text.Length <= maximumLength ? text : throw Refusal.Malformed();
    }

    /// <summary>A whole number, never below zero. Some requests write their numbers as text.</summary>
    public int Number(string key, int maximum = int.MaxValue)
    {
        var value = Value(key);
        var ok = value.ValueKind switch
        {
            JsonValueKind.Number => value.TryGetInt64(out number),
            JsonValueKind.String => long.TryParse(String(value), out number),
            _ => false,
        };
        return ok && number >= 0 ? (int)Math.Min(number, maximum) : throw Refusal.Malformed();
    }

    public JsonElement Value(string key) => (fields ??= Body.Length == 0 ? [] : Read<Dictionary<string, JsonElement>>()).GetValueOrDefault(key);

    /// <summary>Half a character is no text, though it is JSON.</summary>
    static string String(JsonElement value)
    {
        try
        {
            return value.GetString()!;
        }
        catch (InvalidOperationException)
        {
            throw Refusal.Malformed();
        }
    }

    protected HttpContext Http { get; } = http;

    long number;
    Dictionary<string, JsonElement>? fields;
}

/// <summary>A request of a signed-in player. Changes of the player are stored when the request succeeds.</summary>
sealed class PlayerCall(Call call, long playerId, PlayerRecord player) : Call(call)
{
    public long PlayerId { get; } = playerId;

    public PlayerRecord Player { get; } = player;

    /// <summary>As he is at this moment: in an answer, what was granted comes before it.</summary>
    public LoginData User() => PlayerView.Of(this);

    /// <summary>
    /// Does something that must count once however often the request arrives. A repeat gets the first result again.
    /// </summary>
    public T Once<T>(string action, string key, Func<T> act)
    {
        if (Stored(action, key) is { } earlier)
        {
            return Json.Read<T>(earlier)!;
        }
        var result = act();
        Store.Execute("INSERT INTO answer (player, action, key, reply) VALUES ($1, $2, $3, $4)", PlayerId, action, key, Json.WriteBytes(result));
        return result;
    }

    public bool WasDone(string action, string key) => Stored(action, key) != null;

    byte[]? Stored(string action, string key) =>
        Store.Value<byte[]>("SELECT reply FROM answer WHERE player = $1 AND action = $2 AND key = $3", PlayerId, action, key);
}
