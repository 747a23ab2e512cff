using System.Globalization;
using Krelo.Boot;
using Krelo.Engine;

namespace Krelo.Stand;

/// <summary>Searches for the damage weights of heroes in duels, by pair and level. With them, a practised player wins slightly more than half of all duels,
/// whichever heroes meet, and no duel takes long.</summary>
static class WeightSearch
{
    /// <summary>Logarithm of how much faster the player shall win than the opponent would: leads to 55 % wins.</summary>
    const float TargetAdvantage = 0.03f;
    /// <summary>Bounds for the average length of a pair's duels, in seconds. Within them each pair keeps its own pace.</summary>
    const float MinAverageSeconds = 50, MaxAverageSeconds = 66;
    /// <summary>Factor on the influence of earlier rounds, whose weights were less exact.</summary>
    const float DecayFactor = 0.5f;

    /// <summary>Average time, as a logarithm, that one hero needs to defeat another with weight 1. Lost duels count, too: the damage dealt until then tells
    /// it.</summary>
    sealed class DefeatTime
    {
        float sum, count;

        public void Decay() => (sum, count) = (sum * DecayFactor, count * DecayFactor);
        public void Add(SimulatedDuel bout, SimulatedDuel.Side victim, float weight) =>
            (sum, count) = (sum + MathF.Log(bout.Seconds / (1.02f - victim.Left) * weight), count + 1);
        public float Mean => sum / count;
    }

    /// <param name="ages">Indices of the kits whose weights are searched.</param>
    /// <param name="fight">Simulates duels of all pairs with a kit and a first seed.</param>
    public static void Find(TextWriter to, int rounds, int seed, int[] ages, Func<Kit, int, IReadOnlyList<SimulatedDuel>> fight)
    {
        DuelWeights weights;
        using (var stage = new Stage(new()))
        {
            GameParts.Register(stage);
            weights = DuelWeights.FromHeroes;
        }
        SimulatedDuel.Weights = weights;
        var known = new Dictionary<(int Mine, int Theirs, int Age), (DefeatTime Mine, DefeatTime Theirs)>();
        for (int round = 0; round < rounds; round++)
        {
            foreach (int age in ages)
                foreach (var pair in fight(Kit.All[age], seed + round * 1000).GroupBy(bout => (Mine: bout.PlayerSide.Hero, Theirs: bout.RivalSide.Hero)))
                {
                    var (one, other) = pair.Key;
                    if (!known.TryGetValue((one, other, age), out var needs)) known[(one, other, age)] = needs = (new(), new());
                    ref float mine = ref weights.Mine[one][other][age], theirs = ref weights.Theirs[other][one][age];
                    needs.Mine.Decay();
                    needs.Theirs.Decay();
                    foreach (var bout in pair)
                    {
                        needs.Mine.Add(bout, bout.RivalSide, mine);
                        needs.Theirs.Add(bout, bout.PlayerSide, theirs);
                    }
                    float lasts = (needs.Mine.Mean - MathF.Log(mine) + needs.Theirs.Mean - MathF.Log(theirs)) / 2;
                    lasts = Math.Clamp(lasts, MathF.Log(MinAverageSeconds), MathF.Log(MaxAverageSeconds));
                    (mine, theirs) = (MathF.Exp(needs.Mine.Mean - lasts + TargetAdvantage / 2), MathF.Exp(needs.Theirs.Mean - lasts - TargetAdvantage / 2));
                }
            Write(to, weights);
        }
    }

    /// <summary>Prints the weights as code for the heroes' classes.</summary>
    static void Write(TextWriter to, DuelWeights weights)
    {
        for (int i = 0; i < weights.Mine.Length; i++)
        {
            to.WriteLine(Tables.names[i]);
            to.WriteLine($"    public override float[][] WeightsInDuels {{ get; }} = {Write(weights.Mine[i])};");
            to.WriteLine($"    public override float[][] WeightsAsRival {{ get; }} = {Write(weights.Theirs[i])};");
        }
        to.WriteLine();
    }

    static string Write(float[][] all) =>
        $"[{string.Join(", ", all.Select(ages => $"[{string.Join(", ", ages.Select(value => value.ToString("0.00", CultureInfo.InvariantCulture) + "f"))}]"))}]";
}
