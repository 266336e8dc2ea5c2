namespace AshBastion.Game;

/// <summary>Shows how to move. Any touch and any key of the walk ends it, and is a first step already.</summary>
public sealed partial class MoveTutorialPanel : Panel, IPointerClick, IPointerDrag
{
    /// <summary>The running battle's.</summary>
    public static MoveTutorialPanel? Instance { get; private set; }

    static MoveTutorialPanel() => World.SceneEnded += () => Instance = null;

    static readonly InputAction move = Actions.Get("Move");

    public Button closeBtn = null!;

    SceneObject keys = null!, pad = null!;
    Label hint = null!;

    public override void OnStarted()
    {
        base.OnStarted();
        closeBtn.AddListener(Hide);
    }

    public override void Show()
    {
        base.Show();
        ShowDevice();
        PauseController.SharedInstance.OrNone()?.Pause();
    }

    public override void Hide()
    {
        if (!Object.ActiveInHierarchy)
        {
            return;
        }
        base.Hide();
        PauseController.SharedInstance.OrNone()?.UnPause();
        Lessons.Now?.OnCheckTutorial(TutorialStep.LootBioFuel);
    }

    public override bool OnCancel()
    {
        closeBtn.Press();
        return true;
    }

    public override void FrameTick()
    {
        if (pad.ActiveSelf != Input.HasPad)
        {
            ShowDevice();
        }
        if (move.IsHeld)
        {
            HideByTouch();
        }
    }

    /// <summary>A gamepad that is plugged in is in his hand more likely than the keys. The mouse works in any case.</summary>
    void ShowDevice()
    {
        keys.SetActive(!Input.HasPad);
        pad.SetActive(Input.HasPad);
        hint.Text = Texts.Of(Input.HasPad ? "battle_move_hint_pad" : "battle_move_hint");
    }

    public void OnPointerClick(PointerEvent e) => HideByTouch();

    public bool WantsDrag(PointerEvent e) => interactable;

    public void OnDrag(PointerEvent e) => HideByTouch();

    void HideByTouch()
    {
        if (interactable)
        {
            Hide();
        }
    }
}

public sealed partial class MoveTutorialPanel : ILayout
{
    void ILayout.Build()
    {
        Instance = this;
        this.Cover(alpha: 0.45f).BlocksInput = false;
        this.Image("ui/common/joystick", 540, 1752, 270, 270);
        var hand = this.Image("ui/common/hand", 600, 1800, 150, 150);
        hand.Object.Add(new Circling { radius = 84 });
        keys = this.Group(200, 1804, 0, 0, "Keys").Object;
        Key('W', 0, -1);
        Key('A', -1, 0);
        Key('S', 0, 0);
        Key('D', 1, 0);
        pad = this.Group(200, 1770, 320, 220, "Pad").Object;
        var picture = ArtLibrary.Find("ui/common/gamepad");
        pad.Add(new Image { Sprite = picture?.Layer("")?.Sprite });
        var stick = pad.Group(160, 110, 320, 220).Object;
        stick.Add(new Image { Sprite = picture?.Layer("stick")?.Sprite });
        stick.Add(new Circling { radius = 12 });
        hint = this.Title("", 540, 1500, 900, 48);
        closeBtn = this.Area(540, 960, 1080, 1920);

        void Key(char letter, int column, int row) =>
            keys.Image("ui/common/tile-button", column * 104, row * 104, 98, 98).Title(Input.NameOf(letter), 49, 43, 90, 46);
    }
}

/// <summary>Goes round in a circle, also while time stands.</summary>
public sealed class Circling : Component
{
    /// <summary>Canvas units.</summary>
    public float radius;

    Vector3 middle;
    float angle;

    public override void OnCreated() => middle = Object.LocalPosition;

    public override void FrameTick()
    {
        angle += 3 * Time.UnscaledDelta;
        Object.LocalPosition = middle + new Vector3(MathF.Cos(angle), MathF.Sin(angle), 0) * radius;
    }
}
