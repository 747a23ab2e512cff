using Krelo.Engine;

namespace Krelo.Core;

/// <summary>Covers a scene with bare paper while the next one comes. The loading scene begins on the same paper.</summary>
public sealed class ControlUILoading : Component
{
    const float Seconds = 0.13f;

    PaperGround? paper;

    PaperGround Paper => paper ??= Object.Put<PaperGround>("paper", new(0, 0, Screen.LeastWidth, Screen.LeastHeight), p =>
        (p.KeepsTo, p.Alpha, p.TakesInput) = (Edges.All, 0, true));

    public void TurnOnLoading()
    {
        Object.Show();
        Object.BringToFront();
        Paper.Alpha = MathF.Max(Paper.Alpha, 0.01f);       // it takes the clicks from the first moment
        Tween.Fade(Paper, 1, Seconds).RealTime();
    }

    public void TurnOffLoading() => Tween.Fade(Paper, 0, Seconds).RealTime();
}
