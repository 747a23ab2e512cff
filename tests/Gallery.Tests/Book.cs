namespace Krelo.Gallery.Tests;

/// <summary>What was seen when somebody last looked on purpose: of every line two letters, in a file beside these tests.</summary>
static class Book
{
    const int Told = 40, Long = 300;

    /// <summary>Writes the file anew instead of comparing.</summary>
    public static bool IsNew => Environment.GetEnvironmentVariable("SEEN") == "new";

    public static string FileOf(string name) => Path.Combine(Engine.Folders.Content, "..", "tests", "Gallery.Tests", name);

    /// <summary>With STORY=FOLDER all that was seen is written there in plain words, so that two states of the game can be compared line by line.</summary>
    public static void Tell(string name, IEnumerable<string> lines)
    {
        if (Environment.GetEnvironmentVariable("STORY") is { Length: > 0 } folder)
            File.WriteAllLines(Path.Combine(Directory.CreateDirectory(folder).FullName, name), lines);
    }

    public static void Compare(string name, IReadOnlyDictionary<string, List<Line>> now)
    {
        var file = FileOf(name);
        Tell(name, now.OrderBy(one => one.Key, StringComparer.Ordinal).SelectMany(one => one.Value.Select(line => $"{one.Key}: {line.Text}")));
        if (IsNew)
        {
            File.WriteAllLines(file, now.OrderBy(one => one.Key, StringComparer.Ordinal).Select(one => $"{one.Key} {string.Concat(one.Value.Select(line => line.Letters))}"));
            return;
        }
        var before = File.ReadLines(file).Select(line => line.Split(' ')).ToDictionary(line => line[0], line => line[1].Chunk(2).Select(two => new string(two)).ToList());
        var changed = now.Where(one => !IsSame(before.GetValueOrDefault(one.Key) ?? [], one.Value)).OrderBy(one => one.Key, StringComparer.Ordinal).ToList();
        var fresh = changed.SelectMany(one => New(before.GetValueOrDefault(one.Key) ?? [], one.Value).Distinct().Select(line => (line, one.Key)))
            .GroupBy(line => line.line, line => line.Key).OrderByDescending(line => line.Count());
        Assert.True(changed.Count == 0 && before.Count == now.Count,
            $"""
            {changed.Count} of {name} have changed: {string.Join(", ", changed.Take(Told).Select(one => one.Key))}
            Missing: {string.Join(", ", before.Keys.Except(now.Keys).Take(Told))}
            What is new in them{(fresh.Any() ? "" : ": nothing; it is gone, or in another order")}
            {string.Join('\n', fresh.Take(Told).Select(line => $"{line.Count(),4} times, as in {line.First()}: {(line.Key.Length > Long ? line.Key[..Long] + "…" : line.Key)}"))}
            """);
    }

    static bool IsSame(List<string> before, List<Line> now) => before.Count == now.Count && before.Zip(now).All(pair => pair.Second.Is(pair.First));

    static IEnumerable<string> New(List<string> before, List<Line> now)
    {
        var left = before.ToList();
        return now.Where(line => !left.Remove(line.Letters) && !left.Remove(line.Lower) && !left.Remove(line.Upper)).Select(line => line.Text);
    }
}
