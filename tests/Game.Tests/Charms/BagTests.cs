/*
 * Exercises the bag of the menu: wearing charms, selling, buying slots, opening chest items,
 * combining fragments and choosing items for an exchange. A typical test opens the menu, gives the
 * player items, opens the bag, picks a cell and presses the main button, then compares the wallet
 * and the current window. The helpers find cells by the displayed name, so the list that holds an
 * item has to be chosen before it can be picked. Several actions wait for a confirmation, and
 * nothing is paid or used up before it is given. Some tests change rows of the loaded tables to
 * get prices or contents that are known in advance.
 */
using Krelo.Charms;
using Krelo.Core;
using Krelo.Data;
using Krelo.Engine;
using Krelo.Modes;
using Krelo.Profile;
using Krelo.Ui;
using static Krelo.Ui.TypeWindowInMainMenu;

namespace Krelo.Tests.Charms;

public class BagTests : CharmsTest
{
    /// <summary>
    /// Ids from the accessory table. Two charms of the same kind share such an id and differ in
    /// idOnInventory, which is what a hero's hooks store.
    /// </summary>
    const int Pin = 0, Sandal = 1, Cake = 2;

    BagView OpenBag()
    {
        Open<ControlUIAccessories>(Accessories);
        return View<BagView>();
    }

    /// <summary>
    /// Turns a table id into the inventory id of the nth charm of that kind. It throws if the
    /// player owns fewer.
    /// </summary>
    static int Charm(int id, int nth = 0) => Wallet.GetResourceAccessory().Where(charm => charm.idItem == id).ElementAt(nth).idOnInventory;

    /// <summary>The cell that shows an item with this name.</summary>
    static InventoryCell Cell(InventoryGrid things, string name) =>
        Enumerable.Range(0, things.Count).Select(things.CellOf).First(cell => cell?.Item?.Look.Name == name)!;
    /// <summary>
    /// With several equal items the first cell is clicked. An item outside the chosen list has no
    /// cell, and the search throws.
    /// </summary>
    static void Pick(BagView bag, TypeResources kind, int id) => Cell(bag.Items, AccessoriesHelper.GetItemData(kind, id)!.NameLocalize).Click();

    [Fact]
    public void Double_click_equips_a_charm_without_taking_it_off_again()
    {
        OpenMenu();
        menu.Object.Add<ScreenRoot>();
        // Lifts the hero above the level that the charms require, which would otherwise keep them
        // from being equipped.
        Hub.UpdateLevelPlayer(20, 0);
        Give(TypeResources.Accessory, Pin);
        var bag = OpenBag();
        Pick(bag, TypeResources.Accessory, Pin);
        stage.RunFor(1);
        Press();
        Press();
        Assert.NotNull(Wearing.CharmOn(0));
        // The pause makes the next press a click of its own. It takes the charm off, which proves
        // that the second press of the pair was ignored and not merely without effect on this
        // button.
        stage.RunFor(0.6f);
        Press();
        Assert.Null(Wearing.CharmOn(0));

        // Sends pointer input instead of calling Click, because the time between presses matters.
        // One call lasts 0.1 seconds, so two in a row are close enough to count as a double click.
        void Press()
        {
            var input = stage.Service<Input>();
            var button = bag.Actions.Main;
            input.MovePointer(button.Object.ToWorld(button.Area.Centre));
            input.PressPointer();
            stage.RunFor(0.05f);
            input.PressPointer(false);
            stage.RunFor(0.05f);
        }
    }

    [Fact]
    public void Charms_can_be_equipped_swapped_and_taken_off()
    {
        OpenMenu();
        Hub.UpdateLevelPlayer(20, 0);
        foreach (int id in new[] { Pin, Pin, Sandal, Cake }) Give(TypeResources.Accessory, id);
        var heard = Events(EventID.ChangeAccessoryEquipped);
        var bag = OpenBag();
        // Translates the hooks of the current hero into table ids, with -1 for an empty hook.
        List<int> Worn() =>
            [.. Hub.GetCurrDataPlayerCreated().IdAccessory.Select(id => Wallet.GetItemByIdOnInventory(TypeResources.Accessory, id)?.idItem ?? -1)];
        Pick(bag, TypeResources.Accessory, Pin);
        bag.Actions.Main.Click();
        Assert.Equal([Pin, -1], Worn());
        Assert.Equal([true, false], bag.Hooks.Charms.Select(hook => hook.Charm != null));
        Wallet.GetResourceAccessory().Find(charm => charm.idItem == Pin && charm.idOnInventory != Hub.GetCurrDataPlayerCreated().IdAccessory[0])!.level = 3;
        Pick(bag, TypeResources.Accessory, Sandal);
        bag.Actions.Main.Click();
        Pick(bag, TypeResources.Accessory, Cake);
        // Both hooks are taken by now, by Pin and Sandal. The choice of hook 1 decides that Cake
        // replaces Sandal and Pin stays.
        bag.Actions.ChooseSwap(1);
        bag.Actions.Main.Click();
        Assert.Equal([Pin, Cake], Worn());
        // One event for each of Pin, Sandal and Cake; the swap counts once and not as taking off
        // and putting on.
        Assert.Equal(3, heard.Count);
        View<InventoryUIController>().UnEquipItem(0);
        Assert.Equal([-1, Cake], Worn());
        Assert.Equal([null, Tables.AccessoriesDataDict[Cake].NameLocalize], bag.Hooks.Charms.Select(hook => hook.Charm?.Look.Name));
        // Starts the game anew to show that the hooks were saved. The time service has to be
        // provided again for the new stage before play begins.
        Restart();
        stage.Provide<ServerTimeService>(serverTime);
        Play();
        Assert.Equal([-1, Cake], Worn());
    }

    /// <summary>
    /// The bag starts with charms when it is empty. Once there are materials only, it moves to
    /// their list, and it stays there when a charm arrives later.
    /// </summary>
    [Fact]
    public void Inventory_opens_at_a_list_that_has_items()
    {
        OpenMenu();
        Assert.Equal(BagList.Charms, OpenBag().Lists.Chosen);
        Leave();
        Give(TypeResources.Materials, 5, 2);
        Assert.Equal(BagList.Materials, OpenBag().Lists.Chosen);
        Leave();
        Give(TypeResources.Accessory, Pin);
        Assert.Equal(BagList.Materials, OpenBag().Lists.Chosen);           // the list stays selected while it has items

        // Closes the window and lets the closing finish, so that the next OpenBag really opens it
        // again and chooses a list anew.
        void Leave()
        {
            menu.CloseToNonePopup();
            RunFor(0.5f);
        }
    }

    [Fact]
    public void Charm_that_cannot_be_worn_gives_the_reason()
    {
        OpenMenu();
        Give(TypeResources.Accessory, Pin, 2);
        Give(TypeResources.Accessory, 43);                 // restricted to one hero
        var bag = OpenBag();
        var pin = Wallet.GetResourceAccessory().Find(charm => charm.idItem == Pin)!;
        var level = Tables.AccessoriesDataDict[Pin].levelRequired;
        // WhyNot gives the text shown to the player, or null if nothing stands against wearing the
        // charm. Wear applies the same rule and returns false.
        Assert.Equal(UtilityGame.LevelRequired(level), Wearing.WhyNot(pin, 0));
        Assert.False(Wearing.Wear(pin, 0));
        Hub.UpdateLevelPlayer(60, 0);
        Assert.True(Wearing.Wear(pin, 0));
        // The second Pin is refused in the free hook because a charm of the same kind is already
        // worn in the other one.
        Assert.Equal(UtilityGame.EquippedAccessory, Wearing.WhyNot(Wallet.GetResourceAccessory().Find(charm => charm.idItem == Pin && charm != pin)!, 1));
        Assert.Contains(Data.GetHero(2).Name, Wearing.WhyNot(Wallet.GetResourceAccessory().Find(charm => charm.idItem == 43)!, 1));
        Hub.CreateHero(1, "Bert");
        Hub.SelectPlayerStartGame(1);
        // Pin is still worn by the first hero, Anna, while Bert is now the current one. The reason
        // names the wearer, and the charm can't be sold either.
        Assert.Equal(UtilityGame.EquippedBuyName("Anna"), Wearing.WhyNot(pin, 0));
        Assert.Equal((Worn.ByAnother, false), (Wearing.WornStateOf(pin), Selling.CanSell(pin)));
        bag.SellMany.Click();
        Assert.Contains(Enumerable.Range(0, 2).Select(bag.Items.CellOf), cell => cell!.DisabledReason == UtilityGame.EquippedBuyName("Anna"));
    }

    [Fact]
    public void Sale_pays_the_displayed_price_exactly_once()
    {
        OpenMenu();
        Give(TypeResources.Materials, 5, 250);
        var bag = OpenBag();
        bag.Lists.Chosen = 1;
        Pick(bag, TypeResources.Materials, 5);
        bag.Actions.Amount.Value = 40;
        long gold = Has(TypeResourcesValue.Gold);
        int price = Tables.MaterialsDataDict[5].priceSell.value;
        // The button only asks. Gold has to stay the same until the question is answered with yes.
        bag.Actions.Main.Click();
        Assert.Equal(gold, Has(TypeResourcesValue.Gold));
        Yes();
        // 250 pieces less the 40 chosen leave 210, and the price is paid 40 times.
        Assert.Equal((210L, gold + 40 * price), (Has(TypeResources.Materials, 5), Has(TypeResourcesValue.Gold)));
        RunFor(0.5f);
        Assert.StartsWith(Localize.GetLocalizedString("notification_got"), NotificationText);
        // The wallet has no stack with inventory id 99. The sale is refused with -1, whatever
        // count the passed object claims to have.
        Assert.Equal(-1, Selling.Sell(new ItemStack { type = TypeResources.Materials, idItem = 5, idOnInventory = 99, count = 5 }, 5));
    }

    /// <summary>
    /// The tenth is taken from the whole stack and rounded down: 7 pieces at 3 are worth 21 and
    /// bring 2 pumpkins, 3 pieces at 60 are worth 180 and bring 18.
    /// </summary>
    [Theory]
    [InlineData(3, 7, 2)]
    [InlineData(60, 3, 18)]
    public void Winter_event_pays_a_tenth_of_the_price_in_pumpkins(int each, int count, int pumpkins)
    {
        OpenMenu();
        // Switches the winter event on, in which sales pay in event coins instead of gold.
        Hub.isEndNoelEvent = false;
        Tables.MaterialsDataDict[5]._priceSell = new(TypeResources.Resources, 0, each);
        Give(TypeResources.Materials, 5, count);
        var things = Wallet.GetResourceMaterials()[0];
        Assert.True(count * Selling.PriceOf(things, 1) <= pumpkins);           // selling one by one must not bring more
        Assert.Equal(pumpkins, Selling.Sell(things, count));
        Assert.Equal(pumpkins, Has(TypeResourcesValue.EventCoin));
        Give(TypeResources.Accessory, Pin);
        Wallet.GetResourceAccessory()[0].level = 1;
        // A charm at level 1 counts twice its table price. The doubling comes before the division,
        // so rounding happens only once, at the end.
        Assert.Equal(Tables.AccessoriesDataDict[Pin].priceSell.value * 2 / 10, Selling.Sell(Wallet.GetResourceAccessory()[0], 1));
    }

    [Fact]
    public void Stack_worth_less_than_one_pumpkin_cannot_be_sold()
    {
        OpenMenu();
        Hub.isEndNoelEvent = false;
        Tables.MaterialsDataDict[5]._priceSell = new(TypeResources.Resources, 0, 5);
        Give(TypeResources.Materials, 5, 1);
        var bag = OpenBag();
        bag.Lists.Chosen = 1;
        // At a price of 5 one piece is worth half a pumpkin, which rounds down to 0. The reason
        // names 2 as the smallest number, since 2 * 5 / 10 gives 1.
        Assert.Equal((true, Localize.GetLocalizedString("sell_too_few").Replace("{0}", "2")), (bag.Actions.Main.IsDisabled, bag.Actions.Main.DisabledReason));
        // The rule holds in the sale itself and not just in the button, so a direct call is
        // refused as well.
        Assert.Equal(-1, Selling.Sell(Wallet.GetResourceMaterials()[0], 1));
        Give(TypeResources.Materials, 5, 1);
        Assert.Equal(1, Selling.Sell(Wallet.GetResourceMaterials()[0], 2));
    }

    [Fact]
    public void Items_can_be_sold_in_bulk_by_type_and_individually()
    {
        OpenMenu();
        foreach (int id in new[] { Pin, Pin, Sandal, 16, 34, 83 }) Give(TypeResources.Accessory, id);
        Give(TypeResources.Materials, 5, 250);
        // Sandal is worn and must therefore survive the bulk sale, even if its kind and rarity
        // match.
        Hub.GetCurrDataPlayerCreated().IdAccessory[0] = Charm(Sandal);
        var bag = OpenBag();
        Assert.True(bag.Card.Object.IsShown);
        bag.SellMany.Click();
        Assert.False(bag.Card.Object.IsShown);             // replaced by the sale panel
        Assert.True(bag.Sale.Pick.IsDisabled);
        bag.Sale.Object.Find("kind0")!.Get<Toggle>()!.Click();
        Assert.True(bag.Sale.Pick.IsDisabled);                 // a rarity is required too
        bag.Sale.Grades.Choose(0);
        // Selects the charms of the chosen kind and rarity, here the two Pins. Nothing is sold
        // until the sale is confirmed.
        bag.Sale.Pick.Click();
        bag.Lists.Chosen = 1;
        Enumerable.Range(0, 3).Select(bag.Items.CellOf).Last()!.Click();       // the stack of 52
        long gold = Has(TypeResourcesValue.Gold);
        bag.Sale.Confirm.Click();
        Assert.DoesNotContain(Localize.GetLocalizedString("contains_elite"), NotificationText);
        // Answering no keeps the selection. The Pins, the stack of materials and charm 83, chosen
        // next, are all sold together in the end.
        PopupManager.Instance.controlNotification.ClickBtnNo();
        bag.Lists.Chosen = 0;
        // A single elite charm in the selection is enough to bring the extra warning, which was
        // absent a moment ago.
        Pick(bag, TypeResources.Accessory, 83);
        bag.Sale.Confirm.Click();
        Assert.Contains(Localize.GetLocalizedString("contains_elite"), NotificationText);
        Yes();
        int Price(int id) => Tables.AccessoriesDataDict[id].priceSell.value;
        Assert.Equal(gold + 2 * Price(Pin) + Price(83) + 52 * Tables.MaterialsDataDict[5].priceSell.value, Has(TypeResourcesValue.Gold));
        Assert.Equal([34, 16, Sandal], Wallet.GetResourceAccessory().Select(charm => charm.idItem));
        // The sold stack of 52 leaves 198 of the 250 materials. The sale panel closes and the card
        // of the selected item returns.
        Assert.Equal((198, false, true), ((int)Has(TypeResources.Materials, 5), bag.Sale.Object.IsShown, bag.Card.Object.IsShown));
    }

    [Fact]
    public void Slots_are_unlocked_by_level_and_sold_for_cinnabar()
    {
        OpenMenu();
        Player.slotInventoryUnlockFree = 40;
        Give(TypeResources.FragmentAccessory, 66, 1200);
        var bag = OpenBag();
        bag.Lists.Chosen = BagList.Charms;
        Assert.Equal(100, bag.Items.Count);
        bag.Items.View.Scroll = new(0, 500);
        // Cells can be null while they are scrolled out of view, so the test scrolls down first
        // and accepts both a missing and an empty cell.
        Assert.Null(bag.Items.CellOf(39)?.Item);
        bag.Lists.Chosen = 2;
        Assert.Equal(1, Player.Inventory.UsedSlots(TypeResources.Cards));
        Assert.NotNull(bag.Items.CellOf(1)!.Item);       // two stacks, which count as one slot
        long soul = Has(TypeResourcesValue.Soul);
        var pack = Tables.slotPurchaseData[1];
        bag.BuySlots.Click();
        menu.GetPanelPopup(PopupBuySlotInventory)!.Get<BiggerBagView>()!.Buy[1].Click();
        // The purchase counts for the list that was chosen when the button was pressed. List 2
        // holds no charms, so SlotOtherPurchase grows and SlotAccessoryPurchase stays 0.
        Assert.Equal((pack.slot, 0, soul - pack.price.value, Accessories),
            (Player.SlotOtherPurchase, Player.SlotAccessoryPurchase, Has(TypeResourcesValue.Soul), menu.currentWindow));
        Yes();
        // With this many slots bought the shop no longer opens. The player stays in the bag and
        // gets a notification instead.
        Player.SlotOtherPurchase = 950;
        bag.BuySlots.Click();
        Assert.Equal(Accessories, menu.currentWindow);
        Assert.NotEqual("", NotificationText);
    }

    [Theory, InlineData(false), InlineData(true)]
    public void Bought_chest_item_is_opened_if_the_inventory_has_space(bool isFull)
    {
        OpenMenu();
        // With a single slot, one crystal is enough to make the inventory full.
        Player.slotInventoryUnlockFree = 1;
        if (isFull) Give(TypeResources.Crystals, 1);
        var parcel = Data.generalGameData.listItemShopAccessories.Find(row => row.type == TypeResources.ChestItem)!;
        Assert.StartsWith("1025 :gold: (50% chance)", ItemDisplays.DetailsOf(parcel.type, parcel.idItem).Effects);
        Wallet.BuyItembyIngameMoneySuccess(parcel, parcel.price);
        // With space the chest item is used up at once and none is left; without space it is kept
        // as an item. The window with the received items opens in both cases.
        Assert.Equal((isFull ? 1L : 0, ShowItems), (Has(TypeResources.ChestItem, parcel.idItem), menu.currentWindow));
    }

    [Fact]
    public void Chest_items_can_be_opened_and_fragments_combined()
    {
        OpenMenu();
        Give(TypeResources.ChestItem, 0, 5);
        Give(TypeResources.FragmentAccessory, 66, 30);
        Give(TypeResources.FragmentRarityAccessory, 2, 25);
        var bag = OpenBag();
        bag.Lists.Chosen = 2;
        Pick(bag, TypeResources.ChestItem, 0);
        bag.Actions.Amount.Value = 3;
        bag.Actions.Main.Click();
        // Three of the five chest items are opened, as set in the amount, and two remain.
        Assert.Equal((2L, ShowItems), (Has(TypeResources.ChestItem, 0), menu.currentWindow));
        RunFor(2);
        menu.BackGlobalWindow();
        Pick(bag, TypeResources.FragmentAccessory, 66);
        bag.Actions.Main.Click();
        Assert.Equal((0L, 1L), (Has(TypeResources.FragmentAccessory, 66), Has(TypeResources.Accessory, 66)));
        Yes();
        Pick(bag, TypeResources.FragmentRarityAccessory, 2);
        serverTime.IsConnected = false;
        bag.Actions.Main.Click();
        // Combining fragments by rarity needs the server's time. Without a connection the 25
        // fragments have to stay untouched.
        Assert.Equal((25L, Localize.GetLocalizedString("internet_required")), (Has(TypeResources.FragmentRarityAccessory, 2), NotificationText));
        Yes();
        // The connection is back, but the reply is held until Answer is called, which leaves time
        // to change the selection in between.
        serverTime.IsConnected = serverTime.IsSlow = true;
        bag.Actions.Main.Click();
        Pick(bag, TypeResources.ChestItem, 0);             // the confirmed action must ignore a later selection
        serverTime.Answer();
        // Combining took 20 of the 25 fragments and brought a second charm, next to the one made
        // from fragments of item 66. The two chest items selected meanwhile are still there.
        Assert.Equal((5L, 2L, 2), (Has(TypeResources.FragmentRarityAccessory, 2), Has(TypeResources.ChestItem, 0), Wallet.GetResourceAccessory().Count));
        Assert.Equal(RarityType.ELITE, Tables.AccessoriesDataDict[Wallet.GetResourceAccessory().Find(charm => charm.idItem != 66)!.idItem].rarity);
    }

    [Theory, InlineData(1), InlineData(3)]
    public void Content_of_several_chest_items_is_summed_up(int parcels)
    {
        OpenMenu();
        Give(TypeResources.ChestItem, 0, 3);
        var inside = Tables.ChestItemRateData.Find(row => row.id == 0)!.itemAndRate;
        // Leaves one row in the table of contents, so that the result doesn't depend on chance.
        inside.RemoveRange(1, inside.Count - 1);
        var thing = inside[0].itemRange;
        var each = inside[0].itemRange.GetValueGrowUp(Player.bonusLevelUp).value;
        long before = Has(thing.type, thing.id);
        // Single fails if there is one entry for each chest item. Three of them have to give one
        // entry with three times the value, and the wallet has to grow by the same sum.
        var gift = Assert.Single(Unpacking.Open(Wallet.GetItemsByIdItem(TypeResources.ChestItem, 0)[0], parcels)!.allItem);
        Assert.Equal((each * parcels, before + each * parcels, 3L - parcels), (gift.value, Has(thing.type, thing.id), Has(TypeResources.ChestItem, 0)));
    }

    [Fact]
    public void Full_inventory_is_reported_before_items_are_used_up()
    {
        OpenMenu();
        Player.slotInventoryUnlockFree = 1;
        // Takes the only slot, so there is no room for the charm that the fragments would become.
        Give(TypeResources.Accessory, Pin);
        Give(TypeResources.FragmentAccessory, 66, 30);
        var bag = OpenBag();
        bag.Lists.Chosen = 2;
        bag.Actions.Main.Click();
        Assert.Equal((30L, TypeWindowInMainMenu.PopupFullSlot), (Has(TypeResources.FragmentAccessory, 66), menu.currentWindow));
        int fights = 0;
        menu.BackGlobalWindow();
        // The callback stands for the fight the player was about to start. Playing anyway calls it
        // once and closes the popup, which leads back to the bag.
        menu.PostEvent(EventID.ShowFullSlotPopup, new FullSlotOutbound(() => fights++, TypeResources.Accessory));
        menu.GetPanelPopup(TypeWindowInMainMenu.PopupFullSlot)!.Get<FullBagView>()!.PlayAnyway.Click();
        Assert.Equal((1, Accessories), (fights, menu.currentWindow));
        menu.PostEvent(EventID.ShowFullSlotPopup, new FullSlotOutbound(callBackPlay: null, TypeResources.Materials));
        menu.GetPanelPopup(TypeWindowInMainMenu.PopupFullSlot)!.Get<FullBagView>()!.OpenBag.Click();
        Assert.Equal((1, Accessories), (bag.Lists.Chosen, menu.currentWindow));              // the list that is full
    }

    [Fact]
    public void New_items_are_marked_until_the_inventory_is_opened_again()
    {
        Play();
        // Sandal arrives before the menu is opened and is not marked, while Pin arrives afterwards
        // and is.
        Give(TypeResources.Accessory, Sandal);
        OpenMenu();
        Give(TypeResources.Accessory, Pin);
        bool IsNew(BagView bag, int id) => Cell(bag.Items, Tables.AccessoriesDataDict[id].NameLocalize).Item!.IsNew;
        var bag = OpenBag();
        Assert.Equal((true, false), (IsNew(bag, Pin), IsNew(bag, Sandal)));
        menu.BackGlobalWindow();
        RunFor(0.5f);
        // Opening the bag a second time is what removes the mark; closing it alone isn't checked.
        Assert.False(IsNew(OpenBag(), Pin));
    }

    [Fact]
    public void Items_can_be_chosen_for_an_exchange()
    {
        OpenMenu();
        foreach (int id in new[] { 16, 16, 17, 18 }) Give(TypeResources.Accessory, id);
        var charms = Wallet.GetResourceAccessory();
        charms[0].level = 4;
        Hub.GetCurrDataPlayerCreated().IdAccessory[0] = Charm(17);
        List<ItemAccessories>? given = null;
        menu.PostEvent(EventID.ChooseItem, new DataChooseItem { numberChoose = 2, items = [.. charms], actionChoose = chosen => given = chosen });
        var view = menu.GetPanelPopup(ChooseItem)!.Get<ChooserView>()!;
        // Charms that can be chosen come first, and the worn 17 is moved to the end although it
        // was received before 18.
        Assert.Equal([16, 16, 18, 17],
            Enumerable.Range(0, 4).Select(i => Tables.listAccessoriesData.Find(charm => charm.NameLocalize == view.Items.CellOf(i)!.Item!.Look.Name)!.id));
        view.Items.CellOf(3)!.Click();                    // worn, so it can't be chosen
        view.Fill.Click();
        // Fill has taken the first two cells, which is the full number of 2. This click gives one
        // of them back and makes room for the third cell, so 16 and 18 remain.
        view.Items.CellOf(0)!.Click();
        view.Items.CellOf(2)!.Click();
        view.Confirm.Click();
        Assert.Equal([16, 18], given!.Select(charm => charm.idItem));
        Assert.Equal(None, menu.currentWindow);
    }

    [Fact]
    public void Charm_names_the_stage_that_unlocks_charms()
    {
        OpenMenu();
        var charm = AccessoriesHelper.GetAccessoryData(Pin);
        // The text counts maps and stages from 1, so "1, 6" is the stage that the next call wins
        // as (0, 5). After that victory the notice turns to the required level.
        Assert.Equal(UtilityGame.Format(Localize.GetLocalizedString("pass_stage_unlock_feature"), 1, 6), ItemDisplays.DetailsOfNew(charm).Notice);
        MapLevelManager.Instance.WinStage(0, 5);
        Assert.Equal(UtilityGame.LevelRequired(charm.levelRequired), ItemDisplays.DetailsOfNew(charm).Notice);
    }

    [Fact]
    public void Charm_can_be_worn_from_its_required_level_on()
    {
        OpenMenu();
        Give(TypeResources.Accessory, Pin, 1);
        var pin = Wallet.GetResourceAccessory().Find(charm => charm.idItem == Pin)!;
        int level = Tables.AccessoriesDataDict[Pin].levelRequired;
        Hub.UpdateLevelPlayer(level - 2, 0);               // levels are counted from 0
        Assert.Equal(UtilityGame.LevelRequired(level), Wearing.WhyNot(pin, 0));
        // One below the required number is enough: a required level of 5, for example, is reached
        // when the stored level is 4.
        Hub.UpdateLevelPlayer(level - 1, 0);
        Assert.Null(Wearing.WhyNot(pin, 0));
    }
}
