using System.Numerics;

namespace Krelo.Engine;

/// <summary>Animations with which widgets appear. A widget is invisible until its delay is over.</summary>
public static class Entrances
{
    /// <summary>Scales from 0.4 to 1.15 and back to 1 in 220 ms: for gifts, cells, dumplings.</summary>
    public static TweenRun HopIn(this Widget what, float delay = 0) => Animate(what, delay, 0.22f, static t =>
        t < 0.6f ? 0.4f + 0.75f * Ease.OutQuad.At(t / 0.6f) : 1.15f - 0.15f * Ease.InOutSine.At((t - 0.6f) / 0.4f));

    /// <summary>Shrinks from 1.6 to 1 in 120 ms: for stars, new levels.</summary>
    public static TweenRun StampIn(this Widget what, float delay = 0) => Animate(what, delay, 0.12f, static t => 1.6f - 0.6f * Ease.InQuad.At(t));

    /// <summary>Slides from an offset, usually of 24 px, to its position and fades in.</summary>
    public static TweenRun SlideIn(this Widget what, Vector2 from, float delay = 0, float seconds = 0.18f)
    {
        what.Alpha = 0;
        Tween.Fade(what, 1, seconds * 0.6f).Delay(delay);
        return Tween.SlideIn(what, from, seconds).Delay(delay);
    }

    public static TweenRun FadeIn(this Widget what, float delay = 0, float seconds = 0.2f)
    {
        what.Alpha = 0;
        return Tween.Fade(what, 1, seconds).Delay(delay);
    }

    /// <summary>Scales from 1 to 1.03 and back without end: for something that waits for a tap.</summary>
    public static TweenRun Breathe(this Widget what, float by = 0.03f, float seconds = 1.6f)
    {
        what.Object.Scale = Vector2.One;
        return Tween.Scale(what.Object, 1 + by, seconds / 2, Ease.InOutSine).Loop(-1, pingPong: true);
    }

    /// <summary>Counts from one number to another; <paramref name="write"/> formats them.</summary>
    public static TweenRun CountUp(this Label what, long from, long to, float seconds, Func<long, string> write)
    {
        long shown = from - 1;
        return Tween.Value(what.Object, 0, 1, seconds, t =>
        {
            long now = t >= 1 ? to : from + (long)((to - from) * (double)t);
            if (now != shown) what.Text = write(shown = now);
        });
    }

    static TweenRun Animate(Widget what, float delay, float seconds, Func<float, float> size) => Tween.Value(what.Object, 0, 1, seconds, t =>
    {
        what.Object.Scale = new(size(t));
        what.Alpha = MathF.Min(1, t * 3);
    }, Ease.Linear).Delay(delay);
}
