namespace AshBastion.Game;

/// <summary>A long chain of tasks, one at a time. Each has a boss to look at.</summary>
public sealed partial class MainQuestPopup : Panel
{
    /// <summary>These are done or not done; how far they are says nothing.</summary>
    static readonly List<int> _specialCondition = [0, 46, 21, 1, 48, 28, 50, 52, 53, 62, 64, 68, 70, 71, 73, 74, 75, 77, 79, 80];

    public FigureRenderer _animAvatar = null!;
    public BasicItem _reward = null!;
    public Label _tmpDescription = null!, _tmpFillValue = null!;
    public Image _imgFillProgress = null!;
    public Button btnGoTo = null!, btnClaim = null!;

    /// <summary>The strip on the home screen.</summary>
    public MissionDescription strip = null!;

    int _indexQuest = -1;
    int shownBoss;

    /// <summary>The boss of the claimed quest lies there until its reward is put away. Only then the next one comes.</summary>
    bool isFallen;

    const float Fall = 0.4f;        // seconds

    static TitleScreenController Lobby => TitleScreenController.instance!;

    public TaskData? CurrentQuest { get; private set; }

    public override void OnStarted()
    {
        base.OnStarted();
        btnGoTo.AddListener(GoToMission);
        btnClaim.AddListener(Claim);
    }

    /// <summary>The first quest that is not claimed. Without one the strip is gone.</summary>
    public void TrySetCurrentQuest()
    {
        var chain = Goals.TasksOf(Goals.Of(EventType.MainQuest));
        _indexQuest = chain.FindIndex(static quest => quest.status != TaskStatus.Claimed);
        CurrentQuest = _indexQuest < 0 ? null : chain[_indexQuest];
        if (CurrentQuest is { } quest)
        {
            ShowAsOneStep(quest);
            strip.UpdateData(quest);
            gamepadDefaultSelectable = quest.status == TaskStatus.Completed ? btnClaim : btnGoTo;
        }
        else if (chain.Count > 0)
        {
            Log.Once("warning", "Not found any quest to continue");
        }
        strip.Object.SetActive(CurrentQuest is not null && Lobby.mainGameUI.OrNone()?.DailyChallengePanel.OrNone() is not { Object.ActiveInHierarchy: true });
        if (!Object.ActiveInHierarchy || isFallen)
        {
            return;
        }
        if (CurrentQuest is null)
        {
            Hide();
        }
        else
        {
            LoadUI();
        }
    }

    static void ShowAsOneStep(TaskData quest)
    {
        var condition = quest.conditions[0];
        if (_specialCondition.Contains((int)condition.conditionType))
        {
            (condition.conditionValue, condition.currentValue) = (1, quest.status is TaskStatus.Completed or TaskStatus.Claimed ? 1 : 0);
        }
    }

    public override void Show()
    {
        if (CurrentQuest is null)
        {
            return;
        }
        base.Show();
        AudioManager.Instance.PlaySound(SoundName.Popup_Show);
        (shownBoss, isFallen) = (0, false);
        LoadUI();
        if (GameDataManager.bossTaskConfigList is [var first, ..])
        {
            Log.Trace($"Task boss: {first.boss_id}");
        }
    }

    public override void FrameTick()
    {
        if (isFallen && interactable && !RewardIcons.AreShown)
        {
            (shownBoss, isFallen) = (0, false);
            TrySetCurrentQuest();
        }
    }

    void LoadUI()
    {
        if (CurrentQuest is not { } quest)
        {
            return;
        }
        var condition = quest.conditions[0];
        bool isDone = quest.status == TaskStatus.Completed;
        _tmpDescription.Text = Texts.Say(quest.taskName);
        _tmpFillValue.Text = Goals.Progress(condition);
        _imgFillProgress.FillAmount = Goals.Share(condition);
        btnClaim.Object.SetActive(isDone);
        btnGoTo.Object.SetActive(!isDone);
        _reward.SetData(quest.rewards[0]);
        _reward.ActiveShowInforReward(quest.rewards[0]);
        light.Colour(RewardIcons.LightOf(_reward), 0.7f);
        LoadAvatarBoss();
    }

    /// <summary>A boss without a picture leaves the last one standing.</summary>
    void LoadAvatarBoss()
    {
        int boss = GameDataManager.bossTaskConfigList?.Find(row => row.task_index == _indexQuest)?.boss_id ?? 0;
        if (boss == shownBoss || ArtLibrary.Find($"figures/bosses/{boss}") is not { } picture)
        {
            return;
        }
        shownBoss = boss;
        _animAvatar.Sprite = picture;
        _animAvatar.Play("Idle");
        Stomp();
    }

    public void GoToMission()
    {
        var type = CurrentQuest!.conditions[0].conditionType;
        Hide();
        GoToComponent.GoTo(type);
    }

    public void Claim()
    {
        Lobby.uiTutorial.OrNone()?.Hide();
        if (Goals.Of(EventType.MainQuest) is { } e && CurrentQuest is { } quest)
        {
            // Designs for any slot come as several kinds: they are shown as they were promised.
            Goals.Claim(btnClaim, Goals.KeyOf(e, quest), rewards => FallOver(rewards is [var one] ? one : quest.rewards[0]));
        }
        else
        {
            Log.Warning("Current quest invalid!");
        }
    }

    void FallOver(BaseRewardData reward)
    {
        isFallen = true;
        GoDeaf();
        _animAvatar.Play("Death");
        Tweens.Call(Fall, () =>
        {
            interactable = Object.ActiveInHierarchy;
            Lobby.showRewardItemsPanel!.SetData(reward, "Main Quest");
        }).SetUnscaled();
    }
}

/// <summary>The quest's strip on the home screen.</summary>
public sealed class MissionDescription : Component
{
    public Label _tmpDescription = null!, _tmpFillValue = null!, amount = null!;
    public Image _imgNoti = null!, _imgProgress = null!, _imgComplete = null!;

    /// <summary>The quest's sign: one that rests, and one that swings while the reward waits.</summary>
    public Image _imgIconNoAnim = null!, _imgIconAnim = null!;

    public BasicItem icon = null!;
    public Button _btn = null!;

    public override void OnStarted() => _btn.AddListener(ShowMainQuestPopup);

    void ShowMainQuestPopup()
    {
        TitleScreenController.instance!.mainQuestPopup!.Show();
        PellowTracking.Track_Client_Enter_Meta("main_quest", "lobby_button");
    }

    public void UpdateData(TaskData quest)
    {
        var condition = quest.conditions[0];
        bool isDone = quest.status == TaskStatus.Completed;
        _tmpDescription.Text = Texts.Say(quest.taskName);
        _tmpFillValue.Text = Goals.Progress(condition);
        _imgProgress.FillAmount = Goals.Share(condition);
        _imgNoti.Object.SetActive(isDone);
        _imgComplete.Object.SetActive(isDone);
        _imgIconAnim.Object.SetActive(isDone);
        _imgIconNoAnim.Object.SetActive(!isDone);
        var reward = quest.rewards[0];
        amount.Text = "x" + UtilityGame.ConvertKMT(reward.value);
        icon.SetData(reward);
    }

    public static MissionDescription Build(EngineObject parent, float x, float y, float w)
    {
        var button = parent.Button("ui/common/pill", x, y, w, 98);
        button.Object.Name = "Quest";
        var glow = button.Image("ui/events/task-row-ready", w / 2, 49, w, 104);
        glow.BorderScale = 0.6f;
        float bar = w - 330;
        var strip = new MissionDescription
        {
            _btn = button,
            _imgComplete = glow.Hidden(),
            _imgIconNoAnim = button.Image("ui/home/main-quest", 58, 47, 74, 74),
            _imgIconAnim = button.Image("ui/home/main-quest", 58, 47, 74, 74),
            _tmpDescription = button.Title("", 108 + bar / 2, 28, bar - 8, 30).Left(),
            _imgProgress = button.Bar("hp", 108 + bar / 2, 66, bar, 38),
            icon = button.RewardIcon(w - 176, 50, 104),
            amount = button.Title("", w - 82, 46, 112, 36),
            _imgNoti = button.Badge(w - 12, 10, 54),
        };
        strip._imgIconAnim.Object.Add(new Swaying { degrees = 10 });
        strip.icon._button.Enabled = false;
        strip._tmpFillValue = button.Title("", 108 + bar / 2, 65, bar - 40, 24);
        return button.Object.Add(strip);
    }
}
