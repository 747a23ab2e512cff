/*
 * Spawns single enemies near the right gate, waits until each can be hurt, then steps the stage
 * and judges by positionX where the enemy ends up. One test times how long an enemy takes to come
 * inside, one keeps knocking an enemy outwards, and one follows a dive at a hero who is held in
 * the air. The tests move Hero.Object directly instead of pressing keys.
 */
using Krelo.Combat;
using Krelo.Engine;
using Krelo.Gallery;

namespace Krelo.Tests.Ai;

/// <summary>Checks that no enemy stays beyond a gate, where heroes can't reach it.</summary>
public class BeyondGateTests : FieldTest
{
    const int Toad = 41, HalfMayor = 6, Pitcher = 43, Hen = 3;

    [Theory]
    [InlineData(Toad), InlineData(HalfMayor)]
    public void Enemy_beyond_a_gate_comes_in_first(int id)
    {
        for (int i = 0; i < 12; i++)
        {
            var slip = TestField.Spawn(id, Battle.Instance.posRightGate + 3.8f);
            Until(() => slip.CanHurt);
            float since = 0;
            // Gives up after 5 seconds, so an enemy that stays outside fails the range check below
            // instead of hanging the test.
            for (; slip.positionX > Battle.Instance.posRightGate && since < 5; since += Clock.Tick)
                stage.Update();
            Assert.InRange(since, 0, 3);
            // Without this, the enemies of earlier rounds would still be listed in the next one.
            slip.SetDeactive();
            Battle.Instance.listEnemies.Clear();
            Run(0.5f);
        }
    }

    [Fact]
    public void Enemy_that_cant_walk_isnt_pushed_beyond_a_gate()
    {
        var pitcher = TestField.Spawn(Pitcher, Battle.Instance.posRightGate - 1);
        Until(() => pitcher.CanHurt);
        float place = pitcher.positionX;
        Hero.Object.X = place - 1;
        for (int i = 0; i < 5; i++)
        {
            Hit(pitcher, 1, hit =>
            {
                hit.isFall = true;
                hit.isPushBack = true;
                hit.distancePushBack = 4;
            });
            Run(0.5f);
        }
        Assert.Equal(place, pitcher.positionX, 0.1f);
    }

    /// <summary>The higher the hero is, the flatter is the dive, which could lead past the hero and far out of the screen.</summary>
    [Fact]
    public void Dive_at_a_hero_in_the_air_ends_at_the_gate()
    {
        float gate = Battle.Instance.posRightGate, farthest = 0;
        var hen = TestField.Spawn(Hen, gate - 3);
        Until(() => hen.CanHurt);
        // Puts the hero back level with the hen at each check until throwTarget is set; from then
        // on the test leaves him alone.
        Until(() =>
        {
            Hero.Object.WorldPosition = new(gate - 1, hen.positionY);
            return hen.Brain!.throwTarget;
        });
        for (float time = 0; time < 3; time += Clock.Tick)
        {
            stage.Update();
            farthest = MathF.Max(farthest, hen.positionX);
        }
        // The lower bound proves that the dive reached the hero's place, the upper one that it
        // went at most 0.5 past the gate.
        Assert.InRange(farthest, gate - 1, gate + 0.5f);
    }
}
