namespace Krelo.Gallery.Tests;

/// <summary>Sorts recorded notes by place. A note has the form "place, tab, text", or "place, tab, text, tab, variant".</summary>
static class RecordedNotes
{
    /// <summary>Explains the summaries of simulated players.</summary>
    public const string Legend = """
        A place is a button that simulated players pressed (window/button), or another action. Its lines are what that changed: "opens" a window, "notes" a
        saved value, "counts" an analytics event, "changes" a widget, "sounds" a sound. Names in parentheses are the players, listed in LivesTests.cs.
        """;

    /// <summary>Variants of a text are joined in one line.</summary>
    public static Dictionary<string, List<string>> Read(IEnumerable<string> notes) =>
        notes.Distinct().Select(note => note.Split('\t')).GroupBy(note => note[0]).ToDictionary(place => place.Key,
        place => place.GroupBy(note => note[1], note => note.ElementAtOrDefault(2) ?? "")
            .Select(one => (one.Key + string.Concat(one.Order(StringComparer.Ordinal))).TrimEnd()).ToList());
}
