namespace AshBastion.Game;

/// <summary>What the battle has put into the piggy bank: a strip that comes, fills and goes by itself.</summary>
public sealed class PiggyBankEndMainStage : Component
{
    /// <summary>The pig runs in from the left: above the strip the window ends.</summary>
    static readonly Vector3 start = new(-600, 4, 0), firstStop = new(-340, 4, 0), place = new(-360, 4, 0);

    public Image icon = null!, vfx = null!;
    public CanvasGroup canvasGroup = null!, gemCanvasGroup = null!;
    public PiggyBankPopupContent content = null!;

    public static bool IsDue => GameDataManager.Instance.OrNone()?.playMode == PlayMode.Normal && !PiggyBank.IsOver
        && GameDataManager.PiggyBankUserResponse is not null && GameDataManager.LoginData.tutorialStep >= TutorialStep.UnlockGrowFund;

    public static PiggyBankEndMainStage Make(EngineObject panel)
    {
        var strip = panel.Image("ui/common/panel-inset", 540, 96, 920, 150).Wide(1816, 96);
        var bank = new PiggyBankEndMainStage { canvasGroup = strip.Object.Add<CanvasGroup>() };
        bank.canvasGroup.BlocksInput = false;
        bank.content = PiggyBankPopupContent.Make(strip, 530, 78, 620);
        bank.gemCanvasGroup = bank.content.Object.Add<CanvasGroup>();
        bank.vfx = strip.Image("ui/common/glow", 100, 120, 260, 130).Colour(0xff7ac0, 0.8f);
        bank.icon = strip.Image(null, 100, 70, 150, 150);
        bank.icon.KeepsProportions = true;
        bank.canvasGroup.Alpha = 0;
        return strip.Object.Add(bank);
    }

    /// <summary>Runs in real time, before the way on comes.</summary>
    public Tween PlayAnim()
    {
        var pig = icon.Object;
        return Tweens.Sequence(Object).SetUnscaled()
            .AppendInterval(0.25f).AppendCallback(SetUp).AppendInterval(0.1f)
            .Append(Tweens.Value(Object, 0, 1, 0.22f, alpha => canvasGroup.Alpha = alpha))
            .Append(Tweens.Value(Object, 0, 1, 0.3f, alpha => gemCanvasGroup.Alpha = alpha)).Join(Tweens.Scale(pig, 1, 0.3f).SetEase(Ease.OutBack)).AppendInterval(0.1f)
            .Append(Tweens.MoveLocal(pig, firstStop, 0.2f).SetEase(Ease.InQuad))
            .Append(Tweens.Scale(pig, new Vector3(1.2f, 0.8f, 1), 0.2f)).Join(Tweens.Scale(vfx.Object, 1, 0.2f))
            .Append(Tweens.Scale(pig, 1, 0.2f)).AppendInterval(0.1f)
            .Append(Tweens.Scale(vfx.Object, 0, 0.15f))
            .Append(Tweens.MoveLocal(pig, place, 0.25f)).AppendInterval(0.1f)
            .Append(Tweens.Value(Object, 1, 0, 0.2f, alpha => canvasGroup.Alpha = alpha));
    }

    void SetUp()
    {
        icon.Object.LocalScale = vfx.Object.LocalScale = Vector3.Zero;
        icon.Object.LocalPosition = start;
        gemCanvasGroup.Alpha = 0;
        Protocol_Set.Protocol_PiggyBank_Request(reply =>
        {
            GameDataManager.PiggyBankUserResponse = reply;
            if (this != null && reply.PiggyBankUserDataConfig is [var bank, ..])
            {
                icon.Sprite = ArtLibrary.Find($"PiggyBank/IconEndMainStage/p_end_{bank.PackId}");
                content.SetUp(bank, true);
            }
        });
    }
}
