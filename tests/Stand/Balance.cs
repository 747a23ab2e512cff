using System.Globalization;
using Krelo.Boot;
using Krelo.Combat;
using Krelo.Engine;

namespace Krelo.Stand;

/// <summary>Finds how much each hero's hits must weigh against each other one, so that every pair is even at all levels, between
/// people who have practised.</summary>
static class Balance
{
    const float Gain = 0.25f, Steep = 0.18f;
    static readonly float[] practices = [0.75f, 0.85f];

    /// <summary>Some duels say little about a pair: what counts is the mean of all rounds but the first ones, in which the weights still wander.</summary>
    /// <param name="ages">The kits for which they are looked for.</param>
    /// <param name="fight">Lets all pairs fight with a kit and as much practice, from a seed on.</param>
    public static void Find(TextWriter to, int rounds, int seed, int[] ages, Func<Kit, float, int, IReadOnlyList<Bout>> fight)
    {
        string[] names;
        float[][][] weights;                               // whose, against whom, at which level
        using (var stage = new Stage(new()))
        {
            GameParts.Register(stage);
            names = [.. HeroKind.All.Select(kind => kind.Name)];
            weights = Copy(HeroKind.All.Select(kind => kind.WeightsInDuels));
        }
        int begins = rounds / 3;
        var sum = Copy(weights.Select(all => all.Select(ages => new float[ages.Length]).ToArray()));
        for (int round = 0; round < rounds; round++)
        {
            Bout.Weights = Copy(weights);
            foreach (int age in ages)
            {
                var bouts = (from practice in practices from bout in fight(Kit.All[age], practice, seed + round * 1000) select bout).ToArray();
                for (int one = 0; one < names.Length; one++)
                    for (int other = one + 1; other < names.Length; other++)
                    {
                        float ahead = Ahead(bouts, one, other, out float won);
                        to.WriteLine($"{Kit.All[age].Level} {names[one],-8}{names[other],-8}{won.ToString("0%", CultureInfo.InvariantCulture),5}");
                        weights[one][other][age] *= MathF.Exp(-Gain * ahead);
                        weights[other][one][age] *= MathF.Exp(Gain * ahead);
                    }
            }
            for (int i = 0; i < names.Length; i++)
            {
                for (int other = 0; other < names.Length && round >= begins; other++)
                    for (int age = 0; age < Kit.All.Length; age++) sum[i][other][age] += weights[i][other][age];
                to.WriteLine($"{names[i],-8}{Write(round < begins ? weights[i] : [.. sum[i].Select(ages => ages.Select(all => all / (round - begins + 1)).ToArray())])}");
            }
            to.WriteLine();
        }
    }

    static float[][][] Copy(IEnumerable<float[][]> all) => [.. all.Select(one => one.Select(ages => (float[])ages.Clone()).ToArray())];

    static string Write(float[][] all) =>
        $"[{string.Join(", ", all.Select(ages => $"[{string.Join(", ", ages.Select(value => value.ToString("0.00", CultureInfo.InvariantCulture) + "f"))}]"))}]";

    /// <summary>How much stronger the first one is, as a logarithm: what his wins say, and how soon they come.</summary>
    static float Ahead(IReadOnlyList<Bout> bouts, int one, int other, out float won)
    {
        won = Tables.Mean(bouts, one, other, false, bout => bout.Won, won => won) ?? 0.5f;
        float sooner = Tables.Mean(bouts, one, other, false, Tables.Sooner, log => log) ?? 0, share = Math.Clamp(won, 0.05f, 0.95f);
        return (sooner + Steep * MathF.Log(share / (1 - share))) / 2;
    }
}
