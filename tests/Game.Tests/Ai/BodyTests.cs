/*
 * Covers enemies made of two linked controllers, an enemy that stays rooted, one with separate hit
 * areas, and one that is thrown towards the left gate. The constructor lets the field run for 1.5
 * seconds before each test. Several tests switch the Brain off, so that movement and attacks of
 * the enemy's own don't disturb what is measured. Damage is read as the difference in
 * stat.health.Hp before and after a blow.
 */
using System.Numerics;
using Krelo.Ai;
using Krelo.Combat;
using Krelo.Core;
using Krelo.Engine;
using Krelo.Gallery;

namespace Krelo.Tests.Ai;

/// <summary>Checks enemies with several bodies or hit areas.</summary>
public class BodyTests : FieldTest
{
    public BodyTests() => Run(1.5f);

    static float Health(EnemyController enemy) => enemy.stat.health.Hp;

    [Fact]
    public void Joined_bodies_share_their_health()
    {
        var killed = new List<object?>();
        EventDispatcher.Instance.RegisterListener(EventID.KillEnemy, (_, who) => killed.Add(who));
        // The second round repeats everything after the first pair has died and vanished, so state
        // left over from an earlier life would show up.
        for (int life = 0; life < 2; life++)
        {
            killed.Clear();
            var front = TestField.Spawn(20, 5);
            var back = front.controlerParent!;
            Run(0.5f);
            Assert.Equal(front.positionX + 1.77f, back.positionX, 0.01f);                    // it faces left
            Assert.Equal((front.stat.physicalDamage.GetFinal(), front.skeletonAnimation.Playing(0)!.Name),
                (back.stat.physicalDamage.GetFinal(), back.skeletonAnimation.Playing(0)!.Name));

            float whole = Health(front), own = Health(back);
            // The blow lands on the back body, but the front one pays: the back keeps its own
            // health and ignores isFall.
            Hit(back, 50, hit => hit.isFall = true);
            Assert.True(Health(front) < whole);
            Assert.Equal((own, false), (Health(back), back.isFall));

            Hit(back, 1e6f);
            Assert.True(front.isDead && back.isDead);
            Assert.Equal([front], killed);
            // A blow on the dead pair must not report a second kill.
            Hit(back, 1e6f);
            Assert.Single(killed);
            Until(() => !front.Object.IsShown, 4);
        }
    }

    [Fact]
    public void Back_half_attacks_without_the_front_half()
    {
        var front = TestField.Spawn(20, -1.6f);                // the hero stands behind it
        front.FlipCharacterAsDefault();
        // With the front's mind off, an attack of the back half can't have been started by the
        // front's mind.
        front.Brain!.Enabled = false;
        Until(() => front.controlerParent!.isAttack, 2);
        Assert.False(front.isAttack);
    }

    [Fact]
    public void Rooted_enemy_attacks_only_a_hero_nearby()
    {
        var pitcher = TestField.Spawn(43, 4);
        Run(3);
        Assert.Equal((4f, false), (pitcher.positionX, pitcher.isAttack));
        // Moved by hand from 4 to 2, because it doesn't walk; the last assertion proves that it
        // attacks from there without a step.
        pitcher.Object.X = 2;
        Until(() => pitcher.isAttack, 1);
        Assert.Equal(2, pitcher.positionX);
    }

    [Fact]
    public void Enemy_with_hit_areas_is_hit_only_there()
    {
        var cabinet = TestField.Spawn(36, 4);
        cabinet.Brain!.Enabled = false;
        Run(0.5f);
        // Places a small trigger box at an offset from the cabinet for 0.2 seconds and returns the
        // health it took. The cabinet faces left, so "ahead" is subtracted from x: ahead 0.7 lies
        // at x - 0.7.
        float Lost(float ahead, float up)
        {
            float before = Health(cabinet);
            var blow = new SceneObject("blow") { Tag = PlayerController.TagPlayerAttack, Layer = CollisionLayers.Attacks,
                Position = cabinet.Object.Position + new Vector2(-ahead, up) };
            blow.Add<BoxShape>(s => { s.Size = new(0.1f); s.IsTrigger = true; });
            blow.Add<DamageController>(d => { d.typePlayer = TypeCharacter.Actor; d.characterController = Hero; });
            Run(0.2f);
            blow.Destroy();
            Run(0.3f);
            return before - Health(cabinet);
        }
        Assert.Equal(0, Lost(0, 0.3f));
        Assert.True(Lost(0.7f, 0.9f) > 0);
        var numbers = cabinet.posShowLostHp;
        Assert.True(Lost(0.7f, 1.6f) > 0);
        // A hit on the upper area moves the place where lost health is shown, so the two hits must
        // leave different objects there.
        Assert.NotSame(numbers, cabinet.posShowLostHp);
    }

    [Fact]
    public void Enemy_isnt_knocked_out_of_the_screen()
    {
        var farmer = TestField.Spawn(0, -5, level: 9);
        farmer.Brain!.Enabled = false;
        Run(0.5f);
        farmer.CheckFall();
        for (int i = 0; i < 4; i++)
        {
            farmer.Throw(new(-6, 1));
            Run(0.3f);
        }
        // Four throws of -6 from -5 would carry him far to the left; the gate has to stop him.
        Assert.InRange(farmer.positionX, Battle.Instance.posLeftGate, -5);
    }
}
