namespace AshBastion.Game;

/// <summary>Every chapter that the player has reached, again under harder rules. The server knows which trials are open, won and paid.</summary>
public sealed partial class TrialsPanel : Panel
{
    Cells<TrialsChapterItem> _chapterItems = null!;

    public override void OnStarted()
    {
        base.OnStarted();
        if (GameDataManager.Instance!.trialsResponeData is null)
        {
            Protocol_Set.Protocol_GetTrials_Request(trials => GameDataManager.Instance!.trialsResponeData = trials, null);
        }
    }

    public override void Show()
    {
        bool isAgain = Object.ActiveInHierarchy;
        base.Show();
        if (isAgain)
        {
            return;
        }
        PellowTracking.Track_Client_Enter_Meta("trials", "lobby_button");
        if (GameDataManager.Instance!.trialsResponeData is { data: not null } known)
        {
            OnLoadData(known);
            ScrollToNext();
        }
        Transaction.ForScreen(() => Protocol_Set.Protocol_GetTrials_Request(trials =>
        {
            var shown = Next;
            OnLoadData(trials);
            if (Next != shown)      // a trial was just won, or nothing was known
            {
                ScrollToNext();
            }
        }, null));
    }

    public void OnLoadData(TrialsDataResponse response)
    {
        GameDataManager.Instance!.trialsResponeData = response;
        var chapters = response.data.trialsChapterDatas;
        int reached = chapters.FindAll(chapter => chapter.stageId <= GameDataManager.LoginData.dataStage.idStageCurrent).Count;
        // Behind the last one stands what opens the next.
        _chapterItems.Fill(chapters.Take(reached + 1).ToList(), (row, chapter, i) =>
        {
            if (i < reached)
            {
                row.SetData(chapter);
            }
            else
            {
                row.SetNextStageTrialData(i);       // a chapter's trials open with the chapter
            }
        });
    }
}

/// <summary>A chapter with its difficulties.</summary>
public sealed partial class TrialsChapterItem : Component
{
    public Label chapterName = null!, nextText = null!;
    public List<TrialsStageItem> _items = [];
    public SceneObject nextStageTrialBlock = null!, chapterBlock = null!;

    public void SetData(TrialsChapterData data)
    {
        SetLocked(false);
        chapterName.Text = $"{data.stageId - ChapterId.First + 1}. {Texts.Say(data.chapterName)}";
        for (int i = 0; i < _items.Count; i++)
        {
            _items[i].Hidden(i >= data.trialsStageDatas.Count);
            if (i < data.trialsStageDatas.Count)
            {
                _items[i].SetData(data.trialsStageDatas[i], data);
            }
        }
    }

    public void SetNextStageTrialData(int chapter)
    {
        SetLocked(true);
        nextText.Text = Texts.Say($"Clear chapter {chapter} to unlock");
    }
}

/// <summary>One difficulty of a chapter.</summary>
public sealed partial class TrialsStageItem : Component
{
    public Button _button = null!;

    TaskStatus _status;
    TrialsChapterData? _chapterData;
    TrialsStageData? _data;

    static TitleScreenController Lobby => TitleScreenController.instance!;

    public TaskStatus Status
    {
        get => _status;
        set
        {
            _status = value;
            Draw(value);
        }
    }

    public override void OnStarted() => _button.AddListener(OnShowPopup);

    public void SetData(TrialsStageData data, TrialsChapterData chapterData)
    {
        (_data, _chapterData) = (data, chapterData);
        DrawPicture(chapterData.stageId, data.difficultyLevel);
        Status = data.status;
    }

    public void OnShowPopup()
    {
        if (_data is not { } trial || _chapterData is not { } chapter)
        {
            return;
        }
        var request = new TrialsRequestData(chapter.stageId, (int)trial.status, trial.difficultyLevel);
        switch (trial.status)
        {
            case TaskStatus.Completed:
                Transaction.Run(_button, () => Protocol_Set.Protocol_ClaimTrials_Request(request, OnClaimSuccess), Reload);
                break;
            case TaskStatus.None:
                Shake();
                Lobby.OnShowNotifiDialog("Clear previous difficulty to unlock");
                break;
            default:
                GameDataManager.Instance!.trialsRequestData = request;
                Lobby.trialsInfoPopup.OrNone()?.SetData(trial, chapter);
                break;
        }
    }

    public void OnClaimSuccess(TrialsDataResponse response)
    {
        Lobby.Receive(response.data.user, response.data.claimRewards, "TrialReward");
        Lobby.bottomTabGroup.UpdateNotificationEvolveBottom();
        // The answer holds all trials as they stand now.
        Lobby.trialsPanel.OrNone()?.OnLoadData(response);
        Stamp();
    }

    /// <summary>It was claimed elsewhere.</summary>
    static void Reload() => Protocol_Set.Protocol_GetTrials_Request(trials => Lobby.trialsPanel.OrNone()?.OnLoadData(trials), () => { });
}

/// <summary>What a trial does to the player, what it pays, and the way in.</summary>
public sealed partial class TrialsInfoPopup : Panel
{
    public Button startBtn = null!;
    public Label chapterName = null!;

    TrialsStageData? _data;
    TrialsChapterData? _chapterData;

    public override void OnStarted()
    {
        base.OnStarted();
        startBtn.AddListener(OnPlayTrial);
    }

    public void SetData(TrialsStageData data, TrialsChapterData chapterData)
    {
        (_data, _chapterData) = (data, chapterData);
        chapterName.Text = Texts.Say(chapterData.chapterName);
        Draw(data);
        Show();
        AudioManager.Instance.PlaySound(SoundName.Popup_Show);
    }

    /// <summary>What the lobby before this one was showing.</summary>
    public void GoOn(TrialsInfoPopup left) => SetData(left._data!, left._chapterData!);

    /// <summary>Costs nothing and asks nobody: the report at its end decides.</summary>
    public void OnPlayTrial()
    {
        if (_data is not { } trial || _chapterData is not { } chapter)
        {
            return;
        }
        startBtn.SetBusy();
        SaveSystem.data.trialIndex = new Trial_ID(chapter.stageId, trial.difficultyLevel);
        NextRun.SetTrial(chapter.stageId, trial.difficultyLevel, trial.difficultDatas ?? []);
        Runs.Enter(PlayMode.Trials);
    }
}
