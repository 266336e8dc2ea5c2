using Microsoft.Xna.Framework.Input;
using Xunit;
using Input = AshBastion.Engine.Input;

namespace AshBastion.Game.Tests;

/// <summary>The player's hand is obeyed, and nothing happens to him while he is away.</summary>
public sealed class HandTests : BattleTest
{
    const float Radius = 0.35f, Step = 0.1f;

    /// <summary>Straight at the middle of each prop from all four sides: he comes out behind it, or a wall is there.</summary>
    [Fact]
    public void No_prop_holds_who_runs_against_it()
    {
        var stuck = new List<string>();
        int tried = 0;
        foreach (int n in Enumerable.Range(0, 30))
        {
            int stage = 1000000 + n / 3;
            var map = FloorMap.Load(stage, n % 3)!;
            var footing = new Footing(map);
            Vector2 low = new(-map.Width / 2f + 1, -map.Height / 2f + 2), high = new(map.Width / 2f - 1, map.Height / 2f - 1);
            foreach (var prop in map.Props)
            {
                var middle = prop.Foot + new Vector2(0, prop.Size.Y / 2f);
                foreach (var way in (Vector2[])[new(0, 1), new(0, -1), new(1, 0), new(-1, 0)])
                {
                    float away = (way.X == 0 ? prop.Size.Y : prop.Size.X) / 2f + 1.3f;
                    var (at, behind) = (middle - way * away, middle + way * away);
                    if (!Free(map, at, low, high) || !Free(map, behind, low, high) || !Free(map, behind + way, low, high))
                    {
                        continue; // another one stands there
                    }
                    tried++;
                    for (int step = 0; step < 90 && Vector2.Dot(at - behind, way) < 0; step++)
                    {
                        at = footing.Walk(at, Vector2.Clamp(at + way * Step, low, high), Radius, low, high);
                    }
                    if (Vector2.Dot(at - behind, way) < 0)
                    {
                        stuck.Add($"{stage}: {prop.Picture} at {middle} towards {way}");
                    }
                }
            }
        }
        Assert.True(tried > 100, $"{tried} ways");
        Assert.Empty(stuck);
    }

    /// <summary>One switch mutes both, and brings back what was on: not the music that somebody had silenced for good.</summary>
    [Theory]
    [InlineData(0, 1)]
    [InlineData(1, 0)]
    [InlineData(1, 1)]
    public void The_pause_menus_switch_gives_back_what_it_took(float music, float effects)
    {
        Start();
        var (sound, menu) = (AudioManager.Instance, GameController.instance!.pausePopup);
        (sound.MusicVolume, sound.SFXVolume) = (music, effects);
        menu.CheckSound();
        menu.BtnMusicClick();
        Assert.Equal((0, 0), (sound.MusicVolume, sound.SFXVolume));
        menu.BtnMusicClick();
        Assert.Equal((music, effects), (sound.MusicVolume, sound.SFXVolume));
    }

    /// <summary>The fanfare of a defeat lasts for five seconds, and rang on into the lobby.</summary>
    [Fact]
    public void The_end_of_a_battle_is_not_heard_in_the_lobby()
    {
        Start();
        var battle = GameController.instance!;
        AudioManager.Instance.PlaySound(SoundName.Warning_Sign);
        battle.ChangeState<PlayerDeadState>();
        Run(1);
        Assert.Contains(Sounds(), sound => sound.Clip!.Name == nameof(SoundName.Stage_Lose));
        battle.retryRunButton.Press();
        Run(1);
        Assert.Empty(Sounds());
    }

    /// <summary>It lasts for five seconds, and level-ups come in the middle of it.</summary>
    [Fact]
    public void A_siren_does_not_wail_on_behind_a_menu()
    {
        Start();
        AudioManager.Instance.PlaySound(SoundName.Warning_Sign);
        GameController.instance!.ChangeState<PowerupMenuState>();
        Run(0.6f);
        Assert.True(Siren()!.IsHeld);
        GameController.instance.ChangeState<PauseState>();
        Run(0.6f);
        Assert.True(Siren()?.IsHeld);       // the pause is quiet, and took it away
        GameController.instance.pausePopup.BtnMusicClick();
        Assert.Equal(0, Siren()!.Volume);   // it lasts for eight seconds more
    }

    /// <summary>The chapter's music played through it where a battle begins with the boss, or a chest is opened meanwhile.</summary>
    [Fact]
    public void A_bosss_siren_is_heard_alone()
    {
        Start(row: GameDataManager.stages!.listStages[0].listDataSpawn.FindIndex(row => row.boss > 0), health: 1000);
        Run(0.5f);
        Assert.False(AudioManager.Instance.musicSource.IsPlaying);
        GameController.instance!.skillRollUI.Open();
        Run(1);
        GameController.instance.skillRollUI.Hide();
        Assert.False(AudioManager.Instance.musicSource.IsPlaying);
        Assert.NotNull(Siren());
        Run(5);
        Assert.Equal((true, SoundName.Boss_BGM), (AudioManager.Instance.musicSource.IsPlaying, AudioManager.Instance.MusicSound));
    }

    static AudioSource? Siren() => Sounds().Find(sound => sound.Clip!.Name == nameof(SoundName.Warning_Sign));

    static List<AudioSource> Sounds() => [.. Find.All<AudioSource>().Where(sound => sound.IsPlaying && !sound.Loop)];

    /// <summary>Whoever shoves him stands before the corner: he slips out along the wall.</summary>
    [Theory]
    [InlineData("1210035", EnemyType.Mob, 4)]
    [InlineData("1210034", EnemyType.Mob, 4)]
    [InlineData("1220000", EnemyType.Elite)]
    [InlineData("1220000", EnemyType.Boss)]
    public void Nobody_is_locked_into_a_corner(string name, EnemyType type, int count = 1)
    {
        Start(health: 100);
        var player = Trial.Player;
        player.disableAction.Flip();
        var corner = player.Position2 = player.limitBottomLeftRange;
        ObjectPooler.SharedInstance!.AddObject(name, "Enemys/" + name, count, true);
        for (int i = 0; i < count; i++)
        {
            Trial.Horde.Spawn(int.Parse(name), 100000, 1, Vector2.Zero, type != EnemyType.Mob, false);
            var enemy = AIController.aiComponents[^1];
            enemy.enemyType = type;
            enemy.Position2 = corner + new Vector2(1.3f) * (i + 1);
        }
        Trial.Horde.PauseSpawn();
        player.pilot = () => Vector2.Zero;
        Trial.Run(count == 1 ? 0.5f : 5);
        player.pilot = () => Vector2.UnitX;
        Trial.Run(1.5f);
        Assert.True((player.Position2 - corner).Length() > 3, $"{player.Position2 - corner} from the corner");
    }

    static bool Free(FloorMap map, Vector2 at, Vector2 low, Vector2 high) =>
        Vector2.Clamp(at, low, high) == at && Crowd.OutOfWalls(at, 1.2f, map.Obstacles) == at;

    /// <summary>A pad that is gone shows no first choice by itself: what was chosen last time must not take its place.</summary>
    [Fact]
    public void The_pause_menu_opens_with_its_way_on_and_Start_closes_it()
    {
        Start();
        Trial.Player.pilot = null;
        var game = GameController.instance!;
        Input.PadConnected(true);
        Press(Buttons.Start);
        game.pausePopup.homeBtn.Select();
        Trial.Run(0.2f);
        Press(Buttons.Start);
        Assert.IsType<CombatState>(game.CurrentState);
        Input.PadConnected(false);
        Trial.Run(2);
        Assert.IsType<PauseState>(game.CurrentState);
        Assert.Same(game.pausePopup.resumeBtn, Focus.Current);

        static void Press(Buttons button)
        {
            Input.Press(button);
            Trial.Run(0.3f);
        }
    }

    [Theory]
    [InlineData("minimised")]
    [InlineData("behind another window")]
    [InlineData("unplugged")]
    public void The_battle_waits_for_a_player_who_left_while_a_menu_was_open(string what)
    {
        Start();
        Trial.Player.pilot = null;
        var game = GameController.instance!;
        Input.PadConnected(true);
        Input.PadSticks(Vector2.UnitX, Vector2.Zero);
        Trial.Run(0.5f);
        Assert.IsType<CombatState>(game.CurrentState);
        game.playerXP.LevelUp();
        Trial.Run(1);
        Assert.IsType<PowerupMenuState>(game.CurrentState);
        switch (what)
        {
            case "minimised": App.SendPause(true); break;
            case "unplugged": Input.PadConnected(false); break;
            default: App.SendFocus(false); break;
        }
        game.powerupMenu.Choose(0);
        Trial.Run(2);
        Assert.IsType<PauseState>(game.CurrentState);
        Assert.Equal(0, Time.Scale);
    }

    /// <summary>Escape did nothing at the card's offer. Who wanted to pause as he died keeps it.</summary>
    [Theory]
    [InlineData(false)]
    [InlineData(true)]
    public void Escape_leaves_the_grave_after_a_second(bool offersCard)
    {
        Start();
        var game = GameController.instance!;
        Find.First<Pilot>()!.Enabled = false;       // he would answer himself
        game.pauseController.Pause();
        Panel offer = offersCard ? game.revivalSuperMonthlyCardUI : game.revivalUI;
        offer.Show();
        foreach (bool stays in (bool[])[true, false])
        {
            Input.Press(Microsoft.Xna.Framework.Input.Keys.Escape);
            Trial.Run(1.1f);
            Assert.Equal(stays, offer.Object.ActiveSelf);
        }
    }

    /// <summary>Where a pad was plugged in, too, the first press of Enter paid, and nothing had shown for what.</summary>
    [Fact]
    public void The_keyboard_pays_for_a_life_only_where_the_frame_stands()
    {
        Start();
        var game = GameController.instance!;
        Find.First<Pilot>()!.Enabled = false;       // he would answer himself
        Input.PadConnected(true);
        game.pauseController.Pause();
        game.revivalUI.Show();
        Trial.Run(1);
        Assert.False(Focus.IsShown);
        Input.Press(Microsoft.Xna.Framework.Input.Keys.Enter);
        Trial.Run(0.5f);
        Assert.True(Focus.IsShown);
        Assert.True(game.revivalUI.Object.ActiveSelf && game.revivalUI.GetInChildren<RevivalUI>()!.adsRevivalBtn.Interactable);
    }

    [Fact]
    public void Who_hurries_on_with_the_keyboard_takes_the_free_revival()
    {
        Start();
        var game = GameController.instance!;
        Find.First<Pilot>()!.Enabled = false;       // he would answer himself
        game.numberRevivalFree = 2;
        game.pauseController.Pause();
        game.revivalSuperMonthlyCardUI.Show();
        Trial.Run(0.3f);
        Input.Click(game.revivalSuperMonthlyCardUI.reviveBtn); // meant for the fight
        Trial.Run(0.3f);
        Assert.Equal(2, game.numberRevivalFree);
        for (int i = 0; i < 2; i++)
        {
            Input.KeyDown(Microsoft.Xna.Framework.Input.Keys.Enter);
            Trial.Run(0.1f);
            Input.KeyUp(Microsoft.Xna.Framework.Input.Keys.Enter);
            Trial.Run(0.4f);
        }
        Assert.False(Trial.Lost);
        Assert.Equal(1, game.numberRevivalFree);
    }

    [Theory]
    [InlineData(0, "levelup_choose")]
    [InlineData(2, "levelup_improve")]
    public void Two_cards_stand_in_the_middle_and_the_menu_says_when_they_improve_what_one_has(int level, string heading)
    {
        Start();
        var cards = SkillGenerator.Instance!.Records!.activeSkills!.Take(2).ToList<SkillData>();
        cards.ForEach(s => s.currentLevel = level);
        var menu = GameController.instance!.powerupMenu;
        menu.ShowChoices(cards, 3, -1);
        Assert.Equal(Texts.Of(heading), menu.heading.Text);
        Assert.Equal(0, menu.cards.LocalPosition.X + menu.toggles.Take(2).Average(static card => card.Object.LocalPosition.X), 1f);
    }

    /// <summary>Whoever still presses for the fight takes no card that he has not seen.</summary>
    [Fact]
    public void The_new_level_is_seen_before_the_cards_and_a_card_before_it_is_taken()
    {
        Start();
        Find.First<Pilot>()!.Object.Destroy(); // it would choose
        var game = GameController.instance!;
        game.playerXP.LevelUp();
        Trial.Run(0.2f);
        var (level, cards) = (game.powerupMenu.tween.levelTxt, game.powerupMenu.tween.choiceGroup);
        Assert.True(level.ActiveInHierarchy && level.WorldScale.X > 10 * cards.WorldScale.X);
        foreach (bool isSeen in (bool[])[false, false, false, true]) // the cards are on their way, lie on their faces, have just turned, are seen
        {
            Input.Press(Keys.D1);
            Trial.Run(0.15f);
            Assert.Equal(isSeen, game.offered.Count == 0);
        }
    }

    /// <summary>Both buttons have one place.</summary>
    [Theory]
    [InlineData(true)]
    [InlineData(false)]
    public void Other_skills_can_be_had_for_a_film_once_there_are_none_for_free(bool hasTalent)
    {
        Start();
        Find.First<Pilot>()!.Object.Destroy(); // it would choose
        GameDataManager.GameSegmentSetting.ReRollPerBattle = true;
        GameDataManager.LoginData.tutorialStep = TutorialStep.TargetEvolveTab;
        GameDataManager.LoginData.evolve = new() { keyEvolve = hasTalent ? [2] : [] };
        var game = GameController.instance!;
        var skills = SkillGenerator.Instance!._skillDatas;
        var last = skills.OfType<ActiveSkill>().Take(3).ToList();
        skills.ForEach(skill => skill.currentLevel = last.Contains(skill) ? 0 : 5);
        game.playerXP.LevelUp();
        Trial.Run(1);
        Assert.Equal((false, false), Shown()); // there are no others: the same cards would lie there again
        game.powerupMenu.Choose(0);
        Trial.Run(1.5f);
        skills.ForEach(static skill => skill.currentLevel = 0);
        game.playerXP.LevelUp();
        Trial.Run(1);
        Assert.Equal((hasTalent, !hasTalent), Shown());
        if (hasTalent)
        {
            game.powerupMenu.refreshBtn.Press();
            Trial.Run(0.5f);
            Assert.Equal((false, true), Shown());
        }
        new SceneObject("Films").Add(new AdsManager());
        game.powerupMenu.refreshAdsBtn.Press(); // there is none now: it stays on offer
        Trial.Run(0.5f);
        Assert.Equal((false, true), Shown());
        RewardedFilm.Play(static () => { }, static () => { });
        Input.Press(Keys.D2);       // the old cards lie behind it
        Trial.Run(0.5f);
        Assert.NotEmpty(game.offered);

        (bool Free, bool Film) Shown() => (game.powerupMenu.refreshBtn.Object.ActiveInHierarchy, game.powerupMenu.refreshAdsBtn.Object.ActiveInHierarchy);
    }

    /// <summary>Whoever is quick loses none of the time that he has to find himself again.</summary>
    [Fact]
    public void The_last_of_two_choices_protects_as_long_as_a_single_one()
    {
        Start();
        Find.First<Pilot>()!.Object.Destroy(); // it would choose
        var game = GameController.instance!;
        game.numberSkillPickOnLevelUp = 2;
        game.playerXP.LevelUp();
        for (int i = 0; i < 2; i++)
        {
            Assert.True(RunUntil(() => game.powerupMenuPanel.Object.ActiveInHierarchy, 5));
            Trial.Run(0.5f);
            game.powerupMenu.Choose(0);
            Trial.Run(0.9f);
        }
        Assert.IsType<CombatState>(game.CurrentState);
        Trial.Run(0.6f);
        Assert.True(Trial.Player.isImmortal);
        Trial.Run(0.5f);
        Assert.False(Trial.Player.isImmortal);
    }

    /// <summary>Nobody sees a battle that runs on behind them, nor chooses a card that another screen covers.</summary>
    [Theory]
    [InlineData(true)]
    [InlineData(false)]
    public void A_level_up_and_the_gold_chest_of_one_moment_open_one_after_the_other(bool chestFirst)
    {
        Start();
        Find.First<Pilot>()!.Object.Destroy(); // it would choose
        var game = GameController.instance!;
        if (chestFirst)
        {
            game.goldRollUI.Open();
            PauseController.SharedInstance!.UnPause();
        }
        game.playerXP.LevelUp();
        Trial.Run(chestFirst ? 1 : 0.05f);
        if (!chestFirst)
        {
            game.goldRollUI.Open();
            Trial.Run(1);
        }
        Assert.Equal((chestFirst, !chestFirst, 0), Shown());
        Close(chestFirst);
        Assert.Equal((!chestFirst, chestFirst, 0), Shown());
        Close(!chestFirst);
        Assert.Equal((false, false, 1), Shown());

        (bool Chest, bool Cards, float Time) Shown() => (game.ChestIsOpen, game.powerupMenuPanel.Object.ActiveInHierarchy, Time.Scale);

        void Close(bool chest)
        {
            if (chest)
            {
                game.goldRollUI.Hide();
            }
            else
            {
                game.powerupMenu.Choose(0);
            }
            Trial.Run(2);
        }
    }

    [Fact]
    public void Who_lies_dead_gains_no_level_until_he_lives_again()
    {
        Start();
        var player = Trial.Player;
        player.playerHealth.numberRevive = 1;
        player.playerHealth.onRevive.Add(() => player.OnRevival(50));
        player.playerHealth.AutoKill(true);
        player.playerXP.LevelUp();
        Trial.Run(0.3f);
        Assert.Equal(1, player.playerXP.level);
        Trial.Run(1);
        Assert.False(player.playerHealth.isDead);
        Assert.Equal(2, player.playerXP.level);
        Assert.Equal(1, PauseController.SharedInstance!.timeScale); // the slow fall is over
    }
}
