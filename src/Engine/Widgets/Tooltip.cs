using System.Numerics;

namespace Krelo.Engine;

/// <summary>A tooltip on a sheet of paper. It appears above its widget, or below it if there is no room, or on it if it is as high as the screen.</summary>
sealed class Tooltip : Widget
{
    const float MaxWidth = 320, Padding = 12, Gap = 10, Edge = 16;

    static readonly TextStyle Style = new(16, Align: Align.Centre, Wrap: true);

    TextBlock? text;
    Widget? explained;
    Window? front;
    Sprite? paper;
    double until;
    bool below;

    /// <summary>The text that is or was shown last. For tests.</summary>
    internal string LastText => text?.Text.ToString() ?? "";

    public void Show(Widget explained, string text, float seconds)
    {
        this.text ??= Stage.Service<Typesetter>().Set("", Style, new(MaxWidth, 0));
        this.text.Box = new(MaxWidth, 0);
        this.text.Set(text);
        this.text.Box = this.text.Size;
        front = Stage.Service<WidgetInput>().FrontWindow;
        this.explained = explained;
        until = Stage.Clock.RealNow + seconds;
        Size = new(MathF.Ceiling(this.text.Size.X) + 2 * Padding + 8, MathF.Ceiling(this.text.Size.Y) + Padding);
        paper = null;
        var place = Focus.ScreenBoundsOf(explained);
        below = HasRoomBelow(place) && CoversButton(place.Centre.X, place.Y - Gap - Height / 2) && !CoversButton(place.Centre.X, place.Bottom + Gap + Height / 2);
        Object.Show();
        Follow();
        Alpha = 0;
        Tween.Fade(this, 1, 0.1f);
    }

    bool HasRoomBelow(in Box place) => place.Bottom + Gap + Height <= Stage.Service<Screen>().Size.Y - Edge;

    /// <summary>Whether the note would cover another button there. Widgets of the same type may be covered: cells, but not the tabs above them.</summary>
    bool CoversButton(float x, float y)
    {
        for (int i = -1; i <= 1; i++)
            if (Stage.Service<WidgetInput>().At(new(x + i * Width / 2, y)) is Pressable other && other.GetType() != explained!.GetType())
                return true;
        return false;
    }

    protected internal override void OnLateUpdate()
    {
        if (explained is { IsActive: true } && Stage.Clock.RealNow < until && Stage.Service<WidgetInput>().FrontWindow == front) Follow();
        else Object.Hide();
    }

    void Follow()
    {
        var place = Focus.ScreenBoundsOf(explained!);
        var screen = Stage.Service<Screen>().Size;
        float x = Math.Clamp(place.Centre.X, Edge + Width / 2, MathF.Max(Edge + Width / 2, screen.X - Edge - Width / 2)), y = place.Y - Gap - Height / 2;
        if (below || y - Height / 2 < Edge) y = place.Bottom + Gap + Height / 2;
        Object.Position = new(x, y > place.Centre.Y && !HasRoomBelow(place) ? place.Centre.Y : y);
    }

    protected override void Paint(Painter painter, in Matrix3x2 transform)
    {
        painter.Draw(paper ??= Paper.Plate(Width, Height, Pigment.White, radius: 10), Matrix3x2.CreateTranslation(Area.X, Area.Y) * transform, Tint);
        text?.Draw(painter, Matrix3x2.CreateTranslation(-text.Size / 2) * transform, Colour.White);
    }
}
