/*
 * Checks which gamepad PadInHand reads, with an array in place of the real devices: the test
 * changes a state and reads again. The pad chosen last stays chosen until another one is really
 * used.
 */
using Microsoft.Xna.Framework;
using Microsoft.Xna.Framework.Input;
using Xunit;

namespace AshBastion.Desktop.Tests;

public sealed class PadInHandTests
{
    [Fact]
    public void Of_two_gamepads_the_one_that_is_pressed_plays()
    {
        GamePadState rests = new(default, default, default, default), presses = new(default, default, new GamePadButtons(Buttons.A), default);
        var states = new GamePadState[Enum.GetValues<PlayerIndex>().Length];
        var pads = new PadInHand(index => states[(int)index]);
        (states[0], states[1]) = (rests, presses);
        Assert.Equal(presses, pads.Read());
        states[1] = rests;
        // Letting go does not give the turn back to the first pad.
        Assert.Equal((rests, PlayerIndex.Two), (pads.Read(), pads.Index));

        // A worn trigger, on the table.
        states[0] = new(default, new(0.01f, 0), new GamePadButtons(Buttons.LeftTrigger), default);
        // The button flag is set, but the trigger has moved by only 0.01, which does not count as
        // pressed.
        Assert.Equal((rests, PlayerIndex.Two), (pads.Read(), pads.Index));
        Assert.False(PadInHand.IsDown(states[0], Buttons.LeftTrigger));

        // A default state is one that is not connected.
        states[1] = default;        // unplugged
        Assert.False(pads.Read().IsConnected);
        states[0] = new(default, new(0, 1), default, default);      // he fires with the other one
        Assert.True(pads.Read().IsConnected);
    }
}
