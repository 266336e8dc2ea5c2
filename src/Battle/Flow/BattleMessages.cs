namespace AshBastion.Game;

/// <summary>Tells the player why nothing came of what he pressed. All other requests of a battle fail without a word: he is fighting.</summary>
public sealed class BattleMessages : Component, ISceneScreens
{
    public NotifiDialog dialog = null!;

    public override void OnCreated() => SceneScreens.Now = this;

    public override void OnDestroyed()
    {
        if (ReferenceEquals(SceneScreens.Now, this))
        {
            SceneScreens.Now = null;
        }
    }

    public void ShowMessage(string message)
    {
        if (!dialog.Object.ActiveSelf)
        {
            dialog.OnShow(message);
        }
    }

    public void ShowError(string message, bool isAwaited)
    {
        if (isAwaited)
        {
            ShowMessage(message);
        }
    }

    // Results stand still, and a film covers them while one waits.

    public void ShowWait() { }

    public void HideWait() { }

    public void ShowInfo(BaseRewardData reward, Vector3 place) { }

    public void FlyToCounter(BaseRewardData reward) { }
}
