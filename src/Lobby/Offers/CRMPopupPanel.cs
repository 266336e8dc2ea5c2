namespace AshBastion.Game;

/// <summary>Finds the campaigns whose conditions hold and shows them, one after the other.</summary>
public sealed class CRMPopupPanel : Component
{
    public CRMPopupBase popup = null!;

    readonly CampaignConditions conditions = new();
    readonly List<CRMCampaignData> queuePopupShow = [];
    bool hasChosen;

    public List<int> multiLevelUp { set => conditions.multiLevelUp = value; }

    public void CheckCampaign(CRMLocationCheckEnum location)
    {
        foreach (var campaign in GameDataManager.crmCampaignData ?? [])
        {
            bool comes = (conditions.IsMet(campaign, location) && CampaignHistory.CheckValid(campaign))
                || (location == CRMLocationCheckEnum.ENTER_MAIN_MENU && CampaignHistory.CheckRepopup(campaign));
            if (comes && !queuePopupShow.Contains(campaign) && campaign.IapPacks is { Count: > 0 })
            {
                queuePopupShow.Add(campaign);
            }
        }
        queuePopupShow.Sort(static (a, b) => b.campaignOrder.CompareTo(a.campaignOrder));
        hasChosen = false;
        Rest();
        GameDataManager.SaveCRMLocalData();
    }

    /// <summary>One waits for its turn in the <see cref="Agenda"/>.</summary>
    public bool HasNext => !hasChosen && queuePopupShow.Count > 0;

    public void ShowPopupInQueue()
    {
        var next = queuePopupShow[0];
        queuePopupShow.RemoveAt(0);
        popup.SetData(next);
        popup.ComeUp();
    }

    /// <summary>One that the player chose among those that run. After it nothing more comes by itself, until the next look at the campaigns.</summary>
    public void CheckAndShowCampaign(CRMCampaignData campaign)
    {
        hasChosen = true;
        popup.SetData(campaign);
        popup.Show();
    }

    /// <summary>The latest rewards and pieces of equipment count until here.</summary>
    public void Rest()
    {
        if (!HasNext && !MainGameUI.IsOpen(popup))
        {
            GameDataManager.tempGadgetData.Clear();
            GameDataManager.tempEquipmentData.Clear();
            GameDataManager.tempRewardData.Clear();
            conditions.temmpItemID = 0;
        }
    }

    /// <summary>The running campaign before (-1) or after (1) this one, if there is any.</summary>
    public static CRMCampaignData? Beside(CRMCampaignData from, int way)
    {
        var running = GameDataManager.activeCampaignData;
        int at = running.FindIndex(campaign => campaign.campaignID == from.campaignID);
        return at < 0 ? null : running.ElementAtOrDefault(at + way);
    }

    /// <summary>Who leafs on has chosen what he sees, too.</summary>
    public void Step(CRMCampaignData from, int way)
    {
        if (Beside(from, way) is { } other)
        {
            hasChosen = true;
            popup.SetData(other);
            popup.CountShow();
        }
    }
}
