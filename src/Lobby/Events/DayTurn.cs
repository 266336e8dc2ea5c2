namespace AshBastion.Game;

/// <summary>The server's midnight, while the lobby is open: tasks, events and offers begin a new day before the player's eyes.</summary>
public sealed class DayTurn : Component
{
    const int Pause = 2;        // seconds: the known time of the server can be one ahead

    int day;

    static int Today => (ServerTime.Now - Pause) / 86400;

    public override void OnStarted() => day = Today;

    public override void FrameTick()
    {
        if (Today != day && !Transaction.IsRunning)
        {
            day = Today;
            TitleScreenController.instance!.OnNewDay();
        }
    }
}
