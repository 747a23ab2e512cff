using Krelo.Combat;
using Krelo.Profile;
using Krelo.Engine;

namespace Krelo.Charms;

/// <summary>Controls the inventory: fills its lists, equips charms, and runs the actions of the item card.</summary>
public sealed partial class InventoryUIController : Component
{
    readonly BagList[] lists = [new(BagList.Charms), new(BagList.Materials), new(BagList.Others)];
    BagView view = null!;
    NewItems.Seen seen = new();

    /// <summary>The list that is displayed.</summary>
    BagList list => lists[view.Lists.Chosen];

    static GameManager Hub => GameManager.Instance;
    static ResourcesUtil Wallet => ResourcesUtil.Instance;

    protected override void OnCreate()
    {
        view = Get<BagView>()!;
        view.Lists.Changed += _ => OnListChanged();
        view.Items.Fill = Fill;
        view.Items.Picked += Pick;
        view.CharmDropped += (index, hook) => EquipItem(list.Entries[index], hook);
        view.TakenOff += hook => UnEquipItem(hook);
        view.Hooks.Picked += ShowWorn;
        view.BuySlots.Clicked += OnClickAddSlot;
        view.Actions.SwapChosen += _ => ShowWhyNot();
        view.Actions.Main.Clicked += () => mainAction?.Invoke();
        view.Card.Sell.Clicked += OnClickSellOne;
        view.Card.Sources.Clicked += () => ControlUIOptain.Show(chosen!.type, chosen.idItem);
        PrepareSale();
        this.RegisterListener(EventID.BuySlotInventorySuccess, (_, _) => { if (IsActive) Load(); });
    }

    protected override void OnEnable()
    {
        seen = NewItems.Last;                               // items received since the last visit stay marked until the window is closed
        NewItems.MarkAllSeen();
        LeaveSale();
        ShowHero();
        view.Lists.Chosen = FirstNonEmpty(view.Lists.Chosen);
        Load();
    }

    /// <summary>The given list, or the first one that isn't empty, so that the inventory doesn't open with an empty list.</summary>
    static int FirstNonEmpty(int list) => Enumerable.Range(0, BagList.Count).Prepend(list).FirstOrDefault(each => BagList.All(each).Any(), list);

    void ShowHero()
    {
        var record = Hub.currentDataPlayer;
        view.ShowHero(Hub.selectedHeroId, record?.activeSkinId ?? -1, SkinPlayer.LookOf(record?.itemWeapon.level ?? 0),
            SkinPlayer.LookOf(record?.itemArmor.level ?? 0));
        LoadItemEquip();
    }

    // ---- list

    /// <summary>Called after the player has switched to another list.</summary>
    void OnListChanged()
    {
        Load();
        view.Items.ScrollToStart();
    }

    /// <summary>Reloads the list and keeps the selection. During a sale the entries aren't reloaded, because the selection refers to these instances.</summary>
    void Load()
    {
        if (!isClickSell) list.Load(seen);
        view.ShowSlots(list.Used, list.UnlockedSlots);
        view.ShowEmptyText(list.Entries.Count == 0 && !IsBagEmpty ? CharmUi.Text("bag_none") : "");
        view.Items.Count = list.TotalSlots;
        int known = list.Find(chosen);
        Choose(known >= 0 ? known : Math.Min(chosenIndex, list.Entries.Count - 1));
    }

    static bool IsBagEmpty => !Enumerable.Range(0, BagList.Count).SelectMany(BagList.All).Any();

    void Fill(InventoryCell cell, int index)
    {
        bool isThing = index < list.Entries.Count;
        if (isThing)
            cell.Show(isClickSell && Selling.WhyNot(list.Entries[index]) is { } reason ? list[index] with { WhyNot = reason } : list[index]);
        else if (index < list.Open) cell.Show(null);
        else cell.Lock(index == list.Open ? CharmUi.Text("level_number", list.LevelOf(index)) : "");
        cell.IsChosen = isThing && !isClickSell && index == chosenIndex;
        cell.IsTicked = isThing && isClickSell && Selling.CanSell(list.Entries[index]) ? picked.Contains(list.Entries[index]) : null;
    }

    void Pick(int index)
    {
        if (index >= list.Open && view.Items.CellOf(index) is { } locked)
            Stage.Service<WidgetInput>().ShowTooltip(locked, CharmUi.Text("from_level", list.LevelOf(index)));
        if (index >= list.Entries.Count) return;
        if (isClickSell) Toggle(index);
        else Choose(index);
    }

    // ---- worn charms

    void LoadItemEquip()
    {
        for (int hook = 0; hook < CharmHooks.Hooks; hook++) view.Hooks.Show(hook, Wearing.CharmOn(hook) is { } charm ? ItemDisplays.DetailsOf(charm) : null);
    }

    /// <summary>Equips a charm on a hook; the charm that was there is taken off. Shows the reason if the charm can't be worn.</summary>
    public void EquipItem(ItemAccessories charm, int hook)
    {
        if (Wearing.WhyNot(charm, hook) is { } reason) CharmMessages.Say(reason);
        else if (Wearing.Wear(charm, hook)) RefreshWorn();
    }

    public void UnEquipItem(int hook)
    {
        Wearing.TakeOff(hook);
        RefreshWorn();
    }

    void RefreshWorn()
    {
        Stage.Service<Sound>().PlayOnce("hook");
        LoadItemEquip();
        Load();
        view.Actions.Main.IgnoreDoubleClick();
    }

    void ShowWorn(int hook)
    {
        if (isClickSell || Wearing.CharmOn(hook) is not { } charm) return;
        view.Lists.Chosen = BagList.Charms;
        if (list.Find(charm) is >= 0 and var index) Choose(index);
    }

    // ---- more slots

    public void OnClickAddSlot() => PopupBuySlotInventoryController.Offer(list.Kind);
}
