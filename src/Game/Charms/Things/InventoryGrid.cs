using Krelo.Engine;

namespace Krelo.Charms;

/// <summary>Scrolling grid of item cells. Only visible cells are created, and the number of columns depends on the width.</summary>
public sealed class InventoryGrid : Widget
{
    public const float DefaultCellSize = 76;
    const float BarWidth = 24;

    RecycledList list = null!;
    int count;

    public InventoryGrid() => Pivot = default;

    public float CellSize { get; set; } = DefaultCellSize;
    public float Gap { get; set; } = 12;
    /// <summary>Fills a cell with the entry of the given index.</summary>
    public Action<InventoryCell, int>? Fill { get; set; }
    /// <summary>Called once for each new cell, for example to add a drag handler.</summary>
    public Action<InventoryCell>? CellCreated { get; set; }
    public event Action<int>? Picked;

    /// <summary>Clicks on cells are ignored.</summary>
    public bool IsLocked { get; set; }
    public ScrollView View => list;
    public int Columns => Math.Max(1, (int)((Width - BarWidth + Gap) / (CellSize + Gap)));

    public int Count
    {
        get => count;
        set
        {
            count = value;
            list.Count = value;
        }
    }

    public void Refresh() => list.Refresh();
    public void ScrollToStart() => list.ScrollToStart();
    /// <summary>The cell that displays an entry; null if the entry is scrolled out of view.</summary>
    public InventoryCell? CellOf(int index) => list.RowOf(index)?.Get<InventoryCell>();
    public int IndexOf(InventoryCell cell) => places.GetValueOrDefault(cell, -1);

    readonly Dictionary<InventoryCell, int> places = [];

    public void Build()
    {
        var room = Frame;
        list = this.Put<RecycledList>("things", new(0, 0, room.Width - BarWidth, room.Height), l =>
        {
            l.VisibleMargin = 9;
            l.Anchors = Edges.All;
            l.Snap = ScrollSnap.Rows;
        });
        this.Put<ScrollBar>("bar", new(room.Width - 14, 0, 14, room.Height), b =>
        {
            b.View = list;
            b.Anchors = Edges.Right | Edges.FullHeight;
        });
        list.CreateRow = _ => new SceneObject("thing").Add<InventoryCell>(c =>
        {
            c.Pivot = new(0.5f);
            c.Size = new(CellSize);
            c.Clicked += () => { if (!IsLocked) Picked?.Invoke(places[c]); };
            CellCreated?.Invoke(c);
        }).Object;
        list.Fill = (row, index) =>
        {
            var cell = row.Get<InventoryCell>()!;
            places[cell] = index;
            Fill?.Invoke(cell, index);
        };
        Arrange();
    }

    /// <summary>Distributes the remaining width between the columns.</summary>
    void Arrange()
    {
        list.Columns = Columns;
        list.ColumnStep = MathF.Floor((Width - BarWidth + Gap) / Columns);
        list.RowStep = CellSize + Gap;
    }

    protected override void OnResized()
    {
        if (list == null || list.Columns == Columns) return;
        Arrange();
        list.Refresh();
    }
}
