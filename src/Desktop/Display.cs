using System.Runtime.CompilerServices;
using System.Runtime.InteropServices;
using Krelo.Engine;

namespace Krelo.Desktop;

/// <summary>Where the window library draws to.</summary>
public static unsafe class Display
{
    [DllImport("libX11.so.6")] static extern nint XSetErrorHandler(delegate* unmanaged[Cdecl]<nint, nint, int> handler);

    /// <summary>Left alone, the X library ends the whole program without a word when a request fails, such as one for graphics that the machine lacks. This way
    /// whoever asked finds out, and can say so.</summary>
    public static void SurviveRefusals()
    {
        if (!OperatingSystem.IsLinux()) return;
        try { XSetErrorHandler(&Ignore); }
        catch (Exception error) when (error is DllNotFoundException or EntryPointNotFoundException) { }      // no X here
    }

    [UnmanagedCallersOnly(CallConvs = [typeof(CallConvCdecl)])]
    static int Ignore(nint display, nint refusal) => 0;

    [DllImport("libX11.so.6")] static extern nint XOpenDisplay(nint name);
    [DllImport("libX11.so.6")] static extern int XCloseDisplay(nint display);
    [DllImport("libX11.so.6")] static extern nint XDefaultRootWindow(nint display);
    [DllImport("libX11.so.6")] static extern nint XInternAtom(nint display, string name, int onlyIfKnown);
    [DllImport("libX11.so.6")] static extern int XGetWindowProperty(nint display, nint window, nint property, nint from, nint length, int delete, nint type,
        nint* isType, int* format, nuint* count, nuint* more, nint* value);

    /// <summary>Somebody frames and places windows, and makes them fill the screen when asked. Bare X servers have nobody.</summary>
    public static bool HasManager
    {
        get
        {
            if (!OperatingSystem.IsLinux()) return true;
            nint display;
            try { display = XOpenDisplay(0); }
            catch (Exception error) when (error is DllNotFoundException or EntryPointNotFoundException) { return true; }
            if (display == 0) return true;                 // another kind of desktop
            nint known = XInternAtom(display, "_NET_SUPPORTED", 1), type = 0, value;
            int format;
            nuint count, more;
            if (known != 0) _ = XGetWindowProperty(display, XDefaultRootWindow(display), known, 0, 0, 0, 0, &type, &format, &count, &more, &value);
            _ = XCloseDisplay(display);
            return type != 0;
        }
    }

    // .NET keeps its own copy of the environment; the window library reads the real one.
    [DllImport("libc")] static extern int setenv(string name, string value, int overwrite);

    /// <summary>Draws into pictures only, which needs no display. To be called before the first window.</summary>
    public static void UseNone()
    {
        if (OperatingSystem.IsLinux()) _ = setenv("SDL_VIDEODRIVER", "offscreen", 1);
    }

    /// <summary>Whether a window could open here.</summary>
    public static bool IsThere => !OperatingSystem.IsLinux()
        || !string.IsNullOrEmpty(Environment.GetEnvironmentVariable("DISPLAY")) || !string.IsNullOrEmpty(Environment.GetEnvironmentVariable("WAYLAND_DISPLAY"));

    /// <summary>Whether the window did open on a screen. The library draws into the void where the display doesn't answer.</summary>
    public static bool IsReached
    {
        get
        {
            var ask = (delegate* unmanaged[Cdecl]<nint>)WindowLibrary.Find("SDL_GetCurrentVideoDriver");
            return ask == null || Marshal.PtrToStringUTF8(ask()) is not ("offscreen" or "dummy");
        }
    }

    /// <summary>How many pictures a second the screen shows; 60 if nobody knows.</summary>
    public static int RefreshRate
    {
        get
        {
            var mode = stackalloc int[8];                  // format, width, height, rate, and room for what the driver adds
            var ask = (delegate* unmanaged[Cdecl]<int, int*, int>)WindowLibrary.Find("SDL_GetCurrentDisplayMode");
            return ask != null && ask(0, mode) == 0 && mode[3] > 0 ? mode[3] : 60;
        }
    }
}
