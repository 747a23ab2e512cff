/*
 * Keeps the selected entry and decides what its card offers. Choose sets the selection and calls
 * ShowCard, which sets up the buttons by item type and stores the matching action in mainAction;
 * the main button's click handler invokes that. The actions wear, sell, open or combine items.
 * After a successful change the list is reloaded, which selects an entry again and so rebuilds the
 * card.
 */
using Krelo.Data;
using Krelo.Engine;
using Krelo.Profile;

namespace Krelo.Charms;

// The selected item and the actions on it.
public sealed partial class InventoryUIController
{
    /// <summary>
    /// Null if nothing is selected. After a reload, Load looks for the same item in the new
    /// entries, since these may be other instances.
    /// </summary>
    ItemAccessories? chosen;
    /// <summary>
    /// Never negative, and kept even without a selection, so that a reload can select the entry
    /// nearest to the old place.
    /// </summary>
    int chosenIndex;
    /// <summary>Action of the card's main button.</summary>
    Action? mainAction;

    void Choose(int index)
    {
        // Load passes -1 for an empty list, which gives index 0 and no selection. If entry 4
        // vanishes and three entries are left, Load passes 2, the last one.
        int before = chosenIndex;
        chosenIndex = Math.Max(0, index);
        chosen = index >= 0 && index < list.Entries.Count ? list.Entries[index] : null;
        // Comes after the index has changed, because Fill compares each cell with chosenIndex.
        view.Items.Refresh();
        // Only a move to another cell is animated, not a reload that keeps the place. The cell may
        // be null.
        if (before != chosenIndex && chosen != null && view.Items.CellOf(chosenIndex) is { } cell)
            Tween.Punch(cell.Object, 0.06f, 0.16f);
        ShowCard();
    }

    void ShowCard()
    {
        // Cleared first, so that the button can't run the action of the previous item when nothing
        // is selected.
        mainAction = null;
        if (chosen is not { } entry)
        {
            view.ShowCard(null);
            return;
        }
        // Price of the smallest amount that can be sold; null if the item can't be sold.
        string? price = Selling.CanSell(entry) ? UtilityGame.ConvertKMT(Selling.PriceOf(entry, Selling.MinimumAmountOf(entry))) : null;
        switch (entry.type)
        {
            case TypeResources.Accessory:
                ShowWearing(entry);
                break;
            case TypeResources.FragmentAccessory or TypeResources.FragmentRarityAccessory:
                // The button counts fragments towards one charm and gives a reason while there are
                // too few, for example 3 of 5.
                int has = Unpacking.CountOf(entry), needs = Unpacking.RequiredFragments(entry);
                view.Actions.ShowPieces(CharmUi.Text("make_one"), has, needs,
                    has < needs ? CharmUi.Text("you_dont_have_enough", CharmUi.Text("fragment_word")) : null);
                mainAction = () => CombineFragments(entry);
                break;
            case TypeResources.ChestItem:
                view.Actions.Show(CharmUi.Text("open_one"), stack: entry.count);
                // The amount is read at the click, so the player's latest choice counts.
                mainAction = () => OpenParcels(entry, view.Actions.SelectedAmount);
                break;
            default:
                ShowSelling(entry);
                // The main button already sells here, so the corner doesn't offer it a second
                // time.
                price = null;
                break;
        }
        view.Card.ShowCorners(ControlUIOptain.HasSources(entry.type), price);
        view.Card.Sell.Icon = Selling.Coin == TypeResourcesValue.Gold ? "gold" : "pumpkin";
        // The notice tells why a charm can't be worn. It stays empty for other items, for a charm
        // worn here and for one that can be worn.
        view.ShowCard(ItemDisplays.DetailsOf(entry) with { Notice = entry.type == TypeResources.Accessory
            && Wearing.WornStateOf(entry) != Worn.Here ? Wearing.WhyNot(entry, HookFor) ?? "" : "" });
    }

    // ---- wearing

    /// <summary>Hook that the selected charm would get: a free one, or the one chosen for a swap.</summary>
    int HookFor => Wearing.FreeHook is >= 0 and var free ? free : view.Actions.SwapHook;

    void ShowWearing(ItemAccessories charm)
    {
        if (Wearing.WornStateOf(charm) == Worn.Here)
        {
            view.Actions.Show(CharmUi.Text("take_off"));
            // The hook is looked up at the click, not when the card is drawn.
            mainAction = () => UnEquipItem(Wearing.Hooks.IndexOf(charm.idOnInventory));
            return;
        }
        // A negative FreeHook means that both hooks are taken, which is why CharmOn may be assumed
        // non-null for 0 and 1 below.
        bool isSwap = Wearing.FreeHook < 0;
        view.Actions.Show(CharmUi.Text(isSwap ? "swap" : "wear"), Wearing.WhyNot(charm, HookFor));
        if (isSwap) view.Actions.ShowSwap(ItemDisplays.DetailsOf(Wearing.CharmOn(0)!), ItemDisplays.DetailsOf(Wearing.CharmOn(1)!));
        // HookFor is evaluated again at the click, so a hook chosen for the swap after the card
        // was drawn is the one used.
        mainAction = () => EquipItem(charm, HookFor);
    }

    /// <summary>Updates the main button after another hook was chosen, since that may allow the charm to be worn.</summary>
    void ShowWhyNot()
    {
        // Only charms depend on the hook, and a card without details has no button to update.
        if (chosen is not { type: TypeResources.Accessory } charm || view.Card.Details == null)
            return;
        string? reason = Wearing.WhyNot(charm, HookFor);
        (view.Actions.Main.IsDisabled, view.Actions.Main.DisabledReason) = (reason != null, reason);
    }

    // ---- selling one item

    void ShowSelling(ItemAccessories entry)
    {
        // A reason why the item can't be sold takes the place of the amount slider.
        if (Selling.WhyNot(entry) is { } reason) view.Actions.Show(CharmUi.Text("sell"), reason);
        else view.Actions.ShowSale(Selling.Coin, count => Selling.PriceOf(entry, count), entry.count, Selling.MinimumAmountOf(entry));
        mainAction = () => AskToSell(entry, view.Actions.SelectedAmount);
    }

    /// <summary>Sells a charm after a confirmation. For stacks, shows the slider for the amount first.</summary>
    void OnClickSellOne()
    {
        if (chosen is not { } entry) return;
        if (entry.type == TypeResources.Accessory)
        {
            AskToSell(entry, 1);
            return;
        }
        // Also replaces mainAction, so the main button of a chest, for example, now sells instead
        // of opening. The corner price is then removed, as in ShowCard.
        ShowSelling(entry);
        view.Card.ShowCorners(ControlUIOptain.HasSources(entry.type), sellsFor: null);
        view.ShowCard(view.Card.Details);
    }

    void AskToSell(ItemAccessories entry, int count)
    {
        string name = ItemDisplays.Of(entry).Look.Name;
        // The wording depends on the size of the stack, not on the amount: selling 1 of 5 still
        // names the number.
        CharmMessages.Ask(entry.count > 1 ? UtilityGame.SellItemAccessory(count, name) : UtilityGame.SellItemAccessory(name), () =>
        {
            int paid = Selling.Sell(entry, count);
            // A negative result ends the action without a reload or a report.
            if (paid < 0) return;
            Load();
            CharmMessages.ReportSale(paid);
        });
    }

    // ---- chests and fragments

    void OpenParcels(ItemAccessories parcel, int count)
    {
        // Space is checked before opening, and the message names the kind that is full. If Open
        // returns null, nothing is shown.
        if (Unpacking.FullKind is not TypeResources.None and var full) CharmMessages.ReportFullInventory(full);
        else if (Unpacking.Open(parcel, count) is { } inside)
        {
            Load();
            // Posted after the reload, so the inventory is up to date beneath the reward.
            this.PostEvent(EventID.ReceiveItemData,
                new ItemDataPost(inside, title: CharmUi.Text("reward"), descriptions: CharmUi.Text("notification_recieved"), isKeepParent: true));
        }
    }

    /// <summary>
    /// Needs a free charm slot. FragmentAccessory is combined at once; the other fragment type
    /// waits for the server time request and is combined in its callback.
    /// </summary>
    void CombineFragments(ItemAccessories pieces)
    {
        if (Wallet.Inventory.IsFullSlot(TypeResources.Accessory)) CharmMessages.ReportFullInventory(TypeResources.Accessory);
        else if (pieces.type == TypeResources.FragmentAccessory) Make();
        else ServerTimeService.Instance.Request(this, _ => Make());

        void Make()
        {
            if (Unpacking.CombineFragments(pieces) is not { } charm) return;
            Load();
            CharmMessages.Say(CharmUi.Text("you_receive", charm.NameLocalize));
        }
    }
}
