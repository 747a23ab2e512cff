/*
 * Brings hazards out of their pools, or starts their effects on the hero directly, and measures
 * what they cost him. The constructor first lets his entrance pass, so that each test starts with
 * a hero who can be hurt. From there, Lost moves time on and returns the health lost meanwhile, so
 * its calls follow one another on one timeline and their durations add up. Tests of pooled objects
 * go through a second use where leftovers of the first would show.
 */
using System.Numerics;
using Krelo.Ai;
using Krelo.Combat;
using Krelo.Core;
using Krelo.Engine;
using Krelo.Gallery;
using Krelo.Skills;

namespace Krelo.Tests.Ai;

/// <summary>Checks poison, puddles, plants and projectiles.</summary>
public class HazardTests : FieldTest
{
    public HazardTests()
    {
        Run(1.5f);
        ((TestField)Battle.Instance).HealsHero = false;
    }

    /// <summary>
    /// Goes through the pool as the game does, and needs a template with a PoolIdentify, whose
    /// IsInPool tells when the object has gone back.
    /// </summary>
    static PoolIdentify Spawn(string template, float x, float y = 0) => SmartPool.Instance.Spawn(template, new(x, y)).Get<PoolIdentify>()!;

    static DamageAttack PoisonDamage(float damage) => new() { canHurt = true, isSkill = true, damage = damage };

    /// <summary>
    /// There is one component for each type on the hero. Starting the same kind again therefore
    /// meets the poison that is already at work, while another type runs beside it.
    /// </summary>
    static void Poison<T>(float damage, float seconds) where T : GiveDamageOnTime, new() =>
        Hero.Object.GetOrAdd<T>().StartGiveDamage(PoisonDamage(damage), seconds, "", finish: null);

    /// <summary>Health that the hero loses meanwhile.</summary>
    float Lost(float seconds)
    {
        float before = Hero.stat.health.Hp;
        Run(seconds);
        return before - Hero.stat.health.Hp;
    }

    [Fact]
    public void Two_kinds_of_poison_add_up_but_never_kill()
    {
        Poison<DamagePoisonSnake>(10, 3);
        Poison<DamagePosionMap6>(20, 5);
        // The first kind would end at 3 s. Begun again at 1.5 s it lasts until 4.5 s, and the
        // second until 5 s, so there is still a loss after 2.5 s but none from 5.5 s on.
        float one = Lost(1.5f);
        Poison<DamagePoisonSnake>(1000, 3);                // only prolongs the first one
        Assert.Equal(one, Lost(1), 0.1f);
        Assert.True(Lost(3) > 0);
        Assert.Equal(0, Lost(2));
        // A tick of this strength would kill him many times over, yet about one point of health
        // must remain.
        Poison<DamagePoisonSnake>(1e6f, 3);
        Run(3.5f);
        Assert.InRange(Hero.stat.health.Hp, 0.9f, 2);
    }

    [Fact]
    public void Poison_waits_for_other_hits_without_losing_a_tick()
    {
        Poison<DamagePoisonSnake>(10, 3);
        // The time covers a single tick, whose cost is the measure for the rest.
        float one = Lost(1.1f);
        Run(0.8f);
        // Strikes at 1.9 s, shortly before the second tick is due. Lost starts reading after this
        // hit, so a loss in the next 0.25 s could come from the poison alone, which has to wait.
        Hero.takeDamage!.Execute(PoisonDamage(10));
        Assert.Equal(0, Lost(0.25f));
        // The delayed tick and the third both fall into this time, so that nothing of the poison
        // is lost.
        Assert.Equal(2 * one, Lost(1.2f), 0.1f);
    }

    [Fact]
    public void Falling_object_bursts_on_the_hero()
    {
        var icicle = Spawn("Skill/Icicle", Hero.positionX, 5).Get<ItemRainDrop>()!;
        icicle.characterController = TestField.Spawn(0, 6);
        icicle.GoRoi = new(0, -6);
        icicle.InitSkill(isUseDamgeChild: false, totalChild: 1);
        Until(() => icicle.isTake, 2);
        // This is the height of the hero's body, so it burst on him and not on the ground.
        Assert.InRange(icicle.Object.WorldPosition.Y, 0.5f, 3);
    }

    /// <summary>The damage of ink, gas and fire is a share of their owner's normal hit.</summary>
    [Fact]
    public void Armour_reduces_damage_that_depends_on_a_normal_hit()
    {
        var spider = TestField.Spawn(46, 6);
        float Costs(float armour)
        {
            Hero.stat.physicalDefense.BaseValue = armour;
            return HazardDamage.OfHit(spider, Hero, 0.5f).damage;
        }
        float blow = spider.stat.physicalDamage.GetFinal();
        // Armour is taken from the whole hit before the share: with a blow of 40 and an armour of
        // 20, half of the remaining 20 is 10. Taking it from the share would leave 0. Armour above
        // the blow gives 0 and no negative damage.
        Assert.Equal([blow / 2, blow / 4, 0], [Costs(0), Costs(blow / 2), Costs(2 * blow)]);
    }

    [Fact]
    public void Slow_effects_on_a_hero_multiply_and_end_separately()
    {
        // The walk includes the time in which he comes to a stop, and takes 0.7 s altogether,
        // which counts towards the effects that are running.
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
        Hero.statusEffects.Begin(StatusEffect.Slow, "jam", 1.2f, 0.5f);
        Hero.statusEffects.Begin(StatusEffect.Slow, "ink", 30, 0.5f);
        // Two halves leave a quarter of the way. After 1.3 s the jam has ended and the ink goes
        // on, so the next walk covers about half.
        Assert.InRange(Walks() / free, 0.2f, 0.32f);
        Run(0.6f);
        Assert.InRange(Walks() / free, 0.45f, 0.6f);
        Hero.OnDead();
        // The ink had almost 29 s left, so it is death that ends it.
        Assert.Equal((1, 0), (Hero.statusEffects.SpeedFactor, Hero.statusEffects.Of(StatusEffect.Slow).Left));
    }

    [Fact]
    public void End_of_a_freeze_doesnt_release_a_wrapped_hero()
    {
        Hero.Object.GetOrAdd<SkillSpiderSilk>().StartSilk("Trap/Silk", Hero, finish: null);
        TestField.Spawn(0, 6).Brain!.Enabled = false;          // without an enemy, the wrapping opens at once
        Hero.Object.GetOrAdd<SkillDragonBlue>().StartIce(1);
        Run(1.5f);
        // The ice lasted 1 s and is over, but the silk still holds him. If both shared one plain
        // flag, the end of the ice would have freed him.
        Assert.True(Hero.isFreeze);
        Run(2.6f);
        Assert.False(Hero.isFreeze);
    }

    [Fact]
    public void Reused_cloud_has_its_new_poison()
    {
        for (int use = 1; use <= 2; use++)
        {
            var cloud = Spawn("Trap/Smoke", Hero.positionX, 0.9f);
            cloud.Get<EffectSmokePoision>()!.Init<DamagePosionMap6>(1, PoisonDamage(10 * use));
            // The second use has to cost 20. A cloud that kept its first poison would cost 10,
            // which is outside the tolerance.
            Assert.Equal(10 * use, Lost(1.5f), 1.5f);
            Run(1);
            Assert.True(cloud.IsInPool);
        }
    }

    /// <summary>Whether it has hit something or not, each object returns to its pool and is reused.</summary>
    [Theory]
    [InlineData("Trap/Arsenic Lily", 18), InlineData("Trap/Seedling", 11), InlineData("Trap/Haze", 6), InlineData("Trap/Tree", 3), InlineData("Trap/Jam", 5)]
    [InlineData("Trap/Tape", 4), InlineData("Trap/Wax", 6), InlineData("Trap/Web", 8), InlineData("Trap/Ink", 6), InlineData("Bullet/Thrown Quill", 9),
        InlineData("Bullet/Frozen Fish", 9)]
    public void Hazards_return_to_their_pool_and_are_reused(string template, float maxSeconds)
    {
        var thing = Spawn(template, 3, 1);
        // Projectiles need a shot to get moving, and the other templates have no ArrowController
        // and skip this. The target is far off, so the way there is free of the hero.
        thing.Get<ArrowController>()?.ShootRange(new(30, 40), angle: 60);
        Until(() => thing.IsInPool, maxSeconds);
        Assert.Same(thing.Object, Spawn(template, 3).Object);
    }

    [Theory]
    [InlineData("Trap/Jam", "Slow"), InlineData("Trap/Wax", "loss"), InlineData("Trap/Tape", "Poison, loss"), InlineData("Trap/Seedling", "Poison, loss")]
    public void Hazard_affects_only_a_hero_who_can_be_hurt(string template, string effects)
    {
        // Lists the effects still running after two seconds, in the order of the enum, and "loss"
        // at the end if health went down. The object is put back afterwards, so that it can't act
        // on the next try.
        string Touch()
        {
            var thing = Spawn(template, Hero.positionX);
            bool hurts = Lost(2) > 0;
            SmartPool.Instance.Despawn(thing.Object);
            return string.Join(", ", Enum.GetValues<StatusEffect>().Where(one => Hero.statusEffects.Of(one).Left > 0).Select(one => one.ToString())
                .Concat(hurts ? ["loss"] : []));
        }
        // The try without harm comes first, as effects left by the other one would spoil it.
        Hero.Begin(HeroState.Skill);
        var invulnerable = Touch();
        Hero.End(HeroState.Skill);
        Assert.Equal(("", effects), (invulnerable, Touch()));
    }

    [Fact]
    public void Tree_doesnt_hurt_before_it_has_grown()
    {
        // The owner stands far away, so that a loss can come from the tree alone.
        var owner = TestField.Spawn(0, 30);
        // The second round uses a tree that has been in the pool, and it must grow again before it
        // hurts.
        for (int use = 0; use < 2; use++)
        {
            var tree = Spawn("Trap/Tree", Hero.positionX);
            tree.Get<DamageController>()!.characterController = owner;
            Assert.Equal(0, Lost(0.45f));
            Assert.NotEqual(0, Lost(0.4f));
            Until(() => tree.IsInPool, 3);
        }
    }

    [Fact]
    public void Thrown_fish_slides_ever_slower()
    {
        var fish = Spawn("Bullet/Frozen Fish", 3, 1);
        fish.Get<ArrowController>()!.ShootRange(new(9, 0), angle: 30);
        var body = fish.Get<Body>()!;
        // It turns kinematic when it stops flying and starts to slide, so its speed is taken from
        // that moment.
        Until(() => body.Kind == BodyKind.Kinematic, 4);
        float speed = body.Velocity.X;
        Run(0.6f);
        // It must slow down gradually: from a speed of 10, it may have between 3 and 8 left.
        Assert.InRange(body.Velocity.X, 0.3f * speed, 0.8f * speed);
    }

    [Fact]
    public void Projectile_flies_straight_if_no_arc_reaches_its_target()
    {
        var fish = Spawn("Bullet/Frozen Fish", 0, 1).Get<ArrowController>()!;
        Assert.Null(fish.BallisticVel(new(1, -40), 20));
        // With no arc to the target, the shot goes straight towards it at the full speed of the
        // projectile.
        fish.ShootRange(new(1, -40), 20);
        var way = fish.Get<Body>()!.Velocity;
        Assert.Equal(fish.speed, way.Length(), 0.01f);
        Assert.True(way.Y < 0);
        // Straight above there is no horizontal distance from which to work out an arc, so the way
        // to the target itself comes back as the velocity.
        Assert.Equal(new Vector2(0, 3), fish.BallisticVel(fish.Object.WorldPosition + new Vector2(0, 3), 45));
    }

    [Fact]
    public void Lily_withers_after_five_hits_and_ignores_dashes()
    {
        var lily = Spawn("Trap/Arsenic Lily", 1.2f);
        var plant = lily.Get<Trap6Controller>()!;
        var blow = new SceneObject("blow") { Tag = PlayerController.TagPlayerAttack }.Add<BoxShape>();
        // Calls the plant directly instead of moving shapes, so that each call is exactly one hit.
        void Strike() => plant.OnTouch(new(TouchPhase.Enter, plant.Get<Shape>()!, blow));
        Hero.Begin(HeroState.Dash);
        // Nine would be more than enough to wither it, so counted dashes would show below, where
        // four hits must leave it standing and the fifth must not.
        for (int i = 0; i < 9; i++) Strike();
        Hero.End(HeroState.Dash);
        for (int i = 0; i < 4; i++) Strike();
        Run(2.5f);
        Assert.False(lily.IsInPool);
        Strike();
        Until(() => lily.IsInPool, 3);
    }
}
