using System.Globalization;
using System.Reflection;
using System.Text.RegularExpressions;
using Krelo.Engine;

namespace Krelo.Gallery.Tests;

/// <summary>Sees everything that a player, his disk, or a maker's statistics would notice, and tells of each deed only what it has changed.</summary>
sealed partial class Witness(Stage stage, List<string> counted)
{
    const int Longest = 200, LabelLength = 24;
    /// <summary>Where so much is new a leaf was turned.</summary>
    const int Leaf = 12;
    /// <summary>The most texts in a row.</summary>
    const int Row = 6;
    /// <summary>So many sounds are forgotten at once.</summary>
    const int Forgotten = 1000;

    /// <summary>Where no window is open.</summary>
    public const string Street = "the street";

    static readonly Dictionary<Type, MemberInfo[]> known = [];
    /// <summary>What the pointer and the machine have to do with it, how it is laid out, and what somebody does who stands about.</summary>
    static readonly string[] untold =
    [
        "IsHovered", "IsFocused", "Order", "Enabled", "IsGone", "TakesInput", "TakesFocus", "KeepsTo",
        "Fill", "Fit", "Shape", "TextAlign", "Rest", "Way", "IsQuiet", "Answers", "Watches", "IsCentred", "Look", "Opens", "IsFront", "CornersLeft", "HoldsKeys",
        "left", "LooksLeft", "heard", "calls", "blow", "wakes",
    ];

    /// <summary>What something says, and in which window.</summary>
    readonly record struct Sight(string Window, string Words);

    Dictionary<string, string> disk = [];
    Dictionary<Component, Sight> seen = [];
    string front = Street;
    int heard;

    /// <summary>What was before now is no news.</summary>
    public void Look(string newFront)
    {
        disk = Disk();
        counted.Clear();
        heard = stage.Service<Sound>().Heard.Count;
        seen = Screen().ToDictionary(one => one.Part, one => one.Sight);
        front = newFront;
    }

    /// <summary>Line by line a place, a tab and what was met there; and behind another tab one form of many, or nothing where it matters who he is.</summary>
    /// <param name="where">What he did, and where.</param>
    /// <param name="label">What stands on that button.</param>
    /// <param name="newFront">The window that he sees now.</param>
    public List<string> Tell(string where, string label, string newFront)
    {
        var (now, sounds, screen) = (Disk(), stage.Service<Sound>().Heard, Screen().ToList());
        var (things, notes) = Changes.Between(disk, now);
        List<string> lines =
        [
            .. things.Count > 0 ? [$"{where}\t{label} {Short(string.Join(", ", things))}\t"] : (string[])[],
            .. newFront != front ? [$"{where}\topens {newFront}\t"] : (string[])[],
            .. notes.Select(note => $"{where}\tnotes {Short(note)}"),
            .. sounds.Skip(heard > sounds.Count ? heard - Forgotten : heard).Distinct().Select(sound => $"{where}\tsounds {sound}"),
            .. counted.Select(line => $"{where}\t{Digits().Replace(Plain(line), "#")}"),
            .. newFront != front ? (string[])[] : News(where, screen),
        ];
        if (lines.Count == 0) lines.Add($"{where}\tdoes nothing");
        (disk, heard, seen, front) = (now, sounds.Count, screen.ToDictionary(one => one.Part, one => one.Sight), newFront);
        counted.Clear();
        return lines;
    }

    /// <summary>What changes before his eyes, as long as no leaf was turned. What is written there depends on what he owns.</summary>
    IEnumerable<string> News(string where, List<(Component Part, Sight Sight)> screen)
    {
        var before = seen.Values.ToHashSet();
        var fresh = screen.FindAll(one => one.Sight.Words != "" && !before.Contains(one.Sight));
        return fresh.Count > Leaf ? [] : fresh.Where(one => seen.ContainsKey(one.Part)).Select(one => $"{where}\tchanges {Digits().Replace(Quoted().Replace(one.Sight.Words, ""), "#")}");
    }

    static string Short(string text) => text.Length > Longest ? text[..Longest] + "…" : text;

    Dictionary<string, string> Disk() => Disk(stage);
    /// <summary>All that is kept of a game.</summary>
    public static Dictionary<string, string> Disk(Stage stage) => stage.Service<Settings>().Copy(key => !key.Contains(".copy") && key is not ("PlayedAt" or "DeviceIdentity"));

    // ---- words

    /// <summary>Without what is drawn anew for each game, and without the last digits of what was reckoned.</summary>
    public static string Plain(string text) => Fractions().Replace(WithoutMe(Numbers().Replace(text, "#")),
        number => double.Parse(number.Value, CultureInfo.InvariantCulture).ToString("G5", CultureInfo.InvariantCulture));

    /// <summary>Players are called like whoever sits at the machine, as long as nobody says otherwise.</summary>
    public static string WithoutMe(string text) => text.Contains(name) ? me.Replace(text, "#") : text;

    static readonly string name = Environment.UserName;    // each time it is asked for, a file is read
    static readonly Regex me = new($"""(?<="){Regex.Escape(name)}(?=\\?")""");

    [GeneratedRegex("[0-9a-f]{32}|[0-9]{12,}")]
    private static partial Regex Numbers();
    [GeneratedRegex(@"\d+")]
    private static partial Regex Digits();
    [GeneratedRegex(@"\d\d:\d\d:\d\d [AP]M")]
    private static partial Regex Hours();
    [GeneratedRegex(@"(\d+):(\d\d):\d\d(?! [AP]M)| ?""\d\d:\d\d""|(?<="")\d+ s(?="")|_wink(?="")")]
    private static partial Regex Countdowns();
    [GeneratedRegex(@"\d+\.\d+")]
    private static partial Regex Fractions();

    /// <summary>The hours of an event are told as the player's own clock has them.</summary>
    string AtGreenwich(Match hour) =>
        (DateTime.Parse(hour.Value, CultureInfo.InvariantCulture) - TimeZoneInfo.Local.GetUtcOffset(stage.Clock.Calendar())).ToString("HH:mm", CultureInfo.InvariantCulture);

    /// <summary>How long something lasts yet depends on how long he has been here: hours are enough. Nobody minds who winks.</summary>
    static string Lasting(string text) => Countdowns().Replace(text, time =>
        time.Groups[1].Length > 0 ? $"{int.Parse(time.Groups[1].Value) + (time.Groups[2].Value[0] >= '3' ? 1 : 0)} h" : "");

    /// <summary>What stands on a button, but for its price.</summary>
    public static string WordsOn(Widget button) =>
        string.Join(' ', Quoted().Matches(WithoutMe(Hours().Replace(string.Concat(button.Object.GetAllBelow<Widget>().Select(part => Say(part))), ""))).Select(text => text.Groups[1].Value)
            .Where(text => text.Trim() != "" && !text.Contains('/') && !text.Any(char.IsDigit)).Distinct()) is { Length: > 0 } text
            ? $"\"{Lasting(text.Length > LabelLength ? text[..LabelLength] : text)}\"" : "";

    [GeneratedRegex(" *\"([^\"]*)\"")]
    private static partial Regex Quoted();

    // ---- the screen

    /// <summary>Everybody on the screen, and what he says; nothing if he is only painted.</summary>
    public IEnumerable<(Component Part, string Words)> Read() => Screen().Select(one => (one.Part, one.Sight.Words));

    IEnumerable<(Component Part, Sight Sight)> Screen() => stage.Roots.ToArray().SelectMany(root => Below(root, root.Name));

    IEnumerable<(Component, Sight)> Below(SceneObject thing, string window)
    {
        if (!thing.IsShown) yield break;
        if (thing.Get<Window>() != null) window = thing.Name;
        foreach (var part in thing.Components)
            if (part is Widget widget)
            {
                var words = Say(widget);
                yield return (widget, new(window, words == "" ? "" : (widget is Label ? Column(thing) : thing.Name) + Hours().Replace(WithoutMe(Numbers().Replace(Lasting(words), "#")), AtGreenwich)));
            }
            else if (part is Figure figure) yield return (figure, new(window, $"{thing.Name} {figure.Name} {figure.Skin}".TrimEnd()));
        foreach (var child in thing.Children)
            foreach (var one in Below(child, window)) yield return one;
    }

    /// <summary>Texts of one row are often called alike. In a long list nobody counts them.</summary>
    static string Column(SceneObject text) =>
        text.Parent?.Children.Where(other => other.Name == text.Name).ToList() is { Count: <= Row } row && row.IndexOf(text) is > 0 and var before ? $"{text.Name}{before + 1}" : text.Name;

    static IEnumerable<(string Name, object? Value)> Values(Widget widget) => Told(widget.GetType()).Select(one => (one.Name, (one as PropertyInfo)?.GetValue(widget) ?? (one as FieldInfo)?.GetValue(widget)));

    static string Say(Widget widget) => string.Concat(Values(widget).Where(one => !untold.Contains(one.Name)).Select(one => one.Value switch
        {
            null or "" or false or 0 or Colour => "",
            string text => text.StartsWith("paper/") ? "" : $" \"{text.ReplaceLineEndings("|")}\"",
            var value => $" {one.Name}:{value}",
        }).Distinct(StringComparer.OrdinalIgnoreCase));

    /// <summary>What can be set, and what the game's own widgets keep to paint it later.</summary>
    static MemberInfo[] Told(Type type)
    {
        lock (known)
            return known.TryGetValue(type, out var told) ? told : known[type] =
            [
                .. type.GetProperties(BindingFlags.Instance | BindingFlags.Public)
                    .Where(one => one.GetIndexParameters().Length == 0 && one.CanRead && one.CanWrite && !untold.Contains(one.Name) && IsPlain(one.PropertyType))
                    .OrderBy(one => one.Name, StringComparer.Ordinal),
                .. type.GetFields(BindingFlags.Instance | BindingFlags.NonPublic | BindingFlags.DeclaredOnly)
                    .Where(one => one.Name[0] != '<' && type.Assembly != typeof(Widget).Assembly && IsPlain(one.FieldType)).OrderBy(one => one.Name, StringComparer.Ordinal),
            ];
    }

    static bool IsPlain(Type type) => type == typeof(int) || type == typeof(bool) || type == typeof(string) || type == typeof(Colour) || type.IsEnum;
}
