/*
 * Checks the costume window: buying with souls or money, wearing, and the lists behind its tabs.
 * Tests set ownership or services first, call Enter, open the window and then compare the titles
 * in Shown with what Hub, Slots and Tables hold. The last test needs no window and checks that the
 * weapon drawings exist.
 */
using Krelo.Core;
using Krelo.Data;
using Krelo.Engine;
using Krelo.HeroRooms;
using Krelo.Ui;

namespace Krelo.Tests.HeroRooms;

public class WardrobeTests : HeroWindowTest
{
    /// <summary>
    /// Buy does nothing, so a purchase that was started never reports success by itself.
    /// </summary>
    sealed class SlowPurchaseService : PurchaseService
    {
        public override void Buy(SkinData skin) { }        // the player cancels the purchase
    }

    WardrobeView View => stage.Find<WardrobeView>()!;
    string[] Shown => [.. View.Object.GetAllInDescendants<CostumeCell>().Select(cell => cell.Title)];
    static bool Owns(int skin) => Hub.IsOwnedSkin(0, skin);

    [Fact]
    public void Bought_costume_is_worn_in_all_records_of_the_hero()
    {
        Enter();
        Give(TypeResourcesValue.Soul, 100);
        long soul = Soul;
        Window<ControlCostume>(TypeWindowInMainMenu.Costume);
        Assert.Equal(["Off Duty", "Roof Leak", "Head Cook", "Stage Villain", "Barn Door", "Night Watch", "Harbour Bolt", "Palace Gate"], Shown);
        View.BuyForSoul.Click();
        No();
        Assert.False(Owns(0));
        View.BuyForSoul.Click();
        Yes();
        // The costume costs 80 souls, which the gift of 100 covers.
        Assert.Equal((true, soul - 80), (Owns(0), Soul));
        Assert.Equal(["Off Duty"], Shown);                 // the list of owned costumes
        View.Wear.Click();
        // Wearing has to reach the current player, the saved slot and the data used in play; a
        // second click takes the costume off again everywhere and leaves id -1.
        Assert.Equal((0, 0, true), (Hub.currentDataPlayer!.activeSkinId, Slots[0].activeSkinId, Slots[0].isActiveSkin));
        Assert.Equal((0, "skin_0_0"), (Hub.GetDataPlayerInGamePlay().sn, View.Preview.Figure.Skin));
        View.Wear.Click();
        Assert.Equal((-1, false, ""), (Hub.currentDataPlayer!.activeSkinId, Slots[0].isActiveSkin, View.Preview.Figure.Skin));
    }

    [Fact]
    public void Cancelled_purchase_is_not_completed_by_another_one()
    {
        stage.Provide<PurchaseService>(new SlowPurchaseService());
        Enter();
        Window<ControlCostume>(TypeWindowInMainMenu.Costume);
        View.BuyForMoney.Click();
        // Success arrives for costume 3 while costume 0 is still waiting. Only the costume named
        // in the call may become owned.
        Wallet.IAPSuccess(Tables.GetSkinData(0, 3)!, 0, isSpendMoney: true);
        RunFor(0.2f);
        Assert.DoesNotContain("Stage Villain", Shown);
        Assert.Contains("Off Duty", Shown);
        Assert.False(Tables.GetSkinData(0, 0)!.IsOwned);
    }

    [Fact]
    public void Costume_of_another_hero_cannot_be_worn()
    {
        Hub.SetSkinOwned(3, 5);
        Enter();
        Hub.SetSkinOwned(0, 8);
        Window<ControlCostume>(TypeWindowInMainMenu.Costume);
        View.Window.Tabs!.Chosen = 1;
        Assert.Equal(["Pumpkin Guard", "Moon Thief"], Shown);
        Assert.True(View.Wear.IsActive);
        // The first costume belongs to the hero being played, the next one to hero 3. It is
        // already owned, so it can be neither worn nor bought.
        View.Next.Click();
        Assert.False(View.Wear.IsActive || View.BuyForMoney.IsActive);
        View.Window.Tabs.Chosen = 2;
        Assert.Equal(60, Shown.Length);
    }

    [Fact]
    public void Empty_sale_list_keeps_its_message_when_the_amount_of_souls_changes()
    {
        foreach (var skin in Tables.GetListSkinData(0)) Hub.SetSkinOwned(0, skin.Id);
        Enter();
        Window<ControlCostume>(TypeWindowInMainMenu.Costume);
        // The gift arrives while the window is open, so the refresh it causes runs on an empty
        // list.
        Give(TypeResourcesValue.Soul, 100);
        RunFor(0.2f);
        Assert.Contains(stage.FindAll<Label>(), label => label.Text == Localize.GetLocalizedString("no_costumes_for_sale"));
    }

    [Fact]
    public void Every_weapon_look_has_a_drawing()
    {
        // One of two drawings is enough for a look: the path as given, or the same path with
        // "weapon" replaced by "weapon_b".
        foreach (int hero in Enumerable.Range(0, UtilityGame.MAX_HERO))
            foreach (var look in Tables.equipmentCollection.GetWeapon(hero)!.ListEquipmentLink)
                Assert.Contains(new[] { look.Spine, look.Spine.Replace("weapon", "weapon_b") }, part =>
                    stage.Service<Art>().Has($"heroes/hero{hero}/{part}"));
    }
}
