using System.Globalization;
using System.Text.RegularExpressions;

namespace Krelo.Gallery.Tests;

/// <summary>Puts in order what somebody has met: "place, tab, what", and behind another tab one form of many.</summary>
static partial class Notebook
{
    public static Dictionary<string, List<string>> Read(IEnumerable<string> notes) =>
        notes.Distinct().Select(note => note.Split('\t')).GroupBy(note => note[0]).ToDictionary(place => place.Key, Lines);

    /// <summary>What was met in one place. All forms of one thing stand in one line, and whoever says one thing only has his place behind it.</summary>
    static List<string> Lines(IEnumerable<string[]> place)
    {
        var things = place.GroupBy(note => note[1], note => note.ElementAtOrDefault(2) ?? "").ToLookup(one => one.Key[0] == '@');
        var lines = things[false].Select(one => one.Key + string.Concat(one.Order(StringComparer.Ordinal))).ToList();
        foreach (var widget in things[true])
        {
            var (name, at) = (widget.Key[1..], Between(widget));
            var own = lines.FindAll(line => line.StartsWith(name + " ") && !line.Contains(" @"));
            if (own.Count == 1) lines[lines.IndexOf(own[0])] += at;
            else lines.Add(name + at);
        }
        return [.. lines.Select(line => line.TrimEnd()).Order(StringComparer.Ordinal)];
    }

    /// <summary>Where it was seen: from the left and upper end to the other one. Its colours come first.</summary>
    static string Between(IEnumerable<string> looks)
    {
        var all = looks.Select(look => look.Split(' ')).ToList();
        var numbers = all.ConvertAll(look => Numbers().Matches(look[0] + " " + look[1]).Select(number => int.Parse(number.Value, CultureInfo.InvariantCulture)).ToArray());
        return $"{string.Concat(all.SelectMany(look => look.Skip(2)).Distinct().Order(StringComparer.Ordinal).Select(colour => " " + colour))} @{Range(0)},{Range(1)} {Range(2)}x{Range(3)}";

        string Range(int i) => numbers.Min(one => one[i]) is var least && numbers.Max(one => one[i]) is var most && least == most ? $"{least}" : $"{least}..{most}";
    }

    [GeneratedRegex(@"-?\d+")]
    private static partial Regex Numbers();
}
