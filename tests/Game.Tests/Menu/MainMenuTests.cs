/*
 * Checks what a player meets on entering the menu: windows that open by themselves, introductions,
 * tutorials, questions and red dots, and which of them comes first. A test usually creates a
 * player, changes the saved state through the static managers, calls Menus.Enter and lets the
 * stage run before it looks at the result. Another call of Menus.Enter counts as a new visit,
 * which shows whether something appears once, repeatedly or in turns. State has to be set before
 * the visit that should react to it, unless a test is about changes while the menu is open.
 */
using Krelo.Core;
using Krelo.Data;
using Krelo.Engine;
using Krelo.Gallery;
using Krelo.MatchUi;
using Krelo.Menu;
using Krelo.Modes;
using Krelo.Profile;
using Krelo.Ui;

namespace Krelo.Tests.Menu;

/// <summary>What the main menu shows when a player returns to it.</summary>
public sealed class MainMenuTests : IDisposable
{
    readonly Stage stage;
    DateTime today = new(2026, 5, 1, 12, 0, 0);

    /// <summary>
    /// The delegate reads the field each time it is called, so a test that assigns another date
    /// also moves the calendar of the running stage.
    /// </summary>
    public MainMenuTests() => stage = new(new() { Seed = 1, Calendar = () => today });

    public void Dispose() => stage.Dispose();

    static GameManager Hub => GameManager.Instance;
    static PanelController Panels => PanelController.Instance!;
    ControlUIMainMenu Menu => stage.Find<ControlUIMainMenu>()!;
    bool HasQuestion => PopupManager.Instance.IsNotificationOpening;

    /// <summary>Creates a player who has won some stages, without tutorials and without a level-up that is due.</summary>
    static void Begin(int won)
    {
        Menus.CreatePlayer(won);
        Krelo.Quests.TutorialUiManager.Instance.isTurnOffTutorial = true;
        // A bonus is due when this number equals the player's level, as the test of the level-up
        // shows; 100 keeps it out of the way.
        Hub.currentDataPlayer!.bonusLevelUp = 100;
    }

    /// <summary>Enters the menu by the next button after a match: after the last of the won stages, or after an earlier one.</summary>
    void EnterAfterMatch(int won, int? latest = null)
    {
        Begin(won);
        // A map has 15 stages and both indices start at 0. For 51 won stages, 50 divided by 15
        // gives map 3 and stage 5, which the player knows as 4-6.
        var (map, stageId) = Math.DivRem((latest ?? won) - 1, 15);
        DataSceneManager.Instance.SaveDataPVE(TypeLevelMap.Normal, map, stageId, 0, 1, 1, 0);
        // This is the request of the next button. It has to be set before the menu is entered,
        // which then opens the window of the next stage unless something more important is shown.
        SceneManager.Instance.eventChangeScene = TypeEventScene.OpenStage;
        Menus.Enter();
        stage.RunFor(0.5f);
    }

    [Theory]
    [InlineData(5, TypeWindowInMainMenu.MapRequest), InlineData(6, TypeWindowInMainMenu.None)]
    public void Next_stage_does_not_open_if_a_feature_was_unlocked(int won, TypeWindowInMainMenu at)
    {
        EnterAfterMatch(won);
        Assert.Equal(at, Panels.currentWindow);
        stage.RunFor(10);                                    // nothing may cover the new feature
        // Both values follow from the expected window: with 6 won stages no window is open because
        // a feature was unlocked, with 5 it is the other way round.
        Assert.Equal((at, at == TypeWindowInMainMenu.None), (Panels.currentWindow, Menu.Entries.HasUnlocked));
        // Holds in both cases: whichever of the two was shown, no other window may open by itself
        // in this visit.
        Assert.False(Menu.Entries.CanOpenAutomatically);
        Menus.Enter();
        stage.RunFor(2);
        // The second visit has nothing new to tell, so the unlocked feature is not announced
        // again.
        Assert.False(Menu.HasNews || Menu.Entries.HasUnlocked);
    }

    /// <summary>
    /// The stage played last must not matter, only the number of won ones. After 51 wins the next
    /// index is 51 = 3 * 15 + 6, which is shown as 4-7. After 90 wins all six normal maps of 15
    /// stages are complete, so the hard ones begin.
    /// </summary>
    [Theory]
    [InlineData(51, 45, "Normal 4-7"), InlineData(51, 3, "Normal 4-7"), InlineData(51, 51, "Normal 4-7")]
    [InlineData(90, 3, "Hard 1-1"), InlineData(90, 90, "Hard 1-1")]
    public void Next_stage_is_the_first_one_that_is_not_won(int won, int latest, string next)
    {
        EnterAfterMatch(won, latest);
        var sheet = Panels.GetPanelControl<ControlRequestMap>(TypeWindowInMainMenu.MapRequest)!;
        Assert.Equal((TypeWindowInMainMenu.MapRequest, next), (Panels.currentWindow, $"{sheet.typeMap} {sheet.indexMap + 1}-{sheet.stageId + 1}"));
    }

    [Fact]
    public void Level_up_after_the_result_of_a_match_is_paid_in_the_menu()
    {
        Begin(5);
        var record = Hub.currentDataPlayer!;
        Hub.dataPlayerCreated.bonusLevelUp = record.bonusLevelUp = record.Level;       // one level-up is due
        // The amount is read before the menu is entered, because the bonus is paid there. The
        // assertion expects it in the purse while the popup is still open, without a click.
        long soul = ResourcesUtil.Instance.GetResourceSoul();
        Menus.Enter();
        stage.RunFor(3);
        Assert.Equal((PopupType.BonusLevelUp, soul + ObjectDataManager.Instance.bonusLevelUp.gem),
            (PopupManager.Instance.currentPopup, ResourcesUtil.Instance.GetResourceSoul()));
    }

    [Theory, InlineData(TypeEventScene.OpenStage, TypeWindowInMainMenu.MapRequest), InlineData(TypeEventScene.None, TypeWindowInMainMenu.None)]
    public void New_hero_is_introduced_in_the_menu_if_the_match_was_left_early(TypeEventScene wanted, TypeWindowInMainMenu then)
    {
        Begin(24);
        // Map 1 and stage 9 count from 0, so this is win number 25, right after the 24 that the
        // player already has. It is recorded here without any result screen, so the new hero
        // hasn't been introduced yet.
        MapLevelManager.Instance.WinStage(1, 9);
        DataSceneManager.Instance.SaveDataPVE(TypeLevelMap.Normal, mapId: 1, stageId: 9, watchedVideo: 0, ratioGold: 1, ratioExp: 1, rateDropEventCoin: 0);
        SceneManager.Instance.eventChangeScene = wanted;
        Menus.Enter();
        stage.RunFor(2);
        // The introduction goes first even if the next stage was requested. The request isn't
        // lost: it is carried out as soon as Enter has closed the introduction.
        Assert.Equal(TypeWindowInMainMenu.None, Panels.currentWindow);
        Assert.NotNull(stage.Find<UnlockHeroView>());
        stage.Service<Input>().Tap(Key.Enter);
        stage.RunFor(1);
        Assert.Equal(then, Panels.currentWindow);
        Menus.Enter();
        stage.RunFor(3);
        Assert.Null(stage.Find<UnlockHeroView>());
    }

    [Fact]
    public void Tutorial_for_the_first_skill_comes_before_the_next_stage()
    {
        // The player is created without Begin, because Begin would turn the tutorials off.
        Menus.CreatePlayer(1);
        ResourcesUtil.Instance.AddResource([new(TypeResources.Resources, (int)TypeResourcesValue.Gold, 200)], save: true);
        DataSceneManager.Instance.SaveDataPVE(TypeLevelMap.Normal, mapId: 0, stageId: 0, watchedVideo: 0, ratioGold: 1, ratioExp: 1, rateDropEventCoin: 0);
        SceneManager.Instance.eventChangeScene = TypeEventScene.OpenStage;
        Menus.Enter();
        // Stops at the first step that is shown. If none comes within 6 seconds, the step is null
        // and the comparison below fails.
        for (float t = 0; t < 6 && Krelo.Quests.TutorialUiManager.Instance.ShownStep == null; t += Clock.Tick)
            stage.Update();
        Assert.Equal("tut_skill_1", Krelo.Quests.TutorialUiManager.Instance.ShownStep?.textBoxContentKey);
    }

    [Fact]
    public void Completed_map_is_announced_once()
    {
        Begin(15);
        // The 15 won stages complete the first map, but this mark says that no map was announced
        // as finished, so the announcement is due.
        DataSceneManager.Instance.landFinished = 0;
        Menus.Enter();
        stage.RunFor(2);
        Assert.True(stage.Find<LandEndView>()!.Window.IsOpen);
        stage.Service<Input>().Tap(Key.Enter);
        stage.RunFor(1);
        Menus.Enter();
        stage.RunFor(2);
        Assert.Null(stage.Find<LandEndView>());
    }

    [Fact]
    public void Tutorial_waits_for_the_announcement_of_a_completed_map()
    {
        Menus.CreatePlayer(15);
        ResourcesUtil.Instance.AddResource([new(TypeResources.Resources, (int)TypeResourcesValue.Gold, 200)], save: true);
        DataSceneManager.Instance.landFinished = 0;
        Menus.Enter();
        var teacher = Krelo.Quests.TutorialUiManager.Instance;
        // The check is made after every tick, because a single one at the end would miss a
        // tutorial that had started and stopped in between.
        for (float t = 0; t < 8; t += Clock.Tick)
        {
            stage.Update();
            Assert.Null(teacher.playingTutorial);
        }
        stage.Service<Input>().Tap(Key.Enter);
        stage.RunFor(8);                                           // unlocked features are shown first
        Assert.NotNull(teacher.ShownStep);
    }

    [Fact]
    public void Unlocked_features_are_shown_before_a_tutorial_starts()
    {
        Menus.CreatePlayer(10);
        Hub.isNeedWatchAds = true;
        Menus.Enter();
        var teacher = Krelo.Quests.TutorialUiManager.Instance;
        // The loop ends in the very tick in which a tutorial begins. The side modes must be
        // enabled at that moment already, which proves the order of the two.
        for (float t = 0; t < 12 && teacher.playingTutorial == null; t += Clock.Tick) stage.Update();
        Assert.NotNull(teacher.playingTutorial);
        Assert.False(stage.Find<MainMenuView>()!.SideModes.IsDisabled);
    }

    [Theory, InlineData(false), InlineData(true)]
    public void Side_modes_have_a_red_dot_until_a_raid_is_won(bool isWon)
    {
        Begin(20);
        Hub.UpdateLevelPlayer(12, 0);
        Hub.currentDataPlayer!.isPlayedServival = true;
        // A best time in the first place is what tells a won raid from an open one. Survival mode
        // is marked as played above, so it gives no reason for a dot in either case.
        if (isWon) Hub.dataPlayerCreated.GetBestTimeRaid(1)[0] = 70;
        Menus.Enter();
        stage.RunFor(1);
        Assert.Equal(isWon, stage.Find<MainMenuView>()!.SideModes.Waiting == 0);
    }

    /// <summary>Only survival mode is unlocked, but the click hits the door of trick mode.</summary>
    [Fact]
    public void Click_on_a_locked_mode_selects_the_new_one()
    {
        Begin(10);
        Hub.UpdateLevelPlayer(12, 0);
        Menus.Enter();
        stage.RunFor(5);
        // The house has three doors side by side, and x = 0 is the middle one.
        stage.Service<Input>().Click(stage.Find<MainMenuView>()!.SideModes.Object.ToWorld(new(0, -40)));
        stage.RunFor(0.5f);
        // Compares a list with one element, so a second sheet that is shown at the same time would
        // fail the test too.
        Assert.Equal([ModeChooserView.Survival], Enumerable.Range(0, 3).Where(i => stage.Find<ModeChooserView>()!.Modes[i].Sheet.Object.IsShown));
    }

    /// <summary>The player has won the stages without a look at the menu, and now visits it several times.</summary>
    [Theory, InlineData(4, ""), InlineData(6, "card_wheel"), InlineData(15, "card_wheel, limited_events, first_snow, first_purchase patron")]
    public void Shops_and_events_are_introduced_one_per_visit(int won, string expected)
    {
        today = new(2026, 12, 26, 12, 0, 0);
        Begin(0);
        // The server's time is set to the same moment as the calendar, so both clocks agree on the
        // date that the events depend on.
        UtilityGame.currentTimeServerTimeZoneZero = today;
        UtilityGame.haveTimeServer = true;
        Menus.Enter();
        stage.RunFor(3);
        // The wins are recorded after the first visit and without entering the menu, so they all
        // wait for the next one. The largest case, 15, just fills map 0.
        for (int i = 0; i < won; i++) MapLevelManager.Instance.WinStage(0, i);
        var met = new List<string>();
        // Nine visits are more than the longest expected list needs; the remaining ones must add
        // nothing.
        for (int visit = 0; visit < 9; visit++)
        {
            Menus.Enter();
            stage.RunFor(1);
            Menus.Enter();                                 // a very short visit introduces nothing
            stage.RunFor(6);
            // Keeps the names that are visible now and not met before. An element of the list can
            // hold several names joined by spaces, hence the search inside each string. The query
            // is lazy and runs in the Join below, before the list changes.
            var fresh = stage.FindAll<Pressable>().Where(thing => thing.Object.IsShownInScene).Select(thing => thing.Object.Name)
                .Where(name => name is "patron" or "card_wheel" or "limited_events" or "first_snow" or "first_purchase"
                    && !met.Exists(some => some.Contains(name)));
            // Names from one visit share an element, so a space in the expected text means
            // together and a comma means a later visit. Visits without news leave no trace.
            if (string.Join(' ', fresh) is { Length: > 0 } names) met.Add(names);
            PopupManager.Instance.CloseAllPopups();        // such as the introduction of a new hero
        }
        Assert.Equal(expected, string.Join(", ", met));
    }

    /// <summary>Names of the entries with a visible red dot.</summary>
    string[] RedDots =>
        [.. stage.FindAll<RedDot>().Where(dot => dot.Count != 0 && dot.Object.IsShownInScene)
            .Select(dot => dot.Object.GetInAncestors<Pressable>()!.Object.Name)];

    /// <summary>The player opens none of the windows. Red dots of shops and of the community don't appear for new players.</summary>
    [Theory, InlineData(2, false), InlineData(4, false), InlineData(9, true), InlineData(20, true)]
    public void Few_red_dots_are_shown_at_a_time_and_the_others_take_turns(int won, bool isExperienced)
    {
        Begin(won);
        Hub.isFirstGame = true;
        Hub.isNewPremiumUser = true;
        // This is enough gold to raise equipment and skills, so these two entries have a reason
        // for a red dot in all of the visits.
        ResourcesUtil.Instance.AddResource([new(TypeResources.Resources, (int)TypeResourcesValue.Gold, 1_000_000)], save: true);
        Hub.dataAccount.dataOnlineGift.timeInGameFromLastReceive = 10_000;
        var heard = new List<string>();
        for (int visit = 0; visit < 12; visit++)
        {
            Menus.Enter();
            stage.RunFor(2.5f);
            // Two of the three to five dots are the fixed ones checked below, which leaves one to
            // three places for the others to share.
            Assert.InRange(RedDots.Length, 3, 5);
            Assert.Equal(["gear_word", "skills_word"], RedDots.Where(name => name is "gear_word" or "skills_word"));
            // Repeated names are kept on purpose, because the last assertion counts how often a
            // name came up.
            heard.AddRange(RedDots);
        }
        Assert.Contains("online_gift_title", heard);       // gifts have one for every player
        Assert.Equal(isExperienced, heard.Contains("patron"));
        // these are shown only once
        Assert.Equal(isExperienced ? (1, 1) : (0, 0), (heard.Count(name => name == "wardrobe_word"), heard.Count(name => name == "community_word")));
    }

    /// <summary>
    /// There are four candidates but three places. The videos lose theirs although they stand
    /// before the event in the list. A new selection is used, so no earlier visit influences the
    /// choice.
    /// </summary>
    [Fact]
    public void Earned_gifts_get_a_red_dot_before_videos() =>
        Assert.Equal([TypeWindowInMainMenu.Skill, TypeWindowInMainMenu.Update, TypeWindowInMainMenu.NoelEvent], new RedDotSelection().Choose(
            [TypeWindowInMainMenu.Skill, TypeWindowInMainMenu.Update, TypeWindowInMainMenu.AdsRewardMain, TypeWindowInMainMenu.NoelEvent]));

    [Fact]
    public void Red_dots_stay_the_same_after_a_very_short_visit()
    {
        Begin(20);
        Hub.isFirstGame = true;
        Hub.isNewPremiumUser = true;
        string[] Visit(float seconds)
        {
            Menus.Enter();
            stage.RunFor(seconds);
            return RedDots;
        }
        var first = Visit(1);                              // too short to see them
        // The first visit of one second didn't count as seen, so the same dots come back. This one
        // lasts long enough, and therefore the next visit shows others.
        Assert.Equal(first, Visit(2.5f));
        Assert.NotEqual(first, Visit(2.5f));
    }

    [Fact]
    public void Next_red_dot_appears_when_another_one_is_done()
    {
        Begin(20);
        Menus.Enter();
        stage.RunFor(2);
        Assert.Equal(["rivals", "side-doors", "todays_list"], RedDots.Order());
        // Playing both modes removes the reason for the dot at the rivals. The event makes the
        // menu choose again without a new visit, and the free place goes to an entry that had to
        // wait.
        Hub.currentDataPlayer!.isPlayedLadder = Hub.currentDataPlayer.isPlayedPVP = true;
        Menu.PostEvent(EventID.UpdateNotiEvent);
        stage.RunFor(0.2f);
        Assert.Equal(["side-doors", "todays_list", "under-the-table"], RedDots.Order());
    }

    [Fact]
    public void Red_dot_disappears_when_its_window_was_opened()
    {
        Begin(20);
        Hub.isFirstGame = true;
        Hub.isNewPremiumUser = true;
        // The dots take turns, so it may need several visits until this one has its turn. The
        // assertion after the loop tells a dot that never came from one that disappeared.
        for (int visit = 0; visit < 12 && !RedDots.Contains("patron"); visit++)
        {
            Menus.Enter();
            stage.RunFor(2.5f);
        }
        Assert.Contains("patron", RedDots);
        stage.Find<MainMenuView>()!.Plate.Patron.Click();
        stage.RunFor(1);
        stage.Service<Input>().Tap(Key.Escape);
        stage.RunFor(1);
        Assert.DoesNotContain("patron", RedDots);
    }

    [Fact]
    public void Back_key_asks_before_it_leaves_the_menu()
    {
        Begin(20);
        Menus.Enter();
        stage.RunFor(1.5f);
        Panels.OpenPopupAndKeepParent(TypeWindowInMainMenu.Setting);
        stage.RunFor(0.5f);
        // The first press closes the settings, the second asks, the third takes the question back
        // and the fourth asks again. The loop has to end with an open question, because it is
        // answered with yes below.
        foreach (bool asked in (bool[])[false, true, false, true])
        {
            stage.Service<Input>().Tap(Key.Escape);
            stage.RunFor(0.6f);
            Assert.Equal((asked, TypeWindowInMainMenu.None, nameof(NameScene.mainMenu)), (HasQuestion, Panels.currentWindow, stage.Scenes.Current));
        }
        PopupManager.Instance.controlNotification.ClickBtnYes();
        stage.RunFor(6);
        Assert.Equal(nameof(NameScene.SelectCharacter), stage.Scenes.Current);
    }

    [Fact]
    public void Declined_rating_is_not_asked_for_again_within_a_week()
    {
        Assert.True(Asks(0));
        PopupManager.Instance.controlNotification.ClickBtnNo();
        stage.RunFor(0.5f);
        // The question has used up the visit. In the visit three days later no question comes, so
        // another window may open there.
        Assert.False(Menu.Entries.CanOpenAutomatically);                  // no other window opens by itself in this visit
        Assert.False(Asks(3));
        Assert.True(Menu.Entries.CanOpenAutomatically);
        // The days add up: 3 + 5 = 8 days after the refusal, which is more than a week.
        Assert.True(Asks(5));

        bool Asks(int daysLater)
        {
            today = today.AddDays(daysLater);
            // Only the first call creates a player; a new one later would have no memory of the
            // refusal.
            if (daysLater == 0) Begin(20);
            // Set again before each visit, so that a missing question can only be due to the date.
            Hub.isShowRate = true;
            Menus.Enter();
            stage.RunFor(1.5f);
            return HasQuestion;
        }
    }

    /// <summary>Souls alone show no red dot, because players nearly always have some.</summary>
    [Theory]
    [InlineData(0, false), InlineData(1_000_000, true)]
    public void Equipment_and_skills_have_a_red_dot_if_there_is_enough_gold(int gold, bool calls)
    {
        Menus.CreatePlayer(20);
        // Takes away the gold that the player starts with, so that the amount of the test case is
        // the whole sum.
        ResourcesUtil.Instance.SubResource(TypeResources.Resources, (int)TypeResourcesValue.Gold, (int)ResourcesUtil.Instance.GetResourceGold(), save: true);
        ResourcesUtil.Instance.AddResource([new(TypeResources.Resources, (int)TypeResourcesValue.Gold, gold),
            new(TypeResources.Resources, (int)TypeResourcesValue.Soul, 500)], save: true);
        Menus.Enter();
        stage.RunFor(1);
        var view = stage.Find<MainMenuView>()!;
        Assert.Equal((calls, calls), (view.Gear.Dot().Count != 0, view.Skills.Dot().Count != 0));
    }

    /// <summary>Only a skill that summons a pet shows one, and only if it is equipped.</summary>
    [Theory]
    [InlineData(SkillTypeName.Defend, true, false), InlineData(SkillTypeName.GodOfDestruction, true, true)]
    [InlineData(SkillTypeName.GodOfDestruction, false, false)]
    public void Pet_stands_beside_the_hero_if_its_skill_is_equipped(SkillTypeName learnt, bool isInSlot, bool waits)
    {
        Begin(20);
        // Skills are saved by their index, so the index is looked up by type. First throws if
        // there is no such skill.
        int node = Enumerable.Range(0, UtilityGame.MAX_SKILL).First(index => ObjectDataManager.Instance.GetSkillData(0, index).typeName == learnt);
        // Replaces the whole list, so no other skill of the player can bring a pet along.
        Hub.currentDataPlayer!.skillData = [new(node, level: 1, 0, isInSlot, isSelect: false)];
        Menus.Enter();
        stage.RunFor(0.5f);
        Assert.Equal(waits, stage.FindAll<Figure>().Any(figure => figure.Name == "old-hinge" && figure.Object.IsShownInScene));
    }

    [Fact]
    public void Ladder_beside_a_building_belongs_to_its_clickable_area()
    {
        Begin(20);
        Menus.Enter();
        stage.RunFor(0.5f);
        var rivals = stage.Find<MainMenuView>()!.Competitions;
        // The point lies in the extra area, and the search for the widget there must still return
        // the building itself.
        Assert.Same(rivals, stage.Service<WidgetInput>().At(rivals.Object.ToWorld(rivals.ExtraClickArea.Centre)));
    }

    [Fact]
    public void Menu_knows_whether_a_gift_can_be_taken()
    {
        Begin(20);
        Menus.Enter();
        Hub.dataAccount.dataOnlineGift.timeInGameFromLastReceive = 0;
        // The menu is entered only once, so it has to notice the changed time while it is open.
        // Two seconds are too short for a gift to become ready by itself.
        stage.RunFor(2);
        Assert.False(Menu.Entries.HasReadyGift);
        Hub.dataAccount.dataOnlineGift.timeInGameFromLastReceive = 10_000;
        stage.RunFor(2);
        Assert.True(Menu.Entries.HasReadyGift);
    }
}
