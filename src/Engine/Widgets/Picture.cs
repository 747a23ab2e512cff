using System.Numerics;

namespace Krelo.Engine;

/// <summary>How a picture is fitted into its box.</summary>
public enum PictureFit
{
    /// <summary>As large as possible, in its own proportions.</summary>
    Inside,
    /// <summary>Fills the box in its own proportions; the rest is cropped.</summary>
    Cover,
    Stretch,
    /// <summary>At the size of its drawing.</summary>
    Native,
    /// <summary>Nine slices: the corners keep their size, the rest is stretched. See <see cref="Picture.Slices"/>.</summary>
    Sliced,
}

/// <summary>The direction in which a picture is filled.</summary>
public enum PictureFill { Right, Left, Up, Down, Clockwise, AntiClockwise }

/// <summary>A sprite in a window.</summary>
public class Picture : Widget
{
    Sprite? sprite;
    string name = "";

    /// <summary>The name of a drawing: "ui/coin_gold", "icons/cog". Empty shows nothing.</summary>
    public string Name
    {
        get => name;
        set
        {
            if (value == name) return;
            name = value;
            sprite = null;
        }
    }

    /// <summary>The sprite itself, for those that code paints.</summary>
    public Sprite? Sprite
    {
        get => sprite ??= name == "" ? null : Stage.Service<Art>().Get(name);
        set { sprite = value; name = value?.Name ?? ""; }
    }

    public PictureFit Fit { get; set; }
    /// <summary>The widths of the edges that don't stretch, in units of the drawing.</summary>
    public float Slices { get; set; } = 24;
    public bool IsFlipped { get; set; }
    /// <summary>Whether it is greyed out, like things that can't be used.</summary>
    public bool IsGrey { get; set; }
    /// <summary>The visible share, from 0 to 1.</summary>
    public float Filled { get; set; } = 1;
    /// <summary>The direction in which the visible part grows.</summary>
    public PictureFill Fill { get; set; }

    protected override void Paint(Painter painter, in Matrix3x2 transform)
    {
        if (Sprite is not { } picture || Filled <= 0 || picture.Size.X <= 0) return;
        var to = IsFlipped ? Matrix3x2.CreateScale(-1, 1, Area.Centre) * transform : transform;
        float grey = IsGrey ? 0.72f : 0;
        if (Fit == PictureFit.Sliced) painter.Slice(picture, Area, Slices, to, Tint, grey, Pigment.Off);
        else if (Filled >= 1 && Fit != PictureFit.Cover) painter.DrawInto(picture, Room(picture), to, Tint, grey, Pigment.Off);
        else if (Fill >= PictureFill.Clockwise)
            painter.DrawWedge(picture, Room(picture), Filled, Fill == PictureFill.AntiClockwise, to, Tint, grey, Pigment.Off);
        else painter.DrawPart(picture, Room(picture), Part(Fit == PictureFit.Cover ? Area : Room(picture)), to, Tint, grey, Pigment.Off);
    }

    /// <summary>The area of the whole drawing.</summary>
    Box Room(Sprite picture)
    {
        var area = Area;
        var size = Fit switch
        {
            PictureFit.Stretch => Size,
            PictureFit.Native => picture.Size,
            PictureFit.Cover => picture.Size * MathF.Max(Size.X / picture.Size.X, Size.Y / picture.Size.Y),
            _ => picture.Size * MathF.Min(Size.X / picture.Size.X, Size.Y / picture.Size.Y),
        };
        return new(area.Centre.X - size.X / 2, area.Centre.Y - size.Y / 2, size.X, size.Y);
    }

    Box Part(Box all) => Fill switch
    {
        PictureFill.Right => all with { Width = all.Width * Filled },
        PictureFill.Left => all with { X = all.Right - all.Width * Filled, Width = all.Width * Filled },
        PictureFill.Down => all with { Height = all.Height * Filled },
        _ => all with { Y = all.Bottom - all.Height * Filled, Height = all.Height * Filled },
    };
}
