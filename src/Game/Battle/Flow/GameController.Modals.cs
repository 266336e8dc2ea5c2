namespace AshBastion.Game;

// Level-ups and chests may come while another of them is still open: each waits its turn.
public sealed partial class GameController
{
    /// <summary>Made with the first chest.</summary>
    public SkillRollUI skillRollUI => field.Alive() ? field : field = Canvas.Make("Skill roll", order: 40).Panel<SkillRollUI>();

    readonly Queue<Action> nextPanels = [];

    /// <summary>Shows a modal screen now, or as soon as those before it are closed.</summary>
    public void OpenModal(Action show)
    {
        if (checkPanel)
        {
            nextPanels.Enqueue(show);
            return;
        }
        checkPanel = true;
        show();
    }

    /// <summary>Each modal screen calls it when it has closed. True when another one has opened.</summary>
    public bool ModalClosed()
    {
        if (nextPanels.TryDequeue(out var next))
        {
            next();
            return true;
        }
        checkPanel = false;
        return false;
    }
}
