/*
 * Checks which attack boxes a hero accepts, what damage it deals itself, and how damage over time,
 * projectiles and a laser sound behave. Most tests enter the training ground and then call the
 * hero or a damage component directly, without keys. Attack boxes come from Box, which joins a
 * tag, an owner and a damage source in one object. The sound test needs no hero and runs on a
 * stage of its own.
 */
using Krelo.Combat;
using Krelo.Engine;

namespace Krelo.Tests.Combat;

/// <summary>Checks which hits affect a hero, and how much damage they do.</summary>
public class HitTests : TrainingTestBase
{
    /// <summary>
    /// Returns the shape, because that is what TakeDamageValue receives; the tag and the damage
    /// source are on the same object. The owner may be null.
    /// </summary>
    Shape Box(string tag, BaseCharacterController? owner, DamageControllerBase box)
    {
        var thing = new SceneObject("box") { Tag = tag };
        box.characterController = owner;
        thing.Add(box);
        return thing.Add<BoxShape>();
    }

    /// <summary>
    /// Hands out the very object it was given, so a test can check that the hero passes it on
    /// unchanged.
    /// </summary>
    sealed class FixedDamage(DamageAttack hit) : DamageControllerBase
    {
        public override DamageAttack GetDamage() => hit;
    }

    [Fact]
    public void Only_hits_by_enemies_affect_a_vulnerable_hero()
    {
        Enter(0, () => ground.Add("straw-dummy", 5));
        var hit = new DamageAttack { damage = 50, canHurt = true, reduceDamage = 1 };
        // Apart from the enemy's box, each case lacks one condition: a wall has no damage source,
        // the hero's own attack has the wrong tag, and a hit without canHurt is void.
        Assert.Null(Hero.TakeDamageValue(new SceneObject("wall").Add<BoxShape>()));
        Assert.Null(Hero.TakeDamageValue(Box(PlayerController.TagPlayerAttack, Hero, new FixedDamage(hit))));
        Assert.Same(hit, Hero.TakeDamageValue(Box(PlayerController.TagEnemyAttack, ground.Foes[0], new FixedDamage(hit))));
        Assert.Null(Hero.TakeDamageValue(Box(PlayerController.TagEnemyAttack, ground.Foes[0], new FixedDamage(new() { damage = 50 }))));
        // The same hit as before is now refused, so it is the skill state that protects the hero.
        Hero.Begin(HeroState.Skill);
        Assert.Null(Hero.TakeDamageValue(Box(PlayerController.TagEnemyAttack, ground.Foes[0], new FixedDamage(hit))));
    }

    [Fact]
    public void Dashing_hero_does_no_damage()
    {
        Enter();
        Assert.True(Hero.GetDamage(0).canHurt);
        Hero.Begin(HeroState.Dash);
        Assert.False(Hero.GetDamage(0).canHurt);
    }

    [Fact]
    public void Skill_damage_isnt_random()
    {
        Enter();
        Hero.Begin(HeroState.Skill);
        Hero.attackMagic = 123;
        Hero.isDamageFall = true;
        var hit = Hero.GetDamage(0);
        // The damage is exactly attackMagic, without a critical hit, and isDamageFall is passed on
        // as isFall.
        Assert.Equal((true, 123f, false, true), (hit.isSkill, hit.damage, hit.isCrit, hit.isFall));
    }

    [Fact]
    public void Damage_over_time_ticks_every_second_and_never_kills()
    {
        Enter();
        var health = Hero.stat.health;
        var pain = Hero.Object.Add<GiveDamageOnTime>();
        int finished = 0;
        // Resistance lowers each tick, but to no less than 1.
        float full = health.Hp, taken = MathF.Max(1, Hero.stat.magicResistance.GetFinal(40));
        pain.StartGiveDamage(new() { damage = 40, isSkill = true, canHurt = true }, 2.5f, "", () => finished++);
        Run(1.05f);
        Assert.Equal(full - taken, health.Hp, 0.01f);
        Run(3);
        // A duration of 2.5 seconds gives three ticks, and the callback runs once, after them.
        Assert.Equal(full - 3 * taken, health.Hp, 0.01f);
        Assert.Equal(1, finished);

        health.Hp = 1;
        pain.StartGiveDamage(new() { damage = 40, isSkill = true, canHurt = true }, 2, "", () => finished++);
        Run(0.5f);
        // Starting again replaces the running damage, whose callback is dropped: at 2.7 seconds
        // the count is still 1, although the first would have ended at 2. The new one reports by
        // 4.1 seconds.
        pain.StartGiveDamage(new() { damage = 999, isSkill = true, canHurt = true }, 3, "", () => finished++);
        Run(2.2f);
        // Even 999 damage leaves the last point of health.
        Assert.Equal((1f, 1), (health.Hp, finished));
        Run(1.4f);
        Assert.Equal(2, finished);
    }

    [Fact]
    public void Projectile_without_damage_or_owner_is_harmless()
    {
        Enter();
        var thing = new SceneObject("shot");
        var head = thing.Add<ShooterDamageController>();
        Assert.False(head.GetDamage().canHurt);
        head.SetDamage(damageAttack: 80, reduceDamage: 1, numberBullet: 1, isSkillDamage: false, isCanCrit: true, crit: 2,
            canFall: false);                   // without an owner
        Assert.False(head.GetDamage().canHurt);
        // The owner is set before the damage is set again, and only then is the hit valid.
        head.characterController = Hero;
        head.SetDamage(damageAttack: 80, reduceDamage: 0.5f, numberBullet: 1, isSkillDamage: false, isCanCrit: true, crit: 2, canFall: true);
        var hit = head.GetDamage();
        Assert.Equal((80f, 0.5f, true, 2f, true, true, Hero),
            (hit.damage, hit.reduceDamage, hit.isCrit, hit.crit, hit.isFall, hit.canHurt, hit.characterController));
        // Asking twice gives the same object, so a change to it would show in later calls.
        Assert.Same(hit, head.GetDamage());
    }

    [Fact]
    public void Laser_sound_plays_once_per_second_and_again_after_hiding()
    {
        using var alone = new Stage(new() { Seed = 1 });
        var voice = new SceneObject("gun").Add<GunnerSoundController>(s => s.s_skill_laser = "laser_shot");
        int Heard() => alone.Service<Sound>().RequestedSounds.Count;
        // Assumes 60 updates a second: 0.5 seconds are 30 updates.
        void Wait(float seconds) { for (int i = 0; i < seconds * 60; i++) alone.Update(); }
        voice.PlaySkillLaser();
        Wait(0.5f);
        // Half a second after the first request this one is swallowed; the next, at 1.2 seconds,
        // is heard.
        voice.PlaySkillLaser();
        Assert.Equal(1, Heard());
        Wait(0.7f);
        voice.PlaySkillLaser();
        Assert.Equal(2, Heard());
        // Hiding clears the waiting time, so the sound may play again after only 0.1 seconds.
        voice.Object.Hide();
        Wait(0.1f);
        voice.Object.Show();
        voice.PlaySkillLaser();
        Assert.Equal(3, Heard());
    }
}
