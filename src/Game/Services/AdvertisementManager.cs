using System.Collections;
using Krelo.Engine;

namespace Krelo.Services;

/// <summary>Places in the game that offer a rewarded video.</summary>
public enum AdsPlacement { ADS_MAIN, ADS_ENDGAME, ADS_POWERUP, ADS_REVIVE }

/// <summary>Ids of the game's ad units at an ad network.</summary>
public sealed record AdmobConfig(string id_banner, string id_instersitial, string id_video)
{
    public AdmobConfig() : this("", "", "") { }
}

/// <summary>Access to the ad networks. The first one has a single ad unit for all placements, the second one has a unit for each.</summary>
public class AdvertisementManager : SingletonMonoDontDestroy<AdvertisementManager>
{
    const float ResultDelay = 0.2f;

    public static readonly string[] ADS_PLACE = ["rewardedVideo", "ads_endgame", "ads_power_up", "ads_revive"];

    public IAdNetwork FirstNetwork { get; set; } = null!;
    public IAdNetwork SecondNetwork { get; set; } = null!;

    public bool TestMode { get; set; }
    /// <summary>Whether an interstitial ad is loaded. Desktop versions never load one.</summary>
    public bool IsLoadedInterstitial { get; set; }
    public bool IsReadyVideo => FirstNetwork.IsReady;
    public bool IsReadyVideoSecondNetwork => SecondNetwork.IsReady;

    Action<AdResult>? ended;

    protected override void OnCreate()
    {
        className = nameof(AdvertisementManager);
        FirstNetwork = SecondNetwork = Stage.Service<HouseAds>();
    }

    public void Init()
    {
        InitInterstitial();
        InitVideoReward();
    }

    public void InitInterstitial() => IsLoadedInterstitial = false;

    public void RequestInterstitial()
    {
        if (!IsLoadedInterstitial) InitInterstitial();
    }

    public void ShowInterstitial() => InitInterstitial();

    public void InitVideoReward() => RequestVideo();

    public void RequestVideo()
    {
        if (!IsReadyVideo) FirstNetwork.Request(AdsManager.Instance.AdmobConfig().id_video);
    }

    /// <summary>Shows a video of the first network, if one is ready.</summary>
    public void ShowVideo(Action<AdResult> ended)
    {
        this.ended = ended;
        if (IsReadyVideo) FirstNetwork.Show(AdsManager.Instance.AdmobConfig().id_video, end => OnRewardVideo(end == AdResult.Finished));
        else InitVideoReward();
    }

    /// <summary>Shows the second network's video for a placement, if one is ready.</summary>
    public void ShowVideoSecondNetwork(AdsPlacement placement, Action<AdResult> ended)
    {
        if (IsReadyVideoSecondNetwork) SecondNetwork.Show(ADS_PLACE[(int)placement], ended);
    }

    public void OnRewardVideo(bool isreward) => Run(OnWaitingReward(isreward));

    /// <summary>Reports the result of the first network, which only tells whether the reward was earned.</summary>
    IEnumerator OnWaitingReward(bool isReward)
    {
        yield return Wait.FrameEnd;
        yield return Wait.RealSeconds(ResultDelay);
        ended?.Invoke(isReward ? AdResult.Finished : AdResult.Failed);
        yield return Wait.FrameEnd;
        RequestVideo();
    }
}

public sealed class AdvertisementService : AdvertisementManager;
