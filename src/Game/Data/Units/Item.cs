namespace Krelo.Data;

/// <summary>A kind of item, and an id within that kind. Base class of rewards, prices and drops.</summary>
public class ItemBase
{
    public TypeResources type;
    public int id;
}

/// <summary>An amount of an item, for rewards and prices. Written as kind:id:amount.</summary>
public class Item : ItemBase, IComparable<Item>
{
    public int value;

    public Item() { id = -1; value = -1; }

    public Item(TypeResources type, int id, int value)
    {
        this.type = type;
        this.id = id;
        this.value = value;
    }

    public Item(Item other) : this(other.type, other.id, other.value) { }

    public Item(string text) : this(new ItemText(text, 3)) { }

    private protected Item(ItemText pieces)
    {
        type = pieces.Kind();
        id = type == TypeResources.Resources ? pieces.Currency(1) : pieces.Int(1);
        value = pieces.Int(2);
    }

    /// <summary>Sorts by kind and id, with currencies last.</summary>
    public virtual int CompareTo(Item? other)
    {
        if (other == null) return 1;
        int order = (type == TypeResources.Resources).CompareTo(other.type == TypeResources.Resources);
        if (order == 0) order = type.CompareTo(other.type);
        return order != 0 ? order : id.CompareTo(other.id);
    }

    public override string ToString() => $"{type}:{id}:{value}";
}

/// <summary>An item with its weight or probability. Written as kind:id:amount:rate.</summary>
public class ItemRate : Item
{
    public float rate;

    public ItemRate() { }
    public ItemRate(Item item, float rate) : base(item) => this.rate = rate;

    public ItemRate(string text) : this(new ItemText(text, 4)) { }
    ItemRate(ItemText pieces) : base(pieces) => rate = pieces.Number(3);
}

/// <summary>An item whose amount has two values: minimum and maximum, or a base and an increment. Written as kind:id:first:second.</summary>
public class ItemRange : ItemBase
{
    public ValueDuo valueRange = new();

    public ItemRange() => id = -1;

    public ItemRange(string text)
    {
        var pieces = new ItemText(text, 4);
        type = pieces.Kind();
        id = pieces.Currency(1);
        valueRange = new(pieces.Int(2), pieces.Int(3));
    }

    public Item GetValueGrowUp(int multi) => new(type, id, valueRange.firstValue + multi * valueRange.secondValue);

    /// <summary>A random amount between the two values, both included.</summary>
    [PublicApi] public Item GetValueRange() => new(type, id, RandNumber.Random(valueRange.firstValue, valueRange.secondValue + 1));
}

/// <summary>An item whose amount grows in steps. Written as kind:id:base or kind:id:base:increment.</summary>
public class ItemValueGrowup : ItemBase
{
    public ValueDuo valueGrowup = new();

    public ItemValueGrowup() => id = -1;

    public ItemValueGrowup(string text)
    {
        var pieces = new ItemText(text, 3);
        type = pieces.Kind();
        id = pieces.Int(1);
        valueGrowup = new(pieces.Int(2), pieces.Count > 3 ? pieces.Int(3) : 0);
    }

    public int BaseValue => valueGrowup.firstValue;

    public int GetValueGrowUp(int multiSecondValue) => valueGrowup.firstValue + multiSecondValue * valueGrowup.secondValue;
}

/// <summary>A row of a weighted table of item ranges.</summary>
public class ItemRangeAndRate
{
    public ItemRange itemRange = new();
    public float rate;

    public ItemRangeAndRate() { }

    public ItemRangeAndRate(ItemRange itemRange, float rate)
    {
        this.itemRange = itemRange;
        this.rate = rate;
    }
}

/// <summary>A group of rewards.</summary>
public class ItemGroup
{
    public List<Item> allItem = [];
    /// <summary>Number of uses added to each power-up of survival and trick mode.</summary>
    public int pu;
}

/// <summary>A drop rate, and the items that can drop.</summary>
public class ItemDrop
{
    public float rate;
    [PublicApi] public List<DropItemRange> itemCanDrop = [];
}

/// <summary>Two integers: a base and an increment, or two bounds.</summary>
public class ValueDuo
{
    public int firstValue;
    public int secondValue;

    public ValueDuo() { }

    public ValueDuo(int first, int second)
    {
        firstValue = first;
        secondValue = second;
    }
}
