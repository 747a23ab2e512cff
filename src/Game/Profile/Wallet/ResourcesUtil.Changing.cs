using Krelo.Data;

namespace Krelo.Profile;

// Giving and taking. Failures are logged and answered with false; what was saved last stays as it is.
public sealed partial class ResourcesUtil
{
    /// <summary>Gives something, and saves it if asked to.</summary>
    /// <param name="maxValue">Has no effect.</param>
    public bool AddResource(TypeResources type, int id, int value, bool save, int maxValue = int.MaxValue)
    {
        if (!Give(type, id, value)) return false;
        if (save && !SavesItself(type, id)) Save();
        return true;
    }

    public bool AddResource(Item item, bool save) => AddResource(item.type, item.id, item.value, save);

    /// <summary>Gives all that can be given, then saves once. False if something could not.</summary>
    public bool AddResource(List<Item> items, bool save)
    {
        bool all = true;
        foreach (var item in items) all &= Give(item.type, item.id, item.value);
        if (items.Count > 0) Save();
        return all;
    }

    static bool SavesItself(TypeResources type, int id) =>
        type is TypeResources.Hero or TypeResources.Skin || type == TypeResources.Resources && id == (int)TypeResourcesValue.EXP;

    /// <summary>Power-ups are the one thing that a wrong id can spoil, or a missing hero.</summary>
    bool CanGive(Item item) => item.type != TypeResources.PowerUp || item.id >= 0 && item.id < GetResourcePowerUp().Count;

    bool Give(TypeResources type, int id, int value)
    {
        try
        {
            if (type == TypeResources.Resources && id == (int)TypeResourcesValue.EXP) Hub.HeroLv.SetCurrentExp(Hub.HeroLv.ExpCurrent + value);
            else if (type == TypeResources.Hero) Hub.BuyHeroComplete(id);
            else if (type == TypeResources.Skin) Hub.SetSkinOwned(id < 0 ? Hub.selectedHeroId : id, value);
            else GetResource(type)?.AddValue(id, value);
            if (type == TypeResources.Resources && id == (int)TypeResourcesValue.EventCoin) GameCounter.Instance.AddPumpkins(value);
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
        bool all = AddResource(data.allItem, false);
        if (data.pu <= 0) return all;
        if (!ContainStat(TypeResources.PowerUp)) return false;
        AddAllPowerUp(TypeMode.SurvivalMode, data.pu);
        AddAllPowerUp(TypeMode.TrickMode, data.pu);
        return all;
    }

    /// <summary>Takes something. Currencies go by their id, things in the bag by the id that they have there. Whether there is enough,
    /// the caller asks before.</summary>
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

    /// <summary>Takes a price. Here things in the bag go by their id in the tables.</summary>
    public bool SubResource(Item item, bool save)
    {
        if (item.type == TypeResources.Accessory)
        {
            Log.Error("Dont Support for Accessory");
            return false;
        }
        return SubResource(item.type, PlaceOf(item), item.value, save);
    }

    /// <summary>The id by which it can be taken.</summary>
    int PlaceOf(Item item) =>
        UtilityGame.IsItemInventory(item.type) || item.type == TypeResources.ChestItem ? GetIdOnInventoryOfItemStackByIdItem(item.type, item.id) : item.id;

    /// <summary>Takes back what was given a moment ago. Nobody has spent it, and so it doesn't count. Who calls it saves.</summary>
    public void TakeBack(IEnumerable<Item> items)
    {
        foreach (var item in items)
        {
            int each = item.type is TypeResources.Recipes or TypeResources.Accessory ? 1 : item.value;         // those lie side by side
            for (int left = item.value; left > 0; left -= each) GetResource(item.type)?.SubValue(PlaceOf(item), each);
        }
    }

    /// <summary>Takes from an entry of the bag as the windows show it; a pile stands for its whole stack. False, with nothing changed, if so much isn't there
    /// any more. Who calls it saves.</summary>
    public bool TakeFromBag(ItemAccessories entry, int count)
    {
        if (count < 1 || GetItemByIdOnInventory(entry.type, entry.idOnInventory) is not { } known || known.idItem != entry.idItem) return false;
        return (known.IsCanStack ? known.count >= count : count == 1) && SubResource(entry.type, entry.idOnInventory, count, false);
    }

    /// <summary>Takes entries out of the bag, as many as each says, and saves once.</summary>
    [Offered] public void GiveItem(List<ItemAccessories> items)
    {
        for (int i = 0; i < items.Count; i++) SubResource(items[i].type, items[i].idOnInventory, items[i].count, i == items.Count - 1);
    }
}
