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
        float[][] weights;
        using (var stage = new Stage(new()))
        {
            GameParts.Register(stage);
            (names, weights) = ([.. HeroKind.All.Select(kind => kind.Name)], [.. HeroKind.All.Select(kind => (float[])kind.WeightsInDuels.Clone())]);
        }
        for (int round = 0; round < rounds; round++)
        {
            Bout.Weights = weights;
            var bouts = (from kit in Kit.All from practice in practices from bout in fight(kit, practice, seed + round * 1000) select bout).ToArray();
            for (int one = 0; one < names.Length; one++)
                for (int other = one + 1; other < names.Length; other++)
                {
                    float won = Tables.Mean(bouts, one, other, false, bout => bout.Won, won => won) ?? 0.5f, sooner = Tables.Mean(bouts, one, other, false, Tables.Sooner, log => log) ?? 0;
                    to.WriteLine($"{names[one],-8}{names[other],-8}{won.ToString("0%", CultureInfo.InvariantCulture),5}");
                    won = Math.Clamp(won, 0.05f, 0.95f);
                    float ahead = (sooner + Steep * MathF.Log(won / (1 - won))) / 2;
                    weights[one][other] *= MathF.Exp(-Gain * ahead);
                    weights[other][one] *= MathF.Exp(Gain * ahead);
                }
            for (int i = 0; i < names.Length; i++) to.WriteLine($"{names[i],-8}[{string.Join(", ", weights[i].Select(weight => weight.ToString("0.00", CultureInfo.InvariantCulture) + "f"))}]");
            to.WriteLine();
        }
    }
}
