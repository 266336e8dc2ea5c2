using System.Runtime.InteropServices;

namespace AshBastion.Engine;

/// <summary>
/// Sound goes on where the player hears it now. On Windows it would stay with the device on which it began, and be gone with a
/// headset that is switched off; other systems lead it on by themselves. On all of them the device itself can end: a driver or,
/// on Linux, the sound server is started anew.
/// </summary>
static class AudioRoute
{
    const string Library = "openal";
    const int DefaultDeviceChanged = 0x19D6, PlaybackDevice = 0x19D4, StopSourcesOnDisconnect = 0x19AB, Connected = 0x313;
    const int AllDevices = 0x1013;
    public const int Interval = 2000;       // milliseconds

    [UnmanagedFunctionPointer(CallingConvention.Cdecl)]
    delegate void SystemEvent(int happened, int kind, nint device, int length, nint message, nint data);

    [UnmanagedFunctionPointer(CallingConvention.Cdecl)]
    delegate void SetCallback(SystemEvent callback, nint data);

    [UnmanagedFunctionPointer(CallingConvention.Cdecl)]
    delegate byte Watch(int count, int[] events, byte on);

    [UnmanagedFunctionPointer(CallingConvention.Cdecl)]
    delegate byte Reopen(nint device, nint name, nint attributes);

    [UnmanagedFunctionPointer(CallingConvention.Cdecl)]
    delegate void Switch(nint device);

    static readonly SystemEvent onEvent = OnEvent;      // held here, or it would be collected while the system still calls it
    static Reopen? reopen;
    static Timer? clock;

    /// <summary>Many a desktop PC has none until a headset is plugged in.</summary>
    public static bool HasDevice => Marshal.PtrToStringUTF8(NamesOf(0, AllDevices)) != "";

    /// <summary>Once the sound device is open.</summary>
    public static void Follow()
    {
        reopen = Find<Reopen>("alcReopenDeviceSOFT");
        if (reopen is null)
        {
            return;
        }
        Disable(StopSourcesOnDisconnect);       // music goes on after a moment without any device
        clock = new Timer(_ => Look(), null, Interval, Timeout.Infinite);
        if (OperatingSystem.IsWindows() && Find<SetCallback>("alcEventCallbackSOFT") is { } setCallback && Find<Watch>("alcEventControlSOFT") is { } watch)
        {
            setCallback(onEvent, 0);
            watch(1, [DefaultDeviceChanged], 1);
        }
    }

    /// <summary>Until there is a device again.</summary>
    static void Look()
    {
        if (Context() is not 0 and var context)
        {
            Get(DeviceOf(context), Connected, 1, out int connected);
            if (connected == 0)
            {
                Move();
            }
            clock!.Change(Interval, Timeout.Infinite);
        }
    }

    /// <summary>What nobody hears would be mixed a hundred times a second, and Windows lets no computer sleep that plays.</summary>
    public static void RestInSilence() => Find<Switch>(AudioOutput.Level == 0 ? "alcDevicePauseSOFT" : "alcDeviceResumeSOFT")?.Invoke(DeviceOf(Context()));

    /// <summary>It may not call the library itself.</summary>
    static void OnEvent(int happened, int kind, nint device, int length, nint message, nint data)
    {
        if (happened == DefaultDeviceChanged && kind == PlaybackDevice)
        {
            Task.Run(Move);
        }
    }

    /// <summary>To the device that the system names now.</summary>
    static void Move()
    {
        reopen!(DeviceOf(Context()), 0, 0);
        RestInSilence();        // one that was gone could not be woken
    }

    static T? Find<T>(string function) where T : Delegate =>
        AddressOf(0, function) is not 0 and var address ? Marshal.GetDelegateForFunctionPointer<T>(address) : null;

    [DllImport(Library, EntryPoint = "alDisable", CallingConvention = CallingConvention.Cdecl)]
    static extern void Disable(int what);

    [DllImport(Library, EntryPoint = "alcGetIntegerv", CallingConvention = CallingConvention.Cdecl)]
    static extern void Get(nint device, int what, int count, out int value);

    [DllImport(Library, EntryPoint = "alcGetString", CallingConvention = CallingConvention.Cdecl)]
    static extern nint NamesOf(nint device, int what);

    [DllImport(Library, EntryPoint = "alcGetProcAddress", CallingConvention = CallingConvention.Cdecl)]
    static extern nint AddressOf(nint device, string function);

    [DllImport(Library, EntryPoint = "alcGetCurrentContext", CallingConvention = CallingConvention.Cdecl)]
    static extern nint Context();

    [DllImport(Library, EntryPoint = "alcGetContextsDevice", CallingConvention = CallingConvention.Cdecl)]
    static extern nint DeviceOf(nint context);
}
