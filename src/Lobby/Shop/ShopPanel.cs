namespace AshBastion.Game;

/// <summary>The shop's tab: the server's catalogue, a view for each of its groups.</summary>
public sealed partial class ShopPanel : Panel
{
    /// <summary>The catalogue as it came last.</summary>
    public ShopDataResponse? shopDataResponse;

    public FirstTimePurchasePack firstTimePurchasePack = null!;
    public SceneObject couponGemContent = null!;
    public Label timeCouponShopText = null!;

    ChapterPack _chapterPack = null!;
    ShopPack _dailyPack = null!, _eventSuppliesPack = null!, _sGradeSuppliesPack = null!, _gemPack = null!, _goldPack = null!;
    SupplyCratePack _supplyCratePack = null!;
    ScrollView scroll = null!;
    LayoutGroup scrollContent = null!;
    Countdown coupon = null!;

    /// <summary>Where the player was led to. The sections find their places when the catalogue is there.</summary>
    Func<float>? goal;
    float led;

    public ChapterPack ChapterPack => _chapterPack;

    (PackageType Group, ShopPack View)[] Views =>
    [
        (PackageType.ChapterPack, _chapterPack), (PackageType.DailyPack, _dailyPack), (PackageType.EventSuppliesPack, _eventSuppliesPack),
        (PackageType.SGradeSuppliesPack, _sGradeSuppliesPack), (PackageType.SupplyCratePack, _supplyCratePack), (PackageType.GemPack, _gemPack), (PackageType.GoldPack, _goldPack),
    ];

    public override void Show()
    {
        base.Show();
        goal = () => 0;
        Scroll();
        Enter();
        Open();
    }

    void Open()
    {
        retry.Hidden();
        SceneScreens.Now?.ShowWait();
        Transaction.ForScreen(() => Protocol_Set.Protocol_GetShopInfo_Request(reply =>
        {
            OnLoadShopData(reply, true);
            SceneScreens.Now?.HideWait();
        }, () =>
        {
            SceneScreens.Now?.HideWait();
            SceneScreens.Now?.ShowError(Protocol_Set.LastTrouble, isAwaited: false);
            retry.Hidden(shopDataResponse is not null);
        }));
    }

    public void OnLoadShop() => Protocol_Set.Protocol_GetShopInfo_Request(reply => OnLoadShopData(reply, false));

    public void OnLoadShopData(ShopDataResponse reply, bool isCheckTutorial)
    {
        shopDataResponse = reply;
        retry.Hidden();
        foreach (var (group, view) in Views)
        {
            view.SetData(reply.data?.Find(data => data.groupId == group));
        }
        gamepadDefaultSelectable = Object.GetAllInChildren<DailyShopItem>().Find(static item => item.priceData?.priceType == CostType.Free)?._button;
        DrawCoupon();
        KeepPlace();
        Canvas.Prepare(Object);
        if (isCheckTutorial)
        {
            goal = null;
            this.StartDelayMethod(0, () => TutorialManager.Instance?.OnCheckTutorial(TutorialStep.TargetShopCrate));
        }
        this.PostNotification(BottomTabGroup.BottomNotification, ScreenType.Shop);
    }

    /// <summary>The list has other packs now. Who was led to a place in it stays there.</summary>
    public void KeepPlace()
    {
        scrollContent.Rebuild();
        if (scroll.Offset.Y != led)
        {
            goal = null;        // he looks around already
        }
        Scroll();
    }

    /// <summary>Keys and gems also come from what opens over the shop, or go there: a gift, a campaign, energy.</summary>
    public void DrawPrices()
    {
        foreach (var item in Object.GetAllInChildren<ShopItem>())
        {
            if (item.data is not null)
            {
                item.DrawPrice();
            }
        }
        this.PostNotification(BottomTabGroup.BottomNotification, ScreenType.Shop);
    }

    /// <summary>Something lies there that costs nothing, or a film.</summary>
    public bool HasGift => Object.GetAllInChildren<ShopItem>().Exists(static item => item.data is not null && item.IsGift);

    /// <summary>Only the shop of the day has them. It opens with the second chapter, and sells out.</summary>
    public bool SellsDesigns => _dailyPack.groupData?.packItems.Exists(static pack =>
        pack.rewards[0].type == ResourceType.Design && pack.price.Exists(static price => price.countLimitPerDay > 0)) == true;

    void DrawCoupon()
    {
        var login = GameDataManager.LoginData;
        bool runs = GameDataManager.GameSegmentSetting.CouponShop && ServerTime.Now < login.couponShopExpiry && !login.isUseCoupon;
        couponGemContent.SetActive(runs);
        if (runs)
        {
            coupon.Run((int)login.couponShopExpiry, OnLoadShop);
        }
    }

    // ---- ways into it ----

    /// <param name="value">1 is the top, 0 the lower end with its gold.</param>
    public void ScrollTo(float value)
    {
        goal = () => (1 - value) * Math.Max(0, scroll.Range.Y - BelowGold);
        Scroll();
    }

    public void ScrollToPosition(ScreenType type)
    {
        ShopPack? view = type switch
        {
            ScreenType.DailyShop => _dailyPack,
            ScreenType.SupplyCrateShop => _supplyCratePack,
            ScreenType.GemPackShop => _gemPack,
            _ => null,
        };
        if (view is not null)
        {
            var section = view.Object.Get<Element>()!;
            goal = () => section.PlaceInParent.Y - section.Height / 2 - UnderAwning;
            Scroll();
        }
    }

    void Scroll()
    {
        if (goal is { } place)
        {
            scroll.GlideTo(new Vector2(0, place()), 0);
            led = scroll.Offset.Y;
        }
    }

    /// <summary>What the tutorial points at.</summary>
    public Image GetKeyButtonForTutorial() => _supplyCratePack.GetKeyButtonForTutorial();
}

/// <summary>A group of the catalogue on the shop's screen.</summary>
public abstract partial class ShopPack : Component
{
    public GroupData? groupData;

    public virtual void SetData(GroupData? group)
    {
        groupData = group;
        Object.SetActive(group?.packItems is { Count: > 0 });
    }
}

/// <summary>A group of which each pack has its cell.</summary>
public sealed class ShopPackList<TItem> : ShopPack where TItem : ShopItem
{
    public Cells<TItem> items = null!;

    public Func<bool> isOpen = () => true;

    public override void SetData(GroupData? group)
    {
        base.SetData(isOpen() ? group : null);
        items.Fill(groupData?.packItems, (item, pack) => item.SetData(pack, group!));
    }
}

/// <summary>The packs of the chapters that the player has reached, one card at a time.</summary>
public sealed partial class ChapterPack : ShopPack
{
    const float CardWidth = 1158, Slide = 0.25f;

    public Label chapterPackTxt = null!;
    public Button rightBtn = null!, leftBtn = null!;
    public SceneObject _rectTransform = null!;
    public Cells<ShopChapterPackItem> cards = null!;

    int currentItem;

    /// <summary>An offer of its own that lies among the chapters'.</summary>
    GroupItemData? kickStart;
    bool hasAskedForKickStart;

    int Last => cards.Count - 1;

    public int CurrentItem
    {
        get => currentItem;
        set
        {
            currentItem = Math.Clamp(value, 0, Math.Max(0, Last));
            Tweens.Cancel(_rectTransform);
            Tweens.MoveLocalX(_rectTransform, home - CardWidth * currentItem, Slide).SetEase(Ease.OutCubic).SetUnscaled();
            UpdateArrowButton();
        }
    }

    public override void OnStarted()
    {
        rightBtn.AddListener(() => CurrentItem++);
        leftBtn.AddListener(() => CurrentItem--);
    }

    public void UpdateArrowButton()
    {
        leftBtn.Hidden(currentItem <= 0);
        rightBtn.Hidden(currentItem >= Last);
        // At the last card the way back is what can be pressed: in a list the focus would stay where the arrow was.
        if (Focus.Current is { Object.ActiveSelf: false } gone && (gone == leftBtn ? rightBtn : gone == rightBtn ? leftBtn : null) is { Object.ActiveSelf: true } back)
        {
            back.Select();
        }
    }

    public override void SetData(GroupData? group)
    {
        bool hasKickStart = GameDataManager.GameSegmentSetting.KickStartShop;
        if (hasKickStart)
        {
            group?.packItems.RemoveAll(pack => pack.packId is 2310001 or 3000223);
        }
        base.SetData(group);
        if (hasKickStart && group is not null && !hasAskedForKickStart && TutorialManager.Instance?.TutorialStep >= TutorialStep.UnlockShop)
        {
            hasAskedForKickStart = true;
            LookForKickStart(group);
        }
        cards.Fill<GroupItemData>([.. group?.packItems ?? [], .. kickStart is null ? Array.Empty<GroupItemData>() : [kickStart]], (card, pack, i) =>
        {
            card.Place(i * CardWidth);
            card.SetData(pack, group!);
        });
        Object.SetActive(cards.Count > 0);      // the offer stays when all packs are bought
        CurrentItem = Last;
    }
}

public sealed partial class ChapterPack
{
    void LookForKickStart(GroupData group) => Protocol_Set.Protocol_GetTimedOffer_Request(Api.KickStartShop, true, reply =>
    {
        if (this != null && reply.data is [var offer, ..])
        {
            kickStart = new GroupItemData { packId = offer.PackId, itemName = offer.PackName, rewards = offer.ItemList, price = [offer.Price], discount = offer.DiscountValue };
            SetData(group);
            Object.GetInParents<ShopPanel>()!.KeepPlace();
        }
    }, () => Log.Info("No kick-start pack in the shop"));

    /// <summary>It is sold once.</summary>
    public void KickStartBought() => kickStart = null;
}

public sealed class SupplyCratePack : ShopPack
{
    public List<SupplyCrateItem> supplyCrateItems = [];

    public override void SetData(GroupData? group)
    {
        base.SetData(group);
        for (int i = 0; i < supplyCrateItems.Count; i++)
        {
            bool isSold = i < (group?.packItems.Count ?? 0);
            supplyCrateItems[i].Hidden(!isSold);
            if (isSold)
            {
                supplyCrateItems[i].SetData(group!.packItems[i], group);
            }
        }
    }

    public Image GetKeyButtonForTutorial() => supplyCrateItems[0].GetKeyButtonForTutorial();
}

/// <summary>What the first purchase brings, as a pack of the shop.</summary>
public sealed class FirstTimePurchasePack : ShopPack
{
    public Cells<BasicItem> _items = null!;
    public Label text = null!;
    public SceneObject noti = null!;

    /// <summary>Before the first purchase it is a promise, then it waits to be taken.</summary>
    public void Draw()
    {
        text.Text = FirstPurchaseGiftPanel.Words;
        noti.SetActive(FirstPurchaseGiftPanel.IsEarned);
    }

    public void SetDataReward(List<BaseRewardData> rewards)
    {
        Object.SetActive(true);
        Draw();
        _items.Fill(rewards, (cell, reward) =>
        {
            cell.SetData(reward);
            cell.ActiveShowInforReward(reward);
        });
    }
}
