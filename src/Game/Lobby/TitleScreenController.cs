namespace AshBastion.Game;

/// <summary>The lobby's state machine, and the way to every screen of the lobby. There is none in a battle.</summary>
public sealed partial class TitleScreenController : StateMachine
{
    public static TitleScreenController? instance;

    /// <summary>The panels now open; one that was shown twice stands here twice.</summary>
    public List<Panel> popupOpenning = [];

    public override void OnCreated()
    {
        if (!instance.Alive())
        {
            instance = this;
        }
    }

    /// <summary>Flies copies of a reward's icon to the counter that it feeds.</summary>
    public void SetClaimEffect(BaseRewardData data, Vector3 targetPosition)
    {
    }

    public void OnShowNotifiDialog(string content)
    {
    }

    public void OnCheckTutorial()
    {
    }
}
