using Krelo.Engine;

namespace Krelo.Spare;

/// <summary>Shows many entries with a few rows, each known by a component of it or of something on it.</summary>
/// <param name="make">Makes an empty row.</param>
/// <param name="onInitializeItem">Writes an entry into a row. Told the row, its number among the rows, and the entry.</param>
public sealed class BrushkinWrap<T>(Func<SceneObject> make, Action<T, int, int> onInitializeItem) where T : Component
{
    readonly List<(SceneObject Thing, int RealIndex)> rows = [];
    BrushkinWrapContentInfo? infoWrap;

    RecycledList? List => infoWrap?.grid;
    bool IsDownwards => List!.Way == ScrollWay.Down;

    /// <summary>Lays the list out. From the second time on it only fills its rows anew.</summary>
    public void Start(BrushkinWrapContentInfo info)
    {
        if (infoWrap != null)
        {
            ReloadContent();
            return;
        }
        infoWrap = info;
        var list = info.grid;
        (list.Step, list.IsEndless) = (info.itemSize, info.isEndless);
        list.Make = _ =>
        {
            var row = make();
            rows.Add((row, 0));
            return row;
        };
        list.Fill = (thing, entry) =>
        {
            int row = rows.FindIndex(r => r.Thing == thing);
            rows[row] = (thing, RealIndex(entry));
            UpdateItem(row);
        };
        Measure();
    }

    void UpdateItem(int row) => onInitializeItem(rows[row].Thing.GetBelow<T>()!, row, rows[row].RealIndex);

    void Measure() => List!.Count = infoWrap!.maxIndex - infoWrap.minIndex + 1;

    int RealIndex(int entry) => infoWrap!.isEndless ? IsDownwards ? -entry : entry : IsDownwards ? infoWrap.maxIndex - entry : infoWrap.minIndex + entry;

    /// <summary>Fills every row anew. The list may have grown or shrunk meanwhile.</summary>
    public void ReloadContent()
    {
        if (infoWrap != null) Measure();
    }

    /// <summary>Fills one row anew with the entry that it shows.</summary>
    public void UpdateElementIndex(int row) => UpdateItem(row);

    /// <summary>Brings the entry that is so far from the first to the beginning of the view, or as near to it as the list goes.</summary>
    public void GoToIndex(int index) => List?.GoTo(infoWrap!.isEndless ? index : Math.Max(0, index));

    public void ResetScroll()
    {
        List?.ToStart();
        ReloadContent();
    }
}
