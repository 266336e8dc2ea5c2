using System.Collections;

namespace AshBastion.Game;

/// <summary>A chest opens and shows what is in it, to take or to leave. Time may stand still meanwhile.</summary>
public sealed class ChestUIController : Component
{
    const float OpenedLid = 25; // degrees

    public event EventHandler? TakeClickEvent, LeaveClickEvent;

    public ParticleEmitter? coinParticles;
    public Puppet chestRenderer = null!;
    public PowerupWidget powerupWidget = null!;
    public SceneObject powerupIconPanel = null!, powerupDescriptionPanel = null!, takeButtonPanel = null!, leaveButtonPanel = null!;
    public Button takeButton = null!, leaveButton = null!;
    public ScreenFlash? screenFlash;

    /// <summary>Seconds until the lid is up.</summary>
    public float chestOpenTiming = 0.4f;

    Routine? opening;
    Action take = () => { }, leave = () => { };

    /// <param name="parent">A whole screen.</param>
    public static ChestUIController Make(EngineObject parent)
    {
        var screen = parent.Group(540, 960, 1080, 1920, "Chest");
        var chest = screen.Object.Add<ChestUIController>();
        chest.chestRenderer = screen.Puppet("Equipments/Chest/choice_equipment", 540, 820, 420, 420);
        chest.chestRenderer["hand"].Alpha = 0; // it belongs to chests of which the player chooses a part
        var icon = screen.Group(540, 600, 200, 200);
        var text = screen.Inset(540, 1190, 760, 230);
        chest.powerupWidget = screen.Object.Add(new PowerupWidget
        {
            icon = icon.Image("ui/common/icon-gift", 100, 100, 200, 200),
            nameText = text.Title("", 380, 55, 700, 44),
            descriptionText = text.Paragraph("", 380, 150, 700, 130, 30),
        });
        var (left, right) = (screen.Group(360, 1400, 320, 130), screen.Group(720, 1400, 320, 130));
        chest.leaveButton = left.Button(ButtonKind.Red, Texts.Say("Leave"), 160, 65, 320, 130);
        chest.takeButton = right.Button(ButtonKind.Green, Texts.Say("Take"), 160, 65, 320, 130);
        (chest.powerupIconPanel, chest.powerupDescriptionPanel) = (icon.Object, text.Object);
        (chest.leaveButtonPanel, chest.takeButtonPanel) = (left.Object, right.Object);
        chest.Hide();
        return chest;
    }

    public void SetToPowerup(Powerup powerup) => powerupWidget.SetProperties(new PowerupProperties(powerup));

    public void Show()
    {
        Hide();
        chestRenderer.Enabled = true;
        take = () => Extension.PlayClick(OnTakeClick);
        leave = () => Extension.PlayClick(OnLeaveClick);
        takeButton.onClick.Add(take);
        leaveButton.onClick.Add(leave);
        opening = StartRoutine(Open());
    }

    public void Hide()
    {
        opening?.Stop();
        chestRenderer.Enabled = false;
        foreach (var part in new[] { powerupIconPanel, powerupDescriptionPanel, takeButtonPanel, leaveButtonPanel })
        {
            part.SetActive(false);
        }
        takeButton.onClick.Remove(take);
        leaveButton.onClick.Remove(leave);
    }

    public void OnTakeClick() => TakeClickEvent?.Invoke(this, EventArgs.Empty);

    public void OnLeaveClick() => LeaveClickEvent?.Invoke(this, EventArgs.Empty);

    IEnumerator Open()
    {
        Tweens.Value(Object, 0, OpenedLid, chestOpenTiming, v => chestRenderer["lid"].Turn = v).SetUnscaled();
        yield return Wait.RealSeconds(chestOpenTiming);
        coinParticles?.Play();
        var start = new Vector3(0, 330, 0);
        powerupIconPanel.LocalPosition = start;
        powerupIconPanel.SetActive(true);
        Tweens.Value(Object, 0, 50, 0.5f, v => powerupIconPanel.LocalPosition = start + new Vector3(0, v, 0)).SetEase(Ease.OutBack).SetUnscaled();
        screenFlash?.Flash(3);
        yield return Wait.RealSeconds(0.1f);
        powerupDescriptionPanel.SetActive(true);
        yield return Wait.RealSeconds(1);
        takeButtonPanel.SetActive(true);
        leaveButtonPanel.SetActive(true);
    }
}
