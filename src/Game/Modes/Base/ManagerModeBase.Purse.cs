using Krelo.Data;

namespace Krelo.Modes;

/// <summary>The purse: what the hero has picked up in this match. It is credited to the wallet exactly once, however the match is left.</summary>
public abstract partial class ManagerModeBase
{
    readonly List<Action> creditCallbacks = [];
    /// <summary>Amounts that still have to be credited to the wallet, and amounts that were credited.</summary>
    readonly Dictionary<(TypeResources Kind, int Id), int> unpaid = [], paid = [];

    /// <summary>True once the purse and the bonus of the end are credited. What is found later is still credited.</summary>
    public bool isCredited { get; private set; }

    /// <summary>Further rewards that the end of the match has paid. The result window lists them with the purse.</summary>
    public virtual IReadOnlyList<Item> Prize => [];

    /// <summary>Currencies in the purse.</summary>
    public Dictionary<TypeResourcesValue, int> ResourcesCommon { get; } = [];
    /// <summary>Items in the purse, by their kind and id.</summary>
    public Dictionary<TypeResources, Dictionary<int, int>> resourceAccessory { get; } = [];

    /// <summary>Raised when the amount of a currency changes, with the new amount.</summary>
    public event Action<TypeResourcesValue, int>? PurseChanged;

    public int goldEndGame => GetValueResourcesCommon(TypeResourcesValue.Gold);
    public int gemEndGame => GetValueResourcesCommon(TypeResourcesValue.Soul);
    public int expEndGame => (int)getEXP;

    /// <summary>Amount of a currency that was found in this match, whether it was picked up as a coin or as an item.</summary>
    public int Found(TypeResourcesValue type) =>
        ValueChecking.CheckedAdd(GetValueResourcesCommon(type),
            resourceAccessory.GetValueOrDefault(TypeResources.Resources)?.GetValueOrDefault((int)type) ?? 0);

    /// <summary>The part of <see cref="Found"/> that isn't credited to the wallet yet.</summary>
    public int Unpaid(TypeResourcesValue type) => unpaid.GetValueOrDefault((TypeResources.Resources, (int)type));

    public int GetValueResourcesCommon(TypeResourcesValue type) => ResourcesCommon.GetValueOrDefault(type);

    public void AddValueResourcesCommon(TypeResourcesValue type, int value)
    {
        int sum = ResourcesCommon[type] = ValueChecking.CheckedAdd(GetValueResourcesCommon(type), value);
        AddAmount(unpaid, TypeResources.Resources, (int)type, value);
        if (type == TypeResourcesValue.EventCoin) SetEventCoin(sum);
        PurseChanged?.Invoke(type, sum);
    }

    /// <summary>Adds an amount to the purse that was credited to the wallet before the match.</summary>
    protected void AddCredited(TypeResourcesValue type, int value)
    {
        int sum = ResourcesCommon[type] = ValueChecking.CheckedAdd(GetValueResourcesCommon(type), value);
        AddAmount(paid, TypeResources.Resources, (int)type, value);
        PurseChanged?.Invoke(type, sum);
    }

    /// <summary>Adds an item to the purse. <paramref name="onCredited"/> is called when it is credited to the wallet.</summary>
    public void AddAccessory(TypeResources typeResource, int itemId, int quantity, Action? onCredited = null)
    {
        if (!resourceAccessory.TryGetValue(typeResource, out var things)) resourceAccessory[typeResource] = things = [];
        things[itemId] = ValueChecking.CheckedAdd(things.GetValueOrDefault(itemId), quantity);
        AddAmount(unpaid, typeResource, itemId, typeResource == TypeResources.Materials ? MaterialsFactor * quantity : quantity);
        if (onCredited != null) creditCallbacks.Add(onCredited);
        if (typeResource == TypeResources.Resources) PurseChanged?.Invoke((TypeResourcesValue)itemId, Found((TypeResourcesValue)itemId));
    }

    static void AddAmount(Dictionary<(TypeResources, int), int> things, TypeResources kind, int id, int value) =>
        things[(kind, id)] = (int)Math.Clamp((long)things.GetValueOrDefault((kind, id)) + value, -int.MaxValue, int.MaxValue);

    /// <param name="sign">1 selects what was gained, -1 what was lost.</param>
    static List<Item> List(Dictionary<(TypeResources Kind, int Id), int> things, int sign = 1) =>
        [.. from thing in things where thing.Value * sign > 0 select new Item(thing.Key.Kind, thing.Key.Id, thing.Value * sign)];

    /// <summary>Credits the purse and the bonus of the end to the wallet, each once.</summary>
    public void SaveBonusPlayer()
    {
        if (!isCredited && !isTryingHero)
        {
            isCredited = true;
            AddExpToPlayer(bonusEXP, growExp: false);
            AddAmount(unpaid, TypeResources.Resources, (int)TypeResourcesValue.Gold, bonusGold);
            AddAmount(unpaid, TypeResources.Resources, (int)TypeResourcesValue.Soul, bonusSoul);
        }
        PayPurse();
    }

    /// <summary>Credits everything that was found since the last call, all at once. The match may go on afterwards.</summary>
    protected void PayPurse()
    {
        if (isTryingHero) return;
        SaveDataPlayerInGamePlay();
        foreach (var record in creditCallbacks) record();
        creditCallbacks.Clear();
        var due = List(unpaid);
        var back = List(unpaid, -1);
        foreach (var ((kind, id), value) in unpaid) AddAmount(paid, kind, id, value);
        unpaid.Clear();
        Wallet.Revert(back);
        Wallet.AddResource(due, save: true);
    }

    /// <summary>Autosave: called every <see cref="SaveInterval"/> seconds, so that a power failure costs little.</summary>
    protected virtual void AutoSave() => PayPurse();

    /// <summary>Empties the purse, and takes back what was credited already.</summary>
    protected void LosePurse()
    {
        isCredited = true;
        unpaid.Clear();
        Wallet.Revert(List(paid));
        paid.Clear();
    }

    /// <summary>Credits what is left when the match is left. Without a regular end there is no bonus.</summary>
    protected virtual void CreditRest()
    {
        if (!isCredited)
        {
            bonusGold = 0;
            bonusSoul = 0;
            bonusEXP = 0;
        }
        SaveBonusPlayer();
    }
}
