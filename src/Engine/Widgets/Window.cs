using System.Numerics;

namespace Krelo.Engine;

/// <summary>A sheet over a dimmed ground. The newest one lies on top; nothing behind it can be touched. It is closed until it is opened.</summary>
public class Window : Panel
{
    /// <summary>How far title and buttons lie over the edges of the sheet.</summary>
    const float TitleRise = 30, ButtonHeight = 56, TitleHeight = 55, CloseSide = 44;
    /// <summary>Seconds in which the second half of a double click comes.</summary>
    public const double Haste = 0.5;

    Title? title;
    Row? buttons;
    Button? close;
    SheetMotion? motion;
    double openedAt;
    Focus.Spot? before, last;                              // the keys: before it opened, and in it before it closed

    /// <summary>Takes no click and no Enter in its first half second. Say it where that spends something: the sheet may open under a finger that
    /// presses twice.</summary>
    public bool IsWary { get; set; }
    internal bool IsStartled => IsWary && Stage.Clock.RealNow - openedAt < Haste;
    /// <summary>How dark the ground behind it is.</summary>
    public float Dim { get; set; } = 0.45f;
    public bool IsOpen { get; private set; }
    /// <summary>Where the keys begin: the right button, or the cross where there is none, if nothing else is said. Say No where Yes
    /// spends, leaves or deletes.</summary>
    public Widget? FirstFocus { get; set; }

    /// <summary>Stands fully open: time for what comes one after the other.</summary>
    public event Action? Opened;
    public event Action? Closed;
    /// <summary>The back key was pressed while this was the front window.</summary>
    public event Action? Backed;

    // ---- what most windows have

    /// <summary>On a stroke of the brush astride the upper edge.</summary>
    public Title Title => title ??= this.Put<Title>("title", new((Width - 260) / 2, -TitleRise, 260, TitleHeight), t => t.KeepsTo = Edges.Top);

    /// <summary>The buttons astride the lower edge, from left to right.</summary>
    public Row Buttons =>
        buttons ??= this.Put<Row>("buttons", new(16, Height - ButtonHeight / 2, Width - 32, ButtonHeight), r => r.KeepsTo = Edges.Sides | Edges.Bottom);

    public Button AddButton(string text, Colour colour, Action clicked, string? icon = null)
    {
        var button = Buttons.Put<Button>(text, new(0, 0, 168, ButtonHeight), b => (b.Text, b.Colour, b.Icon) = (text, colour, icon));
        button.FitWidth();
        button.Clicked += clicked;
        Buttons.Arrange();
        return button;
    }

    /// <summary>The small red cross in the upper right corner.</summary>
    public Button CloseButton => close ??= this.Put<Button>("close", new(Width - 10 - CloseSide / 2, 8 - CloseSide / 2, CloseSide, CloseSide), b =>
        (b.Shape, b.KeepsTo) = (ButtonShape.Cross, Edges.UpperRight));

    internal Widget? Cross => close;

    // ---- opening and closing

    SheetMotion Motion
    {
        get
        {
            if (motion) return motion;
            motion = Object.GetOrAdd<SheetMotion>();
            motion.Ended += () => (motion.IsOpening ? Opened : Closed)?.Invoke();
            return motion;
        }
    }

    public void Open()
    {
        if (IsOpen) return;
        var hands = Stage.Service<Hands>();
        before = hands.Focus.Here ?? hands.FrontWindow?.before;        // one that only asks to wait has no place for them
        (IsOpen, openedAt) = (true, Stage.Clock.RealNow);
        for (var up = Object; up != null && up.Get<ScreenRoot>() == null; up = up.Parent) up.BringToFront();
        Motion.Play();
        title?.WipeIn(SheetMotion.OpenTime);
        hands.Focus.Set(FirstFocus ?? LastButton ?? close);
    }

    /// <summary>It has opened again because what was opened from it has closed: the keys go on where they were.</summary>
    public void GoOn()
    {
        if (IsOpen && last is { Piece.IsActing: true }) Stage.Service<Hands>().Focus.GoBack(last);
    }

    public void Close() => Close(atOnce: false);

    /// <summary>Closes without its motion.</summary>
    public void CloseAtOnce() => Close(atOnce: true);

    void Close(bool atOnce)
    {
        if (!IsOpen) return;
        IsOpen = false;
        if (atOnce) Motion.Jump(open: false);
        else Motion.Play(backwards: true);
        var focus = Stage.Service<Hands>().Focus;
        var here = focus.Here;
        bool hasKeys = here?.Window == this;
        last = hasKeys ? here : null;
        if (!hasKeys && here is { Window.IsOpen: true }) return;       // they speak to one that lies over it
        focus.GoBack(Before());
    }

    /// <summary>Where the keys were before this and all that led to it, as far as those have closed too.</summary>
    Focus.Spot? Before()
    {
        var spot = before;
        before = null;
        return spot is { Window: { IsOpen: false } closed } ? closed.Before() : spot;
    }

    Widget? LastButton
    {
        get
        {
            for (int i = (buttons?.Object.Children.Count ?? 0) - 1; i >= 0; i--)
                if (buttons!.Object.Children[i] is { IsShown: true } last) return last.Get<Widget>();
            return null;
        }
    }

    internal void Back() => Backed?.Invoke();

    protected internal override void OnCreate()
    {
        if (!IsOpen) Object.Hide();
    }

    // ---- it stands before everything

    /// <summary>While it closes it still keeps clicks from falling through, and takes none itself.</summary>
    protected internal override bool Shields => !IsOpen || IsStartled;

    public override bool Contains(Vector2 point) => true;

    protected override void Paint(Painter painter, in Matrix3x2 place)
    {
        var screen = Stage.Service<Screen>().Size;
        if (Dim > 0) painter.Fill(new(0, 0, screen.X, screen.Y), Matrix3x2.Identity, Pigment.Ink.Fade(Dim));
        base.Paint(painter, place);
    }
}
