using System.Numerics;

namespace Krelo.Engine;

/// <summary>A small red dot with a number or "!", which shows that something new is waiting.</summary>
public sealed class RedDot : Widget
{
    const float Side = 20;

    int count;
    TextBlock? block;
    Sprite? dot;

    public RedDot() => Size = new(Side);

    /// <summary>0 hides the dot, a negative number shows "!", more than nine shows "9+".</summary>
    public int Count
    {
        get => count;
        set
        {
            if (value == count) return;
            bool more = value > count;
            count = value;
            block = null;
            if (more && IsActive) Tween.Punch(Object, 0.2f, 0.12f);
        }
    }

    protected override void Paint(Painter painter, in Matrix3x2 transform)
    {
        if (count == 0) return;
        painter.Draw(dot ??= Paper.Dot(), Matrix3x2.CreateTranslation(Area.X, Area.Y) * transform, Tint);
        block ??= Stage.Service<Typesetter>().Set(count < 0 ? "!" : count > 9 ? "9+" : count.ToString(),
            new(count > 9 ? 12 : 14, Face.Body, Pigment.White, Align: Align.Centre), new(Side, Side));
        block.Draw(painter, Matrix3x2.CreateTranslation(Area.X, Area.Y) * transform, Tint);
    }
}

public static class RedDots
{
    /// <summary>The dot in the upper right corner of a widget. It is created at its first use.</summary>
    public static RedDot Dot(this Widget on)
    {
        foreach (var child in on.Object.Children)
            if (child.Get<RedDot>() is { } known) return known;
        // A round button has no corner, so the dot is on its edge. On a low button it would cover the last letter.
        float reach = on is not Button button ? 8 : button.Shape == ButtonShape.Round ? on.Width * 0.13f : on.Height < 40 ? 0 : 8;
        return on.Put<RedDot>("dot", new(on.Width - reach - 10, reach - 8, 20, 20), d => d.Anchors = Edges.UpperRight);
    }
}
