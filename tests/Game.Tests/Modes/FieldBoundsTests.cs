/*
 * Opens matches of several kinds and lets the hero run left while he dashes five times. After each
 * dash he must be between the left gate and his starting point, and at the end he must stand on
 * the ground.
 */
using Krelo.Combat;
using Krelo.Engine;

namespace Krelo.Tests.Modes;

/// <summary>The hero can't leave the field, so that each match can be played to its end.</summary>
public class FieldBoundsTests : AnyMatchTestBase
{
    [Theory]
    [InlineData(MatchKind.Stage), InlineData(MatchKind.Raid), InlineData(MatchKind.Night), InlineData(MatchKind.Theatre), InlineData(MatchKind.Trial), InlineData(MatchKind.FirstFight)]
    public void Hero_stays_on_the_map_when_he_dashes_to_the_left(MatchKind ground)
    {
        Open(ground, 0, 0);
        Until(() => Hero.isControl, 5);
        float began = Hero.positionX;
        var keys = stage.Service<Input>();
        keys.Press(Key.A);
        for (int i = 0; i < 5; i++)
        {
            keys.Tap(Key.L);
            Wait(1);
            // Full health after each dash keeps hits from adding up to a defeat.
            Hero.stat.SetFullHp();
            Assert.InRange(Hero.positionX, Battle.Instance.posLeftGate, began);
        }
        Assert.True(Hero.grounded);
    }
}
