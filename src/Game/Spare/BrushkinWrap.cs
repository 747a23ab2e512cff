using Krelo.Engine;

namespace Krelo.Spare;

/// <summary>Shows a long list with a few reused rows. Each row is identified by a component of type T on it or below it.</summary>
/// <param name="make">Creates an empty row.</param>
/// <param name="onInitializeItem">Fills a row with an entry. Its arguments are the row, the row's index, and the entry's index.</param>
public sealed class BrushkinWrap<T>(Func<SceneObject> make, Action<T, int, int> onInitializeItem) where T : Component
{
    readonly List<(SceneObject Thing, int RealIndex)> rows = [];
    BrushkinWrapContentInfo? infoWrap;

    RecycledList? List => infoWrap?.grid;
    bool IsDownwards => List!.Direction == ScrollDirection.Down;

    /// <summary>Creates the list. Further calls only update the rows.</summary>
    public void Start(BrushkinWrapContentInfo info)
    {
        if (infoWrap != null)
        {
            ReloadContent();
            return;
        }
        infoWrap = info;
        var list = info.grid;
        list.RowStep = info.itemSize;
        list.IsEndless = info.isEndless;
        list.CreateRow = _ =>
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

    void UpdateItem(int row) => onInitializeItem(rows[row].Thing.GetInDescendants<T>()!, row, rows[row].RealIndex);

    void Measure() => List!.Count = infoWrap!.maxIndex - infoWrap.minIndex + 1;

    int RealIndex(int entry) => infoWrap!.isEndless ? IsDownwards ? -entry : entry : IsDownwards ? infoWrap.maxIndex - entry : infoWrap.minIndex + entry;

    /// <summary>Updates all rows. The length of the list may have changed.</summary>
    public void ReloadContent()
    {
        if (infoWrap != null) Measure();
    }

    /// <summary>Updates a single row.</summary>
    public void UpdateElementIndex(int row) => UpdateItem(row);

    /// <summary>Scrolls to the entry at this distance from the first one, as far as the list allows.</summary>
    public void GoToIndex(int index) => List?.ScrollTo(infoWrap!.isEndless ? index : Math.Max(0, index));

    public void ResetScroll()
    {
        List?.ScrollToStart();
        ReloadContent();
    }
}
