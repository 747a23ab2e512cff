namespace Krelo.Gallery.Tests;

/// <summary>Puts in order what somebody has met: "place, tab, what", and behind another tab one form of many.</summary>
static class Notebook
{
    /// <summary>All forms of one thing stand in one line.</summary>
    public static Dictionary<string, List<string>> Read(IEnumerable<string> notes) => notes.Distinct().Select(note => note.Split('\t')).GroupBy(note => note[0]).ToDictionary(place => place.Key,
        place => place.GroupBy(note => note[1], note => note.ElementAtOrDefault(2) ?? "").Select(one => (one.Key + string.Concat(one.Order(StringComparer.Ordinal))).TrimEnd()).ToList());
}
