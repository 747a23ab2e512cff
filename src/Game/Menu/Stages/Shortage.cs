using Krelo.Profile;
using Krelo.Ui;

namespace Krelo.Menu;

/// <summary>What a way into a match costs, and what happens when there is too little.</summary>
static class Shortage
{
    public static bool Has(TypeResourcesValue coin, int cost) => ResourcesUtil.Instance.CheckResource(TypeResources.Resources, (int)coin, cost);

    /// <summary>Who has too little is offered what he lacks.</summary>
    public static bool Of(TypeResourcesValue coin, int cost)
    {
        if (Has(coin, cost)) return false;
        if (coin != TypeResourcesValue.Stamina) SoundManager.Instance.PlayAudioSE(TypeSoundSE.Deined);
        Offer(coin, cost);
        return true;
    }

    public static void Offer(TypeResourcesValue coin, int cost) => PopupManager.Instance.OfferMissing(coin, cost);
}
