using System.Collections;
using System.Reflection;
using Microsoft.Xna.Framework;

namespace AshBastion.Engine;

/// <summary>Places a component type among others: lower numbers run first, the default is 0.</summary>
[AttributeUsage(AttributeTargets.Class)]
public sealed class RunOrderAttribute : Attribute
{
    /// <summary>Among the OnCreated calls of a scene that loads.</summary>
    public int Created { get; set; }

    /// <summary>Among the OnStarted calls that are due.</summary>
    public int Started { get; set; }

    /// <summary>Among physics ticks, frame ticks and after-frame ticks.</summary>
    public int Tick { get; set; }
}

/// <summary>
/// Behaviour of a <see cref="SceneObject"/>. The hooks run in the order in which they stand here.
/// A hook that a class overrides replaces its base's, which runs only when called.
/// </summary>
public abstract class Component : EngineObject
{
    internal readonly TypeFacts Facts;
    internal bool created, activated, started, waitingForStart;
    internal int physicsSlot = -1, frameSlot = -1, lateSlot = -1;
    bool enabled = true;

    protected Component() => Facts = TypeFacts.Of(GetType());

    /// <summary>The object that carries this component.</summary>
    public SceneObject Object { get; internal set; } = null!;

    /// <summary>A disabled component gets no ticks; its object's other components go on.</summary>
    public bool Enabled
    {
        get => enabled;
        set
        {
            if (enabled == value)
            {
                return;
            }
            enabled = value;
            if (Object is not null && Object.ActiveInHierarchy)
            {
                if (value)
                {
                    World.Activate(this);
                }
                else
                {
                    World.Deactivate(this);
                }
            }
        }
    }

    public virtual void OnCreated() { }
    public virtual void OnActivated() { }
    public virtual void OnStarted() { }
    public virtual void PhysicsTick() { }
    public virtual void FrameTick() { }
    public virtual void LateFrameTick() { }
    public virtual void OnContact(Collider other) { }
    public virtual void OnContactStay(Collider other) { }
    public virtual void OnContactExit(Collider other) { }
    public virtual void OnAppPause(bool paused) { }
    public virtual void OnAppFocus(bool focused) { }
    public virtual void OnAppQuit() { }
    public virtual void OnDeactivated() { }
    public virtual void OnDestroyed() { }

    public T Add<T>() where T : Component, new() => Object.Add<T>();
    public T? Get<T>() where T : class => Object.Get<T>();
    public T? GetInParents<T>() where T : class => Object.GetInParents<T>();
    public T? GetInChildren<T>(bool includeInactive = false) where T : class => Object.GetInChildren<T>(includeInactive);

    public Vector3 Position { get => Object.Position; set => Object.Position = value; }
    public Vector2 Position2 { get => Object.Position2; set => Object.Position2 = value; }

    /// <summary>
    /// Starts a routine: it runs at once up to its first wait, and ends with the deactivation of this object.
    /// Nothing starts on an inactive object; the handle then says that it is over.
    /// </summary>
    public Routine StartRoutine(IEnumerator steps) => Routines.Start(this, steps);

    /// <summary>Keep the steps and start them again: they run from their beginning, and nothing new is made for it.</summary>
    public Routine StartRoutine(IEnumerable steps) => Routines.Start(this, steps.GetEnumerator());

    public void StopRoutine(Routine? routine) => routine?.Stop();

    public void StopAllRoutines() => Routines.StopOf(this);

    public void Destroy() => World.Destroy(this);

    public override string ToString() => IsDestroyed ? "(destroyed)" : $"{Object?.Name}.{GetType().Name}";
}

/// <summary>What the engine needs to know of a component type, looked up once.</summary>
sealed class TypeFacts
{
    static readonly Dictionary<Type, TypeFacts> known = [];

    public int CreatedOrder, StartedOrder, TickOrder;
    public bool Physics, Frame, Late, Contacts;

    public static TypeFacts Of(Type type)
    {
        lock (known)
        {
            if (known.TryGetValue(type, out var facts))
            {
                return facts;
            }
            var order = type.GetCustomAttribute<RunOrderAttribute>(true);
            bool Has(string hook) => type.GetMethod(hook)!.DeclaringType != typeof(Component);
            facts = new TypeFacts
            {
                CreatedOrder = order?.Created ?? 0,
                StartedOrder = order?.Started ?? 0,
                TickOrder = order?.Tick ?? 0,
                Physics = Has(nameof(Component.PhysicsTick)),
                Frame = Has(nameof(Component.FrameTick)),
                Late = Has(nameof(Component.LateFrameTick)),
                Contacts = Has(nameof(Component.OnContact)) || Has(nameof(Component.OnContactStay)) || Has(nameof(Component.OnContactExit)),
            };
            return known[type] = facts;
        }
    }
}
