/*
 * Tracks which kind of input is in use and turns a gamepad into a pointer. InputDetector keeps one
 * instance across scenes and sets usingGamepad from two input actions. GamepadCursor works apart
 * from it: each frame it first takes up a change of control scheme, then moves its position by the
 * stick, passes moves and clicks to Input, and places the picture. That position is handed over
 * between mouse and gamepad when the scheme changes.
 */
using Microsoft.Xna.Framework.Input;

namespace AshBastion.Game;

/// <summary>Tells the scene whether the last input came from keyboard and mouse or from a gamepad. One for the whole run.</summary>
public sealed class InputDetector : Component
{
    public static InputDetector? Instance { get; private set; }

    public EventList onControllerActive { get; } = new();
    public EventList onControllerInactive { get; } = new();

    InputAction? _kbmAction, _gamepadAction;

    /// <summary>
    /// Changes only after the event has run, so a listener that reads it there gets the previous
    /// value.
    /// </summary>
    public bool usingGamepad { get; private set; }

    public override void OnCreated()
    {
        // A second detector, such as one in a scene loaded again, removes itself and leaves the
        // first in charge.
        if (Instance.Alive())
        {
            Object.Destroy();
            return;
        }
        Instance = this;
        Object.KeepAcrossScenes();
    }

    public override void OnStarted()
    {
        // Only the detector held in Instance subscribes. In a duplicate both actions stay null,
        // and OnDestroyed has nothing to remove.
        if (!ReferenceEquals(Instance, this))
        {
            return;
        }
        _kbmAction = Actions.Get("KBMUsed");
        _gamepadAction = Actions.Get("GamepadUsed");
        _kbmAction.Started.Add(OnKBMUsed);
        _gamepadAction.Started.Add(OnGamepadUsed);
    }

    public void OnKBMUsed()
    {
        onControllerActive.Invoke();
        Set(false);
    }

    public void OnGamepadUsed()
    {
        onControllerInactive.Invoke();
        Set(true);
    }

    void Set(bool gamepad)
    {
        usingGamepad = gamepad;
        Log.Trace(gamepad.ToString());
    }

    public override void OnDestroyed()
    {
        _kbmAction?.Started.Remove(OnKBMUsed);
        _gamepadAction?.Started.Remove(OnGamepadUsed);
    }
}

/// <summary>Lets a gamepad move a pointer over the screens: the left stick moves it, A clicks.</summary>
public sealed class GamepadCursor : Component
{
    public const string gamepadScheme = "Gamepad";
    public const string mouseScheme = "Keyboard&Mouse";

    public PlayerInput playerInput = null!;
    public Element cursorTransform = null!;

    /// <summary>Canvas units a second at full stick.</summary>
    public float cursorSpeed = 1000;

    public string previousControlScheme = "";

    /// <summary>
    /// Last state of the A button passed to Input. A press or release is sent only when it changes,
    /// and OnDeactivated uses it to let go of a button still held.
    /// </summary>
    bool _previousMouseState;
    Vector2 position;

    public override void OnActivated()
    {
        InitCursor();
        position = new Vector2(Canvas.Width / 2, Canvas.Height / 2);
        AnchorCursor(position);
        if (previousControlScheme == gamepadScheme)
        {
            Input.PointerMove(position.X, position.Y);
        }
    }

    public void InitCursor()
    {
        string scheme = playerInput.currentControlScheme;
        ShowCursor(scheme == gamepadScheme);
        previousControlScheme = scheme;
    }

    void ShowCursor(bool own)
    {
        cursorTransform.Object.SetActive(own);
        Input.ShowsPointer = !own;
        Focus.HasCursor = own;
    }

    public override void OnDeactivated()
    {
        Input.ShowsPointer = true;
        Focus.HasCursor = false;
        if (_previousMouseState)
        {
            _previousMouseState = false;
            Input.PointerUp(position.X, position.Y);
        }
    }

    public override void FrameTick()
    {
        if (previousControlScheme != playerInput.currentControlScheme)
        {
            OnControlsChanged(playerInput);
        }
        UpdateMotion();
    }

    public void UpdateMotion()
    {
        if (!Input.HasPad || previousControlScheme != gamepadScheme)
        {
            return;
        }
        var step = Input.LeftStick * cursorSpeed * Time.Delta;
        if (step != Vector2.Zero)
        {
            // Pushing the stick up has to lower Y on the canvas, hence the minus. Full stick to
            // the right at 1000 units a second moves it 20 units in a frame of 0.02 s; the clamp
            // keeps it on the canvas.
            position = Vector2.Clamp(position + new Vector2(step.X, -step.Y), Vector2.Zero, new Vector2(Canvas.Width, Canvas.Height));
            Input.PointerMove(position.X, position.Y);
        }
        bool pressed = Input.Holds(Buttons.A);
        if (pressed != _previousMouseState)
        {
            _previousMouseState = pressed;
            Input.PadPointer(pressed, position.X, position.Y);
        }
        AnchorCursor(position);
    }

    public void OnControlsChanged(PlayerInput input)
    {
        string scheme = input.currentControlScheme;
        // Any other scheme is passed over, and previousControlScheme keeps the last one taken up.
        if (scheme != mouseScheme && scheme != gamepadScheme || scheme == previousControlScheme)
        {
            return;
        }
        ShowCursor(scheme == gamepadScheme);
        if (scheme == gamepadScheme)
        {
            // Starts from where Input has the pointer, so it does not jump.
            position = Input.Position;
            AnchorCursor(position);
        }
        else
        {
            // Puts the mouse where the drawn pointer stood, for the same reason.
            Input.WarpPointer(position);
        }
        previousControlScheme = scheme;
    }

    /// <summary>Puts the picture of the pointer at a place of the canvas.</summary>
    public void AnchorCursor(Vector2 position) => cursorTransform.Object.Position2 = Canvas.ToWorld(position);
}
