namespace Krelo.Data;

/// <summary>What every reward, price and drop begins with: a kind and an id within that kind.</summary>
public class ItemBase
{
    public TypeResources type;
    public int id;
}

/// <summary>An amount of something: the unit of rewards and prices. As text: kind:id:amount.</summary>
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
        id = type == TypeResources.Resources ? pieces.Currency(1) : pieces.Whole(1);
        value = pieces.Whole(2);
    }

    /// <summary>Currencies come last, everything else by kind and id.</summary>
    public virtual int CompareTo(Item? other)
    {
        if (other == null) return 1;
        int order = (type == TypeResources.Resources).CompareTo(other.type == TypeResources.Resources);
        if (order == 0) order = type.CompareTo(other.type);
        return order != 0 ? order : id.CompareTo(other.id);
    }

    public override string ToString() => $"{type}:{id}:{value}";
}

/// <summary>An amount with its weight or chance in a table. As text: kind:id:amount:rate.</summary>
public class ItemRate : Item
{
    public float rate;

    public ItemRate() { }
    public ItemRate(Item item, float rate) : base(item) => this.rate = rate;

    public ItemRate(string text) : this(new ItemText(text, 4)) { }
    ItemRate(ItemText pieces) : base(pieces) => rate = pieces.Number(3);
}

/// <summary>An amount given as a pair: either from lowest to highest, or a base and what each step adds. As text: kind:id:first:second.</summary>
public class ItemRange : ItemBase
{
    public ValueDuo valueRange = new();

    public ItemRange() => id = -1;

    public ItemRange(string text)
    {
        var pieces = new ItemText(text, 4);
        type = pieces.Kind();
        id = pieces.Currency(1);
        valueRange = new(pieces.Whole(2), pieces.Whole(3));
    }

    public Item GetValueGrowUp(int multi) => new(type, id, valueRange.firstValue + multi * valueRange.secondValue);

    /// <summary>A random amount between the two values, both included.</summary>
    [Offered] public Item GetValueRange() => new(type, id, RandNumber.Random(valueRange.firstValue, valueRange.secondValue + 1));
}

/// <summary>An amount that grows by steps. As text: kind:id:base, and :step when it grows.</summary>
public class ItemValueGrowup : ItemBase
{
    public ValueDuo valueGrowup = new();

    public ItemValueGrowup() => id = -1;

    public ItemValueGrowup(string text)
    {
        var pieces = new ItemText(text, 3);
        type = pieces.Kind();
        id = pieces.Whole(1);
        valueGrowup = new(pieces.Whole(2), pieces.Count > 3 ? pieces.Whole(3) : 0);
    }

    public int BaseValue => valueGrowup.firstValue;

    public int GetValueGrowUp(int multiSecondValue) => valueGrowup.firstValue + multiSecondValue * valueGrowup.secondValue;
}

/// <summary>One row of a weighted table whose amounts are ranges: what may be in a box.</summary>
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

/// <summary>A bundle of rewards.</summary>
public class ItemGroup
{
    public List<Item> allItem = [];
    /// <summary>Uses added to every power-up of the arena and the trick rounds.</summary>
    public int pu;
}

/// <summary>A chance, and the things that can drop.</summary>
public class ItemDrop
{
    public float rate;
    [Offered] public List<DropItemRange> itemCanDrop = [];
}

/// <summary>Two whole numbers: a base and a step, or two bounds.</summary>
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
