using AshBastion.Contract;

namespace AshBastion.Server;

/// <summary>A request that is not granted. The player reads the message, so it is a sentence for players.</summary>
public class Refusal(string message, int status = 400, int code = 1) : Exception(message)
{
    public int Status { get; } = status;

    public int Code { get; } = code;

    /// <summary>The publisher's services answer in another form than the game server.</summary>
    public virtual byte[] Body => Json.WriteBytes(new ErrorDataResponse { errorCode = Code, data = new ErrorData { message = Message } });

    public static Refusal NoSession() => new Refusal("Your session has ended. Please restart the game.", 401, 401);

    public static Refusal Malformed() => new Refusal("The server did not understand the request.", 400, 400);

    public static Refusal NotEnough(string what) => new Refusal($"Not enough {what}.", 409, 409);

    /// <summary>The game swallows this one text instead of showing it: for offers and events that do not run now.</summary>
    public static Refusal NoEvent() => new Refusal("Event not found", 404, 404);

    /// <summary>For whoever still has the event on his screen.</summary>
    public static Refusal EventOver() => new Refusal("This event is over.", 409, 409);
}
