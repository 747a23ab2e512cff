/*
 * Shows a turning ring around a picture of tea, next to a text. Build creates the sheet; Show has
 * to be called before the sheet is opened, because it notes the start time from which Sheet
 * calculates its fade. OnUpdate turns the ring.
 */
using System.Numerics;
using Krelo.Engine;

namespace Krelo.Ui;

/// <summary>Progress indicator with a text. It appears after a short delay, so that brief waits don't show it.</summary>
public sealed class WaitingView : Component
{
    const float MinWidth = 336, Ring = 76;

    sealed class Sheet : Window
    {
        const float Delay = 0.3f, FadeTime = 0.15f;

        public double Since;

        protected override void Paint(Painter painter, in Matrix3x2 transform)
        {
            // Stays invisible for 0.3 s, is half visible at 0.375 s and fully at 0.45 s.
            painter.Fade(Math.Clamp((float)(Stage.Clock.RealNow - Since - Delay) / FadeTime, 0, 1));
            base.Paint(painter, transform);
        }
    }

    Sheet sheet = null!;
    Label text = null!;
    Picture ring = null!;

    public Window Window => sheet;

    public void Build()
    {
        sheet = Object.Add<Sheet>(s => { s.Frame = new(456, 292, 368, 120); s.Dim = 0.3f; });
        ring = sheet.Put<Picture>("ring", new(34, 22, Ring, Ring), p =>
        {
            p.Sprite = Paper.Ring(Ring, 10, Pigment.Umber, seed: 7);
            p.Anchors = Edges.UpperLeft;
        });
        sheet.Put<Picture>("tea", new(47, 33, 50, 50), p => { p.Name = "items/shop/stamina_0"; p.Anchors = Edges.UpperLeft; });
        text = sheet.Put<Label>("text", new(128, 44, 216, 34), l =>
        {
            l.Style = new(26, Face.Display);
            l.Anchors = Edges.UpperLeft;
            l.Pivot = default;
        });
    }

    public void Show(string words)
    {
        text.Text = words;
        // The text starts at x = 128 and keeps 24 free on its right, together 152. A text 190 wide
        // needs 342, rounded up to 344.
        float width = MathF.Max(MinWidth, MathF.Ceiling((text.FitWidth() + 152) / 8) * 8);
        sheet.Frame = new((Screen.MinWidth - width) / 2, 292, width, 120);
        // A new text on an open sheet keeps the start time; otherwise the sheet would vanish and
        // fade in again.
        if (!sheet.IsOpen) sheet.Since = Stage.Clock.RealNow;
    }

    /// <summary>
    /// One turn takes 1.2 s. The remainder is taken before the cast to float, so the angle stays
    /// smooth at high clock values.
    /// </summary>
    protected override void OnUpdate() => ring.Object.Angle = (float)(Stage.Clock.RealNow / 1.2 % 1) * 360;
}
