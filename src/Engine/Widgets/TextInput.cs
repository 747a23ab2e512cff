/*
 * Edits one line of text and draws it, scrolled so that the caret stays in view. OnKeys turns the
 * input into caret moves and calls of Insert, through which typing, pasting and deleting all
 * change the text. The unfinished text of an input method is kept apart in composition and only
 * joined to the text for display, until Insert takes it over. Caret and anchor are indices into
 * text, whereas the laid-out Block contains the composition too, so positions have to be converted
 * between the two.
 */
using System.Globalization;
using System.Numerics;

namespace Krelo.Engine;

/// <summary>A text field of one line, with caret, selection and clipboard.</summary>
public sealed class TextInput : Widget
{
    const float Padding = 14, BlinkInterval = 0.53f;

    string text = "", hint = "", composition = "";              // making: unfinished text of an input method, shown at the caret
    int caret, anchor, compositionCaret;                        // the text between caret and anchor is selected
    /// <summary>
    /// The scroll is how far the line is shifted to the left; Paint corrects it each time.
    /// </summary>
    float scroll, textSize = 20;
    /// <summary>
    /// Times on the real clock: lastEdit restarts the blinking of the caret, and clicked recognises
    /// a second press.
    /// </summary>
    double lastEdit, clicked = -1;
    (TextBlock? Text, TextBlock? Hint, Sprite? Field, Sprite? Active) cached;

    public TextInput() => TakesInput = TakesFocus = true;

    public event Action<string>? Changed;
    /// <summary>Raised when Enter is pressed.</summary>
    public event Action<string>? Submitted;

    /// <summary>Shown while the field is empty.</summary>
    public string Placeholder { get => hint; set { hint = value; cached = default; } }
    public int MaxLength { get; set; } = 64;
    /// <summary>Returns whether a character may be typed; null allows all.</summary>
    public Func<char, bool>? Allows { get; set; }
    public float TextSize { get => textSize; set { textSize = value; cached = default; } }
    public bool IsTyping { get; private set; }

    /// <summary>
    /// Setting the text from code puts the caret at the end and doesn't raise Changed. Neither
    /// MaxLength nor Allows is applied here, only in Insert.
    /// </summary>
    public string Text
    {
        get => text;
        set
        {
            if (value == text) return;
            text = value;
            caret = anchor = text.Length;
            Show();
        }
    }

    public string Selected => text[Math.Min(caret, anchor)..Math.Max(caret, anchor)];

    // ---- editing

    /// <summary>Replaces the selection by a text. Characters that aren't allowed or don't fit are left out.</summary>
    public void Insert(string typed)
    {
        // The selection is about to go, so its length counts as free: with MaxLength 64, 60
        // characters and 5 of them selected, 9 fit.
        int from = Math.Min(caret, anchor), room = MaxLength - text.Length + Math.Abs(caret - anchor);
        var clean = new System.Text.StringBuilder();
        for (int i = 0; i < typed.Length;)
        {
            // Goes by whole text elements, so that a letter is never separated from its accents:
            // if one of its characters is refused, all are.
            int length = StringInfo.GetNextTextElementLength(typed, i);
            bool fits = clean.Length + length <= room;
            for (int j = i; j < i + length; j++) fits &= !char.IsControl(typed[j]) && (Allows?.Invoke(typed[j]) ?? true);
            if (fits) clean.Append(typed, i, length);
            i += length;
        }
        // An empty text deletes the selection. If something was typed but nothing of it is
        // allowed, the selection stays.
        if (clean.Length == 0 && (typed.Length > 0 || caret == anchor)) return;
        text = text[..from] + clean + text[Math.Max(caret, anchor)..];
        caret = anchor = from + clean.Length;
        Show();
        // Raised last, so that a handler already sees the new text and caret.
        Changed?.Invoke(text);
    }

    void Show()
    {
        lastEdit = Stage.Clock.RealNow;
        // An existing block gets the new text; if there is none, Block creates it from the same
        // DisplayedText when it is needed.
        cached.Text?.Set(DisplayedText);
    }

    string DisplayedText => composition == "" ? text : text.Insert(caret, composition);

    /// <summary>Shows the unfinished text of the input method.</summary>
    void ShowComposition(string now, int at)
    {
        if (now == composition && at == compositionCaret) return;
        // Must come before composition is set, because DisplayedText inserts it at the caret,
        // which moves when the selection is deleted.
        if (now != "" && caret != anchor) Insert("");      // it replaces the selection
        composition = now;
        compositionCaret = at;
        Show();
    }

    /// <summary>Inserts the unfinished text when the field loses the focus or the caret is moved, because the player already sees it there.</summary>
    void TakeComposition()
    {
        string now = Stage.Service<Input>().TakeComposition();
        if (now == "" || !IsActive) return;
        // Cleared before Insert, or the text would be shown twice: once as typed and once as
        // unfinished.
        composition = "";
        Insert(now);
        // Insert returns early if nothing is allowed or fits, and the old composition would then
        // stay visible.
        Show();
    }

    /// <summary>The next position of the caret. A letter with its accents is one step, and so is a word if Ctrl is held.</summary>
    int Step(int from, int way, bool word)
    {
        // The first step is unconditional, so the caret leaves the start of a word where it
        // already stands. In "red fox", a word step from 0 stops at 4, after a space and before a
        // letter; from 7 to the left it stops at 4 too.
        do from = way > 0 ? Next(from) : Before(from);
        while (word && from > 0 && from < text.Length && !(char.IsWhiteSpace(text[from - 1]) && !char.IsWhiteSpace(text[from])));
        return from;
    }

    int Next(int from) => from >= text.Length ? text.Length : from + StringInfo.GetNextTextElementLength(text, from);

    /// <summary>
    /// Text elements can only be measured forwards, so this walks from the start to the last one
    /// that begins before the position. At 0 it returns 0.
    /// </summary>
    int Before(int from)
    {
        int at = 0;
        while (at < from && Next(at) is var next && next < from) at = next;
        return at;
    }

    void MoveCaret(int to, bool select)
    {
        caret = to;
        // While selecting, the anchor stays behind and marks the other end.
        if (!select) anchor = to;
        lastEdit = Stage.Clock.RealNow;
    }

    protected internal override bool OnKeys(Input input)
    {
        if (!IsTyping) return false;
        bool shift = input.IsDown(Key.LeftShift) || input.IsDown(Key.RightShift),
            // both together are AltGr, which types characters such as "@"
            control = (input.IsDown(Key.LeftControl) || input.IsDown(Key.RightControl)) && !input.IsDown(Key.RightAlt);
        // Finished text goes in first, at the caret, and then the composition is brought up to
        // date behind it.
        if (input.Typed != "" && !control) Insert(input.Typed);
        ShowComposition(input.Composition, input.CompositionCaret);
        // Without Shift, an arrow key only collapses a selection to its left or right end, instead
        // of taking a step.
        if (input.WasPressedOrRepeated(Key.Left)) MoveCaret(caret != anchor && !shift ? Math.Min(caret, anchor) : Step(caret, -1, control), shift);
        if (input.WasPressedOrRepeated(Key.Right)) MoveCaret(caret != anchor && !shift ? Math.Max(caret, anchor) : Step(caret, 1, control), shift);
        if (input.WasPressedOrRepeated(Key.Home) || input.WasPressedOrRepeated(Key.Up)) MoveCaret(0, shift);
        if (input.WasPressedOrRepeated(Key.End) || input.WasPressedOrRepeated(Key.Down)) MoveCaret(text.Length, shift);
        if (input.WasPressedOrRepeated(Key.Backspace)) Remove(-1, control);
        if (input.WasPressedOrRepeated(Key.Delete)) Remove(1, control);
        if (control && input.WasPressed(Key.A)) { anchor = 0; caret = text.Length; }
        if (control && (input.WasPressed(Key.C) || input.WasPressed(Key.X)) && caret != anchor)
        {
            Stage.Service<Clipboard>().Text = Selected;
            if (input.WasPressed(Key.X)) Insert("");
        }
        // Insert drops control characters, so without the spaces, words on different lines would
        // be joined.
        if (control && input.WasPressedOrRepeated(Key.V)) Insert(Stage.Service<Clipboard>().Text.ReplaceLineEndings(" "));
        if (input.WasPressed(Key.Escape)) IsTyping = false;
        else if (input.WasPressed(Key.Enter))
        {
            IsTyping = false;
            Submitted?.Invoke(text);
        }
        else return !input.WasPressedOrRepeated(Key.Tab);
        return true;
    }

    void Remove(int way, bool word)
    {
        // Without a selection, the step to be deleted is selected first. At the end of the text
        // the caret doesn't move, so nothing is deleted.
        if (caret == anchor) caret = Step(caret, way, word);
        if (caret != anchor) Insert("");
    }

    // ---- focus and pointer

    protected internal override void OnFocus(bool focused)
    {
        if (IsTyping && !focused) TakeComposition();
        IsTyping = focused;
        if (focused)
        {
            // Everything is selected, so that typing replaces the old text.
            anchor = 0;
            caret = text.Length;
            lastEdit = Stage.Clock.RealNow;
        }
    }

    protected internal override void OnEnter() => OnFocus(focused: true);

    protected internal override void OnPress(Vector2 at)
    {
        IsTyping = true;
        // Comes before CharacterAt, so that the unfinished text is already part of text when the
        // index is looked up.
        TakeComposition();
        MoveCaret(CharacterAt(at), select: false);
        // A second press within 0.35 seconds selects everything.
        if (Stage.Clock.RealNow - clicked < 0.35) { anchor = 0; caret = text.Length; }
        clicked = Stage.Clock.RealNow;
    }

    protected internal override bool TakesDrag(Vector2 way) => true;
    protected internal override void OnDrag(Vector2 at, Vector2 by) => MoveCaret(CharacterAt(at), select: true);

    /// <summary>
    /// The displayed line can be longer than text because of the composition, hence the limit.
    /// </summary>
    int CharacterAt(Vector2 at) => Math.Min(text.Length, Block.CharacterAt(Object.ToLocal(at) - Corner));

    // ---- looks

    TextStyle Style(Colour colour) => new(textSize, Face.Body, colour, Plain: true);
    TextBlock Block => cached.Text ??= Stage.Service<Typesetter>().Set(DisplayedText, Style(Pigment.Ink), new(0, Height));
    Vector2 Corner => new(Area.X + Padding - scroll, Area.Y);
    /// <summary>
    /// With the caret at 3 and the input method's own caret at 2, this is position 5 of the
    /// displayed line.
    /// </summary>
    float CaretAt => Block.CaretAt(caret + (composition == "" ? 0 : compositionCaret)).X;

    /// <summary>The area between two positions in the line, as high as the letters.</summary>
    Box Piece(float from, float to) => new(Corner.X + from, Area.Centre.Y - textSize * 0.625f, to - from, textSize * 1.25f);

    /// <summary>The caret on the screen. It is as high as the field, because an input method shows its candidates below it.</summary>
    internal Box Caret
    {
        get
        {
            Vector2 a = Object.ToWorld(new(Corner.X + CaretAt, Area.Y)), b = Object.ToWorld(new(Corner.X + CaretAt + 2, Area.Bottom));
            return Box.FromEdges(a.X, a.Y, b.X, b.Y);
        }
    }

    protected override void OnResized() => cached = default;

    protected override void Paint(Painter painter, in Matrix3x2 transform)
    {
        painter.Draw(IsTyping ? cached.Active ??= Paper.Field(Width, Height, active: true) : cached.Field ??= Paper.Field(Width, Height),
            Matrix3x2.CreateTranslation(Area.X, Area.Y) * transform, Tint);
        float room = Width - 2 * Padding, at = CaretAt;
        // Keeps the caret inside: with room for 200 and the caret at 260, the scroll is at least
        // 60.
        scroll = Math.Clamp(scroll, MathF.Max(0, at - room), MathF.Max(0, at));
        // Leaves no gap at the right after deleting: if the line is now 250 wide, a scroll of 100
        // falls to 50.
        scroll = MathF.Min(scroll, MathF.Max(0, MathF.Max(at, Block.Size.X) - room));
        Vector2 a = Vector2.Transform(new(Area.X + Padding - 3, Area.Y), transform),
            b = Vector2.Transform(new(Area.Right - Padding + 3, Area.Bottom), transform);
        // The 3 extra units on each side keep the caret whole at the ends of the line.
        painter.Clip(Box.FromEdges(a.X, a.Y, b.X, b.Y));
        if (IsTyping && caret != anchor)
        {
            float other = Block.CaretAt(anchor).X;
            painter.Fill(Piece(MathF.Min(at, other), MathF.Max(at, other)), transform, Pigment.Gold.Fade(0.6f));
        }
        if (text != "" || composition != "") Block.Draw(painter, Matrix3x2.CreateTranslation(Corner) * transform, Tint);
        else
            (cached.Hint ??= Stage.Service<Typesetter>().Set(hint, Style(Pigment.OffText), new(0, Height))).Draw(painter,
                Matrix3x2.CreateTranslation(Corner) * transform, Tint);
        if (composition != "")
        {
            var piece = Piece(Block.CaretAt(caret).X, Block.CaretAt(caret + composition.Length).X);
            painter.Fill(piece with { Y = piece.Bottom - 1, Height = 2 }, transform, Pigment.Ink);
        }
        // Shown for 0.53 seconds, then hidden for as long. Since lastEdit starts the count again,
        // the caret is visible right after each edit or move.
        if (IsTyping && (Stage.Clock.RealNow - lastEdit) % (2 * BlinkInterval) < BlinkInterval)
            painter.Fill(Piece(at - 1, at + 1), transform, Pigment.Ink);
    }
}
