using Krelo.Engine;
using Microsoft.Xna.Framework;
using Microsoft.Xna.Framework.Graphics;

namespace Krelo.Desktop;

/// <summary>How large the window is and whether it fills the screen: as the player left it.</summary>
sealed unsafe class WindowShape(GameWindow window, GraphicsDeviceManager graphics, Settings settings)
{
    const string Wide = "windowWidth", High = "windowHeight", Full = "fullScreen";
    const int LeastWidth = 640, LeastHeight = 360;
    const uint Minimised = 0x40;

    delegate* unmanaged[Cdecl]<nint, uint> flags;

    public bool IsPutAway => flags != null && (flags(window.Handle) & Minimised) != 0;

    /// <summary>To be called before the window opens.</summary>
    public void Restore()
    {
        graphics.HardwareModeSwitch = false;               // the desktop keeps its resolution
        TakeSize();
        graphics.IsFullScreen = settings.GetInt(Full) == 1;
    }

    /// <summary>The size that the player left; at first two thirds of the screen.</summary>
    void TakeSize()
    {
        var screen = GraphicsAdapter.DefaultAdapter.CurrentDisplayMode;
        (graphics.PreferredBackBufferWidth, graphics.PreferredBackBufferHeight) = SizeOn(screen.Width, screen.Height, settings.GetInt(Wide),
            settings.GetInt(High));
    }

    /// <summary>The screen may be another one than last time: the window keeps its shape there, and all of it can be seen.</summary>
    /// <param name="wide">As the player left it; 0 if he never did.</param>
    internal static (int Width, int Height) SizeOn(int screenWide, int screenHigh, int wide = 0, int high = 0)
    {
        const float Frame = 20, Bars = 100;                // what the desktop needs beside and above the window
        if (high <= 0) high = Math.Max(720, Math.Min(screenHigh, screenWide * 9 / 16) * 2 / 3);
        if (wide <= 0) wide = high * 16 / 9;
        float fit = Math.Min(1, Math.Min((screenWide - Frame) / wide, (screenHigh - Bars) / high));
        return (Math.Max(LeastWidth, (int)(wide * fit)), Math.Max(LeastHeight, (int)(high * fit)));
    }

    /// <summary>From now on remembers what the player does to the window.</summary>
    public void Watch(Engine.Screen screen)
    {
        screen.IsFull = graphics.IsFullScreen;
        var limit = (delegate* unmanaged[Cdecl]<nint, int, int, void>)WindowLibrary.Find("SDL_SetWindowMinimumSize");
        if (limit != null) limit(window.Handle, LeastWidth, LeastHeight);
        flags = (delegate* unmanaged[Cdecl]<nint, uint>)WindowLibrary.Find("SDL_GetWindowFlags");
        window.ClientSizeChanged += (_, _) =>
        {
            if (graphics.IsFullScreen) return;
            var (width, height) = (window.ClientBounds.Width, window.ClientBounds.Height);
            settings.SetInt(Wide, width);
            settings.SetInt(High, height);
            (graphics.PreferredBackBufferWidth, graphics.PreferredBackBufferHeight) = (width, height);     // or the next change of pace would undo it
        };
    }

    /// <summary>Fills the screen or gives it free, if somebody wishes so.</summary>
    public void Follow(Engine.Screen screen)
    {
        bool full = screen.IsFull;
        if (full == graphics.IsFullScreen) return;
        settings.SetInt(Full, full ? 1 : 0);
        if (!full) TakeSize();
        graphics.IsFullScreen = full;
        graphics.ApplyChanges();
    }
}
