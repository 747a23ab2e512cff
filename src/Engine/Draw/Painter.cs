using System.Numerics;
using Microsoft.Xna.Framework.Graphics;
using Xna = Microsoft.Xna.Framework;

namespace Krelo.Engine;

/// <summary>Draws sprites and shapes as <see cref="Quads"/>. Clips and fades hold for everything drawn inside them.</summary>
public sealed class Painter : IDisposable
{
    static readonly RasterizerState framed = new() { CullMode = CullMode.None, ScissorTestEnable = true };

    readonly GraphicsDevice? device;
    readonly Quads quads;
    readonly List<(Box Clip, float Alpha, Vector2 Shift)> states = [];
    readonly Page blank;
    readonly List<Sprite> wanted = [];                     // drawn without being on a page
    Page? page;
    Box clip;
    float alpha = 1;
    Vector2 shift;
    bool solid;                                            // what comes covers everything below it
    float unit;                                            // pixels in a unit of the screen, squared
    Box window;

    /// <param name="device">Without one nothing is seen, but everything in the picture is painted and finds its page.</param>
    public Painter(GraphicsDevice? device)
    {
        this.device = device;
        quads = new(device);
        blank = new(device, Page.Reserved, Page.Reserved);
    }

    /// <summary>Something to draw on that isn't seen, as quick as the window is.</summary>
    public static RenderTarget2D Canvas(GraphicsDevice device, int width, int height)
    {
        var canvas = new RenderTarget2D(device, width, height);
        SoftwareSpeed.StoreBlueFirst(canvas);
        return canvas;
    }

    /// <summary>Somebody who takes note instead of looking.</summary>
    internal IWitness? Witness { get; init; }

    /// <summary>Of the last finished picture.</summary>
    public int DrawCalls { get; private set; }
    /// <summary>Figures of this picture that were drawn with a flash and a rim: each costs two calls.</summary>
    internal int Rims { get; set; }

    /// <summary>Large boxes lie among small turned ones, as in a land: each kind is sent by itself.</summary>
    internal bool KeepsApart { set => quads.KeepsApart = value; }

    internal void Begin(Screen screen, Colour background)
    {
        if (device != null) Prepare(device, screen, background);
        quads.Begin(Matrix3x2.CreateScale(screen.Scale) * Matrix3x2.CreateTranslation(screen.Margin)
            * Matrix3x2.CreateScale(2f / screen.PixelWidth, -2f / screen.PixelHeight) * Matrix3x2.CreateTranslation(-1, 1), screen.Size);
        window = new(0, 0, screen.Size.X, screen.Size.Y);
        (clip, alpha, shift, page) = (window, 1, default, null);
        (solid, unit, Rims) = (false, screen.Scale * screen.Scale, 0);
        screen.Pictures++;
        states.Clear();
    }

    /// <summary>Drivers compile how quads are drawn when the first ones come. That can be while there is nothing else to draw yet.</summary>
    public void WarmUp()
    {
        Begin(new Screen(), Colour.White);
        Fill(new(0, 0, 1, 1), Matrix3x2.Identity, Colour.White);
        End(true);
    }

    static void Prepare(GraphicsDevice device, Screen screen, Colour background)
    {
        device.Clear(background.Premultiplied);
        device.BlendState = BlendState.AlphaBlend;
        device.DepthStencilState = DepthStencilState.None;
        device.RasterizerState = RasterizerState.CullNone;
        device.SamplerStates[0] = SamplerState.LinearClamp;
        if (screen.Margin == default) return;
        var size = screen.Size * screen.Scale;             // the bars of paper stay bare, though a land goes on behind them
        device.ScissorRectangle = new((int)MathF.Round(screen.Margin.X), (int)MathF.Round(screen.Margin.Y), (int)MathF.Round(size.X), (int)MathF.Round(size.Y));
        device.RasterizerState = framed;
    }

    /// <summary>Ends the picture. False: sprites were missing that are there now, and it has to be drawn again; so it needn't be sent,
    /// unless there is no time for another.</summary>
    internal bool End(bool isLast)
    {
        if (wanted.Count > 0 && !isLast) quads.Forget();
        else quads.Flush();
        DrawCalls = quads.Calls;
        if (wanted.Count == 0) return true;
        foreach (var sprite in wanted) sprite.IsWanted = false;
        wanted[0].Art!.Fetch(wanted);
        wanted.Clear();
        return false;
    }

    /// <summary>What comes next is of another kind, plain boxes or turned ones: see <see cref="SoftwareSpeed"/>.</summary>
    internal void Divide() => quads.Divide();

    // ---- clips and fades

    internal int Marks => states.Count;

    internal void Restore(int marks)
    {
        while (states.Count > marks)
        {
            (clip, alpha, shift) = states[^1];
            states.RemoveAt(states.Count - 1);
        }
    }

    /// <summary>From here on, until the object and all below it are drawn, nothing shows outside this box (in units of the screen).</summary>
    public void Clip(in Box box)
    {
        states.Add((clip, alpha, shift));
        clip = Box.Common(clip, box with { X = box.X + shift.X, Y = box.Y + shift.Y });
    }

    /// <summary>From here on, until the object and all below it are drawn, everything is this much fainter.</summary>
    public void Fade(float share)
    {
        states.Add((clip, alpha, shift));
        alpha *= Math.Clamp(share, 0, 1);
    }

    /// <summary>From here on, until the object and all below it are drawn, everything is drawn this far away, in units of the screen.</summary>
    public void Shift(Vector2 by)
    {
        states.Add((clip, alpha, shift));
        shift += by;
    }

    /// <summary>What can be seen at all right now, in units of the screen.</summary>
    public Box Visible => clip with { X = clip.X - shift.X, Y = clip.Y - shift.Y };

    /// <summary>Whatever is drawn next leaves no gap in this box. Where that is the whole screen, nothing below it has to be drawn.</summary>
    public void Cover(in Box box, in Matrix3x2 place)
    {
        Vector2 low = Vector2.Transform(new(box.X, box.Y), place) + shift, high = Vector2.Transform(new(box.Right, box.Bottom), place) + shift;
        if (alpha >= 1 && clip == window && low.X <= 0 && low.Y <= 0 && high.X >= window.Width && high.Y >= window.Height)
        {
            quads.Forget();
            Witness?.Forget();
        }
    }

    // ---- drawing

    /// <summary>For those who must know a sprite's exact <see cref="Sprite.Bounds"/> before they draw it. False: it isn't painted yet,
    /// and this picture will be drawn again as soon as it is.</summary>
    public bool Prepare(Sprite sprite) => Find(sprite, 1e-6f);

    /// <summary>Draws a whole sprite. <paramref name="place"/> leads from the units of its drawing to the screen.</summary>
    public void Draw(Sprite sprite, in Matrix3x2 place, Colour tint, float soaked = 0, Colour soakedIn = default)
    {
        if (!Find(sprite, MathF.Abs(place.GetDeterminant()))) return;
        if (sprite.Pieces == null) Draw(sprite.Page!, sprite.Source, sprite.Bounds, place, tint, soaked, soakedIn);
        else foreach (ref readonly var piece in sprite.Pieces.AsSpan()) Draw(piece, piece.Source, piece.Bounds, place, tint, soaked, soakedIn);
    }

    public void Draw(Sprite sprite, in Matrix3x2 place) => Draw(sprite, place, Colour.White);

    /// <summary>Draws one part of a sprite (in units of its drawing) into a box: nine slices, fills, wipes.</summary>
    public void Draw(Sprite sprite, in Box part, in Box into, in Matrix3x2 place, Colour tint, float soaked = 0, Colour soakedIn = default)
    {
        if (part.IsEmpty || into.IsEmpty) return;
        float kx = into.Width / part.Width, ky = into.Height / part.Height;
        bool stretched = MathF.Abs(kx - ky) > 0.01f * kx || part.Width < sprite.Canvas.Width * 0.5f;       // a slice: its pixels needn't be finer
        if (!Find(sprite, MathF.Abs(place.GetDeterminant()) * (stretched ? 1 : kx * ky))) return;
        if (sprite.Pieces == null) DrawPart(new(sprite.Page!, sprite.Source, sprite.Bounds, false), part, into, place, tint, soaked, soakedIn);
        else foreach (ref readonly var piece in sprite.Pieces.AsSpan()) DrawPart(piece, part, into, place, tint, soaked, soakedIn);
    }

    void DrawPart(in Piece piece, in Box part, in Box into, in Matrix3x2 place, Colour tint, float soaked, Colour soakedIn)
    {
        var cut = Box.Common(part, piece.Bounds);
        if (cut.IsEmpty) return;
        float kx = piece.Source.Width / piece.Bounds.Width, ky = piece.Source.Height / piece.Bounds.Height;
        float wide = into.Width / part.Width, high = into.Height / part.Height;
        Draw(piece, new(piece.Source.X + (cut.X - piece.Bounds.X) * kx, piece.Source.Y + (cut.Y - piece.Bounds.Y) * ky, cut.Width * kx, cut.Height * ky),
            new(into.X + (cut.X - part.X) * wide, into.Y + (cut.Y - part.Y) * high, cut.Width * wide, cut.Height * high), place, tint, soaked, soakedIn);
    }

    void Draw(in Piece piece, in Box source, in Box into, in Matrix3x2 place, Colour tint, float soaked, Colour soakedIn)
    {
        solid = piece.Opaque && alpha >= 1 && tint.A == 255;
        Draw(piece.Page, source, into, place, tint, soaked, soakedIn);
        solid = false;
    }

    /// <summary>Sees to it that the sprite is on a page, and remembers how large it is seen.</summary>
    bool Find(Sprite sprite, float size)
    {
        size *= unit;
        if (size > sprite.Drawn) sprite.Drawn = size;
        if (sprite.Page != null) return true;
        if (Witness != null)
        {
            (sprite.Page, sprite.Source) = (Witness.PageOf(sprite), sprite.Bounds with { X = Page.Reserved, Y = Page.Reserved });
            return true;
        }
        if (sprite.Art != null && !sprite.IsWanted && size > 0)
        {
            sprite.IsWanted = true;
            wanted.Add(sprite);
        }
        return false;
    }

    /// <summary>Fills a box with one colour.</summary>
    public void Fill(in Box box, in Matrix3x2 place, Colour colour) => Draw(page ?? blank, new(1, 1, 2, 2), box, place, colour);

    /// <summary>Draws a piece of a page (in pixels) into a box. Soaked from 0 to 1 mixes the picture with one flat colour.</summary>
    public void Draw(Page from, in Box source, in Box into, in Matrix3x2 place, Colour tint, float soaked = 0, Colour soakedIn = default)
    {
        Span<Vector2> at = [Vector2.Transform(new(into.X, into.Y), place), Vector2.Transform(new(into.Right, into.Y), place),
            Vector2.Transform(new(into.Right, into.Bottom), place), Vector2.Transform(new(into.X, into.Bottom), place)];
        float u0 = source.X / from.Width, v0 = source.Y / from.Height, u1 = source.Right / from.Width, v1 = source.Bottom / from.Height;
        Span<Vector2> uv = [new(u0, v0), new(u1, v0), new(u1, v1), new(u0, v1)];
        Draw(from, at, uv, tint, soaked, soakedIn);
    }

    /// <summary>Draws a convex shape of 3 to 8 corners with one colour: wedges of a cool-down, smears.</summary>
    public void FillShape(ReadOnlySpan<Vector2> shape, in Matrix3x2 place, Colour colour)
    {
        Span<Vector2> at = stackalloc Vector2[shape.Length], uv = stackalloc Vector2[shape.Length];
        var on = page ?? blank;
        var white = new Vector2(2f / on.Width, 2f / on.Height);
        for (int i = 0; i < shape.Length; i++) (at[i], uv[i]) = (Vector2.Transform(shape[i], place), white);
        Draw(on, at, uv, colour, 0, default);
    }

    /// <summary>Draws one part of a sprite between any four corners, clockwise from its upper left: ribbons are made of these.</summary>
    public void Stretch(Sprite sprite, in Box part, ReadOnlySpan<Vector2> corners, in Matrix3x2 place, Colour tint)
    {
        if (!Find(sprite, MathF.Abs(place.GetDeterminant())) || sprite.Source.IsEmpty) return;
        var (page, bounds, source) = (sprite.Page!, sprite.Bounds, sprite.Source);
        Vector2 Pixel(float x, float y) =>
            (new Vector2(source.X, source.Y) + (new Vector2(x, y) - new Vector2(bounds.X, bounds.Y)) / bounds.Size * source.Size) / new Vector2(page.Width,
                page.Height);
        Span<Vector2> at = stackalloc Vector2[4],
            uv = [Pixel(part.X, part.Y), Pixel(part.Right, part.Y), Pixel(part.Right, part.Bottom), Pixel(part.X, part.Bottom)];
        for (int i = 0; i < 4; i++) at[i] = Vector2.Transform(corners[i], place);
        Draw(page, at, uv, tint, 0, default);
    }

    /// <summary>Draws what of a sprite lies inside a convex shape; its 3 to 8 corners are in units of the drawing.</summary>
    public void Draw(Sprite sprite, ReadOnlySpan<Vector2> shape, in Matrix3x2 place, Colour tint, float soaked = 0, Colour soakedIn = default) =>
        Draw(sprite, shape, shape.Length, place, tint, soaked, soakedIn);

    /// <summary>The same for many shapes at once, each of so many corners: the hairs of a brush.</summary>
    public void Draw(Sprite sprite, ReadOnlySpan<Vector2> shapes, int corners, in Matrix3x2 place, Colour tint, float soaked = 0, Colour soakedIn = default)
    {
        if (!Find(sprite, MathF.Abs(place.GetDeterminant())) || sprite.Source.IsEmpty && sprite.Pieces == null) return;
        if (!sprite.Source.IsEmpty) DrawShapes(new(sprite.Page!, sprite.Source, sprite.Bounds, false), shapes, corners, place, tint, soaked, soakedIn);
        else foreach (ref readonly var piece in sprite.Pieces.AsSpan()) DrawShapes(piece, shapes, corners, place, tint, soaked, soakedIn);
    }

    void DrawShapes(in Piece piece, ReadOnlySpan<Vector2> shapes, int corners, in Matrix3x2 place, Colour tint, float soaked, Colour soakedIn)
    {
        Span<Vector2> at = stackalloc Vector2[16], uv = stackalloc Vector2[16];
        var (page, source, bounds, _) = piece;
        solid = piece.Opaque && alpha >= 1 && tint.A == 255;
        for (; shapes.Length >= corners; shapes = shapes[corners..])
        {
            var shape = shapes[..corners];
            int left = Cut(bounds, shape, shape, at, uv);
            if (left < 3) continue;
            for (int i = 0; i < left; i++)
            {
                var pixel = (at[i] - new Vector2(bounds.X, bounds.Y)) / bounds.Size * source.Size + new Vector2(source.X, source.Y);
                (at[i], uv[i]) = (Vector2.Transform(at[i], place), pixel / new Vector2(page.Width, page.Height));
            }
            Draw(page, at[..left], uv[..left], tint, soaked, soakedIn);
        }
        solid = false;
    }

    void Draw(Page from, Span<Vector2> at, ReadOnlySpan<Vector2> uv, Colour tint, float soaked, Colour soakedIn)
    {
        if (alpha <= 0 || tint.A == 0) return;
        if (shift != default) foreach (ref var corner in at) corner += shift;
        Vector2 low = at[0], high = at[0];
        foreach (var p in at) (low, high) = (Vector2.Min(low, p), Vector2.Max(high, p));
        if (high.X <= clip.X || low.X >= clip.Right || high.Y <= clip.Y || low.Y >= clip.Bottom) return;

        page = from;
        if (alpha < 1) tint = tint.Fade(alpha);
        var colour = tint.Premultiplied;
        var soak = soaked > 0 ? new Xna.Color(soakedIn.R, soakedIn.G, soakedIn.B, (byte)(MathF.Min(soaked, 1) * 255 + 0.5f)) : default;
        if (low.X >= clip.X && high.X <= clip.Right && low.Y >= clip.Y && high.Y <= clip.Bottom || clip == window)
        {
            quads.Add(from, solid, at, uv, colour, soak);
            Witness?.See(from, at, uv, tint, soaked, soakedIn);
            return;
        }
        Span<Vector2> cutAt = stackalloc Vector2[16], cutUv = stackalloc Vector2[16];
        int corners = Cut(clip, at, uv, cutAt, cutUv);
        if (corners < 3) return;
        quads.Add(from, solid, cutAt[..corners], cutUv[..corners], colour, soak);
        Witness?.See(from, cutAt[..corners], cutUv[..corners], tint, soaked, soakedIn);
    }

    /// <summary>Cuts a convex shape to a box, one side after the other.</summary>
    static int Cut(Box box, ReadOnlySpan<Vector2> at, ReadOnlySpan<Vector2> uv, Span<Vector2> outAt, Span<Vector2> outUv)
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

    /// <summary>Sends the quads of the last picture again, and nothing else: the least that drawing it can cost.</summary>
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
