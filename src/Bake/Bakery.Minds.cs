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
        foreach (var (file, line, text) in minds.Faults) Problems.Add(new(FileOf(file), line, text));
        foreach (var hero in data.heroCollection._listHero)
        {
            var (slips, heroes) = HeroTemplates.AIScriptsOf(hero._name);
            foreach (var mind in heroes.Prepend(slips))
                if (minds.Find(mind) == null) Problems.Add(new(FileOf(mind + ".txt"), 0, $"this AI script is missing; {hero._name} needs it"));
        }
    }
}
