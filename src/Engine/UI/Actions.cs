/*
 * Keeps a fixed table of named player actions and works out their state from the keys, buttons,
 * mouse and sticks that Input reports. Update first brings the state of each action up to date,
 * then lets Focus take its turn, and only then raises Started for those that began. Game code
 * looks an action up by name and either reads its state or adds to Started. The action objects
 * stay the same across Reset, so a reference to one may be kept, but its listeners may not.
 */
using Microsoft.Xna.Framework;
using Microsoft.Xna.Framework.Input;

namespace AshBastion.Engine;

/// <summary>Something that the player does, whatever the device: "Move", "Pause".</summary>
public sealed class InputAction(string name)
{
    internal Keys[] keys = [];
    internal Buttons[] buttons = [];
    internal bool anyKeyOrMouse, anyPad;

    public string Name { get; } = name;

    public bool IsHeld { get; internal set; }
    public bool WasPressed { get; internal set; }

    /// <summary>Direction of actions that have one, at most 1 long, y up.</summary>
    public Vector2 Value { get; internal set; }

    /// <summary>Raised in the frame in which it begins.</summary>
    public EventList Started { get; } = new();
}

/// <summary>The one table of what which key and button does.</summary>
public static class Actions
{
    /// <summary>
    /// Move must stay first, because the field below takes it by index, and the table must stand
    /// above that field, since static fields are initialised in textual order. A key may serve
    /// several actions: Escape begins both Pause and Cancel.
    /// </summary>
    static readonly InputAction[] all =
    [
        new("Move"),
        new("Pause") { keys = [Keys.Escape, Keys.P], buttons = [Buttons.Start] },
        new("Fire") { keys = [Keys.Space], buttons = [Buttons.RightTrigger, Buttons.RightShoulder] },
        new("Reload") { keys = [Keys.R], buttons = [Buttons.X] },
        new("Skill") { keys = [Keys.E, Keys.LeftShift], buttons = [Buttons.Y] },
        new("Submit") { keys = [Keys.Enter, Keys.Space], buttons = [Buttons.A] },
        new("Cancel") { keys = [Keys.Escape, Keys.Back], buttons = [Buttons.B] },
        new("KBMUsed") { anyKeyOrMouse = true },
        new("GamepadUsed") { anyPad = true },
    ];

    internal static readonly InputAction Move = all[0], Submit = Get("Submit"), Cancel = Get("Cancel");

    /// <summary>
    /// Names match exactly, including case; an unknown one throws.
    /// </summary>
    public static InputAction Get(string name) =>
        Array.Find(all, a => a.Name == name) ?? throw new ArgumentException($"There is no action \"{name}\".");

    internal static void Update()
    {
        foreach (var action in all)
        {
            bool held = false;
            action.WasPressed = false;
            foreach (var key in action.keys)
            {
                held |= Input.Holds(key);
                action.WasPressed |= Input.Pressed(key);
            }
            foreach (var button in action.buttons)
            {
                held |= Input.Holds(button);
                action.WasPressed |= Input.Pressed(button);
            }
            if (action.anyKeyOrMouse)
            {
                held = Input.IsHeld;
                action.WasPressed = Input.PressedKeys.Count > 0 || Input.WasPressed;
            }
            else if (action.anyPad)
            {
                // Compares squared lengths, so a stick counts from beyond half its reach: 0.6
                // gives 0.36 and passes, 0.4 gives 0.16 and does not.
                bool sticks = Input.LeftStick.LengthSquared() > 0.25f || Input.RightStick.LengthSquared() > 0.25f;
                // IsHeld still has the last frame's value here, so a stick kept tilted counts as
                // one press.
                action.WasPressed = Input.PressedButtons.Count > 0 || sticks && !action.IsHeld;
                held = sticks;
            }
            else if (ReferenceEquals(action, Move))
            {
                var way = Direction();
                // Must come before Value is overwritten: only a start from rest is a press, not a
                // change from left to up.
                action.WasPressed = way != Vector2.Zero && action.Value == Vector2.Zero;
                action.Value = way;
                held = way != Vector2.Zero;
            }
            action.IsHeld = held;
        }
        // Which of them the screens take is settled before the game hears of any: the Escape that opens the pause menu
        // must not close it.
        Focus.TakeTurn();
        foreach (var action in all)
        {
            if (action.WasPressed && action.Started.Count > 0)
            {
                World.Guard(action.Started.Invoke);
            }
        }
    }

    static Vector2 Direction()
    {
        const float DeadZone = 0.2f;
        float x = 0, y = 0;
        if (Input.Holds(Keys.Left) || Input.Holds(Keys.A) || Input.Holds(Buttons.DPadLeft))
        {
            x--;
        }
        if (Input.Holds(Keys.Right) || Input.Holds(Keys.D) || Input.Holds(Buttons.DPadRight))
        {
            x++;
        }
        if (Input.Holds(Keys.Down) || Input.Holds(Keys.S) || Input.Holds(Buttons.DPadDown))
        {
            y--;
        }
        if (Input.Holds(Keys.Up) || Input.Holds(Keys.W) || Input.Holds(Buttons.DPadUp))
        {
            y++;
        }
        var way = new Vector2(x, y);
        // Keys and pad directions go before the stick, which also gets its turn when opposite keys
        // cancel out to zero.
        if (way == Vector2.Zero && Input.LeftStick.Length() > DeadZone)
        {
            way = Input.LeftStick;
        }
        // Right and up together give (1, 1), shortened to about (0.71, 0.71); a half-tilted stick
        // keeps its smaller length.
        return way.LengthSquared() > 1 ? Vector2.Normalize(way) : way;
    }

    internal static void Reset()
    {
        foreach (var action in all)
        {
            action.Started.Clear();
            (action.IsHeld, action.WasPressed, action.Value) = (false, false, Vector2.Zero);
        }
    }
}

/// <summary>Tells which kind of device the player uses.</summary>
public sealed class PlayerInput : Component
{
    public string currentControlScheme => Input.UsesPad ? "Gamepad" : "Keyboard&Mouse";
}
