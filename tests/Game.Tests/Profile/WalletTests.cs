/*
 * Checks how the wallet and the inventory add, remove, group, sort and price resources, and what
 * remains of a change after a save or a restart. Each test calls Play to get a hero, one of them
 * after preparing the stored text with Begin. It then changes resources through the wallet, or
 * fields of the profile directly, and reads the result back through the wallet, the player or the
 * hero. The save argument matters: a change made with save: false stays in memory until something
 * else saves it.
 */
using Krelo.Core;
using Krelo.Data;
using Krelo.Profile;

namespace Krelo.Tests.Profile;

public class WalletTests : ProfileTest
{
    [Fact]
    public void Currencies_raise_their_events_and_never_become_negative()
    {
        Play();
        // Also listens for the achievement event, to show that adding does not raise it while
        // spending does.
        var heard = Events(EventID.ChangeGold, EventID.ChangeSoul, EventID.ChangeSkip, EventID.ChangeStamina, EventID.ChangeLadderPoint,
            EventID.ChangeCoinNormal,
            EventID.ChangeCoinVip, EventID.ChangeEventCoin, EventID.UpdateAchievementProcess);
        var before = Purse();
        // Each currency gets a different amount, so an amount that lands in the wrong currency
        // shows up in the differences.
        for (int currency = 0; currency < 8; currency++) Wallet.AddResource(TypeResources.Resources, currency, 10 + currency, save: false);
        Assert.Equal([10, 11, 12, 13, 14, 15, 16, 17], Purse().Zip(before, (now, then) => now - then));
        Assert.Equal([EventID.ChangeGold, EventID.ChangeSoul, EventID.ChangeSkip, EventID.ChangeStamina, EventID.ChangeLadderPoint, EventID.ChangeCoinNormal,
            EventID.ChangeCoinVip, EventID.ChangeEventCoin], heard);
        heard.Clear();
        long soul = Wallet.GetResourceSoul();
        // One more than the hero owns is already too much for the check.
        Assert.False(Wallet.CheckResource(Coins(TypeResourcesValue.Soul, (int)soul + 1)));
        // Removing 50 more than is owned empties the currency instead of making it negative, yet
        // the counter of spent souls grows by the full price, soul + 50.
        Wallet.SubResource(Coins(TypeResourcesValue.Soul, (int)soul + 50), save: true);
        Assert.Equal((0, soul + 50), (Wallet.GetResourceSoul(), Counter.allTimeCounterData.SpenedSoul));
        Assert.Equal([EventID.ChangeSoul, EventID.UpdateAchievementProcess], heard);
    }

    /// <summary>
    /// The order must follow the currency numbers 0 to 7, because the test compares position by
    /// position with the amounts it added in a loop.
    /// </summary>
    static long[] Purse() => [Wallet.GetResourceGold(), Wallet.GetResourceSoul(), Wallet.GetResourceSkip(), Wallet.GetResourceStamina(),
        Wallet.GetResourceLadderPoint(), Wallet.GetResourceCoinNormal(), Wallet.GetResourceCoinVip(), Wallet.GetResourceEventCoin()];

    [Fact]
    public void Inventory_shows_stacks_as_piles()
    {
        Play();
        // Materials are shown in piles of up to 99 (250 = 99 + 99 + 52) and fragments in piles of
        // up to 999 (1500 = 999 + 501). Recipes do not stack: each of the three has its own
        // idOnInventory.
        Wallet.AddResource([new(TypeResources.Materials, 5, 250), new(TypeResources.Recipes, 2, 3), new(TypeResources.FragmentAccessory, 66, 1500)],
            save: false);
        Assert.Equal([99, 99, 52], Wallet.GetResourceMaterials().Select(pile => pile.count));
        Assert.Equal([999, 501], Wallet.GetResourceFragmentAccessory().Select(pile => pile.count));
        Assert.Equal(3, Wallet.GetResourceRecipes().Select(recipe => recipe.idOnInventory).Distinct().Count());
        var second = Wallet.GetResourceRecipes()[1];
        // A recipe is removed by its idOnInventory and not by its idItem, so exactly this copy
        // disappears and the two others stay.
        Wallet.SubResource(TypeResources.Recipes, second.idOnInventory, 1, save: false);
        Assert.Equal((2, false), (Wallet.GetCountItemByIdItem(TypeResources.Recipes, 2), Wallet.GetResourceRecipes().Contains(second)));
        // The price of 200 is larger than any single pile, so it must be taken from the whole
        // stack: 250 - 200 = 50.
        Wallet.SubResource(new Item(TypeResources.Materials, 5, 200), save: false);
        Assert.Equal(50, Wallet.GetCountItemByIdItem(TypeResources.Materials, 5));
        Wallet.SubResource(new Item(TypeResources.Materials, 5, 50), save: true);
        // A stack that reaches zero is removed from the list and does not stay as an empty entry.
        Assert.Empty(Player.Inventory.materials);
        Wallet.AddResource(new Item(TypeResources.Materials, 5, int.MaxValue), save: false);
        // The count stops at int.MaxValue; a plain addition of 9 would wrap around to a negative
        // number.
        Wallet.AddResource(new Item(TypeResources.Materials, 5, 9), save: false);
        Assert.Equal(int.MaxValue, Player.Inventory.materials[0].count);
    }

    [Fact]
    public void Price_in_chests_removes_the_right_kind()
    {
        Play();
        var parcels = Data.accessoriesData.ChestItemData;
        // Added in the opposite order to the data, so that choosing a chest by its position
        // instead of its id could hit the wrong kind.
        foreach (var parcel in parcels.Take(3).Reverse()) Wallet.AddResource(TypeResources.ChestItem, parcel.id, 5, save: false);
        Wallet.SubResource(new Item(TypeResources.ChestItem, parcels[2].id, 2), save: true);
        Assert.Equal([5, 5, 3], parcels.Take(3).Select(parcel => Wallet.GetCountItemByIdItem(TypeResources.ChestItem, parcel.id)));
    }

    [Fact]
    public void Failed_changes_are_logged_and_the_others_are_applied()
    {
        Play();
        using var log = new LogLines();
        long gold = Wallet.GetResourceGold();
        // One bad entry makes the result false but does not stop the list: the gold before and
        // after it is added, 5 + 6 = 11.
        Assert.False(Wallet.AddResource([Coins(TypeResourcesValue.Gold, 5), new(TypeResources.PowerUp, 99, 1), Coins(TypeResourcesValue.Gold, 6)],
            save: false));
        Assert.Equal(gold + 11, Wallet.GetResourceGold());
        Assert.False(Wallet.SubResource(new Item(TypeResources.Accessory, 1, 1), save: true));
        // A level can be added but not removed, so the same arguments fail here and succeed in the
        // next call.
        Assert.False(Wallet.SubResource(TypeResources.Level, 1, 1, save: true));
        Assert.True(Wallet.AddResource(TypeResources.Level, 1, 1, save: true));
        Assert.Contains("Error : Dont Support for Accessory", log);
        // The gold was added with save: false, and no later call touches it. It must nevertheless
        // be in the profile that is loaded after the restart.
        Restart();
        Play();
        Assert.Equal(gold + 11, Wallet.GetResourceGold());
    }

    [Fact]
    public void Power_ups_are_separate_for_each_mode_and_never_negative()
    {
        Play();
        Wallet.AddAllPowerUp(TypeMode.SurvivalMode, 2);
        // The mode decides which list the wallet works on, so it must be set before the call.
        // Taking 5 from a stock of 2 leaves 0 for that power-up and 2 for the others.
        profileNeeds.Mode = TypeMode.SurvivalMode;
        Wallet.SubResource(TypeResources.PowerUp, 1, 5, save: true);
        Assert.Equal([2, 0, 2, 2], Hero.listDataPowerUpServival.Select(power => power.total));
        profileNeeds.Mode = TypeMode.RaidMode;
        // Compares references: the wallet hands out the list of the hero itself and not a copy.
        Assert.Same(Hero.listDataPowerUpMap, Wallet.GetResourcePowerUp());
    }

    [Fact]
    public void Power_up_bundle_is_added_to_survival_and_trick_mode()
    {
        Play();
        // A single number in the bundle applies to each power-up of both lists, while the list for
        // the map gets nothing.
        Assert.True(Wallet.ReceiveItem(new() { pu = 3 }));
        Assert.All(Hero.listDataPowerUpServival.Concat(Hero.listDataPowerUpTrickMode), power => Assert.Equal(3, power.total));
        Assert.DoesNotContain(Hero.listDataPowerUpMap, power => power.total > 0);
    }

    [Fact]
    public void Bought_slots_count_for_their_inventory_section()
    {
        Play();
        // Free and VIP slots count for all three sections, bought ones only for their own: 100 +
        // 10 + 5 = 115 for accessories, 100 + 10 + 3 = 113 for materials and 100 + 10 + 4 = 114
        // for the rest.
        Player.slotInventoryUnlockFree = 100;
        Player.slotVipUnlock = 10;
        Player.SlotAccessoryPurchase = 5;
        Player.SlotMaterialPurchase = 3;
        Player.SlotOtherPurchase = 4;
        Assert.Equal((115, 113, 114), (Player.totalSlotAccessoryUnlock, Player.totalSlotMaterialUnlock, Player.totalSlotOtherUnlock));
    }

    [Fact]
    public void Costumes_are_saved_for_the_loaded_hero()
    {
        Play(1);
        Hub.SetSkinOwned(1, 3);
        // From here on the selected hero differs from the loaded one. Saving must not mix them up:
        // hero 1 keeps both costumes and hero 2 gets none.
        Hub.selectedHeroId = 2;                             // a window shows another hero
        Hub.SaveDataToLocal();
        Hub.SetSkinOwned(1, 4);
        Assert.Equal([3, 4], Player.dataSkinHeroes.GetDataSkinHero(1).ownedSkinsId);
        Assert.False(Hub.IsOwnedSkin(2, 3));
    }

    [Fact]
    public void Stamina_of_older_versions_is_migrated_once()
    {
        Play();
        long before = Wallet.GetResourceStamina();
        // Puts stamina into the field of the hero, from where a start has to move it to the
        // wallet.
        Hero.Stamina = 12;
        Hub.SaveDataPlayer();
        // The first start moves the 12 points and clears the field of the hero. The second must
        // find nothing left to move, otherwise the wallet would hold before + 24.
        for (int start = 0; start < 2; start++)
        {
            Restart();
            Play();
            Hub.SelectPlayerStartGame(0);
            Hub.SaveDataPlayerCreated();
            Assert.Equal((before + 12, 0), (Wallet.GetResourceStamina(), Hero.Stamina));
        }
    }

    [Fact]
    public void Currencies_in_the_profile_override_those_in_the_inventory()
    {
        // Item 0 is gold and stands in both places, so 700 wins over 500. Skips are given only in
        // the profile, and item 3, stamina, only in the inventory; both are kept.
        Begin((UtilityGame.DataCreatePlayerObscured,
            """{"_gold":700,"_skips":4,"inventoryNew":{"resources":[{"idItem":0,"value":500},{"idItem":3,"value":31}]}}"""));
        Play();
        Assert.Equal((700, 4, 31), (Wallet.GetResourceGold(), Wallet.GetResourceSkip(), Wallet.GetResourceStamina()));
    }

    [Fact]
    public void Inventory_is_full_when_all_slots_are_occupied()
    {
        Play();
        Player.slotInventoryUnlockFree = 3;
        // Fills the three slots exactly: 99 pieces need one pile and 100 need two.
        Wallet.AddResource([new(TypeResources.Materials, 1, 99), new(TypeResources.Materials, 2, 100)], save: false);
        Assert.True(Player.Inventory.IsFullSlot(TypeResources.Recipes) && !Player.Inventory.IsDropInGame);
        Assert.False(Player.Inventory.IsFullSlot(TypeResources.Accessory) || Player.Inventory.IsFullSlot(TypeResources.ChestItem));
        // Setting the common number of bought slots also reaches the one for materials: 3 + 20 =
        // 23, so there is room again.
        Player.slotInventoryPurchase = 20;
        Assert.Equal((23, 20, true), (Player.totalSlotMaterialUnlock, Player.slotMaterialPurchase, Player.Inventory.IsDropInGame));
        // These take seven slots: one for 500 fragments, and six for 500 cards, since five piles
        // of 99 hold only 495.
        Wallet.AddResource([new(TypeResources.FragmentAccessory, 66, 500), new(TypeResources.Cards, 1, 500)], save: false);
        // Removes the other sources of slots, so that the VIP slots alone decide: eight leave one
        // free, seven are just full.
        Player.slotInventoryUnlockFree = Player.slotInventoryPurchase = Player.slotOtherPurchase = 0;
        Player.slotVipUnlock = 8;
        Assert.False(Player.Inventory.isFullCard);
        Player.slotVipUnlock = 7;
        Assert.True(Player.Inventory.isFullCard);
    }

    /// <summary>A full section of the inventory leaves room in the others.</summary>
    [Theory]
    [InlineData(TypeResources.Accessory, "Accessory")]
    [InlineData(TypeResources.Materials, "Materials Recipes")]
    [InlineData(TypeResources.Recipes, "Materials Recipes")]
    [InlineData(TypeResources.Cards, "Cards Crystals KeyItem FragmentAccessory FragmentRarityAccessory")]
    [InlineData(TypeResources.Crystals, "Cards Crystals KeyItem FragmentAccessory FragmentRarityAccessory")]
    [InlineData(TypeResources.KeyItem, "Cards Crystals KeyItem FragmentAccessory FragmentRarityAccessory")]
    public void Inventory_sections_fill_independently(TypeResources filled, string full)
    {
        Play();
        // With one slot in each section, a single item is enough to fill it.
        Player.slotInventoryUnlockFree = 1;
        Wallet.AddResource(filled, 1, 1, save: false);
        var bag = Player.Inventory;
        // Asks for each type, so types that share a section with the added item must report full
        // too. Both sides are sorted because the enum may have another order than the text.
        Assert.Equal(full.Split(' ').Order(), Enum.GetValues<TypeResources>().Where(bag.IsFullSlot).Select(type => $"{type}").Order());
        (string, bool)[] said = [("Accessory", bag.isFullAccessories),
            ("Materials", bag.isFullMaterial), ("Recipes", bag.isFullRecipe), ("Cards", bag.isFullCard),
            ("Crystals", bag.isFullCrystals), ("KeyItem", bag.isFullKeyItem), ("FragmentAccessory", bag.isFullFragmentAccessory),
            ("FragmentRarityAccessory", bag.isFullFragmentRarityAccessory)];
        // The separate properties must agree with IsFullSlot. Nothing is sorted here, so the names
        // in the test data have to follow the order of the table above.
        Assert.Equal(full.Split(' '), said.Where(part => part.Item2).Select(part => part.Item1));
    }

    [Fact]
    public void Inventory_is_sorted_at_each_save()
    {
        Play();
        var charms = Data.accessoriesData.listAccessoriesData;
        var (plain, rare) = (charms.First(charm => charm.rarity == RarityType.BASIC).id, charms.First(charm => charm.rarity == RarityType.RELIC).id);
        Wallet.AddResource([new(TypeResources.Accessory, plain, 2), new(TypeResources.Accessory, rare, 1), new(TypeResources.Materials, 7, 1),
            new(TypeResources.Materials, 3, 1),
            new(TypeResources.FragmentRarityAccessory, 1, 1), new(TypeResources.FragmentRarityAccessory, 3, 1)], save: false);
        Player.Inventory.accessories.Find(item => item.idItem == plain)!.level = 0;
        // Find and FindLast reach the two copies of the same item. The lower level is given to the
        // first one, so the save has to swap them.
        Player.Inventory.accessories.FindLast(item => item.idItem == plain)!.level = 5;
        Hub.SaveDataPlayerCreated();
        // Accessories are ordered by rarity first and then by falling level. Materials go by
        // rising id, but rarity fragments by falling id.
        Assert.Equal([(rare, 0), (plain, 5), (plain, 0)], Player.Inventory.accessories.Select(item => (item.idItem, item.level)));
        Assert.Equal([3, 7, 3, 1], Player.Inventory.materials.Concat(Player.Inventory.fragmentRarityAccessories).Select(item => item.idItem));
    }

    [Fact]
    public void Selling_price_depends_on_level_and_event_and_does_not_overflow()
    {
        Play();
        var charm = new ItemDistinc { idItem = 0, level = 2, count = 1 };
        int price = Data.accessoriesData.AccessoriesDataDict[0].priceSell.value;
        // At level 2 the item sells for three times its base price.
        Assert.Equal(price * 3, charm.GetGoldSell(TypeResources.Accessory));
        Hub.isEndNoelEvent = false;
        // Multiplies before it divides, which matters for small prices: 5 * 3 / 10 is 1, while 5 /
        // 10 * 3 would be 0.
        Assert.Equal(price * 3 / 10, charm.GetGoldSell(TypeResources.Accessory));
        // Must be set back, because the division by ten would otherwise also apply to the next
        // price.
        Hub.isEndNoelEvent = true;
        Assert.Equal(int.MaxValue, new ItemStack { idItem = 1, count = int.MaxValue }.GetGoldSell(TypeResources.Materials));
    }

    [Fact]
    public void Resources_have_keys_and_displayed_names()
    {
        Play();
        // An unknown currency such as 99 gives an empty key instead of an exception. Heroes and
        // fragments get the name of their type followed by their number.
        Assert.Equal(("lucky_coin", "", "pu", "Hero3", "FragmentAccessory2"),
            (Wallet.GetNameFromType(TypeResources.Resources, 5), Wallet.GetNameFromType(TypeResources.Resources, 99),
            Wallet.GetNameFromType(TypeResources.PowerUp, 0), Wallet.GetNameFromType(TypeResources.Hero, 3),
            Wallet.GetNameFromType(TypeResources.FragmentAccessory, 2)));
        foreach (var type in Enum.GetValues<TypeResources>().Where(UtilityGame.IsItemInventory))
            Assert.NotEmpty(Wallet.GetNameLocalizeFromType(type, type == TypeResources.FragmentAccessory ? 66 : 1));
    }
}
