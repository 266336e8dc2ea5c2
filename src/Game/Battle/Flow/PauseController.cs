namespace AshBastion.Game;

/// <summary>The only one who stops the battle's time.</summary>
public sealed partial class PauseController : Component
{
    public static PauseController? SharedInstance;
    public static bool isPaused;

    /// <summary>The time scale to which a pause returns.</summary>
    public float timeScale = 1;

    public override void OnCreated()
    {
        isPaused = false;
        SharedInstance = this;
    }

    public void Pause()
    {
        Time.Scale = 0;
        isPaused = true;
    }

    public void UnPause()
    {
        Time.Scale = timeScale;
        isPaused = false;
    }
}
