/*
 * Lets the player pick two matching charms and a helper item, shows chance, risk and prices, and
 * runs the combination after a confirmation. Nearly all clicks end in Choose, which checks the
 * wanted selection against the inventory, rebuilds both lists and redraws. Paying leads from
 * ConfirmCombining through the question and a server request to Combine, where CharmCombining
 * makes the changes and the view plays the result. While the view is combining, the selection is
 * frozen.
 */
using Krelo.Data;
using Krelo.Engine;
using Krelo.Profile;
using Krelo.Ui;

namespace Krelo.Charms;

/// <summary>Controls the glue pot, which combines two equal charms into one of a higher level. The player chooses both, and optionally a helper item.</summary>
public sealed class CombineAccessoryController : Component
{
    /// <summary>Minimum number of cells in the lists.</summary>
    const int MinCells = 20;
    const float EffectNoteSeconds = 3.5f;

    /// <summary>
    /// Choose fills both lists, and cells refer to them by index. There may be more cells than
    /// entries, so the handlers check the index first.
    /// </summary>
    readonly List<ItemAccessories> dataAccessory = [], dataHelpers = [];
    GluePotView view = null!;
    /// <summary>The charm that is upgraded, the one that is used up, and the helper item.</summary>
    ItemAccessories? item1, item2, item3;

    static ResourcesUtil Wallet => ResourcesUtil.Instance;

    protected override void OnCreate()
    {
        view = Get<GluePotView>()!;
        // Charms are marked as ready only until the first one is chosen. After that the list holds
        // nothing but its twins.
        view.Charms.Fill = (cell, i) =>
            cell.Show(i < dataAccessory.Count ? ItemDisplays.Of(dataAccessory[i]) with { IsReady = item1 == null && HasTwin(dataAccessory[i]) } : null);
        view.Helpers.Fill = (cell, i) =>
        {
            var helper = i < dataHelpers.Count ? dataHelpers[i] : null;
            cell.Show(helper == null ? null : ItemDisplays.Of(helper));
            cell.IsChosen = helper != null && helper == item3;
            if (helper != null) cell.Hint = $"{cell.Item!.Look.Name}\n{CharmCombining.EffectOf(helper.type, helper.idItem)}";
        };
        view.Charms.Picked += i => { if (i < dataAccessory.Count) SelectAccessory(dataAccessory[i]); };
        view.Helpers.Picked += i => { if (i < dataHelpers.Count) SelectHelper(dataHelpers[i]); };
        view.Kept.Clicked += () => Choose(kept: null, twin: null, item3);
        // A click on the filled place empties it. On the empty place it takes the first listed
        // charm, which is a twin if item1 is set; without item1, Choose drops it again.
        view.Twin.Clicked += () => Choose(item1, item2 == null ? dataAccessory.FirstOrDefault() : null, item3);
        view.Helper.Clicked += () => Choose(item1, item2, helper: null);
        view.Gold.Clicked += () => ConfirmCombining(TypeResourcesValue.Gold);
        view.Cinnabar.Clicked += () => ConfirmCombining(TypeResourcesValue.Soul);
    }

    protected override void OnEnable()
    {
        // The inventory may have changed while this was disabled, so the old selection is checked
        // again.
        if (!view.IsCombining) Choose(item1, item2, item3);
    }

    // ---- selection

    void SelectAccessory(ItemAccessories charm)
    {
        if (item1 == null) Choose(charm, twin: null, item3);
        else if (item2 == null)
        {
            Choose(item1, charm, item3);
            if (item3 == null && dataHelpers.Count > 0) view.Lists.Chosen = 1;
        }
    }

    void SelectHelper(ItemAccessories helper)
    {
        // Picking the chosen helper a second time removes it.
        Choose(item1, item2, helper == item3 ? null : helper);
        if (item3 != null) Stage.Service<WidgetInput>().ShowTooltip(view.Helper, CharmCombining.EffectOf(item3.type, item3.idItem), EffectNoteSeconds);
    }

    /// <summary>Sets the selection, without items that no longer exist or don't match, and updates the lists.</summary>
    void Choose(ItemAccessories? kept, ItemAccessories? twin, ItemAccessories? helper)
    {
        if (view.IsCombining) return;
        var bag = Wallet.GetResourceAccessory();
        item1 = bag.Find(charm => charm == kept && CharmCombining.CanUpgrade(charm));
        // AreTwins accepts either direction, so at this point item2 may be a charm that can't be
        // used up.
        item2 = item1 == null ? null : bag.Find(charm => charm == twin && CharmCombining.AreTwins(charm, item1));
        // If a hero wears item2, it can only be kept, so the two change places. AreTwins has then
        // proved the other direction, which means the new item1 can be upgraded and the new item2
        // used up.
        if (item2 != null && !CharmCombining.CanConsume(item2, item1!)) (item1, item2) = (item2, item1);
        dataAccessory.Clear();
        // Charms that have a twin come first, since true sorts above false in descending order.
        dataAccessory.AddRange(item1 == null
            ? bag.Where(CharmCombining.CanUpgrade).OrderByDescending(HasTwin)
            : bag.Where(charm => charm != item2 && CharmCombining.AreTwins(charm, item1)));
        dataHelpers.Clear();
        dataHelpers.AddRange(Wallet.GetResourceCards());
        dataHelpers.AddRange(Wallet.GetResourceCrystals());
        // Helpers are matched by type and id, not by entry, and the result is the current
        // inventory entry. Null if none is left.
        item3 = dataHelpers.Find(known => helper != null && known.type == helper.type && known.idItem == helper.idItem);
        view.Charms.Count = Math.Max(dataAccessory.Count, MinCells);
        view.Charms.ScrollToStart();
        view.Helpers.Count = Math.Max(dataHelpers.Count, MinCells);
        ShowSelection();
    }

    void ShowSelection()
    {
        view.Show(DisplayOf(item1), DisplayOf(item2), DisplayOf(item3), item2 == null && dataAccessory.Count == 0);
        if (item1 == null) return;
        var charm = AccessoriesHelper.GetAccessoryData(item1.idItem);
        // The fallen level equals the current one with a card, but also at level 0, which can't
        // drop further. Both count as safe. Without a card, a +3 charm shows the risk of falling
        // to +2.
        int fallen = CharmCombining.LevelAfterFailure(item1, item3), chance = Percent(CharmCombining.ChanceOf(item1));
        // The bonus is cut so that both parts add up to 100 at most: a chance of 70 with a crystal
        // of 50 shows 70 and 30.
        view.ShowChance(charm.GetStat(item1.level), charm.GetStat(item1.level + 1),
            chance, Math.Min(Percent(CharmCombining.ChanceBonusOf(item3)), 100 - chance),
            fallen == item1.level ? CharmUi.Text("glue_safe") : CharmUi.Text("glue_risk", "+" + item1.level, "+" + fallen));
        ShowPrice(view.Gold, TypeResourcesValue.Gold);
        ShowPrice(view.Cinnabar, TypeResourcesValue.Soul);
        view.Gold.Object.Parent!.Get<Row>()!.Arrange();
    }

    /// <summary>The inventory has two charms that can be combined.</summary>
    public static bool HasPair() => Wallet.GetResourceAccessory().Exists(charm => CharmCombining.CanUpgrade(charm) && HasTwin(charm));

    /// <summary>
    /// A charm never matches itself, because CanConsume requires different inventory ids.
    /// </summary>
    static bool HasTwin(ItemAccessories charm)
    {
        foreach (var other in Wallet.GetResourceAccessory())
            if (CharmCombining.AreTwins(other, charm)) return true;
        return false;
    }

    /// <summary>
    /// The amount is blanked because a combination takes a single item from an entry, however many
    /// it holds.
    /// </summary>
    static ItemDisplay? DisplayOf(ItemAccessories? entry) =>
        entry == null ? null : ItemDisplays.Of(entry) is var thing ? thing with { Look = thing.Look with { Amount = "" } } : null;

    static int Percent(float share) => (int)MathF.Round(Math.Clamp(share, 0, 1) * 100);

    void ShowPrice(PriceButton button, TypeResourcesValue coin)
    {
        int price = CharmCombining.PriceOf(item1!, coin);
        // A price of 0 means that this currency isn't accepted, so its button is hidden.
        button.Object.Show(price > 0);
        button.SetPrice(coin, price, Wallet.CheckResource(TypeResources.Resources, (int)coin, price));
    }

    // ---- combining

    static string NameOf(ItemAccessories charm) => ItemDisplays.Of(charm).Look.Name + (charm.level > 0 ? " +" + charm.level : "");

    void ConfirmCombining(TypeResourcesValue coin)
    {
        // Combine runs only after the answer and the server request. These locals keep what was
        // confirmed, and TryCombine checks the items and the price again.
        if (item1 is not { } kept || item2 is not { } twin || view.IsCombining) return;
        var helper = item3;
        var price = new Item(TypeResources.Resources, (int)coin, CharmCombining.PriceOf(kept, coin));
        if (!Wallet.CheckResource(price)) CharmMessages.OfferMissing(price);
        else CharmMessages.Ask(CharmUi.Text("combine_ask", NameOf(kept)),
            () => ServerTimeService.Instance.Request(this, _ => Combine(kept, twin, helper, coin)));
    }

    /// <summary>Combines the items that the player confirmed, even if the selection has changed since.</summary>
    void Combine(ItemAccessories kept, ItemAccessories twin, ItemAccessories? helper, TypeResourcesValue coin)
    {
        // Read before TryCombine, which writes the new level into the inventory entry that kept
        // may refer to.
        int before = kept.level;
        if (CharmCombining.TryCombine(kept, twin, helper, coin) is not { } result)
        {
            // Nothing was changed or paid. Choosing again drops the items that no longer exist.
            Choose(item1, item2, item3);
            return;
        }
        int now = result.Charm.level;
        // The level text stays empty if a failure left the level as it was, through a card or at
        // level 0. A success from level 2 shows "+2 → +3".
        view.Play(result.Succeeded, ItemDisplays.Of(result.Charm), now == before ? "" : $"+{before} → +{now}", () =>
        {
            // Choose ignores calls while the view is combining, so the selection is cleared only
            // if the view has ended that state before it calls back.
            Choose(kept: null, twin: null, helper: null);
            view.Lists.Chosen = 0;
            if (result.ReturnedMaterials is { } back)
                this.PostEvent(EventID.ReceiveItemData,
                    new ItemDataPost(back, title: CharmUi.Text("material_return"), descriptions: CharmUi.Text("notification_recieved"), isKeepParent: true));
        });
    }
}
