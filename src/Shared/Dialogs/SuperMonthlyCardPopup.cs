namespace AshBastion.Game;

/// <summary>Offers the super monthly card alone: in the lobby, and at the end of a battle.</summary>
public sealed class SuperMonthlyCardPopup : Panel, ILayout
{
    CardPlate plate = null!;

    /// <summary>The card was bought, or claimed from, here.</summary>
    public Action<MonthlyCardReward>? changed;

    public override void Show()
    {
        if (GameDataManager.MonthlyCard is not { Count: > 1 })
        {
            return;
        }
        base.Show();
        AudioManager.Instance.PlaySound(SoundName.Popup_Show);
        Draw();
    }

    /// <summary>Draws the card anew where it is to be seen.</summary>
    public void Draw()
    {
        if (Object.ActiveInHierarchy && GameDataManager.MonthlyCard is [_, var card, ..])
        {
            plate.SetData(card);
        }
    }

    void Changed(MonthlyCardReward reply)
    {
        Draw();
        changed?.Invoke(reply);
    }

    void ILayout.Build()
    {
        defaultCloseBtn = this.Cover(0x150c26, 0.86f).Object.Add(new Button { PressMove = 0 });
        this.Spans(335, 1561);
        this.WideRays(620, 0xffb53e);
        this.Image("ui/common/glow-rays", 540, 620, 2000, 2000).Colour(0xffb53e, 0.35f).Object.Add(new Turning { speed = 4 });
        var box = this.Group(540, 960, 504, 1190, "Plate");
        box.Object.Add(new GeneralPopupTweener { duration = 0.22f });
        plate = CardPlate.Make(box, 252, 595, isSuper: true);
        plate.changed = Changed;
        closeButton = box.CloseButton(486, 22);
        gamepadDefaultSelectable = closeButton;
    }
}
