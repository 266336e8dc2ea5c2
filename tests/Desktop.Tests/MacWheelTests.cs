/*
 * Feeds MacWheel with lines and times in milliseconds and checks the notches it returns.
 */
using Xunit;

namespace AshBastion.Desktop.Tests;

public sealed class MacWheelTests
{
    [Fact]
    public void A_stroke_on_a_trackpad_is_a_notch_or_two_and_not_one_for_each_line()
    {
        var wheel = new MacWheel();
        float[] stroke = [0.1f, 0.4f, 0.9f, 1, 1.6f, 2, 2.3f, 2.1f, 1.7f, 1, 0.6f, 0.3f, 0.1f];
        // 14.1 lines within 192 ms make two notches, and the minus sign is kept.
        Assert.Equal(-2, stroke.Select((lines, i) => wheel.Notches(-lines, 5000 + i * 16)).Sum());

        // A real wheel, some time later.
        Assert.Equal([1, 1, -1], new float[] { 1, 12, -3 }.Select((lines, i) => wheel.Notches(lines, 9000 + i * 50)));
    }
}
