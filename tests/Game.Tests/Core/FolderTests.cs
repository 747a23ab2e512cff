/*
 * Reads the source files of the game as text and reports each folder that names a namespace of its
 * own layer or a higher one. The position in the list of layers is the rule, so a new folder must
 * be entered there before its files pass.
 */
using System.Text.RegularExpressions;
using Krelo.Engine;

namespace Krelo.Tests.Core;

public class FolderTests
{
    /// <summary>The folders in the order of their dependencies, lowest first. Folders on one line don't depend on each other.</summary>
    static readonly string[] layers =
    [
        "Core", "Data", "Profile", "Online", "Services", "Ui", "Combat", "Skills", "Ai", "Heroes", "Modes", "MatchUi",
        "HeroRooms Charms Shop Events Quests Pvp", "Menu", "DevTools", "Boot", "Spare",
    ];

    /// <summary>
    /// These may be named from any folder and have no layer of their own.
    /// </summary>
    static readonly string[] libraries = ["Engine", "Server"];

    /// <summary>
    /// Gives the index of the line that contains the folder, or -1 if none does. "Shop" and
    /// "Quests" share index 12.
    /// </summary>
    static int LayerOf(string folder) => Array.FindIndex(layers, names => names.Split(' ').Contains(folder));

    [Fact]
    public void Folders_depend_only_on_lower_folders()
    {
        var game = Path.GetFullPath(Path.Combine(Folders.Content, "..", "src", "Game"));
        var wrong = new List<string>();
        foreach (var file in Directory.EnumerateFiles(game, "*.cs", SearchOption.AllDirectories))
        {
            // The first part of the relative path is the folder. A file directly in the game
            // directory yields its own name and is reported.
            var folder = Path.GetRelativePath(game, file).Split(Path.DirectorySeparatorChar)[0];
            if (folder is "bin" or "obj") continue;
            if (LayerOf(folder) < 0) wrong.Add($"{folder} has no place in the order");
            // Matches anywhere in the text, comments included. Menu (13) may name Shop (12), but
            // Shop may not name Quests, since equal layers are refused too.
            foreach (var named in Regex.Matches(File.ReadAllText(file), @"\bKrelo\.(\w+)").Select(match => match.Groups[1].Value).Distinct())
                if (named != folder && (LayerOf(named) >= LayerOf(folder) || LayerOf(named) < 0 && !libraries.Contains(named)))
                    wrong.Add($"{Path.GetRelativePath(game, file)} names {named}");
        }
        Assert.Equal([], wrong);
    }
}
