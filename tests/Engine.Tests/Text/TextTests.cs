/*
 * Checks the way from a string to placed glyphs: reading markup, choosing a font face, breaking
 * and shrinking lines, and finding positions in the result. Some tests go through the stage's
 * Typesetter; others use the helpers Read, Lay and Lines, where Lay passes the markup from Read to
 * a Layout and Lines turns the laid-out lines back into strings. xUnit creates an instance for
 * each test case, so each case has a stage of its own, which Dispose ends.
 */
using System.Numerics;

namespace Krelo.Engine.Tests.Text;

public sealed class TextTests : IDisposable
{
    static readonly TextStyle body = new(20);

    readonly Stage stage = new();
    Typesetter Setter => stage.Service<Typesetter>();

    public void Dispose() => stage.Dispose();

    static Sprite Icon(float w, float h) => new() { Name = "icon", Canvas = new(0, 0, w, h) };

    /// <summary>The colours are given by one letter for each character: r is red, g is green, . is the colour of the style.</summary>
    [Theory]
    [InlineData("plain", "plain", ".....")]
    [InlineData("a[FF0000FF]b[-]c", "abc", ".r.")]
    [InlineData("a[FF0000]b[00FF00]c[-]d[-]e", "abcde", ".rgr.")]
    [InlineData("[ff0000ff]never closed", "never closed", "rrrrrrrrrrrr")]
    [InlineData("a[-]b", "ab", "..")]
    [InlineData("[sic] a[3] [FF00] [GG0000] [#FF0000] [", "[sic] a[3] [FF00] [GG0000] [#FF0000] [", null)]
    [InlineData("[[FF0000]b[-]]", "[b]", ".r.")]
    public void Reads_colour_tags_and_leaves_other_brackets(string source, string text, string? colours)
    {
        var markup = Read(source);
        Assert.Equal(text, markup.Text.ToString());
        for (int i = 0; i < text.Length; i++)
        {
            // Null means that the character has no colour of its own; a missing colours string
            // counts as all dots. Tags nest, and [-] returns to the colour outside: in the third
            // case b is red, c green, d red again and e has none.
            Colour? expected = (colours?[i] ?? '.') switch { 'r' => new Colour(255, 0, 0), 'g' => new Colour(0, 255, 0), _ => (Colour?)null };
            Assert.Equal(expected, markup.ColourAt(i));
        }
    }

    [Theory]
    [InlineData("#2a1c2e", 0, "#fcff27", false)]           // yellow on paper
    [InlineData("#2a1c2e", 0, "#0f6a60", true)]
    [InlineData("#2a1c2e", 3, "#fcff27", true)]            // legible everywhere because of its outline
    [InlineData("#ffffff", 0, "#fcff27", true)]            // light text stands on a dark background
    public void Coloured_words_are_legible_on_paper(string ink, float rim, string word, bool stays)
    {
        var seen = new TextStyle(20, Colour: ink, OutlineWidth: rim).Readable(word);
        Assert.Equal(stays, seen == (Colour)word);
        // A colour that was replaced must be dark enough for paper. One that stays may be bright,
        // so it skips this check.
        Assert.True(stays || seen.Brightness < 0.45f);
    }

    [Fact]
    public void Only_known_icons_are_replaced()
    {
        Setter.AddIcon("gold", Icon(20, 10));
        var markup = Read("12:30:45 :gold:5 :silver: :gold");
        Assert.Equal($"12:30:45 {Markup.Icon}5 :silver: :gold", markup.Text.ToString());
        // "12:30:45 " has 9 characters, so the icon is at index 9. The :30: before it has the form
        // of an icon but no known name, and stays text.
        Assert.NotNull(markup.IconAt(9));
        // The sprite is twice as wide as it is high, so at size 20 it must take more than 40
        // units. Its own width is 20, so this also shows that icons scale with the letters.
        Assert.True(Setter.Measure(":gold:", body).X > 2 * body.Size);
        Assert.Equal(Setter.Measure(":silver:", body with { Plain = true }), Setter.Measure(":silver:", body));
        Assert.NotEqual(Setter.Measure(":gold:", body), Setter.Measure(":gold:", body with { Plain = true }));
    }

    /// <summary>
    /// Uses the icons known at the time of the call, so a test must add its icon first.
    /// </summary>
    Markup Read(string source)
    {
        var markup = new Markup();
        markup.Read(source, plain: false, Setter.Icons);
        return markup;
    }

    // ---- font faces

    [Theory]
    [InlineData("Fight", Face.Display, "", "Merienda")]
    [InlineData("Chiến đấu với mực", Face.Display, "", "Merienda")]
    [InlineData("Chiến đấu với mực", Face.Body, "", "Alegreya Sans")]
    [InlineData("В бой", Face.Display, "", "Alegreya Sans")]
    [InlineData("สู้เลย", Face.Body, "", "Noto Sans Thai")]
    [InlineData("전투 시작", Face.Display, "ko", "Noto Sans CJK KR")]
    [InlineData("墨で戦う Lv 5", Face.Body, "ja", "Noto Sans CJK JP")]
    [InlineData("战斗", Face.Body, "zh-CN", "Noto Sans CJK SC")]
    public void Text_uses_the_first_face_with_all_its_characters(string text, Face wanted, string language, string family)
    {
        var faces = new FontFallback(Path.Combine(stage.Options.Content, "fonts"));
        var face = faces.Choose(text, wanted, language, whole: true);
        Assert.StartsWith(family, face!.Typeface.FamilyName);
        // The family name doesn't prove that the characters are there, so the words are shaped
        // too. Glyph 0 is what a font gives for a character it lacks.
        var shaped = new List<FontFace.Shaped>();
        foreach (var word in text.Split(' ')) Assert.True(face.Shape(word, shaped) > 0);
        Assert.DoesNotContain(shaped, g => g.Glyph == 0);
        faces.Dispose();
    }

    [Fact]
    public void Each_word_uses_one_face_if_no_face_has_all_characters()
    {
        var layout = Lay("สู้เลย 戦う Go", body, default);
        // A face is added when it differs from the one before, so a layout that went back to an
        // earlier face would give more than 3.
        var faces = new List<string>();
        foreach (var mark in layout.Marks)
            if (mark.Face?.Typeface.FamilyName is { } family && (faces.Count == 0 || faces[^1] != family))
                faces.Add(family);
        Assert.Equal(3, faces.Count);
    }

    /// <summary>
    /// The arrow is the one mark that may come from a Noto face; the word and the numbers around it
    /// must keep theirs.
    /// </summary>
    [Fact]
    public void Symbol_does_not_change_the_face_of_other_words() =>
        Assert.Single(Lay("Schaden 207 → 439", body, default).Marks.ToArray(), mark => mark.Face?.Typeface.FamilyName.StartsWith("Noto") == true);

    [Theory]
    [InlineData("Hog", 0)]
    [InlineData("Ho\uD83D\uDC10g", 1)]                     // a surrogate pair
    [InlineData("محمد", 4)]
    [InlineData("שׁלום Li", 4)]                            // the dot is part of its letter
    [InlineData("👨‍👩‍👧", 1)]
    public void Characters_that_no_face_has_appear_as_boxes(string text, int boxes)
    {
        // One box stands for one visible character, however many code points it has: the emoji
        // family is three people and two joiners, yet gives 1. Marks without a face are left out
        // because their glyph number says nothing about a missing character.
        Assert.Equal(boxes, Lay(text, body, default).Marks.ToArray().Count(m => m.Face != null && m.Glyph == 0));
        Assert.True(Setter.Measure(text, body).X > boxes * body.Size / 2);
    }

    [Fact]
    public void All_texts_of_the_game_have_glyphs()
    {
        // Collects the failing lines instead of stopping at the first, so that one run lists them
        // all. A line counts if something stands before its first " = "; the text starts 3
        // characters after that position.
        var wrong = new List<string>();
        foreach (var file in Directory.GetFiles(Path.Combine(stage.Options.Content, "languages"), "*.txt"))
            foreach (var line in File.ReadLines(file))
                if (line.IndexOf(" = ", StringComparison.Ordinal) is > 0 and var at
                    && Lay(line[(at + 3)..], body, default).Marks.ToArray().Any(m => m.Face != null && m.Glyph == 0))
                    wrong.Add($"{Path.GetFileName(file)}: {line}");
        Assert.Empty(wrong);
    }

    /// <summary>
    /// The second string is the same consonant with two marks above it, so both must be equally
    /// wide.
    /// </summary>
    [Fact]
    public void Thai_marks_have_no_width() =>
        Assert.Equal(Setter.Measure("ท", body).X, Setter.Measure("ที่", body).X, 0.1f);

    // ---- line breaks

    Layout Lay(string text, TextStyle style, Vector2 box)
    {
        // The language is "ja" for every text laid out here, whatever its script. A default box
        // sets no width, so such a text breaks at its newlines alone.
        var layout = new Layout();
        layout.Set(Setter.Faces, Read(text), style, box, "ja");
        return layout;
    }

    /// <summary>
    /// First and End are indexes of marks, with End exclusive, and the Character of a mark is its
    /// place in the plain text. An index behind the last mark, as in an empty last line, stands for
    /// the end of the text. Trim drops the spaces left at a break.
    /// </summary>
    string[] Lines(string text, TextStyle style, Vector2 box)
    {
        var layout = Lay(text, style, box);
        var plain = Read(text).Text;
        var lines = new string[layout.Lines.Length];
        for (int i = 0; i < lines.Length; i++)
        {
            var line = layout.Lines[i];
            int from = line.First < layout.Marks.Length ? layout.Marks[line.First].Character : plain.Length;
            int to = line.End < layout.Marks.Length ? layout.Marks[line.End].Character : plain.Length;
            lines[i] = plain[from..to].ToString().Trim();
            // Line widths are stored for size 1: a width of 14 at size 20 takes 280 units. Half a
            // unit is allowed for rounding, and a box without a width has no limit.
            Assert.True(box.X <= 0 || line.Width * layout.Size <= box.X + 0.5f, $"\"{lines[i]}\" is too wide");
        }
        return lines;
    }

    [Fact]
    public void Text_breaks_at_spaces_into_even_lines()
    {
        var lines = Lines("You have grown. Mind the lamp, and the door, and the other lamp.", body with { Wrap = true }, new(300, 0));
        Assert.Equal(2, lines.Length);
        // A full first line with a short rest would fail: the second line must have 70 to 130 % of
        // the first one's length.
        Assert.InRange(lines[1].Length, lines[0].Length * 0.7, lines[0].Length * 1.3);
        Assert.Equal(["one", "", "two"], Lines("one\n\ntwo", body, default));
        Assert.Equal(["  two".Trim(), "three"], Lines("  two\nthree  ", body with { Wrap = true }, new(400, 0)));
    }

    [Theory]
    [InlineData("Un autre jour ?"), InlineData("Le dos « tout neuf »")]
    public void French_punctuation_stays_with_its_word(string text)
    {
        // Many widths are tried so that the break moves through the text and comes near each
        // punctuation mark.
        for (int room = 70; room < 180; room += 5)
        {
            var lines = Lines(text, body with { Wrap = true }, new(room, 0));
            Assert.DoesNotContain(lines, line => line[0] is '?' or '»' || line[^1] == '«');
        }
    }

    [Fact]
    public void Japanese_words_are_not_split()
    {
        // A line that ends with one of these two characters would have cut 番兵 or 絵描き after its
        // first character.
        for (int room = 80; room < 300; room += 5)
            Assert.DoesNotContain(Lines("番兵はよかったのに、絵描きは11人描きました。", body with { Wrap = true }, new(room, 0)), line => line.EndsWith('番') || line.EndsWith('絵'));
    }

    [Theory, InlineData("Incomprehensibilities"), InlineData("e\u0301e\u0301e\u0301e\u0301e\u0301e\u0301e\u0301e\u0301")]
    public void Word_that_is_too_long_is_split_but_never_before_an_accent(string word)
    {
        for (int room = 20; room < 50; room += 3)
        {
            var lines = Lines(word, body with { Wrap = true }, new(room, 0));
            // The joined lines must equal the word, so a split may neither lose a character nor
            // add a hyphen.
            Assert.Equal(word, string.Concat(lines));
            Assert.True(lines.Length > 1);
            // U+0301 is a nonspacing mark; at the start of a line it would be torn from its e.
            Assert.DoesNotContain(lines, line => char.GetUnicodeCategory(line[0]) == System.Globalization.UnicodeCategory.NonSpacingMark);
        }
    }

    [Fact]
    public void Scripts_without_spaces_break_between_words()
    {
        var han = Lines("墨がまだ乾いていないうちに、山羊は五本目の足で逃げてしまいました。「待て！」と筆が叫んだ。", body with { Wrap = true }, new(205, 0));
        Assert.True(han.Length >= 4);
        // Closing punctuation may not start a line, and an opening bracket may not end one.
        Assert.All(han, line => Assert.DoesNotContain(line[0], "、。！」"));
        Assert.All(han, line => Assert.NotEqual('「', line[^1]));
        // About nine full-width characters of size 20 fit into 180, yet the break comes after six,
        // because the rest is kept together as a phrase.
        Assert.Equal(["カキソンジも", "休んでいます。"], Lines("カキソンジも休んでいます。", body with { Wrap = true }, new(180, 0)));
        var thai = Lines("แพะ\u200Bหนี\u200Bไป\u200Bด้วย\u200Bขา\u200Bที่\u200Bห้า\u200Bก่อน\u200Bที่\u200Bหมึก\u200Bจะ\u200Bแห้ง", body with { Wrap = true },
            new(100, 0));
        Assert.True(thai.Length >= 3);
        // U+200B marks the places where Thai may break, and Trim doesn't remove it. A line that
        // starts inside a word, or with the mark itself, has a first part that isn't in the list.
        Assert.All(thai, line => Assert.True("แพะ หนี ไป ด้วย ขา ที่ ห้า ก่อน ที่ หมึก จะ แห้ง".Split(' ').Contains(line.Split('\u200B')[0]), line));
    }

    [Fact]
    public void Text_shrinks_to_the_least_size_before_it_breaks()
    {
        var style = new TextStyle(24, Face.Display, ShrinkToFit: true);
        float width = Setter.Measure("Paint the goat", style).X;
        Assert.Equal(24, Setter.Set("Paint the goat", style, new(width + 1, 0)).LetterSize);
        // Three quarters of the width need three quarters of the size: 24 * 0.75 = 18.
        Assert.Equal(18, Setter.Set("Paint the goat", style, new(width * 0.75f, 0)).LetterSize, 0.1f);
        var small = Setter.Set("Paint the goat", style, new(width * 0.4f, 0));
        // One line would need 24 * 0.4 = 9.6, which is below 14, so the text stops at 14 and takes
        // a second line.
        Assert.Equal((14f, 2), (small.LetterSize, small.LineCount));
        Assert.Equal(12, Setter.Set("Paint the goat", style, new(width / 2, 20)).LetterSize, 0.1f);          // no room for a second line
        // A single word has no space to break at, so it too goes below 14, to 24 / 2 = 12.
        Assert.Equal(12, Setter.Set("Paint", style, new(Setter.Measure("Paint", style).X / 2, 0)).LetterSize, 0.1f);
        var tiny = Setter.Set("Donaudampfschifffahrt", style, new(80, 0));
        // At 11 shrinking ends, and a word that is still too wide is split.
        Assert.Equal(11, tiny.LetterSize);
        Assert.True(tiny.LineCount > 1 && tiny.Size.X <= 80);
        // A style that starts below these limits keeps its size; it is neither shrunk nor enlarged
        // to 11.
        Assert.Equal(10, Setter.Set("Paint the goat", style with { Size = 10 }, new(10, 0)).LetterSize);
    }

    [Fact]
    public void Wrapped_text_shrinks_to_the_height_of_its_box()
    {
        var style = body with { Wrap = true, ShrinkToFit = true };
        const string text = "Two of the same charm can be glued into a better one, if you have some patience and some glue.";
        Assert.Equal(20, Setter.Set(text, style, new(300, 200)).LetterSize);
        var block = Setter.Set(text, style, new(300, 60));
        Assert.InRange(block.LetterSize, 14, 19);
        // The block may exceed the box by 0.3 of the letter size; at 15 that is 4.5 units.
        Assert.True(block.Size.Y <= 60 + 0.3f * block.LetterSize);
    }

    // ---- positions

    [Theory]
    [InlineData(Align.Left, 0, 0.5f)]
    [InlineData(Align.Top, 0.5f, 0)]
    [InlineData(Align.BottomRight, 1, 1)]
    public void Text_is_aligned_in_its_box(Align align, float x, float y)
    {
        var block = Setter.Set("Here", body with { Align = align }, new(200, 100));
        // The space left over is shared out by the alignment: BottomRight puts all of it before
        // the text, while Left puts none at the left and half of it above.
        var free = new Vector2(200, 100) - block.Size;
        Assert.Equal(free.X * x, block.Corner.X, 0.01f);
        Assert.Equal(free.Y * y, block.Corner.Y, 0.01f);
    }

    [Fact]
    public void Caret_positions_match_the_characters()
    {
        var block = Setter.Set("Goats :gold: [x]", body with { Plain = true }, new(300, 30));
        // Includes the caret behind the last character. The point lies slightly right of the caret
        // and inside the line, so it must lead back to the same index; points far outside give the
        // first or last position.
        for (int i = 0; i <= block.Text.Length; i++) Assert.Equal(i, block.CharacterAt(block.CaretAt(i) + new Vector2(0.1f, 5)));
        Assert.Equal(0, block.CharacterAt(new(-50, 0)));
        Assert.Equal(block.Text.Length, block.CharacterAt(new(500, 0)));
    }

    [Fact]
    public void Changing_a_number_allocates_no_memory()
    {
        var block = Setter.Set("000,000", new(20, Face.Display, OutlineWidth: 2, ShrinkToFit: true), new(100, 30));
        Span<char> digits = stackalloc char[16];
        // The first hundred rounds let buffers and caches fill before the count starts. The
        // counter covers this thread alone, so tests on other threads don't disturb it.
        for (int i = 0; i < 100; i++) Count(i, digits);
        long before = GC.GetAllocatedBytesForCurrentThread();
        for (int i = 0; i < 1000; i++) Count(i * 37, digits);
        Assert.Equal(before, GC.GetAllocatedBytesForCurrentThread());

        // The span is a parameter because a local function can't capture one. Called directly, the
        // function needs no closure object, which would spoil the count.
        void Count(int number, Span<char> into)
        {
            number.TryFormat(into, out int length, "N0");
            block.Set(into[..length]);
        }
    }
}
