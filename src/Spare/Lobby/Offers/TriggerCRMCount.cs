/*
 * Builds one text from the campaign lists, the purchase count and the trigger counters when the
 * panel is opened; it stays as it was until the next opening.
 */
using System.Globalization;
using System.Text;

namespace AshBastion.Game;

/// <summary>For developers: the campaigns that the server sent, those that run, and what has been counted for them.</summary>
public sealed class TriggerCRMCount : Component
{
    public Button open = null!, close = null!;
    public Label info = null!;
    public SceneObject oj = null!;

    public override void OnStarted()
    {
        open.AddListener(Show);
        close.AddListener(Hide);
    }

    public void Show()
    {
        // The campaign list may be null and then counts as empty, so the line keeps its heading
        // without any ids.
        var text = new StringBuilder("User crm : ").AppendJoin(' ', (GameDataManager.crmCampaignData ?? []).Select(campaign => campaign.campaignID)).Append('\n');
        text.Append("Active crm : ").AppendJoin(' ', GameDataManager.activeCampaignData.Select(campaign => campaign.campaignID)).Append('\n');
        text.Append(CultureInfo.InvariantCulture, $"buy iap time (total)  count = {GameDataManager.LoginData.purchaseCount}\n");
        foreach (var (counter, count) in GameDataManager.CRMTriggerCount)
        {
            // Counters with this mark anywhere in their name are left out of the list.
            if (!counter.Contains("CLAIM_ITEM_TIMES_", StringComparison.Ordinal))
            {
                text.Append(CultureInfo.InvariantCulture, $"{counter}: count = {count}\n");
            }
        }
        info.Text = text.ToString();
        oj.SetActive(true);
    }

    public void Hide() => oj.SetActive(false);
}
