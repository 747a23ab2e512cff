using System.Numerics;
using Krelo.Engine;

namespace Krelo.Core;

/// <summary>A landscape that is revealed from left to right by the bristles of a wide brush. The remaining part is a pencil sketch.</summary>
public sealed class PaintedLand : Widget
{
    /// <summary>Height of the ground, measured from the upper edge.</summary>
    public const float GroundAt = 364;
    const float BristleHeight = 5.5f, Zoom = 0.86f, GroundLine = 612, LandLeft = 116;
    const int StrokeCorners = 6, LayerCount = 5;                     // without the foreground sheet

    // Of each bristle: the left end of its stroke, the right end relative to the brush, and the length of the dry tail after that.
    readonly List<(float Start, float End, float Dry)> bristles = [];
    Vector2[] strokes = [];
    readonly List<Sprite> pictures = [];
    string land = "";

    public string Land
    {
        get => land;
        set
        {
            land = value;
            pictures.Clear();
        }
    }

    /// <summary>Must be set before the first frame.</summary>
    public TimeOfDay TimeOfDay { get; set; }

    /// <summary>The painted share of the width, 0 to 1.</summary>
    public float Painted { get; set; }

    /// <summary>Position of the brush, measured from the left edge.</summary>
    public float WetEdge => Painted * Width;

    protected override void OnResized()
    {
        bristles.Clear();
        var chance = new Random(8);                        // fixed seed: the strokes always look the same
        for (float y = 0; y < Height; y += BristleHeight)
        {
            float wave = MathF.Sin(y * 0.021f + 1) * 30 + MathF.Sin(y * 0.06f) * 14, dry = MathF.Pow(chance.NextSingle(), 3) * 150;
            bristles.Add((MathF.Sin(y * 0.03f) * 9 + chance.NextSingle() * 26, wave, dry));
        }
        strokes = new Vector2[bristles.Count * StrokeCorners];
    }

    protected override void Paint(Painter painter, in Matrix3x2 transform)
    {
        var corner = Matrix3x2.CreateTranslation(Area.X, Area.Y) * transform;
        painter.Draw(Sketch(), corner, Tint);
        if (Painted < 0.01f) return;
        var toLand = Matrix3x2.CreateTranslation(-LandLeft, -GroundLine) * Matrix3x2.CreateScale(Zoom) * Matrix3x2.CreateTranslation(0, GroundAt) * corner;
        for (int i = 0; i < bristles.Count; i++) ComputeStroke(bristles[i], i * BristleHeight, strokes.AsSpan(i * StrokeCorners, StrokeCorners));
        if (pictures.Count == 0) LoadPictures();
        foreach (var picture in pictures) painter.Draw(picture, strokes, StrokeCorners, toLand, Tint);
    }

    /// <summary>Collects the sheets of the land, and still images of its moving parts.</summary>
    void LoadPictures()
    {
        var life = LandMotion.Of(Stage, land, TimeOfDay);
        var layers = Engine.Land.Drawings(Stage, land, TimeOfDay);
        for (int i = 0; i < Math.Min(LayerCount, layers.Length); i++)
        {
            pictures.AddRange(life?.Still(i, behind: true) ?? []);
            pictures.Add(Stage.Service<Art>().Get(layers[i]));
            pictures.AddRange(life?.Still(i, behind: false) ?? []);
        }
    }

    /// <summary>Computes the outline of one bristle's stroke, in coordinates of the land's drawings.</summary>
    void ComputeStroke((float Start, float End, float Dry) bristle, float top, Span<Vector2> stroke)
    {
        // The irregularities grow from zero at the left edge and shrink towards the right one, so that strokes stay inside the window.
        float edge = WetEdge, play = Math.Clamp(0.4f + (Width - edge) / 200, 0, MathF.Min(edge / 120, 1));
        float end = MathF.Max(edge + bristle.End * play, bristle.Start);
        stroke[0] = new(bristle.Start, top);
        stroke[1] = new(end, top);
        stroke[2] = new(end + (12 + bristle.Dry) * play, top + 2);
        stroke[3] = new(end + 4 * play, top + BristleHeight);
        stroke[4] = new(bristle.Start, top + BristleHeight);
        stroke[5] = new(bristle.Start - 14 * play, top + 3);
        foreach (ref var point in stroke) point = new(point.X / Zoom + LandLeft, (point.Y - GroundAt) / Zoom + GroundLine);
    }

    Sprite Sketch() => Stage.Service<Art>().Paint("core/loading sketch", new(1110, 400), canvas =>
    {
        using var pencil = new SkiaSharp.SKPaint { Color = new(0xc0, 0x8a, 0x72), IsAntialias = true };
        canvas.Translate(-96, -124);
        foreach (var line in SketchLines) canvas.DrawPath(Brush.Stroke(Brush.Shape(line, closed: false), 2.4f), pencil);
    });

    static readonly string[] SketchLines =
    [
        "110,488 400,486 700,490 1000,486 1192,489",
        "968,486 974,400 964,318", "970,420 1000,384 1026,388 1010,414 972,430", "964,318 930,300 934,262 962,268 964,318",
        "964,318 952,276 976,246 996,270 964,318", "964,318 996,282 1026,292 1012,320 964,318", "964,318 1000,334 996,362 972,356 964,318",
        "964,318 940,352 914,344 924,318 964,318",
        "1072,487 1086,430 1130,398 1170,430 1188,487", "1104,440 1130,424 1154,442",
        "620,488 640,420 700,380 760,418 784,488", "676,420 700,404 726,422", "300,487 310,330 296,250", "304,380 340,344 372,352 350,384 306,396",
        "296,250 250,236 254,190 290,206 296,250", "296,250 290,196 320,176 334,212 296,250", "296,250 342,232 366,258 338,276 296,250",
    ];
}

/// <summary>The background of blank paper with faint washes.</summary>
public sealed class PaperGround : Widget
{
    Sprite? paper;

    /// <summary>Renders the background in advance, because it takes a third of a second.</summary>
    public static void Prerender(Stage stage)
    {
        var size = stage.Service<Screen>().Size;
        stage.Service<Art>().Prerender([Of(size.X, size.Y)]);
    }

    public static Sprite Of(float width, float height) => Paper.Ground(width, height, Pigment.Paper, Pigment.Ochre with { A = 40 });

    protected override void OnResized() => paper = null;

    protected override void Paint(Painter painter, in Matrix3x2 transform) =>
        painter.Draw(paper ??= Of(Width, Height), Matrix3x2.CreateTranslation(Area.X, Area.Y) * transform, Tint);
}
