using Krelo.Engine;
using Krelo.Services;
using Krelo.Ui;

namespace Krelo.Shop;

/// <summary>Whoever goes into a long fight hungry is offered three dumplings for a film. Once it was seen they wait for him, however the game ends.</summary>
public static class FreeDumplings
{
    const string KeyWaiting = "FreeDumplings";

    static Settings Settings => Stage.Current.Service<Settings>();

    /// <param name="eaten">Which dumplings he has chosen by himself.</param>
    /// <param name="play">Begins the match; true if he has seen the film.</param>
    public static void Offer(IEnumerable<bool> eaten, Action<bool> play)
    {
        if (eaten.Contains(true)) play(false);
        else if (Settings.Has(KeyWaiting)) play(true);
        else if (!AdsManager.Instance.HaveAds()) play(false);
        else
            PopupManager.Instance.OpenPoweUpVideo(() => play(false), null, end =>
            {
                if (end == FilmEnd.Finished) play(true);
            });
    }

    /// <summary>The film was seen.</summary>
    public static void Earn() => Settings.SetInt(KeyWaiting, 1);

    /// <summary>A match has begun with them.</summary>
    public static void Eat() => Settings.Remove(KeyWaiting);
}
