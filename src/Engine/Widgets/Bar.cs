using System.Numerics;

namespace Krelo.Engine;

/// <summary>A progress bar. Its fill follows the value smoothly, and it can have a text.</summary>
public sealed class Bar : Widget
{
    float value, from;
    double changedAt = -10;
    (PaperBar? Bar, PaperBar? Lost) cached;
    TextBlock? block;
    Colour colour = Pigment.Vermilion;
    float textSize;

    public Colour Colour { get => colour; set { if (colour != value) { colour = value; cached = default; } } }
    /// <summary>If set, shows in this colour for a moment what has just been lost.</summary>
    public Colour? Lost { get; set { if (field != value) { field = value; cached = default; } } }
    /// <summary>Seconds that the fill takes to reach a new value.</summary>
    public float FollowSeconds { get; set; } = 0.2f;
    /// <summary>Whether smaller values are ignored, as for the progress of loading.</summary>
    public bool OnlyGrows { get; set; }
    public Align TextAlign { get; set; } = Align.Centre;
    /// <summary>0 stands for two thirds of the height.</summary>
    public float TextSize { get => textSize > 0 ? textSize : MathF.Max(TextStyle.MinSize, Height * 0.65f); set { textSize = value; Refresh(); } }

    /// <summary>From 0 to 1.</summary>
    public float Value
    {
        get => value;
        set
        {
            value = float.IsNaN(value) ? 0 : Math.Clamp(value, 0, 1);
            if (value == this.value || OnlyGrows && value < this.value) return;
            from = Shown;
            changedAt = Stage.Clock.RealNow;
            this.value = value;
        }
    }

    /// <summary>The value that is drawn at the moment, on the way to <see cref="Value"/>.</summary>
    public float Shown => FollowSeconds <= 0 ? value : from + (value - from) * Ease.OutQuad.At((float)(Stage.Clock.RealNow - changedAt) / FollowSeconds);

    /// <summary>Sets the value without animation.</summary>
    public void Jump(float to)
    {
        value = Math.Clamp(to, 0, 1);
        from = Math.Clamp(to, 0, 1);
    }

    public string Text { get => Block.Text.ToString(); set => Block.Set(value); }

    /// <summary>Sets the text without allocating a string, for numbers that change all the time.</summary>
    public void SetText(ReadOnlySpan<char> text) => Block.Set(text);

    TextBlock Block => block ??= Stage.Service<Typesetter>().Set("", Style, new(Width - Height, Height));
    TextStyle Style => new(TextSize, Face.Body, Pigment.White, Pigment.Ink, TextSize * 0.14f, TextAlign);

    protected override void OnResized()
    {
        cached = default;
        Refresh();
    }

    void Refresh()
    {
        if (block != null) { block.Style = Style; block.Box = new(Width - Height, Height); }
    }

    protected override void Paint(Painter painter, in Matrix3x2 transform)
    {
        var corner = Matrix3x2.CreateTranslation(Area.X, Area.Y) * transform;
        var bar = cached.Bar ??= Paper.Bar(Width, Height, colour);
        float shown = Shown;
        if (Lost is { } pale && value < shown)
        {
            (cached.Lost ??= Paper.Bar(Width, Height, pale)).Draw(painter, corner, shown, Tint);
            bar.DrawFill(painter, corner, value, Tint);
        }
        else bar.Draw(painter, corner, shown, Tint);
        block?.Draw(painter, Matrix3x2.CreateTranslation(Height / 2, 0) * corner, Tint);
    }
}
