using Krelo.Combat;
using Krelo.Data;
using Krelo.Dojo;
using Krelo.Engine;
using Krelo.Skills;

namespace Krelo.Tests.Skills;

/// <summary>Checks the skills of the heroes with sword and hammer (0 and 1) by keyboard.</summary>
public class SwordSkillTests : DataTest
{
    TrainingGround ground = null!;

    PlayerController Hero => ground.Hero;
    SkillController Skills => Hero.skillController;

    void Enter(int hero, params int[] skills)
    {
        stage.Build(() => ground = TrainingGround.Build(hero, skills: skills));
        Until(() => Hero.isControl);
        Run(0.2f);
    }

    void Run(float seconds)
    {
        for (int i = (int)MathF.Round(seconds * 60); i > 0; i--) stage.Update();
    }

    void Until(Func<bool> condition, float maxSeconds = 6)
    {
        for (int i = 0; i < maxSeconds * 60; i++)
        {
            if (condition()) return;
            stage.Update();
        }
        Assert.Fail("It never happened.");
    }

    void Press(Key key)
    {
        stage.Service<Input>().Press(key);
        stage.Update();
        stage.Service<Input>().Press(key, false);
    }

    [Theory]
    [InlineData(0, 1), InlineData(0, 4), InlineData(0, 5), InlineData(0, 13), InlineData(0, 14)]
    [InlineData(1, 1), InlineData(1, 5), InlineData(1, 13), InlineData(1, 14)]
    public void Hits_of_a_skill_add_up_to_the_damage_in_its_table(int hero, int node)
    {
        Enter(hero, node);
        var foe = ground.Add("straw-dummy", Hero.positionX + 1.4f, health: 1e6f);
        float whole = foe.stat.health.Hp;
        Press(Key.D1);
        Assert.True(Hero.isSkill);
        Assert.Equal(Hero is { isSkillLoop: true, Kind.IsVulnerableInLoops: true }, Hero.CanHurt);
        Assert.True(Hero.skeletonAnimation.Playing(0) is { Loop: true });         // the idle clip continues
        Run(5);
        Assert.False(Hero.isSkill || Hero.isAttack);
        Assert.True(Hero.CanHurt);
        const float resistance = 0.1f;
        float expected = Skills.GetSkill(0)!.DataLevel.Attack * (1 - resistance);
        Assert.InRange(whole - foe.stat.health.Hp, expected * 0.98f, expected * 1.12f);       // each hit is rounded up
    }

    [Fact]
    public void Gamboge_can_be_hit_and_can_dash_during_Drum_Roll()
    {
        Enter(1, 1);
        Press(Key.D1);
        Run(0.5f);
        Assert.True(Hero is { isSkillLoop: true, CanHurt: true });
        Press(Key.L);
        Assert.True(Hero.inputHandler.isDash);
        Run(1);
        Assert.Equal((HeroState.Nothing, true), (Hero.HeroState, Hero.CanHurt));
        Press(Key.J);
        Assert.Equal(HeroState.Attack, Hero.HeroState);
    }

    [Fact]
    public void Skill_has_a_cooldown()
    {
        Enter(0, 1, 4);
        var skill = Skills.GetSkill(0)!;
        Assert.True(Skills.CanUseSkill(0));
        Press(Key.D1);
        Until(() => !Hero.isSkill);
        Assert.False(Skills.CanUseSkill(0));
        Assert.True(Skills.CanUseSkill(1));
        Until(() => stage.Clock.Now > skill.UsedTime + skill.DataLevel.timeCoolDown, 10);
        Assert.True(Skills.CanUseSkill(0));
    }

    [Fact]
    public void Hero_can_walk_during_Revolving_Door()
    {
        Enter(0, 5);
        Press(Key.D1);
        Assert.True(Hero.isSkillLoop);
        float from = Hero.positionX;
        stage.Service<Input>().Press(Key.D);
        Run(1.9f);
        stage.Service<Input>().Press(Key.D, false);
        Assert.True(Hero.isSkillLoop);
        Assert.True(Hero.positionX > from + 1);
        Run(0.2f);
        Assert.True(Hero is { isSkill: true, isSkillLoop: false });
        Until(() => !Hero.isSkill, 1);
    }

    /// <summary>Without this recovery time, pressing all skills blindly would be safer than playing with care.</summary>
    [Fact]
    public void Dash_cancels_the_recovery_after_Drum_Roll()
    {
        Enter(1, 1);
        Press(Key.D1);
        Until(() => !Hero.isSkill);
        Run(0.5f);
        Assert.True(Hero is { isAttack: true, CanHurt: true });
        Press(Key.L);
        Assert.Equal(HeroState.Dash, Hero.HeroState);
    }

    [Fact]
    public void Only_some_skills_work_in_the_air()
    {
        Enter(0, 1, 4);
        Press(Key.K);
        Until(() => !Hero.grounded);
        Press(Key.D1);
        Assert.False(Hero.isSkill);
        Press(Key.D2);
        Assert.True(Hero.isSkill);
        Until(() => !Hero.isSkill && Hero.grounded);
        Press(Key.J);
        Assert.True(Hero.isAttack);
    }

    [Fact]
    public void Skill_without_its_clip_or_object_doesnt_start()
    {
        Enter(0, 1, 4);
        Skills.GetSkill(0)!.SkillBase!.NameAnimChar = "no such clip";
        var thing = Skills.GetSkill(1)!.SkillBase!;
        thing.IsUseObj = true;
        thing.ObjectId = 99;
        Press(Key.D1);
        Press(Key.D2);
        Assert.False(Hero.isSkill || Hero.isAttack);
        Assert.True(Skills.CanUseSkill(0) && Skills.CanUseSkill(1));
    }

    [Fact]
    public void Skill_that_places_an_object_doesnt_occupy_the_hero()
    {
        Enter(0, 13);
        Skills.GetSkill(0)!.SkillBase!.IsUseObj = true;
        var foe = ground.Add("straw-dummy", Hero.positionX + 1.5f);
        Press(Key.D1);
        Assert.False(Hero.isSkill || Hero.isAttack);
        Run(2);
        Assert.True(foe.stat.health.Hp < foe.stat.health.GetFinal());
        Assert.Null(stage.Find<ManagerSkillBang>());
        Run(1);
        Assert.Null(stage.Find<ItemRainDrop>());
    }

    [Fact]
    public void Lanterns_fall_ahead_of_the_hero()
    {
        Enter(0, 13);
        Hero.FlipPlayer(true);
        var behind = ground.Add("straw-dummy", Hero.positionX + 3);
        var ahead = ground.Add("straw-dummy", Hero.positionX - 3);
        Press(Key.D1);
        for (int i = 0; i < 180; i++)
        {
            stage.Update();
            Assert.DoesNotContain(stage.FindAll<ItemRainDrop>(), lantern => MathF.Abs(lantern.Object.WorldPosition.X - Hero.positionX) < 0.8f);
        }
        Assert.Equal(behind.stat.health.GetFinal(), behind.stat.health.Hp);
        Assert.True(ahead.stat.health.Hp < ahead.stat.health.GetFinal());
    }

    [Fact]
    public void Lightning_armour_hurts_attackers()
    {
        Enter(1, 4);
        var foe = ground.Add("straw-dummy", Hero.positionX + 6);
        Press(Key.D1);
        Until(() => !Hero.isSkill);
        var hit = new DamageAttack { damage = 50, canHurt = true, reduceDamage = 1, characterController = foe };
        Hero.TakeDamageCharacter(hit);
        float shock = Hero.stat.physicalDamage.FinalValue * Skills.GetSkill(0)!.DataLevel.enumPassivePer;
        Assert.Equal(MathF.Ceiling(shock * 0.9f), foe.stat.health.GetFinal() - foe.stat.health.Hp);
        Run(8);
        float hp = foe.stat.health.Hp;
        Hero.TakeDamageCharacter(hit);
        Assert.Equal(hp, foe.stat.health.Hp);
    }

    [Fact]
    public void Wrong_Beat_stuns_enemies_nearby()
    {
        Enter(1, 13);
        var near = ground.Add("straw-dummy", Hero.positionX - 3);
        var far = ground.Add("straw-dummy", Hero.positionX + 8);
        Press(Key.D1);
        Run(1.2f);
        Assert.True(near.isStun);
        Assert.False(far.isStun || Hero.isStun || Hero.buffController.IsConfused);
        Run(3);
        Assert.False(near.isStun);
    }

    [Theory]
    [InlineData(false, 1, 4, 19), InlineData(true, 1, 4, 13, 19)]
    public void Companion_needs_three_other_skills(bool comes, params int[] skills)
    {
        Enter(0, skills);
        Press(Key.D4);
        Assert.Equal(comes, Skills.ListSkillActive[^1].UsedTime > 0);
        Assert.False(Hero.isSkill || Hero.isAttack);
    }

    [Fact]
    public void SetSkill_clamps_levels_and_ignores_unknown_skills()
    {
        Enter(0);
        Skills.SetSkill([300, 2, 100, 99, 2100, 1, -100, 1, 400, -5, 500]);
        Assert.Equal([SkillTypeName.SwordQuake, SkillTypeName.SlashHit], Skills.ListSkillActive.Select(s => s.TypeName));
        Assert.Equal([10, 0], Skills.ListSkillActive.Select(s => s.Level));
        Assert.Equal([SkillTypeName.Defend], Skills.ListSkillPassive.Select(s => s.TypeName));
        Assert.Equal("[1 1 SwordQuake]", Skills.GetSkill(0)!.ToString());
    }

    [Theory]
    [InlineData(0, -1, 0), InlineData(1, -1, 45), InlineData(-1, -1, -45), InlineData(1, 0, 50), InlineData(-1, 0, -50), InlineData(-1, 1, -50)]
    public void Falling_objects_lean_towards_their_target(float x, float y, float angle) => Assert.Equal(angle, ManagerSkillBang.Lean(new(x, y)), 0.01f);
}
