/*
 * Turns finished duels into text. Write prints a table of win shares and a summary, WriteWeights
 * the balance of each pair, and WriteHits the damage by cause. The tables by pair rest on Mean,
 * which gives null for a pair without duels, so that a dash appears instead of a number. Numbers
 * are formatted independently of the system's culture.
 */
using System.Globalization;

namespace Krelo.Stand;

/// <summary>Prints the results of many duels.</summary>
static class Tables
{
    /// <summary>
    /// The index is the number of the hero. The length also sets the opponents' columns, while the
    /// separator row in Write is fixed at seven: the label, five heroes and the total.
    /// </summary>
    internal static readonly string[] names = ["Madder", "Gamboge", "Patina", "Woad", "Murex"];

    public static void Write(TextWriter to, IReadOnlyList<SimulatedDuel> bouts, int[] heroes)
    {
        to.WriteLine($"| won by | {string.Join(" | ", names.Select(name => "against " + name))} | all |\n|---|---|---|---|---|---|---|");
        foreach (int mine in heroes)
        {
            var row = Enumerable.Range(0, names.Length).Select(theirs => Mean(bouts, mine, theirs, bout => bout.Won));
            to.WriteLine($"| {names[mine]} | {string.Join(" | ", row.Select(Percent))} | {Percent(Mean(bouts, mine, theirs: null, bout => bout.Won))} |");
        }
        // Takes both heroes of each duel, so the averages below are per hero, not per duel.
        var sides = bouts.SelectMany(bout => new[] { bout.PlayerSide, bout.RivalSide }).ToArray();
        float lost = sides.Average(side => side.Lost);
        // Leaves out draws and equal counts, where potions cannot be linked to a winner.
        var drank = bouts.Where(bout => bout.PlayerSide.Potions != bout.RivalSide.Potions && bout.Won != 0.5f).ToArray();
        to.WriteLine();
        to.WriteLine(string.Create(CultureInfo.InvariantCulture, $"A duel lasts {bouts.Average(bout => bout.Seconds):0} s (from {bouts.Min(bout => bout.Seconds):0} to {bouts.Max(bout => bout.Seconds):0}); the time limit ends {Percent(bouts.Average(bout => bout.IsTimeout ? 1f : 0))}."));
        // Compares two truths: the player had more potions, and the player won. A player with 1
        // potion against 3 who loses also counts, since both are false.
        to.WriteLine(string.Create(CultureInfo.InvariantCulture, $"Each hero takes {sides.Average(side => side.Potions):0.0} potions and heals {Percent(sides.Average(side => side.Healed))} of the health; the one with more potions won {Percent(drank.Average(bout => bout.PlayerSide.Potions > bout.RivalSide.Potions == bout.Won > 0.5f ? 1f : 0))}."));
        to.WriteLine(string.Create(CultureInfo.InvariantCulture, $"Causes of lost health: attacks {Percent(sides.Average(side => side.LostToAttacks) / lost)}, skills {Percent(sides.Average(side => side.LostToSkills) / lost)}, time limit and others {Percent(sides.Average(side => side.LostToEffects) / lost)}."));
        to.WriteLine();
    }

    /// <summary>Prints how much faster each hero defeats each opponent than the opponent would: 1 is even.</summary>
    public static void WriteWeights(TextWriter to, IReadOnlyList<SimulatedDuel> bouts, int[] heroes)
    {
        foreach (int mine in heroes)
        {
            // Averages logarithms, so that opposite ratios cancel out: 2 and 0.5 give exactly 1.00
            // after Exp, where a plain mean would give 1.25.
            var row = Enumerable.Range(0, names.Length).Select(theirs => Mean(bouts, mine, theirs, SpeedAdvantage));
            to.WriteLine($"{names[mine],-8}{string.Concat(row.Select(value => value is { } log ? MathF.Exp(log).ToString("0.00", CultureInfo.InvariantCulture).PadLeft(8) : "       –"))}");
        }
        to.WriteLine();
    }

    /// <summary>Prints health lost per minute, in percent of the maximum, by cause.</summary>
    public static void WriteHits(TextWriter to, IReadOnlyList<SimulatedDuel> bouts, int[] heroes)
    {
        foreach (int mine in heroes)
        {
            var own = bouts.Where(bout => bout.PlayerSide.Hero == mine).ToArray();
            if (own.Length == 0) continue;
            // Divides total loss by total time, so long duels weigh more. A loss of 1.5 bars of
            // health in 90 s gives 100 % per minute; fractions are cut off.
            int Rate(Func<SimulatedDuel, float> lost) => (int)(100 * 60 * own.Sum(lost) / own.Sum(bout => bout.Seconds));
            // What the hero deals is read from the losses of the opponent's side.
            to.WriteLine($"{names[mine],-8} deals {Rate(b => b.RivalSide.LostToAttacks),3} with attacks, {Rate(b => b.RivalSide.LostToSkills),3} with skills; loses {Rate(b => b.PlayerSide.LostToAttacks),3} to attacks, {Rate(b => b.PlayerSide.LostToSkills),3} to skills, {Rate(b => b.PlayerSide.LostToEffects),3} to the time limit and others");
        }
        to.WriteLine();
    }

    /// <summary>
    /// Positive if the opponent lost more. The 1.02 keeps both terms above zero when a hero is
    /// unhurt. With 0 left against 0.5, the ratio is 1.02 / 0.52, about 1.96, and its logarithm
    /// 0.67.
    /// </summary>
    static float SpeedAdvantage(SimulatedDuel bout) => MathF.Log((1.02f - bout.RivalSide.Left) / (1.02f - bout.PlayerSide.Left));

    /// <param name="theirs">Hero of the opponent; null for all.</param>
    static float? Mean(IReadOnlyList<SimulatedDuel> bouts, int mine, int? theirs, Func<SimulatedDuel, float> value)
    {
        // Without a given opponent, the hero is compared with itself, which lets every opponent
        // pass.
        var all = bouts.Where(bout => bout.PlayerSide.Hero == mine && bout.RivalSide.Hero == (theirs ?? bout.RivalSide.Hero)).Select(value);
        return all.Any() ? all.Average() : null;
    }

    static string Percent(float? share) => share is { } value ? value.ToString("0%", CultureInfo.InvariantCulture) : "–";
}
