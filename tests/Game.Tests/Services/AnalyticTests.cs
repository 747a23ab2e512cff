/*
 * Tests which analytics events reach the logging service and in what form. FakeAnalytics replaces
 * the service and turns each event or user property into one line of text, so that tests can
 * compare the calls made through AnalyticManager with a list of expected lines. The last two tests
 * leave the fake aside and check real files in a temporary folder: first the replacement of a full
 * log, then the events written by a separate game.
 */
using Krelo.Core;
using Krelo.Engine;
using Krelo.Services;

namespace Krelo.Tests.Services;

public class AnalyticTests : ProfileTest
{
    sealed class FakeAnalytics : FireBaseManager
    {
        public readonly List<string> Lines = [];
        /// <summary>
        /// Strings are put in quotes and other values are not, which makes the type visible: the
        /// number 5 gives Param1=5, the text a gives Param2='a'.
        /// </summary>
        public override void LogEvent(string name, FireBaseParameter[] parameters) =>
            Lines.Add(name + string.Concat(parameters.Select(p => $" {p.parameterName}={(p.Value is string ? $"'{p.Value}'" : p.Value)}")));
        public override void SetUserProperty(string name, string property) => Lines.Add($"{name}: {property}");
    }

    readonly FakeAnalytics analytics;

    public AnalyticTests()
    {
        ServiceParts.Register(stage);
        // Must come before the instance is read on the next line, as the cast succeeds only if the
        // manager is created from this template.
        stage.Templates.Register<FakeAnalytics>("Managers/FireBaseManager");
        analytics = (FakeAnalytics)FireBaseManager.Instance;
    }

    static AnalyticManager Manager => AnalyticManager.Instance;

    [Fact]
    public void Numbered_values_keep_their_type()
    {
        Manager.LogEventUserBehaviour("X", 0, 5L, "a", true, TypeMode.PVEMode);
        Manager.LogEventUserBehaviour("Y");
        // Parameters are numbered from 0. The integer 0 is logged as -9999, the long 5 stays a
        // number, and the bool and the enum value become strings.
        Assert.Equal(["X Param0=-9999 Param1=5 Param2='a' Param3='True' Param4='PVEMode'", "Y"], analytics.Lines);
    }

    [Fact]
    public void Event_with_a_null_value_is_dropped()
    {
        // One null is enough to lose the whole event, including the valid 1 after it.
        Manager.LogEventUserBehaviour("X", null!, 1);
        Assert.Empty(analytics.Lines);
    }

    [Fact]
    public void Named_values_are_logged_unchanged()
    {
        Manager.LogBuyShopItem(TypeTabShop.Soul, 0);
        Manager.LogLosePVE(TypeGameOver.HealthOver, TypeLevelMap.Hard, 2, 7);
        Manager.LogUnLockPVEMap(TypeLevelMap.Normal, 3, 7, 12);
        Manager.LogWatchAdsInGameRevive(TypeLevelMap.Hell, 1, 4, TypeGameOver.TimeOver);
        // Unlike the numbered values above, a ShopItemId of 0 stays 0 here. The revive event packs
        // its details into one string, in which map 1 and stage 4 appear as 1004.
        Assert.Equal(["BuyShop ContentType='Soul' ShopItemId=0", "GameOver ContentType='HealthOver' MapId=2 StageId=7 LevelMapType='Hard'",
            "UnlockPVE LevelMapType='Normal' MapId=3 StageId=7 MinutesTime=12", "WatchAdsInGame Param0='REVIVE_TimeOver_Hell_1004'"], analytics.Lines);
    }

    [Fact]
    public void Test_mode_logs_only_backups_and_properties()
    {
        // This flag drops the level-up event but lets "still" through. Once Hub.isTest is set as
        // well, "silent" is dropped too, while the backup event and the user property are still
        // logged.
        Manager.IsTest = true;
        Manager.LogLevelUp(3);
        Manager.LogEventUserBehaviour("still");
        Hub.isTest = true;
        Manager.LogEventUserBehaviour("silent");
        Manager.LogBackUpdata(isSuccess: false);
        Manager.SetMapLevelUserProperty(TypeLevelMap.Hard);
        Assert.Equal(["still", "BackupData CallbackResult='False'", "MapLevel: Hard"], analytics.Lines);
    }

    /// <summary>
    /// The lower limit of each group belongs to it: 29 is in group 1 and 30 in group 2. Negative
    /// levels fall into group 0.
    /// </summary>
    [Theory]
    [InlineData(-5, 0), InlineData(9, 0), InlineData(10, 1), InlineData(29, 1), InlineData(30, 2), InlineData(99, 2), InlineData(100, 3), InlineData(249, 3),
        InlineData(250, 4)]
    public void Levels_are_grouped_into_ranges(int level, int group) => Assert.Equal(group, (int)analytics.GetSlotLevelProperty(level));

    [Fact]
    public void Full_log_file_is_replaced()
    {
        var folder = Directory.CreateTempSubdirectory("events").FullName;
        // With their line ends the first two lines take 15 and 11 bytes, each more than the limit.
        // So each later write starts a new file, and the old file keeps only the line before it;
        // the first line is lost.
        var file = new RollingFile(Path.Combine(folder, "events.log"), maxBytes: 10);
        foreach (var line in new[] { "the first line", "the second", "the third" })
        {
            file.Write(line);
            file.Finish();
        }
        Assert.Equal("the third\n", File.ReadAllText(Path.Combine(folder, "events.log")));
        Assert.Equal("the second\n", File.ReadAllText(Path.Combine(folder, "events.log.old")));
        Directory.Delete(folder, true);
    }

    [Fact]
    public void Events_are_written_to_a_local_file_until_switched_off()
    {
        var folder = Directory.CreateTempSubdirectory("events").FullName;
        using (var game = new Stage(new() { Data = folder, Calendar = () => today }))
        {
            CoreParts.Register(game);
            Krelo.Profile.ProfileParts.Register(game);
            ServiceParts.Register(game);
            var service = FireBaseManager.Instance;
            service.LogEvent("Opened", "Door", "the \"red\" one");
            service.SetUserId("somebody@example.org");
            service.SetAnalyticsCollectionEnabled(false);
            service.LogEvent("Unseen");
            game.Quit();
            game.Update();
        }
        // The exact comparison also shows that neither the user id nor the event logged after
        // switching off ends up in the file, and that quotes inside values are escaped.
        Assert.Equal("{\"at\":\"2026-05-01T12:00:00\",\"event\":\"Opened\",\"with\":{\"Door\":\"the \\\"red\\\" one\"}}\n",
            File.ReadAllText(Path.Combine(folder, "events.log")));
        Directory.Delete(folder, true);
    }
}
