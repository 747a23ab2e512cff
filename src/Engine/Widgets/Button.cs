using System.Numerics;

namespace Krelo.Engine;

public enum ButtonShape
{
    /// <summary>Rectangular, with a text, an icon or both.</summary>
    Rectangular,
    /// <summary>Round, with an icon.</summary>
    Round,
    /// <summary>The small red cross that closes a window.</summary>
    Cross,
    /// <summary>Invisible: only its children are drawn.</summary>
    Invisible,
}

/// <summary>A button. Its colour has a meaning: vermilion fights, spends and closes; gold claims; malachite confirms; indigo is neutral.</summary>
public class Button : Pressable
{
    const float LeastWidth = 168;

    (Sprite? Normal, Sprite? Lit, Sprite? Down, Sprite? Grey, Sprite? Icon, TextBlock? Text) cached;
    string text = "";
    string? iconName;
    float textSize;
    Colour colour = Pigment.Indigo;
    double functionChangedAt = double.MinValue;

    public ButtonShape Shape { get; set { field = value; OnLookChanged(); } }
    public Colour Colour { get => colour; set { if (colour != value) { colour = value; OnLookChanged(); } } }
    public string Text { get => text; set { if (text != value) { text = value; OnLookChanged(); } } }
    /// <summary>Left of the text or alone: a symbol ("lock", "film"), a currency ("gold"), a white icon ("cog"), or any drawing by its path
    /// ("items/…").</summary>
    public string? Icon { get => iconName; set { iconName = value; OnLookChanged(); } }
    /// <summary>0 stands for 0.4 of the height.</summary>
    public float TextSize { get => textSize > 0 ? textSize : Height * 0.4f; set { textSize = value; OnLookChanged(); } }

    /// <summary>To be called when a click has reversed what the button does. The second half of a double click is then ignored.</summary>
    public void IgnoreDoubleClick() => functionChangedAt = Stage.Clock.RealNow;

    /// <summary>Whether a click now would be the second half of a double click, which was meant for the previous function.</summary>
    protected virtual bool IsDoubleClick => Stage.Clock.RealNow - functionChangedAt < Window.DoubleClickTime;

    protected internal override void OnRelease(bool inside) => base.OnRelease(inside && !IsDoubleClick);

    protected internal override void OnEnter()
    {
        if (!IsDoubleClick) base.OnEnter();
    }

    protected override bool IsInteractive => true;
    protected override void OnLookChanged() => cached = default;

    protected internal override float Radius => Shape == ButtonShape.Rectangular ? Height * 0.4f : Shape == ButtonShape.Round ? Height / 2 : 14;

    float IconWidth => iconName == null ? 0 : Height * 0.56f;
    float IconGap => iconName == null ? 0 : 8;

    /// <summary>Changes the text, and adapts the button's width and the row that it stands in.</summary>
    public void SetText(string words)
    {
        Text = words;
        FitWidth();
        Object.Parent?.Get<Row>()?.Arrange();
    }

    /// <summary>Makes the button as wide as its text, in steps of 8, but not narrower than is easy to hit. Returns the width.</summary>
    public float FitWidth(float least = LeastWidth)
    {
        float wide = Stage.Service<Typesetter>().Measure(text, Style).X + Height * 0.95f + IconWidth + IconGap;
        return Width = MathF.Max(least, MathF.Ceiling(wide / 8) * 8);
    }

    TextStyle Style => new(TextSize, Face.Display, IsDisabled ? Pigment.OffText : Pigment.White, colour.Rim(), IsDisabled ? 0 : TextSize * 0.11f, Align.Centre);

    public override bool Contains(Vector2 point) =>
        Shape == ButtonShape.Round ? Vector2.DistanceSquared(point, Area.Centre) <= Width * Width / 4 : base.Contains(point);

    protected override void Paint(Painter painter, in Matrix3x2 transform)
    {
        if (Shape == ButtonShape.Invisible) return;
        var corner = Matrix3x2.CreateTranslation(Area.X, Area.Y) * transform;
        if (IsDisabled) painter.Draw(cached.Grey ??= Shown(ButtonState.Disabled), corner, Tint);
        else
        {
            float pressed = PressAmount, hover = HighlightAmount;
            if (pressed < 1) painter.Draw(cached.Normal ??= Shown(ButtonState.Normal), corner, Tint);
            if (hover > 0 && pressed < 1) painter.Draw(cached.Lit ??= Shown(ButtonState.Hover), corner, Tint.Fade(hover));
            if (pressed > 0) painter.Draw(cached.Down ??= Shown(ButtonState.Pressed), corner, Tint.Fade(pressed));
        }
        if (Shape == ButtonShape.Cross) return;
        float dull = IsDisabled ? 0.85f : 0;
        if (Shape == ButtonShape.Round || text == "")
        {
            if (Picture is { } alone) painter.DrawInto(alone, Square(Area.Centre, Height * 0.56f), transform, Tint, dull, Pigment.OffText);
            return;
        }
        var block = cached.Text ??= Stage.Service<Typesetter>().Set(text, Style with { ShrinkToFit = true },
            new(Width - Height * 0.6f - IconWidth - IconGap, Height));
        float left = Area.Centre.X - (block.Size.X + IconWidth + IconGap) / 2;
        if (Picture is { } beside) painter.DrawInto(beside, Square(new(left + IconWidth / 2, Area.Centre.Y), IconWidth), transform,
            Tint, dull, Pigment.OffText);
        block.Draw(painter, Matrix3x2.CreateTranslation(left + IconWidth + IconGap - block.Corner.X, Area.Y) * transform, Tint);
    }

    Sprite? Picture => cached.Icon ??=
        iconName == null ? null : iconName.Contains('/') ? Stage.Service<Art>().Get(iconName) : Paper.Icon(iconName, Height * 0.56f);

    static Box Square(Vector2 middle, float side) => new(middle.X - side / 2, middle.Y - side / 2, side, side);

    Sprite Shown(ButtonState state) => Shape switch
    {
        ButtonShape.Round => Paper.Round(Width, colour, state),
        ButtonShape.Cross => Paper.Close(Width, state),
        _ => Paper.Button(Width, Height, colour, state),
    };
}
