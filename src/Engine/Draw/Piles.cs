using System.Numerics;

namespace Krelo.Engine;

/// <summary>Decides which quads are drawn in one go: each joins the pile of its kind, unless a pile above that one covers the same place.</summary>
sealed class Piles
{
    const int Columns = 64, Rows = 36;                     // cells of the screen: a pile knows which of them it touches

    sealed class Pile
    {
        public (object Page, bool Solid) Kind;
        public readonly ulong[] Touched = new ulong[Rows]; // a bit a column
    }

    readonly List<Pile> piles = [];

    /// <summary>How many there are, from the lowest to the topmost.</summary>
    public int Count { get; private set; }

    public void Clear()
    {
        for (int i = 0; i < Count; i++) Array.Clear(piles[i].Touched);
        Count = 0;
    }

    /// <summary>Lays something down and says on which pile. The corners of its place are shares of the screen.</summary>
    public int Put(object page, bool solid, Vector2 low, Vector2 high)
    {
        int top = Cell(low.Y, Rows), bottom = Cell(high.Y, Rows);
        ulong columns = ulong.MaxValue << Cell(low.X, Columns) & ulong.MaxValue >> Columns - 1 - Cell(high.X, Columns);
        int at = Count - 1;
        while (at >= 0 && (piles[at].Kind.Page != page || piles[at].Kind.Solid != solid))
            at = Touches(piles[at], columns, top, bottom) ? -1 : at - 1;
        if (at < 0)
        {
            at = Count++;
            if (at == piles.Count) piles.Add(new());
            piles[at].Kind = (page, solid);
        }
        for (int row = top; row <= bottom; row++) piles[at].Touched[row] |= columns;
        return at;
    }

    static int Cell(float share, int cells) => Math.Clamp((int)(share * cells), 0, cells - 1);

    static bool Touches(Pile pile, ulong columns, int top, int bottom)
    {
        for (int row = top; row <= bottom; row++)
            if ((pile.Touched[row] & columns) != 0) return true;
        return false;
    }
}
