namespace Krelo.Engine;

public static partial class Paper
{
    /// <summary>The name of each rarity and the colours of its frame and background, from the lowest to the highest.</summary>
    public static readonly IReadOnlyList<(string Name, Colour Frame, Colour Field)> Rarities =
    [
        ("basic", "#a79a86", "#d9cdb6"), ("common", Pigment.Malachite, "#a8dcb8"), ("elite", Pigment.Indigo, "#a3c4ec"),
        ("unique", Pigment.Plum, "#d7ade0"), ("legendary", Pigment.Gold, "#ffe9a0"), ("relic", Pigment.Vermilion, "#ffb28c"),
    ];

    /// <summary>The frame of an item. The rarity is from 0 to 5.</summary>
    public static Sprite Cell(float size, int rarity, bool selected = false) => Paint($"cell{rarity} {size} {selected}", size, size, () =>
    {
        var (_, frame, field) = Rarities[rarity];
        float z = size;
        var inside = Brush.Sheet(6, 6, z - 12, z - 12, radius: 9, bend: 0.5f, rarity);
        var cut = new Cutout("cell", weight: 4).Fill(frame, Brush.Sheet(0, 0, z, z, radius: 13, bend: 0.8f, rarity + 2), shade: 5)
            .Fill(field, inside, shade: 0, inner: 0.4f)
            .FillOnly(Colour.Mix(field, Pigment.White, 0.6f),
                Brush.Inside(inside, Brush.Shape($"{z * .2f},{z * .6f} {z * .5f},{z * .25f} {z * .85f},{z * .3f} {z * .8f},{z * .75f} {z * .45f},{z * .85f}")));
        if (rarity >= 2)
        {
            var corner = rarity switch { 5 => Pigment.Gold, 4 => Pigment.Vermilion, _ => frame.Lighten() };
            float q = 8 + rarity * 2.4f;
            foreach (var (x, y, a, b) in new[] { (1f, 1f, 1, 1), (z - 1, 1f, -1, 1), (1f, z - 1, 1, -1), (z - 1, z - 1, -1, -1) })
                cut.Fill(corner, $"{x - a * 2},{y + b * 3} {x + a * 3},{y - b * 2} {x + a * q},{y + b}! {x + a * 7},{y + b * 7}! {x + a},{y + b * q}!",
                    shade: 0,
                    inner: 0.45f);
        }
        if (rarity == 5)
            cut.Line(Pigment.Gold, $"16,3 {z / 2},2 {z - 16},3", 3, Taper.Blunt).Line(Pigment.Gold, $"16,{z - 3} {z / 2},{z - 2} {z - 16},{z - 3}", 3,
                Taper.Blunt);
        return selected ? cut.Under(Pigment.Gold, Brush.Ink(Brush.Sheet(-5, -5, z + 10, z + 10, radius: 17, bend: 0.6f), weight: 3, seed: 1, 0.9f)) : cut;
    }, margin: 14);

    /// <summary>The stars on the lower edge of an item's frame. They are drawn after the item, at the position of the frame.</summary>
    public static Sprite CellStars(float size, int rarity) => Art.Paint($"paper/stars{rarity} {size}", new(size, size), canvas =>
    {
        for (int i = 0; i <= rarity; i++)
        {
            canvas.Save();
            canvas.Translate(size / 2 + (i - rarity / 2f) * size * 0.15f, size - 3);
            Star(size * 0.088f, Pigment.Gold).Draw(canvas);
            canvas.Restore();
        }
    }, size * 0.12f + 4);

    static Cutout Star(float r, Colour ink) => new Cutout("star", r * 0.28f).Fill(ink, Brush.Star(r), r * 0.25f);

    /// <summary>A star, golden if it was won. Large ones have a highlight.</summary>
    public static Sprite Star(float size, bool won = true) => PaintRound($"star {size} {won}", size, () =>
    {
        float r = size / 2;
        Colour ink = won ? Pigment.Gold : size > 40 ? "#cbb992" : "#d8c8a4";
        if (size <= 40) return Star(r, ink);
        var cut = new Cutout("star", weight: 7) { Hair = 2 }.Fill(ink, Brush.Star(r), r * 0.16f);
        return won ? cut.Line("#fff6c8", $"{-r * .28f},{-r * .34f} {-r * .06f},{-r * .7f}", r * 0.1f) : cut;
    }, margin: 14);

    /// <summary>A small star in any colour.</summary>
    public static Sprite StarOf(float size, Colour ink) => PaintRound($"star {size} {ink}", size, () => Star(size / 2, ink), margin: 14);

    // ---- currencies

    /// <summary>The background of a price; the coin goes on its left. It is flat, so that it isn't mistaken for a button.</summary>
    public static Sprite Price(float w = 120, float h = 36, bool enough = true) => Patch(w, h, enough ? Pigment.White : Pigment.Unaffordable, radius: 13);

    /// <summary>The dark background of a coin and an amount, which is readable on any scenery.</summary>
    public static Sprite BalancePlate(float w, float h = 28) =>
        Paint($"purse {w} {h}", w, h, () => new Cutout("purse", weight: 2.5f).Fill(Pigment.Purse, Brush.Sheet(0, 0, w, h, h / 2, bend: 0.4f), shade: 0));

    /// <summary>The small green plus at the end of a wallet display.</summary>
    public static Sprite Plus(float size = 20) => PaintRound($"plus {size}", size, () =>
    {
        float k = size / 4;
        return new Cutout("plus", weight: 2.4f).Fill(Pigment.Malachite, CentredSheet(size, size, size * 0.3f, bend: 0.3f), shade: 3)
            .Line(Pigment.White, $"{-k},0 {k},0", size * 0.2f, Taper.Blunt).Line(Pigment.White, $"0,{-k} 0,{k}", size * 0.2f, Taper.Blunt);
    });

    /// <summary>A printed tick for what is done, taken or sold. It is flat, so that it isn't mistaken for a button.</summary>
    public static Sprite Stamped(float size, Colour? ink = null) => PaintRound($"stamped {size} {ink}", size, () =>
    {
        float k = size / 48;
        Colour colour = ink ?? Pigment.Malachite;
        return new Cutout("stamped", weight: 0).FillOnly(colour,
            Brush.Cut(CentredSheet(size, size, size / 2, bend: 0.8f), CentredSheet(size - 8 * k, size - 8 * k, size / 2 - 4 * k, bend: 0.8f, seed: 3)))
            .Line(colour, $"{-12 * k},{-1 * k} {-4 * k},{9 * k} {14 * k},{-11 * k}", 6.5f * k, Taper.Blunt);
    }, margin: 4);

    // ---- notices

    /// <summary>The red dot that announces something new. A number can be drawn on top.</summary>
    public static Sprite Dot(float size = 20) => Knob(size, Pigment.Vermilion, "#ffb08a");

    /// <summary>The pin that holds a sheet on a board.</summary>
    public static Sprite Pin() => Knob(10, Pigment.Ochre, Pigment.Bone);

    static Sprite Knob(float size, Colour colour, Colour shine) => PaintRound($"dot {size} {colour}", size, () =>
        new Cutout("dot", weight: 2.6f)
            .Fill(colour, CentredSheet(size, size, size / 2), shade: 3)
            .Line(shine, $"{-size / 4},{-size / 4} 0,{-size * .35f} {size * .2f},{-size * .3f}", 2.6f));

    // ---- the wheel of fortune

    public static Sprite Wheel(float size, int fields) => PaintRound($"wheel {size} {fields}", size, () =>
    {
        float r = size / 2, q = r * 0.88f;
        string Point(float way, float far) => $"{MathF.Cos(way) * far:0.0},{MathF.Sin(way) * far:0.0}";
        float Way(int i) => (i - 0.5f) * MathF.Tau / fields - MathF.PI / 2;
        var disc = CentredSheet(q * 2, q * 2, q);
        Colour[] colours = [Pigment.Vermilion, Pigment.Paper, Pigment.Indigo, Pigment.Gold, Pigment.Malachite, Pigment.Paper, Pigment.Plum, Pigment.Ochre];
        var cut = new Cutout("wheel", weight: 7).Fill(Pigment.Gold, CentredSheet(size, size, r), r * 0.07f).Fill(Pigment.Paper, disc, shade: 0, inner: 0.5f);
        for (int i = 0; i < fields; i++)
            cut.FillOnly(colours[i % 8],
                Brush.Inside(Brush.Shape($"0,0! {Point(Way(i), q * 1.3f)}! {Point((Way(i) + Way(i + 1)) / 2, q * 1.5f)}! {Point(Way(i + 1), q * 1.3f)}!"),
                    disc));
        for (int i = 0; i < fields; i++)
            cut.Line(Pigment.Ink, $"0,0 {Point(Way(i), q * 0.5f)} {Point(Way(i), q)}", 4.5f, Taper.Blunt)
                .Fill(i % 2 == 0 ? Pigment.Vermilion : Pigment.White,
                    Brush.Moved(CentredSheet(10, 10, radius: 5), MathF.Cos(Way(i)) * r * 0.94f, MathF.Sin(Way(i)) * r * 0.94f), shade: 0, inner: 0.35f);
        return cut.Fill(Pigment.Vermilion, CentredSheet(r * 0.4f, r * 0.4f, r * 0.2f), shade: 5, inner: 0.7f);
    }, margin: 16);

    /// <summary>The pointer of the wheel of fortune. Its tip points down.</summary>
    public static Sprite Pointer() => Paint("pointer", 36, 60, () =>
        new Cutout("pointer", weight: 5).Fill(Pigment.Vermilion, "-18,-26! 0,-34 18,-26! 12,0 0,26! -12,0", shade: 6).Line("#ffb08a", "-6,-22 2,-24 8,-22", 4),
        x: 18, y: 34);
}
