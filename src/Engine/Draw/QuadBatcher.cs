using System.Numerics;

namespace Krelo.Engine;

/// <summary>Sorts quads into as few draw calls as possible. A quad joins the pile of its page, unless a pile above that one covers the same part of the
/// screen.</summary>
sealed class QuadBatcher
{
    const int Columns = 64, Rows = 36;                     // grid cells of the screen: each pile knows which of them it covers

    /// <summary>Quads of one page that are drawn together, and the cells of the screen that they cover.</summary>
    sealed class Pile
    {
        public (object Page, bool Solid) Kind;
        public readonly ulong[] CoveredCells = new ulong[Rows]; // one bit per column
    }

    readonly List<Pile> piles = [];

    /// <summary>Number of piles. They are drawn in the order of their index.</summary>
    public int Count { get; private set; }

    public void Clear()
    {
        for (int i = 0; i < Count; i++) Array.Clear(piles[i].CoveredCells);
        Count = 0;
    }

    /// <summary>Adds a quad and returns the index of its pile. The corners of its bounds are fractions of the screen.</summary>
    public int Put(object page, bool solid, Vector2 low, Vector2 high)
    {
        int top = Cell(low.Y, Rows), bottom = Cell(high.Y, Rows);
        ulong columns = ulong.MaxValue << Cell(low.X, Columns) & ulong.MaxValue >> Columns - 1 - Cell(high.X, Columns);
        int at = Count - 1;
        while (at >= 0 && (piles[at].Kind.Page != page || piles[at].Kind.Solid != solid))
            at = Overlaps(piles[at], columns, top, bottom) ? -1 : at - 1;
        if (at < 0)
        {
            at = Count++;
            if (at == piles.Count) piles.Add(new());
            piles[at].Kind = (page, solid);
        }
        for (int row = top; row <= bottom; row++) piles[at].CoveredCells[row] |= columns;
        return at;
    }

    static int Cell(float share, int cells) => Math.Clamp((int)(share * cells), 0, cells - 1);

    static bool Overlaps(Pile pile, ulong columns, int top, int bottom)
    {
        for (int row = top; row <= bottom; row++)
            if ((pile.CoveredCells[row] & columns) != 0) return true;
        return false;
    }
}
