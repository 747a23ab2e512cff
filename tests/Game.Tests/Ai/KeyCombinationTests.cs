/*
 * Presses simulated keys and waits for their effect on enemies spawned near the hero. The
 * constructor runs 1.5 seconds before each test and gives the hero a huge defence bonus. Each test
 * then places its enemies relative to the hero's position and polls a condition with a time limit.
 */
using Krelo.Engine;
using Krelo.Gallery;

namespace Krelo.Tests.Ai;

/// <summary>Checks what players gain by pressing more than one key: combos, evading and jumping.</summary>
public class KeyCombinationTests : FieldTest
{
    const int Farmer = 0, Goat = 1, Hen = 3, Strong = 60;

    Input Keys => stage.Service<Input>();

    public KeyCombinationTests()
    {
        Run(1.5f);                                         // the hero's entrance
        Hero.bonusDef = 1e6f;
    }

    [Fact]
    public void Last_attack_of_a_combo_knocks_an_enemy_down()
    {
        var farmer = TestField.Spawn(Farmer, Hero.positionX + 1.2f, Strong);
        Keys.Press(Key.J);
        // J stays down, so the combo goes on by itself. Each check also pulls the farmer back to
        // 1.2 units once the gap exceeds 1.4, or the last attack could miss.
        Until(() =>
        {
            farmer.fallRate = farmer.cumFallRate = 0;      // prevents random falls
            if (Gap(farmer) > 1.4f) farmer.Object.X = Hero.positionX + 1.2f;
            return Hero.skeletonAnimation.Playing(1)?.Name == "attack_d";
        });
        Assert.False(farmer.isFall);
        Until(() => farmer.isFall, 0.4f);
    }

    [Fact]
    public void Charging_goat_knocks_down_other_enemies()
    {
        var farmer = TestField.Spawn(Farmer, Hero.positionX - 2, Strong);
        TestField.Spawn(Goat, Hero.positionX + 4, Strong);
        Until(() => farmer.isFall, 15);
    }

    [Fact]
    public void Attack_out_of_a_jump_reaches_a_flying_enemy()
    {
        var hen = TestField.Spawn(Hen, Hero.positionX + 1, Strong);
        float health = hen.stat.health.Hp;
        Keys.Tap(Key.K);
        Until(() => Hero.positionY > 1.2f);
        Keys.Tap(Key.J);
        Until(() => hen.stat.health.Hp < health, 0.4f);
        Assert.True(hen.positionY > 1);
    }
}
