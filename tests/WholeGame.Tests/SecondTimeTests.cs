using Xunit;

namespace AshBastion.Game.Tests;

/// <summary>One battle follows the other in the same program. What the last one has left is felt in the next, and nobody knows where: so all that is seen and heard is compared.</summary>
public sealed class SecondTimeTests
{
    static TitleScreenController Lobby => TitleScreenController.instance!;
    static GameController Battle => GameController.instance!;

    [Fact]
    public void A_battle_is_the_same_after_others()
    {
        using var game = WholeGame.After(Directory.CreateTempSubdirectory("ash-second-").FullName, player => (player["Stage"], player["StageSelected"], player["Energy"]) = (1000006, 1000006, 60));
        var first = Play(Start, seed: 1, seconds: 30);
        Play(Start, seed: 2, seconds: 45);
        Play(StartTrial, seed: 3, seconds: 10);
        var second = Play(Start, seed: 1, seconds: 30);
        for (int i = 0; i < first.Count; i++)
        {
            var (once, again) = first[i].Append("").Zip(second[i].Append("")).FirstOrDefault(pair => pair.First != pair.Second);
            Assert.True(once == again, $"After {i / 4f} s there was first\n{once}\nand then\n{again}");
        }
    }

    static void Start()
    {
        Lobby.bottomTabGroup.SelectBottom(BottomTabGroup.Home, 0f);
        Lobby.modeSelectStartButton!.Press();
    }

    static void StartTrial()
    {
        Lobby.ShowpanelByType(ScreenType.Trials);
        WholeGame.Run(1);
        Find.First<TrialsStageItem>()!._button.Press();
        WholeGame.Run(1);
        Lobby.trialsInfoPopup!.startBtn.Press();
    }

    /// <summary>Until he gives up.</summary>
    /// <returns>What there was in each quarter of a second.</returns>
    static List<List<string>> Play(Action start, int seed, float seconds)
    {
        void Begin()
        {
            World.SceneEnded -= Begin;
            Rng.Seed(seed);
        }
        World.SceneEnded += Begin;
        start();
        WholeGame.Until(() => GameController.instance.Alive() && Battle.CurrentState is CombatState, "the fight");
        Battle.playerHealth.isInvincible.Flip();
        Pilot.TakeOver();
        var (seen, heard) = (new List<List<string>>(), new HashSet<string>());
        while (GameTimer.SharedInstance!.timer < seconds)
        {
            if (seen.Count % 20 == 10)
            {
                Battle.OpenExtraPick();
            }
            for (int frame = 0; frame < 15; frame++)
            {
                WholeGame.Run(1 / 60f);
                heard.UnionWith(AudioManager.Instance.Object.GetAllInChildren<AudioSource>().Where(sound => sound.IsPlaying).Select(sound => $"{sound.Clip!.Name} {sound.Pitch}"));
            }
            seen.Add([$"chance {Rng.Value}", "heard until now: " + string.Join(", ", heard.Order(StringComparer.Ordinal))]);
            World.Roots.ToList().ForEach(root => Look(root, isScreen: false, seen[^1]));
            seen[^1].Sort(StringComparer.Ordinal);
        }
        Battle.pausePopup._quitGamePopup.ConfirmButtonListener();
        WholeGame.UntilLobbyIsOpen();
        return seen;
    }

    /// <param name="isScreen">There much moves in real time: its texts are enough.</param>
    static void Look(SceneObject o, bool isScreen, List<string> seen)
    {
        if (!o.ActiveInHierarchy || o.Get<MuzzleFire>() is not null)      // it looks different in every other frame of the program
        {
            return;
        }
        isScreen |= o.Get<Canvas>() is not null;
        foreach (var part in o.Components)
        {
            string? what = part switch
            {
                Label text => text.Text,
                WorldText text => text.Text,
                Health health => $"{health.HP} of {health.maxHP}",
                AIComponent enemy => $"hurts by {enemy.damageToPlayer}, walks at {enemy.maxMoveSpeed}",
                SpriteRenderer picture when !isScreen => $"{picture.Sprite?.Path} {picture.Color} {picture.Flash:0.00}",
                FigureRenderer figure when !isScreen => $"{figure.Sprite?.Path} {figure.Color} {figure.Flash:0.00} {figure.State}",
                _ => null,
            };
            if (what is not null)
            {
                seen.Add($"{o.Name}: {what}" + (isScreen ? "" : $" at {o.Position2.X:0.00} {o.Position2.Y:0.00}, {o.WorldScale.X:0.00} x {o.WorldScale.Y:0.00}, turned {o.Rotation:0}"));
            }
        }
        foreach (var child in o.Children)
        {
            Look(child, isScreen, seen);
        }
    }
}
