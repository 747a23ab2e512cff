/*
 * Shows a tilted banner over two brush strokes for a short time. Build creates the parts and hides
 * them, and must run before Show, which sets the texts and restarts the age. From then on OnUpdate
 * advances the age and derives the opacity from it, while Paint uses the same age to uncover the
 * banner from left to right. When the opacity reaches 0, the banner hides itself until the next
 * Show.
 */
using System.Numerics;
using Krelo.Engine;

namespace Krelo.MatchUi;

/// <summary>A banner that announces a boss or a special enemy. It is wiped in and fades out.</summary>
public sealed class ArrivalWarning : Widget
{
    const float WipeSeconds = 0.14f, ShownSeconds = 1.8f, FadeSeconds = 0.3f, LeanDegrees = -1.5f;

    Label warning = null!, name = null!, line = null!;
    float age;

    public void Build()
    {
        Pivot = new(0.5f);
        // everything is tilted; each stroke turns about its own start
        this.Put<Picture>("stroke", new(0, 12, 640, 100), p =>
        {
            p.Sprite = Paper.Swash(640, 100, Pigment.Ink, seed: 9);
            p.Fit = PictureFit.Native;
            p.Pivot = default;
            p.Tint = Colour.White.Fade(0.96f);
        });
        this.Put<Picture>("first", new(34, 0, 190, 30), p =>
        {
            p.Sprite = Paper.Swash(190, 30, Pigment.Vermilion, seed: 4);
            p.Fit = PictureFit.Native;
            p.Pivot = default;
        });
        // Tilts the children that exist so far, which are the two strokes. The words are added
        // afterwards and get the same angle as a group, so a stroke added below this loop would
        // stay level.
        foreach (var stroke in Object.Children) stroke.Angle = LeanDegrees;
        var words = this.Put<Group>("words", new(0, 0, 640, 124), g => g.Object.Angle = LeanDegrees);
        warning = words.Put<Label>("what", new(42, 5, 160, 24), l => l.Style = HudText.OutlinedStyle(18, outlineWidth: 2) with { Outline = "#6d1420" });
        name = words.Put<Label>("name", new(30, 28, 560, 56), l => l.Style = HudText.LargeStyle(40, outlineWidth: 4, "#6d1420"));
        line = words.Put<Label>("line", new(60, 82, 500, 24), l => l.Style = new(17, Colour: Pigment.Paper, Align: Align.Centre, ShrinkToFit: true));
        Object.Hide();
    }

    public void Show(string name, string line, string sound)
    {
        Stage.Service<Sound>().PlayOnce(sound);
        warning.Text = HudText.Of("look_out");
        this.name.Text = name;
        this.line.Text = line;
        // Starting again from 0 lets a new announcement replace one that is still visible, with
        // its full duration.
        age = 0;
        Alpha = 1;
        Object.Show();
    }

    protected override void OnUpdate()
    {
        age += Time.Delta;
        // The sum is 2.24 seconds. Up to an age of 1.94 the clamp holds the opacity at 1; at 2.09
        // it is 0.5, and at 2.24 it is 0.
        Alpha = Math.Clamp((WipeSeconds + ShownSeconds + FadeSeconds - age) / FadeSeconds, 0, 1);
        if (Alpha <= 0) Object.Hide();
    }

    protected override void Paint(Painter painter, in Matrix3x2 transform)
    {
        if (age >= WipeSeconds) return;
        // The margins leave room for strokes that reach beyond the area because of their tilt.
        // With a width of 640, an age of 0.07 uncovers 370, half of 740.
        var seen = new Box(Area.X - 20, Area.Y - 40, (Width + 100) * age / WipeSeconds, Height + 80);
        Vector2 a = Vector2.Transform(new(seen.X, seen.Y), transform), b = Vector2.Transform(new(seen.Right, seen.Bottom), transform);
        painter.Clip(Box.FromEdges(a.X, a.Y, b.X, b.Y));
    }
}
