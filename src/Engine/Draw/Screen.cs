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

    /// <summary>How many pictures of it were drawn: while the window is put away there are none.</summary>
    internal long Pictures { get; set; }

    public event Action? Resized;
    /// <summary>The player has put the window away: nobody sees what happens now.</summary>
    public event Action? PutAway;

    /// <summary>The player has turned to this window again.</summary>
    public event Action? Returned;

    Slips slips = new();

    void IStageService.Join(Stage stage) => slips = stage.Slips;

    public void TellPutAway() => slips.Call(PutAway, "A listener to the window being put away");
    public void TellReturned() => slips.Call(Returned, "A listener to the window coming back");

    public void Resize(int width, int height)
    {
        if (width <= 0 || height <= 0 || width == PixelWidth && height == PixelHeight) return;
        (PixelWidth, PixelHeight) = (width, height);
        Scale = MathF.Min(width / LeastWidth, height / LeastHeight);
        Size = new(MathF.Min(width / Scale, MostWidth), MathF.Min(height / Scale, MostHeight));
        Margin = new((width - Size.X * Scale) / 2, (height - Size.Y * Scale) / 2);
        slips.Call(Resized, "A listener to the size of the window");
    }

    public Vector2 ToUnits(Vector2 pixel) => (pixel - Margin) / Scale;

    /// <summary>The nearest place that begins with a whole pixel: what rests there is sharp.</summary>
    public Vector2 OnPixel(Vector2 place)
    {
        var pixel = place * Scale + Margin;
        return ToUnits(new(MathF.Round(pixel.X), MathF.Round(pixel.Y)));
    }
}
