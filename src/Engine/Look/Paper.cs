using System.Numerics;

namespace Krelo.Engine;

/// <summary>The parts of the user interface, which look cut from paper. They are painted at the requested size; their contours extend slightly beyond
/// it.</summary>
public static partial class Paper
{
    static Art Art => Stage.Current.Service<Art>();

    /// <summary>Paints a part. <paramref name="x"/> and <paramref name="y"/> are the position of its origin on the sprite.</summary>
    static Sprite Paint(string key, float w, float h, Func<Cutout> cut, float x = 0, float y = 0, float margin = 8, float grain = 0.45f) =>
        Art.Paint("paper/" + key, new Vector2(w, h), canvas =>
        {
            canvas.Translate(x, y);
            cut().Draw(canvas, grain);
        }, margin);

    /// <summary>Paints a part whose origin is its centre.</summary>
    static Sprite PaintRound(string key, float size, Func<Cutout> cut, float margin = 8, float grain = 0.45f) =>
        Paint(key, size, size, cut, size / 2, size / 2, margin, grain);

    /// <summary>The colour of a highlight on this colour.</summary>
    static Colour Glint(Colour colour, float white = 0.4f) => Colour.Mix(colour.Lighten(), Pigment.White, white);

    /// <summary>A disc or a rectangle around the origin.</summary>
    static SkiaSharp.SKPath CentredSheet(float w, float h, float radius, float bend = 0, int seed = 1) => Brush.Sheet(-w / 2, -h / 2, w, h, radius, bend, seed);

    // ---- sheets

    /// <summary>The background of windows and popups.</summary>
    public static Sprite Panel(float w, float h, int seed = 2) => Paint($"panel {w} {h} {seed}", w, h, () => PanelCut(w, h, seed), margin: 12);

    internal static Cutout PanelCut(float w, float h, int seed)
    {
        var cut = new Cutout("panel", weight: 6).Fill(Pigment.Paper, Brush.Sheet(0, 0, w, h, radius: 18, bend: 2, seed), shade: 7);
        const float i = 12;
        void Line(string points) => cut.Line(Pigment.Ochre, points, 2.6f, Taper.Blunt);
        Line($"{i + 14},{i} {w / 2},{i - 1} {w - i - 14},{i}");
        Line($"{i + 14},{h - i} {w / 2},{h - i + 1} {w - i - 14},{h - i}");
        Line($"{i},{i + 14} {i - 1},{h / 2} {i},{h - i - 14}");
        Line($"{w - i},{i + 14} {w - i + 1},{h / 2} {w - i},{h - i - 14}");
        foreach (var (x, y, a, b) in new[] { (i, i, 1, 1), (w - i, i, -1, 1), (i, h - i, 1, -1), (w - i, h - i, -1, -1) })
            Line($"{x + a * 14},{y} {x + a * 9},{y + b * 9} {x},{y + b * 14}");
        return cut;
    }

    /// <summary>The background of a whole page, with faint stains of colour.</summary>
    public static Sprite Ground(float w, float h, Colour paper, Colour wash) => Art.Paint($"paper/ground {w} {h} {paper} {wash}", new(w, h), canvas =>
    {
        canvas.Clear(new(paper.R, paper.G, paper.B));
        using var clouds = SkiaSharp.SKShader.CreatePerlinNoiseFractalNoise(0.003f, 0.004f, 4, 8);
        using var stain = SkiaSharp.SKColorFilter.CreateColorMatrix(
            [0, 0, 0, 0, wash.R / 255f, 0, 0, 0, 0, wash.G / 255f, 0, 0, 0, 0, wash.B / 255f, 3.2f * wash.Alpha, 0, 0, 0, -1.2f * wash.Alpha]);
        using var paint = new SkiaSharp.SKPaint { Shader = clouds, ColorFilter = stain };
        const int coarse = 6;                              // the stains have no edges, so they can be painted small and enlarged
        using var small = SkiaSharp.SKSurface.Create(new SkiaSharp.SKImageInfo((int)w / coarse + 2, (int)h / coarse + 2));
        small.Canvas.Clear(new(paper.R, paper.G, paper.B));
        small.Canvas.Scale(1f / coarse);
        small.Canvas.DrawPaint(paint);
        using var image = small.Snapshot();
        canvas.DrawImage(image, SkiaSharp.SKRect.Create(0, 0, image.Width * coarse, image.Height * coarse),
            new SkiaSharp.SKSamplingOptions(SkiaSharp.SKCubicResampler.Mitchell));
    });

    /// <summary>A small sheet: label, field, sign, chip or badge.</summary>
    public static Sprite Plate(float w, float h, Colour colour, float radius = 13, float shade = 4, float weight = 3) =>
        Paint($"plate {w} {h} {colour} {radius} {shade} {weight}", w, h, () =>
            new Cutout("price", weight).Fill(colour, Brush.Sheet(0, 0, w, h, radius, bend: 0.7f), shade));

    /// <summary>A flat area without a contour, for rows of numbers or hints.</summary>
    public static Sprite Patch(float w, float h, Colour colour, float radius = 10) =>
        Paint($"patch {w} {h} {colour} {radius}", w, h, () => new Cutout("row", weight: 0).FillOnly(colour, Brush.Sheet(0, 0, w, h, radius, bend: 0.6f)));

    /// <summary>The tab of a page. The one in front has the colour of the panel.</summary>
    public static Sprite Tab(float w, float h, bool front, int seed = 0) => Paint($"tab {w} {h} {front} {seed}", w, h,
        () => new Cutout("tab", weight: 5).Fill(front ? Pigment.Paper : "#d3b88a", Brush.Sheet(0, 0, w, h, radius: 14, bend: 0.8f, seed), shade: 0));

    /// <summary>A row of a list.</summary>
    public static Sprite Strip(float w, float h, bool chosen = false, bool open = true) => Paint($"strip {w} {h} {chosen} {open}", w, h, () => chosen
        ? new Cutout("strip", weight: 4.5f)
            .Fill(Pigment.Gold, Brush.Sheet(-4, -4, w + 8, h + 8, radius: 15, bend: 0.6f), shade: 4)
            .FillOnly("#fff0b4", Brush.Sheet(1, 1, w - 2, h - 2, radius: 11, bend: 0.5f))
        : new Cutout("strip", weight: 2.2f).Fill(open ? "#fffaf0" : "#dccba6", Brush.Sheet(0, 0, w, h, radius: 12, bend: 0.6f), open ? 3 : 0), margin: 14);

    /// <summary>A speech bubble. Its tail points down, at this fraction of its width.</summary>
    public static Sprite Speech(float w, float h, float tail = 0.5f) => Paint($"speech {w} {h} {tail}", w, h, () =>
    {
        float x = Math.Clamp(w * tail, 24, w - 24);
        var sheet = Brush.Sheet(0, 0, w, h, radius: 14, bend: 0.8f, seed: 4);
        var whole = sheet.Op(Brush.Shape($"{x - 12},{h - 6}! {x + 12},{h - 6}! {x + 5},{h + 6} {x - 3},{h + 16}! {x - 4},{h + 6}"), SkiaSharp.SKPathOp.Union)
            ?? sheet;
        return new Cutout("speech", weight: 3.6f).Fill(Pigment.White, whole, shade: 4);
    }, margin: 24);

    // ---- titles

    /// <summary>A wide brush stroke from left to right, for titles, ribbons and the line below a tab.</summary>
    public static Sprite Swash(float w, float h, Colour ink, int seed = 6, bool hasContour = true) =>
        Paint($"swash {w} {h} {ink} {seed} {!hasContour}", w, h, () => SwashCut(w, h, ink, seed, hasContour), margin: h * 0.15f + 8,
            grain: hasContour ? 0.45f : 0);

    internal static Cutout SwashCut(float w, float h, Colour ink, int seed, bool hasContour)
    {
        var shape = Brush.Shape($"{-h * .1f},{h * .5f}! {h * .1f},{h * .16f} {h * .5f},{h * .04f} {w * .4f},0 {w - h * .9f},{h * .05f} {w - h * .3f},{-h * .02f}! "
            + $"{w - h * .45f},{h * .2f} {w},{h * .26f}! {w - h * .3f},{h * .46f} {w + h * .12f},{h * .62f}! {w - h * .35f},{h * .72f} {w - h * .5f},{h}! "
            + $"{w * .5f},{h * .96f} {h * .5f},{h} {h * .08f},{h * .84f}");
        var cut = new Cutout("swash", weight: 3.5f);
        if (hasContour) cut.Fill(ink, shape, h * 0.1f); else cut.FillOnly(ink, shape);
        var way = Brush.Shape($"{h * .3f},{h * .28f} {w * .5f},{h * .22f} {w - h * .5f},{h * .3f}", closed: false);
        return cut.FillOnly(ink.Lighten().Fade(0.55f), Brush.Dry(way, h * 0.26f, hairs: 4, seed, ragged: 0.6f));
    }

    /// <summary>A ring drawn with a dry brush: the edge of the joystick, of a cup, of something that runs automatically.</summary>
    public static Sprite Ring(float size, float width, Colour ink, int seed = 4) => PaintRound($"ring {size} {width} {ink} {seed}", size, () =>
    {
        float r = size / 2;
        var way = new SkiaSharp.SKPath();
        way.AddArc(new(-r, -r, r, r), -70, 352);
        return new Cutout("ring").FillOnly(ink, Brush.Dry(way, width, hairs: 6, seed, ragged: 0.25f, u => 0.65f + 0.6f * MathF.Sin(u * 3.1f)));
    }, margin: width + 4, grain: 0);

    /// <summary>A blot with splashed drops, for the background of heroes and gifts. Small ones are used as marks.</summary>
    public static Sprite Splash(float inner, float reach, int fingers, Colour ink, int seed = 4, float farthest = float.MaxValue) =>
        PaintRound($"splash {inner} {reach} {fingers} {ink} {seed} {farthest}", reach * 2,
        () => new Cutout("splash").FillOnly(ink, Brush.Splash(0, 0, inner, reach, fingers, seed, farthest)), margin: reach * 0.6f);
}
