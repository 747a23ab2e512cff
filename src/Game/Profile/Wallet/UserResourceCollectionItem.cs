namespace Krelo.Profile;

/// <summary>A section of the inventory.</summary>
public sealed class UserResourceCollectionItem<T> : UserResourceInventory<T> where T : ItemAccessories, new()
{
    /// <summary>Maximum size of a displayed pile. Stored stacks aren't split.</summary>
    public int stackCount = UtilityGame.limitSlotInventory1;
    public int limitStackCount = int.MaxValue;

    readonly List<T> itemCollectionShow = [];
    int currentIdOnInventory = -1;
    bool isCanStack;

    /// <summary>The list to store.</summary>
    public List<T> CollectionsValueSave => itemCollections;

    public override void SetValue(object valueSet)
    {
        itemCollections = Cast<List<T>>(valueSet);
        isCanStack = new T().IsCanStack;
        foreach (var item in itemCollections)
        {
            item.type = type;
            if (item.idOnInventory >= currentIdOnInventory && item.idOnInventory < int.MaxValue)
                currentIdOnInventory = item.idOnInventory + 1;
        }
    }

    public T? GetItemByIdInInventory(int idOnInventory)
    {
        foreach (var item in itemCollections)
            if (item.idOnInventory == idOnInventory) return item;
        return null;
    }

    public override void AddValue(int idAdd, long valueAdd)
    {
        if (!isCanStack)
            for (; valueAdd > 0; valueAdd--) Append(idAdd, 1);
        else if (GetItemById(idAdd) is { } item) item.Add(Math.Min(valueAdd, (long)limitStackCount - item.count));
        else Append(idAdd, (int)Math.Min(valueAdd, limitStackCount));
    }

    void Append(int id, int count) => itemCollections.Add(new() { type = type, idItem = id, count = count, idOnInventory = ++currentIdOnInventory });

    /// <summary>Removes items from the entry with this inventory id. Single items and empty stacks are removed completely.</summary>
    public override void SubValue(int idSub, long valueSub)
    {
        if (GetItemByIdInInventory(idSub) is not { } item) return;
        if (item.IsCanStack)
        {
            item.Sub(valueSub);
            if (item.count > 0) return;
        }
        itemCollections.Remove(item);
    }

    /// <summary>The owned amount of an item, by its id in the tables.</summary>
    public override long GetValue(int id)
    {
        if (isCanStack) return GetItemById(id)?.count ?? 0;
        long count = 0;
        foreach (var item in itemCollections)
            if (item.idItem == id) count += item.count;
        return count;
    }

    /// <summary>The displayed entries. Stacks are split into piles, which are copies and valid until the next access.</summary>
    public override List<T> CollectionsValue
    {
        get
        {
            if (itemCollections.Count == 0 || !isCanStack) return itemCollections;
            itemCollectionShow.Clear();
            foreach (var item in itemCollections)
                for (int left = item.count; left > 0; left -= stackCount)
                    itemCollectionShow.Add(new() { type = type, idItem = item.idItem, idOnInventory = item.idOnInventory, count = Math.Min(left, stackCount) });
            return itemCollectionShow;
        }
    }
}
