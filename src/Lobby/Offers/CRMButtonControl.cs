namespace AshBastion.Game;

/// <summary>The campaigns that run, beside the home screen's button for them.</summary>
public sealed class CRMButtonControl : Panel, ISells, ILayout
{
    Element parent = null!;
    Cells<EventButton> crmButtons = null!;

    static TitleScreenController Lobby => TitleScreenController.instance!;

    public void Init()
    {
        GameDataManager.Instance!.ResetActiveCRM();
        crmButtons.Fill(GameDataManager.activeCampaignData, (row, campaign) =>
        {
            row.icon.Sprite = CRMPopupBase.PictureOf(campaign, 1);
            row.time.format = Countdown.Hours;
            row.name.Text = Texts.Say(campaign.IapPacks[0].campaignName);
            row.Run(ServerTime.Now + CampaignHistory.Left(campaign) * 60, Init);
            row.button.onClick.Clear();
            row.button.AddListener(() =>
            {
                Hide();
                Lobby.crmPopupPanel!.CheckAndShowCampaign(campaign);
            });
        });
    }

    /// <summary>The home screen's button stands as long as any campaign runs, and counts to the next end.</summary>
    public void GetBtnCoolDown()
    {
        GameDataManager.Instance!.ResetActiveCRM();
        var running = GameDataManager.activeCampaignData;
        Lobby.mainGameUI.OrNone()?.CRMPopupBtn.OrNone()?.ShowUntil(running.Count == 0 ? null : ServerTime.Now + (int)running.Min(CampaignHistory.Left) * 60 + 30, GetBtnCoolDown);
    }

    public void Delivered(int item)
    {
        if (GameDataManager.crmCampaignData?.Find(campaign => campaign.IapPacks?.Exists(pack => pack.packId == item) == true) is { } bought)
        {
            CampaignHistory.Bought(bought);
            Lobby.crmPopupPanel.OrNone()?.popup.Close(bought);
            GetBtnCoolDown();
        }
    }

    public void SetUpPosition(Vector3 position) => parent.Object.Position = parent.Object.Position with { Y = position.Y };

    void ILayout.Build()
    {
        defaultCloseBtn = this.Cover(alpha: 0.5f).Object.Add(new Button { PressMove = 0 });
        parent = this.Group(540, 600, 0, 0, "Campaigns");
        var frame = parent.Frame(-30, 0, 700, 100);
        frame.Object.Add(new GeneralPopupTweener { duration = 0.15f });
        frame.Column(12).Padding = new Vector4(26, 26, 28, 34);
        crmButtons = new(() => EventButton.Build(frame, "CRMAsset/1000", ""));
    }
}
