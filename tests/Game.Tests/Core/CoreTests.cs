using Xunit;

namespace AshBastion.Game.Tests;

public sealed class CoreTests : WorldTest
{
    readonly List<string> heard = [];

    sealed class Host : Component;

    // ---- notifications ----

    [Fact]
    public void PostReachesTheSendersListenersThenAll()
    {
        object sender = new(), other = new();
        NotificationHandler all = (_, args) => heard.Add("all " + args), own = (_, args) => heard.Add("own " + args);
        this.AddObserver(all, "Test.Event");
        NotificationCenter.instance.AddObserver(own, "Test.Event", sender);
        NotificationCenter.instance.AddObserver(own, "Test.Event", sender);

        sender.PostNotification("Test.Event", 1);
        other.PostNotification("Test.Event", 2);
        NotificationCenter.instance.PostNotification("Test.Event");
        NotificationCenter.instance.RemoveObserver(own, "Test.Event", sender);
        sender.PostNotification("Test.Event", 3);

        Assert.Equal(["own 1", "all 1", "all 2", "all ", "all 3"], heard);
    }

    [Fact]
    public void PostCallsExactlyTheListenersItFound()
    {
        NotificationHandler late = (_, _) => heard.Add("late"), last = (_, _) => heard.Add("last"), first = null!;
        first = (_, args) =>
        {
            heard.Add("first");
            this.RemoveObserver(first, "Test.Event");
            this.RemoveObserver(last, "Test.Event");
            this.AddObserver(late, "Test.Event");
            // A post within the post sees the change; the outer one goes on as it began.
            if (args is null)
            {
                this.PostNotification("Test.Event", "again");
            }
        };
        this.AddObserver(first, "Test.Event");
        this.AddObserver(last, "Test.Event");

        this.PostNotification("Test.Event");
        Assert.Equal(["first", "late", "last"], heard);
    }

    // ---- states ----

    sealed class Machine : StateMachine
    {
        public readonly List<string> Steps = [];
    }

    abstract class Noted : State
    {
        protected Machine Owner => Get<Machine>()!;

        public override void Enter()
        {
            base.Enter();
            Owner.Steps.Add("in " + GetType().Name);
        }

        public override void Exit()
        {
            base.Exit();
            Owner.Steps.Add("out " + GetType().Name);
        }
    }

    sealed class Calm : Noted;

    sealed class Hasty : Noted
    {
        public override void Enter()
        {
            base.Enter();
            Owner.ChangeState<Calm>();
        }
    }

    sealed class Broken : Noted
    {
        public override void Enter() => throw new InvalidOperationException();
    }

    [Fact]
    public void MachineChangesOneStateAtATime()
    {
        Machine machine = new SceneObject("Flow").Add<Machine>();
        machine.ChangeState<Calm>();
        machine.ChangeState<Calm>();
        machine.ChangeState<Hasty>();       // its own wish to leave at once is dropped
        Assert.IsType<Hasty>(machine.CurrentState);
        machine.CurrentState = null;
        Assert.Throws<InvalidOperationException>(machine.ChangeState<Broken>);
        machine.ChangeState<Calm>();        // a broken state does not lock the flow
        Assert.Equal(["in Calm", "out Calm", "in Hasty", "out Hasty", "out Broken", "in Calm"], machine.Steps);
    }

    // ---- singletons ----

    sealed class Keeper : PersistentSingleton<Keeper>;

    sealed class Local : SceneSingleton<Local>;

    [Fact]
    public void SingletonsLiveAsLongAsTheyShould()
    {
        Scenes.Add("First", () => { });
        Scenes.Add("Second", () => { });
        Assert.Null(Keeper.Instance);
        Templates.Add("Managers/Keeper", o => o.Add<Keeper>());
        Scenes.Load("First");
        World.Frame(0.02f);
        Keeper? keeper = Keeper.Instance;
        Local local = Local.Instance;

        Scenes.Load("Second");
        World.Frame(0.02f);
        Assert.Same(keeper, Keeper.Instance);
        Assert.NotSame(local, Local.Instance);
        Assert.Equal("(singleton) Keeper", keeper!.Object.Name);

        keeper.Object.DestroyNow();
        Assert.Null(Keeper.Instance);
    }

    // ---- delayed calls ----

    [Fact]
    public void DelaysFollowTheirClock()
    {
        Host host = new SceneObject("Host").Add<Host>();
        Time.Scale = 0;
        host.StartDelayMethod(0.5f, () => heard.Add("scaled"));
        host.StartDelayMethodRealTime(0.5f, () => heard.Add("real"));
        host.StartDelayMethodRealTime(0, () => heard.Add("at once"));
        Run(1.2f);
        Assert.Equal(["at once", "real"], heard);

        Time.Scale = 1;
        Run(0.48f);
        Assert.Equal(2, heard.Count);
        Run(0.06f);
        Assert.Equal("scaled", heard[^1]);
    }

    // ---- sound ----

    [Fact]
    public void BattleMusicComesBackAfterTheSkillRoll()
    {
        AudioManager audio = AudioManager.Instance;
        audio.PlayMusic(SoundName.Boss_BGM);
        audio.SetLowPassFilter(true);       // a level-up waits behind the roll
        AudioSource battle = audio.musicSource;
        audio.PlayMusic(SoundName.Lucky_Train_BGM);
        Assert.Equal((true, 0f), (battle.IsPlaying, battle.Volume));
        AudioSource roll = audio.musicSource;
        Assert.False(roll.IsMuffled);
        audio.PlayMusic(SoundName.Boss_BGM);
        Assert.Same(battle, audio.musicSource);
        Assert.True(battle.IsMuffled);
        Assert.Equal((true, false, audio.MusicVolume), (battle.IsPlaying, roll.IsPlaying, battle.Volume));
        audio.PlayMusic(SoundName.Lobby_BGM);
        Assert.True(audio.musicSource.IsPlaying);
    }

    [Fact]
    public void MusicKeepsThePlayersVolume()
    {
        AudioManager audio = AudioManager.Instance;
        audio.MusicVolume = 0.8f;
        for (int i = 0; i < 3; i++)
        {
            audio.PlayMusic(SoundName.Boss_BGM);
        }

        Assert.Equal(0.8f, Preferences.GetFloat("MusicVolume"));

        Time.Scale = 0;                     // fades go on in a pause
        audio.FadeOutMusic(1);
        Run(0.5f);
        Assert.Equal(0.4f, audio.musicSource.Volume, 0.05f);
        Run(0.6f);
        Assert.False(audio.musicSource.IsPlaying);
        Assert.Equal(0.8f, audio.musicSource.Volume, 0.001f);

        audio.FadeOutMusic(1);
        audio.PlayMusic(SoundName.Lobby_BGM);
        Run(1.1f);
        Assert.True(audio.musicSource.IsPlaying);
    }

    [Fact]
    public void QuietPieceDoesNotLowerTheSetting()
    {
        var table = new SoundData();
        table.soundElements.Find(element => element.soundName == SoundName.Boss_BGM)!.volume = 0.5f;
        Resources.Add("SoundData", table);
        AudioManager audio = AudioManager.Instance;
        audio.MusicVolume = 0.8f;
        for (int i = 0; i < 3; i++)
        {
            audio.PlayMusic(SoundName.Boss_BGM);
        }

        Resources.Add("SoundData", new SoundData());
        Assert.Equal((0.8f, 0.8f, 0.4f), (audio.MusicVolume, Preferences.GetFloat("MusicVolume"), audio.musicSource.Volume));
    }

    [Fact]
    public void FloodOfHitsIsHeldBack()
    {
        AudioManager audio = AudioManager.Instance;
        for (int i = 0; i < 15; i++)
        {
            audio.PlaySound(SoundName.Hit_Monster_Blood);
        }

        for (int i = 0; i < 3; i++)
        {
            audio.PlaySound(SoundName.EXP_Pick_Up);
        }

        int Sounds() => audio.Object.Children.Count(o => o.Get<AudioSource>()!.IsPlaying);
        Assert.Equal(13, Sounds());

        Run(0.9f);
        int before = Sounds();
        audio.PlaySound(SoundName.Hit_Monster_Blood);
        Assert.Equal(before + 1, Sounds());
        Run(4);
        Assert.Equal(0, Sounds());
    }

    [Fact]
    public void EverySoundHasItsClip() =>
        Assert.Empty(new SoundData().soundElements.Where(element => element.clip is null).Select(element => element.name));

    // ---- saves ----

    [Theory]
    [InlineData("")]
    [InlineData("{\"points\": 12, \"ski")]
    [InlineData("{\"points\": 12, \"skills\": null}")]
    [InlineData("null")]
    public void UnreadableSaveGivesAFreshOne(string text)
    {
        string path = DataFolder.File("gamedata.json");
        File.WriteAllText(path, text);
        SaveSystem.data.points = 99;
        SaveSystem.Load();
        Assert.Equal(0, SaveSystem.data.points);
        Assert.StartsWith("{\"points\":0,\"characterUnlocks\":{\"unlocks\":[]},", File.ReadAllText(path));
        if (text != "")
        {
            Assert.Equal(text, File.ReadAllText(path + ".damaged"));
        }
    }

    [Fact]
    public void ASaveFromSomebodyElseSendsNothingElsewhere()
    {
        SaveSystem.data.unsent.AddRange([new() { path = "/api" }, new() { path = "@elsewhere/" }]);
        SaveSystem.data.purchases.AddRange([new() { path = "/api" }, new() { path = "@elsewhere/" }, new()]);
        SaveSystem.Save();
        SaveSystem.Load();
        Assert.Equal((1, 2), (SaveSystem.data.unsent.Count, SaveSystem.data.purchases.Count));
    }

    /// <summary>The lobby reads the save after each battle, and would offer one again that is over.</summary>
    [Fact]
    public void AFolderThatTakesNoChangesTakesNothingBack()
    {
        Directory.CreateDirectory(DataFolder.File("gamedata.json.spare"));      // can neither be written nor deleted
        SaveSystem.data.countContinue = 3;
        SaveSystem.Save();
        string blocked = DataFolder.File("gamedata.json.new");
        Directory.CreateDirectory(blocked);
        SaveSystem.data.countContinue = 0;
        SaveSystem.Save();
        SaveSystem.Load();
        Assert.Equal(0, SaveSystem.data.countContinue);

        Directory.Delete(blocked);
        SaveSystem.Load();
        SaveSystem.data = new SaveData { countContinue = 7 };
        SaveSystem.Load();
        Assert.Equal(0, SaveSystem.data.countContinue);
    }

    /// <summary>His language would be gone after the first battle, and all configuration would be loaded again.</summary>
    [Fact]
    public void ANewPlayerKeepsWhatBelongsToTheDevice()
    {
        DeviceSettings.Language.Value = (int)LocalizationSystem.Language.Polish;
        DeviceSettings.Music.Value = 0;
        ConfigurationCache.Store("enemy", "{}");
        Preferences.SetInt("level_Player", 9);
        DeviceSettings.ForgetPlayer();
        Preferences.Save();
        LocalizationSystem.LoadChoice();
        Assert.Equal((LocalizationSystem.Language.Polish, 0f, 1), (LocalizationSystem.language, DeviceSettings.Music.Value, PlayerDataPrefs.levelPlayer));
        Assert.NotNull(ConfigurationCache.Find("enemy", Protocol_Set.CalculateMD5Hash("{}")));
        LocalizationSystem.language = LocalizationSystem.Language.English;
    }

    [Fact]
    public void SaveKeepsTheRunningBattle()
    {
        SaveSystem.data = new SaveData { playerMode = PlayMode.Trials, exp = 2.5f, trialIndex = new Trial_ID(1000003, 2) };
        SaveSystem.data.skills.Add(new ActiveSkill { id = 1120009, name = "Rocket", listDescription = ["Boom"], currentLevel = 3, listPiercing = [1] });
        SaveSystem.data.unlockSkillFeature.AddNewSkillUnlock([1120005, 1120006]);
        SaveSystem.Save();
        SaveSystem.Load();

        SaveData data = SaveSystem.data;
        Assert.Equal((PlayMode.Trials, 2.5f, 1000003), (data.playerMode, data.exp, data.trialIndex.stage_ID));
        Assert.Equal((1120009, "Boom", 3), (data.skills[0].id, data.skills[0].listDescription[0], data.skills[0].currentLevel));
        Assert.Contains("\"skills\":[{\"id\":1120009,\"name\":\"Rocket\",\"mechanics\":\"\",\"listDescription\":[\"Boom\"],\"powerupType\":0,\"currentLevel\":3}]",
            File.ReadAllText(DataFolder.File("gamedata.json")));
        UnlockNewSkillFeature unlocked = data.unlockSkillFeature;
        Assert.Equal([1120005, 1120006, -1], [unlocked.GetNewSkillUnlock(), unlocked.GetNewSkillUnlock(), unlocked.GetNewSkillUnlock()]);
        unlocked.AddNewSkillUnlock([1120005]);
        Assert.Equal(-1, unlocked.GetNewSkillUnlock());
    }

    [Fact]
    public void ABossOfAnOlderSaveComesBackAsWeakAsHeWas()
    {
        File.WriteAllText(SaveSystem.SavePath, """{"run":{"bossHealth":0.25}}""");
        SaveSystem.Load();
        Assert.Equal([0.25f, 0.25f], SaveSystem.data.run.bossesLeft);
    }

    // ---- the day ----

    [Fact]
    public void DailyFlagsFallWithTheDate()
    {
        var now = new DateTimeOffset(2030, 1, 31, 12, 0, 0, TimeSpan.Zero);
        Clock.UtcNow = () => now;
        try
        {
            int Flags(TimeSpan later)
            {
                now += later;
                new SceneObject("Day").Add<DailyResetPrefs>();
                return Preferences.GetInt(DailyRewardPref.KEY) + Preferences.GetInt(FirstOpen.FIRST_OPEN_STAGE5);
            }
            Flags(TimeSpan.Zero);
            Preferences.SetInt(DailyRewardPref.KEY, 1);
            Preferences.SetInt(FirstOpen.FIRST_OPEN_STAGE5, 1);
            Assert.Equal([2, 1, 1], [Flags(TimeSpan.Zero), Flags(TimeSpan.FromDays(1)), Flags(TimeSpan.FromDays(-3))]);
        }
        finally
        {
            Clock.UtcNow = () => DateTimeOffset.UtcNow;
        }
    }
}
