using Krelo.Data;
using Krelo.Engine;

namespace Krelo.Ui;

/// <summary>Shows the balance of simulated money beside prices in dollars, and explains that no real money is charged.</summary>
public sealed class PocketMoneyNote : Widget
{
    const float Padding = 10;

    Label money = null!, text = null!;
    decimal? shown;

    public void Build()
    {
        this.Put<Picture>("paper", new(0, 0, Width, Height), p =>
        {
            p.Sprite = Paper.Plate(Width, Height, "#ffe9a0", radius: 12, shade: 5, weight: 3.4f);
            p.Anchors = Edges.All;
        });
        money = this.Put<Label>("money", new(Padding, 8, Width - 2 * Padding, 58), l =>
            l.Style = new(18, Face.Display, Pigment.Malachite.Shade(), Align: Align.Centre, Wrap: true, ShrinkToFit: true));
        text = this.Put<Label>("text", new(Padding, 68, Width - 2 * Padding, Height - 80), l =>
            l.Style = new(15, Colour: Pigment.Umber, Align: Align.Centre, Wrap: true, ShrinkToFit: true));
        Object.Hide();
    }

    /// <param name="anew">Updates the texts even if the balance is unchanged, because the language may have changed.</param>
    public void Refresh(bool anew = false)
    {
        var pocket = Store.Instance.Balance;
        if (pocket == shown && !anew) return;
        shown = pocket;
        Object.Show(pocket != null);
        if (pocket is not { } inside) return;
        (money.Text, text.Text) = (UtilityGame.Format(Localize.GetLocalizedString("pocket_money"), Store.FormatMoney("USD", inside)),
            Localize.GetLocalizedString("pocket_painted"));
    }
}
