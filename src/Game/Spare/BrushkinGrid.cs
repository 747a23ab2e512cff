using System.Numerics;
using Krelo.Engine;

namespace Krelo.Spare;

public enum GridCorner { UpperLeft, UpperRight, LowerLeft, LowerRight }

/// <summary>Arranges objects in a grid that starts at any corner. The position of the widget is that corner.</summary>
public sealed class BrushkinGrid : Widget
{
    public GridCorner startCorner;
    public Vector2 cell = new(100, 100);
    /// <summary>Maximum number of objects per line; 0 puts all into a single line.</summary>
    public int maxPerLine;
    /// <summary>Fills the grid row by row instead of column by column.</summary>
    public bool isVertical;

    public Vector2 PositionStart => Object.WorldPosition;

    public Vector2 GetPosition(int index)
    {
        if (maxPerLine <= 0) return isVertical ? new(cell.X * index, 0) : new(0, cell.Y * index);
        var (line, place) = Math.DivRem(index, maxPerLine);
        var at = isVertical ? new Vector2(place, line) : new(line, place);
        return at * cell * new Vector2(startCorner is GridCorner.UpperRight or GridCorner.LowerRight ? -1 : 1,
            startCorner is GridCorner.LowerLeft or GridCorner.LowerRight ? -1 : 1);
    }

    public void ResetPosition(IReadOnlyList<SceneObject> things)
    {
        for (int i = 0; i < things.Count; i++) things[i].Position = GetPosition(i);
    }
}
