/*
 * Celebrates one or more new account levels and adds up their rewards for display. Show works out
 * the level and the sums; Hide confirms that level, refreshes the header and tells the campaigns.
 * Hide relies on the level and lastLevel that Show stored.
 */
using System.Globalization;

namespace AshBastion.Game;

/// <summary>Celebrates a new level of the account.</summary>
public sealed partial class LevelUpPanel : Panel
{
    public Label levelText = null!, descriptionLevelText = null!, gemText = null!, energyText = null!;

    /// <summary>The level that was celebrated before.</summary>
    public int lastLevel;

    static TitleScreenController? Lobby => TitleScreenController.instance.OrNone();

    /// <summary>The level that is celebrated now.</summary>
    int level;

    public override void Show()
    {
        // A second call while the panel is open would play the sounds and start the counting
        // again.
        if (Object.ActiveInHierarchy)
        {
            return;
        }
        base.Show();
        AudioManager.Instance.PlaySound(SoundName.Popup_Show);
        AudioManager.Instance.PlaySound(SoundName.Account_LeveUp);
        lastLevel = PlayerDataPrefs.levelPlayer;
        // With checkLevelUpFx the panel celebrates just the next level, 4 to 5. Otherwise it goes
        // straight to the login's level, so 4 to 7 adds up rows 5, 6 and 7.
        level = Header.Instance.checkLevelUpFx ? lastLevel + 1 : GameDataManager.LoginData.level;
        int gems = 0, energy = 0;
        var rows = GameDataManager.playerAccountLevelData?.config ?? [];
        // Rows are indexed by level. Levels past the end of the table, or a missing table, add
        // nothing to the sums.
        for (int i = lastLevel + 1; i <= level && i < rows.Count; i++)
        {
            // The first reward counts as gems and the second as energy, by position alone. A row
            // with fewer than two is passed over.
            if (rows[i].reward is [var first, var second, ..])
            {
                gems += first.value;
                energy += second.value;
            }
        }
        levelText.Text = level.ToString(CultureInfo.InvariantCulture);
        descriptionLevelText.Text = Texts.Say($"Reached Adventure Lv.{level}!");
        CountUp(gemText, gems);
        CountUp(energyText, energy);
        Header.Instance.RequestEnergy();
        Lobby?.TryLoadIAPValuePack(IAPValuePackType.Adventure);
    }

    void CountUp(Label label, int amount) =>
        Tweens.Value(Object, 0, amount, 0.5f, n => label.Text = "x " + (int)MathF.Round(n)).SetDelay(0.2f).SetUnscaled().OnStart(() => label.Text = "x 0");

    public override void Hide()
    {
        // Hiding a closed panel must not confirm the level or note it for the campaigns again.
        if (!Object.ActiveInHierarchy)
        {
            return;
        }
        base.Hide();
        AudioManager.Instance.FadeOutSounds(0.4f);      // the next level has the same fanfare
        News.ConfirmLevel(level);
        if (Header.Instance.checkLevelUpFx)
        {
            Header.Instance.LevelUpFX(false);
        }
        else
        {
            Header.Instance.UpdateInfoUser();
        }
        int reached = GameDataManager.LoginData.level;      // campaigns may wait for it
        CampaignFacts.Note(CRMTriggerConditionEnum.ACCOUNT_LEVEL, reached);
        if (Lobby?.crmPopupPanel.OrNone() is { } campaigns)
        {
            // This lists each level after lastLevel up to the login's: 4 and 7 give 5, 6, 7. Max
            // is needed because Range throws on a negative count.
            campaigns.multiLevelUp = [.. Enumerable.Range(lastLevel + 1, Math.Max(0, reached - lastLevel))];
        }
        Lobby?.mainGameUI.OrNone()?.SetValueCRM(CRMLocationCheckEnum.EXIT_LEVEL_UP, true);
    }
}
