using System.Numerics;

namespace Krelo.Engine;

/// <summary>Arranges its children in rows, and adapts its size. Hidden children leave no gap.</summary>
public sealed class Grid : Widget
{
    Vector2 cell = new(100, 100), gap = new(16, 16);
    int columns = 1;

    public Grid() => Pivot = default;

    public Vector2 CellSize { get => cell; set { cell = value; Arrange(); } }
    public Vector2 Gap { get => gap; set { gap = value; Arrange(); } }
    /// <summary>0 puts all children into one row.</summary>
    public int Columns { get => columns; set { columns = value; Arrange(); } }
    /// <summary>Whether a last row that isn't full is centred.</summary>
    public bool IsCentred { get; set; }

    /// <summary>To be called when a child was added, removed, shown or hidden.</summary>
    public void Arrange()
    {
        if (Object == null) return;
        var children = Object.Children;
        int count = 0;
        for (int i = 0; i < children.Count; i++)
            if (IsIn(children[i])) count++;
        int wide = columns > 0 ? columns : Math.Max(1, count), rows = (count + wide - 1) / wide, at = 0;
        Size = count == 0 ? default : new(Math.Min(count, wide) * (cell.X + gap.X) - gap.X, rows * (cell.Y + gap.Y) - gap.Y);
        for (int i = 0; i < children.Count; i++)
        {
            if (!IsIn(children[i])) continue;
            int row = at / wide, inRow = row == rows - 1 ? count - row * wide : wide;
            float shift = IsCentred ? (wide - inRow) * (cell.X + gap.X) / 2 : 0;
            var corner = new Vector2(at % wide * (cell.X + gap.X) + shift, row * (cell.Y + gap.Y)) - Pivot * Size;
            children[i].Position = corner + (children[i].Get<Widget>()?.Pivot ?? default) * cell;
            at++;
        }
    }

    static bool IsIn(SceneObject thing) => thing.IsShown && !thing.IsDestroyed;

    protected internal override void OnStart() => Arrange();
}

/// <summary>Arranges its children side by side around its centre, as the buttons of a popup. If the row is too long, it is scaled down as a whole.</summary>
public sealed class Row : Widget
{
    public float Gap { get; set; } = 16;

    /// <summary>To be called when a child was added, shown, hidden or resized.</summary>
    public void Arrange()
    {
        float length = -Gap;
        foreach (var child in Object.Children)
            if (IsIn(child, out var widget)) length += widget.Width + Gap;
        float small = length > Width ? Width / length : 1, x = -length / 2;
        Object.Scale = new(small);
        foreach (var child in Object.Children)
        {
            if (!IsIn(child, out var widget)) continue;
            child.Position = new Vector2(x + widget.Pivot.X * widget.Width, (widget.Pivot.Y - 0.5f) * widget.Height) + (new Vector2(0.5f) - Pivot) * Size;
            x += widget.Width + Gap;
        }
    }

    static bool IsIn(SceneObject thing, [System.Diagnostics.CodeAnalysis.NotNullWhen(true)] out Widget? widget)
    {
        widget = thing.IsShown && !thing.IsDestroyed ? thing.Get<Widget>() : null;
        return widget != null;
    }

    protected internal override void OnStart() => Arrange();
}
