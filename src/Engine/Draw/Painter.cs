using System.Numerics;
using Microsoft.Xna.Framework.Graphics;
using Xna = Microsoft.Xna.Framework;

namespace Krelo.Engine;

/// <summary>Draws sprites and shapes as <see cref="Quads"/>. A clip, fade or shift applies to the object that sets it and to its descendants.</summary>
public sealed class Painter : IDisposable
{
    static readonly RasterizerState scissorState = new() { CullMode = CullMode.None, ScissorTestEnable = true };

    readonly GraphicsDevice? device;
    readonly Quads quads;
    readonly List<(Box Clip, float Alpha, Vector2 Shift)> states = [];
    readonly Page blank;
    readonly List<Sprite> missingSprites = [];                     // sprites that this frame needs and that aren't on a page yet
    Page? page;
    Box clip;
    float alpha = 1;
    Vector2 shift;
    bool solid;                                            // whether the next quads are opaque
    float pixelsPerSquareUnit;                                            // pixels in a square unit of the screen
    Box window;

    /// <param name="device">Null for a dry run: nothing is shown, but all sprites of the frame are painted and put on pages.</param>
    public Painter(GraphicsDevice? device)
    {
        this.device = device;
        quads = new(device);
        blank = new(device, Page.Reserved, Page.Reserved);
    }

    /// <summary>Creates a render target that is as fast as the window: see <see cref="SoftwareRendering"/>.</summary>
    public static RenderTarget2D Canvas(GraphicsDevice device, int width, int height)
    {
        var canvas = new RenderTarget2D(device, width, height);
        SoftwareRendering.StoreBlueFirst(canvas);
        return canvas;
    }

    /// <summary>Records what is drawn; null outside tests.</summary>
    internal IDrawRecorder? Recorder { get; init; }

    /// <summary>Number of draw calls in the last finished frame.</summary>
    public int DrawCalls { get; private set; }
    /// <summary>Number of figures in this frame that were drawn with a flash and a rim. Each takes two draw calls.</summary>
    internal int RimCount { get; set; }

    /// <summary>Whether axis-aligned and rotated quads go into separate draw calls. This is faster for a landscape, where large axis-aligned quads lie among
    /// small rotated ones.</summary>
    internal bool SeparatesRotated { set => quads.SeparatesRotated = value; }

    internal void Begin(Screen screen, Colour background)
    {
        if (device != null) Prepare(device, screen, background);
        quads.Begin(Matrix3x2.CreateScale(screen.Scale) * Matrix3x2.CreateTranslation(screen.Margin)
            * Matrix3x2.CreateScale(2f / screen.PixelWidth, -2f / screen.PixelHeight) * Matrix3x2.CreateTranslation(-1, 1), screen.Size);
        window = new(0, 0, screen.Size.X, screen.Size.Y);
        clip = window;
        alpha = 1;
        shift = default;
        page = null;
        solid = false;
        pixelsPerSquareUnit = screen.Scale * screen.Scale;
        RimCount = 0;
        screen.FrameCount++;
        states.Clear();
    }

    /// <summary>Draws one quad, because drivers compile shaders when they are first used. Call it while the game isn't ready to draw anything else.</summary>
    public void WarmUp()
    {
        Begin(new Screen(), Colour.White);
        Fill(new(0, 0, 1, 1), Matrix3x2.Identity, Colour.White);
        End(isLast: true);
    }

    static void Prepare(GraphicsDevice device, Screen screen, Colour background)
    {
        device.Clear(background.Premultiplied);
        device.BlendState = BlendState.AlphaBlend;
        device.DepthStencilState = DepthStencilState.None;
        device.RasterizerState = RasterizerState.CullNone;
        device.SamplerStates[0] = SamplerState.LinearClamp;
        if (screen.Margin == default) return;
        var size = screen.Size * screen.Scale;             // the margins stay empty, although a landscape extends behind them
        device.ScissorRectangle = new((int)MathF.Round(screen.Margin.X), (int)MathF.Round(screen.Margin.Y), (int)MathF.Round(size.X), (int)MathF.Round(size.Y));
        device.RasterizerState = scissorState;
    }

    /// <summary>Ends the frame. Returns false if sprites were missing: they are painted now, and the frame must be drawn again. Such a frame is sent to the
    /// device only if it is the last attempt.</summary>
    internal bool End(bool isLast)
    {
        if (missingSprites.Count > 0 && !isLast) quads.Forget();
        else quads.Flush();
        DrawCalls = quads.Calls;
        if (missingSprites.Count == 0) return true;
        foreach (var sprite in missingSprites) sprite.IsWanted = false;
        missingSprites[0].Art!.PaintMissing(missingSprites);
        missingSprites.Clear();
        return false;
    }

    /// <summary>Keeps what follows out of earlier draw calls, because it is mostly axis-aligned where that was rotated, or the reverse: see
    /// <see cref="SoftwareRendering"/>.</summary>
    internal void BeginNewCalls() => quads.BeginNewCalls();

    // ---- clips and fades

    /// <summary>Number of clips, fades and shifts in effect. <see cref="Restore"/> removes those that were added after it was read.</summary>
    internal int StateCount => states.Count;

    internal void Restore(int marks)
    {
        while (states.Count > marks)
        {
            (clip, alpha, shift) = states[^1];
            states.RemoveAt(states.Count - 1);
        }
    }

    /// <summary>Until the object and its descendants are drawn, hides everything outside this box, which is in screen units.</summary>
    public void Clip(in Box box)
    {
        states.Add((clip, alpha, shift));
        clip = Box.Common(clip, box with { X = box.X + shift.X, Y = box.Y + shift.Y });
    }

    /// <summary>Until the object and its descendants are drawn, multiplies the opacity of everything by this factor.</summary>
    public void Fade(float share)
    {
        states.Add((clip, alpha, shift));
        alpha *= Math.Clamp(share, 0, 1);
    }

    /// <summary>Until the object and its descendants are drawn, moves everything by this distance in screen units.</summary>
    public void Shift(Vector2 by)
    {
        states.Add((clip, alpha, shift));
        shift += by;
    }

    /// <summary>The area that is visible with the current clips and shifts, in screen units.</summary>
    public Box Visible => clip with { X = clip.X - shift.X, Y = clip.Y - shift.Y };

    /// <summary>Announces that the next drawing fills this box without gaps. If the box covers the whole screen, everything drawn so far is skipped.</summary>
    public void Cover(in Box box, in Matrix3x2 transform)
    {
        Vector2 low = Vector2.Transform(new(box.X, box.Y), transform) + shift, high = Vector2.Transform(new(box.Right, box.Bottom), transform) + shift;
        if (alpha >= 1 && clip == window && low.X <= 0 && low.Y <= 0 && high.X >= window.Width && high.Y >= window.Height)
        {
            quads.Forget();
            Recorder?.Forget();
        }
    }

    // ---- drawing

    /// <summary>Paints a sprite if necessary, for callers that need its exact <see cref="Sprite.Bounds"/> before they draw it. False if it isn't ready in this
    /// frame, which will be drawn again.</summary>
    public bool Prepare(Sprite sprite) => Find(sprite, 1e-6f);

    /// <summary>Draws a whole sprite.</summary>
    /// <param name="transform">Transforms units of the drawing into screen units.</param>
    /// <param name="fillAmount">How much of the flat colour <paramref name="fill"/> is mixed in, from 0 to 1.</param>
    public void Draw(Sprite sprite, in Matrix3x2 transform, Colour tint, float fillAmount = 0, Colour fill = default)
    {
        if (!Find(sprite, MathF.Abs(transform.GetDeterminant()))) return;
        if (sprite.Pieces == null) Draw(sprite.Page!, sprite.Source, sprite.Bounds, transform, tint, fillAmount, fill);
        else foreach (ref readonly var piece in sprite.Pieces.AsSpan()) Draw(piece, piece.Source, piece.Bounds, transform, tint, fillAmount, fill);
    }

    public void Draw(Sprite sprite, in Matrix3x2 transform) => Draw(sprite, transform, Colour.White);

    /// <summary>Draws a part of a sprite, in units of its drawing, stretched to a box: for nine-slice frames, progress bars and wipes.</summary>
    public void Draw(Sprite sprite, in Box part, in Box into, in Matrix3x2 transform, Colour tint, float fillAmount = 0, Colour fill = default)
    {
        if (part.IsEmpty || into.IsEmpty) return;
        float kx = into.Width / part.Width, ky = into.Height / part.Height;
        // a stretched part of a nine-slice frame needs no higher resolution
        bool stretched = MathF.Abs(kx - ky) > 0.01f * kx || part.Width < sprite.Canvas.Width * 0.5f;
        if (!Find(sprite, MathF.Abs(transform.GetDeterminant()) * (stretched ? 1 : kx * ky)))
            return;
        if (sprite.Pieces == null) DrawPart(new(sprite.Page!, sprite.Source, sprite.Bounds, Opaque: false), part, into, transform, tint, fillAmount, fill);
        else foreach (ref readonly var piece in sprite.Pieces.AsSpan()) DrawPart(piece, part, into, transform, tint, fillAmount, fill);
    }

    void DrawPart(in Piece piece, in Box part, in Box into, in Matrix3x2 transform, Colour tint, float fillAmount, Colour fill)
    {
        var cut = Box.Common(part, piece.Bounds);
        if (cut.IsEmpty) return;
        float kx = piece.Source.Width / piece.Bounds.Width, ky = piece.Source.Height / piece.Bounds.Height;
        float wide = into.Width / part.Width, high = into.Height / part.Height;
        Draw(piece, new(piece.Source.X + (cut.X - piece.Bounds.X) * kx, piece.Source.Y + (cut.Y - piece.Bounds.Y) * ky, cut.Width * kx, cut.Height * ky),
            new(into.X + (cut.X - part.X) * wide, into.Y + (cut.Y - part.Y) * high, cut.Width * wide, cut.Height * high), transform, tint, fillAmount, fill);
    }

    void Draw(in Piece piece, in Box source, in Box into, in Matrix3x2 transform, Colour tint, float fillAmount, Colour fill)
    {
        solid = piece.Opaque && alpha >= 1 && tint.A == 255;
        Draw(piece.Page, source, into, transform, tint, fillAmount, fill);
        solid = false;
    }

    /// <summary>Records the size at which a sprite is drawn. Returns false if it isn't on a page yet.</summary>
    bool Find(Sprite sprite, float size)
    {
        size *= pixelsPerSquareUnit;
        if (size > sprite.DrawnScaleSquared) sprite.DrawnScaleSquared = size;
        if (sprite.Page != null) return true;
        if (Recorder != null)
        {
            sprite.Page = Recorder.PageOf(sprite);
            sprite.Source = sprite.Bounds with { X = Page.Reserved, Y = Page.Reserved };
            return true;
        }
        if (sprite.Art != null && !sprite.IsWanted && size > 0)
        {
            sprite.IsWanted = true;
            missingSprites.Add(sprite);
        }
        return false;
    }

    /// <summary>Fills a box with one colour.</summary>
    public void Fill(in Box box, in Matrix3x2 transform, Colour colour) => Draw(page ?? blank, new(1, 1, 2, 2), box, transform, colour);

    /// <summary>Draws a part of a page, in pixels, into a box.</summary>
    /// <param name="fillAmount">How much of the flat colour <paramref name="fill"/> is mixed in, from 0 to 1.</param>
    public void Draw(Page from, in Box source, in Box into, in Matrix3x2 transform, Colour tint, float fillAmount = 0, Colour fill = default)
    {
        Span<Vector2> at = [Vector2.Transform(new(into.X, into.Y), transform), Vector2.Transform(new(into.Right, into.Y), transform),
            Vector2.Transform(new(into.Right, into.Bottom), transform), Vector2.Transform(new(into.X, into.Bottom), transform)];
        float u0 = source.X / from.Width, v0 = source.Y / from.Height, u1 = source.Right / from.Width, v1 = source.Bottom / from.Height;
        Span<Vector2> uv = [new(u0, v0), new(u1, v0), new(u1, v1), new(u0, v1)];
        Draw(from, at, uv, tint, fillAmount, fill);
    }

    /// <summary>Fills a convex polygon of 3 to 8 corners with a colour, for example the sector of a cooldown.</summary>
    public void FillShape(ReadOnlySpan<Vector2> shape, in Matrix3x2 transform, Colour colour)
    {
        Span<Vector2> at = stackalloc Vector2[shape.Length], uv = stackalloc Vector2[shape.Length];
        var on = page ?? blank;
        var white = new Vector2(2f / on.Width, 2f / on.Height);
        for (int i = 0; i < shape.Length; i++) { at[i] = Vector2.Transform(shape[i], transform); uv[i] = white; }
        Draw(on, at, uv, colour, 0, default);
    }

    /// <summary>Draws a part of a sprite between any four corners, clockwise from the upper left one. Ribbons consist of these.</summary>
    public void Stretch(Sprite sprite, in Box part, ReadOnlySpan<Vector2> corners, in Matrix3x2 transform, Colour tint)
    {
        if (!Find(sprite, MathF.Abs(transform.GetDeterminant())) || sprite.Source.IsEmpty)
            return;
        var page = sprite.Page!;
        var bounds = sprite.Bounds;
        var source = sprite.Source;
        Vector2 Pixel(float x, float y) =>
            (new Vector2(source.X, source.Y) + (new Vector2(x, y) - new Vector2(bounds.X, bounds.Y)) / bounds.Size * source.Size) / new Vector2(page.Width,
                page.Height);
        Span<Vector2> at = stackalloc Vector2[4],
            uv = [Pixel(part.X, part.Y), Pixel(part.Right, part.Y), Pixel(part.Right, part.Bottom), Pixel(part.X, part.Bottom)];
        for (int i = 0; i < 4; i++) at[i] = Vector2.Transform(corners[i], transform);
        Draw(page, at, uv, tint, 0, default);
    }

    /// <summary>Draws the part of a sprite inside a convex polygon of 3 to 8 corners, which are in units of the drawing.</summary>
    public void Draw(Sprite sprite, ReadOnlySpan<Vector2> shape, in Matrix3x2 transform, Colour tint, float fillAmount = 0, Colour fill = default) =>
        Draw(sprite, shape, shape.Length, transform, tint, fillAmount, fill);

    /// <summary>Draws the parts of a sprite inside many convex polygons with the same number of corners, such as the bristles of a brush.</summary>
    public void Draw(Sprite sprite, ReadOnlySpan<Vector2> shapes, int corners, in Matrix3x2 transform, Colour tint, float fillAmount = 0, Colour fill = default)
    {
        if (!Find(sprite, MathF.Abs(transform.GetDeterminant())) || sprite.Source.IsEmpty && sprite.Pieces == null)
            return;
        if (!sprite.Source.IsEmpty)
            DrawShapes(new(sprite.Page!, sprite.Source, sprite.Bounds, Opaque: false), shapes, corners, transform, tint, fillAmount, fill);
        else foreach (ref readonly var piece in sprite.Pieces.AsSpan()) DrawShapes(piece, shapes, corners, transform, tint, fillAmount, fill);
    }

    void DrawShapes(in Piece piece, ReadOnlySpan<Vector2> shapes, int corners, in Matrix3x2 transform, Colour tint, float fillAmount, Colour fill)
    {
        Span<Vector2> at = stackalloc Vector2[16], uv = stackalloc Vector2[16];
        var (page, source, bounds, _) = piece;
        solid = piece.Opaque && alpha >= 1 && tint.A == 255;
        for (; shapes.Length >= corners; shapes = shapes[corners..])
        {
            var shape = shapes[..corners];
            int left = ClipPolygon(bounds, shape, shape, at, uv);
            if (left < 3) continue;
            for (int i = 0; i < left; i++)
            {
                var pixel = (at[i] - new Vector2(bounds.X, bounds.Y)) / bounds.Size * source.Size + new Vector2(source.X, source.Y);
                at[i] = Vector2.Transform(at[i], transform);
                uv[i] = pixel / new Vector2(page.Width, page.Height);
            }
            Draw(page, at[..left], uv[..left], tint, fillAmount, fill);
        }
        solid = false;
    }

    void Draw(Page from, Span<Vector2> at, ReadOnlySpan<Vector2> uv, Colour tint, float fillAmount, Colour fill)
    {
        if (alpha <= 0 || tint.A == 0) return;
        if (shift != default) foreach (ref var corner in at) corner += shift;
        Vector2 low = at[0], high = at[0];
        foreach (var p in at) (low, high) = (Vector2.Min(low, p), Vector2.Max(high, p));
        if (high.X <= clip.X || low.X >= clip.Right || high.Y <= clip.Y || low.Y >= clip.Bottom)
            return;

        page = from;
        if (alpha < 1) tint = tint.Fade(alpha);
        var colour = tint.Premultiplied;
        var soak = fillAmount > 0 ? new Xna.Color(fill.R, fill.G, fill.B, (byte)(MathF.Min(fillAmount, 1) * 255 + 0.5f)) : default;
        if (low.X >= clip.X && high.X <= clip.Right && low.Y >= clip.Y && high.Y <= clip.Bottom || clip == window)
        {
            quads.Add(from, solid, at, uv, colour, soak);
            Recorder?.Record(from, at, uv, tint, fillAmount, fill);
            return;
        }
        Span<Vector2> cutAt = stackalloc Vector2[16], cutUv = stackalloc Vector2[16];
        int corners = ClipPolygon(clip, at, uv, cutAt, cutUv);
        if (corners < 3) return;
        quads.Add(from, solid, cutAt[..corners], cutUv[..corners], colour, soak);
        Recorder?.Record(from, cutAt[..corners], cutUv[..corners], tint, fillAmount, fill);
    }

    /// <summary>Clips a convex polygon to a box, one side after the other (Sutherland-Hodgman). Returns the number of corners left.</summary>
    static int ClipPolygon(Box box, ReadOnlySpan<Vector2> at, ReadOnlySpan<Vector2> uv, Span<Vector2> outAt, Span<Vector2> outUv)
    {
        Span<Vector2> a = stackalloc Vector2[16], b = stackalloc Vector2[16];
        at.CopyTo(a);
        uv.CopyTo(b);
        int n = at.Length;
        for (int side = 0; side < 4 && n > 0; side++)
        {
            float Out(Vector2 p) => side switch { 0 => box.X - p.X, 1 => p.X - box.Right, 2 => box.Y - p.Y, _ => p.Y - box.Bottom };
            int to = 0;
            for (int i = 0; i < n; i++)
            {
                int j = (i + 1) % n;
                float here = Out(a[i]), there = Out(a[j]);
                if (here <= 0) (outAt[to], outUv[to++]) = (a[i], b[i]);
                if (here <= 0 == there <= 0) continue;
                float t = here / (here - there);
                (outAt[to], outUv[to++]) = (Vector2.Lerp(a[i], a[j], t), Vector2.Lerp(b[i], b[j], t));
            }
            outAt[..to].CopyTo(a);
            outUv[..to].CopyTo(b);
            n = to;
        }
        return n;
    }

    /// <summary>Sends the quads of the last frame again. Measures the least time that drawing it can take.</summary>
    public void Repeat(Colour background)
    {
        device?.Clear(background.Premultiplied);
        quads.Repeat();
    }

    public void Dispose()
    {
        quads.Dispose();
        blank.Dispose();
    }
}
