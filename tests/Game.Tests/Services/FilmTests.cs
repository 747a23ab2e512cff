/*
 * Checks what a player receives when a film ends, is skipped or fails, and when films are offered
 * at all. Two House fakes stand in as networks: each counts its requests and keeps the callback
 * passed to Show, so the test decides when and how a film ends. Outcomes are collected in done,
 * usually after Pass has let time go by. The final two tests use PainterFilms, which runs inside
 * the stage and reacts to input and scene changes.
 */
using Krelo.Engine;
using Krelo.Services;

namespace Krelo.Tests.Services;

public class FilmTests : ProfileTest
{
    /// <summary>An ad network whose videos end when the test calls <see cref="End"/>.</summary>
    sealed class House : IFilmHouse
    {
        public int Asked;
        /// <summary>
        /// Holds the callback of the latest Show. Invoking it before any film was shown throws,
        /// which fails the test.
        /// </summary>
        public Action<FilmEnd>? End;
        public bool IsReady { get; set; }
        public void Request(string id) => Asked++;
        public void Show(string id, Action<FilmEnd> ended) => End = ended;
    }

    readonly House first = new(), second = new();
    readonly List<string> done = [];

    public FilmTests()
    {
        ServiceParts.Register(stage);
        Play();
        (AdvertisementManager.Instance.FirstNetwork, AdvertisementManager.Instance.SecondNetwork) = (first, second);
    }

    static AdsManager Films => AdsManager.Instance;

    /// <summary>
    /// By default the second network is preferred, but tests that make only the first one ready
    /// still get their film from there.
    /// </summary>
    void Ask(bool secondFirst = true) =>
        Films.ShowAds(AdsPlacement.ADS_MAIN, secondFirst, end => done.Add(end.ToString()));

    [Theory]
    [InlineData(FilmEnd.Finished)]
    [InlineData(FilmEnd.Skipped)]
    [InlineData(FilmEnd.Failed)]
    public void A_film_ends_in_one_way(FilmEnd end)
    {
        second.IsReady = true;
        Ask();
        second.End!(end);
        Pass(0.5f);
        Assert.Equal([end.ToString()], done);
        // A failure leads to one message for the player. The daily counter rises only for a film
        // watched to the end.
        Assert.Equal(end == FilmEnd.Failed ? 1 : 0, around.Said.Count);
        Assert.Equal(end == FilmEnd.Finished ? 1 : 0, Counter.dailyCounterData.WatchAdsCount);
    }

    [Theory]
    [InlineData(FilmEnd.Finished, "Finished")]
    [InlineData(FilmEnd.Skipped, "Failed")]
    public void The_first_house_gives_the_present_before_it_closes(FilmEnd end, string told)
    {
        first.IsReady = true;
        Ask();
        // The outcome has to reach the caller although scaled time is stopped.
        Time.Scale = 0;                                     // as while the result of a match is shown
        first.End!(end);
        Pass(1);
        Assert.Equal([told], done);
    }

    [Fact]
    public void When_the_second_house_fails_the_first_helps_out()
    {
        first.IsReady = second.IsReady = true;
        Ask();
        // The callback must not hear of this failure, as done holds only the later success of the
        // first network.
        second.End!(FilmEnd.Failed);
        first.End!(FilmEnd.Finished);
        Pass(1);
        Assert.Equal(["Finished"], done);
    }

    [Fact]
    public void Patrons_get_the_present_without_a_film()
    {
        Hub.IsClaimGiftWithoutVideo = Hub.dataAccount.rewardAdsMain.isEnableVipSkip = true;
        Ask();
        // Nothing is reported during the call; the present follows within a tenth of a second, and
        // neither network is ready in this test.
        Assert.Empty(done);
        Pass(0.1f);
        Assert.Equal(["Finished"], done);
    }

    /// <summary>
    /// Either kind of purchase is enough to suppress the interstitial, even though one is loaded.
    /// </summary>
    [Theory, InlineData(false, false, true), InlineData(true, false, false), InlineData(false, true, false)]
    public void Whoever_has_paid_sees_no_film_that_he_has_not_asked_for(bool hasPaid, bool isBoughtGame, bool isShown)
    {
        AdvertisementManager.Instance.IsLoadedInterstitial = true;
        (Hub.removeAds, Hub.isBuyVersion) = (hasPaid, isBoughtGame);
        Assert.Equal(isShown, Films.ShowAdmod());
    }

    [Fact]
    public void A_house_is_not_asked_again_and_again()
    {
        Films.RequestVideo();
        Pass(10);
        Films.RequestVideo();
        Assert.Equal(1, first.Asked);
        // 31 seconds have now passed since the only request. Readiness is tested first, to show
        // that a network with a film in stock is left alone; without one, the second request goes
        // out at once.
        Pass(21);
        first.IsReady = true;
        Films.RequestVideo();
        Assert.Equal(1, first.Asked);
        first.IsReady = false;
        Films.RequestVideo();
        Assert.Equal(2, first.Asked);
    }

    [Fact]
    public void Whoever_thanks_a_moment_too_soon_loses_nothing()
    {
        stage.Service<PainterFilms>().Show("", end => done.Add(end.ToString()));
        Pass(11.5f);
        var (view, input) = (stage.Find<PainterFilmView>()!, stage.Service<Input>());
        // Too early at 11.5 seconds, so neither the click nor Enter may close the film. At 12.5
        // seconds the click counts and gives the one expected result.
        input.ClickOn(view.Thanks);
        input.Tap(Key.Enter);
        Pass(1);
        input.ClickOn(view.Thanks);
        Pass(0.2f);
        Assert.Equal(["Finished"], done);
    }

    [Fact]
    public void The_painters_film_pays_whoever_stays()
    {
        var house = stage.Service<PainterFilms>();
        // Each of the three films ends differently: Escape after one second skips it, Enter after
        // 13 seconds finishes it, and loading another scene makes it fail. The order of the
        // entries in done depends on this sequence.
        house.Show("", end => done.Add(end.ToString()));
        Pass(1);
        Assert.False(house.IsReady);
        stage.Service<Input>().Tap(Key.Escape);
        Pass(0.1f);
        house.Show("", end => done.Add(end.ToString()));
        Pass(13);
        stage.Service<Input>().Tap(Key.Enter);
        Pass(0.1f);
        house.Show("", end => done.Add(end.ToString()));
        stage.Scenes.Load("scene");
        Pass(0.1f);
        Assert.Equal(["Skipped", "Finished", "Failed"], done);
        Assert.True(house.IsReady);
    }
}
