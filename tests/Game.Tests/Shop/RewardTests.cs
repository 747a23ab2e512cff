/*
 * Tests how received items are presented: the reward window, the wheel's prize window, and the
 * cells and rows that show single rewards. Most tests open a menu with its own PanelController,
 * then post an event or fill a widget and click it. The reward windows ignore clicks while they
 * animate, so tests let time run with RunFor before they close one. Item details are observed
 * through listeners for the ShowInfoItem event, not through a real info popup.
 */
using Krelo.Core;
using Krelo.Data;
using Krelo.Engine;
using Krelo.Ui;
using static Krelo.Ui.TypeWindowInMainMenu;

namespace Krelo.Tests.Shop;

public class RewardTests : ProfileTest
{
    PanelController menu = null!;

    /// <summary>
    /// Fetches the popup from the menu on each call, so the title read is the one of the reward
    /// shown at that moment.
    /// </summary>
    RewardPopup Popup(TypeWindowInMainMenu type = ShowItems) => menu.GetPanelPopup(type)!.Get<RewardPopup>()!;

    void OpenMenu()
    {
        Play();
        // Has to follow Play, which sets up the game that the controller belongs to.
        menu = new SceneObject("menu").Add<PanelController>();
    }

    static ItemDataPost Gift(string title, params Item[] items) => new(new() { allItem = [.. items] }, title: title, isKeepParent: true);

    [Fact]
    public void Simultaneous_rewards_are_shown_one_after_the_other()
    {
        OpenMenu();
        // Posts three rewards without a frame in between, so the second and third have to wait
        // behind the first.
        foreach (var title in new[] { "one", "two", "three" }) menu.PostEvent(EventID.ReceiveItemData, Gift(title, Coins(TypeResourcesValue.Gold, 5)));
        foreach (var title in new[] { "one", "two", "three" })
        {
            Assert.Equal((ShowItems, title), (menu.currentWindow, Popup().Window.Title.Text));
            menu.BackGlobalWindow();
            Assert.Equal(ShowItems, menu.currentWindow);   // can't be closed during the animation
            RunFor(1);
            // Claiming a reward brings up the next in posting order; after "three" the menu has no
            // window left.
            Popup().Claim.Click();
        }
        Assert.Equal(None, menu.currentWindow);
    }

    [Fact]
    public void Reward_window_hidden_during_its_animation_can_be_closed_later()
    {
        OpenMenu();
        menu.PostEvent(EventID.ReceiveItemData, Gift("one", Coins(TypeResourcesValue.Gold, 5)));
        // Hides the window before its animation has run, then lets a second pass while it is
        // hidden. Claim must still work once the window is back, so an interrupted animation may
        // not leave it locked.
        menu.HideCurrentPanel();
        RunFor(1);
        menu.ShowCurrentPanel();
        RunFor(1);
        Popup().Claim.Click();
        Assert.Equal(None, menu.currentWindow);
    }

    [Fact]
    public void Wheel_prizes_are_sorted_and_block_the_next_spin_until_shown()
    {
        OpenMenu();
        var prizes = (RewardItems)menu.GetPanelPopup(ShowTenItems)!;
        var turns = 0;
        var seen = 0;
        // The items are given as gold, material 1, material 0, while the cells are expected to
        // show material 0, material 1, gold, followed by four dumplings that aren't in the gift's
        // own list.
        var gift = Gift("wheel", Coins(TypeResourcesValue.Gold, 5), new(TypeResources.Materials, 1, 2), new(TypeResources.Materials, 0, 2));
        gift.data.pu = 2;
        prizes.Open(gift, spin1: null, () => turns++, randomPosItem: false);
        prizes.ShowEffect(() => seen++);
        var cells = prizes.Object.GetAllInDescendants<RewardCell>().Select(cell => cell.Reward!);
        Assert.Equal([AccessoriesHelper.GetItemData(TypeResources.Materials, 0)!.NameLocalize,
            AccessoriesHelper.GetItemData(TypeResources.Materials, 1)!.NameLocalize,
            Localize.GetLocalizedString("gold"), "Hot Dumpling", "Old Dumpling", "Quick Dumpling", "Big Dumpling"], cells.Select(look => look.Name));
        // Gold is still first in the gift itself, so sorting for display must not reorder the
        // caller's list.
        Assert.Equal(Coins(TypeResourcesValue.Gold, 5).type, gift.data.allItem[0].type);
        // A null spin1 hides the button for a single spin, while the one with a callback stays
        // visible.
        Assert.Equal((false, true), (prizes.btnSpin1.Object.IsShown, prizes.btnSpin10.Object.IsShown));
        RunFor(1);
        // One second is too early: neither the spin button nor Close has an effect, and both
        // counters stay at 0. After two more seconds, the same click spins once and closes the
        // window.
        prizes.btnSpin10.Click();
        prizes.Close();
        Assert.Equal((0, 0, true), (seen, turns, prizes.IsOpened));
        RunFor(2);
        prizes.btnSpin10.Click();
        Assert.Equal((1, 1, false), (seen, turns, prizes.IsOpened));
    }

    [Fact]
    public void Reward_cell_shows_any_item_and_opens_its_details()
    {
        OpenMenu();
        var told = new List<string>();
        menu.RegisterListener(EventID.ShowInfoItem, (_, thing) => told.Add(((BaseItem)thing!).NameLocalize));
        // Puts the tested component on the same object as a new 96 by 96 cell, so the two kinds
        // can be compared with the same item.
        T Cell<T>() where T : ItemGiftCode, new() => new SceneObject("page").Put<RewardCell>("cell", new(0, 0, 96, 96)).Object.Add<T>();
        var plain = Cell<ItemGiftCode>();
        var view = Cell<ItemView>();
        foreach (var cell in new[] { plain, view }) cell.SetItem(new(TypeResources.Recipes, 45, 1));
        // The same recipe has an overlay only in an ItemView; a plain ItemGiftCode leaves it out.
        Assert.Equal((true, false), (plain.Cell.Reward!.Overlay == null, view.Cell.Reward!.Overlay == null));
        view.SetItem(new(TypeResources.FragmentAccessory, 21, 3));
        Assert.NotNull(view.Cell.Reward.Overlay);
        // A material clears the overlay left by the fragment before it, and 12345 is shortened to
        // "12.3K".
        view.SetItem(new(TypeResources.Materials, 0, 12345));
        Assert.Equal((null, "12.3K"), (view.Cell.Reward.Overlay, view.Cell.Reward.Amount));
        foreach (int grade in new[] { 1, 3 })              // fragments of any charm have the colour of their rarity
        {
            view.SetItem(new(TypeResources.FragmentRarityAccessory, grade, 2));
            Assert.Equal(grade, view.Cell.Reward.Rarity);
        }
        view.SetItem(new(TypeResources.Materials, 0, 12345));
        view.Cell.Click();
        var before = view.Cell.Reward;
        view.SetItem(new(TypeResources.Skin, 0, 9999));
        Assert.Same(before, view.Cell.Reward);             // an unknown costume is ignored
        // For costumes, the third number selects the costume instead of an amount: -1 and 3 give
        // the same name as GetSkinData(0, 3).
        view.SetItem(new(TypeResources.Skin, -1, 3));
        Assert.Equal(Data.GetSkinData(0, 3)!.SkinName, view.Cell.Reward.Name);
        view.Cell.Click();                                 // costumes have no info popup
        Assert.Equal([AccessoriesHelper.GetItemData(TypeResources.Materials, 0)!.NameLocalize], told);
    }

    [Fact]
    public void Reward_cell_is_clickable_for_items_but_not_for_money()
    {
        OpenMenu();
        var told = new List<string>();
        menu.RegisterListener(EventID.ShowInfoItem, (_, thing) => told.Add(((BaseItem)thing!).NameLocalize));
        int clicks = 0;
        stage.Service<WidgetInput>().Clicked += _ => clicks++;
        var cell = new SceneObject("page").Add<ScreenRoot>(r => r.Order = 1000).Put<RewardCell>("cell", new(0, 0, 96, 96));
        // Three clicks go through the Input service, but only the accessory and the chest count.
        // The souls must cause neither an info event nor a Clicked event.
        foreach (var item in new[] { Coins(TypeResourcesValue.Soul, 5), new Item(TypeResources.Accessory, 3, 1), new(TypeResources.ChestItem, 0, 2) })
        {
            cell.Reward = Reward.Of(item);
            stage.Update();
            stage.Service<Input>().ClickOn(cell);
            RunFor(0.2f);
        }
        Assert.Equal([AccessoriesHelper.GetAccessoryData(3)!.NameLocalize, AccessoriesHelper.GetItemData(TypeResources.ChestItem, 0)!.NameLocalize], told);
        Assert.Equal(2, clicks);
    }

    [Fact]
    public void Reward_row_opens_item_details_unless_a_handler_is_attached()
    {
        OpenMenu();
        int told = 0, picked = -1;
        menu.RegisterListener(EventID.ShowInfoItem, (_, _) => told++);
        var row = new SceneObject("page").Put<RewardRow>("row", new(0, 0, 400, 96));
        row.Fill([Reward.Of(new Item(TypeResources.Accessory, 3, 1)), Reward.Of(new Item(TypeResources.Accessory, 4, 1))]);
        row.Cells[1].Click();
        Assert.Equal(1, told);
        // From here on, the handler gets the cell's index and the info event is no longer sent, so
        // told stays at 1.
        row.Picked += index => picked = index;
        row.Cells[1].Click();
        Assert.Equal((1, 1), (told, picked));
    }
}
