using System.Numerics;

namespace Krelo.Engine;

/// <summary>A sheet of paper over a dimmed background. The newest window is in front; nothing behind it can be clicked. It is closed until <see cref="Open"/>
/// is called.</summary>
public class Window : Panel
{
    /// <summary>In px: the title, the buttons and the close button overlap the edges of the sheet.</summary>
    const float TitleRise = 30, ButtonHeight = 56, TitleHeight = 55, CloseSide = 44;
    /// <summary>The longest time between the two halves of a double click, in seconds.</summary>
    public const double DoubleClickTime = 0.5;

    Title? title;
    Row? buttons;
    Button? close;
    WindowAnimation? motion;
    double openedAt;
    Focus.Spot? before, last;                              // the focus before the window opened, and the one in it before it closed

    /// <summary>Whether it ignores clicks and Enter in its first half second. Set this where a click spends something: the window may open under a double
    /// click.</summary>
    public bool HasClickDelay { get; set; }
    internal bool IsInClickDelay => HasClickDelay && Stage.Clock.RealNow - openedAt < DoubleClickTime;
    /// <summary>How dark the background is, from 0 to 1.</summary>
    public float Dim { get; set; } = 0.45f;
    public bool IsOpen { get; private set; }
    /// <summary>The widget that is focused first; by default the rightmost button, or the close button if there is none. Set it to No where Yes spends, leaves
    /// or deletes.</summary>
    public Widget? FirstFocus { get; set; }

    /// <summary>Raised when the opening animation has ended.</summary>
    public event Action? Opened;
    public event Action? Closed;
    /// <summary>Raised when the back key is pressed while this is the front window.</summary>
    public event Action? BackPressed;

    // ---- common parts

    /// <summary>The title, a brush stroke across the upper edge. It is created at its first use.</summary>
    public Title Title => title ??= this.Put<Title>("title", new((Width - 260) / 2, -TitleRise, 260, TitleHeight), t => t.Anchors = Edges.Top);

    /// <summary>The row of buttons across the lower edge. It is created at its first use.</summary>
    public Row Buttons =>
        buttons ??= this.Put<Row>("buttons", new(16, Height - ButtonHeight / 2, Width - 32, ButtonHeight), r => r.Anchors = Edges.Sides | Edges.Bottom);

    public Button AddButton(string text, Colour colour, Action clicked, string? icon = null)
    {
        var button = Buttons.Put<Button>(text, new(0, 0, 168, ButtonHeight), b =>
        {
            b.Text = text;
            b.Colour = colour;
            b.Icon = icon;
        });
        button.FitWidth();
        button.Clicked += clicked;
        Buttons.Arrange();
        return button;
    }

    /// <summary>The red cross in the upper right corner. It is created at its first use.</summary>
    public Button CloseButton => close ??= this.Put<Button>("close", new(Width - 10 - CloseSide / 2, 8 - CloseSide / 2, CloseSide, CloseSide), b =>
    {
        b.Shape = ButtonShape.Cross;
        b.Anchors = Edges.UpperRight;
    });

    internal Widget? Cross => close;

    // ---- opening and closing

    WindowAnimation Motion
    {
        get
        {
            if (motion) return motion;
            motion = Object.GetOrAdd<WindowAnimation>();
            motion.Ended += () => (motion.IsOpening ? Opened : Closed)?.Invoke();
            return motion;
        }
    }

    public void Open()
    {
        if (IsOpen) return;
        var widgetInput = Stage.Service<WidgetInput>();
        before = widgetInput.Focus.CurrentSpot ?? widgetInput.FrontWindow?.before;        // a window that only asks to wait has nothing to focus
        IsOpen = true;
        openedAt = Stage.Clock.RealNow;
        for (var up = Object; up != null && up.Get<ScreenRoot>() == null; up = up.Parent) up.BringToFront();
        Motion.Play();
        title?.WipeIn(WindowAnimation.OpenTime);
        widgetInput.Focus.Set(FirstFocus ?? LastButton ?? close);
    }

    /// <summary>Restores the focus when the window opens again because one that was opened from it has closed.</summary>
    public void RestoreFocus()
    {
        if (IsOpen && last is { Piece.IsActive: true }) Stage.Service<WidgetInput>().Focus.RestoreSpot(last);
    }

    public void Close() => Close(atOnce: false);

    /// <summary>Closes the window without animation.</summary>
    public void CloseAtOnce() => Close(atOnce: true);

    void Close(bool atOnce)
    {
        if (!IsOpen) return;
        IsOpen = false;
        if (atOnce) Motion.Jump(open: false);
        else Motion.Play(backwards: true);
        var focus = Stage.Service<WidgetInput>().Focus;
        var here = focus.CurrentSpot;
        bool hasKeys = here?.Window == this;
        last = hasKeys ? here : null;
        if (!hasKeys && here is { Window.IsOpen: true }) return;       // the focus is in a window in front of this one
        focus.RestoreSpot(Before());
    }

    /// <summary>The focus before this window opened. If that was in a window that has closed since, the focus before that one.</summary>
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

    internal void Back() => BackPressed?.Invoke();

    protected internal override void OnCreate()
    {
        if (!IsOpen) Object.Hide();
    }

    // ---- input

    /// <summary>While the window closes, it still keeps clicks from what is behind it, but doesn't react to them.</summary>
    protected internal override bool TakesChildInput => !IsOpen || IsInClickDelay;

    public override bool Contains(Vector2 point) => true;

    protected override void Paint(Painter painter, in Matrix3x2 transform)
    {
        var screen = Stage.Service<Screen>().Size;
        if (Dim > 0) painter.Fill(new(0, 0, screen.X, screen.Y), Matrix3x2.Identity, Pigment.Ink.Fade(Dim));
        base.Paint(painter, transform);
    }
}
