/*
 * Lets a hero jump or be thrown up on a training ground, presses keys, and checks his clips or the
 * place where he lands. Tests with several cases create a new AirTests with a stage of its own for
 * each case and dispose it afterwards, so no case starts with the state of the last one. Keys are
 * pressed only after the hero has control, and a key that was pressed, unlike one that was tapped,
 * stays down until it is released.
 */
using Krelo.Dojo;
using Krelo.Engine;

namespace Krelo.Tests.Combat;

/// <summary>Checks what a hero shows and does in the air.</summary>
public class AirTests : TrainingTestBase
{
    /// <summary>Seconds for which a wrong clip goes unnoticed.</summary>
    const float MinVisibleSeconds = 0.12f;

    /// <summary>Tries attacks, skills, a dash and being hurt, after a jump and after a gust, from standing and from running.</summary>
    [Theory, InlineData(0), InlineData(1), InlineData(2), InlineData(3), InlineData(4)]
    public void Hero_in_the_air_never_plays_ground_clips(int hero)
    {
        // Collects the faults of all 2 * 2 * 9 = 36 cases, so that one failure shows every wrong
        // combination for this hero.
        var faults = new List<string>();
        foreach (bool runs in (bool[])[false, true])
            foreach (bool leaps in (bool[])[false, true])
                foreach (var (then, skill) in new (Key?, int)[] { (null, 1), (Key.J, 1), (Key.L, 1), (Key.H, 1), (Key.U, 1), (Key.U, 4), (Key.U, 5),
                    (Key.U, 13), (Key.U, 14) })
                {
                    using var fight = new AirTests();
                    fight.stage.Build(() =>
                    {
                        fight.ground = TrainingGround.Build(hero, skills: [skill]);
                        fight.ground.Add("straw-dummy", 1, health: 1e6f);
                    });
                    fight.Until(() => fight.Hero.isControl);
                    fight.Run(0.1f);
                    if (runs)
                    {
                        fight.Input.Press(Key.D);
                        fight.Run(0.3f);
                    }
                    // The gust lifts him without a jump, so the clips must also be right when he
                    // gets into the air in another way.
                    if (leaps) fight.Input.Tap(Key.K); else fight.Hero.AddThrowPlayer(new(0, 10));
                    fight.Run(0.2f);
                    // H is not pressed here: it stands for being hurt. Without a key he just rises
                    // and falls.
                    if (then == Key.H) fight.Hero.playerSpineController.GetHurt();
                    else if (then is { } key) fight.Input.Tap(key);
                    float wrong = 0;
                    for (int i = 0; i < 120; i++)
                    {
                        fight.stage.Update();
                        var it = fight.Hero;
                        var clips = fight.Hero.skeletonAnimation;
                        // An idle or running clip is wrong only well above the ground and while no
                        // other clip plays on tracks 1 to 10, where an action would hide it.
                        bool stands = it.positionY > 0.3f
                            && !Enumerable.Range(1, 10).Any(track => clips.Playing(track) != null)
                            && (it.spineController.IsAnimIdle() || it.spineController.IsAnimRun());
                        // Only an unbroken stretch counts, since one good frame sets it back to
                        // zero. With a tick of 1/60 second, seven frames are 0.117 seconds and
                        // pass; the eighth is reported.
                        wrong = stands ? wrong + Clock.Tick : 0;
                        if (wrong < MinVisibleSeconds) continue;
                        faults.Add($"{(runs ? "out of a run, " : "")}{(leaps ? "leap" : "gust")}, then {then} {skill}: {it.spineController.GetCurrentAnimation}");
                        // One fault per case is enough.
                        break;
                    }
                }
        Assert.True(faults.Count == 0, string.Join("; ", faults));
    }

    /// <summary>Behind its target, the next attack would miss.</summary>
    [Theory, InlineData(0), InlineData(1)]
    public void Plunge_lands_in_front_of_its_target(int hero)
    {
        foreach (float away in (float[])[1.5f, 2, 2.5f, 3])
        {
            using var fight = new AirTests();
            TrainingDummy dummy = null!;
            fight.stage.Build(() =>
            {
                fight.ground = TrainingGround.Build(hero);
                dummy = fight.ground.Add("straw-dummy", away, health: 1e6f);
            });
            fight.Until(() => fight.Hero.isControl);
            // D stays down through jump and plunge, so he flies at the dummy at running speed.
            fight.Input.Press(Key.D);
            fight.Input.Tap(Key.K);
            fight.Run(0.25f);
            fight.Input.Tap(Key.J);
            float at = fight.Hero.positionX;
            // He may still move until he has landed and the attack is over, so his position is
            // compared only then.
            fight.Until(() => !fight.Hero.jumped && !fight.Hero.isAttack);
            // He comes from the left, so in front of the dummy means a smaller x: with the dummy
            // at 2, landing at 1.4 passes and at 2.1 fails.
            Assert.True(fight.Hero.positionX < dummy.positionX, $"{at} From {away} he lands {fight.Hero.positionX - dummy.positionX} behind.");
        }
    }

    [Theory, InlineData(0), InlineData(2)]
    public void Hero_who_turns_and_plunges_at_once_flies_to_the_new_side(int hero)
    {
        stage.Build(() => ground = TrainingGround.Build(hero));
        Until(() => Hero.isControl);
        Input.Press(Key.D);
        Input.Tap(Key.K);
        Run(0.3f);
        // No time runs between letting go of D, pressing A and tapping J, so the plunge can't rely
        // on a turn made earlier.
        Input.Press(Key.D, false);
        Input.Press(Key.A);
        Input.Tap(Key.J);
        float from = Hero.positionX;
        Until(() => Hero.grounded);
        // He must get at least 1 to the left of where the plunge began: from 5, to 4 or less.
        Assert.InRange(Hero.positionX, float.MinValue, from - 1);
    }
}
