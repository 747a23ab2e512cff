using System.Numerics;

namespace Krelo.Engine;

/// <summary>Sets texts: every script that the game speaks, colour tags `[FF0606FF]…[-]` and icons `:gold:`.</summary>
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

    internal FaceChain Faces { get; }
    internal GlyphSheet Glyphs { get; }
    internal Screen Screen { get; }
    internal Markup Markup { get; } = new();
    internal Dictionary<string, Sprite>.AlternateLookup<ReadOnlySpan<char>> Icons => icons.GetAlternateLookup<ReadOnlySpan<char>>();

    /// <summary>The player's language, "ja", "ko" or "zh": it decides how Han characters look.</summary>
    public string Language { get; set; } = "";

    /// <summary>From now on `:word:` in a text shows this picture.</summary>
    public void AddIcon(string word, Sprite picture) => icons[word] = picture;

    /// <summary>Sets a text into a box. A box of no width or height puts no limit: the text is aligned to the place itself.</summary>
    public TextBlock Set(string text, in TextStyle style, Vector2 box = default, string language = "")
    {
        var block = new TextBlock(this) { Style = style, Box = box, Language = language };
        block.Set(text);
        return block;
    }

    /// <summary>The size a text would take in a box.</summary>
    public Vector2 Measure(string text, in TextStyle style, Vector2 box = default) => Set(text, style, box).Size;

    public void Dispose()
    {
        Screen.Resized -= Glyphs.Clear;
        Faces.Dispose();
    }
}
