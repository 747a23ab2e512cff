using System.Collections;
using Krelo.Engine;
using Krelo.Profile;

namespace Krelo.Services;

/// <summary>Shows ads for the game. Each request has at most one result.</summary>
public sealed class AdsManager : SingletonMonoDontDestroy<AdsManager>
{
    const float RequestInterval = 30;

    Action<AdResult>? pending;
    Action? earned;
    double timeRequest = -1;

    public bool testMode;
    public AdmobConfig Android_ID = new(), IOS_ID = new(), Test_ID = new();

    static AdvertisementManager Networks => AdvertisementManager.Instance;
    static GameManager Hub => GameManager.Instance;

    protected override void OnCreate()
    {
        className = nameof(AdsManager);
        Stage.Service<HouseAds>().Completed += () => earned?.Invoke();
    }

    protected override void OnStart() => Networks.TestMode = testMode;

    public AdmobConfig AdmobConfig() => testMode ? Test_ID : Android_ID;

    public void Init()
    {
        if (!Hub.removeAds) RequestInterstitial();
        RequestVideo();
    }

    public void RequestInterstitial() => Networks.RequestInterstitial();

    /// <summary>Requests a rewarded video, at most once every 30 seconds.</summary>
    public void RequestVideo()
    {
        double now = Stage.Clock.RealNow;
        if (HaveAds() || timeRequest >= 0 && now - timeRequest <= RequestInterval) return;
        timeRequest = now;
        Networks.RequestVideo();
    }

    public bool HaveAds() => HaveAdsAdmob() || HaveAdsSecondNetwork();
    public bool HaveAdsAdmob() => Hub.isTest || Networks.IsReadyVideo;
    public bool HaveAdsSecondNetwork() => Hub.isTest || Networks.IsReadyVideoSecondNetwork;

    /// <summary>Shows an interstitial ad. Returns false if none is loaded or the player has removed ads.</summary>
    public bool ShowAdmod()
    {
        if (Hub.removeAds || Hub.isBuyVersion || !Networks.IsLoadedInterstitial) return false;
        Networks.ShowInterstitial();
        return true;
    }

    /// <summary>Shows a rewarded video. Members with the corresponding benefit get the reward even if it fails or is skipped.</summary>
    /// <param name="earned">Called when the video has been watched completely, before it is closed. Not all networks report this.</param>
    public void ShowAds(AdsPlacement placement, bool isSecondNetworkPriority, Action<AdResult> ended, Action? earned = null)
    {
        this.earned = earned;
        if (Hub.isTest)
        {
            Complete(AdResult.Finished);
            return;
        }
        bool isRewardGuaranteed = Hub.IsClaimGiftWithoutVideo && Hub.dataAccount.rewardAdsMain.isEnableVipSkip;
        pending = end => Complete(isRewardGuaranteed ? AdResult.Finished : end);
        if (isRewardGuaranteed && !HaveAdsAdmob()) ReportResult(AdResult.Finished);
        else if (!isRewardGuaranteed && isSecondNetworkPriority && HaveAdsSecondNetwork())
            Networks.ShowVideoSecondNetwork(placement, end =>
            {
                if (end == AdResult.Failed && HaveAdsAdmob()) ShowOnFirstNetwork();
                else ReportResult(end);
            });
        else if (HaveAdsAdmob()) ShowOnFirstNetwork();
        else if (HaveAdsSecondNetwork()) Networks.ShowVideoSecondNetwork(placement, ReportResult);

        void Complete(AdResult end)
        {
            ended(end);
            if (end == AdResult.Finished) GameCounter.Instance.AddWatchAdsCount(1);
            if (end == AdResult.Failed) ProfileNeeds.Instance.OpenNotification(UtilityGame.NotificationDontHaveAds);
        }
    }

    [PublicApi] public void ShowAdsAdmovOnly(Action<AdResult> ended)
    {
        pending = ended;
        earned = null;
        ShowOnFirstNetwork();
    }

    void ShowOnFirstNetwork() => Networks.ShowVideo(ReportResult);

    public void ClearAction() => pending = null;

    void ReportResult(AdResult end) => Run(End(end));

    /// <summary>Reports the result one frame later. Only the first of several results counts.</summary>
    IEnumerator End(AdResult end)
    {
        yield return null;
        var tell = pending;
        ClearAction();                                     // the callback may request the next video
        tell?.Invoke(end);
    }
}
