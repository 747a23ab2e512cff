namespace Krelo.Engine;

/// <summary>The edges of its parent to which a widget keeps its distance when the parent grows. With two opposite edges the widget grows as well; with neither
/// of them it stays in the middle.</summary>
[Flags]
public enum Edges
{
    /// <summary>The middle, if the parent is the window; the upper left corner, if it is another widget.</summary>
    None = 0,
    Left = 1, Right = 2, Top = 4, Bottom = 8, Middle = 16,
    UpperLeft = Left | Top, UpperRight = Right | Top, LowerLeft = Left | Bottom, LowerRight = Right | Bottom,
    Sides = Left | Right, FullHeight = Top | Bottom, All = Sides | FullHeight,
}
