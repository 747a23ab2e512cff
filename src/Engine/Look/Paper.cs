using System.Numerics;
using SkiaSharp;

namespace Krelo.Engine;

/// <summary>How a button stands.</summary>
public enum ButtonState { Normal, Hover, Pressed, Disabled }

/// <summary>The hand-cut pieces that windows are made of, painted at the size they are asked for. Contours reach a little over that size.</summary>
public static partial class Paper
{
    /// <summary>A pressed button and all that stands on it lie this much lower.</summary>
    public const float PressedDepth = 3;

    static Sprite Paint(string key, float w, float h, Func<Cutout> cut, float margin = 8, float x = 0, float y = 0, float grain = 0.45f) =>
        Stage.Current.Service<Art>().Paint("paper/" + key, new Vector2(w, h), canvas =>
        {
            canvas.Translate(x, y);
            cut().Draw(canvas, grain);
        }, margin);

    /// <summary>The sheet that windows and popups lie on.</summary>
    public static Sprite Panel(float w, float h, int seed = 2) => Paint($"panel {w} {h} {seed}", w, h, () =>
    {
        var cut = new Cutout("panel", 6).Fill(Pigment.Paper, Brush.Sheet(0, 0, w, h, 18, 2, seed), 7);
        const float i = 12, width = 2.6f;
        var gold = Pigment.Ochre;
        cut.Line(gold, $"{i + 14},{i} {w / 2},{i - 1} {w - i - 14},{i}", width, Taper.Blunt)
            .Line(gold, $"{i + 14},{h - i} {w / 2},{h - i + 1} {w - i - 14},{h - i}", width, Taper.Blunt)
            .Line(gold, $"{i},{i + 14} {i - 1},{h / 2} {i},{h - i - 14}", width, Taper.Blunt)
            .Line(gold, $"{w - i},{i + 14} {w - i + 1},{h / 2} {w - i},{h - i - 14}", width, Taper.Blunt);
        foreach (var (x, y, a, b) in new[] { (i, i, 1, 1), (w - i, i, -1, 1), (i, h - i, 1, -1), (w - i, h - i, -1, -1) })
            cut.Line(gold, $"{x + a * 14},{y} {x + a * 9},{y + b * 9} {x},{y + b * 14}", width, Taper.Blunt);
        return cut;
    }, 12);

    /// <summary>Vermilion fights, spends and closes; gold claims; malachite confirms; indigo is neutral.</summary>
    public static Sprite Button(float w, float h, Colour ink, ButtonState state = ButtonState.Normal) => Paint($"button {w} {h} {ink} {state}", w, h, () =>
    {
        bool pressed = state == ButtonState.Pressed;
        var colour = state switch
        {
            ButtonState.Disabled => Pigment.Off,
            ButtonState.Hover => ink.Lit(),
            ButtonState.Pressed => Colour.Mix(ink, ink.Shade(), 0.5f),
            _ => ink,
        };
        var shape = Brush.Sheet(0, 0, w, h, h * 0.4f, 0.9f, 3);
        var cut = new Cutout("button", pressed ? 2.5f : 4.5f).Fill(colour, shape, pressed ? 0 : h * 0.11f);
        if (pressed) cut.Flat(colour.Shade(), Brush.Cut(shape, Brush.Moved(shape, 0, 5)));
        if (state != ButtonState.Disabled) cut.Line(Glint(colour), $"{h * 0.32f},{h * 0.17f} {w * 0.4f},{h * 0.13f} {w - h * 0.4f},{h * 0.16f}", h * 0.09f);
        return cut;
    });

    /// <summary>Where light lies on a wet colour.</summary>
    static Colour Glint(Colour colour, float white = 0.4f) => Colour.Mix(colour.Lit(), Pigment.White, white);
}
