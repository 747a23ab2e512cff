/*
 * Puts single enemies into the test field and provokes the one ability each of them has, by hits,
 * by moving the hero or by moving the enemy. Where an enemy's own decisions would disturb this,
 * its brain is switched off first. Results are read from the hero's components and health, the
 * list of enemies, or the number of pooled objects in use with a given name. Two tests go through
 * all creatures and check their figures instead.
 */
using Krelo.Ai;
using Krelo.Combat;
using Krelo.Core;
using Krelo.Engine;

namespace Krelo.Tests.Ai;

/// <summary>Checks abilities that only one kind of enemy has.</summary>
public class SpecialTests : FieldTest
{
    public SpecialTests() => Run(1.5f);

    static string AttackClipOf(EnemyController enemy) => enemy.skeletonAnimation.Playing(1)?.Name ?? "";
    /// <summary>
    /// Objects waiting in the pool still exist in the stage and must be left out. The name is
    /// compared by its beginning, without regard to case.
    /// </summary>
    int CountShown(string name) =>
        stage.FindAll<PoolIdentify>().Count(thing => !thing.IsInPool && thing.Object.Name.StartsWith(name, StringComparison.OrdinalIgnoreCase));

    [Fact]
    public void Sulking_poisons_only_a_hero_nearby()
    {
        // The field's healing is turned off, or it would hide the loss of health by poison.
        var toadstool = Gallery.TestField.Spawn(12, 1.5f);
        ((Gallery.TestField)Battle.Instance).HealsHero = false;
        Run(0.5f);
        for (int i = 0; i < 4; i++) Hit(toadstool, 1);
        Until(() => AttackClipOf(toadstool) == "sulk", 4);
        // The hero leaves after the attack has begun, so the distance must be judged when the
        // poison is released, not at the start.
        Hero.Object.X = -4;
        Run(1.6f);
        Assert.Null(Hero.Get<SkillBigMushroom>());

        // Ends the first attack, so that the next hits can provoke a new one with the hero 1 unit
        // away.
        toadstool.Brain!.CancelAttack();
        Hero.Object.X = toadstool.positionX - 1;
        for (int i = 0; i < 4; i++) Hit(toadstool, 1);
        Until(() => Hero.Get<SkillBigMushroom>(), 20);
        Hero.Object.X = -5;
        float health = Hero.stat.health.Hp;
        // With the hero far off and the toadstool gone, only the poison on the hero can still
        // hurt. It must act within 6 seconds and then be over.
        toadstool.SetDeactive();
        Run(6);
        Assert.True(Hero.stat.health.Hp < health);
        health = Hero.stat.health.Hp;
        Run(2);
        Assert.Equal(health, Hero.stat.health.Hp);
    }

    [Fact]
    public void Sneezecap_bursts_at_a_touch_and_leaves_a_cloud()
    {
        var cap = Gallery.TestField.Spawn(9, 4);
        // Without its brain the cap stays where it is, and the distances set below hold: 1.2 units
        // is no touch, 0.3 is one.
        cap.Brain!.Enabled = false;
        Run(1);
        Hero.Object.X = cap.positionX - 1.2f;              // near, but without touching it
        Run(0.2f);
        Assert.Equal((false, 0), (cap.isDead, CountShown("haze")));
        Hero.Object.X = cap.positionX - 0.3f;
        Run(0.1f);
        Assert.Equal((true, 1), (cap.isDead, CountShown("haze")));
        Assert.NotNull(Hero.Get<SkillMiniMushroom>());
    }

    [Fact]
    public void Confusions_by_wrong_notes_have_pauses()
    {
        Gallery.TestField.Spawn(19, 3);
        Gallery.TestField.Spawn(19, -3);
        (int confused, int all) = (0, 0);
        for (float t = 0; t < 30; t += Clock.Tick, all++)
        {
            stage.Update();
            if (Hero.buffController.IsConfused) confused++;
        }
        // Confusion is measured as a share of all ticks in 30 seconds: from 3 to 10.5 seconds in
        // total, even with a singer on either side.
        Assert.InRange(confused / (float)all, 0.1f, 0.35f);
    }

    /// <summary>The face of a special enemy is shown beside its health bar.</summary>
    [Fact]
    public void Every_enemy_figure_has_a_head()
    {
        var figure = new SceneObject("figure", stage: stage).Add<Figure>();
        // One figure is reused for all creatures by changing its name. Creatures with a negative
        // id are skipped.
        var faceless = stage.Service<Creatures>().All.Where(creature =>
        {
            figure.Name = creature.Body.figure;
            return creature.Id >= 0 && figure.BoundsOf("head").IsEmpty;
        });
        Assert.Equal([], faceless.Select(creature => creature.Name));
    }

    /// <summary>The height of the figure determines that of its health bar.</summary>
    [Fact]
    public void Every_enemy_figure_is_at_least_as_tall_as_its_head()
    {
        var figure = new SceneObject("figure", stage: stage).Add<Figure>();
        var small = stage.Service<Creatures>().All.Where(creature =>
        {
            figure.Name = creature.Body.figure;
            // Y grows downwards from the feet, so the top of a head at -120 is 120 high. The
            // height may fall short by 1 for rounding: 119 passes, 118 doesn't.
            return creature.Id >= 0 && figure.Kind!.Height < -figure.BoundsOf("head").Y - 1;
        });
        Assert.Equal([], small.Select(creature => creature.Name));
    }

    [Fact]
    public void Saplings_grow_where_a_stump_walks_and_disappear()
    {
        var stump = Gallery.TestField.Spawn(13, 3);
        stump.Brain!.Enabled = false;
        Run(3);
        int standing = CountShown("sapling");
        // The stump is pushed 28 times by 0.05, which makes 1.4 units and must leave three
        // saplings. Standing for 3 seconds before left none.
        for (int i = 0; i < 28; i++)
        {
            stump.Object.X += 0.05f;
            Run(0.03f);
        }
        Assert.Equal((0, 3), (standing, CountShown("sapling")));
        Run(4);
        Assert.Equal(0, CountShown("sapling"));
    }

    [Theory]
    [InlineData(0.6f, 0), InlineData(0.5f, 8)]
    public void Wasps_scatter_only_from_half_health_on(float health, int flying)
    {
        var jar = Gallery.TestField.Spawn(14, 5);
        Until(() => jar.CanHurt, 3);
        jar.Brain!.Enabled = false;
        jar.isAttack = false;
        // Just below the given share: 0.599 is still too healthy for wasps, while 0.499 releases
        // all eight.
        jar.stat.health.SetPercent(health - 0.001f);
        jar.AttackTarget(3);                               // the attack that releases the wasps
        Run(0.9f);
        Assert.Equal(flying, CountShown("Scattered Wasp"));
        Run(6);
        Assert.Equal(0, CountShown("Scattered Wasp"));
    }

    [Fact]
    public void Bat_that_leaves_on_one_side_returns_on_the_other()
    {
        SceneObject left = new("left") { Position = new(-3, 3) }, right = new("right") { Position = new(3, 3) };
        var thing = new SceneObject("bat") { Position = new(0, 3) };
        new SceneObject("look", thing).Add<Prop>();
        var bat = thing.Add<BatController>(b =>
        {
            b.wings = ["props/glove_0", "props/glove_1"];
            b.pointL = left;
            b.pointR = right;
            b.deltaVelocityX = new(2, 4);
        });
        float farthest = 0, before = 0;
        int returns = 0;
        for (int i = 0; i < 60 * 60; i++)
        {
            stage.Update();
            if (thing.X < before) returns++;
            before = thing.X;
            farthest = MathF.Max(farthest, MathF.Abs(thing.X));
            Assert.InRange(thing.Y, bat.heights.X - 0.1f, bat.heights.Y + 0.1f);
        }
        Assert.True(returns > 5);
        // The bat must reach the marker at 3, and may fly at most 4 * 1.8 = 7.2 units past it, to
        // 10.2.
        Assert.InRange(farthest, 3, 3 + 4 * 1.8f);
    }

    [Fact]
    public void Dropped_object_spawns_a_single_enemy()
    {
        var inn = Gallery.TestField.Spawn(23, 5);
        Until(() => inn.CanHurt, 8);
        // The last of these hits triggers the drop. The list then holds the inn and one enemy, and
        // still does 2 seconds later.
        for (int i = 0; i < inn.maxHurtToSpawn; i++) Hit(inn, 1);
        Until(() => Battle.Instance.listEnemies.Count == 2, 4);
        Run(2);
        Assert.Equal(2, Battle.Instance.listEnemies.Count);
        Assert.True(((EnemyController)Battle.Instance.listEnemies[1]).dontCountDie);
    }

    /// <summary>
    /// Fields are written in a fixed order, not the order read. Missing ones become empty texts,
    /// and the unknown a_sings is dropped.
    /// </summary>
    [Fact]
    public void DragonChild_is_serialised_with_its_field_names() =>
        Assert.Equal("""{"a_idle":"rest","a_apear":"","a_die":"","a_attack_bite":"","a_attack_range":"spit"}""",
            Engine.Record.Write(Engine.Record.Read<DragonChild>("""{"a_attack_range":"spit","a_idle":"rest","a_sings":"low"}""")!));
}
