using Krelo.Profile;
using Krelo.Ui;

namespace Krelo.Menu;

/// <summary>Checks whether the player can pay a price, and offers what he lacks.</summary>
static class Shortage
{
    public static bool CanPay(TypeResourcesValue coin, int cost) => ResourcesUtil.Instance.CheckResource(TypeResources.Resources, (int)coin, cost);

    /// <summary>Returns true if the player can't pay the price. Then he is offered what he lacks.</summary>
    public static bool OfferIfMissing(TypeResourcesValue coin, int cost)
    {
        if (CanPay(coin, cost)) return false;
        if (coin != TypeResourcesValue.Stamina) SoundManager.Instance.PlayAudioSE(TypeSoundSE.Deined);
        Offer(coin, cost);
        return true;
    }

    public static void Offer(TypeResourcesValue coin, int cost) => PopupManager.Instance.OfferMissing(coin, cost);
}
