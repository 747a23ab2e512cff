namespace Krelo.Engine;

/// <summary>What a widget keeps its distance to when the room around it grows. Two opposite sides: it grows as well. No side of a
/// pair: it keeps to the middle.</summary>
[Flags]
public enum Edges
{
    /// <summary>The middle of the window; the upper left corner of another widget.</summary>
    None = 0,
    Left = 1, Right = 2, Top = 4, Bottom = 8, Middle = 16,
    UpperLeft = Left | Top, UpperRight = Right | Top, LowerLeft = Left | Bottom, LowerRight = Right | Bottom,
    Sides = Left | Right, FullHeight = Top | Bottom, All = Sides | FullHeight,
}
