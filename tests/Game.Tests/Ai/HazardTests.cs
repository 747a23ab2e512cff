using System.Numerics;
using Krelo.Ai;
using Krelo.Combat;
using Krelo.Core;
using Krelo.Engine;
using Krelo.Gallery;

namespace Krelo.Tests.Ai;

/// <summary>Checks poison, puddles, plants and projectiles.</summary>
public class HazardTests : ArenaTest
{
    public HazardTests()
    {
        Run(1.5f);
        ((Arena)Battle.Instance).IsPatient = false;
    }

    static PoolIdentify Spawn(string template, float x, float y = 0) => SmartPool.Instance.Spawn(template, new(x, y)).Get<PoolIdentify>()!;

    static DamageAttack Sting(float damage) => new() { canHurt = true, isSkill = true, damage = damage };

    static void Poison<T>(float damage, float seconds) where T : GiveDamageOnTime, new() =>
        Hero.Object.GetOrAdd<T>().StartGiveDamage(Sting(damage), seconds, "", null);

    /// <summary>Health that the hero loses meanwhile.</summary>
    float Lost(float seconds)
    {
        float before = Hero.stat.health.Hp;
        Run(seconds);
        return before - Hero.stat.health.Hp;
    }

    [Fact]
    public void Poisons_of_two_kinds_burn_side_by_side_and_leave_him_his_last_point()
    {
        Poison<DamagePoisonSnake>(10, 3);
        Poison<DamagePosionMap6>(20, 5);
        float one = Lost(1.5f);
        Poison<DamagePoisonSnake>(1000, 3);                // only prolongs the first one
        Assert.Equal(one, Lost(1), 0.1f);
        Assert.True(Lost(3) > 0);
        Assert.Equal(0, Lost(2));
        Poison<DamagePoisonSnake>(1e6f, 3);
        Run(3.5f);
        Assert.InRange(Hero.stat.health.Hp, 0.9f, 2);
    }

    [Fact]
    public void Poison_burns_between_the_blows_and_loses_nothing_by_it()
    {
        Poison<DamagePoisonSnake>(10, 3);
        float one = Lost(1.1f);
        Run(0.8f);
        Hero.takeDamage!.Execute(Sting(10));
        Assert.Equal(0, Lost(0.25f));
        Assert.Equal(2 * one, Lost(1.2f), 0.1f);
    }

    /// <summary>The damage of ink, gas and fire is a share of their owner's normal hit.</summary>
    [Fact]
    public void Armour_softens_what_is_worth_a_share_of_a_blow()
    {
        var spider = Arena.Spawn(46, 6);
        float Costs(float armour)
        {
            Hero.stat.physicalDefense.BaseValue = armour;
            return Harm.OfBlow(spider, Hero, 0.5f).damage;
        }
        float blow = spider.stat.physicalDamage.GetFinal();
        Assert.Equal([blow / 2, blow / 4, 0], [Costs(0), Costs(blow / 2), Costs(2 * blow)]);
    }

    [Fact]
    public void What_slows_him_adds_up_and_each_ends_by_itself()
    {
        float Walks()
        {
            float from = Hero.positionX;
            stage.Service<Input>().Press(Key.D, true);
            Run(0.4f);
            stage.Service<Input>().Press(Key.D, false);
            Run(0.3f);
            return Hero.positionX - from;
        }
        float free = Walks();
        Hero.ills.Begin(Ill.Slow, "jam", 1.2f, 0.5f);
        Hero.ills.Begin(Ill.Slow, "ink", 30, 0.5f);
        Assert.InRange(Walks() / free, 0.2f, 0.32f);
        Run(0.6f);
        Assert.InRange(Walks() / free, 0.45f, 0.6f);
        Hero.OnDead();
        Assert.Equal((1, 0), (Hero.ills.Pace, Hero.ills.Of(Ill.Slow).Left));
    }

    [Fact]
    public void Ice_does_not_set_free_who_is_wrapped_up()
    {
        Hero.Object.GetOrAdd<SkillSpiderSilk>().StartSilk("Trap/Silk", Hero, null);
        Arena.Spawn(0, 6).Brain!.Enabled = false;          // without an enemy, the wrapping opens at once
        Hero.Object.GetOrAdd<SkillDragonBlue>().StartIce(1);
        Run(1.5f);
        Assert.True(Hero.isFreeze);
        Run(2.6f);
        Assert.False(Hero.isFreeze);
    }

    [Fact]
    public void A_cloud_that_is_used_again_brings_the_poison_of_this_time()
    {
        for (int use = 1; use <= 2; use++)
        {
            var cloud = Spawn("Trap/Smoke", Hero.positionX, 0.9f);
            cloud.Get<EffectSmokePoision>()!.Init<DamagePosionMap6>(1, Sting(10 * use));
            Assert.Equal(10 * use, Lost(1.5f), 1.5f);
            Run(1);
            Assert.True(cloud.IsBack);
        }
    }

    /// <summary>Whether it has hit something or not, each object returns to its pool and is reused.</summary>
    [Theory]
    [InlineData("Trap/Arsenic Lily", 18), InlineData("Trap/Seedling", 11), InlineData("Trap/Haze", 6), InlineData("Trap/Tree", 3), InlineData("Trap/Jam", 5)]
    [InlineData("Trap/Tape", 4), InlineData("Trap/Wax", 6), InlineData("Trap/Web", 8), InlineData("Trap/Ink", 6), InlineData("Bullet/Thrown Quill", 9),
        InlineData("Bullet/Frozen Fish", 9)]
    public void It_goes_back_and_comes_again(string template, float longest)
    {
        var thing = Spawn(template, 3, 1);
        thing.Get<ArrowController>()?.ShootRange(new(30, 40), 60);
        Until(() => thing.IsBack, longest);
        Assert.Same(thing.Object, Spawn(template, 3).Object);
    }

    [Fact]
    public void A_missile_comes_down_where_it_is_meant_to_or_flies_straight()
    {
        var fish = Spawn("Bullet/Frozen Fish", 0, 1).Get<ArrowController>()!;
        Assert.Null(fish.BallisticVel(new(1, -40), 20));
        fish.ShootRange(new(1, -40), 20);
        var way = fish.Get<Body>()!.Velocity;
        Assert.Equal(fish.speed, way.Length(), 0.01f);
        Assert.True(way.Y < 0);
        Assert.Equal(new Vector2(0, 3), fish.BallisticVel(fish.Object.WorldPosition + new Vector2(0, 3), 45));
    }

    [Fact]
    public void A_lily_takes_five_blows_and_none_from_a_dash()
    {
        var lily = Spawn("Trap/Arsenic Lily", 1.2f);
        var plant = lily.Get<Trap6Controller>()!;
        var blow = new SceneObject("blow") { Tag = PlayerController.TagPlayerAttack }.Add<BoxShape>();
        void Strike() => plant.OnTouch(new(TouchPhase.Enter, plant.Get<Shape>()!, blow));
        Hero.Begin(Doing.Dash);
        for (int i = 0; i < 9; i++) Strike();
        Hero.End(Doing.Dash);
        for (int i = 0; i < 4; i++) Strike();
        Run(2.5f);
        Assert.False(lily.IsBack);
        Strike();
        Until(() => lily.IsBack, 3);
    }
}
