using System.Text.RegularExpressions;

namespace Krelo.Bake;

/// <summary>Lists drawings, sounds and texts that nothing uses, and missing ones that the code uses. Names are often composed ("items/keys/" + name), so
/// everything that begins or ends like a string in the code counts as used.</summary>
static partial class UnusedContent
{
    const int MinLength = 3;
    /// <summary>Prefix of clip events that play a sound.</summary>
    const string SoundPrefix = "hear_";
    const string Messages = "src/Game/Core/UtilityGame/Messages.cs";

    public static void Print(string content)
    {
        var root = Path.GetDirectoryName(content)!;
        var words = Words(root, content);
        var parts = words.Where(word => word.Length >= MinLength && (word[^1] is '_' or '/' or '-' || word[0] is '_' or '/')).ToArray();
        bool IsUsed(string name) => words.Contains(name) || words.Contains(name[(name.LastIndexOf('/') + 1)..]) || words.Contains(Variant().Replace(name, ""))
            || Array.Exists(parts, part => part[0] is '_' or '/' ? name.EndsWith(part) : name.StartsWith(part) || name.Contains('/' + part));

        var drawings = Files(Path.Combine(content, "art"), ".svg");
        var sounds = Files(Path.Combine(content, "sounds"), ".ogg").Select(name => Variant().Replace(name, "")).ToHashSet();
        var texts = File.ReadLines(Path.Combine(content, "languages", "English.txt")).Where(line =>
            line.Contains(" = ")).Select(line => line[..line.IndexOf(" = ")]).ToHashSet();
        var code = string.Join('\n', Sources(root).Select(File.ReadAllText));
        var named = TextMember().Matches(File.ReadAllText(Path.Combine(root, Messages))).ToLookup(match => match.Groups[3].Value);
        bool IsTextUsed(string key) =>
            code.Contains($"\"{key}\"") || named[key].Any(match => match.Groups[1].Success || Regex.IsMatch(code, $@"\b{match.Groups[2].Value}\b"));
        PrintNames("Drawings that nobody asks for", drawings.Where(name => !IsUsed(name)));
        PrintNames("Sounds that nobody plays", sounds.Where(name => !IsUsed(name)));
        PrintNames("Texts that nobody says", texts.Where(key => !IsUsed(key) && !IsTextUsed(key)));

        PrintNames("Sounds that are lacking", SoundCall().Matches(code).Select(match => match.Groups[1].Value).Where(name => !sounds.Contains(name)));
        PrintNames("Texts that are lacking", TextCall().Matches(code).Select(match => match.Groups[1].Value).Where(key => key[^1] != '_' && !texts.Contains(key)));
    }

    /// <summary>All source files except the list of text keys: a key in that list counts as used only if other code uses its member, or if it is marked
    /// [PublicApi].</summary>
    static IEnumerable<string> Sources(string root) =>
        Directory.EnumerateFiles(Path.Combine(root, "src"), "*.cs", SearchOption.AllDirectories).Where(file => !file.Replace('\\', '/').EndsWith(Messages));

    static void PrintNames(string what, IEnumerable<string> names)
    {
        string[] all = [.. names.Distinct().Order()];
        Console.WriteLine($"{what}: {all.Length}");
        foreach (var name in all) Console.WriteLine("    " + name);
    }

    static string[] Files(string folder, string kind) =>
        [.. Directory.EnumerateFiles(folder, "*" + kind, SearchOption.AllDirectories).Select(file =>
            Path.GetRelativePath(folder, file)[..^kind.Length].Replace('\\', '/'))];

    /// <summary>Every string in the code, whole and split at its placeholders, and every word of the content.</summary>
    static HashSet<string> Words(string root, string content)
    {
        var words = new HashSet<string>();
        foreach (var file in Sources(root))
        {
            var text = File.ReadAllText(file);
            foreach (Match quoted in Quoted().Matches(text))
                foreach (var part in Placeholder().Split(quoted.Groups[1].Value)) words.Add(part);
            // names of types are also used as file names
            foreach (Match name in Word().Matches(text)) words.Add(name.Value[(name.Value.LastIndexOf('.') + 1)..]);
        }
        string[] kinds = [".csv", ".txt", ".json"];
        foreach (var file in Directory.EnumerateFiles(content, "*", SearchOption.AllDirectories).Where(file =>
            kinds.Contains(Path.GetExtension(file)) && !file.Contains("languages") && Path.GetFileName(file) != "mix.txt"))
        {
            var text = File.ReadAllText(file);
            foreach (Match word in Word().Matches(text)) words.Add(word.Value.StartsWith(SoundPrefix) ? word.Value[SoundPrefix.Length..] : word.Value);
            // an item named "Key Ring" has the text key_ring
            foreach (var cell in text.Split(',', '\n')) words.Add(cell.ToLowerInvariant().Replace(' ', '_'));
        }
        return words;
    }

    [GeneratedRegex("\"([^\"\n]+)\"")] private static partial Regex Quoted();
    [GeneratedRegex(@"\{[^}]*\}")] private static partial Regex Placeholder();
    [GeneratedRegex(@"[\w/.-]+")] private static partial Regex Word();
    [GeneratedRegex(@"(_\d+)+$")] private static partial Regex Variant();
    [GeneratedRegex("(\\[PublicApi\\] public static )?string (\\w+)(?:\\(.*?\\))? => (?:Format\\()?Text\\(\"(\\w+)\"")] private static partial Regex TextMember();
    [GeneratedRegex("PlayOnce\\(\"(\\w+)\"")] private static partial Regex SoundCall();
    [GeneratedRegex("(?:SetTextKey|GetLocalizedString)\\(\"(\\w+)\"")] private static partial Regex TextCall();
}
