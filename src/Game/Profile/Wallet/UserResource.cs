using Krelo.Data;

namespace Krelo.Profile;

/// <summary>One kind of what the player owns. It keeps nothing itself: it works on the lists of the player's records.</summary>
public abstract class UserResource
{
    public TypeResources type;
    /// <summary>Told the id of what has changed.</summary>
    public Action<int>? eventChangeValue;

    /// <summary>Attaches the list to work on. One of another type is refused, and the old one stays.</summary>
    public abstract void SetValue(object valueSet);
    public abstract void AddValue(int idAdd, long valueAdd);
    public abstract void SubValue(int idSub, long valueSub);
    public abstract long GetValue(int id);

    public void InvokeEventChange(int id) => eventChangeValue?.Invoke(id);

    private protected static T Fitting<T>(object value) where T : class =>
        value as T ?? throw new ArgumentException($"A {value?.GetType().Name ?? "nothing"} is no {typeof(T).Name}.");
}

/// <summary>The costumes of the hero who plays. They come through the wardrobe.</summary>
public sealed class UserResourceCollection : UserResource
{
    public List<int> collectionsValue = [];

    public List<int> CollectionsValue => collectionsValue;

    public override void SetValue(object valueSet) => collectionsValue = Fitting<List<int>>(valueSet);
    public override void AddValue(int idAdd, long valueAdd) => Log.Error("This Feature not support for UserResourceCollection");
    public override void SubValue(int idSub, long valueSub) => Log.Error("This Feature not support for UserResourceCollection");
    public override long GetValue(int id) => throw new NotImplementedException("Costumes have no amount.");
}

/// <summary>What lies in one part of the bag, or in the purse.</summary>
public abstract class UserResourceInventory<T> : UserResource where T : ItemInventory
{
    protected List<T> itemCollections = [];

    public virtual List<T> CollectionsValue => itemCollections;

    public T? GetItemById(int id)
    {
        foreach (var item in itemCollections)
            if (item.idItem == id) return item;
        return null;
    }
}

/// <summary>The purse: one amount a currency.</summary>
public sealed class UserResourceItem<T> : UserResourceInventory<T> where T : ItemResources, new()
{
    public override void SetValue(object valueSet) => itemCollections = Fitting<List<T>>(valueSet);

    public override void AddValue(int idAdd, long valueAdd)
    {
        if (GetItemById(idAdd) is { } item) item.Add(valueAdd);
        else itemCollections.Add(new() { idItem = idAdd, value = valueAdd });
        InvokeEventChange(idAdd);
    }

    public override void SubValue(int idSub, long valueSub)
    {
        if (GetItemById(idSub) is not { } item) return;
        item.Sub(valueSub);
        InvokeEventChange(idSub);
    }

    public override long GetValue(int id) => GetItemById(id)?.value ?? 0;

    /// <summary>Sets an amount, whatever it was.</summary>
    public void AddOrOverrideValue(int id, long value)
    {
        if (GetItemById(id) is { } item)
        {
            item.value = value;
            InvokeEventChange(id);
        }
        else AddValue(id, value);
    }
}
