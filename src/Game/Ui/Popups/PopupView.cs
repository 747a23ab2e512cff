using Krelo.Engine;

namespace Krelo.Ui;

/// <summary>Base class for the views of shared popups: a sheet with a title on its upper edge, a text, and buttons on its lower edge.</summary>
public abstract class PopupView : Component, ILocalized
{
    const float Step = 8, PageMiddle = 352, TextTop = 46;
    /// <summary>Scale of figures in a match, relative to their drawings.</summary>
    protected const float MatchSize = 0.64f;

    Action? words;
    Figure? character;
    float characterSize;

    public Window Window { get; private set; } = null!;
    /// <summary>Whether a character is shown on the left of the sheet.</summary>
    public bool HasFigure { get; private set; }

    /// <summary>Writes the texts and adapts the height. The function is called again when the language changes.</summary>
    protected void SetTexts(Action write)
    {
        words = write;
        write();
    }

    void ILocalized.OnLocalize() => words?.Invoke();

    /// <summary>Creates the empty sheet.</summary>
    protected void MakeSheet(float width, float height, Colour title, float middle = Screen.MinWidth / 2)
    {
        Window = Object.Add<Window>(w => w.Frame = Place(width, height, middle));
        Window.Title.Colour = title;
        HasFigure = middle > Screen.MinWidth / 2;
    }

    static Box Place(float width, float height, float middle)
    {
        height = MathF.Ceiling(height / Step) * Step;
        return new(middle - width / 2, MathF.Round((PageMiddle - height / 2) / Step) * Step, width, height);
    }

    /// <summary>Sets the height of the sheet, rounded up. Anchored widgets move along.</summary>
    protected void Resize(float height) => Resize(Window.Width, height);

    protected void Resize(float width, float height)
    {
        var now = Window.Frame;
        var next = Place(width, height, now.X + now.Width / 2);
        if (next != now) Window.Frame = next;
        FitCharacter();
    }

    /// <summary>Adds a centred text.</summary>
    protected Label PutText(float room, float top = TextTop) =>
        PutText(Window, new((Window.Width - room) / 2, top, room, 26), new(20, Align: Align.Top, Wrap: true), Edges.Top);

    /// <summary>Adds a text that is aligned at its top.</summary>
    protected static Label PutText(Widget on, Box frame, TextStyle style, Edges edges = Edges.None) =>
        on.Put<Label>("text", frame, l =>
        {
            l.Style = style;
            l.Anchors = edges;
            l.Pivot = default;
        });

    /// <summary>Adds a row of buttons on the lower edge. Popups with different sets of buttons have several rows.</summary>
    protected Row PutRow(string name) => Window.Put<Row>(name, new(16, Window.Height - 28, Window.Width - 32, 56), r => r.Anchors = Edges.Sides | Edges.Bottom);

    protected static Button PutButton(Row row, Colour colour, string? icon = null) =>
        row.Put<Button>("button", new(0, 0, 168, 56), b => { b.Colour = colour; b.Icon = icon; });

    /// <summary>Adds a character that sits on the upper edge of the sheet.</summary>
    protected Figure PutCharacter(string name, float x, float size = 0.5f)
    {
        var place = Window.Put<Group>("visitor", new(x, 7, 0, 0), g => g.Anchors = Edges.UpperRight);
        character = place.Object.Add<Figure>(f => { f.Name = name; f.Size = characterSize = size / MatchSize; });
        FitCharacter();
        return character;
    }

    /// <summary>Scales the character down if there isn't enough room above a high sheet.</summary>
    void FitCharacter()
    {
        if (character == null) return;
        character.Size = characterSize;
        float tall = -character.Object.ToLocal(character.PositionOf("top")).Y;
        if (tall > Window.Frame.Y) character.Size *= Window.Frame.Y / tall;
    }
}
