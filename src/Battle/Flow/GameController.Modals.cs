namespace AshBastion.Game;

// Level-ups and chests may come while another of them is still open: each waits its turn.
public sealed partial class GameController
{
    SkillRollUI? roll;

    /// <summary>Made with the first chest.</summary>
    public SkillRollUI skillRollUI => roll.Alive() ? roll : roll = Canvas.Make("Skill roll", order: 40, wide: true).Panel<SkillRollUI>();

    /// <summary>A modal screen is open.</summary>
    public bool checkPanel;

    readonly Queue<Action> nextPanels = [];

    public bool RollIsOpen => IsUp(roll);

    /// <summary>Whether the roll of skills or that of gold is up.</summary>
    public bool ChestIsOpen => RollIsOpen || IsUp(goldRollUI);

    /// <summary>He can still choose how to come back to life.</summary>
    public bool RevivalIsOffered => IsUp(revivalUI);

    /// <summary>Chests that were picked up and have given nothing yet.</summary>
    public int OwedChests => roll.OrNone()?.owed ?? 0;

    /// <summary>Gives at once what a chest that was opened is still handing over.</summary>
    public void DeliverChests() => roll.OrNone()?.DeliverNow();

    /// <summary>Whether a screen is up that keeps the battle paused.</summary>
    public bool HoldsPause => IsUp(powerupMenuPanel) || ChestIsOpen || IsUp(pauseMenu);

    static bool IsUp(Panel? panel) => panel.Alive() && panel.Object.ActiveInHierarchy && panel.canvasGroup.Alpha > 0;

    /// <summary>Opens a chest, but lets the player see how a boss bursts.</summary>
    public void OpenChest(Action open)
    {
        float left = BossDeath.Instance.OrNone()?.Left ?? 0;
        if (left <= 0 && (playerHealth is { isDead: true, maxHP: > 0 } || CurrentState is PauseState))
        {
            left = 0.1f;        // it would come before his way back to life, or the pause began in the same picture: once the battle goes on
        }
        if (left > 0)
        {
            this.StartDelayMethod(left, () => OpenChest(open));
        }
        else
        {
            open();
        }
    }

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
