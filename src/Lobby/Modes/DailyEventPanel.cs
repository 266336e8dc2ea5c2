namespace AshBastion.Game;

/// <summary>The event of the day: the gold mine, with a few runs that pay nothing but gold.</summary>
public sealed partial class DailyEventPanel : Panel
{
    const int Day = 86400;

    public GoldMineUI goldMineUI = null!;
    public Label timeDailyEventText = null!;

    Countdown countdown = null!;

    /// <summary>Unix seconds of the server.</summary>
    int end;

    public override void Show()
    {
        base.Show();
        AudioManager.Instance.PlaySound(SoundName.Popup_Show);
        Init();
    }

    /// <summary>The server has counted anew.</summary>
    public void OnLoadData(GoldMineData data)
    {
        GameDataManager.goldMineData = data;
        end = ServerTime.Now + data.timeEndDailyEvent;
        if (Object.ActiveInHierarchy)
        {
            Init();
        }
    }

    public void Init()
    {
        if (GameDataManager.goldMineData is null)
        {
            Log.Error("Daily Event Data Not Found");
            Transaction.ForScreen(() => Protocol_Set.Protocol_GoldMine_Request(reply => OnLoadData(reply.data)));
            return;
        }
        goldMineUI.Init();
        TimeEndDailyEvent(end);
    }

    /// <summary>At its end the next day's event begins. The lobby asks for its runs.</summary>
    void TimeEndDailyEvent(int until) => countdown.Run(until, () => TimeEndDailyEvent(until + Day));
}

/// <summary>The runs left in the gold mine, and the way in.</summary>
public sealed class GoldMineUI : Component
{
    public Label challengesLeftText = null!, notiText = null!;
    public Button playGoldMineBtn = null!;
    public SceneObject notiPlayGoldMine = null!;

    static int Left => GameDataManager.goldMineData?.playRemain ?? 0;

    public override void OnStarted() => playGoldMineBtn.onClick.Add(PlayGoldMine);      // the start has a sound of its own

    public void Init()
    {
        challengesLeftText.Text = Texts.Say($"Challenges left: {Left}");
        notiPlayGoldMine.SetActive(Left > 0);
        notiText.Text = Left.ToString(System.Globalization.CultureInfo.InvariantCulture);
        playGoldMineBtn.Interactable = Left > 0;
    }

    public void PlayGoldMine()
    {
        if (Left > 0)
        {
            Runs.StartRun(playGoldMineBtn, 0, () => Protocol_Set.Protocol_PlayGoldMine_Request(LoadGamePlayGoldMine), Init);
        }
    }

    void LoadGamePlayGoldMine(GoldMineDataResponse reply)
    {
        GameDataManager.goldMineData = reply.data;
        SaveSystem.data.mineRun = reply.data.gameSessionID;
        SelectedMap.Stage = GameDataManager.stageGoldMine;
        Runs.Enter(PlayMode.GoldMine);
    }
}
