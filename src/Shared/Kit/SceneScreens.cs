namespace AshBastion.Game;

/// <summary>What requests and reward cells show on the scene that stands now. Each scene gives its own; where none is, nothing is shown.</summary>
public interface ISceneScreens
{
    void ShowWait();

    void HideWait();

    /// <summary>Something was refused or got no answer.</summary>
    /// <param name="isAwaited">The player has pressed a button for it.</param>
    void ShowError(string message, bool isAwaited);

    /// <summary>A short word to the player. He need not answer.</summary>
    void ShowMessage(string message);

    /// <summary>Name and description of a reward above its place.</summary>
    void ShowInfo(BaseRewardData reward, Vector3 place);

    /// <summary>A claimed reward flies to where it is counted.</summary>
    void FlyToCounter(BaseRewardData reward);
}

public static class SceneScreens
{
    static SceneScreens() => World.WasReset += () => Now = null;

    public static ISceneScreens? Now { get; set; }
}
