/*
 * Draws one inventory slot from sprites and texts that are built on first paint and then kept.
 * Show and Lock set the state and call OnLookChanged, which drops whatever depends on it; Paint
 * then rebuilds what is missing. The setters for choice and tick drop only the parts they affect.
 * A new property that changes the look must likewise clear the sprites built from it.
 */
using System.Numerics;
using Krelo.Engine;

namespace Krelo.Charms;

/// <summary>An inventory cell: with an item, empty, or locked.</summary>
public sealed class InventoryCell : Pressable
{
    const float Mark = 26;
    static readonly Colour emptyColour = "#e6d3a9", lockedColour = "#eedfbd";

    ItemDisplay? item;
    Sprite? frame, picture, overlay, stars, sign, dot, padlock;
    TextBlock? amount, level, lockedUntil, newText;
    string locked = "";
    bool chosen, isLocked;
    bool? ticked;

    public ItemDisplay? Item => item;
    /// <summary>Selected; shown with a golden frame.</summary>
    public bool IsChosen { get => chosen; set { if (chosen != value) { chosen = value; frame = null; } } }
    /// <summary>State of the tick mark; null hides it.</summary>
    public bool? IsTicked { get => ticked; set { if (ticked != value)
    {
        ticked = value;
        // The frame is golden for a ticked cell too, so it has to be rebuilt along with the sign.
        frame = null;
        sign = null;
    } } }

    /// <summary>Shows an item; null empties the cell.</summary>
    public void Show(ItemDisplay? what)
    {
        // Skips the rebuild for an equal item; ItemDisplay is a record and compares by value. A
        // locked cell also has a null item, so without the isLocked test Show(null) would leave
        // the padlock. A null frame lets the first Show(null) of a new cell through.
        if (what == item && !isLocked && frame != null) return;
        item = what;
        isLocked = false;
        IsDisabled = what?.WhyNot != null;
        DisabledReason = what?.WhyNot;
        Hint = what?.Look.Name;
        TakesFocus = what != null;
        OnLookChanged();
    }

    /// <summary>Shows a locked slot.</summary>
    /// <param name="until">Text that names the level at which it is unlocked; may be empty.</param>
    public void Lock(string until)
    {
        item = null;
        isLocked = true;
        locked = until;
        TakesFocus = false;
        Hint = null;
        OnLookChanged();
    }

    protected override void OnLookChanged()
    {
        // The padlock, dot and "!" stay, as they look the same for any item.
        frame = null;
        picture = null;
        overlay = null;
        stars = null;
        sign = null;
        amount = null;
        level = null;
        lockedUntil = null;
    }

    protected override void Paint(Painter painter, in Matrix3x2 transform)
    {
        var corner = Matrix3x2.CreateTranslation(Area.X, Area.Y) * transform;
        if (item == null) { PaintEmpty(painter, corner); return; }
        var look = item.Look;
        float grey = IsDisabled ? 0.62f : 0, side = Width;
        painter.Draw(frame ??= Paper.Cell(side, look.Rarity, chosen || ticked == true), corner, Tint, grey, Pigment.Off);
        // Highlighting only changes the drawn size, so the kept sprite still fits: in a cell 76
        // wide, the longer side grows from about 56 to 60 as HighlightAmount goes from 0 to 1.
        Put(painter, picture ??= Stage.Service<Art>().Get(look.Picture), side * 0.47f, side * (0.74f + 0.05f * HighlightAmount), corner, grey);
        if (look.Overlay is { } made) Put(painter, overlay ??= Stage.Service<Art>().Get(made), side * 0.46f, side * look.OverlaySize, corner, grey);
        // An amount takes the place of the stars, even if the item has both.
        if (look.Amount != "")
        {
            amount ??= CreateText(look.Amount, 16, Align.Centre, new(side - 8, 21));
            amount.Draw(painter, Matrix3x2.CreateTranslation(4, side - 21) * corner, Tint);
        }
        else if (look.HasStars) painter.Draw(stars ??= Paper.CellStars(side, look.Rarity), corner, Tint);
        if (item.Level != "")
        {
            level ??= CreateText(item.Level, 17, Align.TopRight, new(side - 7, 0));
            level.Draw(painter, Matrix3x2.CreateTranslation(0, 3) * corner, Tint);
        }
        PaintMark(painter, corner);
    }

    /// <summary>Draws the mark in the upper left corner: ticked, worn, ready or new, in this order of priority.</summary>
    void PaintMark(Painter painter, in Matrix3x2 corner)
    {
        bool isNew = false;
        // A tick state of false still draws a sign and hides the worn badge; only null, or a
        // disabled cell, lets the later cases through.
        sign ??= ticked is { } on && !IsDisabled ? Paper.Tick(Mark, on)
            : item!.Worn != Worn.No ? Badge(item.Worn == Worn.Here ? Pigment.Malachite : Pigment.Slate, "-1,-8 -1,0 1,6 6,5 7,0")
            : item.IsReady ? Badge(Pigment.Malachite, "-6,0 -2,5 7,-6") : null;
        // isNew is read only if there is no sign, so the dot and its "!" appear only when nothing
        // else claims the corner.
        if (sign == null && !(isNew = item!.IsNew)) return;
        var at = Matrix3x2.CreateTranslation(-6, -6) * corner;
        painter.Draw(sign ?? (dot ??= Paper.Dot(22)), at, Tint);
        if (!isNew) return;
        newText ??= Stage.Service<Typesetter>().Set("!", new(16, Colour: Pigment.White, Align: Align.Centre), new(22, 22));
        newText.Draw(painter, at, Tint);
    }

    void PaintEmpty(Painter painter, in Matrix3x2 corner)
    {
        painter.Draw(frame ??= Paper.Patch(Width, Height, isLocked ? lockedColour : emptyColour, radius: 12), corner, Tint);
        if (!isLocked) return;
        // Text moves the padlock up: at height 76 its centre goes from 38 to about 29, and the
        // text starts near 49.
        float side = Width * 0.32f, y = Height * (locked == "" ? 0.5f : 0.38f);
        painter.DrawInto(padlock ??= Paper.Icon("lock", 28), new((Width - side) / 2, y - side / 2, side, side), corner, Tint.Fade(0.6f), 1, "#b79c6c");
        if (locked == "") return;
        lockedUntil ??= Stage.Service<Typesetter>().Set(locked, new(14, Colour: Pigment.Umber, Align: Align.Centre, ShrinkToFit: true), new(Width - 4, 20));
        lockedUntil.Draw(painter, Matrix3x2.CreateTranslation(2, Height * 0.64f) * corner, Tint);
    }

    TextBlock CreateText(string text, float size, Align align, Vector2 room) =>
        Stage.Service<Typesetter>().Set(text, new(size, Face.Body, Pigment.White, Pigment.Ink, OutlineWidth: 2.8f, align, ShrinkToFit: true), room);

    void Put(Painter painter, Sprite what, float y, float side, in Matrix3x2 corner, float grey)
    {
        // Scales the longer side to the given length and keeps the proportions: 100 x 50 with side
        // 56 becomes 56 x 28. The y passed in is the centre, not the top.
        var size = what.Size * (side / MathF.Max(what.Size.X, what.Size.Y));
        painter.DrawInto(what, new((Width - size.X) / 2, y - size.Y / 2, size.X, size.Y), corner, Tint, grey, Pigment.Off);
    }

    /// <summary>Round badge with a line drawing.</summary>
    static Sprite Badge(Colour colour, string sign) => Stage.Current.Service<Art>().Paint($"charms/badge {colour} {sign}", new(Mark), canvas =>
    {
        // The sign's points are given around zero, so the origin moves to the centre of the badge.
        canvas.Translate(Mark / 2, Mark / 2);
        new Cutout("worn", weight: 2.6f).Fill(colour, Brush.Sheet(-12, -12, 24, 24, radius: 12, bend: 0), shade: 3).Line(Pigment.White, sign, 3.8f, Taper.Blunt)
            .Draw(canvas);
    }, margin: 5);
}
