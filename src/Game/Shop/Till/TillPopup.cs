using Krelo.Ui;

namespace Krelo.Shop;

/// <summary>The till: what it is, what it says it costs, and that nothing is taken.</summary>
public sealed class TillPopup : SharedPopup
{
    TillView view = null!;
    Action? take, leave;

    protected internal override void Build()
    {
        view = Object.Add<TillView>(v => v.Build());
        view.Take.Clicked += () => Answer(take);
        view.Leave.Clicked += Back;
    }

    protected internal override void Back() => Answer(leave);

    public void Open(Product product, Action take, Action leave)
    {
        if (IsOpen) Back();                                // whoever asked before gets his answer
        (this.take, this.leave) = (take, leave);
        var goods = new IAPDataInGame();
        goods.GetDataById(product.Id);
        view.Show(goods.Name, Data.Store.Write("USD", product.Price), goods.Inside);
        Manager.Open(this);
    }

    void Answer(Action? answer)
    {
        if (!IsOpen) return;
        (take, leave) = (null, null);
        Manager.Close(this);
        answer?.Invoke();
    }
}
