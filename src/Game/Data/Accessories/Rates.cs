namespace Krelo.Data;

/// <summary>An id with a weight, probability or threshold. Written as id:rate.</summary>
public class RateItem : IComparable<RateItem>
{
    public int idItem;
    public float rate;

    public RateItem() { }

    public RateItem(int idItem, float rate)
    {
        this.idItem = idItem;
        this.rate = rate;
    }

    public RateItem(string text)
    {
        var parts = text.Trim().Split(':');
        if (parts.Length != 2) throw new FormatException($"\"{text}\" should be an id and a rate, like 5:10");
        idItem = Cells.Int(parts[0]);
        rate = Cells.Float(parts[1]);
    }

    public int CompareTo(RateItem? other) => rate.CompareTo(other?.rate ?? float.NegativeInfinity);
}

/// <summary>An item that can drop, and the range of its amount.</summary>
public class DropItemRange : RateItem
{
    public int minNumber = 1;
    public int maxNumber = 1;

    public DropItemRange() { }
    public DropItemRange(int idItem, float rate) : base(idItem, rate) { }
    public DropItemRange(string text) : base(text) { }
}

/// <summary>An amount of an item.</summary>
public class NumberItem
{
    public int id;
    public int count;

    public NumberItem() { }

    public NumberItem(int id, int count)
    {
        this.id = id;
        this.count = count;
    }
}

/// <summary>Random selection by weight. The weights needn't add up to 1.</summary>
public static class Weights
{
    /// <param name="luck">A random number from 0 to below 1.</param>
    /// <returns>Null if no row has a positive weight.</returns>
    public static T? Draw<T>(IReadOnlyList<T> rows, Func<T, float> rate, float luck)
    {
        float left = luck * rows.Sum(rate);
        T? last = default;
        foreach (var row in rows)
        {
            if (rate(row) is not (> 0 and var weight)) continue;
            last = row;
            if ((left -= weight) < 0) break;
        }
        return last;
    }

    /// <summary>Returns the rows, or throws if none of them could ever be drawn.</summary>
    public static List<T> Checked<T>(List<T> rows, Func<T, float> rate) =>
        rows.Count == 0 || rows.Sum(rate) > 0 ? rows : throw new FormatException("the weights add up to nothing, so nothing could ever be drawn");
}
