using Xunit;

namespace AshBastion.Game.Tests;

/// <summary>How much stands between the end of a battle, or the start of the program, and the next START.</summary>
public sealed class BetweenBattlesTests(ITestOutputHelper output)
{
    const float Look = 0.1f, Reading = 1, Patience = 1.2f, Quiet = 3;      // seconds

    static TitleScreenController Lobby => TitleScreenController.instance!;

    [Fact]
    public void What_is_new_stands_once_between_two_battles()
    {
        string folder = Directory.CreateTempSubdirectory("ash-between-").FullName;
        var game = new WholeGame(folder);
        try
        {
            WholeGame.Fight(SceneNames.Floors);
            Assert.InRange(Presses("first victory"), 25, 38);       // four lessons and their news are among them
            Fight(wins: true);
            Assert.InRange(Presses("second victory"), 6, 14);
            Fight(wins: false);
            Assert.InRange(Presses("defeat"), 0, 2);        // two offers of help, once in a run of the program
            Fight(wins: true);
            Assert.InRange(Presses("third victory"), 1, 6);

            // Who leaves in front of the news gets them with the next start.
            Fight(wins: true);
            WholeGame.UntilLobbyIsOpen();
            WholeGame.Until(TellsNews, "the news");
            var chapter = News.Chapter;
            Assert.NotNull(chapter);
            game.Dispose();
            game = new WholeGame(folder);
            WholeGame.UntilLobbyIsOpen();
            WholeGame.Until(TellsNews, "the news again");
            Assert.Equal(chapter.stageID, News.Chapter?.stageID);
            Assert.InRange(Presses("fourth victory"), 7, 15);
            Assert.False(News.IsAnyDue);
            foreach (int day in new[] { 1, 2, 5, 12, 13 })
            {
                game.Dispose();
                game = new WholeGame(folder) { Later = TimeSpan.FromDays(day) };
                Clock.UtcNow = () => WholeGame.Now.AddDays(day);
                Assert.InRange(Presses($"start on day {day + 1}"), 1, day < 12 ? 6 : 9);       // an event brings three more
                Fight(wins: false);
                Assert.InRange(Presses($"defeat on day {day + 1}"), 0, 3);
            }
        }
        finally
        {
            game.Dispose();
        }
    }

    static bool TellsNews() => MainGameUI.IsOpen(Lobby.levelUpPanel) || MainGameUI.IsOpen(Lobby.newFeaturePopup);

    static void Fight(bool wins)
    {
        Lobby.modeSelectStartButton!.Press();
        WholeGame.Fight(SceneNames.Floors, wins ? null : () => GameTimer.SharedInstance!.timer > 5);
    }

    /// <summary>Plays somebody who looks at each thing for a second, presses it, and again where nothing has happened.</summary>
    /// <returns>How often he pressed.</returns>
    int Presses(string when)
    {
        WholeGame.UntilLobbyIsOpen();
        var seen = new List<(string Name, long Since)>();
        int presses = 0;
        float time = 0, last = 0;
        for (float quiet = 0; quiet < Quiet; quiet += Look, time += Look)
        {
            WholeGame.Run(Look);
            if (Front() is not { } front)
            {
                continue;
            }
            if (!seen.Contains(front))
            {
                seen.Add(front);
            }
            for (float left = Reading; left > 0 && Front() == front; left -= Look, time += Look)
            {
                WholeGame.Run(Look);
            }
            if (Front() == front)
            {
                PressOn();
                presses++;
                for (float waited = 0; waited < Patience && Front() == front; waited += Look, time += Look)
                {
                    WholeGame.Run(Look);
                }
            }
            (quiet, last) = (0, time);
            Assert.True(time < 200, $"{when}: no end after {string.Join(", ", seen)}");
        }
        output.WriteLine($"{when}: {seen.Count} screens, {presses} presses, {last:F0} s: {string.Join(", ", seen.Select(thing => thing.Name))}");
        return presses;
    }

    /// <summary>What keeps the player from START, and the frame since which it is there.</summary>
    static (string Name, long Since)? Front()
    {
        if (Lobby.uiTutorial!.Object.ActiveInHierarchy)
        {
            bool isAtStart = Vector2.Distance(HandAt, Canvas.FromWorld(Lobby.modeSelectStartButton!.Element.WorldCentre)) < 100;
            return isAtStart ? null : ("hand at " + HandAt, 0);
        }
        if (Panel.Opened.LastOrDefault(static panel => panel.Alive() && panel.Object.ActiveInHierarchy && panel.canvasGroup.BlocksInput && panel != Lobby.modeSelectPanel && panel != Lobby.loadingPanel) is { } front)
        {
            return (front.GetType().Name, front.Object.Get<Element>()!.ShownSince);
        }
        int tab = Lobby.bottomTabGroup.GetCunrrentIndexTab();
        return tab == BottomTabGroup.Home ? null : ("tab " + tab, 0);
    }

    static void PressOn()
    {
        if (Lobby.uiTutorial!.Object.ActiveInHierarchy)
        {
            Tap(HandAt);
        }
        else if (Lobby.equipmentLevelUpPopup is { Object.ActiveInHierarchy: true } card && Lobby.showRewardItemsPanel is not { Object.ActiveInHierarchy: true })
        {
            Tap(Canvas.FromWorld(card.equipBtn.Element.WorldCentre));
        }
        else if (Panel.Opened.LastOrDefault(static panel => panel.Alive() && panel.Object.ActiveInHierarchy && panel != Lobby.modeSelectPanel) is { } popup)
        {
            if (popup.Object.GetAllInChildren<RookieLoginGiftItem>().FirstOrDefault(static day => day.claimBtn.Object.ActiveInHierarchy) is { } gift)
            {
                Tap(Canvas.FromWorld(gift.claimBtn.Element.WorldCentre));
                return;
            }
            Tap(popup.closeButton.OrNone() is { Element.CoversWindow: false } close ? Canvas.FromWorld(close.Element.WorldCentre) : new Vector2(540, 1650));
        }
        else
        {
            Tap(Canvas.FromWorld(Lobby.bottomTabGroup.GetBottomTabByIndex(BottomTabGroup.Home)._button.Element.WorldCentre));
        }
    }

    static Vector2 HandAt => Vector2.Round(Canvas.FromWorld(Lobby.uiTutorial!.handImg.vfx.Object.Position2));

    static void Tap(Vector2 at) => Input.Click(at.X, at.Y);
}
