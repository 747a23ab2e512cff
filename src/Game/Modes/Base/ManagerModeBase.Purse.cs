namespace Krelo.Modes;

/// <summary>What the hero has picked up. It reaches the wallet exactly once, whichever way the match is left.</summary>
public abstract partial class ManagerModeBase
{
    readonly List<Action> taken = [];

    /// <summary>The purse was paid out.</summary>
    public bool isCredited { get; private set; }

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

    public int GetValueResourcesCommon(TypeResourcesValue type) => ResourcesCommon.GetValueOrDefault(type);

    public void AddValueResourcesCommon(TypeResourcesValue type, int value)
    {
        int sum = ResourcesCommon[type] = ValueChecking.CheckedAdd(GetValueResourcesCommon(type), value);
        if (type == TypeResourcesValue.EventCoin) SetEventCoin(sum);
        PurseChanged?.Invoke(type, sum);
    }

    public void AddAccessory(TypeResources typeResource, int itemId, int quantity, Action? onCredited = null)
    {
        if (!resourceAccessory.TryGetValue(typeResource, out var things)) resourceAccessory[typeResource] = things = [];
        things[itemId] = ValueChecking.CheckedAdd(things.GetValueOrDefault(itemId), quantity);
        if (onCredited != null) taken.Add(onCredited);
        if (typeResource == TypeResources.Resources) PurseChanged?.Invoke((TypeResourcesValue)itemId, Found((TypeResourcesValue)itemId));
    }

    /// <summary>Pays out the purse and the bonus of the end. Only the first call pays.</summary>
    public void SaveBonusPlayer()
    {
        if (isCredited || isTryingHero) return;
        isCredited = true;
        AddExpToPlayer(bonusEXP, false);
        SaveDataPlayerInGamePlay();
        foreach (var record in taken) record();
        Credit();
    }

    /// <summary>Nothing of what was picked up is kept.</summary>
    protected void LosePurse() => isCredited = true;

    /// <summary>Somebody leaves before the end: he keeps what he has found, without a bonus.</summary>
    protected virtual void CreditRest()
    {
        if (isCredited) return;
        (bonusGold, bonusSoul, bonusEXP) = (0, 0, 0);
        SaveBonusPlayer();
    }
}
