namespace AshBastion.Game;

/// <summary>A patrol in the blink of an eye, for energy or a film, a few times a day.</summary>
public sealed class PopupQuickPatrol : Panel, ILayout
{
    const string Placement = "QuickPatrolRewardVideo";
    const int OutOfEnergy = 3;

    public Button adsBtn = null!, EnergyBtn = null!;
    public Label numberRewardText = null!, energyGetPatrol = null!;
    public PatrolLoot content = null!;

    public static int Price => GameDataManager.energyConfig?.config is { energyCostQuickpatrol: > 0 } config ? config.energyCostQuickpatrol : 15;

    static TitleScreenController Lobby => TitleScreenController.instance!;

    public override void OnStarted()
    {
        base.OnStarted();
        adsBtn.AddListener(() => GetReward("Ads"));
        EnergyBtn.AddListener(() => GetReward("Energy"));
    }

    public void LoadDataQuickEarnings()
    {
        if (GameDataManager.quickPatrolConfig is not { } quick)
        {
            return;
        }
        if (!Object.ActiveInHierarchy)
        {
            AudioManager.Instance.PlaySound(SoundName.Popup_Show);
            AudioManager.Instance.PlaySound(SoundName.Show_Reward);
        }
        Show();
        content.Draw(quick.listItems, isLarge: true);
        bool byFilm = quick.numberAdsQuickPatrol > 0, byEnergy = quick.numberQuickPatrol > 0;
        adsBtn.Hidden(!byFilm);
        EnergyBtn.Hidden(!byEnergy);
        // One way alone stands in the middle.
        adsBtn.Face!.Element.Place(byEnergy ? 250 : 450, 670);
        EnergyBtn.Face!.Element.Place(byFilm ? 650 : 450, 670);
        numberRewardText.Text = Texts.Say($"Remaining: {quick.numberQuickPatrol}");
        int energy = GameDataManager.LoginData.energy;
        global::AshBastion.Game.Price.Draw(energyGetPatrol, Price, energy);
        if (energy < Price)
        {
            CampaignFacts.OutOfResource(OutOfEnergy, CRMFeature.QUICK_PATROL);
        }
    }

    public void GetReward(string data)
    {
        void Send() => Protocol_Set.Protocol_PostQuickPatrol_Request(data, GetRewardDataQuickPatrol, null);
        if (data == "Ads")
        {
            Transaction.ForFilm(adsBtn, Placement, Send, Reload);
        }
        else if (GameDataManager.LoginData.energy < Price)
        {
            Hide();
            Lobby.patrolEnergyInsufficient.OrNone()?.Show();
        }
        else
        {
            Transaction.Run(EnergyBtn, Send, Reload);
        }
    }

    /// <summary>Another day has begun, or the last one was used up.</summary>
    public void Reload() => Protocol_Set.Protocol_QuickPatrol_Request(reply =>
    {
        GameDataManager.quickPatrolConfig = reply.data;
        if (Object.ActiveInHierarchy)
        {
            LoadDataQuickEarnings();
        }
    });

    void GetRewardDataQuickPatrol(DataRewardPatrolResponse reply)
    {
        Hide();
        Header.Instance.checkLevelUpFx = true;
        GameDataManager.Instance!.ReloadLoginData(reply.data.userData);
        Header.Instance.RequestEnergy();
        Lobby.OnLoadEventsData();
        Lobby.OnCheckNotification();        // a new level may have its reward in the growth fund
        if (reply.data.listItems is [{ value: > 0 }, ..])
        {
            Lobby.showRewardItemsPanel.OrNone()?.SetData(reply.data.listItems, "QuickPatrol");
            Lobby.mainGameUI.OrNone()?.ShowPatrolUI();
        }
    }

    void ILayout.Build()
    {
        this.Spans(480, 1350);
        defaultCloseBtn = this.Cover().Object.Add(new Button { PressMove = 0 });
        var box = this.Frame(540, 940, 900, 820);
        box.Object.Add(new GeneralPopupTweener { duration = 0.18f });
        box.Ribbon(Texts.Of("patrol_quick"), 450, 26, 700);
        closeButton = box.CloseButton(866, 30);
        box.Paragraph(Texts.Of("feature_quick_earning"), 450, 170, 760, 84, 34).Centred().Colour(Kit.QuietText);
        box.Inset(450, 372, 836, 270);
        content = PatrolLoot.Make(box, 450 - 1.5f * 200, 372, 184, 200);
        numberRewardText = box.Caption("", 450, 550, 600, 34).Colour(Kit.NumberText);
        adsBtn = box.PriceButton(ButtonKind.Blue, "", "ui/common/video", Texts.Of("btn_free"), 250, 670, 370, 150, out _);
        EnergyBtn = box.PriceButton(ButtonKind.Green, "", "Currency/6", "", 650, 670, 370, 150, out energyGetPatrol);
    }
}

/// <summary>Says how much energy is missing, and leads to more.</summary>
public sealed class PatrolEnergyInsufficient : Panel, ILayout
{
    public Label descriptionText = null!;
    public Button goNowBtn = null!;

    static TitleScreenController Lobby => TitleScreenController.instance!;

    public override void OnStarted()
    {
        base.OnStarted();
        goNowBtn.AddListener(() =>
        {
            Hide();
            Lobby.patrolPanel.OrNone()?.Hide();
            Header.Instance.OfferEnergy();
        });
    }

    public override void Show()
    {
        base.Show();
        AudioManager.Instance.PlaySound(SoundName.Popup_Show);
        descriptionText.Text = Texts.Say($"You need {PopupQuickPatrol.Price - GameDataManager.LoginData.energy} more energy");
    }

    void ILayout.Build()
    {
        var box = this.Popup(Texts.Of("energy_empty"), 860, 640, out closeButton);
        box.Image("Currency/6", 430, 210, 190, 190);
        descriptionText = box.Title("", 430, 360, 740, 42);
        goNowBtn = box.Button(ButtonKind.Gold, Texts.Of("energy_title"), 430, 500, 560, 150);
    }
}
