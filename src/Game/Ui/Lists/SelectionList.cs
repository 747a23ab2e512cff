/*
 * Stacks invisible buttons in a column and paints a paper strip for each shown one, with a gold
 * strip over the chosen row. A click only raises Picked; the highlight moves when Choose is
 * called. Choose stores a start position and a time, from which Paint works out the highlight at
 * each draw.
 */
using System.Numerics;
using Krelo.Engine;

namespace Krelo.Ui;

/// <summary>A column of rows with a single selection. The highlight moves to the newly selected row.</summary>
public sealed class SelectionList : Widget
{
    const float MoveTime = 0.12f;
    static readonly Colour HoverColour = "#fff0cc";

    readonly List<Button> rows = [];
    /// <summary>
    /// Made at the first draw that needs them, for the present Width and RowHeight; OnResized drops
    /// them.
    /// </summary>
    Sprite? open, closed, gold;
    float from;
    double since = -1;

    public SelectionList() => Pivot = default;

    /// <summary>
    /// Set this and RowStep before the first Add: a button keeps its frame from there, while Paint
    /// reads the present values.
    /// </summary>
    public float RowHeight { get; set; } = 44;
    /// <summary>Distance from one row to the next.</summary>
    public float RowStep { get; set; } = 52;
    public int Chosen { get; private set; } = -1;
    public IReadOnlyList<Button> Rows => rows;

    public event Action<int>? Picked;

    /// <summary>Adds a row. The caller adds its content.</summary>
    public Button Add()
    {
        int index = rows.Count;
        var row = this.Put<Button>("row" + index, new(0, index * RowStep, Width, RowHeight), b =>
        {
            b.Shape = ButtonShape.Invisible;
            b.Anchors = Edges.Sides | Edges.Top;
        });
        row.Clicked += () => Picked?.Invoke(index);
        rows.Add(row);
        Height = index * RowStep + RowHeight;
        return row;
    }

    /// <summary>Selects a row; -1 for none.</summary>
    public void Choose(int index)
    {
        if (index == Chosen) return;
        // Read before Chosen and since change, as HighlightY depends on both. A choice made during
        // a move goes on from where the highlight is; after -1 it starts at its new row, without
        // sliding.
        from = Chosen < 0 || index < 0 ? index * RowStep : HighlightY;
        Chosen = index;
        since = Stage.Clock.RealNow;
    }

    float HighlightY => from + (Chosen * RowStep - from) * Ease.OutQuad.At((float)(Stage.Clock.RealNow - since) / MoveTime);

    protected override void OnResized()
    {
        open = null;
        closed = null;
        gold = null;
    }

    protected override void Paint(Painter painter, in Matrix3x2 transform)
    {
        var corner = Matrix3x2.CreateTranslation(Area.X, Area.Y) * transform;
        for (int i = 0; i < rows.Count; i++)
        {
            var row = rows[i];
            if (!row.Object.IsShown) continue;
            var strip = row.IsDisabled ? closed ??= Paper.Strip(Width, RowHeight, open: false) : open ??= Paper.Strip(Width, RowHeight);
            painter.Draw(strip, Matrix3x2.CreateTranslation(0, i * RowStep) * corner, row.IsHovered && !row.IsDisabled ? Tint * HoverColour : Tint);
        }
        // Drawn last, to cover the strip of the chosen row.
        if (Chosen >= 0) painter.Draw(gold ??= Paper.Strip(Width, RowHeight, chosen: true), Matrix3x2.CreateTranslation(0, HighlightY) * corner, Tint);
    }
}
