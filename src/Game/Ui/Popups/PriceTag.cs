/*
 * Paints a price on a paper label, with or without a currency icon in front. Show stores what to
 * display and drops the cached label, icon and text block, as a change of size does. Paint creates
 * them again when they are missing, so that frames without a change reuse them.
 */
using System.Numerics;
using Krelo.Engine;

namespace Krelo.Ui;

/// <summary>A price with the icon of its currency. It is red if the player has too little.</summary>
public sealed class PriceTag : Widget
{
    const float Coin = 30;

    Sprite? label, coin;
    TextBlock? block;
    string text = "", icon = "";
    bool enough = true;

    /// <summary>Icon name of a currency on buttons and price tags.</summary>
    public static string IconOf(TypeResourcesValue coin) => Currency.Of(coin) is { HasCoin: true } known ? known.Key : "soul";

    public void Show(TypeResourcesValue? coin, string price, bool enough)
    {
        text = price;
        icon = coin is { } known ? IconOf(known) : "";
        this.enough = enough;
        OnResized();
    }

    protected override void OnResized()
    {
        label = null;
        coin = null;
        block = null;
    }

    protected override void Paint(Painter painter, in Matrix3x2 transform)
    {
        var corner = Matrix3x2.CreateTranslation(Area.X, Area.Y) * transform;
        painter.Draw(label ??= Paper.Price(Width, Height, enough), corner, Tint);
        // Without an icon the text is centred between margins of 8. With one, the icon covers x =
        // 7 to 37 and the text starts at 42, aligned left.
        float left = icon == "" ? 8 : 42;
        if (icon != "") painter.DrawInto(coin ??= Paper.Icon(icon, Coin), new(22 - Coin / 2, (Height - Coin) / 2, Coin, Coin), corner, Tint);
        block ??= Stage.Service<Typesetter>().Set(text,
            new(20, Colour: enough ? Pigment.Ink : Pigment.UnaffordableText, Align: icon == "" ? Align.Centre : Align.Left, ShrinkToFit: true),
            new(Width - left - 8, Height));
        block.Draw(painter, Matrix3x2.CreateTranslation(left, 0) * corner, Tint);
    }
}
