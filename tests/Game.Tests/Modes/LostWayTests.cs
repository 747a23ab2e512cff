using Krelo.Combat;
using Krelo.Engine;

namespace Krelo.Tests.Modes;

/// <summary>Whatever somebody does in a fight, it can still be fought to its end.</summary>
public class LostWayTests : MatchRoom
{
    [Fact]
    public void Who_walks_and_dashes_left_stays_in_the_picture()
    {
        Enter(1, 5);
        Until(() => Hero.isControl, 5);
        var keys = stage.Service<Input>();
        keys.Press(Key.A);
        for (int i = 0; i < 5; i++)
        {
            keys.Tap(Key.L);
            Wait(1);
            Assert.InRange(Hero.positionX, Battle.Instance.posLeftGate, 3);
        }
        Assert.True(Hero.grounded);
    }
}
