using Xunit;

namespace AshBastion.Game.Tests;

public sealed class GoldRollTests : BattleTest
{
    [Theory]
    [InlineData(3, 0, 180)]
    [InlineData(5, 127, 130)]
    public void Only_five_packs_bring_the_dawn_and_the_results_end_it(int packs, int greyHalfway, int alphaHalfway)
    {
        Start();
        Find.First<Pilot>()!.Object.Destroy(); // it would skip
        var roll = GameController.instance!.goldRollUI;
        do
        {
            roll.Show();
        }
        while (roll.posGolds.Count != packs);
        var night = roll.BGImg.Color;
        Run(1.5f);
        roll.nextBtn.Press();
        Run(6);
        Assert.InRange(roll.BGImg.Color.R - greyHalfway, -2, 2);
        Assert.InRange(roll.BGImg.Color.A - alphaHalfway, -2, 2);
        roll.tapToSkipBtn.Press();
        Run(1);
        Assert.Equal(night, roll.BGImg.Color);
    }
}
