using System.Globalization;

namespace AshBastion.Game;

/// <summary>Celebrates a new level of the account.</summary>
public sealed partial class LevelUpPanel : Panel
{
    public Label levelText = null!, descriptionLevelText = null!, gemText = null!, energyText = null!;

    /// <summary>The level that was celebrated before.</summary>
    public int lastLevel;

    public bool isShowing => canvasGroup.Alpha > 0 && Object.ActiveInHierarchy;

    static TitleScreenController? Lobby => TitleScreenController.instance.OrNone();

    public override void Show()
    {
        base.Show();
        AudioManager.Instance.PlaySound(SoundName.Popup_Show);
        AudioManager.Instance.PlaySound(SoundName.Account_LeveUp);
        lastLevel = PlayerDataPrefs.levelPlayer;
        int level = Header.Instance.checkLevelUpFx ? lastLevel + 1 : GameDataManager.LoginData.level;
        PlayerDataPrefs.levelPlayer = level;
        int gems = 0, energy = 0;
        var rows = GameDataManager.playerAccountLevelData?.config ?? [];
        for (int i = lastLevel + 1; i <= level && i < rows.Count; i++)
        {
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
        if (!Object.ActiveInHierarchy)
        {
            return;
        }
        base.Hide();
        if (Header.Instance.checkLevelUpFx)
        {
            Header.Instance.LevelUpFX(false);
        }
        if (Lobby is not { } lobby)
        {
            return;
        }
        int level = GameDataManager.LoginData.level;
        lobby.newFeaturePopup.OrNone()?.CheckUnlockNewStage();
        GameDataManager.CRMTriggerCheck[CRMTriggerConditionEnum.ACCOUNT_LEVEL] = level;
        if (lobby.crmPopupPanel.OrNone() is { } campaigns)
        {
            campaigns.multiLevelUp = [.. Enumerable.Range(lastLevel + 1, Math.Max(0, level - lastLevel))];
        }
        lobby._isDoneLoadData = true;
        lobby.mainGameUI.OrNone()?.SetValueCRM(CRMLocationCheckEnum.EXIT_LEVEL_UP, true);
    }
}
