using System.Globalization;
using System.Reflection;
using System.Text.RegularExpressions;
using Krelo.Engine;

namespace Krelo.Gallery.Tests;

/// <summary>Records everything that an action changes: the screen, the saved data, sounds and analytics.</summary>
sealed partial class ChangeRecorder(Stage stage, List<string> counted)
{
    const int MaxTextLength = 200, LabelLength = 24;
    /// <summary>Number of new texts from which on the whole page counts as changed, and isn't listed.</summary>
    const int NewPageTexts = 12;
    /// <summary>Maximum number of texts of one name that are numbered.</summary>
    const int MaxNumberedTexts = 6;
    /// <summary>The engine discards this many old entries of its sound log at once.</summary>
    const int DiscardedSounds = 1000;

    /// <summary>Name of the main menu without an open window.</summary>
    public const string Street = "the street";

    static readonly Dictionary<Type, MemberInfo[]> membersByType = [];
    /// <summary>Properties that aren't recorded: they depend on pointer, focus, layout or idle animations.</summary>
    internal static readonly string[] ignoredMembers =
    [
        "IsHovered", "IsFocused", "Order", "Enabled", "IsDestroyed", "TakesInput", "TakesFocus", "Anchors",
        "Fill", "Fit", "Shape", "TextAlign", "Snap", "Direction", "RootMotion", "IsSilent", "ReactsToClicks",
        "LooksAtMouse", "IsCentred", "Look", "Opens", "IsFront", "CornersLeft", "KeepsFocus", "left", "LooksLeft", "heard", "calls", "blow", "wakes",
    ];

    /// <summary>The description of a widget and the window that it belongs to.</summary>
    readonly record struct Sight(string Window, string Words);

    Dictionary<string, string> savedData = [];
    Dictionary<Component, Sight> seen = [];
    Dictionary<Figure, string> clips = [];
    string front = Street;
    /// <summary>Whether the last action has opened another window or page.</summary>
    public bool HasOpened { get; private set; }
    int heard;

    /// <summary>Sets the state with which the next action is compared.</summary>
    public void SetBaseline(string newFront)
    {
        savedData = ReadSavedData();
        counted.Clear();
        heard = stage.Service<Sound>().RequestedSounds.Count;
        seen = Screen().ToDictionary(one => one.Part, one => one.Sight);
        clips = Clips();
        front = newFront;
    }

    /// <summary>Lists the changes since the last call as "place, tab, change", with a further tab and a variant, which is empty if it matters which player
    /// meets the change.</summary>
    /// <param name="where">The action and its place.</param>
    /// <param name="label">Text on the pressed button.</param>
    /// <param name="newFront">The front window after the action.</param>
    public List<string> ListChanges(string where, string label, string newFront)
    {
        var now = ReadSavedData();
        var sounds = stage.Service<Sound>().RequestedSounds;
        var screen = Screen().ToList();
        var (things, notes) = Changes.Between(savedData, now);
        List<string> lines =
        [
            .. things.Count > 0 ? [$"{where}\t{label} {Short(string.Join(", ", things))}\t"] : (string[])[],
            .. newFront != front ? [$"{where}\topens {newFront}\t"] : (string[])[],
            .. notes.Select(note => $"{where}\tnotes {Short(note)}"),
            .. sounds.Skip(heard > sounds.Count ? heard - DiscardedSounds : heard).Distinct().Select(sound => $"{where}\tsounds {sound}"),
            .. counted.Select(line => $"{where}\t{Digits().Replace(Normalize(line), "#")}"),
            .. newFront != front ? (string[])[] : ListChangedWidgets(where, screen),
            .. Clips().Where(one => one.Value != "" && clips.GetValueOrDefault(one.Key, one.Value) != one.Value)
                .Select(one => $"{where}\t{Digits().Replace(one.Key.Object.Name, "#")} plays {one.Value}"),
        ];
        HasOpened = newFront != front;
        if (lines.Count == 0) lines.Add($"{where}\tdoes nothing");
        savedData = now;
        heard = sounds.Count;
        seen = screen.ToDictionary(one => one.Part, one => one.Sight);
        clips = Clips();
        front = newFront;
        counted.Clear();
        return lines;
    }

    /// <summary>Widgets that have changed, unless the whole page has. Their texts are left out, because they depend on what the player owns.</summary>
    IEnumerable<string> ListChangedWidgets(string where, List<(Component Part, Sight Sight)> screen)
    {
        var before = seen.Values.ToHashSet();
        var fresh = screen.FindAll(one => one.Sight.Words != "" && !before.Contains(one.Sight));
        return fresh.Count > NewPageTexts ? [] : fresh.Where(one => seen.ContainsKey(one.Part))
            .Select(one => $"{where}\tchanges {Digits().Replace(Quoted().Replace(one.Sight.Words, ""), "#")}");
    }

    /// <summary>The clips that visible figures play once. Attacks have one name, because they depend on those before.</summary>
    Dictionary<Figure, string> Clips() => stage.FindAll<Figure>().ToDictionary(figure => figure, figure =>
        Enumerable.Range(0, 4).Select(track => figure.Playing(track)).LastOrDefault(entry => entry is { Loop: false })?.Clip.Name is { } clip
            ? clip.StartsWith("attack_") ? "an attack" : clip : "");

    static string Short(string text) => text.Length > MaxTextLength ? text[..MaxTextLength] + "…" : text;

    Dictionary<string, string> ReadSavedData() => ReadSavedData(stage);
    /// <summary>All saved data of a game.</summary>
    public static Dictionary<string, string> ReadSavedData(Stage stage) =>
        stage.Service<Settings>().Export(key => !key.Contains(".copy") && key is not ("PlayedAt" or "DeviceIdentity"));

    // ---- words

    /// <summary>Removes random ids, and rounds computed numbers.</summary>
    public static string Normalize(string text) => Fractions().Replace(WithoutUserName(Numbers().Replace(text, "#")),
        number => double.Parse(number.Value, CultureInfo.InvariantCulture).ToString("G5", CultureInfo.InvariantCulture));

    /// <summary>Removes the name of the system's user, which is the default name of a player.</summary>
    public static string WithoutUserName(string text) => text.Contains(name) ? quotedUserName.Replace(text, "#") : text;

    /// <summary>A text with all numbers replaced.</summary>
    public static string WithoutNumbers(string text) => Digits().Replace(Normalize(text.ReplaceLineEndings("|")), "#");

    static readonly string name = Environment.UserName;    // cached, because each call reads a file
    static readonly Regex quotedUserName = new($"""(?<="){Regex.Escape(name)}(?=\\?")""");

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

    /// <summary>Events are displayed in local time; converts it back to UTC.</summary>
    string ToUtc(Match hour) =>
        (DateTime.Parse(hour.Value, CultureInfo.InvariantCulture) - TimeZoneInfo.Local.GetUtcOffset(stage.Clock.Calendar()))
            .ToString("HH:mm", CultureInfo.InvariantCulture);

    /// <summary>Rounds countdowns to hours, because they depend on the time spent so far. Removes winking faces, which are random.</summary>
    static string RoundCountdowns(string text) => Countdowns().Replace(text, time =>
        time.Groups[1].Length > 0 ? $"{int.Parse(time.Groups[1].Value) + (time.Groups[2].Value[0] >= '3' ? 1 : 0)} h" : "");

    /// <summary>The text on a button without its price.</summary>
    public static string TextOf(Widget button) =>
        string.Join(' ', Quoted().Matches(WithoutUserName(Hours().Replace(string.Concat(button.Object.GetAllInDescendants<Widget>().Select(part => Describe(part))), "")))
            .Select(text => text.Groups[1].Value)
            .Where(text => text.Trim() != "" && !text.Contains('/') && !text.Any(char.IsDigit)).Distinct()) is { Length: > 0 } text
            ? $"\"{RoundCountdowns(text.Length > LabelLength ? text[..LabelLength] : text)}\"" : "";

    [GeneratedRegex(" *\"([^\"]*)\"")]
    private static partial Regex Quoted();

    // ---- the screen

    /// <summary>All visible widgets and figures with their descriptions, which are empty for mere decoration.</summary>
    public IEnumerable<(Component Part, string Words)> Read() => Screen().Select(one => (one.Part, one.Sight.Words));

    IEnumerable<(Component Part, Sight Sight)> Screen() => stage.Roots.ToArray().SelectMany(root => DescribeTree(root, root.Name));

    IEnumerable<(Component, Sight)> DescribeTree(SceneObject thing, string window)
    {
        if (!thing.IsShown) yield break;
        if (thing.Get<Window>() != null) window = thing.Name;
        foreach (var part in thing.Components)
            if (part is Widget widget)
            {
                var words = Describe(widget);
                yield return (widget, new(window, words == "" ? ""
                    : (widget is Label ? NumberedName(thing) : thing.Name) + Hours().Replace(WithoutUserName(Numbers().Replace(RoundCountdowns(words), "#")), ToUtc)));
            }
            else if (part is Figure figure) yield return (figure, new(window, string.Join(' ', Words(thing, figure))));
        foreach (var child in thing.Children)
            foreach (var one in DescribeTree(child, window)) yield return one;
    }

    /// <summary>A figure's name, kind, costume, and drawings of weapon and armour if these aren't the first ones.</summary>
    static IEnumerable<string> Words(SceneObject thing, Figure figure) => new[] { thing.Name, figure.Name, figure.Skin }
        .Concat(figure.AttachedDrawings.Where(drawing => drawing.StartsWith("weapon") || drawing.StartsWith("torso"))).Where(word => word != "");

    /// <summary>The name of a text. Texts with the same name in a short row are numbered.</summary>
    static string NumberedName(SceneObject text) =>
        text.Parent?.Children.Where(other => other.Name == text.Name).ToList() is { Count: <= MaxNumberedTexts } row
            && row.IndexOf(text) is > 0 and var before ? $"{text.Name}{before + 1}" : text.Name;

    static IEnumerable<(string Name, object? Value)> Values(Widget widget) =>
        ListedMembers(widget.GetType()).Select(one => (one.Name, (one as PropertyInfo)?.GetValue(widget) ?? (one as FieldInfo)?.GetValue(widget)));

    static string Describe(Widget widget) => string.Concat(Values(widget).Where(one => !ignoredMembers.Contains(one.Name)).Select(one => one.Value switch
        {
            null or "" or false or 0 or Colour => "",
            string text => text.StartsWith("paper/") ? "" : $" \"{text.ReplaceLineEndings("|")}\"",
            var value => $" {one.Name}:{value}",
        }).Distinct(StringComparer.OrdinalIgnoreCase));

    /// <summary>The public properties of a type, and the private fields of the game's own widgets, which determine what they draw.</summary>
    static MemberInfo[] ListedMembers(Type type)
    {
        lock (membersByType)
            return membersByType.TryGetValue(type, out var told) ? told : membersByType[type] =
            [
                .. type.GetProperties(BindingFlags.Instance | BindingFlags.Public)
                    .Where(one => one.GetIndexParameters().Length == 0 && one.CanRead
                        && one.CanWrite && !ignoredMembers.Contains(one.Name) && IsPlain(one.PropertyType))
                    .OrderBy(one => one.Name, StringComparer.Ordinal),
                .. type.GetFields(BindingFlags.Instance | BindingFlags.NonPublic | BindingFlags.DeclaredOnly)
                    .Where(one => one.Name[0] != '<' && type.Assembly != typeof(Widget).Assembly && IsPlain(one.FieldType))
                    .OrderBy(one => one.Name, StringComparer.Ordinal),
            ];
    }

    static bool IsPlain(Type type) => type == typeof(int) || type == typeof(bool) || type == typeof(string) || type == typeof(Colour) || type.IsEnum;
}
