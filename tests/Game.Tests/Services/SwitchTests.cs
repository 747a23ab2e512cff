/*
 * Checks how switch texts become on/off states, dates and pack numbers, and how the player's
 * switches.json combines with the one of the game. The parsing tests hand a text and a fixed
 * moment to static methods and need no stage of their own. The others call Override first, which
 * writes the player's file and replaces the inherited stage, so whatever a test sets on the game's
 * objects has to follow that call. The date is then moved through
 * UtilityGame.currentTimeServerTimeZoneZero, which the switch properties consult whenever they are
 * read.
 */
using Krelo.Core;
using Krelo.Data;
using Krelo.Engine;
using Krelo.Events;
using Krelo.Profile;
using Krelo.Services;
using Krelo.Ui;

namespace Krelo.Tests.Services;

public class SwitchTests : ProfileTest
{
    /// <summary>
    /// xUnit creates a new instance of the class for each case, so no case sees the switches
    /// another one has written.
    /// </summary>
    readonly string dataFolder = Directory.CreateTempSubdirectory("switches").FullName;

    /// <summary>Starts a game whose player overrides these switches.</summary>
    RemoteConfigValue Override(params (string Key, string Value)[] switches)
    {
        // Written before Init is called below. A key given twice makes ToDictionary throw, and no
        // arguments at all give an empty set, which leaves the game's own switches in force.
        File.WriteAllText(Path.Combine(dataFolder, "switches.json"), Engine.Record.Write(switches.ToDictionary(s => s.Key, s => s.Value)));
        // The inherited stage is closed before the new one starts on this test's folder.
        stage.Dispose();
        stage = new(new() { Seed = 1, Data = dataFolder, Calendar = () => today });
        CoreParts.Register(stage);
        UiParts.Register(stage);
        DataTemplates.Register(stage.Templates);
        Krelo.Profile.ProfileParts.Register(stage);
        ServiceParts.Register(stage);
        RemoteConfig.Instance.Init();
        return RemoteConfigValue.Instance;
    }

    public override void Dispose()
    {
        // The folder goes last, after the base class has cleaned up; true deletes the files in it
        // as well.
        base.Dispose();
        Directory.Delete(dataFolder, true);
    }

    /// <summary>
    /// The moment tested is noon on 5 June 2019, and both limits are exclusive: a start at 120000
    /// is not yet active, an end at 120000 is already over, an end at 120001 still counts. The two
    /// columns differ only for a plain "true": a feature may lack times, an event may not. Upper
    /// case is accepted, while "yes", a start of "2019" and an empty text count as off.
    /// </summary>
    [Theory]
    [InlineData("true", false, true)]
    [InlineData("false~20190601000000~20190608000000", false, false)]
    [InlineData("TRUE~20190601000000", true, true)]
    [InlineData("true~20190605120000", false, false)]
    [InlineData("true~20190601000000~20190605120000", false, false)]
    [InlineData("true~20190601000000~20190605120001~3", true, true)]
    [InlineData("yes~20190601000000", false, false)]
    [InlineData("true~2019", false, false)]
    [InlineData("", false, false)]
    public void Switch_is_active_only_between_its_times(string text, bool eventIsOn, bool featureIsOn)
    {
        var noon = new DateTime(2019, 6, 5, 12, 0, 0);
        Assert.Equal((eventIsOn, featureIsOn),
            (RemoteConfigValue.TryGetStateEvent(text, noon), RemoteConfigValue.TryGetStateFeatureOnOffCanHaventTime(text, noon)));
    }

    /// <summary>
    /// A yearly run may cross New Year: 12-01~01-20 begins on 1 December 2026 and ends in January
    /// 2027, and one day earlier the run of 2025 is still the latest. 29 February becomes the 28th
    /// in 2027. 7/28 means seven days out of every 28: 5 January plus 28 days is 2 February, and 1
    /// March, 27 days later, still belongs to that run. Before the first start, the first run is
    /// given.
    /// </summary>
    [Theory]
    [InlineData("true~12-01~01-20", "2026-12-01", "20261201", "20270120")]
    [InlineData("true~12-01~01-20", "2026-11-30", "20251201", "20260120")]
    [InlineData("true~02-29~03-02~1", "2027-05-01", "20270228", "20270302")]
    [InlineData("true~20260105000000~7/28", "2026-01-04", "20260105", "20260112")]
    [InlineData("true~20260105000000~7/28", "2026-02-02", "20260202", "20260209")]
    [InlineData("true~20260105000000~7/28", "2026-03-01", "20260202", "20260209")]
    public void Recurring_event_gets_the_dates_of_its_latest_run(string text, string now, string from, string until) =>
        Assert.StartsWith($"true~{from}000000~{until}000000", RecurringEvents.ResolveDates(text, DateTime.Parse(now)));

    /// <summary>
    /// These texts come back as they are: no recurrence, switched off, a month 13, a run of 8 days
    /// in a period of 7, or a start that is no date.
    /// </summary>
    [Theory]
    [InlineData("true"), InlineData("true~20260101000000~20260201000000"), InlineData("false~12-01~"), InlineData("true~13-01~01-20"),
        InlineData("true~20260105000000~8/7"), InlineData("0~1~2"), InlineData("true~x~7/28")]
    public void Switches_without_recurrence_are_unchanged(string text) => Assert.Equal(text, RecurringEvents.ResolveDates(text, new(2026, 6, 1)));

    [Fact]
    public void At_least_two_events_are_active_on_every_day()
    {
        // No overrides, so the switches delivered with the game are tested.
        var values = Override();
        // Goes from 24 December 2026 to 31 December 2027 at noon, so the turn of the year and one
        // whole year are covered.
        for (var day = new DateTime(2026, 12, 24, 12, 0, 0); day.Year < 2028; day = day.AddDays(1))
        {
            UtilityGame.currentTimeServerTimeZoneZero = day;
            bool[] on = [values.EnableEventLadder, values.EnableEventSpin, values.EnableEventLogin, values.EnableEventStage, values.EnableEventViral,
                values.EnableEventContinuousSpend, values.EnableEventExchange];
            Assert.True(on.Count(e => e) >= 2, $"{day:d}");
            // Winter lasts through December and up to 19 January, autumn from 10 October to 3
            // November; on all other days both must be null.
            Assert.Equal((day.Month == 12 || day < new DateTime(day.Year, 1, 20), day >= new DateTime(day.Year, 10, 10) && day < new DateTime(day.Year, 11, 4)),
                (values.WinterEvent != null, values.AutumnEvent != null));
        }
    }

    [Fact]
    public void Every_limited_offer_is_enabled()
    {
        // Several offers can share one idPack, hence Distinct. Both sides are sorted, so only the
        // order is free: a missing or doubled pack still fails.
        var offers = Data.listLimitedOfferData.Select(offer => offer.idPack).Distinct();
        Assert.Equal(offers.Order(), Override().ListLimitedOfferPackAvailable.Order());
    }

    /// <summary>A switch that is missing in the file counts as "off" without an error.</summary>
    [Fact]
    public void Switch_file_has_all_switches()
    {
        var file = File.ReadAllText(Path.Combine(Folders.Content, "switches.json"));
        // Looks for each key in quotes directly followed by a colon, so a space before the colon
        // in the file would count as missing. A failure lists the missing keys.
        Assert.Equal([], typeof(RemoteConfigKey).GetProperties().Select(key => (string)key.GetValue(null)!).Where(key => !file.Contains($"\"{key}\":")));
    }

    [Fact]
    public void Switches_of_the_player_override_those_of_the_game()
    {
        var values = Override(("old_drop_rate", "true"), ("event_login_on", "true~20260601000000~20260701000000"), ("limited_offer", "2~5~x"));
        // The online gift is not among the overrides, so its value shows that the game's other
        // switches stay in force.
        Assert.True(values.EnableOldDropRateOld && values.EnableFeatureOnlineGift);
        Assert.False(values.EnableEventLogin);
        // One unreadable entry empties the list: not even 2 and 5 are left of "2~5~x".
        Assert.Empty(values.ListLimitedOfferPackAvailable);
        UtilityGame.currentTimeServerTimeZoneZero = new(2026, 6, 10);          // the server's time takes precedence over the local one
        Assert.True(values.EnableEventLogin);
        Assert.Equal("20260701000000", values.GetTimeStartEvent(LimitedEventTab.EventLogin, new()).timeEnd);
    }

    [Fact]
    public void Damaged_switch_file_is_ignored()
    {
        Override(("old_drop_rate", "true"));
        File.WriteAllText(Path.Combine(dataFolder, "switches.json"), "{ \"old_drop_rate\": ");
        // A fresh component reads the truncated file. It must still report data, and the answer
        // must be "false" instead of the "true" that the intact file gave.
        var config = new SceneObject("again").Add<RemoteConfigServices>();
        config.Init();
        Assert.Equal((true, "false"), (config.IsHasData, config.GetStringValue("old_drop_rate")));
    }

    /// <summary>
    /// The fourth part is the number of the pack. If it is missing or beyond the two rows set up
    /// below, the sale answers -1 and the exchange falls back to 0.
    /// </summary>
    [Theory]
    [InlineData("true~20190601000000~20190608000000~1", 1, 1)]
    [InlineData("true~20190601000000~20190608000000~9999", -1, 0)]
    [InlineData("true~20190601000000", -1, 0)]
    public void Switch_contains_the_number_of_the_pack(string text, int sale, int exchange)
    {
        var values = Override(("event_continuous_spend_on", text), ("event_exchange_on", text));
        ObjectDataManager.Instance.generalGameData.allDataEventExchange = [new(), new()];
        ObjectDataManager.Instance.generalGameData.allDataEventSale = [new(), new()];
        Assert.Equal((sale, exchange), (values.GetIdPackEventContinuousSpend(), values.GetIdPackEventExchange()));
    }

    /// <summary>
    /// Each entry is a lesson and its weight, so "1:100" can only draw lesson 1. Without a usable
    /// entry it is lesson 0.
    /// </summary>
    [Theory]
    [InlineData("1:100", 1)]
    [InlineData("", 0)]
    [InlineData("nonsense", 0)]
    public void Tutorial_is_drawn_by_weight(string text, int lesson) => Assert.Equal(lesson, Override(("tutorial_map", text)).IndexMapTutorials);

    /// <summary>
    /// The paid edition uses its own page and falls back to the general one if that is empty. The
    /// free edition ignores the paid page and falls back to the page of the maker.
    /// </summary>
    [Theory]
    [InlineData(false, "paid", "free", "free")]
    [InlineData(true, "paid", "free", "paid")]
    [InlineData(true, "", "free", "free")]
    [InlineData(false, "paid", "", "maker")]
    public void Update_page_depends_on_the_edition(bool isPaid, string paid, string free, string page)
    {
        Override(("page_update_paid", paid), ("page_update", free), ("page_maker", "maker"));
        // Set after Override, which starts a new stage.
        GameManager.Instance.isBuyVersion = isPaid;
        Assert.Equal(page, ManagerFeatureMain.StorePage);
    }
}
