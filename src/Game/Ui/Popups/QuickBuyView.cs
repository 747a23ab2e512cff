/*
 * Lays out a fixed row of offers on a stall board and fills as many as there are goods. Build
 * creates the widgets and comes before Show, which reads title, notice and goods at once and again
 * when the language changes. A click on an offer raises Bought with its position in the goods.
 */
using Krelo.Engine;

namespace Krelo.Ui;

/// <summary>Offers up to three packs of a missing resource.</summary>
public sealed class QuickBuyView : PopupView
{
    public const int MaxPacks = 3;
    const float Wide = 880, High = 420, TextTop = 46, BoardHeight = 300;

    readonly ShopOfferView[] wares = new ShopOfferView[MaxPacks];
    Group page = null!;
    Label text = null!;

    public event Action<int>? Bought;

    public void Build()
    {
        MakeSheet(Wide, High, Pigment.Vermilion);
        Window.HasClickDelay = true;
        text = PutText(640, TextTop);
        page = Window.Put<Group>("page", new(-14, 76, Wide + 28, BoardHeight), g => g.Anchors = Edges.Sides | Edges.Bottom);
        StallBoards.PutOn(page, 1);
        for (int i = 0; i < MaxPacks; i++)
        {
            // Each handler needs its own copy, since the lambdas would share the loop variable,
            // which is 3 after the loop.
            int index = i;
            wares[i] = page.Put<ShopOfferView>("ware" + i, new(36 + i * 284, 0, 268, BoardHeight));
            wares[i].Build(132);
            wares[i].Buy.Clicked += () => Bought?.Invoke(index);
        }
        PutCharacter("five-leg-goat", 770).HasAllParts = true;
        Window.FirstFocus = Window.CloseButton;
        Window.BackPressed += Window.CloseButton.Click;
    }

    /// <param name="read">Returns the title, the missing amount with its reason, and the packs. Called again when the language changes.</param>
    public void Show(Func<(string Title, string Notice, IReadOnlyList<ShopOffer> Goods)> read) => SetTexts(() =>
    {
        var (title, notice, goods) = read();
        (Window.Title.Text, text.Text) = (title, notice);
        page.Object.Show(goods.Count > 0);
        // With goods, a notice of 52 pixels gives 446, rounded up to 448. Without them the board
        // is hidden and only equal margins of 46 remain around the notice.
        Resize(goods.Count > 0 ? High - 26 + text.FitHeight() : text.FitHeight() + 2 * TextTop);
        for (int i = 0; i < MaxPacks; i++)
        {
            wares[i].Object.Show(i < goods.Count);
            if (i < goods.Count) wares[i].Show(goods[i]);
        }
    });
}
