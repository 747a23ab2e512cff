using Krelo.Engine;
using Krelo.Gallery;
using Krelo.Quests;
using Krelo.Ui;

namespace Krelo.Tests;

/// <summary>The first day of somebody who follows the lessons, from the title to his third stage and his first upgrade.</summary>
public class FirstDayTests : IDisposable
{
    const float Longest = 1800;

    readonly string folder = Directory.CreateTempSubdirectory("first-day").FullName;

    public void Dispose() => Directory.Delete(folder, true);

    [Fact]
    public void The_lessons_lead_to_the_third_stage_and_the_first_upgrade()
    {
        using var pupil = new Pupil(folder, isRestless: false);
        pupil.Play(Longest);
        Assert.Equal(["tut_start_1", "tut_start_2", "tut_start_3", "tut_start_4", "tut_start_5", "tut_start_6", "tut_hero_1", "tut_hero_2", "tut_hero_3",
            "tut_first_1", "tut_first_2", "tut_first_3", "tut_win_1", "tut_win_2"], pupil.Steps.Take(14));
        Assert.Equal(["tut_gear_1", "tut_gear_2"], pupil.Steps.TakeLast(2));
    }

    /// <summary>He quits at each step, and the lesson goes on or comes again.</summary>
    [Fact]
    public void A_quit_at_any_step_leaves_nobody_stuck()
    {
        using var pupil = new Pupil(folder, isRestless: true);
        pupil.Play(Longest);
        foreach (var key in new[] { "tut_start_1", "tut_start_2", "tut_start_3", "tut_start_4", "tut_start_5", "tut_start_6", "tut_hero_1", "tut_hero_2", "tut_hero_3", "tut_first_1", "tut_first_2", "tut_first_3", "tut_gear_1", "tut_gear_2" })
            Assert.True(pupil.Steps.Count(step => step == key) >= 2, $"After \"{key}\" he was never told again.");
    }
}

public class FightLessonTests : MatchRoom
{
    [Fact]
    public void A_lesson_about_blows_waits_for_somebody_to_hit()
    {
        Profile.GameManager.Instance.isFirstGame = true;
        var (teacher, input) = (TutorialUiManager.Instance, stage.Service<Input>());
        Enter(1, 1);
        foreach (var key in new[] { Key.D, Key.A, Key.K })
        {
            Until(() => teacher.Shown != null, 8);
            Wait(0.5f);
            input.Press(key);
            Wait(0.2f);
            input.Press(key, false);
            Until(() => teacher.Shown == null, 2);
        }
        Wait(10);
        Assert.Null(teacher.Shown);
        var fighter = new SimpleFighter(stage);
        Until(() => { fighter.Play(); return teacher.Shown != null; }, 60);
        Assert.Equal("tut_start_4", teacher.Shown!.textBoxContentKey);
    }

    [Fact]
    public void A_hint_that_nobody_heeds_leaves_the_fight_but_how_to_walk_is_said_until_he_does()
    {
        Profile.GameManager.Instance.isFirstGame = true;
        var (teacher, input) = (TutorialUiManager.Instance, stage.Service<Input>());
        Enter(1, 1);
        Until(() => teacher.Shown != null, 8);
        Wait(15);
        Assert.Equal("tut_start_1", teacher.Shown!.textBoxContentKey);
        input.Press(Key.D);
        Until(() => teacher.Shown?.textBoxContentKey == "tut_start_2", 4);
        input.Press(Key.D, false);
        Until(() => teacher.Shown?.textBoxContentKey == "tut_start_3", 14);
    }
}

public class GiftLessonTests : MatchRoom
{
    [Fact]
    public void Who_opens_his_first_gift_is_told_how_to_get_it()
    {
        stage.Service<Settings>().SetInt("tutorial_win_game", 1);
        var teacher = TutorialUiManager.Instance;
        Enter(1, 1);
        var fighter = new SimpleFighter(stage);
        Until(() => { fighter.Play(); return Match.canBackToMenu; }, 200);
        Until(() => !PopupManager.Instance.IsAllPopupClose, 8);            // he has grown
        Wait(1);
        stage.Service<Input>().Tap(Key.Enter);
        Until(() => PopupManager.Instance.IsAllPopupClose, 5);
        Match.OnClickGift();
        Until(() => teacher.Shown?.textBoxContentKey == "tut_bonus_1", 8);
    }
}
