using Krelo.Engine;
using Microsoft.Xna.Framework;
using Microsoft.Xna.Framework.Graphics;

namespace Krelo.Desktop;

/// <summary>How large the window is, and whether it is maximised or fills the screen: as the player left it.</summary>
sealed unsafe class WindowShape(GameWindow window, GraphicsDeviceManager graphics, Settings settings)
{
    const string Wide = "windowWidth", High = "windowHeight", Full = "fullScreen", Large = "windowMaximised";
    const int LeastWidth = 640, LeastHeight = 360;
    const uint Minimised = 0x40, Maximised = 0x80;
    /// <summary>So many pictures after its last change the window has come to rest, and knows whether it is maximised.</summary>
    const int Rest = 20;

    /// <summary>Where nobody manages windows, nobody makes one fill the screen: it takes the screen's size by itself.</summary>
    bool IsAlone => isAlone ??= !Display.HasManager;
    bool? isAlone;
    delegate* unmanaged[Cdecl]<nint, uint> flags;
    delegate* unmanaged[Cdecl]<nint, void> maximise;
    Point? corner;
    int changing;

    bool Is(uint flag) => flags != null && (flags(window.Handle) & flag) != 0;
    public bool IsPutAway => Is(Minimised);
    public bool IsFull { get; private set; }

    /// <summary>To be called before the window opens.</summary>
    public void Restore()
    {
        graphics.HardwareModeSwitch = false;               // the desktop keeps its resolution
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

    /// <summary>The size that the player left; at first two thirds of the screen. That may be another one than last time: the window keeps its shape there,
    /// and all of it can be seen.</summary>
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
        screen.IsFull = IsFull;
        var limit = (delegate* unmanaged[Cdecl]<nint, int, int, void>)WindowLibrary.Find("SDL_SetWindowMinimumSize");
        if (limit != null) limit(window.Handle, LeastWidth, LeastHeight);
        flags = (delegate* unmanaged[Cdecl]<nint, uint>)WindowLibrary.Find("SDL_GetWindowFlags");
        maximise = (delegate* unmanaged[Cdecl]<nint, void>)WindowLibrary.Find("SDL_MaximizeWindow");
        window.ClientSizeChanged += (_, _) =>
        {
            if (IsFull) return;
            changing = Rest;
            // or the next change of pace would undo it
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

    /// <summary>It has its size; perhaps it was larger.</summary>
    void Settle()
    {
        if (!IsFull && settings.GetInt(Large) == 1 && maximise != null) maximise(window.Handle);
    }

    /// <summary>A maximised window keeps the size that it has otherwise.</summary>
    void Remember()
    {
        bool large = Is(Maximised);
        settings.SetInt(Large, large ? 1 : 0);
        if (large) return;
        settings.SetInt(Wide, window.ClientBounds.Width);
        settings.SetInt(High, window.ClientBounds.Height);
    }

    /// <summary>Fills the screen or gives it free, if somebody wishes so.</summary>
    public void Follow(Engine.Screen screen)
    {
        if (changing > 0 && --changing == 0 && !IsFull && !IsPutAway) Remember();
        if (screen.IsFull == IsFull) return;
        if (changing > 0) Remember();
        changing = 0;
        IsFull = screen.IsFull;
        settings.SetInt(Full, IsFull ? 1 : 0);
        if (IsFull) corner = window.Position;
        TakeSize();
        graphics.ApplyChanges();
        if (IsAlone) window.Position = IsFull ? Point.Zero : corner ?? Middle;
        Settle();
    }
}
