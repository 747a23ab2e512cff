/*
 * Paints the sprites for buttons, switches, text fields and scroll bars. Each method passes Paint
 * or PaintRound a name that lists the values its picture varies with, and a function that composes
 * a Cutout from Brush shapes. Within a Cutout later fills cover earlier ones, so rims and tracks
 * come before what lies on them. Pressed and recessed looks come from a dark strip along the upper
 * edge, cut from a shape with a lowered copy of it.
 */
namespace Krelo.Engine;

/// <summary>The state in which a button is drawn.</summary>
public enum ButtonState { Normal, Hover, Pressed, Disabled }

public static partial class Paper
{
    /// <summary>How far a pressed button and everything on it move down, in px.</summary>
    public const float PressedDepth = 3;

    /// <summary>
    /// Disabled ignores the given colour, so buttons of different colours share one look and one
    /// name. Pressed lies halfway between the colour and its shade.
    /// </summary>
    static Colour ForState(this Colour ink, ButtonState state) => state switch
    {
        ButtonState.Disabled => Pigment.Off,
        ButtonState.Hover => ink.Lighten(),
        ButtonState.Pressed => Colour.Mix(ink, ink.Shade(), 0.5f),
        _ => ink,
    };

    /// <summary>A rectangular button. Its colour has a meaning: vermilion fights, spends and closes; gold claims; malachite confirms; indigo is
    /// neutral.</summary>
    public static Sprite Button(float w, float h, Colour ink, ButtonState state = ButtonState.Normal) =>
        Paint($"button {w} {h} {ink.ForState(state)} {state}", w, h, () =>
    {
        bool pressed = state == ButtonState.Pressed;
        var colour = ink.ForState(state);
        // Focus uses the same seed and bend, so its rim follows the bends of the button's edges as
        // long as Sheet divides both into equally many parts.
        var shape = Brush.Sheet(0, 0, w, h, h * 0.4f, bend: 0.9f, seed: 3);
        var cut = new Cutout("button", pressed ? 2.5f : 4.5f).Fill(colour, shape, pressed ? 0 : h * 0.11f);
        // Replaces the usual shade on the dark side, which is 0 here, by a strip of up to 5 px at
        // the top.
        if (pressed) cut.FillOnly(colour.Shade(), Brush.Cut(shape, Brush.Moved(shape, 0, 5)));
        return state == ButtonState.Disabled ? cut : cut.Line(Glint(colour), $"{h * .32f},{h * .17f} {w * .4f},{h * .13f} {w - h * .4f},{h * .16f}", h * 0.09f);
    });

    /// <summary>A round button with a light rim.</summary>
    public static Sprite Round(float size, Colour ink, ButtonState state = ButtonState.Normal) =>
        PaintRound($"round {size} {ink.ForState(state)} {state}", size, () =>
    {
        // For size 60, r is 30, the coloured disc is 49.2 wide and q is 24.6, which leaves a light
        // rim of 5.4 all around. The glint's coordinates count from the middle.
        float r = size / 2, inner = size * 0.82f, q = inner / 2;
        var colour = ink.ForState(state);
        var disc = CentredSheet(inner, inner, q);
        var cut = new Cutout("round", (r * 0.13f + 1.5f) * (state == ButtonState.Pressed ? 0.6f : 1)).Fill(Pigment.Bone, CentredSheet(size, size, r), r * 0.14f)
            .Fill(colour, disc, state == ButtonState.Pressed ? 0 : r * 0.16f, inner: 0.45f);
        if (state == ButtonState.Pressed) cut.FillOnly(colour.Shade(), Brush.Cut(disc, Brush.Moved(disc, 0, r * 0.12f)));
        return state == ButtonState.Disabled
            ? cut
            : cut.Line(Glint(colour, 0.5f), $"{-q * .62f},{-q * .42f} {-q * .1f},{-q * .78f} {q * .5f},{-q * .62f}", r * 0.12f);
    }, margin: size * 0.08f + 6);

    /// <summary>The gold rim of the button that has the keyboard focus.</summary>
    public static Sprite Focus(float w, float h) =>
        Paint($"focus {w} {h}", w, h, () =>
            new Cutout("focus", weight: 3).Fill(Pigment.Gold, Brush.Sheet(-6, -6, w + 12, h + 12, h * 0.5f, bend: 0.9f, seed: 3), shade: 3), margin: 14);

    /// <summary>The button that closes a window.</summary>
    public static Sprite Close(float size = 44, ButtonState state = ButtonState.Normal) => PaintRound($"close {size} {state}", size, () =>
    {
        // Half the extent of the cross: 8 at the default size of 44, and in proportion at others.
        float k = size / 44 * 8;
        return new Cutout("close", state == ButtonState.Pressed ? 2.4f : 4) { Hair = 2 }
            .Fill(Pigment.Vermilion.ForState(state), CentredSheet(size, size, size * 0.32f, bend: 0.5f), state == ButtonState.Pressed ? 0 : 5)
            .Line(Pigment.White, $"{-k},{-k} {k},{k}", k * 0.75f, Taper.Blunt).Line(Pigment.White, $"{k},{-k} {-k},{k}", k * 0.75f, Taper.Blunt);
    });

    public static Sprite Toggle(bool on) => Paint($"toggle {on}", 64, 30, () =>
    {
        Colour colour = on ? Pigment.Malachite : "#a79a86";
        var track = Brush.Sheet(0, 0, 64, 30, radius: 15, bend: 0.4f);
        // The strip is what a track lowered by 5 leaves uncovered. The handle is 30 wide and stays
        // 1 px from its end of the track: from 33 to 63 when on, from 1 to 31 when off.
        return new Cutout("toggle", weight: 3.5f).Fill(colour, track, shade: 0)
            .FillOnly(colour.Shade(), Brush.Cut(track, Brush.Sheet(0, 5, 64, 30, radius: 15, bend: 0.4f)))
            .Fill(Pigment.White, Brush.Sheet(on ? 33 : 1, 0, 30, 30, radius: 15, bend: 0), shade: 4, inner: 0.8f);
    });

    /// <summary>A check box.</summary>
    public static Sprite Tick(float size, bool on) => PaintRound($"tick {size} {on}", size, () =>
    {
        var cut = new Cutout("tick", weight: 3).Fill(on ? Pigment.Malachite : Pigment.White, CentredSheet(size, size, size * 0.28f, bend: 0.5f), shade: 3);
        // The tick is laid out for a size of 32 and scaled from there; Branch gives it a contour
        // of its own.
        float k = size / 32;
        return on ? cut.Branch(Pigment.White, $"{-8 * k},{0} {-2 * k},{6 * k} {9 * k},{-8 * k}", 5 * k, Taper.Blunt) : cut;
    });

    /// <summary>The background of a text field.</summary>
    public static Sprite Field(float w, float h, bool active = false) => Paint($"field {w} {h} {active}", w, h, () =>
    {
        var sheet = Brush.Sheet(0, 0, w, h, MathF.Min(14, h * 0.35f), bend: 0.7f, seed: 5);
        var cut = new Cutout("field", weight: 3);
        // Added first, so that the white sheet covers all but a gold border of about 4 px. White
        // is then the second fill and also gets an inner contour against the gold.
        if (active) cut.Fill(Pigment.Gold, Brush.Sheet(-4, -4, w + 8, h + 8, MathF.Min(17, h * 0.4f), bend: 0.7f, seed: 5), shade: 0);
        // the shade is at the top, so that it looks recessed
        return cut.Fill(Pigment.White, sheet, shade: 0).FillOnly("#e9d8c2", Brush.Cut(sheet, Brush.Moved(sheet, 0, 4)));
    }, margin: 12);

    // ---- scroll bars and sliders

    public static Sprite ScrollRail(float w, float h) =>
        Paint($"rail {w} {h}", w, h, () => new Cutout("rail", weight: 2).Fill("#d3b88a", Brush.Sheet(0, 0, w, h, MathF.Min(w, h) / 2, bend: 0.3f), shade: 0));

    /// <summary>
    /// A radius of half the shorter side gives fully round ends, whether the bar lies or stands.
    /// </summary>
    public static Sprite ScrollGrip(float w, float h) =>
        Paint($"grip {w} {h}", w, h, () =>
            new Cutout("grip", weight: 2.6f).Fill(Pigment.Ochre, Brush.Sheet(0, 0, w, h, MathF.Min(w, h) / 2, bend: 0.4f), shade: 3));

    /// <summary>The handle of a slider. Its track is a bar.</summary>
    public static Sprite Knob(float size, ButtonState state = ButtonState.Normal) => PaintRound($"knob {size} {state}", size,
        () =>
            new Cutout("knob", weight: 3.5f).Fill(state == ButtonState.Disabled ? Pigment.Off : state == ButtonState.Normal ? Pigment.White : "#fff0b4",
                CentredSheet(size, size, size / 2), size * 0.13f));
}
