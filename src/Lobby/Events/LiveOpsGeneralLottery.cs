using System.Collections;
using System.Globalization;

namespace AshBastion.Game;

/// <summary>Sixteen closed tiles. A ticket turns one over; a full line gives the reward at its end.</summary>
public sealed partial class LiveOpsGeneralLottery : Component, ILiveOpsSection
{
    const int Size = 4, Chests = 120, LinesForReset = 3, Ticket = 30000051;
    const float LineTime = 1, ResetTime = 1.3f;
    const float Glint = 3, LampTime = 0.5f;        // seconds

    public Button buyBtn = null!, resetBtn = null!, buyTicket = null!;
    public List<LiveOpsGeneralLotteryCard> lotteryCards = [], lotteryReward = [];
    public Image fillImg = null!, token = null!, ticket = null!;
    public FillObjectItem fillObjectItem = null!;
    public Label countOpenChest = null!;
    public Toggle skipAnimation = null!;

    /// <summary>A tile or the board turns: the buttons do nothing, and the page stays.</summary>
    public bool isPlayAnim;

    LiveOpsGeneralPanel masterPanel = null!;
    float glintIn, shownShare = -1;

    /// <summary>Where the button that takes tickets stands beside the one for a new board: 1 is right, -1 left.</summary>
    int side = 1;

    Routine rise;

    public Button? FirstButton => Array.Find([buyBtn, buyTicket], static button => button.Object.ActiveInHierarchy);

    public override void OnStarted()
    {
        buyBtn.AddListener(Buy);
        resetBtn.AddListener(ResetAllCard);
        buyTicket.AddListener(() =>
        {
            if (!isPlayAnim && Price.CoversOrOffers(CostType.Gem, BuyManyItemPopup.Gems, GameDataManager.LoginData.gem))
            {
                masterPanel.buyManyItemPopup.Open(masterPanel);
            }
        });
    }

    /// <summary>The board comes in waves from the upper left corner.</summary>
    public override void OnActivated()
    {
        isPlayAnim = false;
        if (shownShare > 0)
        {
            Fill(shownShare);       // the page may have been left while it rose
        }
        foreach (var card in lotteryCards.Concat(lotteryReward))
        {
            Tweens.Cancel(card.Object);
            card.Object.LocalScale = Vector3.Zero;
            Tweens.Scale(card.Object, 1, 0.2f).SetEase(Ease.OutBack).SetDelay(0.05f * (card.x + card.y)).SetUnscaled();
        }
    }

    public override void FrameTick()
    {
        bool isOdd = Engine.Time.Real / LampTime % 2 < 1;
        (board["lamps-a"].Alpha, board["lamps-b"].Alpha) = isOdd ? (1f, 0.3f) : (0.3f, 1f);
        if (!isPlayAnim && (glintIn -= Engine.Time.UnscaledDelta) < 0)
        {
            glintIn = Glint;
            var closed = lotteryCards.FindAll(static card => !card.isOpen);
            if (closed.Count > 0)
            {
                closed[Rng.Range(0, closed.Count)].Glint();
            }
        }
    }

    public void SetData(LiveOpsGeneralPanel master, LiveOpsData data)
    {
        masterPanel = master;
        if (data.LiveOpsLotteryData is not { } board)
        {
            return;
        }
        ShowButtons();
        ShowOpened(master.totalItemOpen);
        foreach (var card in lotteryCards)
        {
            card.SetData(board.CardItem.Find(card.IsAt));
        }
        foreach (var card in lotteryReward)
        {
            card.SetData(board.RewardItem.Find(card.IsAt));
        }
    }

    void ShowButtons()
    {
        bool isRunning = masterPanel.expiryMission, hasCompany = isRunning && masterPanel.totalReward >= LinesForReset, hasTicket = masterPanel.totalTicket > 0;
        if (buyBtn.Object.ActiveSelf && !hasTicket || resetBtn.Object.ActiveSelf && !hasCompany)
        {
            Focus.Forget(Object);       // the button that is left takes a ticket, or the board, from whoever had only passed it
        }
        if (hasCompany && !resetBtn.Object.ActiveSelf)
        {
            // It comes beside the hand that turns tiles over, not under it: it would take away the board.
            side = buyBtn.Element.Contains(Input.WorldPosition) && Input.WorldPosition.X < buyBtn.Element.WorldCentre.X ? -1 : 1;
        }
        resetBtn.Object.SetActive(hasCompany);
        buyBtn.Object.SetActive(isRunning && hasTicket);
        buyTicket.Object.SetActive(isRunning && !hasTicket);
        var (middle, y, aside, away) = Canvas.IsWide ? (668 - 1310, 1240 + 352, 158, 413) : (540, ButtonY, 160, 364);
        float x = hasCompany ? middle + side * aside : middle;
        buyBtn.Element.Place(x, y);
        buyTicket.Element.Place(x, y);
        resetBtn.Element.Place(middle - side * away, y + 8);
        skip.SetActive(isRunning);
    }

    void ShowOpened(int count)
    {
        float share = Math.Min(1, count / (float)Chests), before = Math.Max(0, shownShare);
        countOpenChest.Text = string.Create(CultureInfo.InvariantCulture, $"{count}/{Chests}");
        if (share == shownShare)
        {
            return;     // it may still be on its way there
        }
        rise.Stop();
        Tweens.Cancel(fillImg.Object);
        shownShare = share;
        if (isPlayAnim && share > before)
        {
            rise = StartRoutine(Rise(before));
        }
        else
        {
            Fill(share);
        }
    }

    /// <summary>Not before the player sees the bar again: what the tile gave lies over it.</summary>
    IEnumerator Rise(float from)
    {
        do
        {
            yield return null;
        }
        while (TitleScreenController.instance!.showRewardItemsPanel.OrNone() is { Object.ActiveInHierarchy: true });
        AudioManager.Instance.PlaySound(SoundName.Equip_Wear);
        Tweens.Value(fillImg.Object, from, shownShare, 0.25f, Fill).SetEase(Ease.OutBack);
    }

    void Fill(float share)
    {
        fillImg.FillAmount = share;
        fillObjectItem.SetPositionFollowFillY(share);
    }

    // ---- playing ----

    public void Buy() => Send(buyBtn, isReset: false);

    public void ResetAllCard() => Send(resetBtn, isReset: true);

    void Send(Button button, bool isReset)
    {
        if (isPlayAnim)
        {
            return;
        }
        Transaction.Run(button, () => Protocol_Set.Protocol_FlipCardLottery_Request(masterPanel.eventId, isReset, reply =>
        {
            isPlayAnim = true;
            GameDataManager.Keep(reply.data.user);      // at once: by the end of the show it may be out of date
            StartRoutine(reply.data.OpenItem is null ? TurnBoard(reply.data) : Flip(reply.data));
        }, null), masterPanel.LookAgain);
    }

    IEnumerator Flip(LotteryFlipCardData reply)
    {
        var tile = lotteryCards.Find(card => card.IsAt(reply.OpenItem));
        if (tile is not null)
        {
            yield return Wait.For(tile.FlipItem(reply.OpenItem));
        }
        ShowOpened(reply.TotalOpenItem);
        int lines = reply.RewardLine?.Count ?? 0;
        if (lines > 0 && !skipAnimation.IsOn)
        {
            foreach (var line in reply.RewardLine!)
            {
                Burn(line);
                float delay = 0;
                foreach (var card in LineTo(line))
                {
                    card.AnimClaimLine(delay, 0.65f);
                    delay += 0.1f;
                }
            }
            yield return Wait.RealSeconds(LineTime);
        }
        isPlayAnim = false;
        Apply(reply);
        PellowTracking.Track_Client_Play_Lottery("ticket", Ticket, "Event lottery ticket", lines == 0 ? "Normal" : reply.TotalRewardItem >= LinesForReset ? "Done" : "Bingo");
    }

    void Apply(LotteryFlipCardData reply)
    {
        (masterPanel.totalReward, masterPanel.totalItemOpen) = (reply.TotalRewardItem, reply.TotalOpenItem);
        GameDataManager.Instance!.ReloadLoginData(GameDataManager.LoginData);
        LiveOpsGeneralPanel.ShowRewards(reply.RewardItem, "Lottery Liveops");
        masterPanel.LoadData(reply.LiveOpsEventGeneral);
    }

    /// <summary>The tiles of a line, then its reward: a row ends at the right, a column below, the diagonal in the corner.</summary>
    IEnumerable<LiveOpsGeneralLotteryCard> LineTo(LiveOpsLotteryItemData line)
    {
        for (int n = 0; n < Size; n++)
        {
            var (x, y) = (line.x == Size ? n : line.x, line.y == Size ? n : line.y);
            yield return lotteryCards.Find(card => card.x == x && card.y == y)!;
        }
        yield return lotteryReward.Find(card => card.IsAt(line))!;
    }

    /// <summary>The new board comes in waves from the upper left corner.</summary>
    IEnumerator TurnBoard(LotteryFlipCardData reply)
    {
        var board = reply.LiveOpsEventGeneral.LiveOpsLotteryData;
        foreach (var card in lotteryCards.Concat(lotteryReward))
        {
            var item = (card.isReward ? board.RewardItem : board.CardItem).Find(card.IsAt);
            card.ResetCard(0.1f * Math.Min(7, card.x + card.y), item);
        }
        yield return Wait.RealSeconds(ResetTime);
        isPlayAnim = false;
        Apply(reply);
    }
}

/// <summary>A tile of the board, or the reward at the end of a line.</summary>
public sealed class LiveOpsGeneralLotteryCard : Component
{
    const float Turn = 0.15f;

    public SceneObject cardImg = null!, front = null!;
    public BasicItem rewardItem = null!;
    public SceneObject? locked, taken, rays;
    public Image ring = null!;
    public Image bigGlow = null!, smailGlow = null!, whileImg = null!;
    public int x, y;
    public bool isReward, isOpen;

    bool isLit;

    public bool IsAt(LiveOpsLotteryItemData item) => item.x == x && item.y == y;

    public void SetData(LiveOpsLotteryItemData? data)
    {
        if (data is null)
        {
            Log.Warning($"null {(isReward ? "reward" : "tile")} x = {x}, y = {y}");
            return;
        }
        Tweens.Cancel(Object);      // on a slow machine the last wave may still turn
        FxDefault();
        Draw(data);
        bool isFace = isReward || isOpen;
        cardImg.LocalScale = new Vector3(isFace ? 0 : 1, 1, 1);
        front.LocalScale = new Vector3(isFace ? 1 : 0, 1, 1);
    }

    void Draw(LiveOpsLotteryItemData data)
    {
        isOpen = data.State == TaskStatus.Claimed;
        rewardItem.SetData(data.ItemList[0], isRandomTechPart: true);
        rewardItem.ActiveShowInforReward(data.ItemList[0]);
        if (isReward)
        {
            locked!.SetActive(!isOpen);
            taken!.SetActive(isOpen);
            rays.OrNone()?.SetActive(!isOpen);
            rewardItem.canvasGroup.Alpha = isOpen ? 0.55f : 1;
            rewardItem.valueTxt.Enabled = !isOpen;
            ring.Sprite = ArtLibrary.Find(isOpen ? "ui/liveops/line-reward-taken" : data.Tier == "S" ? "ui/liveops/line-reward-ready" : "ui/liveops/line-reward");
        }
    }

    /// <summary>Turns over; a card seen from its edge is a line.</summary>
    public Tween FlipItem(LiveOpsLotteryItemData data)
    {
        Draw(data);
        FxDefault();
        AudioManager.Instance.PlaySound(SoundName.Card_Flip);
        whileImg.Object.SetActive(true);
        bigGlow.Object.SetActive(true);
        whileImg.Alpha = bigGlow.Alpha = 1;
        return Tweens.Sequence(Object)
            .Append(Tweens.ScaleX(cardImg, 0, Turn))
            .Append(Tweens.ScaleX(front, 1, Turn))
            .AppendCallback(() => smailGlow.Object.SetActive(true))
            .Append(Tweens.Scale(smailGlow.Object, 1, Turn))
            .Join(Tweens.Value(whileImg.Object, 1, 0, Turn, a => whileImg.Alpha = a))
            .Join(Tweens.Scale(Object, 1.1f, Turn))
            .AppendCallback(() => smailGlow.Object.SetActive(false))
            .Append(Tweens.Scale(Object, 1, Turn))
            .Join(Tweens.Value(bigGlow.Object, 1, 0, Turn, a => bigGlow.Alpha = a))
            .AppendCallback(FxDefault);
    }

    /// <summary>Lights up with its line. Where two lines cross, it is lit once.</summary>
    public Tween AnimClaimLine(float delay, float completeTime)
    {
        if (isLit)
        {
            return default;
        }
        isLit = true;
        return Tweens.Sequence(Object)
            .AppendInterval(delay)
            .AppendCallback(() =>
            {
                bigGlow.Object.SetActive(true);
                whileImg.Object.SetActive(true);
                (bigGlow.Alpha, whileImg.Alpha) = (0, 0);
            })
            .Append(Tweens.Value(whileImg.Object, 0, 1, 0.1f, a => whileImg.Alpha = a))
            .Append(Tweens.Value(whileImg.Object, 1, 0, 0.1f, a => whileImg.Alpha = a))
            .Append(Tweens.Value(bigGlow.Object, 0, 1, 0.1f, a => bigGlow.Alpha = a))
            .AppendCallback(SpringOpen)
            .AppendInterval(completeTime - delay)
            .AppendCallback(FxDefault);
    }

    /// <summary>The lock jumps off.</summary>
    void SpringOpen()
    {
        if (locked.OrNone() is not { ActiveSelf: true } it)
        {
            return;
        }
        var home = it.LocalPosition;
        Tweens.Value(it, 0, 1, 0.3f, t =>
        {
            it.LocalPosition = home + new Vector3(70 * t, 110 * t - 190 * t * t, 0);
            it.LocalRotation = -200 * t;
        }).OnComplete(() =>
        {
            it.SetActive(false);
            (it.LocalPosition, it.LocalRotation) = (home, 0);
        });
    }

    /// <summary>Light passes over a closed tile.</summary>
    public void Glint()
    {
        whileImg.Object.SetActive(true);
        Tweens.Value(whileImg.Object, 0, 1, 0.5f, t => whileImg.Alpha = 0.45f * MathF.Sin(t * MathF.PI)).OnComplete(() => whileImg.Object.SetActive(false));
    }

    public void ResetCard(float delay, LiveOpsLotteryItemData? next) => Tweens.Sequence(Object)
        .AppendInterval(delay)
        .Append(Tweens.ScaleX(front, 0, 0.3f))
        .Join(Tweens.ScaleX(cardImg, 0, 0.3f))
        .AppendCallback(() =>
        {
            if (next is not null)
            {
                Draw(next);
            }
        })
        .Append(Tweens.ScaleX(isReward ? front : cardImg, 1, 0.3f));

    void FxDefault()
    {
        isLit = false;
        Tweens.Cancel(whileImg.Object);
        bigGlow.Object.SetActive(false);
        smailGlow.Object.SetActive(false);
        whileImg.Object.SetActive(false);
        smailGlow.Object.LocalScale = Vector3.Zero;
        Object.LocalScale = Vector3.One;
    }
}
