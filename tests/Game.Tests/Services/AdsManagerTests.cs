/*
 * Tests how video ads are requested, shown and rewarded, using two fake networks in place of the
 * real ones. A test sets which network is ready, calls Ask, ends the video through the End
 * callback that the fake has stored, and lets simulated time run before it reads the results in
 * done. The last two tests play the game's own house ads instead, and drive them with clicks, keys
 * and a scene change.
 */
using Krelo.Engine;
using Krelo.Services;

namespace Krelo.Tests.Services;

public class AdsManagerTests : ProfileTest
{
    /// <summary>An ad network whose videos end when the test calls <see cref="End"/>.</summary>
    sealed class FakeAdNetwork : IAdNetwork
    {
        public int Asked;
        /// <summary>
        /// Null until Show is called, so a test that invokes it also proves that this network was
        /// really chosen.
        /// </summary>
        public Action<AdResult>? End;
        public bool IsReady { get; set; }
        public void Request(string id) => Asked++;
        public void Show(string id, Action<AdResult> ended) => End = ended;
    }

    readonly FakeAdNetwork first = new(), second = new();
    readonly List<string> done = [];

    public AdsManagerTests()
    {
        ServiceParts.Register(stage);
        Play();
        (AdvertisementManager.Instance.FirstNetwork, AdvertisementManager.Instance.SecondNetwork) = (first, second);
    }

    static AdsManager Ads => AdsManager.Instance;

    void Ask(bool secondFirst = true) =>
        Ads.ShowAds(AdsPlacement.ADS_MAIN, secondFirst, end => done.Add(end.ToString()));

    [Theory]
    [InlineData(AdResult.Finished)]
    [InlineData(AdResult.Skipped)]
    [InlineData(AdResult.Failed)]
    public void Video_result_is_reported_and_only_finished_ones_are_counted(AdResult end)
    {
        second.IsReady = true;
        Ask();
        second.End!(end);
        RunFor(0.5f);
        Assert.Equal([end.ToString()], done);
        // Only a failed video gives the player a message; a skipped one is neither announced nor
        // counted.
        Assert.Equal(end == AdResult.Failed ? 1 : 0, profileNeeds.Said.Count);
        Assert.Equal(end == AdResult.Finished ? 1 : 0, Counter.dailyCounterData.WatchAdsCount);
    }

    [Theory]
    [InlineData(AdResult.Finished, "Finished")]
    [InlineData(AdResult.Skipped, "Failed")]
    public void First_network_reports_skipped_videos_as_failed(AdResult end, string told)
    {
        first.IsReady = true;
        Ask();
        // With scaled time standing still, the result must still arrive during the following
        // second.
        Time.Scale = 0;                                     // as while the result of a match is shown
        first.End!(end);
        RunFor(1);
        Assert.Equal([told], done);
    }

    [Fact]
    public void First_network_is_used_if_the_second_fails()
    {
        first.IsReady = second.IsReady = true;
        Ask();
        second.End!(AdResult.Failed);
        // This callback exists only if the failure of the second network has made the manager show
        // a video on the first.
        first.End!(AdResult.Finished);
        RunFor(1);
        Assert.Equal(["Finished"], done);
    }

    [Fact]
    public void Members_get_the_reward_without_a_video()
    {
        Hub.IsClaimGiftWithoutVideo = Hub.dataAccount.rewardAdsMain.isEnableVipSkip = true;
        Ask();
        // The reward does not arrive within the call itself but shortly afterwards, so callers
        // cannot rely on having it when ShowAds returns.
        Assert.Empty(done);
        RunFor(0.1f);
        Assert.Equal(["Finished"], done);
    }

    [Theory, InlineData(false, false, true), InlineData(true, false, false), InlineData(false, true, false)]
    public void Interstitial_ads_are_not_shown_to_paying_players(bool hasPaid, bool isBoughtGame, bool isShown)
    {
        AdvertisementManager.Instance.IsLoadedInterstitial = true;
        Hub.removeAds = hasPaid;
        Hub.isBuyVersion = isBoughtGame;
        Assert.Equal(isShown, Ads.ShowAdmod());
    }

    [Fact]
    public void Video_requests_have_a_cooldown()
    {
        Ads.RequestVideo();
        // The call at 10 seconds is ignored and the one at 31 seconds is not, so the cooldown ends
        // somewhere between. At 31 seconds a network that already has a video is not asked, and
        // that call does not start a new cooldown, because the next one gets through at the same
        // moment.
        RunFor(10);
        Ads.RequestVideo();
        Assert.Equal(1, first.Asked);
        RunFor(21);
        first.IsReady = true;
        Ads.RequestVideo();
        Assert.Equal(1, first.Asked);
        first.IsReady = false;
        Ads.RequestVideo();
        Assert.Equal(2, first.Asked);
    }

    [Fact]
    public void Early_click_on_the_thanks_button_does_not_skip_the_video()
    {
        stage.Service<HouseAds>().Show("", end => done.Add(end.ToString()));
        RunFor(11.5f);
        var view = stage.Find<HouseAdView>()!;
        var input = stage.Service<Input>();
        // At 11.5 seconds both the click and Enter must be ignored. One second later the same
        // click ends the video, and the single entry in done shows that the early input reported
        // nothing.
        input.ClickOn(view.Thanks);
        input.Tap(Key.Enter);
        RunFor(1);
        input.ClickOn(view.Thanks);
        RunFor(0.2f);
        Assert.Equal(["Finished"], done);
    }

    [Fact]
    public void Own_video_can_be_skipped_finished_or_fail_with_its_scene()
    {
        var house = stage.Service<HouseAds>();
        house.Show("", end => done.Add(end.ToString()));
        RunFor(1);
        // The house ads are not ready while a video is on screen, and are ready again at the end
        // of the test, even though the last video was cut off by a scene change.
        Assert.False(house.IsReady);
        stage.Service<Input>().Tap(Key.Escape);
        RunFor(0.1f);
        house.Show("", end => done.Add(end.ToString()));
        RunFor(13);
        stage.Service<Input>().Tap(Key.Enter);
        RunFor(0.1f);
        house.Show("", end => done.Add(end.ToString()));
        stage.Scenes.Load("scene");
        RunFor(0.1f);
        Assert.Equal(["Skipped", "Finished", "Failed"], done);
        Assert.True(house.IsReady);
    }
}
