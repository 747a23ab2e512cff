using Krelo.Profile;
using Krelo.Ui;

namespace Krelo.Charms;

/// <summary>Common messages and questions of the charm windows.</summary>
static class CharmMessages
{
    const float MessageDelay = 0.3f;

    public static void Say(string text) => PopupManager.Instance.OpenNotification(text);
    public static void Ask(string text, Action yes) => PopupManager.Instance.OpenNotification(text, yes, isYesNo: true);

    /// <summary>Shows the proceeds of a sale, after the previous popup has closed.</summary>
    public static void ReportSale(int amount)
    {
        string text = $"{CharmUi.Text("notification_got")} {UtilityGame.ConvertKMT(amount)} {Selling.Symbol}";
        GameManager.Instance.DelayTimeCallback(() => Say(text), MessageDelay);
    }

    /// <summary>Offers more of a currency that is missing for a price.</summary>
    public static void OfferMissing(Data.Item price) => PopupManager.Instance.OfferMissing((TypeResourcesValue)price.id, price.value);

    /// <summary>Tells that the inventory has no space for an item type.</summary>
    public static void ReportFullInventory(TypeResources kind) =>
        GameManager.Instance.PostEvent(EventID.ShowFullSlotPopup, new Data.FullSlotOutbound(callBackPlay: null, kind));
}
