using Krelo.Engine;

namespace Krelo.Ui;

/// <summary>Asks how many of something the player wants, and takes the payment.</summary>
public sealed class ControlUiBuyTurn : SharedPopup, ILocalized
{
    BuyTurnView view = null!;
    string words = "";

    public int valueBuy, priceBuy, minBuy, maxBuy;
    public TypeResources typePrice = TypeResources.Resources;
    public int idResources = (int)TypeResourcesValue.Soul;
    public Action<int>? actionBuySuccess;

    [Offered] public Label numberBuy => view.Count;
    [Offered] public UIAniamtionOnOff panelBuy => panel;
    /// <summary>What all of them cost. It may be more than an int can hold.</summary>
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

    /// <summary>While it is open already, it is filled anew.</summary>
    public void Open(TypeResources type, int id, int price, int minValue, int maxValue, Action<int>? actionSuccess, string words = "one_turn_costs")
    {
        this.words = words;
        (typePrice, idResources, priceBuy, minBuy, maxBuy, actionBuySuccess) = (type, id, price, minValue, Math.Max(minValue, maxValue), actionSuccess);
        valueBuy = minValue;
        OnLocalize();
        Manager.Open(this);
    }

    public void OnLocalize()
    {
        view.Write((TypeResourcesValue)idResources, priceBuy, words);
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
        view.Pop();
    }

    public void UpdateNumberBuy()
    {
        view.Fewer.IsGrey = valueBuy <= minBuy;
        view.More.IsGrey = valueBuy >= maxBuy;
        view.Show((TypeResourcesValue)idResources, valueBuy, maxBuy - valueBuy, Total, PopupNeeds.Instance.Owned(typePrice, idResources) >= Total);
    }

    public void Buy()
    {
        if (!IsOpen || actionBuySuccess is not { } success) return;         // nothing is paid for what nobody hands out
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
