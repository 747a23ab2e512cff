using System.Numerics;

namespace Krelo.Engine;

/// <summary>A list of any length that creates only the visible rows, and reuses them while it scrolls.</summary>
public sealed class RecycledList : ScrollView
{
    sealed class Row(SceneObject thing, int kind)
    {
        public readonly SceneObject Thing = thing;
        public readonly Widget? Widget = thing.Get<Widget>();
        public readonly int Kind = kind;
        public int Index;
    }

    readonly List<Row> rows = [], spare = [];
    float[] starts = [0];                                  // where each row begins, if they have different sizes
    int count;

    /// <summary>Creates an empty row of a kind.</summary>
    public Func<int, SceneObject>? CreateRow { get; set; }
    /// <summary>Fills a row with an entry.</summary>
    public Action<SceneObject, int>? Fill { get; set; }
    /// <summary>Returns the kind of row that an entry needs. Not needed if all rows are alike.</summary>
    public Func<int, int>? KindOf { get; set; }
    /// <summary>Returns the distance from the start of an entry's row to the next one, if it isn't always <see cref="ScrollView.RowStep"/>. Only for a single
    /// column.</summary>
    public Func<int, float>? SizeOf { get; set; }
    public int Columns { get; set; } = 1;
    /// <summary>The distance from column to column.</summary>
    public float ColumnStep { get; set; } = 100;
    /// <summary>Whether the list scrolls without end in both directions. The numbers of its entries then go below 0 and above <see cref="Count"/>, and the
    /// caller wraps them.</summary>
    public bool IsEndless { get; set; }

    public int Count
    {
        get => count;
        set
        {
            count = value;
            Refresh();
        }
    }

    /// <summary>Number of rows that exist as objects.</summary>
    public int CreatedRows => rows.Count + spare.Count;

    bool IsWide => Direction == ScrollDirection.Horizontal;
    float Along(Vector2 v) => IsWide ? v.X : v.Y;
    Vector2 ToVector(float along, float across = 0) => IsWide ? new(along, across) : new(across, along);

    float StartOf(int line) => SizeOf == null ? line * RowStep : line < starts.Length ? starts[line] : starts[^1];

    int Lines => (count + Columns - 1) / Columns;

    int LineAt(float at)
    {
        if (SizeOf == null) return (int)MathF.Floor(at / RowStep);
        int found = Array.BinarySearch(starts, at);
        return found >= 0 ? found : ~found - 1;
    }

    /// <summary>Fills all rows again after a change of the entries. The scroll position stays.</summary>
    public void Refresh()
    {
        if (SizeOf is { } size)
        {
            starts = new float[count + 1];
            for (int i = 0; i < count; i++) starts[i + 1] = starts[i] + size(i);
        }
        Content.Size = ToVector(MathF.Max(0, StartOf(Lines)), IsWide ? Height : Width);
        foreach (var row in rows) spare.Add(row);
        rows.Clear();
        if (!IsEndless) Scroll = Vector2.Clamp(Scroll, default, Vector2.Max(default, MaxScroll));
        Arrange();
    }

    /// <summary>Fills the row of one entry again, if it is visible.</summary>
    public void Refresh(int index)
    {
        if (RowOf(index) is { } row) Fill?.Invoke(row, index);
    }

    /// <summary>The row that shows an entry now; null if none does.</summary>
    public SceneObject? RowOf(int index) => rows.Find(r => r.Index == index)?.Thing;

    /// <summary>Scrolls an entry to the start of the view, or as far as possible.</summary>
    public void ScrollTo(int index, bool glide = false)
    {
        var to = ToVector(StartOf((int)MathF.Floor(index / (float)Columns)));
        if (!IsEndless) to = Vector2.Min(to, MaxScroll);
        if (glide) GlideTo(to); else Scroll = to;
    }

    protected override (Vector2 First, Vector2 Last) Ends
    {
        get
        {
            if (IsEndless) return (ToVector(float.MinValue / 4), ToVector(float.MaxValue / 4));
            float last = StartOf(Lines), seen = Along(Size);
            // with a row in the middle, there is space before the first and after the last one
            return Snap == ScrollSnap.Middle && SizeOf == null
                ? (ToVector((RowStep - seen) / 2), ToVector((Lines - 1) * RowStep + (RowStep - seen) / 2)) : (default, ToVector(MathF.Max(0, last - seen)));
        }
    }

    protected override Vector2 SnapPosition(Vector2 at)
    {
        if (Snap != ScrollSnap.Middle || SizeOf != null) return base.SnapPosition(at);
        float shift = (RowStep - Along(Size)) / 2, to = MathF.Round((Along(at) - shift) / RowStep) * RowStep + shift;
        return ToVector(IsEndless ? to : Math.Clamp(to, Along(MinScroll), Along(MaxScroll)));
    }

    protected override void OnScrolled() => Arrange();
    protected override void OnResized() => Arrange();

    void Arrange()
    {
        if (CreateRow == null || Object == null) return;
        float from = Along(Scroll);
        int first = (LineAt(from) - 1) * Columns, end = (LineAt(from + Along(Size)) + 2) * Columns;
        if (!IsEndless) (first, end) = (Math.Max(0, first), Math.Min(count, end));
        for (int i = rows.Count - 1; i >= 0; i--)
        {
            if (rows[i].Index >= first && rows[i].Index < end) continue;
            spare.Add(rows[i]);
            rows.RemoveAt(i);
        }
        for (int index = first; index < end; index++)
            if (!Shows(index)) Show(index);
        foreach (var row in spare) row.Thing.Hide();
    }

    bool Shows(int index)
    {
        foreach (var row in rows)
            if (row.Index == index) return true;
        return false;
    }

    void Show(int index)
    {
        int kind = KindOf?.Invoke(index) ?? 0, at = -1;
        for (int i = 0; i < spare.Count; i++)              // preferably the one that showed this entry before
            if (spare[i].Kind == kind && (at < 0 || spare[i].Index == index)) at = i;
        Row row;
        if (at >= 0)
        {
            row = spare[at];
            spare.RemoveAt(at);
        }
        else
        {
            row = new(CreateRow!(kind), kind);
            // created without a parent, it would be centred in the window
            if (row.Widget is { Anchors: Edges.None } fresh) fresh.Anchors = Edges.UpperLeft;
            row.Thing.Parent = Content.Object;
        }
        rows.Add(row);
        row.Index = index;
        int line = (int)MathF.Floor(index / (float)Columns);
        var corner = ToVector(StartOf(line), (index - line * Columns) * ColumnStep) - Content.Pivot * Content.Size;
        row.Thing.Position = corner + (row.Widget is { } w ? w.Pivot * w.Size : default);
        row.Thing.Show();
        Fill?.Invoke(row.Thing, index);
    }
}
