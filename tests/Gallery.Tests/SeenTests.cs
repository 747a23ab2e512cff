/*
 * Plays each Gallery exhibit without a graphics device, lists in words what its screen shows, and
 * compares the lists with recorded summaries. Exhibits are grouped by the part of their name
 * before the slash: groups run in parallel, the exhibits of one group in turn. They share the
 * collectors for sprites, layout and entrances, so the comparisons must wait until all groups are
 * done. Fights are compared in a file of their own, with numbers masked.
 */
using System.Collections.Concurrent;
using System.Text.RegularExpressions;
using Krelo.Engine;

namespace Krelo.Gallery.Tests;

/// <summary>Compares what every exhibit of the Gallery displays with "seen.txt".</summary>
public partial class SeenTests
{
    /// <summary>Exhibits with fights: numbers are left out, because any change of balance would change them.</summary>
    static readonly string[] fights = ["match", "side", "skills", "chains", "leaps", "creatures", "pets", "hazards", "dojo", "duels"];

    [Fact]
    public void Exhibits_match_their_summary()
    {
        var signs = new PaintedSprites();
        var layout = new LayoutSummary();
        var entrances = new EntranceSummary();
        var seen = new ConcurrentDictionary<string, List<string>>();
        // Largest groups first: with NoBuffering a thread takes one group at a time, so a long one
        // doesn't start last and keep the others waiting.
        var groups = Exhibits.All.GroupBy(exhibit => exhibit.Name.Split('/')[0]).OrderByDescending(group => group.Count()).ToList();
        Parallel.ForEach(Partitioner.Create(groups.Where(group => group.Key != "lesson"), EnumerablePartitionerOptions.NoBuffering), Look);
        Look(groups.First(group => group.Key == "lesson"));          // after the others, because tutorials are displayed over exhibits of other groups
        seen["what appears with an animation"] = entrances.All;
        const string Legend = "A place is an exhibit of the Gallery. To look at it: dotnet run -c Release --project tests/Gallery -- PLACE --out picture.png";
        // Assert.Multiple runs all four comparisons even if one fails, so a single run reports
        // every kind of difference.
        Assert.Multiple(signs.Compare,
            () => RecordedSummary.Compare("layout.txt", LayoutSummary.Legend, layout.All, tolerance: 0),
            () => RecordedSummary.Compare("seen.txt", Legend, seen.Where(place => !IsFight(place.Key)).ToDictionary().JoinRepeated("")),
            () => RecordedSummary.Compare("seen-fights.txt", Legend, seen.Where(place => IsFight(place.Key)), isOnce: true));

        void Look(IGrouping<string, Exhibit> group)        // one after the other: exhibits of a group share state
        {
            foreach (var exhibit in group) seen[exhibit.Name] = Summarize(exhibit, signs, layout, entrances);
        }
    }

    static bool IsFight(string place) => fights.Contains(place.Split('/')[0]);

    static List<string> Summarize(Exhibit exhibit, PaintedSprites signs, LayoutSummary layout, EntranceSummary entrances)
    {
        // An exception becomes the only line of its exhibit, on one line: it shows up as a
        // difference there, and the other exhibits still run.
        try
        {
            using var stage = Pictures.Open(device: null, exhibit, exhibit.Size.Width, exhibit.Size.Height);
            var glance = new ScreenSummary(exhibit.Name, stage, signs, layout);
            var words = new List<string>();
            var time = 0f;
            bool isFight = IsFight(exhibit.Name);
            var watch = new EntranceSummary.Watch(entrances, stage);
            // Ends at PictureTime, or earlier once the exhibit says it is ready. Entrances are
            // sampled on updates 0, 5, 10 and so on.
            for (int update = 0; time < exhibit.PictureTime && exhibit.Ready?.Invoke() != true; update++)
            {
                Pass(Clock.Tick);
                if (!isFight && update % 5 == 0) watch.Update();
            }
            words.AddRange(glance.Summarize(isFight));
            // Fights end here, without keys or pointer. "health 110, 37 %" becomes "health # # %",
            // as the pattern takes the comma too.
            if (isFight) return words.ConvertAll(line => Numbers().Replace(line, "#"));
            stage.Service<Input>().Tap(Key.Tab);
            Pass(0.2f);
            Point(stage);
            Pass(0.8f);
            words.AddRange(glance.Summarize(isFight: false));
            return words;

            void Pass(float seconds)
            {
                // Half a tick less, so that rounding of the summed floats can't add a step:
                // Pass(Clock.Tick) makes exactly one update.
                for (float end = time + seconds - Clock.Tick / 2; time < end; time += Clock.Tick)
                {
                    exhibit.Play?.Invoke(time);
                    stage.Update();
                }
            }
        }
        catch (Exception error) { return [$"{error.GetType().Name} {error.Message.ReplaceLineEndings(" ")}"]; }
    }

    /// <summary>Moves the pointer to a button, and turns the wheel there.</summary>
    static void Point(Stage stage)
    {
        var hands = stage.Service<WidgetInput>();
        var input = stage.Service<Input>();
        // Only buttons that the pointer would hit at their own centre, not covered ones. Of five,
        // the one at index 2 is taken.
        var all = stage.FindAll<Pressable>().Where(one => one.IsActive && hands.At(one.Object.ToWorld(one.Area.Centre)) == one).ToList();
        if (all.Count == 0) return;
        input.MovePointer(all[all.Count / 2].Object.ToWorld(all[all.Count / 2].Area.Centre));
        input.TurnWheel(-1);
    }

    [GeneratedRegex(@"\d[\d,.]*")]
    private static partial Regex Numbers();
}
