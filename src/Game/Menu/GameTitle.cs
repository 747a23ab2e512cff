using System.Numerics;
using Krelo.Engine;

namespace Krelo.Menu;

/// <summary>The logo of the game: four brush strokes, wiped in one after the other.</summary>
public sealed class GameTitle : Widget
{
    const float StrokeTime = 0.3f, BristleHeight = 7, Fray = 46, Rim = 24;
    const int Corners = 4;

    /// <summary>Start and end of each stroke, as shares of the width.</summary>
    static readonly (float From, float To)[] strokeRanges = [(-0.03f, 1.03f), (-0.05f, 1.03f), (0.34f, 0.95f), (0.44f, 0.88f)];

    readonly Sprite?[] strokes = new Sprite?[Lettering.Strokes];
    Vector2[] bristles = [];

    /// <summary>Number of visible strokes. A fraction shows a part of the next one.</summary>
    public float Painted { get; set; } = Lettering.Strokes;

    public TweenRun WipeIn()
    {
        Painted = 0;
        return Tween.Value(Object, 0, Lettering.Strokes, Lettering.Strokes * StrokeTime, painted => Painted = painted, Ease.Linear).RealTime();
    }

    protected override void OnResized()
    {
        Array.Clear(strokes);
        bristles = new Vector2[(int)((Height + 2 * Rim) / BristleHeight + 1) * Corners];
    }

    protected override void Paint(Painter painter, in Matrix3x2 transform)
    {
        var corner = Matrix3x2.CreateTranslation(Area.X, Area.Y) * transform;
        for (int i = 0; i < strokes.Length && i < Painted; i++)
        {
            var stroke = strokes[i] ??= Lettering.Stroke("Brushkin", "Sagas", i, Width / 350);
            if (Painted >= i + 1) painter.Draw(stroke, corner, Tint);
            else painter.Draw(stroke, VisiblePart(Width * strokeRanges[i].From, Width * strokeRanges[i].To, Ease.InOutSine.At(Painted - i)), Corners, corner, Tint);
        }
    }

    /// <summary>Returns the visible part of a stroke, with a frayed edge.</summary>
    ReadOnlySpan<Vector2> VisiblePart(float from, float to, float share)
    {
        float edge = from + (to - from + Fray) * share;
        for (int i = 0; i < bristles.Length; i += Corners)
        {
            float top = i / Corners * BristleHeight - Rim, end = edge - Fray * (0.5f + 0.5f * MathF.Sin(i * 1.7f));
            bristles[i] = new(from - Rim, top);
            bristles[i + 1] = new(end, top);
            bristles[i + 2] = new(end - 3, top + BristleHeight);
            bristles[i + 3] = new(from - Rim, top + BristleHeight);
        }
        return bristles;
    }
}
