namespace AshBastion.Game;

/// <summary>A battle was interrupted: go on with it, or give it up.</summary>
public sealed partial class LoadStageProgressPopup : Panel
{
    const string Source = "BrokenOffBattle";

    /// <summary>Seconds that the two answers may take; nothing waits longer for them.</summary>
    static double AnswerTime => 2 * GameRequest.Patience.TotalSeconds;

    public Button continueBtn = null!, cancelBtn = null!;

    Label title = null!, question = null!;
    double paysUntil;
    bool isUnasked;

    /// <summary>What the battle had earned is on its way to the screen.</summary>
    public bool IsPaying => Time.Real < paysUntil;

    /// <summary>The server does not have it, as after one of the two was restored from a backup: whoever went on would win nothing.</summary>
    public static bool IsUnknown => SaveSystem.data is { playerMode: PlayMode.Normal or PlayMode.DailyChallenge, run.session: { Length: > 0 } session }
        && GameDataManager.userEnergyData is { } server && server.gameSessionID != session;

    static TitleScreenController? Lobby => TitleScreenController.instance;

    public override void OnStarted()
    {
        base.OnStarted();
        SaveSystem.Load();
        continueBtn.AddListener(OnContinue);
        cancelBtn.AddListener(GiveUp);
    }

    public override void Show()
    {
        // A victory only has to be told: nobody throws it away.
        bool isWon = SaveSystem.data.run.isWon;
        title.Text = Texts.Of(isWon ? "end_victory" : "dialog_resume_title");
        question.Text = Texts.Of(isWon ? "dialog_won_text" : SaveSystem.data.playerMode == PlayMode.GoldMine ? "surrender_mine" : "dialog_resume_text");
        cancelBtn.Hidden(isWon);
        continueBtn.Element.Place(isWon ? 450 : 255, 560);
        base.Show();
        AudioManager.Instance.PlaySound(SoundName.Popup_Show);
    }

    public void OnContinue()
    {
        var data = GameDataManager.Instance!;
        if (SaveSystem.data.playerMode == PlayMode.Trials && data.trialsResponeData is null)
        {
            // The rules come from the server.
            Transaction.Run(continueBtn, () => Protocol_Set.Protocol_GetTrials_Request(trials =>
            {
                data.trialsResponeData = trials;
                OnContinue();
            }, null));
            return;
        }
        data.playMode = SaveSystem.data.playerMode;
        // Without a skill it had not begun yet: there is nothing to load, and it begins as it would have.
        data.isLoadStageProgress = SaveSystem.data.skills.Count > 0;
        if (!data.isLoadStageProgress)
        {
            NextRun.Restore();
            data.checkPoint = SaveSystem.data.run.startedFrom;
        }
        SelectedMap.HasGoldChest = !data.isLoadStageProgress || SaveSystem.data.run.hasGoldChest;
        SaveSystem.data.countContinue--;
        Runs.Leave();
        Scenes.LoadAsync(SceneNames.For(data.playMode));
    }

    /// <summary>The cancel key asks the button, too. What the battle had earned is paid, as if it had been given up in its own menu.</summary>
    public void GiveUp()
    {
        // On the disk, the report takes the battle's place in one step.
        SaveSystem.data.countContinue = 0;
        SaveSystem.data.countRevival = 1;
        SaveSystem.data.run.isOwed = false;
        paysUntil = SaveSystem.data.playerMode is PlayMode.Normal or PlayMode.DailyChallenge ? Time.Real + AnswerTime : 0;
        Report(SaveSystem.data);
        SaveSystem.Save();
        Hide();
    }

    /// <summary>Another battle begins before the player was asked about this one. After it he sees what this one had earned.</summary>
    public void GiveUpUnasked()
    {
        isUnasked = true;
        GiveUp();
    }

    void Report(SaveData save)
    {
        const int Lost = 0, Won = 1;
        var run = save.run;
        string session = run.session.Length > 0 ? run.session : GameDataManager.userEnergyData?.gameSessionID ?? "";
        var facts = RunFacts.Now;
        RunFacts.Now = new SavedFacts(save);
        switch (save.playerMode)
        {
            case PlayMode.Normal:
                Protocol_Set.Protocol_EndMainStage_Request(Lost, run.floor, save.enemyKilled, run.elites, [run.bombs, run.magnets, run.hearts], save.gold, session, ShowEarned);
                break;
            case PlayMode.DailyChallenge:
                // Its day can have ended before the victory was told.
                Protocol_Set.Protocol_EndDailyChallenge_Request(run.isWon ? Won : Lost, run.dailyTime, save.enemyKilled, save.gold, session, ShowEarned);
                break;
        }
        RunFacts.Now = facts;
    }

    void ShowEarned(EndGamePlayDataResponse reply) => Protocol_Set.Protocol_GetProfile_Request(GameDataManager.LoginData.token, player =>
    {
        GameDataManager.Instance!.TakeNews(player);
        Lobby.OrNone()?.OnCheckNotification();      // it has fed the piggy bank, too
        if (SaveSystem.data.playerMode == PlayMode.DailyChallenge)
        {
            Lobby.OrNone()?.mainGameUI.OrNone()?.OnLoadDailyChallenge();        // it may have earned a chest
        }
        if (reply.data?.listItemReward is { Count: > 0 } rewards)
        {
            if (isUnasked)
            {
                TitleScreenController.ShowLater(rewards, Source);       // now they would flash up behind the loading picture
            }
            else
            {
                Lobby.OrNone()?.showRewardItemsPanel.OrNone()?.SetData(rewards, Source);
            }
        }
        paysUntil = 0;
    }, () => paysUntil = 0);

    /// <summary>The battle as the save holds it.</summary>
    sealed class SavedFacts(SaveData save) : RunFacts
    {
        public override bool IsRunning => true;
        public override MilestoneCheckPoint StartedFrom => save.run.startedFrom;
        public override int Level => save.playerLevel;
        public override float Experience => save.exp;
        public override float HitPoints => save.currentHP_inGame;
        public override float Time => save.run.time;
        public override int BossesKilled => save.run.bosses;
        public override int Designs => save.run.designs;
        public override int Equipments => save.run.equipments;
        public override int Gadgets => save.run.gadgets;
        public override int EquipmentsByTalent => save.countDropEqpt_inGame;
        public override List<SkillData> Skills => save.skills;
    }
}
