namespace AshBastion.Game;

/// <summary>What a battle was worth in points.</summary>
public sealed class Score
{
    public string timeSurvivedString = "";
    public int timeSurvivedScore;
    public int enemiesKilled;
    public int enemiesKilledScore;
    public int levelsEarned;
    public int levelsEarnedScore;

    public int totalScore => timeSurvivedScore + enemiesKilledScore + levelsEarnedScore;
}

/// <summary>Counts along with the battle.</summary>
public sealed class ScoreCalculator : Component
{
    const int PointsALevel = 100;

    public static ScoreCalculator? SharedInstance { get; private set; }

    static ScoreCalculator() => World.SceneEnded += () => SharedInstance = null;

    public GameTimer gameTimer;
    public PlayerXP playerXP;

    int _enemiesKilled;

    public override void OnCreated() => SharedInstance = this;

    public override void OnStarted() => this.AddObserver(OnDeath, "Health.DeathEvent");

    public override void OnDestroyed() => this.RemoveObserver(OnDeath, "Health.DeathEvent");

    public Score GetScore()
    {
        int levels = playerXP.level - 1;
        return new Score
        {
            timeSurvivedString = gameTimer.TimeToString(),
            timeSurvivedScore = (int)MathF.Ceiling(gameTimer.timer),
            enemiesKilled = _enemiesKilled,
            enemiesKilledScore = _enemiesKilled,
            levelsEarned = levels,
            levelsEarnedScore = PointsALevel * levels,
        };
    }

    void OnDeath(object? sender, object? args)
    {
        if (sender is Component { Object.Tag: "Enemy" })
        {
            _enemiesKilled++;
        }
    }
}
