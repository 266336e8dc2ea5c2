/*
 * Sells a pack with a piece of equipment, and shows what merging it gives and which gift a first
 * payment brings. Take accepts the server's reply, keeps the pack and draws it; without a kept
 * pack, Show and Buy do nothing. Show lets Arrange fit the layout to the player's state, then
 * opens. Buy leads through Claim to OnUpdateClaim, which clears the pack and hands over the
 * rewards. Build puts merge and gift inside a narrow frame or on a card beside it, and a null card
 * marks the narrow layout.
 */
using System.Globalization;

namespace AshBastion.Game;

/// <summary>The first offer for a new player, or the one that takes its place: a piece of equipment, and what to merge it with.</summary>
public sealed class StarterPackPanel : OfferPopup
{
    const float CardWidth = 680, CardHeight = 590;
    const int Revolver = 3000215, UndoubtedlyNeed = 300000657;

    /// <summary>A tall frame has room for the merge from the start, or none.</summary>
    readonly float extra = Canvas.IsWide || !HasMerge ? 0 : 160;

    readonly BasicItem[] itemDemo = new BasicItem[3];
    SceneObject demoMerge = null!;
    Label textInfo = null!;
    StarterIapPack? pack;

    /// <summary>He has not looked at it yet in this lobby.</summary>
    bool isNew;
    SceneObject firstPurchase = null!;
    Cells<BasicItem> firstPurchaseRewardItem = null!;
    Element? card;

    protected override string Art => "starter-pack";
    protected override string Scene => "newbie-pack";
    protected override int Light => 0xffb53e;
    protected override float Extra => extra;

    static bool HasPaid => GameDataManager.LoginData.purchaseCount > 0;

    /// <summary>It tells what its gear can be merged into. The Blue Revolver does not to whoever has never paid.</summary>
    static bool HasMerge => HasPaid || !GameDataManager.GameSegmentSetting.BlueRevolver;

    static OfferButton? MainButton => Lobby.mainGameUI.OrNone()?.starterPackMainGameUI.OrNone();

    public void Take(StarterPackDataResponse reply)
    {
        // Stops at an empty reply, an empty pack, an offer past its end, or a home screen without
        // the button, since a null result is not true either.
        if (reply.data is not [{ Pack: [var offered, ..] } offer, ..] || MainButton?.ShowUntil(offer.Expiry) != true)
        {
            MainButton?.Hide();
            return;
        }
        (pack, isNew) = (offered, true);
        Draw(offered.PackId switch { UndoubtedlyNeed => "You will undoubtedly need this!", Revolver => "Blue Revolver", _ => "Starter Pack" }, offered.PackId, offered.Items, offer.Expiry);
        DrawMerge(offered.Items.Find(static reward => reward.type == ResourceType.Equipment)!);
    }

    /// <summary>Two of a kind make one of the next rank.</summary>
    void DrawMerge(BaseRewardData piece)
    {
        var better = GameHelper.Clone(piece);
        better.currentRarity = Next(piece.currentRarity);
        itemDemo[0].SetData(piece);
        itemDemo[1].SetData(piece);
        itemDemo[2].SetData(better);
        string rank = $"<color={RarityLooks.Of(better.currentRarity).Named}>{RarityExtensions.DisplayName(better.currentRarity).Replace(' ', '\u00a0')}</color>";     // "Excellent 1" stays in one line
        textInfo.Text = Texts.Say($"You can merge {rank} {Texts.Say(piece.name)} with this");
    }

    public static Rarity Next(Rarity rarity) => rarity < Rarity.Legend ? rarity + 1 : Rarity.Legend;

    /// <summary>Whoever never paid sees the merge, and gets the gift for it as well. The others read what can be merged, except of what they undoubtedly need.</summary>
    void Arrange()
    {
        // HasMerge can turn true after a payment, but extra was fixed when the panel was made, so
        // a narrow frame built without the 160 units still shows no merge.
        bool hasMerge = HasMerge && (card is not null || extra > 0), isTold = HasPaid && pack!.PackId != UndoubtedlyNeed;
        textInfo.Hidden(!hasMerge || !isTold);
        demoMerge.SetActive(hasMerge && !isTold);
        List<BaseRewardData> gift = FirstPurchaseGiftPanel.IsEarned ? [] : Lobby.firstPurchaseGiftPanel.OrNone()?.listFirstPurchaseReward ?? [];
        bool hasGift = gift.Count > 0;
        firstPurchase.SetActive(hasGift);
        SetOnActiveFirstPurchaseGif(gift);
        if (card is not null)
        {
            // The full 590 holds both parts; the merge alone leaves 250, the gift alone 380. The
            // centre moves along below, so the top edge stays.
            card.Height = CardHeight - (hasGift ? 0 : 340) - (hasMerge ? 0 : 210);
            card.Place(CardWidth / 2, card.Height / 2);
            bool isBeside = hasGift || hasMerge;
            card.Object.Parent!.SetActive(isBeside);
            // Centres frame and card as one: on a canvas 2400 wide the frame's middle is at 860,
            // so it spans 364 to 1356 and the card goes on to 2036, with 364 left on both sides.
            Box.Element.Place((Canvas.Width - (isBeside ? CardWidth : 0)) / 2, 959);
        }
        if (hasGift && card is null)
        {
            // The gift takes the lower half of the ground, so the rewards shrink into the upper
            // one: they cover 13 to 139, and the gift begins at 145.
            ArrangeRewards(76, 126, 142);
        }
        else
        {
            ArrangeRewards();
        }
    }

    public void SetOnActiveFirstPurchaseGif(List<BaseRewardData> rewards) => firstPurchaseRewardItem.Fill(rewards, static (cell, reward) =>
    {
        cell.SetData(reward);
        cell.ActiveShowInforReward(reward);
    });

    public override void Show()
    {
        if (pack is null)
        {
            return;
        }
        // Has to come before base.Show, whose Enter takes the scales set here as the goal of its
        // animation. Running at each opening, it also picks up a payment made since the last one.
        Arrange();
        base.Show();
        if (isNew)
        {
            isNew = false;
            AudioManager.Instance.PlaySound(SoundName.Show_Reward);
        }
        TrackShown(pack.PackId, pack.Price.priceValue, GameDataManager.GameSegmentSetting.BlueRevolver ? null : (int)PellowTracking.IAM_ID.STARTER_PACK);
    }

    public override void Buy()
    {
        // Keeps the pack as it was at the press: the field may be replaced or cleared before the
        // claim is sent.
        if (pack is { } sold)
        {
            Transaction.ForMoney(buyBtn, sold.PackId, () => Claim(sold.PackId), sold.Items, report: (sold.PackId.ToString(CultureInfo.InvariantCulture), 0, sold.Price.priceValue));
        }
    }

    public override void Delivered(int item)
    {
        if (pack?.PackId == item)
        {
            pack = null;
            MainButton?.Hide();
            Hide();
        }
    }

    /// <summary>
    /// The two special packs have requests of their own; any other id claims the plain starter
    /// pack. All three answers end in OnUpdateClaim.
    /// </summary>
    void Claim(int packId)
    {
        switch (packId)
        {
            case Revolver:
                Protocol_Set.Protocol_ClaimStarterPack2_Request<BuyPackDataResponse>(OnUpdateClaim, null);
                break;
            case UndoubtedlyNeed:
                Protocol_Set.Protocol_ClaimUndoubtedlyNeed_Request<BuyPackDataResponse>(OnUpdateClaim, null);
                break;
            default:
                Protocol_Set.Protocol_ClaimStarterPack_Request<BuyPackDataResponse>(OnUpdateClaim, null);
                break;
        }
    }

    void OnUpdateClaim(BuyPackDataResponse reply)
    {
        // Reports while the pack's id is still known. If Delivered has cleared the pack already,
        // only the report is left out and the rewards are still granted.
        if (pack is { PackId: var packId })
        {
            string product = IAPManager.GetProducIdFromItemId(packId);
            reply.data.rewards.ForEach(reward => AnalyticsTracking.Track_Buy_Resource(reward.itemId.ToString(CultureInfo.InvariantCulture), reward.type, reward.value, product));
        }
        pack = null;
        MainButton?.Hide();
        Granted(reply.data.userData, reply.data.rewards, "Starter Pack");
    }

    protected override void Build()
    {
        base.Build();
        if (Canvas.IsWide)
        {
            BuildBeside();
            return;
        }
        this.Spans(212, 1792);
        // Lies between name and rewards, from 683 to 833. The rewards' ground begins at 846 with
        // the extra 160 but at 686 without, so Arrange hides the merge then.
        AddMerge(Box, 496, 758, 820);

        // In the lower half of the rewards' ground.
        var gift = Box.Group(496, 826 + Extra + 68, 880, 126, "FirstPurchase");
        gift.Paragraph(Texts.Say("With your first purchase:"), 150, 63, 270, 110, 30).Outlined().Colour(Kit.NumberText);
        AddGift(gift, 585, 63, 122);
    }

    /// <summary>In a wide window there is room for both on a card of their own.</summary>
    void BuildBeside()
    {
        var beside = Box.Group(992 + CardWidth / 2, 200 + CardHeight / 2, CardWidth, CardHeight, "Beside");
        card = beside.Frame(CardWidth / 2, CardHeight / 2, CardWidth, CardHeight).Element;
        AddMerge(beside, CardWidth / 2, 115, 600);
        // Leaves 40 below the gift in either height of the card: 400 + 150 of 590, or 190 + 150 of
        // 380.
        var gift = beside.Inset(CardWidth / 2, HasMerge ? 400 : 190, 600, 300);
        gift.Paragraph(Texts.Say("With your first purchase:"), 300, 62, 560, 90, 36).Centred().Outlined().Colour(Kit.NumberText);
        AddGift(gift, 300, 190, 130);
    }

    void AddMerge(Component parent, float x, float y, float width)
    {
        // Text and row share one place, because Arrange shows at most one of them.
        textInfo = parent.Paragraph("", x, y, width, 150, 40).Centred().Outlined();
        var row = parent.Group(x, y, 520, 150, "Merge");
        for (int i = 0; i < 3; i++)
        {
            itemDemo[i] = row.Item(70 + 190 * i, 75, 140);
        }
        row.Title("+", 165, 75, 50, 60);
        row.Image("ui/common/arrow-right", 355, 75, 40, 46).KeepsProportions = true;
        demoMerge = row.Object;
    }

    void AddGift(Component gift, float x, float y, float size)
    {
        var cells = gift.Group(x, y, 570, size + 4, "Gift");
        cells.Row(14, fits: false).X = Along.Middle;
        firstPurchaseRewardItem = new(() => cells.Item(size: size));
        // Holds the parent and not the cells, so that hiding the gift hides its caption too.
        firstPurchase = gift.Object;
    }
}
