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

    /// <summary>He first comes to a stage as strong as the balance wants him, and again when he has outgrown it.</summary>
    [Fact]
    public void Auto_wins_with_all_stars_only_what_its_player_has_outgrown()
    {
        const int first = 1, step = 4, outgrown = 12;
        Player plan;
        using (new Evening(1)) plan = new Player(ObjectDataManager.Instance, 1, Hand.Typical).Until(new(0, StagePlan.Places - 1));
        int[] places = [.. Enumerable.Range(0, (StagePlan.Places - outgrown - first) / step).Select(i => first + i * step)];
        var (fresh, known) = (new int[places.Length], new int[places.Length]);
        SideBySide.Run(2 * places.Length, i =>
        {
            var (at, isKnown) = (i / 2, i % 2 == 1);
            using var evening = new Evening(1 + at);
            (isKnown ? known : fresh)[at] = evening.Stars(places[at], plan.Kits[new(0, places[at] + (isKnown ? outgrown : 0))].First, at % Curve.Heroes);
        });
        output.WriteLine($"new: {string.Concat(fresh)}, outgrown: {string.Concat(known)}");
        Assert.InRange(fresh.Count(stars => stars == 3), 0, places.Length / 2);
        Assert.InRange(known.Count(stars => stars == 3), places.Length * 3 / 4, places.Length);
    }
}
