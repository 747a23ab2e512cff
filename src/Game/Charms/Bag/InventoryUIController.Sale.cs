/*
 * Runs the sale mode, in which clicks tick entries instead of selecting them. OnClickSell loads
 * the lists and starts the mode; Toggle and PickFiltered change the picked set, and ShowPicked
 * redraws the ticks and the total. OnClickConfirm sells after a question and leaves the mode
 * through OnClickCancel. The set holds entries from the loaded lists, so these must not be
 * reloaded while it is in use.
 */
using Krelo.Profile;

namespace Krelo.Charms;

// Selling many items at once, selected individually or by type and rarity.
public sealed partial class InventoryUIController
{
    /// <summary>Selling items of this rarity or above shows a warning.</summary>
    const int MinWarningRarity = (int)RarityType.ELITE;

    readonly HashSet<ItemAccessories> picked = [];
    /// <summary>
    /// While true, Load keeps the entries, Pick calls Toggle and Fill shows ticks.
    /// </summary>
    bool isClickSell;

    /// <summary>The player is selecting items to sell.</summary>
    public bool IsSelling => isClickSell && IsActive;

    void PrepareSale()
    {
        view.SellMany.Clicked += OnClickSell;
        view.Sale.Cancel.Clicked += OnClickCancel;
        view.Sale.Confirm.Clicked += OnClickConfirm;
        view.Sale.Pick.Clicked += PickFiltered;
    }

    public void OnClickSell()
    {
        // Loads each list, not just the displayed one: PickFiltered reads charms and materials
        // whichever is shown, and Load skips reloading during the sale.
        foreach (var each in lists) each.Load(seen);
        isClickSell = true;
        picked.Clear();
        view.Sale.Clear();
        view.ShowSale(true);
        ShowPicked();
    }

    public void OnClickCancel()
    {
        // Must come before Load, which would otherwise keep the old entries.
        LeaveSale();
        Load();
    }

    void LeaveSale()
    {
        isClickSell = false;
        picked.Clear();
        view.ShowSale(false);
    }

    void Toggle(int index)
    {
        var entry = list.Entries[index];
        if (!Selling.CanSell(entry)) return;
        // Remove returns false if the entry wasn't picked; only then is it added.
        if (!picked.Remove(entry)) picked.Add(entry);
        ShowPicked();
    }

    /// <summary>Adds all charms and recipes of the ticked rarities, or all materials, to the selection.</summary>
    void PickFiltered()
    {
        // Only adds: entries picked by hand stay, and the set ignores those already in it.
        foreach (var entry in lists[BagList.Charms].Entries.Concat(lists[BagList.Materials].Entries))
            if (MatchesFilter(entry) && Selling.CanSell(entry)) picked.Add(entry);
        ShowPicked();
    }

    /// <summary>
    /// Charms and recipes need both their kind and their rarity ticked. Materials have no rarity
    /// test.
    /// </summary>
    bool MatchesFilter(ItemAccessories entry) => entry.type switch
    {
        TypeResources.Accessory => view.Sale.HasKind(0) && view.Sale.Grades.IsOn(ItemDisplays.RarityOf(entry)),
        TypeResources.Recipes => view.Sale.HasKind(1) && view.Sale.Grades.IsOn(ItemDisplays.RarityOf(entry)),
        _ => view.Sale.HasKind(2),
    };

    /// <summary>
    /// Summed as long, since many stacks together could exceed the range of int.
    /// </summary>
    string Sum => UtilityGame.ConvertKMT(picked.Sum(entry => (long)entry.GetGoldSell(entry.type)));
    bool HasValuable => picked.Any(entry => ItemDisplays.RarityOf(entry) >= MinWarningRarity);

    void ShowPicked()
    {
        view.Items.Refresh();
        view.Sale.Show(picked.Count, $"{Selling.Symbol} {Sum}", HasValuable);
    }

    public void OnClickConfirm()
    {
        if (picked.Count == 0) return;
        string question = CharmUi.Text("do_you_want_sell", Sum, Selling.Symbol);
        // Sum and warning are worked out before the question is shown; nothing is sold unless the
        // callback runs.
        CharmMessages.Ask(HasValuable ? $"{CharmUi.Text("contains_elite")}\n{question}" : question, () =>
        {
            // Sells before OnClickCancel, which empties the set.
            int paid = Selling.Sell(picked);
            OnClickCancel();
            CharmMessages.ReportSale(paid);
        });
    }
}
