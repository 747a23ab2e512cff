/*
 * Reads the game's source as text and fails when a visible member's [Offered] mark disagrees with
 * its use. Words are counted over the whole source folder, then the members declared under paths
 * that start with "Game" are compared with those counts. It works on names alone, so two members
 * with the same name count as uses of each other.
 */
using System.Text.RegularExpressions;
using Krelo.Engine;

namespace Krelo.Tests.Core;

public partial class OfferedTests
{
    [GeneratedRegex(@"//[^\n]*")]
    private static partial Regex Remark();

    [GeneratedRegex(@"[A-Za-z_]\w*")]
    private static partial Regex Word();

    /// <summary>A member that others can see, with its names: "public int goldMax, soulMax;" has two.</summary>
    [GeneratedRegex(@"^ +(?<mark>\[Offered\] )?(?:\[[^\]\n]*\] )*(?:public|internal|protected internal|protected) (?!override)(?:(?:static|virtual|abstract|readonly|const|sealed|required|new|async|partial|unsafe|event) )*(?!(?:class|enum|record|struct|interface|delegate|override) )(?:\([^()\n]*\)|[\w.]+(?:<[^()=;\n]*>)?)[\[\]?,]* (?<name>\w+)(?:(?= *[({<]| *=>|\n)|(?: = [^,;\n]+)?(?:, (?<name>\w+)(?: = [^,;\n]+)?)*;|(?= =))", RegexOptions.Multiline)]
    private static partial Regex Member();

    /// <summary>Whoever reads the code can tell what runs from what is only there.</summary>
    [Fact]
    public void What_the_game_never_asks_for_is_marked_and_nothing_else()
    {
        var source = Path.GetFullPath(Path.Combine(Folders.Content, "..", "src"));
        // Comments are cut out first, so that a mention in one does not count as a use.
        var texts = Directory.EnumerateFiles(source, "*.cs", SearchOption.AllDirectories).Select(file => Path.GetRelativePath(source, file))
            .Where(file => !file.Contains($"{Path.DirectorySeparatorChar}obj{Path.DirectorySeparatorChar}")).ToDictionary(file => file, file => Remark().Replace(File.ReadAllText(Path.Combine(source, file)), ""));
        var named = texts.Values.SelectMany(text => Word().Matches(text)).CountBy(word => word.Value).ToDictionary();
        // A count of 1 is the declaration itself. For a field list such as "goldMax, soulMax", one
        // name that occurs twice makes the whole declaration used, and the mark must then be
        // absent.
        var wrong = (from text in texts
                    where text.Key.StartsWith("Game")
                    from Match member in Member().Matches(text.Value)
                    let names = member.Groups["name"].Captures.Select(name => name.Value).ToList()
                    let isAsked = names.Exists(name => named[name] > 1)
                    where isAsked == member.Groups["mark"].Success
                    select $"{text.Key}: {names[0]} {(isAsked ? "is used: take its [Offered] away" : "is used by nobody: give it an [Offered], or take it away")}").ToList();
        Assert.True(wrong.Count == 0, string.Join('\n', wrong));
    }
}
