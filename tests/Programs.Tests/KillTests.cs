using Xunit;

namespace AshBastion.Programs.Tests;

public sealed class KillTests
{
    /// <summary>The long form is "bench kills 200".</summary>
    [Fact]
    public void ProgramsKilledInBattleResultAndClaimsLoseNothing() => Assert.Equal(0, KillBench.Run(["3"]));
}
