namespace Krelo.Profile;

/// <summary>A price as amounts by currency, with an event for changes.</summary>
public sealed class ResourceCollection
{
    Dictionary<int, int>? _resourceDict;

    public event EventHandler<ResourceChangeEventArgs>? OnResourceChange;

    public Dictionary<int, int> ResourceDict => _resourceDict ??= [];

    public bool ContainResource(int id) => ResourceDict.ContainsKey(id);
    public bool AddResource(int id, int value) => ResourceDict.TryAdd(id, value);
    public int GetResource(TypeResources type, int id) => ResourceDict.GetValueOrDefault(id);

    /// <summary>Changes an existing amount. Returns false if the currency isn't contained.</summary>
    public bool UpdateResource(int id, int value)
    {
        if (!ContainResource(id)) return false;
        ResourceDict[id] = value;
        OnResourceChange?.Invoke(this, new(id, value));
        return true;
    }
}

/// <summary>Event arguments of a changed price.</summary>
public sealed class ResourceChangeEventArgs(int idResources, int value) : EventArgs
{
    [PublicApi] public int IdResources { get; set; } = idResources;
    public int Value { get; set; } = value;
}

/// <summary>The currencies stored in the profile itself, as in older versions.</summary>
public sealed class ResourcesOldClass
{
    /// <summary>False if the profile was loaded, true for a new one.</summary>
    public bool isNew = true;
    public long _gold, _gems, _skips, _coinNormal, _coinVip;
    public int _ladderPoint;
}
