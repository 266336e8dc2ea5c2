namespace AshBastion.Game.Toolkit;

/// <summary>Hours, minutes and seconds that somebody counts down.</summary>
public sealed class TimeCoolDown(int hour, int min, int sec)
{
    public int hours = hour, minute = min, second = sec;

    public int GetSecondTime() => hours * 3600 + minute * 60 + second;

    /// <summary>One second less. After as many steps as there were seconds the next one ends it.</summary>
    public void CoolDownSec()
    {
        if (--second >= 0 || (hours <= 0 && minute <= 0))
        {
            return;
        }
        second = 59;
        if (--minute < 0)
        {
            minute = 59;
            hours--;
        }
    }

    public bool isFinishCount() => hours < 0 || minute < 0 || second < 0;
}
