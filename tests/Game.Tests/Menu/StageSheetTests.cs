/*
 * Checks that the map, the scenery and the descriptions agree with the data of the stages. The
 * tests take the hour of a stage from MapBuilder.HourOf and compare it with what the map or the
 * land draws, on the stage that the base class provides.
 */
using Krelo.Core;
using Krelo.Engine;
using Krelo.Menu;
using Krelo.Modes;

namespace Krelo.Tests.Menu;

/// <summary>What the menu shows about a stage matches the stage.</summary>
public class StageSheetTests : OnePlayerTest
{
    [Fact]
    public void Time_of_day_of_a_stage_matches_the_map()
    {
        var map = new SceneObject("map").Add<LandMap>(m => m.Build());
        foreach (var (land, number) in MapLevelManager.Instance.listAllMap.Select((land, number) => (land.land, number)))
        {
            map.Show(number, land, UtilityGame.MAX_STAGE_IN_MAP, 0, stage: 0);
            var lines = map.Object.GetAllInDescendants<LandStrip>().ToArray();
            // Picks the strip where stage i begins; multiplying before the integer division keeps
            // the fraction. With twice as many strips as stages, index 3 gives strip 6. Only
            // evening is told from the rest, so day and afternoon count as equal here.
            Assert.All(Enumerable.Range(0, UtilityGame.MAX_STAGE_IN_MAP), i =>
                Assert.True(lines[i * lines.Length / UtilityGame.MAX_STAGE_IN_MAP].TimeOfDay == TimeOfDay.Evening
                    == (MapBuilder.HourOf(stage, number, i) == TimeOfDay.Evening), $"{number + 1}-{i + 1}"));
        }
    }

    [Fact]
    public void Scenery_changes_with_the_time_of_day()
    {
        const string land = "almost-village";
        var hours = Enumerable.Range(0, UtilityGame.MAX_STAGE_IN_MAP).Select(i => MapBuilder.HourOf(stage, map: 0, i)).ToArray();
        // Distinct keeps the order of first appearance, so this also checks that the day comes
        // first and the evening last.
        Assert.Equal([TimeOfDay.Day, TimeOfDay.Afternoon, TimeOfDay.Evening], hours.Distinct());
        Assert.True(Array.IndexOf(hours, TimeOfDay.Afternoon) < 4);
        var day = Land.Drawings(stage, land);
        var afternoon = Land.Drawings(stage, land, TimeOfDay.Afternoon);
        var evening = Land.Drawings(stage, land, TimeOfDay.Evening);
        // The afternoon borrows its first two drawings from the evening and the others from the
        // day.
        Assert.Equal([.. evening[..2], .. day[2..]], afternoon);
    }

    [Fact]
    public void First_stages_have_descriptions_of_their_own()
    {
        foreach (var language in Enum.GetValues<LanguageType>())
        {
            Localize.SetCurrentLanguage(language);
            Assert.Distinct(Enumerable.Range(0, 7).Select(i => StageRequest.DescriptionOf(0, i)));
        }
    }
}
