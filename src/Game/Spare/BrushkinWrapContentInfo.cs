using Krelo.Engine;

namespace Krelo.Spare;

/// <summary>Length and layout of a list. The indexes of entries count upwards in a horizontal list, and downwards from 0 in a vertical one.</summary>
public sealed class BrushkinWrapContentInfo : Component
{
    public RecycledList grid = null!;
    /// <summary>Distance from one row to the next.</summary>
    public int itemSize = 100;
    public int minIndex, maxIndex;
    /// <summary>Scrolls endlessly in both directions. The minimum and maximum index are ignored.</summary>
    public bool isEndless;
}
