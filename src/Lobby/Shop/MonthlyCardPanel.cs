/*
 * Shows two monthly cards side by side and redraws them when a reward reply comes in. Build makes
 * both plates and gives them Changed as their callback; Show needs at least two entries in
 * GameDataManager.MonthlyCard, fills the plates from the first two and slides them in from either
 * side. Changed is static, so it reaches this panel through the lobby, together with the header,
 * the rewards panel and the main screen's dot.
 */
namespace AshBastion.Game;

/// <summary>Both monthly cards, side by side.</summary>
public sealed class MonthlyCardPanel : Panel, ILayout
{
    CardPlate monthly = null!, super = null!;

    static TitleScreenController Lobby => TitleScreenController.instance!;

    public override void Show()
    {
        if (GameDataManager.MonthlyCard is not { Count: >= 2 } cards)
        {
            return;
        }
        base.Show();
        AudioManager.Instance.PlaySound(SoundName.Popup_Show);
        LoadDataUI(cards);
        // Searched only after base.Show, since ActiveInHierarchy also needs the panel itself to be
        // active. The super card's button is tried first; with neither active, the close button
        // takes the focus.
        gamepadDefaultSelectable = Array.Find([super.claimBtn, monthly.claimBtn], static claim => claim.Object.ActiveInHierarchy) ?? closeButton;
        if (Focus.IsShown)
        {
            Focus.Show(gamepadDefaultSelectable!);
        }
        Enter(monthly, -1);
        Enter(super, 1);
        PellowTracking.Track_Client_Trigger_Iam((int)PellowTracking.IAM_ID.MONTHLY_CARD);
    }

    /// <summary>Draws the cards anew where they are to be seen.</summary>
    public void Draw()
    {
        if (Object.ActiveInHierarchy && GameDataManager.MonthlyCard is { Count: >= 2 } cards)
        {
            LoadDataUI(cards);
        }
    }

    void LoadDataUI(List<IAPMonthlyCardData> cards)
    {
        // The place in the list decides the plate, so the order of the entries matters. hasBetter
        // is true when entry 1 has no days left.
        Draw(monthly, cards[0], hasBetter: CardPlate.DaysLeft(cards[1]) == 0);
        Draw(super, cards[1]);

        static void Draw(CardPlate plate, IAPMonthlyCardData card, bool hasBetter = false)
        {
            if (plate.SetData(card, hasBetter))
            {
                plate.Object.AfterRewards(plate.PlayClaimed);
            }
        }
    }

    /// <summary>Also what was bought elsewhere in the lobby ends here.</summary>
    public static void Changed(MonthlyCardReward reply)
    {
        Header.Instance.UpdateResources();
        Lobby.CheckShowButtonSuperMonthlyCard();
        Lobby.showRewardItemsPanel.OrNone()?.SetData(reply.itemList, "MonthlyCard");
        Lobby.monthlyCardPanel.OrNone()?.Draw();
        Lobby.mainGameUI.OrNone()?.DrawMonthlyCardDot();
    }

    static void Enter(CardPlate plate, int side)
    {
        // X is set outright, 264 to either side of the middle (540 - 264 = 276 and 540 + 264 =
        // 804, as in Build). A Show during a slide therefore does not take a half-way place for
        // home.
        var home = plate.Object.LocalPosition with { X = side * 264 };
        Tweens.Value(plate.Object, 0, 1, 0.22f, t =>
        {
            // At t = 0 the plate stands 60 further out and is turned by 3; at t = 1 both terms are
            // zero and it rests at home.
            plate.Object.LocalPosition = home + new Vector3(side * 60 * (1 - t), 0, 0);
            plate.Object.LocalRotation = -side * 3 * (1 - t);
        }).SetUnscaled();
    }

    void ILayout.Build()
    {
        defaultCloseBtn = this.Cover(0x150c26, 0.86f).Object.Add(new Button { PressMove = 0 });
        this.Spans(222, 1588);
        if (Canvas.IsWide)      // the light comes from behind the better card, and fills the window
        {
            this.Image("ui/common/rays", 804, 640, 4000, 4000).Colour(0xffb53e, 0.15f).Object.Add(new Turning { speed = 4 });
            this.Image("ui/common/glow", 804, 845, 2200, 1900).Colour(0xff9a3a, 0.5f);
        }
        else
        {
            this.Image("ui/common/glow-rays", 806, 640, 2200, 2200).Colour(0xffb53e, 0.35f).Object.Add(new Turning { speed = 4 });
        }
        monthly = CardPlate.Make(this, 276, 398 + 595, isSuper: false);
        super = CardPlate.Make(this, 804, 398 + 595, isSuper: true);
        monthly.changed = super.changed = Changed;
        this.Ribbon(Texts.Say("Monthly Cards"), 540, 298, 700, 62);
        closeButton = this.CloseButton(1006, 298);
    }
}
