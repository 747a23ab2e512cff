/*
 * Checks the switches in two passes over the same list of keys and values, and adds each mistake
 * to Problems. Values that start with true~ and contain a slash are parsed as events, whose
 * length, pause and start are compared with fixed rules and with each other. Values that start
 * with server: are matched with the pages in both directions: each needs a page, and each page
 * needs a switch or a table that mentions it.
 */
using System.Globalization;
using System.Text.Json;

namespace Krelo.Bake;

// Checks content/switches.json: the schedule of the events, and the pages that buttons open.
sealed partial class Bakery
{
    /// <summary>
    /// AuthorsPage is the one page that several buttons may open.
    /// </summary>
    const string Switches = "content/switches.json", PagePrefix = "server:", AuthorsPage = "server:us";
    const int LongestPause = 28;

    /// <summary>Events begin on these days, so that each run contains whole weekends.</summary>
    static readonly DayOfWeek[] firstDays = [DayOfWeek.Monday, DayOfWeek.Thursday];

    void CheckSwitches(string content)
    {
        // The layout isn't a page that a button opens, so it must not be reported as unused.
        const string layout = "frame";
        var pages = Directory.EnumerateFiles(Path.Combine(content, "pages"), "*.html").Select(file => Path.GetFileNameWithoutExtension(file));
        CheckSwitches(File.ReadAllText(Path.Combine(content, "switches.json")), [.. pages.Where(page => page != layout)]);
    }

    internal void CheckSwitches(string text, string[] pages)
    {
        // JsonDocument doesn't tell the line of an entry, so Add searches the raw text for the key
        // in quotes. A key that isn't found gives -1 + 1 = 0, the number used for problems without
        // a line.
        var lines = text.Split('\n');
        using var file = JsonDocument.Parse(text, new() { CommentHandling = JsonCommentHandling.Skip, AllowTrailingCommas = true });
        var switches = file.RootElement.EnumerateObject().Select(entry => (Key: entry.Name, Value: $"{entry.Value}")).ToList();
        void Add(string key, string message) =>
            Problems.Add(new(Switches, Array.FindIndex(lines, line => line.Contains($"\"{key}\"")) + 1, $"{key}: {message}"));

        var events = switches.Where(entry => entry.Value.Contains('/') && entry.Value.StartsWith("true~")).Select(entry =>
        {
            var parts = entry.Value.Split('~', '/');
            // The single & makes all three parses run, so that first, days and period are assigned
            // even if an earlier one fails.
            bool isValid = DateTime.TryParseExact(parts[1], "yyyyMMddHHmmss", CultureInfo.InvariantCulture, DateTimeStyles.None, out var first)
                & int.TryParse(parts[2], out int days) & int.TryParse(parts[3], out int period);
            if (!isValid) Add(entry.Key, $"{entry.Value} should be like true~20260105000000~7/28");
            return (entry.Key, IsValid: isValid, First: first, Days: days, Period: period);
        }).Where(one => one.IsValid).ToList();
        var start = events.Min(one => one.First);
        // Reports only the first broken rule of each event. 7/28 passes: 28 is whole weeks, and
        // the pause is 21 days. 7/42 fails with a pause of 35. If the shortest period is 28, a
        // first run 56 days or more after the earliest is too late.
        foreach (var (key, _, first, days, period) in events)
            if (period % 7 != 0 || days < 7 || period - days is <= 0 or > LongestPause)
                Add(key, $"it runs for {days} of {period} days; "
                    + $"it should run for a week or more, pause for {LongestPause} days or less, and begin again after whole weeks");
            else if (!firstDays.Contains(first.DayOfWeek) || first.TimeOfDay != default)
                Add(key, $"it begins on {first:dddd, d MMMM yyyy, H:mm}; events begin on {string.Join(" or ", firstDays)} at 0:00");
            else if (first >= start.AddDays(events.Min(one => one.Period) * 2))
                Add(key, $"its first run, on {first:d MMMM yyyy}, is long after the first of all events, on {start:d MMMM yyyy}");

        foreach (var (key, value) in switches.Where(entry => entry.Value.StartsWith(PagePrefix)))
            if (!pages.Contains(value[PagePrefix.Length..])) Add(key, $"there is no page {value[PagePrefix.Length..]} in content/pages");
        foreach (var buttons in switches.Where(entry => entry.Value.StartsWith(PagePrefix) && entry.Value != AuthorsPage).GroupBy(entry => entry.Value))
            if (buttons.Count() > 1) Add(buttons.Last().Key, $"it opens the same page as {buttons.First().Key}, {buttons.Key}");
        // Buttons can also be defined in tables, so their text is searched too.
        foreach (var page in pages)
            if (!switches.Exists(entry => entry.Value == PagePrefix + page) && !tables.All.Any(table => table.Text.Contains(PagePrefix + page)))
                Problems.Add(new(Switches, 0, $"no button opens the page {page} any more"));
    }
}
