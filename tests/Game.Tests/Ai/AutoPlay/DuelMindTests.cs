using Krelo.Ai;
using Krelo.Combat;
using Xunit.Abstractions;

namespace Krelo.Tests;

/// <summary>Minds against minds, at equal level and with equal gear.</summary>
public class DuelMindTests(ITestOutputHelper output)
{
    /// <summary>For each pair. So few only show that nobody is far above the others; whoever changes a mind measures with a hundred, and wants 35 to 65 of them.</summary>
    const int Duels = 6;
    const int Heroes = 5, Arenas = 4;

    sealed class Evening(int seed) : DuelRoom(seed)
    {
        /// <summary>What the first one gets: 1 if he wins, a half for a draw.</summary>
        public float Play(int mine, int theirs, int arena)
        {
            var match = Begin(DuelScene.Fighter(mine), DuelScene.Fighter(theirs), arena);
            var hero = match.mController;
            hero.autoController.aiBase = hero.typeAttack == TypeAttack.Shoot ? new ShooterAttackPlayerAI(hero) : new SlashAttackPlayerAI(hero);
            hero.autoController.SetAutoPlayer(true);
            Until(() => match.isGameFinished, 190);
            return match.isDraw ? 0.5f : hero.stat.health.GetPercent() > match.eController!.stat.health.GetPercent() ? 1 : 0;
        }
    }

    [Fact]
    public void No_hero_is_far_above_the_others()
    {
        var pairs = (from one in Enumerable.Range(0, Heroes) from other in Enumerable.Range(one + 1, Heroes - one - 1) select (One: one, Other: other)).ToArray();
        var points = new float[pairs.Length * Duels];
        Parallel.For(0, points.Length, i =>
        {
            var (one, other) = pairs[i / Duels];
            int turn = i % Duels;
            using var evening = new Evening(100 + turn);
            points[i] = turn % 2 == 0 ? evening.Play(one, other, turn / 2 % Arenas) : 1 - evening.Play(other, one, turn / 2 % Arenas);
        });
        var all = new float[Heroes];
        for (int p = 0; p < pairs.Length; p++)
        {
            float won = points.AsSpan(p * Duels, Duels).ToArray().Average();
            output.WriteLine($"{HeroName(pairs[p].One)} against {HeroName(pairs[p].Other)}: {won:0.00}");
            all[pairs[p].One] += won / (Heroes - 1);
            all[pairs[p].Other] += (1 - won) / (Heroes - 1);
        }
        Assert.All(all, share => Assert.InRange(share, 0.2f, 0.8f));
    }

    static string HeroName(int hero) => ((string[])["Madder", "Gamboge", "Patina", "Woad", "Murex"])[hero];
}
