using System.Text.RegularExpressions;
using Krelo.Ai;
using Krelo.Combat;

namespace Krelo.Bake;

// Checks the AI scripts of heroes under AI control.
sealed partial class Bakery
{
    /// <summary>Reports invalid scripts, and heroes without a script for enemies or for duels.</summary>
    void CheckAiScripts(string content, ObjectDataManager data)
    {
        var minds = AIScriptReader.ReadAll(Path.Combine(content, AIScripts.Folder));
        string FileOf(string name) => $"content/{AIScripts.Folder}/{name}";
        CheckBranches(Directory.EnumerateFiles(Path.Combine(content, AIScripts.Folder), "*.txt").Order(StringComparer.Ordinal)
            .Select(file => (FileOf(Path.GetFileName(file)), File.ReadAllText(file))));
        foreach (var (file, line, text) in minds.Faults) Problems.Add(new(FileOf(file), line, text));
        foreach (var hero in data.heroCollection._listHero)
        {
            var (slips, heroes) = HeroTemplates.AIScriptsOf(hero._name);
            foreach (var mind in heroes.Prepend(slips))
                if (minds.Find(mind) == null) Problems.Add(new(FileOf(mind + ".txt"), 0, $"this AI script is missing; {hero._name} needs it"));
        }
    }

    /// <summary>Reports the only place where a condition leads to a state if it is false, while it leads there if it is true everywhere else, and the other way
    /// round: the branches are probably swapped.</summary>
    /// <remarks>Also reports skills that a script asks for twice, because another one is probably missing.</remarks>
    internal void CheckBranches(IEnumerable<(string File, string Text)> files)
    {
        foreach (var (file, text) in files)
            foreach (var again in text.Split('\n').Index().Where(line => SkillCondition().IsMatch(line.Item))
                .GroupBy(line => SkillCondition().Match(line.Item).Groups[1].Value).Where(lines => lines.Count() > 1))
                Problems.Add(new(file, again.Last().Index + 1, $"the skill {again.Key} is used in line {again.First().Index + 1} already"));
        var branches = (from file in files
                        from line in file.Text.Split('\n').Index()
                        let match = Condition().Match(line.Item.Split('#')[0].TrimEnd())
                        where match.Success
                        let condition = match.Groups[1].Value + (line.Item.Contains(" axis Vertical") ? " axis Vertical" : "")
                        from branch in new[] { (State: match.Groups[2].Value, IsTrue: true), (State: match.Groups[3].Value, IsTrue: false) }
                        where branch.State != ""
                        select (file.File, Line: line.Index + 1, Condition: condition, branch.State, branch.IsTrue)).ToList();
        foreach (var places in branches.GroupBy(branch => (branch.Condition, branch.State)))
            if (places.CountBy(place => place.IsTrue).OrderBy(side => side.Value).ToArray() is [{ Value: 1 } odd, { Value: > 1 }])
            {
                var (file, line, condition, state, isTrue) = places.First(place => place.IsTrue == odd.Key);
                Problems.Add(new(file, line, $"\"{state}\" follows if {condition} is {(isTrue ? "true" : "false")}; "
                    + $"in all other places, if it is {(isTrue ? "false" : "true")}. Are the branches swapped?"));
            }
    }

    [GeneratedRegex(@"^\s+if (?:enemy )?(\w+).*? then (.*?)(?: else (.*))?$")]
    private static partial Regex Condition();
    [GeneratedRegex(@"CanUseSkillId skillId (\d+)")]
    private static partial Regex SkillCondition();
}
