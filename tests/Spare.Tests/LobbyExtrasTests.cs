using Xunit;

namespace AshBastion.Game.Tests;

/// <summary>What the lobby can do besides, in the real lobby and with the real server.</summary>
public sealed class LobbyExtrasTests : IDisposable
{
    readonly WholeGame game = WholeGame.After(Directory.CreateTempSubdirectory("ash-extras-").FullName, _ => { });

    static TitleScreenController Lobby => TitleScreenController.instance!;

    public void Dispose() => game.Dispose();

    [Theory]
    [InlineData(IAPValuePackType.CombatCare, 2)]
    [InlineData(IAPValuePackType.Adventure, 1)]
    public void A_value_pack_is_kept_until_its_end(IAPValuePackType type, int requests)
    {
        var theme = ValuePackTheme.Of(type)!;
        Assert.Equal((true, false), (ValuePackManager.CheckOverTime(type), ValuePackManager.WasShowIcon(type)));
        for (int i = 0; i < 2; i++)
        {
            Preferences.DeleteKey(theme.Key);
            ValuePackManager.LoadData(type, null);
            WholeGame.Until(() => Http.Running == 0 && (ValuePackManager.combatCareGetPack ?? ValuePackManager.adventureGetPack) is not null, "the offer");
            WholeGame.Run(0.1f);
            Assert.Equal((true, true), (ValuePackManager.CheckOverTime(type), ValuePackManager.WasShowIcon(type)));
        }
        Assert.Equal(requests, game.TakeRequests().Count(path => path == theme.Path));

        var kept = (ValuePackManager.combatCareGetPack ?? ValuePackManager.adventureGetPack)!.data;
        kept[0].combatCareExpiry = kept[0].adventureExpiry = ServerTime.Now;
        Assert.False(ValuePackManager.CheckOverTime(type));
        kept.Clear();
        Assert.False(ValuePackManager.CheckOverTime(type));
    }

    [Fact]
    public void A_jump_in_the_middle_of_a_turn_leaves_the_chapter_that_is_shown_to_be_chosen()
    {
        var chooser = Lobby.mainGameUI!.StageUI!;
        chooser.ShowStageUI();
        WholeGame.Run(0.5f);
        var (first, offset) = (chooser.thisStage, chooser.hScroller.Offset);
        foreach (float seconds in new[] { 1, 0.1f })
        {
            chooser.choiceBtn.Next!(Vector2.UnitX);
            WholeGame.Run(seconds);
        }
        Assert.NotSame(first, chooser.thisStage);
        chooser.JumpButton_OnClick();
        WholeGame.Run(1);
        Assert.Equal((first, offset), (chooser.thisStage, chooser.hScroller.Offset));
    }

    [Fact]
    public void A_blocked_introduction_cannot_be_closed_and_the_next_one_can()
    {
        var lesson = Lobby.dailyTutorial!;
        bool ClosesWhenAsked()
        {
            WholeGame.Run(1);
            Input.Click(lesson.tapToCloseBtn);
            lesson.OnCancel();
            WholeGame.Run(1);
            return !lesson.Object.ActiveSelf;
        }
        lesson.ShowDebuffTrials();
        lesson.ShowBlockScreen();
        Assert.False(ClosesWhenAsked());
        lesson.HideBlockScreen();
        Assert.False(lesson.Object.ActiveSelf);
        lesson.ShowDebuffTrials();
        Assert.True(ClosesWhenAsked());
    }
}
