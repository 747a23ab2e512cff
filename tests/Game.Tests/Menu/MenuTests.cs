/*
 * Opens the windows of the main menu by clicks, by keys and through the panel controller, and
 * checks what is open, visible and in front afterwards. Most tests begin with Enter, which leaves
 * them in the bare menu, and let the stage run between two steps so that windows can open or
 * close. Two kinds of state matter: the current window of PanelController and the popups of
 * PopupManager, which can be open independently of each other. The calendar stands still, while
 * the test of a new day sets the server's time itself.
 */
using Krelo.Charms;
using Krelo.Core;
using Krelo.Data;
using Krelo.Engine;
using Krelo.Events;
using Krelo.Gallery;
using Krelo.Menu;
using Krelo.Profile;
using Krelo.Shop;
using Krelo.Ui;

namespace Krelo.Tests.Menu;

/// <summary>The main menu and its windows.</summary>
public sealed class MenuTests : IDisposable
{
    readonly DateTime today = new(2026, 5, 1, 12, 0, 0);
    readonly Stage stage;

    public MenuTests() => stage = new(new() { Seed = 1, Calendar = () => today });

    public void Dispose() => stage.Dispose();

    static PanelController Panels => PanelController.Instance!;

    void Enter(int won = 52)
    {
        Menus.Open(won);
        stage.RunFor(1.5f);
        // Makes sure that nothing has opened by itself, because the tests take the bare menu as
        // their starting point.
        Assert.Equal((nameof(NameScene.mainMenu), TypeWindowInMainMenu.None), (stage.Scenes.Current, Panels.currentWindow));
    }

    [Fact]
    public void Every_window_that_is_used_is_registered()
    {
        // The comparison below is exact, so the names must be in the order of the enum's values.
        // It fails if a type without a template is missing here, and also if one of these gets a
        // template.
        TypeWindowInMainMenu[] onlyNames = [TypeWindowInMainMenu.None, TypeWindowInMainMenu.PVP, TypeWindowInMainMenu.DailyReward, TypeWindowInMainMenu.Mail,
            TypeWindowInMainMenu.ItemsGiftCode, TypeWindowInMainMenu.Achievement, TypeWindowInMainMenu.BuyItems, TypeWindowInMainMenu.Skip,
            TypeWindowInMainMenu.AccumulateSpend, TypeWindowInMainMenu.Welcome, TypeWindowInMainMenu.ChoseItemSell, TypeWindowInMainMenu.BuyTurnLadder,
            TypeWindowInMainMenu.PopupRaid];
        // Registers the templates directly; this test needs no player and no menu.
        Krelo.Boot.GameParts.Register(stage);
        Assert.Equal(onlyNames, Enum.GetValues<TypeWindowInMainMenu>().Where(type => !stage.Templates.Has($"UI/{type}")));
    }

    [Fact]
    public void Each_switch_of_the_settings_changes_only_its_own_value()
    {
        Enter();
        Panels.OpenPopupOnly(TypeWindowInMainMenu.Setting);
        stage.RunFor(0.5f);
        var view = stage.Find<SettingsView>()!;
        var hub = GameManager.Instance;
        Toggle[] switches = [view.AutoPlay, view.FullScreen, view.NotifyFullTea, view.NotifyNewOffer, view.NotifyOfferEnds];
        // The values are listed in the same order as the switches above, because the loop compares
        // them by index.
        bool[] Now() => [hub.IsEnableAutoButton, stage.Service<Screen>().IsFullScreen, hub.IsEnableNotiFullStamina, hub.IsEnableNotiHaveLimitedOffer,
            hub.IsEnableNotiBeforeEndLimitedOffer];
        for (int turned = 0; turned < switches.Length; turned++)
        {
            var before = Now();
            switches[turned].IsOn = !before[turned];
            // The expected value is the old one, except at the turned switch, where the comparison
            // inverts it. With the second switch turned, true, true, false becomes true, false,
            // false.
            Assert.Equal(before.Select((on, i) => on != (i == turned)), Now());
            switches[turned].IsOn = before[turned];
            Assert.Equal(before, Now());
        }
        view.Language.Click();
        Assert.Equal(PopupType.Language, PopupManager.Instance.currentPopup);
    }

    [Fact]
    public void Every_entry_opens_and_the_back_key_closes_its_window()
    {
        // Created before the menu is entered, so that errors while entering are recorded as well.
        using var log = new LogLines();
        Enter();
        var failed = new List<string>();
        var opens = new Dictionary<Pressable, TypeWindowInMainMenu>();
        // The entries are copied before the first click, because clicks can change the tree of
        // objects. An entry may therefore be destroyed or inactive when its turn comes, which the
        // loop checks again.
        foreach (var thing in stage.Find<MainMenuView>()!.Object.GetAllInDescendants<Pressable>().Where(p => p is not HeroPreview && !p.IsDisabled).ToArray())
        {
            if (thing is { IsDestroyed: true } || !thing.IsActive || thing.Object.Name == "others")
                continue;
            stage.Service<Input>().ClickOn(thing);
            stage.RunFor(0.5f);
            var opened = Panels.currentWindow;
            opens[thing] = opened;
            // Some entries open more than one thing, so up to four presses are allowed. Nothing is
            // pressed once all is closed, because in the bare menu the key would ask whether to
            // leave. What is still open after four presses counts as a failure.
            for (int i = 0; i < 4 && (Panels.currentWindow != TypeWindowInMainMenu.None || !PopupManager.Instance.IsAllPopupClose); i++)
            {
                stage.Service<Input>().Tap(Key.Escape);
                stage.RunFor(0.6f);
            }
            if (Panels.currentWindow != TypeWindowInMainMenu.None || stage.Scenes.Current != nameof(NameScene.mainMenu))
                failed.Add($"{thing.Object.Name}: {opened}");
        }
        Assert.Equal([], failed);
        var view = stage.Find<MainMenuView>()!;
        // A door that was skipped in the loop has no entry in the dictionary, so the lookup throws
        // instead of passing silently.
        Assert.Equal([TypeWindowInMainMenu.Shop, TypeWindowInMainMenu.Update, TypeWindowInMainMenu.Skill, TypeWindowInMainMenu.Costume],
            new Pressable[] { view.Shop, view.Gear, view.Skills, view.Wardrobe }.Select(door => opens[door]));
        Assert.Equal([], log.Errors);
    }

    [Fact]
    public void Each_question_has_its_own_answer()
    {
        Enter();
        var answers = new List<string>();
        // The number of questions is known only when the window is open, so the end is checked
        // inside the loop. Each round opens the window again and fetches new buttons, because the
        // click before led to the window with the answer.
        for (int i = 0; ; i++)
        {
            Panels.OpenPopupOnly(TypeWindowInMainMenu.ContactUs);
            stage.RunFor(0.5f);
            var questions = stage.Find<QuestionsView>()!.Object.GetAllInDescendants<Button>().Where(row => row.Object.Name == "question").ToList();
            if (i == questions.Count) break;
            questions[i].Click();
            stage.RunFor(0.5f);
            Assert.Equal(TypeWindowInMainMenu.QAndA, Panels.currentWindow);
            var words = stage.Find<AnswerView>()!.Object.GetAllInDescendants<Label>().Select(label => label.Text).ToList();
            Assert.Contains(questions[i].Object.GetInDescendants<Label>()!.Text, words);
            // The longest text of the window is taken as the answer. Two questions with the same
            // one would make the distinct list shorter and fail the last assertion.
            answers.Add(words.MaxBy(text => text.Length)!);
        }
        Assert.NotEmpty(answers);
        Assert.Equal(answers.Distinct(), answers);
    }

    [Fact]
    public void Buttons_beside_a_map_lead_to_the_maps_before_and_after_it()
    {
        Enter();
        Panels.OpenPopupOnly(TypeWindowInMainMenu.MapSelect);
        stage.RunFor(0.5f);
        var map = stage.Find<ControlMapLevel>()!;
        var view = stage.Find<StageMapView>()!;
        // The steps are measured from the map that is shown first. Two maps must lie before it; 52
        // won stages are enough for that, as they fill three maps of 15.
        int here = map.indexMap;
        var seen = new List<int>();
        foreach (var way in new[] { view.PreviousMap, view.PreviousMap, view.NextMap, view.NextMap })
        {
            way.Click();
            seen.Add(map.indexMap - here);
        }
        Assert.Equal([-1, -2, -1, 0], seen);
    }

    [Fact]
    public void Each_painted_door_opens_its_own_mode()
    {
        Enter();
        var house = stage.Find<MainMenuView>()!.SideModes.Object;
        for (int mode = ModeChooserView.Survival; mode <= ModeChooserView.Raids; mode++)
        {
            // The doors are 70 units apart around the middle: modes 0, 1 and 2 give x = -70, 0 and
            // 70.
            stage.Service<Input>().Click(house.ToWorld(new(mode * 70 - 70, -40)));
            stage.RunFor(0.5f);
            Assert.Equal([mode], Enumerable.Range(0, 3).Where(i => stage.Find<ModeChooserView>()!.Modes[i].Sheet.Object.IsShown));
            // The chooser must be gone before the next round, so that the click reaches the house
            // again.
            stage.Service<Input>().Tap(Key.Escape);
            stage.RunFor(0.6f);
        }
    }

    [Fact]
    public void Back_key_closes_one_thing_at_a_time()
    {
        Enter();
        NewTierPopup.TryShow(TypePremiumUser.Gold);
        Press();
        Assert.True(PopupManager.Instance.IsAllPopupClose);
        IAPManager.Instance.BuyIAP(ObjectDataManager.Instance.listItemShopTabSoul[0]);
        Assert.False(PopupManager.Instance.IsAllPopupClose);
        Press();
        Assert.True(PopupManager.Instance.IsAllPopupClose);
        Panels.OpenPopupAndKeepParent(TypeWindowInMainMenu.Accessories);
        stage.RunFor(0.5f);
        // Selling is a mode inside the window. The first press ends only this mode and leaves the
        // window open; the second closes the window.
        stage.Find<BagView>()!.SellMany.Click();
        Press();
        Assert.Equal((TypeWindowInMainMenu.Accessories, false), (Panels.currentWindow, stage.Find<InventoryUIController>()!.IsSelling));
        Press();
        Assert.Equal((nameof(NameScene.mainMenu), TypeWindowInMainMenu.None), (stage.Scenes.Current, Panels.currentWindow));

        void Press()
        {
            // The wait before the key gives the thing that was just opened time to take it.
            stage.RunFor(0.5f);
            stage.Service<Input>().Tap(Key.Escape);
            stage.RunFor(1);
        }
    }

    [Fact]
    public void Paid_match_starts_even_if_its_window_is_closed()
    {
        Enter();
        stage.Find<MainMenuView>()!.NextStage.Click();
        stage.RunFor(1);
        var sheet = Panels.GetPanelControl<ControlRequestMap>(TypeWindowInMainMenu.MapRequest)!;
        long tea = ResourcesUtil.Instance.GetResourceStamina();
        // The second call must not cost anything: the assertion expects the price of one match
        // only.
        for (int i = 0; i < 2; i++) sheet.PlayGame();
        Assert.Equal(tea - StageRequest.Of(sheet.typeMap, sheet.indexMap, sheet.stageId).Stamina, ResourcesUtil.Instance.GetResourceStamina());
        // The key comes a moment after the start, while the window is still there to be closed.
        // The loading scene must follow all the same.
        stage.RunFor(0.05f);
        stage.Service<Input>().Tap(Key.Escape);
        stage.RunFor(0.6f);
        Assert.Equal(nameof(NameScene.loadingScene), stage.Scenes.Current);
    }

    /// <summary>The back button of a window lies over the hero's plate, which would open the next window.</summary>
    [Fact]
    public void Double_click_on_the_back_button_opens_nothing_behind_it()
    {
        Enter();
        Panels.OpenPopupOnly(TypeWindowInMainMenu.Setting);
        stage.RunFor(0.5f);
        var back = Panels.GetPanelPopup(TypeWindowInMainMenu.Setting)!.Get<MenuWindow>()!.BackButton;
        // The position is computed once, before the first click, so that the second one hits the
        // same point even though the window is closing.
        var at = back.Object.ToWorld(back.Area.Centre);
        for (int i = 0; i < 2; i++)
        {
            stage.Service<Input>().Click(at);
            stage.RunFor(0.2f);
        }
        Assert.Equal(TypeWindowInMainMenu.None, Panels.currentWindow);
    }

    [Fact]
    public void Only_the_front_window_is_visible()
    {
        Enter();
        // The two windows are opened one after the other while the array is filled, so the shop
        // lies below the settings and stays open there.
        MenuWindow[] both = [.. new[] { TypeWindowInMainMenu.Shop, TypeWindowInMainMenu.Setting }.Select(type =>
        {
            Panels.OpenPopupAndKeepParent(type);
            stage.RunFor(0.5f);
            return Panels.GetPanelPopup(type)!.Get<MenuWindow>()!;
        })];
        // The covered window hides its tabs as well as itself; both come back when the front one
        // is closed.
        Assert.Equal([(0, 0), (1, 1)], both.Select(window => (window.Tabs!.Alpha, window.Alpha)));
        both[1].BackButton.Click();
        stage.RunFor(0.5f);
        Assert.Equal((1, 1), (both[0].Tabs!.Alpha, both[0].Alpha));
    }

    [Fact]
    public void Window_below_another_comes_to_the_front_when_it_is_opened_again()
    {
        Enter();
        // The first window is opened again on top of the shop. Each opening counts as a step of
        // its own, so three presses lead back to the menu, and the same window object is in front
        // at the first and the last of them.
        TypeWindowInMainMenu[] way = [TypeWindowInMainMenu.PremiumUser, TypeWindowInMainMenu.Shop, TypeWindowInMainMenu.PremiumUser];
        foreach (var type in way)
        {
            Panels.OpenPopupAndKeepParent(type);
            stage.RunFor(0.5f);
        }
        foreach (var type in way.Reverse())
        {
            Assert.Same(Panels.GetPanelPopup(type)!.Get<Window>(), stage.Service<WidgetInput>().FrontWindow);
            stage.Service<Input>().Tap(Key.Escape);
            stage.RunFor(0.6f);
        }
        Assert.Equal(TypeWindowInMainMenu.None, Panels.currentWindow);
    }

    [Fact]
    public void New_day_begins_once_while_the_menu_is_open()
    {
        Enter();
        var midnight = new DateTime(2026, 5, 4);
        // The seconds add up from here: after 1 + 2 seconds it is 3 seconds before midnight and
        // nothing has changed, after 5 more it is 2 seconds past.
        UtilityGame.currentTimeServerTimeZoneZero = midnight.AddSeconds(-6);
        UtilityGame.haveTimeServer = true;
        stage.RunFor(1);
        Panels.OpenPopupOnly(TypeWindowInMainMenu.LimitedEvent);
        var window = Panels.GetPanelControl<ControlUILimitedEvent>(TypeWindowInMainMenu.LimitedEvent)!;
        window.OpenTab(LimitedEventTab.EventLogin);
        // The array is fetched once and read throughout, so the new day must fill it in place for
        // the test to see it.
        var raids = GameManager.Instance.dataPlayerCreated.TurnRaid;
        raids[0] = 0;
        stage.RunFor(2);
        Assert.Equal((0, 1), (raids[0], Gifts()));
        stage.RunFor(5);
        Assert.Equal((2, 2), (raids[0], Gifts()));
        // A turn counts as used, so a second refill would be noticed. The clock passes midnight
        // again, 7 - 3 = 4 seconds beyond it, and the turns, the gifts and the open window must
        // stay as they are.
        raids[0] = 1;
        UtilityGame.currentTimeServerTimeZoneZero = midnight.AddSeconds(-3);      // the clock is corrected to a moment before midnight
        stage.RunFor(7);
        Assert.Equal((1, 2, true), (raids[0], Gifts(), window.IsOpened));

        // Counts only gifts that can be taken now: the button has to be visible and enabled.
        int Gifts() => window.Object.GetAllInDescendants<Button>()
            .Count(button => button.Object.Name == "take" && button.Object.IsShownInScene && !button.IsDisabled);
    }

    [Fact]
    public void Leaderboard_opens_a_popup_even_without_a_server()
    {
        Enter();
        Panels.OpenPopupOnly(TypeWindowInMainMenu.HaloweenPopup);
        stage.RunFor(0.5f);
        // The window itself is no popup of the manager, so the popup found at the end must come
        // from the click. It has to be open at once, as the stage doesn't run in between.
        Assert.True(PopupManager.Instance.IsAllPopupClose);
        stage.Find<LanternNightView>()!.Ranks.Click();
        Assert.False(PopupManager.Instance.IsAllPopupClose);
    }
}
