using System.Runtime.CompilerServices;
using System.Runtime.InteropServices;
using Krelo.Engine;

namespace Krelo.Desktop;

/// <summary>Finds out whether and how the game can be shown, and configures SDL's video driver.</summary>
public static unsafe class Display
{
    [DllImport("libX11.so.6")] static extern nint XSetErrorHandler(delegate* unmanaged[Cdecl]<nint, nint, int> handler);

    /// <summary>Keeps the X11 library from ending the process when a request fails, such as one for a graphics mode that the machine lacks: the caller gets an
    /// error instead.</summary>
    public static void IgnoreX11Errors()
    {
        if (!OperatingSystem.IsLinux()) return;
        try { XSetErrorHandler(&Ignore); }
        catch (Exception error) when (error is DllNotFoundException or EntryPointNotFoundException) { }      // no X11 on this machine
    }

    [UnmanagedCallersOnly(CallConvs = [typeof(CallConvCdecl)])]
    static int Ignore(nint display, nint errorEvent) => 0;

    [DllImport("libX11.so.6")] static extern nint XOpenDisplay(nint name);
    [DllImport("libX11.so.6")] static extern int XCloseDisplay(nint display);
    [DllImport("libX11.so.6")] static extern nint XDefaultRootWindow(nint display);
    [DllImport("libX11.so.6")] static extern nint XInternAtom(nint display, string name, int onlyIfKnown);
    [DllImport("libX11.so.6")] static extern int XGetWindowProperty(nint display, nint window, nint property, nint from, nint length, int delete, nint type,
        nint* isType, int* format, nuint* count, nuint* more, nint* value);

    /// <summary>Whether a window manager runs. Without one, as on a bare X server, windows have no frames and can't be made full screen.</summary>
    public static bool HasWindowManager
    {
        get
        {
            if (!OperatingSystem.IsLinux()) return true;
            nint display;
            try { display = XOpenDisplay(0); }
            catch (Exception error) when (error is DllNotFoundException or EntryPointNotFoundException) { return true; }
            if (display == 0) return true;                 // not X11, for example Wayland
            nint known = XInternAtom(display, "_NET_SUPPORTED", 1), type = 0, value;
            int format;
            nuint count, more;
            if (known != 0) _ = XGetWindowProperty(display, XDefaultRootWindow(display), known, 0, 0, 0, 0, &type, &format, &count, &more, &value);
            _ = XCloseDisplay(display);
            return type != 0;
        }
    }

    // Environment.SetEnvironmentVariable changes only .NET's copy of the environment; SDL reads the process's own.
    [DllImport("libc")] static extern int setenv(string name, string value, int overwrite);

    /// <summary>Makes SDL render off screen, which needs no display. Call it before the first window is created.</summary>
    public static void RenderOffScreen()
    {
        if (OperatingSystem.IsLinux()) _ = setenv("SDL_VIDEODRIVER", "offscreen", 1);
    }

    /// <summary>Whether the environment names a display. Always true outside Linux.</summary>
    public static bool HasDisplay => !OperatingSystem.IsLinux()
        || !string.IsNullOrEmpty(Environment.GetEnvironmentVariable("DISPLAY")) || !string.IsNullOrEmpty(Environment.GetEnvironmentVariable("WAYLAND_DISPLAY"));

    /// <summary>Whether the window is on a real screen. SDL falls back to a driver without output if the display doesn't answer.</summary>
    public static bool IsOnScreen
    {
        get
        {
            var ask = (delegate* unmanaged[Cdecl]<nint>)WindowLibrary.Find("SDL_GetCurrentVideoDriver");
            return ask == null || Marshal.PtrToStringUTF8(ask()) is not ("offscreen" or "dummy");
        }
    }

    /// <summary>The screen's refresh rate in Hz; 60 if it is unknown.</summary>
    public static int RefreshRate
    {
        get
        {
            var mode = stackalloc int[8];                  // SDL_DisplayMode: format, width, height, refresh rate, driver data
            var ask = (delegate* unmanaged[Cdecl]<int, int*, int>)WindowLibrary.Find("SDL_GetCurrentDisplayMode");
            return ask != null && ask(0, mode) == 0 && mode[3] > 0 ? mode[3] : 60;
        }
    }
}
