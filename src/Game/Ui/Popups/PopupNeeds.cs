using Krelo.Engine;

namespace Krelo.Ui;

/// <summary>A pack of a currency that the shop sells.</summary>
/// <param name="Value">How much is in it.</param>
public sealed record ShopPack(long Value, Ware Ware);

/// <summary>How strong a hero is.</summary>
public readonly record struct HeroStrength(int Attack, int Defence, int Health);

/// <summary>What the shared popups ask of the folders above: the purse, the shop, the hero, films. Those put real answers in place of these,
/// which are those of an empty house.</summary>
public class PopupNeeds
{
    public static PopupNeeds Instance => Stage.Current.Service<PopupNeeds>();

    // ---- the purse

    public virtual long Owned(TypeResources kind, int id) => 0;
    /// <summary>Takes an amount, if there is so much.</summary>
    public virtual bool Spend(TypeResources kind, int id, long amount) => false;

    // ---- the shop

    /// <summary>The packs of one currency, from small to large.</summary>
    public virtual IReadOnlyList<ShopPack> Packs(TypeTabShop tab) => [];
    public virtual void Buy(TypeTabShop tab, int pack) { }
    /// <summary>Whoever buys there for the first time gets twice as much.</summary>
    public virtual bool CountsTwice(TypeTabShop tab) => false;
    /// <summary>The shop was offered because something was missing.</summary>
    public virtual void ShopSuggested(TypeTabShop tab) { }
    /// <summary>Earlier purchases are being restored: nothing needs to be said.</summary>
    public virtual bool IsRestoring => false;

    // ---- the hero

    /// <summary>Makes a figure the hero now playing, in what he wears.</summary>
    public virtual void Dress(Figure figure) => figure.Name = "hero0";
    /// <param name="more">A share that comes to it for one fight.</param>
    public virtual HeroStrength StrengthNow(float more = 0) => default;
    /// <summary>With all that he has learnt and wears, at another level.</summary>
    public virtual HeroStrength StrengthAt(int level, float more = 0) => default;

    // ---- films, sharing, the tutorial, the main menu

    public virtual void ShowFilm(Action<Services.FilmEnd> ended) => ended(Services.FilmEnd.Failed);
    /// <summary>Shows a picture to friends. The answer tells whether it got out.</summary>
    public virtual void Share(string picture, Action<bool> done) => done(false);
    /// <summary>Cinnabar for the next picture that is shared; 0 when today's was paid.</summary>
    public virtual int ShareReward => 0;
    public virtual bool IsTutorialPlaying => false;
    /// <summary>One is given, or about to be.</summary>
    public virtual bool IsTutorialWanted => false;
    /// <summary>The street has something to show before the next fight: the way there leads through it.</summary>
    public virtual bool HasNewTrick => false;
    public virtual void SkipTutorial() { }
    /// <summary>Covers the main menu until the next scene is there.</summary>
    public virtual void CoverMenu() { }
}
