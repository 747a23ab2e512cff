using Krelo.Engine;
using Krelo.Services;
using Krelo.Ui;

namespace Krelo.Shop;

/// <summary>Offers three free power-ups for a rewarded video, if the player starts a long match without any. Once earned, they are kept until a match uses
/// them.</summary>
public static class FreePowerUps
{
    const string KeyWaiting = "FreeDumplings";

    static Settings Settings => Stage.Current.Service<Settings>();

    /// <param name="eaten">For each power-up, whether the player has selected it.</param>
    /// <param name="play">Starts the match. Receives whether the free power-ups are used.</param>
    public static void Offer(IEnumerable<bool> eaten, Action<bool> play)
    {
        if (eaten.Contains(true)) play(false);
        else if (Settings.Has(KeyWaiting)) play(true);
        else if (!AdsManager.Instance.HaveAds()) play(false);
        else
            PopupManager.Instance.OpenPoweUpVideo(() => play(false), actionClose: null, end =>
            {
                if (end == AdResult.Finished) play(true);
            });
    }

    /// <summary>Stores the claim to the power-ups after the video has been watched.</summary>
    public static void Earn() => Settings.SetInt(KeyWaiting, 1);

    /// <summary>Removes the claim after a match has started with the power-ups.</summary>
    public static void Consume() => Settings.Remove(KeyWaiting);
}
