using Krelo.Modes;
using Krelo.Services;
using Krelo.Ui;

namespace Krelo.Shop;

/// <summary>Whoever goes into a long fight hungry is offered three dumplings for a film.</summary>
public static class FreeDumplings
{
    /// <param name="eaten">Which dumplings he has chosen by himself.</param>
    /// <param name="play">Begins the match, with them or without.</param>
    public static void Offer(IEnumerable<bool> eaten, Action play)
    {
        var match = DataSceneManager.Instance;
        if (eaten.Contains(true) || match.isPowerUpVideo || !AdsManager.Instance.HaveAds())
        {
            play();
            return;
        }
        PopupManager.Instance.OpenPoweUpVideo(play, null, () =>
        {
            match.isPowerUpVideo = true;
            play();
        }, null);
    }
}
