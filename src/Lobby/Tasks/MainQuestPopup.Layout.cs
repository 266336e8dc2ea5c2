namespace AshBastion.Game;

public sealed partial class MainQuestPopup : ILayout
{
    const float BossHeight = 690, Feet = 874;
    const float StageY = Feet - 0.456f * BossHeight;        // every boss stands so far below the middle of his picture

    SceneObject stage = null!, ground = null!;
    Image light = null!;

    void ILayout.Build()
    {
        this.Spans(214, 1548);
        var cover = this.Cover(0x150c26, 0.84f);
        cover.Object.Add(new Button { PressMove = 0 }).onClick.Add(() => Hide());
        this.Image("ui/common/rays", 540, 656, 2700, 2700).Colour(0xff7a3a, 0.32f).Object.Add(new Spinning { spin = new Vector3(0, 0, 4) });
        var box = this.Group(540, 960, Canvas.Width, Canvas.Height, "Box");
        box.Object.Add(new GeneralPopupTweener { duration = 0.22f });
        box.Frame(540, 876, 992, 1180);
        var scene = box.Group(540, 628, 948, 640, "Scene");
        scene.Object.Add<Mask>();
        ground = scene.Image("ui/events/quest-scene", 474, 320, 948, 640).Object;
        scene.Group(474, 320, 900, 640, "Embers").Object.Add(new Embers());
        stage = box.Group(540, StageY, BossHeight, BossHeight, "Stage").Object;
        _animAvatar = stage.Figure("figures/bosses/1230000", BossHeight / 2, BossHeight / 2, BossHeight);
        _animAvatar.Shadow = false;         // the plate has its own
        _animAvatar.StaysDown = true;
        box.Ribbon(Texts.Of("quest_title"), 540, 960, 700, 70);
        _tmpDescription = box.Title("", 540, 1090, 880, 50);
        box.Inset(540, 1250, 904, 236);
        box.Image("ui/home/main-quest", 176, 1248, 116, 116);
        _imgFillProgress = box.Bar("hp", 488, 1248, 476, 76);
        _tmpFillValue = box.Title("", 488, 1245, 430, 42);
        light = box.Image("ui/common/glow", 858, 1250, 330, 330);
        _reward = box.Item(858, 1250, 188);
        btnGoTo = box.Button(ButtonKind.Gold, Texts.Of("btn_go"), 540, 1456, 520, 184, textSize: 80);
        btnClaim = box.Button(ButtonKind.Green, Texts.Of("btn_claim"), 540, 1456, 520, 184, textSize: 72);
        btnClaim.Badge(504, 14, 64).Object.SetActive(true);
        btnClaim.Object.Add(new Breathing());
        closeButton = box.CloseButton(1002, 316);
    }

    /// <summary>The boss comes down on his plate, and the ground feels it.</summary>
    void Stomp()
    {
        Tweens.Cancel(stage);
        var home = new Vector3(0, Canvas.Height / 2 - StageY, 0);
        stage.LocalPosition = home + new Vector3(0, 60, 0);
        Tweens.MoveLocal(stage, home, 0.22f).SetEase(Ease.InCubic).SetUnscaled().OnComplete(() =>
            Tweens.Value(stage, 1, 0, 0.3f, left =>
            {
                var shake = new Vector3(0, 6 * left * MathF.Sin(left * 30), 0);
                ground.LocalPosition = shake;
                stage.LocalPosition = home + shake;
            }).SetUnscaled());
    }
}
