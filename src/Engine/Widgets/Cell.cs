/*
 * Paints an item cell in layers, from back to front: frame, picture, stars and count. Paint makes
 * each sprite or text block when it first needs it and keeps it in one shared tuple. The setters
 * that alter the look empty that tuple through OnLookChanged, so the next Paint builds the parts
 * again from the current values.
 */
using System.Numerics;

namespace Krelo.Engine;

/// <summary>An item in its frame, with its rarity, stars and amount.</summary>
public sealed class Cell : Pressable
{
    int rarity;
    string? picture;
    string count = "";
    bool chosen;
    (Sprite? Frame, Sprite? Stars, Sprite? Item, TextBlock? Count) cached;

    /// <summary>From 0 to 5: see <see cref="Paper.Rarities"/>.</summary>
    public int Rarity { get => rarity; set { rarity = Math.Clamp(value, 0, 5); OnLookChanged(); } }
    /// <summary>The drawing of the item: "items/materials/straw". Null for an empty cell.</summary>
    public string? Picture { get => picture; set { picture = value; OnLookChanged(); } }
    /// <summary>The text in the upper right corner: "x12", "500".</summary>
    public string Count { get => count; set { count = value; OnLookChanged(); } }
    /// <summary>
    /// Needs no reset of the cache: Paint checks it each time, and it only decides whether the
    /// stars are drawn.
    /// </summary>
    public bool HasStars { get; set; } = true;
    public bool IsChosen { get => chosen; set { chosen = value; OnLookChanged(); } }

    protected override void OnLookChanged() => cached = default;

    protected override void Paint(Painter painter, in Matrix3x2 transform)
    {
        var corner = Matrix3x2.CreateTranslation(Area.X, Area.Y) * transform;
        // Goes to the frame and the picture only; the stars and the count are drawn without it.
        float grey = IsDisabled ? 0.72f : 0;
        painter.Draw(cached.Frame ??= Paper.Cell(Width, rarity, chosen), corner, Tint, grey, Pigment.Off);
        if (picture != null)
        {
            var item = cached.Item ??= Stage.Service<Art>().Get(picture);
            // Fits the longer side to 76% of the width and keeps the proportions: in a cell 100
            // wide, a 200 x 100 picture gets scale 0.38 and becomes 76 x 38.
            float side = Width * 0.76f, scale = side / MathF.Max(item.Size.X, item.Size.Y);
            // Takes the plain transform, not corner, because the rectangle already contains the
            // position of Area.
            painter.DrawInto(item,
                new(Area.Centre.X - item.Size.X * scale / 2, Area.Centre.Y - 3 - item.Size.Y * scale / 2, item.Size.X * scale, item.Size.Y * scale), transform,
                Tint, grey, Pigment.Off);
        }
        if (HasStars && picture != null) painter.Draw(cached.Stars ??= Paper.CellStars(Width, rarity), corner, Tint);
        if (count == "") return;
        // The text box is 8 narrower than the cell, which keeps the right-aligned text off the
        // right edge.
        cached.Count ??= Stage.Service<Typesetter>()
            .Set(count, new(15, Face.Body, Pigment.White, Pigment.Ink, OutlineWidth: 2.4f, Align.TopRight), new(Width - 8, 0));
        cached.Count.Draw(painter, Matrix3x2.CreateTranslation(0, 5) * corner, Tint);
    }
}
