using Krelo.Engine;

namespace Krelo.Ui;

/// <summary>Lets the player select a number of items, and takes the payment.</summary>
public sealed class ControlUiBuyTurn : SharedPopup, ILocalized
{
    BuyTurnView view = null!;
    string words = "";
    Func<TimeSpan>? timeLeft;

    public int valueBuy, priceBuy, minBuy, maxBuy;
    public TypeResources typePrice = TypeResources.Resources;
    public int idResources = (int)TypeResourcesValue.Soul;
    public Action<int>? actionBuySuccess;

    [PublicApi] public Label numberBuy => view.Count;
    [PublicApi] public UIAniamtionOnOff panelBuy => panel;
    /// <summary>Total price. It may exceed the range of int.</summary>
    public long Total => (long)valueBuy * priceBuy;

    protected internal override void Build()
    {
        view = Object.Add<BuyTurnView>(v => v.Build());
        view.Fewer.Clicked += Dec;
        view.More.Clicked += Inc;
        view.Buy.Clicked += Buy;
        view.Window.CloseButton.Clicked += Close;
    }

    protected internal override void Back() => Close();

    /// <summary>Opens the popup. If it is open already, its content is replaced.</summary>
    /// <param name="timeLeft">Returns the time until the items expire; null if that needn't be shown.</param>
    public void Open(TypeResources type, int id, int price, int minValue, int maxValue, Action<int>? actionSuccess, string words = "one_turn_costs",
        Func<TimeSpan>? timeLeft = null)
    {
        this.words = words;
        this.timeLeft = timeLeft;
        typePrice = type;
        idResources = id;
        priceBuy = price;
        minBuy = minValue;
        maxBuy = Math.Max(minValue, maxValue);
        actionBuySuccess = actionSuccess;
        valueBuy = minValue;
        OnLocalize();
        Manager.Open(this);
        CancelTimer(nameof(ShowEnd));
        if (timeLeft != null) After(1, ShowEnd, every: 1);
    }

    /// <summary>Updates the remaining time, and closes the popup when it is over.</summary>
    void ShowEnd()
    {
        var left = IsOpen && timeLeft != null ? timeLeft() : TimeSpan.Zero;
        view.ShowEnd(left);
        if (left > TimeSpan.Zero) return;
        CancelTimer(nameof(ShowEnd));
        if (IsOpen) Close();
    }

    public void OnLocalize()
    {
        view.SetOffer((TypeResourcesValue)idResources, priceBuy, words, timeLeft?.Invoke());
        UpdateNumberBuy();
    }

    public void Close() => Manager.Close(this);

    public void Inc() => Choose(valueBuy < maxBuy ? valueBuy + 1 : maxBuy);
    public void Dec() => Choose(valueBuy > minBuy ? valueBuy - 1 : minBuy);

    void Choose(int count)
    {
        if (count == valueBuy) return;
        valueBuy = count;
        UpdateNumberBuy();
        view.AnimateCount();
    }

    public void UpdateNumberBuy()
    {
        view.Fewer.IsDisabled = valueBuy <= minBuy;
        view.More.IsDisabled = valueBuy >= maxBuy;
        view.Show((TypeResourcesValue)idResources, valueBuy, maxBuy - valueBuy, Total, PopupNeeds.Instance.Owned(typePrice, idResources) >= Total);
    }

    public void Buy()
    {
        if (!IsOpen || actionBuySuccess is not { } success) return;         // never takes money without a handler for the delivery
        if (!PopupNeeds.Instance.Spend(typePrice, idResources, Total))
        {
            SoundManager.Instance.PlayAudioSE(TypeSoundSE.Deined);
            OpenNotificationLackResource(typePrice, idResources);
            return;
        }
        actionBuySuccess = null;
        Close();
        success(valueBuy);
    }

    public void OpenNotificationLackResource(TypeResources type, int id) => Manager.OfferMissing((TypeResourcesValue)id, Total);
}
