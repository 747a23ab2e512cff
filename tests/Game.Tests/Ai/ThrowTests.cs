/*
 * Lets the hero attack and leap by simulated keys in an arena, or leaves a goat to charge, and
 * watches what happens to the other enemies. The constructor runs 1.5 seconds first and gives the
 * hero a huge defence bonus.
 */
using Krelo.Ai;
using Krelo.Combat;
using Krelo.Engine;
using Krelo.Gallery;

namespace Krelo.Tests.Ai;

/// <summary>What makes it worth pressing more than one key.</summary>
public class ThrowTests : ArenaTest
{
    const int Farmer = 0, Goat = 1, Hen = 3, Strong = 60;

    Input Keys => stage.Service<Input>();

    public ThrowTests()
    {
        Run(1.5f);                                         // his entrance
        Hero.bonusDef = 1e6f;
    }

    [Fact]
    public void The_end_of_a_chain_sweeps_a_farmer_off_his_feet_and_up_there_he_does_nothing()
    {
        var farmer = Arena.Spawn(Farmer, Hero.positionX + 1.2f, Strong);
        Keys.Press(Key.J);
        float highest = 0;
        for (float t = 0; t < 20; t += Clock.Tick)
        {
            // Read before the update, because an attack begun on the ground may go on in the air.
            // Just one that starts while he is already aloft fails the test.
            bool couldStrike = farmer.isAttack || !farmer.IsAloft;
            stage.Update();
            Assert.True(couldStrike || !farmer.isAttack, "He strikes in the air.");
            highest = MathF.Max(highest, farmer.positionY);
            if (Gap(farmer) > 1.4f) farmer.Object.X = Hero.positionX + 1.2f;
        }
        // The lower limit proves that he was thrown up at all, without which the check in the loop
        // would mean nothing.
        Assert.InRange(highest, 0.4f, 3);
    }

    [Fact]
    public void A_goat_that_misses_the_hero_runs_over_the_others()
    {
        var farmer = Arena.Spawn(Farmer, Hero.positionX - 2, Strong);
        Arena.Spawn(Goat, Hero.positionX + 4, Strong);
        Until(() => farmer.isFall, 15);
    }

    [Fact]
    public void A_blow_out_of_a_leap_reaches_a_hen_where_she_flies()
    {
        var hen = Arena.Spawn(Hen, Hero.positionX + 1, Strong);
        float health = hen.stat.health.Hp;
        Keys.Tap(Key.K);
        Until(() => Hero.positionY > 1.2f);
        Keys.Tap(Key.J);
        Until(() => hen.stat.health.Hp < health, 0.4f);
        Assert.True(hen.positionY > 1);
    }
}
