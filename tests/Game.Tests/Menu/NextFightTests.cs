/*
 * Checks which fight NextFight suggests to a hero, and how the main menu, the map and the stage
 * window present that suggestion and the advice beside it. A menu test first shapes the shared
 * singletons (hero record, won stages, gold), then loads the main menu scene and advances the
 * stage so that windows can open. Input goes through view clicks or key taps, and results are read
 * from PanelController, the views and the keyboard focus. The last three tests ask NextFight
 * directly and load no scene. Map and stage indexes count from zero, so map 0 with stage 4 is the
 * stage called 1-5.
 */
using Krelo.Core;
using Krelo.Data;
using Krelo.Engine;
using Krelo.MatchUi;
using Krelo.Menu;
using Krelo.Modes;
using Krelo.Profile;
using Krelo.Ui;

namespace Krelo.Tests.Menu;

/// <summary>The fight that the main menu suggests, and the advice in the window before it.</summary>
public sealed class NextFightTests : OnePlayerTest
{
    /// <summary>The first skill, learned.</summary>
    static readonly SkillDataPlayer firstSkill = new(indexSkill: 1, level: 1, indexSelect: 0, isEquip: true, isSelect: false);

    static MapLevelManager Maps => MapLevelManager.Instance;

    /// <summary>
    /// Wins stages in campaign order from the very first one, so the count is also the running
    /// number of the next open stage. With 15 stages to a map, 50 wins end at i = 49, which is map
    /// 3 (49 / 15), stage 4 (49 % 15), and the next one is map 3, stage 5. A later call starts
    /// again from the first stage, which lets a test raise the stars of a stage that is already
    /// won.
    /// </summary>
    static void Win(TypeLevelMap level, int stages, int stars = 3)
    {
        for (int i = 0; i < stages; i++) Maps.WinStage(i / 15, i % 15, stars, level);
    }

    /// <summary>
    /// The map process is set again before each question, because tests win more stages between two
    /// calls. Power is a parameter, so a test can ask on behalf of a hero of any strength without
    /// building one.
    /// </summary>
    static NextFight For(float power)
    {
        Maps.SetMapProcess();
        return NextFight.For(power);
    }

    /// <summary>
    /// Tuples compare by value, so one Assert.Equal covers difficulty, map and stage, and a failure
    /// prints the three together.
    /// </summary>
    static (TypeLevelMap, int, int) PlaceOf(NextFight fight) => (fight.Level, fight.Map, fight.StageId);

    /// <summary>
    /// The expected place is computed from the hero's real battle power before the click, and the
    /// window that opens must hold the same difficulty, map and stage. This ties the button to
    /// NextFight without fixing a particular stage in the test.
    /// </summary>
    [Fact]
    public void Fight_button_opens_the_stage_that_it_names()
    {
        Krelo.Quests.TutorialUiManager.Instance.isTurnOffTutorial = true;
        GameManager.Instance.currentDataPlayer!.Level = 40;
        Win(TypeLevelMap.Normal, 4);
        stage.Scenes.Load(nameof(NameScene.mainMenu));
        for (int i = 0; i < 60; i++) stage.Update();
        var named = PlaceOf(For(GameManager.Instance.GetBattlePoint()));
        stage.Find<MainMenuView>()!.NextStage.Click();
        for (int i = 0; i < 60; i++) stage.Update();
        var menu = Ui.PanelController.Instance!;
        var sheet = menu.GetPanelControl<ControlRequestMap>(TypeWindowInMainMenu.MapRequest)!;
        Assert.Equal((TypeWindowInMainMenu.MapRequest, named), (menu.currentWindow, (sheet.typeMap, sheet.indexMap, sheet.stageId)));
    }

    /// <summary>
    /// Wins the whole of Normal and three stages of Hard, then enters the menu through the OpenMap
    /// event. Enter is tapped without moving the focus first, so the stage window that opens
    /// reveals which stage the map had focused.
    /// </summary>
    [Fact]
    public void After_the_campaign_the_map_focuses_the_stage_where_the_hero_stands()
    {
        Krelo.Quests.TutorialUiManager.Instance.isTurnOffTutorial = true;
        Win(TypeLevelMap.Normal, 15 * Maps.NumberMap);
        Win(TypeLevelMap.Hard, 3);
        var next = For(GameManager.Instance.GetBattlePoint());
        // A condition of the scenario, checked before the menu is loaded: the suggested stage has
        // to differ from MAX_STAGE_ID, or the final comparison would not tell the two apart.
        Assert.NotEqual(UtilityGame.MAX_STAGE_ID, next.StageId);
        // The map and the event are set before the scene is loaded, since they decide what the
        // menu opens when it starts.
        DataSceneManager.Instance.mapId = next.Map;
        SceneManager.Instance.eventChangeScene = TypeEventScene.OpenMap;
        stage.Scenes.Load(nameof(NameScene.mainMenu));
        for (int i = 0; i < 60; i++) stage.Update();
        stage.Service<Input>().Tap(Key.Enter);
        for (int i = 0; i < 60; i++) stage.Update();
        var request = PanelController.Instance!.GetPanelControl<ControlRequestMap>(TypeWindowInMainMenu.MapRequest)!;
        Assert.Equal((next.Map, next.StageId), (request.indexMap, request.stageId));
    }

    /// <summary>With everything that his gold can buy the hero would be strong enough for stage 1-5.</summary>
    [Theory]
    [InlineData(0, 60, false), InlineData(5000, 4, true), InlineData(5000, 60, false)]
    public void Weak_hero_with_gold_is_led_to_the_equipment(int gold, int level, bool isShown)
    {
        // The three cases separate the two conditions for the advice: no gold hides the button
        // even at level 60, gold shows it to a hero of level 4, and gold hides it again from a
        // hero of level 60 who needs no help.
        Krelo.Quests.TutorialUiManager.Instance.isTurnOffTutorial = true;
        // no level-up is due
        GameManager.Instance.currentDataPlayer!.Level = level;
        GameManager.Instance.currentDataPlayer.bonusLevelUp = 100;
        // A skill that can be learned is suggested before equipment, so the first skill is given
        // here to let the button lead to the Update window.
        GameManager.Instance.currentDataPlayer.skillData.Add(firstSkill);
        ResourcesUtil.Instance.AddResource([new(TypeResources.Resources, (int)TypeResourcesValue.Gold, gold)], save: true);
        Win(TypeLevelMap.Normal, 4);
        stage.Scenes.Load(nameof(NameScene.mainMenu));
        for (int i = 0; i < 60; i++) stage.Update();
        stage.Find<MainMenuView>()!.NextStage.Click();
        for (int i = 0; i < 60; i++) stage.Update();
        var improve = stage.Find<StageRequestView>()!.Improve;
        Assert.Equal(isShown, improve.Object.IsShown);
        if (!isShown) return;
        improve.Click();
        Assert.Equal(TypeWindowInMainMenu.Update, PanelController.Instance!.currentWindow);
        for (int i = 0; i < 60; i++) stage.Update();
        var gear = stage.Find<Krelo.HeroRooms.GearView>()!;
        // Focus may start on the preview picture. At most two taps to the right are allowed to
        // leave it, and the loop ends early when the first one already does.
        for (int i = 0; i < 2 && stage.Service<WidgetInput>().Focus.Widget == gear.Preview; i++)         // the first key may only show the focus
        {
            stage.Service<Input>().Tap(Key.Right);
            stage.Update();
            stage.Update();
        }
        Assert.Same(gear.Rows[0].RaiseForGold, stage.Service<WidgetInput>().Focus.Widget);       // a hasty Enter spends no souls
        // Going back must return to the stage window that gave the advice, not to the bare menu,
        // and the focus has to move on from the advice to the fight.
        gear.Window.BackButton.Click();
        for (int i = 0; i < 60; i++) stage.Update();
        Assert.Equal(TypeWindowInMainMenu.MapRequest, PanelController.Instance.currentWindow);
        Assert.Same(stage.Find<StageRequestView>()!.Fight, stage.Service<WidgetInput>().Focus.Widget);       // the next step is to fight
    }

    /// <summary>
    /// Reaches the equipment window in two ways: straight from the OpenUpdateChar event after a
    /// defeat, or through the stage window and its Improve button. Both must end with the focus on
    /// the same gold button.
    /// </summary>
    [Theory, InlineData(true), InlineData(false)]
    public void Equipment_window_focuses_the_piece_that_the_advice_names(bool afterDefeat)
    {
        Krelo.Quests.TutorialUiManager.Instance.isTurnOffTutorial = true;
        var record = GameManager.Instance.currentDataPlayer!;
        record.Level = 6;
        record.bonusLevelUp = 100;
        record.skillData.Add(firstSkill);
        // Three pieces are raised to 5 and the ring is left at 0, which makes it the one that the
        // advice has to name.
        record.itemWeapon.level = record.itemArmor.level = record.itemVong.level = 5;
        ResourcesUtil.Instance.AddResource([new(TypeResources.Resources, (int)TypeResourcesValue.Gold, 5000)], save: true);
        Win(TypeLevelMap.Normal, 5);
        // Stage index 5 is the one that follows the five wins above, so the recorded match and the
        // suggested fight are the same stage, 1-6.
        DataSceneManager.Instance.SaveDataPVE(TypeLevelMap.Normal, mapId: 0, stageId: 5, watchedVideo: 0, ratioGold: 1, ratioExp: 1, rateDropEventCoin: 0);
        if (afterDefeat) SceneManager.Instance.eventChangeScene = TypeEventScene.OpenUpdateChar;
        stage.Scenes.Load(nameof(NameScene.mainMenu));
        stage.RunFor(1);
        if (!afterDefeat)
        {
            stage.Find<MainMenuView>()!.NextStage.Click();
            stage.RunFor(1);
            Assert.Contains(stage.Find<StageRequestView>()!.Object.GetAllInDescendants<Label>(), label => label.Text == HudText.Of("weaker_ring", 5));
            stage.Service<Input>().Tap(Key.Tab);
            stage.RunFor(0.1f);
            stage.Service<WidgetInput>().Focus.Set(stage.Find<StageRequestView>()!.Improve);
            // The first Enter presses Improve, and the other two arrive while the equipment window
            // is still opening, 0.45 seconds in all. The ring level must still be 0 afterwards.
            for (int i = 0; i < 3; i++)                    // hasty keys buy nothing before the window is visible
            {
                stage.Service<Input>().Tap(Key.Enter);
                stage.RunFor(0.15f);
            }
            Assert.Equal(0, record.itemRing.level);
            stage.RunFor(1);
        }
        // Rows[2] is the row of the ring: the Enter below raises itemRing through the button that
        // has the focus here.
        Assert.Same(stage.Find<Krelo.HeroRooms.GearView>()!.Rows[2].RaiseForGold, stage.Service<WidgetInput>().Focus.Widget);
        if (afterDefeat) return;
        // The same key that was ignored while the window was opening now buys exactly one level,
        // from 0 to 1.
        stage.Service<Input>().Tap(Key.Enter);
        stage.RunFor(0.1f);
        Assert.Equal(1, record.itemRing.level);
    }

    /// <summary>A skill that the hero can learn, then equipment, and when the gold is spent, a gift in the main menu.</summary>
    [Fact]
    public void Stage_window_suggests_a_skill_then_equipment_then_a_gift()
    {
        Krelo.Quests.TutorialUiManager.Instance.isTurnOffTutorial = true;
        Krelo.Services.RemoteConfig.Instance.Init();
        var hub = GameManager.Instance;
        var wallet = ResourcesUtil.Instance;
        hub.currentDataPlayer!.Level = 4;
        hub.currentDataPlayer.bonusLevelUp = 100;
        // The hero already knows skills 1 and 2, so the first advice names the next one that he
        // can learn.
        hub.currentDataPlayer.skillData.AddRange([firstSkill, new(indexSkill: 2, level: 1, indexSelect: 0, isEquip: true, isSelect: false)]);
        // The online gift is made ready from the start, yet it must stay behind the skill and the
        // equipment until those are dealt with.
        hub.dataAccount.dataOnlineGift.timeInGameFromLastReceive = 10_000;
        wallet.AddResource([new(TypeResources.Resources, (int)TypeResourcesValue.Gold, 5000)], save: true);
        Win(TypeLevelMap.Normal, 5);
        stage.Scenes.Load(nameof(NameScene.mainMenu));
        stage.RunFor(2);
        stage.Find<MainMenuView>()!.NextStage.Click();
        stage.RunFor(1);
        var menu = PanelController.Instance!;
        // The view is fetched once and read after every return, so the advice has to be refreshed
        // in this same view when the window is shown again.
        var sheet = stage.Find<StageRequestView>()!;
        Look(TypeWindowInMainMenu.Skill, HudText.Of("can_learn", "Knock Knock"), () => Krelo.Skills.SkillTree.Instance.ListSkillPlayer[4].Level.SetLevel(1));
        // Emptying the purse removes the means to follow the equipment advice, although the weapon
        // is still weak. The gift is then the next suggestion that leads anywhere.
        Look(TypeWindowInMainMenu.Update, HudText.Of("weaker_weapon", 4), () =>
            wallet.SubResource(TypeResources.Resources, (int)TypeResourcesValue.Gold, (int)wallet.GetResourceGold(), save: true));
        Look(TypeWindowInMainMenu.OnlineGift, HudText.Of("gift_waits", Localize.GetLocalizedString("online_gift_title")),
            () => hub.dataAccount.dataOnlineGift.timeInGameFromLastReceive = 0);
        // With the gift time back at 0 nothing is left that the hero can do at once. The text
        // about the weapon returns as plain information, and the button that would lead to the
        // equipment is hidden.
        Assert.Equal((HudText.Of("weaker_weapon", 4), false), (sheet.Advice!.Text, sheet.Improve.Object.IsShown));

        // One round of advice: checks the text in the stage window, follows the button, checks
        // where it leads, lets act remove the reason for the advice, and goes back with Escape.
        // The return is verified by the first assertion of the next call, so the calls depend on
        // their order.
        void Look(TypeWindowInMainMenu leads, string words, Action act)
        {
            Assert.Equal((TypeWindowInMainMenu.MapRequest, words), (menu.currentWindow, sheet.Advice?.Text));
            sheet.Improve.Click();
            stage.RunFor(0.5f);
            Assert.Equal(leads, menu.currentWindow);
            act();
            stage.RunFor(1.5f);
            stage.Service<Input>().Tap(Key.Escape);
            stage.RunFor(1);
        }
    }

    /// <summary>Opens the suggested fight when the given number of stages is won.</summary>
    void OpenNextAfter(int won)
    {
        // The bonus level of 100 is above the hero's level, which keeps the level-up popup from
        // appearing over the stage window. The hero gets the number of won stages as his level, so
        // any level set before this call is replaced.
        Krelo.Quests.TutorialUiManager.Instance.isTurnOffTutorial = true;
        GameManager.Instance.currentDataPlayer!.Level = won;
        GameManager.Instance.currentDataPlayer.bonusLevelUp = 100;
        Win(TypeLevelMap.Normal, won);
        stage.Scenes.Load(nameof(NameScene.mainMenu));
        for (int i = 0; i < 60; i++) stage.Update();
        stage.Find<MainMenuView>()!.NextStage.Click();
        for (int i = 0; i < 60; i++) stage.Update();
    }

    /// <summary>The stage opens after a match, or by a quick click on the fight button.</summary>
    [Theory, InlineData(true), InlineData(false)]
    public void Level_up_and_stage_window_never_cover_each_other(bool byNext)
    {
        Krelo.Quests.TutorialUiManager.Instance.isTurnOffTutorial = true;
        Win(TypeLevelMap.Normal, 3);
        GameManager.Instance.currentDataPlayer!.Level = 4;
        // A bonus level equal to the hero's level makes the level-up popup due, in contrast to the
        // 100 used by other tests here.
        GameManager.Instance.currentDataPlayer.bonusLevelUp = 4;
        if (byNext) SceneManager.Instance.eventChangeScene = TypeEventScene.OpenStage;
        stage.Scenes.Load(nameof(NameScene.mainMenu));
        // Half a second is short enough for the click to come before the popup, which is the hasty
        // player of the second case.
        stage.RunFor(0.5f);
        if (!byNext) stage.Find<MainMenuView>()!.NextStage.Click();
        var menu = PanelController.Instance!;
        var seen = new List<object>();
        // Looks once a second for eight seconds. At each look either the popup or the window may
        // be open, but not both, and whatever is open is noted once in the order of its
        // appearance.
        for (int i = 0; i < 8; i++)
        {
            stage.RunFor(1);
            var popup = PopupManager.Instance.currentPopup;
            var window = menu.currentWindow;
            Assert.True(popup == PopupType.None || window == TypeWindowInMainMenu.None, $"{popup} over {window}");
            object now = popup == PopupType.None ? window : popup;
            if (now is not TypeWindowInMainMenu.None && !seen.Contains(now)) seen.Add(now);
            // A popup is closed as soon as it is seen, so that a waiting stage window can follow.
            // In the other case the stage window is left open until the fifth look (i = 4), to
            // prove that the popup really waits, and the remaining looks leave it time to appear.
            if (popup != PopupType.None) PopupManager.Instance.CloseAllPopups();
            else if (!byNext && i > 3) menu.CloseToNonePopup();
        }
        object[] both = [PopupType.BonusLevelUp, TypeWindowInMainMenu.MapRequest];
        // After a match the popup comes first and the stage second. With the quick click the stage
        // is already open, so the popup follows it.
        Assert.Equal(byNext ? both : both.Reverse(), seen);
    }

    /// <summary>In stage 1-8 archers are the most frequent enemies after the guards, and do most of the damage.</summary>
    [Fact]
    public void Stage_window_shows_the_most_frequent_enemies()
    {
        GameManager.Instance.currentDataPlayer!.Level = 8;                     // a usual level at this stage
        OpenNextAfter(7);
        var shown = stage.Find<StageRequestView>()!.Picture.Object;
        // Counts figures that are visible and sit two levels below the picture, which leaves out
        // characters elsewhere in the menu, and drops the hero by his name prefix. Sorting makes
        // the result independent of drawing order, and since duplicates are kept, each enemy has
        // to appear exactly once.
        Assert.Equal(["bowless-archer", "five-leg-goat", "half-farmer", "spare-guard"],
            stage.FindAll<MenuCharacter>().Where(who => who.Object.IsShownInScene
                && who.Object.Parent?.Parent == shown).Select(who => who.Figure.Name).Where(name => !name.StartsWith("hero")).Order());
    }

    /// <summary>
    /// Nine wins leave stage 1-10 as the next one, and its boss is still drawn with parts missing.
    /// Painting the map up to 10 has to complete him, and the 90 updates give the drawing time to
    /// finish.
    /// </summary>
    [Fact]
    public void Defeated_boss_on_the_map_is_drawn_finished()
    {
        OpenNextAfter(9);
        // The same figure may be shown in other places, so the parent with a LandMap picks the one
        // that stands on the map.
        var mayor = stage.FindAll<MenuCharacter>().First(who => who.Figure?.Name == MenuCharacter.Lands[0].Botch && who.Object.Parent!.Get<LandMap>() != null);
        Assert.False(mayor.HasAllParts);
        mayor.Object.Parent!.Get<LandMap>()!.PaintTo(10);
        for (int i = 0; i < 90; i++) stage.Update();
        Assert.True(mayor.HasAllParts);
    }

    /// <summary>The campaign has reached stage 2-14, which suits the first hero. A new hero goes on from 1-1 to 1-2.</summary>
    [Theory, InlineData(0, 1), InlineData(24, 28)]
    public void Next_stage_is_not_too_hard_for_a_new_hero(int level, int place)
    {
        // Both cases ask what follows stage 1-1, so only the strength of the hero differs. Level
        // 24 with equipment at 12 is sent on to number 28, which is map 1, stage 13, while level 0
        // gets number 1, which is map 0, stage 1.
        Win(TypeLevelMap.Normal, 28);
        var record = GameManager.Instance.currentDataPlayer!;
        record.Level = level;
        record.itemWeapon.level = record.itemArmor.level = record.itemVong.level = record.itemRing.level = level / 2;
        Assert.Equal((TypeLevelMap.Normal, place / 15, place % 15), PlaceOf(NextFight.After(TypeLevelMap.Normal, map: 0, 0)));
    }

    /// <summary>The campaign is won on Normal, and its first stage on Hard.</summary>
    [Theory, InlineData(TypeLevelMap.Hard, 3, 7, 53), InlineData(TypeLevelMap.Normal, 3, 7, 1), InlineData(TypeLevelMap.Hard, 5, 14, 1)]
    public void Next_stage_follows_the_harder_one_that_was_chosen(TypeLevelMap level, int map, int stageId, int place)
    {
        // Number 52 on Hard (3 * 15 + 7) leads to 53, past the gap of stages not yet won. The same
        // stage on Normal leads to the first open one on Hard, number 1. So does the last stage on
        // Hard, 5 * 15 + 14 = 89, because no stage comes after it.
        Win(TypeLevelMap.Normal, 90);
        Win(TypeLevelMap.Hard, 1);
        Maps.WinStage(map, stageId, difficulty: level);
        var record = GameManager.Instance.currentDataPlayer!;
        // The hero is made strong, so that his power does not pull the suggestion down to an
        // easier stage.
        record.Level = 120;
        record.itemWeapon.level = record.itemArmor.level = record.itemVong.level = record.itemRing.level = 40;
        Assert.Equal((TypeLevelMap.Hard, place / 15, place % 15), PlaceOf(NextFight.After(level, map, stageId)));
    }

    /// <summary>
    /// Walks through the whole progress in one test, and the steps build on each other: an
    /// untouched campaign, a campaign in the middle, a finished Normal, and at last everything won.
    /// </summary>
    [Fact]
    public void Suggested_fight_suits_the_power_of_the_hero()
    {
        Assert.Equal((TypeLevelMap.Normal, 0, 0), PlaceOf(For(GameManager.Instance.GetBattlePoint())));
        Win(TypeLevelMap.Normal, 50);
        var campaign = For(1_000_000);
        Assert.Equal((TypeLevelMap.Normal, 3, 5), PlaceOf(campaign));
        // Power is measured against the stage's own: a hero with 60% of it is still sent there,
        // while one with 30% gets an easier stage, whose power lies between 20% and 30% of the
        // first.
        Assert.Equal(PlaceOf(campaign), PlaceOf(For(campaign.Power * 0.6f)));
        var easier = For(campaign.Power * 0.3f);                       // a new hero
        Assert.InRange(easier.Power, campaign.Power * 0.2f, campaign.Power * 0.3f);

        // 90 stages are the six maps of 15, so Normal is complete and the suggestion moves on to
        // the first stage on Hard.
        Win(TypeLevelMap.Normal, 90);
        Assert.Equal((TypeLevelMap.Hard, 0, 0), PlaceOf(For(1_000_000)));
        Win(TypeLevelMap.Hard, 1, 2);
        Assert.Equal((TypeLevelMap.Hard, 0, 0), PlaceOf(For(1_000_000)));            // a star is missing
        Win(TypeLevelMap.Hard, 1);
        Assert.Equal((TypeLevelMap.Hard, 0, 1), PlaceOf(For(1_000_000)));
        // With full stars everywhere there is no open stage to suggest, and even an enormous power
        // leads back to the last stage on Normal.
        foreach (var level in UtilityGame.listTypeMap) Win(level, 90);
        Assert.Equal((TypeLevelMap.Normal, 5, 14), PlaceOf(For(1_000_000_000)));
    }
}
