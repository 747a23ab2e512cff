using System.Globalization;
using Krelo.Boot;
using Krelo.Engine;

namespace Krelo.Stand;

/// <summary>Finds how much hits must weigh in every pair and at every level, so that somebody who has practised wins little more than half of his duels,
/// whoever he is and whoever he meets, and none of them takes long.</summary>
static class Balance
{
    /// <summary>How much sooner than his rival he is through with him, as a logarithm: he wins 55 of 100.</summary>
    const float Ahead = 0.03f;
    /// <summary>Seconds that duels of a pair may last, in the middle. Within that everybody keeps his own pace.</summary>
    const float Shortest = 50, Longest = 66;
    /// <summary>What is left of a round's word in the next one, which was fought with better weights.</summary>
    const float Fades = 0.5f;

    /// <summary>How long somebody needs to be through with somebody, as a logarithm, if his hits weigh 1. Whoever loses tells it, too.</summary>
    sealed class Needs
    {
        float sum, count;

        public void Fade() => (sum, count) = (sum * Fades, count * Fades);
        public void Add(Bout bout, Bout.Side victim, float weight) =>
            (sum, count) = (sum + MathF.Log(bout.Seconds / (1.02f - victim.Left) * weight), count + 1);
        public float Mean => sum / count;
    }

    /// <param name="ages">The kits for which they are looked for.</param>
    /// <param name="fight">Lets all pairs fight with a kit, from a seed on.</param>
    public static void Find(TextWriter to, int rounds, int seed, int[] ages, Func<Kit, int, IReadOnlyList<Bout>> fight)
    {
        DuelWeights weights;
        using (var stage = new Stage(new()))
        {
            GameParts.Register(stage);
            weights = DuelWeights.Own;
        }
        Bout.Weights = weights;
        var known = new Dictionary<(int Mine, int Theirs, int Age), (Needs Mine, Needs Theirs)>();
        for (int round = 0; round < rounds; round++)
        {
            foreach (int age in ages)
                foreach (var pair in fight(Kit.All[age], seed + round * 1000).GroupBy(bout => (Mine: bout.One.Hero, Theirs: bout.Other.Hero)))
                {
                    var (one, other) = pair.Key;
                    if (!known.TryGetValue((one, other, age), out var needs)) known[(one, other, age)] = needs = (new(), new());
                    ref float mine = ref weights.Mine[one][other][age], theirs = ref weights.Theirs[other][one][age];
                    needs.Mine.Fade();
                    needs.Theirs.Fade();
                    foreach (var bout in pair)
                    {
                        needs.Mine.Add(bout, bout.Other, mine);
                        needs.Theirs.Add(bout, bout.One, theirs);
                    }
                    float lasts = (needs.Mine.Mean - MathF.Log(mine) + needs.Theirs.Mean - MathF.Log(theirs)) / 2;
                    lasts = Math.Clamp(lasts, MathF.Log(Shortest), MathF.Log(Longest));
                    (mine, theirs) = (MathF.Exp(needs.Mine.Mean - lasts + Ahead / 2), MathF.Exp(needs.Theirs.Mean - lasts - Ahead / 2));
                }
            Write(to, weights);
        }
    }

    /// <summary>As they stand in the heroes' files.</summary>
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
