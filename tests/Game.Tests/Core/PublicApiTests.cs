global using Krelo.Spare;
using System.Text.RegularExpressions;
using Krelo.Engine;

namespace Krelo.Tests.Core;

public partial class PublicApiTests
{
    [GeneratedRegex(@"//[^\n]*")]
    private static partial Regex Comment();

    [GeneratedRegex(@"[A-Za-z_]\w*")]
    private static partial Regex Word();

    /// <summary>Matches a visible member with its names: "public int goldMax, soulMax;" has two.</summary>
    [GeneratedRegex(@"^ +(?<mark>\[PublicApi\] )?(?:\[[^\]\n]*\] )*(?:public|internal|protected internal|protected) (?!override)(?:(?:static|virtual|abstract|readonly|const|sealed|required|new|async|partial|unsafe|event) )*(?!(?:class|enum|record|struct|interface|delegate|override) )(?:\([^()\n]*\)|[\w.]+(?:<[^()=;\n]*>)?)[\[\]?,]* (?<name>\w+)(?:(?= *[({<]| *=>|\n)|(?: = [^,;\n]+)?(?:, (?<name>\w+)(?: = [^,;\n]+)?)*;|(?= =))", RegexOptions.Multiline)]
    private static partial Regex MemberDeclaration();

    /// <summary>Matches a type. Files with static classes aren't checked, because extension methods are used without the name of their class.</summary>
    [GeneratedRegex(@"^(?:public |internal |sealed |abstract |partial |readonly )*(?:class|struct|interface|enum|record(?: struct| class)?) (?<name>\w+)",
        RegexOptions.Multiline)]
    private static partial Regex TypeDeclaration();

    /// <summary>Folder of the classes that only tools and later versions use.</summary>
    static readonly string spare = Path.Combine("Game", "Spare") + Path.DirectorySeparatorChar;

    /// <summary>Characters and AI classes are created by names in content tables.</summary>
    static readonly string namedByTables = Path.Combine("Game", "Ai") + Path.DirectorySeparatorChar;

    static readonly Dictionary<string, string> texts = Read();

    /// <summary>All source files without their comments, by relative path.</summary>
    static Dictionary<string, string> Read()
    {
        var source = Path.GetFullPath(Path.Combine(Folders.Content, "..", "src"));
        return Directory.EnumerateFiles(source, "*.cs", SearchOption.AllDirectories)
            .Select(file => Path.GetRelativePath(source, file))
            .Where(file => !file.Contains($"{Path.DirectorySeparatorChar}obj{Path.DirectorySeparatorChar}"))
            .ToDictionary(file => file, file => Comment().Replace(File.ReadAllText(Path.Combine(source, file)), ""));
    }

    /// <summary>The folder of a class tells whether the game uses it.</summary>
    [Fact]
    public void Unused_classes_are_in_the_folder_Spare()
    {
        var askers = texts.Where(text => !text.Key.StartsWith(spare))
            .SelectMany(text => Word().Matches(text.Value).Select(word => word.Value).Distinct().Select(word => (word, text.Key)))
            .ToLookup(word => word.word, word => word.Key);
        var wrong = from text in texts
                    where text.Key.StartsWith("Game") && !text.Key.StartsWith(namedByTables)
                    let names = TypeDeclaration().Matches(text.Value).Select(kind => kind.Groups["name"].Value).ToList()
                    where names.Count > 0 && !text.Value.Contains("static class ")
                    let isAsked = names.Exists(name => name == "PublicApiAttribute" || askers[name].Any(file => file != text.Key))
                    where isAsked == text.Key.StartsWith(spare)
                    select $"{text.Key} is {(isAsked ? "used: it doesn't belong to the spare ones" : "used by nobody: it belongs to the spare ones")}";
        Assert.Equal([], wrong);
    }

    /// <summary>The attribute tells which members the game doesn't use.</summary>
    [Fact]
    public void Exactly_the_unused_members_are_marked()
    {
        var named = texts.Values.SelectMany(text => Word().Matches(text)).CountBy(word => word.Value).ToDictionary();
        var wrong = (from text in texts
                    where text.Key.StartsWith("Game") && !text.Key.StartsWith(spare)
                    from Match member in MemberDeclaration().Matches(text.Value)
                    let names = member.Groups["name"].Captures.Select(name => name.Value).ToList()
                    let isAsked = names.Exists(name => named[name] > 1)
                    where isAsked == member.Groups["mark"].Success
                    select $"{text.Key}: {names[0]} {(isAsked ? "is used: take its [PublicApi] away" : "is used by nobody: give it a [PublicApi], or take it away")}").ToList();
        Assert.True(wrong.Count == 0, string.Join('\n', wrong));
    }
}
