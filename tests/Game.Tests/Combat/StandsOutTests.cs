using Xunit;

namespace AshBastion.Game.Tests;

public sealed class StandsOutTests : ArenaTest
{
    /// <summary>The middle of a boss lies far above his feet.</summary>
    [Theory]
    [InlineData(0, 1, true)]
    [InlineData(2.5f, 3, true)]
    [InlineData(0, 6, false)]       // stands behind him
    [InlineData(6, 1, false)]
    public void TheGunnerIsSeenBehindABoss(float x, float y, bool isSeen)
    {
        Open();
        var boss = Place(x, y).Get<AIComponent>()!;
        boss.enemyType = EnemyType.Boss;
        boss.animator = new EnemyAnimator { figure = new SceneObject("Body", boss.Object).Add(new FigureRenderer("figures/bosses/1230000")) };
        Run(0.4f);
        Assert.Equal(isSeen ? 1 : 0, Player.playerAnimator!.Raised);
    }

    [Theory]
    [InlineData(1, true)]
    [InlineData(6, false)]
    public void TheGunnerIsSeenInAnExplosion(float x, bool isSeen)
    {
        Open();
        Pop.Blast(new SceneObject("Blast") { LocalPosition = new Vector3(x, 0, 0) }, new Pop { seconds = 1 });
        Run(0.4f);
        Assert.Equal(isSeen ? 1 : 0, Player.playerAnimator!.Raised);
    }
}
