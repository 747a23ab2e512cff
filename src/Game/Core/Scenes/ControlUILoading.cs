using Krelo.Engine;

namespace Krelo.Core;

/// <summary>Covers a scene with blank paper before it is left. The loading scene begins with the same paper.</summary>
public sealed class ControlUILoading : Component
{
    const float Seconds = 0.13f;

    PaperGround? paper;

    PaperGround Paper => paper ??= Object.Put<PaperGround>("paper", new(0, 0, Screen.MinWidth, Screen.MinHeight), p =>
    {
        p.Anchors = Edges.All;
        p.Alpha = 0;
        p.TakesInput = true;
    });

    public void TurnOnLoading()
    {
        Object.Show();
        Object.BringToFront();
        Paper.Alpha = MathF.Max(Paper.Alpha, 0.01f);       // not fully transparent, so that it blocks clicks at once
        Tween.Fade(Paper, 1, Seconds).RealTime();
    }

    public void TurnOffLoading() => Tween.Fade(Paper, 0, Seconds).RealTime();
}
