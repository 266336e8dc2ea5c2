using System.Diagnostics;
using System.Runtime.InteropServices;
using AshBastion.Engine;
using AshBastion.Game;
using Microsoft.Xna.Framework;
using Microsoft.Xna.Framework.Graphics;
using Microsoft.Xna.Framework.Input;
using Input = AshBastion.Engine.Input;

namespace AshBastion.Desktop;

/// <summary>
/// The game's window: runs the engine's frames, draws them, and reports what the player and the system do.
/// </summary>
/// <param name="start">Called once when the window stands, to build the first scene.</param>
sealed class MainWindow : Microsoft.Xna.Framework.Game
{
    static readonly Color background = new(0x1d, 0x10, 0x40);

    readonly Action start;
    readonly GraphicsDeviceManager graphics;
    readonly PosixSignalRegistration[] signals;
    readonly Stopwatch clock = new();
    readonly FrameLimit limit = new();
    readonly PadInHand padInHand = new(GamePad.GetState);
    Painter? painter;
    Vector2 pointer;
    bool padThere, wasActive, wasDown, toldDown, ended, takesText = true;
    float rumble;
    int wheel;
    Buttons padHeld;

    /// <summary>It has changed the window, and is still held: the system repeats it.</summary>
    Keys resizing;

    DateTimeOffset lastFrame = Clock.UtcNow();
    volatile bool stopAsked;

    /// <summary>More than one lets developers see a long battle in a short time.</summary>
    public static Func<int> Speed { get; set; } = () => 1;

    public MainWindow(Action start)
    {
        this.start = start;
        App.IsFullScreen = DeviceSettings.FullScreen.Value;
        var screen = GraphicsAdapter.DefaultAdapter.CurrentDisplayMode;
        var (width, height) = WindowSize.Choose(screen.Width, screen.Height);
        var (shownWidth, shownHeight) = App.IsFullScreen ? (screen.Width, screen.Height) : (width, height);
        foreach (var (picture, scale) in LoadingScenePanel.FirstPictures(shownWidth, shownHeight))
        {
            Atlas.PrepareFirst(picture, scale);
        }
        graphics = new GraphicsDeviceManager(this)
        {
            GraphicsProfile = GraphicsProfile.HiDef,
            PreferredBackBufferWidth = width,
            PreferredBackBufferHeight = height,
            SynchronizeWithVerticalRetrace = true,
            HardwareModeSwitch = false,
        };
        IsFixedTimeStep = false;
        IsMouseVisible = true;
        Window.Title = "Ash Bastion";
        Window.AllowUserResizing = true;
        Window.KeyDown += (_, e) => KeyPressed(e.Key);
        Window.KeyUp += (_, e) => KeyReleased(e.Key);
        // The framework keeps the screen lit from its start to its end. Who has put the game away may let his laptop go to sleep.
        Activated += static (_, _) => WindowLibrary.Find<Action>("SDL_DisableScreenSaver")?.Invoke();
        Deactivated += static (_, _) => WindowLibrary.Find<Action>("SDL_EnableScreenSaver")?.Invoke();
        App.QuitRequested = Exit;
        App.ResizeWindow = Resize;
        signals = [.. new[] { PosixSignal.SIGINT, PosixSignal.SIGTERM, PosixSignal.SIGHUP }.Select(signal => PosixSignalRegistration.Create(signal, Stop))];
    }

    /// <summary>Measures the frames where a developer asked for it.</summary>
    public FrameTimes? Times { get; init; }

    public static bool HasOpened { get; private set; }

    /// <summary>Without a display the window library would go on unseen, unless it was told to.</summary>
    public static bool HasDisplay => !OperatingSystem.IsLinux()
        || new[] { "DISPLAY", "WAYLAND_DISPLAY", "SDL_VIDEODRIVER" }.Any(v => !string.IsNullOrEmpty(Environment.GetEnvironmentVariable(v)));

    delegate nint GetName();

    /// <summary>So it goes on where a display is named that lets nobody in, as another user's. Known once there is a window.</summary>
    public static bool IsUnseen => OperatingSystem.IsLinux() && string.IsNullOrEmpty(Environment.GetEnvironmentVariable("SDL_VIDEODRIVER"))
        && Marshal.PtrToStringUTF8(WindowLibrary.Find<GetName>("SDL_GetCurrentVideoDriver")?.Invoke() ?? 0) == "offscreen";

    /// <summary>Closes the window from the frame loop, so that the game can save first.</summary>
    void Stop(PosixSignalContext signal)
    {
        signal.Cancel = true;
        stopAsked = true;
    }

    protected override void LoadContent()
    {
        HasOpened = true;
        painter = new Painter(GraphicsDevice);
        Device.GraphicsName = GraphicsDevice.Adapter.Description ?? "";
        if (Device.GraphicsName.Contains("pipe", StringComparison.OrdinalIgnoreCase))
        {
            limit.Set(); // without a graphics card nothing waits for the screen, however slowly it draws
        }
        SetIcon();
        WatchEvents();
        Input.NameOf = NameOf;
        Input.WarpPointer = at =>
        {
            float scale = Math.Min(Window.ClientBounds.Width / Canvas.Width, Window.ClientBounds.Height / Canvas.Height);
            Mouse.SetPosition((int)((at.X - Canvas.Width / 2) * scale + Window.ClientBounds.Width / 2f), (int)((at.Y - Canvas.Height / 2) * scale + Window.ClientBounds.Height / 2f));
        };
        AudioOutput.Open();
        if (App.IsFullScreen)
        {
            // A window that is full from its beginning shows its corner first.
            graphics.IsFullScreen = true;
            graphics.ApplyChanges();
        }
        else if (DeviceSettings.Maximised.Value)
        {
            WindowLibrary.Find<WindowAction>("SDL_MaximizeWindow")?.Invoke(Window.Handle);
        }
        SettleSize();
        Canvas.SetWindow(GraphicsDevice.Viewport.Width, GraphicsDevice.Viewport.Height);
        start();
        clock.Start();
    }

    /// <summary>
    /// The system's picture takes over a window's size with the frame after it. The title picture would be that frame, and stand
    /// in a corner while all else is loaded: empty ones go before it.
    /// </summary>
    void SettleSize()
    {
        const int Frames = 4;
        var readEvents = WindowLibrary.Find<Action>("SDL_PumpEvents");
        for (int i = 0; i < Frames; i++)
        {
            GraphicsDevice.Clear(background);
            GraphicsDevice.Present();
            readEvents?.Invoke();
            Thread.Sleep(10);
        }
    }

    protected override void Update(GameTime gameTime)
    {
        if (stopAsked)
        {
            Exit();
            return;
        }
        const double Unseen = 0.1; // seconds of a frame in a minimised window
        double took = clock.Elapsed.TotalSeconds, left = (App.IsPaused ? Unseen : limit.Shortest) - took;
        limit.Watch(took);
        if (left > 0)
        {
            Thread.Sleep(TimeSpan.FromSeconds(left));
        }
        float seconds = (float)clock.Elapsed.TotalSeconds;
        clock.Restart();
        Times?.Begin();
        App.SendFocus(IsActive && !HasSlept());
        App.SendPause(Is(Minimised));
        IsMouseVisible = Input.ShowsPointer;
        TakeNoText();
        ReadPointer();
        ReadPad();
        // Measured before the frame: after it, one picture of a pulled window would show what was fitted to the size before.
        Canvas.SetWindow(GraphicsDevice.Viewport.Width, GraphicsDevice.Viewport.Height);
        for (int i = Speed(); i > 0; i--)
        {
            World.Picture(seconds);
        }
        HurryUp();
    }

    /// <summary>Who opens his laptop finds the battle paused, as after a look at another window. Some systems stop the frames' clock meanwhile.</summary>
    bool HasSlept()
    {
        DateTimeOffset before = lastFrame;
        lastFrame = Clock.UtcNow();
        return (lastFrame - before).TotalSeconds > Time.Asleep;
    }

    /// <summary>A load waits for one answer after the other, and takes them up once a frame: behind its picture there may be many.</summary>
    void HurryUp()
    {
        const double Share = 0.01; // seconds of a picture's time
        for (double before = clock.Elapsed.TotalSeconds; LoadingScenePanel.CoversAll && before < Share;)
        {
            Thread.Sleep(1);
            double now = clock.Elapsed.TotalSeconds;
            World.Frame((float)(now - before));
            before = now;
        }
    }

    /// <summary>Nobody sees a minimised window. Only a load waits until its pictures have been drawn.</summary>
    protected override bool BeginDraw() => (!App.IsPaused || LoadingScenePanel.IsSeen) && base.BeginDraw();

    protected override void Draw(GameTime gameTime)
    {
        Times?.Draw();
        painter!.DrawFrame(background);
        Times?.Show();
    }

    protected override void EndDraw()
    {
        base.EndDraw();
        Times?.End(painter!);
    }

    protected override void OnExiting(object sender, ExitingEventArgs args)
    {
        if (!ended)
        {
            ended = true;
            RememberSize();
            App.SendQuit();
        }
        base.OnExiting(sender, args);
    }

    protected override void Dispose(bool disposing)
    {
        foreach (PosixSignalRegistration signal in signals ?? [])
        {
            signal.Dispose();
        }
        painter?.Dispose();
        base.Dispose(disposing);
    }

    void Resize(bool isFull, int width, int height)
    {
        RememberSize();         // the one to come back to
        if (!isFull)
        {
            var screen = GraphicsAdapter.DefaultAdapter.CurrentDisplayMode;
            (graphics.PreferredBackBufferWidth, graphics.PreferredBackBufferHeight) = width > 0 ? (width, height) : WindowSize.Choose(screen.Width, screen.Height);
        }
        App.IsFullScreen = graphics.IsFullScreen = isFull;
        graphics.ApplyChanges();
    }

    void RememberSize() => WindowSize.Remember(App.IsFullScreen, Is(Maximised), Window.ClientBounds.Width, Window.ClientBounds.Height);

    // ---- input ----

    /// <summary>
    /// Nothing is typed in this game. Where letters count as text, a Japanese or Chinese input method keeps W, A, S and D to
    /// itself. Windows heeds it only for the window in front, and that comes after the framework has called this one active.
    /// A Steam Deck takes nothing for text by itself, and would run a program to put its keyboard away.
    /// </summary>
    void TakeNoText()
    {
        if (takesText && Is(InFront))
        {
            takesText = false;
            if (WindowLibrary.Find<HasScreenKeyboard>("SDL_HasScreenKeyboardSupport")?.Invoke() != 1)
            {
                WindowLibrary.Find<Action>("SDL_StopTextInput")?.Invoke();
            }
        }
    }

    delegate int HasScreenKeyboard();

    void KeyPressed(Keys key)
    {
        if (key == resizing)
        {
            return;
        }
        KeyboardState keys = Keyboard.GetState();
        if (key == Keys.F11 || key == Keys.Enter && (keys.IsKeyDown(Keys.LeftAlt) || keys.IsKeyDown(Keys.RightAlt)))
        {
            resizing = key;
            Resize(!App.IsFullScreen, 0, 0);
            return;
        }
        Input.KeyDown(key);
    }

    void KeyReleased(Keys key)
    {
        resizing = key == resizing ? Keys.None : resizing;
        Input.KeyUp(key);
    }

    void ReadPointer()
    {
        MouseState mouse = Mouse.GetState();
        float scale = Math.Min(Window.ClientBounds.Width / Canvas.Width, Window.ClientBounds.Height / Canvas.Height);
        if (scale <= 0)
        {
            return;
        }
        // The system still waits for a release that another window has got, and tells nothing of the press after it.
        bool isDown = mouse.LeftButton == ButtonState.Pressed, isUntold = isDown && !wasDown && toldDown && wasActive && buttonEvents.Count == 0;
        wasDown = isDown;
        // The state alone would lose a click that begins and ends between two frames.
        while (buttonEvents.TryDequeue(out var e))
        {
            toldDown = e.Down;
            var place = pointer = OnCanvas(e.X, e.Y);
            if (e.Down)
            {
                Input.PointerDown(place.X, place.Y);
            }
            else
            {
                Input.PointerUp(place.X, place.Y);
            }
        }
        if (wasActive && !IsActive)
        {
            Input.PointerLost();
        }
        wasActive = IsActive;
        // Last: a hand that presses and pulls within one frame has pulled, also when it rests from then on.
        // The framework's position stands still under X11 while a button is held; the events go on.
        var (x, y) = lastMotion ?? (mouse.X, mouse.Y);
        var at = OnCanvas(x, y);
        if (at != pointer)
        {
            pointer = at;
            Input.PointerMove(at.X, at.Y);
        }
        if (isUntold)
        {
            Input.PointerDown(at.X, at.Y);
        }
        if (mouse.ScrollWheelValue != wheel)
        {
            Input.Wheel((mouse.ScrollWheelValue - wheel) / 120f);
            wheel = mouse.ScrollWheelValue;
        }

        Vector2 OnCanvas(int x, int y) =>
            new((x - Window.ClientBounds.Width / 2f) / scale + Canvas.Width / 2, (y - Window.ClientBounds.Height / 2f) / scale + Canvas.Height / 2);
    }

    void ReadPad()
    {
        PlayerIndex before = padInHand.Index;
        GamePadState pad = padInHand.Read();
        if (padInHand.Index != before)
        {
            GamePad.SetVibration(before, 0, 0);
            rumble = 0;
        }
        if (pad.IsConnected != padThere)
        {
            Input.PadConnected(padThere = pad.IsConnected);
        }
        if (!padThere || !IsActive)
        {
            tapped.Clear();
        }
        if (!padThere)
        {
            return;
        }
        if (!IsActive)
        {
            pad = default;      // it plays what lies in front
        }
        float wanted = IsActive ? Input.Rumble : 0;
        if (wanted != rumble)
        {
            rumble = wanted;
            GamePad.SetVibration(padInHand.Index, rumble, rumble);
        }
        Input.PadSticks(pad.ThumbSticks.Left, pad.ThumbSticks.Right);
        foreach (Buttons button in PadInHand.Pressable)
        {
            bool down = tapped.Remove(button) | PadInHand.IsDown(pad, button);
            if (down && (padHeld & button) == 0)
            {
                padHeld |= button;
                Input.PadDown(button);
            }
            else if (!down && (padHeld & button) != 0)
            {
                padHeld &= ~button;
                Input.PadUp(button);
            }
        }
    }

    // ---- what the framework does not tell ----

    static readonly Lazy<GetWindowFlags?> windowFlags = new(() => WindowLibrary.Find<GetWindowFlags>("SDL_GetWindowFlags"));

    readonly Queue<(bool Down, int X, int Y)> buttonEvents = new();
    (int X, int Y)? lastMotion;

    /// <summary>Pressed on a gamepad since the last frame, and perhaps let go again: its state has forgotten that.</summary>
    readonly HashSet<Buttons> tapped = [];

    /// <summary>In the order in which the system numbers them.</summary>
    static readonly Buttons[] padButtons =
    [
        Buttons.A, Buttons.B, Buttons.X, Buttons.Y, Buttons.Back, Buttons.BigButton, Buttons.Start, Buttons.LeftStick, Buttons.RightStick,
        Buttons.LeftShoulder, Buttons.RightShoulder, Buttons.DPadUp, Buttons.DPadDown, Buttons.DPadLeft, Buttons.DPadRight,
    ];

    EventWatch? watch; // held here, or it would be collected while the system still calls it

    [UnmanagedFunctionPointer(CallingConvention.Cdecl)]
    delegate int EventWatch(nint data, nint e);

    [UnmanagedFunctionPointer(CallingConvention.Cdecl)]
    delegate void AddEventWatch(EventWatch watch, nint data);

    delegate int GetKeyFromScancode(int place);

    const int FirstPlace = 4;
    const string Places = "abcdefghijklmnopqrstuvwxyz1234567890";

    /// <summary>Where the game's font lacks the letter, the American one.</summary>
    static string NameOf(char key)
    {
        int place = Places.IndexOf(char.ToLowerInvariant(key)) + FirstPlace;
        int letter = WindowLibrary.Find<GetKeyFromScancode>("SDL_GetKeyFromScancode")?.Invoke(place) ?? 0;
        return (letter is > ' ' and <= char.MaxValue && Fonts.Has(letter) ? char.ToUpperInvariant((char)letter) : key).ToString();
    }

    /// <summary>
    /// Hears of every move, of every press of the primary button and of a gamepad's, names letters and digits by their place on
    /// the keyboard, and counts the notches of a Mac's wheel. The system calls it while the frame loop asks for events.
    /// </summary>
    void WatchEvents()
    {
        const int KeyDown = 0x300, KeyUp = 0x301, Motion = 0x400, ButtonDown = 0x401, ButtonUp = 0x402, Wheel = 0x403, PadDown = 0x651;
        var macWheel = new MacWheel();
        watch = (_, e) =>
        {
            int type = Marshal.ReadInt32(e);
            if (type is ButtonDown or ButtonUp && Marshal.ReadByte(e, 16) == 1)
            {
                lastMotion = (Marshal.ReadInt32(e, 20), Marshal.ReadInt32(e, 24));
                buttonEvents.Enqueue((type == ButtonDown, Marshal.ReadInt32(e, 20), Marshal.ReadInt32(e, 24)));
            }
            else if (type == Motion)
            {
                lastMotion = (Marshal.ReadInt32(e, 20), Marshal.ReadInt32(e, 24));
            }
            else if (type is KeyDown or KeyUp && Places.ElementAtOrDefault(Marshal.ReadInt32(e, 16) - FirstPlace) is not '\0' and var key)
            {
                // W, A, S and D lie apart on a French keyboard, and a Russian one has no such letters.
                Marshal.WriteInt32(e, 20, key);
            }
            else if (type == PadDown && padButtons.ElementAtOrDefault(Marshal.ReadByte(e, 12)) is not Buttons.None and var button)
            {
                tapped.Add(button);
            }
            else if (type == Wheel && OperatingSystem.IsMacOS())
            {
                float lines = BitConverter.Int32BitsToSingle(Marshal.ReadInt32(e, 32));
                Marshal.WriteInt32(e, 20, macWheel.Notches(lines, Marshal.ReadInt32(e, 4)));
            }
            return 0;
        };
        WindowLibrary.Find<AddEventWatch>("SDL_AddEventWatch")?.Invoke(watch, 0);
    }

    delegate void WindowAction(nint window);

    delegate uint GetWindowFlags(nint window);

    delegate nint MakeSurface(nint pixels, int width, int height, int depth, int pitch, uint red, uint green, uint blue, uint alpha);

    delegate void SetWindowIcon(nint window, nint surface);

    delegate void FreeSurface(nint surface);

    const int IconSize = 128;

    void SetIcon()
    {
        // Drawn beside the first frames, which are waited for.
        MainThread.Run(() => ArtLibrary.Find("title/app-icon")?.ToBytes(IconSize, IconSize), ShowIcon);
    }

    void ShowIcon(byte[]? picture)
    {
        if (picture is null || WindowLibrary.Find<MakeSurface>("SDL_CreateRGBSurfaceFrom") is not { } make)
        {
            return;
        }
        GCHandle pixels = GCHandle.Alloc(picture, GCHandleType.Pinned);
        nint surface = make(pixels.AddrOfPinnedObject(), IconSize, IconSize, 32, IconSize * 4, 0xff, 0xff00, 0xff0000, 0xff000000);
        if (surface != 0)
        {
            WindowLibrary.Find<SetWindowIcon>("SDL_SetWindowIcon")?.Invoke(Window.Handle, surface);
            WindowLibrary.Find<FreeSurface>("SDL_FreeSurface")?.Invoke(surface);
        }
        pixels.Free();
    }

    public void BringForward()
    {
        WindowLibrary.Find<WindowAction>("SDL_RestoreWindow")?.Invoke(Window.Handle);
        WindowLibrary.Find<WindowAction>("SDL_RaiseWindow")?.Invoke(Window.Handle);
    }

    const uint Minimised = 0x40, Maximised = 0x80, InFront = 0x200;

    bool Is(uint flag) => windowFlags.Value is { } flags && (flags(Window.Handle) & flag) != 0;
}
