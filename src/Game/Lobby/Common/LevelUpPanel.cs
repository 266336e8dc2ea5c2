/*
 * Celebrates a new account level and, on closing, passes the news on to the lobby. Show takes the
 * levels between the stored PlayerDataPrefs.levelPlayer and the new one, adds up their rewards and
 * moves the stored level forward. Hide works with the lastLevel that Show left behind, so it
 * counts on a Show before it. ILayout.Build makes the labels that Show fills and has to run first.
 */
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
        // Read before levelPlayer is overwritten below; the other way round the range of levels
        // would lose its start.
        lastLevel = PlayerDataPrefs.levelPlayer;
        // While checkLevelUpFx is set, the celebrated level is the stored one plus one, whatever
        // the login data says.
        int level = Header.Instance.checkLevelUpFx ? lastLevel + 1 : GameDataManager.LoginData.level;
        PlayerDataPrefs.levelPlayer = level;
        int gems = 0, energy = 0;
        var rows = GameDataManager.playerAccountLevelData?.config ?? [];
        // Rows are indexed by level: from 4 to 6 this adds rows 5 and 6. Levels beyond the table
        // add nothing.
        for (int i = lastLevel + 1; i <= level && i < rows.Count; i++)
        {
            // Position decides: the first reward counts as gems, the second as energy. A row with
            // fewer than two is passed over.
            if (rows[i].reward is [var first, var second, ..])
            {
                gems += first.value;
                energy += second.value;
            }
        }
        levelText.Text = level.ToString(CultureInfo.InvariantCulture);
        descriptionLevelText.Text = $"Reached Adventure Lv.{level}!";
        CountUp(gemText, gems);
        CountUp(energyText, energy);
        Header.Instance.RequestEnergy();
        Lobby?.TryLoadIAPValuePack(IAPValuePackType.Adventure);
    }

    /// <summary>
    /// The label keeps its old text during the delay of 0.2 s, and only then starts from "x 0".
    /// </summary>
    void CountUp(Label label, int amount) =>
        Tweens.Value(Object, 0, amount, 0.5f, n => label.Text = "x " + (int)MathF.Round(n)).SetDelay(0.2f).SetUnscaled().OnStart(() => label.Text = "x 0");

    public override void Hide()
    {
        // A panel that is already closed must not report to the lobby again.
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
            // From lastLevel 4 to level 6 this gives 5 and 6. Enumerable.Range throws on a
            // negative count, hence the Max.
            campaigns.multiLevelUp = [.. Enumerable.Range(lastLevel + 1, Math.Max(0, level - lastLevel))];
        }
        lobby._isDoneLoadData = true;
        lobby.mainGameUI.OrNone()?.SetValueCRM(CRMLocationCheckEnum.EXIT_LEVEL_UP, true);
    }
}

public sealed partial class LevelUpPanel : ILayout
{
    void ILayout.Build()
    {
        this.Cover(alpha: 0.84f);
        closeButton = this.Area(540, 960, Canvas.Width, Canvas.Height);
        var box = this.Group(540, 860, 1000, 1000, "Box");
        box.Object.Add(new GeneralPopupTweener { duration = 0.25f });
        box.Image("ui/common/glow-rays", 500, 400, 900, 900).Object.Add(new Spinning { spin = new Vector3(0, 0, 14) });
        var hex = box.Image("ui/common/level-hex-blue", 500, 400, 300, 318);
        levelText = hex.Title("1", 150, 159, 220, 130);
        box.Ribbon("Level Up", 500, 130, 760);
        descriptionLevelText = box.Title("", 500, 640, 900, 50);
        var rewards = box.Inset(500, 780, 640, 150);
        rewards.Image("Currency/1", 110, 74, 100, 100);
        gemText = rewards.Title("", 220, 74, 150, 46).Left();
        rewards.Image("Currency/6", 410, 74, 100, 100);
        energyText = rewards.Title("", 525, 74, 150, 46).Left();
        this.Caption("Tap to continue", 540, 1420, 700, 40).Object.Add(new Breathing());
    }
}
