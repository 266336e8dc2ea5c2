using System.Globalization;
using System.Text.Json.Nodes;

namespace AshBastion.Game;

/// <summary>A campaign with its packs. Each of the six templates has its own picture.</summary>
public sealed partial class CRMPopupBase : Panel
{
    public Button nextBtn = null!, previousBtn = null!;

    CRMCampaignData? _campaignData;

    static TitleScreenController Lobby => TitleScreenController.instance!;

    public override void OnStarted()
    {
        base.OnStarted();
        nextBtn.AddListener(() => Lobby.crmPopupPanel!.Step(_campaignData!, 1));
        previousBtn.AddListener(() => Lobby.crmPopupPanel!.Step(_campaignData!, -1));
    }

    public void SetData(CRMCampaignData campaign)
    {
        _campaignData = campaign;
        background.Sprite = PictureOf(campaign, 2);
        popupConent.Text = Texts.Say(campaign.campaignDescription ?? "");
        float discount = campaign.IapPacks.Max(pack => pack.campaignDiscountPercentage);
        discountValueText.Text = Texts.Say($"{discount.ToString("F0", CultureInfo.InvariantCulture)}%\nValue");
        discountValueText.Object.Parent!.SetActive(discount > 0);
        DrawPacks(campaign.IapPacks);
        if (CampaignHistory.IsNew(campaign) && campaign.campaignTemplate is 5 or 6)
        {
            Protocol_Set.Protocol_SetTemplateExpire_Request(campaign.campaignTemplate, Clock.UnixSeconds + (int)campaign.campaignTimer * 60);
        }
        time.Run(ServerTime.Now + (int)CampaignHistory.Left(campaign) * 60, Hide);
        nextBtn.Hidden(CRMPopupPanel.Beside(campaign, 1) is null);
        previousBtn.Hidden(CRMPopupPanel.Beside(campaign, -1) is null);
    }

    /// <param name="kind">1 the button's picture, 2 the popup's.</param>
    /// <returns>Its own, its template's, or the first template's where the game does not know that one.</returns>
    public static Sprite? PictureOf(CRMCampaignData campaign, int kind)
    {
        return (campaign.campaignAssets?.Find(asset => asset.asset_type == kind)?.asset_value is { Length: > 0 } own ? ArtLibrary.Find("CRMAsset/" + own) : null)
            ?? OfTemplate(campaign.campaignTemplate) ?? OfTemplate(1);

        Sprite? OfTemplate(long template) => ArtLibrary.Find(string.Create(CultureInfo.InvariantCulture, $"CRMAsset/{kind}{template - 1}00"));
    }

    public override void Show()
    {
        if (_campaignData is not { } campaign)
        {
            return;
        }
        if (CampaignHistory.IsNew(campaign))
        {
            AnalyticsTracking.Track_Admin_Tool_Campaigns(campaign);
        }
        base.Show();
        AudioManager.Instance.PlaySound(SoundName.Popup_Show);
        CountShow();
        Lobby.crmButtonControl.OrNone()?.GetBtnCoolDown();
    }

    /// <summary>How often it may still come depends on how often it was seen.</summary>
    public void CountShow()
    {
        CampaignHistory.UpdateTriggerValue(_campaignData!);
        Track("open");
    }

    /// <summary>It is sold; another one may stay.</summary>
    public void Close(CRMCampaignData campaign)
    {
        if (_campaignData?.campaignID == campaign.campaignID)
        {
            Hide();
        }
    }

    public override void Hide()
    {
        if (!Object.ActiveInHierarchy)
        {
            return;
        }
        base.Hide();
        GameDataManager.SaveCRMLocalData();
        Track("close");
        Lobby.crmButtonControl.OrNone()?.GetBtnCoolDown();
        Lobby.crmPopupPanel!.Rest();
    }

    void Track(string action) => PellowTracking.Track_Client_Popup(_campaignData!.campaignID.ToString(CultureInfo.InvariantCulture), action);

    void Buy(Button button, CRMCampaignIAPPack pack)
    {
        var campaign = _campaignData!;
        Track("click");
        Transaction.ForMoney(button, pack.packId, () =>
        {
            CampaignHistory.Bought(campaign);       // it is paid: whatever becomes of the answer, it is not sold again
            Protocol_Set.Protocol_BuyCRMCampaign_Request(campaign.campaignID, pack.packId, reply => ClaimReward(pack, reply), null);
        }, pack.campaignRewardList, product: (pack.campaignSku, pack.campaignName), ids: (Api.BuyCampaign, new JsonObject { ["campaign_id"] = campaign.campaignID, ["iap_pack_id"] = pack.packId }));
    }

    void ClaimReward(CRMCampaignIAPPack pack, CRMPopupDataClaimResponse reply)
    {
        if (reply.data.user is { } player)
        {
            GameDataManager.Instance!.ReloadLoginData(player);
        }
        // The next one of the queue waits until the rewards were seen.
        HideKeepAlive();
        var rewards = Lobby.showRewardItemsPanel!;
        rewards.SetData(reply.data.Items, pack.campaignName);
        rewards.SetCloseCallBack(Hide);
    }
}
