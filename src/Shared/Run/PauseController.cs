namespace AshBastion.Game;

/// <summary>The only one who stops the battle's time.</summary>
public sealed class PauseController : Component
{
    public static PauseController? SharedInstance { get; private set; }

    static PauseController() => World.SceneEnded += () => SharedInstance = null;

    public static bool isPaused { get; private set; }

    /// <summary>The time scale to which a pause returns.</summary>
    public float timeScale = 1;

    /// <summary>Whether a screen is up that needs the pause.</summary>
    public Func<bool> isHeld = () => false;

    public override void OnCreated()
    {
        isPaused = false;
        SharedInstance = this;
    }

    /// <summary>A battle may be left while it stands still.</summary>
    public override void OnDestroyed()
    {
        if (ReferenceEquals(SharedInstance, this))
        {
            isPaused = false;
        }
    }

    /// <summary>How fast the battle runs whenever it is not paused.</summary>
    public void SetSpeed(float scale)
    {
        timeScale = scale;
        if (!isPaused)
        {
            Time.Scale = scale;
        }
    }

    public void Pause()
    {
        Time.Scale = 0;
        isPaused = true;
    }

    /// <summary>Does nothing while a screen is up that needs the pause; that one ends it when it closes.</summary>
    public void UnPause()
    {
        if (isHeld())
        {
            return;
        }
        Time.Scale = timeScale;
        isPaused = false;
    }
}
