/*
 * Draws the icon of each status effect from code instead of loading a picture. Of asks the Art
 * service for a sprite under a name that contains the effect, and hands it a callback that centres
 * the canvas and draws the cutout. Cut builds that cutout by choosing a chain of fills and lines
 * for the effect.
 */
using Krelo.Combat;
using Krelo.Engine;

namespace Krelo.MatchUi;

/// <summary>Icons of the harmful status effects.</summary>
static class StatusEffectArt
{
    /// <summary>
    /// Side of the square canvas. The points of the drawings lie at most 23 from the centre on
    /// either axis, which leaves 3 for the outline.
    /// </summary>
    const float Side = 52;

    /// <summary>
    /// The effect is part of the name, so two effects don't ask for the same picture.
    /// </summary>
    public static Sprite Of(StatusEffect statusEffect) => Stage.Current.Service<Art>().Paint("match/ill " + statusEffect, new(Side), canvas =>
    {
        // The drawings have their origin in the middle. A point at 0,-23 lands at 26,3 on the
        // canvas; without this step most of a drawing would lie outside.
        canvas.Translate(Side / 2, Side / 2);
        Cut(statusEffect).Draw(canvas);
    });

    static Cutout Cut(StatusEffect statusEffect)
    {
        var cut = new Cutout("ill " + statusEffect, weight: 3.4f);
#pragma warning disable CS8524                             // unnamed values never occur; a named one without a drawing is still a compile error
        // The arms continue the one cutout, with a body first and its details after it, such as
        // the ink marks of Poison. A value without an arm throws an exception when it is reached.
        return statusEffect switch
        {
            StatusEffect.Poison => cut.Fill(Pigment.Malachite.Lighten(), "0,-23! 7,-9 15,5 10,18 0,22 -10,18 -15,5 -7,-9", shade: 5)
                .Line(Pigment.Ink, "-8,0 -3,5", 3.4f, Taper.Blunt).Line(Pigment.Ink, "-3,0 -8,5", 3.4f, Taper.Blunt)
                .Line(Pigment.Ink, "3,0 8,5", 3.4f, Taper.Blunt).Line(Pigment.Ink, "8,0 3,5", 3.4f, Taper.Blunt).Line(Pigment.Ink, "-6,13 0,10 6,13", 3),
            StatusEffect.Fire => cut.Fill(Pigment.Vermilion, "-2,-23! 6,-12 8,-5 12,-12! 17,0 14,15 0,22 -14,15 -17,2 -11,-8! -8,-2 -3,-10", shade: 5)
                .FillOnly(Pigment.Gamboge, "0,-4! 5,4 9,9 5,18 0,20 -6,18 -9,10 -4,5"),
            StatusEffect.Ice => cut.Fill(Pigment.Sky.Lighten(), "-3,-23! 7,-14! 8,20! -8,20!", shade: 5)
                .Fill(Pigment.Sky, "-20,-3! -12,-8! -5,20! -16,20!", shade: 4)
                .Fill(Pigment.Sky, "13,-9! 21,-2! 17,20! 5,20!", shade: 4).Line(Pigment.White, "-1,-13 0,4", 3),
            StatusEffect.Wrapped => cut.Fill(Pigment.White, "-16,-7! 16,-7! 14,20! -14,20!", shade: 5).FillOnly(Pigment.Vermilion, "-4,-7! 4,-7! 4,20! -4,20!")
                .Fill(Pigment.Vermilion, "0,-8! -8,-21 -18,-18 -15,-8", shade: 3).Fill(Pigment.Vermilion, "0,-8! 8,-21 18,-18 15,-8", shade: 3),
            StatusEffect.Dazed => cut.Fill(Pigment.Gold, "0,-22! 6,-8! 21,-6! 10,4! 14,19! 0,11! -14,19! -10,4! -21,-6! -6,-8!", shade: 4),
            StatusEffect.Confused =>
                cut.Fill(Pigment.White, "-21,-9! -9,-20! -9,-13! 18,-13! 18,-5! -9,-5! -9,1!", shade: 3).Fill(Pigment.Gamboge,
                    "21,10! 9,-1! 9,6! -18,6! -18,14! 9,14! 9,21!", shade: 3),
            StatusEffect.Slow =>
                cut.Fill(Pigment.Paper, "-22,17! -16,9 8,10 12,-4 18,-8 22,-2 19,12 12,19!", shade: 3)
                    .Fill(Pigment.Ochre, "-17,10 -16,-6 -5,-15 7,-9 10,3 5,12!", shade: 5)
                    .Line(Pigment.Ink, "3,4 -2,-7 -11,-2 -7,5 -3,1", 3).Line(Pigment.Ink, "18,-8 20,-16", 3, Taper.Blunt),
            StatusEffect.Weak => cut.Fill(Pigment.Steel, "-3,2! 4,-5! 12,-3! 10,5! 2,9!", shade: 3)
                .Fill(Pigment.Steel, "8,-13! 20,-22! 19,-9! 14,-6!", shade: 3)
                .Fill(Pigment.Umber, "-21,15! -15,21! -3,9! -9,3!", shade: 3).Branch(Pigment.Gold, "-13,-1 1,13", 5, Taper.Blunt),
        };
#pragma warning restore CS8524
    }
}
