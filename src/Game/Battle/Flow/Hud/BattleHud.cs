namespace AshBastion.Game;

/// <summary>What stands over the battle: experience or boss health, kills, gold, clock, banners, joystick.</summary>
public static class BattleHud
{
    /// <param name="warning">The banner of the spawners: a boss, a crowd.</param>
    public static void Build(GameController game, out SceneObject warning)
    {
        var canvas = Canvas.Make("HUD", 0).Object;
        var top = canvas.Layer("Top");
        game.XPbar = Bar(top, "ui/common/bar-fill-xp", out _).Object;
        var boss = Bar(top, "ui/common/bar-fill-boss", out var fill);
        boss.Object.Add(new UIBar { fill = fill });
        boss.Object.SetActive(false);
        game.hpBoss = boss.Object;
        game.killedEnemyTxt = top.Title("0", 190, 182, 160, 38);

        var progress = top.Title("", 540, 250, 500, 34);
        game.stageProgress = progress.Object.Add(new StageProgress { tmp_progress = progress });

        var notice = canvas.Layer("Floor cleared");
        notice.Object.SetActive(false);
        game.clearFloorNotice = notice.Object.Add(new ClearFloorNotice
        {
            tmp_progress = notice.Title("", 540, 620, 900, 96),
            canvasGroup = notice.Object.Add(new CanvasGroup { BlocksInput = false }),
        });

        var cover = canvas.Layer("Floor change");
        cover.Object.SetActive(false);
        game.changeSceneFlash = cover.Object.Add(new ChangeSceneFlash { canvasGroup = cover.Object.Add(new CanvasGroup { BlocksInput = false }) });
        cover.Cover(0x150c22, 1);

        warning = canvas.Layer("Warnings").Object;
        Banner(warning, "BOSS INCOMING");
        Banner(warning, "A CROWD IS COMING");
    }

    static Element Bar(Element top, string picture, out Image fill)
    {
        var bar = top.Group(540, 64, 800, 60, "Bar");
        bar.Image("ui/common/bar-frame", 400, 30, 800, 60);
        fill = bar.Image(picture, 400, 30, 780, 40).Fills(FillKind.FromLeft);
        return bar;
    }

    static void Banner(SceneObject parent, string text)
    {
        var banner = parent.Layer(text);
        banner.Plate(540, 520, 1080, 170, 0xe8202e, 0.45f);
        banner.Title(text, 540, 520, 1000, 88);
        banner.Object.SetActive(false);
    }
}
