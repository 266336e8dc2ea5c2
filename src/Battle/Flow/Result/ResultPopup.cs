using System.Collections;

namespace AshBastion.Game;

/// <summary>What both result screens do: come in piece by piece, show rewards, and raise them for a video.</summary>
public abstract class ResultPopup : UITweener
{
    const float Step = 0.25f;               // seconds a piece takes to come in
    const float SlideFrom = 300;            // canvas units
    const string BonusVideo = "X2_REWARD_END_STAGE";

    public Button archivementBtn = null!, confirmBtn = null!, x2RewardBtn = null!, noThanksBtn = null!, smcBtn = null!, piggyBtn = null!;
    public SceneObject smcPopup = null!, mainPanel = null!, trialPanel = null!;
    public PiggyBankEndMainStage _piggyBankEndMainStage = null!;
    public Label chapterTxt = null!, numberEnemyKilledTxt = null!, timeTxt = null!, bestTimeRecordTxt = null!;

    /// <summary>Of the daily challenge: the one that was earned, or what is still missing for the next.</summary>
    public Label chest = null!;

    /// <summary>The box of what was reached, and its last line.</summary>
    public Element facts = null!, numbers = null!;

    /// <summary>Holds what the battle brought, in a wide window.</summary>
    public Element frame = null!, rewards = null!;

    /// <summary>Stands where the rewards are, when there are none.</summary>
    public Label tip = null!;

    public Label chapterTrialText = null!, numberEnemyKilledText = null!;

    /// <summary>The names of a trial's rules.</summary>
    public Label rules = null!;

    public Image iconTrial = null!;
    public List<BasicItem> _items = [];

    /// <summary>The bonus bands; the first child is the arrow over them.</summary>
    public SceneObject randomReward = null!;

    readonly BonusReward bonusReward = new() { md5 = "", item_list = [] };
    /// <summary>The server has answered.</summary>
    public bool IsReported => bonusReward.md5.Length > 0;

    /// <summary>Names the reward that a film raises.</summary>
    public string RewardId => bonusReward.md5;

    Tween? tweenArrow;

    protected static GameController Game => GameController.instance!;
    protected static GameTimer Clock => GameTimer.SharedInstance!;
    protected static PlayMode Mode => GameDataManager.Instance!.playMode;
    static GameSegmentABTestSetting Flags => GameDataManager.GameSegmentSetting;

    static bool OffersBonus => Mode == PlayMode.Normal && (Flags.X2Reward || Flags.XRandomReward)
        && GameDataManager.LoginData.tutorialStep >= TutorialStep.TargetEvolveTab;

    public override void OnCreated()
    {
        mainPanel.LocalScale = trialPanel.LocalScale = Vector3.Zero;
        foreach (var piece in mainPanel.Children.Concat(trialPanel.Children))
        {
            piece.LocalScale = Vector3.Zero;
        }
        archivementBtn.Object.LocalScale = Vector3.Zero;
        confirmBtn.Object.LocalScale = x2RewardBtn.Object.LocalScale = noThanksBtn.Object.LocalScale = randomReward.LocalScale = smcPopup.LocalScale = piggyBtn.Object.LocalScale = Vector3.Zero;
        archivementBtn.AddListener(() => Game.totalDamagePopup.Show());
        x2RewardBtn.AddListener(OnBonus);
        smcBtn.AddListener(() => Game.superMonthlyCardPopup.OrNone()?.Show());
        ChooseBonus();
        AfterFit.Add(Object, () => FitFrame(isTall, 0));
    }

    bool isTall;
    Tween growth;

    void ChooseBonus()
    {
        bool arrow = OffersBonus && !Flags.X2Reward;
        confirmBtn.Object.SetActive(!OffersBonus);
        x2RewardBtn.Object.SetActive(OffersBonus);
        noThanksBtn.Object.SetActive(OffersBonus);
        Object.Get<Panel>()!.gamepadDefaultSelectable = OffersBonus ? noThanksBtn : confirmBtn;
        randomReward.SetActive(arrow);
        bonusReward.bonus_value = OffersBonus && Flags.X2Reward ? 2 : 0;
        if (arrow)
        {
            tweenArrow = Tweens.MoveLocalX(randomReward.Children[0], 385, 2.5f).SetEase(Ease.Linear).SetUnscaled().SetLoops(-1, backAndForth: true);
        }
    }

    /// <summary>The nearer to the middle the arrow stands, the more.</summary>
    public static float BonusAt(float x) => MathF.Abs(x) switch
    {
        > 230 => 1.3f,
        > 75 => 2,
        _ => 2.5f,
    };

    void OnBonus()
    {
        if (tweenArrow is { } arrow)
        {
            arrow.Cancel();
            bonusReward.bonus_value = BonusAt(randomReward.Children[0].LocalPosition.X);
        }
        if (bonusReward.bonus_value == 0)
        {
            return;
        }
        Transaction.ForFilm(x2RewardBtn, BonusVideo, () => Protocol_Set.Protocol_PostEndMainStageBonus_Request(bonusReward, reply =>
        {
            if (!this.Alive())
            {
                return;
            }
            Input.Ignore(Panel.Surprise);       // the way on comes where the film was asked for: who clicks on would leave what it has brought unseen
            EndBonus();
            ShowRewardUI(reply);
        }, null));
    }

    void EndBonus()
    {
        confirmBtn.Object.SetActive(true);      // it has grown in, or still will
        x2RewardBtn.Object.SetActive(false);
        noThanksBtn.Object.SetActive(false);
        Object.Get<Panel>()!.gamepadDefaultSelectable = confirmBtn;
        randomReward.SetActive(false);
    }

    // ---- what it says ----

    protected void ShowRun()
    {
        bool trial = Mode == PlayMode.Trials;
        mainPanel.SetActive(!trial);
        trialPanel.SetActive(trial);
        int order = RunReport.NumericalOrder(RunReport.StageId), kills = MapInitializer.instance!.enemyKilled;
        chapterTxt.Text = Mode switch
        {
            PlayMode.DailyChallenge => Texts.Say("Daily Challenge"),
            PlayMode.GoldMine => "",
            _ => Texts.Of("label_chapter") + " " + order,
        };
        numberEnemyKilledTxt.Text = numberEnemyKilledText.Text = Kit.Number(kills);
        timeTxt.Text = Clock.TimeToString();
        chapterTrialText.Text = Texts.Of("label_chapter") + " " + order;
        bestTimeRecordTxt.Object.Parent!.SetActive(Mode == PlayMode.DailyChallenge);
        chest.Object.SetActive(Mode == PlayMode.DailyChallenge);
        if (Mode == PlayMode.DailyChallenge)
        {
            float lasted = Clock.dailyChallengeTimer, best = GameDataManager.dailyChallengeData?.time_survived ?? 0;
            bestTimeRecordTxt.Text = SaveSystem.data.dailychallengeCleared.Contains(GameDataManager.dailyChallengeData?.stage_id ?? 0)
                ? Texts.Of("label_cleared") : Clock.TimeToString(Math.Max(lasted, best));
            chest.Text = ChestText(GameDataManager.dailyChallengeData?.milestone_chest ?? [], this is VictoryPopup ? float.MaxValue : lasted, best);
        }
        if (trial)
        {
            rules.Text = string.Join(" · ", TrialNow?.difficultDatas.Select(rule => Texts.Of($"trial_{rule.difficultType.ToString().ToLowerInvariant()}_name")) ?? []);
            iconTrial.Sprite = ArtLibrary.Find($"IconBossTrial/{GameDataManager.Instance!.trialsRequestData?.difficultyLevel}");
        }
        smcPopup.SetActive(GameController.isShowSMC());
        FitFrame(isTall: false, 0);
        foreach (var cell in _items)
        {
            cell.Object.SetActive(false);
        }
    }

    string ChestText(List<MilestoneChest> chests, float lasted, float best) =>
        chests.FindLast(chest => chest.milestone <= lasted && chest.milestone > best) is { } won ? Texts.Say($"Chest earned: {Clock.TimeToString(won.milestone)}")
            : chests.Find(chest => chest.milestone > Math.Max(lasted, best)) is { } next ? Texts.Say($"Next chest: {Clock.TimeToString(next.milestone)}") : "";

    /// <summary>The trial that was fought.</summary>
    static TrialsStageData? TrialNow => GameDataManager.Instance! is { trialsRequestData: { } now, trialsResponeData.data.trialsChapterDatas: { } chapters }
        ? chapters.Find(chapter => chapter.stageId == now.stageId)?.trialsStageDatas.Find(trial => trial.difficultyLevel == now.difficultyLevel) : null;

    public void ShowRewardUI(EndGamePlayDataResponse response)
    {
        if (!this.Alive() || response.data is not { } data)
        {
            return; // the player has left
        }
        bonusReward.md5 = data.md5;
        bonusReward.item_list = data.listItemReward ?? [];
        x2RewardBtn.Interactable = true;        // it has waited, where the answer came late
        if (bonusReward.item_list.Count == 0 && x2RewardBtn.Object.ActiveSelf)
        {
            EndBonus();     // a film for more of nothing
        }
        ShowCells(bonusReward.item_list);
    }

    /// <summary>All that the gold mine gives is what was picked up.</summary>
    protected void ShowGoldReward()
    {
        if (this.Alive())
        {
            ShowCells([new BaseRewardData { type = ResourceType.Gold, value = Game.playerGold.Gold }]);
        }
    }

    const int Columns = 5;

    /// <summary>In a wide window all stands in one frame, as high as its rows of rewards need.</summary>
    void FitFrame(bool isTall, float seconds)
    {
        this.isTall = isTall;
        if (Mode == PlayMode.GoldMine)
        {
            facts.Height = 110;     // there is nothing else to say
            numbers.Place(450, 55);
        }
        mainPanel.LocalPosition = new Vector3(0, randomReward.ActiveSelf && !Canvas.IsWide ? 100 : 0, 0);   // the arrow runs below the rewards
        growth.Cancel();        // the window was resized meanwhile
        growth = Tweens.Value(frame.Object, (1080 - frame.Height) / 2, isTall ? 0 : 100, seconds, shift =>
        {
            if (!Canvas.IsWide)
            {
                return; // from the beginning, or pulled narrow meanwhile
            }
            frame.Height = 1080 - 2 * shift;
            Move(chapterTxt, 1816, 250 + shift);
            Move(facts, 1816, 407 + shift);
            Move(rewards, 1816, 768 + shift);
            Move(archivementBtn, 1412, 1108 - shift);
            Move(confirmBtn, 1900, 1114 - shift);
            Move(x2RewardBtn, 1900, 1114 - shift);
            Move(noThanksBtn, 1816, 1340 - shift);
        }).SetUnscaled();

        static void Move(Component block, float x, float y) => block.Get<Element>()!.Place(x, y);
    }

    void ShowCells(List<BaseRewardData> rewards)
    {
        int count = Math.Min(rewards.Count, _items.Count);
        FitFrame(count > Columns, 0.2f);
        if (count == 0)
        {
            tip.Text = TrickTipData.instance.GetTip();
            return;
        }
        int columns = Math.Max(Columns, (count + 1) / 2);      // never a third row: the way on stands there
        float size = (float)Columns / columns;
        for (int i = 0; i < _items.Count; i++)
        {
            bool used = i < rewards.Count;
            _items[i].Object.SetActive(used);
            if (used)
            {
                _items[i].SetData(rewards[i], true, null, i, TaskStatus.None, false);
                var cell = _items[i].Object;
                int inRow = Math.Min(columns, count - i / columns * columns);
                cell.Get<Element>()!.Place(480 + 192 * size * (i % columns - (inRow - 1) / 2f), 96 + 200 * (i / columns));
                cell.LocalScale = Vector3.Zero;
            }
        }
        StartRoutine(PopIn(count, size));
    }

    /// <summary>Once their piece has come in: the server answers sooner.</summary>
    IEnumerator PopIn(int count, float size)
    {
        while (rewards.Object.LocalScale.X < 0.9f)
        {
            yield return null;
        }
        AudioManager.Instance.PlaySound(SoundName.Show_Reward);
        for (int i = 0; i < count; i++)
        {
            Tweens.Scale(_items[i].Object, size, 0.25f).SetDelay(0.08f * i).SetEase(Ease.OutBack).SetUnscaled();
        }
    }

    // ---- how it comes in ----

    protected void PlayAnim()
    {
        var target = Mode == PlayMode.Trials ? trialPanel : mainPanel;
        var all = Tweens.Sequence(Object).SetUnscaled();
        all.Append(Tweens.Scale(target, 1, Step));
        foreach (var piece in target.Children)
        {
            all.Append(Tweens.Scale(piece, 1, Step).SetEase(Ease.OutBack));
        }
        if (OffersBonus)
        {
            OfferBonus();
        }
        if (PiggyBankEndMainStage.IsDue)
        {
            all.Append(_piggyBankEndMainStage.PlayAnim()).AppendCallback(() => OfferMore(0.6f));
        }
        else
        {
            OfferMore(2.4f);
        }
        all.Append(Tweens.Scale(confirmBtn.Object, 1, Step).SetEase(Ease.OutBack).OnComplete(() => OfferWayOn(confirmBtn)));
        var damage = archivementBtn.Object;
        if (Canvas.IsWide)
        {
            all.Append(Tweens.Scale(damage, 1, Step).SetEase(Ease.OutBack));
        }
        else
        {
            var home = damage.LocalPosition;
            damage.LocalScale = Vector3.One;
            damage.LocalPosition -= new Vector3(SlideFrom, 0, 0);
            all.Append(Tweens.Value(damage, SlideFrom, 0, Step, left =>
            {
                // A window that was pulled wide meanwhile has put it into its frame.
                if (!Canvas.IsWide)
                {
                    damage.LocalPosition = home - new Vector3(left, 0, 0);
                }
            }).SetEase(Ease.OutQuad));
        }
    }

    /// <summary>What a film raises, and the way past it. Neither waits for the piggy bank. Alone the film cannot be chosen: Enter and A press what there is.</summary>
    void OfferBonus()
    {
        Tweens.Scale(randomReward, 1, Step).SetDelay(1.8f).SetUnscaled();
        Tweens.Scale(x2RewardBtn.Object, 1, Step).SetDelay(2).SetEase(Ease.OutBack).SetUnscaled().OnStart(x2RewardBtn.SetBusy);
        Tweens.Scale(noThanksBtn.Object, 1, Step).SetDelay(2.2f).SetUnscaled().OnStart(() => x2RewardBtn.Interactable = IsReported).OnComplete(() => OfferWayOn(noThanksBtn));
    }

    /// <summary>What money buys. Last: a hand on the keys would find the card or the piggy bank before the way on.</summary>
    void OfferMore(float after)
    {
        Tweens.Scale(smcPopup, 1, Step).SetDelay(after).SetUnscaled();
        Tweens.Scale(piggyBtn.Object, 1, Step).SetDelay(after).SetUnscaled();
    }

    /// <summary>Whoever pressed a key before may stand on one of the rewards. The way that is not offered moves nobody.</summary>
    void OfferWayOn(Button way)
    {
        var panel = Object.Get<Panel>()!;
        if (Focus.IsShown && way.Object.ActiveInHierarchy && ReferenceEquals(panel.gamepadDefaultSelectable, way))
        {
            panel.SelectDefault();
        }
    }

    public override void Hide() { }

    public override void SetOff() { }
}

/// <summary>The run is lost.</summary>
public sealed class DefeatPopup : ResultPopup
{
    const string SecondsSurvived = "TIME_END_STAGE";

    public Label textFloorProgress = null!, timeTrailText = null!;
    public SceneObject newRecord = null!;

    /// <summary>Stands in place of the record where a chapter has checkpoints.</summary>
    public CheckPointBar checkpointProgressHolder = null!;

    public override void Show()
    {
        var progress = GameDataManager.LoginData.dataStage;
        int floor = RunReport.FloorReached, stage = RunReport.StageId;
        if (stage > ChapterId.First && Mode == PlayMode.Normal)
        {
            Preferences.SetInt(SecondsSurvived, (int)Clock.timer);
        }
        SaveSystem.data.bestTime = Math.Max(SaveSystem.data.bestTime, Clock.timer);

        ShowRun();
        bool newest = stage == progress.idStageCurrent && !progress.endStage;
        newRecord.SetActive(Mode == PlayMode.Normal && newest && progress.timeSurvived < floor);
        textFloorProgress.Text = Texts.Of("label_stage") + " " + Rooms.Of(floor, SelectedMap.Stage!.GetTotalFloor());
        textFloorProgress.Object.SetActive(Mode == PlayMode.Normal);
        timeTrailText.Text = Clock.TimeToString();
        if (Mode == PlayMode.Normal)
        {
            bestTimeRecordTxt.Text = newest ? Rooms.Of(Math.Max((int)progress!.timeSurvived, floor), SelectedMap.Stage!.GetTotalFloor()) : Texts.Of("label_cleared");
            bestTimeRecordTxt.Object.Parent!.SetActive(true);
        }
        bool hasCheckPoints = Mode == PlayMode.Normal && GameDataManager.GameSegmentSetting.CheckPointChapter;
        checkpointProgressHolder.Object.SetActive(hasCheckPoints);
        if (hasCheckPoints)
        {
            newRecord.SetActive(false);
            textFloorProgress.Object.SetActive(false);
            bestTimeRecordTxt.Object.Parent!.SetActive(false);
            chapterTxt.Text = "";       // the way tells it all
            timeTxt.Object.Parent!.SetActive(false);
            numbers.Place(450 + 128, 176);
            checkpointProgressHolder.ShowWay(SelectedMap.Stage!, floor);
        }
        PlayAnim();

        PellowTracking.Track_Client_Reachability_Funnel_FTUE(FUNNEL_DEFAULT_STEP.GAME_FINISH);
        AnalyticsTracking.Track_Stage_End(SelectedMap.Stage!, "lose", SkillGenerator.Instance!.skillSelecteds);      // it also unlocks skills
        GameDataManager.Instance!.isDefeat = StateStatus.Defeat;
        // On the disk, the report takes the battle's place in one step.
        RunSnapshot.End();
        RunReport.Defeat(Mode, ShowRewardUI, ShowGoldReward);
        SaveSystem.Save();
    }

}

/// <summary>The stage is won.</summary>
public sealed class VictoryPopup : ResultPopup
{
    public Label mapName = null!;

    public override void Show()
    {
        PellowTracking.Track_Client_Reachability_Funnel_FTUE(FUNNEL_DEFAULT_STEP.GAME_FINISH);
        AnalyticsTracking.Track_Stage_End(SelectedMap.Stage!, "won", SkillGenerator.Instance!.skillSelecteds);      // it also unlocks skills
        int stage = RunReport.StageId;
        bool newest = stage == GameDataManager.LoginData.dataStage.idStageCurrent;
        Preferences.SetInt(PlayerDataPrefs.NewStage, newest ? stage + 1 : -1);
        if (newest)
        {
            CampaignFacts.Note(CRMTriggerConditionEnum.STAGE_REACH, stage + 1);
        }
        var save = SaveSystem.data;
        if (Mode == PlayMode.DailyChallenge && GameDataManager.dailyChallengeData is { } today && !save.dailychallengeCleared.Contains(today.stage_id))
        {
            save.dailychallengeCleared.Add(today.stage_id);
        }

        ShowRun();
        mapName.Text = Mode == PlayMode.Normal ? Texts.Of($"map_{stage}_name") : "";
        PlayAnim();
        RunSnapshot.End();
        RunReport.Victory(Mode, ShowRewardUI, ShowGoldReward);
        SaveSystem.Save();
    }
}
