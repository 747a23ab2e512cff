using System.Numerics;
using System.Runtime.InteropServices;

namespace Krelo.Engine;

/// <summary>A text that is laid out in its box. It can be drawn at any position and scale, and changed without allocating much memory.</summary>
public sealed class TextBlock
{
    /// <summary>Number of frames without movement after which the text is aligned to whole pixels.</summary>
    const int SettledFrames = 8;

    readonly record struct Quad(Page Page, Box Source, Box Into, Colour Colour);

    readonly Typesetter typesetter;
    readonly Layout layout = new();
    readonly List<Quad> rims = [], letters = [];
    readonly List<(Sprite Sprite, Box Into)> icons = [];
    char[] text = [];
    int length = -1, edition, settledFrames = SettledFrames;
    float scale;                                          // pixels per unit for which the quads were made
    Matrix3x2 last;
    TextStyle style;
    Vector2 box;
    string language = "";

    internal TextBlock(Typesetter typesetter) => this.typesetter = typesetter;

    public TextStyle Style { get => style; set { if (style != value) { style = value; Reset(); } } }
    /// <summary>The size of the box. 0 means no limit in that direction.</summary>
    public Vector2 Box { get => box; set { if (box != value) { box = value; Reset(); } } }
    /// <summary>Empty for the language of the typesetter.</summary>
    public string Language { get => language; set { if (language != value) { language = value; Reset(); } } }

    /// <summary>The size of the text after layout.</summary>
    public Vector2 Size => new(layout.Widest * layout.Size, layout.Height);
    /// <summary>The upper left corner of the text in its box.</summary>
    public Vector2 Corner => new(Left(layout.Widest), Top);
    /// <summary>The size of the letters after the text was fitted into its box.</summary>
    public float LetterSize => layout.Size;
    public int LineCount => layout.Lines.Length;
    public ReadOnlySpan<char> Text => text.AsSpan(0, Math.Max(0, length));

    /// <summary>Changes the text. This costs nothing if it is the same.</summary>
    public void Set(ReadOnlySpan<char> next)
    {
        if (length >= 0 && next.SequenceEqual(Text)) return;
        if (next.Length > text.Length) text = new char[Math.Max(16, next.Length * 3 / 2)];
        next.CopyTo(text);
        length = next.Length;
        Reset();
    }

    void Reset()
    {
        if (length < 0) return;
        typesetter.Markup.Read(Text, style.Plain, typesetter.Icons);
        layout.Set(typesetter.Faces, typesetter.Markup, style, box, language != "" ? language : typesetter.Language);
        scale = 0;
    }

    float Share => (int)style.Align % 3 / 2f;
    float Left(float width) => (box.X - width * layout.Size) * Share;
    float Top => (box.Y - layout.Height) * ((int)style.Align / 3) switch { 0 => 0.5f, 1 => 0, _ => 1 };

    // ---- the caret of text fields

    /// <summary>The position of the caret before a character: the top of its line.</summary>
    public Vector2 CaretAt(int character)
    {
        var lines = layout.Lines;
        var marks = layout.Marks;
        for (int i = 0; i < lines.Length; i++)
        {
            var line = lines[i];
            float left = Left(line.Width) - line.From * layout.Size, y = Top + i * Layout.LineHeight * layout.Size;
            for (int m = line.First; m < line.End; m++)
                if (marks[m].Character >= character) return new(left + marks[m].Pen * layout.Size, y);
            bool next = i + 1 < lines.Length && marks.Length > line.End && marks[line.End].Character <= character;
            if (next) continue;
            return new(left + (line.End > line.First ? marks[line.End - 1].Pen + marks[line.End - 1].Advance : line.From) * layout.Size, y);
        }
        return new(Left(0), Top);
    }

    /// <summary>The character before which the caret goes after a click at this point.</summary>
    public int CharacterAt(Vector2 point)
    {
        var lines = layout.Lines;
        if (lines.Length == 0) return 0;
        var marks = layout.Marks;
        var line = lines[Math.Clamp((int)((point.Y - Top) / (Layout.LineHeight * layout.Size)), 0, lines.Length - 1)];
        float x = (point.X - Left(line.Width)) / layout.Size + line.From;
        for (int m = line.First; m < line.End; m++)
            if (x < marks[m].Pen + marks[m].Advance / 2) return marks[m].Character;
        return line.End < marks.Length ? marks[line.End].Character : Math.Max(0, length);
    }

    // ---- drawing

    /// <summary>Draws the text. <paramref name="transform"/> transforms coordinates of the box, whose upper left corner is the origin, into
    /// screen units.</summary>
    public void Draw(Painter painter, in Matrix3x2 transform, Colour tint)
    {
        if (layout.Marks.Length == 0 || tint.A == 0) return;
        if (painter.Recorder is { } witness)
        {
            painter.Draw(witness.PageOf(this), new(Page.Reserved, Page.Reserved, Size.X, Size.Y), new(Corner.X, Corner.Y, Size.X, Size.Y), transform, tint);
            return;
        }
        settledFrames = transform == last ? settledFrames + 1 : last == default ? SettledFrames : 0;
        last = transform;
        float wanted = MathF.Sqrt(MathF.Abs(transform.GetDeterminant())) * typesetter.Screen.Scale;
        if (wanted < 0.02f) return;
        bool moves = settledFrames < SettledFrames || typesetter.Screen.IsResizing;
        if (moves)
            wanted = scale > 0 && wanted / scale is > 0.75f and < 1.34f
                ? scale
                : typesetter.Screen.Scale * MathF.Pow(2, MathF.Round(2 * MathF.Log2(wanted / typesetter.Screen.Scale)) / 2);
        if (MathF.Abs(wanted - scale) > 0.001f || edition != typesetter.Glyphs.Edition) BuildQuads(wanted);

        var from = Matrix3x2.CreateScale(1 / scale) * (moves ? transform : AlignToPixels(transform));
        foreach (ref readonly var quad in CollectionsMarshal.AsSpan(rims)) painter.Draw(quad.Page, quad.Source, quad.Into, from, quad.Colour * tint);
        foreach (ref readonly var quad in CollectionsMarshal.AsSpan(letters)) painter.Draw(quad.Page, quad.Source, quad.Into, from, quad.Colour * tint);
        foreach (var (sprite, into) in icons)
        {
            float size = into.Height / sprite.Size.Y;
            var at = new Vector2(into.X - sprite.Canvas.X * size, into.Y - sprite.Canvas.Y * size);
            painter.Draw(sprite, Matrix3x2.CreateScale(size) * Matrix3x2.CreateTranslation(at) * from, Colour.White.Fade(tint.Alpha));
        }
    }

    Matrix3x2 AlignToPixels(Matrix3x2 transform)
    {
        transform.Translation = typesetter.Screen.OnPixel(transform.Translation);
        return transform;
    }

    /// <summary>Looks up all glyphs for a resolution in pixels per unit.</summary>
    void BuildQuads(float pixels)
    {
        scale = pixels;
        edition = typesetter.Glyphs.Edition;
        rims.Clear();
        letters.Clear();
        icons.Clear();
        float size = layout.Size * scale, rim = style.OutlineWidth * layout.Size / style.Size * scale;
        var lines = layout.Lines;
        for (int i = 0; i < lines.Length; i++)
        {
            var line = lines[i];
            float left = Left(line.Width) * scale - line.From * size, foot = MathF.Round(Top * scale + (i * Layout.LineHeight + Layout.Baseline) * size);
            foreach (ref readonly var mark in layout.Marks[line.First..line.End])
            {
                float x = left + mark.X * size, y = foot + MathF.Round(mark.Y * size);
                if (mark.Icon is { } icon) icons.Add((icon, new(x, y - size * 0.95f, mark.Advance * size, size * 1.2f)));
                if (mark.Face == null) continue;
                int step = size < 40 ? (int)((x - MathF.Floor(x)) * GlyphCache.Steps) : 0;
                x = size < 40 ? MathF.Floor(x) : MathF.Round(x);
                var colour = mark.Colour is { } own ? style.Readable(own) : style.Colour;
                if (rim > 0 && typesetter.Glyphs.Get(mark.Face, mark.Glyph, size, step, rim, style.Outline) is { Page: { } rimPage } under)
                    rims.Add(new(rimPage, under.Source, new(x + under.X, y + under.Y, under.Source.Width, under.Source.Height),
                        style.Outline.Fade(colour.Alpha)));
                if (typesetter.Glyphs.Get(mark.Face, mark.Glyph, size, step, 0, colour) is not { Page: { } page } letter)
                    continue;
                var into = new Box(x + letter.X, y + letter.Y, letter.Source.Width, letter.Source.Height);
                float waist = Math.Clamp(MathF.Round(foot - size * 0.34f) - into.Y, 0, into.Height);
                if (style.Lower is not { } lower || mark.Colour != null) letters.Add(new(page, letter.Source, into, colour));
                else
                {
                    letters.Add(new(page, letter.Source with { Height = waist }, into with { Height = waist }, colour));
                    letters.Add(new(page, letter.Source with { Y = letter.Source.Y + waist, Height = into.Height - waist },
                        into with { Y = into.Y + waist, Height = into.Height - waist }, lower));
                }
            }
        }
    }
}
