using Krelo.Engine;
using Microsoft.Xna.Framework;
using Microsoft.Xna.Framework.Graphics;

namespace Krelo.Desktop;

/// <summary>Saves the window's size and whether it is maximised or full screen, and restores them at the next start.</summary>
sealed unsafe class WindowShape(GameWindow window, GraphicsDeviceManager graphics, Settings settings)
{
    const string Wide = "windowWidth", High = "windowHeight", Full = "fullScreen", Large = "windowMaximised";
    const int MinWidth = 640, MinHeight = 360;
    // SDL_WINDOW_MINIMIZED, SDL_WINDOW_MAXIMIZED
    const uint Minimised = 0x40, Maximised = 0x80;
    /// <summary>Frames to wait after a change of size before it is saved: only then does SDL know whether the window is maximised.</summary>
    const int SaveDelayFrames = 20;

    /// <summary>There is no window manager that could make the window full screen: it gets the size of the screen instead.</summary>
    bool IsAlone => isAlone ??= !Display.HasWindowManager;
    bool? isAlone;
    delegate* unmanaged[Cdecl]<nint, uint> flags;
    delegate* unmanaged[Cdecl]<nint, void> maximise;
    Point? corner;
    int changing;

    bool Is(uint flag) => flags != null && (flags(window.Handle) & flag) != 0;
    public bool IsMinimised => Is(Minimised);
    public bool IsFull { get; private set; }

    /// <summary>Applies the saved size and full screen state. Call it before the window opens.</summary>
    public void Restore()
    {
        graphics.HardwareModeSwitch = false;               // full screen keeps the desktop's resolution
        IsFull = settings.GetInt(Full) == 1;
        TakeSize();
    }

    void TakeSize()
    {
        var screen = GraphicsAdapter.DefaultAdapter.CurrentDisplayMode;
        (graphics.PreferredBackBufferWidth, graphics.PreferredBackBufferHeight) = IsFull
            ? (screen.Width, screen.Height)
            : SizeOn(screen.Width, screen.Height, settings.GetInt(Wide), settings.GetInt(High));
        graphics.IsFullScreen = IsFull && !IsAlone;
    }

    /// <summary>The size of the window in pixels: the saved one, or two thirds of the screen. On a smaller screen it shrinks to fit, in the same
    /// proportions.</summary>
    /// <param name="wide">The saved width; 0 if there is none.</param>
    internal static (int Width, int Height) SizeOn(int screenWide, int screenHigh, int wide = 0, int high = 0)
    {
        const float Frame = 20, Bars = 100;                // room for the window's borders, its title bar and the task bar
        if (high <= 0) high = Math.Max(720, Math.Min(screenHigh, screenWide * 9 / 16) * 2 / 3);
        if (wide <= 0) wide = high * 16 / 9;
        float fit = Math.Min(1, Math.Min((screenWide - Frame) / wide, (screenHigh - Bars) / high));
        return (Math.Max(MinWidth, (int)(wide * fit)), Math.Max(MinHeight, (int)(high * fit)));
    }

    /// <summary>Begins to save changes of the window. Call it once the window is open.</summary>
    public void Watch(Engine.Screen screen)
    {
        screen.IsFullScreen = IsFull;
        var limit = (delegate* unmanaged[Cdecl]<nint, int, int, void>)WindowLibrary.Find("SDL_SetWindowMinimumSize");
        if (limit != null) limit(window.Handle, MinWidth, MinHeight);
        flags = (delegate* unmanaged[Cdecl]<nint, uint>)WindowLibrary.Find("SDL_GetWindowFlags");
        maximise = (delegate* unmanaged[Cdecl]<nint, void>)WindowLibrary.Find("SDL_MaximizeWindow");
        window.ClientSizeChanged += (_, _) =>
        {
            if (IsFull) return;
            changing = SaveDelayFrames;
            // otherwise the next ApplyChanges would restore the old size
            (graphics.PreferredBackBufferWidth, graphics.PreferredBackBufferHeight) = (window.ClientBounds.Width, window.ClientBounds.Height);
        };
        Settle();
    }

    Point Middle
    {
        get
        {
            var screen = GraphicsAdapter.DefaultAdapter.CurrentDisplayMode;
            return new((screen.Width - graphics.PreferredBackBufferWidth) / 2, (screen.Height - graphics.PreferredBackBufferHeight) / 2);
        }
    }

    /// <summary>Maximises the window if it was saved as maximised.</summary>
    void Settle()
    {
        if (!IsFull && settings.GetInt(Large) == 1 && maximise != null) maximise(window.Handle);
    }

    /// <summary>Saves the window's state. The size of a maximised window isn't saved, so that it can return to its normal one.</summary>
    void Remember()
    {
        bool large = Is(Maximised);
        settings.SetInt(Large, large ? 1 : 0);
        if (large) return;
        settings.SetInt(Wide, window.ClientBounds.Width);
        settings.SetInt(High, window.ClientBounds.Height);
    }

    /// <summary>Switches to full screen and back when <see cref="Engine.Screen.IsFullScreen"/> has changed, and saves a new size of the window. Call it every
    /// frame.</summary>
    public void Follow(Engine.Screen screen)
    {
        if (changing > 0 && --changing == 0 && !IsFull && !IsMinimised) Remember();
        if (screen.IsFullScreen == IsFull) return;
        if (changing > 0) Remember();
        changing = 0;
        IsFull = screen.IsFullScreen;
        settings.SetInt(Full, IsFull ? 1 : 0);
        if (IsFull) corner = window.Position;
        TakeSize();
        graphics.ApplyChanges();
        if (IsAlone) window.Position = IsFull ? Point.Zero : corner ?? Middle;
        Settle();
    }
}
