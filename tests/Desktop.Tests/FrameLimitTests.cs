/*
 * Feeds FrameLimit with the seconds between pictures and checks when it sets a shortest time for
 * one.
 */
using Xunit;

namespace AshBastion.Desktop.Tests;

public sealed class FrameLimitTests
{
    [Fact]
    public void OnlyAWindowThatWaitsForNoScreenIsSlowedDown()
    {
        var limit = new FrameLimit();
        foreach (int rate in new[] { 60, 144, 240, 540 })
        {
            Draw(5 * rate, 1.0 / rate);
        }
        // Five quick pictures after a hitch must not count as a fast window; 3000 of a millisecond
        // each, below, do.
        Draw(1, 0.5);       // a hitch, and the pictures that had waited behind it
        Draw(5, 0.0002);
        Draw(240, 1 / 240.0);
        Assert.Equal(0, limit.Shortest);
        Draw(3000, 0.001);
        Assert.Equal(1 / 60.0, limit.Shortest);

        void Draw(int pictures, double seconds)
        {
            for (int i = 0; i < pictures; i++)
            {
                limit.Watch(seconds);
            }
        }
    }
}
