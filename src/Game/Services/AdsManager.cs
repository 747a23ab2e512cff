using System.Collections;
using Krelo.Engine;
using Krelo.Profile;

namespace Krelo.Services;

/// <summary>Films for presents, as the game asks for them. Each asking ends in one of its callbacks at most.</summary>
public sealed class AdsManager : SingletonMonoDontDestroy<AdsManager>
{
    const float RestBetweenRequests = 30;

    Action? finishAds, failedAds, skipAds, earned;
    double timeRequest = -1;

    public bool testMode;
    public AdmobConfig Android_ID = new(), IOS_ID = new(), Test_ID = new();

    static AdvertisementManager Houses => AdvertisementManager.Instance;
    static GameManager Hub => GameManager.Instance;

    protected override void OnCreate()
    {
        className = nameof(AdsManager);
        Stage.Service<PainterFilms>().Completed += () => earned?.Invoke();
    }

    protected override void OnStart() => Houses.TestMode = testMode;

    public AdmobConfig AdmobConfig() => testMode ? Test_ID : Android_ID;

    public void Init()
    {
        if (!Hub.removeAds) RequestInterstitial();
        RequestVideo();
    }

    public void RequestInterstitial() => Houses.RequestInterstitial();

    /// <summary>Asks for a film, but not again and again.</summary>
    public void RequestVideo()
    {
        double now = Stage.Clock.RealNow;
        if (HaveAds() || timeRequest >= 0 && now - timeRequest <= RestBetweenRequests) return;
        timeRequest = now;
        Houses.RequestVideo();
    }

    public bool HaveAds() => HaveAdsAdmob() || HaveAdsSecondNetwork();
    public bool HaveAdsAdmob() => Hub.isTest || Houses.IsReadyVideo;
    public bool HaveAdsSecondNetwork() => Hub.isTest || Houses.IsReadyVideoSecondNetwork;

    /// <summary>Shows a film that nobody asked for. False if there is none, or if the player has paid to see none.</summary>
    public bool ShowAdmod()
    {
        if (Hub.removeAds || Hub.isBuyVersion || !Houses.IsLoadedInterstitial) return false;
        Houses.ShowInterstitial();
        return true;
    }

    /// <summary>Shows a film for a present.</summary>
    /// <param name="earned">Pays before the film has gone, where somebody can tell that it was seen. The rest has time until then.</param>
    public void ShowAds(AdsPlacement placement, bool isSecondNetworkPriority, Action? finishVideo, Action? failedVideo, Action? skippedVideo,
        Action? earned = null)
    {
        this.earned = earned;
        Action finished = () =>
        {
            finishVideo?.Invoke();
            GameCounter.Instance.AddWatchAdsCount(1);
        };
        Action failed = () =>
        {
            failedVideo?.Invoke();
            ProfileNeeds.Instance.OpenNotification(UtilityGame.NotificationDontHaveAds);
        };
        if (Hub.isTest)
        {
            finished();
            return;
        }
        if (Hub.IsClaimGiftWithoutVideo && Hub.dataAccount.rewardAdsMain.isEnableVipSkip)
        {
            (finishAds, failedAds, skipAds) = (finished, finished, finished);
            if (!HaveAdsAdmob())
            {
                AdCallBackSuccessHandle();
                return;
            }
        }
        else
        {
            (finishAds, failedAds, skipAds) = (finished, failed, skippedVideo);
            if (isSecondNetworkPriority && HaveAdsSecondNetwork())
            {
                Houses.ShowVideoSecondNetwork(placement, AdCallBackSuccessHandle, () =>
                {
                    if (HaveAdsAdmob()) ShowFirst();
                    else failed();
                }, AdSkipCallBackHandle);
                return;
            }
        }
        if (HaveAdsAdmob()) ShowFirst();
        else if (HaveAdsSecondNetwork()) Houses.ShowVideoSecondNetwork(placement, AdCallBackSuccessHandle, AdFailedCallBackHandle, AdSkipCallBackHandle);
    }

    [Offered] public void ShowAdsAdmovOnly(Action? finishVideo, Action? failedVideo, Action? skippedVideo)
    {
        (finishAds, failedAds, skipAds) = (finishVideo, failedVideo, skippedVideo);
        ShowFirst();
    }

    void ShowFirst() => Houses.ShowVideo(AdCallBackSuccessHandle, AdFailedCallBackHandle, AdSkipCallBackHandle);

    public void ClearAction() => finishAds = failedAds = skipAds = null;

    public void AdCallBackSuccessHandle() => Run(End(() => finishAds));
    public void AdFailedCallBackHandle() => Run(End(() => failedAds));
    public void AdSkipCallBackHandle() => Run(End(() => skipAds));

    /// <summary>One frame later, and only the first of several ends counts.</summary>
    IEnumerator End(Func<Action?> callback)
    {
        yield return null;
        var action = callback();
        ClearAction();                                     // it may ask for the next film
        action?.Invoke();
    }
}
