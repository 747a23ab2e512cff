using System.Collections;
using Krelo.Engine;

namespace Krelo.Services;

/// <summary>Where in the game a film is offered.</summary>
public enum AdsPlacement { ADS_MAIN, ADS_ENDGAME, ADS_POWERUP, ADS_REVIVE }

/// <summary>By which names a house knows our films.</summary>
public sealed record AdmobConfig(string id_banner, string id_instersitial, string id_video)
{
    public AdmobConfig() : this("", "", "") { }
}

/// <summary>Speaks to the houses that show films. The first knows films for all places; the second has one for each place.</summary>
public class AdvertisementManager : SingletonMonoDontDestroy<AdvertisementManager>
{
    const float RestAfterFilm = 0.2f;

    public static readonly string[] ADS_PLACE = ["rewardedVideo", "ads_endgame", "ads_power_up", "ads_revive"];

    public IFilmHouse FirstNetwork { get; set; } = null!;
    public IFilmHouse SecondNetwork { get; set; } = null!;

    public bool TestMode { get; set; }
    /// <summary>Films that nobody asked for. There are none on this machine.</summary>
    public bool IsLoadedInterstitial { get; set; }
    public bool IsReadyVideo => FirstNetwork.IsReady;
    public bool IsReadyVideoSecondNetwork => SecondNetwork.IsReady;

    Action<FilmEnd>? ended;

    protected override void OnCreate()
    {
        className = nameof(AdvertisementManager);
        FirstNetwork = SecondNetwork = Stage.Service<PainterFilms>();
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

    /// <summary>Shows a film of the first house, if there is one.</summary>
    public void ShowVideo(Action<FilmEnd> ended)
    {
        this.ended = ended;
        if (IsReadyVideo) FirstNetwork.Show(AdsManager.Instance.AdmobConfig().id_video, end => OnRewardVideo(end == FilmEnd.Finished));
        else InitVideoReward();
    }

    /// <summary>Shows the film that the second house has for a place, if there is one.</summary>
    public void ShowVideoSecondNetwork(AdsPlacement placement, Action<FilmEnd> ended)
    {
        if (IsReadyVideoSecondNetwork) SecondNetwork.Show(ADS_PLACE[(int)placement], ended);
    }

    public void OnRewardVideo(bool isreward) => Run(OnWaitingReward(isreward));

    /// <summary>The first house only says whether there is a present.</summary>
    IEnumerator OnWaitingReward(bool isReward)
    {
        yield return Wait.FrameEnd;
        yield return Wait.RealSeconds(RestAfterFilm);
        ended?.Invoke(isReward ? FilmEnd.Finished : FilmEnd.Failed);
        yield return Wait.FrameEnd;
        RequestVideo();
    }
}

public sealed class AdvertisementService : AdvertisementManager;
