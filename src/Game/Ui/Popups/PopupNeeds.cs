using Krelo.Engine;

namespace Krelo.Ui;

/// <summary>A pack of a currency in the shop.</summary>
/// <param name="Value">The amount that it contains.</param>
public sealed record ShopPack(long Value, ShopOffer Offer);

/// <summary>The main stats of a hero.</summary>
public readonly record struct HeroStrength(int Attack, int Defence, int Health);

/// <summary>Functions of higher folders that the shared popups need: wallet, shop, hero and videos. Boot replaces this service with the real implementation;
/// the defaults do nothing.</summary>
public class PopupNeeds
{
    public static PopupNeeds Instance => Stage.Current.Service<PopupNeeds>();

    // ---- wallet

    public virtual long Owned(TypeResources kind, int id) => 0;
    /// <summary>Removes an amount. Returns false if the balance is too low.</summary>
    public virtual bool Spend(TypeResources kind, int id, long amount) => false;

    // ---- the shop

    /// <summary>The packs of a currency, smallest first.</summary>
    public virtual IReadOnlyList<ShopPack> Packs(TypeTabShop tab) => [];
    public virtual void Buy(TypeTabShop tab, int pack) { }
    /// <summary>Whether the next pack of this tab is doubled, because it is the first purchase there.</summary>
    public virtual bool IsNextPackDoubled(TypeTabShop tab) => false;
    /// <summary>Reports that the shop was suggested because of a missing resource.</summary>
    public virtual void ShopSuggested(TypeTabShop tab) { }
    /// <summary>Whether earlier purchases are being restored, which needs no messages.</summary>
    public virtual bool IsRestoring => false;

    // ---- the hero

    /// <summary>Dresses a figure as the current hero, with costume and gear.</summary>
    public virtual void Dress(Figure figure) => figure.Name = "hero0";
    /// <param name="more">Additional share of all stats, for one fight.</param>
    public virtual HeroStrength StrengthNow(float more = 0) => default;
    /// <summary>Stats with the current skills and equipment, but at another level.</summary>
    public virtual HeroStrength StrengthAt(int level, float more = 0) => default;

    // ---- videos, sharing, the tutorial, the main menu

    public virtual void ShowVideo(Action<Services.AdResult> ended) => ended(Services.AdResult.Failed);
    /// <summary>Shares a picture and reports whether that succeeded.</summary>
    public virtual void Share(string picture, Action<bool> done) => done(false);
    /// <summary>Souls for sharing the next picture; 0 if today's reward was claimed.</summary>
    public virtual int ShareReward => 0;
    public virtual bool IsTutorialPlaying => false;
    /// <summary>Whether a tutorial is playing or about to start.</summary>
    public virtual bool IsTutorialWanted => false;
    /// <summary>Whether the main menu has to introduce a new feature before the next match.</summary>
    public virtual bool HasNewFeature => false;
    public virtual void GoBackInTutorial() { }
    /// <summary>Covers the main menu until the next scene is loaded.</summary>
    public virtual void CoverMenu() { }
}
