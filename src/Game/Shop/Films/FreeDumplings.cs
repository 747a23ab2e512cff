using Krelo.Services;
using Krelo.Ui;

namespace Krelo.Shop;

/// <summary>Whoever goes into a long fight hungry is offered three dumplings for a film.</summary>
public static class FreeDumplings
{
    /// <param name="eaten">Which dumplings he has chosen by himself.</param>
    /// <param name="play">Begins the match; true if he has seen the film.</param>
    public static void Offer(IEnumerable<bool> eaten, Action<bool> play)
    {
        if (eaten.Contains(true) || !AdsManager.Instance.HaveAds()) play(false);
        else PopupManager.Instance.OpenPoweUpVideo(() => play(false), null, () => play(true), null);
    }
}
