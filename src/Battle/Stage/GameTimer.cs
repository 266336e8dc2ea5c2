namespace AshBastion.Game;

/// <summary>Seconds of the run. Stands still during a boss entrance, after the player's death and while paused.</summary>
public sealed class GameTimer : Component
{
    public static GameTimer? SharedInstance { get; private set; }

    static GameTimer() => World.SceneEnded += () => SharedInstance = null;

    /// <summary>Posted when the stage is won.</summary>
    public const string TimeLimitNotification = "GameTimer.TimeLimitNotification";

    public float timeLimit = -1;

    public bool IsPlaying { get; set; } = true;

    public float timer { get; set; }

    public float dailyChallengeTimer { get; set; }

    /// <summary>Where the coming run begins: where it was broken off, at the chosen checkpoint, or at 0.</summary>
    public static float StartTime => GameDataManager.Instance.OrNone() switch
    {
        { isLoadStageProgress: true } => SaveSystem.data.stageTimeMilestone,
        { playMode: PlayMode.Normal } when GameDataManager.GameSegmentSetting?.CheckPointChapter == true =>
            SaveLoadLocalDataSystem.CheckPointChapterData.GetTimeStartAtCheckPoint(),
        _ => 0,
    };

    public override void OnCreated()
    {
        SharedInstance = this;
        timer = StartTime;
        if (GameDataManager.Instance.OrNone()?.isLoadStageProgress == true && SaveSystem.data.run is { time: >= 0 } run)
        {
            (timer, dailyChallengeTimer) = (run.time, run.dailyTime);
        }
    }

    public override void OnStarted() => IsPlaying = true;

    public override void FrameTick()
    {
        if (!IsPlaying)
        {
            return;
        }
        timer = Math.Min(timer + Time.Delta, timeLimit);
        if (GameDataManager.Instance.OrNone()?.playMode == PlayMode.DailyChallenge)
        {
            dailyChallengeTimer += Time.Delta;
        }
    }

    public void Stop() => IsPlaying = false;

    /// <summary>After a return to life; not while a boss is there or on his way.</summary>
    public void GoOn() => IsPlaying = TimerUI.nameBoss.Length == 0;

    public string TimeToString() => TimeToString(timer);

    public string TimeToString(float seconds) =>
        string.Create(System.Globalization.CultureInfo.InvariantCulture, $"{(int)MathF.Floor(seconds / 60):00}:{(int)MathF.Floor(seconds % 60):00}");
}
