namespace AshBastion.Game;

/// <summary>A stretch of a flow. What it listens to, it hears exactly while it is the current state.</summary>
public abstract class State : Component
{
    public virtual void Enter() => AddListeners();

    public virtual void Exit() => RemoveListeners();

    public override void OnDestroyed() => RemoveListeners();

    protected virtual void AddListeners() { }

    protected virtual void RemoveListeners() { }

    public virtual void Reload() { }
}

/// <summary>Holds one current state. The states are components of its own object, made when first entered.</summary>
public abstract class StateMachine : Component
{
    State? _currentState;
    bool _inTransition;

    public virtual State? CurrentState
    {
        get => _currentState;
        set => Transition(value);
    }

    public virtual T GetState<T>() where T : State, new() => Object.GetOrAdd<T>();

    public virtual void ChangeState<T>() where T : State, new() => CurrentState = GetState<T>();

    /// <summary>A change asked for while another one runs is dropped: defer it to a later frame.</summary>
    protected virtual void Transition(State? value)
    {
        if (_currentState == value || _inTransition)
        {
            return;
        }

        _inTransition = true;
        try
        {
            _currentState.OrNone()?.Exit();
            _currentState = value;
            _currentState.OrNone()?.Enter();
        }
        finally
        {
            // A state that fails on its way in must not lock the machine.
            _inTransition = false;
        }
    }
}
