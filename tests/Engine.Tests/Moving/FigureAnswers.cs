using System.Globalization;
using System.Numerics;
using System.Runtime.CompilerServices;

namespace Krelo.Engine.Tests.Moving;

/// <summary>Plays short scripts of clips, and compares bones, events and hitboxes with recorded answers that were checked by eye.</summary>
/// <remarks>"0:run" sets a clip on track 0, "+0:run" queues it, "-1" clears track 1, "x2" doubles the playback speed, "30" makes 30 updates, "!" compares. An
/// answer holds two transformed points for each part. After a clip was changed and checked, ANSWERS=new records its answers again.</remarks>
public class FigureAnswers
{
    static string Answers([CallerFilePath] string here = "") => Path.Combine(Path.GetDirectoryName(here)!, "answers.txt");

    static IEnumerable<string[]> Read() => File.ReadAllText(Answers()).Split("> ", StringSplitOptions.RemoveEmptyEntries).Select(c => c.Trim().Split('\n'));

    public static TheoryData<string> Scripts => [.. Read().Select(c => c[0])];

    [Theory, MemberData(nameof(Scripts))]
    public void Figure_moves_as_recorded(string script)
    {
        using var stage = new Stage();
        var answers = new Queue<string>(Read().First(c => c[0] == script)[1..]);
        var words = script.Split(' ');
        var figure = new SceneObject().Add<Figure>(f => { f.Name = words[0]; f.RootMotion = RootMotion.Drawn; });
        var told = new List<(int Frame, string What)>();
        int frame = 0;
        var anew = Environment.GetEnvironmentVariable("ANSWERS") == "new" ? new List<string> { script } : null;
        figure.ClipEvent += (_, name) => told.Add((frame, name));
        figure.Completed += entry => told.Add((frame, entry.Name + "."));

        foreach (var word in words.AsSpan(1))
        {
            if (word == "!" && anew != null) Write(figure, anew);
            else if (word == "!") Compare(figure, answers, $"{script} at {frame}");
            else if (word[0] == '-') figure.Clear(int.Parse(word[1..]));
            else if (word[0] == 'x') figure.Rate = float.Parse(word[1..], CultureInfo.InvariantCulture);
            else if (word.TrimStart('+').Split(':') is [var track, var clip])
                _ = word[0] == '+' ? figure.Add(int.Parse(track), clip) : figure.Play(int.Parse(track), clip);
            else for (int i = int.Parse(word); i > 0; i--) { frame++; figure.Advance(1 / 60f); }
        }
        if (anew != null)
        {
            if (told.Count > 0) anew.Add("told " + string.Join(' ', told.Select(t => $"{t.Frame}:{t.What}")));
            File.WriteAllText(Answers(), string.Concat(Read().Select(c => "> " + string.Join('\n', c[0] == script ? [.. anew] : c) + "\n")));
            return;
        }
        if (!answers.TryDequeue(out var notices)) notices = "told";
        var expected = notices.Split(' ')[1..];
        Assert.Equal(expected.Select(e => e.Split(':')[1]), told.Select(t => t.What));
        Assert.All(expected.Zip(told), pair => Assert.InRange(pair.Second.Frame - int.Parse(pair.First.Split(':')[0]), -1, 0));
    }

    static void Compare(Figure figure, Queue<string> answers, string when)
    {
        var rig = figure.Kind!.Rig;
        var words = answers.Dequeue().Split(' ');
        var carried = words[0][1..].Split(',').Select(v => float.Parse(v, CultureInfo.InvariantCulture)).ToArray() is [var x, var y]
            ? new Vector2(x, y)
            : default;
        foreach (var word in words.AsSpan(1))
        {
            var (part, points) = Point(word);
            var bone = figure.Bones[rig.Find(part)];
            Near(points[0], Vector2.Transform(new(100, 100), bone), $"{part} of {when}");
            Near(points[1], Vector2.Transform(new(300, 200), bone), $"{part} of {when}");
        }
        if (!answers.TryPeek(out var boxes) || !boxes.StartsWith("hits")) { Assert.Empty(figure.Hits); return; }
        var expected = answers.Dequeue().Split(' ')[1..];
        Assert.Equal(expected.Length, figure.Hits.Count);
        float scale = figure.Kind.Scale / 100;
        Vector2 Back(Vector2 p) => rig.Ground + new Vector2(p.X, -p.Y) / scale - carried;
        foreach (var (word, hit) in expected.Zip(figure.Hits))
        {
            var (box, corners) = Point(word);
            Assert.Equal(box, hit.HitWindow.Box);
            Near(corners[0], Back(hit.A), when);
            Near(corners[1], Back(hit.C), when);
        }
    }

    static void Write(Figure figure, List<string> into)
    {
        var rig = figure.Kind!.Rig;
        var carried = figure.Shift;
        string Two(string name, Vector2 a, Vector2 b) => string.Create(CultureInfo.InvariantCulture, $"{name}={a.X:0.#},{a.Y:0.#},{b.X:0.#},{b.Y:0.#}");
        var parts = rig.Bones.Select((bone, i) =>
            Two(bone.Name, Vector2.Transform(new(100, 100), figure.Bones[i]), Vector2.Transform(new(300, 200), figure.Bones[i])));
        into.Add(string.Create(CultureInfo.InvariantCulture, $"@{carried.X:0.#},{carried.Y:0.#} {string.Join(' ', parts)}"));
        float scale = figure.Kind.Scale / 100;
        Vector2 Back(Vector2 p) => rig.Ground + new Vector2(p.X, -p.Y) / scale - carried;
        if (figure.Hits.Count > 0) into.Add("hits " + string.Join(' ', figure.Hits.Select(h => Two(h.HitWindow.Box, Back(h.A), Back(h.C)))));
    }

    static (string, Vector2[]) Point(string word)
    {
        var parts = word.Split('=');
        var n = parts[1].Split(',').Select(v => float.Parse(v, CultureInfo.InvariantCulture)).ToArray();
        return (parts[0], [new(n[0], n[1]), new(n[2], n[3])]);
    }

    static void Near(Vector2 expected, Vector2 actual, string what) =>
        Assert.True(Vector2.Distance(expected, actual) < 0.6f, $"{what}: {actual} instead of {expected}");
}
