/*
 * Works in two rounds over the exhibits of the listed rooms. The first opens each exhibit and
 * collects the names of the buttons that can be reached there, and each name then goes to the
 * first exhibit, in ordinal order, that has it. The second opens that exhibit anew for each of its
 * buttons, presses just this one and notes what has changed. These notes are compared with the
 * recorded summary.
 */
using System.Collections.Concurrent;
using Krelo.Core;
using Krelo.Engine;
using Krelo.Profile;
using Krelo.Services;

namespace Krelo.Gallery.Tests;

/// <summary>Every button of the menus is pressed once, where it is first seen: what is shown then, and what is in the purse, stands in "pressed.txt".</summary>
public class PressedTests
{
    /// <summary>There whole windows are open, with what stands behind them.</summary>
    static readonly string[] rooms = ["menu", "popup", "buying", "events-played", "charms-played", "stages-played", "ladder-played", "duels-played"];

    [Fact]
    public void Every_button_does_what_it_did()
    {
        var groups = Exhibits.All.Where(exhibit => rooms.Contains(exhibit.Name.Split('/')[0])).GroupBy(exhibit => exhibit.Name.Split('/')[0])
            .OrderByDescending(group => group.Count()).ToList();
        var buttons = new ConcurrentDictionary<string, List<string>>();
        Each(groups, exhibit => buttons[exhibit.Name] = Visit(exhibit, null).Buttons);
        var known = new HashSet<string>();
        // The inner lists must be built here, one exhibit after another in ordinal order, because
        // known.Add decides which exhibit keeps a name: if "a" and "b" both have "w/ok", only "a"
        // presses it. The parallel rounds have no fixed order.
        var mine = buttons.OrderBy(exhibit => exhibit.Key, StringComparer.Ordinal).ToDictionary(exhibit => exhibit.Key, exhibit => exhibit.Value.Where(known.Add).ToList());
        var seen = new ConcurrentDictionary<string, (List<string> Words, double Drawn)>();
        Each(groups, exhibit =>
        {
            foreach (var button in mine[exhibit.Name]) seen[$"{exhibit.Name}>{button}"] = Visit(exhibit, button).Then;
        });
        var sums = new Sums();
        Book.Compare("pressed.txt", seen.OrderBy(one => one.Key, StringComparer.Ordinal).ToDictionary(one => one.Key, one => sums.Say(one.Key, one.Value.Words, one.Value.Drawn)), sums);
    }

    /// <summary>
    /// Groups run in parallel, the exhibits of one group in turn. Without buffering, a thread takes
    /// one group at a time, the largest first.
    /// </summary>
    static void Each(List<IGrouping<string, Exhibit>> groups, Action<Exhibit> visit) =>
        Parallel.ForEach(Partitioner.Create(groups, EnumerablePartitionerOptions.NoBuffering), group => { foreach (var exhibit in group) visit(exhibit); });

    static (List<string> Buttons, (List<string> Words, double Drawn) Then) Visit(Exhibit exhibit, string? press)
    {
        // An exception becomes the result: its type name is recorded for the button pressed, while
        // in the first round the exhibit merely has no buttons.
        try
        {
            using var stage = Pictures.Open(null, exhibit, exhibit.Size.Width, exhibit.Size.Height);
            stage.Service<Links>().Launch = _ => true;
            float time = 0;
            void Pass(float until)
            {
                for (; time < until; time += Clock.Tick)
                {
                    exhibit.Play?.Invoke(time);
                    stage.Update();
                }
            }
            for (; time < exhibit.At && exhibit.Ready?.Invoke() != true; time += Clock.Tick)
            {
                exhibit.Play?.Invoke(time);
                stage.Update();
            }
            Pass(time + 0.3f);
            var hands = stage.Service<Hands>();
            // A button counts only if a touch at its centre reaches it and nothing above it. Of
            // several with the same name, the first stands for all.
            var all = stage.FindAll<Pressable>().Where(one => one.IsActing && hands.At(one.Object.ToWorld(one.Area.Centre)) == one).DistinctBy(Name).ToList();
            if (press == null || all.Find(one => Name(one) == press) is not { } button) return ([.. all.Select(Name)], ([], 0));
            var sketch = new Sketch();
            sketch.Of(stage);
            var (before, purse) = (sketch.Say(stage).Select(Book.WordsOf).ToHashSet(), Purse(stage));
            stage.Service<Input>().ClickOn(button);
            Pass(time + 0.8f);
            sketch.Of(stage);
            var now = sketch.Say(stage).Select(Book.WordsOf).Distinct().ToList();
            // New lines are listed, vanished ones only counted, and the purse is named only if the
            // press changed it.
            return ([], ([.. now.Where(line => !before.Contains(line)), $"{before.Except(now).Count()} are gone", .. Purse(stage) is var left && left != purse ? [$"purse {left}"] : (string[])[]], sketch.Rest));
        }
        catch (Exception error) { return ([], ([error.GetType().Name], 0)); }
    }

    static string Name(Pressable button) => $"{button.Object.Parent?.GetAbove<Window>()?.Object.Name ?? button.Object.Parent?.Name}/{button.Object.Name}";

    static string Purse(Stage stage) =>
        stage.Service<Settings>().GetText(UtilityGame.DataCreatePlayerObscured) is { Length: > 0 } text
            ? string.Join(' ', Engine.Record.Read<DataCreatePlayer>(text).Inventory.resources.Select(coin => $"{coin.idItem}:{coin.value}")) : "";
}
