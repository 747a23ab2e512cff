using Krelo.Data;

namespace Krelo.Modes;

/// <summary>What the hero has picked up. It reaches the wallet exactly once, whichever way the match is left.</summary>
public abstract partial class ManagerModeBase
{
    readonly List<Action> taken = [];
    /// <summary>What the wallet hasn't got yet, and what it has.</summary>
    readonly Dictionary<(TypeResources Kind, int Id), int> unpaid = [], paid = [];

    /// <summary>The purse was paid out, with the bonus of the end. What is found after that is paid, too.</summary>
    public bool isCredited { get; private set; }

    /// <summary>What the end of the match has paid besides; it is shown with what was found.</summary>
    public virtual IReadOnlyList<Item> Prize => [];

    /// <summary>The purse: currencies.</summary>
    public Dictionary<TypeResourcesValue, int> ResourcesCommon { get; } = [];
    /// <summary>Things by their kind and id.</summary>
    public Dictionary<TypeResources, Dictionary<int, int>> resourceAccessory { get; } = [];

    /// <summary>A currency of the purse has changed; told its new amount.</summary>
    public event Action<TypeResourcesValue, int>? PurseChanged;

    public int goldEndGame => GetValueResourcesCommon(TypeResourcesValue.Gold);
    public int gemEndGame => GetValueResourcesCommon(TypeResourcesValue.Soul);
    public int expEndGame => (int)getEXP;

    /// <summary>All that was found of a currency: what went into the purse, and what lay among the things.</summary>
    public int Found(TypeResourcesValue type) =>
        ValueChecking.CheckedAdd(GetValueResourcesCommon(type), resourceAccessory.GetValueOrDefault(TypeResources.Resources)?.GetValueOrDefault((int)type) ?? 0);

    /// <summary>What of that isn't in the wallet yet.</summary>
    public int Unpaid(TypeResourcesValue type) => unpaid.GetValueOrDefault((TypeResources.Resources, (int)type));

    public int GetValueResourcesCommon(TypeResourcesValue type) => ResourcesCommon.GetValueOrDefault(type);

    public void AddValueResourcesCommon(TypeResourcesValue type, int value)
    {
        int sum = ResourcesCommon[type] = ValueChecking.CheckedAdd(GetValueResourcesCommon(type), value);
        Count(unpaid, TypeResources.Resources, (int)type, value);
        if (type == TypeResourcesValue.EventCoin) SetEventCoin(sum);
        PurseChanged?.Invoke(type, sum);
    }

    /// <summary>He brings it along from the door, where it was paid.</summary>
    protected void Bring(TypeResourcesValue type, int value)
    {
        int sum = ResourcesCommon[type] = ValueChecking.CheckedAdd(GetValueResourcesCommon(type), value);
        Count(paid, TypeResources.Resources, (int)type, value);
        PurseChanged?.Invoke(type, sum);
    }

    public void AddAccessory(TypeResources typeResource, int itemId, int quantity, Action? onCredited = null)
    {
        if (!resourceAccessory.TryGetValue(typeResource, out var things)) resourceAccessory[typeResource] = things = [];
        things[itemId] = ValueChecking.CheckedAdd(things.GetValueOrDefault(itemId), quantity);
        Count(unpaid, typeResource, itemId, typeResource == TypeResources.Materials ? MaterialsFactor * quantity : quantity);
        if (onCredited != null) taken.Add(onCredited);
        if (typeResource == TypeResources.Resources) PurseChanged?.Invoke((TypeResourcesValue)itemId, Found((TypeResourcesValue)itemId));
    }

    static void Count(Dictionary<(TypeResources, int), int> things, TypeResources kind, int id, int value) =>
        things[(kind, id)] = (int)Math.Clamp((long)things.GetValueOrDefault((kind, id)) + value, -int.MaxValue, int.MaxValue);

    /// <param name="sign">-1 for what was taken from him.</param>
    static List<Item> List(Dictionary<(TypeResources Kind, int Id), int> things, int sign = 1) =>
        [.. from thing in things where thing.Value * sign > 0 select new Item(thing.Key.Kind, thing.Key.Id, thing.Value * sign)];

    /// <summary>Pays out the purse and the bonus of the end, each once.</summary>
    public void SaveBonusPlayer()
    {
        if (!isCredited && !isTryingHero)
        {
            isCredited = true;
            AddExpToPlayer(bonusEXP, false);
            Count(unpaid, TypeResources.Resources, (int)TypeResourcesValue.Gold, bonusGold);
            Count(unpaid, TypeResources.Resources, (int)TypeResourcesValue.Soul, bonusSoul);
        }
        PayPurse();
    }

    /// <summary>Pays what was found and not paid yet, all in one go. The match may go on after it.</summary>
    protected void PayPurse()
    {
        if (isTryingHero) return;
        SaveDataPlayerInGamePlay();
        foreach (var record in taken) record();
        taken.Clear();
        var (due, back) = (List(unpaid), List(unpaid, -1));
        foreach (var ((kind, id), value) in unpaid) Count(paid, kind, id, value);
        unpaid.Clear();
        Wallet.TakeBack(back);
        Wallet.AddResource(due, true);
    }

    /// <summary>Every few seconds, in the middle of the match: nobody can say when the power will fail.</summary>
    protected virtual void KeepPurse() => PayPurse();

    /// <summary>Nothing of what was picked up is kept, not even what was paid already.</summary>
    protected void LosePurse()
    {
        isCredited = true;
        unpaid.Clear();
        Wallet.TakeBack(List(paid));
        paid.Clear();
    }

    /// <summary>Somebody leaves before the end: he keeps what he has found, without a bonus.</summary>
    protected virtual void CreditRest()
    {
        if (!isCredited) (bonusGold, bonusSoul, bonusEXP) = (0, 0, 0);
        SaveBonusPlayer();
    }
}
