using System.Globalization;
using System.Numerics;
using System.Reflection;
using System.Text.RegularExpressions;
using Krelo.Engine;
using Krelo.Modes;

namespace Krelo.Gallery.Tests;

/// <summary>Sees everything that a player, his disk, or a maker's statistics would notice, and tells of each deed only what it has changed.</summary>
sealed partial class Witness(Stage stage, List<string> counted)
{
    const int Longest = 200, LabelLength = 24;
    /// <summary>Where so much is new a leaf was turned.</summary>
    const int Leaf = 12;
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

    /// <summary>What something says, and in which window; a clock says something else each time.</summary>
    readonly record struct Sight(string Window, string Name, string Words, bool IsClock);

    Dictionary<string, string> disk = [];
    Dictionary<Component, Sight> seen = [];
    readonly Dictionary<Component, Matrix3x2> places = [];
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

    /// <summary>Looks where everything stands.</summary>
    public void Wait()
    {
        places.Clear();
        foreach (var root in stage.Roots)
            foreach (var widget in root.GetAllBelow<Widget>()) places[widget] = widget.Object.World;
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
            .. sounds.Skip(heard > sounds.Count ? heard - Forgotten : heard).Distinct().Select(sound => $"{where}\tsounds\t {sound}"),
            .. counted.Select(line => $"{where}\t{Plain(line)}"),
            .. News(where, screen, newFront != front),
            .. stage.Scenes.Current is "mainMenu" or "SelectCharacter" ? [] : OfMatch().Select(field => $"{where}\tplays {field}"),
        ];
        if (lines.Count == 0) lines.Add($"{where}\tdoes nothing");
        lines.AddRange(from one in screen
                       where one.Part is Widget && !one.Sight.IsClock && places.TryGetValue(one.Part, out var place) && place == one.Part.Object.World
                       select $"{one.Sight.Window}\t@{one.Sight.Name}\t{Looks((Widget)one.Part)}");
        (disk, heard, seen, front) = (now, sounds.Count, screen.ToDictionary(one => one.Part, one => one.Sight), newFront);
        counted.Clear();
        return lines;
    }

    /// <summary>What a window shows belongs to it, whoever has opened it; what changes before his eyes belongs to what he did.</summary>
    IEnumerable<string> News(string where, List<(Component Part, Sight Sight)> screen, bool isOther)
    {
        var before = seen.Values.Select(sight => (sight.Window, sight.Words)).ToHashSet();
        var fresh = screen.Where(one => one.Sight.Words != "" && !before.Contains((one.Sight.Window, one.Sight.Words))).ToList();
        return fresh.Select(one => !isOther && fresh.Count <= Leaf && seen.TryGetValue(one.Part, out var old)
            ? $"{where}\tchanges {More(old.Words, one.Sight.Words)}" : $"{one.Sight.Window}\t{one.Sight.Words}");
    }

    public static string Short(string text, int longest = Longest) => text.Length > longest ? $"{text[..longest]}… {Letters.Of(text)}" : text;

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
    [GeneratedRegex(@"\d\d:\d\d:\d\d [AP]M")]
    private static partial Regex Hours();
    [GeneratedRegex(@"(\d+):(\d\d):\d\d(?! [AP]M)| ?""\d\d:\d\d""|(?<="")\d+ s(?="")|_wink(?="")")]
    private static partial Regex Countdowns();
    [GeneratedRegex(@"\d+\.\d+")]
    private static partial Regex Fractions();
    [GeneratedRegex(@"\d[\d,]*")]
    private static partial Regex Amounts();

    /// <summary>The hours of an event are told as the player's own clock has them.</summary>
    string AtGreenwich(Match hour) =>
        (DateTime.Parse(hour.Value, CultureInfo.InvariantCulture) - TimeZoneInfo.Local.GetUtcOffset(stage.Clock.Calendar())).ToString("HH:mm", CultureInfo.InvariantCulture);

    /// <summary>How long something lasts yet depends on how long he has been here: hours are enough. Nobody minds who winks.</summary>
    static string Lasting(string text) => Countdowns().Replace(text, time =>
        time.Groups[1].Length > 0 ? $"{int.Parse(time.Groups[1].Value) + (time.Groups[2].Value[0] >= '3' ? 1 : 0)} h" : "");

    /// <summary>What stands on a button: a price, most often.</summary>
    public static string WordsOn(Widget button) =>
        string.Join(' ', Quoted().Matches(WithoutMe(Hours().Replace(string.Concat(button.Object.GetAllBelow<Widget>().Select(part => Say(part))), ""))).Select(text => text.Groups[1].Value)
            .Where(text => text.Trim() != "" && !text.Contains('/')).Distinct()) is { Length: > 0 } text
            ? $"\"{Lasting(text.Length > LabelLength ? text[..LabelLength] : text)}\"" : "";

    [GeneratedRegex("\"([^\"]*)\"")]
    private static partial Regex Quoted();

    /// <summary>A number that has grown is told by how much.</summary>
    static string More(string before, string now)
    {
        var (was, isNow) = (Amounts().Matches(before), Amounts().Matches(now));
        if (was.Count != isNow.Count || Amounts().Replace(before, "#") != Amounts().Replace(now, "#")) return now;
        int i = 0;
        return Amounts().Replace(now, _ =>
        {
            var (less, more) = (long.Parse(was[i].Value.Replace(",", "")), long.Parse(isNow[i++].Value.Replace(",", "")));
            return less == more ? "#" : $"{more - less:+0;-0}";
        });
    }

    // ---- the screen

    /// <summary>Everybody on the screen, and what he says; nothing if he is only painted.</summary>
    public IEnumerable<(Component Part, string Words)> Read() => Screen().Select(one => (one.Part, one.Sight.Words));

    IEnumerable<(Component Part, Sight Sight)> Screen() => stage.Roots.ToArray().SelectMany(root => Below(root, root.Name));

    static IEnumerable<string> OfMatch() => typeof(DataSceneManager).GetFields().Select(field => (field.Name, Value: field.GetValue(DataSceneManager.Instance)))
        .Where(field => field.Value != null && (field.Value.GetType().IsPrimitive || field.Value is string or Enum))
        .Select(field => string.Create(CultureInfo.InvariantCulture, $"{field.Name}:{field.Value}"));

    IEnumerable<(Component, Sight)> Below(SceneObject thing, string window)
    {
        if (!thing.IsShown) yield break;
        if (thing.Get<Window>() != null) window = thing.Name;
        foreach (var part in thing.Components)
            if (part is Widget widget)
            {
                var words = Say(widget);
                var (lasting, name) = (Lasting(words), widget is Label ? Column(thing) : thing.Name);
                yield return (widget, new(window, name, words == "" ? "" : name + Hours().Replace(WithoutMe(Numbers().Replace(lasting, "#")), AtGreenwich), lasting != words));
            }
            else if (part is Figure figure) yield return (figure, new(window, thing.Name, $"{thing.Name} {figure.Name} {figure.Skin}".TrimEnd(), false));
        foreach (var child in thing.Children)
            foreach (var one in Below(child, window)) yield return one;
    }

    /// <summary>Texts of one row are often called alike.</summary>
    static string Column(SceneObject text) =>
        text.Parent?.Children.TakeWhile(other => other != text).Count(other => other.Name == text.Name) is > 0 and var before ? $"{text.Name}{before + 1}" : text.Name;

    /// <summary>Where it stands, how large it is, and its colours.</summary>
    static string Looks(Widget widget) =>
        $"{Whole(widget.Object.World.M31)},{Whole(widget.Object.World.M32)} {Whole(widget.Width)}x{Whole(widget.Height)}{string.Concat(Values(widget).Select(one => one.Value).OfType<Colour>().Where(colour => colour != Colour.White).Distinct().Select(colour => $" #{colour.R:x2}{colour.G:x2}{colour.B:x2}"))}";
    static long Whole(float number) => Writer.Whole(number);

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
