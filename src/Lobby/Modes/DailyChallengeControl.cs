using System.Collections;
using System.Globalization;
using System.Text.RegularExpressions;

namespace AshBastion.Game;

public enum ChestStatus
{
    Locked = 0,
    Unlocked = 2,
    Collected = 3,
}

public enum BuffType
{
    Player = 0,
    Monster = 1,
}

/// <summary>The daily challenge on the home screen: the day's two cards, the chests for lasting long, and the runs left.</summary>
public sealed partial class DailyChallengeControl : Component, IFirstChoice
{
    /// <summary>Energy for a run.</summary>
    public const int Price = 10;

    internal const float PulseTime = 0.4f;      // seconds

    public List<DailyChallengeChestButton> _chestButtons = [];
    public List<DailyChallengeBuffBtn> _buffs = [];
    public DailyChallengeBlockInfo _blockRewards = null!;
    public DailyChallengeBuffPopup _buffInfo = null!;
    public Button _bodyButton = null!;
    public Label _chanceTextToday = null!, _energyText = null!, _resetCountdown = null!;
    public SceneObject _noti = null!;

    Countdown reset = null!;
    DailyChallengeChestButton? _oldSelected;
    DailyChallengeBuffBtn? _oldBuffSelected;
    Routine? coming;

    static TitleScreenController Lobby => TitleScreenController.instance!;

    /// <summary>The player has not read the day's cards: they are to be shown large.</summary>
    public bool HasNewCards { get; private set; }

    /// <summary>It comes in with such cards. Nothing else begins until they can be shown.</summary>
    public bool IsComing => coming is { IsRunning: true };

    /// <summary>Never the run that costs gems.</summary>
    public Selectable? FirstChoice => Lobby.mainGameUI is not { } home ? null : home.startDailyChallenge is { Object.ActiveSelf: true } start ? start : home.dailyChallengeBackBtn;

    public override void OnStarted()
    {
        _bodyButton.AddListener(SetDefault);
        foreach (var chest in _chestButtons)
        {
            chest._button.AddListener(() => BtnChest_OnClick(chest));
        }
        foreach (var card in _buffs)
        {
            card._btn.AddListener(() => BtnBuff_OnClick(card));
        }
    }

    /// <summary>Closes the tooltips.</summary>
    public void SetDefault()
    {
        _blockRewards.Hide();
        _buffInfo.Hide();
        (_oldSelected, _oldBuffSelected) = (null, null);
    }

    /// <summary>The day's record has come.</summary>
    public void SetUp(List<MilestoneChest> chests, int numberChance)
    {
        SetDefault();
        for (int i = 0; i < _chestButtons.Count; i++)
        {
            _chestButtons[i].Hidden(i >= chests.Count);
            if (i < chests.Count)
            {
                _chestButtons[i].SetUp(chests[i]);
            }
        }
        DrawWay();
        var cards = GameDataManager.dailyChallengeData?.buff_debuff ?? [];
        for (int i = 0; i < _buffs.Count; i++)
        {
            _buffs[i].Hidden(i >= cards.Count);
            if (i < cards.Count)
            {
                _buffs[i].SetUp(cards[i]);
            }
        }
        SetChances(numberChance);
    }

    public void SetChances(int left)
    {
        SetChanceTextToday(left switch
        {
            > 1 => Texts.Say($"Chances Today: {left}"),
            1 => Texts.Say($"Chance Today: {left}"),
            _ => Texts.Say($"Chance Today: <color=red>{0}</color>"),
        });
        _noti.SetActive(left > 0);
    }

    public void SetChanceTextToday(string text) => _chanceTextToday.Text = text;

    public void Show()
    {
        Object.SetActive(true);
        bool isFirst = Preferences.GetInt(DailyChallengePref.KEY) == 0 || TutorialManager.Instance?.TutorialStep <= TutorialStep.UnlockDailyChallenge_Enter;
        TutorialManager.Instance?.HideTutorial();
        AnimShow();
        HasNewCards = isFirst && GameDataManager.dailyChallengeData is not null && Lobby.dailyTutorial.Alive();
        if (HasNewCards)
        {
            coming = StartRoutine(ComeIn());
        }
        UpdateColorRequireEnergy(GameDataManager.userEnergyData?.energy ?? 0);
        CountDown();
    }

    /// <summary>At its end the next day has begun.</summary>
    void CountDown() => reset.Run(ServerTime.EndOfDay, CountDown);

    IEnumerator ComeIn()
    {
        yield return Wait.RealSeconds(0.6f);
        Pulse();
        yield return Wait.RealSeconds(PulseTime);
    }

    public void ShowCards()
    {
        HasNewCards = false;
        Lobby.dailyTutorial!.ShowDailyChallengeTutorial();
    }

    public void Hide()
    {
        SetDefault();
        Object.SetActive(false);
        Lobby.mainQuestPopup.OrNone()?.TrySetCurrentQuest();
    }

    public void UpdateColorRequireEnergy(int currentEnergy) => _energyText.Color = currentEnergy >= Price ? Color.White : Color.Red;

    // ---- chests and cards ----

    public void BtnChest_OnClick(DailyChallengeChestButton chest)
    {
        _oldBuffSelected = null;
        _buffInfo.Hide();
        if (chest.Data is not { } data || chest.Status == ChestStatus.Collected)
        {
            return;
        }
        if (chest.Status != ChestStatus.Unlocked)
        {
            bool closes = _oldSelected == chest;
            _oldSelected = closes ? null : chest;
            if (closes)
            {
                _blockRewards.Hide();
            }
            else
            {
                _blockRewards.OnShow(data.item_list, chest.Object.Position.XY());
            }
            return;
        }
        SetDefault();
        Transaction.Run(chest._button, () => Protocol_Set.Protocol_ClaimDailyChallenge_Request(data.milestone, reply =>
        {
            data.status = (int)ChestStatus.Collected;
            chest.Status = ChestStatus.Collected;
            DrawWay();
            Lobby.mainGameUI!.LookForChests();
            Lobby.Receive(reply.data.user, reply.data.item_list, $"ClaimDailyChallenge_${data.milestone}");
        }), () => Lobby.mainGameUI!.OnLoadDailyChallenge());
    }

    public void BtnBuff_OnClick(DailyChallengeBuffBtn card)
    {
        _blockRewards.Hide();
        _oldSelected = null;
        if (_oldBuffSelected == card || card.Data is not { } data)
        {
            SetDefault();
            return;
        }
        _oldBuffSelected = card;
        _buffInfo.OnShow(card.Type, Texts.Say(data.name), Texts.Say(data.description), card._btn.Element);
    }
}

/// <summary>A chest for lasting so many seconds.</summary>
public sealed partial class DailyChallengeChestButton : Component
{
    public Button _button = null!;

    ChestStatus _status;

    public MilestoneChest? Data { get; private set; }

    public ChestStatus Status
    {
        get => _status;
        set => SetStatus(_status = value);
    }

    public void SetUp(MilestoneChest data)
    {
        Data = data;
        time.Text = string.Create(CultureInfo.InvariantCulture, $"{data.milestone / 60}:{data.milestone % 60:00}");
        Status = (ChestStatus)data.status;
    }
}

/// <summary>One of the day's cards.</summary>
public sealed partial class DailyChallengeBuffBtn : Component
{
    public Button _btn = null!;

    public BuffType Type { get; private set; }

    public DailyChallengeBuffData? Data { get; private set; }

    public void SetUp(DailyChallengeBuffData data)
    {
        Data = data;
        picture.Sprite = ArtLibrary.Find(data.picture ?? "ui/home/daily-challenge");
        title.Text = Texts.Say(data.name);
        text.Text = Amounts().Replace(Texts.Say(data.description), "<color=#ffd84a>$0</color>");
    }

    [GeneratedRegex(@"[+-]?\d+[ \u00a0]?%?")]
    private static partial Regex Amounts();
}
