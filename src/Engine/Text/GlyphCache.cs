using SkiaSharp;

namespace Krelo.Engine;

/// <summary>A glyph or its outline on a page. X and Y are the offset of its upper left corner from the pen.</summary>
sealed record GlyphPicture(Page? Page, Box Source, float X, float Y);

/// <summary>The glyph cache: renders each glyph once for every size at which it is seen.</summary>
sealed class GlyphCache(Art art, Screen screen)
{
    /// <summary>Number of subpixel positions at which small letters are rendered, so that words are spaced evenly.</summary>
    public const int Steps = 4;
    /// <summary>Half of the empty pixel around each glyph isn't drawn: on rotated texts, neighbours on the page would show.</summary>
    const float Inset = 0.5f;

    readonly record struct Key(FontFace Face, ushort Glyph, int Size, int SubpixelStep, int Rim, bool Light);

    readonly Dictionary<Key, GlyphPicture> pictures = [];
    ArtPages? pages;

    /// <summary>Increases each time the cache is cleared, because texts must then look up their glyphs again.</summary>
    public int Edition { get; private set; }

    public void Clear()
    {
        pages?.ForgetLetters();
        Forget();
    }

    void Forget()
    {
        pictures.Clear();
        Edition++;
    }

    /// <summary>The picture of a glyph. Size and rim are in pixels; a rim of 0 is the glyph itself, otherwise its outline. Light letters are slightly bolder,
    /// so that they look as heavy as dark ones.</summary>
    public GlyphPicture Get(FontFace face, ushort glyph, float size, int step, float rim, Colour colour)
    {
        var key = new Key(face, glyph, (int)(size * 64), step, (int)(rim * 64), colour.R * 3 + colour.G * 6 + colour.B > 1275);
        return pictures.TryGetValue(key, out var known) ? known : pictures[key] = Draw(key, size, rim);
    }

    GlyphPicture Draw(Key key, float size, float rim)
    {
        using var font = new SKFont(key.Face.Typeface, size) { Edging = SKFontEdging.Antialias, Subpixel = true, Hinting = SKFontHinting.Normal };
        using var path = FontFace.Outline(font, key.Glyph);
        if (path == null || path.IsEmpty) return new(Page: null, default, 0, 0);
        var bounds = path.Bounds;
        // the outline is wider at the bottom, as if it were lit from above
        bounds = new(bounds.Left - rim * 1.2f, bounds.Top - rim, bounds.Right + rim + 1, bounds.Bottom + rim * 1.7f);
        int left = (int)MathF.Floor(bounds.Left) - 1, top = (int)MathF.Floor(bounds.Top) - 1;
        int width = (int)MathF.Ceiling(bounds.Right) + 2 - left, height = (int)MathF.Ceiling(bounds.Bottom) + 1 - top;
        using var bitmap = new SKBitmap(new(width, height, SKColorType.Alpha8, SKAlphaType.Premul));
        using var canvas = new SKCanvas(bitmap);
        canvas.Clear();
        canvas.Translate(-left + key.SubpixelStep / (float)Steps, -top);
        using var builder = new SKTextBlobBuilder();
        builder.AddRun([key.Glyph], font);
        using var letter = builder.Build();
        using var paint = new SKPaint { Color = key.Light ? SKColors.White : SKColors.Black, IsAntialias = true };
        if (rim > 0)
        {
            paint.Style = SKPaintStyle.StrokeAndFill;
            paint.StrokeWidth = rim * 2;
            paint.StrokeJoin = SKStrokeJoin.Round;
            Write();
            canvas.Translate(-rim * 0.2f, rim * 0.7f);
        }
        Write();
        if (pages == null) (pages = art.Pages).LettersLost += Forget;
        var (page, x, y) = pages.PutLetter(width, height, White(bitmap), screen.Scale);
        return new(page, new Box(x, y, width, height).Inflate(-Inset), left + Inset, top + Inset);

        void Write()
        {
            if (key.Glyph == 0) canvas.DrawPath(path, paint);
            else canvas.DrawText(letter, 0, 0, paint);
        }
    }

    static byte[] White(SKBitmap mask)
    {
        var pixels = new byte[mask.Width * mask.Height * 4];
        var from = mask.GetPixelSpan();
        for (int y = 0, to = 0; y < mask.Height; y++)
            for (int x = 0; x < mask.Width; x++, to += 4) pixels.AsSpan(to, 4).Fill(from[y * mask.RowBytes + x]);
        return pixels;
    }
}
