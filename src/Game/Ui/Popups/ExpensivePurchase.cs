using Krelo.Data;

namespace Krelo.Ui;

/// <summary>Asks for confirmation before expensive purchases. The limits are the same in all windows.</summary>
public static class ExpensivePurchase
{
    // No limit for gold, which is earned quickly, nor for tokens and tickets, which are spent one by one.
    static int LimitOf(TypeResourcesValue coin) => coin switch
    {
        TypeResourcesValue.Soul => 80,
        TypeResourcesValue.LadderPoint => 400,
        TypeResourcesValue.EventCoin => 1000,
        _ => int.MaxValue,
    };

    public static bool IsExpensive(Item price) => price.type == TypeResources.Resources && price.value >= LimitOf((TypeResourcesValue)price.id);

    /// <param name="name">Name of the purchased item.</param>
    /// <param name="pay">Called immediately, or after the confirmation.</param>
    public static void Confirm(Item price, string name, Action pay)
    {
        if (IsExpensive(price))
            PopupManager.Instance.OpenNotification(name, $"{UtilityGame.Format(Localize.GetLocalizedString("dear_ask"), UtilityGame.ConvertKMT(price.value))} {UtilityGame.GetSymbolItem((TypeResourcesValue)price.id)}", pay, isYesNo: true);
        else pay();
    }
}
