using System.Numerics;

namespace Krelo.Engine;

/// <summary>The window's size in units: at least 1280 x 720, and wider or higher if the window has other proportions.</summary>
public sealed class Screen : IStageService
{
    public const float MinWidth = 1280, MinHeight = 720, MaxWidth = 1728, MaxHeight = 960;

    public int PixelWidth { get; private set; } = (int)MinWidth;
    public int PixelHeight { get; private set; } = (int)MinHeight;
    /// <summary>Pixels per unit.</summary>
    public float Scale { get; private set; } = 1;
    /// <summary>The size, in units, that worlds and windows fill.</summary>
    public Vector2 Size { get; private set; } = new(MinWidth, MinHeight);
    /// <summary>Empty margins of a window that is wider than 21:9 or narrower than 4:3, in pixels.</summary>
    public Vector2 Margin { get; private set; }

    /// <summary>The highest number of frames drawn per second; 0 follows the monitor. The game always makes 60 updates a second.</summary>
    public int FrameRate { get; set; }

    /// <summary>Whether the game fills the whole screen. The window follows this property.</summary>
    public bool IsFullScreen { get; set; }

    /// <summary>Whether the mouse pointer can't leave the window. The window follows this property.</summary>
    public bool KeepsPointer { get; set; }

    /// <summary>Whether the player is resizing the window right now.</summary>
    internal bool IsResizing { get; private set; }

    /// <summary>Number of frames drawn. It doesn't change while the window is minimised.</summary>
    internal long FrameCount { get; set; }

    public event Action? Resized;
    /// <summary>Raised when the window is minimised.</summary>
    public event Action? Minimised;

    /// <summary>Raised when the window gets the focus again.</summary>
    public event Action? FocusRegained;

    const double ResizeDelay = 0.25;                              // seconds without a change after which resizing counts as finished
    double lastResize = double.NegativeInfinity;                // when the window's size last changed, in seconds
    ErrorGuard errorGuard = new();

    void IStageService.Initialize(Stage stage) => errorGuard = stage.ErrorGuard;

    public void RaiseMinimised() => errorGuard.Raise(Minimised, "A listener to the window being put away");
    public void RaiseFocusRegained() => errorGuard.Raise(FocusRegained, "A listener to the window coming back");

    public void Resize(int width, int height)
    {
        if (width <= 0 || height <= 0 || width == PixelWidth && height == PixelHeight && !IsResizing)
            return;
        IsResizing = false;
        float scale = MathF.Min(width / MinWidth, height / MinHeight);
        Size = new(MathF.Min(width / scale, MaxWidth), MathF.Min(height / scale, MaxHeight));
        Fit(width, height, scale);
        errorGuard.Raise(Resized, "A listener to the size of the window");
    }

    void Fit(int width, int height, float scale)
    {
        PixelWidth = width;
        PixelHeight = height;
        Scale = scale;
        Margin = new((width - Size.X * scale) / 2, (height - Size.Y * scale) / 2);
    }

    /// <summary>Adapts to the window's size; called every frame. While the player resizes the window, the picture is only scaled. The layout follows when the
    /// size has been stable for a moment, because many sprites are repainted for each new size.</summary>
    /// <param name="now">The time in seconds.</param>
    public void Follow(int width, int height, double now)
    {
        if (width <= 0 || height <= 0) return;
        bool rested = now - lastResize > ResizeDelay;
        if (width != PixelWidth || height != PixelHeight) lastResize = now;
        else if (!IsResizing) return;
        if (rested) Resize(width, height);
        else
        {
            IsResizing = true;
            Fit(width, height, MathF.Min(width / Size.X, height / Size.Y));
        }
    }

    public Vector2 ToUnits(Vector2 pixel) => (pixel - Margin) / Scale;
    public Vector2 ToPixels(Vector2 place) => place * Scale + Margin;

    /// <summary>The nearest position that begins at a whole pixel, where static pictures are sharp.</summary>
    public Vector2 OnPixel(Vector2 place)
    {
        var pixel = ToPixels(place);
        return ToUnits(new(MathF.Round(pixel.X), MathF.Round(pixel.Y)));
    }
}
