using Krelo.Engine;
using Microsoft.Xna.Framework;
using Microsoft.Xna.Framework.Graphics;

namespace Krelo.Desktop;

/// <summary>Saves the window's size and whether it is maximised or full screen, and restores them at the next start.</summary>
sealed unsafe class WindowState(GameWindow window, GraphicsDeviceManager graphics, Settings settings)
{
    const string WidthKey = "windowWidth", HeightKey = "windowHeight", FullScreenKey = "fullScreen", MaximisedKey = "windowMaximised";
    const int MinWidth = 640, MinHeight = 360;
    // SDL_WINDOW_MINIMIZED, SDL_WINDOW_MAXIMIZED
    const uint Minimised = 0x40, Maximised = 0x80;
    /// <summary>Frames to wait after a change of size before it is saved: only then does SDL know whether the window is maximised.</summary>
    const int SaveDelayFrames = 20;

    /// <summary>There is no window manager that could make the window full screen: it gets the size of the screen instead.</summary>
    bool LacksWindowManager => lacksWindowManager ??= !Display.HasWindowManager;
    bool? lacksWindowManager;
    delegate* unmanaged[Cdecl]<nint, uint> flags;
    delegate* unmanaged[Cdecl]<nint, void> maximise;
    delegate* unmanaged[Cdecl]<nint, int, void> grabMouse;
    Point? lastPosition;
    int framesUntilSave;
    bool keepsPointer;

    bool HasFlag(uint flag) => flags != null && (flags(window.Handle) & flag) != 0;
    public bool IsMinimised => HasFlag(Minimised);
    public bool IsFullScreen { get; private set; }

    /// <summary>Applies the saved size and full screen state. Call it before the window opens.</summary>
    public void Restore()
    {
        graphics.HardwareModeSwitch = false;               // full screen keeps the desktop's resolution
        IsFullScreen = settings.GetInt(FullScreenKey) == 1;
        ApplySize();
    }

    void ApplySize()
    {
        var screen = GraphicsAdapter.DefaultAdapter.CurrentDisplayMode;
        (graphics.PreferredBackBufferWidth, graphics.PreferredBackBufferHeight) = IsFullScreen
            ? (screen.Width, screen.Height)
            : WindowSize(screen.Width, screen.Height, settings.GetInt(WidthKey), settings.GetInt(HeightKey));
        graphics.IsFullScreen = IsFullScreen && !LacksWindowManager;
    }

    /// <summary>The size of the window in pixels: the saved one, or two thirds of the screen. On a smaller screen it shrinks to fit, in the same
    /// proportions.</summary>
    /// <param name="wide">The saved width; 0 if there is none.</param>
    internal static (int Width, int Height) WindowSize(int screenWide, int screenHigh, int wide = 0, int high = 0)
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
        screen.IsFullScreen = IsFullScreen;
        var limit = (delegate* unmanaged[Cdecl]<nint, int, int, void>)WindowLibrary.Find("SDL_SetWindowMinimumSize");
        if (limit != null) limit(window.Handle, MinWidth, MinHeight);
        flags = (delegate* unmanaged[Cdecl]<nint, uint>)WindowLibrary.Find("SDL_GetWindowFlags");
        maximise = (delegate* unmanaged[Cdecl]<nint, void>)WindowLibrary.Find("SDL_MaximizeWindow");
        grabMouse = (delegate* unmanaged[Cdecl]<nint, int, void>)WindowLibrary.Find("SDL_SetWindowMouseGrab");
        window.ClientSizeChanged += (_, _) =>
        {
            if (IsFullScreen) return;
            framesUntilSave = SaveDelayFrames;
            // otherwise the next ApplyChanges would restore the old size
            (graphics.PreferredBackBufferWidth, graphics.PreferredBackBufferHeight) = (window.ClientBounds.Width, window.ClientBounds.Height);
        };
        RestoreMaximised();
    }

    Point CentredPosition
    {
        get
        {
            var screen = GraphicsAdapter.DefaultAdapter.CurrentDisplayMode;
            return new((screen.Width - graphics.PreferredBackBufferWidth) / 2, (screen.Height - graphics.PreferredBackBufferHeight) / 2);
        }
    }

    /// <summary>Maximises the window if it was saved as maximised.</summary>
    void RestoreMaximised()
    {
        if (!IsFullScreen && settings.GetInt(MaximisedKey) == 1 && maximise != null) maximise(window.Handle);
    }

    /// <summary>Saves the window's state. The size of a maximised window isn't saved, so that it can return to its normal one.</summary>
    void SaveState()
    {
        bool large = HasFlag(Maximised);
        settings.SetInt(MaximisedKey, large ? 1 : 0);
        if (large) return;
        settings.SetInt(WidthKey, window.ClientBounds.Width);
        settings.SetInt(HeightKey, window.ClientBounds.Height);
    }

    /// <summary>Switches to full screen and back when <see cref="Engine.Screen.IsFullScreen"/> has changed, and saves a new size of the window. Call it every
    /// frame.</summary>
    public void ApplyChanges(Engine.Screen screen)
    {
        if (framesUntilSave > 0 && --framesUntilSave == 0 && !IsFullScreen && !IsMinimised)
            SaveState();
        if (screen.IsFullScreen == IsFullScreen) return;
        if (framesUntilSave > 0) SaveState();
        framesUntilSave = 0;
        IsFullScreen = screen.IsFullScreen;
        settings.SetInt(FullScreenKey, IsFullScreen ? 1 : 0);
        if (IsFullScreen) lastPosition = window.Position;
        ApplySize();
        graphics.ApplyChanges();
        if (LacksWindowManager) window.Position = IsFullScreen ? Point.Zero : lastPosition ?? CentredPosition;
        RestoreMaximised();
    }

    /// <summary>Keeps the mouse pointer inside the window, or releases it. While the window has no focus, SDL releases it too. Call it every frame.</summary>
    public void KeepPointer(bool keep)
    {
        if (keep == keepsPointer || grabMouse == null) return;
        keepsPointer = keep;
        grabMouse(window.Handle, keep ? 1 : 0);
    }
}
