using System.Numerics;

namespace Krelo.Engine;

/// <summary>The window, measured in units: 1280 x 720 at least, more where the window is wider or higher than that shape.</summary>
public sealed class Screen : IStageService
{
    public const float LeastWidth = 1280, LeastHeight = 720, MostWidth = 1728, MostHeight = 960;

    public int PixelWidth { get; private set; } = (int)LeastWidth;
    public int PixelHeight { get; private set; } = (int)LeastHeight;
    /// <summary>Pixels a unit.</summary>
    public float Scale { get; private set; } = 1;
    /// <summary>The size in units that windows and worlds may fill.</summary>
    public Vector2 Size { get; private set; } = new(LeastWidth, LeastHeight);
    /// <summary>Bars of paper beyond 21:9 or 4:3, in pixels.</summary>
    public Vector2 Margin { get; private set; }

    /// <summary>How often a second the picture is drawn at most; 0 follows the monitor. The game itself always takes 60 steps.</summary>
    public int FrameRate { get; set; }

    /// <summary>The game fills the whole screen. The window follows, and says so here when it has changed by itself.</summary>
    public bool IsFull { get; set; }

    /// <summary>Somebody pulls at the edge of the window right now.</summary>
    internal bool IsPulled { get; private set; }

    /// <summary>How many pictures of it were drawn: while the window is put away there are none.</summary>
    internal long Pictures { get; set; }

    public event Action? Resized;
    /// <summary>The player has put the window away: nobody sees what happens now.</summary>
    public event Action? PutAway;

    /// <summary>The player has turned to this window again.</summary>
    public event Action? Returned;

    const double Rest = 0.25;                              // seconds
    double moved = double.NegativeInfinity;                // when the window last changed
    Slips slips = new();

    void IStageService.Join(Stage stage) => slips = stage.Slips;

    public void TellPutAway() => slips.Call(PutAway, "A listener to the window being put away");
    public void TellReturned() => slips.Call(Returned, "A listener to the window coming back");

    public void Resize(int width, int height)
    {
        if (width <= 0 || height <= 0 || width == PixelWidth && height == PixelHeight && !IsPulled) return;
        IsPulled = false;
        float scale = MathF.Min(width / LeastWidth, height / LeastHeight);
        Size = new(MathF.Min(width / scale, MostWidth), MathF.Min(height / scale, MostHeight));
        Fit(width, height, scale);
        slips.Call(Resized, "A listener to the size of the window");
    }

    void Fit(int width, int height, float scale)
    {
        (PixelWidth, PixelHeight, Scale) = (width, height, scale);
        Margin = new((width - Size.X * scale) / 2, (height - Size.Y * scale) / 2);
    }

    /// <summary>For a window that somebody may be pulling at: as long as he does, the picture only grows and shrinks with it. Where all things go is decided
    /// when his hand rests, for at each size many of them are painted anew.</summary>
    /// <param name="now">Seconds.</param>
    public void Follow(int width, int height, double now)
    {
        if (width <= 0 || height <= 0) return;
        bool rested = now - moved > Rest;
        if (width != PixelWidth || height != PixelHeight) moved = now;
        else if (!IsPulled) return;
        if (rested) Resize(width, height);
        else
        {
            IsPulled = true;
            Fit(width, height, MathF.Min(width / Size.X, height / Size.Y));
        }
    }

    public Vector2 ToUnits(Vector2 pixel) => (pixel - Margin) / Scale;
    public Vector2 ToPixels(Vector2 place) => place * Scale + Margin;

    /// <summary>The nearest place that begins with a whole pixel: what rests there is sharp.</summary>
    public Vector2 OnPixel(Vector2 place)
    {
        var pixel = ToPixels(place);
        return ToUnits(new(MathF.Round(pixel.X), MathF.Round(pixel.Y)));
    }
}
