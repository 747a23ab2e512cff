/*
 * Drives the developer tools in a running main menu by keys, clicks and direct calls, and reads
 * the effect from the game's singletons. The constructor gives each test a stage of its own, and
 * Dispose ends it. Tests that need the tools call DevToolsParts.Register first, then switch test
 * mode on, and only then open or build a page.
 */
using Krelo.Core;
using Krelo.Data;
using Krelo.DevTools;
using Krelo.Engine;
using Krelo.Gallery;
using Krelo.Profile;
using Krelo.Ui;

namespace Krelo.Tests.DevTools;

/// <summary>The developer tools exist only if the game was started with them.</summary>
public sealed class TestModeTests : IDisposable
{
    readonly Stage stage = new(new() { Seed = 1 });

    public TestModeTests()
    {
        Menus.Open(20);
        Pass();
    }

    public void Dispose() => stage.Dispose();

    static GameManager Hub => GameManager.Instance;

    void Pass()
    {
        // Sixty updates in a row, without waiting for real time, let a tap or an opened window
        // take effect before anything is checked.
        for (int i = 0; i < 60; i++) stage.Update();
    }

    [Fact]
    public void Players_cannot_open_the_developer_tools()
    {
        // DevToolsParts.Register is left out here on purpose, so the key must open nothing. The
        // direct calls below must have no effect either, because test mode is off.
        stage.Service<Input>().Tap(Key.F10);
        Pass();
        Assert.Null(Hub.switchTest);
        DeveloperTools.SetLevelHero("600");
        DeveloperTools.CheatEventCoin();
        Assert.Equal((false, 0), (Hub.isTest, ResourcesUtil.Instance.GetResourceEventCoin()));
        // 499 is the level that "600" gives in test mode, as the next test shows.
        Assert.NotEqual(499, Hub.HeroLv.Lv);
    }

    [Fact]
    public void Three_clicks_on_each_edge_switch_test_mode_on_and_mark_the_profile()
    {
        DevToolsParts.Register(stage);
        var cheats = stage.Find<CheatController>()!;
        // Three clicks on one edge must not be enough, not even after a second of updates.
        for (int i = 0; i < 3; i++) cheats.OnClickButton1();
        Pass();
        Assert.False(Hub.isTest);
        for (int i = 0; i < 3; i++) cheats.OnClickButton2();
        // Besides the mode itself, the mark in the profile is set and the click counter is back at
        // 0.
        Assert.Equal((true, true, 0), (Hub.isTest, Hub.dataPlayerCreated.wasTested, cheats.counter1));

        stage.Service<Input>().Tap(Key.F10);
        Pass();
        Assert.True(stage.Find<DevToolsView>()!.Window.IsOpen);
        Assert.True(Hub.isTest);

        // Levels are stored one below the typed number and end at 499: "600" gives 499 and "1"
        // gives 0. "abc" is no number and leaves the level as it was.
        foreach (var (typed, level) in new[] { ("600", 499), ("abc", 499), ("1", 0) })
        {
            DeveloperTools.SetLevelHero(typed);
            Assert.Equal(level, Hub.HeroLv.Lv);
        }
        // Test mode is on at this point, so the call switches it off.
        cheats.SetCheat();
        Assert.False(Hub.isTest);
    }

    [Fact]
    public void Buttons_and_fields_of_the_first_page_change_their_value()
    {
        DevToolsParts.Register(stage);
        var cheats = stage.Find<CheatController>()!;
        cheats.SetCheat();
        var page = DeveloperTools.Make(cheats).Get<DevSwitchPage>()!;
        static long Level() => Hub.HeroLv.Lv;
        static long LadderPoints() => ResourcesUtil.Instance.GetCountItemByIdItem(TypeResources.Resources, (int)TypeResourcesValue.LadderPoint);
        (string Typed, (TextInput? Field, Button Do) Tool, Func<long> Value, long Expected)[] cases =
        [
            ("30", page.HeroLevel, Level, 29), ("", page.HeroLevel, Level, 29), ("", (null, page.LevelUp), Level, 30),
            ("250", page.LadderPoints, LadderPoints, 250), ("-50", page.LadderPoints, LadderPoints, 200), ("many", page.LadderPoints, LadderPoints, 200),
            ("3", page.PatronTier, () => Hub.premiumUserTest, 3), ("-1", page.PatronTier, () => Hub.premiumUserTest, -1),
            ("", (null, page.Pumpkins), ResourcesUtil.Instance.GetResourceEventCoin, 1000),
        ];
        Assert.All(cases, one =>
        {
            if (one.Tool.Field != null) one.Tool.Field.Text = one.Typed;
            one.Tool.Do.Click();
            Assert.Equal(one.Expected, one.Value());
        });
    }

    [Theory, InlineData(TypeWindowInMainMenu.None), InlineData(TypeWindowInMainMenu.Update)]
    public void Back_key_closes_only_the_developer_tools(TypeWindowInMainMenu below)
    {
        // The window below is opened before the tools, so that one press of Escape has two things
        // it could close. It must take the tools away, leave that window in front and bring up no
        // popup.
        DevToolsParts.Register(stage);
        stage.Find<CheatController>()!.SetCheat();
        PopupManager.Instance.CloseAllPopups();
        PanelController.Instance!.OpenPopupOnly(below);
        stage.Service<Input>().Tap(Key.F10);
        Pass();
        Assert.NotNull(stage.Find<DevToolsView>());
        stage.Service<Input>().Tap(Key.Escape);
        Pass();
        Assert.Null(stage.Find<DevToolsView>());
        Assert.Equal((below, PopupType.None), (PanelController.Instance.currentWindow, PopupManager.Instance.currentPopup));
    }

    [Fact]
    public void Slider_selects_the_first_the_middle_and_the_last_item_of_a_table()
    {
        DevToolsParts.Register(stage);
        stage.Find<CheatController>()!.SetCheat();
        stage.Service<Input>().Tap(Key.F10);
        Pass();
        var row = stage.Find<CheatAccessory>()!.cheatAccessory;
        int[] ids = [.. ObjectDataManager.Instance.accessoriesData.AccessoriesDataDict.Keys];
        // The slider runs from 0 to 1 over the ids in table order. Its middle is index (count - 1)
        // / 2, rounded down: index 2 of five ids, index 1 of four.
        foreach (var (value, id) in new[] { (0, ids[0]), (0.5f, ids[(ids.Length - 1) / 2]), (1, ids[^1]) })
        {
            row.OnChangeSlider(value);
            Assert.Equal(id, row.id);
        }
    }

    [Fact]
    public void Each_row_of_the_item_page_adds_its_own_kind()
    {
        DevToolsParts.Register(stage);
        var cheats = stage.Find<CheatController>()!;
        cheats.SetCheat();
        var rows = DeveloperTools.Make(cheats).Get<DevThingsPage>()!.Lines;
        // Two rows of the same type would make the distinct count smaller than the number of rows.
        Assert.Equal(rows.Count, rows.Select(row => row.type).Distinct().Count());
        Assert.All(rows, row =>
        {
            // Moving the slider selects an item, so this must come before the first count: Owned
            // reads the type and id of the row each time it is called.
            row.OnChangeSlider(0);
            long Owned() => ResourcesUtil.Instance.GetCountItemByIdItem(row.type, row.id);
            long before = Owned();
            row.AddResource();
            Assert.Equal(before + 1, Owned());
        });
    }
}
