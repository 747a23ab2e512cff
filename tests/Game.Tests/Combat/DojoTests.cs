/*
 * Plays a hero on a training stage and checks how its keys, clips, feet, sounds and memory use
 * behave from update to update. Each test calls Enter first, sets keys through Input, and lets
 * simulated time pass with Run, Until or single stage updates. Results are read from the hero's
 * skeleton, by track number or bone name, and from its position. A pressed key stays down until it
 * is released, so later steps of a test still feel it.
 */
using System.Numerics;
using Krelo.Engine;

namespace Krelo.Tests.Combat;

/// <summary>Checks what makes the controls feel right: immediate responses, firm feet, and no garbage collection.</summary>
public class DojoTests : TrainingTestBase
{
    [Theory]
    [InlineData(0, Key.J, 1), InlineData(0, Key.L, 3), InlineData(0, Key.K, 0), InlineData(0, Key.D, 0), InlineData(0, Key.D1, 1), InlineData(0, Key.D4, 1)]
    [InlineData(1, Key.J, 1), InlineData(1, Key.L, 3), InlineData(1, Key.K, 0), InlineData(1, Key.D, 0), InlineData(1, Key.D1, 1), InlineData(1, Key.D4, 1)]
    public void Key_press_is_visible_in_the_same_update(int hero, Key key, int track)
    {
        Enter(hero);
        Run(0.5f);
        // Attack and skill keys are expected on track 1, the dash on 3, running and jumping on 0.
        // The playing entry is compared by reference, so its name doesn't matter.
        var before = Hero.skeletonAnimation.Playing(track);
        var blade = Hero.skeletonAnimation.PositionOf("tip");
        var fist = Hero.skeletonAnimation.PositionOf("hand_b");
        Input.Press(key);
        // One update only: a response that came a frame later would fail.
        stage.Update();
        Assert.NotSame(before, Hero.skeletonAnimation.Playing(track));
        // The larger of both movements counts, because a clip may move the hand but hardly the
        // blade, or the other way round.
        float moved = MathF.Max(Vector2.Distance(blade, Hero.skeletonAnimation.PositionOf("tip")), Vector2.Distance(fist, Hero.skeletonAnimation.PositionOf("hand_b")));
        Assert.True(moved > 0.05f, "Nothing is to be seen yet.");            // five pixels; breathing moves one
    }

    [Theory]
    [InlineData(0)]
    [InlineData(1)]
    public void Feet_dont_slide_while_running(int id)
    {
        Enter(id);
        Input.Press(Key.D);
        Run(0.6f);
        var steps = new List<Vector2>();
        for (int i = 0; i < 60; i++)
        {
            stage.Update();
            steps.Add(Hero.skeletonAnimation.PositionOf("foot_f"));
        }
        // The lowest sample stands for the ground, so the test needs no knowledge of the
        // skeleton's foot height.
        float ground = steps.Min(s => s.Y), worst = 0;
        int held = 0;
        for (int i = 1; i < steps.Count; i++)
        {
            // Both ends of a step must be on the ground; a foot that is just landing or lifting
            // may move sideways.
            if (steps[i].Y > ground + 0.004f || steps[i - 1].Y > ground + 0.004f) continue;
            held++;
            worst = MathF.Max(worst, MathF.Abs(steps[i].X - steps[i - 1].X));
        }
        // Without this check the test could pass with no contact at all, as worst would stay 0.
        // The upper limit of 40 among 59 pairs demands that the foot also lifts.
        Assert.InRange(held, 5, 40);
        Assert.InRange(worst, 0, 0.02f);
    }

    [Fact]
    public void Hero_brakes_after_a_run_but_can_move_again_at_once()
    {
        Enter(0);
        string Legs() => Hero.skeletonAnimation.Playing(0)!.Name;
        void Walk(float seconds)
        {
            Input.Press(Key.D);
            Run(seconds);
            Input.Press(Key.D, false);
        }
        Walk(0.03f);
        Run(0.05f);
        Assert.Equal("idle", Legs());                      // a tap is too short for braking
        Walk(0.7f);
        Run(0.03f);
        Assert.Equal("halt", Legs());
        // Taken while the hero brakes and compared exactly later, so braking mustn't shift the
        // hero at all.
        float place = Hero.positionX;
        Run(0.5f);
        Assert.Equal(("idle", place), (Legs(), Hero.positionX));
        Walk(0.7f);
        Run(0.05f);
        Walk(0.05f);                                       // starts again while braking
        Assert.Equal("run", Legs());
    }

    [Fact]
    public void Attacks_while_walking_move_ahead_without_footstep_sounds()
    {
        Enter(0);
        Input.Press(Key.D);
        Input.Press(Key.J);
        Run(0.1f);
        float from = Hero.positionX;
        // Only sounds requested after this count are checked, which leaves out any step before the
        // attack began.
        int heard = stage.Service<Sound>().RequestedSounds.Count;
        Run(2);
        Assert.True(Hero.positionX > from + 0.8f);
        Assert.DoesNotContain("step_earth", stage.Service<Sound>().RequestedSounds.Skip(heard));
    }

    [Fact]
    public void Jump_during_a_combo_plays_the_attacks_of_a_jump()
    {
        Enter(0);
        Input.Press(Key.J);
        Run(0.2f);
        Input.Press(Key.K);
        Until(() => AttackClip == "attack_leap", 1);
        float highest = 0;
        Until(() =>
        {
            highest = MathF.Max(highest, Hero.positionY);
            return AttackClip == "air_land";
        }, maxSeconds: 1.5f);
        Assert.InRange(highest, 1.2f, 3);
    }

    /// <summary>
    /// The hero is hit from behind when it looks away from the attacker: with 3 and true the foe is
    /// on the right and the hero looks left, hence hurt_behind.
    /// </summary>
    [Theory]
    [InlineData(3, false, "hurt"), InlineData(-3, false, "hurt_behind"), InlineData(3, true, "hurt_behind"), InlineData(-3, true, "hurt")]
    public void Hurt_clip_depends_on_the_side_of_the_attacker(float from, bool looksLeft, string clip)
    {
        Krelo.Combat.BaseCharacterController foe = null!;
        Enter(0, () => foe = ground.Add("straw-dummy", 0));
        foe.Object.X = Hero.positionX + from;
        Hero.FlipPlayer(looksLeft);
        Hero.TakeDamageCharacter(new() { canHurt = true, damage = 1, characterController = foe });
        Assert.Equal(clip, Hero.skeletonAnimation.Playing(2)?.Name);
    }

    [Theory]
    [InlineData(0), InlineData(1)]
    public void Steady_fight_allocates_nothing(int hero)
    {
        Enter(hero, () =>
        {
            ground.Add("straw-dummy", -0.8f, health: 1e9f);
            ground.Add("touchy-scarecrow", 0.5f, speed: 1.5f, attack: 1, health: 1e9f);
        });
        Input.Press(Key.J);
        // Warm-up, so that one-time allocations are over before measuring starts.
        Run(20);
        long least = long.MaxValue;                        // the runtime itself allocates now and then
        for (int i = 0; i < 4; i++)
        {
            long before = GC.GetAllocatedBytesForCurrentThread();
            Run(5);
            least = Math.Min(least, GC.GetAllocatedBytesForCurrentThread() - before);
        }
        Assert.Equal(0, least);
    }
}
