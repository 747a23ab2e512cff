using Krelo.Engine;

namespace Krelo.Spare;

/// <summary>How long a list is, and how its rows stand. Entries count upwards in a list that runs sideways, and downwards from 0 in
/// one that runs down.</summary>
public sealed class BrushkinWrapContentInfo : Component
{
    public RecycledList grid = null!;
    /// <summary>From the beginning of a row to the next.</summary>
    public int itemSize = 100;
    public int minIndex, maxIndex;
    /// <summary>Goes on for ever both ways, whatever the lowest and the highest entry are.</summary>
    public bool isEndless;
}
