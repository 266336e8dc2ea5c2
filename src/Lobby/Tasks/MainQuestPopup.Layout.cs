namespace AshBastion.Game;

public sealed partial class MainQuestPopup : ILayout
{
    const float BossHeight = 660, Feet = 874;

    SceneObject stage = null!;

    void ILayout.Build()
    {
        var cover = this.Cover(0x150c26, 0.84f);
        cover.Object.Add(new Button { PressMove = 0 }).onClick.Add(() => Hide());
        this.Image("ui/common/glow-rays", 540, 656, 2100, 2100).Colour(0xff7a3a, 0.5f).Object.Add(new Spinning { spin = new Vector3(0, 0, 4) });
        var box = this.Group(540, 960, Canvas.Width, Canvas.Height, "Box");
        box.Object.Add(new GeneralPopupTweener { duration = 0.22f });
        box.Frame(540, 876, 992, 1180);
        box.Image("ui/events/quest-scene", 540, 628, 948, 640);
        stage = box.Group(540, Feet - BossHeight / 2, BossHeight, BossHeight, "Stage").Object;
        _animAvatar = stage.Figure("figures/bosses/1230000", BossHeight / 2, BossHeight / 2, BossHeight);
        box.Ribbon(Texts.Of("quest_title"), 540, 960, 700, 70);
        _tmpDescription = box.Title("", 540, 1090, 880, 50);
        box.Inset(540, 1250, 904, 236);
        box.Image("ui/home/main-quest", 176, 1248, 116, 116);
        _imgFillProgress = box.Bar("hp", 488, 1248, 476, 76);
        _tmpFillValue = box.Title("", 488, 1245, 430, 42);
        _reward = box.Item(858, 1250, 188);
        btnGoTo = box.Button(ButtonKind.Gold, Texts.Of("btn_go"), 540, 1456, 520, 184, textSize: 80);
        btnClaim = box.Button(ButtonKind.Green, Texts.Of("btn_claim"), 540, 1456, 520, 184, textSize: 72);
        btnClaim.Badge(504, 14, 64).Object.SetActive(true);
        btnClaim.Object.Add(new Breathing());
        closeButton = box.CloseButton(1002, 316);
    }

    /// <summary>The boss comes down on his plate.</summary>
    void Stomp()
    {
        Tweens.Cancel(stage);
        var home = stage.LocalPosition with { Y = Canvas.Height / 2 - (Feet - BossHeight / 2) };
        stage.LocalPosition = home + new Vector3(0, 60, 0);
        Tweens.MoveLocal(stage, home, 0.22f).SetEase(Ease.InCubic).SetUnscaled();
    }
}
