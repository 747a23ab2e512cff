using Krelo.Data;
using Krelo.Engine;

namespace Krelo.Profile;

/// <summary>Heroes who can be bought now: their stage is won and the player has enough souls. Each has a notification dot until it was viewed.</summary>
public static class HeroOffers
{
    const string Seen = "HEROSEEN";

    public static bool HasNew => Enumerable.Range(0, UtilityGame.MAX_HERO).Any(IsNew);

    public static bool IsNew(int hero) =>
        ObjectDataManager.Instance.inAppPurchaseHero.purchaseHeroDatas.Find(offer => offer.HeroId == hero) is { Gem: > 0, isUnlocked: true } offer
        && !GameManager.Instance.dataPlayerCreated.CheckUnlockCharacter(hero)
        && ResourcesUtil.Instance.CheckResource(TypeResources.Resources, (int)TypeResourcesValue.Soul, offer.Gem)
        && !Stage.Current.Service<Settings>().Has(Seen + hero);

    public static void MarkViewed(int hero)
    {
        if (IsNew(hero)) Stage.Current.Service<Settings>().SetInt(Seen + hero, 1);
    }
}
