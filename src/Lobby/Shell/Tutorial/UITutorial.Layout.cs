namespace AshBastion.Game;

public sealed partial class UITutorial : ILayout, IWide
{
    Element word = null!, box = null!;
    Image picture = null!;
    Label title = null!, text = null!;

    void ILayout.Build()
    {
        tutObject = this.Cover(alpha: 0.66f);
        closeBtn = tutObject.Object.Add(new Button { PressMove = 0 });
        var size = this.Group(540, 960, 0, 0, "Size").Wide(1280, 720, scale: 0.9f);
        word = size.Group(0, 0, 0, 0, "Word");
        var frame = word.Frame(0, 0, 840, 250);
        frame.BlocksInput = false;
        box = frame.Element;
        frame.Image("ui/common/glow", 130, 125, 250, 250).Colour(0xffb53e, 0.35f);
        picture = frame.Image(null, 130, 125, 190, 190);
        picture.KeepsProportions = true;
        frame.Caption(Texts.Of("feature_title"), 530, 48, 540, 30).Colour(0xcfc4ea);
        title = frame.Title("", 530, 100, 540, 52).Colour(Kit.NumberText);
        text = frame.Paragraph("", 530, 178, 540, 88, 32).Centred();
        word.Hide();
        handImg = HandTutorial.Build(this).Wide(1280, 720, scale: 0.75f);
    }
}
