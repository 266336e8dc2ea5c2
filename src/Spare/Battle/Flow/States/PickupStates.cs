namespace AshBastion.Game;

/// <summary>The battle waits while the player decides about something that he found.</summary>
public abstract class PickupState : GameState
{
    protected const float LeaveDelay = 0.5f; // seconds of real time

    /// <summary>Whether somebody could end it again. Without that the find is only what it drops.</summary>
    public abstract bool IsReady { get; }

    public override void Enter()
    {
        base.Enter();
        pauseController.Pause();
        Sound.SetLowPassFilter(true);
    }

    public override void Exit()
    {
        base.Exit();
        pauseController.UnPause();
        Sound.SetLowPassFilter(false);
    }

    protected void Leave()
    {
        if (playerHealth.isDead)
        {
            owner.ChangeState<PlayerDeadState>();
        }
        else
        {
            owner.ChangeState<CombatState>();
        }
    }
}

/// <summary>One powerup, to take or to leave.</summary>
public abstract class OfferState : PickupState
{
    public Powerup? _currPowerup;
    public ChestUIController? panel;

    bool isDecided;

    public override bool IsReady => _currPowerup is not null && panel.Alive();

    public override void Enter()
    {
        base.Enter();
        isDecided = false;
        panel!.SetToPowerup(_currPowerup!);
        panel.Show();
    }

    public override void Exit()
    {
        panel!.Hide();
        base.Exit();
    }

    protected override void AddListeners()
    {
        panel!.TakeClickEvent += OnTakeClick;
        panel.LeaveClickEvent += OnLeaveClick;
    }

    protected override void RemoveListeners()
    {
        if (panel is not null)
        {
            panel.TakeClickEvent -= OnTakeClick;
            panel.LeaveClickEvent -= OnLeaveClick;
        }
    }

    public void OnTakeClick(object? sender, EventArgs args) => Decide(true);

    public void OnLeaveClick(object? sender, EventArgs args) => Decide(false);

    /// <summary>The first tap counts: a second one would take the powerup twice.</summary>
    void Decide(bool take)
    {
        if (isDecided)
        {
            return;
        }
        isDecided = true;
        if (take)
        {
            _currPowerup!.ApplyAndNotify(player);
        }
        this.StartDelayMethodRealTime(LeaveDelay, Leave);
    }
}

/// <summary>A chest was opened.</summary>
public sealed class ChestState : OfferState;

/// <summary>A piece of the guardian's halo was found.</summary>
public sealed class GuardianHaloState : OfferState;

/// <summary>A skill for a price, out of some.</summary>
public sealed class DevilDealState : PickupState
{
    public List<Powerup> powerupChoices = [];

    /// <summary>Where the player chooses.</summary>
    public ToggleGroupMenu<SkillData>? menu;

    public override bool IsReady => menu.Alive();

    protected override void AddListeners() => menu!.ConfirmEvent += OnConfirm;

    protected override void RemoveListeners()
    {
        if (menu is not null)
        {
            menu.ConfirmEvent -= OnConfirm;
        }
    }

    public void OnConfirm(object? sender, SkillData? skill)
    {
        skill?.ApplyAndNotify(player);
        Leave();
    }

    public void OnLeave() => owner.ChangeState<CombatState>();
}

/// <summary>On the battle's object, it lets the finds above hold the battle.</summary>
public sealed class PickupWatcher : Component
{
    public override void OnStarted()
    {
        this.AddObserver(OnChestPickup, ChestPickup.ChestPickupEvent);
        this.AddObserver(OnDevilDealPickup, DevilDealPickup.DevilDealPickupEvent);
        this.AddObserver(OnHaloPickup, HaloPickup.HaloPickupEvent);
    }

    public override void OnDestroyed()
    {
        this.RemoveObserver(OnChestPickup, ChestPickup.ChestPickupEvent);
        this.RemoveObserver(OnDevilDealPickup, DevilDealPickup.DevilDealPickupEvent);
        this.RemoveObserver(OnHaloPickup, HaloPickup.HaloPickupEvent);
    }

    void OnChestPickup(object? sender, object? args) => Decide<ChestState>();

    void OnDevilDealPickup(object? sender, object? args) => Decide<DevilDealState>();

    void OnHaloPickup(object? sender, object? args) => Decide<GuardianHaloState>();

    void Decide<T>() where T : PickupState, new()
    {
        var battle = Get<GameController>()!;
        if (battle.CurrentState is CombatState && battle.GetState<T>().IsReady && !battle.playerHealth.isDead)
        {
            battle.ChangeState<T>();
        }
    }
}
