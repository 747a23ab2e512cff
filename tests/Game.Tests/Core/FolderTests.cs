using System.Text.RegularExpressions;
using Krelo.Engine;

namespace Krelo.Tests;

public class FolderTests
{
    /// <summary>From the ground up. Folders in one line are neighbours that never name each other.</summary>
    static readonly string[] storeys =
    [
        "Core", "Data", "Profile", "Online", "Services", "Ui", "Combat", "Skills", "Ai", "Heroes", "Modes", "MatchUi",
        "HeroRooms Charms Shop Events Quests Pvp", "Menu", "DevTools", "Boot",
    ];

    static int Storey(string folder) => Array.FindIndex(storeys, names => names.Split(' ').Contains(folder));

    [Fact]
    public void A_folder_names_only_those_below_it()
    {
        var game = Path.GetFullPath(Path.Combine(Folders.Content, "..", "src", "Game"));
        var wrong = new List<string>();
        foreach (var file in Directory.EnumerateFiles(game, "*.cs", SearchOption.AllDirectories))
        {
            var folder = Path.GetRelativePath(game, file).Split(Path.DirectorySeparatorChar)[0];
            if (Storey(folder) < 0) continue;
            foreach (var named in Regex.Matches(File.ReadAllText(file), @"\bKrelo\.(\w+)").Select(match => match.Groups[1].Value).Distinct())
                if (named != folder && Storey(named) >= Storey(folder)) wrong.Add($"{Path.GetRelativePath(game, file)} names {named}");
        }
        Assert.Equal([], wrong);
    }
}
