using Krelo.Data;

namespace Krelo.Ui;

/// <summary>Whoever takes something dear is asked first; cheap things he simply gets. In all windows from the same prices on.</summary>
public static class Dear
{
    // gold comes back in the next fight, tokens and tickets are spent one by one
    static int From(TypeResourcesValue coin) => coin switch
    {
        TypeResourcesValue.Soul => 80,
        TypeResourcesValue.LadderPoint => 400,
        TypeResourcesValue.EventCoin => 1000,
        _ => int.MaxValue,
    };

    public static bool Is(Item price) => price.type == TypeResources.Resources && price.value >= From((TypeResourcesValue)price.id);

    /// <param name="name">What he gets for it.</param>
    /// <param name="pay">Runs now, or after a yes.</param>
    public static void Ask(Item price, string name, Action pay)
    {
        if (Is(price))
            PopupManager.Instance.OpenNotification(name, $"{UtilityGame.Format(Localize.GetLocalizedString("dear_ask"), UtilityGame.ConvertKMT(price.value))} {UtilityGame.GetSymbolItem((TypeResourcesValue)price.id)}", pay, isYesNo: true);
        else pay();
    }
}
