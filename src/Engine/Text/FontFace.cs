using HarfBuzzSharp;
using SkiaSharp;
using SkiaSharp.HarfBuzz;
using Buffer = HarfBuzzSharp.Buffer;

namespace Krelo.Engine;

/// <summary>A face of a font file: finds glyphs and shapes words. Lengths are in ems.</summary>
sealed class FontFace : IDisposable
{
    /// <summary>A glyph of a shaped word. Pen is where it begins, X and Y are where it is drawn.</summary>
    public readonly record struct Shaped(ushort Glyph, int Character, float Pen, float X, float Y, float Advance);

    const int MostWords = 4096;
    const float BoxWidth = 0.6f, BoxHeight = 0.7f;

    readonly SKStreamAsset file;
    readonly Blob blob;
    readonly HarfBuzzSharp.Face face;
    readonly Font font;
    readonly Buffer buffer = new();
    readonly float em;
    readonly Dictionary<int, ushort> glyphs = [];
    readonly Dictionary<string, Shaped[]> words = [];
    readonly Dictionary<string, Shaped[]>.AlternateLookup<ReadOnlySpan<char>> known;

    public FontFace(string path, int index, float wordSpace = 0)
    {
        Typeface = SKFontManager.Default.CreateTypeface(path, index) ?? throw new IOException($"The font {path} cannot be read.");
        file = Typeface.OpenStream(out int inFile);
        blob = file.ToHarfBuzzBlob();
        face = new(blob, inFile);
        font = new(face);
        em = face.UnitsPerEm;
        font.SetScale(face.UnitsPerEm, face.UnitsPerEm);
        font.SetFunctionsOpenType();
        known = words.GetAlternateLookup<ReadOnlySpan<char>>();
        Blank = font.GetHorizontalGlyphAdvance(GlyphOf(' ')) / em + wordSpace;
    }

    public SKTypeface Typeface { get; }
    /// <summary>The width of a space.</summary>
    public float Blank { get; }

    public ushort GlyphOf(int character)
    {
        if (glyphs.TryGetValue(character, out ushort glyph)) return glyph;
        return glyphs[character] = (ushort)(font.TryGetNominalGlyph(character, out uint found) ? found : 0);
    }

    /// <summary>The outline of a glyph. Glyph 0 is an empty box for characters that the face lacks, so that a name in a foreign script isn't
    /// invisible.</summary>
    public static SKPath? Outline(SKFont font, ushort glyph)
    {
        if (glyph != 0) return font.GetGlyphPath(glyph);
        float em = font.Size, line = em * 0.075f;
        var frame = SKRect.Create(em * 0.06f, -em * BoxHeight, em * (BoxWidth - 0.12f), em * BoxHeight);
        var box = new SKPath { FillType = SKPathFillType.EvenOdd };
        box.AddRoundRect(frame, line, line);
        frame.Inflate(-line, -line);
        box.AddRect(frame);
        return box;
    }

    /// <summary>Appends the glyphs of a word and returns its width. Characters that the face lacks become boxes.</summary>
    public float Shape(ReadOnlySpan<char> word, List<Shaped> into)
    {
        if (!word.ContainsAnyExcept(Figures)) return Count(word, into);
        if (!known.TryGetValue(word, out var shaped))
        {
            if (words.Count >= MostWords) words.Clear();
            words[word.ToString()] = shaped = Shape(word);
        }
        into.AddRange(shaped);
        return shaped.Length == 0 ? 0 : shaped[^1].Pen + shaped[^1].Advance;
    }

    static readonly System.Buffers.SearchValues<char> Figures = System.Buffers.SearchValues.Create("0123456789.,:/+-%");

    /// <summary>Appends the glyphs of a number and returns its width. Numbers need no shaping, and aren't cached because they change all the time.</summary>
    float Count(ReadOnlySpan<char> number, List<Shaped> into)
    {
        float pen = 0;
        for (int i = 0; i < number.Length; i++)
        {
            ushort glyph = GlyphOf(number[i]);
            if (glyph == 0) continue;
            float advance = font.GetHorizontalGlyphAdvance(glyph) / em;
            into.Add(new(glyph, i, pen, pen, 0, advance));
            pen += advance;
        }
        return pen;
    }

    Shaped[] Shape(ReadOnlySpan<char> word)
    {
        buffer.ClearContents();
        buffer.AddUtf16(word);
        buffer.GuessSegmentProperties();
        buffer.Direction = Direction.LeftToRight;
        font.Shape(buffer);
        var infos = buffer.GetGlyphInfoSpan();
        var places = buffer.GetGlyphPositionSpan();
        var row = new List<Shaped>(infos.Length);
        float pen = 0;
        for (int i = 0; i < infos.Length; i++)
        {
            bool lacks = infos[i].Codepoint == 0;
            if (lacks && row.Count > 0 && row[^1].Character == infos[i].Cluster) continue;      // one box for each character, even if it has several parts
            float advance = lacks ? BoxWidth : places[i].XAdvance / em;
            row.Add(new((ushort)infos[i].Codepoint, (int)infos[i].Cluster, pen, pen + places[i].XOffset / em, -places[i].YOffset / em, advance));
            pen += advance;
        }
        return [.. row];
    }

    public void Dispose()
    {
        buffer.Dispose();
        font.Dispose();
        face.Dispose();
        blob.Dispose();
        file.Dispose();
        Typeface.Dispose();
    }
}
