/*
 * Drives the menu with simulated key presses and checks which widget holds the keyboard focus
 * afterwards. Tests create a player, enter the menu, open a window through the panel controller
 * and then send keys through Press, which returns the widget that ended up with the focus. One
 * test walks over the window types and compares what Tab reaches with what the arrow keys reach;
 * the others follow particular moves inside one window. The stage belongs to the test instance and
 * is disposed after it, and its random seed and calendar are fixed.
 */
using Krelo.Core;
using Krelo.Engine;
using Krelo.Gallery;
using Krelo.HeroRooms;
using Krelo.Profile;
using Krelo.Quests;
using Krelo.Ui;

namespace Krelo.Tests.Menu;

/// <summary>Using the menu with the keyboard alone.</summary>
public sealed class ArrowTests : IDisposable
{
    static readonly Key[] arrows = [Key.Left, Key.Right, Key.Up, Key.Down];
    /// <summary>Windows that are empty without further data; the last one closes at once, because its event is over.</summary>
    static readonly TypeWindowInMainMenu[] empty =
        [TypeWindowInMainMenu.PVPMainMenu, TypeWindowInMainMenu.RewardPVP, TypeWindowInMainMenu.PopupInfoItem, TypeWindowInMainMenu.PopupInfoItemInventory,
            TypeWindowInMainMenu.HaloweenPopup];

    readonly Stage stage = new(new() { Seed = 1, Calendar = () => new(2026, 12, 24, 12, 0, 0) });

    public void Dispose() => stage.Dispose();

    Focus Focus => stage.Service<WidgetInput>().Focus;

    /// <summary>
    /// The focus is read only after two updates have followed the tap. The result is null if no
    /// widget has the focus then.
    /// </summary>
    Widget? Press(Key key)
    {
        stage.Service<Input>().Tap(key);
        stage.Update();
        stage.Update();
        return Focus.Widget;
    }

    /// <summary>Returns the widgets that Tab reaches but no arrow key.</summary>
    IEnumerable<Widget> UnreachableWidgets()
    {
        // Tab is pressed until the focus is empty or returns to a widget that was already seen, so
        // the list holds one round in Tab order.
        var all = new List<Widget>();
        while (Press(Key.Tab) is { } next && !all.Contains(next)) all.Add(next);
        // The search starts at the first widget of the Tab round only. The list grows while the
        // loop walks over it, so newly found widgets are tried as starting points too; it ends
        // because a widget is added just once.
        var reached = new List<Widget>(all.Take(1));
        for (int i = 0; i < reached.Count; i++)
            foreach (var key in arrows)
            {
                // The previous key may have moved the focus, so it is put back before the next
                // direction is tried.
                Focus.Set(reached[i]);
                if (Press(key) is { } next && !reached.Contains(next)) reached.Add(next);
            }
        return all.Except(reached);
    }

    [Fact]
    public void Arrow_keys_reach_everything_that_Tab_reaches()
    {
        Menus.CreatePlayer(52);
        TutorialUiManager.Instance.isTurnOffTutorial = true;
        Menus.Enter();
        stage.RunFor(2);
        var panels = PanelController.Instance!;
        var lost = new List<string>();
        int opened = 0;
        foreach (var window in Enum.GetValues<TypeWindowInMainMenu>().Except(empty))
        {
            // None needs no template: it stands for the bare menu, which is examined like a
            // window.
            if (window != TypeWindowInMainMenu.None && !stage.Templates.Has("UI/" + window))
                continue;
            panels.OpenPopupAndKeepParent(window);
            stage.RunFor(0.5f);
            if (panels.currentWindow == window)
            {
                opened++;
                lost.AddRange(UnreachableWidgets().Select(piece => $"{window}/{piece.Object.Name}"));
            }
            PopupManager.Instance.CloseAllPopups();
            panels.CloseToNonePopup();
            stage.RunFor(0.3f);
        }
        Assert.Equal([], lost);
        // Guards against a loop that opens hardly anything, because the list of lost widgets would
        // then be empty as well.
        Assert.InRange(opened, 50, 100);
    }

    /// <summary>
    /// Tutorials are turned off before the menu is entered, and the player has won 52 stages.
    /// </summary>
    void OpenLate(TypeWindowInMainMenu window)
    {
        Menus.CreatePlayer(52);
        TutorialUiManager.Instance.isTurnOffTutorial = true;
        Menus.Enter();
        stage.RunFor(2);
        PanelController.Instance!.OpenPopupAndKeepParent(window);
        stage.RunFor(1);
        Press(Key.Tab);                                    // shows the keyboard focus
    }

    [Fact]
    public void Enter_on_the_selected_skill_moves_the_focus_to_its_price()
    {
        OpenLate(TypeWindowInMainMenu.Skill);
        var tree = stage.Find<SkillTreeView>()!;
        Focus.Set(tree.Window.FirstFocus);
        Assert.Same(tree.RaiseForGold, Press(Key.Enter));
    }

    [Fact]
    public void Down_in_the_equipment_window_leads_from_gold_to_gold_and_never_to_souls()
    {
        OpenLate(TypeWindowInMainMenu.Update);
        SetLevel(1, level: 52);                                   // the hero's level: this row shows no price in souls
        var view = stage.Find<GearView>()!;
        var rows = view.Rows;
        Focus.Set(view.Preview);
        Assert.Same(rows[0].RaiseForGold, Press(Key.Right));
        // With four rows the expected focus is row 1, 2, 3 and again 3: the last press finds
        // nothing further down and stays. The presses happen one by one while the assertion walks
        // through the second sequence.
        Assert.Equal(rows.Skip(1).Append(rows[3]).Select(row => row.RaiseForGold), rows.Select(_ => Press(Key.Down)));
        Assert.Same(rows[3].RaiseForSoul, Press(Key.Right));
        // From row 3 the focus goes up through the prices in souls. Row 1 has none, so the second
        // press lands on its price in gold instead. The array evaluates its elements from left to
        // right, which keeps the presses in order.
        Assert.Equal([rows[2].RaiseForSoul, rows[1].RaiseForGold], new[] { Press(Key.Up), Press(Key.Up) });

        Focus.Set(rows[2].RaiseForGold);
        SetLevel(2, UtilityGame.MAX_EQUIPMENT_LEVEL);      // the last level: both prices of the row disappear
        Assert.DoesNotContain(Focus.Widget, rows.Select(row => row.RaiseForSoul));

        void SetLevel(int piece, int level)
        {
            EquipmentStat.All[piece].Level = level;
            ResourcesUtil.Instance.AddResource(TypeResources.Resources, (int)TypeResourcesValue.Gold, 1_000_000, save: true);       // refreshes the window
            stage.RunFor(1);
        }
    }

    [Fact]
    public void Focus_of_a_hidden_button_does_not_jump_to_the_purses()
    {
        OpenLate(TypeWindowInMainMenu.DailyQuestAchievement);
        var last = stage.Find<QuestWindowView>()!.Window.Put<Button>("last", new(720, 104, 130, 44));          // right below the purses
        stage.RunFor(0.1f);
        Focus.Set(last);
        stage.RunFor(0.1f);
        last.Object.Hide();
        stage.RunFor(1);
        // An empty focus fails here too, since null is not a Button.
        Assert.True(Focus.Widget is Button, $"the keys rest on {Focus.Widget?.Object.Name}");
    }
}
