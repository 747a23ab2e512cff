using Krelo.Data;
using Krelo.Ui;

namespace Krelo.Shop;

/// <summary>Checkout popup for purchases with pocket money.</summary>
public sealed class TillPopup : SharedPopup
{
    TillView view = null!;
    Action? take, leave;

    protected internal override void Build()
    {
        view = Object.Add<TillView>(v => v.Build());
        view.Take.Clicked += () => CloseAndRun(take);
        view.Leave.Clicked += Back;
    }

    protected internal override void Back() => CloseAndRun(leave);

    /// <param name="pocket">Available pocket money; null if everything can be paid.</param>
    /// <param name="take">Runs if the player confirms the purchase.</param>
    /// <param name="leave">Runs if the player cancels it.</param>
    public void Open(Product product, decimal? pocket, Action take, Action leave)
    {
        if (IsOpen) Back();                                // an earlier request counts as cancelled
        (this.take, this.leave) = (take, leave);
        var goods = new IAPDataInGame();
        goods.GetDataById(product.Id);
        if (goods.Offer is InvestmentData saving) ShowSaving(saving, saving.GetPackageId(product.Id), Money(product.Price));
        else view.Show(goods.Name, Money(product.Price), goods.Content);
        if (pocket is not { } money) view.ShowPocket(null, null);
        else view.ShowPocket(Money(money), money < product.Price ? Money(product.Price - money) : null);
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
        (take, leave) = (null, null);
        Manager.Close(this);
        answer?.Invoke();
    }
}
