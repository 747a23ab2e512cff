/*
 * Plays the opening tutorials through input and simulated time, and compares the keys of the steps
 * that appear. FirstDayTests leaves the whole run to a TutorialFollower and examines its Steps
 * afterwards. The match tests first prepare the profile or the settings, because these must be in
 * place before Enter, then wait with Until for a step from TutorialUiManager and answer it by
 * click, key or SimpleFighter. Each wait builds on the state left by the one before, so the order
 * of the steps is tested along with their content.
 */
using Krelo.Core;
using Krelo.Engine;
using Krelo.Gallery;
using Krelo.Quests;
using Krelo.Ui;

namespace Krelo.Tests.Quests;

/// <summary>Simulates a new player who follows the tutorials, from the title screen to the third stage and the first upgrade.</summary>
[Trait("Takes", "long")]
public class FirstDayTests : IDisposable
{
    const float Longest = 1800;

    /// <summary>
    /// xUnit creates a new instance for each test, so the two runs get separate folders and can't
    /// continue each other's progress.
    /// </summary>
    readonly string folder = Directory.CreateTempSubdirectory("first-day").FullName;

    /// <summary>
    /// Runs after the test method, when its "using" has already disposed the follower that worked
    /// in this folder.
    /// </summary>
    public void Dispose() => Directory.Delete(folder, true);

    [Fact]
    public void Tutorials_lead_to_the_third_stage_and_the_first_upgrade()
    {
        using var pupil = new TutorialFollower(folder, restartsAtSteps: false);
        pupil.Play(Longest);
        // Distinct keeps the first appearance of each key, so a step that is shown again doesn't
        // disturb the order. Step 7 belongs between 4 and 5. Only the first 19 different keys are
        // compared, which leaves later tutorials free to change.
        Assert.Equal(["tut_start_1", "tut_start_2", "tut_start_3", "tut_start_4", "tut_start_7", "tut_start_5", "tut_start_6", "tut_hero_1", "tut_hero_2",
            "tut_hero_3", "tut_first_1", "tut_first_2", "tut_first_3", "tut_win_1", "tut_win_2", "tut_skill_1", "tut_skill_2", "tut_skill_3", "tut_skill_4"],
                pupil.Steps.Distinct().Take(19));
        // Not among the 19 keys above, so it must come after them, but whatever lies between is
        // left open.
        Assert.Contains("tut_gear_2", pupil.Steps);
    }

    /// <summary>The game is closed at each step, and the tutorial must continue or start again.</summary>
    [Fact]
    public void Tutorial_continues_after_closing_the_game_at_any_step()
    {
        using var pupil = new TutorialFollower(folder, restartsAtSteps: true);
        pupil.Play(Longest);
        // Repetitions are the proof here, so Steps is counted without Distinct. A key that occurs
        // once was shown before the restart and never came back.
        foreach (var key in new[] { "tut_start_1", "tut_start_2", "tut_start_3", "tut_start_4", "tut_start_6", "tut_hero_1", "tut_hero_2", "tut_hero_3",
            "tut_first_1", "tut_first_2", "tut_first_3", "tut_gear_1", "tut_gear_2" })
            Assert.True(pupil.Steps.Count(step => step == key) >= 2, $"After \"{key}\" he was never told again.");
    }
}

/// <summary>Tests of the tutorials during a match.</summary>
public class FightLessonTests : MatchTestBase
{
    [Fact]
    public void Dismissed_tutorial_continues_at_the_same_step()
    {
        var teacher = TutorialUiManager.Instance;
        Krelo.Profile.GameManager.Instance.currentDataPlayer!.bonusLevelUp = 100;         // suppresses level-up popups
        Enter(1, level: 0);
        // Once the hero can be controlled, the loop calls CheckTotalEnemy until no enemy remains,
        // which wins the match without a fight. It ends only because these calls bring
        // TotalEnemyRemaining down to zero.
        Until(() => Hero.isControl, 5);
        while (Match.TotalEnemyRemaining > 0) Match.CheckTotalEnemy();
        Until(() => teacher.ShownStep?.textBoxContentKey == "tut_win_1", 20);
        stage.Find<TutorialOverlayView>()!.Outside.Click();
        Until(() => teacher.ShownStep?.textBoxContentKey == "tut_win_2", 5);
        stage.Find<TutorialOverlayView>()!.Outside.Click();                    // dismisses the tutorial, as if to watch a video instead
        // Checked without letting any time pass: the click itself must end the tutorial, not a
        // later update.
        Assert.Null(teacher.playingTutorial);
        // The tutorial comes back by itself after a pause. It must then resume at its second step,
        // because the first was already answered.
        Until(() => teacher.ShownStep != null, 40);
        Assert.Equal("tut_win_2", teacher.ShownStep!.textBoxContentKey);
    }

    [Theory]
    [InlineData(false)]
    [InlineData(true)]
    public void Instructions_match_the_current_input_device(bool hasMouse)
    {
        var teacher = TutorialUiManager.Instance;
        var input = stage.Service<Input>();
        Krelo.Profile.GameManager.Instance.currentDataPlayer!.bonusLevelUp = 100;         // suppresses level-up popups
        Enter(1, level: 0);
        Until(() => Hero.isControl, 5);
        while (Match.TotalEnemyRemaining > 0) Match.CheckTotalEnemy();
        // The device used last decides how the step is presented, so this input has to come before
        // the step appears.
        if (hasMouse) input.Click(new(640, 300));
        else input.Tap(Key.J);
        Until(() => teacher.ShownStep?.textBoxContentKey == "tut_win_1", 20);
        var sheet = stage.Find<LessonSheet>()!.Object;
        // The two hints exclude each other: the "anywhere" part is for the mouse, and key caps are
        // for the keyboard.
        Assert.Equal(hasMouse, sheet.Find("anywhere")!.IsShownInScene);
        Assert.Equal(!hasMouse, sheet.GetAllInDescendants<KeyCap>().Any(cap => cap.Object.IsShownInScene));
        Wait(1);
        if (hasMouse) input.Click(new(640, 100));
        else input.Tap(Key.Enter);
        Until(() => teacher.ShownStep?.textBoxContentKey == "tut_win_2", 5);
    }

    [Fact]
    public void Attack_step_waits_for_an_enemy_that_does_not_strike_meanwhile()
    {
        Krelo.Profile.GameManager.Instance.isFirstGame = true;
        var teacher = TutorialUiManager.Instance;
        var input = stage.Service<Input>();
        Enter(1, level: 1);
        // The keys answer the first three steps in turn: right, left and jump. Each step has to
        // disappear within two seconds of its key being released.
        foreach (var key in new[] { Key.D, Key.A, Key.K })
        {
            Until(() => teacher.ShownStep != null, 8);
            Wait(12);                                      // the step must wait for the player
            Assert.NotNull(teacher.ShownStep);
            input.Press(key);
            Wait(0.2f);
            input.Press(key, false);
            Until(() => teacher.ShownStep == null, 2);
        }
        Wait(10);
        Assert.Null(teacher.ShownStep);
        var fighter = new SimpleFighter(stage, FighterSkill.Average with { EvadedAttacks = 0 });          // a fighter who never dashes
        // The condition also does the playing: the fighter acts at each check, and stops as soon
        // as a step is shown.
        Until(() => { fighter.Play(); return teacher.ShownStep != null; }, 60);
        Assert.Equal("tut_start_4", teacher.ShownStep!.textBoxContentKey);
        // Keys that the fighter still holds would go on moving the hero and spoil the comparison
        // of his health.
        input.ReleaseAll();
        var health = Hero.stat.health.GetPercent();
        var left = Match.TotalEnemyRemaining;
        // A single stroke must not complete the step. It ends further below, when the fighter has
        // reduced the number of enemies.
        input.Tap(Key.J);
        Wait(15);                                          // enemies must not attack meanwhile
        Assert.Equal(("tut_start_4", health), (teacher.ShownStep?.textBoxContentKey, Hero.stat.health.GetPercent()));
        Until(() => { fighter.Play(); return teacher.ShownStep?.textBoxContentKey != "tut_start_4"; }, 60);
        Assert.True(Match.TotalEnemyRemaining < left);
        Until(() => teacher.ShownStep?.textBoxContentKey == "tut_start_5", 20);       // the step about skills is skipped, since the hero has none
        input.ReleaseAll();
        Until(() => teacher.ShownStep?.textBoxContentKey == "tut_start_6", 14);       // the step about dashing is skipped after a while
    }

    [Fact]
    public void Steps_for_actions_already_used_are_skipped()
    {
        Krelo.Profile.GameManager.Instance.isFirstGame = true;
        var teacher = TutorialUiManager.Instance;
        var input = stage.Service<Input>();
        Enter(1, level: 1);
        // The actions are performed while the tutorial is already playing but before its steps are
        // answered, so that it can take note of them.
        Until(() => Hero.isControl && teacher.playingTutorial != null, 5);
        foreach (var key in new[] { Key.D, Key.A, Key.K })
        {
            input.Press(key);
            Wait(0.08f);
            input.Press(key, false);
        }
        var fighter = new SimpleFighter(stage);
        Until(() => { fighter.Play(); return teacher.ShownStep != null; }, 60);
        Assert.DoesNotContain(teacher.ShownStep!.textBoxContentKey, new[] { "tut_start_1", "tut_start_2", "tut_start_3" });
    }

    [Fact]
    public void Mouse_players_are_shown_the_on_screen_controls()
    {
        Krelo.Profile.GameManager.Instance.isFirstGame = true;
        var teacher = TutorialUiManager.Instance;
        var input = stage.Service<Input>();
        input.Click(new(640, 300));                        // switches to the mouse controls
        Enter(1, level: 1);
        // The last value is the sideways drag after pressing: 30 pushes the stick to the right,
        // -30 to the left, and 0 just presses the jump button.
        foreach (var (step, place, way) in new[] { ("tut_start_1", "stick", 30), ("tut_start_2", "stick", -30), ("tut_start_3", "jump", 0) })
        {
            Until(() => teacher.ShownStep?.textBoxContentKey == step, 8);
            var hand = LessonPlace.Find("controls/" + place)!;
            var middle = hand.Object.ToWorld(hand.Area.Centre);
            // The highlighted place must include the control that the player is meant to use.
            Assert.True(LessonPlace.Of(teacher.ShownStep!)!.Value.Contains(middle));
            Assert.All(stage.Find<LessonSheet>()!.Object.GetAllInDescendants<KeyCap>(), cap => Assert.False(cap.Object.IsShownInScene));
            input.MovePointer(middle);
            input.PressPointer();
            Wait(0.1f);
            input.MovePointer(middle + new System.Numerics.Vector2(way, 0));
            Wait(0.5f);
            input.PressPointer(false);
            Wait(0.1f);
            Assert.True(input.IsByPointer);                // clicks on the on-screen buttons must not count as keys
        }
        Until(() => teacher.ShownStep == null, 5);
        var stick = LessonPlace.Find(LessonPlace.Stick)!;
        var centre = stick.Object.ToWorld(stick.Area.Centre);
        input.MovePointer(centre);
        input.PressPointer();
        // The pointer stays pressed, so the hero keeps running to the right until he meets an
        // enemy and the attack step appears.
        input.MovePointer(centre + new System.Numerics.Vector2(30, 0));
        Until(() => teacher.ShownStep?.textBoxContentKey == "tut_start_4", 30);
        Assert.Equal(Localize.GetLocalizedString("tut_start_4_mouse"), LessonLook.Of(teacher.ShownStep!, default).Line);
    }
}

/// <summary>Tests of the tutorial about gifts after a match.</summary>
public class GiftLessonTests : MatchTestBase
{
    [Fact]
    public void First_gift_starts_its_tutorial()
    {
        // Marks the tutorial about winning as done, so that it doesn't come before the one about
        // gifts.
        stage.Service<Settings>().SetInt("tutorial_win_game", 1);
        var teacher = TutorialUiManager.Instance;
        Enter(1, level: 1);
        var fighter = new SimpleFighter(stage);
        Until(() => { fighter.Play(); return Match.canBackToMenu; }, 200);
        // This popup isn't suppressed here. It has to open and be closed with Enter first, or it
        // would stand in the way of the gift.
        Until(() => !PopupManager.Instance.IsAllPopupClose, 8);            // the level-up popup
        Wait(1);
        stage.Service<Input>().Tap(Key.Enter);
        Until(() => PopupManager.Instance.IsAllPopupClose, 5);
        Match.OnClickGift();
        Until(() => teacher.ShownStep?.textBoxContentKey == "tut_bonus_1", 8);
    }
}
