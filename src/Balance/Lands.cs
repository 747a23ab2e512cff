/*
 * Reads the table once, on first use, and keeps it in memory: a row's place after the header is
 * its land number, whatever its first column says.
 */
using Krelo.Engine;

namespace Krelo.Balance;

/// <summary>Which enemies live in which land, from enemies/per_map.csv.</summary>
static class Lands
{
    static readonly int[][] enemies = [.. File.ReadLines(Path.Combine(Folders.Content, "tables", "enemies", "per_map.csv"))
        .SkipWhile(line => line.StartsWith('#')).Skip(1).Where(line => line != "").Select(line => line.Split(',')[1].Split('~').Select(int.Parse).ToArray())];

    public static IReadOnlyList<int> EnemiesIn(int land) => enemies[land];
    /// <summary>
    /// Gives the first land that lists the enemy, or -1 if none does.
    /// </summary>
    public static int Of(int enemy) => Array.FindIndex(enemies, land => land.Contains(enemy));
}
