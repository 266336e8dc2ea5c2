using Xunit;

namespace AshBastion.Game.Tests;

public sealed class RollTests : SkillTest
{
    static SkillRollUI Roll => GameController.instance!.skillRollUI;

    void OpenChest(int skills)
    {
        GameDataManager.rewardInGame = new Reward { listSkillChestReward = [new ChestReward { rewardItem = skills, weight = 1 }] };
        Roll.Open();
    }

    [Theory]
    [InlineData(1, false)]
    [InlineData(3, false)]
    [InlineData(5, false)]
    [InlineData(5, true)]
    public void AChestGivesWhatItsRingShows(int number, bool skip)
    {
        OpenWithSkills();
        Take(1120009, 3);
        Take(1120005, 2);
        int before = Skills.skillSelecteds.Sum(s => s.currentLevel);
        OpenChest(number);
        Assert.True(PauseController.isPaused);
        Assert.Equal(number, Roll.posSkillRoll.Distinct().Count());
        if (number == 5)
        {
            Assert.All(Enumerable.Range(1, 4), i => Assert.Equal((Roll.posSkillRoll[0] + i) % RollRing.Slots, Roll.posSkillRoll[i]));
        }

        Run(1);
        Roll.nextBtn.Press();
        Run(skip ? 3.5f : 25);
        if (skip)
        {
            Roll.tapToSkipBtn.Press();
            Roll.TapToSkip();
        }
        Run(skip ? 1.3f : 3);       // who is in a hurry goes on before all lines have opened
        Assert.False(Roll.ring.star.Object.ActiveSelf);
        Roll.remuseBtn.Press();
        Assert.False(PauseController.isPaused);
        Assert.Equal(before + number, Skills.skillSelecteds.Sum(s => s.currentLevel));
        Assert.InRange(Player.playerGold.Gold, 140 * number, 219 * number);
    }

    [Fact]
    public void ABossOnTheWayLeavesAChest()
    {
        OpenWithSkills();
        var boss = Place(8, 8).Object;
        boss.Tag = Tags.Boss;
        boss.Add(new SpawnFromObjectPool());
        new SceneObject("Bosses", active: false).Add(new BossSpawner()).BossDropIngameReward(boss, isEndgame: false);
        Assert.Contains(Find.AllWithTag(Tags.Pickup), o => o.Get<SkillChest>() is not null);
    }

    [Theory]
    [InlineData(0, 40)]
    [InlineData(-40, 0)]
    public void AnArrowPointsToAChestOutOfSight(float x, float y)
    {
        OpenWithSkills();
        var chest = Arena.Spawn("SkillChest", new Vector2(x, y))!.Get<SkillChest>()!;
        Run(0.1f);
        Assert.True(chest.indicator.ActiveInHierarchy);
        Assert.True(Vector2.Distance(chest.pointer.Right, new Vector2(x, y).Unit()) < 0.01f);
    }

    [Fact]
    public void AReadyEvolutionComesFirstAndOnlyOnce()
    {
        OpenWithSkills();
        Take(1120003, 5);
        Take(1120004, 5);
        OpenChest(3);
        Assert.Equal(1120014, Roll.skillLuckyRoll[0].id);
        Assert.Single(Roll.skillLuckyRoll, s => s.id == 1120014);
    }

    /// <summary>It has a scene of its own, which a press cuts short.</summary>
    [Theory]
    [InlineData(false)]
    [InlineData(true)]
    public void AnEvolutionOutOfAChestIsGivenOnce(bool press)
    {
        OpenWithSkills();
        Take(1120003, 5);
        Take(1120004, 5);
        OpenChest(1);
        Run(1);
        Roll.nextBtn.Press();
        Run(3.5f);
        Roll.tapToSkipBtn.Press();
        Run(1);
        Assert.DoesNotContain(Skills.skillSelecteds, s => s.id == 1120014);
        if (press)
        {
            Input.Click(100, 1900);
            Run(0.1f);
            Assert.Contains(Skills.skillSelecteds, s => s.id == 1120014);
        }
        Run(1.5f);
        Assert.Equal(1, Assert.Single(Skills.skillSelecteds, s => s.id == 1120014).currentLevel);
        Roll.remuseBtn.Press();
        Assert.False(PauseController.isPaused);
    }

    [Fact]
    public void TwoMoreChestsWaitTheirTurn()
    {
        OpenWithSkills();
        int opened = 0;
        OpenChest(1);
        GameController.instance!.OpenModal(() => opened++);
        GameController.instance.OpenModal(() => opened++);
        Assert.Equal(0, opened);
        Assert.True(GameController.instance.ModalClosed());
        Assert.True(GameController.instance.ModalClosed());
        Assert.False(GameController.instance.ModalClosed());
        Assert.Equal(2, opened);
    }
}
