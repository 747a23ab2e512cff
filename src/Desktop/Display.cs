using System.Runtime.InteropServices;
using Krelo.Engine;

namespace Krelo.Desktop;

/// <summary>Where the window library draws to.</summary>
public static class Display
{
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
    public static unsafe bool IsReached
    {
        get
        {
            var ask = (delegate* unmanaged[Cdecl]<nint>)WindowLibrary.Find("SDL_GetCurrentVideoDriver");
            return ask == null || Marshal.PtrToStringUTF8(ask()) is not ("offscreen" or "dummy");
        }
    }

    /// <summary>How many pictures a second the screen shows; 60 if nobody knows.</summary>
    public static unsafe int RefreshRate
    {
        get
        {
            var mode = stackalloc int[8];                  // format, width, height, rate, and room for what the driver adds
            var ask = (delegate* unmanaged[Cdecl]<int, int*, int>)WindowLibrary.Find("SDL_GetCurrentDisplayMode");
            return ask != null && ask(0, mode) == 0 && mode[3] > 0 ? mode[3] : 60;
        }
    }
}
