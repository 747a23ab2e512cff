using System.Numerics;

namespace Krelo.Engine;

/// <summary>An invisible widget that holds others together.</summary>
public class Group : Widget;

/// <summary>Shows its children only inside its own area.</summary>
public class ClipPanel : Widget
{
    /// <summary>Distance beyond each edge in which children are still visible, because their contours and rims extend beyond their size.</summary>
    public float VisibleMargin { get; set; }

    protected internal override bool Clips => true;

    /// <summary><see cref="VisibleMargin"/> beyond the right and the lower edge.</summary>
    protected virtual Vector2 VisibleMarginAfter => new(VisibleMargin);
    /// <summary><see cref="VisibleMargin"/> beyond the left and the upper edge.</summary>
    protected virtual Vector2 VisibleMarginBefore => VisibleMarginAfter;

    protected override void Paint(Painter painter, in Matrix3x2 transform)
    {
        Vector2 a = Vector2.Transform(new Vector2(Area.X, Area.Y) - VisibleMarginBefore, transform),
            b = Vector2.Transform(new Vector2(Area.Right, Area.Bottom) + VisibleMarginAfter, transform);
        painter.Clip(Box.FromEdges(MathF.Min(a.X, b.X), MathF.Min(a.Y, b.Y), MathF.Max(a.X, b.X), MathF.Max(a.Y, b.Y)));
    }
}

/// <summary>A flat colour. Over the whole window, it dims what lies behind a popup.</summary>
public class Ground : Widget
{
    public Colour Colour { get; set; } = Pigment.Ink.Fade(0.45f);

    protected override void Paint(Painter painter, in Matrix3x2 transform) => painter.Fill(Area, transform, Colour * Tint);
}

/// <summary>A sheet of paper. Nothing behind it can be clicked.</summary>
public class Panel : Widget
{
    Sprite? sheet;

    public Panel() => TakesInput = true;

    protected override void OnResized() => sheet = null;

    protected override void Paint(Painter painter, in Matrix3x2 transform) =>
        painter.Draw(sheet ??= Paper.Panel(Width, Height), Matrix3x2.CreateTranslation(Area.X, Area.Y) * transform, Tint);
}
