/*
 * Offers one investment in two plans and starts the purchase of the plan that the player picks.
 * Init has to come first: it stores the investment and fills both plan cards, and the view's
 * Bought event later passes back which plan was picked.
 */
using Krelo.Data;
using Krelo.Ui;

namespace Krelo.Shop;

/// <summary>Lets the player choose between the short and the long plan of an investment.</summary>
public sealed class ControlUIInvestmentChoose : AnimatorPanel
{
    SavingsChoiceView view = null!;
    InvestmentData? data;

    protected override void OnCreate()
    {
        view = Object.Add<SavingsChoiceView>(v => v.Build());
        view.Window.CloseButton.Clicked += Close;
        view.Bought += way =>
        {
            // The plan is handed on by its length in days, not by its number. Before Init there is
            // no investment, so a click does nothing.
            if (data != null) IAPManager.Instance.BuyIAP(data, data.GetTotalDay(way));
        };
    }

    public void Init(InvestmentData saving)
    {
        data = saving;
        var price = Price.Of(Store.PriceText(saving.GetIdStore(0), saving.Price));
        view.Show($"items/shop/investment_{saving.Id}", saving.Name,
            new(saving.Package1Title, saving.Package1TotalDay, saving.Package1FirstDayValue, saving.Package1NextDayValue, price),
            new(saving.Package2Title, saving.Package2TotalDay, saving.Package2FirstDayValue, saving.Package2NextDayValue, price));
    }
}
