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
    public LessonTests()
    {
        Hub.isFirstGame = true;
    }

    static TutorialUiManager Teacher => TutorialUiManager.Instance;
    static PanelController Menu => PanelController.Instance!;

    void EnterMenu()
    {
        stage.Scenes.Load(nameof(NameScene.mainMenu));
        stage.Pass(0.5f);
    }

    bool Until(Func<bool> isSo, float seconds = 8)
    {
        for (int i = 0; i < seconds * 60 && !isSo(); i++) stage.Update();
        return isSo();
    }

    /// <summary>Waits until a step is shown and usable.</summary>
    TutorialOverlayView Shown(string key)
    {
        var words = Localize.GetLocalizedString(key);
        Assert.True(Until(() => stage.FindAll<Label>().Exists(label => label.Text == words)), $"\"{words}\" was never said");
        stage.Pass(0.5f);
        return stage.Find<TutorialOverlayView>()!;
    }

    [Fact]
    public void Every_step_says_something_in_English()
    {
        var lessons = TutorialController.ReadAll(File.ReadAllText(Path.Combine(Folders.Content, "lessons", "lessons.txt")));
        Assert.Equal([],
            lessons.Values.SelectMany(lesson => lesson.Points).Select(point => point.textBoxContentKey).Where(key => Localize.GetLocalizedString(key) == ""));
    }

    [Fact]
    public void After_a_short_line_too_the_way_out_stands_beside_the_speaker()
    {
        new SceneObject("lesson").Add<TutorialOverlayView>().Show(new(new(600, 500, 100, 60), "Go."));
        Assert.True(stage.Find<LessonSheet>()!.Skip.Frame.X >= stage.Find<Portrait>()!.Frame.Right);
    }

    [Fact]
    public void The_first_lesson_leads_into_the_first_stage()
    {
        _ = Teacher;
        EnterMenu();
        Shown("tut_first_1").Target.Click();
        Shown("tut_first_2").Target.Click();
        Shown("tut_first_3").Target.Click();
        Assert.True(Until(() => stage.Scenes.Current == nameof(NameScene.gameplayPVEMode), 20), "the stage never began");
        Assert.False(Teacher.isPlaying);
        EnterMenu();                                       // the stage wasn't won
        Shown("tut_first_1");
        MapLevelManager.Instance.DoneLevelStateGame(TypeLevelMap.Normal, 0, 0, 3, 60, 60, 0, 0);
        EnterMenu();
        stage.Pass(2);
        Assert.NotEqual("tut_first_1", Teacher.Shown?.textBoxContentKey);
    }

    [Fact]
    public void A_lesson_that_is_left_comes_again_and_one_that_is_skipped_does_not()
    {
        _ = Teacher;
        EnterMenu();
        Shown("tut_first_1");
        EnterMenu();
        var overlay = Shown("tut_first_1");
        overlay.Skip.Click();
        overlay.Target.Click();                            // the overlay is still fading out
        overlay.Outside.Click();
        stage.Pass(2);
        Assert.False(Teacher.isPlaying);
        Assert.Same(stage.Find<MainMenuView>()!.Onward, stage.Service<Hands>().Focus.On);       // the focus is back where it was
        EnterMenu();
        stage.Pass(2);
        Assert.False(Teacher.isPlaying);
    }

    [Fact]
    public void Who_wants_to_do_something_else_does_it_and_is_left_alone_for_a_while()
    {
        _ = Teacher;
        EnterMenu();
        Shown("tut_first_1");
        stage.Service<Input>().ClickOn(stage.Find<MainMenuView>()!.Shop);
        stage.Pass(0.5f);
        Assert.Equal(TypeWindowInMainMenu.Shop, Menu.currentWindow);
        Menu.CloseToNonePopup();
        stage.Pass(5);
        Assert.False(Teacher.isPlaying);
        stage.Pass(30);
        Shown("tut_first_1");
    }

    [Fact]
    public void The_shop_is_explained_where_all_that_is_spoken_of_can_be_seen()
    {
        _ = Teacher;
        MapLevelManager.Instance.DoneLevelStateGame(TypeLevelMap.Normal, 0, 0, 3, 60, 60, 0, 0);
        EnterMenu();
        stage.Pass(1);
        var shop = Menu.GetPanelControl<IShopDoor>(TypeWindowInMainMenu.Shop)!;
        shop.OpenPanelShopOther(TypeTabShop.Stamina);
        stage.Pass(2);
        Assert.False(Teacher.isPlaying);                   // this page has only one shelf
        shop.OpenPanelShopOther(TypeTabShop.Soul);
        var first = Shown("tut_shop_1");
        Assert.True(LessonPlace.Of(Teacher.Shown!)!.Value.Width > 600);                   // the highlighted place includes all three items
        Assert.Equal(LessonPlace.Of(new("", "ware0+ware5")), LessonPlace.Of(new("", "ware0+ware9")));      // a shorter row is highlighted as far as it goes
        first.Outside.Click();
        Shown("tut_shop_2");
    }

    [Fact]
    public void Who_is_new_meets_a_lesson_before_any_offer()
    {
        (UtilityGame.currentTimeServerTimeZoneZero, UtilityGame.haveTimeServer) = (new(2026, 5, 1, 12, 0, 0), true);
        _ = Teacher;
        EnterMenu();
        Shown("tut_first_1");
        Assert.Equal(TypeWindowInMainMenu.None, Menu.currentWindow);
    }

    [Fact]
    public void No_offer_slips_in_between_a_closed_window_and_a_lesson_of_the_street()
    {
        Hub.isFirstGame = false;
        stage.Service<Settings>().SetInt("newVersion" + UtilityGame.GetVersion(), 1);
        _ = Teacher;
        EnterMenu();
        Assert.True(Until(() => !Teacher.IsWanted));
        Menu.OpenPopupAndKeepParent(TypeWindowInMainMenu.Collection);
        stage.Pass(1);
        Assert.False(Teacher.IsWanted);
        Menu.CloseToNonePopup();
        Assert.True(Teacher.IsWanted);
        Assert.True(Until(() => !Teacher.IsWanted));
    }

    /// <summary>Opens the main menu with a hero who can learn a skill and afford an equipment upgrade.</summary>
    void EnterMenuGrown()
    {
        Hub.isFirstGame = false;
        stage.Service<Settings>().SetInt("newVersion" + UtilityGame.GetVersion(), 1);
        for (int i = 0; i < 2; i++) MapLevelManager.Instance.DoneLevelStateGame(TypeLevelMap.Normal, 0, i, 3, 60, 60, 0, 0);
        Hub.UpdateLevelPlayer(4, 0);
        Hub.currentDataPlayer!.bonusLevelUp = 5;
        ResourcesUtil.Instance.AddResource([new(TypeResources.Resources, (int)TypeResourcesValue.Gold, 5000)], true);
        _ = Teacher;
        EnterMenu();
    }

    [Fact]
    public void Whoever_was_sent_off_to_show_his_new_trick_may_go()
    {
        EnterMenuGrown();
        foreach (var key in new[] { "tut_skill_1", "tut_skill_2", "tut_skill_3", "tut_skill_4" }) Shown(key).Target.Click();
        stage.Pass(8);
        Assert.Null(Teacher.playingTutorial);
        EnterMenu();                                       // the next visit
        Shown("tut_gear_1");
    }

    /// <summary>The player has played several stages in a row and returns to the main menu for the first time.</summary>
    [Fact]
    public void A_visit_brings_one_lesson_however_many_are_due()
    {
        for (int stageId = 0; stageId < 8; stageId++) MapLevelManager.Instance.DoneLevelStateGame(TypeLevelMap.Normal, 0, stageId, 3, 60, 60, 0, 0);
        Hub.UpdateLevelPlayer(6, 0);
        Hub.currentDataPlayer!.bonusLevelUp = 7;
        var deeds = GameCounter.Instance.allTimeCounterData;
        (deeds.sawEnemies, deeds.PassPVEBattleCount, deeds.WinPVEBattleCount) = ([.. Enumerable.Range(0, 9)], 9, 8);
        ResourcesUtil.Instance.AddResource([new(TypeResources.Accessory, 0, 1), new(TypeResources.Resources, 0, 100_000)], true);
        _ = Teacher;
        var taught = new List<string>();
        for (int visit = 0; visit < 5; visit++)
        {
            EnterMenu();
            Assert.True(Until(() => Teacher.Shown != null, 12), $"After {string.Join(", ", taught)} nothing more is taught.");
            taught.Add(Teacher.playingTutorial!.Name);
            for (float quiet = 0; quiet < 8; quiet += 0.5f)
            {
                stage.Pass(0.5f);
                if (Teacher.Shown is { } step)
                {
                    if (Menu.currentWindow == TypeWindowInMainMenu.None) Assert.Equal(taught[^1], Teacher.playingTutorial!.Name);
                    var overlay = stage.Find<TutorialOverlayView>()!;
                    (step.EndsAnywhere ? overlay.Outside : overlay.Target).Click();
                    quiet = 0;
                }
                else if (!PopupManager.Instance.IsAllPopupClose) PopupManager.Instance.CloseAllPopups();
                else if (Teacher.playingTutorial == null && Menu.currentWindow != TypeWindowInMainMenu.None) Menu.CloseToNonePopup();
            }
        }
        Assert.Equal(["Tutorial Upgrade Skill", "Tutorial Upgrade Item", "Tutorial Daily Quest", "Tutorial Achievement", "Tutorial Accessory"], taught);
    }

    /// <summary>The tutorial is useless if only cinnabar is missing, or if the equipment is as high as the hero's level allows.</summary>
    [Theory, InlineData(0, 0, true), InlineData(0, 1327, false), InlineData(6, 0, false)]
    public void Only_who_is_short_of_gold_is_told_of_films(int gear, int gold, bool isTold)
    {
        foreach (var other in new[] { "upgrade_item", "upgrade_skill", "accessory", "achievement", "daily_quest" })
            stage.Service<Settings>().SetInt("tutorial_" + other, 1);
        MapLevelManager.Instance.DoneLevelStateGame(TypeLevelMap.Normal, 0, 0, 3, 60, 60, 0, 0);
        Hub.UpdateLevelPlayer(6, 0);
        Hub.currentDataPlayer!.bonusLevelUp = 7;
        ResourcesUtil.Instance.SubResource(TypeResources.Resources, 0, (int)ResourcesUtil.Instance.GetResourceGold() - gold, true);
        foreach (var piece in EquipmentStat.All) piece.Level = gear;
        Hub.isNeedWatchAds = true;
        _ = Teacher;
        EnterMenu();
        Assert.Equal(isTold, Until(() => Teacher.Shown?.textBoxContentKey == "tut_film_1", 4));
    }

    [Fact]
    public void Whoever_goes_to_fight_as_a_lesson_begins_gets_there()
    {
        EnterMenuGrown();
        Assert.True(Until(() => Teacher.playingTutorial != null));
        Assert.Null(Teacher.Shown);
        stage.Find<MainMenuView>()!.Onward.Click();
        stage.Pass(1);
        Assert.Equal(TypeWindowInMainMenu.MapRequest, Menu.currentWindow);
    }

    [Fact]
    public void Whoever_looks_at_something_else_first_still_learns_his_new_trick()
    {
        EnterMenuGrown();
        Shown("tut_skill_1");
        stage.Service<Input>().ClickOn(stage.Find<MainMenuView>()!.Shop);
        stage.Pass(0.5f);
        Menu.CloseToNonePopup();
        stage.Pass(35);
        Shown("tut_skill_1");
    }

    /// <summary>Opens the hero creation of a new player.</summary>
    Input BeginAnew()
    {
        Hub.dataPlayerCreated.listPlayerCreated.Clear();
        _ = Teacher;
        stage.Scenes.Load(nameof(NameScene.SelectCharacter));
        return stage.Service<Input>();
    }

    /// <summary>With the keyboard the first hero is chosen, wherever the mouse pointer is.</summary>
    [Theory, InlineData(false, 2), InlineData(true, 0)]
    public void A_first_hero_is_chosen_by_mouse_or_by_key(bool isByKey, int place)
    {
        var input = BeginAnew();
        Shown("tut_hero_1");
        var (chooser, face) = (stage.Find<ControlUICreateCharacter>()!, LessonPlace.Find("face2")!);
        chooser.playerDataIndex.Index = 3;
        input.MovePointer(face.Object.ToWorld(face.Area.Centre));
        stage.Update();
        if (isByKey) input.Tap(Key.Enter);
        else input.ClickOn(face);
        stage.Pass(0.5f);
        Assert.Equal(place, chooser.playerDataIndex.Index);
    }

    [Fact]
    public void Who_is_asked_for_a_name_may_write_one_in_peace()
    {
        var input = BeginAnew();
        input.Click(Shown("tut_hero_1").Finger);
        Shown("tut_hero_2");
        var line = stage.Find<TextInput>()!;
        input.ClickOn(line);
        stage.Pass(8);
        Assert.Null(Teacher.Shown);
        input.Type("Moss");
        stage.Pass(1);
        Assert.Equal("Moss", line.Text);
        input.Click(new(640, 60));
        Shown("tut_hero_3");
        Assert.Equal("Moss", line.Text);
    }

    [Fact]
    public void Whose_name_came_from_the_dice_may_throw_them_again()
    {
        var input = BeginAnew();
        input.Click(Shown("tut_hero_1").Finger);
        input.Click(Shown("tut_hero_2").Finger);
        Shown("tut_hero_3");
        var line = stage.Find<TextInput>()!;
        var names = new HashSet<string> { line.Text };
        for (int i = 0; i < 6; i++)
        {
            input.ClickOn(LessonPlace.Find("any")!);
            stage.Pass(0.3f);
            names.Add(line.Text);
        }
        Assert.True(names.Count > 1, "he has to take the first one");
    }

    [Fact]
    public void Who_is_asked_for_a_name_can_write_one_without_a_mouse()
    {
        var input = BeginAnew();
        Shown("tut_hero_1");
        input.Tap(Key.Enter);
        Shown("tut_hero_2");
        foreach (var letter in "Moss")
        {
            Assert.True(stage.Service<Hands>().Focus.AwaitsText);              // without this the platform sends no text input
            input.Type(letter.ToString());
            stage.Pass(0.1f);
        }
        Assert.Equal("Moss", stage.Find<TextInput>()!.Text);
        input.Tap(Key.Enter);
        Assert.True(Until(() => Hub.dataPlayerCreated.listPlayerCreated.Count == 1), "he didn't set out");
    }

    [Fact]
    public void The_ring_round_a_key_stays_however_quickly_the_step_before_was_done()
    {
        var lesson = new SceneObject("lesson").Add<TutorialOverlayView>();
        var look = new LessonLook(new(600, 640, 60, 70), "") { IsFight = true };
        lesson.Show(look);
        stage.Pass(1.5f);
        lesson.Hide(false);
        stage.Pass(0.3f);
        lesson.Show(look with { IsOnHand = true });
        stage.Pass(3);
        Assert.Equal(1, stage.Find<LightHole>()!.Alpha);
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
    public void The_place_of_a_step_can_be_seen(TypeWindowInMainMenu window, string lesson, int step)
    {
        (Hub.isFirstGame, Teacher.isTurnOffTutorial) = (false, true);
        stage.Service<Settings>().SetInt("newVersion" + UtilityGame.GetVersion(), 1);      // hide the news of this version
        for (int stageId = 0; stageId < 15; stageId++)
            for (int map = 0; map < 2; map++) MapLevelManager.Instance.DoneLevelStateGame(TypeLevelMap.Normal, map, stageId, 3, 60, 60, 0, 0);
        foreach (var row in ObjectDataManager.Instance.questData.listQuest)
            QuestManager.Instance.AddValueToQuest(row.type, 100, row.type == QuestType.KillMonster ? 2 : 0);
        ResourcesUtil.Instance.AddResource([new(TypeResources.Accessory, 0, 1), new(TypeResources.Resources, 0, 100_000)], true);
        EnterMenu();
        if (window != TypeWindowInMainMenu.None) Menu.OpenPopupAndKeepParent(window);
        stage.Pass(0.5f);
        if (lesson == "Tutorial Achievement") Menu.GetPanelControl<PanelQuestAchievement>(window)!.OpenAchievement();
        stage.Pass(0.5f);
        var point = TutorialController.ReadAll(File.ReadAllText(Path.Combine(Folders.Content, "lessons", "lessons.txt")))[lesson].Points[step];
        Assert.True(LessonPlace.Of(point) != null, $"\"{point.Target}\" can't be seen");
    }

    /// <summary>Tutorials about features that are unlocked later start with their window, and are given once.</summary>
    [Theory]
    [InlineData(TypeWindowInMainMenu.None, "tut_album_1"), InlineData(TypeWindowInMainMenu.Mode, "tut_survive_1"),
        InlineData(TypeWindowInMainMenu.Survival, "tut_dumpling_1")]
    public void Later_lessons_come_when_they_are_needed(TypeWindowInMainMenu window, string key)
    {
        Hub.isFirstGame = false;
        stage.Service<Settings>().SetInt("newVersion" + UtilityGame.GetVersion(), 1);
        foreach (var other in new[] { "upgrade_item", "upgrade_skill", "accessory", "achievement", "daily_quest" })
            stage.Service<Settings>().SetInt("tutorial_" + other, 1);
        for (int stageId = 0; stageId < 15; stageId++) MapLevelManager.Instance.DoneLevelStateGame(TypeLevelMap.Normal, 0, stageId, 3, 60, 60, 0, 0);
        Hub.UpdateLevelPlayer(12, 0);
        Hub.currentDataPlayer!.bonusLevelUp = 13;           // suppresses the level-up popup
        var deeds = GameCounter.Instance.allTimeCounterData;
        foreach (var row in ObjectDataManager.Instance.generalGameData.listDataUnlock)
            stage.Service<Settings>().SetInt(UnlockButtonControl.KeyLocalSave + row.id, UtilityGame.TRUE);     // nothing newly unlocked
        (deeds.sawEnemies, deeds.PassPVEBattleCount, deeds.WinPVEBattleCount) = ([.. Enumerable.Range(0, 9)], 16, 15);
        _ = Teacher;
        EnterMenu();
        if (window != TypeWindowInMainMenu.None) Menu.OpenPopupAndKeepParent(window);
        var overlay = Shown(key);
        (Teacher.Shown!.EndsAnywhere ? overlay.Outside : overlay.Target).Click();
        stage.Pass(1);
        Assert.NotEqual(key, Teacher.Shown?.textBoxContentKey);
        Assert.Equal(1,
            stage.Service<Settings>().GetInt(key switch { "tut_album_1" => "tutorial_collection", "tut_survive_1" => "tutorial_play_survival",
                _ => "tutorial_power_up" }));
    }

    [Theory]
    [InlineData(0, null), InlineData(1, "tut_wear_1")]
    public void A_charm_is_put_on_before_its_bag_is_explained(int charms, string? told)
    {
        Hub.isFirstGame = false;
        stage.Service<Settings>().SetInt("newVersion" + UtilityGame.GetVersion(), 1);
        foreach (var other in new[] { "upgrade_item", "upgrade_skill", "accessory", "achievement", "daily_quest" })
            stage.Service<Settings>().SetInt("tutorial_" + other, 1);
        for (int stageId = 0; stageId < 7; stageId++) MapLevelManager.Instance.DoneLevelStateGame(TypeLevelMap.Normal, 0, stageId, 3, 60, 60, 0, 0);
        Hub.UpdateLevelPlayer(6, 0);
        ResourcesUtil.Instance.AddResource([new(TypeResources.Materials, 1, 4), .. Enumerable.Repeat(new Item(TypeResources.Accessory, 0, 1), charms)], true);
        _ = Teacher;
        EnterMenu();
        Menu.OpenPopupAndKeepParent(TypeWindowInMainMenu.Accessories);
        stage.Pass(3);
        Assert.Equal(told, Teacher.Shown?.textBoxContentKey);
    }
}
