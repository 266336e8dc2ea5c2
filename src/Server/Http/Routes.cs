using AshBastion.Contract;
using Microsoft.AspNetCore.Http;
using Microsoft.Data.Sqlite;

namespace AshBastion.Server;

delegate ValueTask<object> Answer(HttpContext http, string[] ids, byte[] body);

/// <summary>Which code answers which path. A path that ends with a slash is followed by one or more ids.</summary>
sealed class Routes(ServerContext context)
{
    /// <summary>So many answers of each player are kept for requests that come again.</summary>
    const int AnswersKept = 8;

    const string PlayerOfSession = "SELECT p.id, p.state FROM session s JOIN player p ON p.id = s.player WHERE s.token = $1";

    readonly Dictionary<(string Method, string Path), Answer> answers = [];

    /// <summary>Answered without a session. It must not change anything.</summary>
    public void Open(string path, Func<Call, object> answer) =>
        answers.Add(("GET", path), (http, ids, body) => new(answer(new Call(context, http, ids, body))));

    /// <summary>Answered without a session, in one transaction.</summary>
    /// <param name="lasting">False for what nobody misses after a power cut.</param>
    public void OpenChange(string method, string path, Func<Call, object> answer, bool lasting = true) =>
        answers.Add((method, path), (http, ids, body) => new(context.Store.Write(() => answer(new Call(context, http, ids, body)), lasting)));

    /// <summary>Only looks at the player: nothing that it changes is stored, and it must not draw lots.</summary>
    public void Get(string path, Func<PlayerCall, object> answer)
    {
        answers.Add(("GET", path), async (http, ids, body) =>
        {
            await context.Store.Settled();
            object Look()
            {
                var (id, state) = Only(context.Store.Look(PlayerOfSession, Player, Token(http)));
                return answer(Enter(http, ids, body, id, state));
            }
            try
            {
                return Look();
            }
            catch (Exception error) when (Database.IsDamage(error))
            {
                await context.Store.Repair();
                return Look();
            }
        });
    }

    /// <summary>
    /// Runs alone, in one transaction with the player's new state. A game that got no answer sends the request again under
    /// the same id, and then gets the first answer: nothing is paid or taken twice.
    /// </summary>
    public void Post(string path, Func<PlayerCall, object> answer) => Change("POST", path, answer);

    public void Change(string method, string path, Func<PlayerCall, object> answer)
    {
        answers.Add((method, path), (http, ids, body) => new(context.Store.Write(() =>
        {
            var (id, state) = Only(context.Store.Rows(PlayerOfSession, Player, Token(http)));
            var request = http.Request.Headers["x-request-id"].FirstOrDefault() ?? "";
            if (request != "" && context.Store.Value<byte[]>("SELECT reply FROM latest WHERE player = $1 AND request = $2", id, request) is { } given)
            {
                return given;
            }
            var call = Enter(http, ids, body, id, state);
            var reply = answer(call);
            if (request != "")
            {
                var place = ++call.Player.Requests % AnswersKept;
                reply = Json.WriteBytes(reply);
                context.Store.Execute("INSERT OR REPLACE INTO latest (player, place, request, reply) VALUES ($1, $2, $3, $4)", id, place, request, reply);
            }
            var changed = PlayerStates.Write(call.Player);
            if (!changed.AsSpan().SequenceEqual(state))
            {
                context.Store.Execute("UPDATE player SET state = $2 WHERE id = $1", id, changed);
            }
            return reply;
        }, lasting: true)));
    }

    public Answer? Find(string method, string path, out string[] ids)
    {
        ids = [];
        if (answers.TryGetValue((method, path), out var answer) && !path.EndsWith('/'))
        {
            return answer;
        }
        for (var slash = path.LastIndexOf('/'); slash > 0; slash = path.LastIndexOf('/', slash - 1))
        {
            if (answers.TryGetValue((method, path[..(slash + 1)]), out answer))
            {
                ids = path[(slash + 1)..].Split('/');
                return ids.Contains("") ? throw Refusal.Malformed() : answer;
            }
        }
        return null;
    }

    static byte[] Token(HttpContext http)
    {
        var token = http.Request.Headers["x-access-token"].FirstOrDefault();
        return string.IsNullOrEmpty(token) ? throw Refusal.NoSession() : Secrets.Hash(token);
    }

    static (long Id, byte[] State) Player(SqliteDataReader row) => (row.GetInt64(0), row.GetFieldValue<byte[]>(1));

    static (long Id, byte[] State) Only(List<(long Id, byte[] State)> found) => found.Count == 1 ? found[0] : throw Refusal.NoSession();

    PlayerCall Enter(HttpContext http, string[] ids, byte[] body, long id, byte[] state)
    {
        var call = new PlayerCall(new Call(context, http, ids, body), id, PlayerStates.Read(state));
        call.Player.CatchUp(call.Seconds);
        Coupons.Arrive(call);
        return call;
    }
}
