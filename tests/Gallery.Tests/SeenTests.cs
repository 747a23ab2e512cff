using System.Collections.Concurrent;
using Krelo.Engine;

namespace Krelo.Gallery.Tests;

/// <summary>What there is to see and what happens in every exhibit, with two letters for each line of it in "seen.txt". A change that nobody meant is
/// named here. Whoever meant it writes that file anew: SEEN=new dotnet test tests/Gallery.Tests -c Release</summary>
public class SeenTests
{
    /// <summary>Where what happens matters more than how it begins: these are seen for some seconds more.</summary>
    static readonly string[] fights = ["skills", "chains", "leaps", "creatures", "pets", "hazards", "dojo"];
    /// <summary>There a hero stands among others: he does the same to his left.</summary>
    static readonly string[] heroes = ["skills", "chains", "leaps"];

    [Fact]
    public void Every_exhibit_is_as_it_was_written_down()
    {
        var signs = new Signs();
        var now = LookAtAll(signs);
        Assert.Multiple(() => Book.Compare("seen.txt", now), () => PaintedTests.Compare("signs.txt", signs.All));
    }

    /// <summary>Exhibits of a group share what they show, and lessons lie over all others.</summary>
    static ConcurrentDictionary<string, List<Line>> LookAtAll(Signs signs)
    {
        var seen = new ConcurrentDictionary<string, List<Line>>();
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

    static List<Line> LookAt(Exhibit exhibit, Signs signs)
    {
        try { return Play(exhibit, signs); }
        catch (Exception error) { return [new Writer().Add($"{error.GetType().Name} {error.Message.ReplaceLineEndings(" ")}").Finish()]; }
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

    static List<Line> Play(Exhibit exhibit, Signs signs)
    {
        var sketch = new Sketch(signs);
        float time = 0;
        using var stage = Pictures.Open(null, exhibit, exhibit.Size.Width, exhibit.Size.Height);
        Pass(0.1f);
        var lines = sketch.Of(stage);                      // so it comes, and what is kept from here has to change later
        while (time < exhibit.At && exhibit.Ready?.Invoke() != true) Pass(time + Clock.Tick);
        lines.AddRange(Line.Since(lines, sketch.Of(stage)));
        bool isFight = fights.Contains(exhibit.Name.Split('/')[0]);
        if (!isFight)
        {
            stage.Service<Input>().Tap(Key.Tab);
            Wait(0.2f);
            Point(stage);
        }
        foreach (float later in isFight ? (float[])[0.6f, 1.9f] : [0.8f]) Wait(later);
        return lines;

        void Wait(float seconds)
        {
            Pass(time + seconds);
            lines.AddRange(Line.Since(lines, sketch.Of(stage)));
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
}
