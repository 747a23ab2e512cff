using Krelo.Balance;

namespace Krelo.Tests.Modes;

/// <summary>Pressing a short row of keys again and again must be clearly worse than reacting to the enemies.</summary>
/// <remarks>BLIND=FILE tries all rows of up to four keys and writes the remaining health of each hero into the file, best row first.</remarks>
public class BlindTests
{
    const string Keys = "JKLS.";

    static readonly int[] places = [5, 8, 19, 37, 44, 59];

    /// <summary>Returns the average remaining health by row and hero. A lost match counts as 0.</summary>
    static float[,] Health(string?[] rows)
    {
        var left = new float[rows.Length, Curve.Heroes];
        ParallelRuns.Run(left.Length, i =>
        {
            int hero = i % Curve.Heroes;
            using var run = new BlindRun(1 + hero, places[^1]);
            left[i / Curve.Heroes, hero] = places.Average(place => run.Play(rows[i / Curve.Heroes], place, hero));
        });
        return left;
    }

    /// <summary>Repeated jump attacks would be the best row if each of them threw all enemies down and the hero were invulnerable afterwards.</summary>
    [Fact]
    public void Reacting_to_enemies_beats_repeated_keys()
    {
        string?[] rows = [null, "KJ", "KJJ", BlindRun.Clicks];
        var left = Health(rows);
        for (int row = 1; row < rows.Length; row++)
            for (int hero = 0; hero < Curve.Heroes; hero++)
                Assert.True(left[row, hero] < left[0, hero] - 0.15f,
                    $"{rows[row]} leaves hero {hero} {left[row, hero]:0%} of his health, and who looks has {left[0, hero]:0%}");
    }

    /// <summary>Gamboge is protected while he drums. Using each skill as soon as it is ready must still be worse than using it at the right moment.</summary>
    [Fact]
    public void Gamboge_keeps_more_health_with_well_timed_skills()
    {
        const int hero = 1, games = 8;
        string?[] rows = [null, "JS"];
        var left = new float[rows.Length * games];
        ParallelRuns.Run(left.Length, i =>
        {
            using var run = new BlindRun(1 + hero + 10 * (i / rows.Length), places[^1]);
            left[i] = places.Average(place => run.Play(rows[i % rows.Length], place, hero));
        });
        float Of(int row) => left.Where((_, i) => i % rows.Length == row).Average();
        Assert.True(Of(1) < Of(0) - 0.07f, $"{rows[1]} leaves him {Of(1):0%} of his health, and who looks has {Of(0):0%}");
    }

    [Fact]
    public void All_rows_are_ranked_on_request()
    {
        if (Environment.GetEnvironmentVariable("BLIND") is not { Length: > 0 } file) return;
        string?[] rows = [null, .. Enumerable.Range(1, 4).SelectMany(Rows).Where(row => row.Contains('J') && IsFirst(row))];
        var left = Health(rows);
        var lines = rows.Select((row, i) => (Row: row ?? "looks", Left: Enumerable.Range(0, Curve.Heroes).Select(hero => left[i, hero]).ToArray()));
        File.WriteAllLines(file, from line in lines
                                 orderby line.Left.Average() descending
                                 select $"{line.Row,-6}{string.Concat(line.Left.Select(health => $"{100 * health,5:0}"))}");
    }

    static IEnumerable<string> Rows(int length) => length == 0 ? [""] : from row in Rows(length - 1) from key in Keys select row + key;

    /// <summary>Selects one of all rows that differ only in their starting point.</summary>
    static bool IsFirst(string row) => Enumerable.Range(1, row.Length - 1).All(at => string.CompareOrdinal(row, row[at..] + row[..at]) < 0);
}
