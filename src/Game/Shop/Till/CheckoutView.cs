/*
 * Lays out the checkout sheet and fills it for one purchase at a time. Build has to run first,
 * since it creates the labels and buttons that the other methods change. For each request
 * CheckoutPopup calls Show for the product and then ShowBalance, which also decides whether Pay
 * can be clicked. The popup handles the clicks on both buttons.
 */
using Krelo.Engine;
using Krelo.Ui;

namespace Krelo.Shop;

/// <summary>View of the checkout: the product, its price, and the available pocket money.</summary>
public sealed class CheckoutView : MenuSheet
{
    const float Wide = 720, High = 352;

    Label name = null!, price = null!, balance = null!, pocketNote = null!;
    RewardRow inside = null!;

    public Button Cancel { get; private set; } = null!;
    public Button Pay { get; private set; } = null!;

    public void Build()
    {
        Build("till", Wide, High);
        Window.Put<Picture>("till", new(36, 56, 216, 216), p => p.Name = "items/shop/till");
        name = Window.Put<Label>("name", new(280, 52, 290, 36), l => l.Style = new(26, Face.Display, ShrinkToFit: true));
        price = Window.Put<Label>("price", new(580, 52, 100, 36), l => l.Style = new(24, Colour: Pigment.Umber, Align: Align.Right, ShrinkToFit: true));
        inside = Window.Put<RewardRow>("inside", new(272, 100, 416, 88), r => { r.CellSize = 84; r.Gap = 10; });
        Window.Put<Picture>("note", new(280, 206, 400, 88), p => p.Sprite = Paper.Patch(400, 88, "#ecd9b2"));
        balance = Window.Put<Label>("plain", new(296, 214, 368, 36), l =>
            l.Style = new(25, Face.Display, Pigment.Malachite.Shade(), Align: Align.Centre, ShrinkToFit: true));
        pocketNote = Window.Put<Label>("joke", new(296, 250, 368, 36), l =>
            l.Style = new(16, Colour: Pigment.Umber, Align: Align.Centre, Wrap: true, ShrinkToFit: true));
        Cancel = AddButton("never_mind", Pigment.Indigo);
        Pay = AddButton("claim", Pigment.Vermilion);
        // The focus starts on Cancel, so confirming without moving it does not pay.
        Window.FirstFocus = Cancel;
        Window.HasClickDelay = true;
        // Closing goes through Cancel, so that the popup runs its cancel callback here too.
        Window.CloseButton.Clicked += Cancel.Click;
    }

    public void Show(string title, string cost, IReadOnlyList<Reward> rewards)
    {
        (name.Text, price.Text) = (title, cost);
        // Four cells of 84 with gaps of 10 take 366 of the row's 416 units. Five would take 460,
        // so from five rewards on the cells shrink to 60, and five then take 340.
        inside.CellSize = rewards.Count > 4 ? 60 : 84;
        inside.Fill(rewards);
    }

    /// <param name="money">Available pocket money; null if it is unlimited.</param>
    /// <param name="missing">Amount that is missing for the purchase; null if there is enough.</param>
    public void ShowBalance(string? money, string? missing)
    {
        var daily = Data.Store.FormatMoney("USD", PocketMoneyStore.DailyAllowance);
        balance.Text = money == null ? Text("pocket_open") : Text("pocket_money", money);
        balance.Style = balance.Style with { Colour = missing == null ? Pigment.Malachite.Shade() : Pigment.Vermilion.Shade() };
        // Everything here depends on the missing amount. With a price of 5 and a balance of 3, the
        // note names the missing 2 and the daily allowance, the balance turns red, and Pay is
        // disabled with the note as its reason.
        pocketNote.Text = missing == null ? Text("pocket_money_text", daily) : Text("pocket_money_short", missing, daily);
        (Pay.IsDisabled, Pay.DisabledReason) = (missing != null, missing == null ? null : pocketNote.Text);
    }
}
