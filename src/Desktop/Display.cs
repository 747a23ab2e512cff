using System.Runtime.InteropServices;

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
}
