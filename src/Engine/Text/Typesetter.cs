using System.Numerics;
using SkiaSharp;

namespace Krelo.Engine;

/// <summary>Lays out texts in all scripts that the game supports, with colour tags, `[FF0606FF]…[-]`, and icons, `:gold:`.</summary>
public sealed class Typesetter : IDisposable
{
    readonly Dictionary<string, Sprite> icons = new(StringComparer.Ordinal);

    public Typesetter()
    {
        var stage = Stage.Current;
        Faces = new(Path.Combine(stage.Options.Content, "fonts"));
        Screen = stage.Service<Screen>();
        Glyphs = new(stage.Service<Art>(), Screen);
        Screen.Resized += Glyphs.Clear;
    }

    internal FontFallback Faces { get; }
    internal GlyphCache Glyphs { get; }
    internal Screen Screen { get; }
    internal Markup Markup { get; } = new();
    internal Dictionary<string, Sprite>.AlternateLookup<ReadOnlySpan<char>> Icons => icons.GetAlternateLookup<ReadOnlySpan<char>>();

    /// <summary>The player's language. "ja", "ko" and "zh" decide which forms of Han characters are used.</summary>
    public string Language { get; set; } = "";

    /// <summary>Makes `:word:` show this picture in texts.</summary>
    public void AddIcon(string word, Sprite picture) => icons[word] = picture;

    /// <summary>Lays out a text in a box. Where the box has no width or height, there is no limit, and the text is aligned to the position itself.</summary>
    public TextBlock Set(string text, in TextStyle style, Vector2 box = default, string language = "")
    {
        var block = new TextBlock(this) { Style = style, Box = box, Language = language };
        block.Set(text);
        return block;
    }

    /// <summary>The size that a text would have in a box.</summary>
    public Vector2 Measure(string text, in TextStyle style, Vector2 box = default) => Set(text, style, box).Size;

    /// <summary>The outlines of a line of large letters, centred and at most <paramref name="widthLimit"/> wide: for words that are part of a picture.</summary>
    internal SKPath Outline(string text, float size, float widthLimit)
    {
        var face = Faces.Choose(text, Face.Display, Language, whole: false)!;
        var row = new List<FontFace.Shaped>(text.Length);
        float width = face.Shape(text, row);
        if (width * size > widthLimit) size = widthLimit / width;
        using var font = new SKFont(face.Typeface, size) { Subpixel = true };
        var line = new SKPath();
        foreach (var letter in row)
        {
            using var outline = FontFace.Outline(font, letter.Glyph);
            if (outline != null) line.AddPath(outline, (letter.X - width / 2) * size, letter.Y * size);
        }
        return line;
    }

    public void Dispose()
    {
        Screen.Resized -= Glyphs.Clear;
        Faces.Dispose();
    }
}
