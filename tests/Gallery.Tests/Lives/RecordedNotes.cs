namespace Krelo.Gallery.Tests;

/// <summary>Sorts recorded notes by place. A note has the form "place, tab, text", or "place, tab, text, tab, variant".</summary>
static class RecordedNotes
{
    /// <summary>Explains the summaries of simulated players.</summary>
    public const string Legend = """
        A place is a button that simulated players pressed (window/button), or another action. Its lines are what that changed: "opens" a window, "notes" a
        saved value, "counts" an analytics event, "changes" a widget, "sounds" a sound, "plays" an animation, "says" a message, "explains" a tooltip. Names in parentheses are the
        players, listed in LivesTests.cs. Behind ">" is a button of a dialog that the button before it has opened. "buttons" are those of a window that doesn't always have the same ones;
        "after" lists what has opened it.
        """;

    /// <summary>Begins the line that lists the buttons of a window.</summary>
    public const string Buttons = "buttons ";

    /// <summary>Variants of a text are joined in one line. Buttons are listed only for windows in which they differ.</summary>
    public static Dictionary<string, List<string>> Read(IEnumerable<string> notes) =>
        notes.Distinct().Select(note => note.Split('\t')).GroupBy(note => note[0]).Select(place =>
        {
            var lines = place.GroupBy(note => note[1], note => note.ElementAtOrDefault(2) ?? "").ToLookup(line => line.Key.StartsWith(Buttons));
            return (place.Key, Lines: lines[false].Select(line => (line.Key + string.Concat(line.Order(StringComparer.Ordinal))).TrimEnd())
                .Concat(lines[true].Skip(1).Any() ? lines[true].Select(line => $"{line.Key} after {string.Join(", ", line.Order(StringComparer.Ordinal))}") : []).ToList());
        }).Where(place => place.Lines.Count > 0).ToDictionary(place => place.Key, place => place.Lines);
}
