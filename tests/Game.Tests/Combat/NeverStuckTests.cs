/*
 * Plays the training ground through keyboard input, one simulated update at a time, and checks
 * that the hero returns to a playable state. The first test draws keys, durations and
 * interruptions from a seeded generator, and InterruptHero applies the interruptions; the others
 * replay particular sequences such as a stun during a dash, the end of a match or a pause. Each
 * test enters the ground first and waits for control, since input before that belongs to the
 * entrance. Enter, Run and Until come from the base class and advance the shared stage.
 */
using Krelo.Combat;
using Krelo.Dojo;
using Krelo.Engine;
using Krelo.Skills;

namespace Krelo.Tests.Combat;

/// <summary>Checks that no combination of input and effects leaves a hero stuck.</summary>
public class NeverStuckTests : TrainingTestBase
{
    const int revolvingDoor = 5, drumRoll = 1, hotSpout = 14;
    static readonly Key[] keys = [Key.A, Key.D, Key.J, Key.K, Key.L, Key.D1, Key.D2, Key.D3, Key.D4];

    [Theory]
    [InlineData(0, 42), InlineData(1, 31)]
    public void Hero_can_act_again_after_random_input_and_effects(int hero, int seed)
    {
        // The fixed seed repeats the same keys and interruptions in each run, so the story in a
        // failure message can be replayed.
        var luck = new Random(seed);
        Enter(hero, () =>
        {
            // The huge health keeps both targets standing through all 30 rounds.
            ground.Add("straw-dummy", 1, health: 1e9f);
            ground.Add("touchy-scarecrow", 3, speed: 1.5f, attack: 1, health: 1e9f);
        });
        for (int round = 0; round < 30; round++)
        {
            string story = $"Round {round}:";
            for (int i = luck.Next(3, 12); i > 0; i--)
            {
                var key = keys[luck.Next(keys.Length)];
                // Two of three draws press the key and one releases it, so several keys are often
                // held at once.
                bool down = luck.Next(3) > 0;
                Input.Press(key, down);
                Run(luck.Next(1, 25) / 60f);
                // InterruptHero runs while this text is built, after the key has had 1 to 24
                // updates to act. Draws 0 to 4 interrupt the hero; 5 to 11 do nothing.
                story += $" {(down ? "+" : "-")}{key}{InterruptHero(luck.Next(12))}";
            }
            // Keys still held would start new actions and hide whether the hero comes to rest
            // without help.
            foreach (var key in keys) Input.Press(key, false);
            Run(6);
            // Six seconds must be enough for everything to wear off, including a defeat by the
            // "beaten" case, because isDead must be false again.
            Assert.True(Hero is { isControl: true, isDead: false, isStun: false, isFreeze: false, isAttack: false, isSkill: false, isSkillLoop: false }, story);
            Assert.True(Hero is { grounded: true, inAir: false, isJumpAttackLand: false, inputHandler: { isDash: false, isLastAttack: false } }, story);
            Assert.Equal((Hero.a_idle, null, null),
                (Hero.skeletonAnimation.Playing(0)?.Name, Hero.skeletonAnimation.Playing(1), Hero.skeletonAnimation.Playing(3)));

            // Idle flags alone don't prove that the hero obeys, so he also has to walk. Beyond 2
            // he walks left, otherwise right, and the distance is compared without its sign.
            float from = Hero.positionX;
            var way = from > 2 ? Key.A : Key.D;
            Input.Press(way);
            Run(0.4f);
            Input.Press(way, false);
            Assert.True(MathF.Abs(Hero.positionX - from) > 0.7f, story);
        }
    }

    [Fact]
    public void Hits_in_every_update_dont_hold_the_hero_in_place()
    {
        Enter();
        int held = 0;
        for (int i = 0; i < 120; i++)
        {
            // One stop of 0.05 s lasts about three updates. If each hit simply renewed it, nearly
            // all 120 updates would be held.
            Hero.TakeHitStop(0.05f);                            // a hit in every update
            stage.Update();
            if (Hero.IsInHitStop) held++;
        }
        // The lower bound shows that hits do stop the hero, the upper one that he is free in at
        // least 80 of the 120 updates.
        Assert.InRange(held, 8, 40);
    }

    /// <summary>A dash that was interrupted while the laser was open once left gravity off, and the next jump never ended.</summary>
    [Fact]
    public void Stun_during_a_dash_turns_gravity_on_again()
    {
        const int patina = 2, beamTube = 5;
        stage.Build(() => ground = TrainingGround.Build(patina, skills: [beamTube]));
        Until(() => Hero.isControl);
        // The stun is tried at nine successive updates, because the outcome depends on the exact
        // moment of the dash that it interrupts.
        for (int after = 18; after <= 26; after++)
        {
            // The dash has to start with the laser open. If it has closed since the last pass, the
            // time of last use is set far back so that no cooldown blocks the key.
            if (((GunnerController)Hero).typeShoot != GunnerController.AttackType.Laser)
            {
                Hero.skillController.GetSkill(0)!.UsedTime = double.MinValue;
                Input.Tap(Key.U);
                Run(1);
            }
            // Dashes add up over the passes, so each one starts from the middle again.
            Hero.Object.X = 0;
            Input.Tap(Key.L);
            Run(after / 60f);
            Hero.Stun(0.2f);
            // 24 updates outlast the stun of 12, so the jump key meets a hero who can act.
            Run(0.4f);
            Input.Tap(Key.K);
            Run(1.6f);
            Assert.True(Hero.grounded, $"{after} updates into the dash");
        }
    }

    /// <summary>The end of a dash was once taken for the end of the entrance, and gave back control in the middle of the next skill.</summary>
    [Fact]
    public void Skill_after_a_dash_keeps_control_until_its_end()
    {
        const int patina = 2, wholeBox = 4, beamTube = 5;
        stage.Build(() => ground = TrainingGround.Build(patina, skills: [beamTube, wholeBox]));
        Until(() => Hero.isControl);
        Input.Tap(Key.U);
        Run(1);
        Input.Tap(Key.L);
        Run(0.1f);
        Input.Tap(Key.I);
        Until(() => Hero.isSkillLoop);
        // Both flags are checked before every update of the loop, so even a single update with
        // control given back fails.
        for (; Hero.isSkillLoop; stage.Update()) Assert.Equal((true, false), (Hero.isSkill, Hero.isControl));
        Until(() => Hero is { isControl: true, isAttack: false });
    }

    /// <summary>At the end of a match, the hero finishes the current action, lands and stands still, with all hit areas inactive.</summary>
    [Theory]
    [InlineData(0, Key.D), InlineData(0, Key.K), InlineData(0, Key.K, Key.J), InlineData(0, Key.K, Key.L), InlineData(2, Key.K, Key.J)]
    [InlineData(0, Key.U, Key.None, revolvingDoor), InlineData(1, Key.U, Key.None, drumRoll), InlineData(2, Key.U, Key.None, hotSpout)]
    public void Hero_finishes_the_current_action_at_the_end_of_a_match(int hero, Key first, Key second = Key.None, int skill = 1)
    {
        stage.Build(() => ground = TrainingGround.Build(hero, skills: [skill]));
        Until(() => Hero.isControl);
        Run(0.2f);
        Input.Press(first);
        Run(0.25f);
        if (second != Key.None) Input.Press(second);
        Run(0.1f);
        // Makes sure that the match ends in the middle of an action; a hero already at rest would
        // prove nothing.
        Assert.True(Hero.isAttack || Hero.inAir || Hero.MoveDir.X != 0);
        Hero.FinishGamePlay();
        Run(4);                                            // with the keys still held down
        Assert.Equal((Hero.a_idle, null, false), (Hero.skeletonAnimation.Playing(0)?.Name, Hero.skeletonAnimation.Playing(1), Hero.rootCollider!.IsShown));
        Assert.Equal((HeroState.Nothing, false, false), (Hero.HeroState, Hero.inAir, Hero.isControl));
    }

    [Fact]
    public void End_of_a_match_ends_a_stun()
    {
        Enter();
        Hero.Stun(0.5f);
        Run(0.1f);
        Hero.FinishGamePlay();
        Run(1);
        Assert.Equal(Hero.a_idle, Hero.skeletonAnimation.Playing(0)?.Name);
    }

    [Fact]
    public void Keys_pressed_during_a_pause_dont_reach_the_hero()
    {
        Enter();
        // Updates go on at scale 0, so the taps are processed while game time stands still.
        stage.Clock.Scale = 0;
        foreach (var key in keys)
        {
            Input.Tap(key);
            Run(0.1f);
        }
        stage.Clock.Scale = 1;
        // Gives a tap that was stored during the pause the chance to show up as a jump, a turn or
        // another state.
        Run(0.1f);
        Assert.Equal((HeroState.Nothing, false, false), (Hero.HeroState, Hero.jumped, Hero.flipChar));
    }

    string InterruptHero(int which)
    {
        switch (which)
        {
            case 0: Hero.Stun(0.5f); return " stunned";
            case 1:
                // A freeze is ended by its own call, so this case spends 18 more updates before
                // the round continues.
                Hero.SetFreeze();
                Run(0.3f);
                Hero.EndFreeze();
                return " frozen";
            case 2: Hero.AddThrowPlayer(new(0, 6)); return " thrown";
            case 3: Hero.buffController.buffStuning!.Execute(0.5f, 0); return " confused";
            case 4: Hero.stat.health.Minus(1e9f); return " beaten";
            default: return "";
        }
    }
}
