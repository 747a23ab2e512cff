using System.Globalization;
using Krelo.Boot;
using Krelo.Combat;
using Krelo.Engine;

namespace Krelo.Stand;

/// <summary>Finds how much each hero's hits must weigh against each other one, so that every pair is even: at all levels, between people who have practised and between masters.</summary>
static class Balance
{
    const float Gain = 0.4f, Steep = 0.18f;
    static readonly float[] practices = [0.6f, 1];

    /// <param name="fight">Lets all pairs fight with a kit and as much practice, from a seed on.</param>
    public static void Find(TextWriter to, int rounds, int seed, Func<Kit, float, int, IReadOnlyList<Bout>> fight)
    {
        string[] names;
        float[][] weights, growth;
        using (var stage = new Stage(new()))
        {
            GameParts.Register(stage);
            names = [.. HeroKind.All.Select(kind => kind.Name)];
            (weights, growth) = ([.. HeroKind.All.Select(kind => (float[])kind.WeightsInDuels.Clone())], [.. HeroKind.All.Select(kind => (float[])kind.GrowthInDuels.Clone())]);
        }
        Bout.Weights = (weights, growth);
        for (int round = 0; round < rounds; round++)
        {
            var bouts = (from kit in Kit.All from practice in practices from bout in fight(kit, practice, seed + round * 1000) select bout).ToArray();
            for (int one = 0; one < names.Length; one++)
                for (int other = one + 1; other < names.Length; other++)
                {
                    float ahead = Ahead(bouts, one, other, out float won);
                    to.WriteLine($"{names[one],-8}{names[other],-8}{won.ToString("0%", CultureInfo.InvariantCulture),5}");
                    weights[one][other] *= MathF.Exp(-Gain * ahead);
                    weights[other][one] *= MathF.Exp(Gain * ahead);
                    for (int age = 0; age < Kit.All.Length; age++)
                    {
                        float here = (Ahead([.. bouts.Where(bout => bout.Kit == Kit.All[age])], one, other, out _) - ahead) / names.Length;
                        growth[one][age] *= MathF.Exp(-here);
                        growth[other][age] *= MathF.Exp(here);
                    }
                }
            for (int i = 0; i < names.Length; i++) to.WriteLine($"{names[i],-8}WeightsInDuels {Write(weights[i])}  GrowthInDuels {Write(growth[i])}");
            to.WriteLine();
        }
    }

    static string Write(float[] values) => $"[{string.Join(", ", values.Select(value => value.ToString("0.00", CultureInfo.InvariantCulture) + "f"))}]";

    /// <summary>How much stronger the first one is, as a logarithm: what his wins say, and how soon they come.</summary>
    static float Ahead(IReadOnlyList<Bout> bouts, int one, int other, out float won)
    {
        won = Tables.Mean(bouts, one, other, false, bout => bout.Won, won => won) ?? 0.5f;
        float sooner = Tables.Mean(bouts, one, other, false, Tables.Sooner, log => log) ?? 0, share = Math.Clamp(won, 0.05f, 0.95f);
        return (sooner + Steep * MathF.Log(share / (1 - share))) / 2;
    }
}
