namespace AshBastion.Game;

public sealed partial class NewFeaturePopup : ILayout
{
    const float PictureSize = 256, ChapterSize = 560;

    void ILayout.Build()
    {
        dark = this.Cover(alpha: 0.94f).Object.Add(new CanvasGroup());
        rays = this.Image("ui/common/glow-rays", 540, 860, 980, 980);
        rays.Object.Add(new Spinning { spin = new Vector3(0, 0, 12) });
        closeBtn = this.Area(540, 960, Canvas.Width, Canvas.Height);
        closeBtn.PressMove = 0;
        frame = this.Frame(540, 860, ChapterSize + 64, ChapterSize + 64).Object;
        frame.Get<Image>()!.BlocksInput = false;
        icon = this.Image("ui/home/feature-00-shop", 540, 860, PictureSize, PictureSize);
        lockObj = this.Image("ui/common/lock", 540, 860, 120, 120).Object;
        titleTxt = this.Ribbon(Texts.Of("feature_title"), 540, 440, 860, 56);
        ribbon = titleTxt.Object.Parent!;
        chapterNameTxt = this.Title("", 540, 1200, 900, 62).Colour(Kit.NumberText);
        nameSkill = this.Title("", 540, 640, 900, 54).Colour(Kit.NumberText);
        descriptionTxt = this.Paragraph("", 540, 1320, 840, 190, 38).Centred();
        tapToContinueTxt = this.Caption(Texts.Of("tap_to_continue"), 540, 1580, 700, 40);
        tapToContinueTxt.Object.Add(new Breathing());
        for (int i = 0; i < 3; i++)
        {
            poolCircle.Add(LobbyScene.Flash(this));
        }
    }
}
