namespace AshBastion.Game;

public sealed partial class CRMPopupBase : ILayout
{
    Image background = null!;
    Label popupTitle = null!, popupConent = null!, discountValueText = null!;
    Countdown time = null!;

    // One pack has the whole room; several have a row each.
    Element single = null!, several = null!;
    CampaignPack one = null!;
    Cells<CampaignPack> rows = null!;

    void DrawPacks(List<CRMCampaignIAPPack> packs)
    {
        bool isSingle = packs.Count == 1;
        single.Object.SetActive(isSingle);
        several.Object.SetActive(!isSingle);
        popupTitle.Text = isSingle ? Texts.Say(packs[0].campaignName) : popupConent.Text;
        popupConent.Object.SetActive(isSingle);
        if (isSingle)
        {
            one.Draw(packs[0], Buy);
        }
        else
        {
            rows.Fill(packs, (row, pack) => row.Draw(pack, Buy));
        }
    }

    void ILayout.Build()
    {
        this.Spans(260, 1638);
        defaultCloseBtn = this.Cover(0x150c26, 0.82f).Object.Add(new Button { PressMove = 0 });
        this.Image("ui/common/glow-rays", 540, 640, 2300, 2300).Colour(0xffb53e, 0.4f).Object.Add(new Turning { speed = 4 });
        background = this.Image("CRMAsset/2000", 540, 930, 990, 1320).Blocks();
        background.Object.Add(new GeneralPopupTweener { duration = 0.22f });
        popupTitle = background.Title("", 495, 742, 760, 56);
        popupConent = background.Paragraph("", 495, 860, 840, 80, 32).Centred().Outlined();

        single = background.Group(495, 1010, 900, 240, "Pack");
        one = CampaignPack.Build(single);
        several = background.Group(495, 1020, 900, 440, "Packs");
        several.Column(8, fits: false).X = Along.Middle;
        rows = new(() => CampaignPack.BuildRow(several));

        var clock = background.Group(495, 40, 400, 60, "Time");
        clock.Image("ui/common/pill", 200, 30, 400, 60);
        clock.Image("ui/common/timer", 36, 30, 48, 48);
        time = Countdown.On(clock.Caption("", 222, 30, 310, 30).Colour(Kit.NumberText), static seconds => Texts.Say($"Time left: {Countdown.Hours(seconds)}"));
        var tag = background.Image("ui/common/tag-discount", 110, 130, 220, 220).Turned(10);
        discountValueText = tag.Paragraph("", 110, 106, 170, 120, 44).Centred().Bold();
        previousBtn = Arrow(44, "left");
        nextBtn = Arrow(946, "right");
        closeButton = background.CloseButton(950, 36);

        Button Arrow(float x, string way)
        {
            var arrow = background.Area(x, 560, 110, 170);
            arrow.Image("ui/common/arrow-" + way, 55, 85, 88, 88).KeepsProportions = true;
            return arrow;
        }
    }
}

/// <summary>A pack of a campaign.</summary>
public sealed class CampaignPack : Component
{
    Cells<BasicItem> items = null!;
    Label? title;
    Label price = null!;
    Button buyBtn = null!;
    Action<Button, CRMCampaignIAPPack>? buy;
    CRMCampaignIAPPack pack = null!;

    public override void OnStarted() => buyBtn.AddListener(() => buy?.Invoke(buyBtn, pack));

    public void Draw(CRMCampaignIAPPack pack, Action<Button, CRMCampaignIAPPack> buy)
    {
        (this.pack, this.buy) = (pack, buy);
        title?.Text = Texts.Say(pack.campaignName);
        bool isFree = pack.campaignPrice?.priceType == CostType.Free;
        price.Text = isFree ? Texts.Of("btn_free") : IAPManager.instance.OrNone()?.FindIapPack_Price(pack.campaignSku) ?? "";
        buyBtn.Interactable = !isFree;
        items.Fill(pack.campaignRewardList, (cell, reward) =>
        {
            cell.SetData(reward);
            cell.ActiveShowInforReward(reward);
        });
    }

    public static CampaignPack Build(Element place)
    {
        var cells = place.Group(450, 120, 880, 210, "Rewards");
        cells.Row(26, fits: false).X = Along.Middle;
        var buy = place.Button(ButtonKind.Gold, " ", 450, 390, 500, 176, textSize: 80);
        buy.Object.Add(new Breathing());
        return place.Object.Add(new CampaignPack { items = new(() => cells.Item(size: 204)), buyBtn = buy, price = Kit.TextOf(buy)! });
    }

    public static CampaignPack BuildRow(EngineObject list)
    {
        var row = list.Inset(0, 0, 880, 140);
        var cells = row.Group(214, 70, 390, 116, "Rewards");
        cells.Row(10, fits: false);
        var buy = row.Button(ButtonKind.Gold, " ", 752, 72, 230, 112, textSize: 44);
        return row.Object.Add(new CampaignPack { items = new(() => cells.Item(size: 116)), title = row.Paragraph("", 512, 70, 220, 110, 30).Centred().Outlined(), buyBtn = buy, price = Kit.TextOf(buy)! });
    }
}
