using System.Globalization;
using System.Text.RegularExpressions;

namespace Krelo.Bake;

// Checks the numbers in the definitions of creatures and in AI scripts.
sealed partial class Bakery
{
    /// <summary>This many places, or fewer, don't show which numbers are usual.</summary>
    const int FewPlaces = 4;

    void CheckRanges(string content, string folder, double factor) =>
        CheckRanges(factor, Directory.EnumerateFiles(Path.Combine(content, folder), "*.txt").Order(StringComparer.Ordinal)
            .Select(file => ($"content/{folder}/{Path.GetFileName(file)}", File.ReadAllText(file))));

    /// <summary>Compares each number with those that follow the same word in other lines, such as "lob 45". Reports numbers that are this many times as large
    /// as in all other lines, or as small.</summary>
    internal void CheckRanges(double factor, IEnumerable<(string File, string Text)> files)
    {
        var numbers = from file in files
                      from line in file.Text.Split('\n').Index()
                      from one in Numbers(line.Item)
                      select (file.File, Line: line.Index + 1, one.Word, one.Value);
        foreach (var places in numbers.Where(one => one.Value > 0).GroupBy(one => one.Word).Select(group => group.OrderBy(one => one.Value).ToArray()))
        {
            if (places.Length <= FewPlaces) continue;
            if (places[^1].Value > factor * places[^2].Value) Add(places[^1], places[0].Value, places[^2].Value);
            if (places[0].Value * factor < places[1].Value) Add(places[0], places[1].Value, places[^1].Value);
        }

        void Add((string File, int Line, string Word, double Value) odd, double least, double most) =>
            Problems.Add(new(odd.File, odd.Line, $"{odd.Word.Split(" (")[0]} {odd.Value}: in all other places it is between {least} and {most}"));
    }

    /// <summary>The numbers of an indented line, each with the word before it. Of several numbers after a word, or a range such as 0..1.7, each is counted by
    /// itself.</summary>
    static IEnumerable<(string Word, double Value)> Numbers(string line)
    {
        if (line == "" || !char.IsWhiteSpace(line[0])) yield break;
        var word = "";
        int count = 0;
        foreach (var part in line.Split("# ")[0].Split(' ', StringSplitOptions.RemoveEmptyEntries))
            if (NumberOrRange().Match(part) is not { Success: true } match) { word = part.Trim(); count = 0; }
            else
                foreach (var group in match.Groups.Values.Skip(1).Where(group => group.Success))
                    yield return (count++ == 0 ? word : $"{word} ({count})", double.Parse(group.Value, CultureInfo.InvariantCulture));
    }

    [GeneratedRegex(@"^(-?\d+(?:\.\d+)?)(?:\.\.(\d+(?:\.\d+)?))?\s*$")]
    private static partial Regex NumberOrRange();
}
