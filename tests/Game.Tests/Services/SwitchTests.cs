using Krelo.Core;
using Krelo.Data;
using Krelo.Engine;
using Krelo.Services;
using Krelo.Ui;

namespace Krelo.Tests;

public class SwitchTests : ProfileTest
{
    readonly string own = Directory.CreateTempSubdirectory("switches").FullName;

    /// <summary>A game whose player has switches of his own.</summary>
    RemoteConfigValue With(params (string Key, string Value)[] switches)
    {
        File.WriteAllText(Path.Combine(own, "switches.json"), Engine.Record.Write(switches.ToDictionary(s => s.Key, s => s.Value)));
        stage.Dispose();
        stage = new(new() { Seed = 1, Data = own, Calendar = () => today });
        CoreParts.Register(stage);
        UiParts.Register(stage);
        DataTemplates.Register(stage.Templates);
        Profile.ProfileParts.Register(stage);
        ServiceParts.Register(stage);
        RemoteConfig.Instance.Init();
        return RemoteConfigValue.Now;
    }

    public override void Dispose()
    {
        base.Dispose();
        Directory.Delete(own, true);
    }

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
    public void A_switch_has_its_time(string text, bool eventIsOn, bool featureIsOn)
    {
        var noon = new DateTime(2019, 6, 5, 12, 0, 0);
        Assert.Equal((eventIsOn, featureIsOn), (RemoteConfigValue.TryGetStateEvent(text, noon), RemoteConfigValue.TryGetStateFeatureOnOffCanHaventTime(text, noon)));
    }

    [Fact]
    public void The_players_own_file_comes_before_the_games()
    {
        var values = With(("old_drop_rate", "true"), ("event_login_on", "true~20260601000000~20260701000000"), ("limited_offer", "2~5~x"));
        Assert.True(values.EnableOldDropRateOld && values.EnableFeatureOnlineGift);
        Assert.False(values.EnableEventLogin);
        Assert.Empty(values.ListLimitedOfferPackAvailable);
        UtilityGame.currentTimeServerTimeZoneZero = new(2026, 6, 10);          // the far end knows better than this machine
        Assert.True(values.EnableEventLogin);
        Assert.Equal("20260701000000", values.GetTimeStartEvent(LimitedEventTab.EventLogin, new()).timeEnd);
    }

    [Fact]
    public void A_damaged_file_changes_nothing()
    {
        With(("old_drop_rate", "true"));
        File.WriteAllText(Path.Combine(own, "switches.json"), "{ \"old_drop_rate\": ");
        var config = new SceneObject("again").Add<RemoteConfigServices>();
        config.Init();
        Assert.Equal((true, "false"), (config.IsHasData, config.GetStringValue("old_drop_rate")));
    }

    [Theory]
    [InlineData("true~20190601000000~20190608000000~1", 1, 1)]
    [InlineData("true~20190601000000~20190608000000~9999", -1, 0)]
    [InlineData("true~20190601000000", -1, 0)]
    public void An_offer_names_its_pack(string text, int sale, int exchange)
    {
        var values = With(("event_continuous_spend_on", text), ("event_exchange_on", text));
        ObjectDataManager.Instance.generalGameData.allDataEventExchange = [new(), new()];
        ObjectDataManager.Instance.generalGameData.allDataEventSale = [new(), new()];
        Assert.Equal((sale, exchange), (values.GetIdPackEventContinuousSpend(), values.GetIdPackEventExchange()));
    }

    [Theory]
    [InlineData("1:100", 1)]
    [InlineData("", 0)]
    [InlineData("nonsense", 0)]
    public void The_first_lesson_is_drawn_once(string text, int lesson) => Assert.Equal(lesson, With(("tutorial_map", text)).IndexMapTutorials);
}
