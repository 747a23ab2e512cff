/*
 * Lets the player set a number by pressing, dragging or with the arrow keys. All of these go
 * through the setter of Value, which rounds, limits and reports the number. Paint works out the
 * knob from Value alone, so it shows the rounded number and not the exact place of the pointer.
 */
using System.Numerics;

namespace Krelo.Engine;

/// <summary>A slider for a number.</summary>
public sealed class Slider : Widget
{
    const float Thickness = 14;

    float value;
    (PaperBar? Bar, Sprite? Knob) cached;

    public Slider() => TakesInput = TakesFocus = true;

    public event Action<float>? Changed;

    public float Minimum { get; set; }
    public float Maximum { get; set; } = 1;
    /// <summary>The distance between possible values; 0 allows all.</summary>
    public float Step { get; set; }

    public float Value
    {
        get => value;
        set
        {
            if (Step > 0) value = Minimum + MathF.Round((value - Minimum) / Step) * Step;
            // Limits come after rounding, because rounding can pass the end: from 0 to 1 with Step
            // 0.6, the value 1 becomes 1.2 and then 1 again. Math.Clamp throws if Minimum is above
            // Maximum.
            value = Math.Clamp(value, Minimum, Maximum);
            if (value == this.value) return;
            this.value = value;
            Changed?.Invoke(value);
        }
    }

    /// <summary>
    /// An empty range gives 0 instead of a division by zero.
    /// </summary>
    float Share => Maximum > Minimum ? (value - Minimum) / (Maximum - Minimum) : 0;

    /// <summary>
    /// The knob is as wide as the bar is high, so its centre travels only Width - Height. If the
    /// slider is 220 by 20, a pointer 120 from the left gives (120 - 10) / 200 = 0.55 of the range.
    /// </summary>
    void Follow(Vector2 at) => Value = Minimum + (Maximum - Minimum) * Math.Clamp((Object.ToLocal(at).X - Area.X - Height / 2) / (Width - Height), 0, 1);

    protected internal override void OnPress(Vector2 at) => Follow(at);
    protected internal override bool TakesDrag(Vector2 way) => true;
    protected internal override void OnDrag(Vector2 at, Vector2 by) => Follow(at);

    protected internal override bool OnArrow(Vector2 way)
    {
        if (way.X == 0) return false;
        // Without a Step, one key press moves by a twentieth of the range.
        Value += way.X * (Step > 0 ? Step : (Maximum - Minimum) / 20);
        return true;
    }

    protected override void OnResized() => cached = default;

    protected override void Paint(Painter painter, in Matrix3x2 transform)
    {
        float at = Area.X + Height / 2 + Share * (Width - Height);
        (cached.Bar ??= Paper.Bar(Width, Thickness, Pigment.Ochre)).Draw(painter,
            Matrix3x2.CreateTranslation(Area.X, Area.Centre.Y - Thickness / 2) * transform,
            (at - Area.X) / Width, Tint);
        painter.DrawInto(cached.Knob ??= Paper.Knob(Height), new(at - Height / 2, Area.Y, Height, Height), transform, Tint);
    }
}
