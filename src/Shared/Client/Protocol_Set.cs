using System.Collections;

namespace AshBastion.Game;

/// <summary>
/// The way to the game server. This file has the life of a request, from its making to its last attempt; docs/architecture.md
/// has it as a table. Who is told of its end stands in Replies. The requests themselves are static methods in the other files.
/// </summary>
public sealed partial class Protocol_Set : SceneSingleton<Protocol_Set>
{
    const float PauseAfterReturn = 0.5f, PauseBetween = 0.1f;       // seconds
    const float LongestPause = 30;
    const int SessionEnded = 401;
    const float SameAttempt = 60;

    /// <summary>What the server may have done without anybody hearing of it: under which id, and until when the same counts as another attempt.</summary>
    static readonly Dictionary<(string Verb, string Url, string? Json), (string Id, double Until)> lost = [];

    /// <summary>What the player only chooses: it does no harm twice, and under its old id it would not be done again after another choice.</summary>
    static readonly string[] choices = [Api.Profile, Api.EquipBySlot, Api.EquipGadget, Api.UnEquipGadget];

    /// <summary>What is sent until the server has answered, in the order in which it was made: reports that must arrive, and what a screen of this scene lacks.</summary>
    static readonly List<GameRequest> unanswered = [];

    /// <summary>The number of the scene that runs: answers to what another has asked for are not handed over.</summary>
    internal static int scene;

    /// <summary>Waits to be sent, oldest first: what was made while the network was not verified, and what is sent again.</summary>
    public List<GameRequest> Reservation_Protocol = [];

    /// <summary>The last one sent that the server has not accepted yet.</summary>
    public GameRequest? Sended_Protocol;

    /// <summary>Replies hide the lobby's loading panels.</summary>
    public bool isLoading;

    float pause = 1;
    Routine? sending, retry;

    static Protocol_Set()
    {
        World.WasReset += () =>
        {
            unanswered.Clear();
            lost.Clear();
            LastTrouble = NoMessage;
        };
        Scenes.Changed += _ =>
        {
            if (unanswered.Count > 0)
            {
                Instance.StartSending();
            }
        };
    }

    public override void OnDestroyed()
    {
        scene++;
        unanswered.RemoveAll(static request => !request.MustArrive);
        // The others live on, but must not hold the screens that asked.
        unanswered.ForEach(request => request.Forget(Settle));
    }

    public override void OnAppPause(bool paused)
    {
        if (!paused)
        {
            StartSending();
        }
    }

    /// <summary>The network has come back.</summary>
    public void Send_Remain_Protocol() => StartSending();

    // ---- made ----

    public void CallPostByHTTP(string url, string? token, string? rawData, Action<GameRequest, HttpReply?> callBack, bool isLoading, bool mustArrive = false)
    {
        this.isLoading |= isLoading;
        SendOrKeep(WithToken(Make("POST", url, rawData, callBack, mustArrive), token), isLoading);
    }

    public void CallGetByHTTP(string url, Dictionary<string, string?> _obj, string? rawData, Action<GameRequest, HttpReply?> callBack, bool isAddHeader = true) =>
        SendOrKeep(WithFields("GET", url, _obj, rawData, callBack, isAddHeader));

    public void CallPatchByHTTP(string url, Dictionary<string, string?> _obj, string? rawData, Action<GameRequest, HttpReply?> callBack, bool isLoading, bool isAddHeader = true)
    {
        this.isLoading = isLoading;
        SendOrKeep(WithFields("PATCH", url, _obj, rawData, callBack, isAddHeader), isLoading);
    }

    internal static GameRequest Make(string verb, string url, string? json, Action<GameRequest, HttpReply?> callBack, bool mustArrive = false) => new(verb, url, json, callBack)
    {
        Id = verb == "GET" ? null : IdFor((verb, url, json)),
        MustArrive = mustArrive,
        Scene = Scenes.Active == SceneNames.Boot ? null : scene,
    };

    /// <summary>The server may have done the same before, and only its answer got lost: then this is another attempt at it.</summary>
    static string IdFor((string, string, string?) asked) =>
        lost.TryGetValue(asked, out var first) && Time.Real < first.Until ? first.Id : Guid.NewGuid().ToString("N");

    internal static GameRequest WithToken(GameRequest request, string? token)
    {
        if (!string.IsNullOrEmpty(token))
        {
            request.Headers["x-access-token"] = token;
        }
        request.Headers["accept"] = "application/json";
        return request;
    }

    static GameRequest WithFields(string verb, string url, Dictionary<string, string?> fields, string? json, Action<GameRequest, HttpReply?> callBack, bool asHeaders)
    {
        var given = fields.Where(field => field.Value is not null).ToList();
        if (!asHeaders && given.Count > 0)
        {
            url += "?" + string.Join('&', given.Select(field => $"{Uri.EscapeDataString(field.Key)}={Uri.EscapeDataString(field.Value!)}"));
        }
        var request = Make(verb, url, json, callBack);
        if (asHeaders)
        {
            given.ForEach(field => request.Headers[field.Key] = field.Value!);
        }
        return request;
    }

    // ---- sent, or kept until there is a way to the server ----

    public bool CallForCheckGameplayNetwork() => IRVManager.CurrentNetStatus == NetStatus.NetVerified;

    /// <summary>Decides when it goes: now, when the server can be reached again, or not at all.</summary>
    internal void SendOrKeep(GameRequest request, bool showsLoading = false)
    {
        if (GameDataManager.TestURL.Length == 0)
        {
            return;     // a battle that is tried out without a server has nobody to tell
        }
        if (request.MustArrive)
        {
            unanswered.Add(request);
            SaveSystem.data.unsent.Add(new UnsentRequest { id = request.Id!, path = request.Url[GameDataManager.TestURL.Length..], json = request.Json });
            SaveSystem.Save();
        }
        if (request.Id is not null)
        {
            lastChange = request;
        }
        request.Transaction = Transaction.Sending;
        request.Transaction?.Began();
        if (CallForCheckGameplayNetwork())
        {
            request.Send();
            Sended_Protocol = request;
            if (showsLoading)
            {
                SceneScreens.Now?.ShowWait();
            }
        }
        else if (request.Transaction is null)
        {
            Reservation_Protocol.Add(request);
        }
        else
        {
            request.Fail();     // somebody waits; and what need not arrive must not cost him something an hour later
        }
    }

    // ---- ended ----

    /// <summary>0 is success.</summary>
    public int Get_ErrorCode(GameRequest request, HttpReply? response)
    {
        if (response is { IsSuccess: true })
        {
            Sended_Protocol = null;
            return 0;
        }
        return request.State == RequestState.TimedOut ? 1 : -1;
    }

    /// <summary>A server in trouble has neither done nor refused anything yet.</summary>
    static bool IsDecided(HttpReply? response) => response is { Status: < 500 };

    /// <summary>
    /// Decides whether this one is sent again, and by which id the server would know another like it. It comes before
    /// anybody is told: he may ask for the same at once.
    /// </summary>
    void FollowUp(GameRequest request, HttpReply? response)
    {
        var asked = (request.Verb, request.Url, request.Json);
        if (unanswered.Contains(request))
        {
            if (!IsDecided(response))
            {
                SendSoon();
                return;
            }
            unanswered.Remove(request);
            pause = 1;
            // A session that has ended is no answer to what was asked: the next start has a new one.
            if (response!.Status != SessionEnded && SaveSystem.data.unsent.RemoveAll(stored => stored.id == request.Id) > 0)
            {
                SaveSystem.SaveSoon();
            }
        }
        else if (response is null && request.Id is not null && !Array.Exists(choices, path => request.Url.EndsWith(path, StringComparison.Ordinal)))
        {
            lost[asked] = (request.Id, Time.Real + SameAttempt);
        }
        else if (IsDecided(response) && lost.Remove(asked, out var first) && first.Id == request.Id && request.Scene is not null)
        {
            LookAgain();        // the answer is the one that got lost: what has been done since is not in it
        }
    }

    /// <summary>The end of a request whose asker is gone. What the server has granted by it shows in the player's state.</summary>
    static void Settle(GameRequest request, HttpReply? response)
    {
        int code = Instance.Get_ErrorCode(request, response);
        Instance.FollowUp(request, response);
        if (code == 0)
        {
            var before = Instance.lastChange;
            Protocol_GetProfile_Request(Token, reply =>
            {
                if (Instance.lastChange != before || before is { State: RequestState.Waiting or RequestState.Sent })
                {
                    Instance.LookAgain();       // what the player has done meanwhile is not in it: the screens would take it back
                    return;
                }
                GameDataManager.Instance.OrNone()?.TakeNews(reply);
            }, Instance.LookAgain);
        }
    }

    /// <summary>An answer to such a request got lost, and none has come since: the same one is another attempt.</summary>
    public static bool MayBeDone(string path) => lost.Keys.Any(asked => asked.Url.EndsWith(path, StringComparison.Ordinal));

    /// <summary>The player sees by now what the requests without an answer have done: the same press means the next step, not another attempt.</summary>
    public static void ForgetLost() => lost.Clear();

    // ---- sent again ----

    /// <summary>Sends what an earlier start could not. The player is signed in by now.</summary>
    public static void SendUnsent()
    {
        foreach (var stored in SaveSystem.data.unsent.Where(s => !unanswered.Exists(request => request.Id == s.id)))
        {
            unanswered.Add(WithToken(new("POST", GameDataManager.TestURL + stored.path, stored.json, Settle) { Id = stored.id, MustArrive = true }, Token));
        }
        if (unanswered.Count > 0)
        {
            Instance.StartSending();
        }
    }

    /// <summary>All that is unanswered, after a pause. It grows until one of them has its answer.</summary>
    void SendSoon()
    {
        if (retry is not { IsRunning: true })
        {
            retry = StartRoutine(SendLater());
        }
    }

    IEnumerator SendLater()
    {
        yield return Wait.RealSeconds(pause);
        pause = Math.Min(pause * 2, LongestPause);
        StartSending();
    }

    internal void StartSending()
    {
        if (!CallForCheckGameplayNetwork())
        {
            return;     // all that waits for a server would fail, and be gone
        }
        Reservation_Protocol.AddRange([.. unanswered.Where(request => request.State != RequestState.Sent).Except(Reservation_Protocol)]);
        if (sending is not { IsRunning: true })
        {
            sending = StartRoutine(Send_Reservation_Protocol_Routine());
        }
    }

    /// <summary>Empties the queue. In real time: a paused battle may be waiting for just these answers.</summary>
    IEnumerator Send_Reservation_Protocol_Routine()
    {
        if (Reservation_Protocol.Count == 0)
        {
            yield return Wait.RealSeconds(PauseAfterReturn);
        }
        while (Reservation_Protocol.Count > 0)
        {
            var request = Reservation_Protocol[0];
            Reservation_Protocol.RemoveAt(0);
            if (Reservation_Protocol.Find(request.AsksTheSame) is { } next)
            {
                next.AnswerFor(request);
                continue;
            }
            request.Send();
            yield return Wait.RealSeconds(PauseBetween);
        }
    }
}
