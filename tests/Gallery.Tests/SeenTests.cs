using System.Collections.Concurrent;
using System.Text.RegularExpressions;
using Krelo.Engine;

namespace Krelo.Gallery.Tests;

/// <summary>What there is to see and what happens in every exhibit, in "seen.txt". A change that nobody meant is named here. Whoever meant it writes it down anew:
/// SEEN=new dotnet test tests/Gallery.Tests -c Release</summary>
public partial class SeenTests
{
    /// <summary>Where what happens matters more than how it begins: these are seen for some seconds more.</summary>
    static readonly string[] fights = ["skills", "chains", "leaps", "creatures", "pets", "hazards", "dojo"];
    /// <summary>Whole matches: who is a little stronger there moves everything a little. What comes of fights stands in "fought.txt", so only their words count here, without numbers.</summary>
    static readonly string[] matches = ["match", "side"];
    /// <summary>There a hero stands among others: he does the same to his left.</summary>
    static readonly string[] heroes = ["skills", "chains", "leaps"];

    [Fact]
    public void Every_exhibit_is_as_it_was_written_down()
    {
        var signs = new Signs();
        var seen = LookAtAll(signs).OrderBy(one => one.Key, StringComparer.Ordinal).ToList();
        var sums = new Sums();
        var now = seen.ToDictionary(one => one.Key, one => sums.Say(one.Key, one.Value.Words, one.Value.Rest));
        Book.Tell("seen.txt", seen.SelectMany(one => one.Value.Story.Select(line => $"{one.Key}: {line}")));
        Assert.Multiple(() => Book.Compare("seen.txt", now, sums), () => PaintedTests.Compare("signs.txt", signs.All));
    }

    /// <summary>What somebody would say of an exhibit, a number for all that is drawn without words, and for who wants to read it each piece.</summary>
    sealed record View(List<string> Words, double Rest, List<string> Story);

    /// <summary>Exhibits of a group share what they show, and lessons lie over all others.</summary>
    static ConcurrentDictionary<string, View> LookAtAll(Signs signs)
    {
        var seen = new ConcurrentDictionary<string, View>();
        var groups = Exhibits.All.Concat(Clips.All()).GroupBy(exhibit => exhibit.Name.Split('/')[0]).OrderByDescending(group => group.Count()).ToList();
        Parallel.ForEach(Partitioner.Create(groups.Where(group => group.Key != "lesson"), EnumerablePartitionerOptions.NoBuffering), Look);
        Look(groups.First(group => group.Key == "lesson"));
        return seen;

        void Look(IGrouping<string, Exhibit> group)
        {
            foreach (var exhibit in group)
            {
                seen[exhibit.Name] = LookAt(exhibit, signs);
                if (heroes.Contains(group.Key)) seen[exhibit.Name + "/left"] = LookAt(ToTheLeft(exhibit), signs);
            }
        }
    }

    static View LookAt(Exhibit exhibit, Signs signs)
    {
        try { return Play(exhibit, signs); }
        catch (Exception error) { return new([$"{error.GetType().Name} {error.Message.ReplaceLineEndings(" ")}"], 0, []); }
    }

    static Exhibit ToTheLeft(Exhibit exhibit) => exhibit with
    {
        Play = time =>
        {
            if (MathF.Abs(time - 1.2f) < Clock.Tick / 2) Stage.Current.Service<Input>().Press(Key.A);
            if (MathF.Abs(time - 1.3f) < Clock.Tick / 2) Stage.Current.Service<Input>().Press(Key.A, false);
            exhibit.Play?.Invoke(time);
        },
    };

    static View Play(Exhibit exhibit, Signs signs)
    {
        var sketch = new Sketch(signs, Book.IsTold);
        var (words, story) = (new List<string>(), new List<string>());
        double rest = 0;
        float time = 0;
        using var stage = Pictures.Open(null, exhibit, exhibit.Size.Width, exhibit.Size.Height);
        Pass(0.1f);
        Look();                                            // so it comes, and what is kept from here has to change later
        while (time < exhibit.At && exhibit.Ready?.Invoke() != true) Pass(time + Clock.Tick);
        Look();
        words.AddRange(sketch.Say(stage));
        bool isFight = fights.Contains(exhibit.Name.Split('/')[0]);
        if (!isFight)
        {
            stage.Service<Input>().Tap(Key.Tab);
            Wait(0.2f);
            Point(stage);
        }
        foreach (float later in isFight ? (float[])[0.6f, 1.9f] : [0.8f]) Wait(later);
        words.AddRange(sketch.Say(stage));
        if (matches.Contains(exhibit.Name.Split('/')[0])) words = words.ConvertAll(line => Numbers().Replace(Book.WordsOf(line), "#"));
        return new(words, rest, story);

        void Look()
        {
            var known = story.ToHashSet();
            story.AddRange(sketch.Of(stage).Where(line => !known.Contains(line)));
            rest += sketch.Rest;
        }

        void Wait(float seconds)
        {
            Pass(time + seconds);
            Look();
        }

        void Pass(float until)
        {
            for (; time < until; time += Clock.Tick)
            {
                exhibit.Play?.Invoke(time);
                stage.Update();
            }
        }
    }

    /// <summary>Points at something that can be pressed, and turns the wheel there.</summary>
    static void Point(Stage stage)
    {
        var (hands, input) = (stage.Service<Hands>(), stage.Service<Input>());
        var all = stage.FindAll<Pressable>().Where(one => one.IsActing && hands.At(one.Object.ToWorld(one.Area.Centre)) == one).ToList();
        if (all.Count == 0) return;
        var one = all[all.Count / 2];
        input.MovePointer(one.Object.ToWorld(one.Area.Centre));
        input.TurnWheel(-1);
    }

    [GeneratedRegex(@"\d[\d,.]*")]
    private static partial Regex Numbers();
}
