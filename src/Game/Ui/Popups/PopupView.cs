using Krelo.Engine;

namespace Krelo.Ui;

/// <summary>The sheet of the shared popups: its title astride the upper edge, one thought, its buttons astride the lower edge. It is
/// as high as what it says.</summary>
public abstract class PopupView : Component, ILocalized
{
    const float Step = 8, PageMiddle = 352, TextTop = 46;
    /// <summary>How large figures are in a match, seen from their drawings.</summary>
    protected const float MatchSize = 0.64f;

    Action? words;
    Figure? visitor;
    float visitorSize;

    public Window Window { get; private set; } = null!;
    /// <summary>A figure stands on its left.</summary>
    public bool HasCompany { get; private set; }

    /// <summary>Writes the words of the sheet, and makes it as high as they are: now, and again when the language changes.</summary>
    protected void Say(Action write)
    {
        words = write;
        write();
    }

    void ILocalized.OnLocalize() => words?.Invoke();

    /// <summary>Puts up an empty sheet.</summary>
    protected void MakeSheet(float width, float height, Colour title, float middle = Screen.LeastWidth / 2)
    {
        Window = Object.Add<Window>(w => w.Frame = Place(width, height, middle));
        Window.Title.Colour = title;
        HasCompany = middle > Screen.LeastWidth / 2;
    }

    static Box Place(float width, float height, float middle)
    {
        height = MathF.Ceiling(height / Step) * Step;
        return new(middle - width / 2, MathF.Round((PageMiddle - height / 2) / Step) * Step, width, height);
    }

    /// <summary>Makes the sheet as high as it must be. What keeps to its edges follows.</summary>
    protected void Fit(float height) => Fit(Window.Width, height);

    protected void Fit(float width, float height)
    {
        var now = Window.Frame;
        var next = Place(width, height, now.X + now.Width / 2);
        if (next != now) Window.Frame = next;
        SeatVisitor();
    }

    /// <summary>A text in the middle of the sheet.</summary>
    protected Label PutText(float room, float top = TextTop) =>
        PutText(Window, new((Window.Width - room) / 2, top, room, 26), new(20, Align: Align.Top, Wrap: true), Edges.Top);

    /// <summary>A text that grows downwards.</summary>
    protected static Label PutText(Widget on, Box frame, TextStyle style, Edges edges = Edges.None) =>
        on.Put<Label>("text", frame, l => (l.Style, l.KeepsTo, l.Pivot) = (style, edges, default));

    /// <summary>A row of buttons astride the lower edge; popups that ask in different ways have several.</summary>
    protected Row PutRow(string name) => Window.Put<Row>(name, new(16, Window.Height - 28, Window.Width - 32, 56), r => r.KeepsTo = Edges.Sides | Edges.Bottom);

    protected static Button PutButton(Row row, Colour colour, string? icon = null) =>
        row.Put<Button>("button", new(0, 0, 168, 56), b => (b.Colour, b.Icon) = (colour, icon));

    /// <summary>Somebody who has sat down on the upper edge of the sheet.</summary>
    protected Figure Visitor(string name, float x, float size = 0.5f)
    {
        var place = Window.Put<Group>("visitor", new(x, 7, 0, 0), g => g.KeepsTo = Edges.UpperRight);
        visitor = place.Object.Add<Figure>(f => (f.Name, f.Size) = (name, visitorSize = size / MatchSize));
        SeatVisitor();
        return visitor;
    }

    /// <summary>Above a high sheet there is less room for him: he makes himself small.</summary>
    void SeatVisitor()
    {
        if (visitor == null) return;
        visitor.Size = visitorSize;
        float tall = -visitor.Object.ToLocal(visitor.Mark("top")).Y;
        if (tall > Window.Frame.Y) visitor.Size *= Window.Frame.Y / tall;
    }
}
