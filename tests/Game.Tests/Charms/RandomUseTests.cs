/*
 * Plays with the charm windows at random and checks the books after every step. Press does one
 * thing a player could do, OwnedItems.Now takes a snapshot, and Explain has to name a single
 * transaction that accounts for the whole difference from the previous snapshot. If it can't, the
 * test fails and shows the last actions. Goods are refilled every 250 steps, and every 500 steps
 * the game restarts and must still own the same. At the end, each expected kind of transaction
 * must have happened at least twice.
 */
using Krelo.Charms;
using Krelo.Core;
using Krelo.Data;
using Krelo.Engine;
using Krelo.Profile;
using Krelo.Ui;
using static Krelo.Ui.TypeWindowInMainMenu;

namespace Krelo.Tests.Charms;

/// <summary>Clicks random widgets and checks after each click that every change of items and money is a valid transaction.</summary>
[Trait("Takes", "long")]
public class RandomUseTests : CharmsTest
{
    /// <summary>
    /// The fixed seed gives the same numbers in each run. One more or one fewer call to it shifts
    /// all later choices, and with them the transactions that are reached.
    /// </summary>
    readonly Random hand = new(7);
    readonly List<string> recentActions = [];

    /// <summary>Snapshot of everything that the player owns: amounts by type and id, and the level of each charm.</summary>
    sealed class OwnedItems
    {
        public readonly Dictionary<(TypeResources Kind, int Id), long> Owned = [];
        public readonly Dictionary<int, (int Id, int Level)> Charms = [];

        public static OwnedItems Now()
        {
            var ownedItems = new OwnedItems();
            void Count(TypeResources kind, int id, long count)
            {
                // Adds up stacks of the same item, so splitting 12 into 5 and 7 is no change.
                // Zeros are left out, so an empty entry equals a missing one.
                if (count != 0) ownedItems.Owned[(kind, id)] = ownedItems.Owned.GetValueOrDefault((kind, id)) + count;
            }
            var bag = Wallet.Inventory;
            foreach (var coin in bag.resources) Count(TypeResources.Resources, coin.idItem, coin.value);
            foreach (var (kind, part) in Parts(bag))
            {
                // Checked in each snapshot and so after every step: inventory ids are unique
                // within a list, and every stack is positive and lies in the list of its own kind.
                Assert.Equal(part.Count, part.Select(entry => entry.idOnInventory).Distinct().Count());
                Assert.All(part, entry => Assert.True(entry.count > 0 && entry.type == kind));
                foreach (var entry in part) Count(kind, entry.idItem, entry.count);
            }
            // Keyed by inventory id, because two charms of the same kind can have different
            // levels.
            foreach (var charm in bag.accessories) ownedItems.Charms.Add(charm.idOnInventory, (charm.idItem, charm.level));
            return ownedItems;
        }

        /// <summary>
        /// A kind of item that is missing from this list would be invisible to the test, so a new
        /// list in the inventory needs an entry here.
        /// </summary>
        static IEnumerable<(TypeResources, List<ItemAccessories>)> Parts(Inventory bag) =>
        [
            (TypeResources.Accessory, [.. bag.accessories]), (TypeResources.Recipes, [.. bag.recipes]), (TypeResources.Materials, [.. bag.materials]),
            (TypeResources.Cards, [.. bag.cards]),
            (TypeResources.Crystals, [.. bag.crystals]), (TypeResources.KeyItem, [.. bag.keyItem]),
            (TypeResources.FragmentAccessory, [.. bag.fragmentAccessories]),
            (TypeResources.FragmentRarityAccessory, [.. bag.fragmentRarityAccessories]), (TypeResources.ChestItem, [.. bag.chestItem]),
        ];

        /// <summary>Differences from an earlier snapshot: positive for received, negative for removed amounts.</summary>
        public Dictionary<(TypeResources Kind, int Id), long> ChangesSince(OwnedItems before) =>
            Owned.Keys.Union(before.Owned.Keys)
                .Select(key => (key, Owned.GetValueOrDefault(key) - before.Owned.GetValueOrDefault(key)))
                .Where(change => change.Item2 != 0)
                .ToDictionary(change => change.key, change => change.Item2);
    }

    [Fact]
    public void Random_clicks_never_lose_or_duplicate_items()
    {
        OpenMenu();
        Hub.UpdateLevelPlayer(120, 0);
        Player.slotInventoryUnlockFree = 400;
        GiveALot();
        var before = OwnedItems.Now();
        var exchanges = new Dictionary<string, int>();
        for (int step = 0; step < 10_000; step++)
        {
            Press();
            // In one step of four, 0, 0.7 or 1.4 seconds pass. In the others the next click
            // follows at once, also while something is still moving or waiting.
            if (hand.Next(4) == 0) RunFor(hand.Next(3) * 0.7f);
            var now = OwnedItems.Now();
            if (Explain(now.ChangesSince(before), before, now) is not { } reason)
                throw new($"Step {step}: nobody knows why {Write(now.ChangesSince(before))}\n{string.Join('\n', recentActions.TakeLast(8))}");
            exchanges[reason] = exchanges.GetValueOrDefault(reason) + 1;
            before = now;
            // Gifts are no transaction, so the snapshot is taken again right after them. This must
            // come before the restart at step 499, which compares with that snapshot.
            if (step % 250 == 249) GiveALot();
            if (step % 250 == 249) before = OwnedItems.Now();
            if (step % 500 == 499) before = StartAgain(before);
        }
        // These are the names that Explain returns, apart from "nothing". Without this check the
        // test could pass although the random clicks never reached a transaction.
        string[] expected = ["sold", "glued", "made", "box", "market", "parcel", "torn", "bigger bag", "look"];
        Assert.Equal([], expected.Where(exchange => exchanges.GetValueOrDefault(exchange) < 2));
    }

    void GiveALot()
    {
        // Only the last call of this method saves. StartAgain may follow directly, and gifts that
        // were not saved would then be missing.
        Wallet.AddResource([Coins(TypeResourcesValue.Gold, 2_000_000), Coins(TypeResourcesValue.Soul, 5000)], save: false);
        for (int i = 0; i < 10; i++)
            Wallet.AddResource([new(TypeResources.Accessory, hand.Next(2), 1), new(TypeResources.Recipes, hand.Next(40), 1)], save: false);
        for (int i = 0; i < 30; i++) Wallet.AddResource(TypeResources.Materials, i, 12, save: false);
        for (int grade = 0; grade < 6; grade++) Wallet.AddResource(TypeResources.FragmentRarityAccessory, grade, 60, save: false);
        // Eleven keys allow one opening with ten keys and one with a single key, the two amounts
        // that Explain accepts.
        Wallet.AddResource([new(TypeResources.Cards, hand.Next(2), 2), new(TypeResources.Crystals, hand.Next(4), 3),
            new(TypeResources.KeyItem, hand.Next(5), 11), new(TypeResources.ChestItem, hand.Next(4), 3),
            new(TypeResources.FragmentAccessory, 66, 35)], save: true);
    }

    // ---- random clicks

    void Press()
    {
        // Each branch does one action and returns, so that a step seldom mixes two transactions,
        // which Explain could not name.
        if (menu.currentWindow == None)
        {
            var window = hand.Next(4) == 0 ? BlackMarket : Accessories;
            menu.OpenPopupAndCloseParent(window);
            recentActions.Add($"opens {window}");
            return;
        }
        // An open popup is dealt with before the widgets behind it. A notification is confirmed
        // four times out of five; other popups are just closed.
        if (PopupManager.Instance.currentPopup != PopupType.None)
        {
            recentActions.Add("answers");
            if (PopupManager.Instance.IsNotificationOpening && hand.Next(5) > 0) Yes();
            else PopupManager.Instance.CloseAllPopups();
            return;
        }
        if (hand.Next(60) == 0)
        {
            recentActions.Add("goes back");
            menu.BackGlobalWindow();
            return;
        }
        var front = menu.GetControllerUI(menu.currentWindow)!.Object;
        // Keeps only what a player could press: shown, enabled and taking input. Empty cells are
        // dropped too, which is why the search for parcels below may read Item without a check.
        var all = front.GetAllInDescendants<Pressable>().Where(widget =>
            widget is { TakesInput: true, IsDisabled: false } && widget.Object.IsShownInScene && widget is not InventoryCell { Item: null }).ToList();
        // there are many more cells than buttons, so prefer buttons, prices most of all, and switch pages rarely
        var pages = all.FindAll(widget => widget is Toggle);
        // Toggles stay in the list for one press in five only; pages was filled before and still
        // has them all.
        if (hand.Next(5) > 0) all.RemoveAll(widget => widget is Toggle);
        var few = all.Where(widget => widget is Button).ToList();
        var prices = all.Where(widget => widget is PriceButton).ToList();
        // With price buttons and other buttons present, a third of the presses goes to prices.
        // Half of the remaining two thirds goes to buttons, so each of the three lists gets one
        // third.
        var list = prices.Count > 0 && hand.Next(3) == 0 ? prices : few.Count > 0 && hand.Next(2) == 0 ? few : all;
        // With nothing to press, going back keeps the test from being stuck in this window.
        if (list.Count == 0) { menu.BackGlobalWindow(); return; }
        // chest items are at the end of the last list and would hardly be reached by chance
        var parcel = hand.Next(3) == 0
            ? all.OfType<InventoryCell>().FirstOrDefault(cell => cell.Item!.Look.Picture.StartsWith("items/parcels/") && !cell.IsChosen)
            : null;
        // A parcel found above comes first. It is looked for in one press of three and only among
        // cells not chosen yet, so later presses can go to the buttons instead of the same cell.
        var chosen = parcel ?? (hand.Next(20) == 0 && pages.Count > 0 ? pages[hand.Next(pages.Count)] : list[hand.Next(list.Count)]);
        // Noted before the click, because the click may change the current window.
        recentActions.Add($"presses {chosen.Object.Name} of {menu.currentWindow}");
        chosen.Click();
        // Sometimes also moves the first visible slider to a value from 1 to 11, so that other
        // amounts than the preset one are traded.
        if (hand.Next(6) == 0 && front.GetAllInDescendants<Slider>().FirstOrDefault(slider => slider.Object.IsShownInScene) is { } slider)
            slider.Value = hand.Next(1, 12);
    }

    /// <summary>Restarts the game without a regular exit; nothing may be lost.</summary>
    OwnedItems StartAgain(OwnedItems before)
    {
        Restart(UtilityGame.KeyBlackMarketUserData);
        // Zeros, because coins given on opening would show up as a difference from the snapshot
        // before the restart.
        OpenMenu(0, 0);
        var now = OwnedItems.Now();
        Assert.Equal([], now.ChangesSince(before));
        return now;
    }

    // ---- transactions

    static string Write(Dictionary<(TypeResources Kind, int Id), long> changes) =>
        string.Join(", ", changes.Select(change => $"{change.Key.Kind} {change.Key.Id}: {change.Value:+#;-#}"));

    /// <summary>Returns the name of the transaction that explains the changes; null if there is none.</summary>
    static string? Explain(Dictionary<(TypeResources Kind, int Id), long> changes, OwnedItems before, OwnedItems now)
    {
        // Counts charms that are in both snapshots with different levels. Charms that came or went
        // are not counted.
        int risen = now.Charms.Count(charm => before.Charms.TryGetValue(charm.Key, out var old) && old.Level != charm.Value.Level);
        // Without a change in amounts, a changed level has no explanation, because raising a level
        // always costs something.
        if (changes.Count == 0) return risen == 0 ? "nothing" : null;
        long Coin(TypeResourcesValue coin) => changes.GetValueOrDefault((TypeResources.Resources, (int)coin));
        var things = changes.Where(change => change.Key.Kind != TypeResources.Resources).ToList();
        // Coins are left out of both lists; they are checked through gold and soul.
        var (came, went) = (things.Where(change => change.Value > 0).ToList(), things.Where(change => change.Value < 0).ToList());
        long gold = Coin(TypeResourcesValue.Gold), soul = Coin(TypeResourcesValue.Soul);
        bool Only(TypeResources kind, List<KeyValuePair<(TypeResources Kind, int Id), long>> list) => list.TrueForAll(change => change.Key.Kind == kind);

        // removed charms are valued with their level
        long Worth() =>
            went.Sum(change =>
                change.Key.Kind == TypeResources.Accessory ? 0 : -change.Value * AccessoriesHelper.GetItemData(change.Key.Kind, change.Key.Id)!.priceSell.value)
            + before.Charms.Where(charm => !now.Charms.ContainsKey(charm.Key)).Sum(charm => (long)Tables.AccessoriesDataDict[charm.Value.Id].priceSell.value
                * (charm.Value.Level + 1));

        // The gold must match the value to the coin. Two materials at 30 and a charm of level 2 at
        // 100 give 2 * 30 + 100 * (2 + 1) = 360.
        if (came.Count == 0 && went.Count > 0 && soul == 0 && risen == 0 && gold == Worth())
            return "sold";
        // Gluing uses up a charm and, besides it, only charms, cards and crystals, one of each id.
        // It costs gold or soul and may give back materials. No charm has to rise, so an attempt
        // without success is accepted too.
        if (went.Exists(change => change.Key.Kind == TypeResources.Accessory && change.Value == -1) && gold <= 0 && soul <= 0 && gold
            + soul < 0 && risen <= 1 && Only(TypeResources.Materials, came)
            && went.TrueForAll(change => change.Key.Kind is TypeResources.Accessory or TypeResources.Cards or TypeResources.Crystals && change.Value == -1))
                return "glued";
        // From here on no transaction may change a level.
        if (risen > 0) return null;
        if (came is [{ Key.Kind: TypeResources.Accessory, Value: 1 }] made)
        {
            var recipe = AccessoriesHelper.GetRecipesData(made[0].Key.Id);
            // The recipe itself is used up along with its materials, and the price is paid wholly
            // in gold or wholly in soul. The count shows that nothing else is gone: three
            // materials and the recipe make four entries.
            if (changes.GetValueOrDefault((TypeResources.Recipes, recipe.id)) == -1
                && (gold, soul) is var paid
                && (paid == (-recipe.craftPriceGold, 0) || paid == (0, -recipe.craftPriceSoul))
                && recipe.materialsRequired.TrueForAll(need => changes.GetValueOrDefault((TypeResources.Materials, need.idMat)) == -need.count)
                && went.Count == recipe.materialsRequired.Count + 1)
                    return "made";
            // A charm from fragments costs no coins and takes exactly the required number from a
            // single kind of fragment. A charm that is neither made nor torn may still be a market
            // offer, so the search goes on.
            if (gold == 0 && soul == 0 && went is [{ Key.Kind: TypeResources.FragmentAccessory or TypeResources.FragmentRarityAccessory }] torn
                && -torn[0].Value == Unpacking.RequiredFragments(new ItemStack { type = torn[0].Key.Kind, idItem = torn[0].Key.Id })) return "torn";
        }
        if (came.Count > 0 && came.TrueForAll(change => change.Key.Kind is TypeResources.Materials or TypeResources.Recipes))
            foreach (var box in Tables.CratesDataDict.Values)
            {
                // The key has the same id as its box, and one or ten of them are used, with no
                // coins paid.
                bool isKey = went is [{ Key.Kind: TypeResources.KeyItem, Value: -1 or -10 }] && went[0].Key.Id == box.id && gold == 0 && soul == 0;
                // Price id 0 is paid in gold and 1 in soul, and the other coin must stay
                // unchanged. A price of zero never matches, so it can't explain an opening without
                // payment.
                bool IsPrice(Item price) =>
                    went.Count == 0 && price.value > 0 && (gold, soul) == (price.id == 0 ? -price.value : 0, price.id == 1 ? -price.value : 0);
                // The last case is a free opening, which only a box with a free time can have.
                if (isKey || IsPrice(box.priceSingle.ScaledToLevel()) || IsPrice(box.priceMulti.ScaledToLevel())
                    || went.Count == 0 && gold == 0 && soul == 0 && box.freeTime > 0) return "box";
            }
        if (went is [{ Key.Kind: TypeResources.ChestItem }] parcels)
        {
            var inside = Tables.ChestItemRateData.Find(row => row.id == parcels[0].Key.Id)!.itemAndRate;
            // Looks at all gains, coins included, because a parcel can hold coins. Any number of
            // parcels of one kind may be opened at once, so only the kinds are compared and not
            // the amounts.
            if (changes.Where(change => change.Value > 0).All(change => inside.Exists(row => (row.itemRange.type, row.itemRange.id) == change.Key))
                && gold >= 0
                && soul >= 0)
                return "parcel";
        }
        // What is left is paid in coins, so no other item may be missing.
        if (went.Count > 0) return null;
        foreach (var offer in Tables._blackMarketData)
        {
            var expected = new Dictionary<(TypeResources, int), long> { [(offer.reward.type, offer.reward.id)] = offer.reward.value };
            // Reward and price are merged if both are the same coin: 500 for a price of 200 would
            // be expected as a single change of +300.
            expected[(offer.price.type, offer.price.id)] = expected.GetValueOrDefault((offer.price.type, offer.price.id)) - offer.price.value;
            if (expected.Count == changes.Count && expected.All(change => changes.GetValueOrDefault(change.Key) == change.Value))
                return "market";
        }
        // Only payments without any goods remain: more room in the bag or a new look at the
        // market. Both are recognised by their price in soul.
        if (came.Count > 0 || gold != 0) return null;
        if (Tables.slotPurchaseData.Exists(pack => pack.price.value == -soul)) return "bigger bag";
        return Tables.DataResetMarket[0].resetPrices.Exists(price => price.value == -soul) ? "look" : null;
    }
}
