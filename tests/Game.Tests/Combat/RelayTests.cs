/*
 * Checks small components that pass on events of clips, touches and time to the hero or to a
 * figure. Each test enters the training ground, adds the component to a scene object and lets
 * updates run before it looks at the effect.
 */
using Krelo.Combat;
using Krelo.Engine;

namespace Krelo.Tests.Combat;

public class RelayTests : TrainingTestBase
{
    [Fact]
    public void Only_the_listed_clips_set_the_position_of_the_hero()
    {
        Enter();
        Hero.Object.Add<CheckOutGateCharacterEndAnim>(c => { c.nameAnim = ["attack_a"]; c.e_SavePos = "swing"; });
        Run(0.05f);
        var moved = new List<string>();
        // Notes a clip event only if the hero is marked as out of the gate at that moment, which
        // shows which clip set the mark.
        Hero.skeletonAnimation.ClipEvent += (clip, name) => { if (Hero.isOutOfGate) moved.Add($"{clip.Name}: {name}"); };
        foreach (var clip in new[] { "attack_b", "attack_a" })
        {
            Hero.skeletonAnimation.Play(1, clip);
            Run(0.5f);
        }
        Assert.Equal(["attack_a: swing"], moved);
        Assert.False(Hero.isOutOfGate);
    }

    [Fact]
    public void Touch_without_a_listener_is_ignored()
    {
        Enter();
        var smoke = new SceneObject("smoke") { Position = Hero.Object.Position };
        var relay = smoke.Add<CheckTriggerEnter>();
        smoke.Add<CircleShape>(s => s.IsTrigger = true);
        // The smoke lies on the hero while no listener is set, so these updates fail if the relay
        // calls one regardless.
        Run(0.1f);
        var met = new List<SceneObject>();
        relay.onTriggerEnter = other => met.Add(other.Object);
        // Moving away ends the contact, so that the return counts as a new touch and reaches the
        // listener.
        smoke.Position += new System.Numerics.Vector2(50, 0);
        Run(0.1f);
        smoke.Position = Hero.Object.Position;
        Run(0.1f);
        Assert.Contains(Hero.Object, met);
    }

    [Fact]
    public void Figure_that_ignores_the_time_scale_moves_only_during_a_pause()
    {
        Enter();
        var figure = new SceneObject("guest").Add<Figure>(f => f.Name = "hero0");
        figure.Object.Add<SpineAnimationController>(c => c.ignoreTimeScale = true);
        var entry = figure.Play(0, "idle");
        Run(0.5f);
        Assert.Equal(0, entry.Time);
        stage.Clock.Scale = 0;
        Run(0.5f);
        // Half a second of updates moves the entry although game time is stopped. The tolerance of
        // 0.02 covers one update of 1/60 s.
        Assert.Equal(0.5f, entry.Time, 0.02f);
    }
}
