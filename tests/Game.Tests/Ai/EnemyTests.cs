/*
 * Spawns enemies into the field, lets time pass with Run and Until, and then compares health,
 * positions and states. Hit strikes through takeDamage directly, so a test can hurt an enemy from
 * any distance and without an attack of the hero. Tests that need a hero who is ready first run
 * 1.5 s for his entrance. Hero, battle and enemies share one stage within a test, so where enemies
 * are tried in turn, each is removed or killed before the next one comes. Objects of former
 * enemies are reused, and some tests check that nothing of their earlier life remains.
 */
using System.Numerics;
using Krelo.Ai;
using Krelo.Combat;
using Krelo.Core;
using Krelo.Engine;
using Krelo.Gallery;

namespace Krelo.Tests.Ai;

public class EnemyTests : FieldTest
{
    [Fact]
    public void Enemies_dont_walk_in_step()
    {
        var steps = new List<float>();
        for (int i = 0; i < 5; i++)
        {
            var man = TestField.Spawn(0, 0);
            var round = man.skeletonAnimation.Playing(0)!;
            // The share of the clip that has been played, from 0 to 1, makes the phases comparable
            // whatever the length of the clip.
            steps.Add(round.Time / round.Clip.Length);
            // The huge hit kills the enemy, and three seconds are enough for its body to disappear
            // before the next one stands in the same place.
            Hit(man, 1e9f);
            Run(3);
        }
        // Sorting puts the closest phases side by side, so comparing neighbours is enough: 0.1,
        // 0.3, 0.5, 0.7 and 0.9 pass, but 0.30 and 0.35 among them fail.
        Assert.All(steps.Order().Zip(steps.Order().Skip(1)), pair => Assert.True(pair.Second - pair.First > 0.1f));
    }

    /// <summary>Tries each attack of each creature alone: from the distance at which it begins, it must reach the hero.</summary>
    [Fact]
    public void Every_attack_reaches_a_standing_hero()
    {
        ((TestField)Battle.Instance).HealsHero = false;
        Run(1.5f);                                         // the hero's entrance
        var misses = new List<string>();
        foreach (var creature in stage.Service<Creatures>().All.Where(c => c.Id >= 0).OrderBy(c => c.Id))
            foreach (var text in creature.Attacks.Concat(creature.Attacks2))
            {
                var enemy = TestField.Spawn(creature.Id, 5);
                if (enemy.Brain is BossAI1 or EnemyAI0 { typeAI: TypeEnemyAI.Tru }) enemy.Object.X = Hero.positionX + 2;       // they can't walk
                // An attack counts as harmful if the body itself harms, or if one of its steps
                // plays a clip with a hit window or with the event that shoots. For others the
                // loop below doesn't start, time stays 0 and no miss is noted, so an attack that
                // just moves the enemy isn't blamed.
                bool hurts = creature.Body.harm != default
                    || text.Attack.stepAttack.Any(s => s.nameAnim != "" && enemy.skeletonAnimation.Kind!.Find(s.nameAnim) is { } clip
                    && (clip.HitWindows.Count > 0 || clip.Events.Any(e => e.Name == enemy.e_shoot)));
                // With this attack alone in both lists, the enemy can't reach the hero by means of
                // another one. The clone keeps whatever happens in the fight out of the creature's
                // own data. BeginLife follows, so that the brain starts its life with the new
                // lists.
                enemy.list_a_attack = enemy.list_a_attack2 = [text.Attack.Clone()];
                enemy.Brain!.BeginLife();
                Hero.RecoveryFullHP();
                float health = Hero.stat.health.Hp, time = 0;
                // Ends at the first loss of health or after 16 s. The second case is a miss, which
                // is collected so that one run names all attacks that are too short.
                for (; hurts && Hero.stat.health.Hp >= health && time < 16; time += Clock.Tick)
                    stage.Update();
                if (time >= 16) misses.Add($"{text.At}: {creature.Name} never hits from where it begins this. Let it come nearer.");
                // The enemy is taken away even if it is unhurt, and the list is emptied, so that
                // it can't land a hit that would be credited to the next attack.
                enemy.SetDeactive();
                Battle.Instance.listEnemies.Clear();
            }
        Assert.True(misses.Count == 0, string.Join("\n", misses));
    }

    /// <summary>Goat, archer, hen, beetle, porter, moth and sledge need room for their attacks.</summary>
    [Theory, InlineData(1), InlineData(2), InlineData(3), InlineData(8), InlineData(10), InlineData(11), InlineData(17)]
    public void Enemy_retreats_from_a_hero_who_is_too_close_for_its_attack(int id)
    {
        Run(1.5f);
        // It starts 1 away from the hero and has to get beyond 1.7, so standing still or attacking
        // from where it is fails.
        var enemy = TestField.Spawn(id, Hero.positionX + 1);
        Until(() => Gap(enemy) > 1.7f, 4);
    }

    [Fact]
    public void Enemy_under_continuous_hits_still_attacks()
    {
        Run(1.5f);
        var enemy = TestField.Spawn(0, 1.4f, level: 9);
        Run(0.3f);
        for (int i = 0; i < 12; i++)
        {
            Hit(enemy, 1);
            // Nothing may carry over in cumFallRate from one hit to the next, because this is
            // about attacking between hits and not about falling.
            enemy.cumFallRate = 0;
            Run(0.2f);
            if (enemy.isAttack) return;
            // Undoes any movement since the last hit, so that distance can't be the reason why it
            // doesn't attack. The rounds take 2.4 s altogether.
            enemy.Object.X = 1.4f;
        }
        Assert.Fail("It only writhes.");
    }

    /// <summary>Whatever happens to the enemy meanwhile, there must be time to step aside.</summary>
    [Theory]
    [InlineData(0), InlineData(2), InlineData(4), InlineData(5)]
    public void Every_attack_has_a_visible_warning(int id)
    {
        const float shortest = 0.33f;
        Run(1.5f);
        var enemy = TestField.Spawn(id, 1.4f, level: 9);
        var figure = enemy.skeletonAnimation;
        // The entry that is being followed. When track 1 plays another one, the time seen and the
        // note that it has struck start afresh.
        object? blow = null;
        float seen = 0;
        int strikes = 0;
        bool hasStruck = false;
        for (int i = 0; i < 60 * 90; i++)
        {
            // Disturbs the enemy at each 37th tick, and heals it first so that it survives the
            // whole test. As 37 and 5 have no common factor, every fifth of these hits knocks it
            // down: those at i = 0, 185, 370 and so on.
            if (i % 37 == 0)
            {
                enemy.RecoveryFullHP();
                Hit(enemy, 1, hit => hit.isFall = i % 5 == 0);
            }
            stage.Update();
            // Attacks are taken from clips on track 1 that don't loop; ticks with no such clip are
            // passed over.
            if (figure.Playing(1) is not { Loop: false } entry) continue;
            if (entry != blow)
            {
                blow = entry;
                seen = 0;
                hasStruck = false;
            }
            // While another animation covers the attack, players can't see it, so this time
            // doesn't count as warning.
            if (figure.IsCovered(entry)) continue;
            seen += Clock.Tick;
            // A hit window alone is not enough: the collider that carries it must be shown too.
            // Just the first such moment of each entry is judged, as later ones in the same clip
            // have had their warning.
            bool strikes_now = figure.Hits.Count > 0 && enemy.rootCollider!.IsShown;
            if (hasStruck || !strikes_now) continue;
            hasStruck = true;
            strikes++;
            Assert.True(seen >= shortest, $"{entry.Clip.Name} was seen for {seen:0.00} s before it hit");
        }
        // Without this, an enemy that hardly attacked would pass with nothing checked. One that
        // shoots is let off, since its clips needn't have hits of their own.
        Assert.True(strikes > 5 || enemy.typeAttack == Krelo.Combat.TypeAttack.Shoot, $"It struck {strikes} times.");
    }

    [Fact]
    public void Stationary_enemy_beyond_a_gate_comes_back()
    {
        const int scarecrow = 5;
        var enemy = TestField.Spawn(scarecrow, Battle.Instance.posRightGate + 2);
        // Changes the mode by hand, as no hero hits it here. After four seconds IsOutOfGate must
        // give 0, the value for a place between the gates.
        enemy.Get<EnemyAI0>()!.ChangeModeTwo();
        Run(4);
        Assert.Equal(0, Battle.Instance.IsOutOfGate(enemy.positionX));
    }

    [Fact]
    public void Defeated_enemy_counts_once_and_is_reused_with_a_fresh_state()
    {
        var killed = new List<object?>();
        EventDispatcher.Instance.RegisterListener(EventID.KillEnemy, (_, who) => killed.Add(who));
        var enemy = TestField.Spawn(0, 4, special: true);
        var body = enemy.Object;
        Run(0.3f);
        // Leaves traces of its first life that last 60 s, far longer than this test. If they are
        // gone later, that is due to the reuse and not to their running out.
        enemy.GetAddBonusAttack(60);
        enemy.ChangeSpeedInDuration(0.5f, 60);
        enemy.cumFallRate = 0.9f;
        Hit(enemy, 100000);
        // Death and its event come within the hit itself, before the next tick, and the list shows
        // that the event was sent once.
        Assert.True(enemy.isDead);
        Assert.Equal([enemy], killed);
        Run(1);
        Assert.True(body.IsShown);                         // while its last effect plays
        Until(() => !body.IsShown, 1.5f);

        var next = TestField.Spawn(0, 5);
        Assert.Same(enemy, next);
        // Each of these was changed above or by being special, so a value that is not reset on
        // reuse shows up here.
        Assert.Equal((false, false, 1f, 0f, 0f, Vector2.One),
            (next.isDead, next.isSpecial, next.speedEffect, next.bonusAttack, next.cumFallRate, next.Object.Scale));
        // A special enemy sees 1.5 times as far, so this fails if the factor of the first life
        // remains.
        Assert.Equal(next.initRangeSee, next.Brain!.rangeSee);
        Assert.Equal(next.stat.health.GetFinal(), next.stat.health.Hp);
        Run(2);
        Assert.True(Gap(next) < 4.5f);
    }

    [Fact]
    public void Small_enemy_doesnt_count_until_its_object_is_reused()
    {
        const int mayor = 6;
        var parent = TestField.Spawn(0, 4);
        parent.childSpawn = new() { idChild = mayor, levelChild = 3 };
        parent.childSpawn.Init();
        parent.SpawnChildEnemy(new(3, 0));
        // The newest enemy stands at the end of the list.
        var child = (EnemyController)Battle.Instance.listEnemies[^1];
        // The same creature is a boss when it is spawned normally, as the end of this test shows.
        // As a child it must be neither boss nor special, and must not count when it dies.
        Assert.Equal((true, false, false, 3f, Hero.transformPosAnim),
            (child.dontCountDie, child.isBoss, child.isSpecial, child.positionX, child.targetTransform));
        // The level is itself the index into the table: level 3 takes dataLevel[3].
        Assert.Equal((3, Data.dataLevelConfigPVE[mayor].dataState[0].dataLevel[3].HpMax), (child.Level.Lv, child.stat.health.BaseValue));
        child.SetDeactive();
        var later = TestField.Spawn(mayor, 5);
        // The check of the flags means something just because this is the same object; a new one
        // would have the right flags anyway.
        Assert.Same(child, later);
        Assert.Equal((false, true), (later.dontCountDie, later.isBoss));
    }

    [Fact]
    public void Special_enemy_has_better_stats_and_rewards()
    {
        var (plain, special) = (TestField.Spawn(0, 4), TestField.Spawn(0, 5, special: true));
        var row = Data.dataSpecialEnemy;
        // Compares with a plain enemy of the same kind and level, so the factors are tested
        // whatever the table says about health and experience.
        Assert.Equal(plain.stat.health.GetFinal() * row.specialHp, special.stat.health.GetFinal(), 1f);
        Assert.Equal(plain.Level.ExpCurrent * row.specialExp, special.Level.ExpCurrent, 0.01f);
        Assert.Equal(row.specialSize, special.Object.Scale.X);
        Assert.Equal(plain.Brain!.rangeSee * 1.5f, special.Brain!.rangeSee);
        Assert.Equal((new Vector2(3, 5), new Vector2(5, 10)), (plain.GetRangeDropCoin(), special.GetRangeDropCoin()));
    }

    [Fact]
    public void Level_above_the_table_uses_its_last_row()
    {
        int last = Data.dataLevelConfigPVE[0].dataState[0].dataLevel.Count - 1;
        // If the last index is 9, level 16 must give the health of level 9 instead of reading past
        // the end of the list.
        Assert.Equal(TestField.Spawn(0, 4, last).stat.health.GetFinal(), TestField.Spawn(0, 5, last + 7).stat.health.GetFinal());
    }

    [Fact]
    public void Armour_reduces_damage_but_never_below_one()
    {
        var enemy = TestField.Spawn(5, 4);
        Run(0.3f);
        float Lost(float damage, Action<DamageAttack>? more = null)
        {
            float before = enemy.stat.health.Hp;
            Hit(enemy, damage, more);
            return before - enemy.stat.health.Hp;
        }
        float armour = enemy.stat.physicalDefense.FinalValue;
        // 0.3 is less than the least damage, so a hit that may hurt is raised to 1.
        Assert.Equal(1, Lost(0.3f));
        Assert.Equal(MathF.Ceiling(50 - armour), Lost(50));
        // Armour is taken off before the critical factor, and the result is rounded up. With an
        // armour of 7.5, the plain hit costs 42.5, thus 43, and the critical one 85; multiplying
        // first would give 93.
        Assert.Equal(MathF.Ceiling((50 - armour) * 2), Lost(50, hit => { hit.isCrit = true; hit.crit = 2; }));
        // The minimum of one doesn't apply to a hit that can't hurt.
        Assert.Equal(0, Lost(50, hit => hit.canHurt = false));
    }

    [Fact]
    public void Shield_reduces_damage_from_the_front()
    {
        var guard = TestField.Spawn(4, 4);
        // A thinking guard could turn round by itself and spoil the direction that LookAt gives
        // it.
        guard.Brain!.Enabled = false;
        Run(0.5f);
        float Lost(float looksAt)
        {
            guard.LookAt(looksAt);
            float before = guard.stat.health.Hp;
            Hit(guard, 50);
            return before - guard.stat.health.Hp;
        }
        // First it looks away from the hero, then at him. If the hit from behind costs 30, the one
        // on the shield must cost less than 20.
        Assert.True(Lost(guard.positionX + 1) > 1.5f * Lost(Hero.positionX));
    }

    [Fact]
    public void Knocked_down_enemy_gets_up_and_attacks_again()
    {
        var enemy = TestField.Spawn(0, 3);
        Run(0.5f);
        Hit(enemy, 5, hit => hit.isFall = true);
        Assert.True(enemy.isFall);
        float x = enemy.positionX;
        Run(0.6f);
        // It has to lie for more than 0.6 s, but get up within one more second. Between these, it
        // may not have been thrown further than 1.5.
        Assert.True(enemy.isFall);
        Assert.InRange(MathF.Abs(enemy.positionX - x), 0, 1.5f);
        Until(() => !enemy.isFall, 1);
        Until(() => enemy.isAttack, 8);
    }

    /// <summary>
    /// The least that an aura needs, with kind and duration open to the test.
    /// </summary>
    sealed class Aura : Component, IAura
    {
        public TypeEnemyBuff typeBuff { get; set; }
        public Colour colorGhost => Pigment.Gold;
        public float timeEffect { get; set; } = 1;
    }

    /// <summary>
    /// Puts a trigger of 4 by 4 around the enemy, large enough that small movements don't take it
    /// out. The caller gets the object, because destroying or hiding it is part of the test.
    /// </summary>
    static SceneObject Surround(EnemyController enemy, TypeEnemyBuff kind, float time)
    {
        var thing = new SceneObject("aura") { Tag = "Buff", Layer = CollisionLayers.Attacks, Position = enemy.Object.Position + Vector2.UnitY };
        thing.Add<BoxShape>(s => { s.Size = new(4); s.IsTrigger = true; });
        thing.Add<Aura>(a => { a.typeBuff = kind; a.timeEffect = time; });
        return thing;
    }

    [Fact]
    public void Aura_ends_after_its_time_or_when_it_is_left()
    {
        var enemy = TestField.Spawn(0, 5);
        Run(0.3f);
        // Both are read before any aura, as the bonuses are shares of these values.
        float damage = enemy.stat.physicalDamage.GetFinal(), pace = enemy.stat.attackSpeed.GetFinal();
        var first = Surround(enemy, TypeEnemyBuff.Attack, 1);
        Run(0.7f);
        Assert.Equal(damage * 0.3f, enemy.bonusAttack, 0.01f);
        // The first aura alone would end at 1 s. The second, begun at 0.7 s, prolongs it to about
        // 1.7 s: the bonus is still there at 1.4 s and gone at 1.9 s.
        var second = Surround(enemy, TypeEnemyBuff.Attack, 1);
        Run(0.7f);
        Assert.Equal(damage * 0.3f, enemy.bonusAttack, 0.01f);       // it was restarted, not added
        Run(0.5f);
        Assert.Equal(0, enemy.bonusAttack);
        first.Destroy();
        second.Destroy();
        // Lasts 60 s, so the end of its bonus below can't come from its time.
        var wind = Surround(enemy, TypeEnemyBuff.Speed, 60);
        Run(0.2f);
        Assert.Equal(pace * 0.25f, enemy.bonusSpeedAtk, 0.001f);
        wind.Hide();                                       // as its pool does
        Run(0.2f);
        Assert.Equal((0f, 0f), (enemy.bonusSpeedAtk, enemy.bonusSpeed));
    }

    [Fact]
    public void Every_fifth_normal_hit_drops_an_object()
    {
        int dropped = 0;
        // Counts how many objects are built, not how many are dropped. As a pool may build several
        // at once, the check at the end allows up to the size of a pool.
        stage.Templates.Register("Effect/Suitcase", () =>
        {
            dropped++;
            return new("suitcase");
        });
        var enemy = TestField.Spawn(4, 4);
        enemy.useChildSpawn = true;
        enemy.useVatRoiRa = true;
        enemy.droppedItem = "Effect/Suitcase";
        Run(0.3f);
        // Nine hits without a drop: the four normal ones are one too few, and the five of skills
        // don't count. The next normal hit is the fifth.
        for (int i = 0; i < 4; i++) Hit(enemy, 1);
        for (int i = 0; i < 5; i++) Hit(enemy, 1, hit => hit.isSkill = true);
        Assert.Equal(0, dropped);
        Hit(enemy, 1);
        Assert.InRange(dropped, 1, SmartPool.DEFAULT_POOL_SIZE);
    }

    [Fact]
    public void Slow_effects_on_an_enemy_dont_stack()
    {
        var enemy = TestField.Spawn(0, 5);
        Run(0.3f);
        for (int i = 0; i < 3; i++)
        {
            var shot = new SceneObject("slow") { Tag = "BulletSlow", Layer = CollisionLayers.Attacks, Position = enemy.Object.Position + Vector2.UnitY };
            shot.Add<BoxShape>(s => s.IsTrigger = true);
            // Each shot halves the speed for 1 s and the next follows after 0.3 s, so they
            // overlap. If they multiplied, the speed would be 0.25 and then 0.125.
            shot.Add<ShooterSlowController>().SetSlow(0.5f, 1);
            Run(0.3f);
            shot.Destroy();
            Assert.Equal(0.5f, enemy.speedEffect);
        }
        // The last shot touched it about 0.3 s before, so by now even that effect has run out.
        Run(1);
        Assert.Equal(1, enemy.speedEffect);
    }

    [Fact]
    public void Touchy_enemy_plants_itself_until_the_hero_goes_away()
    {
        var enemy = TestField.Spawn(5, 2.5f);
        Run(1);
        // Three hits are not enough to change its mode, even after two seconds; the fourth is.
        for (int i = 0; i < 3; i++) Hit(enemy, 1);
        Run(2);
        Assert.Equal(TypeModeChar.Mode1, enemy.typeMode);
        Hit(enemy, 1);
        Until(() => enemy.typeMode == TypeModeChar.Mode2, 3);
        Until(() => enemy.skeletonAnimation.Playing(1)?.Name == "spin", 4);      // after the end of its current attack
        float x = enemy.positionX;
        Run(2);
        Assert.Equal(x, enemy.positionX, 0.01f);
        // Moves the enemy instead of the hero, as the distance between them is what ends the
        // second mode.
        enemy.Object.X += 8;
        Until(() => enemy.typeMode == TypeModeChar.Mode1, 4);
    }

    [Theory]
    [InlineData(0), InlineData(6)]
    public void Stun_cancels_an_attack(int id)
    {
        Run(1.5f);
        var enemy = TestField.Spawn(id, 1.5f);
        Until(() => enemy.isAttack, 6);
        // Lets the attack get under way, so that the stun has to break off something that has
        // really begun. Health is read afterwards, and any later loss would come from the
        // cancelled attack.
        Run(0.2f);
        ((TestField)Battle.Instance).HealsHero = false;
        float health = Hero.stat.health.Hp;
        enemy.Stun(2);
        // Looks at each tick and stops just short of the 2 s, so that the end of the stun doesn't
        // matter.
        for (float t = 0; t < 1.9f; t += Clock.Tick)
        {
            stage.Update();
            Assert.False(enemy.isAttack);
        }
        Assert.Equal(health, Hero.stat.health.Hp);
        // From here it has to walk to reach the hero, which shows that the stun left neither its
        // animation nor its movement stuck.
        enemy.Object.X = 5;
        Until(() => enemy.skeletonAnimation.Playing(0)!.Name == enemy.a_run && enemy.positionX < 4.8f, 8);
    }

    [Fact]
    public void Enemies_in_a_crowd_keep_their_distance()
    {
        // They start almost in one place, from 3 to 3.2, so the distances below must come from
        // their own movement.
        var crowd = Enumerable.Range(0, 5).Select(i => TestField.Spawn(0, 3 + i * 0.05f)).ToList();
        Run(7);
        var places = crowd.Select(e => e.positionX).Order().ToList();
        for (int i = 1; i < places.Count; i++) Assert.True(places[i] - places[i - 1] > 0.3f, string.Join(" ", places));
        // Staying far from the hero would also keep them apart, so at least one has to come within
        // reach.
        Assert.Contains(crowd, e => Gap(e) < 1.8f);
    }

    /// <summary>Otherwise the two would look like one, and players couldn't see the attack of the second coming. Stationary enemies are no exception.</summary>
    [Theory]
    [InlineData(0, false), InlineData(12, true), InlineData(27, true)]
    public void Overlapping_enemies_move_apart_and_go_on_attacking(int kind, bool isOffended)
    {
        Run(1.5f);
        ((TestField)Battle.Instance).HealsHero = false;
        GiveHugeHealth();
        var pair = new[] { TestField.Spawn(kind, 1.3f), TestField.Spawn(kind, 1.3f) };
        // The cast demands EnemyAI0, so a case with true needs a creature with this brain.
        if (isOffended) Array.ForEach(pair, one => ((EnemyAI0)one.Brain!).ChangeModeTwo());
        Run(1);
        Assert.True(MathF.Abs(pair[0].positionX - pair[1].positionX) > 0.3f);
        float health = Hero.stat.health.Hp;
        Run(5);
        Assert.True(Hero.stat.health.Hp < health);
    }

    /// <summary>On either side of the hero, and also with a gate behind the enemy.</summary>
    [Theory]
    [InlineData(0, 0), InlineData(0.1f, 0), InlineData(-0.1f, 0), InlineData(0.1f, 5.4f), InlineData(-0.1f, 5.4f)]
    public void Enemy_that_overlaps_the_hero_moves_away(float away, float place)
    {
        Run(1.5f);
        GiveHugeHealth();
        Hero.Object.X = place;
        var enemy = TestField.Spawn(0, away);
        Run(2.5f);
        // It must neither stay inside the hero nor run far away from him.
        Assert.InRange(Gap(enemy), 0.4f, 2.6f);
        Assert.Null(EnemyAIMain.GateSide(enemy.positionX, margin: -0.1f));
    }

    [Fact]
    public void Hero_steps_back_when_attacking_an_overlapping_enemy()
    {
        Run(1.5f);
        var enemy = TestField.Spawn(0, 0.05f);
        Until(() => enemy.isAttack, 3);
        enemy.Object.X = Hero.positionX - 0.1f;            // as if the hero had run into it
        stage.Service<Input>().Tap(Key.J);
        Run(0.4f);
        // The sign makes the distance positive for an enemy in front of the hero, whichever way he
        // looks. If he looks left from 0, an enemy at -0.6 gives 0.6 and passes, while one behind
        // him gives a negative number and fails.
        Assert.InRange((enemy.positionX - Hero.positionX) * (Hero.flipChar ? -1 : 1), 0.4f, 1.5f);
    }

    [Fact]
    public void Diving_enemy_lands_beside_the_hero_and_hits()
    {
        Run(1.5f);
        ((TestField)Battle.Instance).HealsHero = false;
        var hen = TestField.Spawn(3, 4);
        Until(() => hen.positionY < 0.1f, 8);
        // Checked at the very tick of landing: it comes down neither on the hero nor out of reach,
        // and has already hurt him.
        Assert.InRange(Gap(hen), 0.5f, 0.8f);
        Assert.True(Hero.stat.health.GetPercent() < 1);
    }

    /// <summary>The sword of the first hero has the shortest reach upwards.</summary>
    [Theory, InlineData(3), InlineData(11), InlineData(29)]
    public void Standing_attacks_reach_flyers_in_the_air(int id)
    {
        Run(1.5f);
        var flyer = TestField.Spawn(id, 3);
        const float overshoot = 0.05f;
        // The greatest height to which a step takes it, with a little added for overshooting, or
        // its normal height if that is greater. Max throws on an empty sequence, so the flyer
        // needs at least one step.
        float height = flyer.Attacks.SelectMany(attack => attack.stepAttack).Max(step => step.MoveAway.Y + overshoot);
        height = MathF.Max(height, flyer.flyHeight);
        // This condition also acts. Before each tick it holds the flyer 1.1 beside the hero at the
        // height in question, and has him strike again as soon as his last attack is over.
        Until(() =>
        {
            flyer.Object.WorldPosition = new(Hero.positionX + 1.1f, height);
            if (!Hero.isAttack) stage.Service<Input>().Tap(Key.J);
            return flyer.stat.health.GetPercent() < 1;
        }, maxSeconds: 1);
    }

    [Fact]
    public void Flying_enemy_dives_and_rises_again()
    {
        var hen = TestField.Spawn(3, 4);
        Run(0.3f);
        Assert.InRange(hen.positionY, 1.5f, 2.2f);
        // The order matters: it must first come down and then regain its height, so one that stays
        // in the air fails here.
        Until(() => hen.positionY < 0.3f, 8);
        Until(() => hen.positionY > 1.5f, 6);
    }

    [Fact]
    public void Steady_fight_against_twelve_enemies_allocates_nothing()
    {
        int[] wave = [0, 1, 0, 4, 2, 3, 0, 5, 1, 2, 4, 3];
        // Even places go to the right and odd ones to the left, each further out than the one
        // before: 3, -3.4, 3.8 and so on to -7.4.
        for (int i = 0; i < wave.Length; i++) TestField.Spawn(wave[i], i % 2 == 0 ? 3 + i * 0.4f : -3 - i * 0.4f);
        // Pools and lists may grow during these 20 s, before the measurement begins.
        Run(20);
        long least = long.MaxValue;                        // the runtime itself allocates now and then
        for (int i = 0; i < 5; i++)
        {
            long before = GC.GetAllocatedBytesForCurrentThread();
            Run(5);
            // A single round without allocation is enough, whereas code that allocates steadily
            // shows in all five and keeps the least above zero.
            least = Math.Min(least, GC.GetAllocatedBytesForCurrentThread() - before);
        }
        Assert.Equal(0, least);
    }

    /// <summary>It must not stay above the hero's head, where attacks don't reach it.</summary>
    [Theory]
    [InlineData(3), InlineData(11), InlineData(29)]
    public void Flying_enemy_in_front_of_a_gate_still_attacks(int id)
    {
        Run(1.5f);
        foreach (bool special in (bool[])[false, true])
        {
            var flyer = TestField.Spawn(id, 5.5f, special: special);
            GiveHugeHealth();
            float waited = 0, longest = 0;
            for (float t = 0; t < 40; t += Clock.Tick)
            {
                // Holds the hero close to the gate at each tick, so that the flyer keeps the
                // narrow space for its attacks.
                Hero.Object.X = Battle.Instance.posRightGate - 1.2f;
                stage.Update();
                // The longest pause between attacks is what counts, so one lucky attack at the
                // start doesn't hide a flyer that then hangs idle.
                waited = flyer.isAttack ? 0 : waited + Clock.Tick;
                longest = MathF.Max(longest, waited);
            }
            Assert.InRange(longest, 0, 12);
            // Removes it before the special one comes, which would otherwise have to share the
            // space.
            Hit(flyer, 1e7f);
            Run(2);
        }
    }
}
