using Krelo.Data;

namespace Krelo.Profile;

// Adding and removing resources. On failure, an error is logged and false is returned; the stored data stays unchanged.
public sealed partial class ResourcesUtil
{
    /// <summary>Adds a resource, and saves if requested.</summary>
    /// <param name="maxValue">Ignored.</param>
    public bool AddResource(TypeResources type, int id, int value, bool save, int maxValue = int.MaxValue)
    {
        if (!TryAdd(type, id, value)) return false;
        if (save && !SavesItself(type, id)) Save();
        return true;
    }

    public bool AddResource(Item item, bool save) => AddResource(item.type, item.id, item.value, save);

    /// <summary>Adds all items that can be added, then saves once. Returns false if any of them failed.</summary>
    public bool AddResource(List<Item> items, bool save)
    {
        bool all = true;
        foreach (var item in items) all &= TryAdd(item.type, item.id, item.value);
        if (items.Count > 0) Save();
        return all;
    }

    static bool SavesItself(TypeResources type, int id) =>
        type is TypeResources.Hero or TypeResources.Skin || type == TypeResources.Resources && id == (int)TypeResourcesValue.EXP;

    /// <summary>Whether an item can be added. Only power-ups can fail, because of an invalid id or a missing hero.</summary>
    bool CanGive(Item item) => item.type != TypeResources.PowerUp || item.id >= 0 && item.id < GetResourcePowerUp().Count;

    bool TryAdd(TypeResources type, int id, int value)
    {
        try
        {
            if (type == TypeResources.Resources && id == (int)TypeResourcesValue.EXP) Hub.HeroLv.SetCurrentExp(Hub.HeroLv.ExpCurrent + value);
            else if (type == TypeResources.Hero) Hub.BuyHeroComplete(id);
            else if (type == TypeResources.Skin) Hub.SetSkinOwned(id < 0 ? Hub.selectedHeroId : id, value);
            else GetResource(type)?.AddValue(id, value);
            if (type == TypeResources.Resources && id == (int)TypeResourcesValue.EventCoin)
                GameCounter.Instance.AddPumpkins(value);
            return true;
        }
        catch (Exception error)
        {
            Log.Error(error);
            return false;
        }
    }

    public void AddAllPowerUp(TypeMode mode, int valueAdd) => GetResource<UserResourceCollectionValue>(TypeResources.PowerUp)!.AddAll(mode, valueAdd);

    public bool ReceiveItem(ItemGroup data)
    {
        bool all = AddResource(data.allItem, save: false);
        if (data.pu <= 0) return all;
        if (!ContainStat(TypeResources.PowerUp)) return false;
        AddAllPowerUp(TypeMode.SurvivalMode, data.pu);
        AddAllPowerUp(TypeMode.TrickMode, data.pu);
        return all;
    }

    /// <summary>Removes a resource. The id is that of the currency or of the inventory entry. The caller must check the balance first.</summary>
    public bool SubResource(TypeResources type, int id, int value, bool save)
    {
        try
        {
            (GetResource(type) ?? throw new InvalidOperationException($"Nothing of the kind {type} can be taken.")).SubValue(id, value);
            if (type == TypeResources.Resources) GameCounter.Instance.AddUsedResourceAmount((TypeResourcesValue)id, value);
            if (save) Save();
            return true;
        }
        catch (Exception error)
        {
            Log.Error(error);
            return false;
        }
    }

    /// <summary>Removes a price. The id is that of the item in the tables.</summary>
    public bool SubResource(Item item, bool save)
    {
        if (item.type == TypeResources.Accessory)
        {
            Log.Error("Dont Support for Accessory");
            return false;
        }
        return SubResource(item.type, PlaceOf(item), item.value, save);
    }

    /// <summary>The id that <see cref="SubResource(TypeResources, int, int, bool)"/> needs for an item.</summary>
    int PlaceOf(Item item) =>
        UtilityGame.IsItemInventory(item.type) || item.type == TypeResources.ChestItem ? GetIdOnInventoryOfItemStackByIdItem(item.type, item.id) : item.id;

    /// <summary>Reverts a previous addition. Unlike spending, it isn't counted in the statistics. The caller saves.</summary>
    public void Revert(IEnumerable<Item> items)
    {
        foreach (var item in items)
        {
            int each = item.type is TypeResources.Recipes or TypeResources.Accessory ? 1 : item.value;         // these aren't stacked
            for (int left = item.value; left > 0; left -= each) GetResource(item.type)?.SubValue(PlaceOf(item), each);
        }
    }

    /// <summary>Removes items from an inventory entry as displayed; a displayed pile stands for its whole stack. Returns false, without any change, if there
    /// aren't enough items. The caller saves.</summary>
    public bool TakeFromBag(ItemAccessories entry, int count)
    {
        if (count < 1 || GetItemByIdOnInventory(entry.type, entry.idOnInventory) is not { } known || known.idItem != entry.idItem)
            return false;
        return (known.IsCanStack ? known.count >= count : count == 1) && SubResource(entry.type, entry.idOnInventory, count, save: false);
    }

    /// <summary>Removes the given entries from the inventory and saves once.</summary>
    [PublicApi] public void GiveItem(List<ItemAccessories> items)
    {
        for (int i = 0; i < items.Count; i++) SubResource(items[i].type, items[i].idOnInventory, items[i].count, i == items.Count - 1);
    }
}
