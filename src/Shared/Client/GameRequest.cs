namespace AshBastion.Game;

public enum RequestState
{
    Waiting,
    Sent,
    Finished,
    Error,
    TimedOut,
}

/// <summary>One request to the game server. The same object can be sent again.</summary>
/// <param name="callBack">Called each time when a sending has ended, on the main thread; without a response when none came.</param>
public sealed class GameRequest(string verb, string url, string? json, Action<GameRequest, HttpReply?> callBack)
{
    /// <summary>How long the server may take. A slow answer is worth more than none, but nobody looks at a spinner longer.</summary>
    public static TimeSpan Patience { get; set; } = TimeSpan.FromSeconds(10);

    Action<GameRequest, HttpReply?> callBack = callBack;

    /// <summary>Asked the same before this one, and gets its answer.</summary>
    GameRequest? earlier;

    public string Verb { get; } = verb;
    public string Url { get; } = url;
    public string? Json { get; } = json;
    public Dictionary<string, string> Headers { get; } = [];
    public Func<HttpContent>? Form { get; init; }
    public RequestState State { get; private set; }

    /// <summary>An earlier sending of it has failed.</summary>
    public bool IsRepeated { get; private set; }

    /// <summary>By it the server knows another attempt, and answers as to the first. What changes nothing has none.</summary>
    public string? Id { get; init; }

    /// <summary>What ended a run or records a purchase: it is sent until the server has answered, whatever scene runs by then.</summary>
    public bool MustArrive { get; init; }

    /// <summary>The number of the scene that asked. None for the start of the program: its answers are welcome in every scene.</summary>
    public int? Scene { get; init; }

    /// <summary>The claim or purchase that waits for it.</summary>
    public Transaction? Transaction { get; set; }

    /// <summary>Whoever asked waits no more.</summary>
    /// <param name="settle">Takes the answer in his place.</param>
    public void Forget(Action<GameRequest, HttpReply?> settle) => callBack = settle;

    /// <summary>Whether one answer does for both.</summary>
    public bool AsksTheSame(GameRequest other) => Id is null && (Verb, Url, Json) == (other.Verb, other.Url, other.Json);

    /// <summary>The other one is not sent itself.</summary>
    public void AnswerFor(GameRequest other)
    {
        earlier = other;
        other.Begin();
    }

    void Begin()
    {
        IsRepeated = State != RequestState.Waiting;
        State = RequestState.Sent;
    }

    public void Send()
    {
        Begin();
        if (Id is not null)
        {
            Headers["x-request-id"] = Id;
        }
        Http.Send(new HttpCall(Verb, Url, string.IsNullOrEmpty(Json) ? null : Json) { Headers = Headers, Form = Form, Timeout = Patience }, reply =>
        {
            ServerTime.Learn(reply);
            End(reply);
        });
    }

    void End(HttpReply reply)
    {
        State = reply.Status != 0 ? RequestState.Finished : reply.TimedOut ? RequestState.TimedOut : RequestState.Error;
        var other = earlier;
        earlier = null;
        other?.End(reply);
        callBack(this, reply.Status == 0 ? null : reply);
    }

    /// <summary>There is no way to the server. The caller learns it as if it had been tried.</summary>
    public void Fail()
    {
        State = RequestState.Error;
        callBack(this, null);
    }
}
