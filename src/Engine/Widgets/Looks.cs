/*
 * Paints the paper pieces of the widgets from code and returns them as sprites. Each method puts
 * its sizes and states into a key and hands it, with a function that builds the cutout, through
 * Paint to the Art service of the current stage, so a stage must exist before a call.
 */
using System.Numerics;
using SkiaSharp;

namespace Krelo.Engine;

/// <summary>The pieces of paper that only widgets need.</summary>
static class Looks
{
    /// <summary>
    /// Strip also colours the typing field and Tab also the rail, so a change to either shows in
    /// both places.
    /// </summary>
    public static readonly Colour Grey = "#b7a995", Strip = "#fffaf0", ChosenStrip = "#fff0b4", LockedStrip = "#dccba6", Tab = "#d3b88a";

    static Sprite Paint(string key, float w, float h, Func<Cutout> cut, float margin = 12) =>
        Stage.Current.Service<Art>().Paint("widgets/" + key, new Vector2(w, h), canvas => cut().Draw(canvas), margin);

    /// <summary>The gold rim of the focus, around a piece of this size.</summary>
    public static Sprite Rim(float w, float h, float radius) => Paint($"rim {w:0} {h:0} {radius:0}", w, h, () =>
    {
        const float wide = 5.5f;
        // The ring reaches 5.5 beyond the piece and 0.5 into it, so no gap shows between them. For
        // 100 by 40, the outer sheet is 111 by 51 and the hole 99 by 39.
        var outer = Brush.Sheet(-wide, -wide, w + 2 * wide, h + 2 * wide, radius + wide, 0.9f, 3);
        return new Cutout("focus", 3).Fill(Pigment.Gold, Brush.Cut(outer, Brush.Sheet(0.5f, 0.5f, w - 1, h - 1, radius, 0.5f, 3)), 0);
    });

    /// <summary>The row of a list.</summary>
    public static Sprite Row(float w, float h, bool chosen, bool locked) => Paint($"row {w} {h} {chosen} {locked}", w, h, () =>
    {
        var cut = new Cutout("strip", chosen ? 4.5f : 2.2f);
        // Chosen wins over locked. The gold sheet reaches 4 beyond the row and the strip on it
        // starts 1 inside, which leaves a gold frame 5 wide.
        return chosen ? cut.Fill(Pigment.Gold, Brush.Sheet(-4, -4, w + 8, h + 8, 15, 0.6f), 4).Flat(ChosenStrip, Brush.Sheet(1, 1, w - 2, h - 2, 11, 0.5f))
            : cut.Fill(locked ? LockedStrip : Strip, Brush.Sheet(0, 0, w, h, 12, 0.6f), locked ? 0 : 3);
    });

    public static Sprite TabSheet(float w, float h, bool chosen) => Paint($"tab {w} {h} {chosen}", w, h, () =>
        new Cutout("tab", 5).Fill(chosen ? Pigment.Paper : Tab, Brush.Sheet(0, 0, w, h, 14, 0.8f, 2), 0));

    public static Sprite Note(float w, float h) => Paint($"note {w} {h}", w, h, () =>
        new Cutout("note", 2.6f).Fill(Pigment.White, Brush.Sheet(0, 0, w, h, 10, 0.6f, 5), 2.5f));

    /// <summary>Where something is typed.</summary>
    public static Sprite Field(float w, float h) => Paint($"field {w} {h}", w, h, () =>
        new Cutout("field", 2.6f).Fill(Strip, Brush.Sheet(0, 0, w, h, 10, 0.6f, 4), 0));

    /// <summary>
    /// Half of the shorter side as radius rounds the ends in either direction: 200 by 12 gives 6.
    /// </summary>
    public static Sprite Rail(float w, float h) => Paint($"rail {w} {h}", w, h, () =>
        new Cutout("rail", 2).Fill(Tab, Brush.Sheet(0, 0, w, h, MathF.Min(w, h) / 2, 0.3f), 0));

    public static Sprite Grip(float w, float h) => Paint($"grip {w} {h}", w, h, () =>
        new Cutout("grip", 2.6f).Fill(Pigment.Ochre, Brush.Sheet(0, 0, w, h, MathF.Min(w, h) / 2, 0.4f), 3));

    public static Sprite Knob(float side) => Paint($"knob {side}", side, side, () =>
        new Cutout("knob", 3.5f).Fill(Pigment.White, Brush.Sheet(0, 0, side, side, side / 2, 0), 4, 0.8f));

    public static Sprite Cross(float side) => Paint($"close {side}", side, side, () =>
    {
        float m = side / 2, a = side * 0.18f;
        // The invariant culture keeps a decimal comma from being read as the comma between
        // coordinates. For a side of 50, the strokes run from 16 to 34.
        return new Cutout("close", 4).Fill(Pigment.Vermilion, Brush.Sheet(0, 0, side, side, side * 0.32f, 0.5f), 5)
            .Line(Pigment.White, FormattableString.Invariant($"{m - a},{m - a} {m + a},{m + a}"), 6, Taper.Blunt)
            .Line(Pigment.White, FormattableString.Invariant($"{m + a},{m - a} {m - a},{m + a}"), 6, Taper.Blunt);
    });
}
