/*
 * Tidies the simulated player's inventory, mostly by direct calls and, for chests, through the
 * shop window. ManageInventory runs the steps in order: parcels, fragments and recipes come first
 * because they can yield new charms, then charms are combined and the best ones worn, and only
 * then are chests opened. OpenChests calls MakeRoom before each box, and ManageInventory calls it
 * once more at the end.
 */
using Krelo.Balance;
using Krelo.Charms;
using Krelo.Core;
using Krelo.Data;
using Krelo.Engine;
using Krelo.Profile;
using Krelo.Ui;
using static Krelo.Ui.TypeWindowInMainMenu;

namespace Krelo.Tests.LongGame;

// Managing the inventory: opening, crafting, combining, wearing and selling.
sealed partial class SimulatedPlayer
{
    /// <summary>
    /// Sorted anew from the wallet at each access, best first, so FindLast on it gives the least
    /// preferred charm that fits.
    /// </summary>
    static List<ItemDistinc> Charms =>
        [.. Wallet.GetResourceAccessory().OrderByDescending(charm => CharmValue.Preference(CharmValue.Of(Tables, charm.idItem, charm.level)))];

    void ManageInventory()
    {
        // ToList takes a snapshot, because opening a parcel can change the wallet during the loop.
        foreach (var parcel in Wallet.GetResourceChestItem().ToList()) Unpacking.Open(parcel, 1);
        foreach (var pieces in Wallet.GetResourceFragmentAccessory().Concat(Wallet.GetResourceFragmentRarity()).ToList())
            if (Unpacking.CountOf(pieces) >= Unpacking.RequiredFragments(pieces) && Unpacking.CombineFragments(pieces) is { } whole)
                Diary.AddAction($"put together {whole.NameLocalize}");
        foreach (var pattern in Wallet.GetResourceRecipes().ToList())
            if (Crafting.Make(pattern, TypeResourcesValue.Gold) is { } charm) Diary.AddAction($"made {charm.NameLocalize}");
        CombineCharms();
        WearTheBest();
        OpenChests();
        MakeRoom();
    }

    static void WearTheBest()
    {
        // All hooks are emptied first, so that a better charm can displace a worn one. FreeHook is
        // then read again for each charm.
        for (int hook = 0; hook < CharmHooks.Hooks; hook++) Wearing.TakeOff(hook);
        foreach (var charm in Charms) Wearing.Wear(charm, Wearing.FreeHook);
    }

    void CombineCharms()
    {
        // The twin is searched from the bottom of a fresh list, so the weakest suitable charm is
        // used up. A non-null result can still have failed, which the entry notes.
        foreach (var kept in Charms)
            if (CharmCombining.CanUpgrade(kept)
                && Charms.FindLast(twin => CharmCombining.CanConsume(twin, kept)) is { } twin
                && CharmCombining.TryCombine(kept, twin, helper: null, TypeResourcesValue.Gold) is { } result)
                Diary.AddAction($"{AccessoriesHelper.GetAccessoryData(kept.idItem).NameLocalize} +{result.Charm.level}{(result.Succeeded ? "" : ", the glue didn't hold")}");
    }

    /// <summary>Opens free boxes, those with keys, and cheap ones.</summary>
    void OpenChests()
    {
        var shelf = Tables.accessoriesData.CratesDataDict.Values.ToList();
        if (!shelf.Exists(IsWorthOpening)) return;
        Open(Accessories);
        Menu.GetPanelControl<ControlUIAccessories>(Accessories)!.OnClickTabChest();
        RunFor(0.5f);
        HandlePopups();
        var places = stage.Find<BoxesView>()!.Boxes;
        // Drops crates whose name is on no visible place, so that index i means the same box in
        // shelf and places below. This relies on both having the same order.
        shelf.RemoveAll(box =>
            !places.Any(place =>
                place.Object.IsShownInScene && place.Object.GetAllInDescendants<Label>().Any(label => label.Text == Localize.GetLocalizedString(box.name))));
        foreach (var (i, box) in shelf.Index())
        {
            if (!IsWorthOpening(box)) continue;
            MakeRoom();
            // Asked before the click, since opening can use up the free turn or the key.
            bool isGift = IsGift(box);
            (places[i].Once.Object.IsShownInScene ? places[i].Once : (Pressable)places[i].OnceByKey).Click();
            RunFor(0.3f);
            // expensive ones ask for a confirmation
            if (PopupManager.Instance.IsNotificationOpening) PopupManager.Instance.controlNotification.ClickBtnYes();
            Until(() => Menu.currentWindow == PopupOpenChest, "what is in the box", 15);
            for (int tries = 0; tries < 10 && Menu.currentWindow == PopupOpenChest; tries++)
            {
                stage.Service<Input>().Tap(Key.Escape);
                RunFor(0.7f);
            }
            Diary.AddAction($"{(isGift ? "" : "bought a ")}{Localize.GetLocalizedString(box.name)}");
        }
        GoHome();
    }

    static bool IsGift(CrateData box) => BoxOffer.FreeIn(box) == TimeSpan.Zero || BoxOffer.KeysOf(box) > 0;
    static bool IsWorthOpening(CrateData box) => IsGift(box) || IsSmall(box.priceSingle.ScaledToLevel());

    /// <summary>Makes space in a full inventory: sells the worst charm, a recipe that can't be crafted, or the smallest stack.</summary>
    void MakeRoom()
    {
        var bag = Wallet.Inventory;
        while (bag.IsFullSlot(TypeResources.Accessory) && Charms.FindLast(Selling.CanSell) is { } charm)
            Sell(charm);
        // Recipes go first, lowest idItem first; the smallest pile is sold only when there is no
        // recipe.
        while (bag.IsFullSlot(TypeResources.Materials))
            Sell(Wallet.GetResourceRecipes().MinBy(pattern => pattern.idItem) ?? (ItemAccessories)Wallet.GetResourceMaterials().MinBy(pile => pile.count)!);
    }

    void Sell(ItemAccessories thing)
    {
        Diary.AddAction($"sold a {(thing.type == TypeResources.Accessory ? "charm" : thing.type == TypeResources.Recipes ? "pattern" : "pile")} for want of room");
        if (Selling.Sell(thing, thing.count) < 0) Fail($"{thing.idItem} can't be sold");
    }
}
