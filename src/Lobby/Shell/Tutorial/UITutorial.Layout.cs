namespace AshBastion.Game;

public sealed partial class UITutorial : ILayout, IWide
{
    void ILayout.Build()
    {
        tutObject = this.Cover(alpha: 0.66f);
        closeBtn = tutObject.Object.Add(new Button { PressMove = 0 });
        handImg = HandTutorial.Build(this).Wide(1280, 720, scale: 0.75f);
    }
}
