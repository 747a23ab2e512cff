/*
 * Draws a recipe material as a square plate with its picture and an "owned/required" text over the
 * lower edge. Show has to come before the first Paint, which reads the item. The plate, picture
 * and text are made when painting and kept until Show or a resize discards them.
 */
using System.Numerics;
using Krelo.Engine;

namespace Krelo.Charms;

/// <summary>A material of a recipe, with the owned and the required amount. The amount is red if there are too few.</summary>
public sealed class RequiredMaterial : Pressable
{
    static readonly Colour enough = "#d6f5b0", few = "#ffb59a";

    ItemDisplay thing = null!;
    int has, needs;
    Sprite? frame, picture;
    TextBlock? block;

    public bool IsEnough => has >= needs;

    public void Show(ItemDisplay what, int has, int needs)
    {
        thing = what;
        // Caps the owned amount for display, so 12 owned of 5 needed reads "5/5"; IsEnough stays
        // correct. Math.Clamp throws if needs is negative.
        this.has = Math.Clamp(has, 0, needs);
        this.needs = needs;
        Hint = what.Look.Name;
        // Plate colour and text depend on the amounts, so they are discarded here as after a
        // resize.
        OnResized();
    }

    protected override void OnResized()
    {
        frame = null;
        picture = null;
        block = null;
    }

    protected override void Paint(Painter painter, in Matrix3x2 transform)
    {
        var corner = Matrix3x2.CreateTranslation(Area.X, Area.Y) * transform;
        float side = Width, grey = IsEnough ? 0 : 0.5f;
        painter.Draw(frame ??= Paper.Plate(side, side, IsEnough ? Pigment.White : "#e2cfa8", radius: 12, shade: 4, weight: 3.4f), corner, Tint);
        picture ??= Stage.Service<Art>().Get(thing.Look.Picture);
        // Scales the longer side to 78% of the plate and keeps the proportions: a 128 by 64
        // picture on a plate of 100 becomes 78 by 39.
        var size = picture.Size * (side * (0.78f + 0.05f * HighlightAmount) / MathF.Max(picture.Size.X, picture.Size.Y));
        painter.DrawInto(picture, new((side - size.X) / 2, (side - size.Y) / 2, size.X, size.Y), corner, Tint, grey, "#e2cfa8");
        block ??= Stage.Service<Typesetter>().Set($"{has}/{needs}", new(22, Face.Body, IsEnough ? enough : few, Pigment.Ink, OutlineWidth: 3.4f, Align.Centre),
            new(side + 20, 28));
        block.Draw(painter, Matrix3x2.CreateTranslation(-10, side - 10) * corner, Tint);
    }
}
