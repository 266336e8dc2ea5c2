namespace AshBastion.Game;

/// <summary>A chain of packs without end. Only the first can be taken; then the next one opens.</summary>
public sealed class EndlessGoodiesControl : Panel, ISells, ILayout
{
    const float Step = 0.3f;
    internal static readonly float[] itemPos = [186, 520, 854];

    /// <summary>The offer was asked for in this lobby.</summary>
    public bool fisrtInit;

    internal readonly List<EndlessGoodiesItem> items = [];
    Countdown time = null!;

    /// <summary>Unix seconds; 0 without an offer.</summary>
    public int expiry { get; private set; }

    bool comes;

    /// <summary>It is live and comes as soon as the lobby is free.</summary>
    public bool IsWaiting => comes && expiry > 0;

    public bool IsAsking { get; private set; }

    /// <summary>After certain losses, once in a visit.</summary>
    public bool IsDue => !fisrtInit && Lobby.mainGameUI!.currentTutorialStep >= TutorialStep.UnlockRookieGift
        && GameDataManager.LoginData.dataStage.countWinLoseStages.Exists(static s => s.stageId is ChapterId.Second or ChapterId.Sixth or ChapterId.Tenth && s.loseTime > 0);

    static TitleScreenController Lobby => TitleScreenController.instance!;

    /// <param name="isShow">It comes once in a run of the program. Later visits only ask for what the events' screen shows; that, too, is all for the moment.</param>
    public void SetUp(bool isShow)
    {
        (fisrtInit, IsAsking) = (true, isShow);
        if (!isShow)
        {
            Lobby.agenda!.Pause();
        }
        if (PlayerDataPrefs.TrackFirstOpenEndless == 0)
        {
            PlayerDataPrefs.TrackFirstOpenEndless = 1;
            PellowTracking.Track_Client_Unlock_Meta("EndlessGoodies", 0, 0);
        }
        Protocol_Set.Protocol_GetEndlessGoodies_Request(reply =>
        {
            if (this == null)
            {
                return;
            }
            IsAsking = false;
            Take(reply.data);
            comes = isShow && expiry > 0;
        }, () => IsAsking = false);
    }

    void Take(EndlessGoodiesData data)
    {
        expiry = data.packs is { Count: >= 3 } ? data.Expiry : 0;
        if (expiry <= ServerTime.Now)
        {
            expiry = 0;
            return;
        }
        for (int i = 0; i < items.Count; i++)
        {
            items[i].SetUp(data.packs[i], i);
        }
        Lobby.mainGameUI.OrNone()?.eventsBtn.OrNone()?.Show();
        time.Run(expiry, () =>
        {
            expiry = 0;
            Hide();     // the next chain comes with the next visit
        });
    }

    public void LookAgain() => Protocol_Set.Protocol_GetEndlessGoodies_Request(next =>
    {
        if (this != null)
        {
            Take(next.data);
        }
    }, static () => { });

    public void Delivered(int item)
    {
        if (expiry > 0 && IAPManager.ClaimOf(item)?.Path == Api.ShopLiveOps)
        {
            LookAgain();
        }
    }

    public override void Show()
    {
        comes = false;
        if (expiry > 0 && !Object.ActiveInHierarchy)
        {
            base.Show();
            AudioManager.Instance.PlaySound(SoundName.Popup_Show);
        }
    }

    public override void ComeUp()
    {
        GameDataManager.showEndless = false;
        base.ComeUp();
    }

    protected override void OnHidden() => Lobby.OnCheckNotification();

    /// <summary>The taken card goes, the others move up, and it comes back at the end with the next pack.</summary>
    public void ClaimAnimation(EndlessGoodiesItem itemClaim, BuyEndlessData reply)
    {
        GameDataManager.Keep(reply.user);       // at once: by the end of the show it may be out of date
        expiry = reply.Expiry;
        items.Remove(itemClaim);
        int taken = itemClaim.packId;
        itemClaim.buyBtn.Interactable = closeButton!.Interactable = defaultCloseBtn!.Interactable = false;
        Tweens.Scale(itemClaim.Object, 0, Step).SetEase(Ease.InBack).SetUnscaled().OnComplete(() =>
        {
            items.Add(itemClaim);
            for (int i = 0; i < items.Count; i++)
            {
                items[i].SetUp(reply.packs[i], i);
                var place = items[i].Object.LocalPosition with { X = itemPos[i] - 520 };
                if (items[i] == itemClaim)
                {
                    itemClaim.Object.LocalPosition = place;
                    Tweens.Scale(itemClaim.Object, 1, Step).SetEase(Ease.OutBack).SetDelay(Step).SetUnscaled();
                }
                else
                {
                    Tweens.MoveLocal(items[i].Object, place, Step).SetEase(Ease.OutCubic).SetUnscaled();
                }
            }
            // First the chain is seen to move on.
            Tweens.Call(2 * Step, () =>
            {
                closeButton.Interactable = defaultCloseBtn.Interactable = true;
                Lobby.Receive(GameDataManager.LoginData, reply.rewardData, $"EndlessGoodies_pack_{taken}");
            }, Lobby.Object).SetUnscaled();
        });
    }

    void ILayout.Build()
    {
        this.Spans(429, 1395);
        defaultCloseBtn = this.Cover(0x150c26, 0.82f).Object.Add(new Button { PressMove = 0 });
        this.Image("ui/common/glow-rays", 540, 700, 2300, 2300).Colour(0xffb53e, 0.35f).Object.Add(new Turning { speed = 4 });
        var box = this.Frame(540, 920, 1040, 950);
        box.Object.Add(new GeneralPopupTweener { duration = 0.22f });
        box.Image("ui/offers/endless-goodies", 520, 212, 980, 360);
        box.Paragraph(Texts.Of("home_endless_goodies"), 260, 170, 400, 170, 60).Bold();
        box.Image("ui/common/timer", 90, 306, 48, 48);
        time = Countdown.On(box.Caption("", 278, 308, 316, 32).Left().Colour(Kit.NumberText), seconds => Texts.Say($"Time left: {Texts.Say($"{seconds / 86400}d{seconds / 3600 % 24:D2}h")}"));
        foreach (float x in itemPos[..2])
        {
            box.Image("ui/offers/endless-chain", x + 167, 690, 200, 45);
        }
        var cards = box.Group(520, 690, 1040, 560, "Cards");
        foreach (float x in itemPos)
        {
            items.Add(EndlessGoodiesItem.Make(cards, x, 280, this));
        }
        gamepadDefaultSelectable = closeButton = box.CloseButton(1004, 30);
    }
}

/// <summary>A pack of the chain: free, for a film or for money.</summary>
public sealed class EndlessGoodiesItem : Component
{
    public int packId;
    public Button buyBtn = null!;

    Image bg = null!;
    SceneObject lockObj = null!, noti = null!;
    Cells<BasicItem> rewards = null!;
    Label priceTxt = null!;
    Countdown opens = null!;
    Image film = null!;
    EndlessGoodiesControl panel = null!;
    IapEndlessGoodies? pack;
    int currentIndex = -99;

    static TitleScreenController Lobby => TitleScreenController.instance!;

    public override void OnStarted() => buyBtn.AddListener(Buy);

    public void SetUp(IapEndlessGoodies data, int index)
    {
        (pack, packId, currentIndex) = (data, data.packId, index);
        var kind = data.price.priceType;
        bool isFree = kind != CostType.IAP, isFirst = index == 0, waits = isFirst && data.opensAt > ServerTime.Now;
        if (isFirst)
        {
            Lobby.eventsPanel.OrNone()?.endlessNoti?.SetActive(isFree && !waits);
            Lobby.mainGameUI.OrNone()?.OnCheckNotiEvents();
        }
        lockObj.SetActive(!isFirst);
        noti.SetActive(isFirst && isFree && !waits);
        bg.Sprite = ArtLibrary.Find(isFree ? "ui/offers/endless-card-green" : "ui/offers/endless-card-yellow");
        rewards.Fill(data.ItemDatas, (cell, reward, i) =>
        {
            int count = data.ItemDatas.Count;
            cell.SetData(reward, isRandomTechPart: true);
            cell.ActiveShowInforReward(reward);
            cell.Object.Get<Element>()!.Place(count == 1 || i == 2 ? 130 : 66 + 128 * i, count == 3 ? 62 + 116 * (i / 2) : 120);
            cell.Object.LocalScale = new Vector3(count == 1 ? 1.5f : count == 2 ? 1.12f : 1);
        });
        opens.Stop();
        priceTxt.Text = isFree ? Texts.Of("btn_free") : IAPManager.instance.OrNone()?.FindIapPack_Price(data.packId) ?? "";
        buyBtn.ShowFilm(film, kind == CostType.Ads && !waits);
        buyBtn.Interactable = true;     // a locked one would keep the colour that it gets now
        buyBtn.Face!.Sprite = ArtLibrary.Find(kind switch { CostType.IAP => "ui/common/button-gold", CostType.Ads => "ui/common/button-blue", _ => "ui/common/button-green" });
        buyBtn.Interactable = isFirst && !waits;
        if (waits)
        {
            opens.Run(data.opensAt, panel.LookAgain);
        }
    }

    void Buy()
    {
        if (currentIndex != 0 || pack is not { } taken)
        {
            return;
        }
        void Claim() => Protocol_Set.Protocol_BuyEndlessPack_Request<BuyEndlessDataResponse>(taken.packId, taken.price.priceType, reply => panel.ClaimAnimation(this, reply.data), null);
        switch (taken.price.priceType)
        {
            case CostType.Free:
                Transaction.Run(buyBtn, Claim, panel.LookAgain, attempts: 2);
                break;
            case CostType.Ads:
                Transaction.ForFilm(buyBtn, $"endless_goodies_{taken.packId}", Claim, panel.LookAgain);
                break;
            case CostType.IAP:
                Transaction.ForMoney(buyBtn, taken.packId, Claim, taken.ItemDatas, report: ("endless_goodies", 0, 0));
                break;
        }
    }

    public static EndlessGoodiesItem Make(EngineObject parent, float x, float y, EndlessGoodiesControl panel)
    {
        var card = parent.Image("ui/offers/endless-card-green", x, y, 316, 414);
        var cells = card.Group(158, 150, 260, 240, "Rewards");
        var buy = card.Button(ButtonKind.Green, " ", 158, 340, 250, 104, textSize: 44);
        var cover = card.Group(158, 150, 260, 240, "Lock");
        cover.Image("ui/common/lock", 220, 210, 76, 76);
        return card.Object.Add(new EndlessGoodiesItem
        {
            panel = panel,
            bg = card,
            rewards = new(() => cells.Item(size: 112)),
            buyBtn = buy,
            priceTxt = Kit.TextOf(buy)!,
            opens = Countdown.On(Kit.TextOf(buy)!),
            film = buy.Film(36, 48),
            lockObj = cover.Object,
            noti = card.Badge(300, 16).Object,
        });
    }
}
