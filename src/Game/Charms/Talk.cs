using Krelo.Profile;
using Krelo.Ui;

namespace Krelo.Charms;

/// <summary>What these windows ask and say.</summary>
static class Talk
{
    const float Rest = 0.3f;

    public static void Say(string text) => PopupManager.Instance.OpenNotification(text);
    public static void Ask(string text, Action yes) => PopupManager.Instance.OpenNotification(text, yes, true);

    /// <summary>What a sale has brought, when the window it came from has settled.</summary>
    public static void Paid(int amount)
    {
        string text = $"{Props.Text("notification_got")} {UtilityGame.ConvertKMT(amount)} {Selling.Symbol}";
        GameManager.Instance.DelayTimeCallback(() => Say(text), Rest);
    }

    /// <summary>Too little of a currency: the way to more of it.</summary>
    public static void Lacks(Data.Item price) => PopupManager.Instance.OfferMissing((TypeResourcesValue)price.id, price.value);

    /// <summary>There is no room in the bag for a kind of things.</summary>
    public static void Full(TypeResources kind) => GameManager.Instance.PostEvent(EventID.ShowFullSlotPopup, new Data.FullSlotOutbound(null, kind));
}
