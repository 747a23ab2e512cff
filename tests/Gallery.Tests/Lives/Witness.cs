using System.Globalization;
using System.Reflection;
using System.Text.Json.Nodes;
using System.Text.RegularExpressions;
using Krelo.Engine;
using Krelo.Modes;

namespace Krelo.Gallery.Tests;

/// <summary>What came of one press: what lies on the disk now, what there is to see, and what was heard and counted.</summary>
sealed record Deed(string Name, List<string> Saved, List<string> Shown, List<string> Heard)
{
    public IEnumerable<string> Lines => [.. Saved.Select(line => $"{Name}: {line}"), $"{Name} is heard: {string.Join(", ", Heard)}", $"{Name} shows: {string.Join(" | ", Shown)}"];
}

/// <summary>Sees everything that a player, his disk, or a maker's statistics would notice.</summary>
sealed partial class Witness(Stage stage, List<string> counted)
{
    const int MostLines = 80;

    static readonly Dictionary<Type, MemberInfo[]> known = [];
    static readonly string[] untold = ["IsHovered", "IsFocused", "Order", "Enabled", "IsGone", "TakesInput", "TakesFocus", "KeepsTo"];

    Dictionary<string, string> disk = [];
    int heard;

    /// <summary>What was before now is no news.</summary>
    public void Look()
    {
        disk = Disk();
        counted.Clear();
        heard = stage.Service<Sound>().Heard.Count;
    }

    public Deed Tell(string name)
    {
        var now = Disk();
        var sounds = stage.Service<Sound>().Heard;
        var deed = new Deed(name, Fold([.. Differ(disk, now)]), [.. Shown()], [.. sounds.Skip(heard <= sounds.Count ? heard : 0), .. counted.Select(Plain)]);
        (disk, heard) = (now, sounds.Count);
        counted.Clear();
        return deed;
    }

    // ---- the disk

    Dictionary<string, string> Disk() => stage.Service<Settings>().Copy(key => !key.Contains(".copy") && key != "PlayedAt");

    static IEnumerable<string> Differ(Dictionary<string, string> before, Dictionary<string, string> now)
    {
        foreach (var key in before.Keys.Union(now.Keys).Order(StringComparer.Ordinal))
        {
            var (old, text) = (before.GetValueOrDefault(key, ""), now.GetValueOrDefault(key, ""));
            if (old == text) continue;
            var (from, to) = (Parts(old), Parts(text));
            foreach (var part in from.Keys.Union(to.Keys))
                if (from.GetValueOrDefault(part, "") is var was && to.GetValueOrDefault(part, "") is var isNow && was != isNow)
                    yield return long.TryParse(was, out long less) && long.TryParse(isNow, out long more) ? $"{key}{part} {more - less:+0;-0}" : $"{key}{part}: {was} > {isNow}";
        }
    }

    /// <summary>Of a whole save one line for each kind of thing.</summary>
    static List<string> Fold(List<string> lines) => lines.Count < MostLines ? lines
        : [.. lines.GroupBy(line => Places().Replace(line[..(line.IndexOf(':') is var end and >= 0 ? end : line.LastIndexOf(' '))], "[]")).Select(kind => string.Join(", ", kind))];

    static Dictionary<string, string> Parts(string text)
    {
        var parts = new Dictionary<string, string>();
        if (text.StartsWith("t{") || text.StartsWith("t["))
            foreach (var (i, record) in text[1..].Split('\n', StringSplitOptions.RemoveEmptyEntries).Index()) Read(i == 0 ? "" : $"/{i}", JsonNode.Parse(record));
        else parts[""] = Plain(text);
        return parts;

        void Read(string path, JsonNode? node)
        {
            if (node is JsonObject inside) foreach (var (name, part) in inside) Read($"{path}.{name}", part);
            else if (node is JsonArray list) foreach (var (i, one) in list.Index()) Read($"{path}[{i}]", one);
            else parts[path] = Plain(node?.ToJsonString() ?? "");
        }
    }

    /// <summary>Without what is drawn anew for each game, and without the last digits of what was reckoned.</summary>
    public static string Plain(string text) => Fractions().Replace(WithoutMe(Numbers().Replace(text, "#")),
        number => double.Parse(number.Value, CultureInfo.InvariantCulture).ToString("G5", CultureInfo.InvariantCulture));

    /// <summary>Players are called like whoever sits at the machine, as long as nobody says otherwise.</summary>
    public static string WithoutMe(string text) => text.Contains(Environment.UserName) ? me.Replace(text, "#") : text;

    static readonly Regex me = new($"""(?<="){Regex.Escape(Environment.UserName)}(?=\\?")""");

    [GeneratedRegex("[0-9a-f]{32}|[0-9]{12,}")]
    private static partial Regex Numbers();
    [GeneratedRegex(@"\d\d:\d\d:\d\d [AP]M")]
    private static partial Regex Hours();
    [GeneratedRegex(@"\[\d+\]")]
    private static partial Regex Places();
    [GeneratedRegex(@"\d+\.\d+")]
    private static partial Regex Fractions();

    // ---- the screen

    IEnumerable<string> Shown()
    {
        yield return stage.Scenes.Current is "mainMenu" or "SelectCharacter" ? stage.Scenes.Current : $"{stage.Scenes.Current} {OfMatch()}";
        foreach (var root in stage.Roots.ToArray())
            foreach (var line in Below(root)) yield return Hours().Replace(WithoutMe(Numbers().Replace(line, "#")), AtGreenwich);
    }

    /// <summary>The hours of an event are told as the player's own clock has them.</summary>
    string AtGreenwich(Match hour) =>
        (DateTime.Parse(hour.Value, CultureInfo.InvariantCulture) - TimeZoneInfo.Local.GetUtcOffset(stage.Clock.Calendar())).ToString("HH:mm", CultureInfo.InvariantCulture);

    static string OfMatch() => string.Join(' ', typeof(DataSceneManager).GetFields().Select(field => (field.Name, Value: field.GetValue(DataSceneManager.Instance)))
        .Where(field => field.Value != null && (field.Value.GetType().IsPrimitive || field.Value is string or Enum))
        .Select(field => string.Create(CultureInfo.InvariantCulture, $"{field.Name}:{field.Value}")));

    static IEnumerable<string> Below(SceneObject thing)
    {
        if (!thing.IsShown) yield break;
        foreach (var part in thing.Components)
            if (part is Widget widget) yield return $"{thing.Name}{Say(widget)}{Place(widget)}";
            else if (part is Figure figure) yield return $"{thing.Name} {figure.Name} {figure.Skin} {figure.Playing(0)?.Name} {Whole(thing.World.M31)},{Whole(thing.World.M32)}";
        foreach (var child in thing.Children)
            foreach (var line in Below(child)) yield return line;
    }

    static string Place(Widget widget) => $" {Whole(widget.Object.World.M31)},{Whole(widget.Object.World.M32)} {Whole(widget.Width)}x{Whole(widget.Height)}";
    static int Whole(float number) => (int)MathF.Round(number);

    static string Say(Widget widget) => string.Concat(Told(widget.GetType()).Select(one => ((one as PropertyInfo)?.GetValue(widget) ?? (one as FieldInfo)?.GetValue(widget)) switch
    {
        null or "" or false or 0 => "",
        Colour colour => colour == Colour.White ? "" : $" {colour.R:x2}{colour.G:x2}{colour.B:x2}",
        string text => $" \"{text.ReplaceLineEndings("|")}\"",
        var value => $" {one.Name}:{value}",
    }));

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
