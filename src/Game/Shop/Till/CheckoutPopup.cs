using Krelo.Data;
using Krelo.Ui;

namespace Krelo.Shop;

/// <summary>Checkout popup for purchases with pocket money.</summary>
public sealed class CheckoutPopup : SharedPopup
{
    CheckoutView view = null!;
    Action? pay, cancel;

    protected internal override void Build()
    {
        view = Object.Add<CheckoutView>(v => v.Build());
        view.Pay.Clicked += () => CloseAndRun(pay);
        view.Cancel.Clicked += Back;
    }

    protected internal override void Back() => CloseAndRun(cancel);

    /// <param name="balance">Available pocket money; null if everything can be paid.</param>
    /// <param name="pay">Runs if the player confirms the purchase.</param>
    /// <param name="cancel">Runs if the player cancels it.</param>
    public void Open(Product product, decimal? balance, Action pay, Action cancel)
    {
        if (IsOpen) Back();                                // an earlier request counts as cancelled
        this.pay = pay;
        this.cancel = cancel;
        var goods = new IAPDataInGame();
        goods.GetDataById(product.Id);
        if (goods.Offer is InvestmentData saving) ShowSaving(saving, saving.GetPackageId(product.Id), Money(product.Price));
        else view.Show(goods.Name, Money(product.Price), goods.Content);
        if (balance is not { } money) view.ShowBalance(money: null, missing: null);
        else view.ShowBalance(Money(money), money < product.Price ? Money(product.Price - money) : null);
        Manager.Open(this);
    }

    /// <summary>Shows an investment with its total amount and duration.</summary>
    void ShowSaving(InvestmentData saving, int way, string price) =>
        view.Show($"{saving.Name}, {(way == 0 ? saving.Package1Title : saving.Package2Title)}", price,
        [Reward.Of(TypeResourcesValue.Soul, way == 0 ? saving.TotalValueP1 : saving.TotalValueP2)]);

    static string Money(decimal amount) => Data.Store.FormatMoney("USD", amount);

    void CloseAndRun(Action? answer)
    {
        if (!IsOpen) return;
        pay = null;
        cancel = null;
        Manager.Close(this);
        answer?.Invoke();
    }
}
