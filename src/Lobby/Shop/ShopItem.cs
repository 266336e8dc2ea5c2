/*
 * Shop cards that show a pack and sell it. SetData binds the pack and its group and lets GetPrice
 * choose the price, so it has to run before a press: Click and Buy read those fields. OnBuyPack
 * decides whether the press may go on, then Buy picks the way of paying by price type and passes
 * along the request to send. The server's reply ends in Granted, which hands the rewards to the
 * lobby and loads the shop again. The kick start pack takes a path of its own with a separate
 * request.
 */
using System.Globalization;

namespace AshBastion.Game;

/// <summary>A pack on the shop's screen: draws what it costs, and buys it.</summary>
public abstract class ShopItem : Component
{
    protected const string ShopId = "0";

    public Button _button = null!;
    public GroupData groupData = null!;
    public GroupItemData data = null!;
    public PriceData? priceData;

    protected static TitleScreenController? Lobby => TitleScreenController.instance.OrNone();
    protected static LoginData Login => GameDataManager.LoginData;

    public override void OnStarted() => _button.OrNone()?.AddListener(OnBuyPack);

    public virtual void SetData(GroupItemData pack, GroupData group)
    {
        (data, groupData) = (pack, group);
        // Null when the pack offers no price that the card accepts. Overrides call this base
        // method first, because what they draw depends on priceData.
        priceData = GetPrice(pack.price);
    }

    public abstract PriceData? GetPrice(List<PriceData> prices);

    /// <summary>It can be taken now, for nothing or for a film.</summary>
    public virtual bool IsGift => priceData is { priceType: CostType.Free or CostType.Ads, countLimitPerDay: > 0 };

    public abstract void OnBuyPack();

    /// <summary>For a pack whose price shows how many keys the player has, or whether his gems suffice.</summary>
    public virtual void DrawPrice()
    {
    }

    /// <summary>True when the player cannot pay; he is told so.</summary>
    public static bool CheckPrice(PriceData? price)
    {
        // A missing price counts as amount 0 and owned 0, and the method then returns false. The
        // cast drops any fraction of the price.
        int amount = (int)(price?.priceValue ?? 0), owned = price is null ? 0 : GameDataManager.Instance!.GetResourceValue(price);
        // Keys are settled here: price 5 with 3 owned plays the sound, opens the dialog and
        // returns true. With 5 owned it falls through to the last line, which is false for keys.
        if (price?.priceType == CostType.Key && owned < amount)
        {
            AudioManager.Instance.PlaySound(SoundName.Denied);
            Lobby?.OnShowNotifiDialog("Not enough chest keys");
            return true;
        }
        // The pattern covers both gems and gold before the && applies, so CoversOrOffers is not
        // called for any other price type.
        return price?.priceType is CostType.Gem or CostType.Gold && !Price.CoversOrOffers(price.priceType, amount, owned);
    }

    /// <summary>
    /// A card without a price is tracked too, as "null" and 0, because callers may report the press
    /// before they check the price.
    /// </summary>
    protected void Click(PriceData? price) =>
        PellowTracking.Track_Client_Click_Item(ShopId, PackId, groupData.groupId.ToString(), groupData.groupOrder, price?.priceType.ToString() ?? "null", price?.priceValue ?? 0);

    string PackId => data.packId.ToString(CultureInfo.InvariantCulture);

    /// <summary>Pays in the way of the price.</summary>
    protected void Buy(Button? button, PriceData price, string placement, Action<BuyPackDataResponse> granted)
    {
        // Copied to locals because the card may be bound to another pack before the reply arrives.
        // The request and its tracking then still speak of the pack that was pressed.
        var (group, pack) = (groupData, data);
        // Nothing is sent at this point. Send is handed to the Transaction call chosen below, and
        // granted runs when the server has replied.
        void Send() => Protocol_Set.Protocol_ShopBuy_Request<BuyPackDataResponse>(group.groupId, pack.packId, price, reply =>
        {
            PellowTracking.Track_Client_Item_Acquired(ShopId, pack.packId.ToString(CultureInfo.InvariantCulture), group.groupId.ToString(), price.priceType.ToString(), price.priceValue);
            granted(reply);
        }, null);

        switch (price.priceType)
        {
            case CostType.Ads:
                Transaction.ForFilm(button, placement, Send, Reload);
                break;
            case CostType.IAP:
                // Contents is passed rather than data.rewards, so a card that adds a bonus can
                // list the full amount.
                Transaction.ForMoney(button, pack.packId, Send, Contents, Reload, (group.groupId.ToString(), group.groupOrder, price.priceValue), isShopItem: true);
                break;
            default:
                // Free packs come this way as well, together with gold, gems and keys. The
                // placement name is not used here.
                Transaction.Run(button, Send, Reload, Attempts);
                break;
        }
    }

    /// <summary>How often a purchase for gold, gems or keys is sent before the player learns that it failed.</summary>
    protected virtual int Attempts => 1;

    /// <summary>What the till says is in it.</summary>
    protected virtual List<BaseRewardData> Contents => data.rewards;

    protected static void Reload() => Lobby?.shopPanel.OrNone()?.OnLoadShop();

    /// <summary>Shows what was granted, and the shop as it is now.</summary>
    protected void Granted(BuyPackDataResponse reply, string source)
    {
        Lobby?.Receive(reply.data.userData, reply.data.rewards, source);
        Reload();
        // Purchases for money are tracked once per reward, each with the store's product id for
        // this pack.
        if (priceData?.priceType == CostType.IAP)
        {
            reply.data.rewards.ForEach(reward =>
                AnalyticsTracking.Track_Buy_Resource(reward.itemId.ToString(CultureInfo.InvariantCulture), reward.type, reward.value, IAPManager.GetProducIdFromItemId(data.packId)));
        }
    }
}

/// <summary>A card of the daily shop.</summary>
public sealed partial class DailyShopItem : ShopItem
{
    const int LookStep = 30;        // percent of discount until its tag has the next colour

    static readonly string[] tagLooks = ["", "~2", "~3"];

    /// <summary>
    /// timeRemaining keeps the value it had when the pack was bound, so it alone would block the
    /// card until the next load. The running countdown is what ends the wait.
    /// </summary>
    bool IsCooling => data.timeRemaining > 0 && cooldown.Left > 0;

    public override bool IsGift => base.IsGift && !IsCooling;

    /// <summary>
    /// Takes the first price that still has uses left today. With a film at 0 and gems at 1 the
    /// card sells for gems; with none left the price is null, the discount tag is hidden and a
    /// press buys nothing.
    /// </summary>
    public override PriceData? GetPrice(List<PriceData> prices) => prices.Find(price => price.countLimitPerDay > 0);

    public override void SetData(GroupItemData pack, GroupData group)
    {
        base.SetData(pack, group);
        var reward = pack.rewards[0];
        packName.Text = Texts.Say(reward.name);
        discountImg.Hidden(pack.discount <= 0 || priceData is null);
        // The step runs from 1 to 30, 31 to 60 and 61 upwards: 30 gives 29 / 30 = 0, 31 gives 1,
        // and 95 gives 3, which is clamped to the last look, 2.
        discountImg.Sprite = ArtLibrary.Find("ui/common/tag-discount" + tagLooks[Math.Clamp((pack.discount - 1) / LookStep, 0, tagLooks.Length - 1)]);
        discountTxt.Text = Texts.Say($"{pack.discount}%\nOFF");
        _rewardItem.SetData(reward, activeOnSetData: true, isRandomTechPart: reward.type == ResourceType.Gadget);
        _rewardItem.ActiveShowInforReward(reward);
        // Has to follow _rewardItem.SetData, since it replaces the picture for rewards of random
        // kind.
        DrawUnknown(_rewardItem, reward);
        // Cards are bound again on reload, so an earlier countdown is stopped even when the new
        // pack needs none.
        cooldown.Stop();
        if (priceData?.priceType == CostType.Ads && pack.timeRemaining > 0)
        {
            cooldown.Run(ServerTime.Now + pack.timeRemaining, Draw);
        }
        Draw();
    }

    /// <summary>What the lot decides has the picture of its kind.</summary>
    public static void DrawUnknown(BasicItem cell, BaseRewardData reward)
    {
        if (reward.itemType == EquipmentType.Random && reward.type is ResourceType.Design or ResourceType.Equipment)
        {
            cell.reward.Sprite = LoadResourcesController.Instance.LoadIconCurrency(reward.type);
            cell.reward.Color = Color.White;
            cell.reward.Element.Size = cell.sizeDeltaResources;
            cell.designBg.Hidden();
            cell.bgEquipmentType.Hidden();
            // A count of 1 is not written; from 2 on it is.
            cell.valueTxt.Hidden(reward.value <= 1);
        }
    }

    public override void OnBuyPack()
    {
        Click(priceData);
        // The press has been tracked by now, but without a price or during the wait it goes no
        // further.
        if (priceData is not { } price || IsCooling)
        {
            return;
        }
        if (price.priceType is CostType.Free or CostType.Ads)
        {
            Buy(_button, price, "BuyDailyPackRewardVideo", Taken);
        }
        else
        {
            // What costs something is confirmed first. The popup gives back its own button, which
            // Buy then uses in place of the card's.
            Lobby?.shopDailyConfirmPopup.OrNone()?.SetData(data, price, button => Buy(button, price, "", Taken));
        }
    }

    void Taken(BuyPackDataResponse reply) => Granted(reply, "DailyShop");
}

/// <summary>Gems for money, gold for gems.</summary>
public sealed partial class ResourcesItem : ShopItem
{
    const float CouponShare = 7.5f;

    /// <summary>With all that comes on top.</summary>
    int total;

    /// <summary>
    /// Built anew with the total, so the purchase names coupon and bonus too while the pack's own
    /// reward keeps its value.
    /// </summary>
    protected override List<BaseRewardData> Contents => [new() { type = data.rewards[0].type, name = data.rewards[0].name, itemId = data.rewards[0].itemId, value = total }];

    public override PriceData? GetPrice(List<PriceData> prices) => prices.FirstOrDefault();

    public override void SetData(GroupItemData pack, GroupData group)
    {
        base.SetData(pack, group);
        var reward = pack.rewards[0];
        bool isGems = group.groupId == PackageType.GemPack, isCoupon = false;
        var setting = GameDataManager.GameSegmentSetting;
        // The last digit of the pack id less one picks the picture: an id ending in 3 gives 2.
        iconPack.Sprite = LoadResourcesController.Instance.LoadIconResources($"pack_{reward.type.ToString().ToLowerInvariant()}_{pack.packId % 10 - 1}");
        iconBonus.Sprite = LoadResourcesController.Instance.LoadIconCurrency(reward.type);
        // Worked example for 500 gems with x2, the raised bonus and a coupon: the bonus is 500,
        // then 1000; the coupon adds 500 / 7.5 rounded up, 67. The card shows 567, the old amount
        // 500 and +1000, and total is 1567.
        int amount = reward.value, bonus = pack.isX2Value ? reward.value : 0;
        if (isGems)
        {
            // The coupon needs the setting, an expiry still ahead in server time, and not to have
            // been used.
            isCoupon = setting.CouponShop && ServerTime.Now < Login.couponShopExpiry && !Login.isUseCoupon;
            bonus *= setting.gems_pack_bonus_up ? 2 : 1;
            amount += isCoupon ? (int)MathF.Ceiling(reward.value / CouponShare) : 0;
        }
        total = amount + bonus;
        quantity.Text = Texts.Number(amount);
        priceOld.Text = Texts.Number(reward.value);
        priceOld.Hidden(!isCoupon);
        bonusValue.Text = "+" + Texts.Number(bonus);
        bonusValue.Object.Parent!.SetActive(bonus > 0);
        bonusDescription.Text = Texts.Say($"Purchase value x{3}");
        bonusDescription.Hidden(!(isGems && pack.isX2Value && setting.gems_pack_bonus_up));
        Arrange();
        DrawPrice();
    }

    public override void OnBuyPack()
    {
        Click(priceData);
        // GetPrice takes the first price here whatever its daily limit, so a used-up film has to
        // be turned away now.
        if (priceData is not { } price || (price.priceType == CostType.Ads && price.countLimitPerDay <= 0))
        {
            return;
        }
        // The red price says enough: it costs gems, and more of them lie right above.
        if (price.priceType != CostType.Gem || price.priceValue <= Login.gem)
        {
            Buy(_button, price, "BuyGoldPack", reply => Granted(reply, "ResourceShop"));
        }
    }
}

/// <summary>A chapter's pack, for money.</summary>
public sealed partial class ShopChapterPackItem : ShopItem
{
    const int Worth = 6;        // times its price, bought one by one
    public const int KickStart = 3000221;

    public override PriceData? GetPrice(List<PriceData> prices) => prices.FirstOrDefault();

    public override void SetData(GroupItemData pack, GroupData group)
    {
        base.SetData(pack, group);
        // One id is set apart as chapter 1; the others count from the value of ChapterPack. The
        // kick start pack does not use the number.
        int number = pack.packId == 3000223 ? 1 : pack.packId - (int)PackageType.ChapterPack;
        bool isKickStart = pack.packId == KickStart;
        hero.Hidden(!isKickStart);
        discountValueTxt.Object.Parent!.SetActive(isKickStart);
        packName.Text = isKickStart ? Texts.Say(pack.itemName) : number == 1 ? Texts.Say("Newbie Pack") : Texts.Say($"Chapter {number} Pack");
        bg.Sprite = ArtLibrary.Find(isKickStart ? "ui/offers/scene-kick-start" : $"chapters/chapter-{number:00}");
        // Without a store both price texts stay as they were.
        if (IAPManager.instance.OrNone() is { } store)
        {
            price.Text = store.FindIapPack_Price(pack.packId);
            originPrice.Text = store.PriceText(Worth * store.FindIapPack_PriceValue(pack.packId));
        }
        // Measured after the text is set, because the line through the old price follows its
        // width.
        strike.Width = originPrice.PreferredWidth + 24;
        _rewardItems.Fill(pack.rewards.FindAll(reward => reward.value > 0), (cell, reward) =>
        {
            cell.SetData(reward);
            cell.ActiveShowInforReward(reward);
        });
    }

    public override void OnBuyPack()
    {
        // Does not depend on priceData and goes round Buy and Granted, so the steps after payment
        // are repeated in the callback.
        if (data.packId == KickStart)
        {
            Transaction.ForMoney(_button, KickStart, () => Protocol_Set.Protocol_BuyTimedOffer_Request(Api.KickStartShop, reply =>
            {
                Lobby?.shopPanel.OrNone()?.ChapterPack.KickStartBought();
                Lobby?.Receive(reply.data.UserData, reply.data.ItemList, "KickStartShop");
                Reload();
            }, null), data.rewards);
        }
        else if (priceData is { } price)
        {
            Click(price);
            Buy(_button, price, "", reply => Granted(reply, "ChapterPack"));
        }
    }
}
