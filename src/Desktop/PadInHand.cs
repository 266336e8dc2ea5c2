using Microsoft.Xna.Framework;
using Microsoft.Xna.Framework.Input;

namespace AshBastion.Desktop;

/// <summary>Of several gamepads the one whose button was pressed last. The system numbers them as they were plugged in.</summary>
sealed class PadInHand(Func<PlayerIndex, GamePadState> read)
{
    static readonly PlayerIndex[] all = Enum.GetValues<PlayerIndex>();

    /// <summary>What only a hand does. A stick's way counts as a button, too, for the framework, and a worn one goes it by itself.</summary>
    public static readonly Buttons[] Pressable =
    [
        Buttons.A, Buttons.B, Buttons.X, Buttons.Y, Buttons.Start, Buttons.Back, Buttons.LeftShoulder, Buttons.RightShoulder,
        Buttons.LeftTrigger, Buttons.RightTrigger, Buttons.DPadLeft, Buttons.DPadRight, Buttons.DPadUp, Buttons.DPadDown,
    ];

    public PlayerIndex Index { get; private set; }

    /// <summary>One that was unplugged stays the one in his hand until he takes another: the battle waits for him.</summary>
    public GamePadState Read()
    {
        GamePadState state = read(Index);
        if (IsPressed(state))
        {
            return state;
        }
        foreach (PlayerIndex other in all)
        {
            if (read(other) is var taken && IsPressed(taken))
            {
                Index = other;
                return taken;
            }
        }
        return state;
    }

    static bool IsPressed(in GamePadState pad)
    {
        foreach (Buttons button in Pressable)
        {
            if (IsDown(pad, button))
            {
                return true;
            }
        }
        return false;
    }

    /// <summary>A worn trigger is never quite at rest: its gamepad would take over from the mouse, or from another one, while it lies on the table.</summary>
    public static bool IsDown(in GamePadState pad, Buttons button)
    {
        const float Pulled = 0.5f;      // of its way
        return button switch
        {
            Buttons.LeftTrigger => pad.Triggers.Left > Pulled,
            Buttons.RightTrigger => pad.Triggers.Right > Pulled,
            _ => pad.IsButtonDown(button),
        };
    }
}
