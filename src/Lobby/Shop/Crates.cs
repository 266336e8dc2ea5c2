namespace AshBastion.Game;

/// <summary>A crate that opens for a film now and then, and for a key at any time.</summary>
public sealed partial class SupplyCrateItem : ShopItem
{
    public Rarity crateRarity;

    protected override int Attempts => 2;

    // One way for a film, one to pay.
    PriceData Film => data.price[0];
    PriceData Paid => data.price[1];

    bool IsCooling => timeCr.End > 0 && timeCr.Left > 0;

    public override bool IsGift => Film.countLimitPerDay > 0 && !IsCooling;

    public override void OnStarted()
    {
        adsBtn.AddListener(() => OnBuy(Film));
        priceBtn.AddListener(() => OnBuy(Paid));
        keyBtn.AddListener(() => OnBuy(Paid));
    }

    /// <summary>None: the button that is pressed chooses.</summary>
    public override PriceData? GetPrice(List<PriceData> prices) => null;

    public override void SetData(GroupItemData pack, GroupData group)
    {
        base.SetData(pack, group);
        if (crateRarity == Rarity.Excellent)
        {
            infoTxt.Text = Texts.Say("Contains <color=green>Good</color>, <color=#00ffffff>Better</color> or \n<color=purple>Excellent</color> equipment")
                + "\n" + Texts.Say($"<size=20>Get </size><color=purple>Excellent</color> <size=20>equipment in </size><color=yellow>{pack.upOpen}</color><size=20> opens</size>");
        }
        // It counts by the server's clock, and goes on when the shop was left meanwhile.
        if (pack.timeRemaining > 0)
        {
            timeCr.Run(ServerTime.Now + pack.timeRemaining, Draw);
        }
        else
        {
            timeCr.Stop();
        }
        Draw();
    }

    public override void DrawPrice() => Draw();

    public void OnBuy(PriceData price)
    {
        Click(price);
        priceData = price;
        OnBuyPack();
    }

    public override void OnBuyPack()
    {
        if (priceData is { } price && !CheckPrice(price))
        {
            string placement = crateRarity switch
            {
                Rarity.Normal => "BuyOfficerCrateRewardVideo",
                Rarity.Excellent => "BuyExecutiveCrateRewardVideo",
                _ => "",
            };
            Buy(price == Film ? adsBtn : price.priceType == CostType.Key ? keyBtn : priceBtn, price, placement, OnUpdateBuy);
        }
    }

    public void OnUpdateBuy(BuyPackDataResponse reply) => CrateOpening.Show(reply, this, crateRarity, crateRarity == Rarity.Normal ? CRMCrateType.CRATE_SILVER : CRMCrateType.CRATE_GOLD);

    public Image GetKeyButtonForTutorial() => keyBtn.Face!;
}

/// <summary>Supplies open once or ten times, and promise something for patience.</summary>
public sealed partial class SuppliesItem : ShopItem
{
    public override void OnStarted()
    {
        x1Btn.AddListener(() => OnBuy(data.price[0]));
        x10Btn.AddListener(() => OnBuy(data.price[1]));
    }

    public override PriceData? GetPrice(List<PriceData> prices) => prices[0];

    public override void SetData(GroupItemData pack, GroupData group)
    {
        base.SetData(pack, group);
        DrawPrice();
        infoTxt.Text = Texts.Say($"<size=33>Get <color=#e2a6ff>Excellent</color> in <color=yellow>{pack.upOpen}</color> opens</size>");
        promiseTxt.Text = Texts.Say($"Get <color=#e2a6ff>S Grade Excellent</color> in <color=yellow>{pack.downOpen}</color> opens");
    }

    public override void DrawPrice()
    {
        x1Price.SetData(data.price[0], false);
        x10Price.SetData(data.price[1], false);
    }

    public void OnBuy(PriceData price)
    {
        priceData = price;
        OnBuyPack();
    }

    public override void OnBuyPack()
    {
        Click(priceData);
        if (priceData is { } price && !CheckPrice(price))
        {
            Buy(price == data.price[0] ? x1Btn : x10Btn, price, "", OnUpdateBuy);
        }
    }

    public void OnUpdateBuy(BuyPackDataResponse reply) => CrateOpening.Show(reply, this, Rarity.Excellent, CRMCrateType.CRATE_S);
}

static class CrateOpening
{
    public static void Show(BuyPackDataResponse reply, ShopItem item, Rarity rarity, CRMCrateType crate)
    {
        AudioManager.Instance.PlaySound(SoundName.Open_Chest);
        if (reply.data.userData is { } player)
        {
            GameDataManager.Instance!.ReloadLoginData(player);
        }
        if (reply.data.itemData is { } pack)
        {
            item.SetData(pack, item.groupData);
        }
        CampaignFacts.Note(CRMTriggerConditionEnum.OPEN_CRATE_CRATE, (int)crate);
        var lobby = TitleScreenController.instance!;
        lobby.shopOpenPackPanel.OrNone()?.SetData(reply.data.rewards, rarity);
        lobby.shopPanel.OrNone()?.OnLoadShop();
    }
}
