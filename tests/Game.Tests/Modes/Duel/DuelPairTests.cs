/*
 * Compares all five heroes with each other in real duels, using a fixed seed of its own. Each
 * theory runs once per hero, and the tests choose the rivals themselves. The long test lets the AI
 * play both sides to the end, while the others only measure values after the start.
 */
using Krelo.Combat;
using Krelo.Gallery;
using Krelo.Modes;
using Krelo.Pvp;

namespace Krelo.Tests.Modes;

/// <summary>Duels between all pairs of heroes, and the strength of each hero in a duel.</summary>
public class DuelPairTests() : DuelTestBase(7)
{
    const int Heroes = 5;

    /// <summary>
    /// One row per hero, from 0 to 4, so a failure names the hero and the rows can run one by one.
    /// </summary>
    public static IEnumerable<object[]> All => from mine in Enumerable.Range(0, Heroes) select new object[] { mine };

    [Theory]
    [MemberData(nameof(All))]
    [Trait("Takes", "long")]
    public void Duel_between_equal_heroes_is_neither_too_short_nor_too_long(int mine)
    {
        for (int theirs = 0; theirs < Heroes; theirs++)
        {
            // Over all rows the loop meets each pair in both orders, and each hero also meets
            // himself. The sum of both numbers spreads the duels over the arenas.
            var match = Begin(DuelScene.Fighter(mine), DuelScene.Fighter(theirs), (mine + theirs) % ManagerPVPMode.countMapRandom);
            // The rival is played by the AI from the start, but the player's hero is not.
            DuelAutoPlay.EnableAI(match.mController);
            float took = Until(() => match.isGameFinished, ManagerPVPMode.TimeGameOver + 1);
            Assert.True(took > 10, $"{mine} against {theirs} was over after {took} s");
            Assert.InRange(match.TotalTimePlay, 0, ManagerPVPMode.TimeGameOver);
            // The next round loads a new duel, so this one has to be settled first.
            Until(() => match.canBackToMenu, 20);
        }
    }

    [Theory]
    [MemberData(nameof(All))]
    public void Stats_shown_before_a_duel_match_those_in_the_duel(int mine)
    {
        var own = DuelScene.Fighter(mine);
        var (attack, _, health) = ControlUIVsPVP.StrengthOf(own);
        var hero = Begin(own, DuelScene.Fighter((mine + 1) % Heroes, level: 50, 3)).mController;
        Near(attack, hero.stat.physicalDamage.GetFinal());
        Near(health, hero.stat.health.GetFinal());

        // The menu and the duel may differ by 2 percent, which allows for rounding.
        static void Near(float said, float holds) => Assert.InRange(said / holds, 0.98f, 1.02f);
    }

    /// <summary>A player who has just learned his first skill must notice its effect.</summary>
    [Theory]
    [MemberData(nameof(All))]
    public void First_skill_deals_more_damage_than_an_attack(int mine)
    {
        const int first = 100;
        var young = DuelScene.Fighter(mine, level: 11, 7);
        var dummy = DuelScene.Fighter(0, level: 11, 7);
        young.sl = [first, 1];
        var match = Begin(young, dummy);
        var hero = match.mController;
        var victim = match.eController!;
        victim.autoController.SetAutoPlayer(false);
        float Lost(Func<float> sum, Action strike)
        {
            // The victim is put back into reach before each strike, as the last one may have moved
            // him. Four seconds let slow effects end, and the difference leaves out earlier
            // damage.
            victim.Object.X = hero.positionX + 1.5f;
            float before = sum();
            strike();
            Wait(4);
            return sum() - before;
        }
        var input = stage.Service<Engine.Input>();
        float blow = Lost(() => victim.lostToHits, () => input.Tap(Engine.Key.J));
        float skill = Lost(() => victim.lostToSkills, () => hero.skillController.UseSkillIndex(0));
        // An attack that misses gives a blow of 0 and a ratio outside the range, so the test
        // cannot pass without a hit.
        Assert.InRange(skill / blow, 1, 6);
    }
}
