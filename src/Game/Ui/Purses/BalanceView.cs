/*
 * Draws one currency's amount on a plate, with an icon, a plus sign if the currency is sold, and
 * an optional note below. Show only records the old and new amount and the time; Paint derives the
 * counted value and the icon's bounce from the clock. Sprites and text blocks are created when
 * first painted and kept until something they depend on changes. Coin has to be set before the
 * first painting, since its icon is loaded only once.
 */
using System.Numerics;
using Krelo.Engine;

namespace Krelo.Ui;

/// <summary>The balance of a currency with its icon. A click leads to the shop.</summary>
public sealed class BalanceView : Pressable
{
    const float CountTime = 0.4f, High = 28, Side = 38;

    Sprite? ground, coin, plus, strip;
    TextBlock? number, note;
    /// <summary>
    /// A negative target means that no amount was shown yet.
    /// </summary>
    long from, to = -1, drawnAmount = -1;
    double since = -10;
    string? noteText;

    public TypeResourcesValue Coin { get; set; }
    /// <summary>Small text below the balance, such as the time until the next stamina point.</summary>
    public string? Note { get => noteText; set { if (noteText != value) { noteText = value; note = null; } } }

    /// <summary>The displayed balance, or the one to which the animation counts; negative before the first one.</summary>
    public long Amount => to;

    public void Show(long amount)
    {
        if (amount == to) return;
        // The first amount appears without counting. A later one counts from the previous target,
        // even if the display hasn't reached it yet.
        from = to < 0 ? amount : to;
        to = amount;
        since = Stage.Clock.RealNow;
    }

    protected override float Radius => High / 2;
    protected override bool CanInheritFocus => false;      // doesn't get the focus when another widget disappears, for example after the last reward was claimed

    protected override void OnResized()
    {
        ground = null;
        number = null;
    }

    /// <summary>
    /// Currencies without a coin need their own path, because IconOf would return "soul" for them.
    /// </summary>
    static string Drawing(TypeResourcesValue coin) =>
        Currency.Of(coin) is { HasCoin: false } known ? $"items/currency/{known.Drawing}_small" : "ui/coin_" + PriceTag.IconOf(coin);

    protected override void Paint(Painter painter, in Matrix3x2 transform)
    {
        var corner = Matrix3x2.CreateTranslation(Area.X, Area.Y) * transform;
        float top = (Height - High) / 2, t = Math.Clamp((float)(Stage.Clock.RealNow - since) / CountTime, 0, 1);
        // The note is painted before the plate, which therefore covers the 3 pixels where they
        // overlap.
        if (noteText != null)
        {
            painter.Draw(strip ??= Paper.BalancePlate(58, 20), Matrix3x2.CreateTranslation(Width / 2 - 22, top + High - 3) * corner, Tint);
            note ??= Stage.Service<Typesetter>().Set(noteText, new(14, Colour: Pigment.White, Align: Align.Centre), new(58, 20));
            note.Draw(painter, Matrix3x2.CreateTranslation(Width / 2 - 22, top + High - 2) * corner, Tint);
        }
        painter.Draw(ground ??= Paper.BalancePlate(Width, High), Matrix3x2.CreateTranslation(0, top) * corner, Tint);
        // Only gains make the icon swell, by a quarter at the midpoint: 38 becomes 47.5 and
        // returns to 38.
        float side = Side * (1 + 0.25f * MathF.Sin(t * MathF.PI) * (to > from ? 1 : 0));
        painter.DrawInto(coin ??= Stage.Service<Art>().Get(Drawing(Coin)), new(10 - side / 2, Height / 2 - side / 2, side, side), corner, Tint);
        float big = 20 + 4 * HighlightAmount;
        if (Currency.Of(Coin).IsSold) painter.DrawInto(plus ??= Paper.Plus(24), new(Width - 13 - big / 2, Height / 2 - big / 2, big, big), corner, Tint);
        // From 100 to 300 the display passes 200 at half time. The last step takes the target
        // itself, so no rounding remains.
        long now = t >= 1 ? to : from + (long)((to - from) * (double)t);
        // The text is set again only when the shown number changes. The null check covers a new
        // size and the first painting, when both amounts can be -1; that is displayed as 0.
        if (now != drawnAmount || number == null)
        {
            drawnAmount = now;
            string text = UtilityGame.ConvertKMT(Math.Max(0, now));
            if (Coin == TypeResourcesValue.Stamina) text += "/" + UtilityGame.MAX_STAMINA;
            number = Stage.Service<Typesetter>().Set(text, new(17, Colour: Pigment.White, Align: Align.Right, ShrinkToFit: true), new(Width - 60, High));
        }
        number.Draw(painter, Matrix3x2.CreateTranslation(32, top) * corner, Tint);
    }
}
