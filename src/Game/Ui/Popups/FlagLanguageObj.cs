/*
 * Paints a language button in layers: the flag, its name, and a tick if it is chosen. Each piece
 * is made at the first paint that needs it and then reused, so language and Name should be set
 * before that.
 */
using System.Numerics;
using Krelo.Engine;

namespace Krelo.Ui;

/// <summary>A button with the flag of a language.</summary>
public sealed class FlagLanguageObj : Pressable
{
    Sprite? flag, tick;
    TextBlock? name;
    bool chosen;

    public LanguageType language;
    public string Name { get; set; } = "";
    /// <summary>Rotation in degrees, for decoration.</summary>
    public float Lean { get; set; }
    /// <summary>
    /// Dropping the text block makes the next paint set the name again, in the colour for the new
    /// state.
    /// </summary>
    public bool IsChosen { get => chosen; set { chosen = value; name = null; } }

    protected override void Paint(Painter painter, in Matrix3x2 transform)
    {
        var corner = Matrix3x2.CreateTranslation(Area.X, Area.Y) * transform;
        flag ??= Flags.Paint(language);
        // The rotation comes first, so the flag turns about its own origin and not about the
        // button's corner.
        painter.Draw(flag, Matrix3x2.CreateRotation(Lean * Angles.ToRadians) * Matrix3x2.CreateTranslation(34, 9) * corner, Tint);
        name ??= Stage.Service<Typesetter>().Set(Name,
            new(17, Colour: chosen ? Pigment.Vermilion.Shade() : Pigment.Ink, Align: Align.Centre, ShrinkToFit: true), new(176, 24),
            Language.CodeOf(language));
        name.Draw(painter, Matrix3x2.CreateTranslation(6, 83) * corner, Tint);
        if (!chosen) return;
        tick ??= Stage.Service<Art>().Paint("core/language tick", new(28, 28), canvas =>
        {
            // Puts the origin in the middle of the 28 x 28 area, so coordinates run from -14 to
            // 14.
            canvas.Translate(14, 14);
            new Cutout("tick", weight: 3).Fill(Pigment.Malachite, Brush.Sheet(-14, -14, 28, 28, radius: 14, bend: 0), shade: 4)
                .Line(Pigment.White, "-6,0 -2,5 7,-5", 4,
                Taper.Blunt).Draw(canvas);
        }, margin: 6);
        painter.Draw(tick, Matrix3x2.CreateTranslation(162, -2) * corner, Tint);
    }
}
