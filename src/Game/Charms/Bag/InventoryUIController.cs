using Krelo.Combat;
using Krelo.Profile;
using Krelo.Engine;

namespace Krelo.Charms;

/// <summary>The bag: fills its lists, hangs charms on the hero's hooks, and does with a thing what its card offers.</summary>
public sealed partial class InventoryUIController : Component
{
    readonly BagList[] lists = [new(BagList.Charms), new(BagList.Materials), new(BagList.Others)];
    BagView view = null!;
    Novelty.Seen seen = new();

    /// <summary>The one in front.</summary>
    BagList list => lists[view.Lists.Chosen];

    static GameManager Hub => GameManager.Instance;
    static ResourcesUtil Wallet => ResourcesUtil.Instance;

    protected override void OnCreate()
    {
        view = Get<BagView>()!;
        view.Lists.Changed += _ => Turn();
        view.Things.Fill = Fill;
        view.Things.Picked += Pick;
        view.Hung += (index, hook) => EquipItem(list.Entries[index], hook);
        view.TakenOff += hook => UnEquipItem(hook);
        view.Hooks.Picked += ShowWorn;
        view.MoreRoom.Clicked += OnClickAddSlot;
        view.Actions.SwapChosen += _ => ShowWhyNot();
        view.Actions.Main.Clicked += () => deed?.Invoke();
        view.Card.Sell.Clicked += OnClickSellOne;
        view.Card.Sources.Clicked += () => ControlUIOptain.Show(chosen!.type, chosen.idItem);
        PrepareSale();
        this.RegisterListener(EventID.BuySlotInventorySuccess, (_, _) => { if (IsActing) Load(); });
    }

    protected override void OnEnable()
    {
        seen = Novelty.Last;                               // what came since then stays marked until the bag is closed
        Novelty.Look();
        LeaveSale();
        ShowHero();
        view.Lists.Chosen = Filled(view.Lists.Chosen);
        Load();
    }

    /// <summary>The list itself, or the first with something in it: nobody opens his bag for an empty page.</summary>
    static int Filled(int list) => Enumerable.Range(0, BagList.Count).Prepend(list).FirstOrDefault(each => BagList.All(each).Any(), list);

    void ShowHero()
    {
        var record = Hub.currentDataPlayer;
        view.ShowHero(Hub.selectedHeroId, record?.activeSkinId ?? -1, SkinPlayer.LookOf(record?.itemWeapon.level ?? 0),
            SkinPlayer.LookOf(record?.itemArmor.level ?? 0));
        LoadItemEquip();
    }

    // ---- the list

    /// <summary>Another list comes to the front.</summary>
    void Turn()
    {
        Load();
        view.Things.ToStart();
    }

    /// <summary>Reads the bag anew, and stays with the thing that was chosen. While things are picked for sale nothing is read: they
    /// must stay what they are.</summary>
    void Load()
    {
        if (!isClickSell) list.Load(seen);
        view.ShowRoom(list.Used, list.Room);
        view.ShowNothing(list.Entries.Count == 0 && !IsBagEmpty ? Props.Text("bag_none") : "");
        view.Things.Count = list.Places;
        int known = list.Find(chosen);
        Choose(known >= 0 ? known : Math.Min(chosenAt, list.Entries.Count - 1));
    }

    static bool IsBagEmpty => !Enumerable.Range(0, BagList.Count).SelectMany(BagList.All).Any();

    void Fill(ThingCell cell, int index)
    {
        bool isThing = index < list.Entries.Count;
        if (isThing)
            cell.Show(isClickSell && Selling.WhyNot(list.Entries[index]) is { } reason ? list[index] with { WhyNot = reason } : list[index]);
        else if (index < list.Open) cell.Show(null);
        else cell.Lock(index == list.Open ? Props.Text("level_number", list.LevelOf(index)) : "");
        cell.IsChosen = isThing && !isClickSell && index == chosenAt;
        cell.IsTicked = isThing && isClickSell && Selling.MaySell(list.Entries[index]) ? picked.Contains(list.Entries[index]) : null;
    }

    void Pick(int index)
    {
        if (index >= list.Open && view.Things.CellOf(index) is { } locked) Stage.Service<Hands>().Say(locked, Props.Text("from_level", list.LevelOf(index)));
        if (index >= list.Entries.Count) return;
        if (isClickSell) Toggle(index);
        else Choose(index);
    }

    // ---- the hooks

    void LoadItemEquip()
    {
        for (int hook = 0; hook < CharmHooks.Hooks; hook++) view.Hooks.Show(hook, Wearing.On(hook) is { } charm ? ThingBook.Facts(charm) : null);
    }

    /// <summary>Hangs a charm on a hook; what hung there goes back into the bag.</summary>
    public void EquipItem(ItemAccessories charm, int hook)
    {
        if (Wearing.WhyNot(charm, hook) is { } reason) Talk.Say(reason);
        else if (Wearing.Wear(charm, hook)) ShowWear();
    }

    public void UnEquipItem(int hook)
    {
        Wearing.TakeOff(hook);
        ShowWear();
    }

    void ShowWear()
    {
        LoadItemEquip();
        Load();
        view.Actions.Main.TurnRound();
    }

    void ShowWorn(int hook)
    {
        if (isClickSell || Wearing.On(hook) is not { } charm) return;
        view.Lists.Chosen = BagList.Charms;
        if (list.Find(charm) is >= 0 and var index) Choose(index);
    }

    // ---- more room

    public void OnClickAddSlot() => PopupBuySlotInventoryController.Offer(list.Kind);
}
