using System.Globalization;

namespace AshBastion.Game;

/// <summary>Refills the energy a few times a day: for gems, each time dearer, or for a film.</summary>
public sealed class EnergyPanel : Panel, ILayout
{
    const int Step = 100, Dearest = 400;
    const float Width = 900, Height = 720, First = 250, RowPitch = 250;
    const string Placement = "EnergyRewardVideo";

    public Button gemBtn = null!, adsBtn = null!;
    public Label turnBuyGemText = null!, turnBuyAdsText = null!, costGemText = null!;
    public SceneObject byGem = null!, byAds = null!;

    Element frame = null!, ribbon = null!;
    int costGemToBuy = Step;

    static TitleScreenController? Lobby => TitleScreenController.instance.OrNone();

    public override void OnStarted()
    {
        base.OnStarted();
        gemBtn.AddListener(BuyEnergy);
        adsBtn.AddListener(AdsEnergy);
    }

    public override void Show()
    {
        base.Show();
        AudioManager.Instance.PlaySound(SoundName.Popup_Show);
        UpdateEnergyPanel();
        Reload();
    }

    public void UpdateEnergyPanel()
    {
        if (GameDataManager.userEnergyData is not { } state)
        {
            return;
        }
        turnBuyGemText.Text = Texts.Say($"Chances Today: {state.energyGemRemain}");
        turnBuyAdsText.Text = Texts.Say($"Chances Today: {state.energyAdsRemain}");
        bool isSold = state.energyGemRemain > 0;
        if (isSold)
        {
            costGemToBuy = Dearest - Step * state.energyGemRemain;
            Price.Draw(costGemText, costGemToBuy, GameDataManager.LoginData.gem, "X");
        }
        else
        {
            costGemText.Text = $"<color=red>{Texts.Say("N/A")}</color>";
        }
        byGem.SetActive(isSold);
        Arrange(isSold ? 2 : 1);
        adsBtn.Interactable = state.energyAdsRemain > 0;
    }

    public void BuyEnergy()
    {
        if (GameDataManager.userEnergyData is { energyGemRemain: > 0 } && Price.CoversOrOffers(CostType.Gem, costGemToBuy, GameDataManager.LoginData.gem, this))
        {
            Transaction.Run(gemBtn, () => Protocol_Set.Protocol_BuyEnergyByGem_Request(OnLoadEnergyUserData), Reload, isOnlyChance: true);     // the next press buys the next refill, which costs more
        }
    }

    public void AdsEnergy()
    {
        if (GameDataManager.userEnergyData is { energyAdsRemain: > 0 })
        {
            Transaction.ForFilm(adsBtn, Placement, () => Protocol_Set.Protocol_BuyEnergyByAds_Request(OnLoadEnergyUserData, null), Reload);
        }
    }

    /// <summary>Another day may have begun, or a refill was bought without an answer: then the next one has another price.</summary>
    public void Reload() => Protocol_Set.Protocol_GetEnergyUserData_Request(reply =>
    {
        if (GameDataManager.userEnergyData is { } shown && (shown.energyGemRemain, shown.energyAdsRemain) != (reply.data.energyGemRemain, reply.data.energyAdsRemain))
        {
            Protocol_Set.ForgetLost();
        }
        Header.Instance.LoadUIEnergy(reply);
        UpdateEnergyPanel();
    }, null);

    public void OnLoadEnergyUserData(UserEnergyDataResponse reply)
    {
        var game = GameDataManager.Instance!;
        Lobby?.SetClaimEffect(ResourceType.Energy, Vector3.Zero);
        Protocol_Set.Protocol_UpdateProfile_Request(GameDataManager.LoginData, game.ReloadLoginData);
        GameDataManager.userEnergyData = reply.data;
        Hide();
        Header.Instance.UpdateEnergyUI();
    }

    void Arrange(int rows)
    {
        frame.Height = Height - (2 - rows) * RowPitch;      // places count from its upper edge
        ribbon.Place(Width / 2, 26);
        closeButton!.Face!.Element.Place(866, 30);
        byGem.Get<Element>()!.Place(Width / 2, First);
        byAds.Get<Element>()!.Place(Width / 2, First + (rows - 1) * RowPitch);
    }

    void ILayout.Build()
    {
        this.Spans(520, 1290);
        var cover = this.Cover();
        defaultCloseBtn = cover.Object.Add(new Button { PressMove = 0 });
        var box = this.Frame(540, 930, Width, Height);
        frame = box.Element;
        box.Object.Add(new GeneralPopupTweener { duration = 0.18f });
        ribbon = box.Ribbon(Texts.Of("label_energy"), Width / 2, 26, 700).Object.Parent!.Get<Element>()!;
        closeButton = box.CloseButton(866, 30);
        var config = GameDataManager.energyConfig?.config;
        byGem = Row(First, config?.energyReceivedGem ?? 0, out turnBuyGemText).Object;
        gemBtn = byGem.PriceButton(ButtonKind.Green, "", "Currency/1", "", 640, 102, 280, 124, out costGemText);
        byAds = Row(First + RowPitch, config?.energyReceivedAds ?? 0, out turnBuyAdsText).Object;
        adsBtn = byAds.PriceButton(ButtonKind.Blue, "", "ui/common/video", Texts.Of("btn_free"), 640, 102, 280, 124, out _);

        Image Row(float y, int energy, out Label left)
        {
            var row = box.Inset(Width / 2, y, 800, 210);
            row.Image("Currency/6", 110, 96, 130, 130);
            row.Title("+" + energy.ToString(CultureInfo.InvariantCulture), 300, 76, 200, 62).Left();
            left = row.Text("", 335, 140, 270, 27).Left().Colour(Kit.QuietText);
            return row;
        }
    }
}
