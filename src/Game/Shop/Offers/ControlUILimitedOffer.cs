/*
 * Fills a LimitedOfferView with the current pack from LimitedOfferSchedule. UpdateInfo runs before
 * the panel opens and again when the language changes while it is open; UpdateTimeLabel refreshes
 * only the remaining time. Clicks in the view arrive as an index into rows, so the looks must be
 * built in the same order as rows.
 */
using Krelo.Data;
using Krelo.Ui;

namespace Krelo.Shop;

/// <summary>Window of the limited offers.</summary>
public sealed class ControlUILimitedOffer : AnimatorPanel, ILocalized
{
    LimitedOfferView view = null!;
    List<LimitedOfferData> rows = [];

    protected override void OnCreate()
    {
        view = Object.Add<LimitedOfferView>(v => v.Build());
        view.Window.CloseButton.Clicked += Close;
        view.Bought += index => IAPManager.Instance.BuyIAP(rows[index]);
        view.PictureClicked += index => ItemGiftCode.ShowDetails(rows[index].reward);
    }

    public override void OpenPanelOnly()
    {
        UpdateInfo();
        base.OpenPanelOnly();
    }

    void ILocalized.OnLocalize()
    {
        if (IsOpened) UpdateInfo();
    }

    /// <summary>Shows the current pack.</summary>
    public void UpdateInfo()
    {
        rows = LimitedOfferSchedule.Rows;
        if (rows is not [var first, ..]) return;
        // The first row sets the percentage for the whole pack: a price of 3 instead of 4 gives (1
        // - 3/4) * 100 = 25.
        int off = (int)MathF.Round((1 - first.price / first.originalPrice) * 100);
        view.Show(Text($"limited_offer_{first.idPack}"), Text("limited_offer_text"), $"{off}%\n{Text("off_word")}",
            [.. rows.Select(row =>
                new LimitedOfferLook(Reward.Of(row.reward), OldPrice(row), Price.Of(Store.PriceText(row.idStore, row.price)),
                    LimitedOfferSchedule.SavedState.idsBought.Contains(row.id)))]);
        // Without a server time or a running pack, the time label is left as it was.
        if (UtilityGame.serverNow is { } now && LimitedOfferSchedule.Left(now) is { } left)
            view.ShowTime(left);
    }

    /// <summary>Price before the discount, in the currency of the store.</summary>
    static string OldPrice(LimitedOfferData row) => Store.Instance.GetPriceById(row.idStore) is > 0 and var now && row.price > 0
        ? Store.FormatMoney(Store.Instance.IsoCurrencyCode, Math.Round(now * (decimal)(row.originalPrice / row.price), 2))
        : Store.FormatMoney("", (decimal)row.originalPrice);

    public void UpdateTimeLabel(TimeSpan left)
    {
        if (IsOpened) view.ShowTime(left);
    }
}
