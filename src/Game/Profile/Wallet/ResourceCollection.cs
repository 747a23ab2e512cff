namespace Krelo.Profile;

/// <summary>A price: amounts by currency, and who wants to know when one changes.</summary>
public sealed class ResourceCollection
{
    Dictionary<int, int>? _resourceDict;

    public event EventHandler<ResourceChangeEventArgs>? OnResourceChange;

    public Dictionary<int, int> ResourceDict => _resourceDict ??= [];

    public bool ContainResource(int id) => ResourceDict.ContainsKey(id);
    public bool AddResource(int id, int value) => ResourceDict.TryAdd(id, value);
    public int GetResource(TypeResources type, int id) => ResourceDict.GetValueOrDefault(id);

    /// <summary>Changes an amount that is there already; false if it isn't.</summary>
    public bool UpdateResource(int id, int value)
    {
        if (!ContainResource(id)) return false;
        ResourceDict[id] = value;
        OnResourceChange?.Invoke(this, new(id, value));
        return true;
    }
}

/// <summary>Goes with a change of a price.</summary>
public sealed class ResourceChangeEventArgs(int idResources, int value) : EventArgs
{
    [Offered] public int IdResources { get; set; } = idResources;
    public int Value { get; set; } = value;
}

/// <summary>The currencies as the profile's text has them, beside those in the bag.</summary>
public sealed class ResourcesOldClass
{
    /// <summary>False once it was read from a stored profile.</summary>
    public bool isNew = true;
    public long _gold, _gems, _skips, _coinNormal, _coinVip;
    public int _ladderPoint;
}
