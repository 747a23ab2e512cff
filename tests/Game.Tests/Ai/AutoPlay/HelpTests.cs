using Krelo.Balance;
using Krelo.Data;
using Krelo.Gallery;
using Krelo.Profile;
using Krelo.Tests.Modes;
using Xunit.Abstractions;

namespace Krelo.Tests.Ai;

/// <summary>Auto helps, and leaves to the player what is new.</summary>
[Trait("Takes", "long")]
public class HelpTests(ITestOutputHelper output)
{
    sealed class Evening(int luck) : CampaignRoom(luck)
    {
        /// <summary>Stars, 0 for a defeat, of a hero on whom his player has only switched Auto on.</summary>
        public int Stars(int place, Kit kit, int hero)
        {
            Enter(place, kit, hero);
            GameManager.Instance.isActivedAutoAttack = GameManager.Instance.isActivedAutoSkill = true;
            Hero.autoController.CheckAutoPlayer();
            Until(() => Match.canBackToMenu, Match.timeToFinish + 10);
            if (Match.isWinGame) return Match.GetStar();
            Match.NoRevive();
            return 0;
        }
    }

    /// <summary>All come to a stage as strong as the balance wants them, and one of them again when he has outgrown it.</summary>
    [Fact]
    public void Auto_falls_in_a_third_of_what_is_new_with_every_hero_and_wins_with_all_stars_what_is_outgrown()
    {
        const int first = 1, step = 2, outgrown = 12, known = Curve.Heroes;
        Player plan;
        using (new Evening(1)) plan = new Player(ObjectDataManager.Instance, 1, Hand.Typical).Until(new(0, StagePlan.Places - 1));
        int[] places = [.. Enumerable.Range(0, (StagePlan.Places - outgrown - first) / step + 1).Select(i => first + i * step)];
        var stars = new int[known + 1][];
        for (int i = 0; i <= known; i++) stars[i] = new int[places.Length];
        SideBySide.Run(stars.Length * places.Length, i =>
        {
            var (at, who) = (i / stars.Length, i % stars.Length);
            using var evening = new Evening(1 + at);
            stars[who][at] = evening.Stars(places[at], plan.Kits[new(0, places[at] + (who == known ? outgrown : 0))].First, who == known ? at % Curve.Heroes : who);
        });
        for (int i = 0; i <= known; i++) output.WriteLine($"{(i == known ? "outgrown" : $"hero {i}")}: {string.Concat(stars[i])}");
        Assert.All(stars[..known], his => Assert.InRange(his.Count(s => s == 0), places.Length * 0.15, places.Length * 0.52));
        Assert.InRange(stars[..known].Sum(his => his.Count(s => s == 3)), 0, known * places.Length / 2);
        Assert.InRange(stars[known].Count(s => s == 3), places.Length * 3 / 4, places.Length);
    }
}
