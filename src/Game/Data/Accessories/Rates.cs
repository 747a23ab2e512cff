namespace Krelo.Data;

/// <summary>An id with a weight, a chance or a threshold. As text: id:rate.</summary>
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
        idItem = Cells.Whole(parts[0]);
        rate = Cells.Number(parts[1]);
    }

    public int CompareTo(RateItem? other) => rate.CompareTo(other?.rate ?? float.NegativeInfinity);
}

/// <summary>An item that may drop, and how many of it at once.</summary>
public class DropItemRange : RateItem
{
    public int minNumber = 1;
    public int maxNumber = 1;

    public DropItemRange() { }
    public DropItemRange(int idItem, float rate) : base(idItem, rate) { }
    public DropItemRange(string text) : base(text) { }
}

/// <summary>So many of an item.</summary>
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

/// <summary>Turns weights into thresholds, for draws that take the first row above a random number.</summary>
public static class Thresholds
{
    /// <summary>Each rate becomes the sum of all up to it, as a share of <paramref name="whole"/>.</summary>
    public static void Share<T>(IReadOnlyList<T> rows, Func<T, float> rate, Action<T, float> set, float whole = 1)
    {
        float total = rows.Sum(rate), sum = 0;
        if (rows.Count > 0 && total <= 0) throw new FormatException("the weights add up to nothing, so nothing could ever be drawn");
        for (int i = 0; i < rows.Count; i++)
        {
            sum += rate(rows[i]);
            set(rows[i], i == rows.Count - 1 ? whole : sum * whole / total);
        }
    }

    /// <summary>Each rate becomes the sum of all up to it.</summary>
    public static void Sum<T>(IReadOnlyList<T> rows, Func<T, float> rate, Action<T, float> set)
    {
        float sum = 0;
        foreach (var row in rows) set(row, sum += rate(row));
    }
}
