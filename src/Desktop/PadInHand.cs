using Microsoft.Xna.Framework;
using Microsoft.Xna.Framework.Input;

namespace AshBastion.Desktop;

/// <summary>Of several gamepads the one whose button was pressed last. The system numbers them as they were plugged in.</summary>
sealed class PadInHand(Func<PlayerIndex, GamePadState> read)
{
    static readonly PlayerIndex[] all = Enum.GetValues<PlayerIndex>();

    /// <summary>Of a trigger's way. A worn one is never quite at rest, and its gamepad would take over while it lies on the table.</summary>
    const float Pulled = 0.5f;

    static readonly Buttons[] buttons =
    [
        Buttons.A, Buttons.B, Buttons.X, Buttons.Y, Buttons.Start, Buttons.Back, Buttons.LeftShoulder, Buttons.RightShoulder,
        Buttons.DPadLeft, Buttons.DPadRight, Buttons.DPadUp, Buttons.DPadDown,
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
        foreach (Buttons button in buttons)
        {
            if (pad.IsButtonDown(button))
            {
                return true;
            }
        }
        return Math.Max(pad.Triggers.Left, pad.Triggers.Right) > Pulled;
    }
}
