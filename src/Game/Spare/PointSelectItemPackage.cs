/*
 * Draws a centred row of dots, reading at each paint the page count and index that Init and Select
 * stored.
 */
using System.Numerics;
using Krelo.Engine;

namespace Krelo.Spare;

/// <summary>Page indicator: a row of dots, in which the current page is highlighted.</summary>
public sealed class PointSelectItemPackage : Widget
{
    const float DotSize = 14, DotDistance = 26;

    int pages, selected;

    public void Init(int count, int page)
    {
        pages = count;
        Select(page);
    }

    /// <summary>
    /// Counts from 0 and is not checked against the page count: an index outside the row leaves all
    /// dots unlit.
    /// </summary>
    public void Select(int page) => selected = page;

    protected override void Paint(Painter painter, in Matrix3x2 transform)
    {
        // Centre of the first dot: with 3 pages it lies (3 - 1) * 26 / 2 = 26 left of the middle.
        float left = Area.Centre.X - (pages - 1) * DotDistance / 2;
        for (int i = 0; i < pages; i++)
            painter.Draw(Dot(i == selected), Matrix3x2.CreateTranslation(left + i * DotDistance - DotSize / 2, Area.Centre.Y - DotSize / 2) * transform, Tint);
    }

    Sprite Dot(bool lit) => Stage.Service<Art>().Paint(lit ? "core/page lit" : "core/page", new(DotSize, DotSize), canvas =>
        new Cutout("page", 2.4f)
            .Fill(lit ? Pigment.Vermilion : Pigment.Paper.Shade(), Brush.Sheet(0, 0, DotSize, DotSize, DotSize / 2, 0.4f), lit ? 3 : 0)
            .Draw(canvas), margin: 4);
}
