using Krelo.Data;

namespace Krelo.Profile;

/// <summary>A kind of resource that the player owns. It stores nothing itself, but works on a list of the player's records.</summary>
public abstract class UserResource
{
    public TypeResources type;
    /// <summary>Called with the id of a changed resource.</summary>
    public Action<int>? eventChangeValue;

    /// <summary>Attaches the list to work on. Throws if its type is wrong; the previous list then stays.</summary>
    public abstract void SetValue(object valueSet);
    public abstract void AddValue(int idAdd, long valueAdd);
    public abstract void SubValue(int idSub, long valueSub);
    public abstract long GetValue(int id);

    public void InvokeEventChange(int id) => eventChangeValue?.Invoke(id);

    private protected static T Cast<T>(object value) where T : class =>
        value as T ?? throw new ArgumentException($"A {value?.GetType().Name ?? "nothing"} is no {typeof(T).Name}.");
}

/// <summary>The selected hero's costumes. They are read-only here; <see cref="GameManager.SetSkinOwned"/> adds new ones.</summary>
public sealed class UserResourceCollection : UserResource
{
    public List<int> collectionsValue = [];

    public List<int> CollectionsValue => collectionsValue;

    public override void SetValue(object valueSet) => collectionsValue = Cast<List<int>>(valueSet);
    public override void AddValue(int idAdd, long valueAdd) => Log.Error("This Feature not support for UserResourceCollection");
    public override void SubValue(int idSub, long valueSub) => Log.Error("This Feature not support for UserResourceCollection");
    public override long GetValue(int id) => throw new NotImplementedException("Costumes have no amount.");
}

/// <summary>A section of the inventory, or the currencies.</summary>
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

/// <summary>The balances of all currencies.</summary>
public sealed class UserResourceItem<T> : UserResourceInventory<T> where T : ItemResources, new()
{
    public override void SetValue(object valueSet) => itemCollections = Cast<List<T>>(valueSet);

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

    /// <summary>Sets a balance.</summary>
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
