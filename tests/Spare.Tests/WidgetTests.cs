using Xunit;

namespace AshBastion.Game.Tests;

public sealed class WidgetTests : WorldTest
{
    sealed class Popup : Panel, ILayout
    {
        public MoveTween Slide = null!;

        void ILayout.Build()
        {
            var box = this.Popup("Title", 600, 400, out closeButton);
            Slide = box.Object.Add(new MoveTween { entranceFrom = Direction.Down, moveAmount = 500 });
        }
    }

    static void Frame(int count = 1)
    {
        for (int i = 0; i < count; i++)
        {
            World.Frame(0.02f);
        }
    }

    [Theory]
    [InlineData(6, 8000, "Adreno 640", GraphicQuality.Low)]
    [InlineData(8, 8000, "Adreno 640", GraphicQuality.High)]
    [InlineData(8, 8000, "Mali-G52", GraphicQuality.Medium)]
    [InlineData(8, 8000, "llvmpipe", GraphicQuality.Low)]
    public void QualityFollowsTheMachine(int cores, int megabytes, string graphics, GraphicQuality quality) =>
        Assert.Equal(quality, UtilityGame.GetDefaultGraphicQuality(cores, megabytes, graphics));

    [Theory]
    [InlineData(0, 1, 23)]
    [InlineData(1, 0, 26)]
    public void ModifiersWorkInTheirOrder(int multiply, int add, float expected)
    {
        this.AddObserver((_, list) => ((List<ValueModifier>)list!).Add(new AddValueModifier(add, 3)), "Test.Tweak");
        this.AddObserver((_, list) => ((List<ValueModifier>)list!).Add(new MultValueModifier(multiply, 2)), "Test.Tweak");
        Assert.Equal(expected, 10f.NotifyModifiers("Test.Tweak", this));
        Assert.Equal(expected, 10f.NotifyModifiers("Test.Tweak", this));
    }

    [Fact]
    public void WobbleEndsInTheScaleItBeganWith()
    {
        var o = new SceneObject("Gem") { LocalScale = new Vector3(2, 3, 1) };
        var stretch = o.Add<StretchSprite>();
        stretch.Stretch();
        Run(0.04f);
        Assert.True(o.LocalScale.X < 1.8f && o.LocalScale.Y > 3.3f);
        stretch.Stretch();                  // is ignored
        Run(0.28f);
        Assert.Equal(new Vector3(2, 3, 0), o.LocalScale);
    }

    [Theory]
    [InlineData(true, 0)]     // shown in its first frame: it must not jump away again
    [InlineData(false, -500)] // waits in its hidden pose
    public void Tweeners_take_their_hidden_pose_only_while_nobody_has_shown_the_panel(bool shown, float expected)
    {
        var panel = Canvas.Make("c").Panel<Popup>();
        Time.Scale = 0;
        float home = panel.Slide.Object.LocalPosition.Y;
        if (shown)
        {
            panel.Show();
        }
        else
        {
            panel.Object.SetActive(true);
        }
        Frame(20);
        Assert.Equal(expected, panel.Slide.Object.LocalPosition.Y - home, 0.1f);
    }

    [Theory]
    [InlineData(540, 5, 0.5f)]
    [InlineData(900, 10, 1f)]
    [InlineData(100, 0, 0f)]
    public void The_quantity_slider_follows_pointer_and_buttons(float dragTo, int count, float share)
    {
        var canvas = Canvas.Make("c");
        var track = canvas.Group(340, 500, 0, 0); // its place is the track's beginning
        var handle = track.Group(0, 0, 60, 60);
        var slider = canvas.Object.Add(new CustomSlider
        {
            itemDrag = handle.Object.Add<EventTrigger>(),
            isDrag = true,
            dragX = true,
            fill = canvas.Image(null, 0, 0, 10, 10),
            minFill = track.Group(0, 0, 0, 0).Object,
            maxFill = track.Group(400, 0, 0, 0).Object,
            sub = canvas.Area(100, 700, 80, 80),
            add = canvas.Area(900, 700, 80, 80),
        });
        slider.SetUpValue(0, 10);
        Frame();
        Input.PointerDown(340, 500);
        Input.PointerMove(dragTo, 500);
        Input.PointerUp(dragTo, 500);
        Frame(3);
        Assert.Equal((count, share), (slider.countItem, slider.fill.FillAmount));
        Input.Click(slider.add);
        Frame(2);
        Assert.Equal(Math.Min(10, count + 1), slider.countItem);
    }

    [Fact]
    public void A_gamepad_moves_a_pointer_and_clicks_with_it()
    {
        var canvas = Canvas.Make("c");
        int clicks = 0;
        canvas.Area(740, 960, 100, 100, () => clicks++);
        canvas.Object.Add(new GamepadCursor { playerInput = canvas.Object.Add<PlayerInput>(), cursorTransform = canvas.Group(0, 0, 40, 40) });
        Input.PadConnected(true);
        Input.PointerMove(540, 960);
        Frame();
        Input.Press(Microsoft.Xna.Framework.Input.Buttons.Y); // the pad becomes the device in use
        Frame(2);
        Input.PadSticks(new Vector2(1, 0), Vector2.Zero);
        Run(0.2f);
        Input.PadSticks(Vector2.Zero, Vector2.Zero);
        Input.PadDown(Microsoft.Xna.Framework.Input.Buttons.A);
        Frame(3);
        Input.PadUp(Microsoft.Xna.Framework.Input.Buttons.A);
        Frame(3);
        Assert.Equal((1, false), (clicks, Input.ShowsPointer));
        Input.KeyDown(Microsoft.Xna.Framework.Input.Keys.Q);
        Frame(2);
        Assert.True(Input.ShowsPointer);
    }

    [Fact]
    public void Every_page_of_the_gallery_can_be_built()
    {
        SpareGallery.AddPages();
        Gallery.Open("Toolkit");
        Frame(3);
        for (int i = 0; i < 10; i++)
        {
            Input.Press(Microsoft.Xna.Framework.Input.Keys.PageDown);
            Frame(30);
        }
        Assert.NotEmpty(Find.All<Label>());
    }
}
