using System.Numerics;

namespace Krelo.Engine;

/// <summary>A widget without a look that holds others together.</summary>
public class Group : Widget;

/// <summary>Shows what hangs on it only inside its own room.</summary>
public class ClipPanel : Widget
{
    /// <summary>Room beyond each edge in which things still show: contours and rims reach over their size.</summary>
    public float Room { get; set; }

    protected internal override bool Clips => true;

    /// <summary>The same for both ways.</summary>
    protected virtual Vector2 Rooms => new(Room);
    /// <summary>At the upper and the left edge.</summary>
    protected virtual Vector2 RoomsBefore => Rooms;

    protected override void Paint(Painter painter, in Matrix3x2 place)
    {
        Vector2 a = Vector2.Transform(new Vector2(Area.X, Area.Y) - RoomsBefore, place),
            b = Vector2.Transform(new Vector2(Area.Right, Area.Bottom) + Rooms, place);
        painter.Clip(Box.Between(MathF.Min(a.X, b.X), MathF.Min(a.Y, b.Y), MathF.Max(a.X, b.X), MathF.Max(a.Y, b.Y)));
    }
}

/// <summary>A flat colour; over the whole window it is the ground that dims what lies behind a popup.</summary>
public class Ground : Widget
{
    public Colour Colour { get; set; } = Pigment.Ink.Fade(0.45f);

    protected override void Paint(Painter painter, in Matrix3x2 place) => painter.Fill(Area, place, Colour * Tint);
}

/// <summary>A sheet of hand-cut paper. Nothing behind it can be touched.</summary>
public class Panel : Widget
{
    Sprite? sheet;

    public Panel() => TakesInput = true;

    protected override void OnResized() => sheet = null;

    protected override void Paint(Painter painter, in Matrix3x2 place) =>
        painter.Draw(sheet ??= Paper.Panel(Width, Height), Matrix3x2.CreateTranslation(Area.X, Area.Y) * place, Tint);
}
