using AshBastion.Engine;
using Xunit.v3;

// The world is one for the process.
[assembly: Parallelization(Mode = Xunit.Sdk.ParallelMode.None)]

// The log belongs to the test that wrote it, and is printed when that one fails.
[assembly: Xunit.CaptureConsole]

namespace AshBastion.Engine.Tests;

/// <summary>Begins each test with an empty world in which faults are thrown.</summary>
public abstract class WorldTest : IDisposable
{
    protected WorldTest()
    {
        World.ThrowErrors = true;
        World.Reset();
    }

    public void Dispose()
    {
        World.Reset();
        GC.SuppressFinalize(this);
    }

    protected static void Run(float seconds, float frame = 0.02f)
    {
        for (int i = (int)Math.Round(seconds / frame); i > 0; i--)
        {
            World.Frame(frame);
        }
    }
}
