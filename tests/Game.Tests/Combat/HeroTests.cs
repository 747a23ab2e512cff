/*
 * Drives a hero on the training ground with key presses and checks its state flags, clips,
 * position and health while simulated time passes. Much of it concerns input at awkward moments:
 * keys pressed during an attack, skill, stun, jump or dash must be kept, refused, or allowed to
 * cancel what is running. Tests start with Enter, or build the ground themselves when they need
 * certain skills and then wait for isControl. The flag flipChar is true while the hero looks left,
 * and an empty AttackClip means that no attack plays.
 */
using Krelo.Combat;
using Krelo.Dojo;
using Krelo.Engine;

namespace Krelo.Tests.Combat;

/// <summary>Checks how a hero responds to the keyboard.</summary>
public class HeroTests : TrainingTestBase
{
    [Fact]
    public void Skill_objects_of_all_heroes_have_templates()
    {
        Enter();
        // The second argument is the failure message, so a missing template is named.
        Assert.All(HeroKind.All.SelectMany(hero => hero.SkillObjects), thing => Assert.True(stage.Templates.Has(thing), thing));
    }

    [Fact]
    public void Held_attack_key_continues_the_combo_without_a_gap()
    {
        Enter();
        Input.Press(Key.J);
        stage.Update();
        var blows = new List<string>();
        for (int i = 0; i < 120; i++)
        {
            Assert.NotEqual("", AttackClip);
            // Only changes are recorded; a clip that plays for many updates counts once.
            if (blows.Count == 0 || blows[^1] != AttackClip) blows.Add(AttackClip);
            stage.Update();
        }
        Assert.InRange(blows.Count, 4, 7);
        // The combo may open in either of two orders, so both are accepted.
        Assert.Contains(string.Join(' ', blows.Take(3)), (string[])["attack_a attack_b attack_c", "attack_b attack_a attack_d"]);
    }

    [Fact]
    public void Attack_pressed_during_an_attack_is_buffered()
    {
        Enter();
        Input.Tap(Key.J);
        Run(0.05f);
        var first = AttackClip;
        // This tap falls into the first blow. It must lead to exactly one more: another clip plays
        // 0.4 seconds later, and after a further 0.5 seconds the hero is idle.
        Input.Tap(Key.J);
        Run(0.4f);
        Assert.NotEqual(first, AttackClip);
        Assert.NotEqual("", AttackClip);
        Run(0.5f);
        Assert.Equal("", AttackClip);
        Assert.False(Hero.isAttack);
    }

    /// <summary>The hero turns with the next attack, or after this one if there is none.</summary>
    [Theory]
    [InlineData(0, true), InlineData(0, false), InlineData(3, true), InlineData(3, false)]
    public void Direction_pressed_during_an_attack_turns_the_hero_after_it(int hero, bool strikesOn)
    {
        Enter(hero);
        Input.Press(Key.J);
        Run(0.1f);
        if (!strikesOn) Input.Press(Key.J, false);
        Input.Press(Key.A);
        Run(0.07f);
        // The key is up again before the blow ends, so the later turn can come only from a
        // remembered press.
        Input.Press(Key.A, false);
        Assert.False(Hero.flipChar);
        Run(1);
        Assert.True(Hero.flipChar);
        // With the attack key still held the hero must be striking after the turn, otherwise it
        // must have stopped.
        Assert.Equal(strikesOn, Hero.isAttack);
    }

    /// <summary>The second skill of Murex is channelled.</summary>
    [Theory, InlineData(1), InlineData(5)]
    public void Direction_pressed_during_a_skill_turns_the_hero_after_it(int skill)
    {
        // The lambda assigns ground while the stage is being built. Control comes later, so keys
        // pressed before the wait below could be lost.
        stage.Build(() => ground = TrainingGround.Build(4, skills: [skill]));
        Until(() => Hero.isControl);
        Run(0.1f);
        Input.Press(Key.D1);
        Until(() => Hero.isSkill);
        Input.Press(Key.A);
        Run(0.07f);
        Input.Press(Key.A, false);
        Run(0.1f);
        Assert.False(Hero.flipChar);
        Until(() => !Hero.isSkill);
        Run(0.1f);
        Assert.True(Hero.flipChar);
    }

    [Fact]
    public void Direction_pressed_during_a_stun_turns_the_hero_after_it()
    {
        Enter();
        Hero.Stun(0.6f);
        Input.Press(Key.A);
        Run(0.05f);
        Input.Press(Key.A, false);
        Run(0.2f);
        // About 0.25 of the 0.6 seconds have passed: the press is already over, but the hero may
        // not turn yet.
        Assert.Equal((true, false), (Hero.isStun, Hero.flipChar));
        Until(() => !Hero.isStun);
        Run(0.05f);
        Assert.True(Hero.flipChar);
    }

    /// <summary>The press of the released key must not turn the hero again when the skill ends.</summary>
    [Fact]
    public void Direction_that_is_still_held_replaces_the_released_one()
    {
        stage.Build(() => ground = TrainingGround.Build(0, skills: [5]));
        Until(() => Hero.isControl);
        Run(0.1f);
        Input.Tap(Key.D1);
        // In this phase of the skill the hero does turn at once, unlike in the test above.
        Until(() => Hero.isSkillLoop);
        Input.Press(Key.D);
        Run(0.1f);
        // Both keys are down now, and the later one wins. When it is released, the key still held
        // takes over again.
        Input.Press(Key.A);
        Run(0.1f);
        Assert.True(Hero.flipChar);
        Input.Press(Key.A, false);
        Run(0.1f);
        Input.Press(Key.D, false);
        Assert.False(Hero.flipChar);
        Until(() => !Hero.isSkill);
        Input.Tap(Key.J);
        Run(0.1f);
        // The attack shows the final direction: had the press of A been kept, the hero would look
        // left here.
        Assert.Equal((true, false), (Hero.isAttack, Hero.flipChar));
    }

    [Fact]
    public void Skill_pressed_just_before_its_cooldown_ends_is_buffered()
    {
        stage.Build(() => ground = TrainingGround.Build(1, skills: [1]));
        Until(() => Hero.isControl);
        var skill = Hero.skillController.GetSkill(0)!;
        // Backdates the last use so that 0.1 seconds of cooldown remain. At time 2 with a cooldown
        // of 5, UsedTime becomes -2.9 and the skill is ready at 2.1. The first update is thus too
        // early, and the 0.15 seconds after it are enough.
        skill.UsedTime = stage.Clock.Now + 0.1f - skill.DataLevel.timeCoolDown;
        Input.Tap(Key.D1);
        stage.Update();
        Assert.False(Hero.isSkill);
        Run(0.15f);
        Assert.True(Hero.isSkill);
    }

    [Fact]
    public void Skill_pressed_during_another_skill_is_buffered()
    {
        stage.Build(() => ground = TrainingGround.Build(1, skills: [1, 5]));
        Until(() => Hero.isControl);
        Run(0.1f);
        var next = Hero.skillController.GetSkill(1)!;
        // UsedTime changes when a skill is used, so it tells the second skill from the first,
        // which isSkill can't.
        double before = next.UsedTime;
        Input.Tap(Key.D1);
        Until(() => Hero.isSkill);
        Run(0.1f);
        Input.Tap(Key.D2);
        Run(0.2f);
        Assert.Equal(before, next.UsedTime);
        Until(() => !Hero.isSkill);
        Run(0.1f);
        Assert.NotEqual(before, next.UsedTime);
    }

    [Fact]
    public void Dash_pressed_during_a_skill_is_buffered()
    {
        stage.Build(() => ground = TrainingGround.Build(0, skills: [5]));
        Until(() => Hero.isControl);
        Run(0.1f);
        Input.Tap(Key.D1);
        Until(() => Hero.isSkill);
        Input.Tap(Key.L);
        Run(0.3f);
        // The dash mustn't start during the skill, although 0.3 seconds have passed since the tap;
        // it has to wait for the end.
        Assert.Equal((true, false), (Hero.isSkill, Hero.inputHandler.isDash));
        Until(() => !Hero.isSkill);
        Run(0.05f);
        Assert.True(Hero.inputHandler.isDash);
    }

    [Fact]
    public void Attack_comes_before_a_simultaneous_jump_but_not_before_a_later_one()
    {
        Enter();
        Input.Press(Key.J);
        Input.Press(Key.K);
        stage.Update();
        Assert.True(Hero.isAttack);
        Assert.False(Hero.jumped);
        // The jump key must be released first, as the second press has to be a new one. This time
        // it comes during the attack and must win.
        Input.Press(Key.K, false);
        Run(0.3f);
        Input.Press(Key.K);
        Until(() => Hero.jumped, 0.5f);
    }

    [Fact]
    public void Jump_is_two_units_high()
    {
        Enter();
        Input.Tap(Key.K);
        float top = 0;
        // The height is sampled inside both conditions, so the peak is caught whether it falls
        // before or after the moment inAir becomes true.
        Until(() => { top = MathF.Max(top, Hero.positionY); return Hero.inAir; });
        Until(() => { top = MathF.Max(top, Hero.positionY); return !Hero.jumped; });
        Assert.InRange(top, 1.8f, 2.2f);
        Run(0.1f);
        Assert.InRange(Hero.positionY, -0.02f, 0.02f);
        // A second jump shows that landing has reset the jump.
        Input.Tap(Key.K);
        stage.Update();
        Assert.True(Hero.jumped);
    }

    [Fact]
    public void Plunge_lasts_until_the_hero_has_landed()
    {
        Enter();
        Input.Tap(Key.K);
        Run(0.3f);
        Input.Tap(Key.J);
        Run(0.05f);
        Assert.True(Hero.isJumpAttackLand);
        // Reaching the ground only starts the last part, air_land. The hero still counts as
        // attacking until that clip is over.
        Until(() => Hero.inputHandler.isLastAttack);
        Assert.Equal("air_land", AttackClip);
        Assert.True(Hero.isAttack);
        Until(() => !Hero.isAttack);
        Assert.False(Hero.isJumpAttackLand);
        Assert.Equal("idle", Hero.spineController.GetCurrentAnimation);
    }

    [Theory]
    [InlineData(Key.D, TrainingGround.Right, -1)]
    [InlineData(Key.A, TrainingGround.Left, 1)]
    public void Dash_ends_inside_the_gates(Key way, float gate, int back)
    {
        Enter();
        // Starts 1.5 units inside the gate, less than a dash covers, so that the gate must stop
        // the hero. It should end one unit inside: 0.5 units further on.
        Hero.Object.X = gate + back * 1.5f;
        Input.Press(way);
        Run(0.05f);
        Input.Tap(Key.L);
        stage.Update();
        Assert.True(Hero.inputHandler.isDash);
        // Released so that running can't add to the distance of the dash.
        Input.Press(way, false);
        Until(() => !Hero.inputHandler.isDash);
        Assert.InRange(Hero.positionX, gate + back - 0.1f, gate + back + 0.1f);
        // Looks again after a pause, in case the hero is still pushed or drifts once the dash is
        // over.
        Run(0.3f);
        Assert.InRange(Hero.positionX, gate + back - 0.1f, gate + back + 0.1f);
        Input.Tap(Key.J);
        stage.Update();
        Assert.True(Hero.isAttack);
    }

    [Fact]
    public void Dash_is_invulnerable_and_has_a_cooldown()
    {
        Enter();
        float from = Hero.positionX;
        Input.Tap(Key.L);
        Run(0.1f);
        Assert.False(Hero.CanHurt);
        Until(() => !Hero.inputHandler.isDash);
        Run(0.05f);
        // The distance includes whatever the hero still moves in the 0.05 seconds after the dash.
        Assert.InRange(Hero.positionX - from, 2.3f, 2.8f);
        Assert.True(Hero.CanHurt);
        Input.Tap(Key.L);
        // Still within the cooldown, so the tap has no effect. After another 2.2 seconds the next
        // one must work.
        Run(0.5f);
        Assert.False(Hero.inputHandler.isDash);
        Run(2.2f);
        Input.Tap(Key.L);
        stage.Update();
        Assert.True(Hero.inputHandler.isDash);
    }

    [Theory]
    [InlineData(0), InlineData(1), InlineData(2), InlineData(3), InlineData(4)]
    public void Dash_cancels_an_attack_and_follows_the_pressed_direction(int hero)
    {
        Enter(hero);
        Input.Press(Key.J);
        Run(0.1f);
        Input.Press(Key.J, false);
        Assert.NotEqual("", AttackClip);
        float from = Hero.positionX;
        // The direction is pressed before the dash key, yet both arrive in the same update, which
        // has to end the attack, turn the hero and start the dash.
        Input.Press(Key.A);
        Input.Tap(Key.L);
        stage.Update();
        Assert.Equal((true, true, ""), (Hero.inputHandler.isDash, Hero.flipChar, AttackClip));
        Until(() => !Hero.inputHandler.isDash);
        Assert.True(Hero.positionX < from - 1.5f);
        Input.Press(Key.A, false);
        Input.Tap(Key.J);
        Run(0.05f);
        Assert.NotEqual("", AttackClip);
    }

    /// <summary>After running past an enemy, or dashing away from one, the hero doesn't turn.</summary>
    [Theory]
    [InlineData(0, true, 1.2f, true), InlineData(3, true, 1.2f, true), InlineData(3, true, -1, false), InlineData(0, false, 1.2f, false)]
    [InlineData(0, true, 1.2f, true, true)]
    public void Attack_after_a_dash_turns_to_the_enemy_that_was_passed(int hero, bool dashes, float away, bool turns, bool hasDirection = false)
    {
        Enter(hero);
        float from = Hero.positionX;
        var dummy = ground.Add("straw-dummy", from + away, health: 1e6f);
        if (hasDirection) Input.Tap(Key.D);                // with the dash, as players do
        // A dash covers over two units and so passes an enemy at 1.2; one at -1 was behind from
        // the start. Without a dash the hero is merely put beyond the enemy, which must not count
        // as passing it.
        if (dashes) Input.Tap(Key.L); else Hero.Object.X = from + 2.5f;
        Run(0.1f);
        Until(() => !Hero.inputHandler.isDash);
        for (int i = 0; i < 2; i++)
        {
            Input.Tap(Key.J);
            Run(0.05f);
            Assert.Equal((true, turns), (Hero.isAttack, Hero.flipChar));
            Until(() => !Hero.isAttack);
            dummy.CanHurt = false;                         // to turn to it, it needn't be vulnerable
        }
    }

    [Theory]
    [InlineData(0), InlineData(5)]
    public void Every_level_up_heals(int level)
    {
        Enter(0);
        Hero.Level.SetLevel(level);
        var health = Hero.stat.health;
        // A quarter of the maximum leaves room for healing to show.
        health.Hp = health.GetFinal() / 4;
        float before = health.Hp;
        Hero.Level.IncreaseCurrentLevel();
        Assert.True(health.Hp > before);
    }

    [Fact]
    public void Attack_after_a_jump_over_an_enemy_turns_to_it()
    {
        Enter(0);
        // The enemy stands 1.2 units ahead, and the held direction key carries the hero over it
        // during the jump.
        ground.Add("straw-dummy", Hero.positionX + 1.2f, health: 1e6f);
        Input.Press(Key.D);
        Input.Tap(Key.K);
        Run(0.5f);
        Input.Press(Key.D, false);
        Until(() => !Hero.inAir && !Hero.jumped);
        Run(0.3f);
        Input.Tap(Key.J);
        Run(0.05f);
        Assert.Equal((true, true), (Hero.isAttack, Hero.flipChar));
    }

    [Theory]
    [InlineData(0), InlineData(1), InlineData(2), InlineData(3), InlineData(4)]
    public void Only_a_skill_off_cooldown_cancels_an_attack(int hero)
    {
        Enter(hero);
        Input.Press(Key.J);
        Run(0.1f);
        var blow = AttackClip;
        var skill = Hero.skillController.GetSkill(0)!;
        // Used just now, the skill is on its full cooldown, so the press must leave the blow
        // untouched.
        skill.UsedTime = stage.Clock.Now;
        Input.Tap(Key.U);
        stage.Update();
        Assert.Equal((false, blow), (Hero.isSkill, AttackClip));
        // Far enough in the past for the cooldown to be over. The value also serves as a marker:
        // once the skill is used, it is overwritten.
        skill.UsedTime = -100;
        Input.Tap(Key.U);
        stage.Update();
        Assert.NotEqual(-100, skill.UsedTime);
        Assert.NotEqual(blow, AttackClip);
    }

    [Fact]
    public void Skill_pressed_during_a_jump_starts_after_landing()
    {
        stage.Build(() => ground = TrainingGround.Build(0, skills: [1]));
        Until(() => Hero.isControl);
        Run(0.1f);
        Input.Tap(Key.K);
        Run(0.2f);
        Input.Tap(Key.U);
        Run(0.1f);
        Assert.False(Hero.isSkill);
        Until(() => Hero.isSkill, 1);
        // The skill has to wait for the ground, not just for the end of some delay.
        Assert.True(Hero.grounded);
    }

    /// <summary>A plunge can follow a jump or a dash.</summary>
    [Theory]
    [InlineData(Key.K, 0.3f), InlineData(Key.L, 0)]
    public void Skill_pressed_during_a_plunge_starts_after_it(Key key, float fallsFor)
    {
        stage.Build(() => ground = TrainingGround.Build(0, skills: [1]));
        Until(() => Hero.isControl);
        Run(0.1f);
        Input.Tap(key);
        Run(fallsFor);
        // Only the jump needs an attack key to become a plunge; in the other case the skill key is
        // pressed right in the dash.
        if (key == Key.K) Input.Tap(Key.J);
        Run(0.05f);
        Assert.True(Hero.isJumpAttackLand || Hero.inputHandler.isDash);
        Input.Tap(Key.U);
        Until(() => Hero.isSkill, 2);
    }

    [Fact]
    public void Dash_doesnt_cancel_a_plunge()
    {
        Enter();
        Input.Tap(Key.K);
        Run(0.3f);
        Input.Tap(Key.J);
        Until(() => Hero.isJumpAttackLand);
        Input.Tap(Key.L);
        stage.Update();
        Assert.False(Hero.inputHandler.isDash);
        Until(() => !Hero.isAttack);
    }

    [Fact]
    public void Confusion_swaps_left_and_right()
    {
        Enter();
        Hero.buffController.buffStuning!.Execute(1, 0);
        float from = Hero.positionX;
        Input.Press(Key.D);
        Run(0.3f);
        Assert.True(Hero.flipChar);
        // The key for right moves the hero left. It stays down, so once the effect has ended the
        // hero turns right without a new press.
        Assert.True(Hero.positionX < from - 0.5f);
        Run(1);
        Assert.False(Hero.flipChar);
    }

    [Fact]
    public void Shorter_stun_doesnt_end_a_longer_one()
    {
        Enter();
        Hero.Stun(1);
        Run(0.5f);
        Hero.EndStun();
        // The second stun lasts from 0.5 to 1.5. Neither the end of the first at 1.0 nor the short
        // one, over at 0.8, may cut it: the hero is still stunned at 1.3 and free at 1.6.
        Hero.Stun(1);
        Run(0.1f);
        Hero.Stun(0.2f);
        Run(0.7f);
        Assert.True(Hero.isStun);
        Run(0.3f);
        Assert.False(Hero.isStun);
        Input.Tap(Key.J);
        stage.Update();
        Assert.True(Hero.isAttack);
    }

    [Fact]
    public void Speed_changes_end_and_restore_the_normal_speed()
    {
        Enter();
        Hero.ChangeSpeedInDuration(0.5f, 1);
        // A factor of 0 doesn't replace the slowdown that is running, whereas 0.8 does so below,
        // before the first second is over. The normal speed returns once that last change has run
        // out.
        Hero.ChangeSpeedInDuration(0, 0.5f);
        Assert.Equal(0.5f, Hero.speedEffect);
        Run(0.6f);
        Hero.ChangeSpeedInDuration(0.8f, 1);
        Assert.Equal(0.8f, Hero.speedEffect);
        Run(1.1f);
        Assert.Equal(1, Hero.speedEffect);
    }

    [Fact]
    public void Dead_hero_cant_be_healed()
    {
        Enter();
        Hero.stat.health.Minus(float.MaxValue);
        // Three ways to gain health are tried in a row, and none may lift it above 0.
        Hero.AddHealth(50);
        Hero.stat.AddPercentHealth(0.5f, Hero.posShowLostHp);
        Hero.stat.health.AddBonus(new(0, 1));              // raises the maximum, as an active buff can
        Assert.Equal(0, Hero.stat.health.Hp);
    }

    [Fact]
    public void Defeated_hero_can_be_revived()
    {
        Enter();
        Hero.ReduceHealth(1e9f, isCrit: false);
        Assert.True(Hero.isDead);
        // An attack key pressed while dead mustn't interrupt the death clip.
        Input.Tap(Key.J);
        Run(1);
        Assert.Equal("die", Hero.spineController.GetCurrentAnimation);
        Until(() => !Hero.isDead);
        // Compared with a tolerance, since the share needn't be met exactly.
        Assert.Equal(Krelo.Data.ObjectDataManager.Instance.dataReviveValue.gameOverPercentHpRevive, Hero.stat.health.GetPercent(), 0.011f);
        Until(() => Hero.isControl);
        Input.Tap(Key.J);
        stage.Update();
        Assert.True(Hero.isAttack);
    }

    [Fact]
    public void Entering_again_ends_stun_and_freeze()
    {
        Enter();
        // A minute is longer than the test waits, so only the new start can end the stun.
        Hero.Stun(60);
        Hero.SetFreeze();
        Run(0.2f);
        Hero.GamePlayStart();
        Until(() => Hero.isControl);
        float from = Hero.positionX;
        Input.Press(Key.D);
        Run(0.5f);
        Assert.True(Hero.positionX > from + 1);
        Assert.False(Hero.skeletonAnimation.IsPaused);
    }

    [Fact]
    public void Death_ends_a_freeze()
    {
        Enter();
        Hero.SetFreeze();
        Run(0.2f);
        Hero.stat.health.Minus(1e6f);
        Run(0.2f);
        Assert.Equal(Hero.a_die, Hero.skeletonAnimation.Playing(0)?.Name);
        // A skeleton left paused would have the right clip but stand still in it.
        Assert.False(Hero.skeletonAnimation.IsPaused);
    }

    [Fact]
    public void Jump_during_a_hit_stop_starts_after_it()
    {
        Enter();
        Hero.StartHitStop(0.1f);
        Input.Tap(Key.K);
        Run(0.4f);
        // The hit stop takes 0.1 of the 0.4 seconds. The rest is enough to rise above one unit,
        // but only if the press was kept.
        Assert.True(Hero.positionY > 1);
        Until(() => Hero.grounded);
    }
}
