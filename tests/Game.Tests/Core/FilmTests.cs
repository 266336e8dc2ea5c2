using Microsoft.Xna.Framework.Input;
using Xunit;

namespace AshBastion.Game.Tests;

public sealed class FilmTests : WorldTest
{
    public static TheoryData<string> Names => [.. FilmStage.Names];

    /// <summary>Its tables name people, pictures, states and sounds: whatever is not there stops it.</summary>
    [Theory]
    [MemberData(nameof(Names))]
    public void FilmPlaysToItsEndAndIsWatchedOnce(string name)
    {
        int watched = 0, closed = 0;
        var film = RewardedFilm.Play(name, () => watched++, () => closed++);
        Input.Press(Keys.Enter);        // the second half of the press that began it
        Run(RewardedFilm.Length - 0.2f);
        Assert.Equal((0, 0), (watched, closed));
        Run(0.4f);
        Assert.Equal((1, 0), (watched, closed));
        Run(4);
        film.Close();
        Assert.Equal((1, 1), (watched, closed));
    }
}
