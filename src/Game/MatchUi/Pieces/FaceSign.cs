/*
 * Scales and crops an animated figure so that its head fills a sign, whose background is painted
 * when first drawn and kept until size or colour changes. Build must run before Show, which needs
 * the figure.
 */
using System.Numerics;
using Krelo.Engine;

namespace Krelo.MatchUi;

/// <summary>A round sign with the animated face of a character.</summary>
public sealed class FaceSign : Widget
{
    const float Inner = 0.83f, Near = 0.95f;

    Figure figure = null!;
    Sprite? sign;
    Colour ground = Pigment.Plum;

    public Colour Ground { get => ground; set { ground = value; sign = null; } }
    /// <summary>Hides the rim, for signs within a text.</summary>
    public bool IsFlat { get; set; }

    public void Build() => figure = new SceneObject("figure", Object).Add<Figure>();

    public void Show(string name, string skin = "", string clip = "")
    {
        figure.Name = name;
        figure.Skin = skin;
        // Measures the head at unit size, so that the scale of an earlier call doesn't distort the
        // new one.
        figure.Size = 1;
        if (clip != "")
        {
            figure.Play(0, clip, loop: true);
            figure.Advance(0);
        }
        var head = figure.BoundsOf("head");
        if (head.IsEmpty) return;
        // The longer side decides: height 40 and a head of 2 by 1.6 give 0.95 * 40 / 2 = 19.
        figure.Size = Near * Height / MathF.Max(head.Width, head.Height);
        var face = (head.Centre + new Vector2(0.03f * head.Width, 0.07f * head.Height)) * figure.Size;
        figure.Frame = HudArt.Circle(face, Height / 2 * Inner);
        // Puts the face, not the figure's origin, at the centre.
        figure.Object.Position = Area.Centre - face;
    }

    protected override void OnResized() => sign = null;

    protected override void Paint(Painter painter, in Matrix3x2 transform) =>
        painter.Draw(sign ??= IsFlat ? Paper.Patch(Width, Height, ground, Width / 2) : Paper.Round(Width, ground),
            Matrix3x2.CreateTranslation(Area.X, Area.Y) * transform, Tint);
}
