using System.Numerics;
using Krelo.Engine;

namespace Krelo.Charms;

/// <summary>Helpers that add decoration and text to the charm pages.</summary>
static class CharmUi
{
    /// <summary>Adds a drawing whose origin is placed at a point of the parent widget.</summary>
    public static Picture PutProp(this Widget on, string drawing, Vector2 at, float size = 1)
    {
        var sprite = Stage.Current.Service<Art>().Get(drawing);
        var canvas = sprite.Canvas;
        return on.Put<Picture>(drawing, new(at.X + canvas.X * size, at.Y + canvas.Y * size, canvas.Width * size, canvas.Height * size), p => p.Sprite = sprite);
    }

    /// <summary>Adds a splash of paint as a background.</summary>
    public static Picture PutSplash(this Widget on, Vector2 middle, float reach, Colour colour, int seed = 4, float alpha = 1) =>
        on.Put<Picture>("splash", new(middle.X - reach, middle.Y - reach, 2 * reach, 2 * reach), p =>
        {
            p.Sprite = Paper.Splash(reach * 0.56f, reach, fingers: 19, colour, seed);
            p.Fit = PictureFit.Native;
            p.Tint = Colour.White.Fade(alpha);
        });

    public static Label PutText(this Widget on, Box frame, float size, Colour colour, Align align = Align.Centre, Face face = Face.Body, bool wraps = false) =>
        on.Put<Label>("words", frame, l =>
        {
            l.Pivot = default;
            l.Style = new(size, face, colour, Align: align, Wrap: wraps, ShrinkToFit: true);
        });

    /// <summary>Text colour for the name of an item of a rarity.</summary>
    public static Colour NameColourOf(int grade) => grade == 0 ? Pigment.Ink : Paper.Rarities[grade].Frame.Shade();

    public static string Text(string key, params object[] values) => UtilityGame.Format(Localize.GetLocalizedString(key), values);
}
