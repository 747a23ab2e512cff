/*
 * Drives the tutorials through the real menu, shop and hero creation, and checks when they start,
 * pause, repeat and end. A test prepares the player's progress first, asks for the tutorial
 * manager, and only then loads a scene, because the progress decides which tutorial is due. Shown
 * then waits for the text of a step and returns the overlay, whose target, outside or skip button
 * the test clicks. The settings named "tutorial_..." record what is complete, so tests set them to
 * keep other tutorials out of the way.
 */
using Krelo.Core;
using Krelo.Data;
using Krelo.Engine;
using Krelo.HeroRooms;
using Krelo.Menu;
using Krelo.Modes;
using Krelo.Profile;
using Krelo.Quests;
using Krelo.Ui;

namespace Krelo.Tests.Quests;

/// <summary>Tests of the tutorials in the real windows.</summary>
public class LessonTests : OnePlayerTest
{
    /// <summary>
    /// Begins as a new player. Tests that need an advanced one set this back to false before they
    /// enter the menu.
    /// </summary>
    public LessonTests()
    {
        Hub.isFirstGame = true;
    }

    /// <summary>
    /// Some tests read this just to have the manager in place before a scene loads, hence the "_ =
    /// Tutorials".
    /// </summary>
    static TutorialUiManager Tutorials => TutorialUiManager.Instance;
    static PanelController Menu => PanelController.Instance!;

    /// <summary>
    /// Loads the scene even if it is already open, which counts as another visit. The half second
    /// lets the menu settle before a test uses its windows.
    /// </summary>
    void EnterMenu()
    {
        stage.Scenes.Load(nameof(NameScene.mainMenu));
        stage.RunFor(0.5f);
    }

    /// <summary>
    /// Makes up to 60 updates per second of waiting, so 480 for the default of 8. The condition is
    /// checked before each update, so one that already holds costs no time, and once more at the
    /// end, so the last update counts too. A timeout returns false and doesn't fail by itself, so
    /// callers must assert the result.
    /// </summary>
    bool Until(Func<bool> condition, float seconds = 8)
    {
        for (int i = 0; i < seconds * 60 && !condition(); i++) stage.Update();
        return condition();
    }

    /// <summary>Waits until a step is shown and usable.</summary>
    TutorialOverlayView Shown(string key)
    {
        // The step is recognised by its localized words on any label, not by the manager's state,
        // so this proves that the player can read it.
        var words = Localize.GetLocalizedString(key);
        Assert.True(Until(() => stage.FindAll<Label>().Exists(label => label.Text == words)), $"\"{words}\" was never said");
        stage.RunFor(0.5f);
        return stage.Find<TutorialOverlayView>()!;
    }

    [Fact]
    public void Every_step_has_an_English_text()
    {
        var lessons = TutorialController.ReadAll(File.ReadAllText(Path.Combine(Folders.Content, "lessons", "lessons.txt")));
        // Comparing with an empty list makes a failure name the keys that lack a text.
        Assert.Equal([],
            lessons.Values.SelectMany(lesson => lesson.Points).Select(point => point.textBoxContentKey).Where(key => Localize.GetLocalizedString(key) == ""));
    }

    [Fact]
    public void Skip_button_never_overlaps_the_portrait()
    {
        // The overlay is shown by itself, without a menu or manager, for a place 100 wide and 60
        // high.
        new SceneObject("lesson").Add<TutorialOverlayView>().Show(new(new(600, 500, 100, 60), "Go."));
        Assert.True(stage.Find<LessonSheet>()!.Skip.Frame.X >= stage.Find<Portrait>()!.Frame.Right);
    }

    [Fact]
    public void First_tutorial_leads_into_the_first_stage_until_it_is_won()
    {
        _ = Tutorials;
        EnterMenu();
        Shown("tut_first_1").Target.Click();
        Shown("tut_first_2").Target.Click();
        Shown("tut_first_3").Target.Click();
        Assert.Null(stage.Find<LessonSheet>());            // the overlay disappears with its window
        Assert.True(Until(() => stage.Scenes.Current == nameof(NameScene.gameplayPVEMode), 20), "the stage never began");
        // The tutorial has ended with the change of scene, but it isn't complete: it returns below
        // until the first stage is won.
        Assert.False(Tutorials.isPlaying);
        EnterMenu();                                       // the stage wasn't won
        Shown("tut_first_1");
        MapLevelManager.Instance.WinStage(0, 0);
        EnterMenu();
        stage.RunFor(2);
        Assert.NotEqual("tut_first_1", Tutorials.ShownStep?.textBoxContentKey);
    }

    [Fact]
    public void Interrupted_tutorial_is_repeated_but_a_skipped_one_is_not()
    {
        _ = Tutorials;
        EnterMenu();
        Shown("tut_first_1");
        // Loading the scene again interrupts the tutorial without any answer from the player, so
        // it has to start over.
        EnterMenu();
        var overlay = Shown("tut_first_1");
        overlay.Skip.Click();
        // Neither click may count as an answer or restart anything, because the tutorial was
        // already skipped.
        overlay.Target.Click();                            // the overlay is still fading out
        overlay.Outside.Click();
        stage.RunFor(2);
        Assert.False(Tutorials.isPlaying);
        Assert.Same(stage.Find<MainMenuView>()!.NextStage, stage.Service<WidgetInput>().Focus.Widget);       // the focus is back where it was
        EnterMenu();
        stage.RunFor(2);
        Assert.False(Tutorials.isPlaying);
    }

    [Fact]
    public void Click_elsewhere_dismisses_the_tutorial_for_a_while()
    {
        _ = Tutorials;
        EnterMenu();
        Shown("tut_first_1");
        // The click goes through the real input at the position of the shop button. It has to
        // dismiss the tutorial and still open the shop, so that the player isn't asked to click
        // twice.
        stage.Service<Input>().ClickOn(stage.Find<MainMenuView>()!.Shop);
        stage.RunFor(0.5f);
        Assert.Equal(TypeWindowInMainMenu.Shop, Menu.currentWindow);
        Menu.CloseToNonePopup();
        // Five seconds after the window closes it must still be quiet. After 30 more, Shown allows
        // another 8, so the tutorial has to be back within 43 seconds.
        stage.RunFor(5);
        Assert.False(Tutorials.isPlaying);
        stage.RunFor(30);
        Shown("tut_first_1");
    }

    [Fact]
    public void Shop_tutorial_waits_for_a_page_that_shows_all_its_places()
    {
        _ = Tutorials;
        // With the first stage won, the tutorial that leads into it no longer comes first.
        MapLevelManager.Instance.WinStage(0, 0);
        EnterMenu();
        stage.RunFor(1);
        var shop = Menu.GetPanelControl<IShopWindow>(TypeWindowInMainMenu.Shop)!;
        shop.OpenPanelShopOther(TypeTabShop.Stamina);
        stage.RunFor(2);
        Assert.False(Tutorials.isPlaying);                   // this page has only one shelf
        shop.OpenPanelShopOther(TypeTabShop.Soul);
        var first = Shown("tut_shop_1");
        Assert.True(LessonPlace.Of(Tutorials.ShownStep!)!.Value.Width > 600);                   // the highlighted place includes all three items
        Assert.Equal(LessonPlace.Of(new("", "ware0+ware5")), LessonPlace.Of(new("", "ware0+ware9")));      // a shorter row is highlighted as far as it goes
        first.Outside.Click();
        Shown("tut_shop_2");
    }

    [Fact]
    public void New_player_gets_a_tutorial_before_any_offer()
    {
        // With the server time known, offers that depend on it could open. No window may be open
        // when the tutorial appears.
        UtilityGame.currentTimeServerTimeZoneZero = new(2026, 5, 1, 12, 0, 0);
        UtilityGame.haveTimeServer = true;
        _ = Tutorials;
        EnterMenu();
        Shown("tut_first_1");
        Assert.Equal(TypeWindowInMainMenu.None, Menu.currentWindow);
    }

    [Fact]
    public void No_offer_opens_between_a_closed_window_and_a_due_tutorial()
    {
        Hub.isFirstGame = false;
        stage.Service<Settings>().SetInt("newVersion" + UtilityGame.GetVersion(), 1);
        _ = Tutorials;
        EnterMenu();
        // First lets everything that is due on entering run out, so that the later change can only
        // come from closing the window.
        Assert.True(Until(() => !Tutorials.IsRunningOrDue));
        Menu.OpenPopupAndKeepParent(TypeWindowInMainMenu.Collection);
        stage.RunFor(1);
        Assert.False(Tutorials.IsRunningOrDue);
        Menu.CloseToNonePopup();
        // No update happens between closing and this check. The tutorials must claim the moment at
        // once, or an offer could open in the gap before the next update.
        Assert.True(Tutorials.IsRunningOrDue);
        Assert.True(Until(() => !Tutorials.IsRunningOrDue));
    }

    /// <summary>Opens the main menu with a hero who can learn a skill and afford an equipment upgrade.</summary>
    void EnterMenuGrown()
    {
        // Both the skill and the equipment tutorial are possible in this state, and the one about
        // skills comes first. The level is 4 and bonusLevelUp is one more, as in the other
        // preparations, which keeps the level-up popup away.
        Hub.isFirstGame = false;
        stage.Service<Settings>().SetInt("newVersion" + UtilityGame.GetVersion(), 1);
        for (int i = 0; i < 2; i++) MapLevelManager.Instance.WinStage(0, i);
        Hub.UpdateLevelPlayer(4, 0);
        Hub.currentDataPlayer!.bonusLevelUp = 5;
        ResourcesUtil.Instance.AddResource([new(TypeResources.Resources, (int)TypeResourcesValue.Gold, 5000)], save: true);
        _ = Tutorials;
        EnterMenu();
    }

    [Fact]
    public void No_second_tutorial_follows_in_the_same_visit()
    {
        EnterMenuGrown();
        foreach (var key in new[] { "tut_skill_1", "tut_skill_2", "tut_skill_3", "tut_skill_4" })
            Shown(key).Target.Click();
        // The equipment tutorial is possible as well, but has to wait. It appears only after the
        // menu is entered again.
        stage.RunFor(8);
        Assert.Null(Tutorials.playingTutorial);
        EnterMenu();                                       // the next visit
        Shown("tut_gear_1");
    }

    [Fact]
    public void Escape_goes_back_if_the_tutorial_asks_for_that()
    {
        EnterMenuGrown();
        foreach (var key in new[] { "tut_skill_1", "tut_skill_2", "tut_skill_3" }) Shown(key).Target.Click();
        Shown("tut_skill_4");
        // The last step asks the player to leave the window, so Escape has to do just that and not
        // merely act on the overlay.
        stage.Service<Input>().Tap(Key.Escape);
        stage.RunFor(0.5f);
        Assert.Equal(TypeWindowInMainMenu.None, Menu.currentWindow);
    }

    /// <summary>The player has played several stages in a row and returns to the main menu for the first time.</summary>
    [Fact]
    public void Each_visit_starts_at_most_one_tutorial()
    {
        // With eight stages won, several tutorials become due together, and they have to be spread
        // over the visits.
        for (int stageId = 0; stageId < 8; stageId++) MapLevelManager.Instance.WinStage(0, stageId);
        Hub.UpdateLevelPlayer(6, 0);
        Hub.currentDataPlayer!.bonusLevelUp = 7;
        var deeds = GameCounter.Instance.allTimeCounterData;
        deeds.sawEnemies = [.. Enumerable.Range(0, 9)];
        deeds.PassPVEBattleCount = 9;
        deeds.WinPVEBattleCount = 8;
        ResourcesUtil.Instance.AddResource([new(TypeResources.Accessory, 0, 1), new(TypeResources.Resources, 0, 100_000)], save: true);
        _ = Tutorials;
        var taught = new List<string>();
        for (int visit = 0; visit < 5; visit++)
        {
            EnterMenu();
            Assert.True(Until(() => Tutorials.ShownStep != null, 12), $"After {string.Join(", ", taught)} nothing more is taught.");
            taught.Add(Tutorials.playingTutorial!.Name);
            // Measures the time without a step, and the visit ends when it reaches 8 seconds. A
            // click sets it to 0 and the loop then adds 0.5, so 15 further rounds, or 7.5 seconds,
            // must pass quietly.
            for (float quiet = 0; quiet < 8; quiet += 0.5f)
            {
                stage.RunFor(0.5f);
                if (Tutorials.ShownStep is { } step)
                {
                    // Applies only while no window is open: a window may give a tutorial of its
                    // own, but the menu itself must stay with the one that began this visit.
                    if (Menu.currentWindow == TypeWindowInMainMenu.None) Assert.Equal(taught[^1], Tutorials.playingTutorial!.Name);
                    var overlay = stage.Find<TutorialOverlayView>()!;
                    (step.EndsAnywhere ? overlay.Outside : overlay.Target).Click();
                    quiet = 0;
                }
                else if (!PopupManager.Instance.IsAllPopupClose) PopupManager.Instance.CloseAllPopups();
                else if (Tutorials.playingTutorial == null && Menu.currentWindow != TypeWindowInMainMenu.None) Menu.CloseToNonePopup();
            }
        }
        // One name per visit, in order of precedence. This fails if a tutorial is repeated, left
        // out or given too early.
        Assert.Equal(["Tutorial Upgrade Skill", "Tutorial Upgrade Item", "Tutorial Daily Quest", "Tutorial Achievement", "Tutorial Accessory"], taught);
    }

    /// <summary>The tutorial is useless if only souls are missing, or if the equipment is as high as the hero's level allows.</summary>
    [Theory, InlineData(0, 0, true), InlineData(0, 1327, false), InlineData(6, 0, false)]
    public void Video_tutorial_requires_a_lack_of_gold(int gear, int gold, bool isTold)
    {
        // These would otherwise be due before the tutorial about videos.
        foreach (var other in new[] { "upgrade_item", "upgrade_skill", "accessory", "achievement", "daily_quest" })
            stage.Service<Settings>().SetInt("tutorial_" + other, 1);
        MapLevelManager.Instance.WinStage(0, 0);
        Hub.UpdateLevelPlayer(6, 0);
        Hub.currentDataPlayer!.bonusLevelUp = 7;
        // Takes away whatever exceeds the wanted amount, so that exactly "gold" remains. For 0
        // that is all he has.
        ResourcesUtil.Instance.SubResource(TypeResources.Resources, 0, (int)ResourcesUtil.Instance.GetResourceGold() - gold, save: true);
        // The hero is at level 6, so equipment at 6 can't go higher and gold would be of no use,
        // while at 0 it can be upgraded.
        foreach (var piece in EquipmentStat.All) piece.Level = gear;
        Hub.isNeedWatchAds = true;
        _ = Tutorials;
        EnterMenu();
        // If no tutorial is expected, Until runs for its full four seconds and returns false,
        // which then equals isTold.
        Assert.Equal(isTold, Until(() => Tutorials.ShownStep?.textBoxContentKey == "tut_film_1", 4));
    }

    [Fact]
    public void Starting_tutorial_does_not_block_the_way_to_the_next_stage()
    {
        EnterMenuGrown();
        Assert.True(Until(() => Tutorials.playingTutorial != null));
        // The tutorial has been chosen, but its first step isn't visible yet. In this interval the
        // menu has to react to clicks as usual.
        Assert.Null(Tutorials.ShownStep);
        stage.Find<MainMenuView>()!.NextStage.Click();
        stage.RunFor(1);
        Assert.Equal(TypeWindowInMainMenu.MapRequest, Menu.currentWindow);
    }

    [Fact]
    public void Escape_in_a_window_does_not_skip_the_tutorial_behind_it()
    {
        EnterMenuGrown();
        Assert.True(Until(() => Tutorials.playingTutorial != null));
        stage.Find<MainMenuView>()!.NextStage.Click();
        stage.RunFor(1);
        // Starting a stage may lead through more than one window, so Escape is pressed until none
        // is left. Each press may close a window but must not reach the tutorial waiting behind.
        while (Menu.currentWindow != TypeWindowInMainMenu.None)
        {
            stage.Service<Input>().Tap(Key.Escape);
            stage.RunFor(1);
        }
        Shown("tut_skill_1");
    }

    [Fact]
    public void Dismissed_upgrade_tutorial_is_shown_again_later()
    {
        EnterMenuGrown();
        Shown("tut_skill_1");
        stage.Service<Input>().ClickOn(stage.Find<MainMenuView>()!.Shop);
        stage.RunFor(0.5f);
        Menu.CloseToNonePopup();
        // Longer than the pause after a dismissal, during which the tutorial stays away.
        stage.RunFor(35);
        Shown("tut_skill_1");
    }

    /// <summary>Opens the hero creation of a new player.</summary>
    Input OpenHeroCreation()
    {
        // Without any created hero the player counts as new, and the tutorials about creating one
        // can start.
        Hub.dataPlayerCreated.listPlayerCreated.Clear();
        _ = Tutorials;
        stage.Scenes.Load(nameof(NameScene.SelectCharacter));
        return stage.Service<Input>();
    }

    /// <summary>With the keyboard the first hero is chosen, wherever the mouse pointer is.</summary>
    [Theory, InlineData(false, 2), InlineData(true, 0)]
    public void First_hero_can_be_chosen_by_mouse_or_keyboard(bool isByKey, int place)
    {
        var input = OpenHeroCreation();
        Shown("tut_hero_1");
        var chooser = stage.Find<ControlUICreateCharacter>()!;
        var face = LessonPlace.Find("face2")!;
        // Begins at a face that neither case expects, so both results, 2 and 0, show a real
        // change.
        chooser.playerDataIndex.Index = 3;
        // The pointer rests on the third face in both cases. A click chooses it, but Enter must
        // choose the first hero and ignore the pointer.
        input.MovePointer(face.Object.ToWorld(face.Area.Centre));
        stage.Update();
        if (isByKey) input.Tap(Key.Enter);
        else input.ClickOn(face);
        stage.RunFor(0.5f);
        Assert.Equal(place, chooser.playerDataIndex.Index);
    }

    [Fact]
    public void Tutorial_is_hidden_while_the_player_enters_a_name()
    {
        var input = OpenHeroCreation();
        input.Click(Shown("tut_hero_1").TapPosition);
        Shown("tut_hero_2");
        var line = stage.Find<TextInput>()!;
        input.ClickOn(line);
        // Longer than a step usually takes to appear, so its absence shows that the focused text
        // field holds it back.
        stage.RunFor(8);
        Assert.Null(Tutorials.ShownStep);
        input.Type("Moss");
        stage.RunFor(1);
        Assert.Equal("Moss", line.Text);
        // A click on an empty spot leaves the text field. The tutorial goes on to its next step,
        // and the name that was typed must survive.
        input.Click(new(640, 60));
        Shown("tut_hero_3");
        Assert.Equal("Moss", line.Text);
    }

    [Fact]
    public void Focus_is_visible_in_each_place_that_Tab_leads_to()
    {
        var input = OpenHeroCreation();
        var skip = Shown("tut_hero_1").Skip;
        var focus = stage.Service<WidgetInput>().Focus;
        var face = LessonPlace.Find("face0")!;
        for (int i = 0; i < 4; i++)
        {
            input.Tap(Key.Tab);
            var on = focus.Widget!;
            // Accepts the skip button, or a widget whose centre lies on the first face. The limit
            // on the width rules out a larger widget that merely has its centre there and whose
            // focus would show elsewhere.
            Assert.True(on == skip || on.Width <= face.Width && face.IsAt(on.Object.ToWorld(on.Area.Centre)), $"{on.Object.Name} has the focus");
        }
    }

    /// <summary>Names and faces of the other heroes, and what the window says about the stage.</summary>
    [Theory, InlineData("tut_hero_1"), InlineData("tut_survive_1")]
    public void Hand_covers_no_text(string key)
    {
        if (key == "tut_hero_1") OpenHeroCreation();
        else EnterMenuLater(TypeWindowInMainMenu.Mode);
        var overlay = Shown(key);
        var hand = stage.Find<LessonHand>()!;
        // Checks the parts that the hand covers, one by one, against the area of the text itself
        // rather than the whole label. Empty and hidden labels can't be covered and are left out.
        Assert.DoesNotContain(stage.FindAll<Label>(), text => text.Text != "" && text.Object.IsShownInScene
            && hand.From.Covered(overlay.TapPosition).Any(part => part.Overlaps(TutorialOverlayView.PlaceOf(text, text.TextArea))));
    }

    [Fact]
    public void Random_name_can_be_drawn_again_during_the_tutorial()
    {
        var input = OpenHeroCreation();
        input.Click(Shown("tut_hero_1").TapPosition);
        input.Click(Shown("tut_hero_2").TapPosition);
        Shown("tut_hero_3");
        var line = stage.Find<TextInput>()!;
        // Collects the different names. A draw may repeat a name by chance, so one change in six
        // draws is enough.
        var names = new HashSet<string> { line.Text };
        for (int i = 0; i < 6; i++)
        {
            input.ClickOn(LessonPlace.Find("any")!);
            stage.RunFor(0.3f);
            names.Add(line.Text);
        }
        Assert.True(names.Count > 1, "he has to take the first one");
    }

    [Fact]
    public void Name_can_be_entered_without_a_mouse()
    {
        var input = OpenHeroCreation();
        Shown("tut_hero_1");
        input.Tap(Key.Enter);
        Shown("tut_hero_2");
        foreach (var letter in "Moss")
        {
            // Checked before each letter, because the focus could be lost after any of them, for
            // example when a step appears.
            Assert.True(stage.Service<WidgetInput>().Focus.AcceptsTyping);              // without this the platform sends no text input
            input.Type(letter.ToString());
            stage.RunFor(0.1f);
        }
        Assert.Equal("Moss", stage.Find<TextInput>()!.Text);
        input.Tap(Key.Enter);
        // The list was cleared at the start, so a count of 1 means that this hero was really
        // created.
        Assert.True(Until(() => Hub.dataPlayerCreated.listPlayerCreated.Count == 1), "he didn't set out");
    }

    [Fact]
    public void Ring_is_not_faded_out_by_the_previous_step()
    {
        var lesson = new SceneObject("lesson").Add<TutorialOverlayView>();
        var look = new LessonLook(new(600, 640, 60, 70), "") { IsFight = true };
        lesson.Show(look);
        stage.RunFor(1.5f);
        // Starts a gradual fade, and the next step is shown 0.3 seconds into it. The old fade must
        // not go on working on the ring of the new step.
        lesson.Hide(atOnce: false);
        stage.RunFor(0.3f);
        lesson.Show(look with { IsOnScreenButton = true });
        // Long enough for the earlier fade to have ended if it were still running. The ring must
        // be fully opaque after that.
        stage.RunFor(3);
        Assert.Equal(1, stage.Find<Spotlight>()!.Alpha);
    }

    /// <summary>The place that a step refers to must exist in its window.</summary>
    [Theory]
    [InlineData(TypeWindowInMainMenu.None, "Tutorial Daily Quest", 0), InlineData(TypeWindowInMainMenu.None, "Tutorial Upgrade Item", 0),
        InlineData(TypeWindowInMainMenu.None, "Tutorial Upgrade Skill", 0)]
    [InlineData(TypeWindowInMainMenu.None, "Tutorial Click Ads", 0), InlineData(TypeWindowInMainMenu.None, "Tutorial Accessory", 0),
        InlineData(TypeWindowInMainMenu.None, "Tutorial Collection", 0)]
    [InlineData(TypeWindowInMainMenu.DailyQuestAchievement, "Tutorial Daily Quest", 1),
        InlineData(TypeWindowInMainMenu.DailyQuestAchievement, "Tutorial Achievement", 1)]
    [InlineData(TypeWindowInMainMenu.Update, "Tutorial Upgrade Item", 1), InlineData(TypeWindowInMainMenu.Skill, "Tutorial Upgrade Skill", 1)]
    [InlineData(TypeWindowInMainMenu.Shop, "Tutorial Shop", 0), InlineData(TypeWindowInMainMenu.Shop, "Tutorial Shop", 1)]
    [InlineData(TypeWindowInMainMenu.Accessories, "Tutorial Accessory Inventory", 0),
        InlineData(TypeWindowInMainMenu.Accessories, "Tutorial Accessory Inventory", 1)]
    [InlineData(TypeWindowInMainMenu.Accessories, "Tutorial Accessory Equip", 0), InlineData(TypeWindowInMainMenu.SkipBattlePVE, "Tutorial Skip Battle", 1)]
    public void Place_of_each_step_is_visible_in_its_window(TypeWindowInMainMenu window, string lesson, int step)
    {
        Hub.isFirstGame = false;
        // The tutorials themselves stay off, so that no overlay changes what is visible. Only the
        // places named in their steps are looked up.
        Tutorials.isTurnOffTutorial = true;
        stage.Service<Settings>().SetInt("newVersion" + UtilityGame.GetVersion(), 1);      // hide the news of this version
        // Wins 15 stages on each of two maps, so that the windows and buttons named in the cases
        // are unlocked.
        for (int stageId = 0; stageId < 15; stageId++)
            for (int map = 0; map < 2; map++) MapLevelManager.Instance.WinStage(map, stageId);
        // Gives every quest progress, so that there is something to claim. KillMonster is counted
        // with 2 as its last argument, the other types with 0.
        foreach (var row in ObjectDataManager.Instance.questData.listQuest)
            QuestManager.Instance.AddValueToQuest(row.type, 100, row.type == QuestType.KillMonster ? 2 : 0);
        ResourcesUtil.Instance.AddResource([new(TypeResources.Accessory, 0, 1), new(TypeResources.Resources, 0, 100_000)], save: true);
        EnterMenu();
        if (window != TypeWindowInMainMenu.None) Menu.OpenPopupAndKeepParent(window);
        stage.RunFor(0.5f);
        // Quests and achievements share one window, which has to be switched over before the place
        // of the achievement can be found.
        if (lesson == "Tutorial Achievement") Menu.GetPanelControl<PanelQuestAchievement>(window)!.OpenAchievement();
        stage.RunFor(0.5f);
        // Steps count from 0, so a case with 1 refers to the second step, which usually lies
        // inside the opened window.
        var point = TutorialController.ReadAll(File.ReadAllText(Path.Combine(Folders.Content, "lessons", "lessons.txt")))[lesson].Points[step];
        Assert.True(LessonPlace.Of(point) != null, $"\"{point.Target}\" can't be seen");
    }

    /// <summary>Opens a window for a player who has won the first land.</summary>
    void EnterMenuLater(TypeWindowInMainMenu window)
    {
        Hub.isFirstGame = false;
        stage.Service<Settings>().SetInt("newVersion" + UtilityGame.GetVersion(), 1);
        // These five belong to earlier progress and would be given before the later one that a
        // test waits for.
        foreach (var other in new[] { "upgrade_item", "upgrade_skill", "accessory", "achievement", "daily_quest" })
            stage.Service<Settings>().SetInt("tutorial_" + other, 1);
        for (int stageId = 0; stageId < 15; stageId++) MapLevelManager.Instance.WinStage(0, stageId);
        Hub.UpdateLevelPlayer(12, 0);
        Hub.currentDataPlayer!.bonusLevelUp = 13;           // suppresses the level-up popup
        var deeds = GameCounter.Instance.allTimeCounterData;
        foreach (var row in ObjectDataManager.Instance.generalGameData.listDataUnlock)
            stage.Service<Settings>().SetInt(UnlockButtonControl.KeyLocalSave + row.id, UtilityGame.TRUE);     // nothing newly unlocked
        deeds.sawEnemies = [.. Enumerable.Range(0, 9)];
        // The counters are set to agree with the 15 stages won above, with one battle lost.
        deeds.PassPVEBattleCount = 16;
        deeds.WinPVEBattleCount = 15;
        _ = Tutorials;
        EnterMenu();
        if (window != TypeWindowInMainMenu.None) Menu.OpenPopupAndKeepParent(window);
    }

    /// <summary>Tutorials about features that are unlocked later start with their window, and are given once.</summary>
    [Theory]
    [InlineData(TypeWindowInMainMenu.None, "tut_album_1"), InlineData(TypeWindowInMainMenu.Mode, "tut_survive_1"),
        InlineData(TypeWindowInMainMenu.Survival, "tut_dumpling_1")]
    public void Tutorials_of_later_features_start_with_their_window_and_only_once(TypeWindowInMainMenu window, string key)
    {
        EnterMenuLater(window);
        var overlay = Shown(key);
        (Tutorials.ShownStep!.EndsAnywhere ? overlay.Outside : overlay.Target).Click();
        // A second is enough for the tutorial to move on and store its completion as 1 under its
        // own key.
        stage.RunFor(1);
        Assert.NotEqual(key, Tutorials.ShownStep?.textBoxContentKey);
        Assert.Equal(1,
            stage.Service<Settings>().GetInt(key switch { "tut_album_1" => "tutorial_collection", "tut_survive_1" => "tutorial_play_survival",
                _ => "tutorial_power_up" }));
    }

    [Theory]
    [InlineData(0, null), InlineData(1, "tut_wear_1")]
    public void Wearing_a_charm_is_explained_before_the_inventory(int charms, string? told)
    {
        Hub.isFirstGame = false;
        stage.Service<Settings>().SetInt("newVersion" + UtilityGame.GetVersion(), 1);
        foreach (var other in new[] { "upgrade_item", "upgrade_skill", "accessory", "achievement", "daily_quest" })
            stage.Service<Settings>().SetInt("tutorial_" + other, 1);
        for (int stageId = 0; stageId < 7; stageId++) MapLevelManager.Instance.WinStage(0, stageId);
        Hub.UpdateLevelPlayer(6, 0);
        // Repeat adds nothing for 0 charms. The materials are given in both cases, so the
        // inventory has content even without a charm, and still no tutorial may start.
        ResourcesUtil.Instance.AddResource([new(TypeResources.Materials, 1, 4), .. Enumerable.Repeat(new Item(TypeResources.Accessory, 0, 1), charms)],
            save: true);
        _ = Tutorials;
        EnterMenu();
        Menu.OpenPopupAndKeepParent(TypeWindowInMainMenu.Accessories);
        stage.RunFor(3);
        // With a charm, the step about wearing it must come first. Null means that after three
        // seconds no step is shown at all.
        Assert.Equal(told, Tutorials.ShownStep?.textBoxContentKey);
    }
}
