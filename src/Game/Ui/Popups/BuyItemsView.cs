/*
 * Builds and fills a sheet that offers a pack of something the player lacks, or only a notice when
 * there is no pack. Build creates the widgets and must run before Show. Show switches between the
 * two layouts and stacks the pieces downwards: each top edge follows from the fitted height of the
 * text above it, and the sheet height from the last one. Show measures Notice but doesn't write
 * its text, so that has to come from the caller.
 */
using Krelo.Engine;

namespace Krelo.Ui;

/// <summary>The goods on the left; what they are and what they cost on the right.</summary>
public sealed class BuyItemsView : PopupView
{
    const float Room = 320;

    Cell goods = null!;
    PriceTag price = null!;
    Label owned = null!, offer = null!;

    public Label Notice { get; private set; } = null!;
    public Button Wait { get; private set; } = null!;
    public Button Buy { get; private set; } = null!;

    public void Build()
    {
        MakeSheet(560, 256, Pigment.Vermilion);
        goods = Window.Put<Cell>("goods", new(48, 56, 112, 112), c => (c.TakesFocus, c.TakesInput) = (false, false));
        Notice = PutText(Window, new(184, 54, Room, 26), new(20, Align: Align.TopLeft, Wrap: true));
        offer = PutText(Window, new(184, 80, Room, 26), new(20, Align: Align.TopLeft, Wrap: true));
        price = Window.Put<PriceTag>("price", new(184, 142, 104, 36));
        owned = Window.Put<Label>("owned", new(304, 142, 200, 36), l => l.Style = new(17, Colour: Pigment.Umber, ShrinkToFit: true));
        var row = PutRow("buttons");
        Wait = PutButton(row, Pigment.Indigo);
        Buy = PutButton(row, Pigment.Vermilion);
        Window.FirstFocus = Wait;
    }

    /// <param name="tab">What is missing.</param>
    /// <param name="pack">What the shop has; null if it is closed.</param>
    /// <param name="purse">What the player has to pay with; null where real money is meant.</param>
    public void Show(TypeTabShop tab, ShopPack? pack, long? purse) => Say(() =>
    {
        Window.Title.Text = Localize.GetLocalizedString(Word("more", tab));
        foreach (var piece in new Widget[] { goods, offer, price, Buy }) piece.Object.Show(pack != null);
        owned.Object.Show(pack != null && purse != null);
        Wait.Write(Localize.GetLocalizedString(pack == null ? "all_right" : "wait"));
        Buy.Write(Localize.GetLocalizedString("buy"));
        // Without a pack the notice is centred on the sheet: 60 + 440 + 60 = 560.
        float left = pack == null ? 60 : 184, room = pack == null ? 440 : Room;
        Notice.Style = Notice.Style with { Align = pack == null ? Align.Top : Align.TopLeft };
        Notice.Frame = new(left, pack == null ? 46 : 54, room, 26);
        float y = Notice.Frame.Y + Notice.FitHeight();
        if (pack == null)
        {
            Fit(y + 62);
            return;
        }
        offer.Text = UtilityGame.Format(Localize.GetLocalizedString(Word("offer", tab)), UtilityGame.FormatNumber(pack.Value));
        offer.Frame = new(left, y, room, 26);
        // The price row stays at 142 unless the texts need more room. Notice and offer of 26 each
        // give 54 + 26 + 26 + 12 = 118, so 142 is used; an offer of 80 gives 172. Fit then gets
        // 142 + 114 = 256, the height from Build, or 286.
        y = MathF.Max(142, y + offer.FitHeight() + 12);
        (goods.Picture, goods.Rarity, goods.Count) = (pack.Picture, pack.Rarity, "+" + UtilityGame.ConvertKMT(pack.Value));
        // A null purse counts as enough. It needs its own test, because null >= a number is false.
        price.Show(pack.Coin, pack.Price, enough: purse == null || purse >= pack.Cost);
        price.Frame = price.Frame with { Y = y };
        owned.Frame = owned.Frame with { Y = y };
        owned.Text = UtilityGame.Format(Localize.GetLocalizedString("you_have"), UtilityGame.FormatNumber(purse ?? 0));
        Buy.Icon = pack.Coin is { } coin ? PriceTag.Word(coin) : null;
        Buy.Write(Buy.Text);
        Fit(y + 114);
    });

    /// <summary>
    /// Any tab without a case of its own uses the soul texts.
    /// </summary>
    static string Word(string what, TypeTabShop tab) => $"{what}_{tab switch { TypeTabShop.Skip => "skip", TypeTabShop.Stamina => "stamina", TypeTabShop.Coin => "coin", _ => "soul" }}";
}
