using System.Numerics;
using Krelo.Engine;

namespace Krelo.Tests;

/// <summary>What it must feel like.</summary>
public class DojoTests : DojoBase
{
    [Theory]
    [InlineData(Key.J, 1)]
    [InlineData(Key.L, 3)]
    [InlineData(Key.K, 0)]
    [InlineData(Key.D, 0)]
    public void A_key_is_answered_in_the_same_update(Key key, int track)
    {
        Enter();
        Run(0.5f);
        var before = Hero.skeletonAnimation.Playing(track);
        Vector2 grip = Hero.skeletonAnimation.Mark("grip");
        stage.Update();
        float still = Vector2.Distance(grip, Hero.skeletonAnimation.Mark("grip"));
        grip = Hero.skeletonAnimation.Mark("grip");

        Input.Press(key);
        stage.Update();
        Assert.NotSame(before, Hero.skeletonAnimation.Playing(track));
        Assert.True(Vector2.Distance(grip, Hero.skeletonAnimation.Mark("grip")) > still + 0.002f, "Nothing is to be seen yet.");
    }

    [Theory]
    [InlineData(0)]
    [InlineData(1)]
    public void Feet_hold_the_ground_at_full_speed(int id)
    {
        Enter(id);
        Input.Press(Key.D);
        Run(0.6f);
        var steps = new List<Vector2>();
        for (int i = 0; i < 60; i++)
        {
            stage.Update();
            steps.Add(Hero.skeletonAnimation.Mark("foot_f"));
        }
        float ground = steps.Min(s => s.Y), worst = 0;
        int held = 0;
        for (int i = 1; i < steps.Count; i++)
        {
            if (steps[i].Y > ground + 0.004f || steps[i - 1].Y > ground + 0.004f) continue;
            held++;
            worst = MathF.Max(worst, MathF.Abs(steps[i].X - steps[i - 1].X));
        }
        Assert.InRange(held, 5, 40);
        Assert.InRange(worst, 0, 0.02f);
    }

    [Fact]
    public void A_steady_fight_costs_no_memory()
    {
        Enter(0, () =>
        {
            ground.Add("straw-dummy", -0.8f, health: 1e9f);
            ground.Add("touchy-scarecrow", 0.5f, speed: 1.5f, attack: 1, health: 1e9f);
        });
        Input.Press(Key.J);
        Run(20);
        long least = long.MaxValue;                        // the runtime itself takes something now and then
        for (int i = 0; i < 4; i++)
        {
            long before = GC.GetAllocatedBytesForCurrentThread();
            Run(5);
            least = Math.Min(least, GC.GetAllocatedBytesForCurrentThread() - before);
        }
        Assert.Equal(0, least);
    }
}
