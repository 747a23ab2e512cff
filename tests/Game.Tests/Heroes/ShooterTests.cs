/*
 * Plays the three shooting heroes on a training ground with straw dummies and checks their shots
 * and skills. Fight builds the ground with one skill and waits for control; the tests then press
 * keys, let time run and look at the dummies' health, at positions, or at the projectiles still in
 * the scene. The dummies have so much health that none dies during a test. One test watches the
 * search for targets by adding a trigger area of its own that counts touches.
 */
using Krelo.Combat;
using Krelo.Dojo;
using Krelo.Engine;
using Krelo.Skills;

namespace Krelo.Tests.Heroes;

/// <summary>Checks the heroes with ranged attacks by keyboard: Patina's gun, Woad's bow and Murex's ladle.</summary>
public class ShooterTests : TrainingTestBase
{
    const int Patina = 2, Woad = 3, Murex = 4;

    /// <summary>
    /// Each place adds a dummy, and its position in the list is the index that IsHurt and
    /// ground.Foes use.
    /// </summary>
    void Fight(int hero, int skill, params float[] places)
    {
        stage.Build(() =>
        {
            ground = TrainingGround.Build(hero, skills: [skill]);
            foreach (float x in places) ground.Add("straw-dummy", x, health: 1e6f);
        });
        Until(() => Hero.isControl);
        Run(0.1f);
    }

    void Tap(Key key)
    {
        Input.Press(key);
        Run(0.05f);
        Input.Press(key, false);
    }

    bool IsHurt(int foe) => ground.Foes[foe].stat.health.Hp < ground.Foes[foe].stat.health.GetFinal();

    [Theory]
    [InlineData(Patina), InlineData(Woad), InlineData(Murex)]
    public void Projectile_stops_at_the_first_enemy_and_returns_to_its_pool(int hero)
    {
        Fight(hero, 1, 1, 2.4f);
        Tap(Key.J);
        Run(1);
        Assert.Equal((true, false), (IsHurt(0), IsHurt(1)));
        // Searching the scene has to find no projectile, so one that is still flying or was left
        // behind fails the test.
        Assert.Equal(0, stage.FindAll<BulletMovement>().Count + stage.FindAll<MageBulletController>().Count);
    }

    /// <summary>An enemy that stands in the flame from beginning to end takes the damage stated in the skill tree.</summary>
    [Fact]
    public void Flamethrower_does_the_stated_damage()
    {
        const int spout = 14;
        const float resistance = 0.1f;
        Fight(Patina, spout, 0);
        Tap(Key.U);
        Run(5);
        // The dummy's resistance takes off a tenth: a stated 200 should cost about 180, and 176.4
        // to 198 is accepted.
        float said = Hero.skillController.GetSkill(0)!.DataLevel.Attack * (1 - resistance);
        Assert.InRange(ground.Foes[0].stat.health.GetFinal() - ground.Foes[0].stat.health.Hp, said * 0.98f, said * 1.1f);
    }

    /// <summary>Otherwise a hero and an enemy that overlap would never hit each other. That includes an enemy that is slightly behind.</summary>
    [Theory]
    [InlineData(Patina), InlineData(Woad), InlineData(Murex)]
    public void Shots_hit_enemies_that_overlap_the_hero(int hero)
    {
        Fight(hero, 1, 1, 4);
        // The dummy is moved in relation to the hero before each shot, and its health is read
        // anew, so every distance is judged by itself.
        foreach (float away in (float[])[-0.15f, 0.02f, 0.3f, 0.6f])
        {
            var foe = ground.Foes[0];
            foe.Object.WorldPosition = new(Hero.positionX + away, foe.Object.WorldPosition.Y);
            float before = foe.stat.health.Hp;
            Tap(Key.J);
            Run(1.2f);
            Assert.True(foe.stat.health.Hp < before, $"{away} away");
        }
    }

    [Fact]
    public void Piercing_arrow_hits_an_enemy_that_overlaps_the_hero()
    {
        Fight(Woad, 4, 0.4f);
        ground.Foes[0].Object.WorldPosition = new(Hero.positionX - 0.15f, ground.Foes[0].Object.WorldPosition.Y);
        Tap(Key.D1);
        Run(2);
        Assert.True(IsHurt(0));
    }

    /// <summary>The arrow of this skill goes through all enemies; a normal one stops at the first.</summary>
    [Fact]
    public void Skill_pressed_during_a_shot_fires_its_own_arrow_after_it()
    {
        Fight(Woad, 4, 1, 2.4f, 3.8f);
        // The attack key stays down while the skill key follows 0.1 s later, so the skill has to
        // wait for the shot and still win over the next one.
        Input.Press(Key.J);
        Run(0.1f);
        Input.Press(Key.D1);
        Until(() => Hero.isSkill);
        Input.Press(Key.J, false);
        Input.Press(Key.D1, false);
        Run(3);
        Assert.True(IsHurt(1) && IsHurt(2));
    }

    /// <summary>After every skill the hero can act again, all its objects are gone, and the hero isn't hurt.</summary>
    [Theory]
    [InlineData(Patina, 1), InlineData(Patina, 4), InlineData(Patina, 5), InlineData(Patina, 13), InlineData(Patina, 14)]
    [InlineData(Woad, 1), InlineData(Woad, 4), InlineData(Woad, 5), InlineData(Woad, 13), InlineData(Woad, 14)]
    [InlineData(Murex, 1), InlineData(Murex, 4), InlineData(Murex, 5), InlineData(Murex, 13), InlineData(Murex, 14)]
    public void Skill_ends_and_removes_its_objects(int hero, int skill)
    {
        Fight(hero, skill, 0.4f, 1.6f, 2.8f, 4, 5.2f);
        Tap(Key.D1);
        // For this skill of Patina's an attack is tapped while it is under way; all others run on
        // the one key.
        if (skill == 5 && hero == Patina) { Run(0.8f); Tap(Key.J); }
        Run(9);
        // One hurt dummy is enough, since the skills differ in reach.
        Assert.Contains(true, Enumerable.Range(0, 5).Select(IsHurt));
        Assert.Equal((false, false, false, true), (Hero.isSkill, Hero.isAttack, Hero.isSkillLoop, Hero.isControl));
        Assert.Equal(1, Hero.stat.health.GetPercent());
        Assert.Equal(0,
            stage.FindAll<BulletMovement>().Count + stage.FindAll<InkField>().Count + stage.FindAll<WeaponEffectController>().Count
                + stage.FindAll<SkillFireSpirit>().Count);
        // The flags alone don't prove that input works again, so a normal attack has to start.
        Tap(Key.J);
        Run(0.1f);
        Assert.True(Hero.isAttack);
    }

    [Fact]
    public void Slide_stops_at_the_first_enemy()
    {
        Fight(Woad, 13, 1.5f, 3);
        Tap(Key.D1);
        Until(() => Hero.skeletonAnimation.Playing(5)?.Name == "skill_slice_combo_end");
        float x = ground.Foes[0].positionX;
        // The hero stops at most 2.5 before the first dummy and doesn't pass it, which also spares
        // the second one.
        Assert.InRange(Hero.positionX, x - 2.5f, x);
        Until(() => !Hero.isSkill);
        Assert.False(((ArcherController)Hero).slideCombo.Object.IsShown);
        Assert.Equal(ArcherSkillType.Normal, ((ArcherController)Hero).typeShoot);
    }

    [Fact]
    public void Black_hole_pulls_enemies_but_not_its_owner()
    {
        Fight(Murex, 13, 0.5f, 4.6f);
        float own = Hero.positionX, near = ground.Foes[0].positionX, far = ground.Foes[1].positionX;
        Tap(Key.D1);
        Run(3);
        // The hole opens between the two dummies, so the near one moves right and the far one
        // left, each by more than 0.5.
        Assert.True(ground.Foes[0].positionX > near + 0.5f && ground.Foes[1].positionX < far - 0.5f);
        Assert.Equal(own, Hero.positionX, 0.05f);
    }

    /// <summary>Counts the enemies that an area touches.</summary>
    sealed class TouchCounter : Component, ITouchListener
    {
        public int Touched;
        /// <summary>
        /// Counts entering only; an enemy that stays in the area counts again when the area is
        /// switched off and on.
        /// </summary>
        public void OnTouch(in Touch touch) => Touched += touch is { Phase: TouchPhase.Enter, Tag: "Enemy" } ? 1 : 0;
    }

    [Fact]
    public void Target_search_runs_five_times_a_second_while_the_hero_can_act()
    {
        Fight(Patina, 1, 1, 2.4f);
        var thing = new SceneObject("lookout", stage: stage) { Layer = CollisionLayers.Attacks };
        var eye = thing.Add<BoxShape>(s => { s.IsTrigger = true; s.Size = new(12, 4); });
        thing.Add<Body>(b => b.GravityScale = 0);
        var touchCounter = thing.Add<TouchCounter>();
        // From here on the search switches the area on and off, and each renewed contact shows up
        // in the counter.
        thing.Add<BulletFinding>(f => f.shooterController = (GunnerController)Hero);
        int MeetsIn(float seconds)
        {
            int before = touchCounter.Touched;
            Run(seconds);
            return touchCounter.Touched - before;
        }
        Assert.InRange(MeetsIn(2), 9, 11);                 // five times a second
        // After a find the area is off until the next search. Once no enemy can be hurt, nothing
        // is found and it stays on.
        Assert.False(eye.Enabled);
        foreach (var foe in ground.Foes) foe.CanHurt = false;
        Run(0.3f);
        Assert.True(eye.Enabled);
        Hero.isControl = false;
        // Gives a search that is still running time to end, so the count that follows has to be
        // exactly 0.
        Run(0.3f);
        Assert.Equal((0, false), (MeetsIn(1), eye.Enabled));
    }

    [Theory, InlineData(1, Key.D), InlineData(-5, Key.A)]
    public void Shots_aim_at_the_enemy_ahead_on_either_side(float place, Key way)
    {
        Fight(Patina, 1, place);
        Tap(way);
        Tap(Key.J);
        Run(0.5f);
        var hero = (ShooterController)Hero;
        // A level shot would have a difference of 0, so the lower limit proves that the aim was
        // tilted towards the dummy.
        Assert.InRange(MathF.Abs(hero.targetPosition.WorldPosition.Y - hero.posToShotNormal.WorldPosition.Y), 0.05f, 5);
    }
}
