using System.Numerics;
using Krelo.Engine;

namespace Krelo.MatchUi;

/// <summary>Shows a currency and its amount. The number counts up or down to a new amount.</summary>
public class CurrencyCounter : Widget
{
    const float CountTime = 0.3f;

    protected Picture coin = null!;
    Label number = null!;
    Sprite? ground;
    int from, to, written = int.MinValue;
    float age = CountTime;

    public int Value => to;

    public void Build(string drawing, float size = 40)
    {
        coin = this.Put<Picture>("coin", new(10 - size / 2, 14 - size / 2, size, size), p => p.Name = drawing);
        number = this.Put<Label>("number", new(32, 0, Width - 44, Height), l =>
            l.Style = new(17, Colour: Pigment.White, Align: Align.Right, ShrinkToFit: true));
        Write(0);
    }

    public void Count(int amount)
    {
        if (amount == to) return;
        from = Math.Max(written, 0);
        to = amount;
        age = 0;
    }

    /// <summary>Ends the animation: shows the final amount at once.</summary>
    public void SkipAnimation()
    {
        age = CountTime;
        Write(to);
    }

    protected override void OnUpdate()
    {
        if (age >= CountTime) return;
        age += Time.RealDelta;
        Write(age >= CountTime ? to : from + (int)((to - (long)from) * (age / CountTime)));
    }

    void Write(int now)
    {
        if (now == written) return;
        written = now;
        Span<char> text = stackalloc char[16];
        number.Set(text[..Numerals.Write(now, text)]);
    }

    protected override void Paint(Painter painter, in Matrix3x2 transform) =>
        painter.Draw(ground ??= Paper.BalancePlate(Width, Height), Matrix3x2.CreateTranslation(Area.X, Area.Y) * transform, Tint.Fade(0.9f));
}

/// <summary>Shows the event coins. The coin bounces when the amount changes.</summary>
public sealed class EventCoinUIController : CurrencyCounter
{
    const float BounceSeconds = 0.4f;

    public Vector2 scaleTo = new(1.3f), scaleFrom = Vector2.One;
    bool isAnimation;
    Sprite? disc;

    /// <summary>Event coins are as dark as the background, so they are drawn on a disc.</summary>
    protected override void Paint(Painter painter, in Matrix3x2 transform)
    {
        base.Paint(painter, transform);
        painter.Draw(disc ??= Paper.Plate(34, 34, Pigment.Purse, radius: 17, shade: 0), Matrix3x2.CreateTranslation(Area.X - 7, Area.Y - 3) * transform, Tint);
    }

    public void UpdateCoin(int value)
    {
        Count(value);
        if (value < 1 || isAnimation) return;
        isAnimation = true;
        Tween.Scale(coin.Object, scaleTo.X, BounceSeconds, Ease.InBack).Then(() =>
            Tween.Scale(coin.Object, scaleFrom.X, BounceSeconds, Ease.OutBack).Then(() => isAnimation = false));
    }
}
