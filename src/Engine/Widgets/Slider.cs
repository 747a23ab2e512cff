using System.Numerics;

namespace Krelo.Engine;

/// <summary>A slider for a number.</summary>
public sealed class Slider : Widget
{
    const float Thick = 14;

    float value;
    (PaperBar? Bar, Sprite? Knob) kept;

    public Slider() => TakesInput = TakesFocus = true;

    public event Action<float>? Changed;

    public float Least { get; set; }
    public float Most { get; set; } = 1;
    /// <summary>The distance between possible values; 0 allows all.</summary>
    public float Step { get; set; }

    public float Value
    {
        get => value;
        set
        {
            if (Step > 0) value = Least + MathF.Round((value - Least) / Step) * Step;
            value = Math.Clamp(value, Least, Most);
            if (value == this.value) return;
            this.value = value;
            Changed?.Invoke(value);
        }
    }

    float Share => Most > Least ? (value - Least) / (Most - Least) : 0;

    void Follow(Vector2 at) => Value = Least + (Most - Least) * Math.Clamp((Object.ToLocal(at).X - Area.X - Height / 2) / (Width - Height), 0, 1);

    protected internal override void OnPress(Vector2 at) => Follow(at);
    protected internal override bool TakesDrag(Vector2 way) => true;
    protected internal override void OnDrag(Vector2 at, Vector2 by) => Follow(at);

    protected internal override bool OnArrow(Vector2 way)
    {
        if (way.X == 0) return false;
        Value += way.X * (Step > 0 ? Step : (Most - Least) / 20);
        return true;
    }

    protected override void OnResized() => kept = default;

    protected override void Paint(Painter painter, in Matrix3x2 place)
    {
        float at = Area.X + Height / 2 + Share * (Width - Height);
        (kept.Bar ??= Paper.Bar(Width, Thick, Pigment.Ochre)).Draw(painter, Matrix3x2.CreateTranslation(Area.X, Area.Centre.Y - Thick / 2) * place,
            (at - Area.X) / Width, Tint);
        painter.DrawInto(kept.Knob ??= Paper.Knob(Height), new(at - Height / 2, Area.Y, Height, Height), place, Tint);
    }
}
