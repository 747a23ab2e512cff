/*
 * Plays the first stage with pointer and keys and checks whom the hero attacks, where he walks and
 * which way he faces. EnterFirstStage and SpawnArcher prepare the fight; PressAt turns a place in
 * the world into a held press, and ClickAt lets go of it after 0.1 seconds. Hero and enemies move
 * by themselves, so tests put them in place again, often at each step. A hit is recognised by
 * health below full, which is why SetFullHp comes before it. flipChar is true when the hero faces
 * left, towards smaller X.
 */
using Krelo.Ai;
using Krelo.Combat;
using Krelo.Core;
using Krelo.Engine;
using Krelo.MatchUi;
using Krelo.Modes;

namespace Krelo.Tests.MatchUi;

/// <summary>Playing with the mouse, alone or together with the keys. Alone it can't hold an action button and walk at the same time.</summary>
public sealed class MouseTests : MatchTestBase
{
    ControlUIPVE Hud => (ControlUIPVE)Match.controlUI;

    void EnterFirstStage(int hero = 0)
    {
        Enter(number: 1, level: 0, gear: 0, map: 0, hero, [100, 0], []);
        // The tests place enemies relative to the hero and send input right after this, so he must
        // already obey the player.
        Until(() => Hero.isControl, 8);
    }

    EnemyController SpawnArcher()
    {
        const int archer = 2;
        var enemy = ManagerSpawnEnemyBase.controls!.SpawnEnemy(archer, level: 0, isSpec: false);
        // A hit before this moment would leave the health full and look like a miss.
        Until(() => enemy.CanHurt, 8);
        return enemy;
    }

    [Fact]
    public void Clicked_arrow_leads_to_the_next_fight_and_clicked_attack_turns_to_the_enemy()
    {
        Enter(1, level: 0);
        Until(() => Hero.isControl && Hud.goNext.Object.IsShownInScene, 20);
        float from = Hero.positionX;
        var input = stage.Service<Input>();
        input.ClickOn(Hud.goNext.Object.GetInDescendants<Label>()!);                   // the word below the arrow
        Wait(0.2f);
        input.ClickOn(Hud.goNext);                         // a second click doesn't stop him
        Until(() => !Hud.goNext.Object.IsShown, 30);
        Assert.True(Hero.positionX > from + 1);
        Until(() => Battle.Instance.listEnemies.Exists(slip => slip.CanHurt), 20);
        Wait(0.1f);
        // The arrow has made him walk. Once there is somebody to fight, that walk must have ended
        // without another input.
        Assert.Equal(0, Hero.inputHandler.MoveInput);      // he stops there
        var other = Battle.Instance.listEnemies.Find(slip => slip.CanHurt)!;
        // All enemies here stand behind him. An attack by key never turns him, a click does at
        // 1.2. At 0.3 the enemy is so near that he is hit without a turn, and at 4 the hero turns
        // although he is too far away for the health check below.
        foreach (var (isKey, behind, turns) in new[] { (true, 1.2f, false), (false, 1.2f, true), (false, 0.3f, false), (false, 4, true) })
        {
            Hero.FlipPlayer(false);
            other.Object.X = Hero.positionX - behind;
            float health = other.stat.health.Hp;
            if (isKey) input.Press(Key.J);
            else
            {
                input.MovePointer(Hud.btnIconAttack.Object.ToWorld(Hud.btnIconAttack.Area.Centre));
                input.PressPointer();
            }
            Until(() => Hero.isAttack, 1);
            Assert.Equal(turns, Hero.flipChar);            // with the keys the player turns the hero himself
            input.ReleaseAll();
            Until(() => !Hero.isAttack, 3);
            // Damage is only asked of clicks on an enemy within 2. For the key and for the
            // distance of 4, the direction is all that counts.
            Assert.True(isKey || behind > 2 || other.stat.health.Hp < health);
        }
        other.stat.SetFullHp();
        other.Object.X = Hero.positionX + 1.2f;
        input.PressPointer();                              // held down from here on
        Until(() => Hero.isAttack, 1);
        for (int i = 0; i < 60; i++)
        {
            // For 1.2 seconds the enemy stands behind the hero while the button stays down. A held
            // button doesn't turn him; only the new press after the release does.
            other.Object.X = Hero.positionX - 1.2f;
            Wait(0.02f);
        }
        Assert.False(Hero.flipChar);
        input.ReleaseAll();
        Until(() => !Hero.isAttack, 3);
        input.PressPointer();
        Until(() => Hero.isAttack, 1);
        Assert.True(Hero.flipChar);
    }

    [Fact]
    public void Arrow_and_stick_can_be_used_in_turn()
    {
        Enter(1, level: 0);
        Until(() => Hero.isControl && Hud.goNext.Object.IsShownInScene, 20);
        var input = stage.Service<Input>();
        var stick = Hud.lockMoveTouch.Object.GetInDescendants<TouchStick>()!;
        void PullStickRight()
        {
            // Pulls the stick 40 to the right of its centre and leaves the pointer down. The
            // caller decides when to let go.
            input.MovePointer(stick.Object.ToWorld(stick.Area.Centre + new System.Numerics.Vector2(40, 0)));
            input.PressPointer();
            Wait(0.1f);
        }
        input.ClickOn(Hud.goNext);
        PullStickRight();
        input.PressPointer(false);
        Wait(0.1f);
        // Using the stick has ended the walk that the arrow began, so he stands still when the
        // stick is released.
        Assert.Equal(0, Hero.inputHandler.MoveInput);
        input.ClickOn(Hud.goNext);
        Wait(0.1f);
        Assert.Equal(1, Hero.inputHandler.MoveInput);
        PullStickRight();
        Until(() => !Hud.goNext.Object.IsShown, 30);
        Wait(0.1f);
        // The arrow has gone, but the stick is still pulled. The end of the arrow's walk must not
        // stop him.
        Assert.Equal(1, Hero.inputHandler.MoveInput);
    }

    /// <summary>The key is held before the click, and still when the arrow has disappeared.</summary>
    [Fact]
    public void Clicked_arrow_does_not_release_a_held_key()
    {
        Enter(1, level: 0);
        Until(() => Hero.isControl && Hud.goNext.Object.IsShownInScene, 20);
        var input = stage.Service<Input>();
        input.Press(Key.D);
        Wait(0.1f);
        input.ClickOn(Hud.goNext);
        Until(() => !Hud.goNext.Object.IsShown, 30);
        Wait(0.1f);
        // D alone must keep him walking to the right after the arrow has ended its own walk.
        Assert.Equal(1, Hero.inputHandler.MoveInput);
    }

    [Theory, InlineData(0, "Press here!"), InlineData(1, "Onward")]
    public void Arrow_asks_to_be_clicked_only_in_the_first_land(int map, string word)
    {
        // The mouse is used before the match is entered, so that the HUD already knows of it when
        // it chooses the word.
        stage.Service<Input>().Click(default);
        Wait(0.1f);
        Enter(1, level: 20, map: map);
        Assert.Equal(word, Hud.goNext.Object.GetInDescendants<Label>()!.Text);
    }

    [Fact]
    public void Clicked_attack_walks_up_to_an_archer_and_clicked_skill_turns_to_him()
    {
        EnterFirstStage();
        var other = SpawnArcher();
        var input = stage.Service<Input>();
        void Stand(float ahead)
        {
            // He faces right each time, so a positive distance puts the archer before him and a
            // negative one behind his back.
            Hero.FlipPlayer(false);
            other.stat.SetFullHp();
            other.Object.X = Hero.positionX + ahead;
        }
        float start = Hero.positionX;
        // Both distances are too long for a sword, so he has to walk up before he can hit within
        // the 2 seconds.
        foreach (float away in new[] { 3.4f, 7 })
        {
            Hero.Object.X = start;                         // further on, the first wave begins
            Stand(away);
            input.ClickOn(Hud.btnIconAttack);
            Until(() => other.stat.health.GetPercent() < 1, 2);
            Until(() => !Hero.isAttack, 3);
        }
        Stand(3.4f);
        input.PressPointer();                              // held down: he only walks before the first attack
        Until(() => Hero.isAttack, 1);
        // Taken when the first attack begins. For 1.2 seconds the archer is then kept out of
        // reach, and the hero may drift by 0.5 at most.
        float place = Hero.positionX;
        for (int i = 0; i < 60; i++)
        {
            Stand(3.4f);
            Wait(0.02f);
        }
        Assert.Equal(place, Hero.positionX, 0.5f);
        input.ReleaseAll();
        Until(() => !Hero.isAttack, 3);
        // An attack by key lies between the held button and the skill, so the turn below comes
        // from the click on the skill.
        input.Tap(Key.J);
        Until(() => Hero.isAttack, 1);
        Until(() => !Hero.isAttack, 3);
        Stand(-3);
        input.ClickOn(Hud.btnSkills[0]);
        Until(() => Hero.isSkill, 1);
        Assert.True(Hero.flipChar);
    }

    /// <summary>The gunner, the archer and the fortune teller.</summary>
    [Theory, InlineData(2), InlineData(3), InlineData(4)]
    public void Heroes_who_shoot_hit_a_clicked_enemy_from_where_they_stand(int hero)
    {
        EnterFirstStage(hero);
        var enemy = SpawnArcher();
        float start = Hero.positionX;
        enemy.Object.X = start + 6;
        ClickAt(enemy.Object.X);
        Until(() => enemy.stat.health.GetPercent() < 1, 1);
        // The archer was 6 away. A change of less than 0.2 means that the shot was fired without
        // walking up to him.
        Assert.Equal(start, Hero.positionX, 0.2f);
    }

    [Theory]
    [InlineData(1.2f), InlineData(-1.2f), InlineData(4), InlineData(-4)]
    public void Click_on_an_enemy_attacks_him_even_if_another_one_is_nearer(float away)
    {
        EnterFirstStage();
        var clicked = SpawnArcher();
        var other = SpawnArcher();
        // He starts with his back to the clicked archer. The other one stands 1 away on the
        // opposite side: with -4 the clicked one is on the left and the other at +1, nearer and
        // already in front of him.
        Hero.FlipPlayer(away > 0);
        clicked.stat.SetFullHp();
        (clicked.Object.X, other.Object.X) = (Hero.positionX + away, Hero.positionX - MathF.Sign(away));
        var input = stage.Service<Input>();
        input.MovePointer(Renderer.Of(stage).Camera!.ToScreen(clicked.Object.WorldPosition + new System.Numerics.Vector2(0, 0.5f)));
        input.PressPointer();
        Wait(0.1f);
        input.ReleaseAll();
        Until(() => clicked.stat.health.GetPercent() < 1, 2);
        Assert.Equal(away < 0, Hero.flipChar);
    }

    [Fact]
    public void Fast_clicks_on_the_hero_turn_him_to_the_enemy_behind_him()
    {
        EnterFirstStage();
        var enemy = SpawnArcher();
        var input = stage.Service<Input>();
        void Click(float ahead)
        {
            // Aims at a distance from where the hero is now, half a unit above his feet. Each
            // click takes 0.2 seconds with its pause, so the series is five clicks per second.
            input.MovePointer(Renderer.Of(stage).Camera!.ToScreen(Hero.Object.WorldPosition + new System.Numerics.Vector2(ahead, 0.5f)));
            input.PressPointer();
            Wait(0.1f);
            input.ReleaseAll();
            Wait(0.1f);
        }
        enemy.Object.X = Hero.positionX - 3;
        Click(ahead: 3);                                   // to the wrong side first
        enemy.stat.SetFullHp();
        // The pointer is a little to the right of him while the enemy is 3 to the left. The health
        // is exactly 1 until the first hit, which ends the series; 20 clicks without one are a
        // failure.
        for (int i = 0; i < 20 && enemy.stat.health.GetPercent() == 1; i++) Click(ahead: 0.5f);
        Assert.True(enemy.stat.health.GetPercent() < 1);
    }

    /// <summary>The click falls beside an enemy, on the other side of the hero but near the enemy, on the hero himself, or far from both. An enemy at the
    /// hero's back is only left alone if others are visible on the side of the click.</summary>
    [Theory]
    [InlineData(1, 2.2f, 1), InlineData(1, -0.3f, 1), InlineData(3, -0.6f, 1), InlineData(-6, 4, 1), InlineData(1, -1.6f, 1), InlineData(1, -4, 1), InlineData(1.7f, -4, 1)]
    [InlineData(-1, 2.5f, 1, 5), InlineData(-1, 2.5f, -1, 14)]
    public void Click_that_misses_attacks_the_enemy_beside_it_or_that_side(float enemy, float click, int side, float second = 0)
    {
        EnterFirstStage();
        // All numbers are distances from the hero, and a second of 0 means that there is only one
        // enemy. Example: with one at -1 and a click at 2.5, a second enemy at 5 draws the attack
        // to the right. At 14 he is out of view, and the hero turns to the one at his back.
        foreach (float place in second == 0 ? new[] { enemy } : [enemy, second])
        {
            var other = SpawnArcher();
            other.Object.X = Hero.positionX + place;
        }
        // He starts with his back to the expected side, so standing still can't pass for a right
        // choice.
        Hero.FlipPlayer(side > 0);
        ClickAt(Hero.positionX + click);
        Until(() => Hero.isAttack, 1);
        Assert.Equal(side < 0, Hero.flipChar);
    }

    /// <summary>The enemy stands some steps ahead. D is held while he is clicked.</summary>
    [Theory, InlineData(Key.None, true), InlineData(Key.D, true), InlineData(Key.J, false)]
    public void Hero_walks_up_to_a_clicked_enemy_but_not_for_the_attack_key(Key key, bool isClick)
    {
        EnterFirstStage();
        var enemy = SpawnArcher();
        enemy.Object.X = Hero.positionX + 5;
        stage.Service<Input>().Press(key);
        if (isClick) ClickAt(enemy.Object.X);
        Until(() => Hero.isAttack, 2);
        // They begin 5 apart. Less than 2.5 at the first attack means that he has walked up, while
        // the attack key must strike from where he is.
        Assert.Equal(isClick, enemy.Object.X - Hero.positionX < 2.5f);
    }

    [Fact]
    public void Hero_attacks_soon_although_the_clicked_enemy_keeps_his_distance()
    {
        EnterFirstStage();
        var enemy = SpawnArcher();
        enemy.Object.X = Hero.positionX + 4;
        ClickAt(enemy.Object.X);
        for (int i = 0; i < 80 && !Hero.isAttack; i++)
        {
            // The archer is moved along at each step, so walking never brings the hero nearer. He
            // must give up the chase and attack within 80 steps of 0.02, which is 1.6 seconds.
            enemy.Object.X = Hero.positionX + 4;
            Wait(0.02f);
        }
        Assert.True(Hero.isAttack);
    }

    [Fact]
    public void Click_during_an_attack_turns_the_hero_after_it()
    {
        EnterFirstStage();
        var enemy = SpawnArcher();
        enemy.Object.X = Hero.positionX - 1.2f;
        stage.Service<Input>().Tap(Key.J);
        Until(() => Hero.isAttack, 1);
        Wait(0.1f);
        // The button stays down while the attack by key is still running, with the enemy at his
        // back.
        PressAt(enemy.Object.X);
        Until(() => Hero.flipChar, 1);
        // When he turns, the animation has only just begun. So the turn belongs to the new attack
        // and has not cut into the running one.
        Assert.InRange(Hero.skeletonAnimation.Playing(1)!.Time, 0, 0.05f);
    }

    [Fact]
    public void Click_on_an_enemy_during_a_dash_past_him_attacks_him_afterwards()
    {
        EnterFirstStage();
        var enemy = SpawnArcher();
        Hero.FlipPlayer(false);
        enemy.Object.X = Hero.positionX + 1.6f;
        stage.Service<Input>().ClickOn(Hud.btnIconDash);
        Until(() => Hero.inputHandler.isDash, 1);
        // Clicked while the dash is still going on. At that moment the enemy may be before him,
        // but the turn must fit the place where the dash ends.
        ClickAt(enemy.Object.X);
        Until(() => Hero.HeroState == HeroState.Attack, 2);
        // Makes sure that he has really passed the enemy; otherwise the turn to the left would
        // mean nothing.
        Assert.True(Hero.positionX > enemy.Object.X);
        Assert.True(Hero.flipChar);
    }

    void ClickAt(float x)
    {
        // Holds the press for 0.1 seconds. Tests that need a longer or shorter one use PressAt and
        // release it themselves.
        PressAt(x);
        Wait(0.1f);
        stage.Service<Input>().PressPointer(false);
    }

    void PressAt(float x)
    {
        // The place is turned into a point on the screen once, at the moment of the press. If the
        // camera moves while the button is held, the pointer is over another place in the world.
        stage.Service<Input>().MovePointer(Renderer.Of(stage).Camera!.ToScreen(new(x, Hero.Object.Y + 0.5f)));
        stage.Service<Input>().PressPointer();
    }

    /// <summary>A sword hero and the archer. The key is held all the time: it moves the hero, and the clicks aim.</summary>
    [Theory, InlineData(0), InlineData(3)]
    public void Clicks_attack_an_enemy_from_whom_the_hero_walks_away(int hero)
    {
        EnterFirstStage(hero);
        var enemy = SpawnArcher();
        var input = stage.Service<Input>();
        float start = Hero.positionX;
        void Stand(float behind)
        {
            // An attack that is still running would go on from the new place and could hit before
            // the click that is tested.
            Until(() => !Hero.isAttack, 3);
            Hero.Object.X = start;                         // further on, the first wave begins
            enemy.Object.X = start - behind;
            enemy.stat.SetFullHp();
        }
        input.Press(Key.D);
        // Once on the ground and once in the air, both while D moves him away from the enemy.
        foreach (bool jumps in new[] { false, true })
        {
            Stand(behind: 1);
            if (jumps) input.Tap(Key.W);
            // Without a jump this waits for the ground, with one until he has left it.
            Until(() => Hero.grounded != jumps, 1);
            ClickAt(enemy.Object.X);
            Until(() => enemy.stat.health.GetPercent() < 1, 1);
        }
        Stand(behind: 3);
        PressAt(enemy.Object.X);
        Until(() => Hero.isAttack, 0.1f);                  // he doesn't walk up to the enemy first
        for (int i = 0; i < 60; i++)
        {
            enemy.Object.X = Hero.positionX - 1.2f;
            enemy.stat.SetFullHp();
            Wait(0.02f);
            // Checked at each of the 60 steps: D pulls to the right all the time, but the held
            // click keeps him facing the enemy.
            Assert.True(Hero.flipChar);
        }
        // He has still moved to the right while he faced left, so aiming doesn't take the legs
        // away from the key.
        Assert.InRange(Hero.positionX, start + 0.3f, float.MaxValue);
        input.PressPointer(false);
        // The button is up again, and the skill comes from a key. It must still go to the enemy
        // who was clicked just before, although D is held.
        input.Tap(Key.D1);
        Until(() => Hero.isSkill, 1);
        Assert.True(Hero.flipChar);
    }

    [Fact]
    public void Auto_does_not_turn_the_hero_away_from_a_clicked_enemy()
    {
        EnterFirstStage();
        var clicked = SpawnArcher();
        var nearer = SpawnArcher();
        Hero.autoController.isAutoAttack = true;
        // One update with fixed conditions: the clicked archer 1.8 to the left, the other 1 to the
        // right and so the natural choice of Auto. Both are healed, so that neither dies and
        // changes the choice.
        void Step()
        {
            clicked.stat.SetFullHp();
            nearer.stat.SetFullHp();
            clicked.Object.X = Hero.positionX - 1.8f;
            nearer.Object.X = Hero.positionX + 1;
            stage.Update();
        }
        for (int i = 0; i < 5; i++)
        {
            Step();
            PressAt(clicked.Object.X);
            Step();
            stage.Service<Input>().PressPointer(false);
            // Waits at most 90 updates for an attack to the left that still has the clicked enemy
            // as its target. An attack that Auto had begun before may run out first.
            for (int wait = 0; wait < 90 && Hero is not { isAttack: true, flipChar: true, inputHandler.ClickedTarget: not null }; wait++)
                Step();
            Assert.True(Hero.flipChar);                    // after an attack of Auto, if one was running
            // From there on, Auto may not turn him at any update while this attack and its target
            // last.
            for (; Hero.isAttack && Hero.inputHandler.ClickedTarget != null; Step()) Assert.True(Hero.flipChar);
        }
    }

    [Fact]
    public void Held_click_goes_on_to_the_next_enemy_of_a_crowd()
    {
        EnterFirstStage();
        // ToArray matters: without it, each loop over crowd would spawn two new archers.
        var crowd = new[] { 1.3f, 1.6f }.Select(away => (Away: away, Enemy: SpawnArcher())).ToArray();
        void Stand()
        {
            foreach (var (away, enemy) in crowd) enemy.Object.X = Hero.positionX - away;
        }
        Stand();
        stage.Service<Input>().Press(Key.D);               // the player steps back meanwhile
        PressAt(crowd[0].Enemy.Object.X);
        Until(() => Hero.isAttack, 1);
        // The target dies while the button is down. The next one stands on the same side, 0.3
        // further away.
        crowd[0].Enemy.OnDead();
        for (int i = 0; i < 60; i++)
        {
            Stand();
            crowd[1].Enemy.stat.SetFullHp();
            Wait(0.02f);
            // D would turn him to the right as soon as the held click had lost its target for
            // good.
            Assert.True(Hero.flipChar);
        }
    }

    [Fact]
    public void Jump_key_works_during_a_series_of_clicks()
    {
        EnterFirstStage();
        ClickAt(Hero.positionX + 1);
        Until(() => Hero.isAttack, 1);
        stage.Service<Input>().Tap(Key.Space);
        // The button goes down and up in turn at each update, up to 30 times, so there is always a
        // new attack waiting. The jump that was asked for first must get in between.
        for (int i = 0; i < 30 && !Hero.jumped; i++)      // one of the clicks comes at the very end of the attack
        {
            PressAt(Hero.positionX + 1);
            stage.Update();
            stage.Service<Input>().PressPointer(false);
            stage.Update();
        }
        Assert.True(Hero.jumped);
    }

    /// <summary>The player has clicked an archer, and now wants to jump over the arrow.</summary>
    [Fact]
    public void Jump_on_the_way_to_a_clicked_enemy_is_no_plunge()
    {
        EnterFirstStage();
        var enemy = SpawnArcher();
        enemy.Object.X = Hero.positionX + 6;
        stage.Service<Input>().Press(Key.D);
        ClickAt(enemy.Object.X);
        // Taken before the jump. He must rise by 1.5 within a second, which a plunge towards the
        // enemy would prevent.
        float ground = Hero.positionY;
        stage.Service<Input>().Tap(Key.Space);
        Until(() => Hero.positionY > ground + 1.5f, 1);
    }

    /// <summary>The player clicks where an enemy has just died, and another one is some steps ahead.</summary>
    [Fact]
    public void Click_on_an_empty_place_attacks_at_once_while_the_hero_walks()
    {
        EnterFirstStage();
        var other = SpawnArcher();
        other.Object.X = Hero.positionX + 6;
        stage.Service<Input>().Press(Key.D);
        ClickAt(Hero.positionX + 1.5f);
        // With a limit of 0.1 seconds there is no time to walk to the enemy at 6 first.
        Until(() => Hero.isAttack, 0.1f);
    }

    /// <summary>A sword hero, and the fortune teller, whose ink flies to enemies by itself.</summary>
    [Theory, InlineData(3, 5), InlineData(-3, 1.5f), InlineData(1.2f, -3), InlineData(3, 5, 4), InlineData(-3, 1.5f, 4)]
    public void Clicks_on_a_jar_win_its_potion_although_enemies_stand_elsewhere(float away, float enemy, int hero = 0)
    {
        EnterFirstStage(hero);
        Hero.Object.X += 2;
        var other = SpawnArcher();
        var jar = SmartPool.Instance.Spawn(TrapControl.PathOf("Tip Jar"), new(Hero.positionX + away, Hero.Object.Y)).Get<TrapControl>()!;
        Wait(2.5f);
        for (int i = 0; i < 8 && !jar.isDead; i++)
        {
            // jar.Object.X - away is where the hero stood when the jar was made. The archer is
            // kept at a fixed distance from that place: with 3 and 5 he is 2 behind the jar, with
            // -3 and 1.5 on the other side of the hero.
            other.Object.X = jar.Object.X - away + enemy;
            ClickAt(jar.Object.X);
            Wait(0.5f);
        }
        // Breaking the jar is not enough; the potion must also reach the hero.
        Until(() => Hero.potions > 0, 4);
    }

    [Fact]
    public void Skill_goes_where_the_hero_has_run_since_the_click()
    {
        EnterFirstStage();
        var enemy = SpawnArcher();
        enemy.Object.X = Hero.positionX - 1.2f;
        ClickAt(enemy.Object.X);
        Until(() => Hero.isAttack, 1);
        Until(() => !Hero.isAttack, 2);
        // He runs to the right for half a second, away from the enemy he had clicked. That click
        // is then too old to aim the skill, unlike one made just before.
        stage.Service<Input>().Press(Key.D);
        Wait(0.5f);
        stage.Service<Input>().Tap(Key.D1);
        Until(() => Hero.isSkill, 1);
        Assert.False(Hero.flipChar);
    }

    [Theory, InlineData(true), InlineData(false)]
    public void Skill_after_a_click_on_a_jar_or_a_defeated_enemy_turns_to_another_one(bool isJar)
    {
        EnterFirstStage();
        var enemy = SpawnArcher();
        var clicked = Hero.Object.WorldPosition - new System.Numerics.Vector2(1.2f, 0);
        if (isJar) SmartPool.Instance.Spawn(TrapControl.PathOf("Tip Jar"), clicked);
        // Either the jar or a second archer stands at the clicked place. With the jar this is
        // null, and the steps for him below are skipped.
        var defeated = isJar ? null : SpawnArcher();
        Wait(2.5f);
        enemy.Object.X = Hero.positionX + 3;
        if (defeated != null) defeated.Object.X = clicked.X;
        ClickAt(clicked.X);
        Until(() => Hero.isAttack, 1);
        // The click was to the left and has turned him. That makes the turn back to the right
        // below a real one.
        Assert.True(Hero.flipChar);
        // He dies only after he was clicked and attacked, so the hero still remembers him when the
        // skill is used.
        defeated?.OnDead();
        stage.Service<Input>().ClickOn(Hud.btnSkills[0]);
        Until(() => Hero.isSkill, 1);
        Assert.False(Hero.flipChar);
    }

    /// <summary>The first click attacks the enemy on the right. After it, either the left side is tapped and the attack button clicked on and on, or the attack key
    /// and the left side are held.</summary>
    [Theory, InlineData(false), InlineData(true)]
    public void Keys_and_clicks_do_not_last_longer_than_they_should(bool holdsKeys)
    {
        EnterFirstStage();
        var enemy = SpawnArcher();
        var input = stage.Service<Input>();
        float start = Hero.positionX;
        if (holdsKeys) input.Press(Key.X);
        Wait(0.1f);                                        // otherwise the key's press would replace the click
        // The assignment inside the call moves the archer and clicks the same place.
        ClickAt(enemy.Object.X = start + 1.4f);
        Until(() => Hero.isAttack, 1);
        input.Press(Key.A);
        // Released at once, A is only a tap. In the other case it stays down to the end.
        if (!holdsKeys) input.Press(Key.A, false);
        for (int i = 0; i < 10; i++)
        {
            if (!holdsKeys) input.ClickOn(Hud.btnIconAttack);
            // Hero and archer are put back for each of the ten rounds, so the enemy stays 1.4 to
            // the right for 2 seconds however far the hero walks.
            Hero.Object.X = start;
            enemy.Object.X = start + 1.4f;
            enemy.stat.SetFullHp();
            Wait(0.2f);
        }
        // The held A must win over the old click, so he ends facing left. After a mere tap he must
        // face the enemy on the right again.
        Assert.Equal(holdsKeys, Hero.flipChar);
    }

    /// <summary>D and a click on the empty ground are held. The pointer passes a jar or an enemy, who then stays behind.</summary>
    [Theory, InlineData(true), InlineData(false)]
    public void Held_click_forgets_what_the_hero_has_passed(bool isJar)
    {
        EnterFirstStage();
        float at = Hero.positionX + 3;
        var enemy = isJar ? null : SpawnArcher();
        // A jar that can't be hurt is not broken on the way, so it is still there when he has
        // passed it.
        if (isJar) SmartPool.Instance.Spawn(TrapControl.PathOf("Tip Jar"), new(at, Hero.Object.Y)).Get<TrapControl>()!.canHurt = false;
        stage.Service<Input>().Press(Key.D);
        PressAt(Hero.positionX + 1);
        // The condition also does some work: each time it is checked, it puts the archer back in
        // his place and heals him, so that he is passed alive. It is met when the hero is 3 beyond
        // him.
        Until(() =>
        {
            if (enemy != null) enemy.Object.X = at;
            enemy?.stat.SetFullHp();
            return Hero.positionX > at + 3;
        }, 9);
        // If the held click still aimed at what lies behind, he would have turned to the left.
        Assert.False(Hero.flipChar);
    }

    /// <summary>Nobody is under the pointer when the clicked enemy dies. Another one comes there later, behind the hero.</summary>
    [Fact]
    public void Held_click_attacks_an_enemy_who_comes_under_the_pointer_later()
    {
        EnterFirstStage();
        Hero.Object.X += 2;
        EnemyController first = SpawnArcher(), second = SpawnArcher();
        // Places the first archer 1.5 to the left and keeps that place in at, where the second one
        // appears later.
        float at = first.Object.X = Hero.positionX - 1.5f;
        second.Object.X = at + 9;
        Wait(0.05f);
        PressAt(at);
        Until(() => first.isDead, 8);
        Wait(0.5f);
        // He is turned to the left and then put 1.3 to the left of the place, so the second archer
        // comes up at his back. Only a new target under the held pointer can turn him.
        Hero.FlipPlayer(true);
        Hero.Object.X = at - 1.3f;
        second.Object.X = at;
        Until(() => !Hero.flipChar, 1);
    }

    [Fact]
    public void Held_click_allocates_nothing()
    {
        EnterFirstStage();
        PressAt(Hero.positionX + 1);
        // Gives everything that is allocated once, at the first use, the time to happen before the
        // measurement.
        Wait(5);
        // Without this check the test would also pass if the held click had stopped aiming long
        // ago.
        Assert.True(Hero.inputHandler.AimsAtPointer);
        long least = long.MaxValue;                        // now and then, other parts of the match allocate
        for (int i = 0; i < 30; i++)
        {
            long before = GC.GetAllocatedBytesForCurrentThread();
            stage.Update();
            // The lowest of 30 updates counts, so one update without any allocation is enough.
            // Only this thread is measured.
            least = Math.Min(least, GC.GetAllocatedBytesForCurrentThread() - before);
        }
        Assert.Equal(0, least);
    }

    /// <summary>The gunner and the archer. The nearer jar stands between the hero and the tip of the weapon, where shots begin.</summary>
    [Theory, InlineData(2, 0.3f), InlineData(3, 0.3f), InlineData(3, 2)]
    public void Single_shots_break_a_jar(int hero, float away)
    {
        EnterFirstStage(hero);
        var jar = SmartPool.Instance.Spawn(TrapControl.PathOf("Tip Jar"), Hero.Object.WorldPosition + new System.Numerics.Vector2(away, 0)).Get<TrapControl>()!;
        Wait(2.1f);
        // A round takes 0.6 seconds with its click, so twelve of them cover about 7 seconds.
        for (int i = 0; i < 12 && !jar.isDead; i++)         // soon after that it disappears by itself
        {
            ClickAt(jar.Object.X);
            Wait(0.5f);
        }
        Assert.True(jar.isDead);
    }

    [Fact]
    public void Hero_turns_at_most_once_per_click()
    {
        EnterFirstStage();
        var both = new[] { 0, 1 }.Select(_ => SpawnArcher()).ToArray();
        var input = stage.Service<Input>();
        // He jumps to the right, and all keys are released in the air. So no key influences the
        // direction when the click comes after the landing.
        input.Press(Key.D);
        input.Press(Key.K);
        Until(() => !Hero.grounded, 1);
        input.ReleaseAll();
        float releasedX = Hero.positionX;
        Until(() => Hero.grounded && !Hero.inAir, 3);
        bool way = Hero.flipChar;
        int turns = 0;
        input.ClickOn(Hud.btnIconAttack);
        // The left archer is half the flown way plus 1.2 behind him and the right one always 2.6
        // ahead. At 2.8 from where the keys were released both are equally near, so the nearer one
        // can change while he walks. He must not turn back and forth with it.
        for (int i = 0; i < 40 && !Hero.isAttack; i++)
        {
            (both[0].Object.X, both[1].Object.X) = ((releasedX + Hero.positionX) / 2 - 1.2f, Hero.positionX + 2.6f);
            Wait(0.02f);
            // Counts each change of direction, not just a difference between start and end, so a
            // turn and a turn back make two.
            if (Hero.flipChar != way) { way = Hero.flipChar; turns++; }
        }
        Assert.InRange(turns, 0, 1);
    }
}
