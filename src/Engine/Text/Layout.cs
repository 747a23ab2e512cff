using System.Runtime.InteropServices;

namespace Krelo.Engine;

/// <summary>A glyph, space or icon of a text. Before line breaking, all of them lie on one endless line, which is measured in ems.</summary>
readonly record struct Mark(FontFace? Face, ushort Glyph, Sprite? Icon, Colour? Colour, int Character, float Pen, float X, float Y, float Advance);

/// <summary>A line of the finished text: its marks, and its section of the endless line.</summary>
readonly record struct Line(int First, int End, float From, float To)
{
    public float Width => To - From;
}

/// <summary>Converts a text to glyphs, and finds the line breaks and the size with which it fits its box.</summary>
sealed class Layout
{
    /// <summary>Distance between lines, and from the top of a line to its baseline, in ems.</summary>
    public const float LineHeight = 1.3f, Baseline = 0.99f;
    const float IconHeight = 1.2f;

    /// <summary>A position where a line may or must end.</summary>
    readonly record struct BreakPoint(int Mark, float End, float Next, bool IsForced);

    readonly List<Mark> marks = [];
    readonly List<BreakPoint> breakPoints = [];
    readonly List<Line> lines = [];
    readonly List<FontFace.Shaped> word = [];
    bool isJapanese;

    public ReadOnlySpan<Mark> Marks => CollectionsMarshal.AsSpan(marks);
    public ReadOnlySpan<Line> Lines => CollectionsMarshal.AsSpan(lines);
    public float Size { get; private set; }
    public float Widest { get; private set; }
    public float Height => lines.Count * LineHeight * Size;

    public void Set(FontFallback faces, Markup source, in TextStyle style, System.Numerics.Vector2 box, string language)
    {
        marks.Clear();
        breakPoints.Clear();
        isJapanese = language == "ja";
        var text = source.Text;
        var one = faces.Choose(text, style.Face, language, whole: true);
        float pen = 0, inked = 0;
        bool empty = true;                                 // whether the current line has no word yet
        for (int i = 0; i < text.Length;)
        {
            if (text[i] == '\n')
            {
                breakPoints.Add(new(marks.Count, inked, pen, IsForced: true));
                empty = true;
                inked = pen;
                i++;
            }
            else if (IsGap(text[i]))
            {
                var face = one ?? faces[(int)style.Face];
                int gap = i;
                for (; i < text.Length && IsGap(text[i]); i++)
                {
                    float width = text[i] switch { ' ' or >= '\u2000' and <= '\u2006' => face.Blank, '\t' => 4 * face.Blank, '\u3000' => 1, _ => 0 };
                    marks.Add(new(Face: null, 0, Icon: null, Colour: null, i, pen, pen, 0, width));
                    pen += width;
                }
                bool clings = gap > 0 && i < text.Length && Breaks.IsKeptTogether(text[gap - 1], text[i]);
                if (!empty && !clings) breakPoints.Add(new(marks.Count, inked, pen, IsForced: false));
            }
            else
            {
                int end = i + 1;
                while (end < text.Length && text[end] != '\n' && !IsGap(text[end]) && (one != null || Breaks.IsThai(text[end]) == Breaks.IsThai(text[i])))
                    end++;
                pen = inked = Add(text[i..end], i, one ?? faces.Choose(text[i..end], style.Face, language, whole: false)!, source, pen);
                empty = false;
                i = end;
            }
        }
        breakPoints.Add(new(marks.Count, inked, pen, IsForced: true));
        Fit(style, box);
    }

    static bool IsGap(char c) => c != '\n' && (Breaks.IsBlank(c) || char.IsControl(c));

    /// <summary>Shapes the text between two spaces, in pieces if a line may end inside it.</summary>
    float Add(ReadOnlySpan<char> run, int at, FontFace face, Markup source, float pen)
    {
        for (int i = 0; i < run.Length;)
        {
            if (i > 0 && Breaks.Between(run[i - 1], run[i], isJapanese)) breakPoints.Add(new(marks.Count, pen, pen, IsForced: false));
            if (run[i] == Markup.Icon && source.IconAt(at + i) is { } icon)
            {
                float width = icon.Size.X / icon.Size.Y * IconHeight;
                marks.Add(new(Face: null, 0, icon, source.ColourAt(at + i), at + i, pen, pen, 0, width));
                pen += width;
                i++;
                continue;
            }
            int end = i + 1;
            while (end < run.Length && run[end] != Markup.Icon && !Breaks.Between(run[end - 1], run[end], isJapanese))
                end++;
            word.Clear();
            float length = face.Shape(run[i..end], word);
            foreach (var g in word)
                marks.Add(new(face, g.Glyph, Icon: null, source.ColourAt(at + i + g.Character), at + i + g.Character, pen + g.Pen, pen + g.X, g.Y, g.Advance));
            pen += length;
            i = end;
        }
        return pen;
    }

    void Fit(in TextStyle style, System.Numerics.Vector2 box)
    {
        Size = style.Size;
        float least = MathF.Min(TextStyle.MinSize, Size), tiny = MathF.Min(TextStyle.TinySize, Size), room = box.X > 0 ? box.X : float.PositiveInfinity;
        bool wrap = style.Wrap && box.X > 0;
        if (!wrap)
        {
            BreakLines(float.PositiveInfinity);
            if (!style.ShrinkToFit || Widest * Size <= room) return;
            float whole = room / Widest;
            if (whole >= least || whole >= tiny && (BreakLines(room / least) || IsTooHigh(least)))
            {
                BreakLines(float.PositiveInfinity);
                Size = whole;
                return;
            }
            Size = least;
        }
        bool torn = BreakLines(room / Size);
        while (style.ShrinkToFit && Size > (torn ? tiny : least) && (torn || IsTooHigh(Size)))
        {
            Size = MathF.Max(torn ? tiny : least, Size - 1);
            torn = BreakLines(room / Size);
        }
        bool IsTooHigh(float size) => box.Y > 0 && ((lines.Count - 1) * LineHeight + 1) * size > box.Y + 0.5f;
        if (lines.Count > 1 && !torn) BalanceLines(room / Size);
    }

    /// <summary>Makes the lines similarly wide, which reads better than full lines and a single word at the end.</summary>
    void BalanceLines(float room)
    {
        int count = lines.Count;
        float narrow = room / 2, wide = room;
        while (wide - narrow > 0.25f)
        {
            float middle = (narrow + wide) / 2;
            if (!BreakLines(middle) && lines.Count == count) wide = middle;
            else narrow = middle;
        }
        BreakLines(wide);
    }

    /// <summary>Breaks the text into lines of at most this width. Returns whether a word had to be split.</summary>
    bool BreakLines(float room)
    {
        lines.Clear();
        Widest = 0;
        room += 0.001f;
        bool torn = false;
        int first = 0;
        float from = 0;
        BreakPoint? last = null;
        foreach (var stop in CollectionsMarshal.AsSpan(breakPoints))
        {
            if (stop.End - from > room && last is { } end) End(end.Mark, end.End, end.Next);
            while (stop.End - from > room && FindSplit(first, stop.Mark, from + room) is > 0 and var mark)
            {
                End(mark, marks[mark].Pen, marks[mark].Pen);
                torn = true;
            }
            if (stop.IsForced) End(stop.Mark, stop.End, stop.Next);
            else last = stop;
        }
        return torn;

        void End(int mark, float to, float next)
        {
            lines.Add(new(first, mark, from, MathF.Max(from, to)));
            Widest = MathF.Max(Widest, to - from);
            first = mark;
            from = next;
            last = null;
        }
    }

    /// <summary>The last mark at which a word can be split so that the part before it fits.</summary>
    int FindSplit(int first, int end, float to)
    {
        int found = 0;
        for (int i = first + 1; i < end; i++)
            if (marks[i].Character != marks[i - 1].Character && marks[i].Advance > 0 && (marks[i].Pen <= to || found == 0))
                found = i;
        return found;
    }
}
